// A leaderboard whose seasons end with a reward. Each season in which an entry of the player's may stand is noted in
// CountTimeSystem ("仙门大会_12121"), with the season as its text and a flag once its reward is settled.
//
//   inline const SeasonBoard 仙门大会榜{"BattleRank", "仙门大会"};
//   const std::string season = co_await 仙门大会榜.TakePart();   // before a score goes there
//   if (season.empty()) co_return;                             // no answer
#pragma once

#include <string>

#include "engine/run/task.h"

inline const std::string unknownSeason = "-1";  // until the leaderboard has answered

struct SeasonBoard {
  std::string slug, name;

  // Both note the season that runs, and answer it; empty when the board does not.
  Task<std::string> Ask() const;
  Task<std::string> TakePart() const;

  std::string Unsettled() const;  // the oldest that is over; empty for none, and while the running one is unknown
  bool IsSettled(const std::string& season) const;
  void Settle(const std::string& season) const;

 private:
  std::string Mark(const std::string& season) const { return name + "_" + season; }
};
