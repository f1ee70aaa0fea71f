/*
 * Shows the trading post's orders, each on a scroll that is rolled up during its cooldown and open
 * when ready, and the daily rewards for completed orders. A unit keeps only its slot index and
 * looks its job up in TradingSystem at each use. Delivery goes in a fixed order: payment,
 * completion of the job, then the count for the day, which redraws the window. Rewards are drawn
 * from a Day snapshot, renewed at each refresh.
 */
#include "ui/buildings/halls/trading_post_canvas.h"

#include "buildings/halls/trading.h"
#include "core/time/network_time.h"
#include "data/saves/player_daily_system.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "notices/pass_tasks.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/item_views.h"

namespace {

constexpr ItemCell wanted{.icon = "image/icon", .count = "image/count", .style = CountStyle::HeldRed};
constexpr ItemCell pay{.count = "count", .tap = ItemTap::Untouched};

// With a flushCountDown of 600 and timeRight at 200 this is {400, 600}.
TimeLeft CooldownOf(const TradingJob& job) {
  return {TradingSystem::flushCountDown - job.timeRight, TradingSystem::flushCountDown};
}

}  // namespace

// ---- an order -------------------------------------------------------------------------------------------------------

REFLECT(TradingPostJobUnit) {
  AUTHORED(coolDownTrans, readyTrans, 交付按钮, 灵石奖励, 声望奖励, 周末倍率, jobName, jobName2, timeRightText);
  AUTHORED(needItemUnit, 卷轴, 卷轴收起来的预设位置, 卷轴展开的预设位置, 卷轴Mask, 卷轴框, 卷轴收起来的框的预设Amount);
  METHODS(SpeedUpOnClick, FlushOnClick, CompleteOnClick);
}

TradingJob& TradingPostJobUnit::job() const {
  return *TradingSystem::singleton()->esData->jobs.at(static_cast<size_t>(index));
}

void TradingPostJobUnit::Show(TradingPostCanvas& window, int slot) {
  canvas = &window;
  index = slot;
  jobName->text = jobName2->text = job().Name;
  SetShown(周末倍率, NetworkTime::IsWeekend());
  FlushIsCdOver();
}

void TradingPostJobUnit::FlushIsCdOver() {
  const bool ready = job().process == TradingJobProcess::ready;
  // An unrolling still under way would otherwise go on moving the scroll after the state has
  // changed.
  unrolling_.kill();
  SetShown(coolDownTrans, !ready);
  SetShown(卷轴Mask, !ready);
  SetShown(readyTrans, ready);
  SetShown(交付按钮, ready);
  ready ? ShowIsReady() : ShowIsCoolDown();
  // Written last, because ShowIsReady compares with the previous state to tell whether the scroll
  // is already open. Only an order that has just become ready unrolls; a mere refresh leaves it
  // open.
  lastProcess = job().process;
}

void TradingPostJobUnit::ShowIsCoolDown() {
  Unroll(0);
  timeRightText->text = WaitText(CooldownOf(job()));
}

void TradingPostJobUnit::ShowIsReady() {
  const bool wasOpen = lastProcess == TradingJobProcess::ready;
  Unroll(wasOpen ? 1 : 0);
  if (!wasOpen) unrolling_ = tween(this).between(0, 1, 0.2f, [this](float share) { Unroll(share); }).ease(Ease::Linear);
  wanted.Fill(needItemUnits, needItemUnit, job().needItem);
  pay.Show(灵石奖励, "灵石", job().灵石奖励);
  pay.Show(声望奖励, "声望", job().声望奖励);
}

void TradingPostJobUnit::Unroll(float share) {
  卷轴框->amount = std::lerp(卷轴收起来的框的预设Amount, 1.0f, share);
  卷轴->setLocalPosition(lerp(卷轴收起来的预设位置->localPosition(), 卷轴展开的预设位置->localPosition(), share));
}

void TradingPostJobUnit::onFrame() {
  // A ready order is not polled, since it waits for the player. Only cooldowns are looked at, at
  // the timer's pace.
  if (!canvas || !TradingSystem::singleton() || lastProcess == TradingJobProcess::ready) return;
  if (!timer.IfCountdownOverThenFlush()) return;
  FlushIsCdOver();
  if (lastProcess == TradingJobProcess::ready) EventSystem::ignoreTaps();  // 交付 lies where 加速 was
}

void TradingPostJobUnit::SpeedUpOnClick() {
  const auto trading = TradingSystem::singleton();
  const auto credit = [this](float seconds) {
    TradingSystem::singleton()->SpeedUp(job(), seconds);
    FlushIsCdOver();
  };
  SpeedUpCanvas::Offer(nullptr, "委托加速", {trading, [this] { return CooldownOf(job()); }}, {trading, credit});
}

void TradingPostJobUnit::FlushOnClick() {
  TradingSystem::singleton()->FlushJob(index);
  canvas->FlushUnit(index);
}

