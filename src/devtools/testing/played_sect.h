// A grown sect that is played by taps, and notes what the player is told. The fixtures of windows and modes build on it.
//
//   PlayedSect game({.level = 3});
//   Hold("灵石", 0);
//   game.Tap("商店");
//   game.Await<ShopDefaultCanvas>();
//   game.Tap("购买");
//   EXPECT_EQ(game.LastTold(), "灵石不足");
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "ui/framework/is_open.h"
#include "ui/kit/widget.h"

class PlayedSect : public GrownSect, public Tracked {
 public:
  explicit PlayedSect(const SectPlan& plan = {});

  std::vector<std::string> told;  // every toast, the oldest first
  std::string LastTold() const { return told.empty() ? "" : told.back(); }
  std::string TakeTold();  // the last one; all are forgotten

  void Wait(double seconds) { run(seconds, 0.05); }  // in coarse frames

  // Each waits for what it has opened or closed. What is hidden or covered fails the test; a bare point never does.
  void Tap(std::string_view pathOrText, double wait = 0.5);
  void Tap(const char* pathOrText, double wait = 0.5) { Tap(std::string_view(pathOrText), wait); }
  void Tap(Widget widget, double wait = 0.5);
  void Tap(Widget holder, std::string_view path) { Tap(holder.At(path)); }
  void Tap(Vec2 point, double wait = 0.5);

  std::string TakeReward();                // waits for the reward popup and taps it away; answers its title
  std::vector<std::string> TakeRewards();  // of all that come in a row; none is fine
  void WatchVideo(double seconds = 6);     // five earn the reward and end it; before that it is closed
  void CloseWindows();                     // behind the player's back

  template <class Window>
  bool Opens(double seconds = 10) {
    return until(IsOpen<Window>, seconds);
  }
  template <class Window>
  Window& Await(double seconds = 10) {
    if (!Opens<Window>(seconds)) throw std::runtime_error(format("{0} does not open", Window::staticClass().name()));
    run(0.1);  // its lists are laid out
    return *Window::singleton();
  }

  std::string TextAt(std::string_view path) const;  // "(hidden)" for one that does not show
  void Look(std::string_view name) { ::Snapshot(*this, name); }
};
