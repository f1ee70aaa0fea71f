/*
 * Formats durations for display, from plain seconds, a running TimeLeft or the time left until
 * midnight.
 */
#include "ui/kit/clock_text.h"

#include "core/text_utils.h"
#include "core/time/calendar.h"
#include "core/time/time_left.h"
#include "engine/text/text.h"

std::string ClockText(double seconds) {
  const int whole = std::max(toInt(seconds), 0);
  // 25509 gives 07:05:09. Negative times show as 00:00:00, and hours do not wrap at a day: 90000
  // gives 25:00:00.
  return format("{0:00}:{1:00}:{2:00}", whole / 3600, whole % 3600 / 60, whole % 60);
}

// Minutes run on past the hour: 3900 gives 65:00.
std::string MinutesText(int seconds) { return format("{0:D2}:{1:D2}", seconds / 60, seconds % 60); }

std::string WaitText(const TimeLeft& time) { return TextUtils::ToStringFormatSeconds(time.WholeSeconds()); }

void ShowTimeToMidnight(Text& text) { text.text = ClockText(SecondsToMidnight()); }
