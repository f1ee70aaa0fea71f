// The game's own tables and assets. The driver fails the test on every error line.
#include "battle/skill.h"
#include "data/items/player_item_data.h"
#include "data/tables/data_manager.h"
#include "data/tables/game_config.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/shortcuts.h"
#include "engine/assets/resources.h"
#include "engine/testing/driver.h"
#include "world/units/body.h"

namespace {

TEST(Content, AllTablesLoad) {
  Driver game;
  DataManager::Init();
  EXPECT_EQ(DataManager::StageConfigData.Count(), 10);
  EXPECT_EQ(DataManager::StageConfigData.At(0).ID, "炼气期");
  EXPECT_EQ(DataManager::StageItemConfigData["低级修为丹"].AddExp, 100);
  EXPECT_GT(DataManager::WorldLevelConfigData.Count(), 150);
  EXPECT_EQ(DataManager::皮肤名字ConfigData.Find("没有"), nullptr);
  // These are row counts, not the tables themselves; a table that came out empty fails here.
  for (const auto& table : {DataManager::HumanNameData.Count(), DataManager::EnchantEffectConfigData.Count(),
                            DataManager::RoleBubbleConfigData.Count(), DataManager::SectConfigData.Count(),
                            DataManager::ShenWangLevelConfigData.Count(), DataManager::SkillLevelUpConfigData.Count(),
                            DataManager::StupasConfigData.Count(), DataManager::WorldLevelPlotConfigData.Count(),
                            DataManager::秘境难度宝箱ConfigData.Count()})
    EXPECT_GT(table, 0);
}

TEST(Content, AllItemsLoad) {
  Driver game;
  // Goes by the enumeration itself, so a new kind without a single item fails here.
  for (const EnumValue& kind : enumerationOf(ItemType{}).values()) {
    const auto& items = PlayerItemData::itemSOCache(static_cast<ItemType>(kind.value));
    EXPECT_FALSE(items.empty()) << kind.name;
    for (const ItemSO* item : items) {
      // An item has to carry the kind of the cache it was found in.
      EXPECT_EQ(nameOf(item->itemType), kind.name) << item->Name;
      EXPECT_TRUE(item->icon) << item->Name;
      EXPECT_GT(item->StackCount, 0) << item->Name;
      // Two items with one slug would fail here, since the lookup can return just one of them.
      EXPECT_EQ(PlayerItemData::GetItemSoFromResourceSlug(item->Slug), item) << item->Name;
    }
  }
  // Fills the table whose rows are matched with items below; a row without its item shows up as
  // null.
  DataManager::Init();
  EXPECT_EQ(std::ssize(PlayerItemData::stageItems()), DataManager::StageItemConfigData.Count());
  for (const auto& [row, item] : PlayerItemData::stageItems()) EXPECT_TRUE(item) << row->ID;
}

TEST(Content, TheConfigurationIsRead) {
  Driver game;
  const GameConfigSO& config = GameConfig::gameConfigSo();
  EXPECT_EQ(config.食物增加心情配表["米饭"], 30);
  // Comparing floats exactly works because both sides are rounded from the same decimals; the four
  // weights add up to 1.
  EXPECT_EQ(config.宗门守护石对应等级的不同级别委托的权重概率分布[9].value, (std::vector{0.05f, 0.15f, 0.4f, 0.4f}));
  const auto& hardest = config.randomConfigDict[旅行委托级别::天级];
  EXPECT_EQ(hardest.推荐境界最大值, 境界::大罗金仙);
  EXPECT_EQ(hardest.needMinBody, (IntVec2{4, 5}));
  // Compared by address: the reference in the configuration must lead to the same shared item as
  // the lookup by name.
  EXPECT_EQ(hardest.awardList[0].ItemSo, PlayerItemData::GetItemSO("高级修为丹"));
  EXPECT_EQ(config.travelNames.size(), 16u);
  EXPECT_TRUE(PrefabManager::spriteDict().values["鸽子"]);
}

// Whatever kind a trait or a skill is, it must be found by what all of them have in common.
TEST(Content, AllTraitsAndSkillsAreFound) {
  GameWithContent game;
  // Held by their common base, so one loop can compare tables of different classes.
  const std::pair<const TemplateTableBase*, const char*> tables[] = {{&PrefabManager::personalities, "Personality"},
                                                                     {&PrefabManager::talents, "Talent"},
                                                                     {&PrefabManager::skills, "Skill"}};
  for (const auto& [table, folder] : tables) {
    // The table takes templates of one class while the folder may hold others; equal counts mean
    // that none was left out.
    EXPECT_EQ(table->Count(), Resources::loadTemplates(format("Prefabs/{0}", folder)).size()) << folder;
    EXPECT_GT(table->Count(), 0) << folder;
  }
  for (const Skill* skill : PrefabManager::skills) {
    EXPECT_TRUE(skill->icon && skill->typeSprite) << skill->object().name;
    EXPECT_FALSE(skill->Description(1).empty()) << skill->object().name;
  }
  // A placeholder still in the text would be shown to the player as it stands.
  EXPECT_EQ(PrefabManager::skills["毒击"]->Description(1).find("{0}"), std::string::npos);
}

TEST(Content, TheSharedTemplatesAreThere) {
  Driver game;
  EXPECT_TRUE(PrefabManager::manPrefab() && PrefabManager::womanPrefab());
  EXPECT_TRUE(PrefabManager::human_face() && PrefabManager::woman_face());
  // Both could be present and still be the same picture.
  EXPECT_NE(PrefabManager::human_face(), PrefabManager::woman_face());
  EXPECT_TRUE(PrefabManager::sprite_white() && PrefabManager::sprite_white_outline());
  const Skill* skill = nullptr;
  // An empty name is a plain miss: the result is false, and an error line would fail the test.
  EXPECT_FALSE(PrefabManager::TryGetSkill("", skill));
}

}  // namespace
