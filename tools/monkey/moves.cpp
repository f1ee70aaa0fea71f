// What the monkey does with his fingers, and how he chooses.
#include "buildings/building.h"
#include "core/time/network_time.h"
#include "engine/base/device_clock.h"
#include "engine/camera/camera.h"
#include "engine/draw/window.h"
#include "engine/physics/collider.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "engine/world/scenes.h"
#include "modes/realm/realm_map.h"
#include "monkey.h"
#include "ui/framework/base_canvas.h"
#include "ui/hud/map_interaction.h"
#include "world/map/camera_manager.h"
#include "world/map/player_interaction_manager.h"

namespace {

// Choose stores the discounted best as the promise of a place, so the factor compounds: an untried
// thing (1.0) counts 0.7 from one window away and 0.49 from two.
constexpr double farther = 0.7;  // what is left of an appeal that lies one window further on
constexpr std::string_view words[] = {"青云",
                                      "",
                                      " ",
                                      "0",
                                      "-1",
                                      "99999999999",
                                      "{0}{",
                                      "<color=red>",
                                      "\"\\/..",
                                      "😀a",
                                      "一二三四五六七八九十一二三四五六七八九十"};

// A widget without a Control counts by its handler alone; one with a Control must also be usable.
bool Listens(const Object& object) {
  const Ref<Control> control = object.get<Control>();
  return (object.get<ClickHandler>() || object.get<PressHandler>()) && (!control || control->usable());
}

// The middle of a backdrop is covered, so its corners are tried as well.
std::optional<Vec2> WithinReach(Object& widget) {
  const Area area = widget.rect()->area();
  for (Vec2 share : {Vec2{0.5f, 0.5f}, {0.1f, 0.03f}, {0.9f, 0.9f}}) {
    const Vec2 point = widget.rect()->toScreen(area.min + area.size() * share);
    if (!Area{{}, Novice::ScreenSize()}.contains(point)) continue;
    const auto hits = EventSystem::hits(point);
    // The first hit may be a label inside a button, so the search climbs to the nearest ancestor
    // that listens. If that is another widget, the point belongs to it and the next share is
    // tried.
    Object* hit = hits.empty() ? nullptr : hits.front();
    while (hit && !Listens(*hit)) hit = hit->parent();
    if (hit == &widget) return point;
  }
  return std::nullopt;
}

// Goes on below a widget that itself listens, so a button inside a tappable row is visited too. An
// inactive child is left out with all that hangs below it.
template <class Visit>
void EachWidget(Object& tree, const Visit& visit) {
  if (tree.rect() && Listens(tree)) visit(tree);
  for (Object* child : tree.children())
    if (child->active()) EachWidget(*child, visit);
}

// World objects lose the digits of their path, so that numbered copies share one Memory:
// "Map/Tree12" and "Map/Tree7" both become "Map/Tree". A widget keeps its digits.
std::string KindOf(const Object& object) {
  std::string path = object.path();
  if (!object.rect()) std::erase_if(path, [](char letter) { return letter >= '0' && letter <= '9'; });
  return path;
}

// None for what only collides.
std::optional<std::string> KindInWorld(Collider& shape) {
  if (const Ref<Building> building = shape.object().getAbove<Building>()) return building->buildName();
  if (shape.get<OtherInteraction>() || shape.get<WayBtn>()) return KindOf(shape.object());
  return std::nullopt;
}

}  // namespace

