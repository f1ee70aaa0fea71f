/*
 * Builds simple meshes from short descriptions: flat faces go through OfFaces, round shapes
 * through OfRings, and a wall is raised along the points of another mesh. SHARED_MESH turns a
 * description into an accessor with one static mesh and lists that accessor in byPath. The
 * resource provider looks names up there and hands out copies, while callers of the accessors
 * share the original. The functions of MeshTools leave their source alone and fill a new mesh.
 */
#include "toolkit/meshes/builtin_mesh.h"

#include "core/vector_tool.h"
#include "engine/assets/resources.h"

using VectorTool::ToVector3XZ;
using VectorTool::VectorClockwiseRotate;

namespace {

using Corners = std::array<Vec3, 4>;
using Mapping = std::array<Vec2, 4>;

// Faces never share vertices, so each can have its own normals and its own part of the picture
// along a common edge.
struct Face {
  Corners corners;
  Mapping uv;
  std::array<int, 6> order{0, 1, 2, 0, 2, 3};
};
// The same two triangles wound the other way, which turns the face round.
constexpr std::array reversed{0, 2, 1, 0, 3, 2};

// The corners run in the order of Band and Side. Swapped bounds mirror the picture.
constexpr Mapping Part(float left, float bottom, float right, float top) {
  return {{{left, bottom}, {left, top}, {right, top}, {right, bottom}}};
}
// Across the box's width, from one (y, z) to another.
constexpr Corners Band(Vec2 from, Vec2 to) {
  // Each Vec2 holds y in its x and z in its y.
  return {{{-0.5f, from.x, from.y}, {-0.5f, to.x, to.y}, {0.5f, to.x, to.y}, {0.5f, from.x, from.y}}};
}
// Swapping fromZ and toZ reverses the winding, so a left and a right side can both face outwards.
constexpr Corners Side(float x, float fromZ, float toZ) {
  return {{{x, 0, fromZ}, {x, 1, fromZ}, {x, 1, toZ}, {x, 0, toZ}}};
}

// Boxes stand on y = 0 with their front at z = 0, and reach from there to 1 in both; only x is
// centred.
constexpr Corners front = Band({0, 0}, {1, 0}), top = Band({1, 0}, {1, 1});
constexpr Face narrowFront{front, Part(0, 0, 0.5f, 0.5f)}, narrowTop{top, Part(0, 0.5f, 0.5f, 1)};

Mesh OfFaces(std::initializer_list<Face> faces) {
  Mesh mesh;
  for (const Face& face : faces) {
    // Must come before the vertices are added, as their count so far is the face's base: the
    // second face gets 4, 5, 6, 4, 6, 7.
    for (int corner : face.order) mesh.triangles.push_back(static_cast<int>(mesh.vertices.size()) + corner);
    mesh.vertices.insert(mesh.vertices.end(), face.corners.begin(), face.corners.end());
    mesh.uv.insert(mesh.uv.end(), face.uv.begin(), face.uv.end());
  }
  mesh.recalculateNormals();
  mesh.recalculateTangents();
  return mesh;
}

// Two rings of n points, joined.
struct Rings {
  int n = 48;
  Vec2 start{-0.5f, 0};
  float sweep = -2 * pi;
  float firstScale = 1, secondScale = 1;  // 0 gathers a ring in the centre
  float secondHeight = 0;
  bool fan = false;
};

Mesh OfRings(const Rings& rings) {
  const int n = rings.n;
  Mesh mesh;
  for (int k = 0; k < 2 * n; ++k) {
    const bool second = k >= n;
    // Divided by n - 1, so the last point lands on the end of the sweep. In a full circle it
    // repeats the first place with u = 1 instead of 0, and n points make n - 1 sides. n must be at
    // least 2.
    const float share = static_cast<float>(k % n) / static_cast<float>(n - 1);
    const Vec2 point = VectorClockwiseRotate(rings.start, share * rings.sweep);
    mesh.vertices.push_back(second ? ToVector3XZ(point * rings.secondScale, rings.secondHeight)
                                   : ToVector3XZ(point * rings.firstScale));
    mesh.uv.push_back({share, second ? 1.0f : 0.0f});
    // Taken before scaling, so that a ring gathered in the centre still gets a direction.
    mesh.normals.push_back(ToVector3XZ(point));
  }
  for (int k = 0; k + 1 < n; ++k) {
    mesh.triangles.insert(mesh.triangles.end(), {k, n + k, k + 1});
    // In a fan the second ring is a single place, and this triangle would have no area.
    if (!rings.fan) mesh.triangles.insert(mesh.triangles.end(), {k + 1, n + k, n + k + 1});
  }
  return mesh;
}

// The upper ring comes first, half a unit above the ground points, and the remainder joins the
// last point to the first. The result has neither uv nor normals.
Mesh WallAround(const std::vector<Vec3>& ground) {
  const int n = static_cast<int>(ground.size());
  Mesh mesh;
  for (Vec3 point : ground) mesh.vertices.push_back(point + Vec3(0, 0.5f, 0));
  mesh.vertices.insert(mesh.vertices.end(), ground.begin(), ground.end());
  for (int k = 0; k < n; ++k) {
    const int next = (k + 1) % n;
    mesh.triangles.insert(mesh.triangles.end(), {k, n + next, n + k, k, next, n + next});
  }
  return mesh;
}

// The slope cuts c off both front and top, and its picture is centred on v = 0.5. With c = 0.1 the
// front takes v up to 0.4, the slope 0.4 to 0.6, the top the rest.
Mesh Chamfered(float c) {
  return OfFaces({{Band({0, 0}, {1 - c, 0}), Part(0, 0, 1, 0.5f - c)},
                  {Band({1 - c, 0}, {1, c}), Part(0, 0.5f - c, 1, 0.5f + c)},
                  {Band({1, c}, {1, 1}), Part(0, 0.5f + c, 1, 1)}});
}

constexpr float usualChamfer = 0.1f;

// Holds functions, not meshes, so listing a shape doesn't build it. It must stand above the uses
// of SHARED_MESH, which fill it during start-up in the order of this file.
std::map<std::string, Mesh& (*)(), std::less<>> byPath;

// byPath is read when a name is asked for, so shapes listed further down are found too. The
// chamfered box is no plain accessor and needs its own case, with the usual chamfer whatever was
// built last.
[[maybe_unused]] const int provided = Resources::provide(Mesh::staticClass(), [](std::string_view path) {
  if (path == "BuiltinMesh/twoSideBoxChamferMesh") return std::make_unique<Mesh>(Chamfered(usualChamfer));
  const auto found = byPath.find(path);
  return found == byPath.end() ? nullptr : std::make_unique<Mesh>(found->second());
});

}  // namespace

