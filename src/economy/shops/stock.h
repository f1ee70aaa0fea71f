// Where goods are sold from, and the one purchase over it: ask, count, pay and grant, all saved in the same step.
//
//   if (auto rows = Stock::Shop().Buy(goods, 3)) ...      // with popups and rewards: windows/selling.h
#pragma once

#include <optional>

#include "economy/shops/goods.h"

enum class DuiHuanType : int;

class Stock {
 public:
  static Stock Shop() { return {}; }
  static Stock Exchange(DuiHuanType type) {
    Stock stock;
    stock.exchange_ = type;
    return stock;
  }

  bool IsExchange() const { return exchange_.has_value(); }
  int Left(const 商品& goods) const;      // below 1: sold out
  bool Doubles(const 商品& goods) const;  // the next purchase brings one unit more; only the shop does that

  // What came. Or the player is told why not, and nothing has changed.
  std::optional<AwardUnits> Buy(const 商品& goods, int count) const;

 private:
  std::string Refusal(const 商品& goods, int count) const;
  void Count(const 商品& goods, int count) const;

  std::optional<DuiHuanType> exchange_;
};
