// How far the player has come with each master of the training, what each level fields and pays, and the teams that all
// challenges share. It lasts as long as the game.
#pragma once

#include "battle/fight/team.h"
#include "data/tables/game_config.h"
#include "engine/assets/asset.h"

class DailyTime;
enum class SkillType : int;

struct 每天可挑战Boss {
  std::vector<std::string> bossList;
  RECORD(每天可挑战Boss, bossList)
};

struct 阶段配表 {
  境界 boss境界 = 境界::炼气期;
  int bossLevel = 1;
  int 奖励数量 = 0;  // of each essence
  std::string 奖励功法级别;
  int 奖励声望 = 0, 奖励灵石 = 0, 奖励修为 = 0;
  RECORD(阶段配表, boss境界, bossLevel, 奖励数量, 奖励功法级别, 奖励声望, 奖励灵石, 奖励修为)

  std::string 推荐战力() const;
};

class SkillTrainingSingletonSO : public Asset {
  CLASS(SkillTrainingSingletonSO, Asset)
 public:
  std::vector<每天可挑战Boss> 每日可挑战Boss;  // from Sunday on
  std::vector<::阶段配表> 阶段配表;

  const ::阶段配表& Level(int level) const { return 阶段配表.at(static_cast<size_t>(level - 1)); }
};

namespace SkillTrainingSingletonSOEx {
SkillType boss奖励功法(std::string_view bossName);  // 无类别功法: all kinds. Throws for an unknown one.
std::vector<std::string> Essences(std::string_view bossName, std::string_view grade);  // the items that he pays
}  // namespace SkillTrainingSingletonSOEx

struct SkillTrainingQuestSystemESData {
  BDictionary<std::string, int> questUnitProcess;  // by boss: the highest level that may be fought
  BattleTeamData teamData;
  RECORD(SkillTrainingQuestSystemESData, questUnitProcess, teamData)
};

class SkillTrainingQuestSystem : public Component {
  CLASS(SkillTrainingQuestSystem, Component)
  SINGLETON(SkillTrainingQuestSystem)
 public:
  static constexpr std::string_view key = "SkillTrainingQuestSystem", fileName = "SkillTrainingQuestSystem.es3";
  static constexpr int MaxLevel = 9;  // the last one that opens another
  static constexpr int 初始账号每日挑战次数 = 3;

  const SkillTrainingSingletonSO* so = nullptr;
  SkillTrainingQuestSystemESData esData;

  const std::vector<std::string>& MastersOfToday() const;
  bool TeachesTodayOrTell(std::string_view bossName) const;  // midnight may have passed since he was chosen

  int GetCurrentLevel(std::string_view bossName) { return LevelOf(bossName); }
  void ProgressLevel(std::string_view bossName, int progressLevel);  // that level was won
  void Save();

  // Today's victories. The cards of the shop add to them.
  static DailyTime& Attempts();
  static int AttemptsLeft();
  static bool HasAttemptOrTell();
  static int AttemptsPerDay();
  static void SpendAttempt();

  void onWake() override;

 private:
  int& LevelOf(std::string_view bossName);
};
