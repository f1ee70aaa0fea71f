// A mirror of the player's counts with the online services. It gathers the changes, sends them together at most once a
// minute, and what the server answers holds. The game leaves it switched off: the counts are the player's own.
#pragma once

#include "core/collections/b_dictionary.h"
#include "engine/run/task.h"
#include "services/online_inventory.h"

class PlayerItemDataNetwork : public Tracked {
 public:
  using Counts = BDictionary<std::string, int>;  // by item name
  using Reconcile = Callback<void(const Counts&)>;

  bool isActive = false;
  bool Works() const;  // switched on, and the player signed in

  OnlineItems ListPersonaInventoryResponse;    // as last fetched
  std::vector<PendingDeposit> addCountCache;   // not confirmed yet, one for each slug
  std::map<std::string, int> consumeFromSlug;  // the same for what was spent
  float saveCooldown = usualCooldown;          // real seconds from one start to the next

  Task<> Init();
  Task<> GetPersonaInventoryResponse();
  const std::string* GetIDFromSlug(std::string_view slug) const;  // none when the listing has no such item

  void AddCount(std::string_view itemName, int count) { Report(itemName, count); }
  void SubCount(std::string_view itemName, int count) { Report(itemName, -int64_t{count}); }
  void AdjustSaveCooldown(float newCooldown);  // only ever lowers it

  // Too early, it is refused and repeated after the next one. After a failure the next one sends what is still open.
  Task<> Save(Reconcile callback);
  void MergeAddAndConsumeCaches();
  void Clear();

 private:
  static constexpr float usualCooldown = 60, vitalCooldown = 3;

  void Report(std::string_view itemName, int64_t change);
  Task<> PerformSave(Reconcile callback);
  Task<> Synchronise(Reconcile callback);
  Task<OnlineItems> ProcessAdditions();
  Task<OnlineItems> ProcessConsumptions();
  int64_t Unsent(const std::string& slug) const;
  void HandleSaveException(const std::exception& failure) const;

  Consumption consume_;  // on its way
  double lastSaveTime = 0;
  bool isSaveInProgress = false, shouldSaveAfterCooldown = false;
};
