// The funds page of the shop, its rows, and the reward cell that the pass uses as well.
#pragma once

#include "core/self_growth_prefab.h"
#include "economy/shops/funds.h"
#include "engine/tween/tween.h"
#include "ui/framework/base_canvas.h"

class JiJinUnit : public Component {
  CLASS(JiJinUnit, Component)
 public:
  Ref<Object> icon, gou, blackObj;
  Ref<Text> numText;
  Ref<Object> suoImage, redDotImage;  // a template may lack these

  void Flush(const ItemWithCount& itemWithCount, bool 是否可以领取, bool 是否开通, bool 是否已领取);
  void ShowRedDot(bool show);
  void Refuse();  // shakes its head

 private:
  Tween shake_;
};

class JiJinLineUnit : public Component {
  CLASS(JiJinLineUnit, Component)
 public:
  Ref<Object> defaultContent, vipContent;
  Ref<Text> needLevelText;

  void Flush(JiJinType fund, const 基金行& row);

 private:
  void InitJiJinLine(RewardLine line, SelfGrowthPrefab<JiJinUnit>& cells, const Object& content);
  void OnAwardClick(RewardLine line, JiJinUnit& cell);

  SelfGrowthPrefab<JiJinUnit> freeCells_, paidCells_;
  JiJinType fund_{};
  const 基金行* row_ = nullptr;
};

class JiJinDefaultCanvas : public SingleCanvas<JiJinDefaultCanvas> {
  CLASS(JiJinDefaultCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/ShopingCanvasPanel/";

  Ref<JiJinLineUnit> jiJinLineUnitPrefab;
  Ref<Button> buyBtn, zongMenBtn, diZiBtn;
  Ref<Text> buyText, priceText, jiJinDescText;
  Color 无法购买时颜色;
  const Picture *默认状态 = nullptr, *点击状态 = nullptr;

  void Show();  // the fund that it showed last
  void PointAtBuyButton();

  void onWake() override;

 private:
  void TurnTo(JiJinType fund);

  SelfGrowthPrefab<JiJinLineUnit> units;
  JiJinType currentType = JiJinType::宗门建设基金;
};
