// The sect's layout on disk: what stands where, what lies in storage, and the ruins that a new game begins with.
// Each building saves its own state by itself.
#pragma once

#include <span>

#include "buildings/building_data.h"
#include "core/collections/b_dictionary.h"
#include "core/collections/b_list.h"
#include "data/saves/i_save.h"

class MainMap;
class Map;

struct BuildESManagerSaveData {
  BDictionary<IntVec2, BuildingESData> buildings;  // by first cell
  BDictionary<std::string, BList<BuildingESData>> unbuiltBuilding;
  RECORD(BuildESManagerSaveData, buildings, unbuiltBuilding)
};

// How many of one building the player owns: standing, being built or stored.
struct TeampBuildData {
  std::string buildName;
  int buildingCount = 0, purchasedCount = 0;
};

class BuildESManager : public Component, public ISave {
  CLASS(BuildESManager, Component)
  SINGLETON(BuildESManager)
 public:
  static constexpr const char* ESFileName = "BuildESManager.es3";
  static constexpr const char* buildingsKey = "Buildings";

  Ref<MainMap> mainMap;
  std::vector<IntVec2> hasBuildingCell;  // once for each building that covers it
  BuildESManagerSaveData saveData;
  Event<void()> OnSave;
  Event<void()> onBuildLoadEnd;  // each listener is told once

  void Save() override;  // soon
  void SaveNow();
  Routine Load() override;  // one building a frame
  bool isLoading() const { return loading_; }
  void OnceLoaded(Callback<void()> deed);  // at once when all buildings stand

  // Neither saves.
  void SetBuild(const BuildingESData& buildingESData);
  void RemoveBuild(std::span<const IntVec2> cellIndex);
  void FreeCells(std::span<const IntVec2> cells);
  bool IsTaken(IntVec2 cell) const;
  bool AllCellCanBuild(std::span<const IntVec2> cellIndexs, bool flipX, bool isWater,
                       std::vector<IntVec2>& hasBuildSoCanNotBuildCell) const;

  // Storage
  void AddUnbuiltBuilding(const std::string& buildName, bool purchased, int level, bool isUnderConstruction,
                          bool saveNow);
  void AddUnbuiltBuilding(const std::string& buildName, BuildingESData buildingESData);  // does not save
  bool HoldsPaid(std::string_view buildName) const;  // one that was taken off the map, or has never stood
  void AddBuildingsOfLevel(int sectLevel);           // what the sect is given for reaching it; does not save
  void RemoveUnbuiltBuilding(std::string_view buildName, int index, bool saveNow);
  bool GetOneLevelUnbuiltBuilding(std::string_view buildName, bool findCheckPurchased, BuildingESData& buildingESData,
                                  int& index) const;
  int GetOneLevelUnbuiltBuildingCount(std::string_view buildName, bool findCheckPurchased) const;
  TeampBuildData HasCount(const std::string& buildNameStr) const;

 private:
  void StoreStrays();
  void Store(const std::string& buildName, BuildingESData record);
  std::span<const BuildingESData> Stored(std::string_view buildName) const;

  bool loading_ = false;
};

struct AutoBuildData {
  std::string buildName;
  IntVec2 gridIndex;
  bool buildFlipX = false;
  RECORD(AutoBuildData, buildName, gridIndex, buildFlipX)
};

struct AutoBuilding {
  std::string buildName;
  Vec3 worldPoint;
  bool buildFlipX = false;
  RECORD(AutoBuilding, buildName, worldPoint, buildFlipX)
};

struct AutoBuildESData {
  std::vector<AutoBuilding> buildings;  // still to be placed
  RECORD(AutoBuildESData, buildings)

  AutoBuildESData() = default;
  AutoBuildESData(const Map& map, const std::vector<AutoBuildData>& datas);
};

// Places the starting layout where none is stored: in a new game, and when the layout's file was lost. A sect that had its
// stone by then finds the halls restored, and its level's buildings in the storage.
class AutoBuild : public Component {
  CLASS(AutoBuild, Component)
  SINGLETON(AutoBuild)
 public:
  AutoBuildESData autoBuildESData;
  Ref<MainMap> map;
  std::vector<AutoBuildData> datas;
  bool layoutWasLost = false;

  void LoadData();
  void SaveData();
  Routine Load();
  // Takes away the sites that forgot what they were to be. A hall that was being upgraded there comes back.
  void ReplaceLostSites();

  void 全体X加1() { Shift({1, 0}); }
  void 全体X减1() { Shift({-1, 0}); }
  void 全体Y加1() { Shift({0, 1}); }
  void 全体Y减1() { Shift({0, -1}); }

  void onStart() override { LoadData(); }

 private:
  void Shift(IntVec2 by);
  void PlaceAll(int sectLevel);
};
