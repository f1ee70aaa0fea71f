/*
 * Shows the world maps of both difficulties with their locks, outlines and star counts, and takes
 * the player to the one he clicks. Show works everything out from Campaign() each time it is
 * called, and the click handlers keep the lock state found then. Switching the tab changes only
 * what is seen; the campaign's difficulty changes in Travel. Worlds count from 1, so a map's place
 * in its list decides its number.
 */
#include "modes/campaign/windows/main_map_select_canvas.h"

#include "core/tell_player.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "modes/campaign/windows/world_map_ui_component.h"
#include "modes/campaign/world_system.h"
#include "ui/hud/go_to_tip.h"
#include "ui/kit/widget.h"

REFLECT(MainMapSelectCanvas) {
  AUTHORED(defaultBtn, difficultBtn, backBtn, scrollRect, defaultMapParent, difficultMapParent, defaultMaps,
           difficultMaps, defaultStarCountList, difficultCountList);
}

namespace {

Color TintOf(难度 difficulty, bool open) {
  if (difficulty == 难度::普通) return open ? Color{1, 1, 1, 1} : Color{0.5f, 0.5f, 0.5f, 1};
  return open ? Color{1, 0.74f, 0.977f, 1} : Color{0.75f, 0.62f, 0.7385f, 1};
}

}  // namespace

// A map is open up to the last world reached: with 2 reached, 1 and 2 are open and 3 is not. A
// locked hard mode is named before that. The answer is drawn from outStr, so a closed map has a
// reason and an open one has none.
bool MainMapSelectCanvas::判断地图是否能开启(难度 i难度, int mapId, std::string& outStr) {
  const WorldLevelSO& settings = *Campaign().WorldLevelSo;
  const int reached = Campaign().GetLastLevel(i难度).worldId;
  outStr.clear();
  if (i难度 == 难度::困难 && !Campaign().CheckIsOpenHard())
    outStr = format("需要先完成普通关卡 {0}-{1} 才能解锁困难模式", settings.hardWorldId, settings.hardLevel);
  else if (reached < mapId)
    outStr = format("需要先完成{0}关卡 {1}-31", i难度, reached);
  return outStr.empty();
}

void MainMapSelectCanvas::onWake() {
  BaseCanvas::onWake();
  OnClick(defaultBtn, {this, [this] { SwitchDifficulty(0); }});
  OnClick(difficultBtn, {this, [this] { SwitchDifficulty(1); }});
  OnClick(backBtn, {this, [this] { Close(); }});
}

const std::vector<Ref<Button>>& MainMapSelectCanvas::MapsOf(难度 difficulty) const {
  return difficulty == 难度::普通 ? defaultMaps : difficultMaps;
}

void MainMapSelectCanvas::Show() {
  for (难度 difficulty : {难度::普通, 难度::困难}) {
    ShowLocks(difficulty);
    显示地图描边(difficulty);
  }
  ShowMapStarCount(难度::普通, defaultStarCountList);
  ShowMapStarCount(难度::困难, difficultCountList);
  SwitchDifficulty(static_cast<int>(Campaign().NowDifficulty()));

  const auto& maps = MapsOf(Campaign().NowDifficulty());
  // Brings a world number outside the list to the nearest map; the list must not be empty.
  const int world = std::clamp(Campaign().NowWorldId, 1, static_cast<int>(maps.size()));
  GoToTipComponent::ScrollToChild_X(scrollRect, maps[static_cast<size_t>(world - 1)]->object().parent(),
                                    static_cast<float>(world) * 0.5f);
}

void MainMapSelectCanvas::SwitchDifficulty(int index) {
  if (index != 0 && index != 1) return;
  SetShown(defaultMapParent, index == 0);
  SetShown(difficultMapParent, index == 1);
  Object& chosen = (index == 0 ? defaultBtn : difficultBtn)->object();
  Object& other = (index == 0 ? difficultBtn : defaultBtn)->object();
  // Otherwise a growing tween still under way would override the reset below.
  killTweens(other);
  other.setLocalScale({1, 1, 1});
  tween(chosen).scaleTo({1.2f, 1.2f, 1}, 0.2f);
}

void MainMapSelectCanvas::ShowLocks(难度 difficulty) {
  for (int world = 0; const Ref<Button>& button : MapsOf(difficulty)) {
    std::string why;
    button->get<Image>()->colour = TintOf(difficulty, 判断地图是否能开启(difficulty, ++world, why));
    // Copies world and why, which change or end with this pass of the loop; the click comes much
    // later.
    OnClick(button, {this, [=, this] { why.empty() ? Travel(difficulty, world) : TellPlayer(why); }});
  }
}

void MainMapSelectCanvas::显示地图描边(难度 difficulty) {
  // The count goes up in the first half of the condition, so that it moves on for every button;
  // behind the && it would stand still on the other difficulty.
  for (int world = 0; const Ref<Button>& button : MapsOf(difficulty))
    SetShown(button->object().parent(), "描边",
             ++world == Campaign().NowWorldId && difficulty == Campaign().NowDifficulty());
}

void MainMapSelectCanvas::ShowMapStarCount(难度 difficulty, const std::vector<Ref<Text>>& labels) {
  for (int world = 0; const Ref<Text>& label : labels) {
    const WorldSystem::Stars stars = Campaign().CountStars(difficulty, ++world);
    // A world without any stars to earn has 0 of 0 and must not pass for complete.
    label->text = stars.possible > 0 && stars.earned == stars.possible ? format("{0:F1}%", 100.0f) : stars.Label();
  }
}

void MainMapSelectCanvas::Travel(难度 difficulty, int worldId) {
  // Set before the move and the HUD refresh, so both find the new difficulty.
  Campaign().SetNowDifficulty(difficulty);
  Campaign().GoToMap(worldId);
  if (const auto hud = WorldMapUIComponent::singleton()) hud->Refresh();
  Close();
}
