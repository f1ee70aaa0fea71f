/*
 * Runs the fight for one tower floor and keeps the saved record of floors cleared and chests
 * taken. A battle is described first through SetTowerBattleData; onStart builds ground, guards and
 * team from that shared description, and Settle and ShowResult read it again at the end. Progress
 * sits apart from the scene in a per-game object behind static methods, so windows can read and
 * change it with no fight running.
 */
#include "modes/tower/stupas_tower_map_manager.h"

#include "battle/fight/enemy_manager.h"
#include "battle/fight/fighters.h"
#include "core/per_game.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "engine/assets/resources.h"
#include "modes/cultivators.h"
#include "modes/fight_debt.h"
#include "modes/tower/tower_floor.h"
#include "modes/tower/windows/tower_canvases.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_battle_canvas.h"
#include "world/units/body_kinds.h"

REFLECT(StupasTowerMap) {}
REFLECT(StupasTowerMapManager) {}

namespace {

using Towers = StupasTowerMapManager;

constexpr int victoryExp = 200;

// The record is read when this object is made, and an empty one is the fallback handed to the
// load.
struct Progress : Tracked {
  StupasTowerSaveData data = PlayerData::ES3Load(Towers::saveKey, StupasTowerSaveData{}, Towers::saveKeyFileName);

  // Looking up a tower enters it with 0 floors. The reference points into the record, so a caller
  // can count up in place.
  int& Cleared(std::string_view towerName) {
    return data.levelProcess.Get(towerName, [] { return 0; });
  }
  // Floor 7 of tower X has the key X_7. Both sides start at -1, and only the value 1 counts as
  // taken.
  IntVec2& Chests(std::string_view towerName, int level) {
    return data.pathChoice.Get(format("{0}_{1}", towerName, level), [] { return IntVec2{-1, -1}; });
  }
};
PerGame<Progress> progress;
PerGame<TowerBattleData> towerBattleData;

// Each random draw comes from the generator passed in, so the order of these calls is part of the
// result: one draw more or less changes this guard and those after it.
std::shared_ptr<CharacterData> Cultivator(Random& random, const TowerBattleData& battle) {
  const auto record = BodyManager::CreateBodyCharacterData(random, BodyManager::ManOrWoman(random));
  record->灵根 = battle.灵根;
  record->stage.stageNum = battle.境界;
  record->stage.level = battle.enemylevel;
  Cultivators::TeachAnyBook(*record, random);
  return record;
}

}  // namespace

// ---- progress -----------------------------------------------------------------------------------------------------

int StupasTowerMapManager::MaxLevel() {
  int top = 0;
  // atoi stops at the first character that is no digit, so the chest rows 12_1 and 12_2 both count
  // as floor 12.
  for (const StupasConfig& row : DataManager::StupasConfigData) top = std::max(top, std::atoi(row.ID.c_str()));
  return top;
}

void StupasTowerMapManager::Save() { PlayerData::ES3SaveAsync(&*progress, saveKey, progress->data, saveKeyFileName); }

int StupasTowerMapManager::CurrentLevel(std::string_view towerName) { return progress->Cleared(towerName); }

int StupasTowerMapManager::GetProcess(std::string_view towerName) {
  // Find leaves the record as it is; a tower that was never entered reads as 0.
  const int* cleared = progress->data.levelProcess.Find(towerName);
  return cleared ? *cleared : 0;
}

void StupasTowerMapManager::ProgressCurrentLevel(std::string_view towerName, bool saveNow) {
  // The count goes up by one whichever floor was meant, so callers must first make sure that the
  // floor is the next one.
  ++progress->Cleared(towerName);
  if (saveNow) Save();
}

IntVec2 StupasTowerMapManager::GetPathChoice(std::string_view towerName, int level) {
  return progress->Chests(towerName, level);
}

void StupasTowerMapManager::SetPathChoiceLeft(std::string_view towerName, int level, bool saveNow) {
  progress->Chests(towerName, level).x = 1;
  if (saveNow) Save();
}

