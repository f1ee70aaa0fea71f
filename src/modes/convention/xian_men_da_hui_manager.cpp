#include "modes/convention/xian_men_da_hui_manager.h"

#include "data/items/rewards.h"
#include "data/saves/player_data.h"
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

namespace {

// The board sums, so no result may reach it twice. Each is on the disk until the board has answered, and the number of the
// last one that it has counted comes back with the player's entry.
constexpr std::string_view unsentKey = "XianMenUnsentDuels", numberKey = "duel";

struct Duel {
  int64_t number = 0;
  int points = 0;
  std::string season{unknownSeason};  // of a duel before the board was heard: it counts for the one that runs then
  RECORD(Duel, number, points, season)
};
struct UnsentDuels {
  std::vector<Duel> duels;
  RECORD(UnsentDuels, duels)
};

// Without those of a season that is over.
UnsentDuels Unsent() {
  auto unsent = PlayerData::ES3Load(unsentKey, UnsentDuels{});
  const std::string running = XianMenCanvas::singleton()->RunningSeason();
  if (running == unknownSeason) return unsent;
  std::erase_if(unsent.duels, [&](const Duel& duel) { return duel.season != running && duel.season != unknownSeason; });
  return unsent;
}

void KeepUntilSent(int points) {
  UnsentDuels unsent = Unsent();
  unsent.duels.push_back({PlayerData::GetOnlyPrefID(), points, XianMenCanvas::singleton()->RunningSeason()});
  PlayerData::ES3Save(unsentKey, unsent);
}

// With all before it.
void Forget(int64_t number) {
  UnsentDuels unsent = Unsent();
  const auto last = std::ranges::find(unsent.duels, number, &Duel::number);
  if (last == unsent.duels.end()) return;
  unsent.duels.erase(unsent.duels.begin(), last + 1);
  PlayerData::ES3Save(unsentKey, unsent);
}

void ForgetArrived(const ScoreEntry& own) {
  const std::string* number = ScoreReader::Property(own.properties, numberKey);
  if (number) Forget(parseInt(*number).value_or(0));
}

}  // namespace

XianMenDaHuiManager::XianMenDaHuiManager() {
  rules = {.hud = BattleHudType::StupasTower,
           .intro = 6,
           .testInterval = 0.1f,
           .timeLimit = 平局时间,
           .heavyDefeat = false,
           .resultAwaitsSlowMotion = false};
}

// The modes share these teams. Until he chooses one here, it is the one that another mode had last.
void XianMenDaHuiManager::onWake() {
  BattleTeamData& teams = SkillTrainingQuestSystem::singleton()->esData.teamData;
  teams.BattleType_TeamIndexDic.Get(BattleType::仙门大会, [&] { return teams.currentUseIndex; });
}

XianMenDaHuiManager::LineUp XianMenDaHuiManager::GetChooseTeam() {
  BattleTeamData& teams = SkillTrainingQuestSystem::singleton()->esData.teamData;
  return XianMenNetDataEx::Snapshots(teams.GetTeam(teams.BattleType_TeamIndexDic[BattleType::仙门大会]));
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
  team_ = {};
  for (const auto& member : myTeam) team_.bodysOnlyID.push_back(member.onlyID);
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
    KeepUntilSent(gain_.仙门令);
    if (end == End::Victory) team_.ShareVictory(0);
  });
  Upload();
}

Task<> XianMenDaHuiManager::Upload() {
  uploading = true;
  co_await SendUnsent();
  uploading = false;
}

Task<> XianMenDaHuiManager::SendUnsent() {
  if (sending_ || Unsent().duels.empty()) co_return;
  sending_ = true;
  // An upload that seemed to fail may have arrived all the same. Only a fight's own first one surely has not.
  bool known = true;
  const Callback<void()> unanswered{this, [&known] { known = false; }};
  if (!uploading || Unsent().duels.size() > 1)
    co_await UOSGameSDKManager::Instance().GetScores(仙门大会榜.slug, ForgetArrived, unanswered, 0);
  if (known && !Unsent().duels.empty()) co_await Send();
  sending_ = false;
}

Task<> XianMenDaHuiManager::Send() {
  const std::vector<Duel> duels = Unsent().duels;
  int points = 0;
  for (const Duel& duel : duels) points += duel.points;
  points = std::max(points, -XianMenCanvas::singleton()->score);
  // The season may have ended during the fight: this counts for the new one, which begins at 0.
  const std::string season = co_await 仙门大会榜.TakePart();
  if (season.empty()) co_return;
  if (season != XianMenCanvas::singleton()->currentVersionId) {
    points = std::max(points, 0);
    result_.lastTier = XianMenTier::lowest, result_.lastScore = 0;
  }
  const auto answered = [this, points, last = duels.back().number](const ScoreEntry& entry) {
    Forget(last);
    OnUploaded(entry, points);
  };
  const Callback<void()> failed = [] { logWarning("更新失败"); };
  ScoreProperties properties = GetMyDict();
  properties.emplace_back(numberKey, toText(duels.back().number));
  co_await UOSGameSDKManager::Instance().UpdateScoreResponse(仙门大会榜.slug, points, {this, answered}, failed,
                                                             std::move(properties));
}

void XianMenDaHuiManager::OnUploaded(const ScoreEntry& answer, int points) {
  logDebug("更新仙门大会数据：{0},{1},{2}", answer.rank, answer.score, answer.tierName);
  result_.uploaded = true;
  result_.addScore = points;

  // The next fight goes by this standing, also when the lobby's own question gets no answer.
  const int rank = ScoreReader::Rank(answer);
  XianMenCanvas& lobby = *XianMenCanvas::singleton();
  const std::string lastTier = lobby.tier;
  const UpdateScoreData standing{仙门大会榜.slug, rank, ScoreReader::Score(answer), answer.tierName,
                                 UOSGameSDKManager::GetSlugNameVersion(仙门大会榜.slug)};
  lobby.UpdateScoreCallback(standing);
  lobby.OnUpdateScoreCheckTier(standing);  // he may go home, and be back in the next season only

  if (points <= 0) return;
  result_.newRank = rank;
  if (answer.tierName == lastTier) return;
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
