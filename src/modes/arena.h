// One team against one group of enemies on one stage: what training, tower, convention and year beast have in common.
// A mode fills in its rules, brings the fighters, and says what an end is worth and how it shows.
//
//   void TowerManager::CreateBossBattle() {
//     ClearBattle();
//     AddEnemies(records);
//     AddTeam(team);
//     Begin();
//   }
#pragma once

#include "battle/fight/team.h"
#include "core/time/countdown.h"
#include "engine/tween/ease.h"

class BattleMap;
class Body;
class TeamBattleCanvas;
enum class BattleHudType : int;
enum class Side;

ENUM(ArenaEnd, Defeat, Victory, Draw)

struct ArenaRules {
  BattleHudType hud{};
  bool bossBar = false;
  float intro = 4;         // seconds before the clock starts
  float testInterval = 1;  // between two looks at who still stands
  float timeLimit = 0;     // above 0 the clock counts down to a draw
  bool alwaysVictory = false;
  bool waitsForTheFalling = true;  // else it is lost when the last of both sides fall together

  float cameraMove = 7;  // seconds
  float extraViewSize = 0, zoomTime = -1;
  Ease zoomEase = Ease::InOutSine;
  bool endsOnBoss = false;             // the camera jumps to him
  bool heavyDefeat = true;             // slower, and shaken downwards
  bool resultAwaitsSlowMotion = true;  // else only the upload
};

class Arena : public Component {
  CLASS(Arena, Component)
 public:
  using End = ArenaEnd;

  Ref<BattleMap> map;
  std::vector<Ref<Object>> leftBodySpawnPoints, rightBodySpawnPoints;  // used again from the first when they run out
  Ref<Object> cameraStartPoint, cameraEndPoint;

  bool isBattle = false;  // from Begin until it is decided
  Ref<Body> boss;         // the first enemy

  // No window comes along. `arrived` runs in that scene.
  static void Enter(const std::string& scene, Callback<void()> arrived = {});

  float UsedTime() const;  // without the intro; it stands still once the fight is decided
  void ClearBattle();
  void BackMainMap();

  // For any mode.
  static void LeaveForMain();               // the main HUD opens there
  static void AllowMapInput(bool allowed);  // who forbids it allows it again when his scene ends

  void onFrame() override;

 protected:
  // Each side stands in the order of its reach. Enemies come as they are: grow them first.
  void AddEnemies(CharacterRecords records);
  void AddPlayers(CharacterRecords records);
  void AddTeam(const Team& team);  // copies of its members, with what their relations give them
  void Begin();
  void Finish(End end);  // comes by itself when the fight is decided
  // For the mode's list, which opens over the stage: empties that, and answers the list's way home.
  Callback<void()> LeaveStage();

  // In the frame of the decision: rewards, progress, saves. Leaving the game after that loses nothing.
  virtual void Settle(End) {}
  virtual void ShowResult(End) {}  // the battle HUD has closed
  virtual void OnHudShown(TeamBattleCanvas&) {}

  ArenaRules rules;
  bool uploading = false;  // set in Settle, it holds the result back until it is cleared

 private:
  void Place(CharacterRecords records, Side side, const std::vector<Ref<Object>>& points);
  void MoveCameraIn();
  void ShowHud();
  std::optional<End> Decision();
  void SlowDown(End end);
  Routine Conclude(End end);
  Routine BackToSpeed();

  Countdown chunkCd;
  double clockStart_ = 0, clockEnd_ = 0;
  Vec3 bossPlace_;  // he may be gone by the time the fight is decided
  RoutineHandle concluding_;
};
