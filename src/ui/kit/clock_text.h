// Times in words and figures, the same in every window.
#pragma once

#include <string>

#include "core/game.h"

struct TimeLeft;

std::string ClockText(double seconds);       // 07:05:09
std::string MinutesText(int seconds);        // 05:09
std::string WaitText(const TimeLeft& time);  // 5分9秒, rounded up: never 0秒 while it still runs
void ShowTimeToMidnight(Text& text);         // of the game's clock; cheap enough for every frame
