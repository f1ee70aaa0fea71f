#include "ui/framework/general_dialogs.h"

#include "audio/sound_manager.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"

REFLECT(GeneralSelectCanvas) {
  AUTHORED(title, hint);
  METHODS(CancelBtnOnClick, OkBtnOnClick);
}

void GeneralSelectCanvas::Show(GeneralSelectData data) {
  title->text = data.title;
  hint->text = data.hint;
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
  if (!units_) units_ = SelfGrowthPrefab<SimpleKroBehaviour>(unitPrefab.get());
  units_.DestroyAllGC();
  title->text = data.title;
  hint->text = data.hint;
  icon->picture = data.icon;
  for (const GeneralAffirmUnit& unit : data.units) {
    SimpleKroBehaviour* row = units_.GetNext(true);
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

REFLECT(GeneralMissionCanvas) {
  AUTHORED(closeMask, closeBtn, goToTipBtn, 任务名字, 任务描述, 任务描述框, 领取奖励按钮, 完成, 奖励Prefab);
  METHODS(领取奖励按钮响应, 前往提示);
}

void GeneralMissionCanvas::Show(std::string_view name, std::string_view description,
                                const std::vector<ItemWithCount>& awards, bool finished, Callback<void()> claim,
                                Callback<void()> goTo) {
  action_ = std::move(claim);
  Ask();
  goToTipAction_ = std::move(goTo);
  任务名字->text = name;
  任务描述->text = description;

  if (!awards_) awards_ = SelfGrowthPrefab<SimpleKroBehaviour>(奖励Prefab.get());
  awards_.DestroyAllGC();
  for (const ItemWithCount& award : awards) {
    SimpleKroBehaviour* cell = awards_.GetNext(true);
    cell->child<Image>("icon")->picture = award.item ? award.item->icon : nullptr;
    cell->child<Text>("text")->text = toText(award.count);
    cell->get<Button>()->clicked.clear();
  }

  UpdateEx::RemoveNode(std::exchange(stamp_, {}));
  完成->setActive(false);
  goToTipBtn->object().setActive(!finished);
  领取奖励按钮->setActive(finished);
  if (closeBtn) closeBtn->object().setActive(!finished);
  if (closeMask) closeMask->clicked.clear();
  // What is finished must be claimed: then nothing else closes the window.
  if (finished) {
    stamp_ = UpdateEx::DelayRun(this, 0.5f, [this] { Stamp(); });
  } else {
    任务描述框->setActive(true);
    if (closeMask) closeMask->clicked.add(this, [this] { Close(); });
  }
}

void GeneralMissionCanvas::Stamp() {
  完成->setActive(true);
  完成->setLocalScale({1.5f, 1.5f, 1.5f});
  tween(完成).scaleTo(1, 0.08f).ease(Ease::InQuint);
  auto seal = 完成->getBelow<Image>();
  seal->amount = 0;
  tween(seal).fillTo(1, 0.3f);
  auto word = 完成->getBelow<Text>();
  word->colour = {1, 1, 1, 0.5f};
  tween(word).colorTo({1, 1, 1, 1}, 0.2f);
  SoundManager::PlaySound(SoundName::default_ui_打圈);
}

void GeneralMissionCanvas::领取奖励按钮响应() { Answer(action_); }

void GeneralMissionCanvas::前往提示(bool isClose) {
  goToTipAction_();
  if (isClose) Close();
}

REFLECT(GeneralTextCanvas) { AUTHORED(hintText, dialogRectTransform); }

Rect& GeneralTextCanvas::Box() const { return *dialogRectTransform; }

void GeneralTextCanvas::Show(std::string_view text, const Rect& beside, bool down) {
  hintText->text = text;
  AdjustDialogPosition(beside.toScreen(beside.area().center()), down, beside.size().y / 2);
}
