/*
 * Plays sounds from pools of prepared sources that sleep under the manager until they are picked.
 * A request finds its pool, loading the whole series of the name if needed, draws a source at
 * random, and Play wakes it, sets it up and starts it; a small component puts it back to sleep
 * when it ends. Loops get an object of their own instead, and cooldown rules can turn a request
 * away before anything is drawn. Scene music runs apart from the pools and shares only the
 * manager's music volume.
 */
#include "audio/sound_manager.h"

#include "audio/audio_mixer_manager.h"
#include "core/lasting.h"
#include "core/other_tool.h"
#include "engine/assets/resources.h"
#include "engine/sound/audio_source.h"

REFLECT(SoundManager) {}
REFLECT(AudioSourceAutoActiveFalse) {}
REFLECT(BGMManager) { AUTHORED(bgmName, fadeDuration); }

Ref<SoundManager> SoundManager::singleton_;
Event<void(AudioSource*)> SoundManager::OnPlaySound, SoundManager::OnPlayUISound, SoundManager::OnPlayLoopSound;

namespace {

constexpr float worldBlend = 0.3f;

Random dice(1);  // which take is heard must not change how a fight goes

// "default_ui_确认" gives "default". A name without an underscore is its own series, because substr
// then takes everything.
std::string_view SeriesOf(std::string_view name) { return name.substr(0, name.find('_')); }

}  // namespace

Ref<SoundManager> SoundManager::singleton() {
  if (!singleton_) MakeLasting<SoundManager>("SFX Manager");  // it enters itself when it wakes
  return singleton_;
}

void SoundManager::onWake() {
  // Must come before the loading: LoadAudioSeries asks for singleton(), which would otherwise
  // start making another manager.
  singleton_ = this;
  LoadSFX();
  // These names are not in SoundName, so the two pools are filled directly and stay outside
  // pools_.
  Load(blows_, "fight_命中");
  Load(criticalBlows_, "fight_暴击");
}

void SoundManager::LoadAudioSeries(std::string_view seriesName) {
  SoundManager& self = *singleton();
  for (const EnumValue& value : enumerationOf(SoundName{}).values()) {
    const auto sound = static_cast<SoundName>(value.value);
    // The entry is made even when no file is found, so a sound without clips is not searched for
    // again. Skipping known sounds keeps their clips from being added twice.
    if (SeriesOf(value.name) == seriesName && !self.pools_.contains(sound)) self.Load(self.pools_[sound], value.name);
  }
}

void SoundManager::Load(Pool& pool, std::string_view name) {
  constexpr int copies = 3;  // so that a sound can begin again before it has ended
  // Files are numbered from 0 and the first missing number ends the list, so a gap hides all later
  // takes. Two clips make six sources, and as each clip has equally many, a random source is also
  // a fair draw of the clip.
  for (int index = 0; auto* clip = Resources::load<AudioClip>(format("SFX/{0}_{1}", name, index)); ++index) {
    pool.clips.push_back(clip);
    for (int copy = 0; copy < copies; ++copy) {
      Object* host = Object::create(format("Audio Source {0}_{1}_{2}", name, index, copy), &object());
      host->setActive(false);
      auto* source = host->add<AudioSource>();
      source->clip = clip;
      host->add<AudioSourceAutoActiveFalse>();
      pool.sources.push_back(source);
    }
  }
}

// The pointer stays good while other series load, since a std::map does not move its elements. An
// empty pool is reported at each request, except for Null, which stands for silence.
SoundManager::Pool* SoundManager::PoolOf(SoundName sound) {
  auto& pools = singleton()->pools_;
  if (!pools.contains(sound)) LoadAudioSeries(SeriesOf(nameOf(sound)));
  Pool& pool = pools[sound];
  if (!pool.clips.empty()) return &pool;
  if (sound != SoundName::Null) logError("there is no sound file for {0}", nameOf(sound));
  return nullptr;
}

