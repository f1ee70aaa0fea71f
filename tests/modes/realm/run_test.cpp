/*
 * Plays runs through the secret realm much as a player would: from the entry window with its
 * prices and refusals, through rooms, relics and the choice of a way, to victory, defeat or a
 * killed game, and back home. Tests that need a certain course enter with a hand-made list of
 * rooms or replace Data().rooms before the layer is reached, while others check the list that a
 * seed gives. Where the outcome of a fight is not the point, one side is simply slain. At the end,
 * PlayOut plays seeded runs with real fights, and their end states are compared.
 */
#include <set>

#include "battle/character.h"
#include "battle/fight/enemy_manager.h"
#include "battle/skill.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "data/saves/player_data.h"
#include "data/tables/prefab_manager.h"
#include "economy/shops/windows/shop_dui_huan_canvas.h"
#include "engine/physics/collider.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "modes/campaign/world_fight_map_manager.h"
#include "modes/campaign/world_system.h"
#include "modes/realm/rooms.h"
#include "modes/realm/windows/mi_jin_canvas.h"
#include "notices/tip_type.h"
#include "realm_run.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/battle/team_select_canvas.h"
#include "world/player.h"
#include "world/units/body_kinds.h"

using enum MiJinRoomType;
using State = MijinProcessState;

namespace {

constexpr const char* byStones = "MiJinCanvas/root/框/小秘境/灵石进";

void OpenEntry(RealmRun& game) {
  OnGoToTip(TipType::秘境);
  ASSERT_TRUE(game.Opens<MiJinCanvas>());
}

void CloseChest(RealmRun& game) {
  ASSERT_TRUE(game.Opens<AwardItemsCanvas>());
  game.run(2, game.coarse);
  game.Look("reward");
  game.tap(Vec2{540, 200});
}

}  // namespace

TEST(RealmPlan, FollowsFromItsSeedAndEndsTheSameWay) {
  const auto plan = [](int seed, int layers) { return MiJinProcessData(seed, {}, 0, false, layers).rooms; };
  using Plan = std::vector<RoomLayer>;
  EXPECT_EQ(plan(7, 21), plan(7, 21));
  EXPECT_NE(plan(7, 21), plan(8, 21));
  // The tail is fixed: a chest last, the final boss before it and a rest before him, as far as
  // there is room. With two layers, just the first fight and the chest are left.
  EXPECT_EQ(plan(7, 2), (Plan{{{战斗房间}}, {{奖励房}}}));
  EXPECT_EQ(plan(7, 4), (Plan{{{战斗房间}}, {{休息点}}, {{最终Boss战斗}}, {{奖励房}}}));
  const Plan big = plan(7, 41);
  // Of 41 layers, 0 is the opening fight and 38 to 40 are the fixed tail, which leaves 1 to 37
  // with three ways each.
  for (size_t layer = 1; layer <= 37; ++layer) {
    EXPECT_EQ(big[layer].types.size(), 3u);
    EXPECT_FALSE(std::ranges::count(big[layer].types, 最终Boss战斗));
  }
}

TEST(Realm, EachRunHasItsOwnRivalsInTheLaterRooms) {
  RealmRun game;
  const auto rivals = [&](int seed) {
    MiJinProcessData run(seed, {}, 0, false, 0);
    // The rooms are the same for each seed and the run starts in the second, so differing names
    // can come only from the seed.
    run.rooms = {{{战斗房间}}, {{战斗房间}}};
    run.currentRoom = 1;
    game.Enter(run);
    std::string names;
    for (const auto& rival : game.Process().currentRoom->get<BattleMijinRoom>()->enemies) names += rival->BodyName;
    return names;
  };
  const std::string first = rivals(1);
  EXPECT_EQ(first, rivals(1));
  EXPECT_NE(first, rivals(2));
}

