// The one stage on which all rooms of a run are played: the team walks in over one stair and out over another, behind a
// round mask. Whoever joins it on the player's side gets the relics.
#pragma once

#include "battle/fight/battle_map.h"
#include "engine/draw/material.h"
#include "modes/realm/run_data.h"

class MiJinGameProcess;
class MiJinRoom;

// A tap on its collider chooses this way.
class WayBtn : public Component {
  CLASS(WayBtn, Component)
 public:
  选择房间位置 index{};
};

// Opens and closes the hole in the picture below it.
class CircleMaskController : public Component {
  CLASS(CircleMaskController, Component)
 public:
  const Material* circleMaskMaterial = nullptr;
  float maxRadius = 1400, minRadius = 0;  // in units of the canvas
  Vec3 position;                          // of the hole, from the middle
  float duration = 1;

  Routine ChangeRadius(float startRadius, float endRadius);
  void IncreaseRadius() { Begin(minRadius, maxRadius); }
  void DecreaseRadius() { Begin(maxRadius, minRadius); }
  void SetInputPosition(Vec3 position) { own_.center = position.xy(); }

  void onWake() override;

 private:
  void Begin(float startRadius, float endRadius);
  void SetRadius(float radius);

  Material own_;  // the authored one is shared
  Ref<Graphic> curtain_;
  RoutineHandle changing_;
};

class MiJinMap : public BattleMap {
  CLASS(MiJinMap, BattleMap)
  SINGLETON(MiJinMap)
 public:
  using Points = std::vector<Ref<Object>>;

  static constexpr float orthographicSize = 8, farOrthographicSize = 13;  // in a room; while a way is chosen
  static constexpr float enterAnimTime = 4.5f;                            // of a walk in or out

  MiJinMap();

  Points leftBodySpawnPoints, rightBodySpawnPoints;
  Points 右上离开坐标, 左上离开坐标, 右下离开坐标;
  std::vector<Ref<Object>> 楼梯;
  std::vector<Ref<Object>> 路线指引动画;     // by way
  std::vector<Ref<Sprite>> 路线图标;         // by way
  std::vector<const Picture*> 路线图标图片;  // by MiJinRoomType

  Event<void(Body*)> OnEnemyDeath;  // when he has fallen

  static Vec3 PointOf(const Points& points, size_t index) { return points.at(index % points.size())->position(); }
  Object& 左下楼梯() const { return *楼梯.at(0); }
  Object& 左上楼梯() const { return *楼梯.at(1); }
  Object& 右下楼梯() const { return *楼梯.at(2); }
  Object& 右上楼梯() const { return *楼梯.at(3); }

  MiJinRoom* CreateRoom(MiJinRoomType roomType, int roomSeed);
  void RemoveRoom(MiJinRoom& room);
  void EnterRoom(MiJinRoomType type, MiJinRoom& room, MiJinGameProcess& process);
  void EnterSelectWay(const std::vector<MiJinRoomType>& nextTypes);
  void LeaveSelectWay(选择房间位置 nextIndex);
  void GoNextWay(MiJinGameProcess& process, 选择房间位置 nextIndex);
  void 梯子出现动画(Object& stairway);
  void 梯子消失动画(Object&) {}  // it goes unseen, behind the closed mask

  void AddHumanBody(Body* body) override;
  void AddEnemyBody(Body* body) override;
  void Forget(Body* fallen);  // off the map's and the run's list of the player's units
  void SetTeamSolid(bool solid);

  void onWake() override;

 private:
  void ShowWays(const std::vector<MiJinRoomType>& types);
  void Send(Body& body, Vec3 target);
  void Follow(Body* leader, float delay, std::function<void()> afterwards);

  std::vector<Ref<Object>> roomPrefabs;  // by MiJinRoomType
};
