// The one place that reads the name of a tier: "黄金_2" is the second division of 黄金. A name without a division is the tier
// of the best, where the rank counts.
#pragma once

#include <span>

#include "services/online_service.h"
#include "services/season_board.h"

ENUM(仙门大会段位, 黑铁, 青铜, 白银, 黄金, 白金, 钻石, 大师, 宗师, 大宗师)

inline const SeasonBoard 仙门大会榜{"BattleRank", "仙门大会"};

struct XianMenTier {
  using Ladder = std::span<const LeaderboardTier>;  // the highest first

  static constexpr std::string_view lowest = "黑铁_2", best = "大陆百强";

  explicit XianMenTier(std::string_view name, Ladder ladder = {});

  std::string base, division;
  bool divided = false;
  int index = -1;    // on the ladder; -1: not there
  int to = 0;        // where it ends; 0: nowhere, or not known
  std::string next;  // the one above, the highest itself; empty without a ladder

  const Picture* Icon() const;
  float Fill(int score) const;  // of its bar; an open tier is full
  std::string OutOf() const { return to > 0 ? format("/{0}", to) : ""; }
};