// Does not look at whether the source is still playing; the copies only make it less likely to cut
// one short.
AudioSource* SoundManager::Pick(SoundName sound) {
  const Pool* pool = PoolOf(sound);
  return pool ? OtherTool::RandomPick(pool->sources, dice).get() : nullptr;
}

AudioSource* SoundManager::Play(AudioSource* source, const Object* at, bool ui, float volume, float pitch) {
  if (!source) return nullptr;
  source->object().setActive(true);
  // Everything is set anew at each play, because a pooled source still carries the values of its
  // last use, such as the blend of 0 that a shout leaves behind. Without an object to follow, it
  // goes to the origin.
  source->object().setPosition(at ? at->position() : Vec3{});
  source->volume = singleton()->soundVolume.value * volume;
  source->pitch = pitch;
  source->spatialBlend = ui ? 0 : worldBlend;
  source->group = ui ? AudioMixerManager::UISFXGroup() : AudioMixerManager::SFXGroup();
  source->play();
  (ui ? OnPlayUISound : OnPlaySound)(source);
  return source;
}

AudioSource* SoundManager::PlaySound(SoundName sound, const Object* at, float volume, float pitch) {
  return Play(Pick(sound), at, false, volume, pitch);
}

AudioSource* SoundManager::PlayUISound(SoundName sound, float volume, float pitch) {
  return Play(Pick(sound), nullptr, true, volume, pitch);
}

// Plays as an interface sound, so it has no place and raises OnPlayUISound.
AudioSource* SoundManager::PlayBlow(bool critical) {
  const Pool& pool = critical ? singleton()->criticalBlows_ : singleton()->blows_;
  return pool.sources.empty() ? nullptr : Play(OtherTool::RandomPick(pool.sources, dice).get(), nullptr, true, 1, 1);
}

AudioSource* SoundManager::PlayCharacterShout(SoundName sound, float volume, float pitch) {
  AudioSource* source = PlaySound(sound, nullptr, volume, pitch);
  // Changed after PlaySound has returned, so the sound keeps the SFX group and listeners of
  // OnPlaySound still see the world blend.
  if (source) source->spatialBlend = 0;
  return source;
}

AudioSource* SoundManager::PlaySoundNoRepeat(SoundName sound, const Object* at, float volume, float pitch) {
  // Draws until the clip differs from the last one. A pool with a single clip is accepted at once,
  // so the loop cannot hang on it.
  AudioSource* source = Pick(sound);
  while (source && !CanPlayNoRepeat(*source, sound)) source = Pick(sound);
  return Play(source, at, false, volume, pitch);
}

bool SoundManager::CanPlayNoRepeat(const AudioSource& source, SoundName sound) {
  Pool* pool = PoolOf(sound);
  // The exchange also runs on a refusal, but then writes the clip that was there already. After A,
  // another A is refused and a B is accepted and remembered.
  return pool && (std::exchange(pool->last, source.clip) != source.clip || pool->clips.size() == 1);
}

AudioSource* SoundManager::PlayLoopSound(SoundName sound, Object* parent, float pitch) {
  const Pool* pool = PoolOf(sound);
  if (!pool) return nullptr;
  auto* source = Object::create(format("Audio Source Loop : {0}", nameOf(sound)), parent)->add<AudioSource>();
  // Takes a clip, not a pooled source: a loop would occupy the source, and the caller is going to
  // destroy the object.
  source->clip = OtherTool::RandomPick(pool->clips, dice);
  source->volume = singleton()->soundVolume.value;
  source->pitch = pitch;
  source->loop = true;
  source->spatialBlend = worldBlend;
  source->group = AudioMixerManager::SFXGroup();
  source->play();
  OnPlayLoopSound(source);
  return source;
}

AudioSource* SoundManager::PlayUILoopSound(SoundName sound, float volume, float pitch) {
  AudioSource* source = PlayLoopSound(sound, nullptr, pitch);
  if (!source) return nullptr;
  // Multiplied, since PlayLoopSound has already put in the player's volume: 0.5 with a volume of
  // 0.6 gives 0.3.
  source->volume *= volume;
  source->spatialBlend = 0;
  source->group = AudioMixerManager::UISFXGroup();
  return source;
}

