/*
 * All zeros give one second ago, a moment already past; otherwise the date as set.
 */
#include "data/setting_date.h"

#include "core/network_time.h"

Date SettingDate::DateTimeValue() const {
  if (!year && !month && !day) return NetworkTime::GetDateTime().plusSeconds(-1);
  return Date::of(year, month, day);
}
