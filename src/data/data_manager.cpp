/*
 * Loads the configuration tables one after another, each under its member's name without the
 * trailing "Data". Init loads only the tables listed here, so a new one needs its own line.
 */
#include "data/data_manager.h"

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
