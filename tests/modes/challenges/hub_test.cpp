/*
 * Plays the challenge hub with its skill training and tower, mostly by taps: from a door on the
 * hub page through the choice of a level and a team into the fight, and back to the sect. The page
 * helpers build on one another, as ChooseLevel goes through ChooseMaster, and each waits for the
 * page it needs before it taps. Where the weekday decides what is open, TurnTo sets it first.
 * Costs and refunds are checked by the tokens held, in some tests after the game was killed,
 * because a refund must neither get lost nor come twice.
 */
#include "audio/sound_manager.h"
#include "battle/character.h"
#include "battle/fight/battle_map.h"
#include "challenger.h"
#include "disciples/character_data.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "modes/arena.h"
#include "modes/campaign/world_system.h"
#include "modes/hub/windows/quest_canvas.h"
#include "modes/realm/windows/mi_jin_canvas.h"
#include "modes/tower/stupas_tower_map_manager.h"
#include "modes/tower/windows/tower_canvases.h"
#include "modes/training/skill_training_quest_system.h"
#include "modes/training/training_map_manager.h"
#include "modes/training/windows/training_canvases.h"
#include "ui/battle/result_canvases.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/main_canvas.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/tooltips.h"
#include "world/map/camera_manager.h"
#include "world/units/body.h"

namespace {

using Towers = StupasTowerMapManager;
using Training = SkillTrainingQuestSystem;

QuestCanvas& OpenHub(Challenger& game) {
  MainCanvas::singleton()->QuestBtnOnClick();
  return game.Await<QuestCanvas>();
}

// The value of QuestType is the index into the hub's units, so both must keep the same order.
void OpenDoor(Challenger& game, QuestType type) { game.Tap(*OpenHub(game).units[static_cast<int>(type)]->frame); }

SkillTrainingOpenCanvas& ChooseMaster(Challenger& game) {
  game.Tap(game.place(game.Await<SkillTrainingCanvas>().getBelow<SkillTrainingUnit>()->bodyNameText->object()));
  return game.Await<SkillTrainingOpenCanvas>();
}

// Levels count from 1 and cards from 0: level 1 is _units[0].
void ChooseLevel(Challenger& game, int level) {
  game.Tap(*ChooseMaster(game)._units[level - 1]->object().find("出战"));
}

// The index counts from 0; the tests use 0 for 辉煌之塔, 2 for 碧波之塔 and 4 for 大地之塔.
StupasTowerDetailCanvas& ChooseTower(Challenger& game, int index) {
  game.Tap(game.place(game.Await<StupasTowerCanvas>()._units[index]->开放结束倒计时->object()));
  return game.Await<StupasTowerDetailCanvas>();
}

// Wins floors until CurrentLevel reaches the given one, and does nothing if it is there already.
// The loop ends only because each win raises CurrentLevel.
void Climb(std::string_view tower, int floor) {
  while (Towers::CurrentLevel(tower) < floor) Towers::ProgressCurrentLevel(tower, true);
}

}  // namespace

TEST(Hub, DoorsOpenWithTheSectsLevel) {
  Challenger game(4);
  Hold("宗门月卡", 1);
  QuestCanvas& hub = OpenHub(game);
  game.Look("hub");
  // At level 4 the first two doors are open and the other three stay covered; a tap on a covered
  // one only gives advice.
  for (int door = 0; door < 5; ++door) EXPECT_EQ(hub.units[door]->遮罩->active(), door > 1) << door;
  EXPECT_FALSE(hub.units[2]->时间的父级->active());
  Hold("比武令", 7);  // they come back while the page is open
  game.frame();
  EXPECT_EQ(hub.units[2]->text2->text, "<color=#32E04F>7</color>/12");
  game.Tap(*hub.units[3]->frame);
  EXPECT_EQ(game.LastTold(), "快去升级宗门守护石吧");

  game.Tap(*hub.units[1]->frame);
  game.Await<SkillTrainingCanvas>();
  // The attempt is spent while the hub lies below the training page, so the hub has to refresh its
  // text by the time it is seen again.
  Training::SpendAttempt();
  game.tap("SkillTrainingCanvas/root/框/关闭");
  game.Await<QuestCanvas>();
  EXPECT_EQ(hub.units[1]->text2->text, "剩余次数：<color=#32E04F>2</color>/3");
}

