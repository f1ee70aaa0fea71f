#include "core/time/calendar.h"

#include "core/per_game.h"
#include "engine/files/preferences.h"
#include "engine/files/saves.h"

namespace {

constexpr const char *dayKey = "DayTime", *fallKey = "ClockFellBack";

std::optional<Date> Kept(const char* key) { return Date::parse(Preferences::getText(key)); }
void KeepNow(const char* key) { Preferences::setText(key, NetworkTime::GetDateTime().text()); }

void NoticeFall() {
  const auto last = Kept(dayKey);
  if (!last || last->date() <= NetworkTime::ToDay()) return;
  KeepNow(fallKey);
  KeepNow(dayKey);
}

// Where the clock has been, the last one being today's.
struct Zone {
  int ahead = 0;      // of universal time, in seconds
  int64_t since = 0;  // in Unix seconds
  RECORD(Zone, ahead, since)
};
struct Zones {
  std::vector<Zone> all = Saves::read("ClockZones", "zones", std::vector<Zone>());
};
PerGame<Zones> zones;

const std::vector<Zone>& ZonesSoFar() {
  std::vector<Zone>& all = zones->all;
  const int ahead = toInt(NetworkTime::ZoneAhead());
  // He landed there under a wrong date.
  const bool wasAhead = std::erase_if(all, [](const Zone& zone) { return zone.since > UnixNow(); });
  const bool landed = all.empty() || all.back().ahead != ahead;
  if (landed) all.push_back({ahead, all.empty() ? 0 : UnixNow()});
  if (landed || wasAhead) Saves::write("ClockZones", "zones", all);
  return all;
}

// A moment before a flight keeps the day that the clock showed then. A midnight was stored as a date, and stays one.
Date OnTheClockOfThen(Date stored) {
  const std::vector<Zone>& all = ZonesSoFar();
  if (all.size() == 1) return stored;
  for (const Zone& zone : all | std::views::reverse) {
    const Date shown{stored.toUniversal().ticks + zone.ahead * Date::second, stored.kind};
    if (stored.toUnix() >= zone.since || shown - shown.date() < 2) return shown;
  }
  return stored;
}

}  // namespace

Date Happened(Date stored) {
  if (!DateIsKnown()) return stored;
  if (stored.kind == Date::Kind::Local) stored = OnTheClockOfThen(stored);
  if (stored.date() <= NetworkTime::ToDay()) return stored;
  NoticeFall();
  return Kept(fallKey).value_or(stored);
}

int64_t HappenedAt(int64_t unixSeconds) { return Happened(Date{Date::fromUnix(unixSeconds).ticks}).toUnix(); }

bool DayHasTurned() {
  NoticeFall();
  const auto last = Kept(dayKey);
  if (last && last->date() == NetworkTime::ToDay()) return false;
  KeepNow(dayKey);
  Preferences::flush();
  return true;
}
