// For tools that live through many days: from this call on, Date::now() counts from the given moment.
#pragma once

#include "engine/base/date.h"

namespace engine {

void setDeviceClock(Date now);

}  // namespace engine
