/*
 * Shows two funds as tabs of reward lines, each line with free and paid cells. Show redraws the
 * lines and the buy button from JiJinSystem, which holds the claims and purchases. A click on a
 * cell tries to claim all rewards of its kind in that row; success redraws that row only, while
 * failure shakes the cell and may point at the buy button.
 */
#include "economy/shops/windows/ji_jin_default_canvas.h"

#include "audio/sound_manager.h"
#include "disciples/stage.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "ui/hud/go_to_tip.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/controls.h"
#include "ui/kit/item_views.h"

REFLECT(JiJinUnit) { AUTHORED(icon, numText, gou, blackObj, suoImage, redDotImage); }

void JiJinUnit::Flush(const ItemWithCount& itemWithCount, bool 是否可以领取, bool 是否开通, bool 是否已领取) {
  SetPicture(icon, itemWithCount.item->icon);
  numText->text = toText(itemWithCount.count);
  blackObj->setActive(!是否可以领取);
  gou->setActive(是否已领取);
  if (suoImage) suoImage->setActive(!是否开通);
}

void JiJinUnit::ShowRedDot(bool show) {
  if (redDotImage) redDotImage->setActive(show);
}

void JiJinUnit::Refuse() {
  SoundManager::PlaySound(SoundName::default_ui_数量不足);
  // A new shake waits for the last one to end, so quick clicks don't stack.
  if (shake_.done()) shake_ = tween(object()).shake(0.1f, 6).unscaled();
}

REFLECT(JiJinLineUnit) { AUTHORED(defaultContent, vipContent, needLevelText); }

void JiJinLineUnit::Flush(JiJinType fund, const 基金行& row) {
  fund_ = fund;
  // Kept as a pointer for later clicks, so the row data must outlive this line. It is set before
  // the cells are filled, because filling reads it.
  row_ = &row;
  // The same number is a stone level in one fund and a 境界 value in the other.
  needLevelText->text = fund == JiJinType::宗门建设基金 ? format("宗门守护石达到{0}级", row.level)
                                                        : format("弟子境界达到\n{0}", static_cast<境界>(row.level));
  InitJiJinLine(RewardLine::Free, freeCells_, *defaultContent);
  InitJiJinLine(RewardLine::Paid, paidCells_, *vipContent);
}

void JiJinLineUnit::InitJiJinLine(RewardLine line, SelfGrowthPrefab<JiJinUnit>& cells, const Object& content) {
  // On the first call the cells already placed under content are taken over; later calls reuse
  // them.
  if (!cells) cells = SelfGrowthPrefab<JiJinUnit>(content.allBelow<JiJinUnit>(true));
  const auto funds = JiJinSystem::singleton();
  const bool claimed = funds->jiJinSaveData.IsReceive(row_->level, fund_, line);
  const bool open = line == RewardLine::Free || funds->jiJinSaveData.GetTypeIsBuyVip(fund_);
  Fill(cells, row_->Items(line), [&](JiJinUnit& cell, const ItemWithCount& item) {
    // A paid cell that is reached but not bought stays bright under its lock; it goes dark when
    // unreached or already claimed.
    cell.Flush(item, funds->IsReached(fund_, *row_) && !claimed, open, claimed);
    cell.ShowRedDot(funds->CanClaim(fund_, *row_, line));
    OnClick(cell, {this, [this, line, &cell] { OnAwardClick(line, cell); }});
  });
}

void JiJinLineUnit::OnAwardClick(RewardLine line, JiJinUnit& cell) {
  const auto funds = JiJinSystem::singleton();
  if (funds->Claim(fund_, *row_, line)) {
    AwardItemsCanvas::ShowGranted("基金奖励", row_->Items(line));
    return Flush(fund_, *row_);
  }
  cell.Refuse();
  // Points at the button whenever the paid line is not bought, even if the level isn't reached yet
  // either.
  if (line == RewardLine::Paid && !funds->jiJinSaveData.GetTypeIsBuyVip(fund_))
    object().getAbove<JiJinDefaultCanvas>()->PointAtBuyButton();
}

REFLECT(JiJinDefaultCanvas) {
  AUTHORED(jiJinLineUnitPrefab, buyBtn, buyText, priceText, zongMenBtn, diZiBtn, jiJinDescText, 无法购买时颜色,
           默认状态, 点击状态);
}

void JiJinDefaultCanvas::onWake() {
  BaseCanvas::onWake();
  OnClick(zongMenBtn, {this, [this] { TurnTo(JiJinType::宗门建设基金); }});
  OnClick(diZiBtn, {this, [this] { TurnTo(JiJinType::弟子修炼基金); }});
  OnClick(buyBtn, {this, [this] {
                     if (JiJinSystem::singleton()->Buy(currentType)) Show();
                   }});
}

void JiJinDefaultCanvas::TurnTo(JiJinType fund) {
  currentType = fund;
  Show();
  // Comes after Show because Show may scroll too; a change of tab sets the offset back to zero.
  jiJinLineUnitPrefab->object().getAbove<ScrollView>()->setOffset({});
}

void JiJinDefaultCanvas::Show() {
  const auto funds = JiJinSystem::singleton();
  // The fund's number picks the tab, so the buttons must stand in the order of JiJinType.
  MarkTab({zongMenBtn, diZiBtn}, static_cast<int>(currentType), 默认状态, 点击状态);
  Object* firstWaiting = nullptr;
  Fill(units, jiJinLineUnitPrefab, funds->jiJinSo->Rows(currentType), [&](JiJinLineUnit& line, const 基金行& row) {
    line.Flush(currentType, row);
    // Only the first waiting line is kept; with none, the list isn't scrolled.
    if (!firstWaiting && funds->RewardWaits(currentType, row)) firstWaiting = &line.object();
  });
  if (firstWaiting) GoToTipComponent::ScrollToChild(firstWaiting->getAbove<ScrollView>(), firstWaiting, 0);

  const bool bought = funds->jiJinSaveData.GetTypeIsBuyVip(currentType);
  const ItemWithCount& price = funds->jiJinSo->Price(currentType);
  buyBtn->interactable = !bought;
  buyText->text = bought ? "已购买" : "购买";
  SetShown(priceText->object().parent(), !bought);
  SetPicture(priceText->object().parent(), "icon", price.item->icon);
  ShowPrice(*priceText, price.item->Name, price.count, {1, 1, 1, 1}, 无法购买时颜色);
}

void JiJinDefaultCanvas::PointAtBuyButton() {
  // Stops a running hint before starting another, so repeated clicks don't overlap. The sequence
  // ends at scale 1 with white text.
  killTweens(buyBtn);
  sequence(buyBtn)
      .then(tween(buyBtn).scaleTo({1.1f, 1.15f, 1}, 0.2f))
      .with(tween(buyText).colorTo({1, 0, 0, 1}, 0.1f))
      .then(tween(buyBtn).scaleTo(1, 0.1f))
      .with(tween(buyText).colorTo({1, 1, 1, 1}, 0.1f))
      .unscaled();
}