TEST(Realm, ARunFromTheSectAndBackByTaps) {
  RealmRun game({.level = 8, .disciples = 5, .items = {{"灵石", 50000}}, .traits = false});
  const int stones = Held("灵石");
  OpenEntry(game);
  game.run(2, game.coarse), game.Look("entry");
  game.tap(byStones);
  ASSERT_TRUE(game.Opens<TeamSelectCanvas>());
  game.tap("快速编队");
  game.Look("team");
  game.tap("开始任务");
  EXPECT_EQ(Held("灵石"), stones - 3000);
  EXPECT_EQ(MiJinCanvas::canAttackCount(), 2);
  ASSERT_EQ(game.Data().rooms.size(), 21u);
  // Replaces the 21 drawn layers after the start has been paid but before the process appears, so
  // the run is short and holds each kind of room at a known way.
  game.Data().rooms = {
      {{战斗房间}}, {{休息点, 精英战斗, 奖励房}}, {{奖励房, 休息点, Boss战}}, {{休息点}}, {{最终Boss战斗}}, {{奖励房}}};
  ASSERT_TRUE(game.Soon([] { return bool(MiJinGameProcess::singleton()); }));
  MiJinGameProcess& process = game.Process();

  const auto win = [&](const char* name) {
    ASSERT_TRUE(game.Soon([&] { return process.IsStartBattle(); }));
    game.run(1, game.coarse);
    game.Look(name);
    game.SlayAll(process.map->enemyBody);
  };
  const auto pickAndGo = [&](size_t way) {
    ASSERT_TRUE(game.Opens<MiJinEffectChooseCanvas>());
    game.TakeCard(2);
    game.Look("cards");
    game.tap("确定");
    ASSERT_TRUE(game.Reach(State::SelectWay));
    game.run(1.1, game.coarse);
    game.Look(format("ways{0}", way));
    game.TapWay(way);
    ASSERT_TRUE(process.Is(State::GoNextWay));
  };

  game.run(0.5, game.coarse), game.Look("in1");
  game.run(2, game.coarse), game.Look("in2");
  game.run(1.8, game.coarse);
  for (size_t i = 0; i < 5; ++i)
    EXPECT_LT((game.Ally(i).footPosition() - MiJinMap::PointOf(process.map->leftBodySpawnPoints, i)).length(), 0.5f);
  win("battle");
  for (const Ref<Body>& body : process.playerBodies) EXPECT_FALSE(body->get<Collider>()->trigger);
  pickAndGo(1);
  EXPECT_EQ(game.Data().effectNames.size(), 1u);
  game.run(1.6, game.coarse), game.Look("out1");
  game.run(2.2, game.coarse), game.Look("out2");
  win("elite");
  EXPECT_EQ(process.currentRoom->type, 精英战斗);
  pickAndGo(2);
  win("boss");
  pickAndGo(0);

  ASSERT_TRUE(game.Reach(State::EnterRoom));
  // Counts up to the final boss and leaves out the chest behind him: while they rest in layer 3 of
  // 0 to 5, with the boss in 4, one remains.
  EXPECT_EQ(process.剩余层数提示(), "剩余层数\n<color=yellow>1</color>");
  game.run(7.3, game.coarse), game.Look("rest");
  ASSERT_TRUE(game.Reach(State::SelectWay));
  game.tap("TeamBattleCanvas/root/秘境/遗物");
  ASSERT_TRUE(game.Opens<MiJinYiWuBagCanvas>());
  game.Look("bag");
  game.tap(game.place(MiJinYiWuBagCanvas::singleton()->object().allBelow<MiJinYiWuBagUnit>().at(2)->object()));
  game.run(0.3), game.Look("bagcard");
  EXPECT_EQ(MiJinYiWuBagCanvas::singleton()->详情Unit->名字->text, game.Data().effectNames[2]);
  MiJinYiWuBagCanvas::singleton()->Close();
  game.run(1, game.coarse);
  game.TapWay(1);
  EXPECT_TRUE(process.Is(State::SelectWay)) << "this layer has one way";
  const Vec2 way = game.place(process.map->路线图标[0]->object());
  game.drag(way - Vec2{0, 200}, way);
  EXPECT_TRUE(process.Is(State::SelectWay)) << "a swipe chooses nothing";
  game.TapWay(0);

  win("last");
  EXPECT_EQ(process.剩余层数提示(), "最终首领层");
  ASSERT_TRUE(game.Reach(State::SelectWay)) << "no relic after the final boss";
  game.run(1.1, game.coarse);
  game.TapWay(0);
  game.run(10.5, game.coarse), game.Look("chest");
  EXPECT_EQ(process.剩余层数提示(), "通关奖励层");
  CloseChest(game);
  ASSERT_TRUE(game.Opens<MiJinVictoryCanvas>());
  // Fight 10, elite 20, boss 50, rest 5, final boss 100 and chest 5 make 190, which the victory
  // window shows and going home does not pay again.
  EXPECT_EQ(Held("秘境点数"), 10 + 20 + 50 + 5 + 100 + 5);
  EXPECT_EQ(game.Data().获得的奖励.size(), 6u);
  game.run(2, game.coarse), game.Look("victory");
  EXPECT_EQ(MiJinVictoryCanvas::singleton()->总计点数->text, "190");

  game.tap("回宗门");
  ASSERT_TRUE(game.Soon([] { return bool(Player::singleton()); }));
  game.AwaitLoad();
  game.run(0.5), game.Look("home");
  EXPECT_TRUE(CanvasManager::mainCanvas->object().active());
  EXPECT_TRUE(TeamBattleCanvas::EndOnClickOnce.empty());
  EXPECT_EQ(Held("秘境点数"), 190);
}

