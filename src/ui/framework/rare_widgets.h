// Manners of widgets that few templates need; the common ones are in widgets.h.
#pragma once

#include "core/game.h"
#include "engine/draw/material.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"

ENUM(BtnFlag, None, 不触发声音)

// Marks a button as a silent one.
class ButtonFlag : public Component {
 public:
  CLASS(ButtonFlag, Component)
  BtnFlag btnFlag = BtnFlag::不触发声音;
  bool 能发出声音() const { return btnFlag != BtnFlag::不触发声音; }
};

// A picture with a cut-out: it turns the picture mask above it into a hole, for all below that mask.
class CusoutMaskUI : public Image {
 public:
  CLASS(CusoutMaskUI, Image)
  void onEnable() override;
};

// The effect of the picture beside it follows the game's time, and stands still with it.
class ImageTimeToShader : public Component {
 public:
  CLASS(ImageTimeToShader, Component)
  Material material;  // the picture's own copy
  void onWake() override;
  void onFrame() override;
};

// Tells when a drag over its object begins and ends.
class ScrollRectDragHandler : public Component, public DragHandler {
 public:
  CLASS(ScrollRectDragHandler, Component)
  Callback<void()> onBeginDragCallback, onEndDragCallback;
  bool drags(Vec2 movement) const override;
  void onBeginDrag(const Pointer&) override { onBeginDragCallback(); }
  void onEndDrag(const Pointer&) override { onEndDragCallback(); }
};
