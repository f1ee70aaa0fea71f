// The game's own tables and assets. The driver fails the test on every error line.
#include "data/data_manager.h"
#include "engine/testing/driver.h"

namespace {

TEST(Content, AllTablesLoad) {
  Driver game;
  DataManager::Init();
  EXPECT_EQ(DataManager::StageConfigData.Count(), 10);
  // At goes by position, so this also pins the order of the rows, while the next line looks a row
  // up by its key.
  EXPECT_EQ(DataManager::StageConfigData.At(0).ID, "炼气期");
  EXPECT_EQ(DataManager::StageItemConfigData["低级修为丹"].AddExp, 100);
  EXPECT_GT(DataManager::WorldLevelConfigData.Count(), 150);
  // Find answers a missing key with null and logs nothing, or the driver would fail the test.
  EXPECT_EQ(DataManager::皮肤名字ConfigData.Find("没有"), nullptr);
  // For these tables it is enough that some rows were read, so their content can change freely.
  for (const auto& table : {DataManager::HumanNameData.Count(), DataManager::EnchantEffectConfigData.Count(),
                            DataManager::RoleBubbleConfigData.Count(), DataManager::SectConfigData.Count(),
                            DataManager::ShenWangLevelConfigData.Count(), DataManager::SkillLevelUpConfigData.Count(),
                            DataManager::StupasConfigData.Count(), DataManager::WorldLevelPlotConfigData.Count(),
                            DataManager::秘境难度宝箱ConfigData.Count()})
    EXPECT_GT(table, 0);
}

}  // namespace
