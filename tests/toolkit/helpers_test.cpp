/*
 * Checks the small toolkit helpers for lists, draws without repeats, vectors, identifiers, canvas
 * coordinates, assets and gizmo lines. Much of it runs from tables of pairs, the result on the
 * left and the wanted value on the right, which a loop at the end of the table compares. Helpers
 * that throw or change their argument are checked on lines of their own. Tests that need a scene
 * or files start a Driver before they create anything.
 */
#include "core/collections/b_dictionary.h"
#include "core/gizmos_tools.h"
#include "core/ui_tools.h"
#include "data/tables/prefab_manager.h"
#include "engine/files/files.h"
#include "engine/testing/driver.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "toolkit/collections.h"
#include "toolkit/identifiers.h"
#include "toolkit/objects.h"
#include "toolkit/vectors.h"

namespace {

using namespace OtherTool;
using namespace VectorTool;
using Ints = std::vector<int>;

constexpr Vec2 up{0, 1}, right{1, 0}, down{0, -1}, left{-1, 0};

TEST(Collections, CutJoinAndRepeat) {
  const Ints five{0, 1, 2, 3, 4};
  // The last number of PingPongArray, Repeat and RepeatAll counts the extra passes, not the total:
  // RepeatAll of {1, 2} with 2 gives three copies. Bounds are indexes and both are included, so 1
  // to 3 swings over 1, 2, 3. ProgressPick scales by the length, 0.5 * 5 = 2.5 giving index 2,
  // while a progress of 1 yields the first element and not the last.
  const std::pair<Ints, Ints> cases[] = {
      {Functional::PingPongArray(five, 1, 3, 2), {0, 1, 2, 3, 2, 1, 2, 3, 2, 1, 2, 3, 4}},
      {Functional::PingPongArray(five, 1, 3, 0), five},
      {Functional::SubArray(five, 5, 0), {}},
      {Functional::SubArrayWithIndexs(five, {4, 4, 0}), {4, 4, 0}},
      {Repeat(five, 1, 2, 2), {0, 1, 2, 1, 2, 1, 2, 3, 4}},
      {RepeatAll(Ints{1, 2}, 2), {1, 2, 1, 2, 1, 2}},
      {RepeatAll(Ints{}, 2), {}},
      {Remove(five, {1, 3}), {0, 2, 4}},
      {ArrayInsert(Ints{1, 2}, {8, 9}, 1), {1, 8, 9, 2}},
      {ArrayAdd(ArrayAdd(Ints{1}, 2), Ints{3}), {1, 2, 3}},
      {RevOrder(Filter(five, [](int n) { return n % 2; })), {3, 1}},
      {SplitList(five, 3).at(1), {3, 4}},
      {DimensionsSwitch(std::vector<Ints>{{1, 2, 3}, {4, 5, 6}}), {1, 4, 2, 5, 3, 6}},
      {DimensionsSwitch(Ints{1, 4, 2, 5, 3, 6}, 2, 3).at(1), {4, 5, 6}},
      {{ProgressPick(five, 0.5f), ProgressPick(five, 0.999f), ProgressPick(five, 1), ProgressPick(five, -0.25f)},
       {2, 4, 0, 0}},
  };
  // The row number comes from the address, so c has to stay a reference; a copy would lie outside
  // the table.
  for (const auto& c : cases) EXPECT_EQ(c.first, c.second) << "case " << &c - cases;
  EXPECT_THROW(Functional::SubArray(five, 3, 3), std::out_of_range);
  EXPECT_THROW(Functional::PingPongArray(five, 0, 1, 1), std::out_of_range);

  Ints twice{1, 2};
  // Source and target are one vector here. Growing it may move the elements that are still being
  // read.
  ListAdd(twice, twice);
  EXPECT_EQ(twice, (Ints{1, 2, 1, 2}));
  BDictionary<int, int> sizes;
  for (int n : five) sizes.Set(n, n % 2 ? 3 : 7);
  // Groups stand in the order in which their values first turn up: 0 brings 7 before 1 brings 3. A
  // sorted map would turn them round.
  EXPECT_EQ(GetRevDictionary(sizes), (std::vector<std::pair<int, Ints>>{{7, {0, 2, 4}}, {3, {1, 3}}}));
}

TEST(DiscontinuesRandom, HandsOutWholeRoundsAfterTheFirst) {
  const Ints names{10, 11, 12, 13};
  std::map<int, DiscontinuesRandom> sources;
  // The set drops repeats, so a size equal to count means that no name came twice in that call.
  // The sources outlive the lambda and carry their state from call to call.
  auto draw = [&](size_t count) {
    std::set<int> seen;
    for (size_t i = 0; i < count; ++i) seen.insert(DiscontinuesRandomPick(names, sources, static_cast<int>(i)));
    return seen.size();
  };
  EXPECT_EQ(draw(3), 3u);
  // Independent picks would pass one round in 24 of 256 cases, so twenty rounds leave luck next to
  // no chance.
  for (int round = 0; round < 20; ++round) EXPECT_EQ(draw(4), 4u);
}

TEST(Vectors, TurnAndSnap) {
  const std::pair<Vec2, Vec2> cases[] = {
      {ToEightDir({0.9f, 1}), {0.7071f, 0.7071f}},
      {ToEightDirForAI({0.9f, 1}), up},
      {ToEightDirForAI({1, 0.9f}), {0.7071f, 0.7071f}},
      {ToEightDir({}), up},
      {ToTwelveDir({0.3f, 1}), {0.5f, 0.866f}},
      {ToTwelveDir({-1, -0.5f}), {-0.866f, -0.5f}},
      {RotateTo(up, right, 30), {0.5f, 0.866f}},
      {RotateTo(up, left, 120), left},
      {{ClockwiseAngle(up, right), ClockwiseAngle(up, left)}, {90, 270}},
      {{ClockwiseAngle(up, up), ClockwiseAngle(up, down)}, {360, 180}},
      {PointerDragForce(std::vector<Vec2>{{0.5f, 1}, {0, 5}, {0, 11}}, {}, up * 3, 10, 45, 2), {0, 1.6245f}},
      {PointerDragForce(std::vector{right}, {}, up, 10, 45, 2), {}},
  };
  // The wanted directions are rounded to four digits, hence a distance and no exact comparison.
  for (const auto& c : cases) EXPECT_LT((c.first - c.second).length(), 1e-3) << "case " << &c - cases;
  EXPECT_EQ(ToIntVector2({1.2f, -1.7f}), (IntVector2{2, -1}));

  const Vec4 packed = EncodeFloatRGBA(0.3f);
  EXPECT_NEAR(packed.x + packed.y / 255 + packed.z / 65025, 0.3f, 1e-6);
  // 0.3 * 255 is 76.5: x keeps the 76 whole steps, and the finer channels carry the half.
  EXPECT_NEAR(packed.x * 255, 76, 1e-3);
}

TEST(Vectors, CellsCompareByEitherComponent) {
  using namespace IntVector2Ex;
  const IntVector2 tall{1, 5}, middle{3, 3};
  // Both hold at once, by y (5 >= 3) and by x (1 < 3). These operators give no order to sort by.
  EXPECT_TRUE(tall >= middle && tall < middle);
  EXPECT_FALSE(one >= 3);
  EXPECT_EQ(tall * 1.5f, (Vec2{1.5f, 7.5f}));
  IntVector2 cursor{0, 2};
  Iterator(cursor, 3);
  EXPECT_EQ(cursor, (IntVector2{1, 0}));
}

TEST(Identifiers, AreMadeReadableAndSafe) {
  const std::pair<std::string, const char*> cases[] = {
      {TextUtils::Humanize("max_hp-vALUE of HP"), "Max Hp Value Of HP"},
      {TextUtils::ProcessID("my item.b/灵石，1", false), "my-item-b-灵石-1"},
      {TextUtils::ProcessID("a_b/c", true), "a_b/c"},
      {TextUtils::ProcessNamespace("a.b.ui"), "Ui"},
      {SubtractStrings("灵石灵木", "灵a"), "石木"},
  };
  for (const auto& [made, wanted] : cases) EXPECT_EQ(made, wanted);
}

TEST(Objects, FindTheirPlaceOnACanvas) {
  Driver game({.screen = {540, 960}});
  Object* screen = Object::create("screen");
  const Canvas& canvas = *screen->add<Canvas>();
  Image& image = *Object::create("dot", screen)->add<Image>();
  image.rect().setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  image.rect().setAnchoredPosition({100, -60});
  game.frame();
  // The anchor is the screen's middle, (270, 480), and two canvas units make a pixel: (100, -60)
  // adds (50, -30).
  EXPECT_EQ(UIPositionToScreenPoint(image.rect(), canvas), (Vec2{320, 450}));
  EXPECT_EQ(ScreenPointToUIPosition(canvas, {50, 10}), (Vec2{100, 20}));
  EXPECT_EQ(GetPath(&image.object()), "screen/dot");
  EXPECT_EQ(Functional::SetAlpha(Functional::SetColor(image, {1, 0, 0, 1}), 0).colour, (Color{1, 0, 0, 0}));
  EXPECT_EQ(&SimpleKroBehaviourEx::Components(image), &SimpleKroBehaviourEx::Components(image.object()));

  Object* arrow = Object::create("arrow");
  for (Vec2 direction : {left, right, down}) {
    LockAt2D(*arrow, direction * 3);
    EXPECT_LT((arrow->up() - direction).length(), 1e-3);
  }
}

TEST(Objects, AFreshAssetIsWrittenIntoTheDataFolderOnly) {
  Driver game;
  SOTools::CreateInstance<PrefabLib>("made/here", "library");
  EXPECT_NE(Files::read("made/here/library.asset").value().find(R"("LoadSos":true)"), std::string::npos);
  EXPECT_THROW(SOTools::CreateInstance<PrefabLib>("..", "library"), std::invalid_argument);
}

TEST(Gizmos, DrawClosedShapes) {
  std::vector<Vec3> starts, ends;
  const auto token = GizmosTools::OnLine.add(unowned, [&](Vec3 from, Vec3 to, Color) {
    starts.push_back(from);
    ends.push_back(to);
  });
  GizmosTools::DrawHorizontalCircle({}, 1, {}, 0);
  GizmosTools::DrawIsometric({1, 1}, {4, 2}, {});
  // The listener holds references to the two local vectors, so it has to go before they do.
  GizmosTools::OnLine.remove(token);
  // Centre (1, 1) and size (4, 2) give the top, right, bottom and left corners. The circle of 0
  // segments adds no line.
  EXPECT_EQ(starts, (std::vector<Vec3>{{1, 2}, {3, 1}, {1, 0}, {-1, 1}}));
  EXPECT_EQ(ends.back(), starts.front());
}

}  // namespace