TEST(RealmEntry, RefusesAndChargesNothing) {
  RealmRun game({.level = 8, .disciples = 1, .items = {{"灵石", 200000}, {"秘境令牌", 1}}});
  // Both saved difficulties lie outside the range, and each must be shown as the nearest end of
  // it: the small realm at its lowest, the big one at its highest, which a further step up does
  // not leave.
  PlayerData::SavePrefsInt("小秘境难度UI保存", -3);
  PlayerData::SavePrefsInt("大秘境难度UI保存", 99);
  OpenEntry(game);
  MiJinCanvas& entry = *MiJinCanvas::singleton();
  entry.大秘境难度增加BtnOnClick();
  EXPECT_EQ(entry.大秘境难度Text->text, "大罗金仙");
  EXPECT_EQ(entry.小秘境难度Text->text, "结丹期");
  game.tap("MiJinCanvas/root/框/兑换");
  ASSERT_TRUE(game.Opens<ShopDuiHuanCanvas>());
  ShopDuiHuanCanvas::singleton()->Close();
  game.run(0.4);

  game.tap(byStones);
  ASSERT_TRUE(game.Opens<TeamSelectCanvas>());
  game.tap("快速编队");
  // Promoted after being picked, so the start has to check the team again. Picking afresh is then
  // refused with a message of its own.
  game.Promote(境界::元婴期, 1);
  game.tap("开始任务");
  EXPECT_EQ(game.LastTold(), game.team.Members()[0]->BodyName + " 境界高于 结丹期");
  game.tap("快速编队");
  EXPECT_EQ(game.LastTold(), "弟子境界都高于结丹期，请提高难度");
  game.Promote(境界::结丹期, 1);
  game.tap("快速编队");
  // Each refusal is cleared before the next is provoked: first one stone short of 3000, then
  // enough stones but all three entries of the day used.
  Hold("灵石", 2999);
  game.tap("开始任务");
  EXPECT_EQ(game.LastTold(), "灵石不足");
  PlayerItemData::AddCount("灵石", 1);
  PlayerDailySystem::GetAward(PlayerDailySystem::GetEveryDayTime("小秘境灵石每日挑战次数描述", 3), 3);
  game.tap("开始任务");
  EXPECT_EQ(game.LastTold(), "今日挑战次数已用完");
  EXPECT_EQ(Held("灵石"), 3000);
  EXPECT_FALSE(MiJinGameProcess::data());

  TeamSelectCanvas::singleton()->Close();
  game.Promote(境界::元婴期, 1);  // too far on for the small one
  entry.大秘境进入按钮OnClick();
  TeamSelectCanvas::singleton()->快速编队按钮OnClick();
  TeamSelectCanvas::singleton()->StartBattleOnCLick();
  TeamSelectCanvas::singleton()->StartBattleOnCLick();
  EXPECT_EQ(Held("秘境令牌"), 0);
  EXPECT_EQ(game.Data().rooms.size(), 41u);
  EXPECT_EQ(game.Data().秘境难度, 秘境难度::大罗金仙);
}

