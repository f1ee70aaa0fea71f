/*
 * Plays fights on the training stage and checks how they end, how the fighters' AI behaves and
 * what a fight leaves behind. Most tests open a Bout on a TrainingGround, start fights with Fight,
 * step the game clock and then look at settled, shown or the bodies on the map. Open loads the
 * scene and takes over its map, so the scene and the bout share one stage. Two of the AI tests do
 * without a bout and put fighters on that stage themselves.
 */
#include <set>

#include "battle/battle.h"
#include "battle/character.h"
#include "battle/fight/battle_ai.h"
#include "battle/fight/enemy_manager.h"
#include "battle/fight/fighters.h"
#include "battle/fight/year_beast.h"
#include "battle/skill.h"
#include "battle/skill_release.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/relation_system.h"
#include "engine/physics/collider.h"
#include "engine/ui/image.h"
#include "training_ground.h"
#include "ui/battle/team_battle_canvas.h"

// Any two sides on the stage of the training, for two minutes at most.
class Bout : public Arena {
  CLASS(Bout, Arena)
 public:
  using Arena::rules, Arena::uploading;
  std::optional<End> settled, shown;

  // Enter has to come first, because the manager read as the model belongs to the loaded scene.
  static Bout& Open(TrainingGround& game) {
    game.Enter();
    const Arena& model = game.Manager();
    Bout& bout = *Object::create("bout")->add<Bout>();
    bout.map = model.map;
    bout.leftBodySpawnPoints = model.leftBodySpawnPoints, bout.rightBodySpawnPoints = model.rightBodySpawnPoints;
    bout.cameraStartPoint = model.cameraStartPoint, bout.cameraEndPoint = model.cameraEndPoint;
    bout.map->enemyRelaxTime = bout.map->enemyMass = 0;
    bout.rules = {.intro = 0, .timeLimit = 120};
    return bout;
  }
  // Both ends are emptied first, or a test polling them would take the previous result for the new
  // one. The old battle is cleared before the new sides are added, and Begin comes last, when both
  // are in place.
  void Fight(const Team& team, const CharacterRecords& enemies) {
    settled = shown = std::nullopt;
    ClearBattle();
    AddEnemies(enemies);
    AddTeam(team);
    Begin();
  }

 private:
  void Settle(End end) override { settled = end; }
  void ShowResult(End end) override { shown = end; }
};
REFLECT(Bout) {}

