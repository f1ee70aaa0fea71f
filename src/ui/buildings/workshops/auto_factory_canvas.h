// The sign above a building that works by itself: what it makes, when it will be full, and its switch.
#pragma once

#include "ui/buildings/building_window.h"

class AutoFactory;

class AutoFactoryCanvas : public MapSign<AutoFactoryCanvas> {
  CLASS(AutoFactoryCanvas, BuildingWindow)
 public:
  Ref<Toggle> 自动生产;
  Ref<Image> 生产Icon;
  Ref<Text> 最大堆叠数量, 到最大堆叠数量需要时间;
  Ref<Object> 升级按钮;

  void Show(AutoFactory* shown);
  void 刷新倒计时();
  void Test收货OnClick();

  void onFrame() override;

 private:
  Ref<AutoFactory> autoFactory;
  Countdown cd{secondsLook};
};
