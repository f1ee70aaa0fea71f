// What the three draw windows share: the strip of pools, the two draw buttons, the way from the tap through the
// animation to the reveal and back, and the panel at the bottom that leads from one window to the other.
#pragma once

#include "core/self_growth_prefab.h"
#include "economy/draws/draw_pools.h"
#include "engine/draw/material.h"
#include "engine/tween/tween.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/down_panel.h"

enum class SoundName : int;

class DrawAnyDownPanel : public DownPanel {
  CLASS(DrawAnyDownPanel, DownPanel)
 public:
  Ref<Button> closeBtn;
  抽取类型 type{};
  std::vector<Ref<Object>> 按钮;  // by 抽取类型

  void FlushBtnSprite();
  void 抽角色OnClick();
  void 抽技能OnClick();
  void 抽皮肤OnClick();
  void onEnable() override;

 private:
  template <class Window>
  void SwitchTo(抽取类型 kind);
};

class DrawAnyBaseCanvas : public BaseCanvas {
  CLASS(DrawAnyBaseCanvas, BaseCanvas)
 public:
  Ref<DrawAnyDownPanel> downPanel;
  抽取类型 type{};
  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<Text> title;
  Ref<Object> titleTrans, skeletonParent;
  std::vector<Ref<Object>> firstScaleChange;  // the single draw first
  Ref<ScrollView> horizontalScrollRect;
  Ref<LayoutGroup> horizontalLayoutGroup;
  float scrollDuration = 0.16f;
  Ref<AlphaGroup> light;

  int chooseIndex = -1;
  std::vector<const DrawPool*> upPools;  // those that are offered; every index is one of these

  void Show(bool firstShow, int showIndex);
  void LeftOnClick();
  void RightOnClick();
  void DrawOnClick() { TryDraw(1); }
  void Draw10OnClick() { TryDraw(10); }
  void JumpToEndOnClick();
  void DownPanelClose();

  void Open(CanvasType canvasType, bool isManagerCommand = false) override;
  void onWake() override;
  void onDisable() override;

 protected:
  void CloseNow(bool isManagerCommand) override;
  // What a kind of draw fills in.
  virtual void Init() = 0;  // once: its pools and counters
  virtual void ShowTab(SimpleKroBehaviour& tab, const DrawPool& pool, Callback<void()> choose) = 0;
  virtual bool ListsPastEndedPools() const { return true; }
  virtual void ShowMain() {}
  virtual bool PayAndDraw(int count) = 0;  // false when the player lacks the price, and was told
  virtual void DrawAnim() = 0;             // ends with Reveal()
  virtual void HideAnim() = 0;
  virtual void ShowResults() = 0;  // by RevealIn
  virtual bool OpensAnewAfterReveal() const { return false; }

  template <class Pool>
  void Offer(const std::vector<Pool>& pools) {
    for (const Pool& pool : pools)
      if (pool.是否正在可用) upPools.push_back(&pool);
  }
  template <class Pool>
  const Pool& Chosen() const {
    return static_cast<const Pool&>(*upPools.at(chooseIndex));
  }
  // Sells an item, and gives a token with each.
  static void OfferTokens(const BuyItemPrice& row, int startNum, Callback<std::string(int)> sentence);

  void PlayDrawSound(SoundName sound);
  void PlayThenReveal(Figure& figure, float from = 0);
  void Reveal();
  template <class Window, class Results>
  void RevealIn(const Results& results) {
    Window::GetSingleton({this, [this, results](Window& reveal) {
                            Brighten([this, results, &reveal] { reveal.Show(results, HandOver(reveal)); });
                          }});
  }

  Countdown clickInterval{1};

 private:
  enum class Phase { Choosing, Animating, Revealing };

  void ShowTabs();
  void Pulse(bool firstShow);
  void CenterOnUnit(int index);
  void TryDraw(int count);
  void StopDrawSound();
  void Brighten(std::function<void()> covered);
  Callback<void()> HandOver(BaseCanvas& reveal);  // opens it; answers what it calls when it closes
  void ComeBack(int index);

  SelfGrowthPrefab<SimpleKroBehaviour> units;
  std::vector<int> listed_;  // the pool of each tab
  Ref<AudioSource> _source;
  Tween scroll_;
  Phase phase_ = Phase::Choosing;
};

// A draw whose pools may feature somebody.
class DrawFeaturedCanvas : public DrawAnyBaseCanvas {
  CLASS(DrawFeaturedCanvas, DrawAnyBaseCanvas)
 public:
  Ref<Image> characterNameImage, 灵根Image, 功法类型Image, 品质Image;
  std::vector<const Picture*> 品质框;  // by 角色品质
  Ref<Text> 品质Text, 距离保底Text;

 protected:
  void ShowFeatured(const PityPool& pool, const Picture* skillClass, std::string_view pityPattern);
  static void ShowTimeLeft(SimpleKroBehaviour& tab, const PityPool& pool);
};

// Lets lights flare up and calm down.
class DrawAnimPlay : public Component {
  CLASS(DrawAnimPlay, Component)
 public:
  std::vector<Ref<Image>> 刚开始透明然后显示出来, HDR高亮变为普通, 光大小变化;
  float 刚开始大小 = 0.6f, 最后大小 = 0.5f;

  void Play(float timeLength);

 private:
  Material glow_;
};

// Turns a widget around its vertical axis.
inline Tween TurnTo(const Object& widget, float degrees, float seconds) {
  return ObjectTweening(widget).rotateTo(Vec3{0, degrees, 0}, seconds);
}
