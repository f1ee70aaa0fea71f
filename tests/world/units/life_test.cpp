/*
 * Lets units live on the map of a small sect and checks how they walk, fight, fall, heal and are
 * saved. Walker places a plain beast, Intruder makes it an enemy with a mind of its own, and
 * Sentry recruits a disciple and waits until he stands at the tower. Tests then run game time
 * until a state is reached or a limit passes. Units may be destroyed on the way, so those that can
 * vanish are held in a Ref, which turns false when they are gone.
 */
#include "battle/buff.h"
#include "battle/character.h"
#include "battle/skill.h"
#include "buildings/building.h"
#include "buildings/land/enemy_stroll_node.h"
#include "core/gizmos_tools.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/grown_sect.h"
#include "engine/physics/collider.h"
#include "units.h"
#include "world/map/main_map.h"
#include "world/player.h"
#include "world/units/dressing_steps.h"
#include "world/units/move_agent.h"
#include "world/units/staircase.h"
#include "world/work/daily_nodes.h"
#include "world/work/guard_nodes.h"
#include "world/work/slot_kinds.h"
#include "world/work/worker.h"

namespace {

// game_ comes before map_ because the map's singleton is looked up while the members are built.
// Tower and post stay empty until the first Sentry.
class UnitsOnTheMap : public testing::Test {
 protected:
  Vec3 Cell(int x, int y) const { return map_->GetWorldPositionFromPathMap({x, y}); }
  // The default record is made anew at each call, so two walkers do not share their health. The
  // agent gets its map by hand, as Beast leaves it alone.
  Body* Walker(Vec3 at, std::shared_ptr<CharacterData> record = PlainRecord(), const std::string& kind = "野猪") {
    Body* body = Beast(record, kind);
    body->object().setPosition(at);
    body->moveAgent()->map = map_;
    return body;
  }
  // Ask after MoveTo has set off; a state left from an earlier finished walk would count at once.
  bool Arrives(Body& body) {
    return game_.until([&] { return body.moveAgent()->movingState == MovingState::移动完成; }, 15);
  }
  // Health and attack decide the part it plays: 1e6 health outlasts a whole test, and an attack of
  // 1e4 fells a sentry. AddEnemyBody enters it in the list that AllEnemies and DeathAllEnemy work
  // on.
  Body* Intruder(Vec3 at, float health, float attack, const std::string& kind = "野猪") {
    const auto record = PlainRecord(health);
    record->SetPropertyBaseValue(PropertyType::攻击, attack);
    record->skillNames.Set(0, Book("默认攻击"));
    Body* body = Walker(at, record, kind);
    map_->AddEnemyBody(body);
    Worker* worker = body->object().add<Worker>()->Init(body, true);
    worker->AddNode<EnemyDefenseAINode>(10, map_);
    worker->AddNode<EnemyStrollAINode>(0, map_, true, 0.03f);
    return body;
  }
  Body* Gifted(const std::string& trait) {
    Body* body = game_.Recruit();
    CharacterData& record = *body->characterData();
    // A name that the talents table does not know is taken for a personality. The one trait
    // replaces the whole list it goes into.
    if (!trait.empty()) (PrefabManager::talents.ContainsKey(trait) ? record.talents : record.personalities) = {trait};
    // The same record is set again, so that the unit is built with its new trait.
    body->SetData(body->characterData());
    return body;
  }
  // The tower is built once and slot 0 is used each time, so release the last sentry before you
  // ask for another. Returns when he has reached his post, which may take up to 60 seconds.
  Body* Sentry(const std::string& trait = "") {
    if (!tower_) tower_ = game_.Build("哨阁");
    post_ = dynamic_cast<WatchtowerWorkingSpace*>(tower_->workingSpaces[0].get());
    Body* body = Gifted(trait);
    EXPECT_TRUE(tower_->Assign(0, *body->get<Worker>()));
    EXPECT_TRUE(game_.until([&] { return bool(post_->watchtowerWorker); }, 60));
    return body;
  }
  // A body counts as casting as long as it is in the Special state.
  bool Casts(const Body& body) { return StateOf(body) == HeroState::Special; }

