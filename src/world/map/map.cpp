/*
 * Keeps the path grid in step with floors and buildings, and finds ways over it. The grid is made
 * from the ground tiles on first use; from then on the flags of its cells go through Change, which
 * notes the index of each cell touched. ReFlashNativePath carries the noted cells into the copy
 * that the path search reads, so the search sees no change before that, and FirstFlashNativePath
 * has to open the way for it. FindPath gives a straight line where no walk is found.
 */
#include "world/map/map.h"

#include "core/other_tool.h"
#include "core/rounding.h"
#include "data/tables/prefab_manager.h"
#include "engine/camera/camera.h"
#include "world/map/path_finder.h"

REFLECT(Map) { AUTHORED(GroundBase, GroundDetail, GroundVisual2X2, mapCenterOffset, mapSize, defaultBlockType); }

void Map::onWake() {
  const IntVec2 size = GroundBase->filled().size();
  logDebug("({0}, {1}, 1)", size.x, size.y);
  logDebug("{0},{1}", pathMap().GetWidth(), pathMap().GetHeight());
  // Takes only the size here; the cells are copied in by FirstFlashNativePath.
  nativePathMap_.emplace(pathMap().GetWidth(), pathMap().GetHeight());
}

// ---- cells and tiles ----------------------------------------------------------------------------------------------

IntVec2 Map::GetCellIndex(Vec3 world, TilemapLayer layer) const {
  return (layer == TilemapLayer::Ground2X2 ? *GroundVisual2X2 : gridVisual()).cellAt(world);
}

std::array<IntVec2, 4> Map::Ground2X2ToGroundBaseCellIndex(IntVec2 cell) {
  // Cell (3, -1) covers (6, -2), (7, -2), (6, -1) and (7, -1).
  const IntVec2 first = cell * 2;
  return {first, first + IntVec2{1, 0}, first + IntVec2{0, 1}, first + IntVec2{1, 1}};
}

TileMap* Map::GetTileMap(TilemapLayer layer) const {
  switch (layer) {
    case TilemapLayer::GroundBase:
      return GroundBase.get();
    case TilemapLayer::Ground2X2:
      return GroundDetail.get();
  }
  return nullptr;
}

const Picture* Map::GetTile(TilemapLayer layer, IntVec2 cell) const { return GetTileMap(layer)->tile(cell); }
const Picture* Map::GetTile(TilemapLayer layer, Vec2 screen) const {
  return GetTileFromWorldPosition(layer, Camera::main()->screenToWorld(screen));
}
const Picture* Map::GetTileFromWorldPosition(TilemapLayer layer, Vec3 world) const {
  return GetTile(layer, GetCellIndex(world, layer));
}
std::string Map::GetTileBaseName(const Picture* tile) { return tile ? tile->assetName() : ""; }

template <class CellsOf>
void Map::LayFloors(TileMap& layer, std::span<const IntVec2> cells, std::span<const std::string> names,
                    CellsOf&& cellsOf) {
  std::vector<const Picture*> tiles;
  for (size_t i = 0; i < cells.size(); ++i) {
    bool onWater = false;
    tiles.push_back(PrefabManager::GetFloorTile(names[i], onWater));
    for (IntVec2 base : cellsOf(cells[i])) {
      const OverlayTilePtr cell = GetPathOverlayTile(base);  // beside the map nobody else keeps it
      // Starts from the old flag, so hasBuild and canBuild survive a new floor.
      BlockFlag flag = cell->blockFlag();
      flag.blockType = onWater ? BlockType::water : BlockType::ground;
      Change(*cell, flag);
    }
  }
  // Tiles are matched to cells by position, which is why the loop adds one per cell, even a null
  // one.
  layer.setTiles(cells, tiles);
}

void Map::SetTileBases(std::span<const IntVec2> cells, std::span<const std::string> names) {
  for (size_t i = 0; i < cells.size(); ++i)
    if (PrefabManager::IsWater(names[i])) logDebug("({0}, {1}, 0)", cells[i].x, cells[i].y);
  LayFloors(*GroundBase, cells, names, [](IntVec2 cell) { return std::array{cell}; });
}

