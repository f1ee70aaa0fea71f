// All that workers know of a building: its slots, who holds them, and the way in and out. Building derives from it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/saves/es_mono_behaviour.h"
#include "world/map/overlay_tile.h"

class Building;
class Map;
class Worker;
class WorkingBuildingSpace;

ENUM(LockWorkSpaceType,
     无,        // free
     临时工作,  // he came by himself
     锁定工作)  // the player put him there

// Who holds one slot. It is saved with the building, so that he goes on working while the player is away.
struct LockWorkSpace {
  std::string bodyOnlyID = "-1";
  LockWorkSpaceType lockWorkSpaceType = LockWorkSpaceType::无;
  float timeRightSpeed = 1, expAddSpeed = 1;  // per second, when he took it
  RECORD(LockWorkSpace, bodyOnlyID, lockWorkSpaceType, timeRightSpeed, expAddSpeed)

  bool IsFree() const { return bodyOnlyID == "-1" || bodyOnlyID.empty(); }
  int64_t HolderID() const { return parseInt(bodyOnlyID).value_or(-1); }
  bool IsPostOf(std::string_view onlyID) const {
    return lockWorkSpaceType == LockWorkSpaceType::锁定工作 && bodyOnlyID == onlyID;
  }
  void Clear() { *this = {}; }
};

struct LockWorkData {
  std::vector<LockWorkSpace> lockWorkSpaces = std::vector<LockWorkSpace>(5);
  RECORD(LockWorkData, lockWorkSpaces)

  std::vector<LockWorkSpace>& GetLockWorkSpaces() { return lockWorkSpaces; }
  bool FirstNoLockOrLockThis(std::string_view lockOnlyID) const;
  bool FirstHasWorker() const { return !lockWorkSpaces.at(0).IsFree(); }
  bool FirstIsLockWorker() const;
  // Whoever is locked to the slot stays so when he comes back by himself. The caller saves.
  void Lock(int index, const std::string& onlyID, LockWorkSpaceType type, float timeRightSpeed, float expAddSpeed);
};

class WorkBuild {
 public:
  using Spaces = std::vector<std::shared_ptr<WorkingBuildingSpace>>;

  Spaces workingSpaces;
  std::vector<OverlayTilePtr> ignoreIsBlocked;  // built on, but open for those on their way to work
  Ref<Map> map;

  virtual Building* build() = 0;       // itself, for those who know more of buildings
  virtual SavedBehaviour& host() = 0;  // itself: its object, its save
  virtual const std::string& buildName() const = 0;
  virtual LockWorkData* lockWorkData() = 0;  // none before it is loaded
  virtual int SortingOrder() = 0;            // of its sorting group

  virtual bool CanWork() = 0;  // not while it is being moved
  virtual Vec3 WorkWayStartWorldPos(Worker* worker) = 0;
  virtual Vec3 WorkWayEndWorldPos(Worker* worker) { return WorkWayStartWorldPos(worker); }  // where he works
  virtual void StartWorkAnim(Worker* worker) = 0;
  virtual void ExitWorkAnim(Worker* worker, Callback<void()> callback) = 0;  // the callback may be empty

 protected:
  ~WorkBuild() = default;
};

// As Ref: reads as none once the building is destroyed.
class WorkBuildRef {
 public:
  WorkBuildRef(WorkBuild* build = nullptr) : build_(build), host_(build ? &build->host() : nullptr) {}

  WorkBuild* get() const { return host_ ? build_ : nullptr; }
  operator WorkBuild*() const { return get(); }
  WorkBuild* operator->() const {
    if (!host_) engine::detail::throwNone();
    return build_;
  }

 private:
  WorkBuild* build_;
  Ref<SavedBehaviour> host_;
};
