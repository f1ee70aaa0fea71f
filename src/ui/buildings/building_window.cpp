/*
 * Ties a window to one building and keeps it up to date. Bind moves the listeners from the old
 * building to the new one, fills the texts and ends in Refresh, which calls OnWorkersChanged for
 * the derived window. Worker events do not redraw directly but ask the CanvasManager for a refresh
 * soon.
 */
#include "ui/buildings/building_window.h"

#include "buildings/has_level_building.h"
#include "core/tell_player.h"
#include "data/tables/prefab_manager.h"
#include "engine/draw/picture.h"
#include "engine/text/text.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/map_interaction.h"
#include "ui/kit/widget.h"
#include "world/player.h"

REFLECT(BuildingWindow) {
  AUTHORED(buildName, buildLevel, 升级提示, levelUpFace);
  METHODS(LevelUpOnClick, CloseOnClick);
}

void BuildingWindow::Bind(Building* shown, std::string_view levelPattern) {
  // Has to run while building still points to the old one, or that one would go on calling this
  // window.
  StopListening();
  building = shown;
  ShowLevelUpHint(shown && Player::singleton()->CanLevelUp(shown));
  if (buildLevel) SetShown(buildLevel, shown != nullptr);
  if (!shown) return;
  auto* levelled = dynamic_cast<LevelledBuilding*>(shown);
  if (levelled) levelled->mOnLevelUpChecked.add(this, &BuildingWindow::ShowLevelUpHint);
  if (levelUpFace) SetDim(levelUpFace, levelled && levelled->isMaxLevel());
  if (buildName) buildName->text = shown->buildName();
  if (buildLevel) buildLevel->text = format(levelPattern, shown->level());
  shown->mOnWorkerEnter.add(this, &BuildingWindow::HearWorker);
  shown->mOnWorkerExit.add(this, &BuildingWindow::HearWorker);
  // The qualified call passes over any Refresh of a derived window and runs just the step for the
  // workers.
  BuildingWindow::Refresh();
}

void BuildingWindow::Refresh() {
  if (building && building->effective()) OnWorkersChanged();
}

// Mirrors the listeners added in Bind; one added there needs its removal here.
void BuildingWindow::StopListening() {
  if (!building) return;
  building->mOnWorkerEnter.remove(this, &BuildingWindow::HearWorker);
  building->mOnWorkerExit.remove(this, &BuildingWindow::HearWorker);
  if (auto* levelled = dynamic_cast<LevelledBuilding*>(building.get()))
    levelled->mOnLevelUpChecked.remove(this, &BuildingWindow::ShowLevelUpHint);
}

void BuildingWindow::ShowLevelUpHint(bool possible) {
  if (升级提示) SetShown(升级提示, possible);
}

// The events come while the slot and its lock are still changing hands.
void BuildingWindow::HearWorker(int, WorkingSpace*, WorkAINode*) { CanvasManager::singleton()->RefreshSoon(); }

bool BuildingWindow::IsLeftBehind() const {
  const auto bar = BuildEditCanvas::singleton();
  return !building || (bar && bar->effective());
}

void BuildingWindow::LevelUpOnClick() {
  const auto* levelled = dynamic_cast<const LevelledBuilding*>(building.get());
  // A building without levels gives null here and is left to CheckCanLevelUp.
  if (levelled && levelled->isMaxLevel()) return TellPlayer("已满级");
  if (!Player::singleton()->CheckCanLevelUp(building.get())) return;
  // Runs when the dialog answers; after a false the window stays open.
  const auto leave = [this](bool begun) {
    if (begun) Close();
  };
  Player::singleton()->CallCanvasToLevelUpBuild(building, {this, leave});
}

void BuildingWindow::CloseNow(bool isManagerCommand) {
  // Ends the interaction with the map as part of closing, so each window built on this class gives
  // the map back when CloseNow runs.
  MapInteraction::End(InterationType::Buildinginteraction);
  BaseCanvas::CloseNow(isManagerCommand);
}

void ShowBuildingPicture(Object& image, std::string_view buildingName) {
  const Picture* picture = PrefabManager::buildSprite(buildingName);
  if (!picture) return logError("图片不存在: {0}", buildingName);
  SetPicture(image, picture);
}