namespace {

// The name must be a key of the enemy table, as its entry is dereferenced at once. The 灵根 comes
// from the kind and is not drawn, which the test of wood and water relies on.
std::shared_ptr<CharacterData> Beast(std::string_view name, int level = 1, 境界 realm = 境界::炼气期) {
  const Animal& kind = *PrefabManager::enemies[name];
  auto record = EnemyManager::CreateRandomCharacterData(kind, realm, level, kind.灵根);
  Fighters::Grow(*record);
  return record;
}

// Reaches the bodies on the map at the time of the call, so it has to follow Fight or AddFighter
// and be repeated for a new fight.
void LockHealth(const BattleMap& map) {
  for (const Bodies& side : {map.playerBody, map.enemyBody})
    for (const auto& body : side) body->character()->lockHealth = true;
}

std::shared_ptr<CharacterData> Stranger(Random& random) {
  auto record = BodyManager::CreateBodyCharacterData(random, random.next(2) ? BodyType::Man : BodyType::Woman);
  for (int slot = 1; slot <= 2; ++slot) {
    const Skill* skill = Fighters::PickSkill(random, [=](const Skill& skill) {
      return skill.能否被抽取 && skill.技能类型 == (slot == 1 ? 技能类型::技能 : 技能类型::被动);
    });
    record->ReplaceSkillData(slot, Book(skill->SkillName()));
    record->skillNames[slot]->AddEnchantEffect(EnchantEffect::RandomGet(random));
  }
  return record;
}

// Flattens the property descriptions of the whole team into one list, so that a single comparison
// notices a changed text, number of lines or order.
std::vector<std::string> Attributes(const Team& team) {
  std::vector<std::string> all;
  for (const auto& member : team.Members())
    for (int i = 0; i < member->propertiesDict.Count(); ++i)
      std::ranges::copy(member->propertiesDict.At(i).GetDescription_2(), std::back_inserter(all));
  return all;
}

void PlaySeededFights(int count) {
  TrainingGround game(5, true);
  Bout& bout = Bout::Open(game);
  std::map<std::string, int> ends;
  std::set<std::string> cast;
  for (int seed = 0; seed < count; ++seed) {
    Random random(static_cast<uint64_t>(seed));
    // The cast is drawn from random, while sharedRandom feeds draws made elsewhere. Restarting
    // both keeps one fight's draws from depending on how many the fight before it used up.
    sharedRandom().reseed(static_cast<uint64_t>(seed));
    const auto& ids = game.team.bodysOnlyID;
    for (int64_t id : ids) {
      const bool special = random.next(5) == 0;
      const auto& name = PrefabManager::specialHumans.NameAt(random.next(PrefabManager::specialHumans.Count()));
      BodyManagerES::singleton()->ChangeCharacterData(
          id, special ? BodyManager::CreateSpecialHumanCharacterData(name, 0) : Stranger(random), false);
    }
    RelationSystem::singleton()->SetRelationType(ids[0], ids[1], 50, static_cast<RelationType>(random.next(5)));
    CharacterRecords enemies;
    for (int i = random.next(1, 6); i > 0; --i) {
      const auto& kind = PrefabManager::enemies.NameAt(random.next(PrefabManager::enemies.Count()));
      // Odd seeds bring strangers alone, even seeds beasts. 年兽 is swapped for a stranger there
      // too, since slaying it does not end the fight, as the YearBeast test shows, and here each
      // fight has to settle.
      enemies.push_back(seed % 2 || kind == "年兽" ? Stranger(random) : Beast(kind, random.next(1, 6)));
    }

    const auto before = Attributes(game.team);
    bout.Fight(game.team, enemies);
    for (const Bodies& side : {bout.map->playerBody, bout.map->enemyBody})
      for (const auto& body : side)
        body->OnSkillRelease.add(body, [&](Body*, Skill* skill, auto&&...) { cast.insert(skill->SkillName()); });
    while (!bout.settled && bout.UsedTime() < 122) game.frame(0.04);
    // The loop above waits until 122 seconds, two more than the time limit. A fight that its own
    // limit fails to end is still unsettled here.
    ASSERT_TRUE(bout.settled) << "seed " << seed;
    ASSERT_EQ(Attributes(game.team), before) << "seed " << seed;
    ++ends[toText(*bout.settled)];
    game.clearLog();
  }
  std::cout << OtherTool::DictToString(ends) << cast.size() << " skills were cast\n";
}

}  // namespace

TEST(Arena, SeededFightsEndAndLeaveTheRosterAsItWas) { PlaySeededFights(6); }
TEST(Arena, DISABLED_AThousandSeededFights) { PlaySeededFights(1000); }

TEST(Arena, VictoryComesFirstTimeEndsInADrawAndAnUploadHoldsTheResult) {
  TrainingGround game(1);
  Bout& bout = Bout::Open(game);
  bout.Fight(game.team, {Beast("野猪")});
  game.run(0.9);
  // Both deaths happen without a frame between them, so neither side has anyone left when the game
  // runs on. That must count as a victory.
  Slay(bout.boss);
  Slay(bout.map->playerBody[0]);
  game.until([&] { return bout.shown.has_value(); });
  EXPECT_EQ(bout.shown, ArenaEnd::Victory);

  // The limit counts from the end of the intro: 2 + 3 = 5 seconds, so the fight is open at 4.8 and
  // must be drawn by 8.8. Locked health keeps a death from deciding it earlier. While uploading is
  // true the end is settled but not shown.
  bout.rules = {.intro = 2, .timeLimit = 3, .resultAwaitsSlowMotion = false};
  bout.uploading = true;
  bout.Fight(game.team, {Beast("野猪")});
  LockHealth(*bout.map);
  game.run(4.8);
  EXPECT_FALSE(bout.settled);
  game.run(4);
  EXPECT_EQ(bout.settled, ArenaEnd::Draw);
  EXPECT_FALSE(bout.shown);
  bout.uploading = false;
  game.run(0.1);
  EXPECT_EQ(bout.shown, ArenaEnd::Draw);
}

