// One minute against the year beast, in the scene "年兽大作战". It waits on the stage until a team is sent in; the score is
// all the damage that it takes. A new best is kept on the disk until the leaderboard has it.
#pragma once

#include "battle/fight/battle_map.h"
#include "core/collections/multi_value.h"
#include "data/items/item_list.h"
#include "data/tables/game_config.h"
#include "engine/run/task.h"
#include "modes/arena.h"

struct UpdateScoreData;

class NianShouMap : public BattleMap {
  CLASS(NianShouMap, BattleMap)
  SINGLETON(NianShouMap)
 public:
  NianShouMap() { enemyRelaxTime = 15; }
};

class NianShouMapManager : public Arena {
  CLASS(NianShouMapManager, Arena)
  SINGLETON(NianShouMapManager)
 public:
  static constexpr float gameTime = 60;

  NianShouMapManager();

  Ref<Object> startCameraLookAt, 计分面板;
  Ref<Text> 最高记录分数, 当前记录分数;
  Ref<Image> 新纪录;

  // The player's standing, as far as it is known
  int64_t 最高分数 = 0;
  std::string Tier;
  int64_t 当前排名 = -1;      // -1: to be asked for
  Event<void()> mOnBestSent;  // the rank is to be asked for again

  Team team;
  境界 boss境界 = 境界::炼气期;  // the rank that the beast has reached
  int level = 1;
  RefFloat 分数;

  void ReStart();  // a fresh beast waits
  void CreateEnemy();
  void CreateBattle();           // with `team`
  void CreateBossBattleAgain();  // at once, against a beast of the rank reached
  void UpdateScore(const UpdateScoreData& data);

  void onWake() override;
  void onStart() override { ReStart(); }
  void onResume() override;
  void onDestroy() override;

 private:
  void OnComeBack(Body*, bool destroyed);
  void OnBeastHurt(float damage, float health);
  void HealthValueChange(float v);
  void ShowBest();
  void OnHudShown(TeamBattleCanvas& hud) override;
  ItemAmount Envelopes() const;  // for the rank that the beast has reached
  void Settle(End) override;
  void ShowResult(End) override;
  Task<> SendBest();
  Task<> HoldResultFor(Task<> upload);
  void BackToWaiting();

  int64_t lastHealth = -1;  // the score that shows
  ItemList rewards_;
};
