#include "modes/convention/xian_men_da_hui_manager.h"

#include "data/items/rewards.h"
#include "data/saves/count_time_system.h"
#include "modes/convention/windows/battle_canvases.h"
#include "modes/convention/windows/select_panel.h"
#include "modes/convention/windows/xian_men_canvas.h"
#include "modes/convention/xian_men_tier.h"
#include "modes/training/skill_training_quest_system.h"
#include "sect/kingdom_manager.h"
#include "services/score_reader.h"
#include "services/uos_game_sdk_manager.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/framework/canvas_manager.h"

REFLECT(XianMenMap) {}
REFLECT(XianMenDaHuiManager) {}

XianMenDaHuiManager::XianMenDaHuiManager() {
  rules = {.hud = BattleHudType::StupasTower,
           .intro = 6,
           .testInterval = 0.1f,
           .timeLimit = 平局时间,
           .heavyDefeat = false,
           .resultAwaitsSlowMotion = false};
}

void XianMenDaHuiManager::onWake() {
  ReflushTeam = [] {
    return XianMenNetDataEx::Snapshots(SkillTrainingQuestSystem::singleton()->esData.teamData.GetCurrentTeam());
  };
}

XianMenNetPlayerData XianMenDaHuiManager::GetNetPlayerData() {
  const KingdomMangerData& sect = KingdomManager::singleton()->kingdomMgrData;
  const XianMenCanvas& lobby = *XianMenCanvas::singleton();
  LineUp team = GetChooseTeam();
  return {.玩家名字 = sect.kingdomName,
          .tier = lobby.tier,
          .战斗力 = toText(XianMenNetDataEx::CombatPower(team)),
          .宗门形象 = sect.monsterData ? sect.monsterData->skinData : SkinData{},
          .score = toText(lobby.score),
          .characterNetDatas = std::move(team)};
}

ScoreProperties XianMenDaHuiManager::GetMyDict() {
  ScoreProperties properties = GetNetPlayerData().GetDict();
  for (const auto& [key, value] : properties) logDebug("{0}:{1} 字节", key, value.size());
  return properties;
}

XianMenDaHuiManager::Gain XianMenDaHuiManager::ChangeScore(End end, int above, int score) {
  static constexpr Gain table[7][3] = {
      // defeat, victory, draw
      {{2, -30}, {18, 3}, {0, -8}},    // three tiers lower, or more
      {{2, -24}, {12, 6}, {0, -6}},    //
      {{2, -20}, {6, 12}, {0, -4}},    //
      {{4, -16}, {22, 18}, {0, -2}},   // the same tier
      {{8, -8}, {1840, 20}, {0, -1}},  //
      {{5, -5}, {1230, 24}, {0, -1}},  //
      {{5, -1}, {25, 30}, {0, -1}},    // three higher, or more
  };
  Gain gain = table[std::clamp(above, -3, 3) + 3][static_cast<int>(end)];
  if (end != End::Victory) gain.仙门令 = std::max(gain.仙门令, -score);
  return gain;
}

void XianMenDaHuiManager::CreateBattle(const LineUp& myTeam, const XianMenNetPlayerData& netPlayerData, int index) {
  _netPlayerData = netPlayerData;
  selectIndex = index;
  AddPlayers(XianMenNetDataEx::ReadyToFight(myTeam));
  AddEnemies(XianMenNetDataEx::ReadyToFight(netPlayerData.characterNetDatas));
  Begin();
}

void XianMenDaHuiManager::Settle(End end) {
  const XianMenCanvas& lobby = *XianMenCanvas::singleton();
  const int above = XianMenTier(lobby.tier, tiers).index - XianMenTier(_netPlayerData.tier, tiers).index;
  gain_ = ChangeScore(end, above, lobby.score);
  result_ = {lobby.tier, lobby.score, lobby.rank};
  logDebug("{0} vs {1} {2} {3},{4}", lobby.tier, _netPlayerData.tier, end, gain_.仙门令, gain_.仙门积分);

  Rewards::Grant({"仙门积分", gain_.仙门积分}, [&] {
    XianMenPlayerSelectPanel::singleton()->SetEsDataBattle(selectIndex, end == End::Victory ? 1 : -1);
  });
  Upload(end);
}

// Never sent twice: the board sums, and an upload that seems lost may have arrived.
Task<> XianMenDaHuiManager::Upload(End end) {
  ScoreProperties properties = GetMyDict();
  const Callback<void(const ScoreEntry&)> answered{this,
                                                   [this, end](const ScoreEntry& entry) { OnUploaded(end, entry); }};
  const Callback<void()> failed = [] { logWarning("更新失败"); };
  uploading = true;
  co_await UOSGameSDKManager::Instance().UpdateScoreResponse(仙门大会SlugName, gain_.仙门令, answered, failed,
                                                             std::move(properties));
  uploading = false;
}

void XianMenDaHuiManager::OnUploaded(End end, const ScoreEntry& answer) {
  logDebug("更新仙门大会数据：{0},{1},{2}", answer.rank, answer.score, answer.tierName);
  result_.uploaded = true;
  result_.addScore = gain_.仙门令;

  // The letter at the season's end goes by this record.
  const std::string season = UOSGameSDKManager::GetSlugNameVersion(仙门大会SlugName);
  if (season != unknownSeason) CountTimeSystem::SetValue(seasonMarkPrefix + season, TimeType::永久, {}, season);

  // The next fight goes by this standing, also when the lobby's own question gets no answer.
  const int rank = ScoreReader::Rank(answer);
  XianMenCanvas::singleton()->UpdateScoreCallback(
      {仙门大会SlugName, rank, ScoreReader::Score(answer), answer.tierName, season});

  if (end != End::Victory) return;
  result_.newRank = rank;
  if (answer.tierName == result_.lastTier) return;
  XianMenPlayerSelectPanel& opponents = *XianMenPlayerSelectPanel::singleton();
  opponents.esData().enemyDs.clear();
  opponents.Save();
}

void XianMenDaHuiManager::ShowResult(End end) {
  const ResultActions actions{.backMenuCallback = {this, &Arena::BackMainMap},
                              .backTrainingCallback = {this, &Self::ReStart}};
  if (end == End::Victory) {
    ItemList gains;
    if (result_.uploaded) gains.Add("仙门令", gain_.仙门令);
    gains.Add("仙门积分", gain_.仙门积分);
    XianMenVictoryCanvas::Present(CanvasType::PopUpPanel, UsedTime(), result_, gains, actions);
  } else {
    XianMenDefeatCanvas::Present(CanvasType::PopUpPanel, end == End::Draw, result_, actions);
  }
  logDebug(end == End::Victory ? "胜利" : end == End::Defeat ? "失败" : "平局");
}

void XianMenDaHuiManager::ReStart() {
  ClearBattle();
  Time::setScale(1);
  CanvasManager::singleton()->ClearAllUI();
  XianMenCanvas::Present(CanvasType::FullPanel);
}