void Map::SetTile2x2s(std::span<const IntVec2> cells, std::span<const std::string> names) {
  LayFloors(*GroundDetail, cells, names, Ground2X2ToGroundBaseCellIndex);
}

// ---- the path grid ------------------------------------------------------------------------------------------------

const IsometricGrid<OverlayTile>& Map::pathMap() const {
  if (pathMap_) return *pathMap_;
  // The callback works on the grid it is handed: pathMap_ is still empty while the cells are made,
  // so a call of pathMap() in here, or in an override of CanBuildAt, would start all over again.
  pathMap_.emplace(mapSize.x, mapSize.y, cellSize(), object().position() + mapCenterOffset,
                   [this](const auto& grid, int x, int y) -> OverlayTilePtr {
                     const Vec3 world = grid.GetWorldPosition({x, y});
                     const IntVec2 cell = GetCellIndex(world, TilemapLayer::GroundBase);
                     // No ground tile means an empty place in the grid, not a blocked cell.
                     if (!GroundBase->tile(cell)) return nullptr;
                     return std::make_shared<OverlayTile>(IntVec2{x, y}, world,
                                                          BlockFlag{defaultBlockType, false, CanBuildAt(cell)});
                   });
  return *pathMap_;
}

OverlayTilePtr Map::GetPathOverlayTile(Vec3 world) {
  const IntVec2 index = GetPathMapXY(world);
  if (const OverlayTilePtr& cell = pathMap().GetGridObject(index)) return cell;
  const bool inside = pathMap().IsInside(index);
  // A cell inside the grid gets its exact middle, one beside it just the position asked for.
  auto made =
      std::make_shared<OverlayTile>(index, inside ? pathMap().GetWorldPosition(index) : world, BlockType::offTheMap);
  // Only a cell inside is stored, and it goes through Change so that the next refresh copies it.
  // One outside is made anew at each call.
  if (inside) {
    pathMap_->SetGridObject(index, made);
    Change(*made, made->blockFlag());
  }
  return made;
}

bool Map::ArePositionsEqualTile(Vec3 a, Vec3 b) const {
  return SameTile(pathMap().GetGridObject(a), pathMap().GetGridObject(b));
}

OverlayTilePtr Map::GetAdjacentOverlayTile(const OverlayTile& origin, Direction direction, int distance) const {
  // In the order of the values of Direction, which serve as the index; both must change together.
  // Left is {-1, 1}, as x - y sets the screen's horizontal and x + y its vertical.
  static constexpr IntVec2 steps[] = {{-1, 0}, {0, 1}, {0, -1}, {1, 0}, {-1, 1}, {1, -1}, {1, 1}, {-1, -1}};
  const IntVec2 target = origin.gridIndex + steps[static_cast<size_t>(direction)] * distance;
  // Only the target is tested; gaps or blocked cells on the way to it do not matter.
  return pathMap().GetGridObject(pathMap().Contains(target) ? target : origin.gridIndex);
}

OverlayTilePtr Map::GetAdjacentOverlayTile(Vec3 world, Direction direction, int distance) {
  return GetAdjacentOverlayTile(*GetPathOverlayTile(world), direction, distance);
}

