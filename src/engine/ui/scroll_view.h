// A view on something larger that follows the finger: it glides on when let go, gives way beyond its ends and comes
// back.
#pragma once

#include <string>

#include "engine/run/event.h"
#include "engine/ui/control.h"
#include "engine/ui/event_system.h"

namespace engine {

class Scrollbar;

ENUM(ScrollDirection, vertical, horizontal, both)

class ScrollView : public Control, public DragHandler, public WheelHandler {
 public:
  CLASS(ScrollView, Control)

  // After each frame in which it moved, whoever moved it. Code may raise it, too.
  Event<void(Vec2)> scrolled;

  // 0 at the left and at the lower end, 1 at the right and at the upper end.
  Vec2 normalized() const;
  void setNormalized(Vec2 position);
  // How far it has been moved from the upper left corner, in units: right and down are above 0.
  Vec2 offset() const;
  void setOffset(Vec2 offset);  // there it stays, also if it was gliding
  Vec2 range() const;           // the farthest offset

  Ref<Object> content;
  Ref<Scrollbar> bar;  // hides itself while all fits
  ScrollDirection direction = ScrollDirection::vertical;
  std::string changed;

  bool clips() const override { return true; }
  void onFieldsRead() override;
  void onEnable() override;
  void arrange() override;

  bool drags(Vec2 movement) const override;
  bool onPressInside(const Pointer& pointer) override;
  void onBeginDrag(const Pointer& pointer) override;
  void onDrag(const Pointer& pointer) override;
  void onEndDrag(const Pointer& pointer) override;
  void onWheel(float notches) override;

 private:
  void stop();
  void moveTo(Vec2 offset);
  void glide(float seconds);
  void measureSpeed();
  void followBar(float value);
  void showBar();

  Vec2 finger_;     // where the content would be without the resistance beyond the ends
  Vec2 velocity_;   // units a second
  Vec2 wheelLeft_;  // still to go for turns of the wheel
  Vec2 last_, lastNormalized_;
  int leader_ = 0;  // the finger that drags
  bool dragging_ = false, known_ = false, barHidden_ = false;
};

}  // namespace engine
