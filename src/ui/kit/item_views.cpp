#include "ui/kit/item_views.h"

#include "core/text_utils.h"
#include "data/items/player_item_data.h"
#include "engine/text/text.h"
#include "ui/kit/icons.h"
#include "ui/kit/tooltips.h"

namespace {

constexpr Color white{1, 1, 1, 1}, red{1, 0, 0, 1}, green{0, 1, 0, 1};

// Pure red can hardly be read inside a dark outline, so the outline turns pale with it, and back.
void SetColour(Text& text, Color colour) {
  text.colour = colour;
  Color& edge = text.outline;
  const bool pale = edge.g > 0.5f;
  if (pale != (colour == red)) edge = {1 - edge.r, 1 - edge.g, 1 - edge.b, edge.a};
}

}  // namespace

bool ShowCount(Text& text, std::string_view itemName, int count, CountStyle style, std::string_view pattern) {
  const int held = PlayerItemData::GetCount(itemName);
  const bool enough = held >= count;
  std::string have = toText(held);
  switch (style) {
    case CountStyle::Plain:
      break;
    case CountStyle::HeldRed:
      have = enough ? have : TextUtils::AddColor(have, red);
      break;
    case CountStyle::Price:
    case CountStyle::RedOrWhite:
      SetColour(text, enough ? white : red);
      break;
    case CountStyle::RedOrGreen:
      text.colour = enough ? green : red;
      break;
  }
  const bool alone = style == CountStyle::Plain || style == CountStyle::Price;
  text.text = alone ? format(pattern, count) : have + "/" + format(pattern, count);
  return enough;
}

bool ShowPrice(Text& text, std::string_view itemName, int price, Color affordable, Color lacking) {
  const bool enough = ShowCount(text, itemName, price, CountStyle::Plain);
  SetColour(text, enough ? affordable : lacking);
  return enough;
}

void ItemCell::Show(Widget cell, std::string_view itemName, int itemCount) const {
  SetPicture(cell, icon, ItemIcon(itemName));
  if (!count.empty()) ShowCount(cell.At<Text>(count), itemName, itemCount, style, pattern);
  if (tap == ItemTap::Tooltip) ShowMsgCanvas::AddItemMsg(cell.At(button), itemName);
  if (tap == ItemTap::WhereToGet) ShowWhereToGetItCanvas::AddItemMsg(cell.At(button), itemName);
}

REFLECT(ItemCounter) { AUTHORED(itemName, pattern); }

void ItemCounter::Bind(Widget text, std::string_view itemName, std::string_view pattern) {
  ItemCounter& counter = text.GetOrAdd<ItemCounter>();
  counter.setEnabled(false);
  counter.itemName = itemName;
  counter.pattern = pattern;
  counter.setEnabled(true);
}

void ItemCounter::onEnable() {
  if (itemName.empty()) return;
  PlayerItemData::AddListener(itemName, this, &ItemCounter::OnCount);
  OnCount(PlayerItemData::GetCount(itemName), 0);
}

void ItemCounter::onDisable() {
  if (!itemName.empty()) PlayerItemData::RemoveListener(itemName, this, &ItemCounter::OnCount);
}

void ItemCounter::OnCount(int now, int) { get<Text>()->text = format(pattern, now); }
