// Anything that stands on the sect's land: its placement, footprint, look, work slots and the way into them.
// It has the defaults of a plain kind, so a new kind overrides only what differs: docs/buildings.md.
#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "audio/sound_manager.h"
#include "buildings/building_data.h"
#include "data/items/item_list.h"

class WorkAINode;
class WorkingSpace;
enum class Direction : int;

// Middles of cells in the world, and their indices in the footprint, row by row.
struct Footprint {
  std::vector<Vec3> positions;
  std::vector<int> indices;
};

class Building : public ESMonoBehaviour<BuildingESSaveComponent>, public WorkBuild {
  CLASS(Building, ESMonoBehaviour<BuildingESSaveComponent>)
 public:
  using Action = Callback<void()>;
  static constexpr Vec2 cellSize{0.4f, 0.2f};
  static constexpr int slotCount = 5;  // at most

  // Set by the template.
  IntVec2 buildScale{1, 1};  // in cells
  IntVec2 myIndex;
  std::string Describe, LevelUpDescribe;
  bool notMove = false, notDismantle = false, onWater = false;
  Vec3 headOffset{0, 0.2f};
  std::vector<int> GiveCountWhenKindomRankReached;  // entry i: copies that sect level i + 1 grants
  int sellingPrice = 0;
  std::vector<int> canMovePointIndexs;  // cells that stay walkable, unmirrored
  bool 最外层可以行走 = true;
  SoundName 摆放时音效 = SoundName::default_scene_摆放建筑;
  SoundName 点击进入建筑的音效 = SoundName::Null, 关注时工作音效 = SoundName::Null;
  std::vector<Ref<Object>> workWayPoints;  // the work happens at the last one
  std::string workerHumanAnim, OpenDoorAnimName, CloseDoorAnimName;
  bool workerFace = false, workerFlipX = false, workingHideBody = false;
  bool 开始建筑时工人移动到最终点使用走路动作 = true;

  // The placement
  int64_t onlyID = -1;
  BuildingESData buildingESData;
  bool isPlaced() const { return bool(map); }  // not so a template, nor the ghost under the player's finger
  const std::string& buildName() const override;
  const std::vector<IntVec2>& cellIndex() const { return buildingESData.mycellIndes; }
  bool flipX() const { return buildingESData.flipX; }
  int level() const { return buildingESData.level; }
  bool isUnderConstruction() const { return buildingESData.isUnderConstruction; }
  int GrantedAt(int sectLevel) const;  // 1 or higher
  int MaxCount() const;
  Building* build() override { return this; }
  SavedBehaviour& host() override { return *this; }

  virtual void OnBuild(const BuildingESData& data, Map* map);  // again after each move
  // Loads the record now instead of in the first frame. Only the first call counts.
  void StartNow();
  virtual void BuildComplete(int level);
  // Collects what waits in it. False when the bag refuses: ask before the upgrade is paid.
  bool ReadyForUpgrade();
  void TakeSkinOf(const Building& predecessor);  // the caller saves
  // What else outlives an upgrade; empty: nothing.
  virtual std::string GetUpgradeData() const { return {}; }
  virtual void LoadUpgradeData(const std::string& /*levelUpData*/) {}
  void DestroySelf(bool destroyMySaveComponent) override;
  void Save() override;

  // The player's tap. True when a window opens.
  virtual bool EnterInteraction();
  virtual void ExitInteraction() {}

  // What waits to be collected. A harvest is refused with "仓库已满" while the bag is full.
  virtual bool HasOutput() const { return false; }
  virtual bool TryHarvestAll() { return false; }
  struct Goods {
    std::vector<const Picture*> icons;  // those of a store have one for all
    ItemList amounts;
  };
  virtual Goods WaitingGoods() const { return {}; }

  // The footprint
  static Footprint GetBuildPointLocalPosition(IntVec2 buildScale, Vec2 cellSize, Vec3 center, bool flipX);
  Footprint GetBuildPointLocalPosition(Vec3 center, bool flipX) const;
  // Its walkable cells.
  static Footprint GetOuterRingLocalPosition(IntVec2 buildScale, Vec2 cellSize, Vec3 center, bool flipX,
                                             std::span<const int> canMoveIndexs, bool 最外层可以行走);
  Footprint GetOuterRingLocalPosition(Vec3 center, bool flipX) const;
  static int IndexFlipX(int index, IntVec2 buildScale);
  std::vector<int> canMovePointIndexsT() const;
  static std::vector<std::pair<int, Direction>> GetAdjacentIndices(IntVec2 buildScale, bool flipX, int index);
  virtual void SetBlockArea();
  virtual void ClearSelfBlockArea();

