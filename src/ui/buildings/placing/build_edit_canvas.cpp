/*
 * Runs the map's editing mode: it lists what is paid for and stored, and starts either the placing
 * tool or the floor painting tool. A click on the shelf leads to EnterBuildMode or EnterSetTile;
 * both stop the other tool and hide the shelf, which returns when the tool ends. Before a building
 * from the shelf is placed, the view is moved to a spot where it fits, if the present one will not
 * do. While the mode is enabled, each save of the layout redraws the shelf. Closing stops both
 * tools first.
 */
#include "ui/buildings/placing/build_edit_canvas.h"

#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/simple_buildings.h"
#include "core/tell_player.h"
#include "data/tables/prefab_manager.h"
#include "engine/camera/camera.h"
#include "engine/ui/scroll_view.h"
#include "ui/buildings/placing/building_ui.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/main_canvas.h"
#include "ui/kit/widget.h"
#include "world/map/camera_manager.h"
#include "world/map/main_map.h"
#include "world/map/overlay_tile.h"
#include "world/map/player_interaction_manager.h"

REFLECT(BuildEditCanvas) {
  AUTHORED(buildingUI, setTileUI, typeUnitPrefab, buildUnitPrefab, buildChooseFrame, emptyHint);
  METHODS(CloseOnClick);
}

namespace {

// onWake and TypeOf turn a position in this array into a BuildType, so its order and length must
// follow the enum.
constexpr std::string_view BuildTypeCN[] = {"功能", "生产", "特殊", "装饰", "地面", "自动生产"};  // by BuildType

// The paid copies of one name and level; the last of them is placed first.
struct TempLevelBuildData {
  // lastBuildIndex is a position in the stored list of that name, unpaid records included.
  int count = 0, lastBuildIndex = 0;
  BuildingESData lastBuildData;
};

// Floors are not grouped.
std::vector<TempLevelBuildData> Shelf(BuildType type) {
  // On the ground tab this keeps the names whose prefab is a Floor, on the other tabs those whose
  // prefab is not.
  const bool floors = type == BuildType::Ground;
  std::vector<TempLevelBuildData> shelf;
  for (const std::string& name : PrefabManager::buildWithTypeDicCache(type)) {
    const auto* stored = BuildESManager::singleton()->saveData.unbuiltBuilding.Find(name);
    if (!stored || floors != bool(dynamic_cast<const Floor*>(PrefabManager::buildings[name]))) continue;
    for (int index = -1; const BuildingESData& record : *stored) {
      // Counted before unpaid records are skipped, so the index still fits the stored list. With
      // paid, unpaid, paid of one level, the entry ends with a count of 2 and index 2.
      ++index;
      if (!record.purchased) continue;
      auto entry = std::ranges::find_if(shelf, [&](const TempLevelBuildData& known) {
        return !floors && known.lastBuildData.buildingName == name && known.lastBuildData.level == record.level;
      });
      // A new entry starts with a count of 0, and the assignment below makes it 1. For floors the
      // search above cannot match, so each record gets its own entry.
      if (entry == shelf.end()) entry = shelf.emplace(entry);
      *entry = {entry->count + 1, index, record};
    }
  }
  return shelf;
}

// The gate is large, and would hide what stands behind it.
void FadeGate(bool faded) {
  // The collider goes off along with the fading, so that rays reach what stands behind the gate.
  // Both are restored when the mode is disabled.
  Building* gate = BuildManager::First("宗门大门");
  if (!gate) return;
  gate->SetAlpha(faded ? 0.5f : 1);
  gate->child<Box>("root/Collider")->setEnabled(!faded);
}

bool IsFree(const OverlayTilePtr& cell, bool water) {
  return cell && (water ? cell->canBuildOnWater() : cell->canBuildOnGround());
}

// Gives the snapped position for the whole footprint, or nothing if a single cell of it is
// refused.
std::optional<Vec3> Fit(const BuildingESData& record, Vec3 place, bool water) {
  Vec3 snapped;
  const auto cells = BuildManager::singleton()->GetAllAreaTile(record.buildingName, place, record.flipX, snapped);
  // The land says no at once; the whole check is too slow for thousands of places.
  const auto isFree = [&](IntVec2 cell) { return IsFree(MainMap::singleton()->GetPathOverlayTile(cell), water); };
  if (!std::ranges::all_of(cells, isFree)) return std::nullopt;
  std::vector<IntVec2> blocked;
  if (!BuildESManager::singleton()->AllCellCanBuild(cells, false, water, blocked)) return std::nullopt;
  return snapped;
}

// Casts a ray through the point on the screen where the place appears, so the answer depends on
// the present camera.
bool BehindABuilding(Vec3 place) {
  const Vec2 screen = CameraManager::singleton()->camera->worldToScreen(place);
  return MainCanvas::RaycastBuilding(PlayerInteractionManager::RaycastMousePosition(screen)) != nullptr;
}

// Hidden means that the other building's origin lies higher on the map and inside the new one's
// bounds. With bounds from (-2, 0) to (2, 3), a building at an offset of (1, 2) is hidden, one at
// (1, -1) is not.
bool HidesABuilding(std::string_view name, Vec3 place) {
  const Area picture = PrefabManager::buildings[name]->getBelow<Collider>(true)->bounds();  // a template is at 0, 0
  return std::ranges::any_of(BuildManager::singleton()->All(), [&](const Building* other) {
    const Vec3 away = other->object().position() - place;
    return away.y > 0 && picture.contains(away.xy());
  });
}

// Nothing when there is none on the whole map.
std::optional<Vec3> NearestRoom(const BuildingESData& record, Vec3 wanted) {
  const bool water = PrefabManager::buildings[record.buildingName]->onWater;
  MainMap& map = *MainMap::singleton();
  std::vector<Vec3> places;
  for (int x = 0; x < map.pathMap().GetWidth(); ++x)
    for (int y = 0; y < map.pathMap().GetHeight(); ++y)
      if (const OverlayTilePtr& cell = map.pathMap().GetGridObject(IntVec2{x, y}); IsFree(cell, water))
        places.push_back(cell->worldPosition);
  // Nearest first, so the first clear fit in the loop is also the nearest one.
  std::ranges::stable_sort(places, {}, [&](Vec3 place) { return (place.xy() - wanted.xy()).length(); });

  constexpr float nearBy = 5;  // about half a screen
  std::optional<Vec3> hiding, hidden;
  for (Vec3 place : places) {
    // A spot that hides something is good enough once the near places are used up. With one at
    // distance 2, a clear spot at 4 still wins, but one at 6 is not looked at.
    if (hiding && (place.xy() - wanted.xy()).length() > nearBy) break;
    const std::optional<Vec3> room = Fit(record, place, water);
    if (!room) continue;
    const bool behind = BehindABuilding(*room);
    if (!behind && !HidesABuilding(record.buildingName, *room)) return room;
    std::optional<Vec3>& nearest = behind ? hidden : hiding;
    if (!nearest) nearest = room;
  }
  // Better to cover another building than to stand behind one, where the new building would be
  // hard to see.
  return hiding ? hiding : hidden;
}

// A ghost begins in the middle of the view, which usually rests on a building; once it is out, the map cannot be dragged.
void LookAtRoom(const BuildingESData& record) {
  CameraManager& view = *CameraManager::singleton();
  view.CallAway();
  const Vec3 middle = view.camera->screenToWorld(PlayerInteractionManager::SceneCenter());
  const bool water = PrefabManager::buildings[record.buildingName]->onWater;
  const std::optional<Vec3> here = Fit(record, middle, water);
  // The view stays where it is if the building fits in the middle and nothing covers that spot.
  if (here && !BehindABuilding(*here)) return;
  const std::optional<Vec3> room = NearestRoom(record, middle);
  if (!room && !water) TellPlayer("空地不够大，先清荒地或搬房子");
  if (!room) return;
  view.cameraFollowPoint->setPosition(*room);
  view.virtualCamera->apply();
}

}  // namespace

