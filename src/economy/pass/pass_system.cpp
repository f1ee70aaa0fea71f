/*
 * Works out which season a date falls in, holds the player's progress, claims and purchase for it,
 * and exchanges these records when the season changes. The running season follows from the asset
 * and the date, the held one from a note next to the save; IsOtherSeason compares them.
 * ChangeRecords then pays what is left, files the old records under their season's first day and
 * takes up those of the running one. What it paid stays stored until ShowLastSeasons can tell the
 * player.
 */
#include "economy/pass/pass_system.h"

#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "economy/items/building_gift.h"
#include "economy/pass/pass_task_system.h"
#include "notices/reward_notice.h"
#include "ui/hud/player_is_free.h"
#include "ui/kit/asking.h"

namespace {

constexpr const char *passKey = "TongXingZhengSaveData", *passFile = "TongXingZhengSaveData.es3";
constexpr const char *seasonKey = "season", *seasonsFile = "TongXingZhengSeasons.es3";
constexpr const char* untoldKey = "untold";  // what an ended season has paid, until the player has seen it
using Untold = std::vector<ItemWithCountES3Data>;

struct SeasonRecords {
  TongXingZhengSaveData pass;
  TongXingZhengTaskSaveData tasks;
  RECORD(SeasonRecords, pass, tasks)
};

}  // namespace

REFLECT(TongXingZhengSO) {
  AUTHORED(nextLevelExp, price, 购买立即获得奖励, building, 通行证奖励, 赛季名称, 赛季开始时间, 赛季持续天数);
}

PassSeason TongXingZhengSO::SeasonAt(Date moment) const {
  const Date first = 赛季开始时间.DateTimeValue();
  const int64_t length = 赛季持续天数 * Date::day;
  // With seasons of 30 days, a moment 65 days after the first start gives 2, so the season runs
  // from day 60 to day 90; day 90 itself belongs to the next. Earlier moments count as the first
  // season. HasSeasons is tested before the division, so a length of zero never divides.
  const int64_t over = HasSeasons() && moment > first ? (moment.ticks - first.ticks) / length : 0;
  return {first.plusTicks(over * length), first.plusTicks((over + 1) * length)};
}

const 奖励行& TongXingZhengSO::Milestone(int passLevel) const {
  // With 30 rows, level 7 gives 17 and thus index 9, the row of level 10. Level 10 gives level 20,
  // not itself, and from level 21 on the last row is the answer. The table must not be empty.
  const size_t ahead = static_cast<size_t>(passLevel) + 10;
  return ahead <= 通行证奖励.size() ? 通行证奖励[ahead / 10 * 10 - 1] : 通行证奖励.back();
}

void TongXingZhengSaveData::AddReceive(int level, RewardLine line) {
  ClaimedLines::Add(receiveDic.Get(level, [line] { return static_cast<int>(line); }), line);
  OnDataUpdate();
}

bool TongXingZhengSaveData::IsReceive(int level, RewardLine line) const {
  const int* claimed = receiveDic.Find(level);
  return claimed && ClaimedLines::Has(*claimed, line);
}

void TongXingZhengSaveData::BuyVip() {
  if (!isBuyVip) SetIsBuyVip(true);
  OnDataUpdate();
}

REFLECT(TongXingZhengSystem) { AUTHORED(tongXingZhengSo); }

void TongXingZhengSystem::onWake() {
  DataLoad();
  _tongXingZhengSaveData.OnDataUpdate.add(this, &TongXingZhengSystem::Save);
  // The key is still there if the game was closed before the player was told.
  if (PlayerData::ES3KeyExists(untoldKey, passFile)) run(ShowLastSeasons());
}

void TongXingZhengSystem::DataLoad() { _tongXingZhengSaveData = PlayerData::ES3Load(passKey, TongXingZhengSaveData{}); }

void TongXingZhengSystem::Save() { PlayerData::ES3SaveAsync(this, passKey, _tongXingZhengSaveData); }

PassSeason TongXingZhengSystem::Season() const { return tongXingZhengSo->SeasonAt(NetworkTime::GetDateTime()); }

// Days under an earlier date move the refresh, and an older backup may bring back old tasks. Before it was noted with the
// pass, the refresh alone told it.
std::string TongXingZhengSystem::HeldSeason(Date lastRefresh) const {
  const auto noted = PlayerData::ES3Load<std::string>(seasonKey, passFile);
  return noted.value_or(DayStamp(tongXingZhengSo->SeasonAt(lastRefresh).start));
}

bool TongXingZhengSystem::IsOtherSeason(Date lastRefresh) const {
  const Date start = Season().start;
  if (tongXingZhengSo->SeasonAt(lastRefresh).start == start) return false;
  const std::string held = HeldSeason(lastRefresh), running = DayStamp(start);
  // A clock set back wipes nothing.
  return held < running || (held > running && PlayerData::ES3KeyExists(running, seasonsFile));
}

