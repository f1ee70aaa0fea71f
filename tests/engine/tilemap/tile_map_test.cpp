/*
 * Checks how points fall into diamond cells, how a map keeps tiles and tells the range they fill,
 * and how grounds are blended where they meet. Land builds a layout with one map layer below it,
 * and corner lists the names of the pieces at a cell from the lowest up. A sheet read from text is
 * checked without a map, through its palette and the places that point into it.
 */
#include "engine/tilemap/tile_map.h"

#include "engine/assets/resources.h"
#include "engine/testing/driver.h"

using namespace engine;

namespace {

const Picture* ground(const std::string& name) { return Resources::load<Picture>("ground/" + name); }

// Members are set up in the order they are declared, so the Driver exists before the objects are
// created.
struct Land {
  Driver game;
  Object& object = *Object::create("地图");
  IsoLayout* layout = object.add<IsoLayout>();
  TileMap* map = nullptr;

  // The layer is switched off before the map is added and on again at the end, so the map first
  // becomes active with its grounds already set.
  explicit Land(bool blended = false) {
    Object* layer = Object::create("层");
    layer->setActive(false);
    layer->setParent(&object, Keep::Local);
    map = layer->add<TileMap>();
    if (blended) map->grounds = Resources::named<GroundSet>("地面");
    layer->setActive(true);
  }
  std::vector<std::string> corner(IntVec2 cell) const {
    std::vector<std::string> names;
    for (const Picture* piece : map->piecesAt(cell)) names.push_back(piece ? piece->assetName() : "none");
    return names;
  }
};

}  // namespace

TEST(IsoLayout, CellsAreDiamondsAboveTheirLowerCorner) {
  Land land;
  land.object.setPosition({0, -0.1f, 0});
  // A step in x moves the centre of a cell by (0.2, 0.1), a step in y by (-0.2, 0.1). The object
  // stands at the lower corner of cell (0, 0), so lowering it by 0.1 puts that cell's centre on
  // the origin.
  land.layout->cellSize = {0.4f, 0.2f};
  struct Case {
    Vec2 world;
    IntVec2 cell;
  } cases[] = {
      {{0, 0}, {0, 0}},       {{0.2f, 0.1f}, {1, 0}}, {{-0.2f, 0.1f}, {0, 1}},     {{0, 0.2f}, {1, 1}},
      {{0, -0.2f}, {-1, -1}}, {{0.19f, 0}, {0, 0}},   {{0.21f, -0.001f}, {1, -1}}, {{-0.21f, 0.001f}, {-1, 1}}};
  for (const Case& c : cases) EXPECT_EQ(land.layout->cellAt(c.world), c.cell) << c.world.x << " " << c.world.y;
  for (IntVec2 cell : {IntVec2{0, 0}, {159, 159}, {3, -70}, {-5, 12}})
    EXPECT_EQ(land.layout->cellAt(land.layout->center(cell)), cell);
}

TEST(TileMap, KeepsTilesWhereverTheyLie) {
  Land land;
  const Picture *grass = ground("草地地块"), *stone = ground("青石地块");
  EXPECT_EQ(land.map->filled().size(), IntVec2(0, 0));
  land.map->setTile({5, 7}, grass);
  land.map->setTile({-40, 3}, stone);
  const IntVec2 cells[] = {{5, 7}, {6, 7}};
  // Cells and tiles go in pairs: nullptr empties (5, 7) and grass goes to (6, 7).
  const Picture* tiles[] = {nullptr, grass};
  land.map->setTiles(cells, tiles);
  EXPECT_EQ(land.map->tile({-40, 3}), stone);
  EXPECT_EQ(land.map->tile({5, 7}), nullptr);
  EXPECT_EQ(land.map->filled().min, IntVec2(-40, 3));
  // max lies one past the last tile: (6, 7) gives (7, 8).
  EXPECT_EQ(land.map->filled().max, IntVec2(7, 8));
  land.map->clear();
  EXPECT_EQ(land.map->tile({6, 7}), nullptr);

  land.game.expectError("no map reaches to");
  land.map->setTile({2147483647, 0}, grass);
  EXPECT_EQ(land.map->tile({2147483647, 0}), nullptr);
}

// 上 (x, y) counts 1, 右 (x, y - 1) 2, 下 (x - 1, y - 1) 4, 左 (x - 1, y) 8.
TEST(TileMap, BlendedGroundsMeetOnCorners) {
  Land land(true);
  const Picture *grass = ground("草地地块"), *path = ground("土路"), *water = ground("水面地块");
  for (int x = 0; x < 6; ++x)
    for (int y = 0; y < 6; ++y) land.map->setTile({x, y}, grass);
  using Names = std::vector<std::string>;
  EXPECT_EQ(land.corner({3, 3}), Names{"草地地块_边15"});

  land.map->setTile({3, 3}, path);  // lower than grass: it lies whole, grass leaves its cell open
  // The changed cell has another place in each corner around it, and grass loses that number from
  // 15: 上 of (3, 3) leaves 14, 下 of (4, 4) 11, 右 of (3, 4) 13 and 左 of (4, 3) 7.
  EXPECT_EQ(land.corner({3, 3}), (Names{"土路_边15", "草地地块_边14"}));
  EXPECT_EQ(land.corner({4, 4}), (Names{"土路_边15", "草地地块_边11"}));
  EXPECT_EQ(land.corner({3, 4}), (Names{"土路_边15", "草地地块_边13"}));
  EXPECT_EQ(land.corner({4, 3}), (Names{"土路_边15", "草地地块_边07"}));

  land.map->setTile({3, 3}, water);  // with a bank
  EXPECT_EQ(land.corner({3, 3}), (Names{"水面地块_边15", "岸_边14", "草地地块_边14"}));

  land.map->setTile({3, 3}, nullptr);  // the rim of the land
  EXPECT_EQ(land.corner({3, 3}), Names{"草地地块_边14"});
}

TEST(TileSheet, ReadsAMapFromText) {
  Driver game;
  TileSheet sheet;
  EXPECT_EQ(sheet.parse("草 ground/草地地块\n水 ground/水面地块\n\n草草.\n水草草\n"), "");
  EXPECT_EQ(sheet.size, IntVec2(3, 2));
  // Rows are written from the top down, so the last one is y = 0 and begins with 水. A dot leads to
  // an empty entry of the palette.
  auto at = [&](int x, int y) { return sheet.palette[sheet.place({x, y})]; };
  EXPECT_EQ(at(0, 0), ground("水面地块"));
  EXPECT_EQ(at(2, 1), nullptr);
  EXPECT_EQ(at(0, 1), ground("草地地块"));
  EXPECT_EQ(sheet.parse("草 ground/草地地块\n\n草路\n"), "nothing says what 路 stands for");
}
