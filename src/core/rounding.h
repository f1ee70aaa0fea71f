// Rounding as the game's formulas do it.
#pragma once

#include <cmath>

#include "engine/base/math.h"

// To the nearest whole number, halves to the even one: 0.5 is 0, 1.5 and 2.5 are 2.
inline int RoundEven(double value) { return engine::toInt(std::nearbyint(value)); }
