// A grown sect whose clock a test sets.
#pragma once

#include "../../data/clock.h"
#include "../../ui/hud/sect_with_hud.h"
#include "data/items/player_item_data.h"
#include "ui/kit/award_items_canvas.h"

inline int Held(std::string_view item) { return PlayerItemData::GetCount(item); }

// Of next year, for a date before the real one would count nothing.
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
  void Tap(std::string_view what, double wait = 0.5) {
    tap(what);
    Wait(wait);
  }
  void Tap(const Object& what, double wait = 0.5) {
    tap(place(what));
    Wait(wait);
  }
  void Wait(double seconds) { run(seconds, 0.05); }
  template <class Window>
  Window& Await() {
    EXPECT_TRUE(untilReally([] { return Window::singleton() && Window::singleton()->isOpen; }, 10));
    return *Window::singleton();
  }
  std::string TakeReward() {
    AwardItemsCanvas& popup = Await<AwardItemsCanvas>();
    const std::string title = popup.titleText->text;
    Wait(2);
    popup.Close();
    Wait(0.5);
    return title;
  }
  std::string LastTold() const { return told.empty() ? "" : told.back(); }
};
