/*
 * Builds the rows of the shop's lists from the entries in shopSo and answers the clicks on them.
 * On start a panel hands each entry to a row, whose view method writes the captions and may tie
 * buttons to handlers. Rows that trade and rows that hand out coupons keep a count in ShopData
 * under a key built from the entry's own values, and read it back to decide whether their button
 * stays open. Whatever is granted goes through Give. Some handlers keep references into the shop
 * data, which has to outlive the rows.
 */
#include "economy/shops/old/windows/store_panels.h"

#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "engine/input/input.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "ui/framework/pop_msg_panel.h"
#include "ui/kit/asking.h"
#include "ui/kit/widget.h"

namespace {

std::string Joined(std::string_view name, int count) { return format("{0}{1}", name, count); }

// Makes one row per entry and lets view fill it. A method other than Viewer can be passed, so one
// row class can serve two kinds of entry. The row set is local because these lists are filled
// once; a list that is refilled keeps it as a member, like ShopCanvasGiftBagPopUp.
template <class Row, class Entry>
void List(const Ref<Row>& prefab, const std::vector<Entry>& entries, void (Row::*view)(const Entry&) = &Row::Viewer) {
  SelfGrowthPrefab<Row> rows;
  Fill(rows, prefab, entries, [view](Row& row, const Entry& entry) { (row.*view)(entry); });
}

void Give(const ItemList& items) {
  Rewards::Grant(items);
  for (const auto& [name, count] : items) logDebug("增加{0}{1} {2}", name, count, PlayerItemData::GetCount(name));
}

}  // namespace

REFLECT(ShopCanvasStorePanel) { AUTHORED(shopSo); }

// ---- resources, and advanced ones -----------------------------------------------------------------------------------

REFLECT(ShopCanvasTradeItem) { AUTHORED(button, text, text2); }

// Stores the trade before anything else, since the captions, the click handler and the lock all
// read trade_. An item without an ItemSO leaves the icon as it was. A price of 30 点券 reads 30点券,
// and a price of 0 reads 免费.
void ShopCanvasTradeItem::Show(Trade trade) {
  trade_ = std::move(trade);
  if (const ItemSO* item = PlayerItemData::GetItemSO(trade_.caption.name)) SetPicture(this, "icon", item->icon);
  text->text = Joined(trade_.caption.name, trade_.caption.count);
  text2->text = trade_.price.count > 0 ? toText(trade_.price.count) + trade_.price.name : "免费";
  OnClick(button, {this, &ShopCanvasTradeItem::BtnOnClick});
  LockIfTaken();
}

void ShopCanvasTradeItem::LockIfTaken() {
  const int taken = ShopData::GetValue(trade_.counter, 1);
  // Only a row marked firstFree that costs nothing can lock: price 0 with one taken is closed,
  // while price 10 stays open after five.
  button->interactable = !(trade_.firstFree && trade_.price.count == 0 && taken > 0);
  if (!button->interactable)
    logDebug("禁止点击：{0} + {1} + {2} + {3}", object().name, trade_.counter, taken, trade_.price.count);
}

void ShopCanvasTradeItem::BtnOnClick() {
  // When this returns false, neither the count nor the items change.
  if (!PayOrTell(Cost{trade_.price})) return;
  logDebug("扣减{0}{1}", trade_.price.count, trade_.price.name);
  // Read before the count goes up, because the double applies only while it is 0. With firstDouble
  // and 60 items, the first trade gives 120 and the next 60.
  const int taken = ShopData::GetValue(trade_.counter, 1);
  ShopData::SaveValue(trade_.counter, taken + 1);
  Give(trade_.items.Times(trade_.firstDouble && taken == 0 ? 2 : 1));
  LockIfTaken();
}

REFLECT(ShopCanvasResourceStoreItem) {}

void ShopCanvasResourceStoreItem::Viewer(const UnitShopResourceStoreSO& unit) {
  const ItemAmount item{unit.exchangeName, unit.exchangeCount};
  // The key holds the price and the item's name, so changing either in the data starts a new
  // count.
  Show({.counter = format("ShopCanvasResourceStoreItem{0}{1}", unit.repairStone, unit.exchangeName),
        .caption = item,
        .price = {"补天石", unit.repairStone},
        .items = {item},
        .firstFree = unit.firstFree});
}

REFLECT(ShopCanvasResourceStorePanel) { AUTHORED(itemPrefab, itemPrefab2); }

