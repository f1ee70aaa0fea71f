/*
 * Sends beasts against a grown sect and checks how many stand on the map, what the saved list
 * keeps and what a kill reports. The tests reach the manager through Beasts(), bring beasts in by
 * the timer or by CreateEnemy, and fell them by forcing the Death state. The bodies on the map and
 * the entries in enemyList have to stay in step, also over a restart.
 */
#include "battle/battle.h"
#include "battle/character.h"
#include "battle/fight/enemy_manager.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/grown_sect.h"
#include "disciples/character_data.h"
#include "notices/action_handler.h"
#include "notices/pass_tasks.h"
#include "sect/kingdom_manager.h"
#include "world/map/map.h"
#include "world/units/body_kinds.h"

static EnemyManager& Beasts() { return *EnemyManager::singleton(); }

TEST(Intruders, ComeByTheTimerAndAreStillThereAfterARestart) {
  GrownSect game;
  // The first beast comes at once, the second when the 20 have run out: one after 19, two after 19
  // + 2 = 21.
  Beasts().data().timer = 20;
  Beasts().createEnemy = true;
  game.run(19, 0.1);
  EXPECT_EQ(Beasts().map->enemyBody.size(), 1u);
  game.run(2, 0.1);
  const auto ids = Beasts().data().enemyList.Keys();
  ASSERT_EQ(ids.size(), 2u);
  const float health = Beasts().map->enemyBody[0]->MaxHealth();

  game.Restart();
  ASSERT_EQ(Beasts().map->enemyBody.size(), 2u);
  EXPECT_EQ(Beasts().map->enemyBody[0]->OnlyID(), ids[0]);
  EXPECT_EQ(Beasts().map->enemyBody[0]->CurrentHealth(), health);
}

TEST(Intruders, TheLastOneToFallCallsAWaveThatStopsAtTheMaximum) {
  GrownSect game;
  int counted = 0;
  // The comparison is worth 0 or 1, so tasks of another type add nothing to the sum.
  PassTasks::mOnTask.add(&Beasts(),
                         [&](TXZTaskType type, auto, int n) { counted += n * (type == TXZTaskType::击败野外妖兽); });
  Beasts().data().timer = 20;
  Beasts().createEnemy = true;
  game.run(0.1);
  const int64_t first = Beasts().map->enemyBody.at(0)->OnlyID();
  Beasts().map->enemyBody[0]->battle()->TrySwitchState(HeroState::Death);
  game.run(45, 0.1);

  EXPECT_EQ(counted, 1);
  EXPECT_FALSE(Beasts().data().enemyList.ContainsKey(first));
  EXPECT_EQ(Beasts().map->enemyBody.size(), 10u);
  EXPECT_GT(Beasts().data().timer, 40);
  for (const auto& beast : Beasts().map->enemyBody)
    EXPECT_LE(PrefabManager::enemies[beast->bodyName()]->character()->intrudeData.playerkingdomLevel,
              static_cast<int>(KingdomManager::singleton()->王国限制等级()));
}

TEST(Intruders, OneThatFallsAsThePlayerLeavesCountsOnceAndIsGone) {
  GrownSect game;
  int missions = 0, tasks = 0;
  // A kill is reported along two separate ways; comparing them as a pair shows that each went off
  // exactly once.
  ActionHandler::RegisterAction(ActionEnum::击败妖兽, &Beasts(), [&](const ActionArgs&) { ++missions; });
  PassTasks::mOnTask.add(&Beasts(), [&](TXZTaskType type, auto, auto) { tasks += type == TXZTaskType::击败野外妖兽; });
  Beasts().CreateEnemy(1);
  game.run(0.1);
  Beasts().map->enemyBody.at(0)->battle()->TrySwitchState(HeroState::Death);
  game.run(0.2);
  EXPECT_EQ(std::pair(missions, tasks), std::pair(1, 1));
  game.Restart();
  EXPECT_TRUE(Beasts().map->enemyBody.empty());
}
