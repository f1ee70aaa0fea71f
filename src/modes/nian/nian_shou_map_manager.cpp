/*
 * Runs a timed fight in which the damage to the beast is the score. ReStart puts up a waiting
 * beast, CreateBattle sends in the team, and each hurt raises 分数, whose change callback redraws
 * the panel. At the end Settle grants the envelopes and stores the score, and ShowResult presents
 * both. Two things are kept on the disk against an interruption: the envelopes owed, renewed when
 * the beast comes back during battle, and the best score, until SendBest has delivered it.
 */
#include "modes/nian/nian_shou_map_manager.h"

#include "battle/character.h"
#include "battle/fight/battle_ai.h"
#include "battle/fight/enemy_manager.h"
#include "battle/fight/fighters.h"
#include "battle/fight/year_beast.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "modes/fight_debt.h"
#include "modes/nian/nian_shou_so.h"
#include "modes/nian/simple_task_system.h"
#include "modes/nian/windows/nian_shou_canvas.h"
#include "sect/kingdom_manager.h"
#include "services/score_reader.h"
#include "services/uos_game_sdk_manager.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "world/map/camera_manager.h"

REFLECT(NianShouMap) {}
REFLECT(NianShouMapManager) { AUTHORED(startCameraLookAt, 计分面板, 最高记录分数, 当前记录分数, 新纪录); }

namespace {

constexpr int envelopesPerRank = 20;
constexpr float waitingViewSize = 9;

// 0: the leaderboard has it all.
constexpr std::string_view unsentKey = "NianShouUnsentBest";
int64_t UnsentBest() { return PlayerData::ES3Load(unsentKey, int64_t{0}); }
void SetUnsentBest(int64_t score) { PlayerData::ES3Save(unsentKey, score); }

}  // namespace

NianShouMapManager::NianShouMapManager() {
  rules = {.hud = BattleHudType::StupasTower,
           .bossBar = true,
           .intro = 13,
           .timeLimit = gameTime,
           .alwaysVictory = true,
           .cameraMove = 15,
           .extraViewSize = 5,
           .zoomTime = 2.5f,
           .zoomEase = Ease::Linear};
}

void NianShouMapManager::onWake() {
  // Until the board answers, the unsent best is all that is known; UpdateScore later takes the
  // larger of the two.
  最高分数 = UnsentBest();
  UOSGameSDKManager::OnUpdateScoreCallback.add(this, &Self::UpdateScore);
  分数.onValueChange.add(this, &Self::HealthValueChange);
}

// Others have fought since, or a new season has begun.
void NianShouMapManager::onResume() { UOSGameSDKManager::Instance().GetScore(年兽榜.slug, {}); }

// ReStart turns map input off, and without this it would stay off after leaving.
void NianShouMapManager::onDestroy() { AllowMapInput(true); }

// ---- the beast ----------------------------------------------------------------------------------------------------

void NianShouMapManager::ReStart() {
  计分面板->setActive(false);
  AllowMapInput(false);
  boss境界 = 境界::炼气期;
  level = 1;
  CreateEnemy();
  CameraManager& camera = *CameraManager::singleton();
  killTweens(camera.cameraFollowPoint);  // the opening move outlasts a short fight
  camera.CameraLookAt(startCameraLookAt->position(), {}, 0, waitingViewSize);
  // Tries again with a best that an earlier upload did not deliver.
  SendBest();
}

void NianShouMapManager::CreateEnemy() {
  const auto record =
      EnemyManager::CreateRandomCharacterData(*PrefabManager::enemies["年兽"], boss境界, level, 灵根Type::火);
  Fighters::Grow(*record, std::array{PropertyType::最大生命});
  AddEnemies({record});
  // These events belong to the new body and its character, so they must be joined again for each
  // beast.
  boss->mOnDeath.add(this, &Self::OnComeBack);
  boss->character()->mOnGetHPDamage.add(this, &Self::OnBeastHurt);
  // Differs from any score, so HealthValueChange does not skip the 0 that follows.
  lastHealth = -1;
  分数.SetValue(0);
}

// Takes rank and level from the beast itself, so the envelopes and the next CreateEnemy follow
// what it has reached. Outside a battle nothing is owed.
void NianShouMapManager::OnComeBack(Body*, bool) {
  if (const auto hud = TeamBattleCanvas::singleton()) OnHudShown(*hud);
  boss境界 = boss->characterData()->stage.stageNum;
  level = boss->characterData()->stage.level;
  if (isBattle) FightDebt::Owe(Envelopes());
}

void NianShouMapManager::OnHudShown(TeamBattleCanvas& hud) {
  const auto beast = boss->get<年兽Body>();
  hud.SetHealthColor(beast->currentHealthColor(), beast->currentBGHealthColor());
}

// ---- the fight ----------------------------------------------------------------------------------------------------

