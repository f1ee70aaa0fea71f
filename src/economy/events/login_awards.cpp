/*
 * Counts a visit once per calendar day and keeps what may be claimed for it. When onFrame finds
 * the date known, OnToDayLogin marks today, stamps and raises the stage counter, opens the next
 * newcomer day and tells the listeners. A mark's bool says that the day may be claimed, and an int
 * of 1 that it was. SetMark drops the cached summary that the badges read.
 */
#include "economy/events/login_awards.h"

#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "notices/red_dots.h"

namespace {

// What a day without a record reads as: not visited, and not claimed, since a claim is an int of
// 1.
const SaveTimeDataValue unmarked{-1, -1, false, ""};

template <bool (LoginAwardSystem::*waits)()>
bool Lit() {
  const auto logins = LoginAwardSystem::singleton();
  return logins && (*logins.*waits)();
}

[[maybe_unused]] const bool polled[] = {RedDots::Poll(RedDotType::主页签到, Lit<&LoginAwardSystem::WeekWaits>),
                                        RedDots::Poll(RedDotType::主页迎新, Lit<&LoginAwardSystem::NewcomerWaits>)};

}  // namespace

REFLECT(LoginAwardSO) { AUTHORED(七日登录, 七日迎新); }
REFLECT(LoginAwardSystem) { AUTHORED(loginAwardSo); }
REFLECT(WeekSignSystem) {}

// ---- the marks ------------------------------------------------------------------------------------------------------

std::string LoginAwardSystem::GetSaveKey(Date dateTime) {
  return format("{0}_{1}_{2}", weekLoginKey, dateTime.year(), dateTime.dayOfYear());
}

SaveTimeDataValue LoginAwardSystem::Mark(Date date) const {
  return CountTimeSystem::GetValueTable(GetSaveKey(date), Period(), unmarked);
}

SaveTimeDataValue LoginAwardSystem::Mark(int index) const {
  return CountTimeSystem::GetValueTable(GetNewPlayer7DaySaveKey(index), loginAwardSo->七日迎新.timeType, unmarked);
}

template <class T>
void LoginAwardSystem::SetMark(Date date, T value) {
  CountTimeSystem::SetValue(GetSaveKey(date), Period(), unmarked, value);
  // The badges would otherwise go on showing the answers from before the mark.
  glance_.reset();
}

template <class T>
void LoginAwardSystem::SetMark(int index, T value) {
  CountTimeSystem::SetValue(GetNewPlayer7DaySaveKey(index), loginAwardSo->七日迎新.timeType, unmarked, value);
  glance_.reset();
}

const LoginAwardSystem::Glance& LoginAwardSystem::Summary() {
  const Date today = NetworkTime::ToDay();
  if (glance_ && glance_->day == today) return *glance_;
  Glance glance{today};
  for (int i = 0; i < 7; ++i) glance.weekWaits |= CheckCanReceive(MondayOf(today).plusDays(i));
  for (int i = 0; i < NewcomerDays(); ++i) {
    glance.newcomerWaits |= CheckCanReceive(i);
    glance.newcomerOver &= CheckIsReceiveEnd(i);
  }
  return *(glance_ = glance);
}

// ---- coming back ----------------------------------------------------------------------------------------------------

// A frame later than the start or the return, when the clock has caught up with the time away.
void LoginAwardSystem::onFrame() {
  // The clock is asked first: in the other order the exchange would clear arrived_ while the date
  // is still unknown, and the visit would go uncounted.
  if (DateIsKnown() && std::exchange(arrived_, false)) OnToDayLogin();
}

bool LoginAwardSystem::CheckToDayFirstLogin() const {
  return NetworkTime::ToDay() > Happened(CountTimeSystem::GetLastTime(Get累计Savekey(), Period())).date();
}

void LoginAwardSystem::OnToDayLogin() {
  if (!CheckToDayFirstLogin()) return;
  const Date now = NetworkTime::GetDateTime();
  SetMark(now, true);
  // This stamp is what CheckToDayFirstLogin compares with, so a second call on the same date
  // returns at the top.
  CountTimeSystem::UpdateLastTime(Get累计Savekey(), Period(), {}, now);
  CountDay();
  CountNewcomerDay();
  OnDayCounted();
}