void BuildEditCanvas::Edit(Callback<void(BuildEditCanvas&)> then) {
  // The bar is opened unless it is already the topmost full panel, and the callback runs after
  // that, so it finds the bar open.
  const auto open = [then](BuildEditCanvas& bar) {
    const auto& pages = CanvasManager::singleton()->fullPanels;
    if (pages.empty() || pages.back() != &bar) bar.Open(CanvasType::FullPanel);
    then(bar);
  };
  GetSingleton({CanvasManager::UntilCleared(), open});
}

// The first tab that lists the name wins; a name on no tab counts as Factory.
BuildType BuildEditCanvas::TypeOf(std::string_view buildName) {
  for (int type = 0; type < std::ssize(BuildTypeCN); ++type)
    if (std::ranges::count(PrefabManager::buildWithTypeDicCache(BuildType(type)), buildName)) return BuildType(type);
  return BuildType::Factory;
}

bool BuildEditCanvas::isBuilding() const { return buildingUI->isBuilding; }
bool BuildEditCanvas::isSettingTile() const { return setTileUI->isSetting; }
// Painting takes the finger the whole time, placing only while draggingHint is set.
bool BuildEditCanvas::TakesFinger() { return isSettingTile() || (isBuilding() && buildingUI->draggingHint); }

void BuildEditCanvas::onWake() {
  BaseCanvas::onWake();
  Fill(typeUnits, typeUnitPrefab, BuildTypeCN, [this](SimpleKroBehaviour& tab, std::string_view caption, int type) {
    SetText(tab, "text", caption);
    OnClick(tab, {this, [this, type] { OpenBuildFrame(BuildType(type)); }});
  });
  ChangeBuildFrame.add(setTileUI, &SetTileUI::ParentUIChangeBuildType);
  buildingUI->OnEnd.add(this, [this] { SetShown(buildChooseFrame, true); });
  CameraManager::singleton()->onAskFingerTaken.add(this, &BuildEditCanvas::TakesFinger);
}

