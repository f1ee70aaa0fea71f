/*
 * Defines the static tables and fills them in one pass. Each Load reads the named text table into
 * rows of its row class and indexes them by ID. Until Init has run the tables are empty, so Find
 * gives null and operator[] throws.
 */
#include "data/tables/data_manager.h"

ConfigTable<EnchantEffectConfig> DataManager::EnchantEffectConfigData;
ConfigTable<HumanName> DataManager::HumanNameData;
ConfigTable<RoleBubbleConfig> DataManager::RoleBubbleConfigData;
ConfigTable<SectConfig> DataManager::SectConfigData;
ConfigTable<ShenWangLevelConfig> DataManager::ShenWangLevelConfigData;
ConfigTable<SkillLevelUpConfig> DataManager::SkillLevelUpConfigData;
ConfigTable<StageConfig> DataManager::StageConfigData;
ConfigTable<StageItemConfig> DataManager::StageItemConfigData;
ConfigTable<StupasConfig> DataManager::StupasConfigData;
ConfigTable<WorldLevelConfig> DataManager::WorldLevelConfigData;
ConfigTable<WorldLevelPlotConfig> DataManager::WorldLevelPlotConfigData;
ConfigTable<皮肤名字Config> DataManager::皮肤名字ConfigData;
ConfigTable<秘境难度宝箱Config> DataManager::秘境难度宝箱ConfigData;

// Load clears a table before reading it, so a second call builds the rows anew, and references to
// rows taken before it must not be used any more.
void DataManager::Init() {
  EnchantEffectConfigData.Load("EnchantEffectConfig");
  HumanNameData.Load("HumanName");
  RoleBubbleConfigData.Load("RoleBubbleConfig");
  SectConfigData.Load("SectConfig");
  ShenWangLevelConfigData.Load("ShenWangLevelConfig");
  SkillLevelUpConfigData.Load("SkillLevelUpConfig");
  StageConfigData.Load("StageConfig");
  StageItemConfigData.Load("StageItemConfig");
  StupasConfigData.Load("StupasConfig");
  WorldLevelConfigData.Load("WorldLevelConfig");
  WorldLevelPlotConfigData.Load("WorldLevelPlotConfig");
  皮肤名字ConfigData.Load("皮肤名字Config");
  秘境难度宝箱ConfigData.Load("秘境难度宝箱Config");
}
