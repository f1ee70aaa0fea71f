/*
 * Keeps how far the player has come with each training master, which masters teach today and how
 * many attempts are left. Masters and stages come from the authored table so, levels from the save
 * read in onWake, and attempts from the shared daily counters. Levels start at 1, and MaxLevel + 1
 * means that all are done.
 */
#include "modes/training/skill_training_quest_system.h"

#include "battle/skill.h"
#include "core/tell_player.h"
#include "data/saves/player_daily_system.h"
#include "data/saves/player_data.h"
#include "disciples/stage.h"

REFLECT(SkillTrainingSingletonSO) { AUTHORED(每日可挑战Boss, 阶段配表); }
REFLECT(SkillTrainingQuestSystem) { AUTHORED(so); }

std::string 阶段配表::推荐战力() const { return toText(boss境界) + Stage::GetLevelStr(boss境界, bossLevel); }

SkillType SkillTrainingSingletonSOEx::boss奖励功法(std::string_view bossName) {
  using enum SkillType;
  static constexpr std::pair<std::string_view, SkillType> taught[] = {{"黑熊王", 拳类功法},   {"虎力大仙", 术类功法},
                                                                      {"万年树妖", 枪类功法}, {"泰坦石像", 剑类功法},
                                                                      {"九尾妖狐", 弓类功法}, {"饕餮", 无类别功法}};
  for (const auto& [boss, type] : taught)
    if (boss == bossName) return type;
  // A name missing from the list is an error in the data, so it throws instead of passing for some
  // kind of skill.
  throw std::invalid_argument(format("{0} teaches nothing", bossName));
}

std::vector<std::string> SkillTrainingSingletonSOEx::Essences(std::string_view bossName, std::string_view grade) {
  using enum SkillType;
  const SkillType taught = boss奖励功法(bossName);
  std::vector<std::string> names;
  // A master of one kind yields one name; 饕餮, who teaches 无类别功法, yields all five.
  for (SkillType type : {剑类功法, 枪类功法, 弓类功法, 拳类功法, 术类功法})
    if (taught == type || taught == 无类别功法) names.push_back(format("{0}{1}精髓", grade, type));
  return names;
}

void SkillTrainingQuestSystem::onWake() {
  esData = PlayerData::ES3Load(key, SkillTrainingQuestSystemESData{}, fileName);
}
void SkillTrainingQuestSystem::Save() { PlayerData::ES3SaveAsync(this, key, esData, fileName); }

const std::vector<std::string>& SkillTrainingQuestSystem::MastersOfToday() const {
  // The day's number is the index itself, so day 1 reads entry 1; at() throws when the table is
  // too short.
  return so->每日可挑战Boss.at(static_cast<size_t>(PlayerDailySystem::GetDayOfWeek())).bossList;
}

bool SkillTrainingQuestSystem::TeachesTodayOrTell(std::string_view bossName) const {
  return std::ranges::count(MastersOfToday(), bossName) > 0 || Refuse("今日已换领主");
}

int& SkillTrainingQuestSystem::LevelOf(std::string_view bossName) {
  // A master met for the first time is entered at level 1. The reference lets ProgressLevel count
  // up inside the record.
  int& level = esData.questUnitProcess.Get(bossName, [] { return 1; });
  return level = std::clamp(level, 1, MaxLevel + 1);  // a damaged record must not shut the training
}

void SkillTrainingQuestSystem::ProgressLevel(std::string_view bossName, int progressLevel) {
  int& current = LevelOf(bossName);
  // Only a win at the current level counts: with 5 current, repeating 3 changes nothing. Past
  // MaxLevel the count stands still.
  if (progressLevel != current || progressLevel > MaxLevel) return;
  ++current;
  Save();
}

DailyTime& SkillTrainingQuestSystem::Attempts() {
  return PlayerDailySystem::GetEveryDayTime("SkillTrainingCanvas", 初始账号每日挑战次数);
}

int SkillTrainingQuestSystem::AttemptsLeft() { return Attempts().Left(); }
bool SkillTrainingQuestSystem::HasAttemptOrTell() { return AttemptsLeft() >= 1 || Refuse("今日挑战次数已用完"); }
int SkillTrainingQuestSystem::AttemptsPerDay() { return Attempts().dailyAwardMaxCount; }
void SkillTrainingQuestSystem::SpendAttempt() { PlayerDailySystem::GetAward(Attempts()); }
