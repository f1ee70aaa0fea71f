/*
 * Turns touches on the map into a ghost building that follows the finger, or into strokes of floor
 * tiles. StartBuild lifts the ghost, then finger moves pass through SimulateMouseHold and
 * FlushBuildHint to CheckAt, which leaves its verdict in canBuildMsg and the footprint in last for
 * OKBtnOnClick. Cancelling, storing and moving end in Back, which undoes LiftGhost before the
 * placement's callback runs. Painting keeps the former tile of each changed cell until its own
 * Back, so that a cancel can restore them. Both tools hold the map in InterationType::Building
 * from start to Back.
 */
#include "ui/buildings/placing/building_ui.h"

#include "buildings/auto_factory.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/simple_buildings.h"
#include "core/time/update_ex.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/framework/widgets.h"
#include "ui/hud/main_canvas.h"
#include "ui/kit/asking.h"
#include "ui/kit/controls.h"
#include "world/map/camera_manager.h"
#include "world/map/main_map.h"
#include "world/map/player_interaction_manager.h"
#include "world/player.h"

REFLECT(BuildingUI) {
  AUTHORED(btnsRoot, btnsRoom, backBtn, okBtn, flipXBtn, retrieveBtn, okHint, dragging, uiMoveHandler);
}
REFLECT(SetTileUI) {
  AUTHORED(rootFrame, tileTypeName, 陆地或水池图标, 陆地, 水池);
  METHODS(YesBtnOnClick, BackBtnOnClick);
}

namespace {

// All ones, clear serves twice: as the plain colour of a cell, and as the tint that leaves a
// renderer's own colour unchanged.
constexpr Color clear{1, 1, 1, 1}, taken{0, 1, 1, 0.7f}, fits{0, 1, 0, 0.6f}, forbidden{1, 0, 0, 1};
constexpr Color misplaced{1, 0.5f, 0.45f, 0.85f};  // the ghost itself, for it hides the red cells behind it
constexpr float strokeStep = 0.1f;                 // much less than a cell of the ground

Vec3 WorldAt(Vec3 screen) { return CameraManager::singleton()->camera->screenToWorld(screen); }

// A reference to the manager's own list: what BackBtnOnClick pushes here is occupied for everyone.
std::vector<IntVec2>& Occupied() { return BuildESManager::singleton()->hasBuildingCell; }
bool IsOccupied(IntVec2 cell) { return BuildESManager::singleton()->IsTaken(cell); }

// Two fingers zoom. The second comes a moment later than the first, or stays longer: neither moves or paints anything.
bool MayZoom() {
  constexpr double secondFinger = 0.1;
  // The delay counts only while the finger is down, so the release of a tap shorter than 0.1 s can
  // still act.
  return Input::joined() || (Input::held() && Time::unscaled() - Input::pressedAt() < secondFinger);
}

void Thud(const Building& building) {
  SoundManager::PlaySound(building.摆放时音效);
  CameraManager::singleton()->Shake(0.6f, {0, -1}, 1, 0.1f, 0.2f);
}

}  // namespace

// ---- placing --------------------------------------------------------------------------------------------------------

// The edit bar ends with the scene, so these last as long as the map's input does.
void BuildingUI::onWake() {
  PlayerInteractionManager& input = *PlayerInteractionManager::singleton();
  input.onMouseHold.add(this, &BuildingUI::SimulateMouseHold);  // also over the buttons, which a quick finger overtakes
  input.onMouseUp.add(this, &BuildingUI::OnMouseUp);
  uiMoveHandler->mOnPointDown.add(this, &BuildingUI::SimulateMouseDown);
  uiMoveHandler->mOnPointMove.add(this, &BuildingUI::SimulateMouseHold);
  uiMoveHandler->mOnPointUp.add(this, &BuildingUI::OnMouseUp);
  OnClick(flipXBtn, {this, &BuildingUI::FlipXBtnOnClick});
  OnClick(okBtn, {this, &BuildingUI::OKBtnOnClick});
  OnClick(backBtn, {this, &BuildingUI::BackBtnOnClick});
  OnClick(retrieveBtn, {this, &BuildingUI::RetrieveBtnBtnOnClick});
}