void ShopCanvasResourceStorePanel::onStart() {
  List(itemPrefab, shopSo->unitShopResourceStore);
  List(itemPrefab2, shopSo->unitShopResourceStoreSoulStone);
}

REFLECT(ShopCanvasAdvancedResourceItem) {}

void ShopCanvasAdvancedResourceItem::Viewer(const UnitShopAdvancedResourceSO& unit) {
  ItemList items;
  for (const UnitShopItemSO& item : unit.nameList) items.Add(item.name, item.count);
  Show({.counter = Joined("ShopCanvasAdvancedResourceItem", unit.point),
        .caption = {"高级招募令", unit.GetCount("高级招募令")},
        .price = {"点券", unit.point},
        .items = items,
        .firstFree = unit.firstFree});
}

void ShopCanvasAdvancedResourceItem::ViewerRepairStone(const UnitShopAdvancedResourceRepairStoneSO& unit) {
  const ItemAmount stones{"补天石", unit.count};
  // Its own prefix keeps this count apart from that of a bag with the same price.
  Show({.counter = Joined("ShopCanvasAdvancedResourceItemRepairStone", unit.point),
        .caption = stones,
        .price = {"点券", unit.point},
        .items = {stones},
        .firstFree = unit.firstFree,
        .firstDouble = unit.firstDouble});
}

REFLECT(ShopCanvasAdvancedResourcePanel) { AUTHORED(itemPrefab, itemPrefab2); }

void ShopCanvasAdvancedResourcePanel::onStart() {
  List(itemPrefab, shopSo->unitShopAdvancedResource);
  List(itemPrefab2, shopSo->unitShopAdvancedResourceRepairStone, &ShopCanvasAdvancedResourceItem::ViewerRepairStone);
}

// ---- fund -----------------------------------------------------------------------------------------------------------

REFLECT(ShopCanvasFundStoreItem) { AUTHORED(text, text2, text3, button1, button2, free); }

void ShopCanvasFundStoreItem::Viewer(const UnitShopFundStoreSO& unit, bool isFree) {
  free = isFree;
  text->text = format("宗门守护石{0}级", unit.level);
  text2->text = free ? Joined(unit.freeName1, unit.freeCount1) : Joined(unit.name1, unit.count1);
  text3->text = free ? Joined(unit.freeName2, unit.freeCount2) : Joined(unit.name2, unit.count2);
}

REFLECT(ShopCanvasFundStorePanel) { AUTHORED(itemPrefab); }

void ShopCanvasFundStorePanel::onStart() {
  SelfGrowthPrefab<ShopCanvasFundStoreItem> rows(itemPrefab.get());
  // Two rows per level, the free one first, so 5 levels make 10 rows. List can't do this, as it
  // makes one row per entry and passes the view method nothing else.
  for (const UnitShopFundStoreSO& level : shopSo->unitShopFundStore)
    for (bool isFree : {true, false}) rows.GetNext(true)->Viewer(level, isFree);
}

// ---- gifts for a video ----------------------------------------------------------------------------------------------

REFLECT(ShopCanvasWatchStarItem) { AUTHORED(text, text2, text3, button, button2, button3); }

void ShopCanvasWatchStarItem::Viewer(const UnitShopWatchStarSO& unit) {
  // Sets up one reward: locked at first, and locked again as it is taken, before the gift is
  // given. The handler outlives this call, so it copies the button reference and the gift.
  const auto offer = [this](Ref<Button> take, Text& caption, ItemAmount gift) {
    caption.text = Joined(gift.name, gift.count);
    take->interactable = false;
    OnClick(take, {this, [take, gift] {
                     take->interactable = false;
                     Give({gift});
                   }});
  };
  text->text = Joined("观星阁礼包", unit.adBag);
  offer(button, *text2, {unit.name1, unit.count1});
  offer(button2, *text3, {unit.name2, unit.count2});
  OnClick(button3, {this, [this] {
                      // One video opens both rewards. Taking one leaves the other open, and
                      // another video opens both again.
                      if (ShopCanvasAdVideo::VideoAd()) button->interactable = button2->interactable = true;
                    }});
}

REFLECT(ShopCanvasWatchStarPanel) { AUTHORED(itemPrefab); }

void ShopCanvasWatchStarPanel::onStart() { List(itemPrefab, shopSo->unitShopWatchStar); }

// ---- gift bags ------------------------------------------------------------------------------------------------------

REFLECT(ShopCanvasGiftBagPopUpItem) { AUTHORED(text, button); }

