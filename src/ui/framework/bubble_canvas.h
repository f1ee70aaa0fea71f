// The base of windows that are one small box beside what was tapped: it grows where it stands, stays on the screen, and a press
// outside closes it. Not while it grows: that is the second half of a double tap.
#pragma once

#include "engine/tween/tween.h"
#include "ui/framework/base_canvas.h"

// In this frame; the back key and a new size of the screen count as such a press, the second half of a double tap does not.
bool PressedOutside(const Rect& box);
// Whether the press that now ends has closed one. The window below then stays, though the finger lies beside it, too.
bool HasClosedBubble();

class BubbleCanvas : public BaseCanvas {
 public:
  void onWake() override;
  void onFrame() override;
  void OpenAnim(Callback<void()> callback) override;
  void CloseAnim(Callback<void()> callback) override;

 protected:
  virtual Rect& Box() const = 0;
  // Below or above a point of the screen, `gap` canvas units away from it.
  void AdjustDialogPosition(Vec2 point, bool down, float gap = 0);

 private:
  Tween growing_;
};
