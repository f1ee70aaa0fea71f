// Numbers of versions.
#pragma once

#include <optional>
#include <string_view>

namespace ApplicationTools {

// 1, 0 or -1: "1.10" is above "1.9", "1.0" below "1.0.0". None for a part that is no whole number.
std::optional<int> VersionCompare(std::string_view versionCode1, std::string_view versionCode2);

}  // namespace ApplicationTools
