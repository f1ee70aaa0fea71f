/*
 * Fills the reward boards from the authored lists and the state of LoginAwardSystem, which alone
 * decides what can be claimed. Both boards follow one path: Show gives each cell its award, marks
 * and tap, and the tap leads to a method that checks the day again, grants through AddAward with a
 * callback that records the claim, and redraws. The week goes by dates and lets a missed day be
 * made up for a video, while the newcomer's board goes by plain day numbers. Both also redraw when
 * a day is counted.
 */
#include "economy/events/windows/login_canvases.h"

#include "core/time/network_time.h"
#include "economy/events/login_awards.h"
#include "engine/ui/image.h"
#include "ui/framework/general_dialogs.h"
#include "ui/kit/asking.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/item_views.h"
#include "ui/kit/progress.h"

namespace {

LoginAwardSystem& Logins() { return *LoginAwardSystem::singleton(); }

void ShowAward(Widget cell, const ItemWithCount& award) {
  ItemCell{.count = "数字框/Text"}.Show(cell, award.item->Name, award.count);
}

}  // namespace

REFLECT(LoginBoardCanvas) { AUTHORED(content, loginAwardSo); }

void LoginBoardCanvas::Init() {
  // The cells are gathered once. Show calls this each time, and later calls keep the cells that
  // are there.
  if (!_units) _units = SelfGrowthPrefab<SimpleKroBehaviour>(content->allBelow<SimpleKroBehaviour>(true));
}

void LoginBoardCanvas::AddAward(const ItemWithCount& itemWithCount, const std::function<void()>& mark) {
  AwardItemsCanvas::Grant("七日登录奖励", itemWithCount, mark);
}

// ---- the week -------------------------------------------------------------------------------------------------------

REFLECT(WeekLoginCanvas) { AUTHORED(累计奖励, redDot, generalSelectCanvas); }

void WeekLoginCanvas::onWake() {
  LoginBoardCanvas::onWake();
  Logins().OnDayCounted.add(this, &Self::Show);
}

void WeekLoginCanvas::Show() {
  Init();
  // Closes the question about making up a day, which would otherwise stay open over the redrawn
  // week.
  SetShown(generalSelectCanvas, false);
  // Cells count from 0, so cell 0 is this Monday and cell 2 is Wednesday. The date comes from
  // network time.
  const Date monday = LoginAwardSystem::MondayOf(NetworkTime::GetDateTime());
  Fill(_units, loginAwardSo->七日登录.常规奖励, [&](Widget cell, const ItemWithCount& award, int day) {
    ShowAward(cell, award);
    ShowDay(cell, monday.plusDays(day));
  });
  显示累计奖励();
}

void WeekLoginCanvas::ShowDay(Widget cell, Date date) {
  const bool claimed = Logins().CheckIsReceiveEnd(date), missed = Logins().CanMakeUp(date);
  SetShown(cell, "可领取背景", Logins().CheckCanReceive(date));
  // One mask serves two states: with the tick the day is claimed, with the other label it was
  // missed. Its tap is attached in both, and AskToMakeUp ignores it for a claimed day.
  SetShown(cell, "领取后遮罩", claimed || missed);
  SetShown(cell, "领取后遮罩/勾", claimed);
  SetShown(cell, "领取后遮罩/补签Text", missed);
  OnClick(cell, "可领取背景", {this, [this, date] { 领取(date); }});
  OnClick(cell, "领取后遮罩", {this, [this, date] { AskToMakeUp(date); }});
}

const ItemWithCount& WeekLoginCanvas::AwardOf(Date date) const {
  return loginAwardSo->七日登录.常规奖励.at(static_cast<size_t>(LoginAwardSystem::DayIndex(date)));
}

void WeekLoginCanvas::领取(Date dateTime) {
  if (!Logins().CheckCanReceive(dateTime)) return;
  // The callback refers to this call's own parameter, so it has to run before the method returns.
  // Show relies on that too, as it reads the new state right after.
  AddAward(AwardOf(dateTime), [&] { Logins().OnReceive(dateTime); });
  Show();
}

void WeekLoginCanvas::AskToMakeUp(Date date) {
  if (!Logins().CanMakeUp(date)) return;
  // Takes the date by value, because it runs long after this method has returned.
  const auto watch = [this, date] {
    logDebug("观看广告...");
    AskForVideo({this, [this, date] { 补签(date); }});
  };
  generalSelectCanvas->Open(CanvasType::ShowAlways);  // a part of this window, which the manager does not count
  generalSelectCanvas->Show({"观看广告", "观看广告可补签一天", [] { logDebug("取消观看广告"); }, {this, watch}});
}

void WeekLoginCanvas::补签(Date dateTime) {
  // Asked again after the video: the day may have been made up, or the week may have turned, while
  // it played.
  if (!Logins().CanMakeUp(dateTime)) return;
  AddAward(AwardOf(dateTime), [&] { Logins().补签(dateTime); });
  Show();
}

void WeekLoginCanvas::显示累计奖励() {
  const DayAndAward* stage = Logins().CurrentStage();
  if (!stage) return;
  const int count = Logins().GetLeiJiCount(), goal = stage->累计天数;
  ShowAward(累计奖励, stage->awardItem);
  // With 3 of 5 days no tap is attached, the text reads 3/5 and the red dot is hidden; from 5 of 5
  // on, the tap, the glow and the dot come together.
  if (count >= goal) OnClick(累计奖励, {this, &WeekLoginCanvas::ClaimStage});
  SetText(累计奖励, "描述Text", format("累计登录<color=yellow>{0}/{1}</color>天可获得", count, goal));
  Widget(累计奖励).At<Image>("登录进度条").amount = ProgressTo(goal, count);
  SetShown(累计奖励, "白色前景特效", count >= goal);
  SetShown(redDot, count >= goal);
}

void WeekLoginCanvas::ClaimStage() {
  // The stage is looked up anew, not kept from the drawing, since a claim can move it on while the
  // old tap is still attached.
  const DayAndAward* stage = Logins().CurrentStage();
  if (!stage || Logins().GetLeiJiCount() < stage->累计天数) return;
  AddAward(stage->awardItem, [&] { Logins().OnLeiJiReceive(stage->累计天数); });
  显示累计奖励();
}

// ---- the newcomer ---------------------------------------------------------------------------------------------------

REFLECT(NewPlayer7DayCanvas) {}

void NewPlayer7DayCanvas::onWake() {
  LoginBoardCanvas::onWake();
  Logins().OnDayCounted.add(this, &Self::Show);
}

void NewPlayer7DayCanvas::Show() {
  Init();
  Fill(_units, loginAwardSo->七日迎新.常规奖励, [this](Widget cell, const ItemWithCount& award, int day) {
    ShowAward(cell, award);
    SetShown(cell, "可领取背景", Logins().CheckCanReceive(day));
    SetShown(cell, "领取后遮罩", Logins().CheckIsReceiveEnd(day));
    OnClick(cell, "可领取背景", {this, [this, day] { 领取(day); }});
  });
}

void NewPlayer7DayCanvas::领取(int index) {
  // The index counts from 0 and picks both the award and the day's record, so the authored list
  // has to follow the order of the days.
  if (!Logins().CheckCanReceive(index)) return;
  AddAward(loginAwardSo->七日迎新.常规奖励.at(static_cast<size_t>(index)), [&] { Logins().OnReceive(index); });
  Show();
}

REFLECT(WeekSignCanvas) {}
