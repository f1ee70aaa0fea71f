/*
 * Slides the older shop's panels in and out and fits a grid to its parent. A click on a tab goes
 * through ChangePanelOnClick, which drops it during the cooldown, to EnterPanel, which tells each
 * panel and tab whether it is now the shown one. Panels and tabs are matched by position alone, so
 * both authored lists must keep the same order.
 */
#include "economy/shops/old/windows/shop_canvas.h"

#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/groups.h"
#include "engine/ui/scroll_view.h"
#include "ui/kit/item_views.h"

REFLECT(ShopCanvas) { METHODS(CloseOnClick); }
REFLECT(ShopCanvasPopup) { METHODS(Close); }
REFLECT(ShopCanvasAdVideo) {}
REFLECT(ShopCanvasCardAreaPanel) {}
REFLECT(ShopCanvasCouponDrawingPanel) {}

REFLECT(ShopCanvasMainPanel) {}

Rect& ShopCanvasMainPanel::rectTrans() const { return Rect::of(object()); }

void ShopCanvasMainPanel::SetShowOrHide(bool show, float duration, bool moveRight) {
  // A repeated call does nothing. As isShow starts false, a panel that was never shown stays as
  // its template left it.
  if (std::exchange(isShow, show) == show) return;
  // A panel shown again while it slides out would otherwise be switched off when that slide ends.
  killTweens(object());
  // The way to travel, with its sign: a panel 1000 wide moves 1200, to the right if moveRight. It
  // enters from -ahead to 0 and leaves from 0 to ahead.
  const float ahead = (rectTrans().size().x + 200) * (moveRight ? 1 : -1);
  if (show) {
    Open();
    object().setActive(true);
    object().setLocalPosition({duration > 0 ? -ahead : 0, 0, 0});
    tween(object()).moveLocalXTo(0, duration).ease(Ease::InOutCubic);
    return;
  }
  Close();
  // The object stays active until the slide is over, though Close has already been called.
  const Callback<void()> hide{this, [this] { object().setActive(false); }};
  tween(object()).moveLocalXTo(ahead, duration).ease(Ease::InOutCubic).onComplete(hide);
}

REFLECT(ShopCanvasMainButton) { AUTHORED(text); }

void ShopCanvasMainButton::SetShowOrHide(bool show, float duration) {
  tween(text).scaleTo(show ? 1.2f : 1, duration).ease(show ? Ease::InBack : Ease::OutBack);
}

REFLECT(ShopCanvasPanelRoot) { AUTHORED(panelList, panelBtnList); }

void ShopCanvasPanelRoot::onStart() {
  // A duration of 0 puts the first panel in place without a slide.
  EnterPanel(MainPanelName::CouponDrawing, 0);
  int index = 0;
  for (const auto& tab : panelBtnList)
    tab->OnClick.add(this, [this, panel = MainPanelName{index++}] { ChangePanelOnClick(panel); });
}

void ShopCanvasPanelRoot::ChangePanelOnClick(MainPanelName mainPanelName) {
  // The cooldown of 0.17 s outlasts the slide of 0.15 s, so a change begins only after the last
  // one has ended. Clicks in between are lost, not queued.
  if (_clickCd.IfCountdownOverThenFlush()) EnterPanel(mainPanelName, PanelChangeAnimTime);
}

void ShopCanvasPanelRoot::EnterPanel(MainPanelName mainPanelName, float duration) {
  const auto target = static_cast<size_t>(mainPanelName);
  // Both panels must move the same way. From 3 to 1, panel 1 enters rightwards because 3 > 1, and
  // panel 3 leaves rightwards because it lies beyond the target; from 1 to 3 both go left. The old
  // position is needed here, so _currentShowPanel changes only afterwards.
  for (size_t i = 0; i < panelList.size(); ++i)
    panelList[i]->SetShowOrHide(i == target, duration, i == target ? _currentShowPanel > mainPanelName : i > target);
  for (size_t i = 0; i < panelBtnList.size(); ++i) panelBtnList[i]->SetShowOrHide(i == target, duration);
  _currentShowPanel = mainPanelName;
}

REFLECT(ShopCanvasTop) { AUTHORED(textPoint, textRepairStone); }

void ShopCanvasTop::SetText() {
  ItemCounter::Bind(textPoint, "点券");
  ItemCounter::Bind(textRepairStone, "补天石");
}

REFLECT(ShopCanvasChoose) {
  AUTHORED(scrollRect);
  METHODS(OnClickLeftArrow, OnClickRightArrow);
}

// The arrows jump to the ends of the list rather than by a page.
void ShopCanvasChoose::OnClickLeftArrow() { scrollRect->setOffset({}); }

void ShopCanvasChoose::OnClickRightArrow() { scrollRect->setOffset({scrollRect->range().x, 0}); }

REFLECT(ShopCanvasFixGridLayoutGroupWidth) { AUTHORED(_targetObject); }

void ShopCanvasFixGridLayoutGroupWidth::onStart() {
  Grid& grid = *_targetObject->get<Grid>();
  const Object* parent = _targetObject->parent();
  if (!parent || !parent->rect() || grid.columns < 2) return;
  const auto columns = static_cast<float>(grid.columns);
  // Five columns in a parent 1000 wide, with margins of 20 and a spacing of 10, leave 1000 - 40 -
  // 40 = 920, so cells of 184. This is done once at the start; a later resize is not followed.
  const float room = parent->rect()->size().x - grid.margins.left - grid.margins.right - grid.spacing.x * (columns - 1);
  grid.cell.x = room / columns;
  logDebug("{0} {1} {2} {3} {4}", grid.cell.x, grid.cell.y, _targetObject->rect()->size().x, room, grid.columns);
}