TEST(BattleAI, UltimatesOfOneSideTakeTurnsAlsoAfterARest) {
  TrainingGround game(2);
  Bout& bout = Bout::Open(game);
  for (const auto& member : game.team.Members()) member->ReplaceSkillData(1, Book("毒击"));
  bout.Fight(game.team, {Beast("野猪")});
  LockHealth(*bout.map);
  std::vector<double> ultimates;
  for (const auto& body : bout.map->playerBody) {
    // Switching the AI off and on is the rest after which the turns must still be kept.
    body->get<BattleAI>()->setEnabled(false);
    body->get<BattleAI>()->setEnabled(true);
    body->OnSkillRelease.add(body, [&](Body* by, Skill* skill, auto&&...) {
      if (skill == by->SecondSkill()) ultimates.push_back(Time::game());
    });
  }
  ASSERT_TRUE(game.until([&] { return ultimates.size() == 2; }, 20));
  EXPECT_GE(ultimates[1] - ultimates[0], 2.5);

  BattleAI& ai = *bout.map->playerBody[0]->get<BattleAI>();
  // Reach and width are pinned to 1, so that the stopping distance can be held against a fixed
  // number. Without a target it must come out as 0.8.
  ai.UsingSkill()->aiArgs.attackDist = 1;
  bout.boss->get<Capsule>()->size.x = 1;
  EXPECT_NEAR(ai.StopDis(), 1.107, 1e-4);
  ai.currentTarget = nullptr;
  EXPECT_FLOAT_EQ(ai.StopDis(), 0.8f);
}

TEST(BattleAI, WhoeverTouchesHisTargetStrikesIt) {
  TrainingGround game(1);
  game.Enter();
  BattleMap& stage = game.Stage();
  stage.enemyRelaxTime = stage.enemyMass = 0;
  for (Vec3 place : {Vec3{0, -2}, Vec3{2, 0}, Vec3{0, 2}}) {
    SCOPED_TRACE(toText(place));
    Body& boss = *stage.AddFighter(Beast("九尾妖狐"), Side::Enemy, {});
    Body& puppet = *stage.AddFighter(Beast("远古巨偶"), Side::Player, place);  // as tall, and no boss
    for (Body* body : {&boss, &puppet}) body->RemoveSkill(1);
    game.run(5);
    for (Body* body : {&boss, &puppet}) EXPECT_LT(body->CurrentHealth(), body->MaxHealth()) << body->bodyName();
    stage.Clear();
  }
}

TEST(BattleAI, WhoCannotGetPastABroadFriendStrikesOverHisShoulder) {
  TrainingGround game(1);
  game.Enter();
  BattleMap& stage = game.Stage();
  stage.enemyRelaxTime = 0;
  // The three stand in one line, the boar at 0.8, the puppet at 0 and the wolf at -0.8. The wolf
  // is 1.6 from its target with the puppet between them. Locked health keeps a death from opening
  // the way.
  stage.AddFighter(Beast("野猪"), Side::Enemy, {0.8f, 0});
  stage.AddFighter(Beast("远古巨偶"), Side::Player, {});
  Body& wolf = *stage.AddFighter(Beast("灰狼"), Side::Player, {-0.8f, 0});
  LockHealth(stage);
  int casts = 0;
  wolf.OnSkillRelease.add(&wolf, [&](auto&&...) { ++casts; });
  game.run(10);
  EXPECT_GT(casts, 3);
}

