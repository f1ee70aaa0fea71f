// For a list that fills from online answers. What was asked before the last Restart is no longer heard, so a slow answer
// never adds its rows to a newer list.
//
//   const Owner round = list_.Restart();
//   co_await online.ListLeaderboardScores(slug, 0, {round, [this](const ScoreList& page) { ... }}, {round, ...});
//   if (!round.lives()) co_return;
#pragma once

#include <optional>

#include "core/game.h"
#include "engine/world/scenes.h"

class OnlineList {
 public:
  Owner Restart() {
    const Owner round = &round_.emplace();
    // Its window ends with the scene at once, but the list lives on to the end of that frame.
    Scenes::unloaded.add(round, [this](const std::string&) { round_.emplace(); });
    return round;
  }
  Owner Round() const { return &*round_; }  // ends with the next Restart, the scene and the list

 private:
  std::optional<Tracked> round_{std::in_place};
};
