// 藏宝阁: each of its levels, and each of six upgrades bought in its window, makes the bag larger.
#pragma once

#include <array>

#include "buildings/halls/one_of_a_kind.h"
#include "buildings/simple_buildings.h"
#include "data/items/item_list.h"

class WarehouseData : public BuildingESSaveComponent {
  CLASS(WarehouseData, BuildingESSaveComponent)
 public:
  int slotAddLevel = 0;  // upgrades bought
};

class Warehouse : public OneOfAKind<Warehouse, DefaultSpecialBuilding> {
  CLASS(Warehouse, DefaultSpecialBuilding)
 public:
  static constexpr int 藏宝阁格子升级增加数量 = 20, 最大升级仓库格等级 = 6;
  static const std::array<ItemList, 最大升级仓库格等级> 升级仓库格数量所需材料;  // by slotAddLevel

  WarehouseData* esData = nullptr;  // none before it is loaded

  void AddSlotLevel();     // the caller has taken the materials
  int LevelOfBag() const;  // the one that made it as large as it is

  bool EnterInteraction() override { return OpenWindow(); }
  void BuildComplete(int level) override;
  std::string GetUpgradeData() const override { return esData ? toText(esData->slotAddLevel) : ""; }
  void LoadUpgradeData(const std::string& levelUpData) override;

 protected:
  bool Load(BuildingESSaveComponent& record) override;
  std::shared_ptr<BuildingESSaveComponent> FirstCreate() override;
  bool ApplyOfflineEarnings(double) override { return true; }

 private:
  void SetSlotLevel(int64_t bought);
};
