/*
 * Carries a purchase from the click to the reward popup. Offer checks the stock and opens
 * BuyItemCanvas, whose buy callback leads to BuyGoods; a window may also call BuyGoods directly.
 * Stock::Buy yields the reward rows, which go either through CallDisciple or straight to
 * ShowAwardCanvas. No state is kept here between calls.
 */
#include "economy/shops/windows/selling.h"

#include "buildings/auto_factory.h"
#include "buildings/simple_buildings.h"
#include "core/tell_player.h"
#include "data/tables/prefab_manager.h"
#include "disciples/quality_weight.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "ui/buildings/halls/ge_long_canvas.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/award_unit.h"

namespace {

constexpr std::string_view discipleToken = "天骄弟子招募令";

std::string SoldOutText(Stock stock, const 商品& goods) {
  if (stock.IsExchange()) return goods.商品名 + " 已售罄";
  const bool pack = goods.As<礼包>();
  if (goods.刷新时间真 == 时效::永久) return pack ? "已经卖完啦！该商品不会重置库存" : "无法购买,该商品不会重置库存";
  return format(pack ? "已经卖完啦！每{0}刷新 {1} 个库存" : "无法购买,每{0}刷新一次,每次可购买 {1} 个",
                goods.刷新时间真, goods.每次可兑换次数);
}

// The reward count covers the doubled unit too, while the price does not: where Doubles gives 1,
// buying 3 of a goods with 10 pieces says 10 * (3 + 1) = 40, at TotalPrice(3). The list must not
// be empty, since at(0) throws; Offer checks that first.
std::string Sentence(Stock stock, const 商品& goods, int count) {
  const ItemWithCount& first = goods.物品列表.at(0);
  const int64_t units = count + stock.Doubles(goods);
  return format(stock.IsExchange() ? "花费{0} {1} 兑换{2}个{3}" : "花费{0} {1} 购买{2}个{3}", goods.TotalPrice(count),
                goods.价格.item->Name, first.count * units, first.item->Name);
}

void OpenStorage(const Building& building) {
  const BuildType tab = building.get<AutoFactory>()          ? BuildType::AutoFactory
                        : building.get<DecorativeBuilding>() ? BuildType::Decorative
                                                             : BuildType::Factory;
  CanvasManager::LeaveFor<BuildEditCanvas>({unowned, [tab](BuildEditCanvas& bar) { bar.OpenBuildFrame(tab); }});
}

// One token is spent on the spot; the rest of the purchase shows when its disciple has come.
bool CallDisciple(AwardUnits rows) {
  // rows is a copy, so BuyGoods still has the full list to show when this returns false. The row
  // is looked up before TryPay, so nothing is paid without a token among the rewards.
  const auto token = std::ranges::find(rows, discipleToken, &AwardItemsShowUnit::name);
  if (token == rows.end() || !Cost(discipleToken, 1).TryPay()) return false;
  // With 3 tokens bought, 2 stay in the list; a single one leaves no row, and ShowAwardCanvas
  // shows nothing for an empty list.
  if (--token->count < 1) rows.erase(token);
  GeLongCanvas::Call({{角色品质::天骄, 1}}, {unowned, [rows] { Selling::ShowAwardCanvas(rows); }});
  return true;
}

}  // namespace

bool Selling::InStockOrTell(Stock stock, const 商品& goods) {
  if (stock.Left(goods) > 0) return true;
  TellPlayer(SoldOutText(stock, goods));
  return false;
}

void Selling::Offer(Stock stock, const 商品& goods, Callback<std::string(int)> sentence) {
  if (!InStockOrTell(stock, goods) || goods.物品列表.empty()) return;
  if (!sentence) sentence = {unowned, [stock, &goods](int count) { return Sentence(stock, goods, count); }};
  const auto buy = [stock, &goods](int count) { return BuyGoods(stock, goods, count); };
  BuyItemCanvas::Present(
      CanvasType::PopUpPanel,
      GoodsOffer{
          .i商品 = &goods, .buyCallBack = {unowned, buy}, .refreshContent = sentence, .maxNum = stock.Left(goods)});
}

bool Selling::BuyGoods(Stock stock, const 商品& goods, int count) {
  const auto rows = stock.Buy(goods, count);
  if (rows && !CallDisciple(*rows)) ShowAwardCanvas(*rows);
  return rows.has_value();
}

void Selling::ShowAwardCanvas(const AwardUnits& showUnits) {
  if (showUnits.empty()) return;
  Callback<void()> onClose;
  // Each building found overwrites onClose, so the last one among the rows decides which tab
  // opens.
  for (const AwardItemsShowUnit& row : showUnits)
    if (const Building* building = PrefabManager::buildings[row.name])
      onClose = {unowned, [building] { OpenStorage(*building); }};
  AwardItemsCanvas::Present(CanvasType::PopUpPanel, "获得奖励", showUnits, onClose);
}
