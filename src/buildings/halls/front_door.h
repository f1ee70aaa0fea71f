// The sect's gate.
#pragma once

#include "buildings/simple_buildings.h"

// TODO: FrontDoor - singleton, the climb of new disciples, its window
class FrontDoor : public DefaultSpecialBuilding {
  CLASS(FrontDoor, DefaultSpecialBuilding)
 public:
  std::vector<Ref<SortingGroup>> SortingGroups;
  std::vector<Ref<Object>> 登山的入口, 登山的终点;  // in pairs

  void FlushSoring() override { SortEach(SortingGroups); }
};
