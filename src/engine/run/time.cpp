#include "engine/run/time.h"

#include <ctime>

#include "engine/base/device_clock.h"

namespace engine {
namespace {

// Counts on while the device sleeps, where the system has such a clock.
int64_t nanoseconds() {
#ifdef CLOCK_BOOTTIME
  constexpr clockid_t clock = CLOCK_BOOTTIME;
#else
  constexpr clockid_t clock = CLOCK_MONOTONIC;
#endif
  timespec now;
  clock_gettime(clock, &now);
  return now.tv_sec * 1'000'000'000ll + now.tv_nsec;
}
const int64_t began = nanoseconds();

}  // namespace

Time::Clocks Time::now;

double Time::real() {
  return deviceSecondsByHand().value_or(static_cast<double>(nanoseconds() - began) * 1e-9) + now.skipped;
}

Stopwatch::Stopwatch() : start_(nanoseconds()) {}
double Stopwatch::milliseconds() const { return static_cast<double>(nanoseconds() - start_) * 1e-6; }

}  // namespace engine
