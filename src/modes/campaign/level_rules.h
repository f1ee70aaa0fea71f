// What a level's row means: its waves, its plots, what it pays, and what stands between it and the player. The fight and the
// level's window both ask here, so they agree.
#pragma once

#include <array>
#include <span>

#include "data/items/item_list.h"
#include "modes/campaign/world_system.h"

struct ItemAward_Star;

// One wave. All enemies of a level have the row's realm and level.
struct EnemyList {
  std::span<const std::string> enemyList;
  std::span<const float> enemyIncrease;
};

namespace LevelRules {

constexpr int waveCount = 3, victoryExp = 200;
constexpr std::string_view starItem = "补天石";

std::array<EnemyList, waveCount> Waves(const WorldLevelConfig& row);
// As strong as it fights; none for a name that is no beast.
std::shared_ptr<CharacterData> CreateEnemy(const WorldLevelConfig& row, std::string_view name,
                                           std::span<const float> increase);
std::string Recommended(const WorldLevelConfig& row);  // realm and level in words

// The lines of one moment, if there are any. `wave` counts in fights only.
std::optional<Plot> BuildPlot(LevelPlace place, 剧情类型 type, int wave = -1);
// The name of the story point right after this level, while it has still to be visited.
std::optional<std::string> DueSpecialPlot(LevelPlace place);

// Why this level cannot be paid for now, at the chosen difficulty; none when it can.
std::optional<std::string> Shortage(const WorldLevelConfig& row);

ItemList SureAwards(const WorldLevelConfig& row);
ItemList RandomAwards(const WorldLevelConfig& row);    // one of them at most
int StarAward(const WorldLevelConfig& row, int star);  // for reaching it the first time

// All that a victory over the chosen level costs and brings, in one step; answers what was granted. A sweep has no
// `deadCount` and leaves the stars alone.
std::vector<ItemAward_Star> Settle(const Team& team, std::optional<int> deadCount);

}  // namespace LevelRules
