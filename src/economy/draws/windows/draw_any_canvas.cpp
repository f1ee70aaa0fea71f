/*
 * Carries a draw window from choosing a pool to the reveal and back. Show selects a pool and
 * refreshes the tabs; TryDraw pays, draws and starts the animation; its end or a skip leads to
 * Reveal, whose results window is opened through Brighten and HandOver. When that window closes,
 * ComeBack makes the choice available again. The phase guards this circle: a draw starts only
 * while choosing, and a reveal only while animating. Derived windows supply the pools, the price,
 * the animation and the results.
 */
#include "economy/draws/windows/draw_any_canvas.h"

#include "audio/sound_manager.h"
#include "core/tell_player.h"
#include "core/time/update_ex.h"
#include "data/items/rewards.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/items/windows/buy_item_canvas.h"
#include "engine/figures/figure.h"
#include "engine/sound/audio_source.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/groups.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/scroll_view.h"
#include "engine/world/scenes.h"
#include "modes/campaign/world_system.h"
#include "notices/game_process.h"
#include "scenes/loading.h"
#include "sect/kingdom_manager.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/map_interaction.h"
#include "ui/kit/widget.h"

// ---- the bottom panel -----------------------------------------------------------------------------------------------

REFLECT(DrawAnyDownPanel) {
  AUTHORED(closeBtn, type, 按钮);
  METHODS(抽角色OnClick, 抽技能OnClick, 抽皮肤OnClick);
}

void DrawAnyDownPanel::onEnable() {
  // The panel takes its kind from the window it sits in; outside such a window it keeps the
  // authored one.
  if (const auto window = object().getAbove<DrawAnyBaseCanvas>()) type = window->type;
  FlushBtnSprite();
  const auto sect = KingdomManager::singleton();
  SetShown(按钮.at(0), GameProcessData::IsProcessComplete(GameProcessFlag::开放招募功能并且引导招募));
  SetShown(按钮.at(1), GameProcessData::IsProcessComplete(GameProcessFlag::监听藏经阁建设完毕教抽取功法));
  // Appears from sect level 3 on, and stays hidden while there is no sect.
  SetShown(按钮.at(2), sect && sect->kingdomMgrData.kingdomLevel > 2);
}

void DrawAnyDownPanel::FlushBtnSprite() { Mark(static_cast<int>(type)); }

template <class Window>
void DrawAnyDownPanel::SwitchTo(抽取类型 kind) {
  if (type == kind) return;
  // A page hides only pages: as a popup, the recruiting would stay open behind it and the HUD.
  const auto recruiting = object().getAbove<DrawHumanCanvas>();
  if (recruiting && recruiting->canvasType == CanvasType::PopUpPanel) recruiting->CloseOnClick();
  Window::Present(CanvasType::FullPanel, true, 0);
  // `type` has not changed, so this marks the panel's own kind again, ready for when its window is
  // next seen.
  FlushBtnSprite();
}

void DrawAnyDownPanel::抽角色OnClick() { SwitchTo<DrawHumanCanvas>(抽取类型::招募); }
void DrawAnyDownPanel::抽技能OnClick() { SwitchTo<DrawSkillCanvas>(抽取类型::功法); }
void DrawAnyDownPanel::抽皮肤OnClick() { SwitchTo<DrawSkinCanvas>(抽取类型::服装); }

// ---- opening and closing --------------------------------------------------------------------------------------------

REFLECT(DrawAnyBaseCanvas) {
  AUTHORED(downPanel, type, unitPrefab, title, titleTrans, skeletonParent, firstScaleChange, horizontalScrollRect,
           horizontalLayoutGroup, scrollDuration, light);
  METHODS(LeftOnClick, RightOnClick, DrawOnClick, Draw10OnClick, JumpToEndOnClick);
}

void DrawAnyBaseCanvas::onWake() {
  BaseCanvas::onWake();
  closeInterval = Countdown(0.1f);
}

void DrawAnyBaseCanvas::Open(CanvasType canvasType, bool isManagerCommand) {
  BaseCanvas::Open(canvasType, isManagerCommand);
  OnClick(downPanel->closeBtn, {this, [this] { DownPanelClose(); }});
}

