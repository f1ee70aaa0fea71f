// Small components for things in the world: spinning, shaking, a rectangle, a list of sprites, music with an intro.
#pragma once

#include "core/kro_behaviour.h"
#include "core/time/countdown.h"

class SpriteRotate : public Component {
 public:
  CLASS(SpriteRotate, Component)
  float rotateSpeed = 0;  // hundreds of degrees a second
  void onFrame() override;
};

class SpritePrefab : public KroBehaviour {
 public:
  CLASS(SpritePrefab, KroBehaviour)
  std::vector<const Picture*> sprites;
  std::vector<std::string> names;
};

// Jitters around where it started, less and less. A shake lasts in real time; its steps count game time.
class ObjectShake : public Component {
 public:
  CLASS(ObjectShake, Component)

  void Shake(float width, float timeLength);  // never weakens one that is under way
  void Shake(float width, float timeLength, float fps);
  float ShakeWidth() const;
  bool s_IsInShakeState() const { return Time::unscaled() - m_StartTime < m_TimeLength; }
  float FPS() const { return m_ShakeFPS; }
  void SetFPS(float fps);
  Object& m_Trans() const { return object(); }

  void onStart() override { m_Origin = object().localPosition(); }
  void onFrame() override;

 private:
  Vec3 m_Origin;
  float m_ShakeWidth = 0, m_ShakeFPS = 60, m_TimeLength = -1;
  double m_StartTime = -1;
  Countdown m_CountDown{1.0f / 60};
  Vec2 m_LastOffset{1, 0};
};

class CustomRect : public Component {
 public:
  CLASS(CustomRect, Component)
  Vec4 localRect{0, 0, 1, 1};  // x, y, width, height
  Vec4 worldRect() const;      // its corner and its diagonal, carried into the world
};

struct StartLoopAudioPack {
  AudioClip* start = nullptr;
  AudioClip* loop = nullptr;
  RECORD(StartLoopAudioPack, start, loop)
};

// Plays an intro on the source of its object, then a loop, and starts that again whoever stops it.
class StartLoopAudioPlayer : public Component {
 public:
  CLASS(StartLoopAudioPlayer, Component)
  bool isPlaying = false;
  StartLoopAudioPack current;

  Ref<AudioSource> audioSource();
  void Play();
  void onFrame() override;

 private:
  void Play(AudioClip* clip, bool loop);

  Ref<AudioSource> _audioSource;
};
