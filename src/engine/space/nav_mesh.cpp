/*
 * Turns shapes into a mesh of walkable polygons and finds the nearest point on it. A build first
 * gathers its sources as world triangles; in the background Recast then makes cells, floors,
 * outlines and polygons of them, and Detour packs these for queries. The result replaces the old
 * one as a whole, unless a newer build has been started. Failed steps throw through must, whereas
 * a place with nothing to walk on gives an empty result, for which nearest answers none.
 */
#include "engine/space/nav_mesh.h"

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include "engine/base/log.h"
#include "engine/run/task.h"
#include "engine/space/mesh.h"

namespace engine {
namespace {

// Carries Recast's own free function, so that its objects are released even when a later step
// throws.
template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

void must(bool done, const char* what) {
  if (!done) throw std::runtime_error(format("The navigation mesh fails at its {0}", what));
}

// All sources as triangles of the world. Recast keeps area 0 for what cannot be walked on: ours are one higher.
struct Soup {
  std::vector<float> corners;
  std::vector<unsigned char> areas;

  // Copies the corners into world space, so the meshes are no longer needed once build returns.
  // Triangles too steep to walk on are kept too, for they still block the way.
  void add(const NavSource& source, const NavSettings& settings) {
    if (source.area < 0 || source.area >= 32) throw std::out_of_range(format("There is no area {0}", source.area));
    const Mesh box = source.mesh ? Mesh() : boxOf(source.size);
    const Mesh& mesh = source.mesh ? *source.mesh : box;
    const Basis& place = source.placement;
    // A mirroring placement reverses the winding and with it the normal; this sign turns it back.
    const float facing = dot(cross(place.x, place.y), place.z) < 0 ? -1 : 1;
    for (size_t i = 0; i + 2 < mesh.triangles.size(); i += 3) {
      Vec3 at[3];
      for (size_t k = 0; k < 3; ++k) {
        at[k] = place * mesh.vertices.at(mesh.triangles[i + k]);
        corners.insert(corners.end(), {at[k].x, at[k].y, at[k].z});
      }
      // The normal's upward part is the cosine of the slope: for 45 degrees it has to exceed about
      // 0.71.
      const bool level =
          cross(at[1] - at[0], at[2] - at[0]).normalized().y * facing > std::cos(radians(settings.agentSlope));
      areas.push_back(level ? source.area + 1 : RC_NULL_AREA);
    }
  }