TEST(BattleAI, NobodyStrikesTheFallen) {
  TrainingGround game;
  Bout& bout = Bout::Open(game);
  bout.Fight(game.team, {Beast("野猪")});
  int casts = 0;
  for (const auto& body : bout.map->playerBody) body->OnSkillRelease.add(body, [&](auto&&...) { ++casts; });
  // A first strike has to be seen, or the zero at the end would prove nothing. The count restarts
  // after the kill.
  ASSERT_TRUE(game.until([&] { return casts > 0; }));
  Slay(bout.boss);
  casts = 0;
  game.run(3);
  EXPECT_EQ(casts, 0);
}

TEST(BattleAI, NobodyIsShovedOffTheStage) {
  TrainingGround game(1);
  Bout& bout = Bout::Open(game);
  bout.Fight(game.team, {Beast("野猪")});
  Body& disciple = *bout.map->playerBody[0];
  disciple.get<BattleAI>()->relaxTime = bout.boss->get<BattleAI>()->relaxTime = 100;
  const Vec3 start = disciple.footPosition();
  // 300 steps of 0.05 ask for 15 units downwards. Moving more than 0.3 shows that the push works;
  // the ground tile shows that it was stopped in time.
  for (int step = 0; step < 300; ++step) disciple.AddPosition({0, -0.05f}), game.frame(0.02);
  game.run(0.5);
  EXPECT_LT(disciple.footPosition().y, start.y - 0.3f);
  EXPECT_TRUE(bout.map->GetTileFromWorldPosition(TilemapLayer::GroundBase, disciple.footPosition()));
}

TEST(Arena, TheSwallowedComeBackWholeToWhereTheyStood) {
  TrainingGround game(3);
  Bout& bout = Bout::Open(game);
  bout.Fight(game.team, {Beast("饕餮")});
  LockHealth(*bout.map);
  const Bodies team = bout.map->playerBody;
  // The boss leaving its rigid mode marks the start of the swallowing, and the places noted then
  // are those the team must come back to.
  ASSERT_TRUE(game.until([&] { return !bout.boss->IsRigidMode(); }, 40));
  std::vector<Vec3> places;
  for (const auto& body : team) places.push_back(body->footPosition());
  game.run(3);
  for (const auto& body : team) {
    EXPECT_LT(body->GetBodyScale().x, 0.1f);
    EXPECT_LT((body->footPosition() - bout.boss->gravityCenterPosition()).length(), 0.5f);
  }
  // This outlasts the six seconds that follow; otherwise those set free could walk off to fight
  // before their places and their idle state are checked.
  for (const auto& body : team) body->get<BattleAI>()->relaxTime = 100;
  bout.boss->get<BattleAI>()->relaxTime = 100;
  game.run(6);
  for (size_t i = 0; i < team.size(); ++i) {
    EXPECT_NEAR(team[i]->GetBodyScale().x, 1, 0.01);
    EXPECT_LT((team[i]->footPosition() - places[i]).length(), 0.6f);
    EXPECT_EQ(team[i]->battle()->currentState(), HeroState::Idle);
  }
}

TEST(Arena, WhatWasInTheAirEndsWithItsFight) {
  TrainingGround game(1);
  game.team.Members()[0]->ReplaceSkillData(1, Book("黑洞引力"));
  Bout& bout = Bout::Open(game);
  bout.Fight(game.team, {Beast("黑熊王")});
  // Cast by hand instead of waiting for the AI. The release and its effect must both exist before
  // the second Fight and be gone right after it, without a frame between.
  bout.map->playerBody[0]->SkillHold(1, bout.map->enemyBody);
  ASSERT_TRUE(game.until([&] { return game.find<SkillRelease>() && game.find("黑洞引力特效"); }));
  bout.Fight(game.team, {Beast("黑熊王")});
  EXPECT_FALSE(game.find<SkillRelease>());
  EXPECT_FALSE(game.find("黑洞引力特效"));
}

