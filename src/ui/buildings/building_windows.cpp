// Which window a tapped building opens.
#include "buildings/abandoned_building.h"
#include "buildings/auto_factory.h"
#include "buildings/building_events.h"
#include "buildings/factory.h"
#include "buildings/halls/front_door.h"
#include "buildings/halls/sect_basilica.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "core/update_ex.h"
#include "economy/draws/windows/draw_canvases.h"
#include "ui/buildings/auto_factory_canvas.h"
#include "ui/buildings/factory_details_canvas.h"
#include "ui/buildings/site_windows.h"
#include "ui/hud/map_interaction.h"
#include "ui/sect/sect_basilica_canvas.h"
#include "ui/sect/sect_guardian_stone_canvas.h"

namespace {

template <class Kind, class Window, CanvasType type = CanvasType::PopUpPanel>
bool Opens(Building& building) {
  auto* kind = dynamic_cast<Kind*>(&building);
  if (kind) Window::Present(type, kind);
  return kind;
}

bool OpensRepair(Building& building) {
  auto* site = dynamic_cast<AbandonedBuilding*>(&building);
  const AbandonedBuildCanvas::Paid begin = [](AbandonedBuilding& paid) { paid.BeginRepair(); };
  if (site) AbandonedBuildCanvas::Present(CanvasType::PopUpPanel, site, begin);
  return site;
}

template <class Kind, class Window>
bool OpensDraw(Building& building) {
  const bool fits = dynamic_cast<Kind*>(&building);
  if (fits) Window::Present(CanvasType::FullPanel, true, 0);
  return fits;
}

// The first that fits.
constexpr bool (*windows[])(Building&) = {
    OpensRepair,
    Opens<SectBasilica, SectBasilicaCanvas>,
    Opens<SectGuardianStone, SectGuardianStoneCanvas, CanvasType::FullPanel>,
    Opens<Factory, FactoryDetailsCanvas>,
    Opens<AutoFactory, AutoFactoryCanvas>,
    OpensDraw<FrontDoor, DrawHumanCanvas>,
    OpensDraw<SkillHouse, DrawSkillCanvas>,
    // TODO: DwellingCanvas and the windows of the halls - a line each
};

void OpenWindowOf(Building& building) {
  if (std::ranges::any_of(windows, [&](auto opens) { return opens(building); })) return;
  // No window will close and free the map, and whoever tapped waits for one as soon as this returns.
  UpdateEx::NextFrameRun([] { MapInteraction::End(InterationType::Buildinginteraction); });
}

[[maybe_unused]] const EventToken heard = BuildingEvents::entered.add(OpenWindowOf);

}  // namespace
