/*
 * Shows relics as cards to choose from and as tiles in a bag. The choice window fills its cards
 * from names, remembers the last one clicked, and hands its name to the callback once the player
 * confirms. In the bag, a tile passes its relic back to the canvas, which shows it on a detail
 * card of the same type as those in the choice.
 */
#include "modes/realm/windows/relic_canvases.h"

#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "modes/realm/process.h"
#include "modes/realm/relics/relic.h"
#include "ui/kit/widget.h"

// All here moves in real time: the fight below may be paused, and could not be resumed from under these windows.

REFLECT(RelicFace) { AUTHORED(图标框, 图标, 名字框, 名字); }

void RelicFace::ShowFace(const MiJinEffect& effect, const EffectUnitSprites& sprites) {
  图标框->picture = sprites.图标框;
  // The icon belongs to the grade, so relics of one grade share it and differ by name.
  图标->picture = sprites.默认图标;
  名字框->picture = sprites.名字框;
  名字->text = effect.Name();
}

// ---- a card -------------------------------------------------------------------------------------------------------

REFLECT(MiJinEffectUnit) { AUTHORED(clickBtn, 品阶图片, 背景框, 效果描述, 选中框, defaltScale); }

void MiJinEffectUnit::Show(const MiJinEffect& effect, Callback<void()> callback) {
  // 品阶图片 needs an entry for each grade, in enum order; at throws if one is missing.
  const EffectUnitSprites& sprites = 品阶图片.at(static_cast<size_t>(effect.遗物品阶));
  ShowFace(effect, sprites);
  背景框->picture = sprites.背景框;
  效果描述->text = effect.效果描述;
  OnClick(clickBtn, std::move(callback));

  // A card may be shown again while still moving, so its old tweens are ended before the scale is
  // set. It then waits 0.06 s and is full size after 0.16 s.
  killTweens(object());
  object().setLocalScale({defaltScale, defaltScale, defaltScale});
  tween(object()).scaleTo(1, 0.1f).delay(0.06f).unscaled();
}

void MiJinEffectUnit::SetIsChooseed(bool chosen) {
  SetShown(选中框, chosen);
  Swell(chosen ? 1.1f : 1, 0.15f);
}

// Starts from whatever scale the card has now, and ends earlier tweens so that two do not pull at
// it.
void MiJinEffectUnit::Swell(float scale, float seconds) {
  killTweens(object());
  tween(object()).scaleTo(scale, seconds).unscaled();
}

// ---- the choice ---------------------------------------------------------------------------------------------------

REFLECT(MiJinEffectChooseCanvas) {
  AUTHORED(units, chooseBtn);
  METHODS(OnClickChoose);
}

void MiJinEffectChooseCanvas::Show(const std::vector<std::string>& names, Callback<void(const std::string&)> callback) {
  // The button stays dead until Choose has a card, and choose marks a confirmed choice; both are
  // reset as the window is used again.
  chooseBtn->interactable = choose = false;
  chooseMijinEffectName.clear();
  chooseCallback = std::move(callback);
  for (size_t i = 0; i < units.size(); ++i) {
    MiJinEffectUnit& card = *units[i];
    const MiJinEffect* relic = nullptr;
    // Cards beyond the names, or whose name is not found, are hidden: two names on three cards
    // leave the third out.
    SetShown(card, i < names.size() && MijinEffectEx::TryGetEffect(names[i], relic));
    if (!relic) continue;
    card.Show(*relic, {this, [this, &card] { Choose(card); }});
    card.SetIsChooseed(false);
  }
}

void MiJinEffectChooseCanvas::Choose(const MiJinEffectUnit& card) {
  // Once confirmed, the choice is fixed, though the cards can still be clicked during the closing
  // animation.
  if (choose) return;
  chooseMijinEffectName = card.名字->text;
  chooseBtn->interactable = true;
  for (const Ref<MiJinEffectUnit>& unit : units) unit->SetIsChooseed(unit == &card);
}

void MiJinEffectChooseCanvas::OnClickChoose() {
  // exchange sets the flag as it tests it, so a second click cannot run the callback twice.
  if (chooseMijinEffectName.empty() || std::exchange(choose, true)) return;
  for (const Ref<MiJinEffectUnit>& card : units)
    card->Swell(card->名字->text == chooseMijinEffectName ? 1.2f : 0.7f, 0.2f);
  // Waits as long as the cards swell, then closes the window before the callback runs.
  delayedCall(this, 0.2f, [this] {
    Close();
    chooseCallback(chooseMijinEffectName);
  }).unscaled();
}

// ---- the bag ------------------------------------------------------------------------------------------------------

REFLECT(MiJinYiWuBagUnit) { METHODS(BtnOnClick); }

void MiJinYiWuBagUnit::Init(MiJinYiWuBagCanvas& canvas, const MiJinEffect& effect,
                            const EffectUnitSprites& unitSprites) {
  this->canvas = &canvas;
  // Refers to the relic instead of copying its data, so the relic must still exist when the tile
  // is clicked.
  this->effect = &effect;
  ShowFace(effect, unitSprites);
}

void MiJinYiWuBagUnit::BtnOnClick() { canvas->显示详情OnClick(*effect); }

REFLECT(MiJinYiWuBagCanvas) {
  AUTHORED(unitPrefab, 品阶图片, 详情, 详情Unit);
  METHODS(关闭详情OnClick);
}

void MiJinYiWuBagCanvas::Show(const MiJinGameProcess& process) {
  // Closes the detail left from an earlier visit, which may show a relic of another run.
  关闭详情OnClick();
  Fill(units, unitPrefab, process.miJinEffects, [this](MiJinYiWuBagUnit& tile, const Ref<MiJinEffect>& relic) {
    tile.Init(*this, *relic, 品阶图片.at(static_cast<size_t>(relic->遗物品阶)));
  });
}

void MiJinYiWuBagCanvas::显示详情OnClick(const MiJinEffect& effect) {
  详情->setActive(true);
  // The detail card is itself the close button: clicking it calls 关闭详情OnClick.
  详情Unit->Show(effect, {this, &Self::关闭详情OnClick});
}
