/*
 * Turns gestures into calls of Input's feed functions. press(), move() and release() only feed;
 * the longer gestures put frames between them, so that the game meets each step in a frame of its
 * own.
 */
#include "engine/input/input.h"
#include "engine/testing/driver.h"
#include "engine/ui/canvas.h"

namespace engine {

void Driver::press(Vec2 point, int finger) { Input::feedPress(point, finger); }
void Driver::move(Vec2 point, int finger) { Input::feedMove(point, finger); }
void Driver::release(int finger) { Input::feedRelease(finger); }

void Driver::tap(Vec2 point) {
  press(point);
  frame();
  if (hand != Hand::quick) linger(point);
  release();
  frame();
}

void Driver::tapTwice(Vec2 point) {
  tap(point);
  run(0.125);
  tap(point);
}

void Driver::linger(Vec2 point) {
  const auto between = [this](float least, float most) {
    return lerp(least, most, static_cast<float>(chance_.nextDouble()));
  };
  const float seconds = between(0.25f, 0.5f), angle = between(0, 2 * pi), reach = between(10, 25);
  // The reach is drawn in canvas units, but touches are in screen pixels.
  const Vec2 way = Vec2{std::cos(angle), std::sin(angle)} * (reach * Canvas::unitOnScreen());
  for (float since = 0; since < seconds; since += 1.0f / 60) {
    if (hand == Hand::sliding) move(point + way * (since / seconds));
    // Swings both ways along `way`, about six times a second, where sliding goes one way and stops
    // just short of the full reach.
    if (hand == Hand::trembling) move(point + way * std::sin(40 * since));
    frame();
  }
}

void Driver::drag(Vec2 from, Vec2 to, double seconds) {
  press(from);
  frame();
  // At least one step, so a drag of 0 seconds still arrives at `to` and nothing is divided by
  // zero.
  const int steps = std::max(1, toInt(seconds * 60));
  for (int i = 1; i <= steps; ++i) {
    move(lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)));
    frame();
  }
  release();
  frame();
}

void Driver::wheel(float notches) { Input::feedWheel(notches); }

void Driver::key(std::string_view name) {
  Input::feedKey(name, true);
  frame();
  Input::feedKey(name, false);
  frame();
}

void Driver::type(std::string_view text) {
  Input::feedText(text);
  frame();
}

}  // namespace engine
