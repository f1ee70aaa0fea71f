// What autoplay and the monkey have in common: the novice who plays on for hours after the tutorial, and keeps an eye on
// what must never happen. See docs/autoplay.md.
#pragma once

#include <set>

#include "core/game.h"
#include "devtools/testing/novice.h"

using Say = std::function<void(const std::string& line)>;
using Names = std::set<std::string>;

inline constexpr double minute = 60, hour = 3600;

// The game logs to the standard output. From now on that goes to the file, or nowhere, and only the answer reaches the
// terminal. None when the file cannot be written.
Say DivertLog(const std::string& file);

// A Monday at eight. In the past, so that a folder which is left behind knows no future.
Date FirstMorning();

// The classes of the game's windows that are not among these.
Names WindowsBesides(const Names& seen);
std::string Listed(std::string_view what, const Names& names);  // "2 scenes: Main Start"

class Regular : public Novice {
 public:
  explicit Regular(Driver& game) : Novice(game), countedAt_(Time::unscaled()) {}

  static bool IsTaught();                          // the tutorial is over
  static bool IsInGame();                          // past the title, and not between two scenes
  static bool IsInSect();                          // and it has loaded
  static std::vector<BaseCanvas*> ShownWindows();  // also the HUD, and the layers that TopWindow does not count

 protected:
  struct Fault {
    std::string what, details;
  };

  // To be called after every stretch of frames. Counts it as played, and answers its error lines and the counts below 0.
  std::vector<Fault> Review();
  void StartAgain(bool killed, const std::function<void()>& undone = {});  // from the title

  const MissionData* Goal() const override;  // none once he is taught

  double played = 0;  // seconds

 private:
  double countedAt_;
};