TEST(RealmEntry, GemsOpenItWhenTheDaysEntriesAndTheBigGateAreShut) {
  RealmRun game({.level = 8, .disciples = 1, .items = {{"秘境令牌", 1}}});
  while (NetworkTime::IsWeekend()) NetworkTime::AddHour(24);
  PlayerDailySystem::GetAward(PlayerDailySystem::GetEveryDayTime("小秘境灵石每日挑战次数描述", 3), 3);
  // One short of the price of 100, so adding a single one later is enough and the start leaves 0.
  // Gems still open the realm although the three entries of the day were used up above.
  Hold("补天石", 99);
  OpenEntry(game);
  game.run(1, game.coarse), game.Look("weekday");
  game.tap(game.place(game.at("MiJinCanvas/root/框/大秘境/进")));
  game.run(0.3);
  EXPECT_FALSE(game.Shows<TeamSelectCanvas>());

  game.tap("MiJinCanvas/root/框/小秘境/难度/加");
  game.tap("MiJinCanvas/root/框/小秘境/补天石进");
  EXPECT_EQ(game.LastTold(), "补天石不足");
  PlayerItemData::AddCount("补天石", 1);
  game.tap("MiJinCanvas/root/框/小秘境/补天石进");
  ASSERT_TRUE(game.Opens<TeamSelectCanvas>());
  game.tap("快速编队");
  game.tap("开始任务");
  EXPECT_EQ(Held("补天石"), 0);
  EXPECT_EQ(game.Data().秘境难度, 秘境难度::元婴期);
  game.Data().rooms = {{{奖励房}}};
  ASSERT_TRUE(game.Opens<AwardItemsCanvas>());
  const ItemList chest = game.Data().获得的奖励;
  ASSERT_EQ(chest.size(), 10u);

  // Read while the chest window is still open: the count must be the same after a kill, so the
  // award was paid and saved before anyone closed the window. The gems were down to 0, so those
  // held at the end are the chest's alone.
  const int held = Held(chest[0].name);
  game.KillOnceSaved();
  EXPECT_EQ(Held(chest[0].name), held) << "killed over the open chest";
  EXPECT_EQ(Held("补天石"), chest.CountOf("补天石"));
}

TEST(RealmRooms, WhoeverStillWalksToTheFireOrTheChestIsNotShovedAside) {
  for (MiJinRoomType quiet : {休息点, 奖励房}) {
    SCOPED_TRACE(toText(quiet));
    RealmRun game;
    game.Enter({quiet});
    game.run(5.5, game.coarse);
    // The first disciple has arrived after 5.5 seconds and is solid, while the others still walk
    // as triggers; eight seconds later all are solid.
    for (size_t i = 0; i < 3; ++i) EXPECT_EQ(game.Ally(i).get<Collider>()->trigger, i > 0) << i;
    game.run(8, game.coarse);
    for (size_t i = 0; i < 3; ++i) EXPECT_FALSE(game.Ally(i).get<Collider>()->trigger) << i;
  }
}

TEST(RealmRooms, TheFallenAndTheFallingReturnAtATenthAndFightLikeTheDying) {
  RealmRun game;
  for (const auto& member : game.team.Members())
    member->talents = {"背水一战"}, member->ReplaceSkillData(2, Book("极限爆炎"));
  game.Enter({战斗房间, 休息点, 奖励房});
  game.AwaitTruce();
  game.Slay(game.Ally());
  ASSERT_TRUE(game.Soon([&] { return game.Process().playerBodies.size() == 2; }));
  // The first has left the list by now, so Ally() and Ally(1) are the two who remain. They and the
  // enemies fall with no frame between them, before the process can judge the fight.
  game.Slay(game.Ally());
  game.Slay(game.Ally(1));
  game.SlayAll(game.Process().map->enemyBody);
  game.Process().pjCache = {};
  ASSERT_TRUE(game.Reach(State::SelectWay)) << "both sides down is a victory, and an empty offer is none";
  // He is back but still invincible. Four seconds on he can be hurt and stands at a tenth of his
  // health, low enough for both boosts that the dying get.
  EXPECT_TRUE(game.Ally().IsInvincible);
  game.run(4, game.coarse);
  ASSERT_EQ(game.Process().playerBodies.size(), 3u);
  EXPECT_EQ(game.Process().map->playerBody.size(), 3u);
  for (const Ref<Body>& body : game.Process().playerBodies) {
    EXPECT_FLOAT_EQ(body->character()->HealthRatio(), 0.1f);
    EXPECT_FALSE(body->IsInvincible);
    for (const char* boost : {"背水一战", "极限爆炎2"})
      EXPECT_TRUE(body->character()->HasPropertyTempOffset(PropertyType::攻击, boost)) << boost;
  }

  int heals = 0;
  game.Ally().character()->mOnRecoverHealth.add(unowned, [&](float) { ++heals; });
  game.TapWay(0);
  ASSERT_TRUE(game.Reach(State::EnterRoom));
  ASSERT_TRUE(game.Reach(State::SelectWay));
  EXPECT_EQ(heals, 5);
  EXPECT_FLOAT_EQ(game.Ally().character()->HealthRatio(), 1);
}

TEST(RealmRooms, WhoDiesOfTheFightOnceItIsWonReturnsForTheNext) {
  RealmRun game;
  game.Enter({战斗房间, 战斗房间, 奖励房});
  game.AwaitTruce();
  game.SlayAll(game.Process().map->enemyBody);
  game.Process().pjCache = {};
  ASSERT_TRUE(game.Reach(State::SelectWay));
  // His death comes after the victory has been settled, so he is missing while the way is chosen,
  // and entering the next room must bring him back.
  game.Slay(game.Ally());  // as poison does, or his own 焚炎大爆炸
  game.run(2, game.coarse);
  ASSERT_EQ(game.Process().playerBodies.size(), 2u);
  game.TapWay(0);
  ASSERT_TRUE(game.Reach(State::EnterRoom));
  EXPECT_EQ(game.Process().playerBodies.size(), 3u);
}

