// One navigation mesh, built while the game runs from meshes, sprites and boxes; y is up. Masks choose areas by their bits.
#pragma once

#include "core/game.h"
#include "engine/space/nav_mesh.h"

namespace RuntimeNavMesh {

NavMesh& navMeshData();

// Returns at once; queries see the new mesh once it is done. Throws for settings that NavSettings::all() lacks.
void BuildNavMesh(const std::vector<NavSource>& source, const Volume& bounds, int settingsID, float agentRadius);

// The first two throw for a renderer that shows nothing.
NavSource MeshToNavMeshBuildSource(const MeshRenderer& meshFilter);
NavSource SpriteToNavMeshBuildSource(const Sprite& spriteRenderer);
NavSource BoxColliderToNavMeshBuildSource(const BoxCollider& boxCollider, int area);

// The origin itself when there is no such point.
Vec3 GetRandomPointOnNavMesh(Vec3 origin, float radius, int layerMask);
Vec3 GetNearestPointOnNavMesh(Vec3 origin, float radius, int layerMask);
bool NavmeshContainPoint(Vec3 point, float radius, int layerMask);

}  // namespace RuntimeNavMesh