void Monkey::Act() {
  struct Habit {
    const char* name;
    int weight;
    void (Monkey::*move)();
  };
  const std::string window = TopWindowName();
  const bool fights = window == "TeamBattleCanvas" && Time::scale() > 0;
  // The weights are shares of their sum. With restarts allowed but no goal, fight, sortie or
  // interruption in sight they add up to 1002, so a restart comes about once in 500 moves.
  const Habit habits[] = {
      {"taps", 700, &Monkey::TapSomething},
      {"double taps", 70, &Monkey::TapTwice},
      {"taps with two fingers", 25, &Monkey::TapTwoThings},
      {"blind taps", 40, &Monkey::TapAnywhere},
      {"back keys", 30, &Monkey::PressBack},
      {"holds", 15, &Monkey::Hold},
      {"drags", 70, &Monkey::Drag},
      {"pinches", 8, &Monkey::Pinch},
      {"sensible moves", Scenes::active() == "Start" || Goal() ? 900 : 30, &Monkey::Behave},
      {"rests", fights ? (patient_ ? 5000 : 500) : 4, &Monkey::LookOn},
      {"sorties", window == "TeamSelectCanvas" ? 200 : 0, &Monkey::SetOut},
      {"times in the background", 8, &Monkey::GoAway},
      {"restarts", whims_.restarts ? 2 : 0, &Monkey::Restart},
      {"interruptions", MayInterrupt() ? 200 : 0, &Monkey::Interrupt},
  };
  int lot = 0;
  for (const Habit& habit : habits) lot += habit.weight;
  lot = chance_.next(lot);
  // Takes the weights off the lot until it falls below zero: a lot of 765 is 65 after the taps and
  // -5 after the double taps, which are chosen. A weight of 0 can't turn it negative, so such a
  // move is passed over.
  const Habit& habit = *std::ranges::find_if(habits, [&](const Habit& it) { return (lot -= it.weight) < 0; });
  ++done_[habit.name];
  // Choose credits the tap behind last_ with the place it finds him in. After another kind of move
  // that place need not be the tap's doing, so the link is cut.
  if (habit.move != &Monkey::TapSomething) last_ = nullptr;
  (this->*habit.move)();
  Wait(Chance(0.25) ? 0.05 * chance_.next(4) : 0.45);  // often before a window has come to rest
}

// ---- choosing -------------------------------------------------------------------------------------------------------

std::vector<Monkey::Target> Monkey::Targets() const {
  std::vector<Target> targets;
  const auto add = [&](Object& widget) {
    if (const auto point = WithinReach(widget)) targets.push_back({KindOf(widget), &widget, *point});
  };
  // A nested canvas is reached through the tree of the one around it; starting from it as well
  // would list its widgets twice.
  for (Canvas* canvas : Canvas::all())
    if (!canvas->nested()) EachWidget(canvas->object(), add);
  // Things in the world count only while the map is bare at the middle of the screen. Their point
  // stays empty, since Aim works it out after moving the view.
  if (!CameraManager::singleton() || !PlayerInteractionManager::singleton() || !MapIsBare(ScreenSize() / 2))
    return targets;
  for (Collider* shape : allInScene<Collider>())
    if (const auto kind = KindInWorld(*shape)) targets.push_back({*kind, &shape->object(), {}});
  return targets;
}

// Draws a target by appeal and learns on the way: the previous tap is told where it led, this
// place gets its promise, and the chosen kind one more tap. So a call counts as a tap even if none
// follows.
std::optional<Monkey::Target> Monkey::Choose() {
  const std::vector<Target> targets = Targets();
  if (targets.empty()) return std::nullopt;
  const std::string here = Scenes::active() + "/" + TopWindowName();
  if (last_) last_->leadsTo = here;

  // Rows of one kind share one weight: 20 equal rows get a twentieth each, so a long list doesn't
  // drown a single button. The keys are views into targets, which must not change meanwhile.
  std::map<std::string_view, int> alike;
  for (const Target& target : targets) ++alike[target.kind];
  std::vector<double> upTo;
  double sum = 0, best = 0;
  for (const Target& target : targets) {
    const Memory& known = memory_[target.kind];
    // A way back to the same place gets nothing, or it would live on its own promise. A kind not
    // yet followed has an empty leadsTo, whose promise stays 0. Three taps leave an appeal of 1/4,
    // but a promise of 1 behind it lifts that to 0.7; cubed, 0.343 instead of 0.016.
    const double beyond = known.leadsTo == here ? 0 : promise_[known.leadsTo] * farther;
    const double appeal = std::max(1.0 / (1 + known.taps), beyond);
    best = std::max(best, appeal);
    upTo.push_back(sum += std::pow(appeal, 3) / alike[target.kind]);
  }
  promise_[here] = best;
  // The first running sum not below the draw marks the target. Appeals 1 and 0.5 of different
  // kinds give the sums 1 and 1.125, so a draw of 1.05 takes the second.
  const auto lot = std::ranges::lower_bound(upTo, chance_.nextDouble() * sum) - upTo.begin();
  const Target& chosen = targets[static_cast<size_t>(lot)];
  // Entries of a std::map stay where they are when others are added, so this pointer outlasts
  // later calls.
  last_ = &memory_[chosen.kind];
  ++last_->taps;
  return chosen;
}

