/*
 * Runs the trial fight scene and checks its order of enemies, its slow motion at the end, its two
 * buttons, its settings and that it writes nothing to the saves. Each test builds its own Trial,
 * which returns once the fight is on, and reaches the fighters through the manager's map. The
 * enemy list there is live and changes as enemies fall or the fight restarts, so tests that kill
 * while walking through it work on a copy.
 */
#include "devtools/trial_fight.h"

#include <filesystem>

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/fight/battle_ai.h"
#include "battle/fight/battle_map.h"
#include "battle/skill.h"
#include "core/developer.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/character_data.h"
#include "engine/files/files.h"
#include "engine/testing/driver.h"
#include "engine/world/scenes.h"

namespace {

struct Trial : Driver {
  Trial() : Driver({.scene = "BattleTest"}) {
    EXPECT_TRUE(until([] { return Manager().isBattle; }));
  }
  static BattleTestManager& Manager() { return *BattleTestManager::singleton(); }
  static Body& Disciple() { return *Manager().map->playerBody.at(0); }
  static Bodies& Enemies() { return Manager().map->enemyBody; }
  // An enemy whose turn has not come is held back by a long relaxTime; more than 5 counts as
  // waiting.
  static bool Waits(Body& enemy) { return enemy.get<BattleAI>()->relaxTime > 5; }
};

TEST(TrialFight, FiveBoarsComeOneAfterTheOther) {
  Trial game;
  const Bodies boars = game.Enemies();
  ASSERT_EQ(boars.size(), 5u);
  for (size_t i = 0; i < 5; ++i) {
    EXPECT_EQ(boars[i]->bodyName(), "野猪");
    // The list is worked off from its end: index 4 fights first, while the boss at index 0 comes
    // last.
    EXPECT_EQ(game.Waits(*boars[i]), i < 4);
  }
  EXPECT_EQ(game.Manager().boss, boars[0]);
  EXPECT_EQ(game.Disciple().SecondSkill()->SkillName(), "毒击");
  // A death calls up the next one that still waits, counted from the end. Index 4 is already
  // fighting, so the fall of 2 rouses 3 and leaves 1 and 0 waiting.
  Slay(boars[2]);
  EXPECT_FALSE(game.Waits(*boars[3]));
  EXPECT_TRUE(game.until([&] { return !game.Waits(*boars[1]); }));  // the nearest is hit first
  EXPECT_TRUE(game.Waits(*boars[0]));
  Snapshot(game, "fight");
  EXPECT_TRUE(game.until([&] { return !game.Manager().isBattle; }, 180));
  EXPECT_LT(Time::scale(), 1);
  game.run(2.1);
  EXPECT_EQ(Time::scale(), 1);
}

TEST(TrialFight, RestartsAndLeavesAtNormalSpeedOutOfSlowMotion) {
  Trial game;
  game.run(1);
  SlayAll(game.Enemies());
  // Both sides are now empty at once, which counts as a defeat: the scale drops to 0.3, where a
  // victory gives 0.5.
  Slay(&game.Disciple());
  ASSERT_TRUE(game.until([] { return Time::scale() < 1; }));
  EXPECT_EQ(Time::scale(), 0.3f) << "who falls with the last enemy has lost";
  game.tap("再来一场");
  game.run(1);
  EXPECT_EQ(Time::scale(), 1);
  ASSERT_EQ(game.Enemies().size(), 5u);
  EXPECT_FALSE(game.Waits(*game.Enemies()[0]));

  game.Manager().map->DeathAllEnemy();
  ASSERT_TRUE(game.until([] { return Time::scale() == 0.5f; }));
  game.tap("返回宗门");
  EXPECT_EQ(Time::scale(), 1);
  ASSERT_TRUE(game.until([] { return Scenes::active() == "Main"; }));
  // Looked at again a second later, so that no slow motion left over from the fight reaches the
  // sect.
  game.run(1);
  EXPECT_EQ(Time::scale(), 1);
  EXPECT_FALSE(game.find("TeamBattleCanvas"));
}

TEST(TrialFight, BothButtonsBearAPauseAndADoubleTap) {
  Trial game;
  // The order matters: the first button keeps the scene and starts a new fight, the second leaves
  // it.
  for (const char* button : {"再来一场", "返回宗门"}) {
    game.run(1);
    game.tap("TeamBattleCanvas/root/暂停");
    game.run(0.5);
    ASSERT_EQ(Time::scale(), 0);
    // The comparison goes through std::string, since two char pointers would be compared by
    // address. The place is looked up before the taps, so the second one lands there even if the
    // first has taken the button away.
    const Vec2 place = game.place(game.at(button == std::string("再来一场") ? "按钮/再来" : "按钮/回去"));
    game.tap(place), game.tap(place);
    game.run(0.5);
    EXPECT_GT(Time::scale(), 0) << button;  // a cut-in may slow it
  }
  EXPECT_TRUE(game.until([] { return Scenes::active() == "Main"; }));
}

TEST(TrialFight, LeavesTheSavesAlone) {
  Trial game;
  // Waits for pending writes, then maps each file's path to its content, so that a new, missing or
  // altered file makes two snapshots differ.
  const auto saves = [&] {
    game.run(3);
    game.away(0);
    EXPECT_TRUE(Files::settle());  // the background is left with a journal
    std::map<std::string, std::optional<std::string>> files;
    for (const auto& file : std::filesystem::recursive_directory_iterator(game.dataFolder()))
      if (file.is_regular_file()) files[file.path()] = readWhole(file.path());
    return files;
  };
  const auto before = saves();
  // Iterates over a copy, as deaths change the live list. The damage is dealt in the disciple's
  // name, so the fight ends through a real kill.
  for (const Ref<Body>& boar : Bodies(game.Enemies()))
    boar->character()->GetTrueDamage(&game.Disciple(), BuffID::none, 1e12f, 真实伤害类型::特殊);
  ASSERT_TRUE(game.until([&] { return !game.Manager().isBattle; }));
  EXPECT_EQ(saves(), before);
}

// Also a test of the players' build.
TEST(DeveloperTools, ExistOnlyForDevelopers) {
  Trial game;
  game.key("F1");
  game.run(0.1);
  EXPECT_EQ(game.find("DeveloperTools") != nullptr, developerBuild);
  for (const char* name : {"DeveloperToolsRuntime", "DynamicConsole", "Developer"})
    EXPECT_EQ(Class::find(name) != nullptr, developerBuild) << name;
}

TEST(TrialFight, FollowsTheOrder) {
  // Declared before the game, so that it outlives the manager that keeps its address.
  BattleTestSO order;
  order.创建Boss = order.随机角色的资质 = order.随机角色的性格 = order.Boss与玩家血量各加1万 = true;
  order.otherEnemyCount = 6;
  order.冷却 = 0;
  Trial game;
  game.Manager().battleTestSo = &order;
  game.Manager().CreateBossBattleAgain();
  // The boss and 6 others make 7. The others have five places, so the sixth, at index 6, stands
  // where the first, at index 1, does.
  ASSERT_EQ(game.Enemies().size(), 7u);
  EXPECT_EQ(game.Manager().boss->bodyName(), "泰坦石像");
  EXPECT_EQ(game.Enemies()[6]->object().position(), game.Enemies()[1]->object().position());
  game.run(0.1);
  const CharacterData& disciple = *game.Disciple().characterData();
  EXPECT_EQ(disciple.talents.size(), 4u);
  EXPECT_EQ(disciple.personalities.size(), 2u);
  EXPECT_FLOAT_EQ(disciple.Health, disciple.MaxHealth() + 10000);
  // The boss may already have been hit during the 0.1 s, so up to 1000 of the extra 10000 may be
  // gone.
  EXPECT_GT(game.Manager().boss->characterData()->Health, game.Manager().boss->characterData()->MaxHealth() + 9000);
  EXPECT_EQ(game.Disciple().MainSkill()->cd.interval, 0);
  EXPECT_EQ(game.Disciple().SecondSkill()->cd.interval, 0);
  // Seven seconds of fighting must not bring the normal interval back.
  game.run(7);
  EXPECT_EQ(game.Disciple().MainSkill()->cd.interval, 0);
  Snapshot(game, "boss");
}

}  // namespace
