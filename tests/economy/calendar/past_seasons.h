// Gives the player a past on a leaderboard. The local server's seasons go by the device's clock, so its file is written.
#pragma once

#include "data/saves/count_time_system.h"
#include "engine/files/saves.h"
#include "modes/convention/xian_men_tier.h"
#include "modes/nian/nian_shou_so.h"
#include "services/uos_game_sdk_manager.h"

struct PastScore {
  std::string slug;
  int64_t season = 0;
  double score = 0;
  RECORD(PastScore, slug, season, score)
};

inline void AddScore(const PastScore& score) {
  auto scores = Saves::read("LocalOnline", "scores", std::vector<PastScore>());
  scores.push_back(score);
  Saves::write("LocalOnline", "scores", scores);
}

// The game's own note that he took part. The board must have answered.
inline int64_t NoteSeason(int seasonsAgo, const SeasonBoard& board = 仙门大会榜) {
  const int64_t season = *parseInt(UOSGameSDKManager::GetSlugNameVersion(board.slug)) - seasonsAgo;
  CountTimeSystem::SetValue(format("{0}_{1}", board.name, season), TimeType::永久, {}, toText(season));
  return season;
}

inline void PlaySeason(int seasonsAgo, double score, const SeasonBoard& board = 仙门大会榜) {
  AddScore({board.slug, NoteSeason(seasonsAgo, board), score});
}
