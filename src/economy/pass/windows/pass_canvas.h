// The pass: a row for each level with its two rewards, the next milestone, and the ways to the tasks and the purchase.
//
//   TongXingZhengCanvas::Present(CanvasType::PopUpPanel);
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"

class JiJinUnit;
struct 奖励行;
enum class RewardLine;

// The time left in the season, for every frame: it writes once an hour.
class SeasonCountdown {
 public:
  void Show(Text& text);

 private:
  int hours_ = -1;
};

class TongXingZhengLineUnit : public Component {
  CLASS(TongXingZhengLineUnit, Component)
 public:
  Ref<JiJinUnit> defaultUnit, vipUnit;
  Ref<Text> levelText;
  Ref<Image> 进度框Image, fillImage;
  const Picture *达成等级框 = nullptr, *未达成等级框 = nullptr, *未达成进度 = nullptr, *达成进度 = nullptr;

  void Show(const 奖励行& i奖励行);

 private:
  void ShowCell(JiJinUnit& cell, const 奖励行& row, RewardLine line);
};

class TongXingZhengCanvas : public SingleCanvas<TongXingZhengCanvas> {
  CLASS(TongXingZhengCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/ShopingCanvasPanel/";

  Ref<Button> closeBtn, taskBtn, buyBtn, 一键领取Btn;
  Ref<Image> topAwardImage, priceImage;
  Ref<Object> priceImageParent;
  Ref<Text> 等级Text, restTimeText, priceText, buyText, 阶段奖励等级Text, 阶段奖励条件Text;
  Ref<JiJinUnit> 基础阶段奖励, 进阶阶段奖励;
  Ref<ScrollView> scrollRect;
  Ref<TongXingZhengLineUnit> tongXingZhengLineUnitPrefab;
  std::vector<Ref<TongXingZhengLineUnit>> lineUnits;

  void Show();
  void TryReceiveAll();
  void OfferAdvancedLine();  // nothing once it is bought

  void onWake() override;
  void onFrame() override;

 private:
  void ShowMilestone();

  SelfGrowthPrefab<TongXingZhengLineUnit> units;
  SeasonCountdown countdown_;
  bool stale_ = false;  // claiming all changes the record a hundred times, and draws once
};
