// Times as a clock shows them: 07:05:09.
#pragma once

#include <string>

#include "core/game.h"

namespace engine {
class Text;
}

std::string ClockText(double seconds);
void ShowTimeToMidnight(Text& text);  // of the game's clock; cheap enough for every frame
