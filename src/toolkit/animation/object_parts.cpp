/*
 * Drives small components frame by frame. A call to Shake stores width, start and length, and
 * onFrame turns them into an offset from the position read in onStart, until the time is up. Play
 * starts the intro and raises isPlaying, after which onFrame watches the source and swaps in the
 * loop. The spin and the rectangle work from their authored fields alone.
 */
#include "toolkit/animation/object_parts.h"

#include "core/vector_tool.h"
#include "engine/base/random.h"
#include "engine/draw/picture.h"
#include "engine/sound/audio_source.h"
#include "engine/space/space.h"

REFLECT(SpriteRotate) { AUTHORED(rotateSpeed); }
REFLECT(SpritePrefab) { AUTHORED(sprites, names); }
REFLECT(ObjectShake) {}
REFLECT(CustomRect) { AUTHORED(localRect); }
REFLECT(StartLoopAudioPlayer) { AUTHORED(current); }

void SpriteRotate::onFrame() {
  Space::rotate(object(), Space::forward(object()) * (rotateSpeed * 100 * Time::delta()));
}

void ObjectShake::Shake(float width, float timeLength) {
  // ShakeWidth() still needs the old start and length, so this comes before they are overwritten.
  // A shake of 4 that is half over counts as 2, so a new one of 1 begins at 2.
  m_ShakeWidth = std::max(width, ShakeWidth());
  m_TimeLength = timeLength;
  m_StartTime = Time::unscaled();
}

void ObjectShake::Shake(float width, float timeLength, float fps) {
  Shake(width, timeLength);
  SetFPS(fps);
}

float ObjectShake::ShakeWidth() const {
  // Also keeps a length of 0 out of the division below.
  if (!s_IsInShakeState()) return 0;
  return m_ShakeWidth * (1 - static_cast<float>(Time::unscaled() - m_StartTime) / m_TimeLength);
}

void ObjectShake::SetFPS(float fps) {
  m_ShakeFPS = fps;
  m_CountDown.interval = 1 / fps;
}

void ObjectShake::onFrame() {
  if (!s_IsInShakeState()) {
    if (object().localPosition() != m_Origin) object().setLocalPosition(m_Origin);
    return;
  }
  if (!m_CountDown.IfCountdownOverThenFlush()) return;
  // A turn of 90 to 270 degrees throws each step to the far side of the last one. The offset keeps
  // length 1, so ShakeWidth() alone sets the distance.
  m_LastOffset = VectorTool::VectorClockwiseRotate(m_LastOffset, randomFloat(pi / 2, 3 * pi / 2)).normalized();
  object().setLocalPosition(m_Origin + m_LastOffset * ShakeWidth());
}

Vec4 CustomRect::worldRect() const {
  const Affine& world = object().world();
  const Vec2 corner = world * Vec2{localRect.x, localRect.y}, size = world.direction({localRect.z, localRect.w});
  return {corner.x, corner.y, size.x, size.y};
}

Ref<AudioSource> StartLoopAudioPlayer::audioSource() {
  if (!_audioSource) _audioSource = get<AudioSource>();
  return _audioSource;
}

void StartLoopAudioPlayer::Play() {
  if (!current.start && !current.loop) return;
  Play(current.start, false);
  isPlaying = true;
}

void StartLoopAudioPlayer::Play(AudioClip* clip, bool loop) {
  AudioSource& source = *audioSource();
  source.clip = clip, source.loop = loop;
  source.play();
}

void StartLoopAudioPlayer::onFrame() {
  if (!isPlaying) return;
  const AudioSource& source = *audioSource();
  // The loop takes over when less than 0.01 of the intro is left, or when the source has stopped.
  // Comparing the clip keeps a running loop from being restarted near its own end.
  if (!source.playing() || (source.clip == current.start && source.timeLeft() < 0.01)) Play(current.loop, true);
}
