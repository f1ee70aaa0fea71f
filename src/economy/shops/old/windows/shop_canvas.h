// The older shop: eight panels that slide past each other, with their tabs and the top bar. Its template builds it.
// It gives without payment, so no button of the HUD shows the way here.
#pragma once

#include "engine/ui/event_system.h"
#include "ui/framework/base_canvas.h"

ENUM(MainPanelName, CouponDrawing)  // the others go by their position

class ShopCanvas : public SingleCanvas<ShopCanvas> {
  CLASS(ShopCanvas, BaseCanvas)
 public:
  static bool HasSingleton() { return bool(singleton()); }
  void CloseOnClick() { Close(); }
};

class ShopCanvasMainPanel : public Component {
  CLASS(ShopCanvasMainPanel, Component)
 public:
  bool isShow = false;

  Rect& rectTrans() const;
  void SetShowOrHide(bool show, float duration, bool moveRight);
  virtual void Open() {}
  virtual void Close() {}
};

class ShopCanvasMainButton : public Component, public ClickHandler {
  CLASS(ShopCanvasMainButton, Component)
 public:
  Ref<Text> text;
  Event<void()> OnClick;

  void SetShowOrHide(bool show, float duration);
  void onClick(const Pointer&) override { OnClick(); }
};

class ShopCanvasPanelRoot : public Component {
  CLASS(ShopCanvasPanelRoot, Component)
 public:
  static constexpr float PanelChangeAnimTime = 0.15f;

  std::vector<Ref<ShopCanvasMainPanel>> panelList;
  std::vector<Ref<ShopCanvasMainButton>> panelBtnList;

  void EnterPanel(MainPanelName mainPanelName, float duration);
  void ChangePanelOnClick(MainPanelName mainPanelName);
  void onStart() override;

 private:
  MainPanelName _currentShowPanel = MainPanelName::CouponDrawing;
  Countdown _clickCd{0.17f};
};

// Its two counts follow the inventory.
class ShopCanvasTop : public Component {
  CLASS(ShopCanvasTop, Component)
  SINGLETON(ShopCanvasTop)
 public:
  Ref<Text> textPoint, textRepairStone;

  void SetText();
  void onStart() override { SetText(); }
};

class ShopCanvasChoose : public Component {
  CLASS(ShopCanvasChoose, Component)
 public:
  Ref<ScrollView> scrollRect;

  void OnClickLeftArrow();
  void OnClickRightArrow();
};

class ShopCanvasPopup : public Component {
  CLASS(ShopCanvasPopup, Component)
 public:
  void Close() { object().setActive(false); }
};

// Widens the cells of its grid until they fill the parent.
class ShopCanvasFixGridLayoutGroupWidth : public Component {
  CLASS(ShopCanvasFixGridLayoutGroupWidth, Component)
 public:
  Ref<Object> _targetObject;

  void onStart() override;
};

class ShopCanvasAdVideo : public Component {
  CLASS(ShopCanvasAdVideo, Component)
 public:
  static bool VideoAd() { return true; }  // this shop never had videos
};

// Two panels without content.
class ShopCanvasCardAreaPanel : public ShopCanvasMainPanel {
  CLASS(ShopCanvasCardAreaPanel, ShopCanvasMainPanel)
  SINGLETON(ShopCanvasCardAreaPanel)
};

class ShopCanvasCouponDrawingPanel : public ShopCanvasMainPanel {
  CLASS(ShopCanvasCouponDrawingPanel, ShopCanvasMainPanel)
  SINGLETON(ShopCanvasCouponDrawingPanel)
};
