// How a movement spreads over its time.
#pragma once

#include <cstdint>

#include "engine/reflect/enumeration.h"

namespace engine {

ENUM_OF(uint8_t, Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
        InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc,
        InOutCirc, InBack, OutBack, InOutBack, OutBounce)

// 0 to 1 becomes 0 to 1; the Back ones leave that range on their way.
float eased(Ease ease, float t);

}  // namespace engine
