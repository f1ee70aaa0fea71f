// Items in windows: cells, "have/need" texts, prices and counters that follow the inventory.
//
//   constexpr ItemCell award;                                              // Base/控件/物品格带数量
//   constexpr ItemCell need{.count = "text", .style = CountStyle::RedOrWhite};  // a tap tells where to get it
//   award.Show(cell, "灵木", 5);
//   need.Fill(needRows, needPrefab, cost.items());
#pragma once

#include <functional>

#include "data/items/item_list.h"
#include "engine/tween/tween.h"
#include "ui/kit/widget.h"

enum class CountStyle {
  Plain,  // the count alone
  Price,  // the count alone: red when the player has less, else white
  // "held/needed", and when too few are held:
  HeldRed,     // the held count red, the rest as the template has it
  RedOrWhite,  // all of it red, else white
  RedOrGreen,
  NeededFirst,  // the same as RedOrWhite, but "needed/held"
};

// Answers whether the player holds that many. Count and colour follow what he holds while the text shows, until somebody
// else writes there: he may buy what is lacking on a page above this one.
bool ShowCount(Text& text, std::string_view itemName, int count, CountStyle style, std::string_view pattern = "{0}");
// A price in colours of the window's own.
bool ShowPrice(Text& text, std::string_view itemName, int price, Color affordable, Color lacking = {1, 0, 0, 1});

// What a tap opens: the sources of what is needed ("held/needed"), and the tooltip of anything else.
enum class ItemTap { Explains, Untouched };

// Where a kind of cell has its parts, and how it behaves.
struct ItemCell {
  std::string_view icon = "icon";
  std::string_view count = "count/text";  // empty: it shows none
  std::string_view pattern = "{0}";       // of the count, or of the needed count
  CountStyle style = CountStyle::Plain;
  ItemTap tap = ItemTap::Explains;
  std::string_view button = "";  // what is tapped; the cell itself

  void Show(Widget cell, std::string_view itemName, int itemCount) const;

  template <class Row>
  void Fill(SelfGrowthPrefab<Row>& pool, const Ref<Row>& prefab, const ItemList& items) const {
    ::Fill(pool, prefab, items, [this](Row& cell, const ItemAmount& item) { Show(cell, item.name, item.count); });
  }
};

// Base/控件/价格
inline constexpr ItemCell priceLabel{.count = "count", .style = CountStyle::Price, .tap = ItemTap::Untouched};

// Keeps the text beside it at the held count of an item, while it shows. From a template, or by Bind.
class ItemCounter : public Component {
  CLASS(ItemCounter, Component)
 public:
  std::string itemName;
  std::string pattern = "{0}";

  // `write`: writes anew what it has written there already, as ShowCount does.
  static void Bind(Widget text, std::string_view itemName, std::string_view pattern = "{0}",
                   std::function<void(Text&)> write = nullptr);

  void onEnable() override;
  void onDisable() override;

 private:
  void OnCount(int now, int amount);
  void WriteAnew();

  std::function<void(Text&)> write_;
  std::string written_;
  Tween due_;
};
