// Short words that pop up over a place of the world, grow, rise and fade.
//
//   JumpingWordCanvas::Instance()->ShowJumpingText("加速", building.TopPosition());
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"

class JumpingText : public Component {
  CLASS(JumpingText, Component)
 public:
  Ref<Text> textMeshProUGUI;

  // With a callback it is the caller who parks the word.
  void Show(std::string_view str, Vec3 position, Callback<void()> callback = {});
};

class JumpingWordCanvas : public SingleCanvas<JumpingWordCanvas> {
  CLASS(JumpingWordCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "Prefabs/Other/";

  Ref<JumpingText> jumpingTextPrefab;

  void Show();  // the set-up, which the first word sees to by itself
  void ShowJumpingText(std::string_view str, Vec3 position);
  void GCUnit(JumpingText* jumpingText) { units_.DestroyOnGC(jumpingText); }

  // It lies above everything, and is there at once: the first word must find its place.
  void RefreshOrder() override {}
  void OpenAnim(Callback<void()> callback) override { callback(); }

 private:
  SelfGrowthPrefab<JumpingText> units_;
};
