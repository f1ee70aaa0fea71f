// For whatever hands out, ends or counts down to something by the date. All of it goes by the game's clock.
#pragma once

#include "core/time/network_time.h"
#include "engine/world/scenes.h"

// On the title screen the clock may still be the device's. A wrong date there would end cards for good and cost a day.
inline bool DateIsKnown() { return Scenes::active() != "Start"; }

// As records stamp a moment, and a day.
inline int64_t UnixNow() { return NetworkTime::GetDateTime().toUnix(); }
inline std::string DayStamp(Date day) { return day.text("yyyy-MM-dd"); }

// When a stored moment was, on the clock of then. Whoever compares one with the clock asks this first:
//
//   if (Happened(record.lastTime).date() < NetworkTime::ToDay()) ...  // pay, and store UnixNow()
//   if (UnixNow() >= HappenedAt(record.lastTime) + 3600) ...          // for what comes so many seconds later
//
// One that lies ahead was stored under a wrong date. It counts as the moment at which the clock fell back: that day pays
// nothing more, and the next one is a day like any other. The record itself stays as it is, for it may be today's clock
// that is wrong.
Date Happened(Date stored);
inline Date Happened(int64_t unixSeconds) { return Happened(Date::fromUnix(unixSeconds)); }
int64_t HappenedAt(int64_t unixSeconds);

// True at the first look at each new day. Notes it when the clock falls back.
bool DayHasTurned();

inline double SecondsToMidnight() { return NetworkTime::ToDay().plusDays(1) - NetworkTime::GetDateTime(); }

// What is here to stay has an end in its table, too, but more than ten years ahead. No player is told of that one.
constexpr bool IsForGood(int64_t daysLeft) { return daysLeft > 3652; }
inline constexpr const char* staysOpen = "长期开放";

// "剩余时间:2天 5小时 30分钟", or that it stays open
inline std::string TimeUntil(Date end, std::string_view caption = "") {
  const int64_t ticks = end.ticks - NetworkTime::GetDateTime().ticks, days = ticks / Date::day;
  if (IsForGood(days)) return staysOpen;
  return format("{0}{1}天 {2}小时 {3}分钟", caption, days, ticks / Date::hour % 24, ticks / Date::minute % 60);
}