TEST(RealmRooms, WhoFallsOnTheWayReturnsAsFastAsBefore) {
  RealmRun game;
  game.Enter({战斗房间, 战斗房间, 奖励房});
  game.AwaitTruce();
  // The record is kept because the body is lost on the way. Speed is raised while they walk on,
  // and a death at that moment must not leave the raised value in the record, so the comparison is
  // exact.
  const auto record = game.Ally().characterData();
  const float speed = record->MoveSpeed();
  game.SlayAll(game.Process().map->enemyBody);
  game.Process().pjCache = {};
  ASSERT_TRUE(game.Reach(State::SelectWay));
  game.run(1.1, game.coarse);
  game.TapWay(0);
  ASSERT_GT(record->MoveSpeed(), speed);
  game.Slay(game.Ally());
  ASSERT_TRUE(game.Reach(State::EnterRoom));
  EXPECT_EQ(record->MoveSpeed(), speed);
}

TEST(RealmRooms, EnemiesGrowWithKindDifficultyAndDepth) {
  using enum 秘境难度;
  struct Case {
    MiJinRoomType type;
    秘境难度 difficulty;
    size_t enemies, books;
    float health, attack;
  };
  RealmRun game;
  game.Promote(境界::大罗金仙, 1);
  for (const Case& c : {Case{战斗房间, 结丹期, 5, 1, 0.5f, 0.5f},
                        {战斗房间, 化神期, 5, 2, 1, 1},
                        {精英战斗, 洞虚期, 5, 4, 1.3f, 1.15f},
                        {Boss战, 结丹期, 1, 0, 2, 1},
                        {最终Boss战斗, 天仙, 1, 0, 6, 1.8f}}) {
    SCOPED_TRACE(format("{0} {1}", c.type, c.difficulty));
    game.Enter({c.type}, c.difficulty);
    // Set after the room is made but before the fight begins; depth 10 then adds a factor of 1.05
    // on top of kind and difficulty.
    game.Data().currentRoom = 10;
    const CharacterRecords enemies = game.Process().currentRoom->get<BattleMijinRoom>()->enemies;
    ASSERT_EQ(enemies.size(), c.enemies);
    ASSERT_TRUE(game.Soon([&] { return game.Process().IsStartBattle(); }));
    EXPECT_EQ(enemies[0]->stage.stageNum, StageOf(c.difficulty));
    if (c.books) EXPECT_EQ(game.Enemy().AllSkills().size(), c.books);
    for (const auto [type, factor] : {std::pair{PropertyType::最大生命, c.health}, {PropertyType::攻击, c.attack}}) {
      // Strips the strengthening offsets from a copy and divides by what is left, so the enemy's
      // own drawn strength cancels out. An elite with a base of 1000 health has 1000 * 1.3 * 1.05
      // = 1365.
      Property plain = enemies[0]->propertiesDict[type].DeepClone();
      for (const char* name : {"结丹难度降低", "精英秘境房间", "领主房间", "敌人层数强化"})
        plain.RemovePropertyTempOffset(name);
      EXPECT_NEAR(enemies[0]->GetPropertyValue(type) / plain.Value(), factor * 1.05f, 0.01f);
    }
  }
}

