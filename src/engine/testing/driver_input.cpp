#include "engine/input/input.h"
#include "engine/testing/driver.h"

namespace engine {

void Driver::press(Vec2 point, int finger) { Input::feedPress(point, finger); }
void Driver::move(Vec2 point, int finger) { Input::feedMove(point, finger); }
void Driver::release(int finger) { Input::feedRelease(finger); }

void Driver::tap(Vec2 point) {
  press(point);
  frame();
  release();
  frame();
}

void Driver::drag(Vec2 from, Vec2 to, double seconds) {
  press(from);
  frame();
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
