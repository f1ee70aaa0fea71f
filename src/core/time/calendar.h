// For whatever hands out, ends or counts down to something by the date. All of it goes by the game's clock.
#pragma once

#include "core/time/network_time.h"
#include "engine/world/scenes.h"

// On the title screen the clock may still be the device's. A wrong date there would end cards for good and cost a day.
inline bool DateIsKnown() { return Scenes::active() != "Start"; }

// As records stamp a moment.
inline int64_t UnixNow() { return NetworkTime::GetDateTime().toUnix(); }

// When a stored moment was. Whoever compares one with the clock asks this first:
//
//   if (Happened(record.lastTime).date() < NetworkTime::ToDay()) ...  // pay, and store UnixNow()
//
// One that lies ahead was stored under a wrong date. It counts as the moment at which the clock fell back: that day pays
// nothing more, and the next one is a day like any other. The record itself stays as it is, for it may be today's clock
// that is wrong.
Date Happened(Date stored);
inline Date Happened(int64_t unixSeconds) { return Happened(Date::fromUnix(unixSeconds)); }

// True at the first look at each new day. Notes it when the clock falls back.
bool DayHasTurned();

inline double SecondsToMidnight() { return NetworkTime::ToDay().plusDays(1) - NetworkTime::GetDateTime(); }

// "2天 5小时 30分钟"
inline std::string TimeUntil(Date end) {
  const int64_t ticks = end.ticks - NetworkTime::GetDateTime().ticks;
  return format("{0}天 {1}小时 {2}分钟", ticks / Date::day, ticks / Date::hour % 24, ticks / Date::minute % 60);
}