TEST(Arena, WoodHitsABoarDoubleAndWaterHalf) {
  TrainingGround game(1);
  Bout& bout = Bout::Open(game);
  CharacterData& member = *game.team.Members()[0];
  member.ReplaceSkillData(0, Book("基础拳法"));
  member.SetPropertyBaseValue(PropertyType::会心, 0);
  for (auto [root, factor] : {std::pair{灵根Type::木, 2.0f}, {灵根Type::水, 0.5f}}) {
    member.灵根 = root;
    bout.Fight(game.team, {Beast("野猪")});
    float swung = 0, dealt = 0;
    bout.boss->character()->mOnGetDamage.add(
        bout.boss, [&](AttackDamageMessage& hit, Body*) { swung = hit.damage, dealt = hit.finalDamage; });
    ASSERT_TRUE(game.until([&] { return swung > 0; }));
    // The margin leaves room for rounding to a whole number, which is off by at most 0.5. A swing
    // of 10 with 拳类功法 at 1 would have to deal 20 with 木 and 5 with 水.
    EXPECT_NEAR(dealt, swung * member.GetPropertyValue(PropertyType::拳类功法) * factor, 0.51);
  }
}

TEST(BattleAI, StrikesWithEveryGradeOfThePlainAttacksAlsoBesideAPassiveBook) {
  TrainingGround game(1);
  Bout& bout = Bout::Open(game);
  game.team.Members()[0]->ReplaceSkillData(1, Book("铁骨"));
  for (const char* grade : {"基础", "进阶", "高阶", "天阶"}) {
    for (const char* art : {"剑法", "枪法", "弓法", "拳法", "术式", "飞剑"}) {
      game.team.Members()[0]->ReplaceSkillData(0, Book(format("{0}{1}", grade, art)));
      bout.Fight(game.team, {Beast("野猪")});
      EXPECT_TRUE(game.until([&] { return bout.boss->CurrentHealth() < bout.boss->MaxHealth(); })) << grade << art;
    }
  }
}

TEST(Fighters, ACopyKeepsItsEnchantmentsInABookOfItsOwn) {
  TrainingGround game(1);
  Random random(1);
  const auto record = Stranger(random), copy = Fighters::Copy(*record);
  EXPECT_NE(copy->skillNames[1], record->skillNames[1]);
  EXPECT_EQ(copy->skillNames[1]->enchantEffectList.at(0).value, record->skillNames[1]->enchantEffectList[0].value);
}

TEST(YearBeast, ComesBackOneRankHigherUntilTheTop) {
  TrainingGround game(1);
  Bout& bout = Bout::Open(game);
  bout.rules.bossBar = true;
  // AllLevel counts on through the realms, so leaving 炼气期 at its last level is a gain of one as
  // well. At the top of 大罗金仙 there is nothing higher, and the health must not grow either.
  const int last = Stage::GetMaxLevel(境界::炼气期), top = Stage::GetMaxLevel(境界::大罗金仙);
  const struct {
    境界 realm;
    int level, ranksGained;
  } cases[] = {{境界::炼气期, 1, 1}, {境界::炼气期, last, 1}, {境界::大罗金仙, top, 0}};
  for (const auto& [realm, level, ranksGained] : cases) {
    bout.Fight(game.team, {Beast("年兽", level, realm)});
    bout.map->playerBody[0]->character()->lockHealth = true;
    game.run(0.3);
    const float before = bout.boss->MaxHealth();
    Slay(bout.boss);
    // Read right after Slay, without a frame, so the return has to happen within the kill itself.
    EXPECT_EQ(bout.boss->characterData()->stage.AllLevel(), Stage::AllLevel(level, realm) + ranksGained);
    EXPECT_EQ(bout.boss->MaxHealth() > before, ranksGained > 0);
    EXPECT_EQ(TeamBattleCanvas::singleton()->bossHealthAmount->amount, 1);
    game.run(3);
    EXPECT_TRUE(bout.isBattle);
  }
}