OverlayTilePtr Map::GetRandomNonBlockedTilesInRange(Vec3 world, float range, RandomBlickType type) const {
  const IntVec2 middle = GetCellIndex(world, TilemapLayer::GroundBase);
  // World units become a number of cells for each axis. With range 3 and cells of 1 by 0.5 the
  // reach is 3 and 6, so around (5, 5) x runs from 2 to 8 and y from -1 to 11. It is a box of
  // indices, not a circle.
  const Vec2 reach{range / cellSize().x, range / cellSize().y};
  const auto first = [](int from, float reach) { return toInt(std::floor(static_cast<float>(from) - reach)); };
  const auto last = [](int from, float reach) { return toInt(std::ceil(static_cast<float>(from) + reach)); };
  // Shared by all maps and emptied at each call. It points at the grid's own places, so only the
  // cell picked is copied.
  static std::vector<const OverlayTilePtr*> candidates;  // keeps its room: somebody is always about to stroll
  candidates.clear();
  for (int x = first(middle.x, reach.x); x <= last(middle.x, reach.x); ++x) {
    for (int y = first(middle.y, reach.y); y <= last(middle.y, reach.y); ++y) {
      const OverlayTilePtr& cell = pathMap().GetGridObject(GetCellCenterWorld({x, y}));
      if (cell && (type == RandomBlickType::canMove ? cell->canMove() : cell->canBuildOnGround()))
        candidates.push_back(&cell);
    }
  }
  return candidates.empty() ? nullptr : *OtherTool::RandomPick(candidates);
}

Direction Map::GetDirection(Vec3 from, Vec3 to) {
  // Ties go up and to the right: two equal positions give RightUp. The four straight directions
  // are not returned.
  const bool up = to.y >= from.y;
  if (to.x >= from.x) return up ? Direction::RightUp : Direction::RightDown;
  return up ? Direction::LeftUp : Direction::LeftDown;
}

// ---- blocking -----------------------------------------------------------------------------------------------------

void Map::Change(OverlayTile& cell, BlockFlag flag) {
  // Compared before the flag is overwritten, so the layer of hints is touched only when land
  // really opens or closes.
  if (flag.canBuild != cell.blockFlag_.canBuild)
    ShowCanBuild(GetCellIndex(cell.worldPosition, TilemapLayer::GroundBase), flag.canBuild);
  cell.blockFlag_ = flag;
  // The exchange marks the cell and tells whether it was marked already, so an index is listed
  // once however often its cell changes. Cells beside the grid drop out first, as the copy has no
  // use for them.
  if (!pathMap().IsInside(cell.gridIndex) || std::exchange(cell.changed_, true)) return;
  changed_.push_back(cell.gridIndex);
}

void Map::SetBlock(Vec3 world, BlockType type, bool hasBuild) {
  // This form leaves canBuild as it was.
  if (const OverlayTilePtr& cell = pathMap().GetGridObject(world))
    Change(*cell, {type, hasBuild, cell->blockFlag().canBuild});
}

void Map::SetBlock(Vec3 world, BlockType type, bool hasBuild, bool canBuild) {
  if (const OverlayTilePtr& cell = pathMap().GetGridObject(world)) Change(*cell, {type, hasBuild, canBuild});
}

void Map::SetBlockType(Vec3 world, BlockType type) {
  const OverlayTilePtr& cell = pathMap().GetGridObject(world);
  if (!cell) return logWarning("{0} tile 为空", world);
  // A cell off the map keeps its type here; laying a floor over it is what makes it ground or
  // water.
  if (cell->isOffTheMap()) return logWarning("{0} tile 为 offTheMap", world);
  Change(*cell, {type, cell->blockFlag().hasBuild, cell->blockFlag().canBuild});
}

void Map::SetBlockHasBuild(Vec3 world, bool hasBuild) {
  if (const OverlayTilePtr& cell = pathMap().GetGridObject(world))
    Change(*cell, {cell->blockFlag().blockType, hasBuild, cell->blockFlag().canBuild});
}

void Map::SetBlockHasBuild(std::span<const Vec3> built, std::span<const Vec3> freed) {
  for (Vec3 world : built) SetBlockHasBuild(world, true);
  // Freed places come last, so one named in both lists ends up free. One refresh at the end serves
  // them all.
  for (Vec3 world : freed) SetBlockHasBuild(world, false);
  ReFlashNativePath();
}

void Map::FirstFlashNativePath() {
  if (nativePathMap_) {
    允许调用刷新地块 = true;
    // Copies the whole grid, so whatever was noted until now is covered and can be forgotten.
    nativePathMap_->ReFlashGridMap(pathMap());
    ForgetChanges();
  } else {
    logError("nativePathMap 没有初始化");
  }
  logDebug("初始化地块 NativePath");
}

