/*
 * Picks a disciple at intervals, lets an event from the asset befall him and announces it through
 * mOnHappened. The routine from onStart waits out the interval and then for a free player, and
 * makes up to five tries; a try draws a worker and an event that suits what he is doing, and
 * applies it. randomCharacter, _randomEventData and formatStr carry the result from the try to the
 * announcement. The beast increase outlasts its round: it saves its start and ends in a routine of
 * its own.
 */
#include "economy/events/random_events.h"

#include "battle/fight/enemy_manager.h"
#include "core/other_tool.h"
#include "core/time/calendar.h"
#include "data/items/cost.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "disciples/body_manager.h"
#include "engine/text/text.h"
#include "engine/world/scenes.h"
#include "notices/game_process.h"
#include "ui/hud/player_is_free.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

// Tries per round, and bodies drawn per try in search of a Worker.
constexpr int tries = 5, picks = 5;
constexpr int usualBeasts = 10, increasedBeasts = 20;

bool SomebodyIsHome() { return BodyManager::singleton() && BodyManager::singleton()->activeBody[0].Count() > 0; }

bool PastTutorial() { return GameProcessData::IsProcessComplete(GameProcessFlag::新手引导全部结束); }

}  // namespace

REFLECT(RandomEventSO) { AUTHORED(刷新时间, 特殊字的颜色十六进制值, randomEventDatas, 怪物增加持续时间); }
REFLECT(RandomEventManager) { AUTHORED(randomEventSo); }

// ---- when, and to whom ----------------------------------------------------------------------------------------------

void RandomEventManager::onStart() {
  处理RandomEventData();
  run(等待随机事件());
}

Routine RandomEventManager::等待随机事件() {
  for (;;) {
    co_await nextFrame();
    while (onNowShow) co_await seconds(0.1);
    // Runs again in full after each round, also after one in which nothing happened.
    co_await seconds(randomEventSo->刷新时间);
    while (!enabled() || !SomebodyIsHome() || !PastTutorial() || !PlayerIsFree()) co_await seconds(1);
    if (Scenes::active() != "Main") continue;

    处理ItemSO();
    bool happened = false;
    for (int i = 0; i < tries && !happened; ++i) {
      co_await nextFrame();
      happened = GetRandomEvent();
    }
    if (!happened) {
      if (randomCharacter)
        logDebug("随机事件失败,进入下一个事件{0}", randomCharacter->BodyName);
      else
        logDebug("随机事件是失败， randomCharacter 不存在");
      continue;
    }
    do co_await seconds(0.1);
    while (!PlayerIsFree());  // a newborn or the player may have been quicker
    mOnHappened(randomCharacter, _randomEventData->标题, formatStr);
    while (!PlayerIsFree()) co_await seconds(0.1);  // the popup may still be loading
  }
}

void RandomEventManager::处理RandomEventData() {
  // The index holds pointers into the asset, whose lists must therefore stay as they are.
  for (const RandomEventV2& group : randomEventSo->randomEventDatas)
    for (const RandomEventData& event : group.datas) _randomEventDataListDic[event.触发条件].push_back(&event);
}

// Each resource that is not a 生产品 goes to 加工品; items that are no ResourceItemSO are left out.
void RandomEventManager::处理ItemSO() {
  生产品.clear();
  加工品.clear();
  for (const ItemSO* item : PlayerItemData::获得玩家能够通过建筑生产的所有加工材料())
    if (const auto* resource = dynamic_cast<const ResourceItemSO*>(item))
      (resource->resourcesItemType == ResourcesItemType::生产品 ? 生产品 : 加工品).push_back(item);
}

std::vector<ItemSO*> RandomEventManager::_resourceItemSos() { return PlayerItemData::itemSOCache(ItemType::生产材料); }

// On success the three members describe what has happened; after a failure the event is null
// again, but randomCharacter may still name the last one drawn.
bool RandomEventManager::GetRandomEvent() {
  const Worker* worker = RandomCharacter();
  _randomEventData = worker ? RandomEvent(*worker) : nullptr;
  if (_randomEventData && Switch事件类型(*_randomEventData, formatStr)) return true;
  if (_randomEventData)
    logWarning("随机事件失败 随机事件类型错误 不存在");
  else
    logDebug("随机事件失败 {0}", randomCharacter ? randomCharacter->BodyName : "Character不存在");
  _randomEventData = nullptr;
  return false;
}

// Draws with replacement, so the same body may come up more than once, and null does not prove
// that no worker is home. randomCharacter is set before the Worker test.
Worker* RandomEventManager::RandomCharacter() {
  if (!SomebodyIsHome()) return nullptr;
  std::vector<Ref<Body>> bodies;
  for (const Ref<Body>& body : BodyManager::singleton()->activeBody[0].ValueList()) bodies.push_back(body);
  for (int pick = 0; pick < picks; ++pick) {
    const Ref<Body> body = OtherTool::RandomPick(bodies);
    if (!body) break;
    randomCharacter = body->characterData();
    logDebug("第{0}次 RandomCharacter ", pick);
    if (Worker* worker = body->get<Worker>()) return worker;
  }
  return nullptr;
}