std::optional<Vec2> Monkey::Aim() {
  const std::optional<Target> target = Choose();
  if (!target) return std::nullopt;
  Note(target->kind);
  if (target->object->rect()) return target->point;
  const auto there = [&] { return target->object && CameraManager::singleton(); };
  // Read anew for each drag and for the result, because a drag moves the view.
  const auto middle = [&] { return Vec3(target->object->get<Collider>()->bounds().center()); };
  for (int drags = 0; drags < 10 && there() && BringIntoView(middle());) ++drags;
  return there() ? std::optional(OnScreen(middle())) : std::nullopt;
}

Vec2 Monkey::Anywhere() {
  return {static_cast<float>(chance_.next(Window::size().x)), static_cast<float>(chance_.next(Window::size().y))};
}

// ---- fingers --------------------------------------------------------------------------------------------------------

void Monkey::TapSomething() {
  const std::optional<Vec2> point = Aim();
  if (!point) return TapAnywhere();  // a bubble closes at a press beside it
  game.tap(*point);
  if (!dynamic_cast<InputField*>(EventSystem::selected())) return;
  // Up to seven letters are deleted, so the new word may stand alone or behind a rest of the old
  // text.
  for (int letters = chance_.next(8); letters > 0; --letters) game.key("Backspace");
  game.type(words[chance_.next(std::size(words))]);
}

void Monkey::PressBack() {
  Note("back key");
  game.key("Back");
}

void Monkey::TapTwice() {
  const Vec2 point = Aim().value_or(Anywhere());
  game.tap(point);
  // Two taps in all, or five in three cases of ten. The point isn't sought again, so the later
  // taps hit whatever has opened there.
  for (int more = Chance(0.3) ? 4 : 1; more > 0; --more) {
    Wait(0.04 * chance_.next(5));
    Note("and again");
    game.tap(point);
  }
}

void Monkey::TapTwoThings() {
  const Vec2 first = Aim().value_or(Anywhere()), second = Aim().value_or(Anywhere());
  Note("these two at once");
  // Both fingers go down before a frame passes, so the game meets them together; they are lifted
  // one after the other.
  game.press(first, 0), game.press(second, 1);
  game.frame();
  game.release(0);
  Wait(0.05 * chance_.next(3));
  game.release(1);
  game.frame();
}

void Monkey::TapAnywhere() {
  const Vec2 point = Anywhere();
  const auto hits = EventSystem::hits(point);
  Note("blindly " + (hits.empty() ? toText(point) : hits.front()->path()));
  game.tap(point);
}

void Monkey::Hold() {
  game.press(Aim().value_or(Anywhere()));
  Note("held");
  Wait(1.5);
  if (Chance(0.5)) game.move(Anywhere()), Wait(0.1);
  game.release();
}

// From a widget, so that it is mostly a list or a slider that moves.
void Monkey::Drag() {
  // Picks evenly from Targets and not through Choose, so a drag neither counts as a tap nor sets
  // last_.
  const std::vector<Target> targets = Targets();
  const Target* from = targets.empty() ? nullptr : &targets[static_cast<size_t>(chance_.next(toInt(targets.size())))];
  const bool onWidget = from && from->object->rect() && Chance(0.7);
  Note("drag " + (onWidget ? from->kind : "anywhere"));
  const Vec2 start = onWidget ? from->point : Anywhere();
  game.drag(start, Anywhere(), 0.1);
}

void Monkey::Pinch() {
  Note("pinch");
  for (int finger : {0, 1}) game.press(Anywhere(), finger), game.frame();
  for (int finger : {0, 1, 0}) game.move(Anywhere(), finger), game.frame(0.05);
  for (int finger : {0, 1}) game.release(finger), game.frame();
}

void Monkey::Behave() {
  Note("a sensible move");
  Move();
}

