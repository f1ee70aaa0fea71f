// What the player may do so many times a day. All counters are full again on the next calendar day.
//
//   DailyTime& entries = PlayerDailySystem::GetEveryDayTime("SkillTrainingCanvas", 3);
//   if (PlayerDailySystem::CanGetAward(entries)) PlayerDailySystem::GetAward(entries);
#pragma once

#include <string_view>

#include "core/game.h"
#include "engine/base/date.h"

class DailyTime {
 public:
  int dailyAwardMaxCount = 0;
  int currentGetAwardCount = 0;

  void AddCount(int value);  // to the uses of a day; written to disk
  void SubCount(int value) { AddCount(-value); }

  // The moment that countdowns run to, and the seconds until then; negative once it has passed.
  Date GetDateTime() const { return Date::fromUnix(saveTime); }
  double TimeRight() const;

  int64_t saveTime = 0;  // Unix seconds
  int64_t resetDay = 0;  // when it was last full, in days of the game's clock
  RECORD(DailyTime, dailyAwardMaxCount, currentGetAwardCount, saveTime, resetDay)
};

class PlayerDailySystem {
 public:
  // The counter of this name, made when it is new. An existing one keeps its own maximum. Good until the game ends.
  static DailyTime& GetEveryDayTime(std::string_view key, int maxCount = 1);     // counts down to midnight
  static DailyTime& GetEveryDay23HTime(std::string_view key, int maxCount = 1);  // counts down to 23:00
  // The same, and full at once.
  static DailyTime& FlushEveryDayTime(std::string_view key, int maxCount = 1);
  static DailyTime& FlushEveryDay23HTime(std::string_view key, int maxCount = 1);

  static bool CanGetAward(const DailyTime& counter) {
    return counter.currentGetAwardCount < counter.dailyAwardMaxCount;
  }
  static void GetAward(DailyTime& counter, int count = 1);

  static void NewDay();  // whoever notices that the date has changed calls this
  static void Save();

  static int GetDayOfWeek();  // Sunday is 0
  static bool IsWeekend();
  static const char* WeekString(int dayOfWeek);
};