TEST(Midnight, OpenPagesShowTheNewDay) {
  Challenger game(8);
  game.TurnTo(5);
  // With all three attempts used, the 3 read after midnight can only come from the new day.
  for (int used = 0; used < 3; ++used) Training::SpendAttempt();
  QuestCanvas& hub = OpenHub(game);
  // Calling the handlers directly stacks both pages on the hub, so all three are open when the day
  // turns and each must renew itself.
  hub.units[1]->BtnOnClick();
  SkillTrainingCanvas& masters = game.Await<SkillTrainingCanvas>();
  hub.units[4]->BtnOnClick();
  MiJinCanvas& realm = game.Await<MiJinCanvas>();
  EXPECT_TRUE(realm.开放遮罩->active());

  NetworkTime::AddHour(24);
  game.run(1.5);
  EXPECT_FALSE(realm.开放遮罩->active());
  EXPECT_EQ(masters._units.ShowCount(), 6);
  EXPECT_EQ(masters.剩余次数Text->text, "还剩:3次");
  EXPECT_EQ(hub.units[1]->text2->text, "剩余次数：<color=#32E04F>3</color>/3");
}

TEST(Midnight, EndsYesterdaysFightsBeforeTheyBegin) {
  Challenger game;
  Hold("挑战令", 9);
  game.TurnTo(1);
  OpenDoor(game, QuestType::功法特训);
  ChooseLevel(game, 1);
  game.Await<TeamSelectCanvas>();
  // The day turns while the team page is open. The master was chosen for the day before, so the
  // start must check once more and refuse.
  NetworkTime::AddHour(24);
  game.SendTeam();
  EXPECT_EQ(game.LastTold(), "今日已换领主");
  // The refused start leaves its pages open; they have to go before the hub is opened again.
  CanvasManager::singleton()->ClearAllUI();

  OpenDoor(game, QuestType::修行之塔);
  StupasTowerDetailCanvas& floors = ChooseTower(game, 1);
  // Tower 1 opens on day 2, which is when its page is opened. This step leads to day 3, so the
  // button must look at the day again.
  NetworkTime::AddHour(24);
  game.Tap(*floors.挑战按钮);
  EXPECT_EQ(game.LastTold(), "开放时间：星期二");
}

TEST(Hub, LeadsToTheRealmAndTheCampaign) {
  Challenger game(8);
  QuestCanvas& hub = OpenHub(game);
  // Doors 4 and 0 lie at opposite ends of the list, so it is scrolled before each of the two taps.
  hub.scrollRect->setNormalized({0, 0});
  game.run(0.5);
  game.Tap(*hub.units[4]->frame);
  game.Await<MiJinCanvas>().Close();
  game.Await<QuestCanvas>().scrollRect->setNormalized({0, 1});
  game.run(0.5);
  Campaign().SetNowDifficulty(难度::困难);
  game.Tap(*hub.units[0]->frame);
  EXPECT_TRUE(game.until([] { return WorldSystem::IsWorldMap(Scenes::active()); }));
  EXPECT_EQ(Campaign().NowDifficulty(), 难度::普通) << "of the hard levels, none is open yet";
}

TEST(TrainingByTaps, ASweepOrATipOnTheStageLeadsHome) {
  Challenger game;
  game.TurnTo(0);
  OpenDoor(game, QuestType::功法特训);
  ChooseLevel(game, 1);
  game.SendTeam();
  game.AwaitScene("Training");
  // Level 1 has to be won first, since a level not yet won offers no sweep.
  SlayAll(TrainingMap::singleton()->enemyBody);
  game.Await<SkillTrainingVictoryCanvas>().BackTrainingOnClick();
  // Expects the training page to be open or on its way and ends in the main scene, wherever it was
  // started from.
  const auto sweepAndGoHome = [&game] {
    ChooseLevel(game, 1);
    TeamSelectCanvas& page = game.Await<TeamSelectCanvas>();
    // Holds just the price of one sweep, so each round can pay for itself.
    Hold(page.跳过消耗物品So->Name, page.skipNeedCount);
    game.Tap(page.跳过Btn);
    game.Await<SkillTrainingVictoryCanvas>();
    game.tap("回宗门");
    game.AwaitHome();
  };
  sweepAndGoHome();
  // The fight and the sweep took one attempt each: 3 - 2 = 1.
  EXPECT_EQ(Training::AttemptsLeft(), 1);
  Campaign().GoToNewestMap();
  game.AwaitScene("World_S1");
  GoToTipComponent::GoToTip(TipType::功法特训);  // as the page of a team member offers
  sweepAndGoHome();

  // The second sweep took the last attempt and the team page would refuse now, so the stage is
  // entered directly.
  Arena::Enter("Training");
  game.AwaitScene("Training");
  SlayAll(TrainingMap::singleton()->playerBody);
  game.Await<SkillTrainingDefeatCanvas>().BackTrainingOnClick();
  game.Await<SkillTrainingCanvas>();
  GoToTipComponent::GoToTip(TipType::功法特训);  // as a member's page offers for missing essences
  // The training page belongs to the sect, so from the stage the tip must first load the main
  // scene and then open the page there.
  game.AwaitScene("Main");
  game.Await<SkillTrainingCanvas>();
  game.run(2, 0.1);
  game.tap("SkillTrainingCanvas/root/框/关闭");
  game.AwaitHome();
}

