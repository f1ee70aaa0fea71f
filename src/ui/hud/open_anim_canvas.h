// A story card: a passage fades in over the night sky, then a prompt. The story goes on when the card has faded away.
//
//   OpenAnimCanvas::Present(CanvasType::FullPanel, "很久以前……", Callback<void()>{this, &Opening::GoOn});
#pragma once

#include "engine/tween/tween.h"
#include "ui/framework/instant_canvas.h"

class OpenAnimCanvas : public SingleCanvas<OpenAnimCanvas, InstantCanvas> {
  CLASS(OpenAnimCanvas, BaseCanvas)
 public:
  Ref<Text> text, startText;
  Ref<AlphaGroup> group, root;  // of the passage, of the whole card

  void Show(std::string_view str, Callback<void()> callback, float duration = 2, std::string_view startBtnStr = "开启");
  void OnClick();
  bool canNext() const { return canNext_; }

  void CloseAnim(Callback<void()> callback) override;

 private:
  void ShowPrompt();

  Callback<void()> callback_;
  bool canNext_ = false;
  Tween prompt_, leaving_;
};