TEST(RealmRooms, AChestPaysOnceAndOnlyWhenItOpens) {
  RealmRun game;
  game.Enter({战斗房间, 奖励房, 奖励房, 休息点});
  game.Process().pjCache = {};
  game.AwaitTruce();
  game.SlayAll(game.Process().map->enemyBody);
  ASSERT_TRUE(game.Reach(State::SelectWay));
  game.run(1, game.coarse);
  game.TapWay(0);
  ASSERT_TRUE(game.Reach(State::EnterRoom));
  ItemList& drawn = game.Process().currentRoom->get<AwardMijinRoom>()->award;
  ASSERT_EQ(drawn.size(), 3u);
  // Overwrites the chest's content in the room itself, through the reference, and keeps a copy to
  // compare with. 灵石 appears twice: the windows show the sum of 300, while the run's own list
  // keeps three entries.
  const ItemList award = drawn = {{"灵石", 100}, {"招募令", 1}, {"灵石", 200}};
  const int before = Held(award[0].name);
  game.tap("TeamBattleCanvas/root/秘境/背包");  // while he waits
  ASSERT_TRUE(game.Opens<MiJinAwardCanvas>());
  CloseChest(game);
  ASSERT_TRUE(game.Reach(State::SelectWay));
  game.run(1, game.coarse);
  game.Look("awards");
  EXPECT_TRUE(Says("300"));
  MiJinAwardCanvas::singleton()->Close();
  game.run(0.4);
  game.TapWay(0);
  ASSERT_TRUE(game.Reach(State::EnterRoom));

  // Given up before the second chest opens, so that one pays neither items nor points: 10 for the
  // fight and 5 for the first chest make 15.
  game.GiveUp();
  game.frame();
  EXPECT_EQ(Held("秘境点数"), 15);
  game.run(10, game.coarse), game.Look("defeat");
  EXPECT_TRUE(game.Shows<MiJinDefeatCanvas>());
  EXPECT_TRUE(Says("300"));
  EXPECT_EQ(game.Data().获得的奖励, award);
  EXPECT_EQ(Held(award[0].name), before + award.CountOf(award[0].name));
}

TEST(Realm, AKillInTheMiddlePaysTheRoomsThatWereWonOnce) {
  RealmRun game;
  game.Enter({战斗房间, 奖励房});
  game.AwaitTruce();
  game.SlayAll(game.Process().map->enemyBody);
  ASSERT_TRUE(game.Reach(State::BattleEndAward));
  // The 10 points must be there after the first kill and must not be doubled by the second.
  for (int kill = 0; kill < 2; ++kill) {
    game.KillOnceSaved();
    EXPECT_EQ(Held("秘境点数"), 10);
  }
}

TEST(Realm, AnEndIsFinal) {
  RealmRun game;
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"given up on the stairs", [&] { game.run(1), game.GiveUp(); }},
      {"beaten", [&] { game.AwaitTruce(), game.SlayAll(game.Process().playerBodies); }},
      {"given up before the relics", [&] {
         // One frame lets the victory count and the relics start to come; giving up at that moment
         // must keep them away.
         game.AwaitTruce(), game.SlayAll(game.Process().map->enemyBody), game.frame();
         game.GiveUp();
       }}};
  for (const auto& [name, end] : ends) {
    SCOPED_TRACE(name);
    game.Enter({战斗房间, 奖励房});
    end();
    game.run(8, game.coarse);
    EXPECT_TRUE(game.Process().Is(State::Defeat));
    EXPECT_TRUE(game.Shows<MiJinDefeatCanvas>());
    EXPECT_FALSE(game.Shows<MiJinEffectChooseCanvas>());
    EXPECT_TRUE(TeamBattleCanvas::EndOnClickOnce.empty());
    EXPECT_EQ(Time::scale(), 1);
  }
  game.KillOnceSaved();
  // Of the three ends, only the last had its fight won, so it alone paid.
  EXPECT_EQ(Held("秘境点数"), 10);
}

TEST(Realm, TheCampaignFightAfterGivingUpIsANormalOne) {
  RealmRun game;
  game.Enter({战斗房间, 奖励房});
  game.run(1), game.GiveUp();
  ASSERT_TRUE(game.Opens<MiJinDefeatCanvas>());
  game.tap("回宗门");
  game.AwaitLoad();

  WorldSystem& campaign = *WorldSystem::singleton();
  campaign.esData.teamData.GetCurrentTeam() = game.team;
  campaign.SetWorldLevelConfig(*campaign.GetWorldLevelConfig(1, 2));
  Scenes::load("World_Fight_S1");
  ASSERT_TRUE(game.Opens<TeamBattleCanvas>());
  game.run(1, game.coarse), game.Look("campaign");
  // Nothing of the realm may linger: its part of the battle window is missing, and the fight, left
  // to itself, ends in the campaign's own victory.
  EXPECT_FALSE(game.find("TeamBattleCanvas/root/秘境"));
  EXPECT_TRUE(game.Soon(game.Shows<SkillTrainingVictoryCanvas>, 120));
}

