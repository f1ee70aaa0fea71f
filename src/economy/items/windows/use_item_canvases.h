// The popups in which the bag's items are used up: fragments are melted, boxes opened.
//
//   HeChengCanvas::Present(CanvasType::PopUpPanel, fragment);
//   OptionalItemCanvas::Present(CanvasType::PopUpPanel, box);
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"

class ItemSO;
struct HeChengUnit;
struct ItemWithCount;

class HeChengCanvas : public SingleCanvas<HeChengCanvas> {
  CLASS(HeChengCanvas, BaseCanvas)
 public:
  Ref<Image> topIcon;
  Ref<Text> currentNumText, itemNameText, heChengNumText, heChengNumText2, productText;
  Ref<Slider> slider;
  Ref<Button> subBtn, addBtn, heChengBtn;

  // For an item that HeChengTable::Find knows. The callback hears how often it was melted.
  void Show(const ItemSO* inItem, Callback<void(int)> onHCCallBack = {});

 private:
  void ShowCounts(int count);
  void HeCheng(const Callback<void(int)>& onHCCallBack);

  const HeChengUnit* heChengUnit = nullptr;
};

ENUM(UseCanvasType, 自选, 随机)

class OptionalItemCanvas : public SingleCanvas<OptionalItemCanvas> {
  CLASS(OptionalItemCanvas, BaseCanvas)
 public:
  Ref<Image> itemIcon, selectImage;
  Ref<Text> itemCountText, itemNameText, 领取全部Text;
  Ref<Object> unitPrent;
  Ref<SimpleKroBehaviour> linePrefab;
  Ref<Button> 领取Btn, 领取全部Btn;
  int rowCount = 3;

  // An OptionalItemSO or a RandomItemSO. The callback runs after each opening.
  void Show(const ItemSO* box, Callback<void()> onUpdateCallBack = {});

 private:
  int Held() const;
  void DefaultShow(const std::vector<ItemWithCount>& content);
  void OnItemClick(Object& slot, const ItemSO* item);
  void Use(int useCount);

  SelfGrowthPrefab<SimpleKroBehaviour> _lineUnits;
  const ItemSO *box_ = nullptr, *_selectItem = nullptr;
  UseCanvasType _useCanvasType = UseCanvasType::自选;
  Callback<void()> _onUpdateCallBack;
};