void BuildingUI::StartBuild(Placement wanted, Vec3 defaultMousePosition) {
  // Must come before placement is overwritten, for a running move needs its old record and
  // callbacks to be put back.
  BackBtnOnClick();
  placement = std::move(wanted);
  isBuilding = true;
  MapInteraction::Set(InterationType::Building);
  // Comes before the occupied cells are coloured, because it releases the cells of a building that
  // is being moved.
  LiftGhost();

  okHint->text.clear();
  SetShown(retrieveBtn, bool(placement.oldBuild));
  SetShown(btnsRoot, true);
  MainMap::singleton()->ShowHint();
  MainMap::singleton()->SetHintColors(Occupied(), taken);
  SimulateMouseDown(defaultMousePosition);
  // SimulateMouseDown has just switched dragging on. It stays on only for an existing building
  // under a finger still held; a new one waits for a fresh press.
  draggingHint = PlayerInteractionManager::singleton()->mouseIsHolding && placement.oldBuild;
  // Called directly, since FlushBuildHint would skip a point equal to the last one checked, and
  // canBuildMsg would stay as the previous placement left it.
  CheckAt(WorldAt(defaultMousePosition));
  onLate();
}

// The buttons go with the ghost as far as a finger can still reach them.
void BuildingUI::onLate() {
  if (!hintBuild) return;
  PlaceOver(btnsRoot, hintBuild->object().position());
  const auto row = okBtn->object().parent()->rect()->corners(), room = btnsRoom->rect()->corners();
  // The smallest and largest shift that keep the row inside the room. With a row from 950 to 1150
  // in a room from 0 to 1080, they are -950 and -70, so the row moves by -70. If the row is wider
  // than the room, the upper bound wins.
  const Vec2 least = room[0] - row[0], most = room[2] - row[2];
  const Vec2 shift{std::min(std::max(0.f, least.x), most.x), std::min(std::max(0.f, least.y), most.y)};
  btnsRoot->setPosition(btnsRoot->position() + shift);
}

void BuildingUI::LiftGhost() {
  // A move uses the building itself as its ghost, a new placement a clone; Back has to tell them
  // apart, to revive the one and destroy the other.
  hintBuild =
      placement.oldBuild ? placement.oldBuild.get() : clone(*PrefabManager::buildings[placement.record.buildingName]);
  if (placement.oldBuild) {
    hintBuild->PauseAllWork();
    hintBuild->ClearSelfBlockArea();  // it may go back onto its own cells
  }
  hintBuild->setEnabled(false);
  hintBuild->SetFlipX(placement.record.flipX);
  startScenePos = hintBuild->object().position();
  // Layers and colours are noted with their owners, so that Back can restore them on a building
  // that stays on the map.
  for (SortingGroup* group : hintBuild->object().allBelow<SortingGroup>(true))
    lifted_.emplace_back(group, std::exchange(group->layer, SortingLayer::Top));
  for (Renderer* renderer : hintBuild->object().allBelow<Renderer>(true))
    tinted_.emplace_back(renderer, renderer->color);
}

void BuildingUI::SimulateMouseDown(Vec3 position) {
  draggingHint = true;
  SetShown(dragging, true);
  // Only noted, not checked: a hold at the same point returns early, so a press alone does not
  // make the ghost jump to the finger.
  mousePosition = position;
}

void BuildingUI::SimulateMouseHold(Vec3 position) {
  // The map's input and uiMoveHandler both report here, so the same position can come twice; the
  // second is dropped.
  if (!draggingHint || position == mousePosition || MayZoom()) return;
  mousePosition = position;
  FlushBuildHint();
}

void BuildingUI::OnMouseUp(Vec3 position) {
  SimulateMouseHold(position);
  draggingHint = false;
}

void BuildingUI::FlushBuildHint() {
  const Vec3 point = WorldAt(mousePosition);
  if (hintBuild && OtherTool::SqrtDistance(point, lastWillBuildPosition) >= 1e-10f) CheckAt(point);
}

void BuildingUI::CheckAt(Vec3 worldPoint) {
  // Has to run while last still holds the old footprint, which CheckBuilding replaces below.
  ClearHintColor();
  Vec3 snapped;
  std::vector<IntVec2> blocked;
  canBuildMsg = BuildManager::singleton()->CheckBuilding(placement.record.buildingName, worldPoint, hintBuild->flipX(),
                                                         snapped, last, blocked);
  hintBuild->object().setPosition(snapped);
  MainMap::singleton()->SetHintColors(last, fits);
  // Painted after the fitting cells, so that red wins where a cell is in both lists.
  MainMap::singleton()->SetHintColors(blocked, forbidden);
  TintGhost(canBuildMsg ? clear : misplaced);
  // The point before snapping, from which a flip or the next copy is checked again.
  lastWillBuildPosition = worldPoint;
}

void BuildingUI::TintGhost(Color tint) {
  // Starts from the stored colour each time, so tints never pile up: a green of 0.8 becomes 0.4
  // when misplaced, and 0.8 again with clear.
  for (const auto& [renderer, own] : tinted_)
    if (renderer) renderer->color = own * tint;
}

