/*
 * Asks the physics space for overlaps and hits, and keeps one outline mesh per picture for the
 * running game.
 */
#include "toolkit/meshes/rays.h"

#include "core/per_game.h"

static PerGame<std::map<const Picture*, Mesh>> spriteMeshDic;

std::vector<Ref<BoxCollider>> KroRay3D::OverlapBoxWithColllider(const BoxCollider& sender, LayerMask mask,
                                                                Triggers triggerSetting) {
  const Vec3 middle = sender.placement().origin, half = sender.size / 2;
  return collidersIn({middle - half, middle + half}, mask, triggerSetting);
}

// Keyed by the picture's address. A std::map doesn't move its entries, so references handed out
// earlier stay good as more are added.
Mesh& KroRay3D::GetSpriteMesh(const Picture& sprite) {
  auto [entry, fresh] = spriteMeshDic->try_emplace(&sprite);
  Mesh& mesh = entry->second;
  if (!fresh) return mesh;
  mesh = Mesh::outlineOf(sprite);
  mesh.normals.assign(mesh.vertices.size(), {0, 0, -1});
  return mesh;
}

REFLECT(HighSpeedProjectile) { AUTHORED(layerMask); }

void HighSpeedProjectile::onStart() {
  logDebug("Start");
  lastPosition = object().position();
  layerMask = allLayers;
}

void HighSpeedProjectile::onPhysics() {
  // Cleared first, so that a miss doesn't leave an earlier hit behind.
  hit = {};
  if (castRay(lastPosition, object().position(), layerMask, std::span(&hit, 1)) == 0) return;
  // The projectile already stands at the hit when OnTrigger and then the callback run.
  object().setPosition(hit.point);
  OnTrigger(hit);
  onTrigger(*this, hit);
}
