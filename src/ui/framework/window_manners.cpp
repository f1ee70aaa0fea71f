// Manners that templates give to windows and their parts. No code calls them, so they have no header.
#include "audio/sound_manager.h"
#include "engine/input/input.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "ui/framework/bubble_canvas.h"

// A sound each time its window comes up: a fanfare, a sigh.
class OpeningSound : public Component {
 public:
  CLASS(OpeningSound, Component)
  SoundName soundName = SoundName::Null;
  float pitch = 1;

  // A window that is only made, and put away in the same frame, stays silent.
  void onEnable() override { due_ = true; }
  void onFrame() override {
    if (std::exchange(due_, false)) SoundManager::PlayUISound(soundName, 1, pitch);
  }

 private:
  bool due_ = false;
};
REFLECT(OpeningSound) { AUTHORED(soundName, pitch); }

// Beside a Toggle: it ticks under the finger, but not when code sets it.
class ToggleAudio : public Component, public ClickHandler {
 public:
  CLASS(ToggleAudio, Component)

  void onClick(const Pointer&) override {
    if (get<Toggle>()->usable()) SoundManager::PlayUISound(SoundName::default_ui_切换小分页);
  }
};
REFLECT(ToggleAudio) {}

static bool WouldHit(Vec2 point, const Object& button) {
  const auto hits = EventSystem::hits(point);
  return !hits.empty() && hits.front()->isBelow(button);
}

// On the shade around a popup: a tap there is a tap on its close button, if a finger could reach it. A thumb that scrolls
// at the edge of the screen, beside the list, is none; but whoever drags the map, past an unseen shade, wants it back.
class TapOutside : public Component, public ClickHandler, public DragHandler {
 public:
  CLASS(TapOutside, Component)
  Ref<Button> closeButton;

  bool drags(Vec2 way) const override {
    constexpr float clumsiestTap = 120;
    return !get<Button>() && get<Image>()->colour.a > 0 && way.length() > clumsiestTap * Canvas::unitOnScreen();
  }
  void onClick(const Pointer& pointer) override {
    EventSystem::allowSecondTap();              // the first may have been meant for what one sees behind the shade
    if (get<Button>() || !closeButton) return;  // this shade has its own answer, or none
    if (HasClosedBubble()) return;
    if (WouldHit(closeButton->rect().middleOnScreen(), closeButton->object())) closeButton->onClick(pointer);
  }
};
REFLECT(TapOutside) { AUTHORED(closeButton); }

// On what goes to and fro with each tap: the second half of a double tap does not undo the first.
class TapOnce : public Component, public ClickHandler {
 public:
  CLASS(TapOnce, Component)

  void onClick(const Pointer&) override { EventSystem::ignoreSecondTap(); }
};
REFLECT(TapOnce) {}

// On a button that leads back: the phone's back key is a tap on it, if a finger could reach it. So the key
// closes only what lies on top, and gets past neither a question nor the tutorial.
class BackKey : public Component, public ClickHandler {
 public:
  CLASS(BackKey, Component)

  void onClick(const Pointer&) override {}
  bool leadsBack() const override { return !get<TapArea>(); }  // a tap anywhere only goes on

  // Late: a bubble that stands beside it comes first.
  void onLate() override {
    // A text field has let go of the keyboard by now if the key was meant for it.
    const bool typed = std::exchange(typing_, dynamic_cast<InputField*>(EventSystem::selected()) != nullptr);
    if (!Input::back() || typed) return;
    if (!WouldHit(object().rect()->middleOnScreen(), object()) && !WouldHit(screenCorner, object())) return;
    Input::takeBack();
    EventSystem::click(object());
  }

 private:
  static constexpr Vec2 screenCorner{1, 1};  // for a shade, whose middle lies under its window
  bool typing_ = false;
};
REFLECT(BackKey) {}
