// The cards that the shop has sold: one letter on each day of play, and their end. Days away are not made up.
#pragma once

#include "core/collections/b_dictionary.h"
#include "data/items/item_so.h"

class ShoppingSO;
class 特权卡;

struct PrivilegeCardSaveData {
  int64_t lastTime = 0;                                    // of the latest letter of any card, in Unix seconds
  BDictionary<std::string, bool> PrivilegeCardEveryDayBD;  // the cards that are held: whether a letter is due
  BDictionary<std::string, int64_t> starts;                // of each card's latest term, in Unix seconds
  RECORD(PrivilegeCardSaveData, lastTime, PrivilegeCardEveryDayBD, starts)

  // Each saves what it changes. A new card's letter is always due.
  void AddBD(const std::string& key);
  void UpdateBD(const std::string& key, bool value);
  void RemoveBD(const std::string& key);
};

class PrivilegeCardSystem : public Component {
  CLASS(PrivilegeCardSystem, Component)
  SINGLETON(PrivilegeCardSystem)
 public:
  std::vector<const ItemSO*> 特权卡List;
  const ShoppingSO* shoppingSo = nullptr;
  float 刷新间隔 = 0.2f;  // seconds from one card to the next
  PrivilegeCardSaveData saveData;

  void DataLoad();
  void Save();

  void Begin(const std::string& cardName);  // the shop has just sold it
  void 获得每日奖励(const 特权卡& i特权卡);

  void onWake() override { DataLoad(); }
  void onEnable() override { iUpdateCoroutine = run(IUpdate()); }
  void onDisable() override { iUpdateCoroutine.stop(); }

 private:
  Routine IUpdate();
  void Check(const std::string& cardName);
  const 特权卡* Card(const std::string& cardName) const;
  const 特权卡* RunningCard(const std::string& cardName) const;
  void ResumeIfEndedTooEarly(const std::string& cardName);  // by a date that was wrong
  void BeginOnceTheDateIsBack(const std::string& cardName);
  void End(const std::string& cardName);

  RoutineHandle iUpdateCoroutine;
};
