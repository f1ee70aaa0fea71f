// The sect itself: its level, name, master, reputation and prosperity, the missions that hold the guardian stone back, and
// the refill of the two tokens. It lasts as long as the game, and is loaded anew at each entry into "Main".
//
//   if (KingdomManager::singleton()->kingdomMgrData.kingdomLevel < KingdomManager::秘境解锁等级) return;
//   KingdomManager::singleton()->添加宗门繁荣度(2000, true);
#pragma once

#include <array>
#include <map>
#include <memory>

#include "core/kro_behaviour.h"
#include "core/time/countdown.h"
#include "data/saves/i_save.h"
#include "engine/assets/asset.h"
#include "sect/sheng_wang.h"
#include "world/work/prosperity.h"

class ArchiveMissionAction;
class Body;
class CharacterData;
class ItemSO;
class SectGuardianSingletonSO;

struct 繁荣度奖励 {
  const ItemSO* 奖励材料 = nullptr;
  int 奖励材料数量 = 0;
  繁荣度奖励类型 奖励类型{};
  float 奖励值 = 0;  // 5 is +5 %
  RECORD(繁荣度奖励, 奖励材料, 奖励材料数量, 奖励类型, 奖励值)
};

class FanRongDuSingletonSo : public Asset {
  CLASS(FanRongDuSingletonSo, Asset)
 public:
  std::vector<繁荣度奖励> 繁荣度奖励列表;
};

// Name and master are set by their windows, which then save; all else changes through the manager.
struct KingdomMangerData {
  int kingdomLevel = 0;  // that of the guardian stone
  std::string kingdomName = "新宗";
  std::shared_ptr<CharacterData> monsterData;  // the master; none until he is created
  ShengWang 声望;
  std::vector<int> 已经领取奖励的繁荣度;  // indexes, in the order of claiming
  int64_t 宗门繁荣度 = 0;
  RECORD(KingdomMangerData, kingdomLevel, kingdomName, monsterData, 声望, 已经领取奖励的繁荣度, 宗门繁荣度)

  int GetKingdomLevel() const { return kingdomLevel; }
  void SetKingdomLevel(int level) { kingdomLevel = level; }
};

class KingdomManager : public KroBehaviour, public ISave {
  CLASS(KingdomManager, KroBehaviour)
  SINGLETON(KingdomManager)
 public:
  static constexpr int 服装抽取解锁等级 = 3, 功法试炼解锁等级 = 4, 仙门大会解锁等级 = 5, 修行之塔解锁等级 = 6,
                       秘境解锁等级 = 8, 蓬莱岛解锁等级 = 17;

  const FanRongDuSingletonSo* 繁荣度单例数据 = nullptr;
  const SectGuardianSingletonSO* 宗门守护石单例数据 = nullptr;

  KingdomMangerData kingdomMgrData;
  Ref<Body> kingdomBody;  // the master on the main map
  // Those of every level reached during this visit to "Main", by "宗门守护石任务_" and their name.
  BDictionary<std::string, std::shared_ptr<ArchiveMissionAction>> archiveMissionActions;

  Event<void(float total)> 宗门繁荣度变化;
  Event<void()> OnLoadEndCallback;             // once: add to it in each visit
  bool isLoaded() const { return isLoaded_; }  // the missions stand; the record can be read at any time

  void Save() override;
  Routine Load() override;

  // Level
  void BuildComplete(int level);
  // A record that was lost must not hold back a stone that has grown.
  void KeepUpWithStone(int level) { kingdomMgrData.kingdomLevel = std::max(kingdomMgrData.kingdomLevel, level); }
  void 刷新宗门任务监听();
  int 王国限制等级() const;  // the highest realm that disciples may reach

  // Prosperity
  void 添加宗门繁荣度(int value, bool saveNow);
  static int64_t 繁荣度奖励领取所需经验(int index);
  bool 已领取繁荣度奖励(int index) const;
  bool 可领取繁荣度奖励(int index) const;  // reached and not claimed
  void 领取繁荣度奖励(int index);          // saved with its items; whether it is reached is up to the caller
  void 刷新繁荣度奖励列表();
  float 获得繁荣度奖励数值(繁荣度奖励类型 type) const { return 繁荣度奖励类型列表.at(static_cast<size_t>(type)); }

  // Master
  Ref<Body> 创建主角(bool gameFirst);
  std::map<std::string, std::string> 获得宗门信息() const;  // for leaderboards; throws without a master

  // Tokens
  static void 刷新检测挑战令获取();
  static void 刷新检测比武令获取();
  // So many come by themselves.
  static constexpr int mostTowerTokens = 100;
  static int MostContestTokens();  // more with cards

  void onWake() override;
  void onFrame() override;
  void onResume() override { time.CountDownOverRightNow(); }  // tokens for the time away

 private:
  void OnSceneLoaded(const std::string& scene);
  void ReadRecord();
  void 声望数量变化(int current, int add);
  const 繁荣度奖励* RewardAt(int index) const;

  std::array<float, 5> 繁荣度奖励类型列表{};
  Countdown time{60};
  RoutineHandle loading_;
  int 声望Held_ = 0;
  bool entered_ = false, isLoaded_ = false;
};