void DrawAnyBaseCanvas::CloseNow(bool isManagerCommand) {
  MapInteraction::End(InterationType::Buildinginteraction);
  BaseCanvas::CloseNow(isManagerCommand);
}

void DrawAnyBaseCanvas::DownPanelClose() {
  CanvasManager::singleton()->BackToHud();
  const std::string& scene = Scenes::active();
  if (scene != "Main" && !WorldSystem::IsWorldMap(scene)) Loading::LoadScene("Main");  // a battlefield has no way home
}

void DrawAnyBaseCanvas::onDisable() {
  // A window hidden in mid-animation would otherwise stay in a phase in which TryDraw refuses
  // every tap. The revealing phase is left alone, since ComeBack ends it when the results close.
  if (phase_ != Phase::Animating) return;
  phase_ = Phase::Choosing;
  StopDrawSound();
  HideAnim();
}

// ---- choosing a pool ------------------------------------------------------------------------------------------------

void DrawAnyBaseCanvas::Show(bool firstShow, int showIndex) {
  if (upPools.empty()) Init();
  const int before = chooseIndex;
  // An index outside the pools is ignored. Stepping left from pool 0 asks for -1, keeps 0, and so
  // returns below without sound or movement.
  if (showIndex >= 0 && showIndex < std::ssize(upPools)) chooseIndex = showIndex;
  ShowTabs();
  if (chooseIndex < 0) return;
  title->text = Chosen<DrawPool>().抽池名字;
  ShowMain();
  if (chooseIndex == before) return;
  // Before the first choice, and after a reveal that reset the index, there is no page to turn
  // from.
  if (before != -1) SoundManager::PlaySound(SoundName::default_ui_翻页强烈);
  Pulse(firstShow);
  CenterOnUnit(chooseIndex);
}

void DrawAnyBaseCanvas::LeftOnClick() { Show(false, chooseIndex - 1); }
void DrawAnyBaseCanvas::RightOnClick() { Show(false, chooseIndex + 1); }

// Tabs and pools are numbered apart, because ended pools get no tab. If pool 1 of three has ended,
// listed_ becomes {0, 2}, or just {0} when the window does not list past ended pools.
void DrawAnyBaseCanvas::ShowTabs() {
  listed_.clear();
  for (int i = 0; i < std::ssize(upPools); ++i) {
    if (!upPools[i]->HasEnded())
      listed_.push_back(i);
    else if (!ListsPastEndedPools())
      break;
  }
  Fill(units, unitPrefab, listed_, [this](SimpleKroBehaviour& tab, int index) {
    tab.get<AlphaGroup>()->alpha = index == chooseIndex ? 1 : 0.6f;
    const auto choose = [this, index] {
      EventSystem::ignoreSecondTap();  // the next tab glides under the finger
      Show(false, index);
    };
    ShowTab(tab, *upPools[index], {this, choose});
  });
}

// Shrinks quickly and recovers three times as slowly: 0.04 seconds down, 0.12 back. Killing the
// old tweens keeps quick repeats from competing for the scale.
static void Dip(Object& widget, float scale, float seconds) {
  killTweens(widget);
  sequence(widget).then(tween(widget).scaleTo(scale, seconds)).then(tween(widget).scaleTo(1, seconds * 3));
}

void DrawAnyBaseCanvas::Pulse(bool firstShow) {
  Dip(*titleTrans, 0.5f, 0.04f);
  Dip(*skeletonParent, 0.8f, 0.04f);
  // Dip has just killed a turn that may have been half done, so the figure is set straight first.
  // The new turn has to start after Dip, which would kill it too.
  skeletonParent->setLocalRotation({});
  if (firstShow) {
    for (const Ref<Object>& widget : firstScaleChange) Dip(*widget, 0.8f, 0.02f);
    return;
  }
  sequence(skeletonParent).then(TurnTo(*skeletonParent, 180, 0.04f)).then(TurnTo(*skeletonParent, 0, 0.12f));
}

