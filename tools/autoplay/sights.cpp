// For the album: the windows that no errand opens.
#include "buildings/abandoned_building.h"
#include "plans.h"
#include "ui/hud/main_canvas.h"
#include "veteran.h"

using namespace Plans;

namespace {

// Calls that open a window and cost nothing.
constexpr const char* doors[] = {"Open", "打开", "ShowOther", "Detail", "详情"};

}  // namespace

void Veteran::LookAround() {
  std::vector<Ref<Button>> hud;
  for (Button* button : MainCanvas::singleton()->object().allBelow<Button>(true)) hud.push_back(button);
  for (const Ref<Button>& button : hud) {
    if (button && !button->effective() && TapButton("MainCanvas.ShowActivityBtnOnClick")) Wait(0.6);
    if (Tap(button.get())) LookInside();
    GoHome();
    if (TapButton("MainCanvas.HideActivityBtnOnClick")) Wait(0.6);
  }

  std::set<std::string> kinds;
  for (const auto& building : Standing<Building>())
    if (building && kinds.insert(building->buildName()).second && !dynamic_cast<AbandonedBuilding*>(building.get()) &&
        Visit(*building))
      LookInside();
}

void Veteran::LookInside() {
  Wait(1);
  const Ref<BaseCanvas> window = TopWindow();
  if (!window) return;
  std::map<std::string, Ref<Button>> calls;
  for (Button* button : window->object().allBelow<Button>())
    if (std::ranges::any_of(doors, [&](const char* door) {
          return button->click.find(door, button->click.find('.')) != std::string::npos;
        }))
      calls.emplace(button->click, button);
  for (const auto& [call, button] : calls) {
    if (Tap(button.get())) Wait(1);
    if (window && TopWindow() && TopWindow() != window.get() && Leave(*TopWindow())) Wait(0.6);
  }
}