// Its second day makes sure: the first may have had a wrong date.
void TongXingZhengSystem::NoteSeason(Date lastRefresh) const {
  const std::string running = DayStamp(Season().start);
  const bool isNoted = PlayerData::ES3KeyExists(seasonKey, passFile);
  // Without a note HeldSeason goes by the last refresh, so that must already lie in the running
  // season. An existing note is left alone here; ChangeRecords replaces it.
  if (!isNoted && HeldSeason(lastRefresh) == running) PlayerData::ES3Save(seasonKey, running, passFile);
}

void TongXingZhengSystem::ChangeRecords(TongXingZhengTaskSaveData& tasks) {
  // Must come before the records are filed: they then contain these claims, and a return to that
  // season pays nothing twice.
  if (const ItemList left = ClaimAll(); !left.empty()) {
    // Added to what is still untold, so two seasons that end before the player is free are
    // reported together.
    Untold untold = PlayerData::ES3Load(untoldKey, Untold{}, passFile);
    for (const auto& [item, count] : left) untold.push_back({item, count});
    PlayerData::ES3Save(untoldKey, untold, passFile);
    run(ShowLastSeasons());
  }
  // The held season has to be read before the note is overwritten below.
  const std::string held = HeldSeason(Date::fromUnix(tasks.lastTime)), key = DayStamp(Season().start);
  PlayerData::ES3Save(held, SeasonRecords{_tongXingZhengSaveData, tasks}, seasonsFile);
  const auto next = PlayerData::ES3Load(key, SeasonRecords{}, seasonsFile);
  // A season without filed records starts from empty ones. Those taken up leave the file, because
  // IsOtherSeason reads a filed season as one that was left.
  PlayerData::DeleteKey(key, seasonsFile);
  PlayerData::ES3Save(seasonKey, key, passFile);
  _tongXingZhengSaveData = next.pass, _tongXingZhengSaveData.OnDataUpdate();
  tasks = next.tasks, tasks.OnDataUpdate();
}

// His already. Over a fight or a talk it would be in his way. Who quits before hears of it at the next start.
Routine TongXingZhengSystem::ShowLastSeasons() {
  while (!PlayerIsFree()) co_await seconds(1);
  // Several of these routines may be waiting. The first takes the list and deletes the key, and
  // the next finds it empty and shows nothing.
  const ItemList rewards = PlayerData::ES3Load(untoldKey, Untold{}, passFile);
  PlayerData::DeleteKey(untoldKey, passFile);
  if (!rewards.empty()) OnRewardGranted("上季通行证奖励", rewards.Summed());
}

bool TongXingZhengSystem::IsReached(const 奖励行& row) const {
  // Experience is counted from the start of the season: at 100 for each level, row 3 needs 300.
  // GetNowLevel then already answers 4, the row that fills next.
  return _tongXingZhengSaveData.exp >= tongXingZhengSo->nextLevelExp * row.level;
}

bool TongXingZhengSystem::CanClaim(const 奖励行& row, RewardLine line) const {
  if (line == RewardLine::Paid && !_tongXingZhengSaveData.isBuyVip) return false;
  return IsReached(row) && !_tongXingZhengSaveData.IsReceive(row.level, line);
}

bool TongXingZhengSystem::RewardWaits(const 奖励行& row) const {
  return CanClaim(row, RewardLine::Free) || CanClaim(row, RewardLine::Paid);
}

ItemList TongXingZhengSystem::Claim(const 奖励行& row, RewardLine line) {
  if (!CanClaim(row, line)) return {};
  // Once AddReceive has noted the line, CanClaim refuses it, so a repeated call grants nothing and
  // returns an empty list.
  Rewards::Grant(row.Reward(line), [&] { _tongXingZhengSaveData.AddReceive(row.level, line); });
  return row.Reward(line);
}

ItemList TongXingZhengSystem::ClaimAll() {
  ItemList all;
  for (const 奖励行& row : tongXingZhengSo->通行证奖励)
    for (RewardLine line : {RewardLine::Free, RewardLine::Paid}) all.Add(Claim(row, line));
  return all.Summed();
}

bool TongXingZhengSystem::CanBuyOrTell() const {
  // A pass already bought is refused without a message; place and price are tested only after
  // that.
  if (_tongXingZhengSaveData.isBuyVip) return false;
  if (!BuildingGift::CanGrant()) return Refuse("请回到宗门再购买");
  return CanPayOrTell(tongXingZhengSo->price);
}

AwardUnits TongXingZhengSystem::Buy() {
  TongXingZhengTaskSystem::singleton()->CheckTaskRefresh();  // the video may have outlasted the season
  // Asked after the refresh, since that may have exchanged the records and with them isBuyVip.
  // Payment follows only when nothing refuses.
  if (!CanBuyOrTell()) return {};
  const TongXingZhengSO& so = *tongXingZhengSo;
  Cost(so.price).TryPay();
  AwardUnits cells = AwardItemsShowUnit::Of(so.购买立即获得奖励);
  cells.push_back(BuildingGift::Grant(so.building->name));
  // From here on CanClaim opens the paid line of all rows reached so far, not only of later ones.
  Rewards::Grant(so.购买立即获得奖励, [&] { _tongXingZhengSaveData.BuyVip(); });
  return cells;
}
