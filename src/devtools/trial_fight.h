// A fight to order, for trying skills and bosses: `./play --dev --scene BattleTest`. Who fights stands in
// "Linked/BattleTestSO". Nothing is saved and nothing is won.
#pragma once

#include "engine/assets/asset.h"
#include "modes/arena.h"

class SkillTrainingSingletonSO;
enum class BodyType : int;

class BattleTestSO : public Asset {
  CLASS(BattleTestSO, Asset)
 public:
  int level = 1;  // the boss's level of the training; also the realm of the other enemies
  bool 创建Boss = false;
  std::string bossName = "泰坦石像", otherEnemyName = "野猪";
  int otherEnemyCount = 4;  // one more without a boss
  bool 随机角色的资质 = false;
  std::vector<std::string> 资质;
  bool 随机角色的性格 = false;
  std::vector<std::string> 性格;
  std::vector<std::string> 角色技能{"基础飞剑", "毒击", "", ""};  // by slot
  float 冷却 = 1;                                                 // a factor
  bool Boss与玩家血量各加1万 = false;

  CharacterRecords GetPlayerDatas() const;
  CharacterRecords GetOtherEnemyDatas() const;
  std::shared_ptr<CharacterData> CreateBodyCharacterData(Random& random, BodyType bodyType) const;
};

class BattleTestManager : public Arena {
  CLASS(BattleTestManager, Arena)
  SINGLETON(BattleTestManager)
 public:
  BattleTestManager();

  const BattleTestSO* battleTestSo = nullptr;
  const SkillTrainingSingletonSO* skillTrainingSingletonSo = nullptr;

  const std::string& bossName() const { return battleTestSo->bossName; }
  int level() const { return battleTestSo->level; }

  void CreateBossBattle();
  void CreateBossBattleAgain();
  void BackMainMap();

  virtual void CreateEnemy(int index);
  virtual void GetBattleData(CharacterRecords& playerBodies, CharacterRecords& enemyBodies);
  Body* CreateBody(const std::shared_ptr<CharacterData>& data, bool isEnemy);

  void 无冷却(float value);
  void Boss与玩家血量各加1万();
  void Victory() { Finish(End::Victory); }
  void Defeat() { Finish(End::Defeat); }

  void onStart() override;
  void onFrame() override;

 private:
  Routine InitializeBossBattle();
  void ChainEnemies();
  void CreatePlayer(size_t index);
  void FollowPlayer();
  void Settle(End end) override;

  CharacterRecords _playerBodies, _enemyBodies;
};