void BuildingUI::ClearHintColor() {
  for (IntVec2 cell : last) MainMap::singleton()->SetHintColor(cell, IsOccupied(cell) ? taken : clear);
}

void BuildingUI::FlipXBtnOnClick() {
  hintBuild->SetFlipX(!hintBuild->flipX());
  // Mirroring can change the footprint although the point is the same, so the old verdict no
  // longer holds.
  CheckAt(lastWillBuildPosition);
}

void BuildingUI::OKBtnOnClick() {
  if (!canBuildMsg) return TellPlayer("无法建造");
  placement.oldBuild ? ConfirmMove() : ConfirmNew();
}

void BuildingUI::ConfirmMove() {
  // On failure the ghost stays out and no callback runs, so the player can try elsewhere or
  // cancel.
  if (!Player::singleton()->MoveBuild(hintBuild, hintBuild->object().position())) return logError("1111");
  Thud(*hintBuild);
  Back();
  placement.OKCallback();
}

void BuildingUI::ConfirmNew() {
  if (!CanPayOrTell(placement.price)) return;
  BuildingESData record = placement.record;
  record.mycellIndes = last;
  record.worldPosition = hintBuild->object().position();
  record.flipX = hintBuild->flipX();
  // Building comes before paying: if it fails, nothing has left the storage or the purse. The save
  // follows once both are settled.
  const Ref<Building> built = Player::singleton()->TrySetBuild(record, false, true);
  if (!built) return;

  const bool wasStored = placement.buildingESDataIndex >= 0;
  if (wasStored)
    BuildESManager::singleton()->RemoveUnbuiltBuilding(record.buildingName, placement.buildingESDataIndex, false);
  placement.price.TryPay();
  BuildESManager::singleton()->Save();
  Thud(*built);

  // Read now, because Back clears hintBuild.
  const bool isDecoration = dynamic_cast<DecorativeBuilding*>(hintBuild.get());
  // A decoration bought in series keeps its ghost, and the next copy needs an id of its own. The
  // check is repeated because the copy just built now stands under the ghost.
  if (isDecoration && !wasStored && !placement.okClickThenCloseUI) {
    placement.record.onlyID = PlayerData::GetOnlyPrefID();
    CheckAt(lastWillBuildPosition);
  } else {
    Back();
  }
  placement.OKCallback();
  if (isDecoration) return;
  object().getAbove<BuildEditCanvas>()->Close();
  // The HUD has still to hear the release of this tap, and would take it for letting go.
  UpdateEx::NextFrameRun(
      built, [built] { MainCanvas::singleton()->ApproachBuilding(*built); }, UpdateEx::UpdateType::Late);
}

void BuildingUI::BackBtnOnClick() {
  // Lets StartBuild cancel unconditionally, and keeps CancelCallback from running when nothing is
  // being placed.
  if (!isBuilding) return;
  if (const Ref<Building> moved = placement.oldBuild) {
    // Undoes LiftGhost and any flip or drag: mirroring and place first, then the blocked cells,
    // which are added to the occupied list only if missing, to avoid duplicates.
    moved->SetFlipX(placement.record.flipX);
    moved->object().setPosition(startScenePos);
    moved->SetBlockArea();
    for (IntVec2 cell : moved->cellIndex())
      if (!IsOccupied(cell)) Occupied().push_back(cell);
    if (auto* stilled = dynamic_cast<AutoFactory*>(moved.get())) stilled->InitWorkSpace();
    Thud(*moved);
  }
  Back();
  placement.CancelCallback();
}

void BuildingUI::RetrieveBtnBtnOnClick() {
  if (hintBuild->notDismantle) return TellPlayer("无法回收（拆除）");
  // The retrieve button shows only for a move, so the ghost destroyed below is the real building;
  // its record is stored first.
  BuildESManager::singleton()->AddUnbuiltBuilding(placement.record.buildingName, placement.record);
  hintBuild->DestroySelf(false);
  Back();
  placement.RetrieveCallback();
}

void BuildingUI::Back() {
  // Cleared first, so that a listener of OnEnd that cancels again finds nothing to cancel. The
  // placement itself is kept, for the callers still run its callbacks.
  isBuilding = draggingHint = false;
  SetShown(dragging, false);
  SetShown(btnsRoot, false);
  for (const auto& [group, layer] : std::exchange(lifted_, {}))
    if (group) group->layer = layer;
  // Needs the list that the next line empties.
  TintGhost(clear);
  tinted_.clear();
  if (placement.oldBuild) {
    hintBuild->RecoverWork();
    hintBuild->setEnabled(true);
  } else if (hintBuild) {
    hintBuild->object().destroy();
  }
  hintBuild = nullptr;
  last.clear();
  MainMap::singleton()->HintColorReset();
  MainMap::singleton()->HideHint();
  MapInteraction::End(InterationType::Building);
  OnEnd();
}

