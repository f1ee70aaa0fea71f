/*
 * Grows a box from nothing beside a point, keeps it within its canvas and closes it on a press
 * elsewhere. Each frame onFrame asks PressedOutside, which notes the time of such a press in
 * closingPress; HasClosedBubble compares that with the current press, so other windows can tell it
 * is spent. Until the tween in growing_ is done, onFrame swallows the back key.
 */
#include "ui/framework/bubble_canvas.h"

#include "core/per_game.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rect.h"
#include "ui/framework/page_sound.h"

static PerGame<double> closingPress;

// When the window is resized or the phone unfolds, what a bubble points at lies elsewhere.
static IntVec2 lastScreen;
[[maybe_unused]] static const int watched = App::atPhase(Phase::Layout, [] { lastScreen = Window::size(); });

bool PressedOutside(const Rect& box) {
  // Both cases return before closingPress is written, so they leave the answer of HasClosedBubble
  // as it was.
  if (lastScreen != Window::size() || Input::takeBack()) return true;
  if (Input::touches().empty() || Input::pressedAt() != Time::unscaled()) return false;
  const Vec2 at = Input::touches().back().position;  // a thumb may rest since before
  if (EventSystem::isSecondTap(at) || box.contains(at)) return false;
  *closingPress = Input::pressedAt();
  return true;
}

bool HasClosedBubble() { return *closingPress == Input::pressedAt(); }

void BubbleCanvas::onWake() {
  BaseCanvas::onWake();
  closeInterval.interval = 0.1f;
}

void BubbleCanvas::onFrame() {
  if (isOpen && PressedOutside(Box())) Close();
  if (!growing_.done()) Input::takeBack();  // it would close the window below
}

void BubbleCanvas::AdjustDialogPosition(Vec2 point, bool down, float gap) {
  Box().rebuild();
  const Rect& screen = Rect::of(object());
  const Area room = screen.area();
  const Vec2 half = Box().size() * 0.5f;
  Vec2 place = screen.fromScreen(point);
  place.y += down ? -(gap + half.y) : gap + half.y;
  // With a room from -500 to 500 and a half width of 100, a point at 450 gives 400. The lower
  // bound is applied last, so a box wider than the room keeps its left edge inside.
  place.x = std::max(room.min.x + half.x, std::min(place.x, room.max.x - half.x));
  place.y = std::max(room.min.y + half.y, std::min(place.y, room.max.y - half.y));
  Box().setAnchoredPosition(place - room.center());
}

void BubbleCanvas::OpenAnim(Callback<void()> callback) {
  object().setActive(true);
  Object& box = Box().object();
  // A closing tween still under way would shrink the box against this one.
  killTweens(box);
  box.setLocalScale({0, 0, 0});
  growing_ = tween(box).scaleTo(1, 0.26f).ease(Ease::OutQuart).unscaled().onComplete(std::move(callback));
  SoundOpening(SoundName::default_ui_气泡);
}

void BubbleCanvas::CloseAnim(Callback<void()> callback) {
  Object& box = Box().object();
  killTweens(box);
  box.setLocalScale({1, 1, 1});
  auto hide = [this, callback = std::move(callback)] {
    callback();
    object().setActive(false);
  };
  tween(box).scaleTo(0, 0.2f).ease(Ease::InQuart).unscaled().onComplete({this, std::move(hide)});
}