void DrawAnyBaseCanvas::CenterOnUnit(int index) {
  // Works with the place of the tab in the strip, not with the pool's index; a pool without a tab
  // is not scrolled to.
  const auto tab = std::ranges::find(listed_, index);
  if (tab == listed_.end()) return;
  ScrollView& strip = *horizontalScrollRect;
  strip.rect().rebuild();
  const float step = unitPrefab->object().rect()->size().x + horizontalLayoutGroup->spacing.x;
  // With tabs 200 wide, spacing 10 and a left margin of 20, the tab at place 2 has its middle at
  // 20 + 210 * 2.5 - 5 = 540. A strip 600 wide then scrolls to 240.
  const float middle = horizontalLayoutGroup->margins.left + step * (tab - listed_.begin() + 0.5f) -
                       horizontalLayoutGroup->spacing.x / 2;
  // The inner max keeps the upper bound from falling below 0, which clamp does not allow.
  const float target = std::clamp(middle - strip.rect().size().x / 2, 0.0f, std::max(strip.range().x, 0.0f));
  scroll_.kill();
  scroll_ =
      tween(strip).between(strip.offset().x, target, scrollDuration, [&strip](float x) { strip.setOffset({x, 0}); });
}

// ---- drawing --------------------------------------------------------------------------------------------------------

void DrawAnyBaseCanvas::TryDraw(int count) {
  // The countdown is asked last because asking also restarts it: a tap refused for another reason
  // does not use up the interval.
  if (phase_ != Phase::Choosing || chooseIndex < 0 || !clickInterval.IfCountdownOverThenFlush()) return;
  if (Chosen<DrawPool>().HasEnded()) return TellPlayer("活动已结束");
  if (!PayAndDraw(count)) return;
  // Set after the payment went through; a refused one leaves the window choosing.
  phase_ = Phase::Animating;
  DrawAnim();
}

void DrawAnyBaseCanvas::OfferTokens(const BuyItemPrice& row, int startNum, Callback<std::string(int)> sentence) {
  // Copies the token out of the row, as the callback runs later. Buying three items grants three
  // tokens.
  const auto addTokens = [token = row.addItemSo](int count) { Rewards::Grant({token->Name, count}); };
  BuyItemCanvas::Present(CanvasType::PopUpPanel, ItemOffer{.item = row.itemSo,
                                                           .price = row.price,
                                                           .priceItem = row.needItemSo,
                                                           .onBuyCallBack = {unowned, addTokens},
                                                           .refreshContent = std::move(sentence),
                                                           .startNum = startNum,
                                                           .maxNum = 99});
}

// Keeps the source so that a skip or a hidden window can cut the sound short.
void DrawAnyBaseCanvas::PlayDrawSound(SoundName sound) { _source = SoundManager::PlaySound(sound); }

void DrawAnyBaseCanvas::StopDrawSound() {
  if (_source) _source->stop();
  _source = nullptr;
}

// `from` skips the beginning of the animation; its completion leads to the reveal unless a skip
// came first.
void DrawAnyBaseCanvas::PlayThenReveal(Figure& figure, float from) {
  FigureEntry& entry = figure.play("animation", false);
  entry.setTime(from);
  entry.completed.add(this, [this](FigureEntry&) { Reveal(); });
}

void DrawAnyBaseCanvas::JumpToEndOnClick() {
  StopDrawSound();
  Reveal();
}

void DrawAnyBaseCanvas::Reveal() {
  // Both the skip and the animation's end arrive here, and the first one wins. An end reported
  // after onDisable finds the phase back at choosing and shows nothing.
  if (phase_ != Phase::Animating) return;
  phase_ = Phase::Revealing;
  ShowResults();
}

// The animation stays until the reveal has loaded. Its cards come out of a light, which covers that first: no flash.
void DrawAnyBaseCanvas::Brighten(std::function<void()> covered) {
  // Runs on unscaled time, so it goes on while the game is paused or slowed.
  UpdateEx::Add({.owner = this,
                 .timeLength = 0.2f,
                 .updateAction = [this](float progress) { light->alpha = progress; },
                 .afterAction = std::move(covered),
                 .timeType = UpdateEx::TimeType::Unscaled,
                 .instanceType = UpdateEx::InstanceType::DontDestroy});
}

