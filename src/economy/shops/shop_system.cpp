/*
 * Keeps one saved record per goods name and works out from it how many more can be bought. Records
 * are made when first asked for, and asking how many are left may also start a new period, so a
 * mere question can write the save. Count books a purchase; for a card, StartCard then moves the
 * record's start to the moment of purchase, from which DaysLeft counts.
 */
#include "economy/shops/shop_system.h"

#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/saves/player_daily_system.h"
#include "data/saves/player_data.h"
#include "economy/mail/privilege_card_system.h"
#include "modes/training/skill_training_quest_system.h"
#include "notices/red_dots.h"

namespace {

constexpr const char* saveKey = "ShopSaveData";
constexpr int secondsADay = 86400;

// True while a free item in the given list can still be taken. Without a ShopSystem the answer is
// false.
template <auto rows>
bool GiftWaits() {
  const auto shop = ShopSystem::singleton();
  if (!shop) return false;
  for (const auto& row : shop->shoppingSo->*rows)
    for (const 商品& goods : row.list)
      if (goods.IsFree() && shop->IsCanBuy(goods)) return true;
  return false;
}

// Nothing reads this array; initialising it is what registers the two polls.
[[maybe_unused]] const bool polled[] = {RedDots::Poll(RedDotType::礼包商店, GiftWaits<&ShoppingSO::礼包商店>),
                                        RedDots::Poll(RedDotType::资源商店, GiftWaits<&ShoppingSO::资源商店>)};

}  // namespace

REFLECT(ShopSystem) { AUTHORED(shoppingSo); }

void ShopSystem::DataLoad() { _shopSaveData = PlayerData::ES3Load(saveKey, _shopSaveData); }

void ShopSystem::Save() const { PlayerData::ES3Save(saveKey, _shopSaveData); }

ShopSaveData& ShopSystem::CheckSaveData(const 商品& goods) {
  if (!_shopSaveData.ContainsKey(goods.商品名)) {
    // The first period starts when the goods are first looked up, not when they are bought.
    _shopSaveData.Add(goods.商品名, {.GoodsName = goods.商品名, .LastFlushTime = UnixNow()});
    Save();
  }
  return *_shopSaveData.Find(goods.商品名);
}

int ShopSystem::Left(const 商品& goods) {
  ShopSaveData& record = CheckSaveData(goods);
  if (goods.是否刷新) RenewIfDue(goods, record);
  return goods.每次可兑换次数 - record.BuyCount;
}

void ShopSystem::RenewIfDue(const 商品& goods, ShopSaveData& record) const {
  const int period = static_cast<int>(goods.刷新时间真);
  const Date start = Happened(record.LastFlushTime).date();
  const int days = toInt((NetworkTime::ToDay() - start) / secondsADay);
  // With period 0 a used count is cleared on each call; otherwise nothing happens until enough
  // days have passed.
  if (period == 0 ? record.BuyCount == 0 : days < period) return;
  record.BuyCount = 0;
  // Moves the start by whole periods to keep the rhythm: with a period of 7 and 16 days gone, it
  // moves 14 days.
  record.LastFlushTime = start.plusDays(period == 0 ? 0 : days / period * period).toUnix();
  Save();
}

bool ShopSystem::Doubles(const 商品& goods) {
  const auto* doubling = goods.As<可能多倍的商品>();
  return doubling && doubling->是否多倍 && CheckSaveData(goods).FirstX2;
}

void ShopSystem::Count(const 商品& goods, int count) {
  ShopSaveData& record = CheckSaveData(goods);
  record.BuyCount += count;
  if (Doubles(goods)) record.FirstX2 = false;
  Save();
}

void ShopSystem::StartCard(const 特权卡& card) {
  PrivilegeCardSystem::singleton()->Begin(card.商品名);
  RunCard(card, UnixNow());
}

void ShopSystem::RunCard(const 特权卡& card, int64_t start) {
  ShopSaveData& record = CheckSaveData(card);
  // Leaves a count that is already booked alone, and makes it 1 where none was.
  record.BuyCount = std::max(record.BuyCount, 1);
  record.LastFlushTime = start;
  Save();
  const bool forGood = card.商品名 == "宗门永久卡";
  if (forGood) logDebug("购买宗门永久卡");
  if (forGood || card.商品名 == "宗门月卡") SkillTrainingQuestSystem::Attempts().AddCount(2);
}

int ShopSystem::DaysLeft(const 特权卡& card) {
  const double held = NetworkTime::GetDateTime() - Happened(CheckSaveData(card).LastFlushTime);
  // A card of 30 days held for exactly 3 gives 27.
  return static_cast<int>(card.刷新时间真) - toInt(held / secondsADay);
}
