/*
 * Writes item counts and prices into texts and keeps them true while the inventory changes. A text
 * that depends on the held count is written once and then bound to an ItemCounter, which holds the
 * same writing function and listens for the item while enabled. The counter remembers the words it
 * last wrote and stops rewriting once the text says something else. ItemCell joins this with an
 * icon and a tap.
 */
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
  // The outline's green tells which state it is in, so repeated calls do not flip it back and
  // forth. A black edge {0, 0, 0} becomes {1, 1, 1} for pure red; a near red counts as not red.
  const bool pale = edge.g > 0.5f;
  if (pale != (colour == red)) edge = {1 - edge.r, 1 - edge.g, 1 - edge.b, edge.a};
}

bool WriteCount(Text& text, std::string_view itemName, int count, CountStyle style, std::string_view pattern) {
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
    case CountStyle::NeededFirst:
      SetColour(text, enough ? white : red);
      break;
    case CountStyle::RedOrGreen:
      text.colour = enough ? green : red;
      break;
  }
  // Holding 3 of 5 with the pattern "{0}", Plain and Price give 5, NeededFirst gives 5/3 and the
  // others 3/5.
  text.text = format(pattern, count);
  if (style == CountStyle::NeededFirst)
    text.text += "/" + have;
  else if (style != CountStyle::Plain && style != CountStyle::Price)
    text.text = have + "/" + text.text;
  return enough;
}

bool WriteAndFollow(Text& text, std::string_view itemName, const std::function<bool(Text&)>& write) {
  // Written first, because Bind records the text as it stands and the counter later rewrites only
  // what still matches.
  const bool enough = write(text);
  ItemCounter::Bind(text, itemName, {}, write);
  return enough;
}

}  // namespace

bool ShowCount(Text& text, std::string_view itemName, int count, CountStyle style, std::string_view pattern) {
  if (style == CountStyle::Plain) return WriteCount(text, itemName, count, style, pattern);
  // The views may be gone when the inventory changes, so the lambda owns copies.
  return WriteAndFollow(text, itemName, [=, item = std::string(itemName), words = std::string(pattern)](Text& label) {
    return WriteCount(label, item, count, style, words);
  });
}

bool ShowPrice(Text& text, std::string_view itemName, int price, Color affordable, Color lacking) {
  return WriteAndFollow(text, itemName, [=, item = std::string(itemName)](Text& label) {
    const bool enough = WriteCount(label, item, price, CountStyle::Plain, "{0}");
    SetColour(label, enough ? affordable : lacking);
    return enough;
  });
}

void ItemCell::Show(Widget cell, std::string_view itemName, int itemCount) const {
  SetPicture(cell, icon, ItemIcon(itemName));
  if (!count.empty()) ShowCount(cell.At<Text>(count), itemName, itemCount, style, pattern);
  if (tap == ItemTap::Untouched) return;
  if (style == CountStyle::Plain || style == CountStyle::Price)
    ShowMsgCanvas::AddItemMsg(cell.At(button), itemName);
  else
    ShowWhereToGetItCanvas::AddItemMsg(cell.At(button), itemName);
}

REFLECT(ItemCounter) { AUTHORED(itemName, pattern); }

void ItemCounter::Bind(Widget text, std::string_view itemName, std::string_view pattern,
                       std::function<void(Text&)> write) {
  ItemCounter& counter = text.GetOrAdd<ItemCounter>();
  // Switched off before the name changes, so that onDisable removes the listener under the old
  // item. Switching on comes last, since onEnable already uses the fields set here.
  counter.setEnabled(false);
  counter.itemName = itemName;
  counter.pattern = pattern;
  counter.write_ = std::move(write);
  counter.written_ = text.At<Text>("").text;
  counter.setEnabled(true);
}

void ItemCounter::onEnable() {
  if (itemName.empty()) return;
  PlayerItemData::AddListener(itemName, this, &ItemCounter::OnCount);
  write_ ? WriteAnew() : OnCount(PlayerItemData::GetCount(itemName), 0);
}

void ItemCounter::onDisable() {
  if (!itemName.empty()) PlayerItemData::RemoveListener(itemName, this, &ItemCounter::OnCount);
}

void ItemCounter::OnCount(int now, int) {
  constexpr float untilClosed = 0.3f;  // a window that closes because it was paid for must not turn red
  // With a writer, changes that come during the wait share one rewrite, which reads the count when
  // it runs.
  if (!write_)
    get<Text>()->text = format(pattern, now);
  else if (due_.done())
    due_ = delayedCall(this, untilClosed, [this] { WriteAnew(); }).unscaled();
}

void ItemCounter::WriteAnew() {
  Text& text = *get<Text>();
  if (text.text != written_) return;
  write_(text);
  written_ = text.text;
}
