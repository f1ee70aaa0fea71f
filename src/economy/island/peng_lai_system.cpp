/*
 * Runs the day of the ship and keeps the stock of the island's shop. Tribute raises currentPrice
 * through UseItem until the ship is full or its hour comes; ChunkState then moves it out and back,
 * and ReSetTime opens the next day. The score reached picks a reward tier, and a score that earns
 * nothing gets the tribute back. Ship and shop are saved under two keys of one file, each on its
 * own.
 */
#include "economy/island/peng_lai_system.h"

#include "buildings/halls/sect_guardian_stone.h"
#include "core/other_tool.h"
#include "core/time/calendar.h"
#include "data/items/cost.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/saves/player_daily_system.h"
#include "data/saves/player_data.h"
#include "engine/particles/particles.h"
#include "sect/kingdom_manager.h"

using enum 船状态;

namespace {

constexpr std::string_view file = "PengLaiSystemData.es3", shipKey = "PengLaiSystemData",
                           shopKey = "PengLaiDuiHuanSaveData";
constexpr int doubleCount = 3;

// How many of one item the ship takes in a day: 50 of a 生产品, 30 of other resources, 10 of anything
// that is no resource.
int DailyAllowance(const ItemSO& item) {
  const auto* resource = dynamic_cast<const ResourceItemSO*>(&item);
  if (!resource) return 10;
  return resource->resourcesItemType == ResourcesItemType::生产品 ? 50 : 30;
}

}  // namespace

REFLECT(PengLaiSystem) { AUTHORED(topCloud, pengLaiSo); }

void PengLaiSystem::onStart() {
  data = PlayerData::ES3Load(shipKey, PengLaiSystemData{}, file);
  if (data.active) ShowUnlocked();
  SectGuardianStone::mOnSectLevel.add(this, [this](int level) {
    if (OpenIfDue(level)) ShowToPlayer();
  });
  KingdomManager& sect = *KingdomManager::singleton();  // the island's own record may have been lost
  // Opens without ShowToPlayer, unlike a level gained in play.
  sect.OnLoadEndCallback.add(this, [this, &sect] { OpenIfDue(sect.kingdomMgrData.kingdomLevel); });
}

void PengLaiSystem::Save() { PlayerData::ES3SaveAsync(this, shipKey, data, file); }

void PengLaiSystem::Active() {
  // Set before ReSetTime, which saves the record with it.
  data.active = true;
  ReSetTime();
  ShowUnlocked();
}

// True only for the call that opens the island, so ShowToPlayer runs once and not at each later
// level.
bool PengLaiSystem::OpenIfDue(int level) {
  const bool due = level >= KingdomManager::蓬莱岛解锁等级 && !data.active;
  if (due) Active();
  return due;
}

// ---- the timetable --------------------------------------------------------------------------------------------------

DailyTime& PengLaiSystem::发船时间Time() { return PlayerDailySystem::GetEveryDay23HTime(发船时间Str); }
DailyTime& PengLaiSystem::返港时间Time() { return PlayerDailySystem::GetEveryDayTime(返港时间Str); }
double PengLaiSystem::发船倒计时() { return 发船时间Time().TimeRight(); }
double PengLaiSystem::返港倒计时() { return 返港时间Time().TimeRight(); }

// Starts a new day: no tribute, newly picked items that count double, and both times set anew.
// Whatever needs the old tribute has to read it before.
void PengLaiSystem::ReSetTime() {
  data.doubleUpItem.clear();
  data.currentPrice = 0;
  data.usedItem.clear();
  for (const ItemSO* item :
       OtherTool::RandomPick(PlayerItemData::获得玩家能够通过建筑生产的所有加工材料(), doubleCount))
    data.doubleUpItem.push_back(item->Name);
  PlayerDailySystem::FlushEveryDay23HTime(发船时间Str);
  PlayerDailySystem::FlushEveryDayTime(返港时间Str);
  Save();
}

PengLaiSystem::ShipNews PengLaiSystem::ChunkState(int& price) {
  // Copied first, because ReSetTime sets currentPrice to 0 before the caller gets to use it.
  price = data.currentPrice;
  const bool departs = InPort() && 发船倒计时() < 0;
  if (departs) data.当前船状态 = 出行中;
  // If both times have passed since the last look, one call takes the ship out and back, and the
  // caller hears only Returned.
  if (InPort() || 返港倒计时() >= 0) return departs ? Departed : Nothing;

  data.当前船状态 = 在港口;
  data.上一次打开UI页面的船的状态 = 出行中;
  const bool sailed = CalculateRewards(price) != std::pair{0, 0};
  // With a tier reached, nothing is granted here, as the caller does that with ShipBackAward.
  // Otherwise the tribute itself is given back. ReSetTime is handed over in both cases, since
  // without it the passed times would bring the ship back again.
  Rewards::Grant(sailed ? ItemList() : ItemList(data.usedItem), [this] { ReSetTime(); });
  return Returned;
}

// ---- tribute and gifts ----------------------------------------------------------------------------------------------

bool PengLaiSystem::IsDouble(const ItemSO& item) const { return std::ranges::count(data.doubleUpItem, item.Name) > 0; }

int PengLaiSystem::AllowanceLeft(const ItemSO& item) const {
  const auto used = std::ranges::find(data.usedItem, item.Name, &ItemWithCountES3Data::itemName);
  return DailyAllowance(item) - (used == data.usedItem.end() ? 0 : used->count);
}

