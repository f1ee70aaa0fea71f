// Rays into buffers that all callers share: read `hitout` before the next cast. Each answers how many hits it left there.
#pragma once

#include "core/kro_behaviour.h"
#include "engine/space/mesh.h"
#include "engine/space/space.h"

struct KroRay2D {
  static inline std::array<RayHit2D, 3> hitout;
  static int Raycast(Vec2 start, Vec2 end, LayerMask layerMask = allLayers) {
    return castRay(start, end, layerMask, hitout);
  }
};

struct KroRay3D {
  static inline std::array<RayHit3D, 3> hitout;
  static int Raycast(Vec3 start, Vec3 end, LayerMask layerMask = allLayers) {
    return castRay(start, end, layerMask, hitout);
  }

  // In a box of the collider's own size around its middle, neither turned nor scaled.
  static std::vector<Ref<BoxCollider>> OverlapBoxWithColllider(const BoxCollider& sender, LayerMask mask,
                                                               Triggers triggerSetting = Triggers::usual);
  static Mesh& GetSpriteMesh(const Picture& sprite);  // built once, shared
};

// Too fast for contacts: in each physics step it looks along the whole way from where it started, and stops at a hit.
class HighSpeedProjectile : public KroBehaviour {
 public:
  CLASS(HighSpeedProjectile, KroBehaviour)

  Vec3 lastPosition;
  Callback<void(HighSpeedProjectile&, const RayHit3D&)> onTrigger;
  LayerMask layerMask = 0;  // all layers, once it has started
  RayHit3D hit;

  void onStart() override;
  void onPhysics() override;

 protected:
  virtual void OnTrigger(const RayHit3D&) {}
};
