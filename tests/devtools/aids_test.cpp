/*
 * Steps the gizmo queue by hand and follows what its entries call, then watches a text jump under
 * the driver's own frames. The gizmo tests share one singleton queue, whose entries move on only
 * in a drawing pass. Callbacks leave their trace in local variables that the checks read
 * afterwards.
 */
#include "devtools/gizmos.h"
#include "devtools/small_aids.h"
#include "engine/testing/driver.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"

namespace {

void Passes(Driver& game, int count) {
  for (int i = 0; i < count; ++i) {
    game.frame(0.125);
    BGizmos::singleton()->OnDrawGizmos();
  }
}

TEST(Gizmos, AnEntryBeginsGrowsAndEndsOnlyInPasses) {
  Driver game;
  std::string seen;
  const auto gizmos = BGizmos::singleton();
  // A frame is 0.125 s, so a span of 0.25 s takes two steps: progress 0.5, then 1.
  gizmos->AddUA(0.25f, 0.25f, {unowned, [&](float progress) { seen += format("{0} ", progress); }},
                {unowned, [&] { seen += "end"; }}, {unowned, [&] { seen += "first "; }});
  Passes(game, 6);
  EXPECT_EQ(seen, "first 0.5 1 1 end");
  EXPECT_TRUE(gizmos->animDArray.empty());

  gizmos->DelayRun(1, {unowned, [&] { seen = "late"; }});
  // Two seconds outlast the delay of 1, yet without a pass the entry has to stay quiet.
  game.run(2);
  EXPECT_NE(seen, "late");
  Passes(game, 1);
  EXPECT_EQ(seen, "late");
}

TEST(Gizmos, RepeatsAtItsInterval) {
  Driver game;
  const double start = Time::game();
  std::vector<double> calls;
  const Callback<void()> note{unowned, [&] { calls.push_back(Time::game() - start); }};
  BGizmos::singleton()->AddInvoke(0, 3, 1, note, note);
  BGizmos::singleton()->AddInvoke(0, 0, 1, note);
  Passes(game, 40);
  ASSERT_EQ(calls.size(), 4u);
  for (int i = 0; i < 4; ++i) EXPECT_NEAR(calls[i], i, 0.13);
}

TEST(Gizmos, AFailureSkipsOnlyItsOwnEntry) {
  Driver game;
  int ends = 0;
  const Callback<void()> end{unowned, [&] { ++ends; }};
  const auto gizmos = BGizmos::singleton();
  // This entry and the nested DelayRun carry the same end callback, so a count of 1 means that
  // just one of them ran.
  gizmos->AddUA(0, 0, [](float) { throw std::runtime_error("broken shape"); }, end);
  gizmos->AddOnDrawGizmosAction(nullptr);
  gizmos->NextFrameRun({unowned, [&] { gizmos->DelayRun(-1, end); }});
  game.expectError("broken shape");
  Passes(game, 1);
  EXPECT_EQ(ends, 1);
  EXPECT_TRUE(gizmos->animDArray.empty());
}

TEST(Jump, HopsDownAndComesHomeEvenWhenInterruptedOrPaused) {
  Driver game;
  Object* canvas = Object::create("canvas");
  canvas->add<Canvas>();
  Object* parent = Object::create("parent", canvas);
  Rect::of(*parent);
  Text& text = *Object::create("text", parent)->add<Text>();
  // The scale stays 0 to the end of the test, so the hop has to run on unscaled time.
  Time::setScale(0);
  game.frame();
  const float y = parent->localPosition().y;
  constexpr Color red{1, 0, 0}, blue{0, 0, 1};
  // The second jump starts while the first is still 5 down; y - 5 again, not y - 10, shows that
  // home was remembered.
  for (int i = 0; i < 2; ++i) {
    GameJuicy::TextJump(text, *parent, red, blue, false);
    game.run(0.08, 0.01);
    EXPECT_EQ(text.colour, red);
    EXPECT_FLOAT_EQ(parent->localPosition().y, y - 5);
  }
  game.run(0.05, 0.01);
  EXPECT_EQ(text.colour, blue);
  EXPECT_NEAR(parent->localPosition().y, y, 0.001f);
  EXPECT_EQ(parent->localScale().x, 1);
}

}  // namespace