  // Bits 0, 1 and 2 of a corner's number choose the high side in x, y and z, so corner 6 is low in
  // x and high in y and z. The first two triangles are the top, wound so that their normal points
  // up.
  static Mesh boxOf(Vec3 size) {
    Mesh box;
    for (int i = 0; i < 8; ++i)
      box.vertices.push_back(size * (Vec3(i & 1, i >> 1 & 1, i >> 2) - Vec3(0.5f, 0.5f, 0.5f)));
    box.triangles = {2, 6, 7, 2, 7, 3, 0, 1, 5, 0, 5, 4, 0, 2, 3, 0, 3, 1,
                     4, 5, 7, 4, 7, 6, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5};
    return box;
  }
};

// The cells cover only what is there of the bounds, and grow where that is vast. None when nothing is there.
std::optional<rcConfig> gridFor(const Soup& soup, const Volume& bounds, const NavSettings& settings) {
  if (soup.areas.empty()) return std::nullopt;
  // Recast keeps the heights of spans in 13 bits, up to 8191. 8000 levels and the one added below
  // stay within that.
  constexpr float mostCells = 2048, mostLevels = 8000;
  rcConfig grid{};
  rcCalcBounds(soup.corners.data(), static_cast<int>(soup.corners.size() / 3), grid.bmin, grid.bmax);
  const float min[] = {bounds.min.x, bounds.min.y, bounds.min.z}, max[] = {bounds.max.x, bounds.max.y, bounds.max.z};
  rcVmax(grid.bmin, min);
  rcVmin(grid.bmax, max);
  const Vec3 size(grid.bmax[0] - grid.bmin[0], grid.bmax[1] - grid.bmin[1], grid.bmax[2] - grid.bmin[2]);
  // Put this way round, NaN fails as well. A flat floor has no height and may pass, but it needs
  // width and depth.
  if (!(size.x > 0 && size.y >= 0 && size.z > 0)) return std::nullopt;
  // A radius of 0.5 gives cells of 0.167; if the ground is 1000 wide, 1000 / 2048 = 0.488 wins.
  grid.cs = std::max({settings.agentRadius / 3, 0.02f, size.x / mostCells, size.z / mostCells});
  grid.ch = std::max(grid.cs / 2, size.y / mostLevels);
  // Gives a flat floor a level to lie in.
  grid.bmax[1] += grid.ch;
  rcCalcGridSize(grid.bmin, grid.bmax, grid.cs, &grid.width, &grid.height);
  grid.walkableHeight = toInt(std::ceil(settings.agentHeight / grid.ch));
  grid.walkableClimb = toInt(settings.agentClimb / grid.ch);
  // A radius of 0.5 on cells of a third of that is 3 cells. The small subtraction keeps a rounding
  // error just above 3 from making it 4.
  grid.walkableRadius = toInt(std::ceil(settings.agentRadius / grid.cs - 0.001f));
  return grid;
}

Owned<rcCompactHeightfield> floorsOf(rcContext* context, const Soup& soup, const rcConfig& grid) {
  Owned<rcHeightfield> solid(rcAllocHeightfield(), rcFreeHeightField);
  // Where spans overlap and their tops lie within the climb of each other, the higher area number
  // stays.
  must(rcCreateHeightfield(context, *solid, grid.width, grid.height, grid.bmin, grid.bmax, grid.cs, grid.ch) &&
           rcRasterizeTriangles(context, soup.corners.data(), soup.areas.data(), static_cast<int>(soup.areas.size()),
                                *solid, grid.walkableClimb),
       "cells");
  // First low steps beside a floor become walkable, then whatever has too little room above it is
  // taken out, those steps included.
  rcFilterLowHangingWalkableObstacles(context, grid.walkableClimb, *solid);
  rcFilterWalkableLowHeightSpans(context, grid.walkableHeight, *solid);
  Owned<rcCompactHeightfield> floors(rcAllocCompactHeightfield(), rcFreeCompactHeightfield);
  // Each call needs the one before it. Eroding takes the walker's radius off the edges, so that
  // its middle fits wherever the mesh is; regions are then grown from the distance field. Those
  // under 8 cells are dropped, and those under 400 join a neighbour where possible.
  must(rcBuildCompactHeightfield(context, grid.walkableHeight, grid.walkableClimb, *solid, *floors) &&
           rcErodeWalkableArea(context, grid.walkableRadius, *floors) && rcBuildDistanceField(context, *floors) &&
           rcBuildRegions(context, *floors, 0, 8, 400),
       "floors");
  return floors;
}

void fill(dtNavMesh& mesh, rcPolyMesh& polygons, const rcPolyMeshDetail& detail) {
  std::fill_n(polygons.flags, polygons.npolys, 1);  // the usual filter lets all of them pass
  dtNavMeshCreateParams from{};
  from.verts = polygons.verts;
  from.vertCount = polygons.nverts;
  from.polys = polygons.polys;
  from.polyCount = polygons.npolys;
  from.nvp = polygons.nvp;
  from.polyAreas = polygons.areas;
  from.polyFlags = polygons.flags;
  from.detailMeshes = detail.meshes;
  from.detailVerts = detail.verts;
  from.detailVertsCount = detail.nverts;
  from.detailTris = detail.tris;
  from.detailTriCount = detail.ntris;
  from.cs = polygons.cs;
  from.ch = polygons.ch;
  rcVcopy(from.bmin, polygons.bmin);
  rcVcopy(from.bmax, polygons.bmax);
  unsigned char* data = nullptr;
  int size = 0;
  must(dtCreateNavMeshData(&from, &data, &size), "data");
  // With this flag the mesh frees the data itself, but only once it has taken it. Before that it
  // is ours to free, and must would throw past it.
  const bool taken = dtStatusSucceed(mesh.init(data, size, DT_TILE_FREE_DATA));
  if (!taken) dtFree(data);
  must(taken, "data");
}

}  // namespace

// The query points to the mesh beside it, so both are filled in place and stay there.
struct NavMesh::Built {
  dtNavMesh mesh;
  dtNavMeshQuery query;
  std::vector<dtPolyRef> near;  // room for all polygons

