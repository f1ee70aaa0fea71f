// Leads a new game through the tutorial: whenever no step runs, it starts the one after the stored flag. A step that was
// cut off by quitting starts anew. It also starts the guides of the guardian stone's levels. It lives in "Main".
#pragma once

#include <functional>
#include <memory>

#include "notices/game_process.h"

class GameProcessManager : public Component {
  CLASS(GameProcessManager, Component)
  SINGLETON(GameProcessManager)
 public:
  bool processRunning = false;  // a step that talks on after its flag is stored clears this itself

  void ChunkGameProcess();
  static void GameFirstEnter();
  void JumpProcess(GameProcessFlag flag);  // developer builds only: ends the running step, gives what is passed over

  // For what goes on after a trip to another scene.
  static Owner Lasting();
  static void InSect(Callback<void()> deed);  // as soon as the sect has loaded

  void onWake() override;
  void onFrame() override;

 private:
  struct Step;
  static const Step steps[];
  void Start(const Step& step);
  void Resume();
  void MakeUpForLosses();
  static void HandOut(GameProcessFlag flag);
  static void GiveBuildings();

  std::unique_ptr<Tracked> visit_;  // owns all that steps begin
  bool resumed_ = false;
};