TEST(TrainingByTaps, WonLostAndHomeAgain) {
  Challenger game;
  game.TurnTo(0);
  OpenDoor(game, QuestType::功法特训);
  game.Await<SkillTrainingCanvas>();
  game.Look("training");
  ChooseLevel(game, 1);
  game.SendTeam();
  game.AwaitScene("Training");
  SlayAll(TrainingMap::singleton()->enemyBody);
  game.Await<SkillTrainingVictoryCanvas>();
  game.tap("SkillTrainingVictoryCanvas/root/框/按钮/返回");
  EXPECT_EQ(game.Await<SkillTrainingCanvas>().剩余次数Text->text, "还剩:2次");

  ChooseLevel(game, 2);
  // Level 2 has not been won yet, so there is nothing to sweep.
  EXPECT_FALSE(game.Await<TeamSelectCanvas>().跳过Btn->active());
  game.SendTeam();
  // The manager is null until the stage exists, hence the check before isBattle is read. Slaying
  // the team earlier would find no fight to lose.
  ASSERT_TRUE(game.until([] { return TrainingMapManager::singleton() && TrainingMapManager::singleton()->isBattle; }));
  game.run(1);
  SlayAll(TrainingMap::singleton()->playerBody);
  game.Await<SkillTrainingDefeatCanvas>().BackTrainingOnClick();
  // Only the win used an attempt, from 3 to 2; the defeat leaves the count alone.
  EXPECT_EQ(game.Await<SkillTrainingCanvas>().剩余次数Text->text, "还剩:2次");
  game.tap("SkillTrainingCanvas/root/框/关闭");
  game.AwaitHome();
}

TEST(TrainingByTaps, AttemptsAreReadAtTheStart) {
  Challenger game;
  game.TurnTo(0);
  OpenDoor(game, QuestType::功法特训);
  const std::string boss = game.Await<SkillTrainingCanvas>().getBelow<SkillTrainingUnit>()->bodyNameText->text;
  // Records levels 1 to 9 as won without a fight, which opens the tenth card and makes the ninth a
  // level to sweep.
  for (int level = 1; level < 10; ++level) Training::singleton()->ProgressLevel(boss, level);
  SkillTrainingOpenCanvas& levels = ChooseMaster(game);
  game.Look("levels");
  game.Tap(game.place(levels._units[8]->levelHint->object()));  // anywhere on its card
  EXPECT_TRUE(game.Await<TeamSelectCanvas>().跳过Btn->active());
  EXPECT_EQ(levels._units.ShowCount(), 10);
  // The attempts go while the team page is already open, so the start must read the count anew and
  // stay in the main scene.
  for (int used = 0; used < 3; ++used) Training::SpendAttempt();
  game.SendTeam();
  EXPECT_EQ(game.LastTold(), "今日挑战次数已用完");
  game.run(0.5);
  EXPECT_EQ(Scenes::active(), "Main");
}

