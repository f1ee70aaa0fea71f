// A player without a plan. He taps what can be tapped, the untried before the familiar, at any moment and in any order,
// and now and then has to find his way back to the bare map. What goes wrong meanwhile is noted, and he plays on.
#pragma once

#include <deque>
#include <map>

#include "belongings.h"
#include "engine/base/random.h"
#include "regular.h"

struct Whims {
  uint64_t seed = 1;
  double minutes = 60;  // of game time
  std::string data, pictures, log;
  std::optional<Hand> hand;  // none: now one, now another
  bool grown = false;
  bool restarts = true;
};

class Monkey : public Regular {
 public:
  using Census = std::map<std::string, int>;  // objects, by where they stand

  Monkey(Driver& game, Whims whims, Say say);

  void Play();
  void Report() const;
  bool FoundNothing() const { return findings_.empty(); }

 private:
  // Something to tap. Rows of one list are of one kind.
  struct Target {
    std::string kind;
    Ref<Object> object;
    Vec2 point;  // of a widget; a thing in the world is looked for first
  };
  struct Memory {
    int taps = 0;
    std::string leadsTo;  // scene and window
  };

  // What he does (moves.cpp)
  void Act();
  void TapSomething();
  void TapTwice();
  void PressBack();
  void TapTwoThings();
  void TapAnywhere();
  void Hold();
  void Drag();
  void Pinch();
  void Behave();
  void SetOut();
  void LookOn();
  void GoAway();
  void Restart();
  bool MayInterrupt() const;
  void Interrupt();
  Belongings Foresee(const Belongings& before);
  std::vector<Target> Targets() const;
  std::optional<Target> Choose();
  std::optional<Vec2> Aim();
  Vec2 Anywhere();
  static std::string TopWindowName();
  std::string Moment() const;  // the window, the scene, the step of the tutorial, and how many rewards wait
  bool Chance(double share) { return chance_.nextDouble() < share; }

  // What he keeps an eye on (monkey.cpp)
  void Wait(double seconds);
  void Watch();
  void NoteWindows();
  void GoHome();
  void Weigh();
  void Note(const std::string& what);
  void Find(const std::string& what, const std::string& details = {});

  Whims whims_;
  Say say_;
  Random chance_;
  bool patient_ = false;                   // in this round he lets fights come to their end
  std::map<std::string, Memory> memory_;   // by kind of target
  Memory* last_ = nullptr;                 // of the tap that has brought him here
  std::map<std::string, double> promise_;  // of each place: the appeal of the best that he saw there
  std::deque<std::string> trail_;          // his last moves, for a finding
  Names windows_, scenes_;
  Names interrupted_;  // moments
  std::map<std::string, int> findings_, done_;
  Census census_;  // at the last weighing
};
