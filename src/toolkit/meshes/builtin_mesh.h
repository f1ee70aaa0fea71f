// Simple shapes, one unit large. Each is built when it is first asked for and shared by all: who changes one changes it
// for everybody. Templates get copies by name: <MeshRenderer mesh="BuiltinMesh/cyliderMesh"/>.
#pragma once

#include "core/game.h"
#include "engine/space/mesh.h"

namespace BuiltinMesh {

Mesh& verticalQuad();
Mesh& horizontalQuad();
Mesh& verticalQuad_FaceX_Center();

// Open boxes: front and top, then the sides.
Mesh& twoSideBoxMesh();
Mesh& threeSideBoxMesh();
Mesh& fourSideBoxMesh();
// Built anew when the chamfer differs from the last one by more than 0.02; the old one lives while somebody holds it.
std::shared_ptr<Mesh> twoSideBoxChamferMesh(float charmfer);

// Around the y axis; u runs along the ring.
Mesh& cyliderMesh();
Mesh& uvCircleMesh();
Mesh& uvCircleMesh_realUV();
Mesh& uvHalfCircleMesh();
Mesh& angle60CircleMesh();
Mesh& angle60CircleConvexHull();  // a wall around the sector
Mesh& taperMesh();
Mesh& circleBoxMesh();

void SetMeshAllNormal(Mesh& mesh, Vec3 normal);

}  // namespace BuiltinMesh

// New meshes, without normals.
namespace MeshTools {

Mesh MeshVerticesOffset(const Mesh& caller, Vec3 offset);
// A row of copies. The fraction of `times` narrows the last one and pulls its u towards uvXRange.x. Empty unless times > 0.
Mesh MeshXRepeat(const Mesh& caller, Vec3 offsetInterval, float times, Vec2 uvXRange);

}  // namespace MeshTools
