#include "ui/kit/clock_text.h"

#include "core/calendar.h"
#include "engine/text/text.h"

std::string ClockText(double seconds) {
  const int whole = std::max(toInt(seconds), 0);
  return format("{0:00}:{1:00}:{2:00}", whole / 3600, whole % 3600 / 60, whole % 60);
}

void ShowTimeToMidnight(Text& text) { text.text = ClockText(SecondsToMidnight()); }