void NianShouMapManager::CreateBattle() {
  boss->get<BattleAI>()->relaxTime = map->enemyRelaxTime;
  计分面板->setActive(true);
  AddTeam(team);
  Begin();
  // Owed from the first moment, so a fight cut off before the beast first comes back still pays
  // for its present rank.
  FightDebt::Owe(Envelopes());
}

// Keeps the rank and level reached, where ReStart goes back to 炼气期 and level 1.
void NianShouMapManager::CreateBossBattleAgain() {
  ClearBattle();
  CreateEnemy();
  CreateBattle();
}

void NianShouMapManager::OnBeastHurt(float damage, float) {
  // Damage outside the battle does not count towards the score.
  if (isBattle) 分数.SetValue(分数.value() + damage);
}

void NianShouMapManager::HealthValueChange(float v) {
  // The score is a float but shows as a whole number: going from 10.2 to 10.9 redraws nothing. The
  // exchange stores the new number and compares the old one in a single step.
  if (std::exchange(lastHealth, static_cast<int64_t>(v)) == static_cast<int64_t>(v)) return;
  当前记录分数->text = format("<color=yellow>当前记录</color> {0}", lastHealth);
  ShowBest();
}

void NianShouMapManager::ShowBest() {
  // Equalling the best is not a new record.
  新纪录->object().setActive(lastHealth > 最高分数);
  最高记录分数->text = format("<color=yellow>我的最高记录</color> {0}", std::max(lastHealth, 最高分数));
}

// ---- the end ------------------------------------------------------------------------------------------------------

ItemAmount NianShouMapManager::Envelopes() const {
  // An overall level of 12 gives 12 * 20 = 240 envelopes.
  return {"红包", Stage::AllLevel(level, boss境界) * envelopesPerRank};
}

void NianShouMapManager::Settle(End) {
  rewards_ = {Envelopes()};
  // The debt on the disk is cleared in the callback, so it stands until the grant reports back.
  Rewards::Grant(rewards_, [] {
    FightDebt::Owe({});
    SimpleTaskSystem::singleton()->InvokeTask(SimpleTaskType::挑战年兽, "", 1);
  });
  const auto score = static_cast<int64_t>(分数.value());
  SetUnsentBest(std::max(score, UnsentBest()));  // one below the best may be the first of a new season
  const Task<> upload = SendBest();
  // The upload has started in any case; only a new best makes the result wait for it.
  if (score <= 最高分数) return;
  最高分数 = score;
  HoldResultFor(upload);
}

// The task is taken by value so that it lives in the coroutine while it waits; a reference to the
// local of Settle would dangle once Settle returns.
Task<> NianShouMapManager::HoldResultFor(Task<> upload) {
  uploading = true;
  co_await until([&] { return upload.done(); });
  uploading = false;
}

// The board keeps each player's best, so sending one twice does no harm.
Task<> NianShouMapManager::SendBest() {
  const int64_t score = UnsentBest();
  // With nothing to send, or an empty answer from TakePart, the score stays on the disk for the
  // next attempt.
  if (score <= 0 || (co_await 年兽榜.TakePart()).empty()) co_return;
  const auto sent = [this, score](const ScoreEntry& entry) {
    logDebug("提交分数成功：分数 {0} 排名 {1}", entry.score, entry.rank);
    // A better score may have been stored during the upload. If 500 was sent and 700 is stored by
    // now, the 700 must stay for the next sending.
    if (UnsentBest() == score) SetUnsentBest(0);
    最高分数 = std::max(ScoreReader::Score(entry), UnsentBest());
    当前排名 = -1;
    mOnBestSent();
  };
  const auto sect = KingdomManager::singleton()->获得宗门信息();
  co_await UOSGameSDKManager::Instance().UpdateScoreResponse(年兽榜.slug, score, {this, sent}, {},
                                                             ScoreProperties(sect.begin(), sect.end()));
}

void NianShouMapManager::UpdateScore(const UpdateScoreData& data) {
  // The callback is not bound to one board, so results of other boards are passed over.
  if (data.slugName != 年兽榜.slug) return;
  当前排名 = data.rank;
  // The board may not have the unsent best yet, so the larger of the two counts.
  最高分数 = std::max(data.score, UnsentBest());
  Tier = data.Tier;
  ShowBest();
}

void NianShouMapManager::ShowResult(End) {
  计分面板->setActive(false);
  NianShouVictoryCanvas::Present(CanvasType::FullPanel, static_cast<int64_t>(分数.value()), 最高分数, rewards_,
                                 Callback<void()>{this, &Arena::BackMainMap},
                                 Callback<void()>{this, &Self::BackToWaiting});
}

// The old battle is cleared before ReStart creates a new beast, and the windows before the waiting
// page opens, which would otherwise be cleared with them.
void NianShouMapManager::BackToWaiting() {
  ClearBattle();
  ReStart();
  CanvasManager::singleton()->ClearAllUI();
  NianShouCanvas::OpenOnStage();
}
