// Small manners that templates give to their buttons and pictures.
#pragma once

#include "audio/sound_manager.h"
#include "core/game.h"
#include "engine/ui/event_system.h"

// A sound with each click on the button beside it.
class ButtonAudio : public Component, public ClickHandler, public PressHandler {
 public:
  CLASS(ButtonAudio, Component)
  SoundName soundName = SoundName::default_ui_气泡;
  void onStart() override;
  void onRelease(const Pointer&) override { wasUsable_ = Usable(); }
  void onClick(const Pointer&) override;

 private:
  bool Usable() const;
  bool wasUsable_ = false;  // before the click, which may turn the button grey
};

// The button swells for a moment when it is clicked.
class ButtonScale : public Component {
 public:
  CLASS(ButtonScale, Component)
  Vec3 maxScale{1.1f, 1.1f, 1.1f};
  float duration = 0.07f;
  void onWake() override;

 private:
  void Swell();
  Vec3 localScale_;
};

// A sound whenever its object goes away.
class OnDisableSound : public Component {
 public:
  CLASS(OnDisableSound, Component)
  SoundName soundName = SoundName::default_ui_小屏关闭;
  void onDisable() override;
};

// Relays a finger over its object: the building that is being placed follows it.
class UIMoveHandler : public Component, public PressHandler, public HoverHandler {
 public:
  CLASS(UIMoveHandler, Component)
  Event<void(Vec3)> mOnPointMove, mOnPointDown, mOnPointUp;  // with the place on the screen
  void onMove(const Pointer& pointer) override { mOnPointMove(pointer.position); }
  void onPress(const Pointer& pointer) override { mOnPointDown(pointer.position); }
  void onRelease(const Pointer& pointer) override { mOnPointUp(pointer.position); }
};

// Floats up and down: clouds, cranes, stones in the sky.
class FloatStone : public Component {
 public:
  CLASS(FloatStone, Component)
  float floatRange = 1;     // in the units of its parent
  float floatDuration = 2;  // one way, more or less
  void onStart() override;

 private:
  Routine Float();
};

// Shows one of its children, another one each time.
class RandomChild : public Component {
 public:
  CLASS(RandomChild, Component)
  void onEnable() override;
};
