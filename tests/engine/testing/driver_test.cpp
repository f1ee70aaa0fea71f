// All other tests lean on these failures.
#include "engine/testing/driver.h"

#include <gtest/gtest-spi.h>

#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"

using namespace engine;

namespace {

// The driver is gone before play() returns, so a failure it reports at its end still falls into
// the statement that expects it. Scripts are plain function pointers and get the game as an
// argument.
void play(void (*script)(Driver&)) {
  Driver game;
  script(game);
}

TEST(Driver, FailsAtAnErrorLineAlsoWhenTheLogIsCleared) {
  EXPECT_NONFATAL_FAILURE(play([](Driver&) { logError("broken"); }), "unexpected error line: broken");
  EXPECT_NONFATAL_FAILURE(play([](Driver& game) { logError("broken"), game.clearLog(); }),
                          "unexpected error line: broken");
}

TEST(Driver, FailsWhenAnExpectedErrorStaysAway) {
  EXPECT_NONFATAL_FAILURE(play([](Driver& game) { game.expectError("broken"); }), "no error line said: broken");
}

TEST(Driver, FindsWhatIsActiveBehindItsNamesakes) {
  Driver game;
  Object* list = Object::create("list", Object::create("window"));
  Object::create("row", list)->setActive(false);
  Object::create("row", list);
  Object* full = Object::create("row", list);
  Object* mark = Object::create("mark", full);
  // The first row is inactive, so the second is the one to find.
  for (const char* path : {"row", "list/row", "window/list/row"}) EXPECT_EQ(game.find(path), list->child(1)) << path;
  // The second row has no mark, so the search has to go on to the third instead of giving up at
  // the first active match.
  for (const char* path : {"mark", "row/mark", "window/list/row/mark"}) EXPECT_EQ(game.find(path), mark) << path;
  // Each step of a path is a direct child, and list lies between these two.
  EXPECT_FALSE(game.find("window/row"));
  list->setActive(false);
  EXPECT_FALSE(game.find("row") || game.find("window/list/row/mark"));
}

// A null pointer would take the whole program along.
TEST(Driver, ThrowsWhereSomethingIsMissing) {
  Driver game;
  // An empty result of find() can be tested as a condition, but it throws when something is called
  // through it.
  EXPECT_THROW(game.find("window")->destroy(), std::runtime_error);
  try {
    game.at("window/row").destroy();
    FAIL();
  } catch (const std::runtime_error& error) {
    EXPECT_STREQ(error.what(), "the scene has no active window/row");
  }
  EXPECT_THROW(game.at<Canvas>(), std::runtime_error);
}

TEST(Driver, FailsAtATapThatCannotArrive) {
  Driver game;
  Object::create("events")->add<EventSystem>();
  Object* canvas = Object::create("canvas");
  canvas->add<Canvas>();
  // Both rectangles lie in the same place, and the later sibling covers the earlier.
  for (const char* name : {"under", "over"}) Rect::of(Object::create(name, canvas)->add<Button>()->object());
  game.frame();
  EXPECT_TRUE(game.tap("over"));
  EXPECT_NONFATAL_FAILURE(game.tap("under"), "over lies above it");
  EXPECT_NONFATAL_FAILURE(game.tap("nowhere"), "nothing on the screen");
}

}  // namespace
