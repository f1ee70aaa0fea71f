/*
 * Keeps named counters of daily uses in one saved record. The getters look a counter up and fill
 * it on first use with its maximum and the moment its countdown ends; GetAward adds uses, and
 * NewDay takes them back to 0 once the date has moved on. A resetDay of 0 marks a counter that was
 * never filled. Callers hold references to the counters, so these are changed in place and not
 * replaced.
 */
#include "data/player_daily_system.h"

#include "core/b_dictionary.h"
#include "core/network_time.h"
#include "core/per_game.h"
#include "data/player_data.h"

namespace {

constexpr std::string_view key = "PlayerDailySystem";

// Shared, so that counters stay where they are while others come.
struct PlayerDailyESData {
  BDictionary<std::string, std::shared_ptr<DailyTime>> dailyTime;
  RECORD(PlayerDailyESData, dailyTime)
};
struct Counters {
  PlayerDailyESData data = PlayerData::ES3Load(key, PlayerDailyESData{});
};
PerGame<Counters> counters;

int64_t ToDay() { return NetworkTime::ToDay().ticks / Date::day; }

DailyTime& Counter(std::string_view name) {
  auto& counter = counters->data.dailyTime.Get(name, [] { return nullptr; });
  if (!counter) counter = std::make_shared<DailyTime>();
  return *counter;
}

DailyTime& Fill(std::string_view name, int maxCount, int hour) {
  DailyTime& counter = Counter(name);
  // The hours count from the start of today: 24 gives the coming midnight, 23 gives 82800 seconds,
  // which is 23:00. Filled at 23:30, a 23:00 counter therefore already has -1800 seconds left.
  counter = {maxCount, 0, NetworkTime::ToDay().plusSeconds(hour * 3600).toUnix(), ToDay()};
  PlayerDailySystem::Save();
  return counter;
}

DailyTime& Find(std::string_view name, int maxCount, int hour) {
  DailyTime& counter = Counter(name);
  return counter.resetDay ? counter : Fill(name, maxCount, hour);
}

}  // namespace

void DailyTime::AddCount(int value) {
  dailyAwardMaxCount += value;
  PlayerDailySystem::Save();
}

double DailyTime::TimeRight() const { return GetDateTime() - NetworkTime::GetDateTime(); }

DailyTime& PlayerDailySystem::GetEveryDayTime(std::string_view name, int maxCount) { return Find(name, maxCount, 24); }
DailyTime& PlayerDailySystem::GetEveryDay23HTime(std::string_view name, int maxCount) {
  return Find(name, maxCount, 23);
}
DailyTime& PlayerDailySystem::FlushEveryDayTime(std::string_view name, int maxCount) {
  return Fill(name, maxCount, 24);
}
DailyTime& PlayerDailySystem::FlushEveryDay23HTime(std::string_view name, int maxCount) {
  return Fill(name, maxCount, 23);
}

// The maximum is not tested here; callers ask CanGetAward first.
void PlayerDailySystem::GetAward(DailyTime& counter, int count) {
  counter.currentGetAwardCount += count;
  Save();
}

void PlayerDailySystem::NewDay() {
  for (const auto& [name, counter] : counters->data.dailyTime) {
    // Calendar days are compared, not spans of 24 hours: a counter filled at 23:50 is due ten
    // minutes later. A clock that was set back resets nothing.
    if (!counter || ToDay() <= counter->resetDay) continue;
    counter->resetDay = ToDay();
    counter->saveTime = NetworkTime::GetDateTime().toUnix();
    counter->currentGetAwardCount = 0;
    Save();
  }
}

void PlayerDailySystem::Save() { PlayerData::ES3SaveAsync(key, counters->data); }

int PlayerDailySystem::GetDayOfWeek() { return NetworkTime::GetDayOfWeek(); }
bool PlayerDailySystem::IsWeekend() { return NetworkTime::IsWeekend(); }

const char* PlayerDailySystem::WeekString(int dayOfWeek) {
  static const char* const names[] = {"星期日", "星期一", "星期二", "星期三", "星期四", "星期五", "星期六"};
  // The remainder makes 7 a Sunday as well, like 0.
  return names[static_cast<size_t>(dayOfWeek) % 7];
}
