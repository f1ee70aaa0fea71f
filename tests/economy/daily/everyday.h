// A grown sect whose clock a test sets.
#pragma once

#include "../../ui/hud/sect_with_hud.h"
#include "devtools/testing/shortcuts.h"

// Of next year, for a date before the device's would count nothing.
inline Date Wednesday(int hour = 10) {
  const Date march = Date::of(Date::now().year() + 1, 3, 1, hour);
  return march.plusDays((10 - march.weekday()) % 7);
}

struct Everyday : SectWithHud {
  using SectWithHud::SectWithHud;

  void KillAndStartAt(Date now) {
    run(1.1, 0.1);
    crashAndRestart();
    SetClock(now);
    EnterMain();
    run(0.6, 0.1);
  }
};
