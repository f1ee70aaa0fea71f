// The ways into the activities: their list, and the banners that turn by themselves.
#pragma once

#include "engine/tween/tween.h"
#include "engine/ui/event_system.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/widget.h"

struct Active;

class ActiveCanvasUnitUI : public Component {
  CLASS(ActiveCanvasUnitUI, Component)
 public:
  Ref<Text> 活动名字, 玩法介绍, 日期描述;
  Ref<Image> 图标;
  Ref<Object> 遮罩;
  const Active* active = nullptr;

  void SetData(const Active& shown);
  void OnClick();
};

class ActiveCanvas : public SingleCanvas<ActiveCanvas> {
  CLASS(ActiveCanvas, BaseCanvas)
 public:
  Ref<ActiveCanvasUnitUI> unitPrefab;

  void Show();

 private:
  SelfGrowthPrefab<ActiveCanvasUnitUI> uis;
};

// Each child of `content` is a page. It stands on the object of its scroll view: only there does it hear the drags.
class CarouselComponent : public Component, public DragHandler {
  CLASS(CarouselComponent, Component)
 public:
  Ref<ScrollView> scrollRect;
  Ref<Object> content, indicatorContainer, indicatorPrefab;
  float autoScrollInterval = 3, scrollDuration = 0.5f;
  int currentIndex = 0;  // shown, or on its way
  bool isDragging = false;

  void JumpToIndex(int index);
  void ScrollToIndex(int targetIndex);
  void StartAutoScroll();
  void StopAutoScroll() { autoScrolls_ = false; }
  void SetupIndicators();
  void UpdateIndicators();

  void 活动_当期Up池跳转(int index);
  void 活动_打开首次观看广告得金蝉子();
  void 活动_跳转到年兽挑战();

  void onEnable() override;
  void onDisable() override;
  void onFrame() override;
  bool drags(Vec2) const override { return false; }  // the scroll view decides
  void onBeginDrag(const Pointer&) override;
  void onEndDrag(const Pointer&) override;

 private:
  int Pages() const { return static_cast<int>(content->children().size()); }
  float Position() const;  // in pages
  int NearestPage() const;
  void Advance();
  void GlideTo(int page);
  void OnScrollValueChanged(Vec2);

  SelfGrowthPrefab<> _indicators;
  Countdown advance_;
  bool autoScrolls_ = false;
  Tween glide_;
  float dragFrom_ = 0;  // in pages
  double dragBegan_ = 0;
};
