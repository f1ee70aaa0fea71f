// Stands in the first scene and then as long as the game: loads what must be there once, turns the days over, and knows
// which scene the player is in.
#pragma once

#include "core/time/countdown.h"
#include "engine/run/task.h"

class Launcher : public Component {
 public:
  CLASS(Launcher, Component)

  static Ref<Launcher> singleton();
  static inline bool isInit = false;                // the first loading has begun
  static inline bool isDebug = false;               // the developers' panel may show
  static inline bool IsSceneBeingUnloaded = false;  // since the first scene that ended
  static bool loadAllPrefabEnd;                     // all templates are there
  // Searches for work are dear: so many in one frame, counted by who makes them.
  static int 被性能限制同一帧最多进行N次思考;
  static constexpr int 同一帧最多进行的思考次数 = 1;

  bool isPC = false;
  std::string sceneName;
  bool isMainScene() const { return sceneName == "Main"; }

  // Loads the templates in steps, one in each frame; yields how far it is, up to 1. See boot/loading_steps.cpp.
  static Routine LoadAllPrefab();
  static std::string loadingWhat;  // in words, for the player

  void NewDayDataInit();
  static Task<> NetInit();  // starts the inventory's mirror, which this game leaves off

  void onWake() override;
  void onFrame() override;
  void onLate() override { 被性能限制同一帧最多进行N次思考 = 0; }
  void onDestroy() override;

 private:
  Routine AsyncDataPrefab();
  void OnSceneLoaded(const std::string& scene);
  void OnSceneUnloaded(const std::string& scene);

  Countdown cd_{1};
};

// Lets a scene without a launcher run on its own: loads tables and templates unless somebody has.
class OnlySceneNeedObject : public Component {
 public:
  CLASS(OnlySceneNeedObject, Component)
  void onWake() override;
};