void StupasTowerMapManager::SetPathChoiceRight(std::string_view towerName, int level, bool saveNow) {
  progress->Chests(towerName, level).y = 1;
  if (saveNow) Save();
}

// ---- the fight ----------------------------------------------------------------------------------------------------

StupasTowerMap::StupasTowerMap() {
  kind = MapKind::Tower;
  enemyRelaxTime = 5;
}

StupasTowerMapManager::StupasTowerMapManager() { rules = {.hud = BattleHudType::StupasTower}; }

void StupasTowerMapManager::SetTowerBattleData(TowerBattleData battle) {
  // The tokens are noted as owed for as long as the fight is open; Settle replaces the note with
  // an empty one.
  FightDebt::Owe({"挑战令", battle.使用了多少挑战令});
  *towerBattleData = std::move(battle);
}

CharacterRecords StupasTowerMapManager::Guards(const TowerBattleData& battle) {
  CharacterRecords guards;
  if (battle.isBossRoom()) {
    const Ref<const Animal> boss = PrefabManager::enemies[battle.bossName];
    guards.push_back(EnemyManager::CreateRandomCharacterData(*boss, battle.境界, battle.enemylevel, battle.灵根));
  } else {
    // The seed depends on the floor alone: floor 7 gives 625997 + 7 = 626004 in whichever tower it
    // is. Changing the constant changes the guards of the cultivator floors.
    Random random(static_cast<uint64_t>(battle.towerLevel + reandomSeed));
    while (guards.size() < Team::maxMembers) guards.push_back(Cultivator(random, battle));
  }
  for (const auto& guard : guards) Fighters::Grow(*guard);
  return guards;
}

void StupasTowerMapManager::onStart() { CreateBossBattle(*towerBattleData); }

void StupasTowerMapManager::CreateBossBattle(const TowerBattleData& battle) {
  // A repeated fight comes through here too, so the ground of the last one has to go before a new
  // one is cloned.
  if (ground_) ground_->destroy();
  ground_ = Resources::loadTemplate(format("Map/Stupas/{0}", battle.灵根))->clone(&object());
  AddEnemies(Guards(battle));
  AddTeam(battle.team);
  Begin();
}

void StupasTowerMapManager::CreateBossBattleAgain() {
  ClearBattle();
  CreateBossBattle(*towerBattleData);
}

void StupasTowerMapManager::Settle(End end) {
  TowerBattleData& battle = *towerBattleData;
  // The count is taken out and 0 left behind, so settling the same description again cannot refund
  // twice.
  const int tokens = std::exchange(battle.使用了多少挑战令, 0);
  FightDebt::Owe({});
  if (end != End::Victory) return Cost("挑战令", tokens).Refund();

  // Read before the progress rises. With 4 floors cleared, a win on floor 5 is the next step and
  // counts, while a win on floor 3 leaves the record alone.
  const auto floor = StupasConfigData::GetConfig(battle.towerName, battle.towerLevel);
  rewards_ = floor.是否为奖励层 ? ItemList() : floor.awardsLeft;
  // The callback holds local variables by reference, so it has to run before Settle returns.
  Rewards::Grant(rewards_, [&] {
    if (floor.isNext) ProgressCurrentLevel(battle.towerName, true);
    battle.team.ShareVictory(victoryExp);
  });
}

// The victory window lists rewards_, which Settle fills, so Settle has to come first.
void StupasTowerMapManager::ShowResult(End end) {
  const ResultActions actions{{this, &Arena::BackMainMap},
                              {this, [this] { return CreateBossBattleAgain(), true; }},
                              {this, &Self::BackToTowers},
                              /*showAgainBtn*/ false};
  if (end == End::Victory)
    SkillTrainingVictoryCanvas::Present(CanvasType::FullPanel, UsedTime(), towerBattleData->towerName, rewards_,
                                        actions);
  else
    SkillTrainingDefeatCanvas::Present(CanvasType::FullPanel, actions);
}

void StupasTowerMapManager::BackToTowers() { StupasTowerCanvas::Present(CanvasType::FullPanel, LeaveStage()); }
