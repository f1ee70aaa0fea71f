/*
 * Experience buys levels within a realm; only AddStageNum leads on to the next one. Both ways set
 * level and realm before Calculation raises the event, so listeners find the final state. Realms
 * count from 1, the rows of StageConfig from 0.
 */
#include "disciples/stage.h"

#include "data/tables/data_manager.h"
#include "disciples/character_data.h"

namespace {

const StageConfig& Row(境界 stageNum) { return DataManager::StageConfigData.At(static_cast<int>(stageNum) - 1); }

// The first two realms count their levels, the later ones name them.
bool CountsLevels(境界 stageNum) { return stageNum <= 境界::筑基期; }

}  // namespace

const std::string& Stage::GetStageStr(境界 stageNum) { return Row(stageNum).ID; }

int Stage::GetMaxLevel(境界 stageNum) {
  return CountsLevels(stageNum) ? 10 : static_cast<int>(Row(stageNum).LevelName.size());
}

std::string Stage::GetLevelStr(境界 stageNum, int level) {
  try {
    const auto& names = Row(stageNum).LevelName;
    if (CountsLevels(stageNum)) return toText(level) + names.at(0);
    // Level 0 turns into a huge index here, so at() throws and the bare number is returned.
    return names.at(static_cast<size_t>(level - 1));
  } catch (const std::out_of_range&) {
    logError("{0} {1}", stageNum, level);
    return toText(level);
  }
}

int Stage::AllLevel(int level, 境界 stageNum) {
  // Adds the levels of all lower realms: level 3 of the third realm is 3 + 10 + 10 = 23.
  for (int below = 1; below < static_cast<int>(stageNum); ++below) level += GetMaxLevel(static_cast<境界>(below));
  return level;
}

int64_t Stage::GetLevelMaxExp(int level) const {
  const auto& needs = Row(stageNum).LevelNeedExp;
  return needs.at(static_cast<size_t>(std::clamp(level, 1, static_cast<int>(needs.size())) - 1));
}

bool Stage::AddExp(int64_t addValue, bool triggerArchive, CharacterData* characterData) {
  if (addValue < 1 || (characterData && !characterData->CanCultivate())) return false;
  exp += addValue;
  int newLevel = level;
  // Each level is paid for out of exp and the rest carries over: 350 at level 1, with needs of 100
  // and 200, ends at level 3 with 50 left. At the last level nothing is paid, and exp piles up.
  for (const int last = currentStageMaxLevel(); newLevel < last && exp >= GetLevelMaxExp(newLevel); ++newLevel)
    exp -= GetLevelMaxExp(newLevel);
  if (newLevel == level) return false;

  AddLevel(newLevel - level);
  // Comes after AddLevel, so that a maximum raised by its listeners is filled as well.
  if (characterData) characterData->Health = characterData->MaxHealth();
  if (triggerArchive) mOnUpgrade(stageNum, level);
  return true;
}

void Stage::AddStageNum(bool triggerArchive) {
  exp = 0;
  stageNum = static_cast<境界>(static_cast<int>(stageNum) + 1);
  level = 1;
  Calculation();
  if (triggerArchive) mOnBreakthrough(stageNum);
}

void Stage::KeepInBounds() {
  // The realm goes first, because the highest level depends on it.
  stageNum = std::clamp(stageNum, 境界::炼气期, 境界::大罗金仙);
  level = std::clamp(level, 1, currentStageMaxLevel());
}

void Stage::AddLevel(int addLevel) {
  level += addLevel;
  Calculation();
}
