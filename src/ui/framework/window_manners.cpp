// Manners that templates give to windows and their parts. No code calls them, so they have no header.
#include "audio/sound_manager.h"
#include "engine/ui/button.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/toggle.h"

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

// On the shade around a popup: a tap there is a tap on its close button, if it shows one.
class TapOutside : public Component, public ClickHandler {
 public:
  CLASS(TapOutside, Component)
  Ref<Button> closeButton;

  void onClick(const Pointer& pointer) override {
    if (get<Button>()) return;  // this shade has its own answer
    if (closeButton && Reachable(closeButton->object())) closeButton->onClick(pointer);
  }

 private:
  // Not while the window grows: the second half of a double tap would shut what the first has opened.
  static bool Reachable(const Object& button) {
    for (const Object* at = &button; at; at = at->parent())
      if (const auto group = at->get<AlphaGroup>(); group && !group->input) return false;
    return button.activeInTree();
  }
};
REFLECT(TapOutside) { AUTHORED(closeButton); }
