// The code finds many parts of a window by name, as in SetText(row, "标题", ...). No loader follows that: what is missing
// is told by an error line once the window opens.
#include "engine/base/device_clock.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/world/scenes.h"
#include "openings.h"
#include "regular.h"
#include "ui/framework/canvas_manager.h"
#include "value.h"

namespace {

// The buttons that turn to a page by its number: click="BodyDetailsCanvas.ShowOnClick(1)".
std::vector<Ref<Button>> tabs() {
  constexpr std::string_view digits = "0123456789";
  std::vector<Ref<Button>> all;
  for (Button* button : CanvasManager::singleton()->object().allBelow<Button>())
    if (button->click.ends_with(")") && digits.find(button->click.end()[-2]) != digits.npos) all.push_back(button);
  return all;
}

// This screen is shorter than the usual one, so a painting that only fills it is squashed, and its moon with it.
void checkPaintings(const std::string& window) {
  for (const Image* image : CanvasManager::singleton()->object().allBelow<Image>()) {
    const Picture* picture = image->picture;
    if (!picture || !picture->large() || picture->sliced || image->keep || !image->object().activeInTree()) continue;
    const Vec2 shown = image->rect().size(), painted = picture->size;
    need(std::abs(shown.x * painted.y / (shown.y * painted.x) - 1) < 0.1f, window,
         format("{0} is stretched: a size of its own and a Backdrop keep it in shape", image->object().path()));
  }
}

}  // namespace

void openWindows(const std::string& root) {
  setDeviceClock(FirstMorning());
  sharedRandom().reseed(1);
  GrownSect game({.level = 5, .disciples = 12, .items = {{"灵石", 86'400}}, .assets = root});
  BuildHalls(game);
  for (const auto& [window, open, scene] : EveryWindow(game)) {
    if (Scenes::active() != scene) Scenes::load(scene), game.run(1, 0.1);
    guarded(window, open);
    game.run(1, 0.1);
    checkPaintings(window);
    for (const Ref<Button>& tab : tabs()) {
      if (tab && tab->object().activeInTree()) EventSystem::click(tab->object());
      game.run(0.5, 0.1);
    }
    CanvasManager::singleton()->ClearAllUI();
    CanvasManager::singleton()->OpenMenuUI();
    game.run(0.2, 0.1);
  }
  game.takeLog();  // the report has it
}
