/*
 * Fills a dwelling's window with the disciples who live there. Residents are not stored per room:
 * Show counts the beds in the dwellings saved before this one and cuts the matching slices from
 * the list of all disciples, so a change in either order moves people between rooms. The gate's
 * small window at the end closes itself and passes the draw on to the main canvas.
 */
#include "ui/buildings/halls/dwelling_canvas.h"

#include "buildings/build_es_manager.h"
#include "buildings/halls/front_door.h"
#include "core/other_tool.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/figures/figure.h"
#include "engine/text/markup.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "ui/hud/main_canvas.h"
#include "ui/kit/disciple_views.h"

namespace {

constexpr int roomSize = Dwelling::LevelUpAddMaxWorkerBodyCount;

// Relies on the order of the saved records. With a level 2 and a level 1 dwelling ahead, the
// result is 3 * roomSize, the index of this dwelling's first resident.
int BedsBefore(const Dwelling& dwelling) {
  int beds = 0;
  for (const auto& [cell, record] : BuildESManager::singleton()->saveData.buildings) {
    if (record.onlyID == dwelling.onlyID) break;
    if (record.buildingName == "居所") beds += roomSize * record.level;
  }
  return beds;
}

}  // namespace

REFLECT(DwellingCanvas) {
  AUTHORED(升级按钮, 升级按钮Text, room0, room1, room0BodyUnits, room1BodyUnits);
  METHODS(CloseOnClick);
}

void DwellingCanvas::Show(Dwelling* dwelling) {
  Bind(dwelling);
  const bool twoRooms = dwelling->level() > 1;
  升级按钮Text->text = twoRooms ? "满级" : "升级";
  升级按钮->interactable = !twoRooms;

  const auto disciples = BodyManagerES::singleton()->AllCharacterData(false);
  const auto roomFrom = [&](int first) { return OtherTool::GetSafeRange(disciples, first, first + roomSize); };
  const int first = BedsBefore(*dwelling);
  ShowRoom(room0BodyUnits, roomFrom(first));
  SetShown(room1, twoRooms);
  if (twoRooms) ShowRoom(room1BodyUnits, roomFrom(first + roomSize));
  SoundManager::PlaySound(dwelling->点击进入建筑的音效);
}

void DwellingCanvas::ShowRoom(const Places& places, std::span<const std::shared_ptr<CharacterData>> residents) {
  for (size_t i = 0; i < places.size(); ++i) {
    const bool taken = i < residents.size();
    SetShown(places[i], "弟子", taken);
    // Residents may be fewer than places: the rest are marked 未入住 with their figure hidden. Names
    // are escaped so that they cannot act as markup.
    SetText(places[i], "nameText", taken ? escapeText(residents[i]->BodyName) : "未入住");
    if (!taken) continue;
    Figure& figure = Widget(places[i]).At<Figure>("弟子");
    const std::string doing = figure.current() ? figure.current()->name() : "daiji";  // each bed has its habit
    ShowPortrait(figure, residents[i]->skinData, doing);
  }
}

void DwellingCanvas::CloseOnClick() {
  Close();
  SoundManager::PlaySound(SoundName::default_ui_小屏关闭);
}

REFLECT(FrontDoorCanvas) { METHODS(GetBodyBtnOnClick, Back); }

void FrontDoorCanvas::Show() { Bind(FrontDoor::singleton().get()); }

void FrontDoorCanvas::GetBodyBtnOnClick() {
  Back();
  MainCanvas::singleton()->DrawHumanBtnOnClick();
}