  GrownSect game_{{.traits = false, .halls = false}};
  Ref<MainMap> map_ = MainMap::singleton();
  Ref<Building> tower_;
  WatchtowerWorkingSpace* post_ = nullptr;
};

TEST_F(UnitsOnTheMap, WalksOrFliesToWhereItIsSent) {
  Body* body = Walker(Cell(90, 70));
  MoveAgent& agent = *body->moveAgent();
  // A walk to the cell it already stands on is refused.
  EXPECT_EQ(agent.MoveTo(Cell(90, 70), {}, 0, MoveType::走动), MovingState::无法抵达);

  // The last number is the distance to keep, in cells: sent to 96 with 2, it stops in 94.
  ASSERT_EQ(agent.MoveTo(Cell(96, 70), {}, 2), MovingState::移动中);
  EXPECT_EQ(Playing(*body), "run");
  ASSERT_TRUE(Arrives(*body));
  EXPECT_TRUE(agent.IsInTile(Cell(94, 70)));
  EXPECT_EQ(Playing(*body), "idle");

  body->characterData()->SetPropertyBaseValue(PropertyType::移动速度, 13);  // steps longer than a cell
  // 60 cells are far enough to fly when no move type is given. With such long steps it must still
  // notice that it has arrived.
  agent.MoveTo(Cell(94, 130), {}, 0);
  EXPECT_TRUE(body->IsFlyMoving.value());
  EXPECT_TRUE(Arrives(*body));

  agent.MoveTo(Cell(90, 70), {}, 0);
  // Entering another state drops the walk instead of pausing it.
  body->battle()->TrySwitchState(HeroState::Special);
  EXPECT_EQ(agent.movingState, MovingState::无移动任务);
}

// To the side and straight up the grid has only stairs.
TEST_F(UnitsOnTheMap, TurnsWhereItsWayTurnsAndNotAtEachStep) {
  for (const Vec3 goal : {Cell(98, 62), Cell(98, 78)}) {
    Body* body = Walker(Cell(90, 70));
    int turns = 0;
    // Both axes count into one number, so a turn that flips both flags counts twice.
    body->MOnSetFaceDown.add(body, [&](bool) { ++turns; });
    body->MOnSetFaceRight.add(body, [&](bool) { ++turns; });
    body->moveAgent()->MoveTo(goal, {}, 0);
    ASSERT_TRUE(Arrives(*body));
    EXPECT_LE(turns, 4);  // one by one it would be eight
    body->object().destroy();
  }
}

TEST_F(UnitsOnTheMap, LooksWhereItFlies) {
  Body* body = Walker(Cell(90, 70));
  // Starts facing up and to the right, so that the flight down to the left has to change both
  // flags.
  body->SetFaceDir({1, 1});
  body->moveAgent()->MoveTo(body->footPosition() + Vec3{-3, -4}, {}, 0, MoveType::飞行);
  game_.run(0.5);
  EXPECT_FALSE(body->isFaceRight());
  EXPECT_TRUE(body->isFaceDown());
}

TEST_F(UnitsOnTheMap, ABeastThatHasFallenFadesAway) {
  const Ref<Body> body = Walker(Cell(90, 70));
  Slay(body);
  float alpha = 1;
  EXPECT_TRUE(game_.until([&] {
    // Read only while the body exists; after that alpha keeps the last value seen.
    if (body) alpha = body->animator()->GetCurrentSkeletonAnimation()->color.a;
    return !body;
  }));
  EXPECT_LT(alpha, 0.2f);
}

TEST_F(UnitsOnTheMap, FollowsACurve) {
  Body* body = Walker(Cell(90, 70));
  EXPECT_EQ(body->moveAgent()->GenerateSmoothPath({{0, 0}, {1, 0}, {2, 0}, {2, 1}}, 5).size(), 12u);
  body->moveAgent()->SmoothMoveTo(Cell(96, 74));
  game_.run(4);
  EXPECT_EQ(body->moveAgent()->movingState, MovingState::移动完成);
  EXPECT_LT((body->footPosition() - Cell(96, 74)).length(), 0.35f);
}

TEST_F(UnitsOnTheMap, ACurveShowsToDevelopersForFiveSeconds) {
  Body* body = Walker(Cell(90, 70));
  int lines = 0;
  GizmosTools::OnLine.add(body, [&](Vec3, Vec3, Color) { ++lines; });
  body->moveAgent()->GenerateSmoothPath({{0, 0}, {1, 0}, {2, 0}, {2, 1}}, 5);
  // Looks from 4.0 to 4.1 seconds and from 5.3 to 5.4, on either side of the five.
  for (const auto& [wait, shows] : {std::pair{4.0, true}, {1.2, false}}) {
    game_.run(wait);
    // Lines drawn during the wait do not count, only those of the next tenth of a second.
    lines = 0;
    game_.run(0.1);
    EXPECT_EQ(lines > 0, shows);
  }
}

TEST_F(UnitsOnTheMap, CrossesStairsInOneLine) {
  Object* stairs = Object::create("stairs");
  stairs->setPosition(Cell(90, 70));
  Polygon* area = stairs->add<Polygon>();
  area->points = {{-0.5f, -1}, {0.7f, -1}, {0.7f, 1}, {-0.5f, 1}};
  area->trigger = true;
  stairs->add<Staircase>();
  Body* body = Walker(Cell(90, 70));
  // Gives the trigger a moment to find the body on the stairs before a path is asked for.
  game_.run(0.1);
  body->moveAgent()->MoveTo(Cell(96, 70), {}, 0);
  // Cells 91 to 93 are missing because the first leg leads straight across the stairs.
  EXPECT_EQ(body->moveAgent()->movingPath, (std::vector{Cell(94, 70), Cell(95, 70), Cell(96, 70)}));
}

TEST_F(UnitsOnTheMap, WhoWasSavedOffTheMapStandsAtTheGate) {
  Body* body = game_.Recruit();
  body->object().setPosition({500, 500});
  body->Save();
  game_.Restart();
  EXPECT_LT((game_.Disciple(0)->footPosition() - Player::singleton()->GatePosition()).length(), 2);
}

TEST_F(UnitsOnTheMap, WhatSomebodyHasLearntOutlivesAKill) {
  game_.Recruit()->character()->StageAddExp(1000);
  const int level = game_.Disciple(0)->characterData()->stage.level;
  // Without a level gained, the last check would also hold for progress that was lost.
  ASSERT_GT(level, 1);
  // Nothing here calls Save, so the new level has to reach the save by itself.
  game_.KillOnceSaved();
  EXPECT_EQ(game_.Disciple(0)->characterData()->stage.level, level);
}

TEST_F(UnitsOnTheMap, TheMapKnowsItsEnemiesUntilTheyAreDead) {
  Body* self = Walker(Cell(90, 70));
  // The far one enters first, so its later place in the list cannot come from the order of entry.
  const Ref<Body> far = Intruder(Cell(99, 70), 10, 0), near = Intruder(Cell(92, 70), 10, 0);
  const Bodies enemies = map_->AllEnemies(self);
  ASSERT_EQ(enemies.size(), 10u);
  EXPECT_EQ(enemies[4], near);
  EXPECT_EQ(enemies[5], far);

  far->playDeathAnimWhenDeath = false;  // leaves the list in the middle of the walk
  // This answer keeps a body in the combat tests, but it must not keep an enemy that the map
  // clears away.
  near->OnDeathAnimPlayComponent.add(near, [] { return false; });
  map_->DeathAllEnemy();
  game_.run(4);
  EXPECT_FALSE(far || near);
  EXPECT_TRUE(map_->enemyWorkSpace.empty());
}

TEST_F(UnitsOnTheMap, TenStrollAtMost) {
  for (int i = 0; i < 24; ++i) game_.Recruit();
  int most = 0;
  // Samples every half second for 30 seconds.
  for (int tick = 0; tick < 60; ++tick) {
    game_.run(0.5);
    int strolling = 0;
    for (const WorkerAI* ai : allInScene<WorkerAI>()) strolling += bool(dynamic_cast<StrollAINode*>(ai->current.get()));
    most = std::max(most, strolling);
  }
  // Equal, not just at most: the limit has to be reached too, or the test would pass with nobody
  // strolling.
  EXPECT_EQ(most, StrollAINode::maxMovingCount);
}

TEST_F(UnitsOnTheMap, NobodyWaitsOnThePondForHisTurnToStroll) {
  const IntVec2 pond = map_->GetCellIndex(Cell(90, 70), TilemapLayer::Ground2X2);
  Player::singleton()->SetTile(map_, TilemapLayer::Ground2X2, "水面地块", pond);
  const OverlayTilePtr water = map_->GetPathOverlayTile(Map::Ground2X2ToGroundBaseCellIndex(pond)[0]);
  Bodies bodies;
  // More than may stroll at once, so some have to wait for their turn.
  for (int i = 0; i < 24; ++i) bodies.push_back(game_.Recruit());
  game_.frame();
  for (const Ref<Body>& body : bodies) body->object().setPosition(water->worldPosition);
  game_.run(10);
  // Those still waiting must have left the water as well.
  for (const Ref<Body>& body : bodies) EXPECT_NE(body->footPosition(), water->worldPosition);
}

TEST_F(UnitsOnTheMap, ASentryDrivesTheBoarOut) {
  Body* sentry = Sentry();
  int boasts = 0;
  DefaultAttackEnemyWorkAINode::mOnRemark.add(sentry, [&](Body*, auto) { ++boasts; });
  const Ref<Body> boar = Intruder(sentry->footPosition() + Vec3(2, 1), 100, 2);
  ASSERT_TRUE(game_.until([&] { return !boar; }, 90));
  EXPECT_LT(sentry->CurrentHealth(), sentry->MaxHealth()) << "it fought back";
  // One remark for the whole fight, not one per blow.
  EXPECT_EQ(boasts, 1);
  EXPECT_TRUE(map_->enemyWorkSpace.empty());
  EXPECT_TRUE(map_->HasHumanBody(sentry)) << "he is still one of the sect";
}

TEST_F(UnitsOnTheMap, ASentryMeetsEachIntruderWithAWholeWaterShield) {
  Body* sentry = Sentry();
  sentry->AddSkill(Book("水之护盾"), 2);
  for (int raid = 0; raid < 2; ++raid) {
    const Ref<Body> boar = Intruder(sentry->footPosition() + Vec3(2, 1), 100, 0);
    EXPECT_TRUE(game_.until([&] { return sentry->CurrentShield() > 0; }, 30)) << raid;
    // Breaks the shield directly, without touching his health, so that the next raid has to bring
    // a new one.
    sentry->character()->Shield.GetDamage(sentry->CurrentShield());
    ASSERT_TRUE(game_.until([&] { return !boar; }, 90));
  }
}

TEST_F(UnitsOnTheMap, AHealedSentryHasHisWaterShieldAgainAlsoBeforeWhoFelledHim) {
  Body* sentry = Sentry();
  sentry->AddSkill(Book("水之护盾"), 2);
  // Too strong to be beaten, so the same boar is still there for the second fight.
  const Ref<Body> boar = Intruder(sentry->footPosition() + Vec3(2, 1), 1e6f, 0);
  for (int fight = 0; fight < 2; ++fight) {
    EXPECT_TRUE(game_.until([&] { return sentry->CurrentShield() > 0; }, 30)) << fight;
    sentry->character()->Shield.GetDamage(sentry->CurrentShield());
    Slay(sentry);
    ASSERT_TRUE(game_.until([&] { return !sentry->IsVisual(); }, 30));
    // Completes the healing at once, so that he goes back to meet the boar.
    post_->watchtowerWorker->workerAI->FindNode<DeathSelfHealingAINode>()->RecoverSpeedUp(60);
  }
}

TEST_F(UnitsOnTheMap, AFallenSentryIsCarriedInAndStandsGuardAgain) {
  const Ref<Body> sentry = Sentry("背水一战");
  auto* recovery = post_->watchtowerWorker->workerAI->FindNode<DeathSelfHealingAINode>();
  for (int fall = 0; fall < 2; ++fall) {
    Intruder(sentry->footPosition() + Vec3(2, 1), 1e6f, 1e4f, fall ? "黑熊王" : "野猪");
    ASSERT_TRUE(game_.until([&] { return StateOf(*sentry) == HeroState::Death; }, 60));
    // With the enemies gone, nothing disturbs his way in and his healing.
    map_->DeathAllEnemy();
    game_.run(0.1);
    // A tenth of a second after death the head is still well above the ground, so the fall is
    // played and not skipped.
    EXPECT_GT(sentry->animator()->GetCurrentSkeletonAnimation()->bone("head")->origin.y, 0.3f) << "he falls first";
    ASSERT_TRUE(game_.until([&] { return !sentry->IsVisual(); }, 30));
    EXPECT_LT((sentry->footPosition() - post_->fromBuild->WorkWayEndWorldPos(nullptr)).length(), 0.3f);
    game_.away(5);
    ASSERT_FALSE(sentry->IsVisual()) << "a glance at another app does not raise him";
    // A full recovery takes 60 seconds: 57 / 60 = 0.95. The remaining 3 fit into the 4 allowed
    // below.
    recovery->RecoverSpeedUp(57);
    EXPECT_NEAR(sentry->character()->HealthRatio(), 0.95f, 0.01f);
    ASSERT_TRUE(game_.until([&] { return sentry->IsVisual(); }, 4));
    EXPECT_TRUE(sentry->isFullHealth());
    // The trait's attack bonus has to go when he is whole again, or it would pile up with each
    // fall.
    EXPECT_FALSE(sentry->character()->HasPropertyTempOffset(PropertyType::攻击, "背水一战"));
    EXPECT_EQ(Playing(*sentry), "daiji");
  }
  EXPECT_EQ(sentry->object().allBelow<Worker>().size(), 2u);
}

TEST_F(UnitsOnTheMap, NoSongRaisesAFallenSentry) {
  Body* sentry = Sentry();
  // The song is still running when he falls, and its healing must not count as getting up.
  sentry->AddBuff(nullptr, BuffID::琴瑟和鸣, 1, 5)->get<琴瑟和鸣Buff>()->Init(100);
  Slay(sentry);
  EXPECT_TRUE(game_.until([&] { return !sentry->IsVisual(); }, 30)) << "he is carried in";
}

TEST_F(UnitsOnTheMap, WhoFallsBeforeHisFirstStepIsCarriedIn) {
  Body* sentry = Sentry();
  sentry->AddBuff(nullptr, BuffID::定身, 1, 60);
  // Rooted, he has a walk under way but cannot take a step, and in this state he is felled.
  ASSERT_TRUE(game_.until([&] { return sentry->moveAgent()->movingState == MovingState::移动中; }, 60));
  Slay(sentry);
  EXPECT_TRUE(game_.until([&] { return !sentry->IsVisual(); }, 30));
}

TEST_F(UnitsOnTheMap, TakenOffDutyAsHeFallsHeGetsUp) {
  Body* sentry = Sentry();
  sentry->character()->GetTrueDamage(nullptr, BuffID::中毒, 1e6f, 真实伤害类型::毒);
  // Released in the same frame as he falls, before the tower's own recovery can take him in.
  tower_->Release(0);
  game_.run(3);
  EXPECT_TRUE(sentry->object().active());
  EXPECT_FALSE(sentry->battle()->IsDown());
}

TEST_F(UnitsOnTheMap, PoisonDoesNotFollowASentryOffDuty) {
  const Ref<Body> sentry = Sentry();
  sentry->AddBuff(nullptr, BuffID::中毒, 1, 30);
  game_.run(0.1);
  // With 1 health left, a poison that went on after his release would soon fell him.
  sentry->character()->SetHealth(1);
  ASSERT_FALSE(sentry->battle()->IsDown());
  tower_->Release(0);
  game_.run(6);
  EXPECT_TRUE(sentry && sentry->object().active());
}

TEST_F(UnitsOnTheMap, TraitsOfTheWatchActAtTheTower) {
  using enum PropertyType;
  const struct {
    const char* trait;
    PropertyType raised;
    // The last column tells whether the bonus outlives the post: only the liking for patrols ends
    // with it.
    bool lasts;
  } cases[] = {{"喜欢巡逻", 攻击, false}, {"哨阁意志", 防御, true}, {"自然掌控", 克制伤害, true}};
  for (const auto& [trait, raised, lasts] : cases) {
    Character& sentry = *Sentry(trait)->character();
    EXPECT_TRUE(sentry.HasPropertyTempOffset(raised, trait)) << trait;
    tower_->Release(0);
    EXPECT_EQ(sentry.HasPropertyTempOffset(raised, trait), lasts) << trait;
  }
}

TEST_F(UnitsOnTheMap, WhoLikesTrainingIsFasterOnThePlatformOnly) {
  Building* platform = game_.Build("修炼台");
  Body* body = Gifted("喜欢修炼");
  const float speed = body->characterData()->GrowthSpeed();
  ASSERT_TRUE(platform->Assign(0, *body->get<Worker>()));
  game_.run(5);
  EXPECT_NEAR(body->characterData()->GrowthSpeed(), speed * 1.3f, 0.001f);
  platform->Release(0);
  // Compared exactly, so the bonus must be taken back without a trace of rounding.
  EXPECT_EQ(body->characterData()->GrowthSpeed(), speed);
}

TEST_F(UnitsOnTheMap, AnIntruderProvokedInMidCastFightsOn) {
  Body* sentry = Sentry();
  Body* boar = Intruder(sentry->footPosition() + Vec3(2, 1), 1e6f, 1);
  ASSERT_TRUE(game_.until([&] { return Casts(*boar); }, 60));
  game_.run(0.05);
  // Puts the boar on the side where the sentry is behind it: facing down it goes below him, facing
  // up above him.
  boar->object().setPosition(sentry->footPosition() + Vec3(0, boar->isFaceDown() ? -1 : 1));  // he would turn round
  boar->get<WorkerAI>()->FindNode<EnemyDefenseAINode>()->Provoke(nullptr);
  // The turn must not swallow the end of the cast and leave the boar in Special for good.
  EXPECT_TRUE(game_.until([&] { return !Casts(*boar); }, 5));
}

TEST_F(UnitsOnTheMap, NoCastHoldsHimWhoLosesHisPostOrTheBook) {
  // 1e9 health lets one boar serve as the target for all the skills.
  Body *body = game_.Recruit(), *boar = Walker(Cell(90, 70), PlainRecord(1e9f));
  Worker& worker = *body->get<Worker>();
  worker.workerAI->relax = true;
  // Walker does not make an enemy, so the camp is set by hand.
  boar->characterData()->camp = Character::EnemyCamp;
  body->moveAgent()->map = map_;
  int casts = 0;
  for (const Skill* skill : PrefabManager::skills) {
    if (!skill->能否被抽取) continue;
    // Each skill is broken off twice, once by leaving the post and once by losing the book.
    for (const bool losesBook : {false, true}) {
      body->AddSkill(Book(skill->object().name), 1);
      body->SkillHold(1, {boar});
      casts += Casts(*body);
      game_.run(0.05);
      if (losesBook) {
        body->RemoveSkill(1);
      } else {
        worker.AllSkillUp();
        worker.ExitWork();
      }
      ASSERT_TRUE(game_.until([&] { return !Casts(*body); }, 8)) << skill->object().name << losesBook;
    }
  }
  // If no skill had started, the loop above would pass without testing anything.
  EXPECT_GT(casts, 20);
}

TEST_F(UnitsOnTheMap, AUnitThatGoesLeavesNoBuffOnItsRecord) {
  Body* body = game_.Recruit();
  const auto record = body->characterData();
  const float defence = record->Defense();
  body->AddBuff(nullptr, BuffID::神光护体, 1, 60);
  ASSERT_GT(record->Defense(), defence);
  // The buff has most of its 60 seconds left, so its defence goes only if the leaving unit takes
  // it back. The record lives on in this test's own pointer.
  body->DestroySelf(false);
  game_.run(1.2);
  EXPECT_EQ(record->Defense(), defence);
}

TEST_F(UnitsOnTheMap, DressingAsAStepWaitsForItsTurn) {
  const Ref<Figure> figure = Walker(Cell(90, 70))->animator()->GetCurrentSkeletonAnimation();
  FigureData* other = game_.Recruit()->animator()->GetCurrentSkeletonAnimation()->data();
  // Making the routine changes nothing yet; its work begins with the first step.
  Routine dressing = ChangeClothesAsync(figure, other, std::vector<std::string>{});
  EXPECT_NE(figure->data(), other);
  dressing.step();
  EXPECT_EQ(figure->data(), other);
}

TEST_F(UnitsOnTheMap, StairsAreBuiltAnew) {
  Staircase* stairs = Object::create("stairs")->add<Staircase>();
  for (const int steps : {5, 3}) {
    stairs->numberOfSteps = steps;
    stairs->CreateStaircase();
  }
  game_.frame();
  // Steps left over from the first staircase would make it 5 + 3 = 8.
  ASSERT_EQ(stairs->object().children().size(), 3u);
  EXPECT_EQ(stairs->object().find("Step 2")->localPosition(), Vec3(2, 1));
}

}  // namespace
