// Durations, bonuses and coloured words as the player reads them.
#pragma once

#include <string>
#include <string_view>

#include "core/game.h"

namespace TextUtils {

std::string ToStringFormatSeconds(double seconds);    // 1小时0分5秒: every unit below the first
std::string ToStringFormatSecondsF0(double seconds);  // 1小时: no empty units at the end

std::string ToStringFormat(float number, std::string_view format = {});  // with its sign: +1.50 for "F2"
// 0.25 is +25.000%, or 25.0% in the shorter form; without mul100 the number is a percentage already.
std::string ToStringFormatAsPercentage(float number, bool mul100 = true);
std::string ToStringFormatAsPercentageF1(float number, bool mul100 = true);

// Names typed by players go through escapeText first.
std::string AddColor(std::string_view text, Color color);

}  // namespace TextUtils