void TradingPostJobUnit::CompleteOnClick() {
  // Readiness is tested first, so an order that is still cooling down never reaches the payment.
  if (job().process != TradingJobProcess::ready || !PayOrTell(ItemList(job().needItem), "{0} 不足")) return;
  TradingSystem::singleton()->CompleteTrading(job());
  // Whoever taps the reward away on the spot has not read the order that lies there by then.
  AwardItemsCanvas::closeCallbackOnce().add(unowned, [] { EventSystem::ignoreSecondTap(0.6); });
  canvas->CompleteOneJob();
  PassTasks::InvokeTask(TXZTaskType::完成交易阁订单);
}

// ---- the window -----------------------------------------------------------------------------------------------------

REFLECT(TradingPostCanvas) {
  AUTHORED(灵石数量, 补天石数量, 每日奖励刷新倒计时, 领取按钮, units, dailyRewardPrefab, 完成与未完成底框图片,
           完成与未完成杠图片);
  METHODS(GetAllAward);
}

TradingPostCanvas::Day TradingPostCanvas::Day::Now() {
  return {PlayerDailySystem::IsWeekend() ? 5 : 3, TradingSystem::已经完成奖励(), TradingSystem::已经领取奖励()};
}

// A stage past the end counts as not reached. On a weekday with 3 rewards claimed, Reached(3) is
// false, which switches the claim button off instead of reading a fourth stage.
bool TradingPostCanvas::Day::Reached(int stage) const {
  return stage < stages && done >= TradingSystem::阶段奖励需求.at(static_cast<size_t>(stage));
}

void TradingPostCanvas::onWake() {
  BuildingWindow::onWake();
  ItemCounter::Bind(灵石数量, "灵石");
  ItemCounter::Bind(补天石数量, "补天石");
  // A window left open over midnight is redrawn, as the number of stages may change from 3 to 5 or
  // back. A closed one is filled by its next Show.
  PlayerDailySystem::OnNewDay.add(this, [this] {
    if (isOpen) Show(TradingPost::singleton().get());
  });
}

void TradingPostCanvas::Show(TradingPost* post) {
  Bind(post);
  for (int i = 0; i < std::ssize(units); ++i) FlushUnit(i);
  FlushDailyRewards();
  ShowTimeToMidnight(*每日奖励刷新倒计时);
}

void TradingPostCanvas::CompleteOneJob() {
  TradingSystem::CompleteOneJob();
  Show(TradingPost::singleton().get());
}

void TradingPostCanvas::FlushDailyRewards() {
  shownDay_ = Day::Now();
  Fill(dailyRewards, dailyRewardPrefab,
       std::span(TradingSystem::阶段奖励需求).first(static_cast<size_t>(shownDay_.stages)),
       [this](SimpleKroBehaviour& node, int, int stage) { ShowStage(node.object(), stage); });
  // The next reward due has the index claimed, so this one test tells whether there is anything to
  // take.
  领取按钮->interactable = shownDay_.Reached(shownDay_.claimed);
}

void TradingPostCanvas::ShowStage(Object& node, int stage) {
  const bool reached = shownDay_.Reached(stage), claimed = stage < shownDay_.claimed;
  SetText(node, "数量/text",
          format("{0}/{1}", shownDay_.done, TradingSystem::阶段奖励需求[static_cast<size_t>(stage)]));
  SetShown(node, "杠", stage + 1 < shownDay_.stages);
  SetShown(node, "框/遮罩", claimed);
  SetShown(node, "框/领取", reached && !claimed);
  SetPicture(node, "框", 完成与未完成底框图片.at(reached));
  SetPicture(node, "杠", 完成与未完成杠图片.at(reached));
  // Nodes may be filled again after a claim, so the old handler is removed before a claimable
  // stage gets one.
  OnClick(node, "框", nullptr);
  if (reached && !claimed) OnClick(node, "框", {this, &TradingPostCanvas::GetAward});
}

// Claims are only counted, so they must go in order.
void TradingPostCanvas::GetAward() {
  // Taken afresh rather than from shownDay_, which may be out of date since the window was drawn.
  // Whichever stage is tapped, the next one due is granted.
  const Day day = Day::Now();
  if (!day.Reached(day.claimed)) return;
  AwardItemsCanvas::Grant("每日奖励", TradingSystem::阶段领取奖励[static_cast<size_t>(day.claimed)],
                          TradingSystem::GetAward);
  FlushDailyRewards();
}

void TradingPostCanvas::GetAllAward() {
  // One call per stage is enough for all of them; a round that finds no further stage reached does
  // nothing.
  for (int stage = 0; stage < shownDay_.stages; ++stage) GetAward();
}

void TradingPostCanvas::onFrame() { ShowTimeToMidnight(*每日奖励刷新倒计时); }
