// A grown sect that goes into the challenges by taps.
#pragma once

#include "core/time/network_time.h"
#include "devtools/testing/played_sect.h"
#include "engine/world/scenes.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/framework/canvas_manager.h"

// Builds on PlayedSect with three disciples without traits, and adds the waits and taps that the
// challenge tests share.
struct Challenger : PlayedSect {
  explicit Challenger(int level = 6) : PlayedSect({.level = level, .disciples = 3, .traits = false}) {
    run(1.5, 0.1);  // the clouds part
  }

  // Throws when the scene does not come, so a test stops there instead of tapping in the wrong
  // scene.
  void AwaitScene(const std::string& name) {
    if (!until([&] { return Scenes::active() == name; })) throw std::runtime_error(name + " does not load");
    run(0.6);
  }
  void AwaitHome() {
    AwaitScene("Main");
    AwaitLoad();
    EXPECT_TRUE(CanvasManager::singleton()->OnlyMainCanvasShow());
  }
  void SendTeam() {
    Await<TeamSelectCanvas>();
    tap("快速编队");
    tap("开始任务");
  }

  // Goes forward only, and stays put when the day already matches.
  static void TurnTo(int dayOfWeek) {
    while (NetworkTime::GetDayOfWeek() != dayOfWeek) NetworkTime::AddHour(24);
  }
};
