// The plain records of buildings: where one stands, what it saves.
#pragma once

#include <string>
#include <vector>

#include "data/saves/es_mono_behaviour.h"
#include "world/work/work_build.h"

// A placement. Stored buildings have no cells and no position.
struct BuildingESData {
  std::string buildingName;
  std::vector<IntVec2> mycellIndes;  // the first one is the key in the layout
  Vec3 worldPosition;
  bool flipX = false;
  int64_t onlyID = 0;
  bool isUnderConstruction = false;
  bool purchased = false;
  int level = 0;       // 1 is the first
  std::string siteOf;  // what a site is to be, should its own record be lost
  RECORD(BuildingESData, buildingName, mycellIndes, worldPosition, flipX, onlyID, isUnderConstruction, purchased, level,
         siteOf)

  // Bought, finished and of the first level, with a fresh id: what the land itself puts up.
  static BuildingESData Finished(std::string name, Vec3 position, bool flipX);
};

class BuildingESSaveComponent : public ESSaveComponent {
  CLASS(BuildingESSaveComponent, ESSaveComponent)
 public:
  LockWorkData lockWorkData;
  int Skin = 0;
};

struct BuildingSkin {
  std::string name;
  RECORD(BuildingSkin, name)
};
