// A purchase as the player sees it, for every window that sells goods.
//
//   Selling::Offer(Stock::Exchange(DuiHuanType::新年年兽兑换), goods);   // how many? then buys
//   if (Selling::BuyGoods(Stock::Shop(), goods, 1)) Refresh();
#pragma once

#include "economy/shops/stock.h"

struct Selling {
  // False when none is left, and the player has been told.
  static bool InStockOrTell(Stock stock, const 商品& goods);

  // Asks how many. The goods must outlive the popup, as authored ones do. Without a sentence: that of the stock.
  static void Offer(Stock stock, const 商品& goods, Callback<std::string(int)> sentence = {});

  // Stock::Buy, and then the rewards on screen.
  static bool BuyGoods(Stock stock, const 商品& goods, int count);
  // Closing it leads to the storage when a building is among the rows.
  static void ShowAwardCanvas(const AwardUnits& showUnits);
};
