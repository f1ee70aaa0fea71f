// Commissions: a squad of disciples is away for some hours and comes back with pay. TravelSystem, in "Main", keeps the
// three slots whether or not the board stands; TravelDoor is that building.
#pragma once

#include "buildings/halls/one_of_a_kind.h"
#include "buildings/simple_buildings.h"
#include "core/time/countdown.h"
#include "data/tables/game_config.h"
#include "disciples/spirit_root.h"

class CharacterData;
class DailyTime;

ENUM(TravelJobProcess, wait, start, complete)

struct TravelJob {
  TravelJobProcess process = TravelJobProcess::wait;
  float timeRight = 0;  // seconds since the start
  旅行委托级别 级别 = 旅行委托级别::黄级;
  std::string name;
  灵根Type 推荐灵根 = 灵根Type::金;
  境界 推荐境界 = 境界::炼气期;
  int 大成功所需点数 = 0;  // with so many it is certain
  int 大成功概率点数 = 0;  // what the squad has
  int needMinBody = 0;
  int needTimeHalfHour = 0;
  float needTime = 0;         // after the sect's bonuses
  float timerRightSpeed = 1;  // the squad's factor on that
  int 声望点数奖励 = 0, 修为点数奖励 = 0, 灵石奖励 = 0;
  std::vector<ItemWithCountES3Data> 物品奖励;
  std::vector<int64_t> bodyIDs;
  RECORD(TravelJob, process, timeRight, 级别, name, 推荐灵根, 推荐境界, 大成功所需点数, 大成功概率点数, needMinBody,
         needTimeHalfHour, needTime, timerRightSpeed, 声望点数奖励, 修为点数奖励, 灵石奖励, 物品奖励, bodyIDs)

  float NeedTime() const { return needTime * timerRightSpeed; }
  void SetNeedTime(float seconds) { needTime = seconds; }
  bool IsComplete() const { return timeRight >= NeedTime(); }
  int 角色如果入队则提供大成功概率点数(const CharacterData& disciple) const;
};

class TravelESData : public ESSaveComponent {
  CLASS(TravelESData, ESSaveComponent)
 public:
  std::vector<std::shared_ptr<TravelJob>> jobs;  // by slot
  bool unlock3Travel = false;
};

struct TravelESDataEx {
  static IntVec2 境界对应时间(境界 realm);  // half-hours, both ends included
  static std::shared_ptr<TravelJob> RandomJob(Random& random);
};

// The clocks are advanced before each save: who shows them calls RunSaveBeforeButNotSave() first.
class TravelSystem : public ESMonoBehaviour<TravelESData> {
  CLASS(TravelSystem, ESMonoBehaviour<TravelESData>)
  SINGLETON(TravelSystem)
 public:
  TravelESData* esData = nullptr;  // none before it is loaded

  void SaveUpdate(float seconds);  // does not save
  void SpeedUp(TravelJob& job, float seconds);
  void SpeedUpBuildingOnClick(TravelJob& job, float seconds) { SpeedUp(job, seconds); }
  void TravelStart(TravelJob& job);  // the caller has entered the squad and sent it away
  // One that has left its slot is not paid again.
  void TravelCompleteAndGetReward(const TravelJob& job);

  // Rerolls: three a day in each slot, of a waiting commission only.
  bool TryReroll(int i);
  void FlushJob(int i);  // without counting it
  static DailyTime& GetFlushDailyTime(int i);
  static bool CanGetAward(int i);
  static void UseDailyTime(int i);

  std::string TypeStr() const override { return "TravelSystem"; }
  std::string OnlyIDStr() const override { return "Travel"; }
  void Save() override;
  void onWake() override { OnSaveBefore.add(this, &TravelSystem::SaveUpdate); }

 protected:
  bool Load(TravelESData& record) override;
  void Store(TravelESData&) override {}
  std::shared_ptr<TravelESData> FirstCreate() override;
  bool ApplyOfflineEarnings(double offlineSeconds) override;

 private:
  bool IsWaiting(int i) const;
};

class TravelDoor : public OneOfAKind<TravelDoor, DefaultSpecialBuilding> {
  CLASS(TravelDoor, DefaultSpecialBuilding)
 public:
  Picture* 任务完成气泡icon = nullptr;
  float taskBubbleHeight = 0;

  bool EnterInteraction() override { return OpenWindow(); }
  void onFrame() override;

 protected:
  bool ApplyOfflineEarnings(double) override { return true; }

 private:
  Countdown cd{1};
};
