// Keeps the scene "ToolkitGallery" moving: a runner with a trail, and a victim whose health the bar shows.
#pragma once

#include "toolkit/widgets/hp_bar.h"

class ToolkitGallery : public Component, public IHPBar {
 public:
  CLASS(ToolkitGallery, Component)

  const Picture* portrait = nullptr;
  Ref<Object> runner, victim;
  float health = 500;

  float maxValue() const override { return 500; }
  float currentValue() const override { return health; }
  const Picture* protraitSprite() const override { return portrait; }
  int viewType() const override { return 0; }

  void onStart() override;
  void onFrame() override;

 private:
  void Strike();

  Countdown nextStrike_{1};
};