Callback<void()> DrawAnyBaseCanvas::HandOver(BaseCanvas& reveal) {
  HideAnim();
  light->alpha = 0;
  reveal.Open(CanvasType::FullPanel);
  // Kept before the reset below, so ComeBack still knows the pool. With chooseIndex at -1, Show
  // takes that pool for a new choice and plays the opening pulse; otherwise it stops at the
  // unchanged index.
  const int index = chooseIndex;
  if (OpensAnewAfterReveal()) chooseIndex = -1;
  return {this, [this, index] { ComeBack(index); }};
}

void DrawAnyBaseCanvas::ComeBack(int index) {
  phase_ = Phase::Choosing;
  Show(true, index);
}

// ---- the featured one -----------------------------------------------------------------------------------------------

REFLECT(DrawFeaturedCanvas) {
  AUTHORED(characterNameImage, 灵根Image, 功法类型Image, 品质Image, 品质框, 品质Text, 距离保底Text);
}

// Pools that feature nobody hide the badges and the whole pity line, and their pictures are left
// as they were.
void DrawFeaturedCanvas::ShowFeatured(const PityPool& pool, const Picture* skillClass, std::string_view pityPattern) {
  for (const auto& part : {characterNameImage, 灵根Image, 功法类型Image, 品质Image}) SetShown(part, pool.isSpecial);
  SetShown(距离保底Text->object().parent(), pool.isSpecial);
  if (!pool.isSpecial) return;
  SetPicture(灵根Image, PrefabManager::spriteDict().values[toText(pool.character灵根)]);
  SetPicture(功法类型Image, skillClass);
  SetPicture(characterNameImage, pool.characterNameImage);
  // The quality's numeric value is the index, so 品质框 must follow the order of the enum.
  SetPicture(品质Image, 品质框.at(static_cast<size_t>(pool.character品质)));
  品质Text->text = toText(pool.character品质);
  距离保底Text->text = format(pityPattern, pool.GetBaoDiCount());
}

void DrawFeaturedCanvas::ShowTimeLeft(SimpleKroBehaviour& tab, const PityPool& pool) {
  SetShown(tab, "剩余时间Image", pool.isSpecial);
  if (pool.isSpecial) SetText(tab, "剩余时间Image/剩余时间", pool.GetTimeInterval("剩余时间:"));
}

// ---- lights ---------------------------------------------------------------------------------------------------------

REFLECT(DrawAnimPlay) {
  AUTHORED(刚开始透明然后显示出来, HDR高亮变为普通, 光大小变化, 刚开始大小, 最后大小);
  METHODS(Play);
}

void DrawAnimPlay::Play(float timeLength) {
  // Allows a replay while the last one still runs: old fades and scalings would otherwise write
  // over the start values set below.
  killTweensBelow(object());
  for (const Ref<Image>& image : 刚开始透明然后显示出来) {
    image->colour.a = 0;
    tween(image).fadeTo(1, timeLength).ease(Ease::OutQuart);
  }
  for (const Ref<Image>& image : 光大小变化) {
    image->object().setLocalScale({刚开始大小, 刚开始大小, 刚开始大小});
    // The scaling takes half the given time, so the size settles while the fade is still going.
    tween(image).scaleTo(最后大小, timeLength * 0.5f).ease(Ease::OutQuint);
  }
  if (HDR高亮变为普通.empty()) return;
  // Brightness falls from 4 to 1.4; halfway through the eased value it is 2.7.
  const auto calm = [this](float t) { glow_.tint = lerp(Color{4, 4, 4, 4}, Color{1.4f, 1.4f, 1.4f, 1}, t); };
  // Applies the brightest tint before the material is shown, so the first frame does not carry an
  // older one.
  calm(0);
  glow_.effect = Effect::glow;
  HDR高亮变为普通.front()->material = &glow_;
  tween(this).between(0, 1, timeLength, calm).ease(Ease::OutQuint);
}
