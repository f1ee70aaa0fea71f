// A grown sect that goes into the challenges by taps.
#pragma once

#include <gtest/gtest.h>

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/fight/battle_map.h"
#include "battle/skill.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "devtools/testing/played_sect.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/text/text.h"
#include "engine/world/scenes.h"
#include "modes/arena.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/widget.h"
#include "world/units/body.h"

struct Challenger : PlayedSect {
  explicit Challenger(int level = 6) : PlayedSect({.level = level, .disciples = 3, .traits = false}) {
    run(1.5, 0.1);  // the clouds part
  }

  template <class Window>
  Window& Await(double seconds = 10) {
    PlayedSect::Await<Window>(seconds);
    run(0.1);
    return *Window::singleton();
  }
  void AwaitScene(const std::string& name) {
    if (!until([&] { return Scenes::active() == name; })) throw std::runtime_error(name + " does not load");
    run(0.6);
  }
  void AwaitHome() {
    AwaitScene("Main");
    AwaitLoad();
    EXPECT_TRUE(CanvasManager::singleton()->OnlyMainCanvasShow());
  }
  void Press(Widget widget) { tap(place(*widget)); }
  void SendTeam() {
    Await<TeamSelectCanvas>();
    tap("快速编队");
    tap("开始任务");
  }

  static void TurnTo(int dayOfWeek) {
    while (NetworkTime::GetDayOfWeek() != dayOfWeek) NetworkTime::AddHour(24);
  }
};
