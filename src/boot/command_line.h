// What the program was asked for when it was started.
#pragma once

#include <optional>
#include <span>
#include <string>

#include "engine/base/math.h"

struct CommandLine {
  static const char* const usage;

  std::string scene = "Start";
  std::string data, picture;  // empty: not given
  std::optional<engine::IntVec2> window;
  double seconds = 0;  // 0: until the player leaves
  bool help = false;

  // The arguments after the program's name. Answers what is wrong with them, or an empty text.
  std::string Read(std::span<const char* const> arguments);
};
