// What he takes and buys in the shop and the exchanges, and what he uses up in the bag.
#include "data/items/player_item_data.h"
#include "economy/draws/windows/coupon_canvases.h"
#include "economy/items/synthesis.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "economy/items/windows/use_item_canvases.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/windows/ji_jin_default_canvas.h"
#include "economy/shops/windows/shop_default_canvas.h"
#include "economy/shops/windows/shop_dui_huan_canvas.h"
#include "economy/shops/windows/shop_pages.h"
#include "engine/text/text.h"
#include "modes/hub/windows/quest_canvas.h"
#include "modes/nian/windows/envelope_pages.h"
#include "modes/nian/windows/nian_shou_canvas.h"
#include "plans.h"
#include "ui/buildings/halls/warehouse_canvas.h"
#include "veteran.h"

using namespace Plans;

namespace {

constexpr int kindsInAVisit = 3, mostOfAKind = 5;

// How many of them he could take home.
int WithinMeans(Stock stock, const 商品& goods) {
  int count = std::min(stock.Left(goods), mostOfAKind);
  while (count > 0 && !goods.CostOf(count).CanPay()) --count;
  return count;
}

bool HoldsBuilding(const 商品& goods) { return goods.As<礼包>() && !goods.As<礼包>()->builds.empty(); }

// 补天石 he keeps, and he wants nothing that has to be worn or set up.
bool Tempts(Stock stock, const 商品& goods) {
  if (goods.As<服装>() || HoldsBuilding(goods)) return false;
  return (goods.IsFree() || goods.价格.item->Name != "补天石") && WithinMeans(stock, goods) > 0;
}

template <class Rows>
std::vector<const 商品*> GoodsOf(const Rows& rows) {
  std::vector<const 商品*> all;
  for (const auto& row : rows)
    for (const 商品& goods : row.list) all.push_back(&goods);
  return all;
}

// The button of their card in the window on top. The year beast's stall has cards of its own, in the order of its goods.
const Button* ButtonOf(const 商品& goods) {
  const BaseCanvas* window = Novice::TopWindow();
  if (!window) return nullptr;
  for (const ShopUnit* card : window->object().allBelow<ShopUnit>())
    if (card->NameText->text == goods.商品名) return card->button;
  const auto stall = window->getBelow<NianShouDuiHuanCanvas>();
  if (!stall) return nullptr;
  const auto& stock = DuiHuanSystem::singleton()->GetDuiHuanSo(DuiHuanType::新年年兽兑换)->兑换行s.at(0).商品s;
  auto buttons = stall->object().allBelow<Button>();
  std::erase_if(buttons, [](const Button* button) { return button->object().name != "兑换按钮Btn"; });
  const auto index = static_cast<size_t>(&goods - stock.data());
  return index < buttons.size() ? buttons[index] : nullptr;
}

std::vector<const 商品*> TemptingIn(DuiHuanType exchange) {
  std::vector<const 商品*> tempting;
  for (const 兑换行& line : DuiHuanSystem::singleton()->GetDuiHuanSo(exchange)->兑换行s)
    for (const 商品* goods : line.Goods())
      if (Tempts(Stock::Exchange(exchange), *goods)) tempting.push_back(goods);
  return tempting;
}

// Loose pages into books, and the awakening pills that none of his five takes into better ones.
bool IsWorthMelting(const ItemSO& item) {
  const HeChengUnit* recipe = HeChengTable::Find(item.Name);
  return recipe && Held(item.Name) >= recipe->合成数量 && (!recipe->输出物品 || item.Name == "普通通脉神丹");
}

bool IsBox(const ItemSO& item) {
  return dynamic_cast<const OptionalItemSO*>(&item) || dynamic_cast<const RandomItemSO*>(&item);
}

}  // namespace

// ---- buying ---------------------------------------------------------------------------------------------------------

// From the shelves in view. What is free comes without a question.
bool Veteran::Purchase(Stock stock, const 商品& goods) {
  const int before = stock.Left(goods), count = WithinMeans(stock, goods);
  if (count == 0 || !Press(ButtonOf(goods))) return false;
  Wait(0.6);
  if (const auto* howMany = OnTop<BuyItemCanvas>()) {
    for (int chosen = 1; chosen < count; ++chosen) Press(howMany->addBtn);
    Press(howMany->buyBtn);
  } else if (const auto* contents = OnTop<ShopBuyPopCanvas>()) {
    Press(contents->buyBtn);
  }
  Acknowledge();
  return Did(stock.IsExchange() ? "exchanges" : "purchases", stock.Left(goods) < before);
}

void Veteran::Shop() {
  auto* toad = Open<DianQuanDefaultCanvas>("MainCanvas.OpenShopPanel");
  if (!toad) return;
  DrawCoupons(*toad);
  auto* shop = Open<ShopDefaultCanvas>(toad->belowButtonComponent->shopBtn);
  if (!shop) return;
  const auto browse = [this](const Ref<Button>& tab, std::vector<const 商品*> shelves) {
    std::erase_if(shelves, [](const 商品* goods) { return !Tempts(Stock::Shop(), *goods); });
    if (shelves.empty() || !Press(tab)) return;
    for (const 商品* goods : shelves) Purchase(Stock::Shop(), *goods);
  };
  const ShoppingSO& goods = *ShopSystem::singleton()->shoppingSo;
  browse(shop->礼包Btn, GoodsOf(goods.礼包商店));
  browse(shop->高级商店Btn, GoodsOf(goods.高级商店));
  browse(shop->资源商店Btn, GoodsOf(goods.资源商店));
  ClaimFunds(*shop->getBelow<BelowButtonComponent>());
}

