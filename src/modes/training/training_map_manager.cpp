/*
 * Stages the fight of one team against one master and pays for a victory. The choice of team, boss
 * and level is stored first in a per-game lesson, outside the scene; the scene's start builds both
 * sides from it, and a retry clears the field and builds them again. After a victory, Settle
 * grants the rewards and keeps them in rewards_, from which ShowResult fills its page. 胜利获取奖励
 * works from the lesson and not from the fight, so a sweep can call it too, provided that the
 * lesson was set before.
 */
#include "modes/training/training_map_manager.h"

#include "battle/fight/enemy_manager.h"
#include "battle/fight/fighters.h"
#include "core/per_game.h"
#include "data/items/rewards.h"
#include "data/tables/prefab_manager.h"
#include "modes/training/skill_training_quest_system.h"
#include "modes/training/windows/training_canvases.h"
#include "notices/action_handler.h"
#include "notices/pass_tasks.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_battle_canvas.h"
#include "world/units/body_kinds.h"

REFLECT(TrainingMap) {}
REFLECT(TrainingMapManager) {}

namespace {

struct Lesson {
  Team team;
  std::string bossName;
  int level = 1;

  // Level 1 is the first row. The lookup uses at(), so level 0 or one beyond the table throws.
  const 阶段配表& row() const { return SkillTrainingQuestSystem::singleton()->so->Level(level); }
};
PerGame<Lesson> lesson;

// Each member with this personality counts once. With 奖励数量 at 3 and two such members, a victory
// pays 5 of each essence.
int CountDiligent(const Team& team) {
  int count = 0;
  for (const auto& member : team.Members()) {
    if (!std::ranges::count(member->personalities, "加倍努力")) continue;
    logDebug("加倍努力： {0}", member->BodyName);
    ++count;
  }
  return count;
}

}  // namespace

TrainingMap::TrainingMap() {
  kind = MapKind::Training;
  bossColliderSize = 1;
  enemyRelaxTime = 5;
  enemyMass = 200;
  keepsFallen = true;
}

TrainingMapManager::TrainingMapManager() {
  rules = {.hud = BattleHudType::TrainingMap, .bossBar = true, .cameraMove = 10, .endsOnBoss = true};
}

void TrainingMapManager::SetBossBattleData(const Team& team, std::string bossName, int level) {
  *lesson = {team, std::move(bossName), level};
}

void TrainingMapManager::CreateBossBattle() {
  const Animal* master = PrefabManager::enemies[lesson->bossName];
  // An unknown name ends here, before either side is placed, so no fight begins.
  if (!master) return logWarning("功法研习没有对手：{0}", lesson->bossName);
  const auto record =
      EnemyManager::CreateRandomCharacterData(*master, lesson->row().boss境界, lesson->row().bossLevel, master->灵根);
  Fighters::Grow(*record);
  AddEnemies({record});
  AddTeam(lesson->team);
  Begin();
}

void TrainingMapManager::CreateBossBattleAgain() {
  ClearBattle();
  CreateBossBattle();
}

ItemList TrainingMapManager::胜利获取奖励() {
  const 阶段配表& row = lesson->row();
  ItemList rewards{{"灵石", row.奖励灵石}, {"声望", row.奖励声望}, {"修为", row.奖励修为}};
  const int count = row.奖励数量 + CountDiligent(lesson->team);
  for (const std::string& essence : SkillTrainingSingletonSOEx::Essences(lesson->bossName, row.奖励功法级别))
    rewards.Add(essence, count);

  Rewards::Grant(rewards, [&] {
    SkillTrainingQuestSystem::SpendAttempt();
    SkillTrainingQuestSystem::singleton()->ProgressLevel(lesson->bossName, lesson->level);
    lesson->team.ShareVictory(row.奖励修为);
  });
  ActionHandler::TriggerAction(ActionEnum::功法历练, {lesson->bossName, lesson->level});
  PassTasks::InvokeTask(TXZTaskType::完成功法研习);
  return rewards;
}

void TrainingMapManager::Settle(End end) {
  if (end == End::Victory)
    rewards_ = 胜利获取奖励();
  else if (boss)
    Fighters::Flare(*boss, PrefabManager::spriteDict().GetColor(boss->characterData()->灵根), 2, true);
}

void TrainingMapManager::ShowResult(End end) {
  const ResultActions actions{{this, &Arena::BackMainMap}, {this, &Self::TryAgain}, {this, &Self::BackToTraining}};
  if (end == End::Victory)
    SkillTrainingVictoryCanvas::Present(CanvasType::FullPanel, UsedTime(), lesson->bossName, rewards_, actions);
  else
    SkillTrainingDefeatCanvas::Present(CanvasType::FullPanel, actions);
}

// The lesson still holds the same level, even if the victory has opened the next one. Both checks
// come before the field is cleared, so a refusal leaves it as it stands.
bool TrainingMapManager::TryAgain() {
  const auto training = SkillTrainingQuestSystem::singleton();
  if (!training->HasAttemptOrTell() || !training->TeachesTodayOrTell(lesson->bossName)) return false;
  CreateBossBattleAgain();
  return true;
}

void TrainingMapManager::BackToTraining() { SkillTrainingCanvas::Present(CanvasType::FullPanel, LeaveStage()); }
