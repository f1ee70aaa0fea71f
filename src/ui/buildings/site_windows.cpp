/*
 * Takes payment for work on an abandoned site and then follows that work until the finished site
 * is tapped. AbandonedBuildCanvas lists the cost, takes it and hands the site to the callback
 * given to Show. Events from the building code are turned into bubbles of BuildingTimerHintCanvas
 * by the subscriptions below. A bubble follows its site through the timer event and onLate, and
 * Release has to undo what ShowInit hooked into the site.
 */
#include "ui/buildings/site_windows.h"

#include "battle/effects/graphic_effect.h"
#include "buildings/abandoned_building.h"
#include "buildings/halls/sect_basilica.h"
#include "core/text_utils.h"
#include "data/items/player_item_data.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"
#include "engine/particles/particles.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "notices/game_process.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/framework/page_sound.h"
#include "ui/framework/pop_msg_panel.h"
#include "ui/kit/controls.h"
#include "ui/kit/icons.h"
#include "world/map/camera_manager.h"
#include "world/map/player_interaction_manager.h"

REFLECT(AbandonedBuildCanvas) {
  AUTHORED(unit, buildBtnText, 扩展Text, frame, 锚点位置, 有材料Bubble, 缺材料Bubble);
  METHODS(BuildOnClick, Back);
}
REFLECT(BuildingTimerHintUnitUI) {
  AUTHORED(timerHint, fillAmount, buildOkTrans, buildingTrans, speedUpBtn);
  METHODS(GetOnClick, SpeedUpOnClick);
}
REFLECT(BuildingTimerHintCanvas) { AUTHORED(unitUIPrefab); }

namespace {

void FloatAtPointer(std::string_view text) {
  PopMsgPanel::singleton()->PopMsg(text, PlayerInteractionManager::MousePosition(), 1, 0.3f);
}

// A quarter of the width and an eighth of the depth: a site of 4 by 4 gives 1 by 0.5. It serves as
// the area of the stars and as the scale of the closing burst.
Vec2 Spread(const Building& site) {
  return {static_cast<float>(site.buildScale.x) * 0.25f, static_cast<float>(site.buildScale.y) * 0.125f};
}

// Stars all over the site, until they are destroyed. A copy of its own: those of the pool are single bursts for fights.
Object* Sparkle(const Building& site) {
  Object* effect = GraphicEffectManager::GetPrefab(GraphicEffectName::starEffect)->clone(&site.object());
  effect->setActive(true);
  effect->get<GraphicEffect>()->SetLayer(SortingLayer::Fly);
  for (Particles* stars : effect->allBelow<Particles>()) {
    stars->area = Spread(site);
    stars->rate = static_cast<float>(site.buildScale.x + site.buildScale.y) * 0.25f;
    stars->loop = true;
    stars->play();
  }
  return effect;
}

// Static initialisation makes both subscriptions, so no window has to be opened first. Builds of
// other kinds fail the cast and get no bubble.
[[maybe_unused]] const EventToken heard =
    AbandonedBuildingWorkingBuildingSpace::mOnShowBuildHint.add([](WorkBuild* at) {
      if (auto* site = dynamic_cast<AbandonedBuilding*>(at->build()))
        BuildingTimerHintCanvas::Shown().ShowBuildHint(*site);
    });
[[maybe_unused]] const EventToken answered = SectBasilica::mOnAskTimerHint.add(
    [](SectBasilica&) { return &BuildingTimerHintCanvas::Shown().ShowSectBasilicaHint(); });

}  // namespace

// ---- the price list -------------------------------------------------------------------------------------------------

// The 灵石 of a first level were paid in the shop.
Cost AbandonedBuildCanvas::RepairCost() const {
  Cost cost;
  for (const auto& [name, count] : site_->esdata->needItems)
    if (name != "灵石" || site_->esdata->buildLevel != 1) cost.Add(name, count);
  return cost;
}

void AbandonedBuildCanvas::Lift(SortingLayer layer) {
  if (site_ && site_->IsSmallDebris()) site_->sortingGroup()->layer = layer;
}

void AbandonedBuildCanvas::CloseNow(bool isManagerCommand) {
  Lift(SortingLayer::Default);
  BuildingWindow::CloseNow(isManagerCommand);
}

