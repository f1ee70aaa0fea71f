// A place where units live and houses stand: two layers of tiles and, over them, the grid of cells that says where one
// may walk and build. Whoever asks about places and ways asks here.
//
// Cells of the tile layers and places in the path grid are the same numbers as long as the grid begins in the middle of
// cell (0, 0). A cell of the 2x2 layer lies over four of them.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/tilemap/tile_map.h"
#include "world/map/isometric_grid.h"
#include "world/map/native_path_map.h"
#include "world/map/overlay_tile.h"

class Body;
class EnemyThreatWorkingSpace;

ENUM(TilemapLayer, GroundBase, Ground2X2)
ENUM(Direction, LeftDown, LeftUp, RightDown, RightUp, Left, Right, Up, Down)
ENUM(MoveType, 自动选择, 走动, 飞行, 强制位移)
ENUM(MapKind, Other, Training, Tower, Campaign)

class Map : public Component {
  CLASS(Map, Component)
 public:
  enum class RandomBlickType { canBuildOnGround, canMove };

  // Set by the scene.
  Ref<TileMap> GroundBase, GroundDetail;
  Ref<IsoLayout> GroundVisual2X2;
  Vec3 mapCenterOffset;  // from this object to the middle of cell (0, 0)
  IntVec2 mapSize{20, 20};
  BlockType defaultBlockType = BlockType::ground;

  MapKind kind = MapKind::Other;  // some traits act on one kind only

  // Cells and tiles
  IsoLayout& gridVisual() const { return GroundBase->layout(); }
  Vec2 cellSize() const { return gridVisual().cellSize; }
  IntVec2 GetCellIndex(Vec3 world, TilemapLayer layer) const;
  Vec3 GetCellCenterWorld(IntVec2 cell) const { return gridVisual().center(cell); }
  static std::array<IntVec2, 4> Ground2X2ToGroundBaseCellIndex(IntVec2 cell);
  TileMap* GetTileMap(TilemapLayer layer) const;
  const Picture* GetTile(TilemapLayer layer, IntVec2 cell) const;
  const Picture* GetTile(TilemapLayer layer, Vec2 screen) const;
  const Picture* GetTileFromWorldPosition(TilemapLayer layer, Vec3 world) const;
  static std::string GetTileBaseName(const Picture* tile);  // empty: no tile
  // Lays floors by name and makes the cells below ground or water. The path search learns of it at the next refresh.
  virtual void SetTileBase(IntVec2 cell, const std::string& name) { SetTileBases({&cell, 1}, {&name, 1}); }
  virtual void SetTile2x2(IntVec2 cell, const std::string& name) { SetTile2x2s({&cell, 1}, {&name, 1}); }
  void SetTileBases(std::span<const IntVec2> cells, std::span<const std::string> names);
  void SetTile2x2s(std::span<const IntVec2> cells, std::span<const std::string> names);

  // The path grid. Where no cell is, looking makes one that lies off the map; so there always is an answer.
  const IsometricGrid<OverlayTile>& pathMap() const;
  OverlayTilePtr GetPathOverlayTile(Vec3 world);
  OverlayTilePtr GetPathOverlayTile(IntVec2 cell) { return GetPathOverlayTile(GetCellCenterWorld(cell)); }
  Vec3 GetWorldPositionFromPathMap(IntVec2 index) const { return pathMap().GetWorldPosition(index); }
  static Vec3 GetWorldPositionFromPathMap(const OverlayTile& cell) { return cell.worldPosition; }
  IntVec2 GetPathMapXY(Vec3 world) const { return pathMap().GetXY(world); }
  bool ArePositionsEqualTile(Vec3 a, Vec3 b) const;
  // So many cells further, or the origin's own where the map ends.
  OverlayTilePtr GetAdjacentOverlayTile(const OverlayTile& origin, Direction direction, int distance) const;
  OverlayTilePtr GetAdjacentOverlayTile(Vec3 world, Direction direction, int distance);
  // One of those around a place, by chance; none when none will do.
  OverlayTilePtr GetRandomNonBlockedTilesInRange(Vec3 world, float range, RandomBlickType type) const;
  static Direction GetDirection(Vec3 from, Vec3 to);

  // What stands where. Places without a cell are left alone.
  void SetBlock(Vec3 world, BlockType type, bool hasBuild);
  void SetBlock(Vec3 world, BlockType type, bool hasBuild, bool canBuild);
  void SetBlockType(Vec3 world, BlockType type);
  void SetBlockHasBuild(Vec3 world, bool hasBuild);
  void SetBlockHasBuild(std::span<const Vec3> built, std::span<const Vec3> freed);  // and refreshes the path search

  // The path search works on a copy. It stays empty until the first call; the second does nothing before that, nor
  // while someone who builds a lot has switched it off.
  void FirstFlashNativePath();
  void ReFlashNativePath();
  bool 允许调用刷新地块 = false;

  // The way from cell to cell. Where none can be walked it is a straight line, and `acrossBlocked` says so.
  bool FindPath(const OverlayTile& start, const OverlayTile& goal, std::span<const OverlayTilePtr> ignored,
                std::vector<Vec3>& path, bool& acrossBlocked, MoveType moveType) const;
  static bool FindFlyPath(const OverlayTile& start, const OverlayTile& goal, std::vector<Vec3>& path,
                          bool& acrossBlocked);
  static std::vector<Vec3> SmoothPath(const std::vector<Vec3>& path);  // without points that hardly bend it
  static bool CanMerge(Vec3 a, Vec3 b, Vec3 c);

  // Who stands on it, in the order of their coming (world/work/map_units.cpp). The lists own nobody.
  std::vector<Ref<Body>> playerBody, enemyBody;
  // Five places around each enemy, until he is dead for good: a battle is won when none is left.
  std::vector<std::shared_ptr<EnemyThreatWorkingSpace>> enemyWorkSpace;
  Event<void(Map*)> OnLoaded;
  Event<void(Body*)> OnAddEnemyBody;  // before he is set up
  Event<void(Body*)> OnAddHumanBody;  // when he is listed
  virtual void AddHumanBody(Body* body);
  virtual void AddEnemyBody(Body* body);
  virtual void RemoveHumanBody(Body* body);
  virtual void RemoveEnemyBody(Body* body);
  // The living ones of `enemyWorkSpace`, whoever asks: nearest first, each as often as he has places.
  virtual std::vector<Ref<Body>> AllEnemies(const Body* self) const;
  virtual std::vector<Ref<Body>> AllFriends(const Body* self) const;  // with himself
  bool HasHumanBody(const Body* body) const;
  void DeathAllEnemy();
  void DeathAllHuman();

  void onWake() override;  // maps that derive from this one call it

 protected:
  virtual bool CanBuildAt(IntVec2 /*cell*/) const { return false; }  // asked once, when the grid is made
  virtual void ShowCanBuild(IntVec2 /*cell*/, bool /*canBuild*/) {}  // land has opened or closed

 private:
  void Change(OverlayTile& cell, BlockFlag flag);
  void ForgetChanges();
  template <class CellsOf>
  void LayFloors(TileMap& layer, std::span<const IntVec2> cells, std::span<const std::string> names, CellsOf&& cellsOf);

  mutable std::optional<IsometricGrid<OverlayTile>> pathMap_;
  std::optional<NativePathMap> nativePathMap_;
  std::vector<IntVec2> changed_;  // since the last refresh
};
