/*
 * Checks Date's calendar arithmetic, its texts in both directions, dates from HTTP headers and the
 * way to and from Unix seconds. Tests that depend on local time first create a Zone, which changes
 * TZ for the whole process and puts it back when the test ends.
 */
#include "engine/base/date.h"

#include <cstdlib>
#include <ctime>

using namespace engine;

namespace {

struct Zone {
  // Filled before the constructor's body runs, so it holds the old value when set overwrites it.
  // An empty text is put back by unsetting TZ.
  std::string before = std::getenv("TZ") ? std::getenv("TZ") : "";
  explicit Zone(const char* name) { set(name); }
  ~Zone() { before.empty() ? (unsetenv("TZ"), tzset()) : set(before.c_str()); }
  static void set(const char* name) {
    setenv("TZ", name, 1);
    tzset();
  }
};
// Rules written out, so that no time zone files are needed.
constexpr const char* shanghai = "CST-8";
// The sign counts westward, so CET-1 is one hour ahead of UTC. Summer time runs from the last
// Sunday in March, at the default of 2:00, to the last Sunday in October at 3:00.
constexpr const char* berlin = "CET-1CEST,M3.5.0,M10.5.0/3";

TEST(Date, KnowsTheCalendar) {
  Date date = Date::of(2024, 12, 31, 23, 5, 9);
  EXPECT_EQ(date.year() * 10000 + date.month() * 100 + date.dayOfMonth(), 20241231);
  EXPECT_EQ(date.weekday(), 2);
  EXPECT_EQ(date.dayOfYear(), 366);
  // Weeks begin on Sunday and the first may be short: 2024 opens on a Monday, so week 1 has 6
  // days, and the other 360 reach into week 53.
  EXPECT_EQ(date.weekOfYear(), 53);
  EXPECT_EQ(Date::of(2025, 1, 1).weekOfYear(), 1);
  EXPECT_EQ(Date::of(2025, 1, 5).weekOfYear(), 2);  // a Sunday
  // A day the target month lacks becomes that month's last: 31 January goes to 29 February in a
  // leap year.
  EXPECT_EQ(Date::of(2024, 1, 31).plusMonths(1), Date::of(2024, 2, 29));
  EXPECT_EQ(Date::of(2024, 1, 31).plusMonths(-13), Date::of(2022, 12, 31));
  EXPECT_EQ(Date::of(2024, 2, 28).plusDays(2), Date::of(2024, 3, 1));
  // Results beyond either end of the range stop at that end and do not wrap.
  EXPECT_EQ(Date{}.plusDays(-1), Date{});
  EXPECT_EQ(Date{}.plusSeconds(1e30).ticks, Date::largest);
  EXPECT_EQ(date - date.date(), 23 * 3600 + 5 * 60 + 9);
  EXPECT_THROW(Date::of(2025, 2, 29), std::out_of_range);
}

TEST(Date, WritesAndReadsTexts) {
  Date date = Date::of(2025, 3, 1, 8, 5, 9);
  EXPECT_EQ(date.text(), "2025/3/1 8:05:09");
  EXPECT_EQ(date.text("yyyy年M月d日 dddd"), "2025年3月1日 星期六");
  EXPECT_EQ(date.text("yyyy-MM-dd HH:mm"), "2025-03-01 08:05");
  EXPECT_EQ(Date{}.text(), "0001/1/1 0:00:00");

  struct {
    const char* text;
    std::optional<Date> expected;
  } cases[] = {
      {"2025/3/1 8:05:09", date},
      {" 2025-03-01 08:05:09 ", date},
      {"2025-03-01T08:05:09", date},
      {"2025-03-01", Date::of(2025, 3, 1)},
      {"2025/3/1 8:05", Date::of(2025, 3, 1, 8, 5)},
      {"0001/1/1 0:00:00", Date{}},
      {"", {}},
      {"2025-03/01", {}},
      {"2025-02-29", {}},
      {"2025-03-01 24:00:00", {}},
      {"2025-03-01 08:05:09x", {}},
      {"99999-03-01", {}},
      {"-2025-03-01", {}},
  };
  for (auto& c : cases) EXPECT_EQ(Date::parse(c.text), c.expected) << c.text;
}

TEST(Date, ReadsTheDateOfAnAnswerAsLocalTime) {
  Zone zone(shanghai);
  auto date = Date::parseHttp("Tue, 04 Mar 2025 20:49:56 GMT");
  ASSERT_TRUE(date);
  // 20:49:56 plus eight hours is 28:49:56, so the date moves on by a day as well.
  EXPECT_EQ(date->text(), "2025/3/5 4:49:56");
  EXPECT_EQ(date->kind, Date::Kind::Local);
  for (const char* wrong : {"", "Tue, 04 Mar", "Tue, 04 Foo 2025 20:49:56 GMT", "Tue, 31 Feb 2025 20:49:56 GMT"})
    EXPECT_FALSE(Date::parseHttp(wrong)) << wrong;
}

TEST(Date, StaysRightAcrossDaylightSaving) {
  Zone zone(berlin);
  struct {
    int64_t seconds;
    const char* local;
  } cases[] = {
      {1743296399, "2025/3/30 1:59:59"},   // the last second of winter
      {1743296400, "2025/3/30 3:00:00"},   // and the next one
      {1761440399, "2025/10/26 2:59:59"},  // the last second of summer
      {1761440400, "2025/10/26 2:00:00"},  // the hour comes a second time
      {1761444000, "2025/10/26 3:00:00"}, {-1, "1970/1/1 0:59:59"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(Date::fromUnix(c.seconds).text(), c.local);
    // The first of two equal hours reads back as the second.
    int64_t back = c.seconds == 1761440399 ? c.seconds + 3600 : c.seconds;
    EXPECT_EQ(Date::fromUnix(c.seconds).toUnix(), back) << c.local;
  }
  // The skipped hour goes on from winter time.
  EXPECT_EQ(Date::of(2025, 3, 30, 2, 30).toUnix(), 1743296400 + 1800);
  // Berlin is ahead of UTC, so the conversion would fall below the first moment and stops at 0.
  EXPECT_EQ(Date{}.toUniversal().ticks, 0);
}

}  // namespace
