// What the player may do so many times a day. All counters are full again on the next calendar day.
//
//   DailyTime& entries = PlayerDailySystem::GetEveryDayTime("SkillTrainingCanvas", 3);
//   if (PlayerDailySystem::CanGetAward(entries)) PlayerDailySystem::GetAward(entries);
#pragma once

#include <string_view>

#include "core/game.h"
#include "engine/base/date.h"

ENUM(ResetTimeMode, everyday, trigger)                    // by NewDay, or when it is next asked
ENUM(第一次访问时默认时间, 当前时间, 今日零点, 今日23点)  // now and with nothing left; the coming midnight; 23:00

class DailyTime {
 public:
  DailyTime() = default;
  DailyTime(第一次访问时默认时间 defaultFirstTime, ResetTimeMode resetTimeMode, int maxAwardCount,
            int resetCountNeedHour);

  ResetTimeMode resetTimeMode = ResetTimeMode::everyday;
  int resetCountNeedHour = 24;
  int dailyAwardMaxCount = 0;
  int currentGetAwardCount = 0;

  int Left() const { return std::max(dailyAwardMaxCount - currentGetAwardCount, 0); }
  void AddCount(int value);  // to the uses of a day; written to disk
  void SubCount(int value) { AddCount(-value); }

  // The moment that countdowns run to, and the seconds until then; negative once it has passed.
  Date GetDateTime() const { return Date::fromUnix(_saveTime); }
  double TimeRight() const;
  int64_t saveTime() const { return _saveTime; }  // the same in Unix seconds
  void SetSaveTime(int64_t seconds) { _saveTime = seconds; }

 private:
  friend class PlayerDailySystem;
  bool ResetIfDue();

  int64_t _saveTime = 0;
  int64_t resetDay = 0;  // when it was last full, in days of the game's clock

 public:
  RECORD(DailyTime, _saveTime, resetTimeMode, dailyAwardMaxCount, currentGetAwardCount, resetCountNeedHour, resetDay)
};

class PlayerDailySystem {
 public:
  // The counter of this name, made when it is new. An existing one keeps its own maximum. Good until the game ends.
  static DailyTime& GetDataTime(std::string_view key, 第一次访问时默认时间 defaultFirstTime,
                                ResetTimeMode resetTimeMode, int maxAwardCount, int timeOverResetCount);
  static DailyTime& GetEveryDayTime(std::string_view key, int maxCount = 1);     // counts down to midnight
  static DailyTime& GetEveryDay23HTime(std::string_view key, int maxCount = 1);  // counts down to 23:00
  // The same, and full at once.
  static DailyTime& FlushEveryDayTime(std::string_view key, int maxCount = 1);
  static DailyTime& FlushEveryDay23HTime(std::string_view key, int maxCount = 1);

  static bool CanGetAward(DailyTime& counter);
  static void GetAward(DailyTime& counter, int count = 1);

  static void NewDay();                  // whoever notices that the date has changed calls this
  static inline Event<void()> OnNewDay;  // all is full again: open pages draw themselves anew
  static void Save();

  static int GetDayOfWeek();  // Sunday is 0
  static bool IsWeekend();
  static const char* WeekString(int dayOfWeek);
};
