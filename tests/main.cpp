// Every test begins at the same moment and with the same luck, so that a failure comes again on any machine and day.
#include <cstdlib>
#include <ctime>

#include "engine/base/device_clock.h"
#include "engine/base/log.h"
#include "engine/base/random.h"

namespace {

class SameStart : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    const char* today = std::getenv("TODAY");
    engine::Date now = engine::Date::parse(today ? today : "2026-11-04 10:00").value();  // a Wednesday
    now.kind = engine::Date::Kind::Local;
    engine::setDeviceClock(now);
    engine::sharedRandom().reseed(GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 0);
    engine::hushLog(!std::getenv("LOG"));  // a failure would drown in what the others tell
  }
};

}  // namespace

int main(int argc, char** argv) {
  setenv("TZ", "CST-8", 1);  // the players' zone; in UTC a mix-up of local and universal time would not show
  tzset();
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new SameStart);
  return RUN_ALL_TESTS();
}
