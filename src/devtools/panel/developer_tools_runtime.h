// The developers' panel: grants anything, wins fights, skips the tutorial. What it refuses it says only in the log, and a
// button whose target is not in this scene does nothing.
#pragma once

#include <string>

#include "core/game.h"

class DeveloperToolsRuntime : public Component {
  CLASS(DeveloperToolsRuntime, Component)
 public:
  std::string selectedItemName;
  int itemCount = 1;
  std::string selectedBuildingName;
  int buildingLevel = 1;
  bool buildingIsComplete = true;
  std::string getSkillName;
  int getSkillLevel = 1;
  bool showTools = false;
  float uiScale = 2;

  Ref<Object> area, tools;
  Ref<InputField> itemNameField, itemCountField, buildingNameField, buildingLevelField, skillNameField, skillLevelField;
  Ref<Toggle> completeToggle;

  void GiveBaseMaterialsPackage();
  void GiveSkillEssencePackage();
  void GetItem(const std::string& itemName, int count);
  // Buildings and books stay in the save: only those that exist, at a level that they have.
  void GetBuilding(const std::string& buildingName, int level, bool isComplete);
  void GetSkill(const std::string& skillName, int level);

  void ToggleTools();
  void GetItemOnClick() { GetItem(selectedItemName, itemCount); }
  void GetBuildingOnClick() { GetBuilding(selectedBuildingName, buildingLevel, buildingIsComplete); }
  void GetSkillOnClick() { GetSkill(getSkillName, getSkillLevel); }
  void WinTower();
  void WinTraining();
  void SkipTutorial();
  void UpgradeGuardianStone();
  void RestoreAttempts();

  void onStart() override;
  void onFrame() override;

 private:
  void Bind(InputField& field, std::string& text);
  void Bind(InputField& field, int& number);
};
