/*
 * Finds up to five opponents around the player's standing, keeps them in the save and opens the
 * way to fight them. A search runs from ShowSearching over the leaderboard's replies, gathered in
 * enemyDs, to FillOpenPlaces, which makes up whoever is lacking; then the finished list replaces
 * the saved one and RefreshPlayerList draws it. Until that moment esData still holds the old list,
 * with which AddNeighbour compares. A row reads its mark from the panel by its index, and a click
 * on an unmarked one opens the window before the fight.
 */
#include "modes/convention/windows/select_panel.h"

#include <ranges>

#include "core/text_utils.h"
#include "core/time/calendar.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "modes/convention/windows/battle_canvases.h"
#include "modes/convention/windows/xian_men_canvas.h"
#include "modes/convention/xian_men_da_hui_manager.h"
#include "modes/convention/xian_men_so.h"
#include "services/score_reader.h"
#include "services/uos_game_sdk_manager.h"
#include "ui/kit/disciple_views.h"

namespace {

// Also the bound by which ShowRefreshButton judges a deadline, so a longer wait set in
// FreshNetData would count as none.
constexpr int longestWait = 15;  // minutes

const XianMenCanvas& Lobby() { return *XianMenCanvas::singleton(); }
XianMenTier::Ladder Tiers() { return XianMenDaHuiManager::singleton()->tiers; }

}  // namespace

REFLECT(XianMenPlayerSelectPanel) {
  AUTHORED(unitPrefab, xianMenSo, 刷新, 刷新按钮, hint);
  METHODS(FreshNetData);
}

XianMenSelectData& XianMenPlayerSelectPanel::esData() {
  // Loaded at the first use and kept; changes are made to this copy and written by Save.
  if (!esData_) esData_ = PlayerData::ES3Load(key, XianMenSelectData{}, fireName);
  return *esData_;
}

void XianMenPlayerSelectPanel::Save() { PlayerData::ES3SaveAsync(this, key, esData(), fireName); }

void XianMenPlayerSelectPanel::SetEsDataBattle(int index, int value) {
  // 1 marks a win, -1 a defeat and 0 a place not fought yet, which alone answers a click.
  esData().isBattle.at(static_cast<size_t>(index)) = value;
  Save();
}

// ---- finding opponents ----------------------------------------------------------------------------------------------

Task<> XianMenPlayerSelectPanel::Refresh() {
  if (esData().NeedAutoFlash())
    co_await LoadNetData(0);
  else
    RefreshPlayerList();
}

void XianMenPlayerSelectPanel::FreshNetData() {
  const auto holds = [](std::string_view card) { return PlayerItemData::GetCount(card) > 0; };
  // The permanent card goes first: who holds both waits 2 minutes, not 10.
  LoadNetData(holds("宗门永久卡") ? 2 : holds("宗门月卡") ? 10 : longestWait);
}

// A wait of 0 is the automatic search: it does not ask for the rank first, and it leaves the
// button free at once.
Task<> XianMenPlayerSelectPanel::LoadNetData(int waitMinutes) {
  logDebug("刷新敌人");
  ShowSearching();
  // Taken after ShowSearching, which restarts the list; taken before, it would belong to the round
  // just ended.
  const Owner round = list_.Round();
  enemyDs.clear();
  // Ranks move while the lobby is open, and his own tells the player from his neighbours.
  if (waitMinutes > 0) co_await UOSGameSDKManager::Instance().GetScore(仙门大会榜.slug, nullptr);
  if (round.lives()) co_await GetEnemy(round);
  // A search that was overtaken stops before it can touch the saved list.
  if (!round.lives()) co_return;

  FillOpenPlaces();
  // A whole new record, so the marks of the old fights go with the old list. Ten minutes put the
  // deadline 600 seconds ahead.
  esData() = {.enemyDs = std::move(enemyDs), .time = UnixNow() + 60 * waitMinutes};
  Save();
  RefreshPlayerList();
}

Task<> XianMenPlayerSelectPanel::GetEnemy(Owner round) {
  if (Lobby().rank < 0) co_return;  // without his rank, the player could not be told from his neighbours
  const Callback<void(const ScoreEntry&)> each{round, [this](const ScoreEntry& entry) { AddNeighbour(entry); }};
  co_await UOSGameSDKManager::Instance().GetScores(仙门大会榜.slug, each, nullptr, 6);
}

void XianMenPlayerSelectPanel::AddNeighbour(const ScoreEntry& entry) {
  if (ScoreReader::Rank(entry) == Lobby().rank) return;
  // Tiers at index 5 and 8 still meet, 5 and 9 do not.
  if (std::abs(XianMenTier(Lobby().tier, Tiers()).index - XianMenTier(entry.tierName, Tiers()).index) > 3)
    return logDebug("段位差太大: {0} {1}", entry.rank, entry.score);
  auto neighbour = XianMenNetPlayerData::FromEntry(entry);
  if (!neighbour) return;
  logDebug("add: {0} {1}", neighbour->玩家名字, neighbour->score);
  enemyDs.push_back(std::move(*neighbour));

  if (enemyDs.size() <= XianMenSelectData::places) return;
  // Whoever stands on the old list makes room first, else a refresh would bring the same five.
  enemyDs.erase(std::ranges::max_element(enemyDs, {}, [&](const XianMenNetPlayerData& other) {
    const bool seen = std::ranges::count(esData().enemyDs, other.玩家名字, &XianMenNetPlayerData::玩家名字) > 0;
    // The largest pair leaves, and true outranks false. With 1000 points of one's own, a known
    // sect at 1010 goes before a new one at 1300; if both are new, the farther score goes, be it
    // the newcomer's.
    return std::pair(seen, std::abs(*parseInt(other.score) - Lobby().score));
  }));
}