触发条件 RandomEventManager::ConditionOf(const Worker& worker) {
  if (worker.WorkState() != WorkState::working) return 触发条件::随机触发;
  const WorkingSpace* slot = worker.workingSpace();
  return slot && slot->type == WorkingSpaceType::哨阁 ? 触发条件::哨阁触发 : 触发条件::工作中弟子触发;
}

const RandomEventData* RandomEventManager::RandomEvent(const Worker& worker) {
  return OtherTool::RandomPick(_randomEventDataListDic[ConditionOf(worker)]);
}

// ---- what happens ---------------------------------------------------------------------------------------------------

std::string RandomEventManager::Coloured(std::string_view description) const {
  // Puts the colour tags around each placeholder and leaves the braces for format to fill, so {1}
  // stays {1} inside its tags.
  std::string coloured;
  for (const char c : description) {
    if (c == '{') coloured += "<color=" + colorStr() + ">";
    coloured += c;
    if (c == '}') coloured += "</color>";
  }
  return coloured;
}

bool RandomEventManager::Switch事件类型(const RandomEventData& event, std::string& desc) {
  // Coloured before it is filled in, so a brace in a name gets no tag; the name is escaped because
  // the text carries markup.
  const std::string pattern = Coloured(event.描述), name = escapeText(randomCharacter->BodyName);
  const int amount = randomInt(event.argRandomInt.x, event.argRandomInt.y);
  const auto refuse = [&](const char* why) { return desc = why, false; };
  const auto tell = [&](std::string text) { return desc = std::move(text), true; };
  const auto changeItem = [&](const std::string& item) {
    // Checked before anything is granted or paid, so a refusal leaves the stock as it was.
    if (!CheckItem(event, item)) return refuse("无法触发这个事件");
    return tell(format(pattern, name, EditItemCount(event, item, amount), item));
  };

  switch (event.事件类型) {
    case RandomEventType::心情变化:
      // The sign goes to the mood alone; the text gets the bare amount.
      randomCharacter->Mood += static_cast<float>(event.正面效果 ? amount : -amount);
      return tell(format(pattern, name, amount));
    case RandomEventType::获得指定物品:
      return changeItem(event.argItemName);
    case RandomEventType::随机加工品:
      return 加工品.empty() ? refuse("没有加工品") : changeItem(OtherTool::RandomPick(加工品)->Name);
    case RandomEventType::随机生产品:
      return 生产品.empty() ? refuse("没有生产品") : changeItem(OtherTool::RandomPick(生产品)->Name);
    case RandomEventType::怪物增加:
      // The start must be saved first: SetEnemyMaxCount raises the limit only when the key exists,
      // and the countdown is reckoned from it.
      PlayerData::SavePrefsInt(saveKey, UnixNow());
      SetEnemyMaxCount();
      return tell(format(pattern, name));
    case RandomEventType::none:
      break;
  }
  return tell("描述出错");
}

bool RandomEventManager::CheckItem(const RandomEventData& event, const std::string& itemName) const {
  logDebug("{0}", itemName);
  if (itemName.empty()) return false;
  if (!event.正面效果 && PlayerItemData::GetCount(itemName) <= 0) {
    logDebug("数量不足无法触发该事件");
    return false;
  }
  return event.事件类型 == RandomEventType::获得指定物品 ||
         std::ranges::count(PlayerItemData::获得玩家能够通过建筑生产的所有加工材料(), itemName, &ItemSO::Name) > 0;
}

// Answers the amount as it was in the end: nobody loses more than he has.
int RandomEventManager::EditItemCount(const RandomEventData& event, const std::string& itemName, int amount) {
  if (event.正面效果) {
    Rewards::Grant(ItemList(itemName, amount));
    return amount;
  }
  // With 5 drawn and 3 in stock, 3 are paid and 3 is told.
  const int lost = std::min(amount, PlayerItemData::GetCount(itemName));
  Cost(itemName, lost).TryPay();
  return lost;
}

void RandomEventManager::SetEnemyMaxCount() {
  EnemyManager& beasts = *EnemyManager::singleton();
  if (Preferences::has(saveKey)) beasts.enemyMaxCount = increasedBeasts;
  increase_.stop();  // an earlier one would end this one before its time
  increase_ = run(检测怪物增多());
  beasts.CreateEnemy(beasts.data().enemyList.Count());
  logDebug("触发怪物翻倍事件");
}

Routine RandomEventManager::检测怪物增多() {
  // Counts from the saved start: of a duration of 600 seconds, 500 remain after 100. One that has
  // run out already still waits 1 second and then ends in the usual way.
  co_await seconds(
      std::max<int64_t>(PlayerData::GetPrefsInt(saveKey) - UnixNow() + randomEventSo->怪物增加持续时间, 1));
  logDebug("怪物翻倍事件结束");
  if (const auto beasts = EnemyManager::singleton()) beasts->enemyMaxCount = usualBeasts;
  Preferences::remove(saveKey);
}
