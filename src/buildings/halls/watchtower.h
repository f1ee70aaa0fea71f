// 哨阁: one post for each level. It keeps what its sentries take from intruders until the player collects it.
#pragma once

#include "buildings/simple_buildings.h"
#include "core/collections/b_dictionary.h"
#include "world/work/slot_kinds.h"

class WatchtowerItemData : public BuildingESSaveComponent {
  CLASS(WatchtowerItemData, BuildingESSaveComponent)
 public:
  BDictionary<std::string, int> dropItems;
};

class Watchtower : public DefaultFunctinalBuilding, public GuardWork {
  CLASS(Watchtower, DefaultFunctinalBuilding)
 public:
  static constexpr int LevelUpAddWorkSpaceCount = 1;

  WatchtowerItemData* esData = nullptr;  // none before it is loaded
  Event<void()> flushDropItem;           // loot has come

  int SelfWorkSpaceCount() const { return std::min(LevelUpAddWorkSpaceCount * level(), slotCount); }
  bool HasBody(const Body* body) const;  // as a sentry
  bool CanFellBeasts() const;            // healers keep them busy, and never hurt one
  void IncreaseAffinityForWorkers(int multiplier);

  void AddDropItem(const ItemSO* item, int count) override;
  void HarvestDropItem();  // as much as the bag takes
  bool HasOutput() const override { return esData && esData->dropItems.Count() > 0; }
  bool TryHarvestAll() override;

  void InitWorkSpace() override;
  bool EnterInteraction() override { return OpenWindow(); }
  // Sentries do not go in: they walk their rounds.
  void StartWorkAnim(Worker*) override;
  void ExitWorkAnim(Worker*, Action callback) override;

 protected:
  bool Load(BuildingESSaveComponent& record) override;
  std::shared_ptr<BuildingESSaveComponent> FirstCreate() override { return std::make_shared<WatchtowerItemData>(); }
  bool ApplyOfflineEarnings(double offlineSeconds) override;
};
