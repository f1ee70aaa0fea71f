// The land of the sect in blocks. They lie under clouds until the guardian stone reaches their level, and then open full of
// debris. The last one never opens: beasts roam there.
#pragma once

#include <vector>

#include "core/self_growth_prefab.h"
#include "core/time/countdown.h"
#include "data/items/item_so.h"

class Map;

ENUM(GameBlockProcess, noActive, active, unlock, dangerousArea)

struct GameBlockData {
  int index = 0;
  Vec3 worldPosition;
  GameBlockProcess process = GameBlockProcess::noActive;
  RECORD(GameBlockData, index, worldPosition, process)
};

struct GameBlockManagerData {
  std::vector<GameBlockData> blockDatas;
  RECORD(GameBlockManagerData, blockDatas)

  GameBlockData& GetData(int index) { return blockDatas.at(static_cast<size_t>(index)); }
};

// What it takes to clear one piece of a block's debris.
struct 荒地Config {
  int needTime = 10;
  std::vector<ItemWithCountES3Data> needItems;
  int unlockLevel = 1;
  RECORD(荒地Config, needTime, needItems, unlockLevel)
};

class GameBlock : public Component {
  CLASS(GameBlock, Component)
 public:
  GameBlockData* myData = nullptr;  // the manager's
  IntVec2 buildCount{3, 2};         // in big cells
  int buildingScale = 10;           // path cells along a big one
  bool flipX = false;
  std::vector<Vec3> blockPoints, bigBlockPoints, centorPoints;
  bool 未创建时显示云 = false;
  Ref<Map> map;  // the main map where none is set
  int 创建需要宗门守护石等级 = 0;
  荒地Config 荒地配置;
  std::vector<Ref<Particles>> clouds;

  Vec3 GetRandomCentorWorldPos() const;
  Vec3 GetRandomBigBlockWorldPos() const;
  Vec3 GetRandomBlockWorldPos() const;
  Vec3 GetNeighborBlockWorldPos(Vec3 point) const;

  void MarkGround(bool canBuild);
  void SetActive(const 荒地Config& config);
  void SetDangerousArea();  // the clouds blow away

  void onWake() override;
  void onStart() override;

 private:
  void CreateClouds();
  Routine PlaceDebris(荒地Config config);
};

class GameBlockManager : public Component {
  CLASS(GameBlockManager, Component)
  SINGLETON(GameBlockManager)
 public:
  static constexpr Vec2 cellSize{0.4f, 0.2f};  // of a path cell
  static constexpr std::string_view fireName = "GameBlockManager.es3", key = "GameBlockManager";

  std::vector<Ref<GameBlock>> blocks;
  GameBlockManagerData esData;
  Ref<Object> moveCloudPrefab;

  void NextProgress(int level);  // opens what the sect may have at this level
  GameBlock* CurrentDangerousArea() const { return blocks.back(); }
  void Save();

  void onWake() override;
  void onStart() override;
  void onFrame() override;

 private:
  friend class GameBlock;
  void LoadProgress();
  void CloseNewestLand();
  void OpenWhatIsDue();
  void OpenAsItLies(int level);
  void SendClouds();

  SelfGrowthPrefab<> moveClouds;
  Countdown cd{20};
  int opening_ = 0;  // blocks whose debris is still being placed
};