  // None when nobody can stand anywhere.
  static std::shared_ptr<Built> from(const Soup& soup, const Volume& bounds, const NavSettings& settings) {
    const auto grid = gridFor(soup, bounds, settings);
    if (!grid) return nullptr;
    rcContext context(false);
    const auto floors = floorsOf(&context, soup, *grid);
    Owned<rcContourSet> contours(rcAllocContourSet(), rcFreeContourSet);
    must(rcBuildContours(&context, *floors, 1.3f, 0, *contours), "outlines");
    if (contours->nconts == 0) return nullptr;
    Owned<rcPolyMesh> polygons(rcAllocPolyMesh(), rcFreePolyMesh);
    Owned<rcPolyMeshDetail> detail(rcAllocPolyMeshDetail(), rcFreePolyMeshDetail);
    must(rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *polygons) &&
             rcBuildPolyMeshDetail(&context, *polygons, *floors, grid->cs * 6, grid->ch, *detail),
         "polygons");
    if (polygons->npolys == 0) return nullptr;
    auto built = std::make_shared<Built>();
    fill(built->mesh, *polygons, *detail);
    must(dtStatusSucceed(built->query.init(&built->mesh, 64)), "query");
    built->near.resize(polygons->npolys);
    return built;
  }
};

std::vector<NavSettings>& NavSettings::all() {
  static std::vector<NavSettings> kinds(1);
  return kinds;
}

void NavMesh::build(std::span<const NavSource> sources, const Volume& bounds, const NavSettings& settings) {
  Soup soup;
  for (const NavSource& source : sources) soup.add(source, settings);
  // Each build takes the next number, and only the latest may publish. If 2 is started while 1
  // still runs, 1 finds started_ at 2 and is dropped, whichever ends first. An empty result is
  // published too and clears the old mesh.
  runInBackground([self = Ref(this), number = ++started_, soup = std::move(soup), bounds, settings] {
    std::shared_ptr<Built> built;
    guarded("NavMesh.build", [&] { built = Built::from(soup, bounds, settings); });
    post([self, number, built] {
      if (self && number == self->started_) {
        self->built_ = built;
        self->finished_ = number;
      }
    });
  });
}

// Const, yet it writes to the shared list of near polygons, so calls must not overlap.
std::optional<Vec3> NavMesh::nearest(Vec3 point, float distance, int32_t areas) const {
  if (!built_) return std::nullopt;
  const float at[] = {point.x, point.y, point.z}, reach[] = {distance, distance, distance};
  const dtQueryFilter filter;
  int count = 0;
  // The reach is a box, whose corners lie farther off than the distance; the length is therefore
  // checked again below.
  built_->query.queryPolygons(at, reach, &filter, built_->near.data(), &count, static_cast<int>(built_->near.size()));
  std::optional<Vec3> best;
  for (dtPolyRef polygon : std::span(built_->near).first(count)) {
    unsigned char area = 0;
    built_->mesh.getPolyArea(polygon, &area);
    // Stored areas are one higher: area 3 comes back as 4 and is tested against bit 3.
    if (!(areas >> (area - 1) & 1)) continue;
    float on[3];
    if (dtStatusFailed(built_->query.closestPointOnPoly(polygon, at, on, nullptr))) continue;
    const Vec3 found(on[0], on[1], on[2]);
    if (const float away = (found - point).length(); away <= distance) {
      best = found;
      // From here on only what is at least as near counts.
      distance = away;
    }
  }
  return best;
}

}  // namespace engine
