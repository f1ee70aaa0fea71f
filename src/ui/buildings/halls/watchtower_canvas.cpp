/*
 * Shows the guards of one watchtower, the loot they have gathered and a live view of a guard the
 * player picks. Show subscribes to the tower's loot and binds the window, and OnWorkersChanged
 * fills one card for each post. A card looks up its guard's healing afresh whenever it needs it,
 * and goes through the window above it to release or observe him. The view uses the scene's second
 * camera, which is aimed each frame and switched off when nobody is watched.
 */
#include "ui/buildings/halls/watchtower_canvas.h"

#include <ranges>

#include "buildings/halls/watchtower.h"
#include "core/text_utils.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/buildings/worker_frame.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/icons.h"
#include "ui/kit/tooltips.h"
#include "world/map/camera_manager.h"
#include "world/units/body.h"
#include "world/work/guard_nodes.h"
#include "world/work/worker.h"

static TimeLeft TimeOf(const DeathSelfHealingAINode& healing) {
  // recoverTimer counts up: with a maximum of 60 and the timer at 45, 15 are left.
  return {healing.recoverTimeMax - healing.recoverTimer, healing.recoverTimeMax};
}

// ---- a post ---------------------------------------------------------------------------------------------------------

REFLECT(WatchtowerWorkerUnit) {
  AUTHORED(显示工人Frame, 未解锁Frame, 没有工人Frame, 工作状态蒙版, recoverHealthBtn, stopWorkBtn, ObserveBodyBtn);
  AUTHORED(workerName, 工作状态Text, workerIcon, healthAmount);
  METHODS(BodyOnClick, ChooseBodyOnClick, SpeedUpOnClick, StopWork);
}

void WatchtowerWorkerUnit::Show(Watchtower& tower, int post) {
  watchtower = &tower;
  index = post;
  worker = tower.WorkerOf(post);
  // The level of the tower is the number of open posts: at level 2, posts 0 and 1 are open and
  // post 2 is locked. The lock is asked before the worker.
  const ShowType type = post >= tower.level() ? ShowType::未解锁 : worker ? ShowType::显示工人 : ShowType::没有工人;
  SetShown(显示工人Frame, type == ShowType::显示工人);
  SetShown(未解锁Frame, type == ShowType::未解锁);
  SetShown(没有工人Frame, type == ShowType::没有工人);
  if (!worker) return;
  DiscipleView{.portrait = workerIcon, .name = workerName}.Show(*worker->body->characterData());
  OnClick(ObserveBodyBtn, {this, &WatchtowerWorkerUnit::ObserveBody});
  ShowHealth();
}

void WatchtowerWorkerUnit::onFrame() {
  if (!worker) return;
  // Read before ShowHealth, which may swap the two buttons.
  const bool couldHurry = recoverHealthBtn->active();
  ShowHealth();
  // When the healing ends under the player's finger, a tap meant to hurry it would land on the
  // button that sends the guard away.
  if (couldHurry && stopWorkBtn->active()) EventSystem::ignoreTaps();  // they share their place
}

DeathSelfHealingAINode* WatchtowerWorkerUnit::Healing() const {
  // None if any link is missing: no worker, another kind of working space, nobody at the post, or
  // an AI busy with something else. The node is just what the AI does at the moment, so callers
  // ask again and do not keep it.
  const auto* post = worker ? dynamic_cast<WatchtowerWorkingSpace*>(worker->workingSpace()) : nullptr;
  if (!post || !post->watchtowerWorker) return nullptr;
  return dynamic_cast<DeathSelfHealingAINode*>(post->watchtowerWorker->workerAI->current.get());
}

void WatchtowerWorkerUnit::ShowHealth() {
  const CharacterData& disciple = *worker->body->characterData();
  healthAmount->amount = disciple.Health / disciple.MaxHealth();

  const DeathSelfHealingAINode* healing = Healing();
  // Healing has other states than 恢复中; in those the state is still shown over the card, but the
  // button to stop work stays.
  const bool mayHurry = healing && healing->WorkingStateMsg == DeathSelfHealingAINode::恢复中;
  SetShown(工作状态蒙版, healing != nullptr);
  SetShown(recoverHealthBtn, mayHurry);
  SetShown(stopWorkBtn, !mayHurry);
  if (!healing) return;
  const std::pair<std::string_view, int> now{healing->WorkingStateMsg, TimeOf(*healing).WholeSeconds()};
  // ShowHealth runs each frame, yet the text is built only when the state or the whole second
  // changes.
  if (std::exchange(shownHealing_, now) == now) return;
  工作状态Text->text =
      OtherTool::ToStringBadge(format("{0}\n", now.first), TextUtils::ToStringFormatSeconds(now.second), 0.8f);
}

void WatchtowerWorkerUnit::SpeedUpOnClick() {
  if (!Healing()) return;
  // The guard may recover or be replaced while the offer is open, so both functions look for the
  // healing again. Once it is gone, the time is empty and no seconds are credited.
  const auto time = [this] { return Healing() ? TimeOf(*Healing()) : TimeLeft{}; };
  const auto credit = [this](float seconds) {
    if (auto* healing = Healing()) healing->RecoverSpeedUp(seconds);
    BodyManagerES::singleton()->Save();  // together with what it cost
  };
  SpeedUpCanvas::Offer(nullptr, "恢复加速", {this, time}, {this, credit});
}

