// The sect's gate, through which new disciples climb up. Whoever makes one queues him; they climb as soon as the player is
// back on the map:
//
//   FrontDoor::Await(body);
#pragma once

#include "buildings/halls/one_of_a_kind.h"
#include "buildings/simple_buildings.h"

class Body;

class FrontDoor : public OneOfAKind<FrontDoor, DefaultSpecialBuilding> {
  CLASS(FrontDoor, DefaultSpecialBuilding)
 public:
  std::vector<Ref<SortingGroup>> SortingGroups;
  std::vector<Ref<Object>> 登山的入口, 登山的终点;  // in pairs, one for each of a wave

  std::vector<Ref<Body>> 弟子上山的演出角色;                               // waiting for the next show
  Event<void(const std::vector<Ref<Body>>&)> TempEventOn播放弟子上山演出;  // each listener is told once
  Event<void(Body*)> 当弟子上山;

  static void Await(Body* body);        // nothing without a gate, or without him
  void 加入弟子上山的演出(Body* body);  // he is hidden until his wave
  void 播放弟子上山演出();
  void 上山演出(Body* body, Vec3 start, Vec3 end);

  void OnBuild(const BuildingESData& data, Map* on) override;
  void FlushSoring() override { SortEach(SortingGroups); }
  bool EnterInteraction() override { return OpenWindow(); }

 private:
  Routine Climb(std::vector<Ref<Body>> bodies);
};
