// A grown sect whose windows are worked by taps, each of which waits for what it has opened or closed.
#pragma once

#include "../hud/sect_with_hud.h"
#include "data/items/player_item_data.h"
#include "ui/kit/widget.h"

struct SectAtHand : SectWithHud {
  using SectWithHud::SectWithHud;

  void Settle() { Wait(0.5); }
  void Tap(const char* pathOrText) { PlayedSect::Tap(pathOrText); }
  void Tap(Widget widget, std::string_view path = "") { PlayedSect::Tap(widget.At(path)); }
  void Enter(std::string_view building) {
    tap(Aim(*Find(building)));
    Wait(1.5);
  }
};
