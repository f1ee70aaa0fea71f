/*
 * Splits both versions at the dots and compares the numbers from the left; when one list runs out
 * first, it is the lower.
 */
#include "toolkit/versions.h"

static std::optional<std::vector<int64_t>> VersionParts(std::string_view version) {
  std::vector<int64_t> parts;
  for (std::string_view part : split(version, '.')) {
    const auto number = parseInt(part);
    if (!number) return std::nullopt;
    parts.push_back(*number);
  }
  return parts;
}

std::optional<int> ApplicationTools::VersionCompare(std::string_view versionCode1, std::string_view versionCode2) {
  const auto first = VersionParts(versionCode1), second = VersionParts(versionCode2);
  if (!first || !second) return std::nullopt;
  // A comparison counts as 1 or 0, so the difference is the sign.
  return (*first > *second) - (*first < *second);
}
