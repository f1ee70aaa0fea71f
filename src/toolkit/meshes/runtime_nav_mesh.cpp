/*
 * Keeps one navigation mesh per game, turns scene objects into sources for it, and answers queries
 * about places on it. Callers gather sources, pass them to BuildNavMesh and then ask for points;
 * builds and queries all go to `shared`.
 */
#include "toolkit/meshes/runtime_nav_mesh.h"

#include "core/per_game.h"
#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "toolkit/meshes/rays.h"

namespace RuntimeNavMesh {
namespace {

PerGame<NavMesh> shared;

NavSource Placed(const Mesh* mesh, const Object& object) {
  if (!mesh) throw std::invalid_argument(format("{0} has no shape to walk on", object.path()));
  return {.mesh = mesh, .placement = Space::placement(object)};
}

// Draws from the cube and throws away what falls outside the ball, which keeps the points evenly
// spread; about two tries are needed on average.
Vec3 RandomInBall() {
  for (;;) {
    const Vec3 point{randomFloat(-1, 1), randomFloat(-1, 1), randomFloat(-1, 1)};
    if (point.length() <= 1) return point;
  }
}

}  // namespace

NavMesh& navMeshData() { return *shared; }

void BuildNavMesh(const std::vector<NavSource>& source, const Volume& bounds, int settingsID, float agentRadius) {
  if (settingsID < 0 || settingsID >= std::ssize(NavSettings::all()))
    throw std::out_of_range(format("There are no navigation settings {0}", settingsID));
  // A copy, so the agent's radius applies to this build and leaves the common table unchanged.
  NavSettings settings = NavSettings::all()[settingsID];
  settings.agentRadius = agentRadius;
  shared->build(source, bounds, settings);
}

NavSource MeshToNavMeshBuildSource(const MeshRenderer& meshFilter) {
  return Placed(meshFilter.mesh, meshFilter.object());
}

// A missing picture goes on as null, so that Placed throws the same error as for a missing mesh.
// The outline is the shared one from KroRay3D, which outlives this call.
NavSource SpriteToNavMeshBuildSource(const Sprite& spriteRenderer) {
  const Picture* picture = spriteRenderer.picture;
  return Placed(picture ? &KroRay3D::GetSpriteMesh(*picture) : nullptr, spriteRenderer.object());
}

NavSource BoxColliderToNavMeshBuildSource(const BoxCollider& boxCollider, int area) {
  return {.size = boxCollider.size, .placement = boxCollider.placement(), .area = area};
}

// The search starts at the shifted point, so the answer may lie farther from the origin than
// radius. The shift goes up and down as well.
Vec3 GetRandomPointOnNavMesh(Vec3 origin, float radius, int layerMask) {
  return shared->nearest(origin + RandomInBall() * radius, radius, layerMask).value_or(origin);
}

Vec3 GetNearestPointOnNavMesh(Vec3 origin, float radius, int layerMask) {
  return shared->nearest(origin, radius, layerMask).value_or(origin);
}

bool NavmeshContainPoint(Vec3 point, float radius, int layerMask) {
  return shared->nearest(point, radius, layerMask).has_value();
}

}  // namespace RuntimeNavMesh
