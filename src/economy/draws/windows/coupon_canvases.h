// The shop's first page, on which the golden toad spits coupons and their levels hold boxes; and the popup that shows them.
#pragma once

#include "core/self_growth_prefab.h"
#include "economy/draws/coupons.h"
#include "engine/tween/tween.h"
#include "ui/framework/base_canvas.h"

class BelowButtonComponent;
class TopItemShowComponent;

// Popup that lays out up to ten drawn coupons and sends them off when it closes.
class DrawDianQuanCanvas : public SingleCanvas<DrawDianQuanCanvas> {
  CLASS(DrawDianQuanCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/ShopingCanvasPanel/";

  Ref<Button> closeBtn, 双倍按钮Btn;
  Ref<SimpleKroBehaviour> dianQuanPrefab;
  // The children of pointListParent are the landing points, taken in order, so it needs as many as
  // there are coupons in a draw.
  Ref<Object> startPointParent, pointListParent;
  std::vector<Ref<Object>> 后面特效列表, 前面特效列表;  // ordinary, big
  // Seconds. A turn of the light takes a random time between the last two.
  float moveDuration = 0.2f, maxRotateTime = 2, minRotateTime = 1.5f;

  // They fly to `upPosition` when it closes. `onX2BtnClick` books them once more.
  void Show(const Coupons::Drawn& drawList, Vec3 upPosition, Callback<void()> onX2BtnClick);

 private:
  void CloseNow(bool isManagerCommand) override;
  void Fill(Object& coupon, const Item_Probability& drawn);
  void FlyIn(Object& coupon, float delay);
  void FlyOut(Object& coupon, bool isManagerCommand);
  void Float(Object& coupon);
  void TurnLight(Object& light);
  void OfferDouble(Callback<void()> book);

  SelfGrowthPrefab<SimpleKroBehaviour> units;
  // Coupons that have not yet flown off; the window closes once this is empty.
  std::vector<Ref<Object>> unitList;
  // A world position, unlike the local ones used for flying in.
  Vec3 upPosition_;
  // True from the start of the flight out until the next Show.
  bool leaving_ = false;
};

// One level: how far it is, and its box.
class LeiChongUnit : public Component {
  CLASS(LeiChongUnit, Component)
 public:
  Ref<Text> 累充等级, needItemCountText, nextLevelText, awardBoxCountText;
  Ref<Slider> 累充进度条;
  Ref<Image> needItemImage, box已领取Image, blackBG;
  Ref<Button> awardBoxBtn;
  Ref<Figure> skeletonGraphic;
  Ref<Object> 箱子详情;
  std::vector<Ref<Image>> awardItemList;

  void Flush(int currentUnitLevel);

 private:
  void ShowProgress();
  void ShowBox();
  void OnBoxClick();
  void OpenDetails();
  void CloseDetails();

  // Counts from 1.
  int _currentLevel = 1;
};

// The page itself: draw buttons with their timers, and one unit per level up to the current one.
class DianQuanDefaultCanvas : public SingleCanvas<DianQuanDefaultCanvas> {
  CLASS(DianQuanDefaultCanvas, BaseCanvas)
 public:
  static constexpr const char* folder = "UI/ShopingCanvasPanel/";

  const DianQuanSO* dianQuanSo = nullptr;
  Ref<TopItemShowComponent> topItemShowComponent;
  Ref<BelowButtonComponent> belowButtonComponent;
  Ref<Figure> skeletonGraphic;
  Ref<Button> oneDrawBtn, tenDrawBtn, leftBtn, rightBtn;
  Ref<Object> TVImage, tenDrawRedDotImage, leftRedDot, rightRedDot;
  Ref<Text> OneDrawLastTimeText, TenDrawText, TenDrawLastTimeText;
  // Seconds between the start of the figure's animation and the popup.
  float 抽卡延时 = 0.5f;
  Ref<LeiChongUnit> leiChongUnitPrefab;
  Ref<ScrollView> scrollRect;
  int nowIndex = 0;  // the level in view, from 0

  void Show();
  void DrawDianQuan(int count);  // 1 or 10
  // Moves by `add` units; `callback` runs when the glide completes.
  void OnLeftOrRightClick(int add, Callback<void()> callback = {});

  void onEnable() override;
  void onFrame() override;

 private:
  void Init();
  void TenDrawOnClick();
  Routine Reveal(Coupons::Drawn drawn);
  void ShowTimers();
  void ShowLevels();
  void ShowLeftOrRightRedDot();
  void OnScrolled(Vec2);
  void Page(Button& button, int add);

  SelfGrowthPrefab<LeiChongUnit> units;
  // Paces ShowTimers, so the texts are not rebuilt every frame.
  Countdown tick_{secondsLook};
  // While it runs, single draws and taps on the ten-draw are ignored.
  RoutineHandle revealing_;
  // Until it is done, scrolling does not change nowIndex.
  Tween paging_;
};
