// For whatever hands out or ends something by the date.
#pragma once

#include "engine/world/scenes.h"

// On the title screen the clock may still be the device's. A wrong date there would end seasons and cards for good, and a
// day counted in the future would block all before it.
inline bool DateIsKnown() { return Scenes::active() != "Start"; }
