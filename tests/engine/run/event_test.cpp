/*
 * Raises events against listeners that join, leave, die or throw, and checks who still hears them.
 * An event with a return value gives back the last answer that arrived.
 */
#include "engine/run/event.h"
#include "engine/testing/driver.h"

using namespace engine;

namespace {

struct Listener : Component {
  CLASS(Listener, Component)
  int sum = 0;
  void Hear(int value) { sum += value; }
};
REFLECT(Listener) {}

TEST(Events, WalkTheListOfTheirBeginAndSkipTheDead) {
  Driver game;
  auto* first = Object::create("first")->add<Listener>();
  auto* second = Object::create("second")->add<Listener>();
  Event<void(int)> event;
  event.add(first, &Listener::Hear);
  event.add(first, &Listener::Hear);
  EventToken adder = event.add(unowned, [&](int) { event.add(second, &Listener::Hear); });
  // The adder puts second on the list during this raise, which walks only the listeners present at
  // its beginning.
  event(1);
  EXPECT_EQ(first->sum, 2);
  EXPECT_EQ(second->sum, 0) << "added during the raise";
  event.remove(adder);
  // Takes off one of the two registrations, so first goes from 2 to 12 and not to 22.
  event.remove(first, &Listener::Hear);
  event(10);
  EXPECT_EQ(first->sum, 12);
  EXPECT_EQ(second->sum, 10);
  first->object().destroy();
  event(100);
  EXPECT_EQ(second->sum, 110);

  Event<int()> question;
  EXPECT_EQ(question(), 0);
  question.add([] { return 1; });
  question.add([] { return 2; });
  EXPECT_EQ(question(), 2);
}

TEST(Events, AListenerThatFailsCostsTheOthersNothing) {
  Driver game;
  int heard = 0;
  Event<void()> event;
  event.add([] { throw std::runtime_error("broken listener"); });
  event.add(unowned, [&] { ++heard; });
  game.expectError("broken listener");
  event();
  EXPECT_EQ(heard, 1);

  Event<int()> question;
  question.add([] { return 1; });
  question.add([]() -> int { throw std::runtime_error("no answer"); });
  game.expectError("no answer");
  // The failed listener leaves the answer before it in place.
  EXPECT_EQ(question(), 1);
}

}  // namespace
