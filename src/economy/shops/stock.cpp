/*
 * Sells goods from either the shop or an exchange, depending on whether exchange_ is set. Buy asks
 * for a refusal first, then books the count, and only then lets the goods take effect, so a
 * refused purchase books nothing.
 */
#include "economy/shops/stock.h"

#include "core/other_tool.h"
#include "core/tell_player.h"
#include "economy/shops/dui_huan_system.h"
#include "economy/shops/shop_system.h"

int Stock::Left(const 商品& goods) const {
  return exchange_ ? DuiHuanSystem::singleton()->GetItemStock(*exchange_, goods) : ShopSystem::singleton()->Left(goods);
}

bool Stock::Doubles(const 商品& goods) const { return !exchange_ && ShopSystem::singleton()->Doubles(goods); }

void Stock::Count(const 商品& goods, int count) const {
  if (exchange_) return DuiHuanSystem::singleton()->UpdateStock(*exchange_, goods, count);
  ShopSystem::singleton()->Count(goods, count);
  if (const auto* card = goods.As<特权卡>()) ShopSystem::singleton()->StartCard(*card);
}

// An empty text means the purchase may go ahead. Stock is asked first, then the price, then the
// goods' own hindrance.
std::string Stock::Refusal(const 商品& goods, int count) const {
  if (Left(goods) < count) return exchange_ ? "库存不足" : "购买" + goods.商品名 + "的数量超过上限";
  if (const auto lacking = goods.CostOf(count).Lacking()) return *lacking + "不足";
  return goods.Hindrance();
}

std::optional<AwardUnits> Stock::Buy(const 商品& goods, int count) const {
  if (count < 1) return std::nullopt;
  if (const std::string refusal = Refusal(goods, count); !refusal.empty()) return TellPlayer(refusal), std::nullopt;

  // Asked before Count, which uses the double up. Buying 3 with it brings 4.
  const bool doubles = Doubles(goods);
  Count(goods, count);
  AwardUnits rows = goods.生效(count);
  return doubles ? OtherTool::ArrayAdd(std::move(rows), goods.Deliver(1)) : rows;
}
