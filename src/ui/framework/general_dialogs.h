// Small windows that any feature can borrow:
//
//   GeneralSelectCanvas::Present(CanvasType::PopUpPanel,
//                                GeneralSelectData{"提示", "真的要拆掉吗？", {}, {this, &Yard::TearDown}});
//
// Callbacks run before the window closes, so that what they open lies above it.
#pragma once

#include "core/self_growth_prefab.h"
#include "data/items/item_so.h"
#include "ui/framework/bubble_canvas.h"

// Asks for a yes or no.
struct GeneralSelectData {
  std::string title, hint;
  Callback<void()> cancelCallback, okCallback;
};

class GeneralSelectCanvas : public SingleCanvas<GeneralSelectCanvas> {
 public:
  CLASS(GeneralSelectCanvas, BaseCanvas)

  Ref<Text> title, hint;

  void Show(GeneralSelectData data);
  void CancelBtnOnClick();
  void OkBtnOnClick();

 private:
  GeneralSelectData data_;
};

// The same with a list of what will be spent or gained.
struct GeneralAffirmUnit {
  const Picture* icon = nullptr;
  std::string text, count;
};
struct GeneralAffirmData {
  const Picture* icon = nullptr;
  std::string title, hint;
  std::vector<GeneralAffirmUnit> units;
  Callback<void()> cancelCallback, okCallback;
};

class GeneralAffirmCanvas : public SingleCanvas<GeneralAffirmCanvas> {
 public:
  CLASS(GeneralAffirmCanvas, BaseCanvas)

  Ref<Text> title, hint;
  Ref<Image> icon;
  Ref<SimpleKroBehaviour> unitPrefab;

  void Show(GeneralAffirmData data);
  void CancelBtnOnClick();
  void OkBtnOnClick();

 private:
  GeneralAffirmData data_;
  SelfGrowthPrefab<SimpleKroBehaviour> units_;
};

// Tells something.
class GeneralMessageCanvas : public SingleCanvas<GeneralMessageCanvas> {
 public:
  CLASS(GeneralMessageCanvas, BaseCanvas)

  Ref<Text> 信息标题, 信息描述;

  void Show(std::string_view title, std::string_view description, Callback<void()> callback = nullptr);
  void 确认按钮响应();

 private:
  Callback<void()> action_;
};

// A bubble beside what was tapped; the next tap outside of it closes it.
class GeneralTextCanvas : public SingleCanvas<GeneralTextCanvas, BubbleCanvas> {
 public:
  CLASS(GeneralTextCanvas, BaseCanvas)

  Ref<Text> hintText;
  Ref<Rect> dialogRectTransform;

  void Show(std::string_view text, const Rect& beside, bool down = true);

 private:
  Rect& Box() const override;
};
