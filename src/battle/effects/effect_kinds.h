// The effects that do more than show: the trail of a moving picture, a figure that plays, formation circles.
#pragma once

#include <string>
#include <vector>

#include "battle/effects/graphic_effect.h"
#include "core/self_growth_prefab.h"
#include "engine/draw/sprite.h"

// Fading after-images behind a sprite.
class FlashGraphicEffect : public GraphicEffect {
  CLASS(FlashGraphicEffect, GraphicEffect)
 public:
  Ref<Sprite> prefab;  // one after-image
  Ref<Sprite> target;
  float flashInterval = 0.02f;
  int 补帧 = 0;  // further images between two emissions
  float alphaMin = 0.3f, alphaMax = 0.8f;
  float spriteLife = 0.1f;

  void SetFlash(Sprite* target, float flashInterval, int 补帧, float alphaMin, float alphaMax);
  void Down() override;
  void onFrame() override;

 private:
  struct AfterImage {
    Ref<Sprite> sprite;
    float remaining;
  };
  void Emit();
  void Fade();

  SelfGrowthPrefab<Sprite> units_;
  std::vector<AfterImage> delayGC;
  float flush_ = 0;  // until the next emission
  Vec3 lastPos;
  float lastRotate = 0;
};

class 骨骼动画特效 : public GraphicEffect {
  CLASS(骨骼动画特效, GraphicEffect)
 public:
  std::string anim = "act";
  Ref<Figure> skeletonAnimation;

  void Leap(float timeLength) override;
};

// A circle that stands behind whoever casts, and is seen from the same side as he is.
class FormationEffect : public GraphicEffect {
  CLASS(FormationEffect, GraphicEffect)
 public:
  std::string faceName = "correct", backName = "back";

  void Set(Vec3 bodyPosition, Vec3 bodyFaceDir, float backBodyDistance);

 protected:
  virtual void ShowSide(bool back) = 0;
};

// One figure with an animation for each side.
class 法阵类特效 : public FormationEffect {
  CLASS(法阵类特效, FormationEffect)
 public:
  Ref<Figure> skeletonAnimation;

 private:
  void ShowSide(bool back) override;
};

// An object for each side: a figure, or particles, which play by themselves.
class 法阵正反类特效 : public FormationEffect {
  CLASS(法阵正反类特效, FormationEffect)
 public:
  Ref<Object> 正, 反;

 private:
  void ShowSide(bool back) override;
};
