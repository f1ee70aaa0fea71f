// Sparks, auras, circles and trails: shown for a moment, then used again.
//
//   GraphicEffectManager::singleton()->Leap({.name = GraphicEffectName::starEffect, .position = head});
#pragma once

#include <vector>

#include "battle/effects/graphic_effect_name.h"
#include "battle/effects/ring_pool.h"
#include "core/kro_behaviour.h"
#include "core/time/countdown.h"

class GraphicEffect : public KroBehaviour {
  CLASS(GraphicEffect, KroBehaviour)
 public:
  static constexpr const char* library = "PrefabLibrary/GraphicEffect";

  bool isLeap = false;  // it shows
  Countdown timeCountdown{1};
  int poolMaxSize = 4;

  virtual void Leap(float timeLength);
  virtual void Down();
  // For all of it that does not lie on the floor, until it is shown again.
  void SetLayer(SortingLayer layer, int order = 0);

  void onWake() override;
  void onFrame() override;

 private:
  std::vector<Ref<Renderer>> upright_;
};

struct GraphicEffectLeapData {
  GraphicEffectName name = GraphicEffectName::hitDefault;
  Vec3 position;  // in the world
  Vec3 localEulerAngles;
  Vec3 localScale{1, 1, 1};
  float lifeTime = 1;
  Object* parent = nullptr;  // it follows this one and is sorted with it; without one it lies above the units
};

// Every scene that fights has one.
class GraphicEffectManager : public KroBehaviour {
  CLASS(GraphicEffectManager, KroBehaviour)
  SINGLETON(GraphicEffectManager)
 public:
  static Routine LoadPrefabs() { return Pool::LoadPrefabs(); }
  static Object* GetPrefab(GraphicEffectName name) { return Pool::Prefab(name); }

  GraphicEffect* Leap(const GraphicEffectLeapData& data);
  GraphicEffect* Leap(GraphicEffectName effectName, float lifeTime);
  Object& graphicEffectRoot() { return pool_.Root(); }

  void onWake() override { Pool::LoadMissing(); }

 private:
  using Pool = RingPool<GraphicEffectName, GraphicEffect>;
  Pool pool_{"Graphic Effect Root"};
};
