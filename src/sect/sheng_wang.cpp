/*
 * Turns gains of reputation into levels by the configured table and tells listeners.
 */
#include "sect/sheng_wang.h"

#include <climits>

#include "data/tables/data_manager.h"

int ShengWang::MaxLevel() { return DataManager::ShenWangLevelConfigData.Count(); }

int ShengWang::GetLevelMaxExp(int level) {
  return DataManager::ShenWangLevelConfigData[toText(std::max(std::min(level, MaxLevel()), 1))].Quality;
}

void ShengWang::AddExp(int addValue) {
  if (addValue < 1) return;
  int64_t left = int64_t{exp} + addValue;
  int reached = level;
  // If level 1 needs 100 and level 2 needs 150, 300 from nothing reach level 3 with 50 left. The
  // sum is 64 bits wide so that it cannot overflow.
  for (; reached < MaxLevel() && left >= GetLevelMaxExp(reached); ++reached) left -= GetLevelMaxExp(reached);
  exp = static_cast<int>(std::min<int64_t>(left, INT_MAX));
  if (reached > level) AddLevel(reached - level);
  OnExpChange(exp);
}

void ShengWang::AddLevel(int addLevel) {
  level += addLevel;
  OnLevelUp(level);
}

bool ShengWang::GetShengWangAward(int level) {
  return shengWangAwardBD.Get(level, [level] { return level == 1; });
}