void AbandonedBuildCanvas::Show(AbandonedBuilding* abandonedBuilding, Paid callback) {
  // The list may still belong to another site, whose layer has to drop before site_ is
  // overwritten.
  Lift(SortingLayer::Default);
  shownAt_ = Time::unscaled();
  site_ = abandonedBuilding;
  Lift(SortingLayer::Top);
  Bind(site_.get());
  // Without this, paying for this site would also run the callback of the one shown before.
  unlockAndStartBuildCallback.clear();
  unlockAndStartBuildCallback.add(std::move(callback));

  ShowCosts();
  buildBtnText->text = TextUtils::ToStringFormatSecondsF0(site_->esdata->needTime);
  扩展Text->text = site_->IsDebris() ? "清理" : "建造";
  WorldFollower::Follow(frame, &site_->object());
  SoundOpening(SoundName::default_ui_气泡);
}

void AbandonedBuildCanvas::ShowCosts() {
  const ItemList cost = RepairCost().items();
  Fill(units, unit, cost, [&](SimpleKroBehaviour& bubble, const ItemAmount& need, int index) {
    ShowCost(bubble, need, index == 0, index + 1 == std::ssize(cost));
  });
  for (const char* part : {"价目", "说明"}) SetShown(frame, part, !cost.empty());
}

// The HUD beside it leads to the shop, the letters and other gifts.
void AbandonedBuildCanvas::onFrame() {
  MapSign::onFrame();
  if (isOpen && site_ && newGoods_.IfCountdownOverThenFlush()) ShowCosts();
}

// The bubbles form a strip: of three goods the first gets the end piece, the second the middle
// piece, the third the end piece mirrored. A single good is first and last at once, so isEnd is
// false and it gets the middle piece. With 5 needed and 3 held the text reads 5/3, the 5 in red.
void AbandonedBuildCanvas::ShowCost(SimpleKroBehaviour& bubble, const ItemAmount& need, bool first, bool last) const {
  const int held = PlayerItemData::GetCount(need.name);
  const bool enough = held >= need.count, isEnd = first != last;
  SetPicture(bubble, "icon", ItemIcon(need.name));
  SetText(bubble, "count", format(enough ? "{0}/{1}" : "<color=red>{0}</color>/{1}", need.count, held));
  Object& ground = Widget(bubble).At("气泡背景");
  SetPicture(ground, (enough ? 有材料Bubble : 缺材料Bubble).at(isEnd));
  ground.setLocalScale({isEnd && last ? -1.0f : 1.0f, 1, 1});
  // The name is copied, because need points into the list of ShowCosts, which is gone when the tap
  // comes.
  OnClick(ground, {this, [name = need.name] { FloatAtPointer(name); }});
}

void AbandonedBuildCanvas::BuildOnClick() {
  if (!site_ || site_->esdata->unlock) return Close();
  const Cost cost = RepairCost();
  // Asked before paying, so that the player learns which good is short and the work does not start
  // without it.
  if (const auto lacking = cost.Lacking()) return FloatAtPointer(*lacking + "不足");
  cost.TryPay();
  unlockAndStartBuildCallback(*site_);
  Close();
}

// Who taps the site once too often, because nothing showed yet, wants to see this. The view may have moved it meanwhile.
void AbandonedBuildCanvas::Back() {
  if (Input::pressedAt() > shownAt_ + 0.4) Close();
}

// ---- the countdowns -------------------------------------------------------------------------------------------------

void BuildingTimerHintCanvas::onWake() {
  BaseCanvas::onWake();
  units = SelfGrowthPrefab<BuildingTimerHintUnitUI>(unitUIPrefab.get());
}

void BuildingTimerHintCanvas::ShowBuildHint(AbandonedBuilding& site) {
  // The event may come again for a site that already has a bubble. A second one would overwrite
  // the tap callback of the first.
  for (const auto& bubble : units.units())
    if (bubble->building == &site) return;
  BuildingTimerHintUnitUI& bubble = *units.GetNext();
  bubble.object().setSiblingIndex(0);  // below every tick
  bubble.ShowInit(site);
}

Object& BuildingTimerHintCanvas::ShowSectBasilicaHint() {
  BuildingTimerHintUnitUI& copy = *clone(*unitUIPrefab, unitUIPrefab->object().parent());
  copy.object().setSiblingIndex(0);
  // With no building set, onLate would hand the bubble back, so the component is switched off. The
  // copy is made outside units, which therefore does not look after it.
  copy.setEnabled(false);
  SetShown(copy, true);
  SetShown(copy.buildOkTrans, false);
  SetShown(copy.buildingTrans, true);
  OnClick(copy.speedUpBtn, nullptr);
  copy.speedUpBtn->interactable = true;
  return copy.object();
}

