// Orders of other sects: goods for spirit stones and reputation. TradingSystem keeps the four on offer and is there from
// the end of the loading of "Main"; TradingPost is the building.
#pragma once

#include <array>

#include "buildings/halls/one_of_a_kind.h"
#include "buildings/simple_buildings.h"
#include "core/time/countdown.h"
#include "data/items/item_list.h"

class DailyTime;

ENUM(TradingJobProcess, coolDown, ready)

struct TradingJob {
  TradingJobProcess process = TradingJobProcess::coolDown;
  float timeRight = 0;  // seconds cooled down
  std::vector<ItemWithCountES3Data> needItem;
  int 灵石奖励 = 0, 声望奖励 = 0;
  std::string Name;  // of the sect that asks
  RECORD(TradingJob, process, timeRight, needItem, 灵石奖励, 声望奖励, Name)

  bool IsCdOver() const;
  bool HasItems() const;  // the player owns all that it asks for
};

class TradingESData : public ESSaveComponent {
  CLASS(TradingESData, ESSaveComponent)
 public:
  std::vector<std::shared_ptr<TradingJob>> jobs;  // by slot
  int level = 1;                                  // prices new orders
};

class TradingSystem : public ESMonoBehaviour<TradingESData> {
  CLASS(TradingSystem, ESMonoBehaviour<TradingESData>)
  SINGLETON(TradingSystem)
 public:
  static constexpr float flushCountDown = 600;
  static constexpr std::string_view 每日奖励 = "TradingSystemAward", 每日领取 = "TradingSystemDeilyGet";
  // The stages of a day: so many orders, and what they bring.
  static constexpr std::array 阶段奖励需求{5, 10, 20, 40, 50};
  static const std::array<ItemList, 5> 阶段领取奖励;

  TradingSystem() { loadOnStart = false; }  // the player's loading says when

  TradingESData* esData = nullptr;  // none before it is loaded

  static std::shared_ptr<TradingJob> RandomJob(const std::vector<const ItemSO*>& allItems, Random& random,
                                               TradingJobProcess process, int level);
  void SaveUpdate(float seconds);  // does not save
  void SpeedUp(TradingJob& job, float seconds);
  void FlushJob(int i);  // rejects it; the next one cools down first
  // The caller has taken the goods. An order that has left its slot is not paid again.
  void CompleteTrading(const TradingJob& job);
  void Renew(int level);  // four fresh orders

  static DailyTime& 每日奖励Time();
  static DailyTime& 每日领取Time();
  static int 已经完成奖励();  // orders, today
  static int 已经领取奖励();  // stages, today
  static void CompleteOneJob();
  static void GetAward();

  std::string TypeStr() const override { return "TradingSystem"; }
  std::string OnlyIDStr() const override { return "Trading"; }
  void onFrame() override;

 protected:
  bool Load(TradingESData& record) override;
  void Store(TradingESData&) override {}
  std::shared_ptr<TradingESData> FirstCreate() override;
  bool ApplyOfflineEarnings(double offlineSeconds) override;
};

class TradingPost : public OneOfAKind<TradingPost, DefaultSpecialBuilding> {
  CLASS(TradingPost, DefaultSpecialBuilding)
 public:
  Picture* 任务完成气泡icon = nullptr;
  float taskBubbleHeight = 0;

  bool EnterInteraction() override { return OpenWindow(); }
  void BuildComplete(int level) override;
  void onFrame() override;

 private:
  Countdown cd{1};
};