int PengLaiSystem::MostToOffer(const ItemSO& item) const {
  const int value = UnitValue(item);
  // Also keeps an item without value out of the division below.
  if (value <= 0 || !InPort()) return 0;
  // Rounded up, so that the last piece fills the ship: with 49950 reached and a value of 20, (50 +
  // 19) / 20 gives 3, and the ship ends at 50010.
  const int needed = (发船最大贡品数量 - data.currentPrice + value - 1) / value;
  return std::max(std::min({AllowanceLeft(item), needed, PlayerItemData::GetCount(item.Name)}), 0);
}

// Pays the items and books them as tribute. The cost is tried last, after the other checks have
// passed. The day's allowance is not looked at here but in MostToOffer. The state returned tells
// the caller whether this gift sent the ship off.
船状态 PengLaiSystem::UseItem(const std::string& itemName, int count, bool saveNow) {
  const ItemSO* item = PlayerItemData::GetItemSO(itemName);
  if (!item || count <= 0 || !InPort() || !Cost(itemName, count).TryPay()) return data.当前船状态;

  // One entry for each name, because AllowanceLeft reads only the first it finds.
  const auto used = std::ranges::find(data.usedItem, itemName, &ItemWithCountES3Data::itemName);
  if (used == data.usedItem.end())
    data.usedItem.push_back({itemName, count});
  else
    used->count += count;
  data.currentPrice += count * UnitValue(*item);
  if (data.currentPrice >= 发船最大贡品数量) data.当前船状态 = 出行中;
  if (saveNow) Save();
  return data.当前船状态;
}

蓬莱奖励 PengLaiSystem::FindMaxSmallerOrEqual(const std::vector<蓬莱奖励>& ascending, int target) {
  // The last tier not above the target. With tiers at 100 and 500, a target of 300 gives 100 and
  // 500 gives 500, while 50 gives an empty tier, whose score of 0 CalculateRewards takes as no
  // reward.
  const auto above = std::ranges::upper_bound(ascending, target, {}, &蓬莱奖励::价值总分);
  return above == ascending.begin() ? 蓬莱奖励{} : above[-1];
}

std::pair<int, int> PengLaiSystem::CalculateRewards(int valueScore) const {
  const 蓬莱奖励 tier = FindMaxSmallerOrEqual(pengLaiSo->蓬莱奖励List, valueScore);
  if (tier.价值总分 == 0) return {};
  return {tier.奖励1.count, tier.奖励2.count};
}

AwardUnits PengLaiSystem::ShipBackAward(int price) const {
  const auto [仙缘, 灵石] = CalculateRewards(price);
  logDebug("上贡：{0}", price);
  // The same test by which ChunkState returns the tribute, so a voyage brings either gifts or the
  // tribute, not both.
  if (仙缘 == 0 && 灵石 == 0) return {};
  return ItemWithCountEx::ToAwardUnits(ItemList{{"灵石", 灵石}, {"仙缘", 仙缘}});
}

// ---- the shop's stock -----------------------------------------------------------------------------------------------

PengLaiDuiHuanSaveData PengLaiDuiHuanSaveData::Load() {
  return PlayerData::ES3Load(shopKey, PengLaiDuiHuanSaveData{}, file);
}

void PengLaiDuiHuanSaveData::Save() const { PlayerData::ES3Save(shopKey, *this, file); }

void PengLaiDuiHuanSaveData::RadomDuiHuanItem(const PengLaiSO& island, size_t slots) {
  std::vector<PengLaiDuiHuanItem> offers;
  for (const 蓬莱兑换& offer : island.蓬莱兑换List)
    if (offer.物品) offers.push_back({offer.物品->Name, offer.stock});
  PengLaiDuiHuanItems = OtherTool::RandomSequence(std::move(offers), sharedRandom(), 1);  // the draw stays first
  // With 6 slots and 4 offers the stock has 4 entries, the same number that Fits expects.
  PengLaiDuiHuanItems.resize(std::min(slots, PengLaiDuiHuanItems.size()));
  _saveTime = UnixNow();
  Save();
}

bool PengLaiDuiHuanSaveData::Fits(const PengLaiSO& island, size_t slots) const {
  const auto& items = PengLaiDuiHuanItems;
  // Past this line neither list is empty, which the calls of front() below need.
  if (items.empty() || items.size() != std::min(slots, island.蓬莱兑换List.size())) return false;
  return island.FindOffer(items.front().itemName) == &island.蓬莱兑换List.front() &&
         std::ranges::all_of(items, [&](const auto& item) { return island.FindOffer(item.itemName) != nullptr; });
}

void PengLaiDuiHuanSaveData::RestockIfDue(const PengLaiSO& island, size_t slots) {
  if (_saveTime == 0) _saveTime = UnixNow();
  // A new record holds nothing and so does not fit, which fills it at once although its time has
  // only begun.
  if (UnixNow() >= HappenedAt(_saveTime) + island.刷新时间 || !Fits(island, slots)) RadomDuiHuanItem(island, slots);
}

void PengLaiDuiHuanSaveData::Sell(std::string_view itemName, int count) {
  const auto item = std::ranges::find(PengLaiDuiHuanItems, itemName, &PengLaiDuiHuanItem::itemName);
  // Nothing stops the stock at 0 here, so count must not exceed what is left.
  if (item != PengLaiDuiHuanItems.end()) item->stock -= count;
  Save();
}
