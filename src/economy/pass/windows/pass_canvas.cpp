/*
 * Draws the pass window: the rows of levels, the season's countdown, the level reached and the
 * milestone. A change in the pass record marks the window stale, and the next onFrame redraws it
 * through Show. Rows and milestone share Preview for the look of a cell, while ShowCell adds the
 * red dot and the claiming click to the rows alone. Whatever a claim hands out goes through
 * ShowClaimed.
 */
#include "economy/pass/windows/pass_canvas.h"

#include "core/time/network_time.h"
#include "economy/pass/pass_system.h"
#include "economy/pass/windows/pass_buy_canvas.h"
#include "economy/pass/windows/pass_task_canvas.h"
#include "economy/shops/windows/ji_jin_default_canvas.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "ui/hud/go_to_tip.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/progress.h"
#include "ui/kit/tooltips.h"

namespace {

TongXingZhengSystem& Pass() { return *TongXingZhengSystem::singleton(); }
TongXingZhengSaveData& PassRecord() { return TongXingZhengSystem::GetTongXingZhengSaveData(); }

void ShowClaimed(const ItemList& items) {
  // A claim that gave nothing opens no window.
  if (!items.empty()) AwardItemsCanvas::ShowGranted("通行证奖励", items);
}

void Preview(JiJinUnit& cell, const 奖励行& row, RewardLine line) {
  // The free line counts as open for everyone, the paid one after the purchase.
  cell.Flush(row.Reward(line), Pass().CanClaim(row, line), line == RewardLine::Free || PassRecord().isBuyVip,
             PassRecord().IsReceive(row.level, line));
  // Clears what an earlier draw may have left; ShowCell lights it again where a reward waits.
  cell.ShowRedDot(false);
  ShowMsgCanvas::AddItemMsg(cell, row.Reward(line).item->Name);
}

}  // namespace

void SeasonCountdown::Show(Text& text) {
  const int hours = toInt((Pass().Season().end - NetworkTime::GetDateTime()) / 3600);
  // exchange stores the new hour and hands back the old one, so the text is written when they
  // differ. 49 hours read as 2 days and 1 hour.
  if (std::exchange(hours_, hours) != hours) text.text = format("赛季剩余时间：{0}天 {1}小时", hours / 24, hours % 24);
}

REFLECT(TongXingZhengLineUnit) {
  AUTHORED(defaultUnit, vipUnit, levelText, 进度框Image, fillImage, 达成等级框, 未达成等级框, 未达成进度, 达成进度);
}

void TongXingZhengLineUnit::Show(const 奖励行& i奖励行) {
  ShowCell(*defaultUnit, i奖励行, RewardLine::Free);
  ShowCell(*vipUnit, i奖励行, RewardLine::Paid);
  进度框Image->picture = Pass().IsReached(i奖励行) ? 达成等级框 : 未达成等级框;
  // Measures experience from the start of this row's level. With a step of 100 and 250 experience,
  // row 2 gets 150, row 3 gets 50 and row 4 gets -50 to turn into a bar.
  const int step = Pass().tongXingZhengSo->nextLevelExp, into = PassRecord().exp - step * (i奖励行.level - 1);
  fillImage->amount = ProgressTo(step, into);
  levelText->text = toText(i奖励行.level);
}

void TongXingZhengLineUnit::ShowCell(JiJinUnit& cell, const 奖励行& row, RewardLine line) {
  Preview(cell, row, line);
  if (!Pass().CanClaim(row, line)) return;
  cell.ShowRedDot(true);
  // The click keeps a reference to the row, so it must be an element of the pass's settings, as in
  // Show, and not a local copy.
  OnClick(cell, {this, [&row, line] { ShowClaimed(Pass().Claim(row, line)); }});
}

REFLECT(TongXingZhengCanvas) {
  AUTHORED(closeBtn, topAwardImage, 等级Text, restTimeText, priceImageParent, priceImage, priceText, taskBtn, buyBtn,
           buyText, 基础阶段奖励, 进阶阶段奖励, 阶段奖励等级Text, 阶段奖励条件Text, 一键领取Btn, scrollRect,
           tongXingZhengLineUnitPrefab);
}

void TongXingZhengCanvas::onWake() {
  BaseCanvas::onWake();
  OnClick(buyBtn, {this, &TongXingZhengCanvas::OfferAdvancedLine});
  OnClick(一键领取Btn, {this, &TongXingZhengCanvas::TryReceiveAll});
  OnClick(taskBtn, [] { TXZTaskCanvas::Present(CanvasType::PopUpPanel, TXZTimeType::每日任务); });
  // Marks instead of drawing, so a change costs nothing until the next frame.
  PassRecord().OnDataUpdate.add(this, [this] { stale_ = true; });
}

void TongXingZhengCanvas::onFrame() {
  if (stale_) Show();
  countdown_.Show(*restTimeText);
}

void TongXingZhengCanvas::Show() {
  // Cleared before the drawing, so a change reported meanwhile is drawn in the next frame and not
  // lost.
  stale_ = false;
  const TongXingZhengSO& so = *Pass().tongXingZhengSo;
  Ref<Object> firstWaiting;
  lineUnits.clear();
  Fill(units, tongXingZhengLineUnitPrefab, so.通行证奖励, [&](TongXingZhengLineUnit& unit, const 奖励行& row) {
    unit.Show(row);
    lineUnits.push_back(&unit);
    // The first row with a waiting reward serves twice: it enables the button that claims all, and
    // the list scrolls to it.
    if (!firstWaiting && Pass().RewardWaits(row)) firstWaiting = &unit.object();
  });
  一键领取Btn->interactable = bool(firstWaiting);
  if (firstWaiting) GoToTipComponent::ScrollToChild(scrollRect, firstWaiting, 0.1f);
  ShowMilestone();
  const int exp = PassRecord().exp, step = so.nextLevelExp;
  // With a step of 100, 250 experience reads as level 2 and 50/100. The step must not be zero.
  等级Text->text = format("{0}级　{1}/{2}", exp / step, exp % step, step);

  const bool bought = PassRecord().isBuyVip;
  priceImageParent->setActive(!bought);
  buyText->text = bought ? "已解锁" : "解锁进阶奖励";
  SetPicture(priceImage, so.price.item->icon);
  priceText->text = toText(so.price.count);
}

void TongXingZhengCanvas::ShowMilestone() {
  const TongXingZhengSO& so = *Pass().tongXingZhengSo;
  const 奖励行& row = so.Milestone(PassRecord().GetNowLevel(so.nextLevelExp) - 1);
  SetText(this, "root/框/大奖/注", Pass().IsReached(row) ? "最后一份大奖" : "下一份大奖");
  // The milestone's cells are previews without a click of their own; its reward is claimed in its
  // row or with all the others.
  Preview(*基础阶段奖励, row, RewardLine::Free);
  Preview(*进阶阶段奖励, row, RewardLine::Paid);
  阶段奖励等级Text->text = toText(row.level);
  阶段奖励条件Text->text = format("通行证等级达到{0}级可获取", row.level);
}

void TongXingZhengCanvas::TryReceiveAll() { ShowClaimed(Pass().ClaimAll()); }

void TongXingZhengCanvas::OfferAdvancedLine() {
  if (!PassRecord().isBuyVip) TongXingZhengBuyCanvas::Present(CanvasType::PopUpPanel);
}
