// Presses, holds and releases on the sect map.
#include "buildings/abandoned_building.h"
#include "disciples/character_data.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "sect/kingdom_manager.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/placing/building_ui.h"
#include "ui/disciples/role_bubble_mgr.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/main_canvas.h"
#include "ui/hud/player_is_free.h"
#include "world/map/camera_manager.h"
#include "world/map/main_map.h"
#include "world/map/player_interaction_manager.h"
#include "world/player.h"
#include "world/units/body.h"

namespace {

using State = InterationType;

constexpr float longestTap = 0.5f, ringAfter = 0.25f;  // seconds: old hands are slow to lift
constexpr float ringAbove = 50;                        // pixels
constexpr float focusSeconds = 0.4f, focusSize = 5;
constexpr float middleOfDebris = 0.25f;  // in the world

// These the next press ends. The others wait for their window, or the edit bar, to close.
bool IsPress() {
  return MapInteraction::Is(State::OnlyMouseDownHasBuilding) || MapInteraction::Is(State::OnlyMouseDownHasBody) ||
         MapInteraction::Is(State::OtherInteraction);
}

bool LivesInSect(const Body& body) {
  const auto& master = KingdomManager::singleton()->kingdomMgrData.monsterData;
  return MainMapEx::是否为玩家的主地图活动角色(&body) || (master && master->OnlyID == body.OnlyID());
}

Building* BuildingOf(const Collider& hit) {
  const Object* parent = hit.object().parent();
  return parent && parent->parent() ? parent->parent()->get<Building>().get() : nullptr;
}

}  // namespace

void MainCanvas::JoinMapInput() {
  PlayerInteractionManager& input = *PlayerInteractionManager::singleton();
  input.onMouseDown.add(this, &MainCanvas::MouseDown);
  input.onMouseHold.add(this, &MainCanvas::MouseHold);
  input.onMouseUp.add(this, &MainCanvas::MouseUp);
}

void MainCanvas::LetGo() {
  const auto view = CameraManager::singleton();
  if (view && !approach_.done()) view->BackDefaultOrthographicSize(focusSeconds);
  approach_.kill();
  currentChooseBuilding = nullptr;
  approaching_ = false;
  MapInteraction::Set(State::None);
}

void MainCanvas::FollowPress() {
  if (Input::touches().size() > 1 && IsPress()) LetGo();  // a pinch means nothing below its fingers
  mouseHoldingTimerTrans->setActive(MapInteraction::Is(State::OnlyMouseDownHasBuilding) && Input::held() &&
                                    mouseHoldingTimer >= ringAfter);
  mouseHoldingTimerAmount->amount = std::min(mouseHoldingTimer / holdingMax, 1.0f);
}

// ---- what lies under the finger -------------------------------------------------------------------------------------

Ref<OtherInteraction> MainCanvas::RaycastInteraction(std::span<Collider* const> hits) {
  for (Collider* hit : hits)
    if (const Ref<OtherInteraction> thing = hit->get<OtherInteraction>()) return thing;
  return nullptr;
}

// The one whom the player sees. Of those on one level whoever came last covers the others.
Ref<Body> MainCanvas::RaycastBody(std::span<Collider* const> hits) {
  const auto depth = [](const Body& body) {
    const SortingGroup& group = *body.sortingGroup();
    return std::tuple(group.layer, group.order, body.object().siblingIndex());
  };
  Ref<Body> front;
  for (Collider* hit : hits)
    if (const Ref<Body> body = hit->get<Body>(); body && (!front || depth(*body) > depth(*front))) front = body;
  return front;
}

Ref<Building> MainCanvas::RaycastBuilding(std::span<Collider* const> hits) {
  Ref<Building> nearest;
  float lowest = 0;
  for (Collider* hit : hits) {
    Building* building = BuildingOf(*hit);
    const float y = hit->object().position().y;
    if (!building || (nearest && y >= lowest)) continue;
    nearest = building;
    lowest = y;
  }
  return nearest;
}

// Behind a house it can neither be seen nor moved. But the house is what most taps there mean, and all those that the
// tutorial asks for. Once the debris is paid for, its bubble takes them.
Ref<Building> MainCanvas::HiddenDebrisAt(Vec3 mousePosition) const {
  if (!onlyCanInteractionBuildingNames.empty()) return nullptr;
  const Vec2 point = CameraManager::singleton()->camera->screenToWorld(mousePosition);
  for (const Collider* hit : collidersAt(point)) {
    auto* site = dynamic_cast<AbandonedBuilding*>(BuildingOf(*hit));
    if (site && site->IsSmallDebris() && site->esdata && !site->esdata->unlock &&
        (hit->bounds().center() - point).length() < middleOfDebris)
      return site;
  }
  return nullptr;
}