// Variadic because the descriptions contain commas, which would otherwise split them into several
// arguments.
#define SHARED_MESH(name, ...)      \
  Mesh& BuiltinMesh::name() {       \
    static Mesh mesh = __VA_ARGS__; \
    return mesh;                    \
  }                                 \
  [[maybe_unused]] static const bool listed_##name = byPath.emplace("BuiltinMesh/" #name, BuiltinMesh::name).second

// These corners go round the other way than those of Part, hence the written-out uv and the
// reversed order; the quad faces the same way as the front of the boxes.
SHARED_MESH(verticalQuad, OfFaces({{{{{-0.5f, -0.5f, 0}, {0.5f, -0.5f, 0}, {0.5f, 0.5f, 0}, {-0.5f, 0.5f, 0}}},
                                    {{{0, 0}, {1, 0}, {1, 1}, {0, 1}}},
                                    reversed}}));
SHARED_MESH(horizontalQuad, OfFaces({{Band({0, -0.5f}, {0, 0.5f}), Part(0, 0, 1, 1)}}));
SHARED_MESH(verticalQuad_FaceX_Center,
            OfFaces({{{{{0, -0.5f, -0.5f}, {0, 0.5f, -0.5f}, {0, 0.5f, 0.5f}, {0, -0.5f, 0.5f}}},
                      Part(0, 0, 1, 1),
                      reversed}}));