void BuildingTimerHintUnitUI::ShowInit(AbandonedBuilding& site) {
  building = &site;
  // Counts as worked on from now, so a new site gets its ten seconds before 缺人手 appears.
  lastWorked_ = Time::game();
  site.esdata->OnTimerChanged.add(this, &BuildingTimerHintUnitUI::BuildTimerChange);
  site.修建完成时点击建筑 = {this, &BuildingTimerHintUnitUI::GetOnClick};
  OnClick(speedUpBtn, {this, &BuildingTimerHintUnitUI::SpeedUpOnClick});
  // Set without a tween, so the bar starts at the true ratio instead of running up to it.
  fillAmount->amount = site.GetRightRatio();
  BuildTimerChange(site.buildTimer());
  onLate();
}

void BuildingTimerHintUnitUI::BuildTimerChange(float) {
  if (!building) return;
  const bool done = building->IsBuildOK();
  // The timer may change again after the work is done, and the stars must not be doubled.
  if (done && !effect) effect = Sparkle(*building);
  if (done) object().setSiblingIndex(SIZE_MAX);  // above the countdowns of its neighbours
  SetShown(buildOkTrans, done);
  SetShown(buildingTrans, !done);
  killTweens(fillAmount);
  if (done) return;
  tween(fillAmount).fillTo(building->GetRightRatio(), 1);
  ShowTimeLeft();
}

// A time that stands still tells nobody that all hands are taken.
void BuildingTimerHintUnitUI::ShowTimeLeft() {
  constexpr double untilSomebodyComes = 10;
  // With a worker last seen at 100, the time left shows up to 110 and 缺人手 after it.
  const bool waits = Time::game() - lastWorked_ > untilSomebodyComes;
  timerHint->text = waits ? "缺人手" : building->GetRightTimeToString();
}

void BuildingTimerHintUnitUI::onLate() {
  if (!building || !building->object().active()) return Release();
  speedUpBtn->interactable = GameProcessData::IsProcessComplete(GameProcessFlag::监听领取清理碎石任务);
  if (building->WorkerOf(0)) lastWorked_ = Time::game();
  // A timer that stands still reports no change, so this refresh is what brings up 缺人手.
  if (newSpeed_.IfCountdownOverThenFlush()) ShowTimeLeft();  // another worker
  PlaceOver(this, building->worldPosition());
}

// Takes back the hooks of ShowInit while building still points to the site, then gives up the
// bubble. For a site already destroyed the unhooking is skipped.
void BuildingTimerHintUnitUI::Release() {
  if (building) {
    building->esdata->OnTimerChanged.remove(this, &BuildingTimerHintUnitUI::BuildTimerChange);
    building->修建完成时点击建筑 = nullptr;
  }
  if (effect) effect->destroy();
  building = nullptr;
  BuildingTimerHintCanvas::Instance()->HideBuildHint(*this);
}

void BuildingTimerHintUnitUI::GetOnClick() {
  // A copy, because Release clears building. Release has to come before the callback, which may
  // replace the site, and it makes a second tap end at the check below.
  const Ref<AbandonedBuilding> site = building;
  if (!site || !site->IsBuildOK() || !site->enabled()) return;  // not while the player carries it
  Release();
  site->GetBuildOnClickCallback();
  CameraManager::singleton()->Shake(0.2f, {0, -1}, 1, 0.1f, 0.2f);
  if (!site) {  // a building has taken its place
    SoundManager::PlaySound(SoundName::default_scene_施工完成);
    return;
  }
  GraphicEffectManager::singleton()->Leap(
      {.name = GraphicEffectName::starBoomEffect, .position = site->object().position(), .localScale = Spread(*site)});
  SoundManager::PlaySound(SoundName::default_scene_摆放装饰, &site->object());
}

void BuildingTimerHintUnitUI::SpeedUpOnClick() {
  AbandonedBuilding* site = &*building;
  // Both callbacks belong to the site and not to the bubble, which may be released while the
  // dialog is open. The saving is turned from seconds into work: at a speed of 2, 60 seconds
  // credit 120.
  const auto left = [site] { return TimeLeft{site->GetRightTime(), site->needBuildTime(), site->BuildSpeed()}; };
  const auto hurry = [site](float seconds) { site->SpeedUpBuilding(site->BuildSpeed() * seconds); };
  SpeedUpCanvas::Offer(nullptr, "建造加速", {site, left}, {site, hurry});
}