// For the album: some buildings come only in a pack. Its rewards lead to the storage.
void Veteran::Splurge() {
  for (const 商品* pack : GoodsOf(ShopSystem::singleton()->shoppingSo->礼包商店)) {
    if (!HoldsBuilding(*pack) || Stock::Shop().Left(*pack) < 1 || !Affords(pack->CostOf(1))) continue;
    if (!Follow({"MainCanvas.OpenShopPanel", "页/商城", "页签/礼包"}) || !Purchase(Stock::Shop(), *pack)) continue;
    if (Step("存货")) Acknowledge(), Wait(1);  // its sign opens
  }
}

// He watches no videos.
void Veteran::DrawCoupons(DianQuanDefaultCanvas& toad) {
  const Ref<Button> draw = Coupons::Data().firstFree ? toad.tenDrawBtn : toad.oneDrawBtn;
  auto* coupons = draw->interactable ? Open<DrawDianQuanCanvas>(draw) : nullptr;
  if (!coupons) return;
  Wait(1);
  Did("coupons", Press(coupons->closeBtn) && Shown<DianQuanDefaultCanvas>());
}

void Veteran::ClaimFunds(const BelowButtonComponent& bar) {
  for (JiJinType fund : {JiJinType::宗门建设基金, JiJinType::弟子修炼基金}) {
    if (!JiJinSystem::singleton()->RewardWaits(fund)) continue;
    auto* page = OnTop<JiJinDefaultCanvas>() || Press(bar.jiJinBtn) ? Shown<JiJinDefaultCanvas>() : nullptr;
    if (!page || !Press(fund == JiJinType::宗门建设基金 ? page->zongMenBtn : page->diZiBtn)) return;
    for (const JiJinUnit* cell : page->object().allBelow<JiJinUnit>())
      if (cell->redDotImage && cell->redDotImage->active()) Claimed(Press(cell));
  }
}

// ---- the exchanges --------------------------------------------------------------------------------------------------

// He goes to one only when he can pay for something there, and takes whatever catches his eye.
void Veteran::Barter() {
  const auto visit = [this](DuiHuanType exchange, const Test& wayThere) {
    std::vector<const 商品*> tempting = TemptingIn(exchange);
    if (tempting.empty() || !wayThere()) return;
    Wait(1);
    for (int kinds = 0; kinds < kindsInAVisit && !tempting.empty(); ++kinds) {
      const 商品* goods = OtherTool::RandomPick(tempting, chance_);
      Purchase(Stock::Exchange(exchange), *goods);
      std::erase(tempting, goods);
    }
  };
  using enum DuiHuanType;
  visit(师门商店, [this] { return Follow({"DrawHumanBtnOnClick", "OpenDuiHuanCanvas"}); });
  visit(秘境兑换, [this] { return IsOpen(Mode::秘境) && OpenDoor(QuestType::秘境探险) && Step("OpenMiJinDuiHuan"); });
  visit(仙门商店, [this] { return EnterConvention() && Step("OpenXianMenDuiHuan"); });
  visit(新年年兽兑换, [this] { return EnterFestival() && Step("NianShouCanvas.ShowOtherOnClick(3)"); });
}

// ---- the bag --------------------------------------------------------------------------------------------------------

// With the bag open, and its pages where he left them.
bool Veteran::PressInBag(WarehouseCanvas& bag, const ItemSO& item) {
  const auto place = std::ranges::find(bag.unitDatas, &item, &WarehouseItemUnitUIData::item) - bag.unitDatas.begin();
  if (place == std::ssize(bag.unitDatas)) return Miss(item.Name + " in the bag");
  const auto page = [&] { return std::atoi(std::string(bag.pageText->text).c_str()) - 1; };
  while (page() != place / bag.onePageCount)
    if (!Press(page() < place / bag.onePageCount ? "WarehouseCanvas.NextPage" : "WarehouseCanvas.LastPage"))
      return false;
  return Press(bag.object().allBelow<WarehouseItemUnitUI>().at(static_cast<size_t>(place % bag.onePageCount))->btn);
}

void Veteran::Unpack() {
  std::vector<const ItemSO*> items;
  for (const auto& [name, count] : PlayerItemData::GetData())
    if (const ItemSO* item = count > 0 ? PlayerItemData::GetItemSO(name) : nullptr)
      if (IsWorthMelting(*item) || IsBox(*item)) items.push_back(item);
  for (const ItemSO* item : items) {
    auto* bag =
        OnTop<WarehouseCanvas>() || Press("MainCanvas.WarehouseOpenBtnOnClick") ? Shown<WarehouseCanvas>() : nullptr;
    if (!bag || !PressInBag(*bag, *item)) return;
    IsBox(*item) ? Did("boxes from the bag", EmptyBoxes(*item)) : Did("syntheses", Melt(*item));
    Acknowledge();
  }
}

bool Veteran::Melt(const ItemSO& item) {
  auto* furnace = Shown<HeChengCanvas>();
  if (!furnace) return false;
  const int batches = std::min(Held(item.Name) / HeChengTable::Find(item.Name)->合成数量, mostOfAKind);
  for (int chosen = 1; chosen < batches; ++chosen) Press(furnace->addBtn);
  return Press(furnace->heChengBtn);
}

// Where he may choose he takes any; elsewhere a tap on a cell would only explain it.
bool Veteran::EmptyBoxes(const ItemSO& box) {
  auto* lid = Shown<OptionalItemCanvas>();
  if (!lid) return false;
  if (dynamic_cast<const OptionalItemSO*>(&box))
    Press(OtherTool::RandomPick(lid->unitPrent->allBelow<Button>(), chance_));
  return Press(lid->领取全部Btn);
}
