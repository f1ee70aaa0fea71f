// Days as configuration and old records write them.
#pragma once

#include <string>

#include "core/game.h"
#include "engine/base/date.h"

struct SettingDate {
  int year = 0, month = 0, day = 0;
  RECORD(SettingDate, year, month, day)

  SettingDate() = default;
  explicit SettingDate(Date date) : year(date.year()), month(date.month()), day(date.dayOfMonth()) {}

  // That day at 00:00. One left at 0 has always just passed.
  Date DateTimeValue() const;  // throws for a day that no calendar has
  std::string ToString() const { return format("{0}-{1}-{2}", year, month, day); }
};

// A cycle of seven days of login.
ENUM(DayAwardType, islock, noGet, doubleGet, awardEnd)

struct Days {
  static constexpr int maxDay = 7;
  std::array<DayAwardType, maxDay> values{};
  int loginIndex = -1;  // the current day
  RECORD(Days, values, loginIndex)
};
