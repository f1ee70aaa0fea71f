/*
 * Runs the free coupon draws and the level boxes that the drawn coupons open. DrawOne and DrawTen
 * check their limit, mark the draw as used, then roll and pass the result to AddAward, which adds
 * it to the running total, raises the level and saves. All of it works on one record per game,
 * whose methods raise events for whoever shows the numbers.
 */
#include "economy/draws/coupons.h"

#include "core/other_tool.h"
#include "core/per_game.h"
#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "engine/assets/resources.h"
#include "engine/draw/picture.h"
#include "notices/red_dots.h"

namespace {

constexpr const char *key = "LeiChongSaveData", *file = "LeiChongSaveData.es3";
constexpr int oneDrawSeconds = 60;

PerGame<LeiChongSaveData> record;

bool BoxWaits() {
  for (int level = 1; level < Coupons::GetCurrentLevel(); ++level)
    if (Coupons::CanReceive(level)) return true;
  return false;
}

Coupons::Drawn Draw(int count, Random& random) {
  const Coupons::Drawn drawn = Coupons::Config().Roll(count, random);
  Coupons::AddAward(drawn);
  return drawn;
}

// The array is there for its initialisers, which register both checks. Polling HasTenDraw can
// itself begin a new day's count.
[[maybe_unused]] const bool polled[] = {RedDots::Poll(RedDotType::点券累充, BoxWaits),
                                        RedDots::Poll(RedDotType::点券十连, Coupons::HasTenDraw)};

}  // namespace

REFLECT(DianQuanSO) { AUTHORED(点券抽取概率, 累充List, 每日十连次数); }

std::vector<Item_Probability> DianQuanSO::Roll(int count, Random& random) const {
  // The weights keep the order of the table, so the index drawn from them is also the row. Rows
  // are not used up: one can come several times in a batch.
  std::vector<float> weights;
  for (const Item_Probability& result : 点券抽取概率) weights.push_back(result.Probability);
  std::vector<Item_Probability> drawn;
  while (count-- > 0) drawn.push_back(点券抽取概率.at(OtherTool::RandomSequence(weights, random)));
  return drawn;
}

void LeiChongSaveData::RefreshOneDraw() {
  lastOneDrawTime = NetworkTime::GetDateTime().toUnix();
  OnHasCountUpdate();
}

void LeiChongSaveData::RefreshTenDraw() {
  toDayTenDrawCount = 0;
  // Marks today as counted; without it HasTenDraw would reset the count at each call.
  lastTenDrawTime = NetworkTime::GetDateTime().toUnix();
  OnHasCountUpdate();
}

void LeiChongSaveData::AddTenDrawCount() {
  firstFree = false;
  ++toDayTenDrawCount;
  OnHasCountUpdate();
}

void LeiChongSaveData::SetHasCount(int count) {
  hasCount = count;
  OnHasCountUpdate();
}

void LeiChongSaveData::SetNowLevel(int level) {
  nowLevel = level;
  OnNowLevelUpdate();
}

void LeiChongSaveData::AddReceive(int level) {
  if (IsReceived(level)) return;
  receiveList.push_back(level);
  OnReceiveUpdate();
}

bool LeiChongSaveData::IsReceived(int level) const { return std::ranges::count(receiveList, level) > 0; }

const DianQuanSO& Coupons::Config() { return *Resources::named<DianQuanSO>("DianQuanSO"); }

LeiChongSaveData& Coupons::Data() {
  if (!record.get()) DataLoad();
  return *record;
}

void Coupons::DataLoad() {
  *record = PlayerData::ES3Load(key, *record, file);
  // Level() indexes the list with level - 1, so a saved level must fit the present table: with 10
  // rows, 12 becomes 10 and 0 becomes 1.
  record->nowLevel = std::clamp(record->nowLevel, 1, static_cast<int>(Config().累充List.size()));
}
void Coupons::Save() { PlayerData::ES3Save(key, Data(), file); }

double Coupons::SecondsUntilOneDraw() {
  const Date last = Date::fromUnix(HappenedAt(Data().lastOneDrawTime));
  // A draw 45 seconds ago leaves 15; one 100 seconds ago gives -40. Zero or less means ready.
  const double left = last.plusSeconds(oneDrawSeconds) - NetworkTime::GetDateTime();
  return left > oneDrawSeconds ? 0 : left;  // drawn while the clock was hours ahead
}

bool Coupons::HasTenDraw() {
  // Calendar days are compared, not 24 hours, and the reset has to precede the comparison below,
  // or yesterday's count would still block today.
  if (Happened(Data().lastTenDrawTime).date() < NetworkTime::ToDay()) Data().RefreshTenDraw();
  return Data().toDayTenDrawCount < Config().每日十连次数;
}

Coupons::Drawn Coupons::DrawOne(Random& random) {
  if (SecondsUntilOneDraw() > 0) return {};
  // Set before the draw, because the save happens inside AddAward and has to include the new time.
  Data().RefreshOneDraw();
  return Draw(1, random);
}

Coupons::Drawn Coupons::DrawTen(Random& random) {
  if (!HasTenDraw()) return {};
  Data().AddTenDrawCount();
  return Draw(10, random);
}

void Coupons::AddAward(const Drawn& awardList) {
  if (awardList.empty()) return;
  // The whole batch is granted as one stack of the first award's item, so the rows of the table
  // have to share one item.
  ItemWithCount sum{awardList.front().ItemWithCount.item};
  for (const Item_Probability& award : awardList) sum.count += award.ItemWithCount.count;
  Rewards::Grant(sum, [&] {
    Data().SetHasCount(Data().hasCount + sum.count);
    CheckUpLevel();
    Save();
  });
}

void Coupons::CheckUpLevel() {
  LeiChongSaveData& data = Data();
  // The thresholds are totals, and one award can pass several: with 100 and 300 on the first two
  // of three rows, going from 50 to 350 leads from level 1 to 3. The last row is the end, so its
  // threshold is not read.
  while (data.nowLevel < std::ssize(Config().累充List) &&
         data.hasCount >= Config().Level(data.nowLevel).下一级需要获得的点券.count) {
    data.SetNowLevel(data.nowLevel + 1);
    Save();
  }
}

// A box opens once the next level is reached: at level 3 those of levels 1 and 2.
bool Coupons::CanReceive(int level) { return level < GetCurrentLevel() && !Data().IsReceived(level); }

bool Coupons::Receive(int level) {
  if (!CanReceive(level)) return false;
  Rewards::Grant(Config().Level(level).奖励, [level] {
    Data().AddReceive(level);
    Save();
  });
  return true;
}
