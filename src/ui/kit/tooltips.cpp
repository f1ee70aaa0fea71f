/*
 * Opens small popups that answer a tap: a bubble with an item or lines of text, a list of places
 * an item comes from, and a plain text with an optional button. The static AddItemMsg functions
 * take over a widget's clicks, so that a tap runs the caller's old action, then opens the canvas
 * and fills it. The bubble needs a fixed order: texts first, then the switch to the right box,
 * which rebuilds its layout, then the placing, which reads the new size. Placing may flip the
 * bubble, and its rows are then put in reverse order to match.
 */
#include "ui/kit/tooltips.h"

#include "audio/sound_manager.h"
#include "data/items/player_item_data.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/kit/icons.h"
#include "ui/kit/item_views.h"

namespace {

// The order matters: OnClick clears the button before it adds the old action, so the second action
// has to be added afterwards. Registering the same target twice thus leaves just the latest pair.
void OnClickAfter(Widget target, Callback<void()> oldAction, Callback<void()> action) {
  OnClick(target, std::move(oldAction));
  target.GetOrAdd<Button>().clicked.add(std::move(action));
}

// Mirrors the bubble; its children turn back, so that they stay readable.
void Turn(Object& box, Vec3 degrees) {
  // A half turn made twice is a full turn, about x, y or both, so a child with its parent's angles
  // stands upright again. Zero degrees undoes an earlier flip of the same box.
  box.setLocalRotation(degrees);
  for (Object* child : box.children()) child->setLocalRotation(degrees);
}

}  // namespace

REFLECT(ShowMsgCanvas) {
  AUTHORED(dialogRect, unitPrefab, 六维信息框, mask, 物品详情框, nameText, contentText, hasCountText,
           不需要显示持有数的物品, linesExtent, itemExtent);
}

void ShowMsgCanvas::AddItemMsg(Widget target, std::string_view itemName, Callback<void()> oldAction) {
  // Looked up when the tap is registered, not when it happens. If no item is found, a tap still
  // runs the old action and opens nothing.
  auto show = [target, item = PlayerItemData::GetItemSO(itemName)] {
    if (item) Opened().Show(target, *item);
  };
  OnClickAfter(target, std::move(oldAction), {&*target, show});
}

void ShowMsgCanvas::AddItemMsg(Widget target, std::string_view itemName, std::string_view desc,
                               Callback<void()> oldAction) {
  // Copies, because the views may point to text that is gone by the time of the tap. The empty
  // last argument hides the line with the held count.
  auto show = [target, name = std::string(itemName), text = std::string(desc)] {
    Opened().ShowItemBox(target, name, text, "");
  };
  OnClickAfter(target, std::move(oldAction), {&*target, show});
}

void ShowMsgCanvas::RemoveItemMsg(Widget target, Callback<void()> newAction) {
  // Without this test OnClick would turn a plain object into a button. An empty `newAction` leaves
  // the button with no action.
  if (target->get<Button>()) OnClick(target, std::move(newAction));
}

Ref<ShowMsgCanvas> ShowMsgCanvas::Singleton() {
  if (!singleton()) SetShown(Instance(), false);
  return Instance();
}

ShowMsgCanvas& ShowMsgCanvas::Opened() {
  ShowMsgCanvas& tooltip = *Singleton();
  tooltip.Open(CanvasType::PopUpPanel);
  return tooltip;
}

void ShowMsgCanvas::Show(Widget target, const ItemSO& itemSo) {
  // Compared by name, not by address, and null entries are skipped. A listed item passes "", which
  // hides the count; any other with 12 held shows 持有数：12.
  const bool counted = std::none_of(不需要显示持有数的物品.begin(), 不需要显示持有数的物品.end(),
                                    [&](const ItemSO* item) { return item && item->Name == itemSo.Name; });
  ShowItemBox(target, itemSo.Name, itemSo.Description,
              counted ? format("持有数：{0}", PlayerItemData::GetCount(itemSo.Name)) : "");
}

void ShowMsgCanvas::ShowItemBox(Widget target, std::string_view name, std::string_view content, std::string_view held) {
  nameText->text = name;
  contentText->text = content;
  hasCountText->text = held;
  SetShown(hasCountText, !held.empty());
  SwitchTo(*物品详情框);
  const Rect& at = Rect::of(*target);
  const bool upsideDown = AdjustDialogPosition(at.toScreen({at.area().center().x, at.area().max.y}), *物品详情框);
  // The half turn about x reverses the order from top to bottom, so the name goes to the far end
  // and the description next to it. Both cases are set, since the box is used again.
  nameText->object().setSiblingIndex(upsideDown ? 3 : 0);
  contentText->object().setSiblingIndex(upsideDown ? 2 : 1);
}

void ShowMsgCanvas::Show(Vec2 targetPosition, const std::vector<std::string>& msgs) {
  // Kept because the direction is known only after the box has been measured. Moving each row to
  // index 0 in turn makes A, B, C into C, B, A, which the flipped box shows as A, B, C.
  std::vector<Object*> rows;
  Fill(units, unitPrefab, msgs, [&](SimpleKroBehaviour& row, const std::string& msg) {
    SetText(row, "描述", msg);
    rows.push_back(&row.object());
  });
  SwitchTo(*六维信息框);
  if (AdjustDialogPosition(targetPosition + Vec2(10, 0), *六维信息框))
    for (Object* row : rows) row->setSiblingIndex(0);  // still read from the top
  SoundManager::PlaySound(SoundName::default_ui_气泡);
}

