#include "core/time/calendar.h"

#include "engine/files/preferences.h"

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

}  // namespace

Date Happened(Date stored) {
  if (stored.date() <= NetworkTime::ToDay() || !DateIsKnown()) return stored;
  NoticeFall();
  return Kept(fallKey).value_or(stored);
}

bool DayHasTurned() {
  NoticeFall();
  const auto last = Kept(dayKey);
  if (last && last->date() == NetworkTime::ToDay()) return false;
  KeepNow(dayKey);
  Preferences::flush();
  return true;
}