TEST(TrainingByTaps, TheGluttonSlainWhileDigestingLosesUnderTheCamera) {
  Challenger game(1);
  // The team is a single disciple, so the fight hangs on this one.
  TrainingMapManager::SetBossBattleData({"", {game.Disciple(0)->characterData()->OnlyID}}, "饕餮", 1);
  Arena::Enter("Training");
  game.AwaitScene("Training");
  TrainingMapManager& manager = *TrainingMapManager::singleton();
  const Ref<Body> prey = manager.map->playerBody[0];
  // With its health locked the prey can't die, which would lose the fight before the boss is
  // slain.
  prey->character()->lockHealth = true;
  // Waits until the prey has shrunk below a twentieth of its size, the state in which the boss is
  // to fall.
  ASSERT_TRUE(game.until([&] { return prey->GetBodyScale().x < 0.05f; }, 60));
  // Noted before the kill, because the camera is expected to rest within 0.3 of where the boss
  // stood.
  const Vec3 place = manager.boss->gravityCenterPosition();
  Slay(manager.boss);
  game.Await<SkillTrainingVictoryCanvas>();
  // The victory must also give the swallowed disciple its full size back.
  EXPECT_FLOAT_EQ(prey->GetBodyScale().x, 1);
  EXPECT_LT((CameraManager::singleton()->cameraFollowPoint->position() - place).length(), 0.3f);
}

TEST(Tower, WonLostAndHomeAgain) {
  Challenger game;
  game.TurnTo(1);
  Hold("挑战令", 1);
  OpenDoor(game, QuestType::修行之塔);
  StupasTowerCanvas& towers = game.Await<StupasTowerCanvas>();
  game.Look("towers");
  for (int tower = 0; tower < 5; ++tower) EXPECT_EQ(towers._units[tower]->btn->interactable, tower == 0);
  Training::singleton()->esData.teamData.currentUseIndex = 3;  // another mode's
  game.Tap(*ChooseTower(game, 0).挑战按钮);
  game.Await<TeamSelectCanvas>();
  // The team page of the tower has to begin with the first team and not with index 3 set above.
  EXPECT_EQ(Training::singleton()->esData.teamData.currentUseIndex, 0);
  // The token vanishes after the page was opened, so the start itself has to check for it.
  Hold("挑战令", 0);
  game.SendTeam();
  EXPECT_EQ(game.LastTold(), "挑战令不足");

  Hold("挑战令", 2);
  const int stones = Held("灵石");
  game.SendTeam();
  game.AwaitScene("StupasTower");
  ASSERT_EQ(StupasTowerMap::singleton()->enemyBody.size(), 5u);
  game.run(6);
  game.Look("tower_fight");
  SlayAll(StupasTowerMap::singleton()->enemyBody);
  ASSERT_TRUE(game.until([] { return !Towers::singleton()->isBattle; }));
  EXPECT_EQ(Towers::GetProcess("辉煌之塔"), 1);
  EXPECT_EQ(Held("灵石"), stones + 100);
  game.Await<SkillTrainingVictoryCanvas>();
  game.run(1);
  game.Look("tower_won");
  game.tap("SkillTrainingVictoryCanvas/root/框/按钮/返回");

  StupasTowerDetailCanvas& floors = ChooseTower(game, 0);
  game.Look("floors");
  EXPECT_EQ(floors.选择层层级->text, "第2层");
  game.Tap(*floors.挑战令数量);
  game.Await<ShowMsgCanvas>();  // no shop sells them
  game.Look("tokens");
  game.Tap(game.place(floors.选择层层级->object()));
  game.Tap(*floors.挑战按钮);
  game.SendTeam();
  // The token is taken when the fight starts: of the 2 held, the won floor used one and this try
  // the other. The defeat then gives its token back, which makes 1.
  EXPECT_EQ(Held("挑战令"), 0);
  ASSERT_TRUE(game.until([] { return Towers::singleton() && Towers::singleton()->isBattle; }));
  game.run(1);
  SlayAll(StupasTowerMap::singleton()->playerBody);
  game.Await<SkillTrainingDefeatCanvas>();
  EXPECT_EQ(Held("挑战令"), 1);
  game.tap("回宗门");
  game.AwaitHome();
  // The floor must have been saved by the time of the win, as a crash leaves no later chance.
  game.crashAndRestart("Main");
  EXPECT_EQ(Towers::GetProcess("辉煌之塔"), 1);
}

