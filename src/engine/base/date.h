// Date and time as the game counts them: ticks of 100 ns since the year 1, with a note of whose time it is.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct Date {
  enum class Kind : uint8_t { Unspecified, Universal, Local };

  int64_t ticks = 0;
  Kind kind = Kind::Unspecified;

  static constexpr int64_t second = 10'000'000, minute = 60 * second, hour = 60 * minute, day = 24 * hour;
  static constexpr int64_t largest = 3'155'378'975'999'999'999;  // the last tick of the year 9999

  static Date of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, Kind = Kind::Unspecified);
  static Date now();  // local
  static Date universalNow();
  static Date fromUnix(int64_t seconds);  // local
  int64_t toUnix() const;                 // unspecified counts as local

  int year() const;
  int month() const;       // 1 to 12
  int dayOfMonth() const;  // 1 to 31
  int hourOfDay() const { return static_cast<int>(ticks / hour % 24); }
  int minuteOfHour() const { return static_cast<int>(ticks / minute % 60); }
  int secondOfMinute() const { return static_cast<int>(ticks / second % 60); }
  int weekday() const { return static_cast<int>((ticks / day + 1) % 7); }  // Sunday is 0
  int dayOfYear() const;                                                   // 1 to 366
  int weekOfYear() const;  // weeks begin on Sunday, week 1 holds 1 January

  Date date() const { return {ticks - ticks % day, kind}; }  // midnight
  double seconds() const { return static_cast<double>(ticks) / second; }
  Date plusTicks(int64_t more) const;  // stays within the years 1 to 9999
  Date plusSeconds(double seconds) const;
  Date plusDays(double days) const { return plusSeconds(days * 86400); }
  Date plusMonths(int months) const;  // the last day of a shorter month

  Date toLocal() const;      // unspecified counts as universal
  Date toUniversal() const;  // unspecified counts as local

  // yyyy yy MM M dd d HH H hh h mm m ss s, dddd (Chinese weekday) and anything in between as it stands.
  std::string text(std::string_view format = "yyyy/M/d H:mm:ss") const;
  // Takes "2025/3/1 8:30:15", "2025-01-01 00:00:00" and a date alone.
  static std::optional<Date> parse(std::string_view text);
  // The Date header of an answer: "Tue, 04 Mar 2025 10:00:00 GMT", as local time.
  static std::optional<Date> parseHttp(std::string_view text);

  // Order and differences look at the ticks alone.
  friend bool operator==(Date a, Date b) { return a.ticks == b.ticks; }
  friend auto operator<=>(Date a, Date b) { return a.ticks <=> b.ticks; }
  // The time between two dates, in seconds.
  friend double operator-(Date a, Date b) { return static_cast<double>(a.ticks - b.ticks) / second; }
};

}  // namespace engine