// ---- painting -------------------------------------------------------------------------------------------------------

void SetTileUI::StartSetTile(const std::string& name, Callback<void()> ended, bool isWater) {
  isSetting = true;
  isPressed_ = false;
  tileName = name;
  callback = std::move(ended);
  MapInteraction::Set(InterationType::Building);  // else a stroke that begins on a building would pick it up
  PlayerInteractionManager::singleton()->onMouseHold.add(this, &SetTileUI::MouseHold);
  PlayerInteractionManager::singleton()->onMouseUp.add(this, &SetTileUI::MouseUp);
  MainMap::singleton()->ShowHint();
  SetShown(rootFrame, true);
  tileTypeName->text = name;
  SetPicture(陆地或水池图标, isWater ? 水池 : 陆地);
}

// The finger that tapped the button of the brush still has to go.
void SetTileUI::MouseHold(Vec3 position) {
  if (Input::pressed()) {
    isPressed_ = !EventSystem::isSecondTap(Input::position());
    // The stroke starts where the finger was before this frame's movement. While MayZoom holds
    // painting back, this point stays, and the first PaintTo covers the whole way from it.
    paintedTo_ = position - Vec3(Input::movement());
  }
  if (!MayZoom()) PaintTo(position);
}

void SetTileUI::MouseUp(Vec3 position) {
  // Lets a tap shorter than the zoom delay still paint, unless a second finger joined.
  if (!Input::joined()) PaintTo(position);
}

// A quick finger crosses several cells in a frame.
void SetTileUI::PaintTo(Vec3 position) {
  if (!isPressed_) return;
  const Vec3 from = std::exchange(paintedTo_, position);
  // The stroke is measured on the ground, not in pixels: a length of 0.32 gives 4 steps, hence 5
  // points 0.08 apart. The added 1 prevents a division by zero when the finger rests.
  const int steps = 1 + toInt((WorldAt(position) - WorldAt(from)).length() / strokeStep);
  for (int step = 0; step <= steps; ++step)
    Paint(lerp(from, position, static_cast<float>(step) / static_cast<float>(steps)));
}

void SetTileUI::Paint(Vec3 position) {
  if (PlayerInteractionManager::OverWidget(position)) return;
  MainMap& map = *MainMap::singleton();
  const IntVec2 cell = map.GetCellIndex(WorldAt(position), TilemapLayer::Ground2X2);
  const std::string oldName = Map::GetTileBaseName(map.GetTile(TilemapLayer::Ground2X2, cell));
  // A cell already painted bears tileName and stops here, so its entry in oldTileDict keeps the
  // name from before the first stroke.
  if (oldName == tileName || !MayPaint(cell, oldName)) return;
  oldTileDict.Set(cell, oldName);
  Player::singleton()->SetTile(&map, TilemapLayer::Ground2X2, tileName, cell);
}

// Ground and water change places only where nothing stands.
bool SetTileUI::MayPaint(IntVec2 cell, const std::string& oldName) const {
  MainMap& map = *MainMap::singleton();
  // Land over land, or water over water, may pass beneath a building. A change of kind needs every
  // base cell under the tile to be free.
  const bool sameKind = PrefabManager::IsWater(oldName) == PrefabManager::IsWater(tileName);
  return std::ranges::all_of(Map::Ground2X2ToGroundBaseCellIndex(cell), [&](IntVec2 base) {
    const BlockFlag flag = map.GetPathOverlayTile(base)->blockFlag();
    return map.canBuildTilemap->tile(base) && (sameKind || (flag.canBuild && !flag.hasBuild && !IsOccupied(base)));
  });
}

void SetTileUI::BackBtnOnClick() {
  // Must precede Back, which empties the dictionary; the path refresh in Back then sees the
  // restored tiles.
  Player::singleton()->SetTiles(MainMap::singleton().get(), TilemapLayer::Ground2X2, oldTileDict.Values(),
                                oldTileDict.Keys());
  Back();
}

void SetTileUI::Back() {
  // Several buttons and the parent end here; only the first call after a start does anything, so
  // the callback runs once.
  if (!std::exchange(isSetting, false)) return;
  oldTileDict.Clear();
  MainMap::singleton()->ReFlashNativePath();
  MainMap::singleton()->HideHint();
  PlayerInteractionManager::singleton()->onMouseHold.remove(this, &SetTileUI::MouseHold);
  PlayerInteractionManager::singleton()->onMouseUp.remove(this, &SetTileUI::MouseUp);
  MapInteraction::End(InterationType::Building);
  SetShown(rootFrame, false);
  callback();
}
