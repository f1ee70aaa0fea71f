// Shows what TellPlayer says, and texts that rise from a place. Lies above all windows and takes no taps; a new scene gets
// a new one.
#pragma once

#include <string_view>

#include "core/game.h"
#include "core/self_growth_prefab.h"

class PopMsgPanel : public Component {
 public:
  CLASS(PopMsgPanel, Component)

  Ref<AlphaGroup> textGroup;  // all lines fade together
  Ref<Object> line, pop;      // patterns of a line and of a rising text

  static Ref<PopMsgPanel> singleton();
  static bool Speaks() { return singleton_ && singleton_->lines_.ShowCount() > 0; }  // a line is to be read

  // A line that makes room for the next ones, and stands longer if it takes longer to read. Names typed by players go
  // through escapeText first.
  void ShowMsg(std::string_view text, float duration = 1, bool playSound = true);
  // A text that rises from a place on the screen, while what it belongs to shows.
  void PopMsg(std::string_view text, Vec3 position, float duration = 1, float upSpeed = 1, Callback<bool()> shows = {});

 private:
  void Init();
  static Object& Show(SelfGrowthPrefab<>& pool, std::string_view text, float duration);

  SelfGrowthPrefab<> lines_, pops;
  double lastEnd_ = 0;  // of all lines
  static Ref<PopMsgPanel> singleton_;
};