void Map::ReFlashNativePath() {
  if (!nativePathMap_ || !允许调用刷新地块) return;
  logDebug("<color=yellow>刷新地块 NativePath</color>");
  nativePathMap_->ReFlashGridMap(pathMap(), changed_);
  ForgetChanges();
}

void Map::ForgetChanges() {
  // Mark and list must be cleared together: a mark left standing would keep later changes of that
  // cell out of the list, and the search would not learn of them.
  for (IntVec2 index : changed_) pathMap().GetGridObject(index)->changed_ = false;
  changed_.clear();
}

// ---- ways ---------------------------------------------------------------------------------------------------------

bool Map::FindPath(const OverlayTile& start, const OverlayTile& goal, std::span<const OverlayTilePtr> ignored,
                   std::vector<Vec3>& path, bool& acrossBlocked, MoveType moveType) const {
  // A blocked cell counts as open when it is among those to ignore, such as the one the goal
  // itself stands on.
  const auto open = [&](const OverlayTile& cell) {
    return cell.canMove() || std::any_of(ignored.begin(), ignored.end(),
                                         [&](const OverlayTilePtr& other) { return other && *other == cell; });
  };
  bool walk = nativePathMap_ && moveType != MoveType::飞行 && moveType != MoveType::强制位移;
  if (walk && moveType == MoveType::自动选择) {
    constexpr float farthestWalk = 10;
    // Left to choose, a unit walks only if the goal is at most 10 away in a straight line, the
    // start is passable and the goal is open. 走动 skips these tests and always tries the search.
    walk = (goal.worldPosition - start.worldPosition).length() <= farthestWalk && start.canMove() && open(goal);
  }
  if (walk) {
    PathFinderJobs::FindPath(*nativePathMap_, &start, goal, ignored, false, path);
    acrossBlocked = false;
    // An empty path means the search found no way; the straight line below then takes over.
    if (!path.empty()) return true;
  }
  return FindFlyPath(start, goal, path, acrossBlocked);
}

bool Map::FindFlyPath(const OverlayTile& start, const OverlayTile& goal, std::vector<Vec3>& path, bool& acrossBlocked) {
  acrossBlocked = true;
  path.clear();
  const Vec3 way = goal.worldPosition - start.worldPosition;
  const int length = RoundEven(way.length());
  // A length of 10 gives 9 segments and 10 points, a length under 3 just start and goal. There is
  // at least one segment, so the division below never meets zero, even when both cells are the
  // same.
  const int segments = length < 3 ? 1 : length - 1;
  for (int i = 0; i <= segments; ++i)
    path.push_back(start.worldPosition + way * (static_cast<float>(i) / static_cast<float>(segments)));
  return true;
}

std::vector<Vec3> Map::SmoothPath(const std::vector<Vec3>& path) {
  // The path must hold at least one point. Its ends are kept whatever the bend, and each point
  // between is judged by its neighbours in the given path, not by the last one kept.
  std::vector<Vec3> kept{path.front()};
  for (size_t i = 1; i + 1 < path.size(); ++i)
    if (!CanMerge(path[i - 1], path[i], path[i + 1])) kept.push_back(path[i]);
  kept.push_back(path.back());
  return kept;
}

bool Map::CanMerge(Vec3 a, Vec3 b, Vec3 c) {
  const Vec3 u = b - a, v = c - b;
  const float lengths = u.length() * v.length();
  // Two of the points coincide, so there is no angle to measure and no length to divide by.
  if (lengths < 1e-15f) return true;
  const float cosine = (u.x * v.x + u.y * v.y + u.z * v.z) / lengths;
  // Rounding can push the cosine just past 1, where acos gives no number. Going (0, 0), (1, 0),
  // (2, 1) turns by 45 degrees, so the middle point stays.
  return degrees(std::acos(std::clamp(cosine, -1.0f, 1.0f))) < 30;
}