// Half of them stand a little below the player, the others a little above.
void XianMenPlayerSelectPanel::FillOpenPlaces() {
  const int own = Lobby().score, open = XianMenSelectData::places - static_cast<int>(enemyDs.size());
  const 境界 realm = Rivals::RealmAt(own);
  const int height = static_cast<int>(realm);
  const auto stage = [realm] { return std::pair(realm, randomInt(1, Rivals::HighestLevel(realm) + 1)); };
  // At 1000 points the realm's number is 1000 / 400 = 2, so these reach down to 1000 - 2 * 150 =
  // 700. The floor keeps them above zero: at 0 points the number is 1, and the least is 160 - 150
  // = 10.
  const auto lowerScore = [=] { return std::max(own, 160 * height) + height * randomInt(-150, 0); };
  const auto higherScore = [=] { return std::max(own, 200) + randomInt(0, 150); };
  // Of five open places, two go below and three above.
  for (int i = 0; i < open; ++i) AddAiEnemy(stage, i < open / 2 ? lowerScore() : higherScore());
}

void XianMenPlayerSelectPanel::AddAiEnemy(const Rivals::RandomStage& randomStage, int score) {
  XianMenNetPlayerData& enemy = enemyDs.emplace_back(Rivals::Generate(sharedRandom(), randomStage, score));
  const bool atTheTop = Tiers().size() > 1 && Lobby().tier == Tiers()[0].name;
  // Generate sets no tier. Sects made up here share the player's, except at the head of the
  // ladder, where they take the second.
  enemy.tier = atTheTop ? Tiers()[1].name : Lobby().tier;
}

// ---- showing them ---------------------------------------------------------------------------------------------------

void XianMenPlayerSelectPanel::ShowSearching() {
  list_.Restart();
  if (!units) units = SelfGrowthPrefab<XianMenPlayerSelectUnit>(unitPrefab);
  units.DestroyAllGC();
  // Shown before the button is drawn, which stays locked as long as the hint is active.
  SetShown(hint, true);
  ShowRefreshButton();
}

void XianMenPlayerSelectPanel::RefreshPlayerList() {
  SetShown(hint, false);
  Fill(units, unitPrefab, esData().enemyDs | std::views::take(XianMenSelectData::places),
       [&](XianMenPlayerSelectUnit& row, const XianMenNetPlayerData& enemy, int at) {
         row.Show(*xianMenSo, enemy, at);
       });
  ShowRefreshButton();
}

void XianMenPlayerSelectPanel::onFrame() {
  if (cd.IfCountdownOverThenFlush()) ShowRefreshButton();
}

void XianMenPlayerSelectPanel::ShowRefreshButton() {
  int64_t left = esData().time - UnixNow();
  if (left > 60 * longestWait) left = 0;  // asked under a date that lay ahead
  刷新->text = left < 1 ? "刷新" : TextUtils::ToStringFormatSecondsF0(left);
  刷新按钮->interactable = left < 1 && !hint->active();
}

REFLECT(XianMenPlayerSelectUnit) {
  AUTHORED(段位icon, 小段, 玩家名字Text, 仙门令数量Text, 玩家战力Text, 消耗数量Text, 消耗icon, 对战获得Icon, skeleton,
           胜利, 失败);
  METHODS(OnClick);
}

int XianMenPlayerSelectUnit::Mark() const {
  return XianMenPlayerSelectPanel::singleton()->esData().isBattle.at(static_cast<size_t>(index));
}

void XianMenPlayerSelectUnit::Show(const XianMenSO& xianMenSo, const XianMenNetPlayerData& netPlayerData,
                                   int position) {
  // Set first, because Mark looks up the place by it.
  index = position;
  _netPlayerData = netPlayerData;
  SetShown(胜利, Mark() == 1);
  SetShown(失败, Mark() == -1);
  const XianMenTier tier(netPlayerData.tier);
  段位icon->picture = tier.Icon();
  小段->text = tier.division;
  SetShown(小段, tier.divided);
  玩家名字Text->text = escapeText(netPlayerData.玩家名字);
  对战获得Icon->picture = xianMenSo.对战获得->icon;
  仙门令数量Text->text = netPlayerData.score;
  玩家战力Text->text = netPlayerData.战斗力;
  消耗icon->picture = xianMenSo.对战消耗.item->icon;
  消耗数量Text->text = format("-{0}", xianMenSo.对战消耗.count);
  ShowPortrait(*skeleton, netPlayerData.宗门形象);
}

void XianMenPlayerSelectUnit::OnClick() {
  // The team is read at the click, so it is the one chosen by then.
  if (Mark() == 0) OnClickStartBattle(XianMenDaHuiManager::GetChooseTeam(), _netPlayerData, index);
}

void XianMenPlayerSelectUnit::OnClickStartBattle(const XianMenNetDataEx::LineUp& myTeam,
                                                 const XianMenNetPlayerData& netPlayerData, int index) {
  XianMenStartBattleCanvas::Present(CanvasType::PopUpPanel, myTeam, netPlayerData, index);
}
