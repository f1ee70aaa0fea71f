// Now and then, while the player looks at the bare map, something befalls a disciple. It has happened before the popup tells
// of it. New events are rows of assets/Linked/RandomEventSO.xml.
#pragma once

#include <map>
#include <memory>

#include "core/game.h"
#include "data/items/item_so.h"

class Body;
class CharacterData;
class Worker;

ENUM(触发条件, 随机触发 = 0, 工作中弟子触发 = 1, 哨阁触发 = 3)
ENUM(RandomEventType, none, 心情变化, 获得指定物品, 随机加工品, 随机生产品, 怪物增加)

struct RandomEventData {
  ::触发条件 触发条件{};
  RandomEventType 事件类型{};
  std::string 标题;
  std::string 描述;  // {0} the disciple, {1} the amount, {2} the item
  bool 正面效果 = false;
  IntVec2 argRandomInt;  // from x up to, but not with, y
  std::string argItemName;
  RECORD(RandomEventData, 触发条件, 事件类型, 标题, 描述, 正面效果, argRandomInt, argItemName)
};

struct RandomEventV2 {
  std::vector<RandomEventData> datas;
  RECORD(RandomEventV2, datas)
};

class RandomEventSO : public Asset {
  CLASS(RandomEventSO, Asset)
 public:
  int 刷新时间 = 0;  // seconds
  std::string 特殊字的颜色十六进制值;
  std::vector<RandomEventV2> randomEventDatas;
  int 怪物增加持续时间 = 0;
};

class RandomEventManager : public Component {
  CLASS(RandomEventManager, Component)
  SINGLETON(RandomEventManager)
 public:
  static constexpr std::string_view saveKey = "RandomEventManager_date";
  static inline Event<void(const std::shared_ptr<CharacterData>&, const std::string& title, const std::string& text)>
      mOnHappened;

  const RandomEventSO* randomEventSo = nullptr;
  bool onNowShow = false;  // the popup says so; meanwhile no time is counted
  std::shared_ptr<CharacterData> randomCharacter;

  const std::string& colorStr() const { return randomEventSo->特殊字的颜色十六进制值; }
  static std::vector<ItemSO*> _resourceItemSos();

  void 处理ItemSO();
  bool GetRandomEvent();  // one try; true when something has happened
  static 触发条件 ConditionOf(const Worker& worker);
  // Lets it befall randomCharacter. False when it cannot happen, and nothing has changed.
  bool Switch事件类型(const RandomEventData& randomEventData, std::string& desc);
  void SetEnemyMaxCount();

  void onStart() override;

 private:
  Routine 等待随机事件();
  void 处理RandomEventData();
  Worker* RandomCharacter();
  const RandomEventData* RandomEvent(const Worker& worker);
  bool CheckItem(const RandomEventData& randomEventData, const std::string& itemName) const;
  static int EditItemCount(const RandomEventData& randomEventData, const std::string& itemName, int amount);
  std::string Coloured(std::string_view description) const;
  Routine 检测怪物增多();

  std::map<触发条件, std::vector<const RandomEventData*>> _randomEventDataListDic;
  std::vector<const ItemSO*> 生产品, 加工品;
  const RandomEventData* _randomEventData = nullptr;
  std::string formatStr;
  RoutineHandle increase_;
};
