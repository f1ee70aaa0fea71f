// The seven panels of the older shop that list offers, each with its row. A panel fills itself once, when it first shows.
#pragma once

#include "core/self_growth_prefab.h"
#include "data/items/cost.h"
#include "economy/shops/old/shop_data.h"
#include "economy/shops/old/windows/shop_canvas.h"

// The base of the shop's panels. Each of them reads shopSo in onStart without a check, so it must
// be assigned before the panel starts.
class ShopCanvasStorePanel : public ShopCanvasMainPanel {
  CLASS(ShopCanvasStorePanel, ShopCanvasMainPanel)
 public:
  const ShopSO* shopSo = nullptr;
};

// A row that trades one currency for items, and counts how often.
class ShopCanvasTradeItem : public Component {
  CLASS(ShopCanvasTradeItem, Component)
 public:
  Ref<Button> button;
  Ref<Text> text, text2;  // what it gives, and its price

 protected:
  // What one row sells, built by a derived row and handed to Show. Fields left out of the
  // initialiser keep their defaults, so a plain row needs neither flag.
  struct Trade {
    // The ShopData key of the count. It must come out the same each time the row is built, or the
    // count is lost.
    std::string counter;
    ItemAmount caption, price;
    ItemList items;
    // firstFree lets a price of 0 be taken once; firstDouble doubles the items while the count is
    // 0.
    bool firstFree = false, firstDouble = false;
  };
  // Derived rows call this from their view method; until then trade_ is empty and the button has
  // no handler from here.
  void Show(Trade trade);

 private:
  void BtnOnClick();
  // Runs when the row is shown and again after each trade, to bring the button in line with the
  // count.
  void LockIfTaken();

  Trade trade_;
};

class ShopCanvasResourceStoreItem : public ShopCanvasTradeItem {
  CLASS(ShopCanvasResourceStoreItem, ShopCanvasTradeItem)
 public:
  void Viewer(const UnitShopResourceStoreSO& unit);
};

class ShopCanvasResourceStorePanel : public ShopCanvasStorePanel {
  CLASS(ShopCanvasResourceStorePanel, ShopCanvasStorePanel)
 public:
  // The panel draws two lists: itemPrefab repeats for unitShopResourceStore, itemPrefab2 for
  // unitShopResourceStoreSoulStone.
  Ref<ShopCanvasResourceStoreItem> itemPrefab, itemPrefab2;
  void onStart() override;
};

class ShopCanvasAdvancedResourceItem : public ShopCanvasTradeItem {
  CLASS(ShopCanvasAdvancedResourceItem, ShopCanvasTradeItem)
 public:
  void Viewer(const UnitShopAdvancedResourceSO& unit);
  // Takes the second kind of entry, the one that can also double its first purchase.
  void ViewerRepairStone(const UnitShopAdvancedResourceRepairStoneSO& unit);
};

class ShopCanvasAdvancedResourcePanel : public ShopCanvasStorePanel {
  CLASS(ShopCanvasAdvancedResourcePanel, ShopCanvasStorePanel)
 public:
  Ref<ShopCanvasAdvancedResourceItem> itemPrefab, itemPrefab2;
  void onStart() override;
};

// Only shows its rewards.
class ShopCanvasFundStoreItem : public Component {
  CLASS(ShopCanvasFundStoreItem, Component)
 public:
  Ref<Text> text, text2, text3;
  Ref<Button> button1, button2;
  // Set by Viewer, and picks which pair of rewards the row shows, since one entry holds both the
  // free and the paid pair.
  bool free = true;

  void Viewer(const UnitShopFundStoreSO& unit, bool isFree);
};

class ShopCanvasFundStorePanel : public ShopCanvasStorePanel {
  CLASS(ShopCanvasFundStorePanel, ShopCanvasStorePanel)
 public:
  Ref<ShopCanvasFundStoreItem> itemPrefab;
  void onStart() override;
};

class ShopCanvasWatchStarItem : public Component {
  CLASS(ShopCanvasWatchStarItem, Component)
 public:
  Ref<Text> text, text2, text3;
  Ref<Button> button, button2, button3;  // two rewards, and the video that opens them

  void Viewer(const UnitShopWatchStarSO& unit);
};

class ShopCanvasWatchStarPanel : public ShopCanvasStorePanel {
  CLASS(ShopCanvasWatchStarPanel, ShopCanvasStorePanel)
 public:
  Ref<ShopCanvasWatchStarItem> itemPrefab;
  void onStart() override;
};

class ShopCanvasGiftBagPopUpItem : public Component {
  CLASS(ShopCanvasGiftBagPopUpItem, Component)
 public:
  Ref<Text> text;
  Ref<Button> button;

  void Viewer(const UnitShopGiftBagItem& unit);
};

class ShopCanvasGiftBagPopUp : public Component {
  CLASS(ShopCanvasGiftBagPopUp, Component)
 public:
  Ref<ShopCanvasGiftBagPopUpItem> itemPrefab;

  void Viewer(const UnitShopGiftBagSO& unit);

 private:
  // A member, not a local, because the same list is filled again for each bag that is opened.
  SelfGrowthPrefab<ShopCanvasGiftBagPopUpItem> selfGrowths;
};

class ShopCanvasGiftBagItem : public Component {
  CLASS(ShopCanvasGiftBagItem, Component)
 public:
  Ref<Button> button;
  Ref<ShopCanvasGiftBagPopUp> itemPrefab;  // the one list that all bags show in
  Ref<ShopCanvasPopup> itemPrefab2;        // the window around it

  // Keeps a reference to unit for the click, so the entry must outlive the row.
  void Viewer(const UnitShopGiftBagSO& unit);
};

class ShopCanvasGiftBagPanel : public ShopCanvasStorePanel {
  CLASS(ShopCanvasGiftBagPanel, ShopCanvasStorePanel)
 public:
  Ref<ShopCanvasGiftBagItem> itemPrefab;
  Ref<ShopCanvasPopup> itemPrefab2;
  Ref<Button> button;  // closes it
  void onStart() override;
};

// Only shows its card.
class ShopCanvasCardZoneItem : public Component {
  CLASS(ShopCanvasCardZoneItem, Component)
 public:
  Ref<Button> button;
  Ref<Text> textName, textDescription, textBtn;

  void Viewer(const UnitShopCardZoneSO& unit);
};

class ShopCanvasCardZonePanel : public ShopCanvasStorePanel {
  CLASS(ShopCanvasCardZonePanel, ShopCanvasStorePanel)
 public:
  Ref<ShopCanvasCardZoneItem> itemPrefab;
  void onStart() override;
};

class ShopCanvasPointRechargeItem : public Component {
  CLASS(ShopCanvasPointRechargeItem, Component)
 public:
  Ref<Button> button;
  Ref<Text> text;

  void Viewer(const UnitShopAddPoint& unit);

 private:
  // Built from the entry's point and maxCount, so changing either in the data starts a new count.
  std::string Counter() const;
  bool LockIfSpent();
  void BtnOnClick();

  // Points into the shop data and is not owned. Null until Viewer runs, and the private methods
  // read it unchecked.
  const UnitShopAddPoint* selfUnit = nullptr;
};

class ShopCanvasPointRechargePanel : public ShopCanvasStorePanel {
  CLASS(ShopCanvasPointRechargePanel, ShopCanvasStorePanel)
 public:
  Ref<ShopCanvasPointRechargeItem> itemPrefab;
  void onStart() override;
};