TEST(Tower, TheFirstChestIsPaidAndTheTopIsTheLastFloor) {
  Challenger game;
  game.TurnTo(6);
  // Four floors done make the fifth the next one in 碧波之塔, while 大地之塔 is finished to its top.
  Climb("碧波之塔", 4);
  Climb("大地之塔", 100);
  // Both chests of each floor are claimed, so the finished tower has none left to offer.
  for (int level = 1; level <= 100; ++level)
    for (bool left : {true, false}) StupasConfigData::GetConfig("大地之塔", level).ClaimChest(left);
  Hold("挑战令", 1);
  const int tickets = Held("招募令");
  OpenDoor(game, QuestType::修行之塔);
  int clicks = 0;
  SoundManager::OnPlayUISound.add(&game, [&](AudioSource*) { ++clicks; });
  StupasTowerDetailCanvas& floors = ChooseTower(game, 2);
  EXPECT_EQ(clicks, 1) << "below the picture, too";
  // Each in its turn, also for who opens the second one first.
  game.tap("StupasTowerDetailCanvas/root/塔身/内容/5/右箱");
  EXPECT_EQ(clicks, 2);
  // On this floor the button opens chests: the first costs the only token, the second is free and
  // must leave the count at 0. Once both are open the page moves on to floor 6.
  for (const char* price : {"-1", "免费"}) {
    EXPECT_EQ(floors.选择层层级->text, "第5层");
    EXPECT_EQ(floors.挑战消耗->text, price);
    game.Look("chests");
    game.Tap(*floors.挑战按钮);
    game.Await<AwardItemsCanvas>().Close();
    game.run(0.5);
    EXPECT_EQ(Held("挑战令"), 0);
  }
  EXPECT_EQ(floors.选择层层级->text, "第6层");
  // A chest already opened returns false and pays nothing more.
  EXPECT_FALSE(StupasConfigData::GetConfig("碧波之塔", 5).ClaimChest(false));
  EXPECT_EQ(Held("招募令"), tickets + 3);

  game.tap("StupasTowerDetailCanvas/root/框/关闭");
  // The detail page must be the same object when it opens again, because floors is still read
  // below.
  ChooseTower(game, 4);
  game.Look("top");
  // Scrolling down to the base only moves the view; the chosen floor stays 100.
  floors.scrollView->OnShowMidIndex(0);
  game.Look("base");
  EXPECT_EQ(floors.选择层层级->text, "第100层");
  EXPECT_EQ(floors.挑战消耗->text, "已通关");
}

TEST(Tower, AFloorAlwaysFieldsTheSameGuards) {
  Challenger game(1);
  // Takes the second skill of each guard as the mark by which two line-ups are compared.
  const auto skills = [](int floor, 灵根Type root) {
    std::vector<std::string> names;
    for (const auto& guard : Towers::Guards({.towerLevel = floor, .灵根 = root}))
      names.push_back(guard->skillNames[1]->skillName);
    return names;
  };
  // Another root on the same floor changes nothing, but the next floor does: the choice depends on
  // the floor.
  EXPECT_EQ(skills(7, 灵根Type::金), skills(7, 灵根Type::水));
  EXPECT_NE(skills(7, 灵根Type::金), skills(8, 灵根Type::金));
}

TEST(Tower, AKillInTheMiddleGivesTheTokensBackOnce) {
  Challenger game(1);
  const int tokens = Held("挑战令");
  // Only the record of a fight with 2 tokens used is set; none are taken from the held ones. The
  // refund therefore shows as tokens + 2, and the second kill must not add to it.
  Towers::SetTowerBattleData(
      {.使用了多少挑战令 = 2, .towerName = "燃烧之塔", .team = {"", {}}, .bossName = "九尾妖狐"});
  for (int kill = 0; kill < 2; ++kill) {
    game.KillOnceSaved();
    EXPECT_EQ(Held("挑战令"), tokens + 2);
  }
}

TEST(Tower, WithNobodyLeftToFightTheTokensComeBack) {
  Challenger game(1);
  const int tokens = Held("挑战令");
  // No disciple has this ID, so the stage finds nobody to field and the fight ends in defeat.
  Towers::SetTowerBattleData(
      {.使用了多少挑战令 = 2, .towerName = "燃烧之塔", .team = {"", {424242}}, .bossName = "九尾妖狐"});
  Arena::Enter("StupasTower");
  game.Await<SkillTrainingDefeatCanvas>();
  // The defeat has already paid the tokens back, so a restart must not pay them again.
  game.KillOnceSaved();
  EXPECT_EQ(Held("挑战令"), tokens + 2);
}
