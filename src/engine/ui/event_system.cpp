#include "engine/ui/event_system.h"

#include <deque>

#include "engine/base/log.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "engine/run/app.h"
#include "engine/run/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/graphic.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/parts.h"
#include "engine/ui/scroll_view.h"
#include "engine/world/scene_switch.h"

namespace engine {

REFLECT(EventSystem) { AUTHORED(dragDistance); }

// ---- what lies under a point --------------------------------------------------------------------------------------

constexpr float fingerWidth = 120;  // in canvas units: however small a control looks, it can be tapped this wide

class WidgetHits {
 public:
  // The small control that the point misses most narrowly, with nothing that was hit above it.
  struct NearMiss {
    Object* object = nullptr;
    float distance = 0;
  };

  // In the order of drawing. `beside`: the point misses the control around this.
  static void collect(Rect& rect, Vec2 world, std::vector<Object*>& hits, NearMiss& miss, bool beside = false) {
    const WidgetParts& parts = partsOf(rect);
    if (works(parts.alpha) && !parts.alpha->input) return;
    Object& object = rect.object();
    bool takes = works(parts.control) || works(parts.tag) || graphicTakes(parts, beside);
    const Mask* mask = works(parts.mask) ? parts.mask : nullptr;
    bool clips = mask || (works(parts.control) && parts.control->clips());
    bool inside = (takes || clips) && contains(rect, world);
    if (takes && inside) {
      hits.push_back(&object);
      miss = {};
    } else if (works(parts.control) && !clips) {
      noteMiss(rect, world, miss);
    }
    const bool hole = mask && mask->shape == MaskShape::hole;
    if (clips && (hole ? inside : !inside)) return;  // where its children do not show
    if (works(parts.control)) beside = !inside;
    for (Object* child : object.children())
      if (child->active()) collect(Rect::of(*child), world, hits, miss, beside);
  }

