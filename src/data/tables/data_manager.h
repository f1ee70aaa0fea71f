// The text tables of the game, read once at the start.
//
//   int exp = DataManager::StageItemConfigData["低级修为丹"].AddExp;
//   for (const WorldLevelConfig& level : DataManager::WorldLevelConfigData) ...
//
// A row class lists its fields in the order of the columns.
#pragma once

#include "data/tables/config_table.h"

struct EnchantEffectConfig {
  std::string ID;
  std::string Effect;     // with {0} for the rolled value
  std::vector<int> Args;  // lowest and highest value, both included
  int Type = 0;
  RECORD(EnchantEffectConfig, ID, Effect, Args, Type)
};

struct HumanName {
  std::string ID;  // a surname
  std::string Man, Woman;
  RECORD(HumanName, ID, Man, Woman)
};

struct RoleBubbleConfig {
  std::string ID;
  int ClickORauto = 0;
  int Trigger = 0;
  std::vector<int> Values;
  std::string Content;
  RECORD(RoleBubbleConfig, ID, ClickORauto, Trigger, Values, Content)
};

struct SectConfig {
  std::string ID, Name;
  RECORD(SectConfig, ID, Name)
};

struct ShenWangLevelConfig {
  std::string ID;   // the level; the number of rows is the highest one
  int Quality = 0;  // the reputation that fills it
  RECORD(ShenWangLevelConfig, ID, Quality)
};

struct SkillLevelUpConfig {
  std::string ID;  // the level; the number of rows is the highest one
  int NeedStone = 0;
  std::string NeedBook;  // with {0} for the kind of the skill
  int NeedBookCount = 0;
  RECORD(SkillLevelUpConfig, ID, NeedStone, NeedBook, NeedBookCount)
};

// Realm n is the n-th row.
struct StageConfig {
  std::string ID;
  std::vector<std::string> LevelName;
  std::vector<int64_t> LevelNeedExp;
  std::vector<std::string> ItemNeed;  // to reach the next realm
  std::vector<int> ItemNeedCount;
  RECORD(StageConfig, ID, LevelName, LevelNeedExp, ItemNeed, ItemNeedCount)
};

struct StageItemConfig {
  std::string ID;  // an item
  int Quality = 0;
  int AddExp = 0;
  RECORD(StageItemConfig, ID, Quality, AddExp)
};

struct StupasConfig {
  std::string ID;  // the floor, its variants with _1 and _2
  std::vector<int> Difficulty, EnemyCount;
  std::vector<std::string> awardName;
  std::vector<int> awardCount;
  int Cost = 0;
  RECORD(StupasConfig, ID, Difficulty, EnemyCount, awardName, awardCount, Cost)
};

struct WorldLevelConfig {
  std::string ID;
  int worldId = 0, level = 0, difficulty = 0;
  int rolejingjie = 0, roleLevel = 0;  // the realm and level that it takes
  std::vector<std::string> enemy_1;
  std::vector<float> increase_1;
  std::vector<std::string> enemy_2;
  std::vector<float> increase_2;
  std::vector<std::string> enemy_3;
  std::vector<float> increase_3;
  int awardLingShiCount = 0, awardshengWangCount = 0;
  std::vector<std::string> awardMustList;
  std::vector<int> awardMustCountList;
  std::vector<std::string> awardRandomList;
  std::vector<int> awardRandomCountList, randomProbability;
  int awardFirstCount = 0, twoStarAward = 0, threeStarAward = 0;
  int xingDongLiCount = 0;
  RECORD(WorldLevelConfig, ID, worldId, level, difficulty, rolejingjie, roleLevel, enemy_1, increase_1, enemy_2,
         increase_2, enemy_3, increase_3, awardLingShiCount, awardshengWangCount, awardMustList, awardMustCountList,
         awardRandomList, awardRandomCountList, randomProbability, awardFirstCount, twoStarAward, threeStarAward,
         xingDongLiCount)
};

struct WorldLevelPlotConfig {
  std::string ID;
  int worldId = 0, level = 0;
  int boNum = 0;     // the wave
  int plotType = 0;  // the moment
  int speakPeople = 0;
  std::string peopleName;
  bool onLeft = false;
  std::string peopleIcon, skeletonDataAssetName, speakMsg;
  RECORD(WorldLevelPlotConfig, ID, worldId, level, boNum, plotType, speakPeople, peopleName, onLeft, peopleIcon,
         skeletonDataAssetName, speakMsg)
};

struct 皮肤名字Config {
  std::string ID, CNName;
  RECORD(皮肤名字Config, ID, CNName)
};

struct 秘境难度宝箱Config {
  std::string ID;
  int Difficulty = 0;  // 100 for the large realm
  std::string Item;
  int Count = 0;
  float Rate = 0;
  RECORD(秘境难度宝箱Config, ID, Difficulty, Item, Count, Rate)
};

class DataManager {
 public:
  static void Init();

  static ConfigTable<EnchantEffectConfig> EnchantEffectConfigData;
  static ConfigTable<HumanName> HumanNameData;
  static ConfigTable<RoleBubbleConfig> RoleBubbleConfigData;
  static ConfigTable<SectConfig> SectConfigData;
  static ConfigTable<ShenWangLevelConfig> ShenWangLevelConfigData;
  static ConfigTable<SkillLevelUpConfig> SkillLevelUpConfigData;
  static ConfigTable<StageConfig> StageConfigData;
  static ConfigTable<StageItemConfig> StageItemConfigData;
  static ConfigTable<StupasConfig> StupasConfigData;
  static ConfigTable<WorldLevelConfig> WorldLevelConfigData;
  static ConfigTable<WorldLevelPlotConfig> WorldLevelPlotConfigData;
  static ConfigTable<皮肤名字Config> 皮肤名字ConfigData;
  static ConfigTable<秘境难度宝箱Config> 秘境难度宝箱ConfigData;
};
