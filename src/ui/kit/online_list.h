// For a list that fills from online answers. What was asked before the last Restart is no longer heard, so a slow answer
// never adds its rows to a newer list.
//
//   const Owner round = list_.Restart();
//   co_await online.ListLeaderboardScores(slug, 0, {round, [this](const ScoreList& page) { ... }}, {round, ...});
//   if (!round.lives()) co_return;
#pragma once

#include <optional>

#include "core/game.h"

class OnlineList {
 public:
  Owner Restart() { return &round_.emplace(); }
  Owner Round() const { return &*round_; }  // ends with the next Restart, and with the list

 private:
  std::optional<Tracked> round_{std::in_place};
};
