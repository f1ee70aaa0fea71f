// The buildings that stand on the map, their work slots by building name, and whether a new one would fit.
// Players' actions go through Player, which keeps this and the saved layout in step.
#pragma once

#include "buildings/building.h"
#include "core/collections/b_dictionary.h"

class BuildManager : public Component {
  CLASS(BuildManager, Component)
  SINGLETON(BuildManager)
 public:
  Ref<Map> map;
  BDictionary<std::string, std::vector<Ref<Building>>> builds;  // in the order of placing
  BDictionary<std::string, Building::Spaces> workingSpaces;

  bool CheckBuilding(std::string_view buildName, Vec3 worldPosition, bool buildFlipX, Vec3& willBuildWorldPosition,
                     std::vector<IntVec2>& cellIndex, std::vector<IntVec2>& hasBuildSoCanNotBuildCell) const;
  // The cells it would cover and where it would snap to; no cells for an unknown name.
  std::vector<IntVec2> GetAllAreaTile(std::string_view buildName, Vec3 worldPosition, bool buildFlipX,
                                      Vec3& willBuildWorldPosition) const;

  Building* SetBuilding(const BuildingESData& buildingESData);  // throws for an unknown name
  Building* SetBuilding(Building& building, BuildingESData buildingESData);
  void SetBuildingSync(const BuildingESData& buildingESData);  // a failure is only logged
  bool RemoveBuilding(Building& building);                     // the caller destroys it

  Building* GetBuild(std::string_view onlyID) const;
  const std::vector<Ref<Building>>* FindBuild(std::string_view buildingName) const { return builds.Find(buildingName); }
  static Building* First(std::string_view buildingName);  // none also outside the sect
  std::vector<Building*> All() const;
  struct Post {
    Building* building;
    int slot;
  };
  static std::vector<Post> PostsOf(int64_t onlyID);  // kept for him while he rests or travels

  // For the buildings.
  void ListSpace(const Building& building, std::shared_ptr<WorkingBuildingSpace> space);
  void UnlistSpaces(Building& building);
};