// Opens the lowest newcomer day not open yet, one per counted visit, so days stayed away are not
// lost.
void LoginAwardSystem::CountNewcomerDay() {
  for (int i = 0; i < NewcomerDays(); ++i)
    if (!Mark(i).BoolValue) return SetMark(i, true);
}

void LoginAwardSystem::OnReceive(Date receiveDateTime) { SetMark(receiveDateTime, 1); }
void LoginAwardSystem::OnReceive(int index) { SetMark(index, 1); }

bool LoginAwardSystem::CanMakeUp(Date dateTime) const {
  return dateTime.date() < NetworkTime::ToDay() && !CheckCanReceive(dateTime) && !CheckIsReceiveEnd(dateTime);
}

// Sets visited and claimed in one record, so the day does not turn up as claimable, and adds it to
// the stage count.
void LoginAwardSystem::补签(Date dateTime) {
  SetMark(dateTime, SaveTimeDataValue{1, -1, true, ""});
  CountDay();
}

// ---- the stages -----------------------------------------------------------------------------------------------------

void LoginAwardSystem::CountDay() { CountTimeSystem::SetValue(Get累计Savekey(), Period(), {}, GetLeiJiCount() + 1); }

// Reading also starts the next round: with a last stage of 7 days, a count of 9 and 7 claimed
// become a count of 2 and 0 claimed, and are saved so.
SaveTimeDataValue LoginAwardSystem::GetLeiJiSaveData() {
  SaveTimeDataValue line = CountTimeSystem::GetValueTable(Get累计Savekey(), Period());
  const auto& stages = loginAwardSo->七日登录.阶段奖励;
  if (stages.empty()) return line;
  const int last = stages.back().累计天数;
  if (line.IntValue < last || toInt(line.FloatValue) != last) return line;
  line.IntValue -= last;
  line.FloatValue = 0;
  CountTimeSystem::SetValue(Get累计Savekey(), Period(), {}, line);
  return line;
}

// The first stage above the last claimed one, whether or not enough days are counted for it.
const DayAndAward* LoginAwardSystem::CurrentStage() {
  const int claimed = toInt(GetLeiJiSaveData().FloatValue);
  for (const DayAndAward& stage : loginAwardSo->七日登录.阶段奖励)
    if (stage.累计天数 > claimed) return &stage;
  return nullptr;
}

void LoginAwardSystem::OnLeiJiReceive(int day) {
  CountTimeSystem::SetValue(Get累计Savekey(), Period(), {}, static_cast<float>(day));
  // Called for its effect: claiming the last stage starts the new round at once if the days
  // suffice.
  GetLeiJiSaveData();
}

// ---- the gift disciple's days ---------------------------------------------------------------------------------------

bool DiscipleCheckIn::CheckIsCanReceive(int day) { return CountTimeSystem::GetBool(GetSaveKey(day), TimeType::永久); }
bool DiscipleCheckIn::CheckIsReceive(int day) { return CountTimeSystem::GetInt(GetSaveKey(day), TimeType::永久) == 1; }
void DiscipleCheckIn::MarkClaimed(int day) { CountTimeSystem::SetValue(GetSaveKey(day), TimeType::永久, {}, 1); }

bool DiscipleCheckIn::CheckFirstLogin() {
  const Date today = NetworkTime::ToDay();
  // Day 1's record carries the time of the latest check-in, whichever day that was for.
  const Date last = Happened(CountTimeSystem::GetLastTime(GetSaveKey(1), TimeType::永久)).date();
  logDebug("当前时间：{0}，上次记录时间：{1}", today.text(), last.text());
  return today > last;
}

// Does not look at the date, so ask CheckFirstLogin first; a second call on the same date would
// open a further day.
void DiscipleCheckIn::ToDayLogin(int allDay) {
  if (!CheckIsCanReceive(1)) return logDebug("第一天签到需要观看广告");
  for (int day = 2; day <= allDay; ++day)
    if (!CheckIsCanReceive(day)) return CheckIn(day);
}

void DiscipleCheckIn::CheckIn(int day) {
  CountTimeSystem::UpdateLastTime(GetSaveKey(1), TimeType::永久, {}, NetworkTime::GetDateTime());
  CountTimeSystem::SetValue(GetSaveKey(day), TimeType::永久, {}, true);
}
