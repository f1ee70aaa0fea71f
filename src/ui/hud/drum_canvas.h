// The drum: each beat gives every staffed workshop and building site one more second of work. One beat a second.
#pragma once

#include "engine/tween/tween.h"
#include "ui/framework/base_canvas.h"

class DrumCanvas : public SingleCanvas<DrumCanvas> {
  CLASS(DrumCanvas, BaseCanvas)
 public:
  static constexpr int speedUpTime = 1;  // seconds of work
  static constexpr const char* 加速的字 = "加速";

  Ref<Particles> particle;
  Ref<Button> drumBtn;
  Ref<Image> 黑色背景;
  Ref<Animator> animation;
  std::string animationClip;
  float clickInterval = 1;
  bool isParticle = true;

  void Show();  // opens it, too
  void OnClick();
  void CanvasClose() { Close(); }
  void Play();

  // One slot in each frame, so that a large sect does not stall. What a slot gains: BuildEx::WorkSpacesSpeedUp.
  static Routine JobSpeedUp(int count);
  static void DeveloperSpeedUp(int count);  // links in developer builds only

  void onWake() override;
  void onFrame() override;

 private:
  void CloseNow(bool isManagerCommand) override;
  void SetReady(bool ready);

  float 黑色背景的透明度 = 1;
  Tween rest_;
};