void ShopCanvasGiftBagPopUpItem::Viewer(const UnitShopGiftBagItem& unit) {
  text->text = unit.name;
  // The gift is given only if the whole of it fits: with a maximum of 10 and 2 in the gift, owning
  // 8 passes and owning 9 shows the message. The handler refers to unit, so the entry must live as
  // long as the row.
  OnClick(button, {this, [&unit] {
                     if (PlayerItemData::GetCount(unit.name) + unit.count <= unit.maxCount)
                       return Give(ItemList(unit.name, unit.count));
                     PopMsgPanel::singleton()->PopMsg("超出最大数量", Input::position(), 1, 0.3f);
                   }});
}

REFLECT(ShopCanvasGiftBagPopUp) { AUTHORED(itemPrefab); }

void ShopCanvasGiftBagPopUp::Viewer(const UnitShopGiftBagSO& unit) {
  Fill(selfGrowths, itemPrefab, unit.giftName, [](auto& row, const UnitShopGiftBagItem& gift) { row.Viewer(gift); });
}

REFLECT(ShopCanvasGiftBagItem) { AUTHORED(button, itemPrefab, itemPrefab2); }

void ShopCanvasGiftBagItem::Viewer(const UnitShopGiftBagSO& unit) {
  SetText(this, "名", unit.name);
  OnClick(button, {this, [this, &unit] {
                     // Fills the shared list before the window appears, so it opens on this bag's
                     // gifts.
                     itemPrefab->Viewer(unit);
                     SetShown(itemPrefab2, true);
                   }});
}

REFLECT(ShopCanvasGiftBagPanel) { AUTHORED(itemPrefab, itemPrefab2, button); }

void ShopCanvasGiftBagPanel::onStart() {
  List(itemPrefab, shopSo->unitShopGiftBag);
  OnClick(button, {itemPrefab2, &ShopCanvasPopup::Close});
}

// ---- cards ----------------------------------------------------------------------------------------------------------

REFLECT(ShopCanvasCardZoneItem) { AUTHORED(button, textName, textDescription, textBtn); }

void ShopCanvasCardZoneItem::Viewer(const UnitShopCardZoneSO& unit) {
  textName->text = unit.name;
  textDescription->text = unit.description;
  // free wins over point: an entry with both still reads 免费.
  textBtn->text = unit.free ? "免费" : format("{0}点券", unit.point);
}

REFLECT(ShopCanvasCardZonePanel) { AUTHORED(itemPrefab); }

void ShopCanvasCardZonePanel::onStart() { List(itemPrefab, shopSo->unitShopCardZone); }

// ---- coupons --------------------------------------------------------------------------------------------------------

REFLECT(ShopCanvasPointRechargeItem) { AUTHORED(button, text); }

void ShopCanvasPointRechargeItem::Viewer(const UnitShopAddPoint& unit) {
  // Must come first, as Counter and LockIfSpent read the entry through this pointer.
  selfUnit = &unit;
  text->text = format("{0}点券", unit.point);
  OnClick(button, {this, &ShopCanvasPointRechargeItem::BtnOnClick});
  LockIfSpent();
}

std::string ShopCanvasPointRechargeItem::Counter() const {
  return format("ShopCanvasPointRechargeItem{0}{1}", selfUnit->point, selfUnit->maxCount);
}

// Closes the button once the saved count reaches maxCount, and answers whether it did. With a
// maximum of 3, counts 0 to 2 stay open and 3 locks. A limitType below 1 means no limit.
bool ShopCanvasPointRechargeItem::LockIfSpent() {
  const bool spent =
      selfUnit->limitType >= 1 && ShopData::GetValue(Counter(), selfUnit->limitType) >= selfUnit->maxCount;
  if (spent) logDebug("已经达到最大次数");
  button->interactable = !spent;
  return spent;
}

void ShopCanvasPointRechargeItem::BtnOnClick() {
  logDebug("此处弹广告");
  if (LockIfSpent()) return;
  const int taken = ShopData::GetValue(Counter(), selfUnit->limitType);
  logDebug("可以兑换{0}", taken);
  ShopData::SaveValue(Counter(), taken + 1);
  Give(ItemList("点券", selfUnit->point));
  // Locks the row at once if this was the last one allowed.
  LockIfSpent();
}

REFLECT(ShopCanvasPointRechargePanel) { AUTHORED(itemPrefab); }

void ShopCanvasPointRechargePanel::onStart() { List(itemPrefab, shopSo->unitShopAddPoint); }
