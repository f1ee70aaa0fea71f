/*
 * Counts uses per day in named counters that are kept in one save record. A getter finds or makes
 * a counter, CanGetAward compares its uses with the maximum, and GetAward adds to them. Counters
 * of mode everyday are refilled by NewDay, those of mode trigger when CanGetAward asks. Changes
 * made through these calls end in Save, which queues the whole record.
 */
#include "data/saves/player_daily_system.h"

#include "core/collections/b_dictionary.h"
#include "core/per_game.h"
#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/saves/player_data.h"

namespace {

constexpr std::string_view key = "PlayerDailySystem";

// Shared, so that counters stay where they are while others come.
struct PlayerDailyESData {
  BDictionary<std::string, std::shared_ptr<DailyTime>> dailyTime;
  RECORD(PlayerDailyESData, dailyTime)
};
struct Counters : Tracked {
  PlayerDailyESData data = PlayerData::ES3Load(key, PlayerDailyESData{});
};
PerGame<Counters> counters;

int64_t ToDay() { return NetworkTime::ToDay().ticks / Date::day; }

DailyTime& Replace(std::string_view name, const DailyTime& fresh) {
  // The new values go into the object that is already there, so references handed out earlier stay
  // valid and see them.
  auto& counter = counters->data.dailyTime.Get(name, [] { return nullptr; });
  if (!counter) counter = std::make_shared<DailyTime>();
  *counter = fresh;
  PlayerDailySystem::Save();
  return *counter;
}

}  // namespace

using enum 第一次访问时默认时间;

DailyTime::DailyTime(第一次访问时默认时间 defaultFirstTime, ResetTimeMode resetTimeMode, int maxAwardCount,
                     int resetCountNeedHour)
    : resetTimeMode(resetTimeMode),
      resetCountNeedHour(resetCountNeedHour),
      dailyAwardMaxCount(maxAwardCount),
      resetDay(ToDay()) {
  // date() drops the time of day: at 15:00 the two dated choices give 23:00 today and 0:00
  // tomorrow.
  Date first = NetworkTime::GetDateTime();
  if (defaultFirstTime == 当前时间)
    currentGetAwardCount = maxAwardCount;
  else
    first = first.date().plusTicks((defaultFirstTime == 今日23点 ? 23 : 24) * Date::hour);
  _saveTime = first.toUnix();
}

bool DailyTime::ResetIfDue() {
  // On its day, wherever the player is now. The coming midnight, to which it may look, would cost a whole day more.
  const int64_t filled = std::clamp(GetDateTime().ticks, resetDay * Date::day, (resetDay + 1) * Date::day - 1);
  // Only the date counts, not the hour. With 24 hours, a moment on day 10 lands on day 11, so
  // nothing happens while today is 10, and the reset comes on day 11 or whenever it is first asked
  // after that.
  if (Happened(Date{filled}).plusSeconds(resetCountNeedHour * 3600.0).date() > NetworkTime::ToDay()) return false;
  resetDay = ToDay();
  _saveTime = NetworkTime::GetDateTime().toUnix();
  currentGetAwardCount = 0;
  PlayerDailySystem::Save();
  return true;
}

// Moves the maximum itself, so the change outlasts resets, which clear only the used count.
void DailyTime::AddCount(int value) {
  dailyAwardMaxCount += value;
  PlayerDailySystem::Save();
}

double DailyTime::TimeRight() const { return GetDateTime() - NetworkTime::GetDateTime(); }

DailyTime& PlayerDailySystem::GetDataTime(std::string_view name, 第一次访问时默认时间 defaultFirstTime,
                                          ResetTimeMode resetTimeMode, int maxAwardCount, int timeOverResetCount) {
  // A known counter ignores the other arguments, mode and hours included. A null entry counts as
  // missing and is filled by Replace.
  if (auto* known = counters->data.dailyTime.Find(name); known && *known) return **known;
  return Replace(name, {defaultFirstTime, resetTimeMode, maxAwardCount, timeOverResetCount});
}

DailyTime& PlayerDailySystem::GetEveryDayTime(std::string_view name, int maxCount) {
  return GetDataTime(name, 今日零点, ResetTimeMode::everyday, maxCount, 24);
}
DailyTime& PlayerDailySystem::GetEveryDay23HTime(std::string_view name, int maxCount) {
  return GetDataTime(name, 今日23点, ResetTimeMode::everyday, maxCount, 24);
}
DailyTime& PlayerDailySystem::FlushEveryDayTime(std::string_view name, int maxCount) {
  return Replace(name, {今日零点, ResetTimeMode::everyday, maxCount, 24});
}
DailyTime& PlayerDailySystem::FlushEveryDay23HTime(std::string_view name, int maxCount) {
  return Replace(name, {今日23点, ResetTimeMode::everyday, maxCount, 24});
}

// Asking can change a trigger counter: if it is due, it is refilled and saved here.
bool PlayerDailySystem::CanGetAward(DailyTime& counter) {
  if (counter.resetTimeMode == ResetTimeMode::trigger && counter.ResetIfDue()) return true;
  return counter.currentGetAwardCount < counter.dailyAwardMaxCount;
}

// Does not look at the maximum; that is what CanGetAward is called for beforehand.
void PlayerDailySystem::GetAward(DailyTime& counter, int count) {
  counter.currentGetAwardCount += count;
  Save();
}

void PlayerDailySystem::NewDay() {
  // Refilling comes before OnNewDay, so listeners read the new counts. The saves of several resets
  // share one key and merge into one waiting write.
  for (const auto& counter : counters->data.dailyTime.ValueList())
    if (counter && counter->resetTimeMode == ResetTimeMode::everyday) counter->ResetIfDue();
  OnNewDay();
}

// The data is a member of the owner passed here, so changes made before the write's turn are still
// included.
void PlayerDailySystem::Save() { PlayerData::ES3SaveAsync(&*counters, key, counters->data); }

int PlayerDailySystem::GetDayOfWeek() { return NetworkTime::GetDayOfWeek(); }
bool PlayerDailySystem::IsWeekend() { return NetworkTime::IsWeekend(); }

// The remainder lets Sunday be given as 0 or as 7.
const char* PlayerDailySystem::WeekString(int dayOfWeek) {
  static const char* const daysCN[] = {"星期日", "星期一", "星期二", "星期三", "星期四", "星期五", "星期六"};
  return daysCN[static_cast<size_t>(dayOfWeek) % 7];
}
