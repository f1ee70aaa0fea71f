// The windows in which disciples, skills and costumes are drawn.
//
//   DrawHumanCanvas::Present(CanvasType::FullPanel, true, 0);     // firstShow, the pool
#pragma once

#include "economy/draws/draws.h"
#include "economy/draws/windows/draw_any_canvas.h"

// Holds one draw at a time. drawn_ is replaced by the next paid draw, and until then both the
// animation and the cards read it.
class DrawHumanCanvas : public SingleCanvas<DrawHumanCanvas, DrawFeaturedCanvas> {
  CLASS(DrawHumanCanvas, DrawFeaturedCanvas)
 public:
  using 抽卡奖励 = ::抽卡奖励;

  const DrawHumanUpPoolSO* soData = nullptr;
  Ref<Figure> skeletonGraphic, humanFigure;
  Ref<Image> drawImage, 单抽Icon, 十连Icon;
  Ref<Button> 单抽, 十连抽;
  Ref<SimpleKroBehaviour> 招募令unitPrefab;
  // The animation: the pigeon takes the token, flies, and the gate opens.
  Ref<Figure> childSkeleton, child1Skeleton;
  // Assets 0 and 1 are played one after the other by childSkeleton; asset 2 belongs to
  // child1Skeleton.
  FigureData *childSkeletonAsset0 = nullptr, *childSkeletonAsset1 = nullptr, *childSkeletonAsset2 = nullptr;
  Ref<Object> childSkeletonParent, childSkeletonMask, 小鸡动画播放时的背景, effectTans, jumpHint;

  // The reference points into drawn_, so copy the list if it must outlast the next draw.
  const std::vector<抽卡奖励>& awards() const { return drawn_.awards; }

  void CloseOnClick();
  void 十方堂OnClick();
  void OpenDuiHuanCanvas();

 private:
  void Init() override;
  void ShowTab(SimpleKroBehaviour& tab, const DrawPool& pool, Callback<void()> choose) override;
  bool ListsPastEndedPools() const override { return false; }
  void ShowMain() override;
  bool PayAndDraw(int count) override;
  void DrawAnim() override;
  void HideAnim() override;
  void ShowResults() override;
  bool OpensAnewAfterReveal() const override { return true; }

  void ShowSpecialHuman(const UpPool& pool);
  void On招募令不足(int startnum);
  void 抽卡动画();
  void FlyToTheGate();
  void TellWhoWaitsOutside();

  SelfGrowthPrefab<SimpleKroBehaviour> 招募令units;
  DrawnDisciples drawn_;
  // Set by a draw and kept through later ones until TellWhoWaitsOutside has spoken and cleared it.
  bool 进入十方堂 = false;
};

// Each skill drawn costs one ticket, whichever pool is chosen.
class DrawSkillCanvas : public SingleCanvas<DrawSkillCanvas, DrawFeaturedCanvas> {
  CLASS(DrawSkillCanvas, DrawFeaturedCanvas)
 public:
  const DrawSkillUpPoolSO* soData = nullptr;
  Ref<Image> iconImage, backImage;
  Ref<Object> skeletonRoot;
  Ref<Figure> skeleton;
  Ref<Text> 功法抽取卷数量;

  void ShowAllSkillOnClick();

 private:
  void Init() override;
  void ShowTab(SimpleKroBehaviour& tab, const DrawPool& pool, Callback<void()> choose) override;
  void ShowMain() override;
  bool PayAndDraw(int count) override;
  void DrawAnim() override;
  void HideAnim() override;
  void ShowResults() override;

  // itemSo is the item to be sold, which brings tickets with it; startnum is how many tickets are
  // short.
  void On招募令不足(const ItemSO* itemSo, int startnum);

  // great picks the skin of the animation, and names alone go on to the cards.
  DrawnSkills skillDatas;
};

// Built on the plain base, not the featured one, so it has no ShowMain of its own and its tabs
// show no time left.
class DrawSkinCanvas : public SingleCanvas<DrawSkinCanvas, DrawAnyBaseCanvas> {
  CLASS(DrawSkinCanvas, DrawAnyBaseCanvas)
 public:
  // The price of one draw in 金丝绸; PayAndDraw multiplies it by the count.
  static constexpr int 一抽需要数量 = 300;

  const DrawSkinUpPoolSO* soData = nullptr;
  Ref<Object> skeletonRoot;
  Ref<Figure> skeleton;
  Ref<Text> 金丝绸数量;
  // Hidden from OpenDuiHuan until the exchange page calls back.
  Ref<Button> 积分兑换Btn;

  void OpenDuiHuan();
  void On金丝绸Click();

 private:
  void Init() override;
  void ShowTab(SimpleKroBehaviour& tab, const DrawPool& pool, Callback<void()> choose) override;
  bool PayAndDraw(int count) override;
  void DrawAnim() override;
  void HideAnim() override;
  void ShowResults() override;

  std::vector<DrawnSkin> skinDatas;
};
