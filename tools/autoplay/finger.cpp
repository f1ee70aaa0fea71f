/*
 * Works the game's screens and map by taps and drags, and tells whether each step succeeded. Press
 * and Step try for a while and scroll a list when their target can't be tapped; Visit and Touch do
 * the like for things on the map. Wait lets the game run and calls Watch, so a window or widget
 * may go between two steps, which is why targets are held by Ref and tested again. A failed step
 * is logged by Miss and returns false; a screen that can't be left throws.
 */
#include "finger.h"

#include "buildings/build_manager.h"
#include "buildings/building.h"
#include "engine/physics/collider.h"
#include "engine/ui/scroll_view.h"
#include "engine/world/scenes.h"
#include "story/dialog/dialog_canvas.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/framework/bubble_canvas.h"
#include "ui/hud/main_canvas.h"
#include "ui/hud/map_interaction.h"
#include "ui/hud/mission_strip.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/tooltips.h"
#include "world/map/player_interaction_manager.h"

namespace {

bool IsMeant(const Button& button, const Object& window, std::string_view step) {
  // The path is searched from behind the window's own part, or a step that occurs in the window's
  // name would match all its buttons.
  if (button.click.find(step) != step.npos || button.object().path().find(step, window.path().size()) != step.npos)
    return true;
  // Climbs from the button up to the window, which must therefore lie above it. Here the class
  // name has to match in full.
  for (const Object* row = &button.object(); row != &window; row = row->parent())
    for (const Component* part : row->components())
      if (part->classInfo().name() == step) return true;
  return false;
}

}  // namespace

void Finger::Wait(double seconds, double step) {
  game.run(seconds, step);
  Watch();
}

bool Finger::WaitFor(const Test& condition, double seconds) {
  // The seconds are counted in steps, so time spent inside the condition comes on top. A wait of
  // 1.5 seconds makes eight tries, 0.2 apart; one of zero fails without a try.
  const double step = seconds > 20 ? 1 : 0.2;
  for (; seconds > 0; seconds -= step) {
    if (condition()) return true;
    Wait(step, 0.25);
  }
  return false;
}

// Always false, so that a caller can end a condition with "|| Miss(...)".
bool Finger::Miss(std::string_view what) {
  logDebug("missed {0} | in {1}", what, TopWindow() ? TopWindow()->object().name : Scenes::active());
  return false;
}

bool Finger::Press(const Object* widget) {
  if (!widget) return Miss("a widget that is not there");
  const Ref<const Object> target = widget;
  // Scrolls only after a plain tap has failed. The target is tested each time, since it may vanish
  // while the game runs.
  if (!WaitFor([&] { return target && (Tap(target.get()) || (ScrollTo(*target) && Tap(target.get()))); }, 1.5))
    return Miss(target ? target->path() : "a widget that has gone");
  Wait(0.2);
  return true;
}

bool Finger::Press(std::string_view calling, const Object* within) {
  const Ref<const Object> part = within;
  const auto tap = [&] { return TapButton(calling, part.get()); };
  if (!WaitFor([&] { return tap() || (part && ScrollTo(*part) && tap()); }, 1.5)) return Miss(calling);
  Wait(0.2);
  return true;
}

// The finger rests before it lets go, so that nothing glides on.
void Finger::Slide(Vec2 from, Vec2 to) {
  game.press(from);
  game.frame();
  for (float share : {0.3f, 0.6f, 1.0f, 1.0f, 1.0f, 1.0f}) {
    game.move(from + (to - from) * share);
    game.frame(0.1);
  }
  game.release();
  game.run(0.2, 0.1);
}

bool Finger::ScrollTo(const Object& widget) {
  const Ref<const Object> target = &widget;
  const Ref<ScrollView> list = widget.activeInTree() ? widget.getAbove<ScrollView>() : nullptr;
  if (!list) return false;
  // Outer lists come first, to bring the inner one into view. The recursion ends where no list
  // lies above, and the inner list is tested again because sliding lets the game run.
  bool moved = ScrollTo(*list->object().parent());  // it may lie in a list itself
  if (!list) return moved;
  const Rect& view = *list->object().rect();
  // Keeps the finger within 35% of the view's size from its middle, and so inside the list.
  const Vec2 reach = (view.toScreen(view.area().max) - view.toScreen(view.area().min)) * 0.35f;
  for (int slides = 0; slides < 30 && target && list; ++slides, moved = true) {
    const Vec2 middle = game.place(list->object()), before = game.place(*target);
    Vec2 way{std::clamp(middle.x - before.x, -reach.x, reach.x), std::clamp(middle.y - before.y, -reach.y, reach.y)};
    if (list->direction == ScrollDirection::vertical) way.x = 0;
    if (list->direction == ScrollDirection::horizontal) way.y = 0;
    const auto hits = EventSystem::hits(middle);
    // Near enough to the middle, or something that is no list covers it and would catch the drag.
    if (way.length() < 100 || hits.empty() || !hits.front()->getAbove<ScrollView>()) break;
    // With a reach of 350, a target 200 off is dragged by 200, right to the middle. One 900 off is
    // dragged from -350 to +175, which is 525, and the next slide does the rest.
    Slide(middle - way, middle + way * (std::abs(way.x) == reach.x || std::abs(way.y) == reach.y ? 0.5f : 0.0f));
    // The target hardly moved, so the list is at its end.
    if (!target || (game.place(*target) - before).length() < 20) break;
  }
  if (moved) game.run(0.6, 0.1);  // a tap on a list that still springs back only stops it
  return moved;
}