void ShowMsgCanvas::SwitchTo(Rect& box) {
  // Leaves one box active, which onFrame relies on to know where a press counts as inside.
  SetShown(物品详情框, 物品详情框 == &box);
  SetShown(六维信息框, 六维信息框 == &box);
  box.rebuild();
}

// In the units of the canvas, so that it holds on every screen. Unturned, the box lies above and to the left of the place.
bool ShowMsgCanvas::AdjustDialogPosition(Vec2 mousePosition, Rect& boxRect) {
  const Rect& screen = Rect::of(object());
  const Area room = screen.area();
  const Vec2 extent = 物品详情框 == &boxRect ? itemExtent : linesExtent;
  Vec2 place = screen.fromScreen(mousePosition);

  const bool mirrored = place.x - extent.x < room.min.x;
  // The measured height counts too, so a long text flips sooner. With itemExtent.y 200, a box 400
  // high and the upper edge at 600, a place at 250 gives 250 + 400 = 650, and the box hangs below.
  const bool upsideDown = place.y + std::max(1.5f * extent.y, boxRect.size().y) > room.max.y;
  if (upsideDown)
    place.y -= 20;
  else if (place.y - extent.y / 2 < room.min.y)
    place.y += 20;
  const float overhang = boxRect.area().max.x;  // on the short side of the tip
  // Keeps the short side on the screen: with a room from -500 to 500 and an overhang of 40, a
  // place at 490 moves to 460. The left edge wins if both cannot be kept.
  place.x = std::max(room.min.x + overhang, std::min(place.x, room.max.x - overhang));

  dialogRect->setAnchoredPosition(place - room.center());
  Turn(boxRect.object(), {upsideDown ? 180.0f : 0, mirrored ? 180.0f : 0, 0});
  return upsideDown;
}

void ShowMsgCanvas::onFrame() {
  if (isOpen && PressedOutside(物品详情框->object().active() ? *物品详情框 : *六维信息框)) Close();
}

REFLECT(ClickShowItemMsg) { AUTHORED(itemSo); }

void ClickShowItemMsg::onStart() {
  if (itemSo) ShowMsgCanvas::AddItemMsg(this, itemSo->Name);
}

REFLECT(WhereToGetItUnit) { AUTHORED(NameText, DescText, goTipBtn); }

void WhereToGetItUnit::Show(std::string_view name, std::string_view desc, TipType tipType) {
  NameText->text = name;
  DescText->text = desc;
  // Rows are reused, so each filling replaces the action along with the texts.
  OnClick(goTipBtn, {this, [tipType] { OnGoToTip(tipType); }});
}

REFLECT(ShowWhereToGetItCanvas) { AUTHORED(unitData, itemIcon, nameText, nowCountText, unitPrefab); }

void ShowWhereToGetItCanvas::AddItemMsg(Widget target, std::string_view itemName, Callback<void()> oldAction) {
  OnClickAfter(target, std::move(oldAction),
               {&*target, [name = std::string(itemName)] { Present(CanvasType::PopUpPanel, name); }});
}

void ShowWhereToGetItCanvas::Show(const std::string& itemName) {
  SetPicture(itemIcon, ItemIcon(itemName));
  nameText->text = itemName;
  ItemCounter::Bind(nowCountText, itemName, "持有数量：{0}");
  Fill(units, unitPrefab, SourcesOf(itemName), [](WhereToGetItUnit& row, const WhereToGetItUnitDataV2& source) {
    row.Show(source.name, source.desc, source.tipType);
  });
}

// An exact name wins wherever it stands in the table; after that the first entry contained in the
// name does. With entries 木 and 灵木, the item 灵木 gets its own list, but 千年灵木 gets that of 木. Empty
// entry names are skipped in the second pass, as every name contains them. The span points into
// `unitData`, which must not change while it is read.
std::span<const WhereToGetItUnitDataV2> ShowWhereToGetItCanvas::SourcesOf(const std::string& itemName) const {
  for (const WhereToGetItUnitData& entry : unitData)
    if (entry.itemName == itemName) return entry.list;
  for (const WhereToGetItUnitData& entry : unitData)
    if (!entry.itemName.empty() && itemName.find(entry.itemName) != std::string::npos) return entry.list;
  return {};
}

REFLECT(SimplieUnitDetailCanvas) {
  AUTHORED(detailsText, dialogRect, invokeBtn);
  METHODS(OnClick);
}

Rect& SimplieUnitDetailCanvas::Box() const { return *dialogRect; }

void SimplieUnitDetailCanvas::Show(const std::string& text, Callback<void()> onclick, Vec2 mousePosition, bool down,
                                   bool isShowBtn) {
  detailsText->text = text;
  // Held here instead of on the button; OnClick hands it to Answer.
  onClick = std::move(onclick);
  Ask();
  SetShown(invokeBtn, isShowBtn);
  AdjustDialogPosition(mousePosition, down);
}

void SimplieUnitDetailCanvas::OnClick() { Answer(onClick); }
