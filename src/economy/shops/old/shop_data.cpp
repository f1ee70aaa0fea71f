/*
 * Keeps the older shop's purchase counters in the player's save and divides its prize wheel by the
 * authored rates. A counter is two texts, name + "count" and name + "date", and the second decides
 * whether the first still holds. SaveValue writes a fixed marker there and SaveToday the current
 * day, so a counter should be read by the getter that matches its last save.
 */
#include "economy/shops/old/shop_data.h"

#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "data/tables/setting_date.h"
#include "engine/files/json.h"

namespace {

// The same text at every call, so what carries it does not lapse with time.
std::string LimitMarker() { return toJson(Days{}); }

int Count(const std::string& name) { return ShopData::JsonData().GetIntValue(name + "count"); }
std::string Marker(const std::string& name) { return ShopData::JsonData().GetStringValue(name + "date"); }

void Write(const std::string& name, int count, std::string marker) {
  ShopData::JsonData().SetStringValue(name + "count", toText(count));  // also over what is no number
  // Save goes along with the second write only, when count and marker are both in place; saved
  // earlier, a new count could stand beside an old marker.
  ShopData::JsonData().SetStringValue(name + "date", std::move(marker), &ShopData::Save);
}

}  // namespace

int UnitShopAdvancedResourceSO::GetCount(std::string_view name) const {
  const auto found = std::ranges::find(nameList, name, &UnitShopItemSO::name);
  return found == nameList.end() ? 0 : found->count;
}

bool UnitShopGiftBagSO::Buy() const { return logDebug("point {0}", PlayerItemData::GetCount("点券")), true; }

REFLECT(ShopSO) {
  AUTHORED(unitShopGiftPackage, unitShopStarObservationGiftPackage, unitShopAddPoint, unitShopAdvancedResource,
           unitShopAdvancedResourceRepairStone, unitShopResourceStore, unitShopResourceStoreSoulStone,
           unitShopFundStore, unitShopWatchStar, unitShopGiftBag, unitShopPointDrawing, unitShopCardZone);
}

float ShopSO::SumRate() const {
  float sum = 0;
  for (const UnitShopPointDrawingSO& prize : unitShopPointDrawing) sum += prize.rate;
  return sum;
}

size_t ShopSO::PrizeAt(int place) const {
  const float sum = SumRate();
  float bound = 0;
  // With rates 1 and 3 the first bound is 1 / 4 * 10000 = 2500: place 2499 wins prize 0 and place
  // 2500 prize 1. The last prize is not compared but takes the rest, so rounding leaves no place
  // without a prize. The list must not be empty.
  for (size_t i = 0; i + 1 < unitShopPointDrawing.size(); ++i) {
    bound += unitShopPointDrawing[i].rate / sum * wheelPlaces;
    if (static_cast<float>(place) < bound) return i;
  }
  return unitShopPointDrawing.size() - 1;
}

SaveJsonData& ShopData::JsonData() { return PlayerData::LoadJsonPlayerData(PlayerDataType::shopExchange); }

void ShopData::Save() { PlayerData::SaveJsonPlayerData(PlayerDataType::shopExchange); }

int ShopData::GetValue(const std::string& name, int limitType) {
  const int count = Count(name);  // the first look makes the counter
  // With -1 the count holds whatever its marker. Otherwise one last written by SaveToday reads as
  // 0.
  return limitType == -1 || Marker(name) == LimitMarker() ? count : 0;
}

void ShopData::SaveValue(const std::string& name, int count) { Write(name, count, LimitMarker()); }

int ShopData::GetToday(const std::string& name) {
  const int count = Count(name);
  const auto day = Date::parse(Marker(name));
  // A missing or unreadable date gives 0. A day later than today still counts, so a clock set back
  // does not reset the counter.
  return day && Happened(*day) >= NetworkTime::ToDay() ? count : 0;
}

// Takes the new total, not an increment.
void ShopData::SaveToday(const std::string& name, int count) { Write(name, count, DayStamp(NetworkTime::ToDay())); }
