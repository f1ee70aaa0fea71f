/*
 * Fills the shared dialogs with what the caller passes. In the three that ask, Show stores the
 * callbacks and then calls Ask, and a button hands the matching callback to Answer, which lets
 * only the first press count. The text bubble asks nothing; it sets its text and takes its place.
 */
#include "ui/framework/general_dialogs.h"

#include "engine/text/text.h"
#include "engine/ui/image.h"

REFLECT(GeneralSelectCanvas) {
  AUTHORED(title, hint);
  METHODS(CancelBtnOnClick, OkBtnOnClick);
}

void GeneralSelectCanvas::Show(GeneralSelectData data) {
  title->text = data.title;
  hint->text = data.hint;
  // Moved only after the texts were read from it.
  data_ = std::move(data);
  Ask();
}

void GeneralSelectCanvas::CancelBtnOnClick() { Answer(data_.cancelCallback); }

void GeneralSelectCanvas::OkBtnOnClick() { Answer(data_.okCallback); }

REFLECT(GeneralAffirmCanvas) {
  AUTHORED(title, hint, icon, unitPrefab);
  METHODS(CancelBtnOnClick, OkBtnOnClick);
}

void GeneralAffirmCanvas::Show(GeneralAffirmData data) {
  // The pool is made at the first Show and kept for later ones.
  if (!units_) units_ = SelfGrowthPrefab<SimpleKroBehaviour>(unitPrefab.get());
  units_.DestroyAllGC();
  title->text = data.title;
  hint->text = data.hint;
  icon->picture = data.icon;
  for (const GeneralAffirmUnit& unit : data.units) {
    SimpleKroBehaviour* row = units_.GetNext(true);
    // These paths must match the children of unitPrefab; renaming one there breaks the lookup.
    row->child<Image>("left/icon")->picture = unit.icon;
    row->child<Text>("left/text")->text = unit.text;
    row->child<Text>("right/count")->text = unit.count;
  }
  data_ = std::move(data);
  Ask();
}

void GeneralAffirmCanvas::CancelBtnOnClick() { Answer(data_.cancelCallback); }

void GeneralAffirmCanvas::OkBtnOnClick() { Answer(data_.okCallback); }

REFLECT(GeneralMessageCanvas) {
  AUTHORED(信息标题, 信息描述);
  METHODS(确认按钮响应);
}

void GeneralMessageCanvas::Show(std::string_view title, std::string_view description, Callback<void()> callback) {
  信息标题->text = title;
  信息描述->text = description;
  action_ = std::move(callback);
  Ask();
}

void GeneralMessageCanvas::确认按钮响应() { Answer(action_); }

REFLECT(GeneralTextCanvas) { AUTHORED(hintText, dialogRectTransform); }

Rect& GeneralTextCanvas::Box() const { return *dialogRectTransform; }

void GeneralTextCanvas::Show(std::string_view text, const Rect& beside, bool down) {
  hintText->text = text;
  // The point is the middle of the neighbour, so half its height as the gap puts the bubble at its
  // edge: a height of 80 gives 40.
  AdjustDialogPosition(beside.middleOnScreen(), down, beside.size().y / 2);
}