void Monkey::SetOut() {
  Note("set out");
  if (TapButton("TeamSelectCanvas.快速编队按钮OnClick")) Wait(0.2);
  TapButton("TeamSelectCanvas.StartBattleOnCLick");
}

void Monkey::LookOn() {
  Note("look on");
  const BaseCanvas* window = TopWindow();
  // The old window is only compared by its address, never followed, so it may be gone by then.
  for (int seconds = chance_.next(2, 20); seconds > 0 && TopWindow() == window && Time::scale() > 0; seconds -= 2)
    Wait(2);
}

// ---- the phone ------------------------------------------------------------------------------------------------------

void Monkey::GoAway() {
  constexpr int spans[] = {1, 20, 300, 3600, 9 * 3600, 26 * 3600, 8 * 24 * 3600};
  const int seconds = spans[chance_.next(std::size(spans))];
  Note(format("away for {0} s", seconds));
  // Starts from the later of the two clocks, so the new time lies ahead of both.
  setDeviceClock(std::max(Date::now(), NetworkTime::GetDateTime()).plusSeconds(seconds));
  game.away(seconds);
}

void Monkey::Restart() {
  const bool killed = Chance(0.5);
  Note(killed ? "killed" : "quit");
  Watch();
  setDeviceClock(std::max(Date::now(), NetworkTime::GetDateTime()).plusSeconds(Chance(0.5) ? 5 : 20 * 3600));
  StartAgain(killed);
}

bool Monkey::MayInterrupt() const {
  const bool loaded = Scenes::active() == "Main" ? IsInSect() : IsInGame();
  const bool types = dynamic_cast<InputField*>(EventSystem::selected());  // the end takes it as it stands
  const bool looksOn = game.find("LocalVideo");                           // paid for with his time
  return whims_.restarts && loaded && !types && !looksOn && !interrupted_.contains(Moment());
}

// He comes back at once, and must find everything as it was, and soon also what would have come by itself.
void Monkey::Interrupt() {
  // Marked before anything else, so that an attempt given up below isn't repeated at the same
  // moment.
  interrupted_.insert(Moment());
  const bool quits = Chance(0.25), killed = !quits && Chance(0.5);  // else swiped away from the background
  const Belongings before = TakeStock();
  if (!quits) killed ? Wait(1.1) : game.away(0);  // all is on the disk
  // If the stock has changed during the wait, before is no longer a measure for what comes back,
  // and he lets it be.
  if (killed && TakeStock() != before) return;
  Note(quits ? "quit for a moment" : killed ? "killed for a moment" : "swiped away for a moment");
  Watch();
  Belongings coming;
  StartAgain(!quits, [&] { coming = Foresee(before); });  // what a quit leaves on the disk can't be undone
  if (!PlayUntil(IsInSect)) return Find("no way back into the sect", Whereabouts());
  Wait(1.5);

  Belongings now = TakeStock();
  // A kind that is gone is created in now as 0 and so reported; one that is new is not looked at
  // here.
  for (const auto& [what, count] : before)
    if (now[what] != count) Find("changed by a restart: " + what, format("{0} before, {1} now", count, now[what]));

  const double patience = Time::unscaled() + minute;
  // The condition refreshes now at each check, so the loop below judges the last stock taken. Only
  // a smaller count than foreseen is reported, not a larger one.
  PlayUntil([&] { return Holds(now = TakeStock(), coming) || Time::unscaled() > patience; });
  for (const auto& [what, count] : coming)
    if (now[what] < count)
      Find("not to come after a restart: " + what, format("{0} without, {1} now", count, now[what]));
}

// What he gets if he only looks on. None when he gives something for it: that he can do again.
Belongings Monkey::Foresee(const Belongings& before) {
  const Date time = Date::now();
  Wait(8);
  setDeviceClock(time);
  if (!IsInSect()) return {};  // a fight is not gone on with
  Belongings later = TakeStock();
  if (!Holds(later, before)) return {};
  // Keeps new totals, not gains: 5 before and 7 later stays as 7, while 5 and 5 is dropped.
  // Interrupt can so compare them with a whole stock.
  std::erase_if(later, [&](const auto& it) { return before.contains(it.first) && before.at(it.first) >= it.second; });
  return later;
}
