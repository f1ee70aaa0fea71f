// Line-ups that no player made: those that fill up the list of opponents, and the rivals of the local leaderboards. The same
// seed gives the same sect.
#pragma once

#include <functional>

#include "modes/convention/xian_men_net_data.h"

namespace Rivals {

using RandomStage = std::function<std::pair<境界, int>()>;  // realm and level of the next disciple

境界 RealmAt(int score);
int HighestLevel(境界 realm);

// Five disciples; the first one lends name and looks. Without a tier.
XianMenNetPlayerData Generate(Random& random, const RandomStage& randomStage, int score);
// A sect with a master, whose disciples stay the same and grow with its score. However low that is, they are near `leastRealm`.
XianMenNetPlayerData Sect(const std::string& name, uint64_t seed, int score, double leastRealm = 1);

}  // namespace Rivals
