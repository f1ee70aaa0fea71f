// No fight is a wall, and none is a gift. The disabled tests print how often each build wins (docs/autoplay.md).
#include "../campaign/journey.h"
#include "../realm/realm_run.h"
#include "../training/training_ground.h"
#include "builds.h"
#include "modes/tower/stupas_tower_map_manager.h"
#include "modes/tower/tower_floor.h"
#include "sect/kingdom_manager.h"

namespace {

// Picked by seed: training takes seed % 6 and a tower floor seed % 5, so 饕餮 is met in training
// alone, and seed 5 brings 虎力大仙 back on a floor.
constexpr const char* masters[] = {"虎力大仙", "万年树妖", "黑熊王", "九尾妖狐", "泰坦石像", "饕餮"};

// A team at the top of its realm.
void Raise(const Team& team, Build build, int realm, int seed) {
  // Fit draws for each member in turn from this same generator, so the seed and the order of the
  // members settle the whole team, whatever was drawn before.
  sharedRandom().reseed(static_cast<uint64_t>(seed));
  for (const auto& member : team.Members())
    Fit(*member, build, realm, Stage::GetMaxLevel(static_cast<境界>(realm)), sharedRandom());
}

// Waits one second at a time, at most 900 times, and stops as soon as either result window is
// open. A fight without an end fails the expectation and counts as lost.
bool Victorious(PlayedSect& game) {
  const auto decided = [] { return IsOpen<SkillTrainingVictoryCanvas>() || IsOpen<SkillTrainingDefeatCanvas>(); };
  for (int seconds = 0; seconds < 900 && !decided(); ++seconds) game.Wait(1);
  EXPECT_TRUE(decided());
  return IsOpen<SkillTrainingVictoryCanvas>();
}

// In each of these the team is of the enemies' realm; the seed chooses it, and the master or tower.

bool WinsLevel(Journey& game, int id, Build build, int seed) {
  const WorldLevelConfig& row = WorldSystem::WorldLevelConfigs[toText(id)];
  Raise(game.team(), build, row.rolejingjie, seed);
  Campaign().SetNowDifficulty(static_cast<难度>(row.difficulty));
  game.StartFight({row.worldId, row.level});
  // The step of 0.05 s is coarser than Play's default of 1/30, so 900 s take about 18000 frames
  // rather than 27000. Wins then waits for the result window itself.
  EXPECT_TRUE(game.Play([] { return Fight().isOpen; }, 900, 0.05));
  return game.Wins();
}

bool WinsTraining(TrainingGround& game, int level, Build build, int seed) {
  Raise(game.team, build, level, seed);
  // Victorious asks only whether a result window is open, so one left from the fight before would
  // be taken for this one's.
  CanvasManager::singleton()->ClearAllUI();
  game.Enter(masters[seed % 6], level);
  return Victorious(game);
}

// The team as it is.
bool BeatsGuards(TrainingGround& game, const StupasConfigData& floor, int seed) {
  constexpr 灵根Type elements[] = {灵根Type::金, 灵根Type::木, 灵根Type::水, 灵根Type::火, 灵根Type::土};
  // One seed chooses both master and element: seed 2 gives 黑熊王 and 水. A master is named only where
  // the floor has a single enemy.
  StupasTowerMapManager::SetTowerBattleData({.towerName = floor.towerName,
                                             .team = game.team,
                                             .bossName = floor.enemyCount == 1 ? masters[seed % 5] : "",
                                             .towerLevel = floor.level,
                                             .境界 = floor.敌人境界,
                                             .enemylevel = floor.敌人小阶,
                                             .灵根 = elements[seed % 5]});
  CanvasManager::singleton()->ClearAllUI();
  Scenes::load("StupasTower");
  game.run(0.6);
  return Victorious(game);
}

bool WinsFloor(TrainingGround& game, int level, Build build, int seed) {
  const auto floor = StupasConfigData::GetConfig("辉煌之塔", level);
  Raise(game.team, build, static_cast<int>(floor.敌人境界), seed);
  return BeatsGuards(game, floor, seed);
}

// The small realm, by any way and with any relic.
bool WinsRun(RealmRun& game, int difficulty, Build build, int seed) {
  Raise(game.team, build, static_cast<int>(StageOf(static_cast<秘境难度>(difficulty))), seed);
  game.Enter(MiJinProcessData(seed, static_cast<秘境难度>(difficulty), 0, false, 21));
  EXPECT_TRUE(game.PlayOut());
  logDebug("run {0} {1} {2} ended on layer {3}", difficulty, build, seed, game.Process().currentRoomIndex() + 1);
  return game.Process().Is(MijinProcessState::Victory);
}

// Plays each step with three builds and six teams, 18 fights on one and the same game. The wins
// are counted under the numeric value of Build, so its order of Bare, Usual, Best must match the
// printed line.
template <class Game>
void Survey(const char* mode, Game& game, bool (*wins)(Game&, int, Build, int), std::vector<int> steps) {
  constexpr int teams = 6;
  for (int step : steps) {
    int won[3] = {};
    for (Build build : {Build::Bare, Build::Usual, Build::Best})
      for (int seed = 0; seed < teams; ++seed) won[static_cast<size_t>(build)] += wins(game, step, build, seed);
    std::printf("survey %s %d: of %d teams bare %d, usual %d, best %d\n", mode, step, teams, won[0], won[1], won[2]);
    std::fflush(stdout);
    // Only the best build is held to a result: it needs more than 3 of 6, so 4 wins pass and 3
    // fail.
    EXPECT_GT(won[2], teams / 2) << mode << " " << step << " is a wall";
  }
}

// The comparison cuts both ways: Best has to win and Bare has to lose, so a fight that became too
// easy fails here as well as one that became too hard.
TEST(Walls, TheLastFightsAskForMoreThanPills) {
  for (Build build : {Build::Bare, Build::Best}) {
    Journey game;
    for (int id : {331, 1331}) EXPECT_EQ(WinsLevel(game, id, build, 0), build == Build::Best) << id;
  }
  for (Build build : {Build::Bare, Build::Best}) {
    TrainingGround game;
    EXPECT_EQ(WinsTraining(game, 10, build, 0), build == Build::Best);
    EXPECT_EQ(WinsFloor(game, 100, build, 0), build == Build::Best);
  }
}

// Its first floor in all five towers, with the realm that the sect had until that day.
TEST(Walls, WhoSeesTheTowerOpenWinsItsFirstFloor) {
  TrainingGround game;
  KingdomManager& sect = *KingdomManager::singleton();
  sect.kingdomMgrData.kingdomLevel = KingdomManager::修行之塔解锁等级 - 1;
  for (int tower = 0; tower < 5; ++tower) {
    // The tower's number is also the seed, and BeatsGuards takes elements[seed % 5], so 0 to 4
    // meet each of the five elements once.
    Raise(game.team, Build::Bare, sect.王国限制等级(), tower);
    EXPECT_TRUE(BeatsGuards(game, StupasConfigData::GetConfig("辉煌之塔", 1), tower)) << tower;
  }
}

TEST(Walls, DISABLED_Campaign) {
  Journey game;
  Survey("level", game, WinsLevel, {231, 310, 320, 330, 331, 1131, 1211, 1220, 1230, 1231, 1310, 1320, 1330, 1331});
}

TEST(Walls, DISABLED_TrainingAndTower) {
  TrainingGround game;
  Survey("training", game, WinsTraining, {3, 5, 7, 9, 10});
  Survey("floor", game, WinsFloor, {29, 30, 49, 50, 69, 70, 89, 90, 99, 100});
}

TEST(Walls, DISABLED_Realm) {
  RealmRun game({.disciples = 5, .traits = false});
  Survey("realm", game, WinsRun, {0, 1, 3, 5, 7});
}

}  // namespace
