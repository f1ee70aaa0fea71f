// The life of a sect in the real "Main" (takes.h).
#include "busy_sect.h"
#include "data/tables/prefab_manager.h"
#include "takes.h"
#include "ui/buildings/collect_hint_canvas.h"

namespace {

// Five minutes. Drawn: with collecting the picture, which is no game logic.
void sectLife(benchmark::State& state, bool drawn) {
  reportFrames(state, leastOfTakes(state, [drawn] {
                 BusySect game;
                 for (int i = 0; drawn && i < 120; ++i) frameCost(true);
                 Take take;
                 for (int frame = 1; frame <= (drawn ? 3600 : 18000); ++frame) {
                   if (frame % 6000 == 0) game.KeepBusy();
                   take.push_back(frameCost(drawn));
                 }
                 return take;
               }));
}
const Takes logic("sectLife/logic", sectLife, false);
const Takes whole("sectLife/drawn", sectLife, true);

// A sect in which nothing happens, with and without the HUD, its badges and 50 bubbles.
void quietSect(benchmark::State& state, bool hud, bool drawn) {
  reportFrames(
      state, leastOfTakes(state, [=] {
        GrownSect game({.level = 12, .buildings = std::vector<SectPlan::Built>(50, "灵树"), .screen = {540, 1170}});
        for (Building* building : BuildManager::singleton()->All())
          if (hud && building->buildName() == "灵树")
            CollectHintCanvas::Shown().Show(*building, 0, PrefabManager::buildSprite("灵树"));
        game.at("MainCanvas").setActive(hud);
        for (int i = 0; i < 600; ++i) game.frame();
        for (int i = 0; i < 120; ++i) frameCost(true);
        Take take(1200);
        for (FrameCost& frame : take) frame = frameCost(drawn);
        return take;
      }));
}
const Takes bare("quietSect/bare", quietSect, false, true);
const Takes withHud("quietSect/hud", quietSect, true, true);
const Takes undrawn("quietSect/logic", quietSect, true, false);

}  // namespace
