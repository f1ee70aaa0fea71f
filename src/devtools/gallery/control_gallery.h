// The scene ControlGallery: every control, and a line that says what it told.
#pragma once

#include "core/game.h"
#include "engine/text/text.h"
#include "engine/ui/toggle.h"

class ControlGallery : public Component {
 public:
  CLASS(ControlGallery, Component)

  Ref<Text> news;
  Ref<Object> page;  // all switches off its buttons

  void Tapped();
  void Called(const std::string& name);
  void Switched(bool on);
  void Slid(float value);
  void Scrolled(Vec2 position);
  void Written(const std::string& text);
  void Finished(const std::string& text);
  void Allow(bool on);

 private:
  int taps_ = 0;
};