void BuildEditCanvas::onEnable() {
  BuildESManager::singleton()->OnSave.add(this, &BuildEditCanvas::FlushOpenBuildFrame);
  FadeGate(true);
  // Saves made while the canvas was disabled were not heard, so the shelf is drawn afresh here.
  FlushOpenBuildFrame();
}

void BuildEditCanvas::onDisable() {
  // The manager may already be gone when the canvas is disabled, and then there is nothing to
  // unsubscribe from.
  if (const auto layout = BuildESManager::singleton())
    layout->OnSave.remove(this, &BuildEditCanvas::FlushOpenBuildFrame);
  FadeGate(false);
}

void BuildEditCanvas::OpenBuildFrame(BuildType type) {
  // Must compare before buildType is overwritten. Opening the same tab again keeps the scroll
  // position.
  if (type != buildType) buildUnitPrefab->object().getAbove<ScrollView>()->setOffset({});
  buildType = type;
  ChangeBuildFrame();
  FlushOpenBuildFrame();
}

void BuildEditCanvas::ShowStock() {
  using enum BuildType;
  if (!Shelf(buildType).empty()) return;
  // Ground is not tried, and if all of these are empty the present tab stays.
  for (const BuildType type : {Functinal, Factory, Special, AutoFactory, Decorative})
    if (!Shelf(type).empty()) return OpenBuildFrame(type);
}

// No change of tab: a site that is finished meanwhile saves the layout too, and must not end the painting.
void BuildEditCanvas::FlushOpenBuildFrame() {
  const BuildType type = buildType;
  for (int tab = 0; tab < typeUnits.Count(); ++tab) SetShown(typeUnits[tab], "选中", BuildType(tab) == type);

  const bool floors = type == BuildType::Ground;
  Fill(buildUnits, buildUnitPrefab, Shelf(type), [&](SimpleKroBehaviour& row, const TempLevelBuildData& entry) {
    const std::string& name = entry.lastBuildData.buildingName;
    SetText(row, "等级", floors ? name : format("{0}级", entry.lastBuildData.level));
    SetPicture(row, "icon", PrefabManager::buildSprite(name));
    SetShown(row, "数量", !floors);
    SetText(row, "数量/count", entry.count);
    // The handlers copy the name or the placement, because the entries belong to a temporary shelf
    // that is gone after Fill.
    if (floors) return OnClick(row, {this, [this, name] { EnterSetTile(name, PrefabManager::IsWater(name)); }});
    Placement placement{entry.lastBuildData, entry.lastBuildIndex};
    placement.record.flipX = false;
    OnClick(row, {this, [this, placement] { EnterBuildMode(placement); }});
  });
  SetShown(emptyHint, buildUnits.ShowCount() == 0);
}

void BuildEditCanvas::EnterBuildMode(Placement placement) {
  // The capture copies the old callback before the member is replaced, so the wrapper calls the
  // caller's callback first and then the main canvas, not itself.
  placement.OKCallback = {this, [confirmed = placement.OKCallback] {
                            confirmed();
                            MainCanvas::BuildOKCallback();
                          }};
  // Must come before placing starts: the ghost is put at the centre of the screen, and this
  // decides which part of the map lies there.
  LookAtRoom(placement.record);
  EnterBuildMode(std::move(placement), PlayerInteractionManager::SceneCenter());
}

void BuildEditCanvas::EnterBuildMode(Placement placement, Vec3 pointer) {
  setTileUI->Back();
  buildingUI->StartBuild(std::move(placement), pointer);
  // Hidden last, because ending the painting runs a callback that shows the shelf again.
  SetShown(buildChooseFrame, false);
}

void BuildEditCanvas::EnterSetTile(const std::string& tileName, bool isWater) {
  buildingUI->BackBtnOnClick();
  setTileUI->Back();
  SetShown(buildChooseFrame, false);
  SetShown(setTileUI, true);
  const auto ended = [this] {
    SetShown(setTileUI, false);
    SetShown(buildChooseFrame, true);
  };
  setTileUI->StartSetTile(tileName, {this, ended}, isWater);
}

void BuildEditCanvas::CloseOnClick() {
  Close();
  SoundManager::PlaySound(SoundName::default_ui_小屏关闭);
}

// Whoever closes it, no tool runs on unseen.
void BuildEditCanvas::CloseNow(bool isManagerCommand) {
  // The tools stop before closeOnClick runs, so its handler may change the tab without disturbing
  // a tool at work.
  buildingUI->BackBtnOnClick();
  setTileUI->Back();
  closeOnClick();
  BaseCanvas::CloseNow(isManagerCommand);
}
