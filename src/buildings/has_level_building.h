// Buildings with a level table. They show an arrow while an upgrade is possible, and save only when something happens.
#pragma once

#include "buildings/building.h"
#include "data/tables/build_level.h"

class IHasLevelBuilding {
 public:
  virtual std::vector<BuildLevelConfig> GetBuildLevelConfig() const = 0;

 protected:
  ~IHasLevelBuilding() = default;
};

// All of it that does not depend on the kind of table.
class LevelledBuilding : public Building, public IHasLevelBuilding {
  CLASS(LevelledBuilding, Building)
 public:
  virtual int MaxLevel() const = 0;
  virtual const BuildLevelConfig& LevelAt(int index) const = 0;  // of level index + 1
  bool isMaxLevel() const { return level() >= MaxLevel(); }
  const BuildLevelConfig* NextLevel() const { return isMaxLevel() ? nullptr : &LevelAt(level()); }
  std::vector<BuildLevelConfig> GetBuildLevelConfig() const override;
  virtual bool IsReadyToRise() const { return true; }  // what its kind asks for beside the sect's level and the price
  virtual void ShowForm(Object& /*look*/, int /*level*/) const {}  // swaps the pictures that this level changes

  // Has the arrow looked at again in the next frame.
  void CheckCanLevelUp(int /*newCount*/ = 0, int /*old*/ = 0) { needChunk = true; }
  Object& levelUpHint();
  Event<void(bool)> mOnLevelUpChecked;  // whether it is possible, after each such look

  void OnBuild(const BuildingESData& data, Map* map) override;
  void onWake() override;
  void onFrame() override;

 protected:
  virtual Vec3 LevelUpHintOffset() const { return {0, -0.5f}; }

 private:
  void WatchCosts();

  bool needChunk = false;
  Ref<Object> levelUpHint_;
};

template <class T>
class ILevelConfigs {
 public:
  virtual const std::vector<T>& LevelConfig() const = 0;

 protected:
  ~ILevelConfigs() = default;
};

template <class T, class Base = LevelledBuilding>
class HasLevelBuilding : public Base, public ILevelConfigs<T> {
 public:
  using ILevelConfigs<T>::LevelConfig;
  int MaxLevel() const final { return static_cast<int>(LevelConfig().size()); }
  const BuildLevelConfig& LevelAt(int index) const final { return LevelConfig().at(static_cast<size_t>(index)); }
};
