// One kind of gift in the long life of calendar_test.cpp. To add one: derive, and enter it from a file of this folder.
//
//   static const bool entered = Gift::Enter<CardLetters>();
#pragma once

#include <memory>

#include "devtools/testing/grown_sect.h"
#include "engine/base/date.h"

struct Visit {
  Date now;         // in the morning; the last one may be days ago, or today before a kill
  bool firstToday;  // false after a kill, or after the clock has been in the past
  bool online;      // the services answer
};

// It outlives the game's restarts, so it keeps numbers and no handles.
struct Gift {
  virtual ~Gift() = default;
  virtual void Begin(GrownSect&) {}                          // on the eve of the first day
  virtual void Collect(GrownSect&, const Visit& visit) = 0;  // takes all that it can, and expects what is due

  static std::vector<std::unique_ptr<Gift> (*)()>& Kinds() {
    static std::vector<std::unique_ptr<Gift> (*)()> kinds;
    return kinds;
  }
  template <class Kind>
  static bool Enter() {
    Kinds().push_back([]() -> std::unique_ptr<Gift> { return std::make_unique<Kind>(); });
    return true;
  }
};
