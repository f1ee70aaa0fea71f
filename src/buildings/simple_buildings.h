// Kinds that add little to a levelled building: decorations, floors, and the families that the halls derive from.
#pragma once

#include "buildings/has_level_building.h"

// With a table of nothing but costs.
class PlainBuilding : public HasLevelBuilding<BuildLevelConfig> {
  CLASS(PlainBuilding, LevelledBuilding)
 public:
  std::vector<BuildLevelConfig> levelConfigs;
  const std::vector<BuildLevelConfig>& LevelConfig() const override { return levelConfigs; }

 protected:
  static void SortEach(const std::vector<Ref<SortingGroup>>& groups);  // each part by its own height
};

class DecorativeBuilding : public PlainBuilding {
  CLASS(DecorativeBuilding, PlainBuilding)
 public:
  bool 售价是否为补天石 = false;
};

// A gate: one walks between its parts.
class DoorDecorativeBuilding : public DecorativeBuilding {
  CLASS(DoorDecorativeBuilding, DecorativeBuilding)
 public:
  std::vector<Ref<SortingGroup>> SortingGroups;
  void FlushSoring() override { SortEach(SortingGroups); }
};

class Floor : public PlainBuilding {
  CLASS(Floor, PlainBuilding)
 public:
  Picture* tileBase = nullptr;  // what it paints
};

class DefaultFunctinalBuilding : public PlainBuilding {
  CLASS(DefaultFunctinalBuilding, PlainBuilding)
};

class DefaultSpecialBuilding : public PlainBuilding {
  CLASS(DefaultSpecialBuilding, PlainBuilding)
};

class Dwelling : public DefaultFunctinalBuilding {
  CLASS(Dwelling, DefaultFunctinalBuilding)
 public:
  static constexpr int LevelUpAddMaxWorkerBodyCount = 10;
  static int PlacesInTheSect();  // with those of its first day
  bool EnterInteraction() override { return OpenWindow(false); }
  void BuildComplete(int level) override;
};

class Pagoda : public DefaultSpecialBuilding {
  CLASS(Pagoda, DefaultSpecialBuilding)
};

class SkillHouse : public DefaultSpecialBuilding {
  CLASS(SkillHouse, DefaultSpecialBuilding)
 public:
  bool EnterInteraction() override { return OpenWindow(); }
};
