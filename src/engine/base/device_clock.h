// For tests and tools, which live through the same days in each run: a device whose clocks are moved by hand.
#pragma once

#include <optional>

#include "engine/base/date.h"

namespace engine {

void setDeviceClock(Date now);                // from the first call on, Date::now() and Time::real() stand still
void advanceDeviceClock(double seconds);      // nothing before that
std::optional<double> deviceSecondsByHand();  // all that they were advanced by; none while they run by themselves

}  // namespace engine
