// Numbers that were typed or stored as text.
#pragma once

#include <optional>
#include <string_view>
#include <utility>

#include "engine/base/text.h"

// None for what is no whole number, or too large for an int.
inline std::optional<int> ParseInt32(std::string_view text) {
  const auto number = engine::parseInt(text);
  if (!number || !std::in_range<int>(*number)) return std::nullopt;
  return static_cast<int>(*number);
}
