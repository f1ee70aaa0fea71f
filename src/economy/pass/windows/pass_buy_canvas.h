// The offer of the pass's advanced line: what comes at once, what the levels add up to, and the price after a video.
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/award_unit.h"

class SimpleAwardUnit : public Component {
  CLASS(SimpleAwardUnit, Component)
 public:
  Ref<Image> itemIconImage;
  Ref<Text> countText;

  void Show(const AwardItemsShowUnit& award);  // the tooltip of an item tells how many are held
};

class TongXingZhengBuyCanvas : public SingleCanvas<TongXingZhengBuyCanvas> {
  CLASS(TongXingZhengBuyCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/ShopingCanvasPanel/";

  Ref<Button> closeBtn, buyBtn;
  Ref<Text> titleText, 赛季Text, 赛季时间Text, priceText;
  Ref<SimpleAwardUnit> 立即获得奖励Unit, 立即获得建筑Unit, 累计奖励Prefab;
  Ref<Image> priceItemImage;
  Color 余额不足时颜色;

  void Show();
  void onWake() override;

 private:
  void WatchVideo();
  void Buy();

  SelfGrowthPrefab<SimpleAwardUnit> units;
};