bool SoundManager::CanPlayColdDownSound(ColdDownSFXData& rule) {
  const float now = static_cast<float>(Time::game());
  // Needs its own branch because comparisons with NaN are false, so the time window would never
  // open. The window runs from its first play, and refused calls do not extend it. With
  // coldDownTime 1 and maxVoices 2, calls at 0 and 0.3 s play, one at 0.6 is refused, and one at
  // 1.0 opens a new window. The call that opens a window passes without a look at maxVoices.
  if (std::isnan(rule.lastCalledTime)) {
    rule.lastCalledTime = now;
  } else if (now - rule.lastCalledTime >= rule.coldDownTime) {
    rule.lastCalledTime = now;
    rule.voices = 0;
  } else if (rule.voices >= rule.maxVoices) {
    return false;
  }
  ++rule.voices;
  return true;
}

bool SoundManager::CooledDown(SoundName sound) {
  auto& rules = singleton()->coldDownDic;
  // Uses find, because operator[] would give every sound asked for a rule. A yes is counted here,
  // before the play itself is tried.
  const auto rule = rules.find(sound);
  return rule == rules.end() || CanPlayColdDownSound(rule->second);
}

AudioSource* SoundManager::PlaySoundColdDown(SoundName sound, float volume, float pitch, PlayPlain play) {
  return CooledDown(sound) ? play(sound, volume, pitch) : nullptr;
}
AudioSource* SoundManager::PlaySoundColdDown(SoundName sound, const Object* at, float volume, float pitch,
                                             PlayAt play) {
  return CooledDown(sound) ? play(sound, at, volume, pitch) : nullptr;
}
AudioSource* SoundManager::PlayCharacterShoutColdDown(SoundName sound, float volume, float pitch) {
  return PlaySoundColdDown(sound, volume, pitch, PlayCharacterShout);
}
AudioSource* SoundManager::PlayUISoundColdDown(SoundName sound, float volume, float pitch) {
  return PlaySoundColdDown(sound, volume, pitch, PlayUISound);
}
AudioSource* SoundManager::PlaySoundColdDownNoRepeat(SoundName sound, const Object* at, float volume, float pitch) {
  return PlaySoundColdDown(sound, at, volume, pitch, PlaySoundNoRepeat);
}

void AudioSourceAutoActiveFalse::onFrame() {
  if (!get<AudioSource>()->playing()) object().setActive(false);
}

void BGMManager::onWake() {
  SoundManager::singleton()->musicVolume.onValueChange.add(this, &BGMManager::MusicVolumeChange);
  // Silent until the fade writes its first value.
  get<AudioSource>()->volume = 0;
}

void BGMManager::onStart() {
  AudioSource* source = get<AudioSource>();
  source->clip = Resources::load<AudioClip>("SFX/BGM/" + bgmName);
  source->play();
  run(FadeInAudio());
}

void BGMManager::onDestroy() {
  // Without this check, singleton() would make a new manager just to remove a listener from it.
  if (SoundManager::HasInstance())
    SoundManager::singleton()->musicVolume.onValueChange.remove(this, &BGMManager::MusicVolumeChange);
}

void BGMManager::MusicVolumeChange(float volume) {
  if (!fading_) get<AudioSource>()->volume = volume;  // the fade follows it by itself
}

Routine BGMManager::FadeInAudio() {
  fading_ = true;
  // Reads the player's volume each frame, so a change during the fade is followed. With a duration
  // of 2 s and a volume of 0.8, half a second in gives 0.2. A duration of 0 skips the loop, and
  // with it the division.
  for (float elapsed = 0; elapsed < fadeDuration;) {
    elapsed += Time::delta();
    get<AudioSource>()->volume = SoundManager::singleton()->musicVolume.value * std::min(1.0f, elapsed / fadeDuration);
    co_await nextFrame();
  }
  fading_ = false;
  // Catches a change made during the last wait, which MusicVolumeChange left to the fade.
  get<AudioSource>()->volume = SoundManager::singleton()->musicVolume.value;
}
