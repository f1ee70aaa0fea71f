// Gives the player a past in the convention. The local server's seasons follow the device's clock, so its file is written.
#pragma once

#include "data/saves/count_time_system.h"
#include "engine/files/saves.h"
#include "services/uos_game_sdk_manager.h"

struct PastScore {
  std::string slug;
  int64_t season = 0;
  double score = 0;
  RECORD(PastScore, slug, season, score)
};

// The game's own note that he took part. The board must have answered.
inline int64_t NoteSeason(int seasonsAgo) {
  const int64_t season = *parseInt(UOSGameSDKManager::GetSlugNameVersion("BattleRank")) - seasonsAgo;
  CountTimeSystem::SetValue(format("仙门大会_{0}", season), TimeType::永久, {}, toText(season));
  return season;
}

inline void PlaySeason(int seasonsAgo, double score) {
  auto scores = Saves::read("LocalOnline", "scores", std::vector<PastScore>());
  scores.push_back({"BattleRank", NoteSeason(seasonsAgo), score});
  Saves::write("LocalOnline", "scores", scores);
}
