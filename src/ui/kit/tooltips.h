// Small windows that explain what was tapped.
//
//   ShowMsgCanvas::AddItemMsg(cell, "灵木");                          // a tap shows what it is and how many are held
//   ShowWhereToGetItCanvas::AddItemMsg(cell, "灵木");                 // a tap shows where to get it
//   ShowMsgCanvas::Present(CanvasType::PopUpPanel, place, lines);
//
// Places are pixels of the screen.
#pragma once

#include "notices/tip_type.h"
#include "ui/framework/bubble_canvas.h"
#include "ui/kit/widget.h"

class ItemSO;

// A bubble that points at its target, with an item or with lines of text. A press outside closes it.
class ShowMsgCanvas : public SingleCanvas<ShowMsgCanvas> {
  CLASS(ShowMsgCanvas, BaseCanvas)
 public:
  Ref<Rect> dialogRect;  // holds both boxes
  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<Rect> 六维信息框, 物品详情框;
  Vec2 linesExtent, itemExtent;  // the room that each of the two needs beside its tip
  Ref<Button> mask;
  Ref<Text> nameText, contentText, hasCountText;
  std::vector<const ItemSO*> 不需要显示持有数的物品;

  static Ref<ShowMsgCanvas> Singleton();  // loaded on the spot, and hidden until it is opened

  // These replace what a tap on the target did; `oldAction` runs before the tooltip opens.
  static void AddItemMsg(Widget target, std::string_view itemName, Callback<void()> oldAction = {});
  static void AddItemMsg(Widget target, std::string_view itemName, std::string_view desc,
                         Callback<void()> oldAction = {});
  static void RemoveItemMsg(Widget target, Callback<void()> newAction = {});

  void Show(Vec2 targetPosition, const std::vector<std::string>& msgs);
  void Show(Widget target, const ItemSO& itemSo);

  void onFrame() override;

 private:
  bool MayClose() override { return true; }
  static ShowMsgCanvas& Opened();
  void ShowItemBox(Widget target, std::string_view name, std::string_view content, std::string_view held);
  void SwitchTo(Rect& box);
  bool AdjustDialogPosition(Vec2 mousePosition, Rect& boxRect);  // true when the box hangs below the place

  SelfGrowthPrefab<SimpleKroBehaviour> units;
};

// The same from a template: a tap on its object shows this item.
class ClickShowItemMsg : public Component {
  CLASS(ClickShowItemMsg, Component)
 public:
  const ItemSO* itemSo = nullptr;  // set it before the first frame
  void onStart() override;
};

struct WhereToGetItUnitDataV2 {
  std::string name;
  TipType tipType{};
  std::string desc;
  RECORD(WhereToGetItUnitDataV2, name, tipType, desc)
};

struct WhereToGetItUnitData {
  std::string itemName;  // also serves every item whose name holds this one
  std::vector<WhereToGetItUnitDataV2> list;
  RECORD(WhereToGetItUnitData, itemName, list)
};

class WhereToGetItUnit : public Component {
  CLASS(WhereToGetItUnit, Component)
 public:
  Ref<Text> NameText, DescText;
  Ref<Button> goTipBtn;

  void Show(std::string_view name, std::string_view desc, TipType tipType);
};

// The sources of an item, each with a button that leads there.
class ShowWhereToGetItCanvas : public SingleCanvas<ShowWhereToGetItCanvas> {
  CLASS(ShowWhereToGetItCanvas, BaseCanvas)
 public:
  std::vector<WhereToGetItUnitData> unitData;
  Ref<Image> itemIcon;
  Ref<Text> nameText, nowCountText;
  Ref<WhereToGetItUnit> unitPrefab;

  static void AddItemMsg(Widget target, std::string_view itemName, Callback<void()> oldAction = {});
  void Show(const std::string& itemName);

 private:
  std::span<const WhereToGetItUnitDataV2> SourcesOf(const std::string& itemName) const;

  SelfGrowthPrefab<WhereToGetItUnit> units;
};

// A text above or below a place, perhaps with one button.
class SimplieUnitDetailCanvas : public SingleCanvas<SimplieUnitDetailCanvas, BubbleCanvas> {
  CLASS(SimplieUnitDetailCanvas, BaseCanvas)
 public:
  Ref<Text> detailsText;
  Ref<Rect> dialogRect;
  Ref<Button> invokeBtn;

  void Show(const std::string& text, Callback<void()> onclick, Vec2 mousePosition, bool down, bool isShowBtn);
  void OnClick();

 private:
  Rect& Box() const override;

  Callback<void()> onClick;
};
