// A grown sect whose halls are entered by taps.
#pragma once

#include "../hud/sect_with_hud.h"

struct SectAtHand : SectWithHud {
  using SectWithHud::SectWithHud;

  void Settle() { Wait(0.5); }
  void Enter(std::string_view building) {
    tap(Aim(*Find(building)));
    Wait(1.5);
  }
};
