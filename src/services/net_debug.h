// Log lines of everything that goes over the network.
#pragma once

#include <string_view>

#include "core/game.h"

struct NetDebug {
  static constexpr std::string_view prefix = "<color=cyan> *** NetDebug *** </color>:";
  static void Log(std::string_view text) { logDebug("{0}{1}", prefix, text); }
  static void LogWarning(std::string_view text) { logWarning("{0}{1}", prefix, text); }
  static void LogError(std::string_view text) { logError("{0}{1}", prefix, text); }
};