 private:
  static void noteMiss(const Rect& rect, Vec2 world, NearMiss& miss) {
    const Affine& to = rect.object().world();
    const Area area = rect.area();
    if (to.determinant() == 0 || area.empty()) return;
    const Vec2 from = to.inverse() * world - area.center(), half = area.size() * 0.5f;
    const Vec2 off{std::abs(from.x), std::abs(from.y)};
    if (off.x >= std::max(half.x, fingerWidth / 2) || off.y >= std::max(half.y, fingerWidth / 2)) return;
    const float distance = std::max(off.x - half.x, off.y - half.y);
    if (!miss.object || distance <= miss.distance) miss = {&rect.object(), distance};
  }
  static bool graphicTakes(const WidgetParts& parts, bool beside) {
    for (Shown* shown = parts.lowest; shown; shown = shown->above_)
      if (works(shown->component_) && (shown->takesInput() || (beside && shown->isCaption()))) return true;
    return false;
  }
  static bool contains(const Rect& rect, Vec2 world) {
    const Affine& to = rect.object().world();
    return to.determinant() != 0 && rect.area().contains(to.inverse() * world);
  }
};

namespace {

// ---- who hears ----------------------------------------------------------------------------------------------------

// A failure is logged with the path of the widget: its class would only say "Button".
template <class Call>
void guarded(const Component& component, Call&& call) {
  try {
    call();
  } catch (...) {
    logException(component.object().path());
  }
}

template <class Handler, class Call>
void notify(Object* object, Call&& call) {
  if (!object || !object->activeInTree()) return;
  for (Component* component : object->components())
    if (auto* handler = component->enabled() ? dynamic_cast<Handler*>(component) : nullptr)
      guarded(*component, [&] { call(*handler); });
}

template <class Handler>
bool hears(const Object& object) {
  for (Component* component : object.components())
    if (component->enabled() && dynamic_cast<Handler*>(component)) return true;
  return false;
}

template <class Handler>
Object* nearest(Object* object) {
  while (object && !hears<Handler>(*object)) object = object->parent();
  return object;
}

struct Press {
  Pointer pointer;
  bool down = false, click = false;
  double since = 0;  // on Time::unscaled()
  Ref<Object> hit, pressed, clicked, dragged;
  std::vector<Ref<Object>> over;  // from the inside out
};

struct State {
  std::vector<EventSystem*> systems;
  std::deque<Press> presses;  // keep their places
  std::vector<Object*> hits;
  Ref<Control> selected;
  Vec2 lastTap;
  std::string lastClicked;    // as meantBy tells it; none: all there is unseen
  double secondTapUntil = 0;  // after that, a press there is a tap of its own
  double deafUntil = 0;
};
int coming = 0;
double comingSince = 0, stillIgnored = 0;  // when it began, and for how long a second tap was still ignored then
State& state() {
  static State* all = new State;
  return *all;
}
// A scene that ends with this frame takes no taps either: what they opened would come along into the next.
bool waits() {
  const double now = Time::unscaled();
  return SceneSwitch::waits() || now < state().deafUntil || (coming > 0 && now < comingSince + 3);
}

Press& pressOf(int finger) {
  auto& presses = state().presses;
  for (Press& press : presses)
    if (press.pointer.finger == finger) return press;
  presses.emplace_back();
  presses.back().pointer.finger = finger;
  return presses.back();
}

// A list only scrolls: its ground leaves a tap to the small button beside it.
bool wantsTap(Object& hit) {
  const Control* control = partsOf(Rect::of(hit)).control;
  return (works(control) && !control->clips()) || nearest<ClickHandler>(&hit) || nearest<PressHandler>(&hit);
}

void collectHits(Vec2 screen, std::vector<Object*>& hits) {
  hits.clear();
  WidgetHits::NearMiss miss;
  for (Canvas* canvas : Canvas::all())
    if (!canvas->nested()) WidgetHits::collect(canvas->rect(), canvas->fromScreen(screen), hits, miss);
  if (miss.object && (hits.empty() || !wantsTap(*hits.back()))) hits.push_back(miss.object);
  std::reverse(hits.begin(), hits.end());
}

Object* topmost(Vec2 screen) {
  auto hits = EventSystem::hits(screen);
  return hits.empty() ? nullptr : hits.front();
}

void hover(Press& press, Object* hit) {
  auto within = [](Object* object, Object* inner) { return inner && inner->isBelow(*object); };
  for (Ref<Object>& object : press.over) {
    if (!object || within(object, hit)) continue;
    notify<HoverHandler>(object, [&](HoverHandler& handler) { handler.onLeave(press.pointer); });
    object = nullptr;
  }
  std::erase_if(press.over, [](const Ref<Object>& object) { return !object; });
  for (Object* object = hit; object; object = object->parent()) {
    if (!hears<HoverHandler>(*object)) continue;
    bool known = std::find(press.over.begin(), press.over.end(), object) != press.over.end();
    if (!known) {
      press.over.push_back(object);
      notify<HoverHandler>(object, [&](HoverHandler& handler) { handler.onEnter(press.pointer); });
    }
    notify<HoverHandler>(object, [&](HoverHandler& handler) { handler.onMove(press.pointer); });
  }
}

// Also what has been hidden meanwhile: it would come back as if the finger still lay on it.
void letGo(Press& press) {
  const Object* pressed = std::exchange(press.pressed, nullptr).get();
  if (!pressed) return;
  for (Component* component : pressed->components())
    if (auto* handler = dynamic_cast<PressHandler*>(component))
      guarded(*component, [&] { handler->onRelease(press.pointer); });
}

// What can be used only later is not meant by a finger that is down already: the second half of a double tap.
Object* whoTakesClick(Object* hit) {
  Object* taker = nearest<ClickHandler>(hit);
  const Ref<Control> control = taker ? taker->get<Control>() : nullptr;
  return control && control->enabled() && !control->usable() ? nullptr : taker;
}

void down(Press& press, Vec2 at) {
  Object* hit = topmost(at);
  press.pointer.position = press.pointer.start = at;
  press.pointer.movement = {};
  press.pointer.dragging = false;
  press.down = true;
  press.since = Time::unscaled();
  press.hit = hit;
  press.dragged = nullptr;
  press.click = !EventSystem::isSecondTap(at);
  if (press.click) {
    state().secondTapUntil = 0;  // who has tapped elsewhere meanwhile means what he taps next
    const Control* selected = EventSystem::selected();
    if (selected && !(hit && hit->isBelow(selected->object()))) EventSystem::select(nullptr);
  }
  for (Object* object = hit; object; object = object->parent())
    notify<DragHandler>(object, [&](DragHandler& handler) { press.click &= !handler.onPressInside(press.pointer); });
  hover(press, hit);
  press.clicked = press.click ? whoTakesClick(hit) : nullptr;
  press.pressed = press.click ? nearest<PressHandler>(hit) : nullptr;
  notify<PressHandler>(press.pressed.get(), [&](PressHandler& handler) { handler.onPress(press.pointer); });
}

bool movedAway(const Press& press) {
  const EventSystem* system = EventSystem::current();
  const float way = (press.pointer.position - press.pointer.start).length();
  return system && way > system->dragDistance * Canvas::unitOnScreen();
}

Object* whoDrags(Object* object, Vec2 movement) {
  for (; object; object = object->parent()) {
    bool follows = false;
    notify<DragHandler>(object, [&](DragHandler& handler) { follows |= handler.drags(movement); });
    if (follows) return object;
  }
  return nullptr;
}

void move(Press& press, Vec2 at) {
  Pointer& pointer = press.pointer;
  pointer.movement = at - pointer.position;
  pointer.position = at;
  hover(press, topmost(at));
  if (!press.down) return;
  if (!pointer.dragging && movedAway(press)) {
    Vec2 way = at - pointer.start;
    Object* target = whoDrags(press.hit.get(), way);
    // A swipe across the direction of a list is no click either; it may still turn into a drag. Nor is a long one in a
    // list that shows all it has.
    const bool swipe =
        way.length() > fingerWidth * Canvas::unitOnScreen() && press.hit && press.hit->getAbove<ScrollView>();
    if (target || swipe || whoDrags(press.hit.get(), {way.y, way.x})) {
      press.clicked = nullptr;
      if (press.pressed.get() != target) letGo(press);
    }
    if (!target) return;
    pointer.dragging = true;
    press.dragged = target;
    notify<DragHandler>(target, [&](DragHandler& handler) { handler.onBeginDrag(pointer); });
    // What the finger went before counts, too, or the thing would lag behind it.
    pointer.movement = way;
  }
  if (pointer.dragging)
    notify<DragHandler>(press.dragged.get(), [&](DragHandler& handler) { handler.onDrag(pointer); });
}

// A window that opens by itself under a slow finger: who lifts it then means neither that nor what lies behind.
bool covered(const Object& clicked, Vec2 at) {
  if (waits()) return true;
  const auto hits = EventSystem::hits(at);
  const auto isIt = [&](const Object* hit) { return hit->isBelow(clicked); };
  return std::ranges::any_of(hits, isIt) && nearest<ClickHandler>(hits.front()) != &clicked;
}

// Where a second tap finds the same, it is meant: a list drawn anew puts an equal row there, and a quick hand closes one
// window after another.
std::string meantBy(Object& clicked) {
  bool back = false;
  notify<ClickHandler>(&clicked, [&](ClickHandler& handler) { back |= handler.leadsBack(); });
  return back ? "back" : clicked.path();
}

// A window that has begun to close takes no finger any more, nor one that was down before.
bool closing(const Object& clicked) {
  for (const Object* at = &clicked; at; at = at->parent())
    if (const auto group = at->get<AlphaGroup>(); group && group->enabled() && !group->input) return true;
  return false;
}

// A thumb that has rested while another finger did its work only holds the phone: on a shade it would close the window.
void forgetThumbs(const Press& finger) {
  constexpr double longestTap = 0.5;
  for (Press& press : state().presses)
    if (press.since < finger.since && Time::unscaled() - press.since > longestTap) press.clicked = nullptr;
}

void up(Press& press, bool cancelled) {
  if (!press.down) return;
  press.down = false;
  forgetThumbs(press);
  state().lastTap = press.pointer.start;
  letGo(press);
  Pointer& pointer = press.pointer;
  Object* clicked = std::exchange(press.clicked, nullptr).get();
  if (pointer.dragging) {
    notify<DragHandler>(press.dragged.get(), [&](DragHandler& handler) { handler.onEndDrag(pointer); });
  } else if (clicked && clicked->activeInTree() && !cancelled && EventSystem::current() && !closing(*clicked) &&
             !covered(*clicked, pointer.start)) {
    // A finger that rolls off a small button still meant it.
    if (!movedAway(press) || nearest<ClickHandler>(topmost(pointer.position)) == clicked) {
      EventSystem::ignoreSecondTap();
      state().lastClicked = meantBy(*clicked);
      notify<ClickHandler>(clicked, [&](ClickHandler& handler) { handler.onClick(pointer); });
      for (Press& other : state().presses)  // two fingers at once are a double tap
        if (EventSystem::isSecondTap(other.pointer.start)) other.clicked = nullptr;
    }
  }
  pointer.dragging = false;
  press.dragged = nullptr;
  if (!App::desktop() || cancelled) hover(press, nullptr);  // a mouse stays over things
}

void wheel(float notches) {
  Object* target = nearest<WheelHandler>(topmost(Input::position()));
  notify<WheelHandler>(target, [&](WheelHandler& handler) { handler.onWheel(notches); });
}

void dispatch(std::span<const InputEvent> events) {
  using Kind = InputEvent::Kind;
  if (waits()) Input::takeBack();
  for (size_t i = 0; i < events.size(); ++i) {
    const InputEvent& event = events[i];
    if (!EventSystem::current()) return;
    switch (event.kind) {
      case Kind::Press:
        up(pressOf(event.finger), true);  // a mouse and the first finger on the screen are one
        down(pressOf(event.finger), event.at);
        break;
      case Kind::Move:
        // Only the last of several in a row counts.
        if (i + 1 == events.size() || events[i + 1].kind != Kind::Move || events[i + 1].finger != event.finger)
          move(pressOf(event.finger), event.at);
        break;
      case Kind::Release:
      case Kind::Cancel:
        up(pressOf(event.finger), event.kind == Kind::Cancel);
        break;
      case Kind::Wheel:
        wheel(event.wheel);
        break;
      default:
        if (Control* control = state().selected.get()) guarded(*control, [&] { control->type(event); });
    }
  }
}

[[maybe_unused]] const int dispatched = App::atPhase(Phase::Input, [] { dispatch(Input::events()); });
[[maybe_unused]] const int emptied = App::service([] { state() = {}; }, nullptr);

}  // namespace

// ---- the component ------------------------------------------------------------------------------------------------

EventSystem* EventSystem::current() { return state().systems.empty() ? nullptr : state().systems.back(); }

void EventSystem::onEnable() { state().systems.push_back(this); }

void EventSystem::onDisable() {
  std::erase(state().systems, this);
  if (current()) return;
  for (size_t i = 0; i < state().presses.size(); ++i) up(state().presses[i], true);
  select(nullptr);
}

std::span<Object* const> EventSystem::hits(Vec2 screen) {
  if (!current()) return {};
  collectHits(screen, state().hits);
  return state().hits;
}

void EventSystem::click(Object& object) {
  Pointer pointer;
  pointer.position = pointer.start = object.rect() ? object.rect()->middleOnScreen() : Vec2{};
  notify<ClickHandler>(&object, [&](ClickHandler& handler) { handler.onClick(pointer); });
}

EventSystem::Coming::Coming() {
  if (coming++ > 0) return;
  comingSince = Time::unscaled();
  stillIgnored = state().secondTapUntil - comingSince;
}
// What has come late has not been seen yet: the wait goes on from here.
EventSystem::Coming::~Coming() {
  if (--coming == 0) state().secondTapUntil = std::max(state().secondTapUntil, Time::unscaled() + stillIgnored);
}
bool EventSystem::Coming::any() { return coming > 0 || SceneSwitch::waits(); }

bool EventSystem::isSecondTap(Vec2 screen) {
  if (waits()) return true;
  constexpr float usualFrame = 1.0f / 60;
  const State& all = state();
  const float way = (screen - all.lastTap).length();
  const float late = std::max(Time::unscaledDelta() - usualFrame, 0.0f);  // as a stall may tell of it
  if (Time::unscaled() - late >= all.secondTapUntil || way >= fingerWidth / 2 * Canvas::unitOnScreen()) return false;
  Object* there = nearest<ClickHandler>(topmost(all.lastTap));
  return !there || meantBy(*there) != all.lastClicked;
}

void EventSystem::ignoreSecondTap(double seconds) {
  state().lastClicked.clear();
  state().secondTapUntil = std::max(state().secondTapUntil, Time::unscaled() + seconds);
}

void EventSystem::ignoreTaps(double seconds) { state().deafUntil = Time::unscaled() + seconds; }

void EventSystem::allowSecondTap() {
  constexpr double fastest = 0.2;  // a window takes as long to shrink
  if (!state().lastClicked.empty()) state().secondTapUntil = Time::unscaled() + fastest;
}

Control* EventSystem::selected() { return state().selected.get(); }

void EventSystem::select(Control* control) {
  if (selected() == control) return;
  Control* before = std::exchange(state().selected, control).get();
  if (before) before->onSelect(false);
  if (control) control->onSelect(true);
}

}  // namespace engine
