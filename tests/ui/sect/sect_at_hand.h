// A grown sect whose windows are worked by taps, each of which waits for what it has opened or closed.
#pragma once

#include "../hud/sect_with_hud.h"
#include "data/items/player_item_data.h"
#include "ui/kit/widget.h"

struct SectAtHand : SectWithHud {
  using SectWithHud::SectWithHud;

  void Settle() { run(0.5, 0.05); }
  void Tap(const char* pathOrText) { tap(pathOrText), Settle(); }
  void Tap(Widget widget, std::string_view path = "") { tap(place(widget.At(path))), Settle(); }
  void Enter(std::string_view building) { tap(Aim(*Find(building))), run(1.5, 0.05); }
  std::string LastTold() const { return told.empty() ? "" : told.back(); }
};

template <class Window>
bool IsOpen() {
  return Window::singleton() && Window::singleton()->isOpen;
}

inline int Held(std::string_view item) { return PlayerItemData::GetCount(item); }
