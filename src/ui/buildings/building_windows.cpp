// Which window a tapped building opens.
#include "buildings/abandoned_building.h"
#include "buildings/auto_factory.h"
#include "buildings/building_events.h"
#include "buildings/factory.h"
#include "buildings/halls/front_door.h"
#include "buildings/halls/ge_long.h"
#include "buildings/halls/sect_basilica.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "buildings/halls/trading.h"
#include "buildings/halls/training_platform.h"
#include "buildings/halls/travel.h"
#include "buildings/halls/warehouse.h"
#include "buildings/halls/watchtower.h"
#include "buildings/halls/xi_ge.h"
#include "core/time/update_ex.h"
#include "economy/draws/windows/draw_canvases.h"
#include "ui/buildings/halls/dwelling_canvas.h"
#include "ui/buildings/halls/ge_long_canvas.h"
#include "ui/buildings/halls/trading_post_canvas.h"
#include "ui/buildings/halls/training_platform_canvas.h"
#include "ui/buildings/halls/travel_door_canvas.h"
#include "ui/buildings/halls/warehouse_canvas.h"
#include "ui/buildings/halls/watchtower_canvas.h"
#include "ui/buildings/halls/xi_ge_canvas.h"
#include "ui/buildings/site_windows.h"
#include "ui/buildings/workshops/auto_factory_canvas.h"
#include "ui/buildings/workshops/factory_details_canvas.h"
#include "ui/hud/map_interaction.h"
#include "ui/sect/sect_basilica_canvas.h"
#include "ui/sect/sect_guardian_stone_canvas.h"

namespace {

// Tries one row of the table: false means the building is of another kind, nothing was opened and
// the search goes on. The cast also accepts classes derived from Kind, so a row for a derived
// class has to stand before the row for its base. Whether the window receives the building is
// settled at compile time, by whether it has a Show that takes a Kind pointer.
template <class Kind, class Window, CanvasType type = CanvasType::PopUpPanel>
bool Opens(Building& building) {
  auto* kind = dynamic_cast<Kind*>(&building);
  if (!kind) return false;
  if constexpr (requires(Window& window) { window.Show(kind); })
    Window::Present(type, kind);
  else
    Window::Present(type);  // the sect has only one
  return true;
}

// Stands first in the table, so an abandoned building gets the repair window even if a later row
// would fit it too. The window is handed the step that begins the repair, and the pointer turns
// into the answer: null is false.
bool OpensRepair(Building& building) {
  auto* site = dynamic_cast<AbandonedBuilding*>(&building);
  const AbandonedBuildCanvas::Paid begin = [](AbandonedBuilding& paid) { paid.BeginRepair(); };
  if (site) AbandonedBuildCanvas::Present(CanvasType::PopUpPanel, site, begin);
  return site;
}

// The building only decides whether the row fits; the window is not told which one was tapped.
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
    Opens<Dwelling, DwellingCanvas, CanvasType::FullPanel>,
    Opens<TradingPost, TradingPostCanvas, CanvasType::FullPanel>,
    Opens<GeLong, GeLongCanvas, CanvasType::FullPanel>,
    Opens<TrainingPlatform, TrainingPlatformCanvas, CanvasType::FullPanel>,
    Opens<XiGe, XiGeCanvas, CanvasType::FullPanel>,
    Opens<TravelDoor, TravelDoorCanvas>,
    Opens<Warehouse, WarehouseCanvas>,
    Opens<Watchtower, WatchtowerCanvas>,
};

// Opening is a side effect of the test itself: any_of stops at the first row that answers true, so
// later rows are not tried and no second window opens.
void OpenWindowOf(Building& building) {
  if (std::ranges::any_of(windows, [&](auto opens) { return opens(building); })) return;
  logError("{0} has no row in building_windows.cpp", building.buildName());
  // No window will close and free the map, and whoever tapped waits for one as soon as this returns.
  UpdateEx::NextFrameRun([] { MapInteraction::End(InterationType::Buildinginteraction); });
}

// Registered during static initialisation; nothing reads the token, hence the attribute.
[[maybe_unused]] const EventToken heard = BuildingEvents::entered.add(OpenWindowOf);

}  // namespace
