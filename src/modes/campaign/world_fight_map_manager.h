// One fight of the campaign, in a scene "World_Fight_S…": the team walks up the road through three waves, with the level's
// story between them, to a victory with stars or a defeat that costs nothing. It fights the level that WorldSystem has chosen.
#pragma once

#include <optional>

#include "modes/campaign/world_record.h"
#include "world/units/bodies.h"

class WorldFightMap;
struct Plot;
struct WorldLevelConfig;

// The places of one wave are the children of `parent`.
struct PointList {
  Ref<Object> parent;
  RECORD(PointList, parent)
};

class WorldFightMapManager : public Component {
  CLASS(WorldFightMapManager, Component)
  SINGLETON(WorldFightMapManager)
 public:
  Ref<WorldFightMap> map;
  std::vector<Ref<Object>> playerBodyPoints;  // three in front, two behind
  std::vector<PointList> enemyBodyPoints;
  Ref<Text> fightLevelText;
  Ref<Slider> levelSlider;
  float sliderSpeed = 1;  // of the whole bar in a second

  int 当前波次 = 1;             // 4 after the last
  std::vector<int> 走过的剧情;  // the waves whose moment for a plot has come; 0 is the opening
  float useTime = 0;            // without the plots
  bool isDialog = false;        // a plot plays, and everybody waits
  bool isMovingEnd = false;     // the team has reached the current wave
  bool isOpen = false;          // decided, for good

  // Fills WorldSystem's plots for the chosen level until it is first won: those of the fight in a fight, else the map's.
  static void SetPlot();
  // Settles the chosen level and shows the page of victory. A sweep has no `deadCount`; without `nextLevelAction` there is
  // no button for it.
  static void Victory(std::optional<int> deadCount, const Team& team, float useTime,
                      Callback<void()> nextLevelAction = {});
  // The level after the chosen one, if it could be fought right now.
  static const WorldLevelConfig* TryNextLevel();
  static Vec3 CalculateCenterPoint(const std::vector<Vec3>& points);

  Body* GetEnemy() const;  // any of the current wave, even a dead one

  void onStart() override;
  void onFrame() override;
  void onPhysics() override { CameraFollow(); }
  void onDestroy() override;

 private:
  void SetTeam();
  void ResetQueue();
  void ShowHud();
  Routine InitEnemy();

  const Plot* GetNowPlot();
  bool EnterPlot();
  void SpareTeam(bool spared);
  void EndPlot();

  void RunWave();
  void ShowBoss(Body& boss);
  bool EnterSpecialLevel();
  void TestEnd();
  void CameraFollow();
  static void NextLevel();

  const WorldLevelConfig* row_ = nullptr;
  Team _team;
  std::vector<Bodies> _allEnemyList;  // the waves that are left, the current one first
  std::vector<Vec3> feet_;            // kept for its memory
  size_t followed_ = 0;               // how many the view kept in its middle
  Vec3 behind_;                       // from their middle to the view
  bool enemyIsInit = false, nowShowBoss = false;
  std::optional<int> lost_;  // who was gone when the last enemy fell
};