SHARED_MESH(twoSideBoxMesh, OfFaces({{front, Part(0, 0, 1, 0.5f)}, {top, Part(0, 0.5f, 1, 1)}}));
SHARED_MESH(threeSideBoxMesh, OfFaces({narrowFront, narrowTop, {Side(0.5f, 0, 1), Part(0.5f, 0, 1, 0.5f)}}));
// Both sides show the same quarter of the picture, turned by half a turn against the side of
// threeSideBoxMesh.
SHARED_MESH(fourSideBoxMesh, OfFaces({narrowFront,
                                      narrowTop,
                                      {Side(-0.5f, 1, 0), Part(1, 0.5f, 0.5f, 0)},
                                      {Side(0.5f, 0, 1), Part(1, 0.5f, 0.5f, 0)}}));

SHARED_MESH(cyliderMesh, OfRings({.secondHeight = 1}));
SHARED_MESH(uvCircleMesh, OfRings({.secondScale = 0, .fan = true}));
// The first ring is the centre here, so v grows from 0 there to 1 at the rim; in uvCircleMesh it
// is the other way round.
SHARED_MESH(uvCircleMesh_realUV, OfRings({.firstScale = 0}));
SHARED_MESH(uvHalfCircleMesh, OfRings({.n = 24, .sweep = -pi, .secondScale = 0, .fan = true}));
// Starts 30 degrees to one side and sweeps back 60, which centres the sector on the x axis.
SHARED_MESH(angle60CircleMesh, OfRings({.n = 8,
                                        .start = VectorClockwiseRotate({0.5f, 0}, pi / 6),
                                        .sweep = -pi / 3,
                                        .secondScale = 0,
                                        .fan = true}));
// The 16 points are eight on the arc and eight in the centre, so the wall follows the arc, goes to
// the centre and returns; the pieces between equal centre points have no area.
SHARED_MESH(angle60CircleConvexHull, WallAround(angle60CircleMesh().vertices));
SHARED_MESH(taperMesh, OfRings({.secondScale = 2, .secondHeight = 1}));
// Five points make four sides, as the fifth repeats the first: a square box without lid or floor.
SHARED_MESH(circleBoxMesh, OfRings({.n = 5, .start = {0.5f, 0.5f}, .secondHeight = 1}));

std::shared_ptr<Mesh> BuiltinMesh::twoSideBoxChamferMesh(float charmfer) {
  static std::shared_ptr<Mesh> mesh;
  static float twoSideBoxChamfer = usualChamfer;
  // Compared with the chamfer the mesh was built with, not the last one asked for, so small
  // changes can't creep away unnoticed: after 0.1, 0.11 gets the old mesh and 0.13 a new one.
  if (mesh && std::abs(charmfer - twoSideBoxChamfer) <= 0.02f) return mesh;
  twoSideBoxChamfer = charmfer;
  return mesh = std::make_shared<Mesh>(Chamfered(charmfer));
}

// Overwrites the normals that exist and adds none, so a mesh without normals stays as it is.
void BuiltinMesh::SetMeshAllNormal(Mesh& mesh, Vec3 normal) {
  std::fill(mesh.normals.begin(), mesh.normals.end(), normal);
}

Mesh MeshTools::MeshVerticesOffset(const Mesh& caller, Vec3 offset) {
  Mesh mesh;
  for (Vec3 vertex : caller.vertices) mesh.vertices.push_back(vertex + offset);
  mesh.triangles = caller.triangles;
  mesh.uv = caller.uv;
  return mesh;
}

Mesh MeshTools::MeshXRepeat(const Mesh& caller, Vec3 offsetInterval, float times, Vec2 uvXRange) {
  const int count = toInt(std::ceil(times));
  Mesh mesh;
  for (int i = 0; i < count; ++i) {
    // For times = 2.3 there are three copies and cut is 0.7, so the last keeps 0.3 of its width.
    // It shrinks towards the source's own x = 0, not towards its left edge.
    const float cut = i == count - 1 ? static_cast<float>(count) - times : 0;
    for (int corner : caller.triangles) mesh.triangles.push_back(corner + static_cast<int>(mesh.vertices.size()));
    for (Vec3 vertex : caller.vertices)
      mesh.vertices.push_back(vertex + offsetInterval * static_cast<float>(i) - Vec3(cut * vertex.x, 0, 0));
    for (Vec2 uv : caller.uv) mesh.uv.push_back({uv.x - cut * (uv.x - uvXRange.x), uv.y});
  }
  return mesh;
}
