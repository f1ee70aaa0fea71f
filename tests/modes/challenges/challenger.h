// A grown sect that goes into the challenges by taps. LOOK=folder leaves pictures of what it sees.
#pragma once

#include <gtest/gtest.h>

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/fight/battle_map.h"
#include "battle/skill.h"
#include "core/network_time.h"
#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "devtools/testing/grown_sect.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/text/text.h"
#include "engine/world/scenes.h"
#include "modes/arena.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/widget.h"
#include "world/units/body.h"

struct Challenger : GrownSect {
  std::string toast;  // the last one

  explicit Challenger(int level = 6) : GrownSect({.level = level, .disciples = 3, .traits = false}) {
    playerMessages().add(BodyManagerES::singleton(), [this](const std::string& text, float, bool) { toast = text; });
    run(1.5, 0.1);  // the clouds part
  }

  template <class Window>
  Window& Await(double seconds = 10) {
    if (!until([] { return Window::singleton() && Window::singleton()->isOpen; }, seconds))
      throw std::runtime_error(format("{0} does not open", Window::staticClass().name()));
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
  void Look(const std::string& name) {
    if (const char* folder = getenv("LOOK")) picture(format("{0}/{1}.png", folder, name));
  }

  static void TurnTo(int dayOfWeek) {
    while (NetworkTime::GetDayOfWeek() != dayOfWeek) NetworkTime::AddHour(24);
  }
  static int Held(std::string_view item) { return PlayerItemData::GetCount(item); }
  static void Hold(std::string_view item, int count) {
    Held(item) > count ? void(PlayerItemData::SubCount(item, Held(item) - count, true))
                       : void(PlayerItemData::AddCount(item, count - Held(item), true));
  }
  static void Slay(std::vector<Ref<Body>> side) {
    for (const Ref<Body>& body : side)
      for (int blow = 0; blow < 3 && !body->battle()->IsDown(); ++blow)  // some cheat death once
        body->character()->GetTrueDamage(nullptr, BuffID::none, 1e12f, 真实伤害类型::特殊);
  }
};
