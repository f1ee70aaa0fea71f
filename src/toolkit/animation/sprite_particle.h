// Afterimages: fading copies of a sprite, from pools that are made once. The functions get the share of a copy's life
// that has passed.
#pragma once

#include "core/kro_behaviour.h"
#include "core/time/countdown.h"

struct AfterimageLook {
  const Material* renderMaterial = nullptr;
  float lifeTime = 0;
  Callback<float(float)> alphaFunction, scaleFunction;  // without them it stays as it began
  Color startColor;
  float extendSizeScale = 0;  // a fresh copy is 1 + this times as large as its source
  Vec3 startPositionOffset;
};

struct SpriteParticleDataModule : AfterimageLook {
  int poolSize = 0;
  float interval = 0;
  bool worldSpace = false;  // copies stay where they were stamped
};

// A trail behind the sprite on its own object.
class SpriteParticle : public KroBehaviour {
 public:
  CLASS(SpriteParticle, KroBehaviour)

  static Object& worldRoot();

  std::shared_ptr<SpriteParticleDataModule> dataModule;
  bool isPlaying = false;

  void Init(std::shared_ptr<SpriteParticleDataModule> data);  // replaces the copies that it had
  void Play() { isPlaying = true; }
  void Stop() { isPlaying = false; }  // those that live fade out
  void SimulateNextUnit(Vec3 position, float offsetTime = 0);

  void onFrame() override;
  void onDestroy() override { DestroyCopies(); }

 private:
  void DestroyCopies();

  std::vector<Ref<Sprite>> rendererPool;
  std::vector<double> timer;  // when each was stamped
  Countdown simulateCountdown;
  float lifeTime = 0;
  size_t simulateIndex = 0;
  Vec3 startScale;
};

struct SpriteParticleOnceDataModule : AfterimageLook {
  Ref<Sprite> renderer;
  double orderTime = -1;  // stamped by Add unless it is given
  float delayTime = 0;
  Vec3 ancherOffset;  // of the point around which the copy grows
};

// Single afterimages on request.
class SpriteParticleOnce : public KroBehaviour {
 public:
  CLASS(SpriteParticleOnce, KroBehaviour)
  static constexpr int poolSize = 32;

  static Ref<SpriteParticleOnce> singleton();  // made when there is none
  static Object& worldRoot() { return singleton()->object(); }

  void Init();
  void Add(std::shared_ptr<SpriteParticleOnceDataModule> dataModule);  // dropped while all copies are taken

  void onFrame() override;

 private:
  std::array<std::shared_ptr<SpriteParticleOnceDataModule>, poolSize> dataModuleArray;
  std::array<Ref<Sprite>, poolSize> rendererPool;
};