TEST(Realm, EveryWayCanBeTappedButNotThroughThePausePage) {
  for (IntVec2 screen : {IntVec2{1080, 1920}, {1080, 2400}, {1536, 2048}}) {
    SCOPED_TRACE(screen.y);
    RealmRun game({.disciples = 1, .traits = false, .screen = screen});
    game.Enter({休息点, 休息点, 休息点, 休息点});
    for (size_t way : {0, 1, 2}) {
      game.Data().rooms[way + 1].types = {休息点, 休息点, 休息点};
      ASSERT_TRUE(game.Reach(State::SelectWay));
      game.run(1.1, game.coarse), game.Look(format("ways-{0}", screen.y));
      game.tap("TeamBattleCanvas/root/暂停");
      game.run(0.4, game.coarse);
      // Its corner lies over the way to the right.
      game.tap(game.place(game.at("TeamBattleCanvas/root/暂停页/框/按钮/继续")) + Vec2{130, 0});
      // A running clock shows that the tap hit the button, and the state shows that it did not go
      // through to the way below.
      ASSERT_NE(Time::scale(), 0);
      ASSERT_TRUE(game.Process().Is(State::SelectWay));
      game.run(0.5, game.coarse);  // else it would be a double tap
      game.TapWay(way);
      ASSERT_TRUE(game.Process().Is(State::GoNextWay)) << way;
      EXPECT_EQ(static_cast<size_t>(game.Data().select), way);
    }
  }
}

TEST(Realm, NoWayIsChosenByADoubleTapOnWhatLayAboveItOrWhileTheBagLoads) {
  RealmRun game({.disciples = 1, .traits = false});
  game.Enter({休息点, 休息点});
  game.Data().rooms[1].types = {休息点, 休息点, 休息点};
  ASSERT_TRUE(game.Reach(State::SelectWay));
  game.run(1.1, game.coarse);
  game.tap("TeamBattleCanvas/root/秘境/遗物");
  // The bag has been asked for but is not open yet when the way is tapped, so the tap must be lost
  // and not choose.
  game.TapWay(0);
  EXPECT_TRUE(game.Opens<MiJinYiWuBagCanvas>());
  EXPECT_TRUE(game.Process().Is(State::SelectWay));
  game.run(1, game.coarse);
  game.key("Back");
  game.run(1, game.coarse);

  game.tap("TeamBattleCanvas/root/暂停");
  game.run(0.4, game.coarse);
  // The first tap closes the page, so the second falls on the bare way beneath.
  game.tapTwice(game.place(game.at("TeamBattleCanvas/root/暂停页/框/按钮/继续")) + Vec2{130, 0});
  EXPECT_TRUE(game.Process().Is(State::SelectWay));
}

TEST(Realm, NoRelicsAreOfferedToWhoGivesUpWhileTheyLoad) {
  RealmRun game;
  game.Enter({战斗房间, 奖励房});
  game.AwaitTruce();
  game.SlayAll(game.Process().map->enemyBody);
  ASSERT_TRUE(game.Soon(EventSystem::Coming::any));
  // Gives up in the gap between the call for the relic window and its opening, by calling the
  // canvas itself.
  TeamBattleCanvas::singleton()->EndOnclick();
  ASSERT_TRUE(game.Opens<MiJinDefeatCanvas>());
  EXPECT_FALSE(game.find("MiJinEffectChooseCanvas"));
}

TEST(Realm, AShortOfferCanBeTakenInAPause) {
  RealmRun game;
  game.Enter({Boss战, 奖励房});
  game.AwaitTruce();
  // A pool with a single relic in each of two grades cannot fill three cards, so the third stays
  // away. Taking a relic draws it from the pool, which leaves its grade empty.
  game.Process().pjCache = {{{"赤魂刀"}, {"烈焰剑"}}};
  game.Slay(game.Enemy());
  game.frame();
  game.tap("TeamBattleCanvas/root/暂停");
  ASSERT_TRUE(game.Opens<MiJinEffectChooseCanvas>());
  game.Look("onecard");
  EXPECT_FALSE(game.find("MiJinEffectChooseCanvas/root/框/卡/2")) << "only the lowest grade stands in for an empty one";
  game.TakeCard(1);
  ASSERT_TRUE(game.Reach(State::SelectWay));
  EXPECT_EQ(game.Data().effectNames, std::vector<std::string>{"赤魂刀"});
  EXPECT_TRUE(game.Process().pjCache[0].empty());
}

