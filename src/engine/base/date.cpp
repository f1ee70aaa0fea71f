/*
 * Converts between tick counts, calendar fields, Unix seconds and text. Calendar work goes through
 * day numbers: calendar() splits ticks into year, month and day, dayNumber() goes back, and make()
 * is the gate through which separate fields become a Date. Both parsers and Date::of() end there,
 * so they refuse the same dates. Shifts between zones ask the C library for the offset, and sums
 * stay within the years 1 to 9999. While ticksByHand is not 0, it replaces the system clock for
 * universalNow() and thereby for now().
 */
#include "engine/base/date.h"

#include <atomic>
#include <chrono>
#include <ctime>
#include <stdexcept>

#include "engine/base/device_clock.h"
#include "engine/base/text.h"

namespace engine {
namespace {

using namespace std::chrono;

constexpr int64_t unixEpoch = 621'355'968'000'000'000;
// Days from 1 January of the year 1 to 1 January 1970: 719162.
constexpr int64_t epochDay = unixEpoch / Date::day;

std::atomic<int64_t> ticksByHand = 0;  // 0: the clock runs by itself
double secondsByHand = 0;

constexpr std::string_view weekdays[] = {"星期日", "星期一", "星期二", "星期三", "星期四", "星期五", "星期六"};
constexpr std::string_view englishMonths[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                              "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};

// Needs ticks of 0 or more: the division cuts toward zero and would put a negative count on the
// following day.
year_month_day calendar(int64_t ticks) { return sys_days(days(ticks / Date::day - epochDay)); }

int64_t dayNumber(year_month_day date) { return sys_days(date).time_since_epoch().count() + epochDay; }

std::optional<Date> make(int64_t y, int64_t mo, int64_t d, int64_t h, int64_t mi, int64_t s, Date::Kind kind) {
  // The ranges are checked on the wide integers first, because the calendar types hold narrower
  // ones, in which a large value could wrap into a valid date.
  if (y < 1 || y > 9999 || mo < 1 || mo > 12 || d < 1 || d > 31) return std::nullopt;
  if (h < 0 || h > 23 || mi < 0 || mi > 59 || s < 0 || s > 59) return std::nullopt;
  year_month_day date{year(static_cast<int>(y)), month(static_cast<unsigned>(mo)),
                      std::chrono::day(static_cast<unsigned>(d))};
  // Catches what the ranges let through, such as 29 February 2025.
  if (!date.ok()) return std::nullopt;
  return Date{dayNumber(date) * Date::day + h * Date::hour + mi * Date::minute + s * Date::second, kind};
}

int64_t clamp(int64_t ticks) { return std::clamp<int64_t>(ticks, 0, Date::largest); }

// Seconds that local time is ahead at a moment of universal time.
int64_t offsetAt(int64_t unixSeconds) {
  time_t time = unixSeconds;
  tm local{};
  return localtime_r(&time, &local) ? local.tm_gmtoff : 0;
}

// Rounds down below zero too, where plain division would round up: -1 tick gives second -1, not 0.
int64_t floorSeconds(int64_t ticks) { return (ticks >= 0 ? ticks : ticks - Date::second + 1) / Date::second; }

// An hour that comes twice counts as the second one, in standard time; one that is skipped goes on from before the gap.
int64_t offsetOfLocal(int64_t localSeconds) {
  // Takes the offsets about a day before and after, so an error of an hour in the first guess
  // rarely matters. Say the clocks change at 01:00 universal. Going from +2 to +1 hours, 02:30
  // less 1 hour is 01:30, where +1 holds, so `after` wins. Going from +1 to +2, 02:30 less 2 hours
  // is 00:30, where +1 still holds, so `before` gives 01:30 universal, which reads as 03:30.
  int64_t before = offsetAt(localSeconds - 86400 - offsetAt(localSeconds));
  int64_t after = offsetAt(localSeconds + 86400 - offsetAt(localSeconds));
  if (offsetAt(localSeconds - after) == after) return after;
  return before;
}

// Reads numbers and signs one after the other; `ok` goes false at the first that does not fit.
struct Scanner {
  std::string_view text;
  bool ok = true;

  bool skip(char c) {
    if (text.empty() || text[0] != c) return false;
    text.remove_prefix(1);
    return true;
  }
  void expect(char c) { ok = ok && skip(c); }
  int number() {
    int value = 0;
    size_t digits = 0;
    // A fifth digit is enough to refuse the number, and stopping there keeps `value` from
    // overflowing.
    for (; digits < text.size() && digits < 5 && text[digits] >= '0' && text[digits] <= '9'; ++digits)
      value = value * 10 + (text[digits] - '0');
    ok = ok && digits > 0 && digits < 5;
    text.remove_prefix(digits);
    return value;
  }
};

}  // namespace

Date Date::of(int year, int month, int day, int hour, int minute, int second, Kind kind) {
  auto date = make(year, month, day, hour, minute, second, kind);
  if (!date)
    throw std::out_of_range(format("no such date: {0}-{1}-{2} {3}:{4}:{5}", year, month, day, hour, minute, second));
  return *date;
}

Date Date::universalNow() {
  // Loaded once, so that the test and the result agree even if another thread moves the clock in
  // between.
  if (const int64_t ticks = ticksByHand) return {ticks, Kind::Universal};
  auto since = duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100;
  return {clamp(unixEpoch + since), Kind::Universal};
}

void setDeviceClock(Date now) { ticksByHand = now.toUniversal().ticks; }

void advanceDeviceClock(double seconds) {
  if (ticksByHand == 0) return;
  ticksByHand = Date::universalNow().plusSeconds(seconds).ticks;
  secondsByHand += seconds;
}

std::optional<double> deviceSecondsByHand() { return ticksByHand ? std::optional(secondsByHand) : std::nullopt; }

Date Date::now() { return universalNow().toLocal(); }

Date Date::fromUnix(int64_t seconds) {
  // Keeps the product within 64 bits: 4e11 seconds are 4e18 ticks. Both ends lie outside the years
  // 1 to 9999, so the clamp below gives the same result as without this cut.
  constexpr int64_t farthest = 400'000'000'000;
  seconds = std::clamp(seconds, -farthest, farthest);
  return Date{clamp(unixEpoch + seconds * second), Kind::Universal}.toLocal();
}

int64_t Date::toUnix() const { return floorSeconds(toUniversal().ticks - unixEpoch); }

int Date::year() const { return static_cast<int>(calendar(ticks).year()); }
int Date::month() const { return static_cast<int>(static_cast<unsigned>(calendar(ticks).month())); }
int Date::dayOfMonth() const { return static_cast<int>(static_cast<unsigned>(calendar(ticks).day())); }

int Date::dayOfYear() const {
  return static_cast<int>(ticks / day - dayNumber(calendar(ticks).year() / January / 1)) + 1;
}

int Date::weekOfYear() const {
  int sinceNewYear = dayOfYear() - 1;
  // The remainder may be negative, hence the + 7. For Sunday, 5 January 2025: (0 - 4) % 7 is -4,
  // which becomes 3, a Wednesday; (4 + 3) / 7 + 1 puts the day in week 2.
  int newYearsWeekday = ((weekday() - sinceNewYear) % 7 + 7) % 7;
  return (sinceNewYear + newYearsWeekday) / 7 + 1;
}

Date Date::plusTicks(int64_t more) const {
  int64_t sum;
  if (__builtin_add_overflow(ticks, more, &sum)) sum = more < 0 ? 0 : largest;
  return {clamp(sum), kind};
}

Date Date::plusSeconds(double seconds) const {
  // The cut keeps llround within 64 bits, so infinity ends at the first or last date. NaN passes
  // through std::clamp and leaves the date unchanged.
  double more = std::clamp(seconds * static_cast<double>(second), -9e18, 9e18);
  return std::isnan(more) ? *this : plusTicks(std::llround(more));
}

Date Date::plusMonths(int months) const {
  auto date = calendar(ticks);
  // Months counted from the year 0, so 12 is January of the year 1 and 119999 is December 9999. 31
  // January 2025 plus one month is 24301: year 2025, month 2, and the day drops to 28.
  int64_t month = int64_t{static_cast<int>(date.year())} * 12 + static_cast<unsigned>(date.month()) - 1 + months;
  if (month < 12) return {0, kind};
  if (month >= 120000) return {largest, kind};
  auto first = std::chrono::year(static_cast<int>(month / 12)) / static_cast<int>(month % 12 + 1);
  auto moved = first / std::min(date.day(), (first / last).day());
  return {dayNumber(moved) * day + ticks % day, kind};
}

Date Date::toLocal() const {
  if (kind == Kind::Local) return *this;
  return {clamp(ticks + offsetAt(floorSeconds(ticks - unixEpoch)) * second), Kind::Local};
}

Date Date::toUniversal() const {
  if (kind == Kind::Universal) return *this;
  return {clamp(ticks - offsetOfLocal(floorSeconds(ticks - unixEpoch)) * second), Kind::Universal};
}

std::string Date::text(std::string_view pattern) const {
  std::string result;
  auto put = [&](int value, size_t digits) {
    // Pads to the width but never cuts: "M" still gives "12" in December.
    std::string text = std::to_string(value);
    if (text.size() < digits) result.append(digits - text.size(), '0');
    result += text;
  };
  for (size_t i = 0; i < pattern.size();) {
    char c = pattern[i];
    size_t run = 1;
    while (i + run < pattern.size() && pattern[i + run] == c) ++run;
    int hour = hourOfDay();
    switch (c) {
      case 'y':
        put(run <= 2 ? year() % 100 : year(), run);
        break;
      case 'M':
        put(month(), run);
        break;
      case 'd':
        if (run >= 3)
          result += weekdays[weekday()];
        else
          put(dayOfMonth(), run);
        break;
      case 'H':
        put(hour, run);
        break;
      case 'h':
        put(hour % 12 ? hour % 12 : 12, run);
        break;
      case 'm':
        put(minuteOfHour(), run);
        break;
      case 's':
        put(secondOfMinute(), run);
        break;
      case '\\':
        // Only one backslash counts, even in a run of them, and the character after it is copied
        // as it stands. At the end of the pattern it adds nothing.
        run = std::min<size_t>(2, pattern.size() - i);
        result += pattern.substr(i + 1, run - 1);
        break;
      default:
        result.append(run, c);
    }
    i += run;
  }
  return result;
}

std::optional<Date> Date::parse(std::string_view text) {
  Scanner in{trim(text)};
  int year = in.number();
  // Whichever sign follows the year must also follow the month: "2025-3/1" is refused.
  char separator = in.text.starts_with('-') ? '-' : '/';
  in.expect(separator);
  int month = in.number();
  in.expect(separator);
  int day = in.number();
  int hour = 0, minute = 0, second = 0;
  if (in.ok && !in.text.empty()) {
    in.ok = in.skip('T') || in.skip(' ');
    in.text = trim(in.text);
    hour = in.number();
    in.expect(':');
    minute = in.number();
    // Seconds may be left out, but an hour needs its minutes.
    if (in.skip(':')) second = in.number();
  }
  if (!in.ok || !in.text.empty()) return std::nullopt;
  return make(year, month, day, hour, minute, second, Kind::Unspecified);
}

std::optional<Date> Date::parseHttp(std::string_view text) {
  // "Tue, 04 Mar 2025 10:00:00 GMT"; the weekday adds nothing.
  text = trim(text);
  if (size_t comma = text.find(','); comma != text.npos) text = trim(text.substr(comma + 1));
  Scanner in{text};
  int day = in.number();
  in.expect(' ');
  auto month = std::find(std::begin(englishMonths), std::end(englishMonths), in.text.substr(0, 3));
  // Leaving here also ensures that three characters are there to be removed below.
  if (!in.ok || month == std::end(englishMonths)) return std::nullopt;
  in.text.remove_prefix(3);
  in.expect(' ');
  int year = in.number();
  in.expect(' ');
  int hour = in.number();
  in.expect(':');
  int minute = in.number();
  in.expect(':');
  int second = in.number();
  if (!in.ok || in.text != " GMT") return std::nullopt;
  auto date = make(year, month - std::begin(englishMonths) + 1, day, hour, minute, second, Kind::Universal);
  return date ? std::optional(date->toLocal()) : std::nullopt;
}

}  // namespace engine
