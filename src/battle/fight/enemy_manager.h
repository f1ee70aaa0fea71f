// Makes the record of any beast, for all modes. In "Main" it also lets beasts break into the dangerous land, and keeps
// them from one visit to the next.
#pragma once

#include <array>

#include "core/collections/b_dictionary.h"
#include "data/saves/es_mono_behaviour.h"

class Animal;
class Body;
class CharacterData;
class Map;
enum class 境界 : int;
enum class 灵根Type : int;

class EnemyManagerData : public ESSaveComponent {
  CLASS(EnemyManagerData, ESSaveComponent)
 public:
  float timer = 20;  // also grows while nobody may come
  float createEnemyInterval = 20;
  BDictionary<int64_t, std::shared_ptr<CharacterData>> enemyList;
};

class EnemyManager : public ESMonoBehaviour<EnemyManagerData> {
  CLASS(EnemyManager, ESMonoBehaviour<EnemyManagerData>)
  SINGLETON(EnemyManager)
 public:
  using Record = std::shared_ptr<CharacterData>;
  static constexpr std::array 帝江皮肤{"an", "fen", "guang", "huo", "jichu", "jin", "lei", "mu", "shui", "tu"};

  // With the attributes of its kind at birth: Fighters::Grow brings them up to its rank.
  static Record CreateRandomCharacterData(const Animal& kind, 境界 stageNum, int level, 灵根Type 灵根);
  static 灵根Type Random灵根Type();
  static 灵根Type Random灵根Type(Random& random);

  // Intruders: buildings/land/intruders.cpp
  EnemyManager() { loadOnStart = false; }  // the player's loading says when

  Ref<Map> map;
  int enemyMaxCount = 10;
  bool createEnemy = true;  // by the timer

  EnemyManagerData& data() const { return *saveComponent(); }
  int EnemyMaxCount() const { return enemyMaxCount; }

  Record CreateRandomCharacterData();  // an intruder for the sect as it is; none when no beast would dare
  void CreateRandomCharacterData(std::string_view animalName, 境界 stageNum, int level);  // and lets him in
  Body* CreateEnemyFromData(const Record& characterData, Map* map);
  void CreateEnemy(int createCount);  // one in each frame, while there is room
  void DeathAllEnemy();

  std::string TypeStr() const override { return "EnemyManager"; }
  std::string OnlyIDStr() const override { return "EnemyManager"; }
  void onFrame() override;

 protected:
  bool Load(EnemyManagerData& record) override;
  void Store(EnemyManagerData&) override {}  // it is always as the record says
  std::shared_ptr<EnemyManagerData> FirstCreate() override { return std::make_shared<EnemyManagerData>(); }
  bool ApplyOfflineEarnings(double) override { return false; }

 private:
  bool HasRoom() const { return data().enemyList.Count() < enemyMaxCount; }
  Body* LetIn(const Record& record);
  Routine Wave(int count);
  void CountKill(Body* intruder);
};