// ---- press, hold, release -------------------------------------------------------------------------------------------

void MainCanvas::MouseDown(Vec3 mousePosition) {
  if (PlayerInteractionManager::OverWidget(mousePosition) || !InteractionActive) return;
  if (effective() && !group()->input) return;  // it is coming back, and this may be meant for one of its buttons
  // The second half of a double tap: on the way out of a page, or while a guide presses what the first has asked for.
  if (EventSystem::isSecondTap(mousePosition.xy()) || !EventSystem::current()) return;
  mouseHoldingTimer = 0;
  // While the view is on its way, this is the second half of a double tap, and something else may lie there by now.
  if (approach_.done() && (IsPress() || approaching_)) LetGo();
  if (!MapInteraction::Is(State::None)) return;

  const auto hits = PlayerInteractionManager::RaycastMousePosition(mousePosition);
  if (const auto thing = RaycastInteraction(hits)) {
    MapInteraction::Set(State::OtherInteraction);
    currentChooseInteraction = thing;
  } else if (const auto body = RaycastBody(hits);
             body && body->Camp() == 0 && !PlayerInteractionManager::IsHidden(*body->sortingGroup(), mousePosition)) {
    MapInteraction::Set(State::OnlyMouseDownHasBody);
    currentChooseBody = body;
  } else if (const auto building = RaycastBuilding(hits)) {
    MapInteraction::Set(State::OnlyMouseDownHasBuilding);
    currentChooseBuilding = building;
  }
}

void MainCanvas::MouseHold(Vec3 mousePosition) {
  if (!InteractionActive || PlayerInteractionManager::OverWidget(mousePosition)) return;
  // Whoever drags the map means nothing that goes along under his finger.
  if (!PlayerInteractionManager::singleton()->press && !BuildEditCanvas::IsEditing()) {
    if (approaching_ || IsPress()) LetGo();
    return;
  }
  if (!MapInteraction::Is(State::OnlyMouseDownHasBuilding) || !currentChooseBuilding) return;
  if (currentChooseBuilding->notMove) return;
  if (RaycastBuilding(PlayerInteractionManager::RaycastMousePosition(mousePosition)) != currentChooseBuilding) return;

  mouseHoldingTimer += Time::delta();
  mouseHoldingTimerTrans->setPosition(canvas()->fromScreen(mousePosition.xy() + Vec2{0, ringAbove}));
  if (mouseHoldingTimer <= (BuildEditCanvas::IsEditing() ? 0 : holdingMax)) return;
  MapInteraction::Set(State::Building);
  MoveBuilding(mousePosition, currentChooseBuilding.get());
}

void MainCanvas::MouseUp(Vec3 mousePosition) {
  if (!InteractionActive || MapInteraction::Is(State::Building)) return;
  // The last frame still saw the finger; a slow one tells late that it has gone.
  const double heldFor = Time::unscaled() - Time::unscaledDelta() - Input::pressedAt();
  if (PlayerInteractionManager::OverWidget(mousePosition)) {
    if (!MapInteraction::Is(State::Buildinginteraction)) LetGo();
  } else if (!PlayerInteractionManager::singleton()->tap) {
    LetGo();
  } else if (MapInteraction::Is(State::OtherInteraction) && currentChooseInteraction) {
    const bool taken = std::exchange(currentChooseInteraction, nullptr)->EnterInteraction();
    MapInteraction::Set(taken ? State::OtherInteraction : State::None);
  } else if (MapInteraction::Is(State::OnlyMouseDownHasBody) && currentChooseBody) {
    TapBody(*std::exchange(currentChooseBody, nullptr));
  } else if (heldFor > longestTap) {
    LetGo();
  } else if (MapInteraction::Is(State::OnlyMouseDownHasBuilding) && currentChooseBuilding) {
    const auto debris = HiddenDebrisAt(mousePosition);
    TapBuilding(debris ? *debris : *currentChooseBuilding);
  }
}

