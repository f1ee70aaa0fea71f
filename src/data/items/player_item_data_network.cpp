/*
 * Gathers gains and spends of items by slug and settles them with the online inventory in batches.
 * Report files a change in one of two caches; Save lets one exchange run at a time, which cancels
 * gains against spends, deposits, consumes, and hands the resulting counts to the callback.
 * Deposits go first, because a consumption needs the inventory id that the listing holds for its
 * slug, and a new item has none until the listing is fetched again. The caches stay open during
 * the waits, so the game can go on changing them.
 */
#include "data/items/player_item_data_network.h"

#include "data/items/player_item_data.h"
#include "engine/base/stack.h"
#include "services/net_debug.h"
#include "services/sdk_manager.h"

bool PlayerItemDataNetwork::Works() const { return isActive && SDKManager::singleton()->IsLoginUOS; }

Task<> PlayerItemDataNetwork::Init() {
  if (Works()) co_await GetPersonaInventoryResponse();
}

Task<> PlayerItemDataNetwork::GetPersonaInventoryResponse() {
  ListPersonaInventoryResponse = co_await UOSGameSDKManager::Instance().ListInventory();
}

// The pointer leads into the listing, so it does not outlive the next GetPersonaInventoryResponse.
const std::string* PlayerItemDataNetwork::GetIDFromSlug(std::string_view slug) const {
  const auto found = std::ranges::find(ListPersonaInventoryResponse, slug, &OnlineItem::resourceSlug);
  return found == ListPersonaInventoryResponse.end() ? nullptr : &found->inventoryItemId;
}

// The sign chooses the cache, so a negative count given to AddCount is filed as a spend. Spends
// are kept as positive amounts: with 2 open, a change of -3 gives 2 - (-3) = 5.
void PlayerItemDataNetwork::Report(std::string_view itemName, int64_t change) {
  const ItemSO* item = change != 0 && Works() ? PlayerItemData::GetItemSO(itemName) : nullptr;
  if (!item || item->Slug.empty()) return;
  if (change < 0) {
    int& spent = consumeFromSlug[item->Slug];
    spent = toInt(static_cast<double>(spent - change));
  } else {
    auto deposit = std::ranges::find(addCountCache, item->Slug, &PendingDeposit::resourceSlug);
    // A new deposit starts at quantity 0; the next line adds the change and stops at the largest
    // 32-bit value instead of wrapping round.
    if (deposit == addCountCache.end()) deposit = addCountCache.insert(deposit, {item->Slug});
    deposit->quantity = static_cast<uint32_t>(std::min<int64_t>(deposit->quantity + change, UINT32_MAX));
  }
  // This starts no save. It shortens the wait to 3 seconds, so that a save asked for soon
  // afterwards is not refused.
  if (item->vitalData) AdjustSaveCooldown(vitalCooldown);
}

void PlayerItemDataNetwork::AdjustSaveCooldown(float newCooldown) {
  if (newCooldown >= saveCooldown) return;
  saveCooldown = newCooldown;
  logDebug("保存冷却时间已调整为 {0} 秒。", saveCooldown);
}

Task<> PlayerItemDataNetwork::Save(Reconcile callback) {
  if (saveCooldown > Time::real() - lastSaveTime)
    logDebug("保存请求太频繁，已忽略。当前冷却时间为 {0} 秒。", saveCooldown);
  else if (isSaveInProgress)
    logDebug("保存请求正在处理中，已忽略。");
  else
    co_return co_await PerformSave(callback);
  shouldSaveAfterCooldown = true;
}

Task<> PlayerItemDataNetwork::PerformSave(Reconcile callback) {
  // The cooldown runs from the start of an attempt, and a failed one counts too. It goes back to
  // 60 seconds before the exchange, so a vital item that changes during the waits can lower it
  // again for the next save.
  lastSaveTime = Time::real();
  isSaveInProgress = true;
  saveCooldown = usualCooldown;
  try {
    co_await Synchronise(callback);
  } catch (const std::exception& failure) {
    isSaveInProgress = false;
    HandleSaveException(failure);
    throw;
  }
  isSaveInProgress = false;
  // The flag is cleared before the wait, so a request refused during that wait sets it anew and is
  // not lost.
  if (!std::exchange(shouldSaveAfterCooldown, false)) co_return;
  logDebug("冷却结束后触发保存请求。");
  co_await realSeconds(saveCooldown);
  co_await Save(callback);
}

