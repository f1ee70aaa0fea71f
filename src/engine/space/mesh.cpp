/*
 * Builds triangle meshes and draws them flat. Three entries of triangles name the corners of one
 * face, while uv, normals and tangents run parallel to the vertices. Tangents are built from the
 * normals, so those have to be recalculated first. Drawing places all faces anew and passes them
 * to the batch one by one, far ones first.
 */
#include "engine/space/mesh.h"

#include "engine/space/space.h"

namespace engine {

REFLECT(Mesh) { AUTHORED(vertices, triangles, uv); }
REFLECT(MeshRenderer) { AUTHORED(mesh, picture); }

Mesh Mesh::outlineOf(const Picture& picture) {
  const Area filled = picture.frames > 1 ? Area{{0, 0}, {1, 1}} : picture.filled();
  const Area world = picture.worldArea(), frame = picture.frame(0);
  Mesh mesh;
  for (Vec2 share : {filled.min, {filled.min.x, filled.max.y}, filled.max, {filled.max.x, filled.min.y}}) {
    mesh.vertices.push_back(world.min + world.size() * share);
    mesh.uv.push_back(frame.size() * share);
  }
  mesh.triangles = {0, 1, 2, 0, 2, 3};
  return mesh;
}

void Mesh::recalculateNormals() {
  normals.assign(vertices.size(), {});
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const int a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
    // Left at full length, twice the face's area, so that large faces weigh more in the sum. A
    // wrong vertex number throws here, before normals is indexed.
    const Vec3 face = cross(vertices.at(b) - vertices.at(a), vertices.at(c) - vertices.at(a));
    for (int corner : {a, b, c}) normals[corner] += face;
  }
  for (Vec3& normal : normals) normal = normal.normalized();
}

void Mesh::recalculateTangents() {
  tangents.clear();
  if (uv.size() != vertices.size() || normals.size() != vertices.size()) return;
  std::vector<Vec3> alongU(vertices.size()), alongV(vertices.size());
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const int a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
    const Vec3 first = vertices.at(b) - vertices.at(a), second = vertices.at(c) - vertices.at(a);
    // Tells how much of each edge makes one step of u or v. With uv edges (0, 1) and (1, 1), a
    // step of u is the second edge less the first.
    const Affine toEdges = Affine{uv[b] - uv[a], uv[c] - uv[a]}.inverse();
    for (int corner : {a, b, c}) {
      alongU[corner] += first * toEdges.x.x + second * toEdges.x.y;
      alongV[corner] += first * toEdges.y.x + second * toEdges.y.y;
    }
  }
  for (size_t i = 0; i < vertices.size(); ++i) {
    const Vec3 along = (alongU[i] - normals[i] * dot(normals[i], alongU[i])).normalized();
    tangents.push_back({along.x, along.y, along.z, dot(cross(normals[i], along), alongV[i]) < 0 ? -1.0f : 1.0f});
  }
}

void MeshRenderer::draw(Batch& batch, const Affine& view) {
  if (!mesh) return;
  const Basis place = Space::placement(object());
  const bool mapped = mesh->uv.size() == mesh->vertices.size();

  static std::vector<std::pair<float, std::array<Corner, 3>>> faces;
  faces.clear();
  for (size_t i = 0; i + 2 < mesh->triangles.size(); i += 3) {
    auto& [depth, corners] = faces.emplace_back();
    for (size_t k = 0; k < 3; ++k) {
      const int vertex = mesh->triangles[i + k];
      const Vec3 at = place * mesh->vertices.at(vertex);
      corners[k] = {view * at.xy(), mapped ? mesh->uv[vertex] : Vec2{0.5f, 0.5f}};
      depth += at.z;
    }
  }
  // Larger z is farther away and goes first, so that nearer faces cover it. Sums of three z order
  // the faces as their means would.
  std::sort(faces.begin(), faces.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
  constexpr uint16_t one[] = {0, 1, 2};
  for (const auto& face : faces) batch.mesh(picture, face.second, one, paint());
}

}  // namespace engine