void WatchtowerWorkerUnit::ChooseBodyOnClick() {
  const auto strongestFirst = [] {
    // Strongest first by 战力, the same order the choice is told to begin with.
    return CharacterDataOrderBy::Sort(BodyManagerES::singleton()->GetAllWorkerCharacterDatas().Values(),
                                      排序类型::战力);
  };
  BuildingDetailsCanvasWorkerUpFrame::ChooseWorker(*watchtower, index, strongestFirst, 排序类型::战力);
}

void WatchtowerWorkerUnit::BodyOnClick() {
  if (!worker) return;
  SlotMenu{.change = {this, &WatchtowerWorkerUnit::ChooseBodyOnClick},
           .unload = {this, &WatchtowerWorkerUnit::StopWork}}
      .Open(this, worker->body->characterData());
}

void WatchtowerWorkerUnit::StopWork() {
  if (!worker) return;
  watchtower->Release(index);
  // The whole window is redrawn, not just this card. The card finds it by looking upward, so it
  // must sit below a WatchtowerCanvas.
  object().getAbove<WatchtowerCanvas>()->FlushUI();
}

void WatchtowerWorkerUnit::ObserveBody() {
  if (worker) object().getAbove<WatchtowerCanvas>()->ObserveBody(worker->body.get());
}

REFLECT(WatchtowerResourcesUnit) { AUTHORED(icon, countText); }

void WatchtowerResourcesUnit::Init(const Picture* sprite, int count) {
  SetPicture(icon, sprite);
  countText->text = toText(count);
}

// ---- the window -----------------------------------------------------------------------------------------------------

REFLECT(WatchtowerCanvas) {
  AUTHORED(workerUnitPrefab, resourcesUnitPrefab, 提示信息, 视角, noLoot);
  METHODS(HarvestDropItem);
}

void WatchtowerCanvas::Show(Watchtower* tower) {
  tower->StartNow();
  // Must run while watchtower is still the old one, or that tower would go on calling this window.
  // It also keeps a second Show of the same tower from subscribing twice.
  StopHearingLoot();
  watchtower = tower;
  tower->flushDropItem.add(this, &WatchtowerCanvas::FlushDropItem);
  Bind(tower);
  ObserveBody(nullptr);
  FlushDropItem();
}

void WatchtowerCanvas::OnWorkersChanged() {
  // A card for each post the tower can ever have, so the player also sees those that a higher
  // level opens.
  Fill(workerList, workerUnitPrefab, std::views::iota(0, watchtower->MaxLevel()),
       [this](WatchtowerWorkerUnit& card, int post) { card.Show(*watchtower, post); });
  if (!watchtower->HasBody(body.get())) ObserveBody(nullptr);  // he has been replaced
}

void WatchtowerCanvas::ShowHint() {
  // Asked each frame, so the hint follows a change of guard or of his skills without an event. An
  // empty tower is named first, as the question of skill needs a guard.
  const bool guarded = std::ranges::any_of(watchtower->workingSpaces, &WorkingSpace::TryGetWorker);
  提示信息->text = !guarded                      ? "需主动选择弟子前来放哨"
                   : watchtower->CanFellBeasts() ? "点击弟子上方眼睛按钮查看其活动..."
                                                 : "哨兵的功法伤不了妖兽，请换人或换功法";
}

void WatchtowerCanvas::StopHearingLoot() {
  if (watchtower) watchtower->flushDropItem.remove(this, &WatchtowerCanvas::FlushDropItem);
}

void WatchtowerCanvas::onDisable() {
  // Undoes what Show set up: the subscription ends and the second camera is switched off.
  StopHearingLoot();
  ObserveBody(nullptr);
}

void WatchtowerCanvas::FlushDropItem() {
  Fill(resourcesList, resourcesUnitPrefab, watchtower->esData->dropItems,
       [](WatchtowerResourcesUnit& cell, const auto& loot) {
         const auto& [name, count] = loot;
         cell.Init(ItemIcon(name), count);
         ShowMsgCanvas::AddItemMsg(cell, name);
       });
  SetShown(noLoot, !watchtower->HasOutput());
  SetDim(this, "root/框/按钮/收取", !watchtower->HasOutput());
}

void WatchtowerCanvas::HarvestDropItem() {
  if (!watchtower) return;
  watchtower->HarvestDropItem();
  FlushDropItem();
}

void WatchtowerCanvas::ObserveBody(Body* watched) {
  body = watched;
  // The view and the hint take turns: one is shown while somebody is watched, the other while
  // nobody is.
  SetShown(视角, watched != nullptr);
  SetShown(提示信息, !watched);
  视角->picture = nullptr;  // it ends with its scene
  const auto cameras = CameraManager::singleton();
  if (!cameras || !cameras->subCamera) return;
  // The camera runs only while somebody is watched.
  cameras->subCamera->object().setActive(watched);
  if (watched) 视角->picture = cameras->subCamera->picture();
  // Aimed at once, so the view does not begin at the spot where the camera last stood.
  AimCamera();
}

void WatchtowerCanvas::onFrame() {
  if (watchtower) ShowHint();
  AimCamera();
}

void WatchtowerCanvas::AimCamera() {
  const auto cameras = CameraManager::singleton();
  if (!watchtower || !cameras) return;
  // Half a unit above the watched guard's position, so a height of 2 gives 2.5. With nobody
  // watched, the camera waits at the tower.
  const Vec3 spot = body ? body->object().position() + Vec3(0, 0.5f) : watchtower->object().position();
  cameras->subCamera->object().setPosition(spot);
  // The follow point moves only with a watched guard and is otherwise left where it is.
  if (body) cameras->cameraFollowPoint->setPosition(spot);
}
