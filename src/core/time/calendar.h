// For whatever hands out, ends or counts down to something by the date. All of it goes by the game's clock.
#pragma once

#include "core/time/network_time.h"
#include "engine/world/scenes.h"

// On the title screen the clock may still be the device's. A wrong date there would end seasons and cards for good, and a
// day counted in the future would block all before it.
inline bool DateIsKnown() { return Scenes::active() != "Start"; }

// As records stamp a moment.
inline int UnixNow() { return static_cast<int>(NetworkTime::GetDateTime().toUnix()); }

inline double SecondsToMidnight() { return NetworkTime::ToDay().plusDays(1) - NetworkTime::GetDateTime(); }

// "2天 5小时 30分钟"
inline std::string TimeUntil(Date end) {
  const int64_t ticks = end.ticks - NetworkTime::GetDateTime().ticks;
  return format("{0}天 {1}小时 {2}分钟", ticks / Date::day, ticks / Date::hour % 24, ticks / Date::minute % 60);
}
