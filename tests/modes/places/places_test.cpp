// What the modes take for granted about the places in which they play.
#include <deque>
#include <set>

#include "engine/assets/resources.h"
#include "engine/testing/driver.h"
#include "engine/tilemap/tile_map.h"

namespace {

using namespace engine;

// A place with its walkable cells, without the classes that its scene adds.
class Place {
 public:
  // Needs a running Driver, which each test creates first. The place is cloned from its template,
  // and its walkable cells are those of the tile map at 地图/可走; a name without that map cannot be
  // used.
  explicit Place(const std::string& name)
      : top_(Resources::loadTemplate("Base/地点/" + name)->clone()), cells_(top_->find("地图/可走")->get<TileMap>()) {}

  std::vector<Vec3> Points(std::string_view parent) const { return PointsBelow(*top_->find(parent)); }
  static std::vector<Vec3> PointsBelow(const Object& parent) {
    std::vector<Vec3> points;
    for (const Object* child : parent.children()) points.push_back(child->position());
    return points;
  }

  IntVec2 CellAt(Vec3 point) const { return cells_->layout().cellAt(point); }
  // A flood over the four direct neighbours, so cells that touch at a corner do not connect. A
  // cell without a tile or one already found adds no neighbours, which ends the search. From a
  // start that is not walkable the result is empty, and no goal counts as reachable.
  std::set<std::pair<int, int>> ReachableFrom(Vec3 start) const {
    std::set<std::pair<int, int>> found;
    for (std::deque open{CellAt(start)}; !open.empty(); open.pop_front()) {
      const IntVec2 cell = open.front();
      if (!cells_->tile(cell) || !found.emplace(cell.x, cell.y).second) continue;
      for (IntVec2 step : {IntVec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) open.push_back(cell + step);
    }
    return found;
  }
  // An empty list of goals fails, because the loop below would otherwise pass without checking
  // anything.
  void ExpectWays(Vec3 start, const std::vector<Vec3>& goals) const {
    EXPECT_FALSE(goals.empty()) << top_->name;
    const auto reachable = ReachableFrom(start);
    for (Vec3 goal : goals)
      EXPECT_TRUE(reachable.contains({CellAt(goal).x, CellAt(goal).y}))
          << top_->name << ": no way to " << goal.x << ' ' << goal.y;
  }

 private:
  Object* top_;
  TileMap* cells_;
};

std::vector<Vec3> Side(std::string_view name) {
  return Place::PointsBelow(*Resources::loadTemplate("Base/战场/站位")->find(name));
}

TEST(Places, BothSidesStandOnTheStage) {
  Driver game;
  for (const char* name : {"擂台", "秘境"})
    for (const char* side : {"我方", "敌方"}) Place(name).ExpectWays({}, Side(side));
}

TEST(Places, TheRealmsWalkInBeginsFortyCellsDownTheStairs) {
  Driver game;
  std::vector<Vec3> starts = Side("我方");
  // Forty steps of (0.2, 0.1) put the starts 8 to the left and 4 down. Ways lead in both
  // directions, so a search from the origin also proves the way in.
  for (Vec3& start : starts) start = start - Vec3{0.2f, 0.1f, 0} * 40;
  Place("秘境").ExpectWays({}, starts);
}

TEST(Places, WavesCanBeWalkedToAndStandOutOfBowshotOfEachOther) {
  Driver game;
  for (const char* name : {"青云山道", "赤炎古道", "幽冥长滩"}) {
    const Place field(name);
    auto before = field.Points("我方");
    for (const char* wave : {"第1波", "第2波", "第3波"}) {
      const auto points = field.Points(wave);
      field.ExpectWays(before.back(), points);
      // Compares neighbouring groups pair by pair: 我方 with the first wave, then each wave with the
      // one before it. Points within one wave may be close together.
      for (Vec3 a : before)
        for (Vec3 b : points) EXPECT_GT((a - b).length(), 4.4f) << name << ' ' << wave;
      before = points;
    }
  }
}

TEST(Places, TheMasterCanWalkToEveryLevel) {
  Driver game;
  for (const char* name : {"青云山脉", "赤炎荒原", "幽冥海"}) {
    const Place world(name);
    auto stands = world.Points("关卡");
    ASSERT_EQ(stands.size(), 31u) << name;
    // The cell tested lies half a unit below the marker. The first of these stands is also the
    // start, so it has to be walkable itself.
    for (Vec3& stand : stands) stand.y -= 0.5f;
    world.ExpectWays(stands.front(), stands);
  }
}

}  // namespace
