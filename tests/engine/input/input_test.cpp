/*
 * Feeds touches, keys and wheel steps into Input and looks at the state after each frame of the
 * game. Events are only queued when fed; a frame turns them into pressed, held, released and
 * movement, so each check needs a frame before it.
 */
#include "engine/input/input.h"

#include "engine/draw/window.h"
#include "engine/testing/driver.h"

namespace engine {
namespace {

TEST(Input, TheFirstFingerActsAsTheMouse) {
  Driver game;
  Input::feedPress({10, 20}, 3);
  Input::feedPress({100, 20}, 5);
  game.frame();
  EXPECT_TRUE(Input::pressed() && Input::held() && !Input::released());
  EXPECT_EQ(Input::position(), (Vec2{10, 20}));

  Input::feedMove({14, 20}, 3);
  Input::feedMove({90, 25}, 5);
  Input::feedMove({80, 30}, 5);
  game.frame();
  EXPECT_TRUE(!Input::pressed() && Input::held());
  ASSERT_EQ(Input::touches().size(), 2u);
  EXPECT_EQ(Input::touches()[0].movement, (Vec2{4, 0}));
  // Both moves of the frame add up: from (100, 20) by way of (90, 25) to (80, 30).
  EXPECT_EQ(Input::touches()[1].movement, (Vec2{-20, 10}));
  game.frame();
  EXPECT_EQ(Input::touches()[1].movement, (Vec2{0, 0}));

  Input::feedRelease(3);
  game.frame();
  // While another finger stays down, lifting the first one is not a release.
  EXPECT_TRUE(!Input::released() && Input::held());
  EXPECT_EQ(Input::position(), (Vec2{80, 30}));  // the one that stays takes over
  Input::feedRelease(5);
  game.frame();
  EXPECT_TRUE(Input::released() && !Input::held());

  // Shorter than a frame, it is spread over two.
  Input::feedPress({1, 1});
  Input::feedRelease();
  game.frame();
  EXPECT_TRUE(Input::pressed() && Input::held() && !Input::released());
  game.frame();
  EXPECT_TRUE(!Input::pressed() && Input::released());
}

TEST(Input, AFingerThatTakesThePlaceOfTheMouseBeginsAnew) {
  Driver game;
  Input::feedPress({10, 20});
  game.frame();
  // A second press without a release between. The position jumps, but the jump must not count as
  // movement: afterwards only the way from 300 to 302 is reported, not the 292 from the old place.
  Input::feedPress({300, 400});
  game.frame();
  EXPECT_TRUE(Input::pressed() && !Input::joined());
  Input::feedMove({302, 400});
  game.frame();
  EXPECT_EQ(Input::movement(), (Vec2{2, 0}));
  EXPECT_EQ(Input::touches()[0].movement, (Vec2{2, 0}));
}

TEST(Input, KeysWheelAndTheWayBack) {
  Driver game;
  Input::feedWheel(-2);
  Input::feedKey("Up", true);
  game.frame();
  // One step of the wheel counts as 0.1, and the value lasts for a single frame.
  EXPECT_FLOAT_EQ(Input::wheel(), -0.2f);
  EXPECT_TRUE(Input::pressed("Up") && Input::held("Up") && !Input::back());
  // The repetition the system sends for a key held down must not look like a new press.
  Input::feed({.kind = InputEvent::Kind::KeyDown, .text = "Up", .repeated = true});
  game.frame();
  EXPECT_EQ(Input::wheel(), 0);
  EXPECT_TRUE(!Input::pressed("Up") && Input::held("Up"));
  Input::feedKey("Up", false);
  Input::feedKey("Back", true);
  game.frame();
  EXPECT_TRUE(!Input::held("Up") && Input::back());
}

}  // namespace
}  // namespace engine
