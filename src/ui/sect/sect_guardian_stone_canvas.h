// The page of the guardian stone: the missions and materials that the next sect level asks for, and what it brings.
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/buildings/building_window.h"

class ArchiveMissionAction;
class LevelledBuilding;
struct ItemAmount;
struct TeampBuildData;

class SectGuardianStoneNeedResourcesUnitUI : public Component {
  CLASS(SectGuardianStoneNeedResourcesUnitUI, Component)
 public:
  Ref<Image> icon;
  Ref<Text> countText;
  Ref<Button> btn;

  void Show(const ItemAmount& needItem);
};

class SectGuardianStoneArchiveUnitUI : public Component {
  CLASS(SectGuardianStoneArchiveUnitUI, Component)
 public:
  Ref<Image> 是否完成;
  Ref<Text> 任务描述;

  void Init(const ArchiveMissionAction& mission);
};

class SectGuardianStoneAwardBuildUnitUI : public Component {
  CLASS(SectGuardianStoneAwardBuildUnitUI, Component)
 public:
  Ref<Image> icon;
  Ref<Text> nameText, count;
  Ref<Object> 新标;
  std::string buildName;

  void Init(const std::string& kind, const TeampBuildData& owned, int addCount);  // more of a kind
  void Init(const std::string& kind, int currentLevel, int canUpLevel);           // a higher level for it
  void ButtonOnClick();

 private:
  void Show(const std::string& kind, std::string_view title, std::string change, bool isNew);
};

class SectGuardianStoneCanvas : public SingleBuildingWindow<SectGuardianStoneCanvas> {
  CLASS(SectGuardianStoneCanvas, BuildingWindow)
 public:
  Ref<Text> 升级所需灵石头, needTimeText, 完成宗门任务按钮文字;
  Ref<SectGuardianStoneAwardBuildUnitUI> awardUnitPrefab, buildUnitPrefab;
  Ref<SectGuardianStoneNeedResourcesUnitUI> needResourcesUnitPrefab;
  Ref<SectGuardianStoneArchiveUnitUI> archiveUnitPrefab;
  Ref<Object> 升级按钮, 完成宗门任务按钮, topLevelNote;
  std::vector<Ref<Object>> nextLevelParts;  // have nothing to tell at the top level

  void Show(LevelledBuilding* stone);
  void LevelUpOnClick();
  void Back() { Close(); }
  void onFrame() override;

 private:
  void Init();
  void ShowCost();
  void ShowMissions(int sectLevel);  // and whether the stone may rise
  void ShowMoreBuildings(int sectLevel);
  void ShowHigherCaps(int sectLevel);

  Ref<LevelledBuilding> self;
  Countdown newProgress_{1};
  SelfGrowthPrefab<SectGuardianStoneAwardBuildUnitUI> awards, buildUnits;
  SelfGrowthPrefab<SectGuardianStoneNeedResourcesUnitUI> needs;
  SelfGrowthPrefab<SectGuardianStoneArchiveUnitUI> archiveUnits;
};
