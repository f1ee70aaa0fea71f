// Shapes of triangles, and the component that shows one. A triangle's front runs clockwise.
#pragma once

#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"

namespace engine {

class Mesh : public Asset {
 public:
  CLASS(Mesh, Asset)

  std::vector<Vec3> vertices;
  std::vector<int> triangles;  // three vertices each
  std::vector<Vec2> uv;        // these three: one for each vertex, or none
  std::vector<Vec3> normals;
  std::vector<Vec4> tangents;  // along u; w is 1, or -1 where the picture is mirrored

  static Mesh outlineOf(const Picture& picture);  // around what holds colour, in world units

  // These throw for a triangle that names no vertex.
  void recalculateNormals();
  void recalculateTangents();
};

// Flat: seen along z, without light or perspective.
class MeshRenderer : public Renderer {
 public:
  CLASS(MeshRenderer, Renderer)

  const Mesh* mesh = nullptr;        // whoever made it keeps it alive
  const Picture* picture = nullptr;  // none: plain colour

  void draw(Batch& batch, const Affine& view) override;
};

}  // namespace engine