Task<> PlayerItemDataNetwork::Synchronise(Reconcile callback) {
  MergeAddAndConsumeCaches();
  OnlineItems answers = co_await ProcessAdditions();
  // An answer with a slug that the listing lacks is a new item. Its id must be known before
  // ProcessConsumptions looks it up.
  if (std::ranges::any_of(answers, [&](const OnlineItem& item) { return !GetIDFromSlug(item.resourceSlug); })) {
    NetDebug::Log("获得了新物品, 更新玩家背包数据");
    co_await GetPersonaInventoryResponse();
  }
  for (OnlineItem& item : co_await ProcessConsumptions()) answers.push_back(std::move(item));

  // The player has played on meanwhile: what the server has not heard of yet still counts.
  Counts changed;
  // Example: the server answers 10, and meanwhile 3 were gained and 1 spent, so the count becomes
  // 10 + 3 - 1 = 12. Consumption answers stand behind the deposits, so for an item in both the
  // later quantity is set last.
  for (const OnlineItem& answer : answers)
    if (const ItemSO* item = PlayerItemData::GetItemSoFromResourceSlug(answer.resourceSlug))
      changed.Set(item->Name, toInt(static_cast<double>(answer.quantity + Unsent(answer.resourceSlug))));
  callback(changed);
}

int64_t PlayerItemDataNetwork::Unsent(const std::string& slug) const {
  const auto gained = std::ranges::find(addCountCache, slug, &PendingDeposit::resourceSlug);
  const auto spent = consumeFromSlug.find(slug);
  return int64_t{gained == addCountCache.end() ? 0 : gained->quantity} -
         (spent == consumeFromSlug.end() ? 0 : spent->second);
}

// Gains and spends of the same slug cancel out: 5 gained and 3 spent leave a deposit of 2 and no
// spend, 3 gained and 5 spent leave a spend of 2 and no deposit.
void PlayerItemDataNetwork::MergeAddAndConsumeCaches() {
  for (auto& [slug, quantity] : addCountCache) {
    const auto spent = consumeFromSlug.find(slug);
    if (spent == consumeFromSlug.end()) continue;
    const uint32_t both = std::min(quantity, static_cast<uint32_t>(spent->second));
    quantity -= both;
    spent->second -= static_cast<int>(both);
    if (spent->second == 0) consumeFromSlug.erase(spent);
  }
  std::erase_if(addCountCache, [](const PendingDeposit& deposit) { return deposit.quantity == 0; });
}

// Exactly what the server has confirmed leaves the caches, at once: nothing is lost and nothing is sent twice.
Task<OnlineItems> PlayerItemDataNetwork::ProcessAdditions() {
  // A copy, because the cache may grow while the request is under way. If 5 were sent and 2 more
  // came meanwhile, 7 - 5 = 2 stay open for the next save.
  const std::vector<PendingDeposit> sent = addCountCache;
  if (sent.empty()) co_return OnlineItems();
  NetDebug::Log("提交物品更新到服务器");
  for (const auto& [slug, quantity] : sent) logDebug("增加: {0} : {1}", slug, quantity);
  OnlineItems answer = co_await UOSGameSDKManager::Instance().DepositResources(sent);
  for (const auto& [slug, quantity] : sent) {
    const auto open = std::ranges::find(addCountCache, slug, &PendingDeposit::resourceSlug);
    if (open != addCountCache.end() && (open->quantity -= std::min(open->quantity, quantity)) == 0)
      addCountCache.erase(open);
  }
  co_return answer;
}

Task<OnlineItems> PlayerItemDataNetwork::ProcessConsumptions() {
  MergeAddAndConsumeCaches();  // what was gained and spent since the deposits left is unknown to the server
  const std::map<std::string, int> sent = consumeFromSlug;
  if (sent.empty()) co_return OnlineItems();
  consume_.clear();
  NetDebug::Log("提交物品消耗到服务器");
  for (const auto& [slug, amount] : sent) {
    logDebug("消耗: {0} : {1}", slug, amount);
    const std::string* id = GetIDFromSlug(slug);
    // Thrown before anything of this batch is sent, so all spends stay in consumeFromSlug.
    if (!id) throw std::runtime_error("the server holds no " + slug);
    consume_[*id] += static_cast<uint32_t>(amount);
  }
  OnlineItems answer = co_await UOSGameSDKManager::Instance().ConsumeInventoryItems(consume_);
  consume_.clear();
  for (const auto& [slug, amount] : sent)
    if ((consumeFromSlug[slug] -= amount) <= 0) consumeFromSlug.erase(slug);
  co_return answer;
}

void PlayerItemDataNetwork::Clear() {
  addCountCache.clear();
  consume_.clear();
}

// Call it from within a catch block: the stack is taken from the exception being handled.
void PlayerItemDataNetwork::HandleSaveException(const std::exception& failure) const {
  logError("Save operation failed: {0}\n{1}", failure.what(), stackOf(std::current_exception()));
  for (const auto& [slug, quantity] : addCountCache) logWarning("Pending addition: {0} - {1}", slug, quantity);
  for (const auto& [id, quantity] : consume_) logWarning("Pending consumption: {0} - {1}", id, quantity);
}
