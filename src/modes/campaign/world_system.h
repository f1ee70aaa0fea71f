// The campaign's service, for as long as the game runs: its record and settings, the chosen world, level and difficulty,
// stamina, what is open, the story tasks, and the ways to its scenes.
//
//   Campaign().GoToNewestMap();
#pragma once

#include <optional>

#include "data/tables/data_manager.h"
#include "economy/shops/goods.h"
#include "modes/campaign/world_record.h"
#include "story/dialog/plot.h"

struct MySkeletonDataAssetClass {
  std::string characterName;
  FigureData* characterSkeletonDataAsset = nullptr;
  RECORD(MySkeletonDataAssetClass, characterName, characterSkeletonDataAsset)
};

struct SpecialPlotName {
  int worldId = 0, level = 0;  // it stands after this level
  std::string Name;
  RECORD(SpecialPlotName, worldId, level, Name)
};

struct WorldLevelTask {
  int worldId = 0, level = 0;
  难度 difficulty = 难度::普通;
  const Picture* icon = nullptr;
  std::vector<ItemWithCount> awardList;
  RECORD(WorldLevelTask, worldId, level, difficulty, icon, awardList)

  static constexpr const char* title = "宗门故事";
  std::string TaskDesc() const { return format("通过 {0} {1} - {2}", difficulty, worldId, level); }
};

class WorldLevelSO : public Asset {
  CLASS(WorldLevelSO, Asset)
 public:
  std::vector<MySkeletonDataAssetClass> skeletonDataAssetClasses;
  const ItemSO* 消耗物品 = nullptr;  // stamina
  int inItCount = 60;                // its cap at the first level of reputation
  int 回复速度 = 180;                // seconds for one point
  int maxUpCount = 2;                // what each further level adds to the cap
  int addCount = 60;                 // and gives at once
  int 战斗消耗 = 5;
  int hardCount = 3;  // for each level and day
  std::vector<std::string> 世界地图名字List;
  int hardWorldId = 0, hardLevel = 0;       // the normal level that opens the hard ones
  std::vector<BuyAndPrice> 行动力购买列表;  // one for each purchase of a day
  std::vector<SpecialPlotName> 特殊剧情点名字;
  std::vector<WorldLevelTask> 主线任务;
};

// The plots that are due.
struct WorldLevelConfigSo {
  std::vector<Plot> 剧情;
};

class WorldSystem : public Component {
  CLASS(WorldSystem, Component)
  SINGLETON(WorldSystem)
 public:
  static constexpr std::string_view key = "WorldSystem", fileName = "WorldSystem.es3";
  static constexpr const auto& WorldLevelConfigs = DataManager::WorldLevelConfigData;
  static constexpr const auto& WorldLevelPlotConfigs = DataManager::WorldLevelPlotConfigData;

  const WorldLevelSO* WorldLevelSo = nullptr;
  WorldSystemESData esData;
  WorldLevelConfigSo nowWorldLevelConfigSo;
  void Save();

  // What is chosen; not saved
  int nowId = 0;  // the ID of the level's row
  int NowWorldId = 1;
  难度 NowDifficulty() const { return nowDifficulty; }
  bool IsHard() const { return nowDifficulty == 难度::困难; }
  void SetNowDifficulty(难度 difficulty);
  Event<void()> OnDifficultyUpdate;  // also when it stays the same
  void SetWorldLevelConfig(int nowID) { nowId = nowID; }
  void SetWorldLevelConfig(const WorldLevelConfig& row);
  void SetTeam(const Team& team) { esData.teamData.GetCurrentTeam() = team; }

  // Look-ups; none for what is not there
  const WorldLevelConfig* NowWorldLevelConfig() const { return WorldLevelConfigs.Find(toText(nowId)); }
  const WorldLevelConfig* GetWorldLevelConfig(int worldID, int level) const;  // of the chosen difficulty
  static const WorldLevelConfig* GetWorldLevelConfig(难度 difficulty, LevelPlace place);
  std::string GetWorldName(int worldId) const;
  FigureData* GetSkeletonDataAsset(std::string_view name) const;

  // Stamina is an item of the inventory. A count of -1 means 战斗消耗.
  float 当前时间 = 0;  // seconds towards the next point
  const std::string& StaminaItem() const { return WorldLevelSo->消耗物品->Name; }
  int GetXingDongLiMax();
  int AddTiLi(int count);  // up to the cap; answers what it added
  void UseTiLi(int count);
  bool CheckTiLi(int needCount) const;
  void OfflineTiLi();

  // Progress
  struct Stars {
    int earned = 0, possible = 0;
    std::string Label() const { return format("{0}/{1}", earned, possible); }
  };
  Stars CountStars(难度 difficulty, int worldId);
  int GetLevelStar(const WorldLevelConfig& row);
  LevelPlace GetLastCompletedLevel(难度 selectDifficulty) { return esData.GetNowLevelBD(selectDifficulty).place(); }
  LevelPlace GetLastLevel(难度 selectDifficulty);                          // the newest that may be played
  static LevelPlace GetNextLevel(难度 selectDifficulty, LevelPlace from);  // itself after the very last
  static int CountWorldLevel(int worldId1, int level1, int worldId2, int level2, 难度 difficulty);  // from 2 to 1

  bool CheckIsOpenHard();
  bool CheckHardCanFight(int worldId, int level, std::string& tips);
  bool CheckIsHard();  // and if so, it uses an attempt of the chosen level

  // Scenes
  static bool HasScene(std::string_view sceneName);
  static bool IsWorldMap(std::string_view sceneName);
  void GoToMap(int mapNum, int maxSteps = 10);  // or to the nearest lower one that there is
  void GoToNewestMap();                         // of the chosen difficulty
  void GoToFight(const Team& team);             // of the chosen level
  Event<void()> OnGoToFight;                    // before its scene is asked for

  // Story tasks: the current one is the first that is not won, or not claimed
  bool CheckWorldLevelTaskIsComplete(const WorldLevelTask& task);
  int GetNowWorldLevelTaskFormIndex();  // -1: none is left
  const WorldLevelTask* GetNowWorldLevelTask() { return TaskAt(GetNowWorldLevelTaskFormIndex()); }
  const WorldLevelTask* GetLastWorldLevelTask() { return TaskAt(GetNowWorldLevelTaskFormIndex() - 1); }
  void WorldLevelTaskReceiveAward(const WorldLevelTask& task);  // pays once

  void onWake() override;
  void onFrame() override;
  void onPause() override { pausedAt_ = Time::real(); }
  void onResume() override { 当前时间 += static_cast<float>(Time::real() - pausedAt_); }

 private:
  int PriceOf(int count) const { return count == -1 ? WorldLevelSo->战斗消耗 : count; }
  const WorldLevelTask* TaskAt(int index) const;
  bool IsReceived(const WorldLevelTask& task);

  难度 nowDifficulty = 难度::普通;
  int cacheLevel = 0;  // of reputation
  double pausedAt_ = 0;
  bool absencePaid_ = false;
};

inline WorldSystem& Campaign() { return *WorldSystem::singleton(); }
