/*
 * Turns three written numbers into a Date.
 */
#include "data/tables/setting_date.h"

#include "core/time/network_time.h"

Date SettingDate::DateTimeValue() const {
  if (!year && !month && !day) return NetworkTime::GetDateTime().plusSeconds(-1);
  const Date date = Date::of(year, month, day);
  // Only a day whose parts come back unchanged from Date::of is accepted.
  if (date.year() != year || date.month() != month || date.dayOfMonth() != day)
    throw std::out_of_range("no such day: " + ToString());
  return date;
}