  // The look
  Object* root() const { return object().find("root"); }
  virtual SortingGroup* sortingGroup() const;
  virtual Figure* skeletonAnimation() const;  // none: a still picture
  int SortingOrder() override;
  virtual void FlushSoring();
  virtual void SetFlipX(bool flipX);
  virtual void SetSkin(int /*skin*/) {}
  void SetAlpha(float alpha);
  Vec3 TopPosition() const;  // where bubbles and texts go
  Vec3 GetTopPosition() const { return TopPosition(); }
  Object& 泡泡提示();  // both are made on first use; a tap on them enters the building
  Object& 任务完成气泡();
  virtual std::string IdleAnimName() const { return "idle"; }
  virtual std::string WorkAnimName() const { return "work"; }
  virtual void PlayAnim(const std::string& name, bool loop, bool clearTracks = false);
  void PlayAnim(const std::string& name, Action callback, bool loop);  // called each time it completes
  void StopAnim();

  // Work slots
  bool canWork = true;
  Event<void(int slot, WorkingSpace*, WorkAINode*)> mOnWorkerEnter, mOnWorkerExit;
  virtual void InitWorkSpace() {}  // once per placement, when the record is there
  void SetWorkingSpaces(Spaces space);
  void AddWorkingSpace(const Spaces& space);
  void ClearWorkingSpace();
  const Spaces& GetWorkingSpace() const { return workingSpaces; }
  LockWorkData* lockWorkData() override;
  bool CanWork() override { return canWork; }
  void PauseAllWork();
  void RecoverWork() { canWork = true; }
  virtual void ExitAllWork();
  void ExitWork(int workSpaceIndex);
  virtual void ExitWork(Worker& worker);

  // Staffing, for every window that chooses a disciple.
  Worker* WorkerOf(int slot) const;       // none when nobody is in it
  bool Assign(int slot, Worker& worker);  // reserves it for him, in place of whoever held it and of his former post
  void Release(int slot);                 // whoever holds it leaves, and the reservation ends

  // The way into work and out again
  Vec3 workWayStartPos, workWayEndPos;                       // from the building, unmirrored
  Action tempOpenDoorAnimPlayBefore, tempWorkAnimPlayAfter;  // each runs once
  void ReSetWorkWayPos();
  Vec3 WorkWayStartWorldPos(Worker* worker) override;
  Vec3 WorkWayEndWorldPos(Worker* worker) override;
  void StartWorkAnim(Worker* worker) override;
  void ExitWorkAnim(Worker* worker, Action callback) override;

  std::string TypeStr() const override { return "Building"; }
  std::string OnlyIDStr() const override { return toText(onlyID); }
  void onStart() final { StartNow(); }

 protected:
  virtual void FirstFrame();  // in place of onStart; the record is loaded when this one returns
  bool Load(BuildingESSaveComponent&) override { return true; }
  void Store(BuildingESSaveComponent&) override {}
  std::shared_ptr<BuildingESSaveComponent> FirstCreate() override;
  bool ApplyOfflineEarnings(double) override { return false; }

  // For kinds with a record of their own: `return Keep(esData, record);` in Load.
  template <class T>
  static bool Keep(T*& kept, BuildingESSaveComponent& record) {
    return (kept = record.classInfo().is(T::staticClass()) ? static_cast<T*>(&record) : nullptr);
  }
  // For kinds with a window: `return OpenWindow();` in EnterInteraction.
  bool OpenWindow(bool withSound = true);
  static bool BagHasRoom();  // tells the player when it has none
  static void RunOnce(Action& action);
  Object& AddMark(std::string_view name);  // a copy of "Prefabs/Other/" + name
  void OpenWorkWay();
  Vec3 Mirrored(Vec3 offset) const { return {flipX() ? -offset.x : offset.x, offset.y, offset.z}; }
  void PlayIdle() { PlayAnim(IdleAnimName(), true); }

  // Steps of StartWorkAnim.
  virtual void FaceWork(Worker& worker);
  virtual void OnWorkerArrived();
  void Face(Worker& worker, bool down, bool right);

 private:
  void AfterLoad();
  Object& MakeBubble(std::string_view name);
  void ClearLock(int slot);
  void OnEnterWorkSpace(WorkingSpace* space, WorkAINode* workAINode);
  void OnExitWorkSpace(WorkingSpace* space, WorkAINode* workAINode);
  void Arrive(Worker& worker);
  void BeginWorkAnim();
  void WalkOut(Worker& worker, Action callback);

  bool hasStarted_ = false;
  std::vector<Ref<Renderer>> childrenSprites;
  Ref<Object> noticeBubble_, taskBubble_;
};