void MainCanvas::TapBody(Body& body) {
  if (!LivesInSect(body) || BuildEditCanvas::IsEditing()) return;
  const Callback<void()> react{&body, [id = body.OnlyID()] { RoleBubbleMgr::singleton()->OnRoleClick(id); }};
  approach_ = CameraManager::singleton()->CameraLookAt(body.gravityCenterPosition(), react, focusSeconds, focusSize);
}

void MainCanvas::TapBuilding(Building& building) {
  MapInteraction::Set(State::Buildinginteraction);
  if (IsRestricted(building)) {
    onclickOtherBuilding_(&building);
    return LetGo();
  }
  if (BuildEditCanvas::IsEditing()) return LetGo();
  ApproachBuilding(building);
}

void MainCanvas::ApproachBuilding(Building& building) {
  MapInteraction::Set(State::Buildinginteraction);
  currentChooseBuilding = &building;
  Object& shape = building.object();
  pop_.complete();  // else a quick second tap would take the swollen size for the true one
  const Vec3 scale = shape.localScale();
  pop_ = sequence(shape).then(tween(shape).scaleTo(scale * 1.2f, 0.25f)).then(tween(shape).scaleTo(scale, 0.15f));

  const Vec3 below{0, building.buildName() == "宗门守护石" ? -2.0f : 0.0f};
  approaching_ = true;
  approach_ = CameraManager::singleton()->CameraLookAt(
      shape.position() + below, {this, &MainCanvas::EnterTappedBuilding}, focusSeconds, focusSize);
}

void MainCanvas::EnterTappedBuilding() {
  if (!std::exchange(approaching_, false)) return;
  if (!PlayerHasTurnedAway() && currentChooseBuilding && currentChooseBuilding->EnterInteraction())
    MapInteraction::Set(State::Buildinginteraction);
  else
    LetGo();
}

// Another page or the edit bar has come first, and no window may open over it; or the screen was cleared, and whatever
// was still loading never comes.
void MainCanvas::CallOffApproach() {
  if (!approaching_ && !CanvasManager::singleton()->fullPanels.empty()) return;
  LetGo();
}

// ---- the tutorial's restriction -------------------------------------------------------------------------------------

void MainCanvas::SetOnlyCanInteractionBuilding(std::string buildingName,
                                               Callback<void(Building*)> onclickOtherBuilding) {
  SetOnlyCanInteractionBuilding(std::vector{std::move(buildingName)}, std::move(onclickOtherBuilding));
}

void MainCanvas::SetOnlyCanInteractionBuilding(std::vector<std::string> buildingNames,
                                               Callback<void(Building*)> onclickOtherBuilding) {
  onlyCanInteractionBuildingNames = std::move(buildingNames);
  onclickOtherBuilding_ = std::move(onclickOtherBuilding);
}

void MainCanvas::ClearOnlyCanInteractionBuilding() {
  onlyCanInteractionBuildingNames.clear();
  onclickOtherBuilding_ = nullptr;
}

bool MainCanvas::IsRestricted(const Building& building) const {
  const auto& allowed = onlyCanInteractionBuildingNames;
  const auto* site = dynamic_cast<const AbandonedBuilding*>(&building);
  return !allowed.empty() && !(site && site->IsSmallDebris()) &&
         std::ranges::find(allowed, building.buildName()) == allowed.end();
}

// ---- moving a building ----------------------------------------------------------------------------------------------

void MainCanvas::MoveBuilding(Vec3 mousePosition, Building* building) {
  const Placement move{.record = building->buildingESData,
                       .oldBuild = building,
                       .OKCallback = BuildOKCallback,
                       .CancelCallback = BuildCancelCallback,
                       .RetrieveCallback = {building, [building] { BuildRetrieveCallback(building); }}};
  const Vec3 grabbed = Camera::main()->screenToWorld(mousePosition);  // a finger drags the map until the bar is there
  BuildEditCanvas::Edit({building, [move, grabbed](BuildEditCanvas& bar) {
                           bar.EnterBuildMode(move, Camera::main()->worldToScreen(grabbed));
                         }});
}

void MainCanvas::BuildOKCallback() { singleton()->提示点击建造按钮->setActive(false); }

void MainCanvas::BuildRetrieveCallback(Building* building) {
  Player::singleton()->RemoveBuild(building);
  BuildEditCanvas::singleton()->OpenBuildFrame(BuildEditCanvas::TypeOf(building->buildName()));
}
