/*
 * Fills two popups that use up what the bag holds. In one, a slider that moves by whole batches
 * sets how many fragments are melted, and the products go to the award popup. In the other, a
 * box's contents are laid out in cells; one must be tapped first if the box offers a choice, and
 * an opening ends by drawing the popup anew or closing it. Both read the held count from
 * PlayerItemData whenever they need it.
 */
#include "economy/items/windows/use_item_canvases.h"

#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "economy/items/synthesis.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/controls.h"
#include "ui/kit/item_views.h"
#include "ui/kit/tooltips.h"

REFLECT(HeChengCanvas) {
  AUTHORED(topIcon, currentNumText, itemNameText, heChengNumText, heChengNumText2, productText, slider, subBtn, addBtn,
           heChengBtn);
}

void HeChengCanvas::Show(const ItemSO* inItem, Callback<void(int)> onHCCallBack) {
  // Stays set for ShowCounts and HeCheng, which divide by its 合成数量; an item without an entry gets
  // no further than the next line.
  heChengUnit = HeChengTable::Find(inItem->Name);
  if (!heChengUnit) return logError("{0}不能合成", inItem->Name), Close();
  Ask();
  const int batch = heChengUnit->合成数量, held = PlayerItemData::GetCount(inItem->Name);
  SetPicture(topIcon, inItem->icon);
  ShowMsgCanvas::AddItemMsg(topIcon, inItem->Name);  // most of them are also good as they are
  itemNameText->text = inItem->Name;
  productText->text =
      format("每{0}份得1份{1}", batch, heChengUnit->输出物品 ? heChengUnit->输出物品->Name : "随机功法");
  currentNumText->text = toText(held);
  // With a batch of 10, 19 held leave no choice of more than one batch and the slider is locked;
  // 20 free it.
  slider->interactable = held >= 2 * batch;
  CountSlider::On(slider).Show({.max = held, .start = batch, .step = batch}, {this, &HeChengCanvas::ShowCounts});
  OnClick(addBtn, {this, [this] { CountSlider::On(slider).Step(+1); }});
  OnClick(subBtn, {this, [this] { CountSlider::On(slider).Step(-1); }});
  OnClick(heChengBtn, {this, [this, onHCCallBack] { Answer({this, [&] { HeCheng(onHCCallBack); }}); }});
}

void HeChengCanvas::ShowCounts(int count) {
  heChengNumText->text = ChosenOf(count, PlayerItemData::GetCount(heChengUnit->合成材料->Name));
  heChengNumText2->text = toText(count / heChengUnit->合成数量);
  SetDim(heChengBtn, count < heChengUnit->合成数量);
}

void HeChengCanvas::HeCheng(const Callback<void(int)>& onHCCallBack) {
  // Whole batches only: 25 on the slider with a batch of 10 make 2, and below 10 the popup asks
  // again.
  const int times = CountSlider::On(slider).count() / heChengUnit->合成数量;
  if (times < 1) return Ask();
  const auto made = heChengUnit->Synthesize(times);
  if (!made) return;
  onHCCallBack(times);
  AwardItemsCanvas::Present(CanvasType::PopUpPanel, "合成完成", *made);
}

REFLECT(OptionalItemCanvas) {
  AUTHORED(itemIcon, itemCountText, itemNameText, unitPrent, linePrefab, 领取Btn, 领取全部Btn, 领取全部Text,
           selectImage, rowCount);
}

void OptionalItemCanvas::Show(const ItemSO* box, Callback<void()> onUpdateCallBack) {
  // Held() reads box_, so it is set first. The callback comes by value, so Use can pass
  // _onUpdateCallBack back in and still have it moved here.
  box_ = box;
  _onUpdateCallBack = std::move(onUpdateCallBack);
  SetPicture(itemIcon, box->icon);
  itemCountText->text = toText(Held());
  itemNameText->text = box->Name;

  const auto* random = dynamic_cast<const RandomItemSO*>(box);
  _useCanvasType = random ? UseCanvasType::随机 : UseCanvasType::自选;
  if (random) return DefaultShow(random->randomItemList);
  // A cast to a reference: a box of neither kind throws std::bad_cast here.
  const auto& optional = dynamic_cast<const OptionalItemSO&>(*box);
  std::vector<ItemWithCount> choices;
  for (const ItemSO* item : optional.optionalItemList) choices.push_back({item, optional.itemCount});
  DefaultShow(choices);
}

int OptionalItemCanvas::Held() const { return PlayerItemData::GetCount(box_->Name); }

void OptionalItemCanvas::DefaultShow(const std::vector<ItemWithCount>& content) {
  // A choice lasts for one opening; after the redraw the player has to tap again.
  _selectItem = nullptr;
  killTweens(selectImage);
  selectImage->amount = 0;
  selectImage->object().setParent(unitPrent->parent(), Keep::Local);  // or new lines would be cloned with it

  const bool chooses = _useCanvasType == UseCanvasType::自选;
  const ItemCell look{.count = "Image/数量", .tap = chooses ? ItemTap::Untouched : ItemTap::Explains};
  const auto slots = LayOutCells(_lineUnits, linePrefab, static_cast<int>(content.size()), rowCount);
  for (size_t i = 0; i < slots.size(); ++i) {
    const ItemSO* item = content[i].item;
    look.Show(slots[i], item->Name, content[i].count);
    SetText(slots[i], "物品名", item->Name);
    if (chooses) OnClick(slots[i], {this, [this, slot = slots[i], item] { OnItemClick(*slot, item); }});
  }

  SetText(领取Btn, "Text", chooses ? "领取" : "使用");
  领取全部Text->text = format(chooses ? "领取{0}次奖励" : "使用{0}个", Held());
  OnClick(领取Btn, {this, [this] { Use(1); }});
  // Held() runs at the tap, whereas the text above keeps the count of this drawing.
  OnClick(领取全部Btn, {this, [this] { Use(Held()); }});
}

void OptionalItemCanvas::OnItemClick(Object& slot, const ItemSO* item) {
  _selectItem = item;
  selectImage->object().setParent(&slot, Keep::Local);
  selectImage->object().rect()->setAnchoredPosition({});
  // A fill still running from the last tap would go on beside the new one.
  killTweens(selectImage);
  selectImage->amount = 0;
  tween(selectImage).fillTo(1, 0.2f).unscaled();
}

void OptionalItemCanvas::Use(int useCount) {
  // With none held, 领取全部Btn asks for 0, which ends here.
  if (useCount < 1 || useCount > Held()) return;
  // Show set _useCanvasType by a dynamic_cast of box_, which is what makes the static_casts below
  // valid.
  if (_useCanvasType == UseCanvasType::随机) {
    AwardItemsCanvas::Grant("获得物品", static_cast<const RandomItemSO*>(box_)->Use(useCount));
  } else {
    if (!_selectItem) return TellPlayer("请先选择一个物品");
    const int given = static_cast<const OptionalItemSO*>(box_)->Use(_selectItem, useCount);
    AwardItemsCanvas::ShowGranted("获得物品", ItemList(_selectItem->Name, given));
  }
  _onUpdateCallBack();
  Held() > 0 ? Show(box_, _onUpdateCallBack) : Close();
}
