/*
 * Keeps the player's place in the opening as one number in the JSON save; it is read on first use
 * and then answered from a per-game cache, which each write updates as well.
 */
#include "notices/game_process.h"

#include "core/per_game.h"
#include "data/saves/player_data.h"

// A flag added or removed ahead of the last one shifts the numbers behind it and stops the build
// here.
static_assert(static_cast<int>(GameProcessFlag::新手引导全部结束) == 35, "saves hold these numbers");

namespace {

constexpr const char* flagKey = "主线教程";

struct Cache {
  GameProcessFlag flag = GameProcessFlag::None;
};
PerGame<Cache> cache;

}  // namespace

GameProcessFlag GameProcessData::GetProcessFlag() {
  // None marks a number not read yet, so a negative one from the save becomes 0, 未开始.
  if (cache->flag == GameProcessFlag::None)
    cache->flag = static_cast<GameProcessFlag>(std::max(JsonData().GetIntValue(flagKey), 0));
  return cache->flag;
}

void GameProcessData::SetProcessComplete(GameProcessFlag processFlag) {
  cache->flag = processFlag;
  JsonData().SetStringValue(flagKey, toText(static_cast<int>(processFlag)), Save);  // also over what is no number
}

SaveJsonData& GameProcessData::JsonData() { return PlayerData::LoadJsonPlayerData(PlayerDataType::gameProcess); }

void GameProcessData::Save() { PlayerData::SaveJsonPlayerData(PlayerDataType::gameProcess); }