TEST(Realm, ACrowdAboveABossStrikesAndDoesNotShoveHimAway) {
  RealmRun game({.disciples = 5, .traits = false});
  for (const auto& member : game.team.Members()) member->ReplaceSkillData(0, Book("基础拳法"));
  game.Enter({最终Boss战斗});
  game.Process().currentRoom->get<BattleMijinRoom>()->enemies = {
      EnemyManager::CreateRandomCharacterData(*PrefabManager::enemies["饕餮"], 境界::结丹期, 1, 灵根Type::土)};
  ASSERT_TRUE(game.Soon([&] { return game.Process().IsStartBattle(); }));
  Body& boss = game.Enemy();
  boss.RemoveSkill(1);
  boss.object().setPosition({});
  // They start in a row at x from -0.6 to 0.6, two units above the boss at the origin. He must
  // lose health yet stay within one unit of it.
  for (size_t i = 0; i < 5; ++i) game.Ally(i).object().setPosition({0.3f * static_cast<float>(i) - 0.6f, 2});
  game.run(4, game.coarse);
  EXPECT_LT(boss.footPosition().length(), 1);
  EXPECT_LT(boss.CurrentHealth(), boss.MaxHealth());
}

static std::string Units() {
  std::string units;
  // Serves twice: as the report on a stuck run and as the end state by which runs are compared, so
  // whatever is printed here has to follow from the seed.
  for (const Bodies* side : {&MiJinMap::singleton()->playerBody, &MiJinMap::singleton()->enemyBody})
    for (const Ref<Body>& body : *side)
      units +=
          format("\n{0} at {1}: {2} of {3}, {4}, {5}", body->bodyName(), body->footPosition(), body->CurrentHealth(),
                 body->MaxHealth(), body->battle()->currentState(), body->MainSkill()->SkillName());
  return units + "\n" + OtherTool::ListToString(RealmRun::Data().effectNames, " ");
}

// Whole runs with real fights, each with three relics as a gift. Answers how each of them stood at its end.
static std::string PlaySeededRuns(int runs, int layers) {
  RealmRun game({.disciples = 5});
  const auto& library = MijinEffectEx::prefabs();
  std::vector<const Skill*> ultimates;
  for (const Skill* skill : PrefabManager::skills)
    if (skill->能否被抽取 && skill->技能类型 == 技能类型::技能) ultimates.push_back(skill);
  std::set<std::string> taken;
  std::string course;
  int won = 0, rooms = 0;
  for (int seed = 0; seed < runs; ++seed) {
    SCOPED_TRACE(seed);
    // The shared generator is reseeded before the books are drawn, so a run's draws do not depend
    // on how many the run before used up.
    sharedRandom().reseed(static_cast<uint64_t>(seed));
    const auto difficulty = static_cast<秘境难度>(seed % 8);
    game.Promote(StageOf(difficulty), Stage::GetMaxLevel(StageOf(difficulty)));
    // For each third seed the team is one stage ahead, unless there is none above. Seed 9 plays
    // difficulty 9 % 8 = 1 with a team at level 3 of the stage for difficulty 2.
    if (seed % 3 == 0 && difficulty != 秘境难度::大罗金仙)
      game.Promote(StageOf(秘境难度(seed % 8 + 1)), 3);  // to see the deep layers
    for (const auto& member : game.team.Members())
      member->ReplaceSkillData(1, Book(OtherTool::RandomPick(ultimates)->object().name));
    // One run in ten, at seeds 9, 19 and so on, is a long one: 21 layers become 2 * 21 - 1 = 41,
    // as in the big realm.
    game.Enter(MiJinProcessData(seed, difficulty, seed % 2, seed % 10 == 9, seed % 10 == 9 ? 2 * layers - 1 : layers));
    MiJinGameProcess& process = game.Process();
    // Walks the library three at a time, seed 0 taking 0 to 2 and seed 1 taking 3 to 5, and starts
    // over at its end.
    for (int gift = 0; gift < 3; ++gift) process.OnAddEffect(library.NameAt((seed * 3 + gift) % library.Count()));

    EXPECT_TRUE(game.PlayOut()) << format("stuck in {0} on layer {1}", process.currentRoom->type,
                                          process.currentRoomIndex())
                                << Units();
    course += Units() + toText(process.useTime);
    won += process.Is(State::Victory), rooms += process.currentRoomIndex();
    taken.insert(game.Data().effectNames.begin(), game.Data().effectNames.end());
  }
  std::printf("%d of %d runs won, %d rooms, %zu of %d relics\n", won, runs, rooms, taken.size(), library.Count());
  return course;
}

TEST(Realm, SeededRunsReachTheSameEndEachTime) {
  PlaySeededRuns(2, 5);  // windows open some frames later until their letters are cached
  EXPECT_EQ(PlaySeededRuns(2, 5), PlaySeededRuns(2, 5));
}
// The DISABLED_ prefix keeps GoogleTest from running this unless disabled tests are asked for.
TEST(Realm, DISABLED_AHundredSeededRunsReachAnEnd) { PlaySeededRuns(100, 21); }
