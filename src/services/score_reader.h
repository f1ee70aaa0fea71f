// An entry of a leaderboard was written by another player's device. Nothing of it is used before it has passed here; looks go
// through disciples/looks/foreign_looks.h.
#pragma once

#include "services/online_service.h"

namespace ScoreReader {

inline constexpr size_t longestName = 12;  // characters

// None when it is missing or absurdly long.
const std::string* Property(const ScoreProperties& properties, std::string_view key);
// Sound characters on one line, cut short. Tags stay in it: show it through escapeText.
std::string Name(std::string_view text);
int Rank(const ScoreEntry& entry);
int64_t Score(const ScoreEntry& entry);  // whole, and never below 0

}  // namespace ScoreReader