bool Finger::Visit(Building& building) {
  const Ref<Building> goal = &building;
  // GoHome runs before every try and once more after the last, so a failed visit ends on the map.
  // A tap that misses costs 13 tries in all, so the second one ends the loop, while taps that land
  // may be repeated up to 25 times.
  for (int tries = 0; GoHome(), tries < 25 && goal && goal->effective(); ++tries) {
    if (!TapOnMap(*goal)) tries += 12;  // somebody may be standing in the way
    Wait(0.2);
    if (MapInteraction::Is(InterationType::Buildinginteraction))
      return WaitFor([] { return TopWindow(); }) || Miss("the window of " + (goal ? goal->buildName() : ""));
  }
  if (!goal) return false;
  const auto hits = PlayerInteractionManager::RaycastMousePosition(OnScreen(goal->object().position()));
  const Ref<Building> front = MainCanvas::RaycastBuilding(hits);
  return Miss(format("the way to {0}, behind {1}", goal->buildName(), front ? front->buildName() : "nothing"));
}

bool Finger::Touch(const Object& thing) {
  const Ref<const Object> goal = &thing;
  const BaseCanvas* over = TopWindow();
  bool touched = false;
  // Besides judging a point for TapOnMap it leaves its verdict in touched, which ends the loop
  // below.
  const auto hitsIt = [&](Vec2 point) {
    const auto isIt = [&](Collider* hit) { return &hit->object() == goal.get(); };
    return touched =
               std::ranges::any_of(PlayerInteractionManager::RaycastMousePosition(point), isIt) && MapIsBare(point);
  };
  for (int tries = 0; tries < 15 && goal && !touched && TopWindow() == over; ++tries) {
    TapOnMap(goal->position(), hitsIt);
    Wait(0.4);
  }
  // A change of the top window counts as success too, even if no point was seen to hit.
  return touched || TopWindow() != over || Miss(goal ? goal->name : "a thing that has gone");
}

bool Finger::Step(std::string_view step) {
  const auto* buildings = IsHome() ? BuildManager::singleton()->FindBuild(std::string(step)) : nullptr;
  const auto pressed = [&] {
    const Object& window = TopWindow() ? TopWindow()->object() : MainCanvas::singleton()->object();
    auto buttons = window.allBelow<Button>();
    std::erase_if(buttons, [&](const Button* button) { return !IsMeant(*button, window, step); });
    if (std::ranges::any_of(buttons, [this](const Button* button) { return Tap(button); })) return true;
    // Scrolling alone is no press: the false makes WaitFor ask again, and the next round can tap.
    return !buttons.empty() && (ScrollTo(buttons.front()->object()), false);
  };
  // A step that names a building standing on the map is a visit to it, the last one found if there
  // are several. Anything else is looked for among the buttons.
  if (buildings && !buildings->empty() ? !Visit(*buildings->back()) : !WaitFor(pressed)) return Miss(step);
  Wait(1);
  return true;
}

bool Finger::Follow(const std::vector<std::string_view>& steps) {
  GoHome();
  return std::ranges::all_of(steps, [this](std::string_view step) { return Step(step); });
}

// Needs a window on top, since it is dereferenced untested.
void Finger::Dismiss() {
  if (!Leave(*TopWindow())) game.tap(Vec2{2, ScreenSize().y / 2});
}

void Finger::Acknowledge() {
  // Ends at the first look that finds nothing to answer, confirm or wait for. 300 rounds of 0.6
  // seconds give it at least three minutes of game time.
  for (int taps = 0; taps < 300; ++taps) {
    Wait(0.6);
    if (DialogCanvas::IsSpeaking())
      Answer();
    else if (!Confirm() && !OnTop<AwardItemsCanvas>())  // which takes no tap while it opens
      return;
  }
  throw Failure("a question comes again and again: " + Whereabouts());
}

bool Finger::IsHome() {
  // IsInSect comes first, so that outside the sect the singletons below aren't touched.
  return IsInSect() && AtLeisure() && !TopWindow() && !BuildEditCanvas::IsEditing() &&
         !MainCanvasMissionUIPanel::singleton()->closeMask->effective() &&
         !MainCanvas::singleton()->活动小菜单->active();
}

void Finger::GoHome() {
  for (const double since = Time::unscaled(); !IsHome(); Watch()) {
    if (Time::unscaled() - since > 5 * minute) throw Failure("no way back to the map: " + Whereabouts());
    if (dynamic_cast<BubbleCanvas*>(TopWindow()) || OnTop<ShowMsgCanvas>()) Dismiss();  // no button closes these
    if (!TopWindow()) TapButton("MainCanvas.HideActivityBtnOnClick");
    Move();
  }
}
