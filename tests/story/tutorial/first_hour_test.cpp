// LOOK=/tmp/look leaves a picture of every line that points at something, and of where the player got stuck.
#include <random>

#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/building.h"
#include "buildings/factory.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "buildings/halls/trading.h"
#include "core/developer.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/novice.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/raising/books.h"
#include "economy/draws/windows/draw_canvases.h"
#include "engine/files/files.h"
#include "engine/text/text.h"
#include "engine/world/scenes.h"
#include "notices/archive_mission_action.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "story/dialog/script.h"
#include "story/missions/mission_system.h"
#include "story/tutorial/game_process_manager.h"
#include "story/tutorial/stagecraft.h"
#include "ui/buildings/halls/warehouse_canvas.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/site_windows.h"
#include "ui/disciples/looks/wardrobe.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/mission_strip.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/sect/sect_guardian_stone_canvas.h"
#include "ui/sect/zong_men_mgr_canvas.h"
#include "ui/sect/zong_men_ming_zi_canvas.h"
#include "world/map/camera_manager.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

using enum GameProcessFlag;

// Counting starts at 100, so the pictures sort in the order they were taken. The counter lives in
// the mutable lambda; the game is held by reference and must outlive the novice.
void LookAtEachHole(Driver& game, Novice& novice, std::string name) {
  novice.beforeAnswer = [&game, name, count = 100]() mutable {
    if (DialogCanvas::singleton()->mask->active() || Scenes::active() != "Main")
      Snapshot(game, format("{0}_{1}", name, count++));
  };
}

// Starts at the title scene and hands the game to a novice, who plays by what is on the screen.
// The hook can be set in the constructor's body because the novice member is made by then.
struct NewGame : Driver {
  explicit NewGame(IntVec2 screen = {1080, 1920}) : Driver({.scene = "Start", .screen = screen}) {
    LookAtEachHole(*this, novice, toText(screen.y));
  }
  testing::AssertionResult Reaches(GameProcessFlag flag) { return Verdict(novice.PlayTo(flag)); }
  // Takes the picture before anything else moves, and adds the novice's whereabouts to the message
  // of a failed assertion.
  testing::AssertionResult Verdict(bool reached) {
    if (!reached) Snapshot(*this, "stuck");
    return testing::AssertionResult(reached) << novice.Whereabouts();
  }
  Novice novice{*this};
};

// Counts and saved marks are both checked: a gift made twice shows in the count, one whose mark
// was lost would be made again at the next start. Platforms are given twice. The stones for
// speeding up may have been spent, so for them there is only an upper bound.
void ExpectEachGiftOnce() {
  for (auto [name, count] :
       {std::pair{"灵树", 1}, {"锻石场", 1}, {"居所", 1}, {"农田", 1}, {"伙房", 1}, {"哨阁", 1}, {"修炼台", 2}}) {
    EXPECT_EQ(BuildESManager::singleton()->HasCount(name).buildingCount, count) << name;
    EXPECT_TRUE(PlayerData::GetPrefabsBool(format("剧情给建筑_{0}", name))) << name;
  }
  EXPECT_EQ(Held("挑战令"), 100);
  EXPECT_LE(Held("补天石"), 100);
}

// Stops at the moment the line is on the screen, unanswered. The text has to match in full, so a
// line changed in the story has to be changed here too.
testing::AssertionResult Hears(NewGame& game, std::string_view line) {
  return game.Verdict(game.novice.PlayUntil(
      [line] { return DialogCanvas::IsSpeaking() && DialogCanvas::singleton()->dialogData->talkStr == line; }));
}

void PlayThrough(IntVec2 screen) {
  NewGame game(screen);
  ASSERT_TRUE(Hears(game, "大部分的事情都可以用补天石加速咕！"));
  game.novice.Move();
  game.run(1);
  // A Ref turns empty when its object is destroyed, which is how the loop below notices that the
  // ruin has given way.
  const Ref<Building> stone = BuildManager::First("废弃的宗门守护石");
  game.tap(game.place(stone->object()));
  EXPECT_TRUE(game.until([&] { return !stone; }, 2)) << "once repaired, it answers like its bubble";
  ASSERT_TRUE(Hears(game, "师傅！我终于可以复兴宗门了！"));
  // Tapped while the talk is still going on: the hall must not open its window behind it.
  game.tap(game.place(BuildManager::First("废弃的宗门大殿")->object()));
  game.run(1);
  EXPECT_FALSE(IsOpen<AbandonedBuildCanvas>()) << "no window opens behind the talk";
  ASSERT_TRUE(Hears(game, "后面的就自己摸索吧咕！"));
  EXPECT_TRUE(ZongMenMgrCanvas::singleton()->弟子活动管理->active());
  ASSERT_TRUE(Hears(game, "咕咕！下一步就是给弟子建居所住了。"));
  game.novice.Move();
  game.run(1);
  const CameraManager& camera = *CameraManager::singleton();
  EXPECT_FLOAT_EQ(camera.orthographicSize(), camera.defaultOrthographicSize()) << "a place is chosen from afar";
  // The same line is spoken for two plots of land, so it has to be heard twice.
  for (int wasteland : {1, 2}) {
    ASSERT_TRUE(Hears(game, "想要打通前往野外的道路,请先清理这个地块吧"));
    game.novice.Move();
    EXPECT_TRUE(game.until(IsOpen<AbandonedBuildCanvas>, 2)) << wasteland;
  }
  ASSERT_TRUE(game.Reaches(监听修炼2个炼气满级弟子));
  ExpectEachGiftOnce();
  // Fills the slot of the first disciple, so that a lesson which always takes the first would find
  // nothing to teach.
  Roster().front()->ReplaceSkillData(Books::activeSlot, Book("雷击"));  // the lesson takes another pupil
  ASSERT_TRUE(game.Reaches(新手引导全部结束));
  ASSERT_TRUE(Hears(game, "嗯嗯，记下了。"));
  EXPECT_TRUE(game.Verdict(game.novice.PlayUntil(Novice::AtLeisure)));
  // No step may have ended merely because its waiting time ran out, even though the story would go
  // on after that.
  EXPECT_FALSE(game.logged("剧情等待超时"));
}

// Walks through the flags by number and kills the game at each. "settle" is the time between
// reaching the flag and the kill: with 0, whatever is not yet written at that moment is lost.
void PlayWithKills(double settle) {
  NewGame game;
  for (int flag = 1; flag <= static_cast<int>(新手引导全部结束); ++flag) {
    ASSERT_TRUE(game.Reaches(static_cast<GameProcessFlag>(flag)));
    // After many restarts each gift must still have been given once.
    if (flag == static_cast<int>(监听修炼2个炼气满级弟子)) ExpectEachGiftOnce();
    game.run(settle);
    game.crashAndRestart();
  }
  // The last flag has to survive the last kill as well.
  EXPECT_TRUE(game.Reaches(新手引导全部结束));
  EXPECT_TRUE(Hears(game, "嗯嗯，记下了。"));  // the library's reward was still unclaimed at the last kill
}

TEST(FirstHour, LeadsFromTheFirstScreenToTheFirstBook) { PlayThrough({1080, 1920}); }
TEST(FirstHour, DISABLED_OnATallPhone) { PlayThrough({1080, 2340}); }
TEST(FirstHour, DISABLED_OnATablet) { PlayThrough({1536, 2048}); }
TEST(FirstHour, SurvivesAKillAtEveryFlag) { PlayWithKills(0); }
TEST(FirstHour, DISABLED_SurvivesAKillSoonAfterEveryFlag) { PlayWithKills(1.1); }

TEST(FirstHour, GoesOnWithoutALostFile) {
  NewGame game;
  // Each pair names the flag at which the game is killed and the file that is gone at the next
  // start. One file is lost twice, at different steps.
  const std::pair<GameProcessFlag, const char*> losses[] = {
      {教程对话2, "gameProcess.json"},
      {教弟子收拾枯树, "KingdomManagerData.es3"},
      {监听领取收拾枯树任务, "ESMonoSaveManager_BodyManagerES_PlayerBodyManagerES.es3"},
      {监听领取清理碎石任务, "ItemData_SaveData.es3"},
      {宗门改名, "ItemData_SaveData.es3"},
      {建造锻石场, "BuildESManager.es3"}};
  for (const auto& [flag, file] : losses) {
    ASSERT_TRUE(game.Reaches(flag));
    game.run(1.1);
    // Removal, flush and crash follow each other without a frame between, in which the running
    // game could write the file again.
    Files::remove(file);
    Files::flush();
    game.crashAndRestart();
  }
  EXPECT_TRUE(game.Reaches(收集锻石));
  EXPECT_EQ(KingdomManager::singleton()->kingdomMgrData.kingdomLevel, 1);
}

TEST(LostFiles, LeaveRoomAndPricesAsTheBuildingsStand) {
  // The expected room of 30 and trading level 3 have to be worked out from the buildings, since
  // the files that held them are removed before the kill.
  GrownSect game({.level = 3, .buildings = {"居所", "居所", {"交易阁", 3}}});
  game.run(1.1);
  Files::remove("ESMonoSaveManager_BodyManagerES_PlayerBodyManagerES.es3");
  Files::remove("ESMonoSaveManager_TradingSystem_Trading.es3");
  Files::flush();
  game.Kill();
  game.run(0.1);
  EXPECT_EQ(BodyManagerES::singleton()->esData().MaxBodyCount, 30);
  EXPECT_EQ(TradingSystem::singleton()->esData->level, 3);
}

TEST(FirstHour, GoesOnWithAnOlderFile) {
  NewGame game;
  ASSERT_TRUE(game.Reaches(教程等待玩家抽取鸽笼弟子));
  // Puts the progress back to an early flag while the rest of the sect is further on; the steps in
  // between must cope with work that is already done.
  GameProcessData::SetProcessComplete(教程对话1);
  game.restart();
  ASSERT_TRUE(game.Reaches(宗门改名));
  game.run(1);
  // Takes the given tree away before it is built. The step that needs it has to provide it again,
  // or the player would be stuck.
  BuildESManager::singleton()->RemoveUnbuiltBuilding("灵树", 0, true);
  game.restart();
  EXPECT_TRUE(game.Reaches(建造灵树));
}

// The last lessons wait for the library, which some leave unbuilt for weeks.
TEST(FirstHour, TokensSpentInTheTowerAreNotTakenForLost) {
  NewGame game;
  ASSERT_TRUE(game.Reaches(宗门改名));
  KingdomManager::singleton()->kingdomMgrData.kingdomLevel = KingdomManager::修行之塔解锁等级;
  KingdomManager::singleton()->Save();
  // Ten of the 100 tokens are spent at a level that has the tower. If the restart took them for
  // lost and filled them up, the count would be 100 again instead of 90.
  PlayerItemData::SubCount("挑战令", 10, true);
  game.restart();
  ASSERT_TRUE(game.Reaches(开放招募功能并且引导招募));
  EXPECT_EQ(PlayerItemData::GetCount("挑战令"), 90);
}

TEST(FirstHour, DISABLED_SurvivesKillsAtAnyMoment) {
  NewGame game;
  // Seeded from the test runner, so a failing run can be repeated with the same seed.
  std::mt19937 chance(testing::UnitTest::GetInstance()->random_seed());
  const auto over = [] { return GameProcessData::IsProcessComplete(新手引导全部结束); };
  // Work that was not saved yet is lost with each kill, so he stays longer while he gets nowhere.
  for (int inVain = 0; !over(); game.crashAndRestart()) {
    const GameProcessFlag before = GameProcessData::GetProcessFlag();
    // The division comes before the shift: the upper bound is 30 for no or one vain round, 60 for
    // two or three, 120 for four or five. The lower bound stays at 8.
    int moves = std::uniform_int_distribution(8, 30 << inVain / 2)(chance);
    ASSERT_TRUE(game.Verdict(game.novice.PlayUntil([&] { return --moves < 0 || over(); })));
    // Progress is measured by the flag alone; one step forward sets the patience back to the
    // start.
    inVain = GameProcessData::GetProcessFlag() == before ? inVain + 1 : 0;
  }
}

// Each line is cut short by a kill when it is first heard. Talk may be lost; no gift and no button is.
TEST(FirstHour, DISABLED_SurvivesAKillInEveryLine) {
  NewGame game;
  std::set<std::string> heard;
  const auto over = [] { return GameProcessData::IsProcessComplete(新手引导全部结束); };
  // True only the first time a text is seen, because insert reports whether it was new. Lines
  // heard again after a restart are simply answered, so the loop gets on.
  const auto newLine = [&] {
    return DialogCanvas::IsSpeaking() && heard.insert(DialogCanvas::singleton()->dialogData->talkStr).second;
  };
  while (!over()) {
    ASSERT_TRUE(game.Verdict(game.novice.PlayUntil([&] { return over() || newLine(); })));
    if (GameProcessData::GetProcessFlag() == 监听修炼2个炼气满级弟子) ExpectEachGiftOnce();
    game.run(1.1);
    game.crashAndRestart();
  }
  ASSERT_TRUE(Hears(game, "嗯嗯，记下了。"));
  ASSERT_TRUE(game.Verdict(game.novice.PlayUntil(Novice::AtLeisure)));
  const MainCanvas& hud = stagecraft::Hud();
  // These are shown one by one as the story goes. A kill in the line that introduces one must not
  // leave it hidden for good.
  for (const Ref<Object>& button :
       {hud.建造按钮, hud.招募按钮, hud.震天鼓按钮, hud.弟子活动按钮, hud.藏宝阁按钮, hud.世界按钮父类, hud.商店按钮})
    EXPECT_TRUE(button->activeInTree()) << button->name;
}

TEST(Tutorial, RingsHoldTheWordsOfTheirButtons) {
  NewGame game;
  for (const auto& [line, path] :
       {std::pair{"再点击清理应该就能等待弟子前来工作了...", "AbandonedBuildCanvas/root/框/建造/字"},
        {"点击招募10次吧！", "DrawHumanCanvas/root/面板/框/十连抽/字"}}) {
    // Stops with the line still on the screen, so the ring around the button can be measured.
    ASSERT_TRUE(Hears(game, line));
    game.run(0.6);
    Snapshot(game, line);
    const Object& hole = *DialogCanvas::singleton()->mask;
    const Text& words = *game.at(path).get<Text>();
    // Chinese characters take 3 bytes each in UTF-8: six bytes are two letters.
    const float letters = static_cast<float>(words.text.size() / 3);
    const Vec2 away = game.place(words.object()) - game.place(hole);
    // The corner of the words farthest from the middle of the hole. Two letters of size 40 reach
    // 40 sideways and 20 upwards, plus the distance between the centres. The corner has to lie
    // within the radius, half the hole's width times its scale.
    const Vec2 corner{std::abs(away.x) + letters * words.size / 2, std::abs(away.y) + words.size / 2};
    EXPECT_LT(corner.length(), hole.rect()->size().x / 2 * hole.localScale().x) << words.text;
  }
}

TEST(Guides, ShowEachFeatureAndHandInputBack) {
  const std::pair<int, const char*> guides[] = {{3, "ShowSkinDrawCanvas"},
                                                {4, "SkillTrainingCanvas"},
                                                {5, "QuestCanvas"},
                                                {6, "StupasTowerCanvas"},
                                                {8, "MiJinCanvas"}};
  for (const auto& [level, window] : guides) {
    GrownSect game({.level = level, .disciples = 1, .items = {{"金丝绸", 40}}});
    Novice novice(game);
    LookAtEachHole(game, novice, format("guide{0}", level));
    // The level is reached while he is still placing buildings, so the guide has to wait until the
    // novice has left that.
    BuildEditCanvas::Edit();  // until he leaves it
    ASSERT_TRUE(game.until(BuildEditCanvas::IsEditing));
    SectGuardianStone::mOnSectLevel(level);
    // The guide of level 3 waits for a reward to be shown; the others come without one.
    if (level == 3) AwardItemsCanvas::ShowGranted("奖励", {"灵石", 1});
    ASSERT_TRUE(novice.PlayUntil(Script::Speaking));
    ASSERT_TRUE(novice.PlayUntil([] { return !Script::Speaking(); })) << novice.Whereabouts();
    EXPECT_TRUE(game.until([&] { return game.find(window); })) << window;
    EXPECT_TRUE(novice.PlayUntil(Novice::AtLeisure)) << novice.Whereabouts();
    EXPECT_FALSE(game.logged("剧情等待超时")) << level;
    // The guide has him draw a costume, but his own silk must not be used for it.
    EXPECT_EQ(Held("金丝绸"), 40) << "the bird pays for the costume";
  }
}

TEST(Guides, TheCostumesWaitForARewardAndThenForTheBareMap) {
  GrownSect game({.level = 3, .disciples = 1});
  SectGuardianStone::mOnSectLevel(3);
  // Restarts after the level was saved and before the guide has begun, so it has to be remembered.
  game.KillOnceSaved();
  stagecraft::Hud().DrawHumanBtnOnClick();
  ASSERT_TRUE(game.until(IsOpen<DrawHumanCanvas>));
  AwardItemsCanvas::ShowGranted("奖励", {"灵石", 1});
  ASSERT_TRUE(game.until(IsOpen<AwardItemsCanvas>));
  game.run(1);
  AwardItemsCanvas::singleton()->Close();
  // The reward is closed, but the window for drawing is still open, so two seconds have to pass in
  // silence. Only going back to the map lets the guide speak.
  game.run(2);
  EXPECT_FALSE(Script::Speaking());
  CanvasManager::singleton()->BackToHud();
  EXPECT_TRUE(game.until(Script::Speaking));
}

TEST(Guides, ComeBeforeTheNextMissionPresentsItself) {
  MissionData next{"广纳门徒：招募1次", ActionEnum::弟子招募, 1};
  GrownSect game({.level = 3, .disciples = 1});
  game.run(1);
  SectGuardianStone::mOnSectLevel(3);
  AwardItemsCanvas::ShowGranted("奖励", {"灵石", 1});
  game.run(1);
  MissionSystem::singleton()->AddMission(next, 1);
  MissionSystem::mOnMissionsChange();
  AwardItemsCanvas::singleton()->Close();
  const auto& strip = *MainCanvasMissionUIPanel::singleton();
  // Waits for whichever comes first; the next check then says which of the two it was.
  EXPECT_TRUE(game.until([&] { return Script::Speaking() || strip.WindowShows(); }));
  EXPECT_FALSE(strip.WindowShows()) << "who follows it is called away in the middle";
}

TEST(Tutorial, WhoQuitsWhileHeMakesTheMasterMeetsTheOneWhomHeConfirmsLater) {
  NewGame game;
  ASSERT_TRUE(game.Verdict(game.novice.PlayUntil(IsOpen<NieLianCanvas>)));
  // Quits with the face still unconfirmed. After the second try, the master in the sect and the
  // one in the save have to be the same.
  game.restart();
  ASSERT_TRUE(game.Reaches(捏脸));
  const KingdomManager& sect = *KingdomManager::singleton();
  EXPECT_EQ(sect.kingdomBody->characterData(), sect.kingdomMgrData.monsterData);
}

TEST(Tutorial, WhoQuitsBeforeHeTapsTheRepairedStoneFindsItStanding) {
  NewGame game;
  ASSERT_TRUE(Hears(game, "大部分的事情都可以用补天石加速咕！"));
  game.run(1.1);
  game.crashAndRestart();
  // The kill comes after the repair and before the tap on the stone; the talk goes on from there
  // with the stone already standing.
  ASSERT_TRUE(Hears(game, "师傅！我终于可以复兴宗门了！"));
  EXPECT_TRUE(stagecraft::First("宗门守护石"));
  ASSERT_TRUE(game.Reaches(建造灵树));
  EXPECT_EQ(Held("招募令"), 0) << "all ten were drawn";
}

TEST(Tutorial, AnotherRewardMeanwhileIsNotTakenForTheMissions) {
  NewGame game;
  ASSERT_TRUE(game.Verdict(game.novice.PlayUntil([&] { return game.logged("监听领取收拾枯树任务"); })));
  // A second reward window opens while the story waits for the mission's. Closing it must not
  // complete the step, which is why the claim itself is checked afterwards.
  AwardItemsCanvas::ShowGranted("时间宝箱", {{"灵石", 1}});
  ASSERT_TRUE(game.Reaches(监听领取收拾枯树任务));
  EXPECT_TRUE((stagecraft::Mission{0, 0}.IsClaimed())) << "who quits now is not offered it again";
}

TEST(Tutorial, ASiteThatWasNeverOrderedLeavesThePlayerHisMap) {
  NewGame game;
  ASSERT_TRUE(game.Reaches(教弟子收拾枯树));
  game.restart();
  // After the restart the site has no order, so the log entry shows that the story is waiting for
  // the mission, and the player has to be free to give the order himself.
  ASSERT_TRUE(game.Verdict(game.novice.PlayUntil([&] { return game.logged("监听领取收拾枯树任务"); })));
  EXPECT_TRUE(Novice::AtLeisure());
  const auto order = [](const char* debris) -> AbandonedBuilding& {
    auto& site = static_cast<AbandonedBuilding&>(*stagecraft::First(debris));
    // The comma starts the repair and then returns the site.
    return site.BeginRepair(), site;
  };
  const AbandonedBuilding& stump = order("清除枯木桩");
  // The timer runs once somebody works there. The small stone is then ordered ahead of its lesson,
  // which must not wait for a window that no longer opens.
  ASSERT_TRUE(game.until([&] { return stump.buildTimer() > 0; }, 60));
  order("清除小石头");
  EXPECT_TRUE(game.Reaches(监听领取清理碎石任务));
  EXPECT_FALSE(game.logged("剧情等待超时")) << "no lesson waits for the window of a stone that is ordered already";
}

TEST(Tutorial, GoesOnWhenANewBuildingIsStoredAwayBeforeItsReward) {
  NewGame game;
  ASSERT_TRUE(
      game.Verdict(game.novice.PlayUntil([] { return BuildManager::singleton() && stagecraft::First("灵树"); })));
  // Puts the tree away as soon as it stands, before its reward. The log line of the next step
  // shows that the story did not wait for it.
  Player::singleton()->RemoveBuild(stagecraft::First("灵树"));
  EXPECT_TRUE(game.Verdict(game.novice.PlayUntil([&] { return game.logged("进入剧情10 建造锻石场"); })));
}

// As after a night in which the wood was cut: he is sent to the tree, but leaves before he begins.
TEST(Tutorial, DoesNotWaitForAFellerWhoTurnsBack) {
  NewGame game;
  ASSERT_TRUE(game.Reaches(建造灵树));
  // Gives null until somebody has been assigned to the tree, so it serves as the condition to wait
  // for and as access to him.
  const auto feller = [] { return stagecraft::First("灵树")->workingSpaces.at(0)->TryGetWorker(); };
  ASSERT_TRUE(game.Verdict(game.novice.PlayUntil([] { return findInScene<Factory>()->HasJob() != nullptr; })));
  ASSERT_TRUE(game.until(feller, 30));
  // He has to be still on his way; otherwise the next two lines would interrupt work instead of
  // preventing it.
  ASSERT_NE(feller()->WorkState(), WorkState::working);
  findInScene<Factory>()->esdata->jobs.clear();
  feller()->ExitWork();
  EXPECT_TRUE(game.Verdict(game.novice.PlayUntil([&] { return game.find("DrumCanvas") != nullptr; })));
}

// A restart sends each disciple back to where he worked last, with or without a job there.
TEST(Tutorial, WhoFindsNoJobAtHisWorkshopIsFreeForTheNext) {
  for (const char* workshop : {"灵树", "锻石场", "农田"}) {
    GrownSect game({.buildings = {workshop}, .disciples = 1});
    game.run(1);
    Worker& worker = *game.WorkerOf(0);
    worker.DispatchWork(game.Find(workshop), 0, LockWorkSpaceType::临时工作);
    // Sent to a workshop without a job, he has to leave it by himself. If he stayed bound to it,
    // he could not be assigned to the job queued next.
    ASSERT_TRUE(game.until([&] { return !worker.workingSpace(); }, 60));
    Queue(*game.Find<Factory>(workshop));
    EXPECT_TRUE(game.until([&] { return worker.workingSpace(); }, 60)) << workshop;
  }
}

// Disciples can be sent away before the tree and again after the library's mission is taken; in
// between the story needs them.
TEST(Tutorial, NobodyIsDismissedBeforeTheStoneIsRaised) {
  GrownSect game({.disciples = 2});
  const CharacterData& disciple = *game.Disciple(0)->characterData();
  EXPECT_TRUE(CharacterEx::弟子是否可以遣返(disciple));
  GameProcessData::SetProcessComplete(建造灵树);
  EXPECT_FALSE(CharacterEx::弟子是否可以遣返(disciple));
  GameProcessData::SetProcessComplete(接建造藏经阁任务);
  EXPECT_TRUE(CharacterEx::弟子是否可以遣返(disciple));
}

// Lets the step after this flag begin.
void GoBackTo(GrownSect& game, GameProcessFlag flag) {
  GameProcessData::SetProcessComplete(flag);
  // Marking the flag is not enough: the manager has to be told that no step is running, and then
  // gets half a second to begin the next.
  GameProcessManager::singleton()->processRunning = false;
  game.run(0.5);
}

TEST(Tutorial, AsksToConfirmTheNameOnceItsBoardIsThere) {
  GrownSect game;
  GoBackTo(game, 给与补天石来加速修复宗门守护石);
  Novice novice(game);
  const Text& hint = *DialogCanvas::singleton()->点击对话框继续;
  ASSERT_TRUE(novice.PlayUntil([&] { return std::string(hint.text) == "【起名后点击确认继续】"; }))
      << novice.Whereabouts();
  EXPECT_TRUE(game.until(IsOpen<ZongMenMingZiCanvas>, 2));
}

TEST(Tutorial, GoesOnWhenManagementWasResearchedBeforeARestart) {
  for (bool collected : {false, true}) {
    GrownSect game({.disciples = 1, .missions = true});
    GoBackTo(game, 修复宗门大殿);
    // Holds the function, not the object, so each call asks for the hall that exists at that
    // moment.
    const auto hall = SectBasilicaSystem::singleton;
    hall()->BuildingTechNode(*hall()->GetTechNodeNodeData(科技树类型::宗门建设, "宗门管理"), 1);
    // Far more time than the one second needed, so the research is finished. In the first round it
    // is left uncollected before the restart, in the second it is collected; both have to count.
    ASSERT_TRUE(hall()->CurrentBuildingTechTimeRight(1e6));
    if (collected) hall()->CompleteCurrentBuildingTech();
    game.Restart();
    game.run(1);
    EXPECT_TRUE(GameProcessData::IsProcessComplete(解锁宗门管理)) << collected;
  }
}

// Takes the building out of the player's keeping first and only then destroys the object.
void PutAway(Building* building) {
  Player::singleton()->RemoveBuild(building);
  building->DestroySelf(false);
}

TEST(Tutorial, TheStoneIsNotRaisedBeforeItsTurn) {
  for (GameProcessFlag flag : {监听建造修炼台任务, 监听修炼2个炼气满级弟子}) {
    // Materials enough for the stone, so a refusal can only come from the story.
    GrownSect game({.items = {{"灵石", 2000}, {"灵木", 20}, {"锻石", 20}}});
    game.run(0.5);
    GameProcessData::SetProcessComplete(flag);
    Building* stone = game.Find("宗门守护石");
    const bool itsTurn = flag == 监听修炼2个炼气满级弟子;
    EXPECT_EQ(Player::singleton()->CanLevelUp(stone), itsTurn);
    // Opens the stone's window, which has to give the same answer as CanLevelUp: a hint before its
    // turn, the button for raising it afterwards.
    stone->EnterInteraction();
    game.run(1);
    EXPECT_EQ(Says("先做完鸽老交代的任务，再来升级。"), !itsTurn);
    ASSERT_EQ(Says("升级守护石"), itsTurn);
  }
}

TEST(Tutorial, TheBagOpensForSellingWhateverTheStepForbids) {
  GrownSect game({.disciples = 1});
  GameProcessData::SetProcessComplete(查看弟子心情值);
  game.Restart();
  game.run(2);
  game.tap("MainCanvas/root/宗门/底/藏宝阁");
  EXPECT_TRUE(game.until(IsOpen<WarehouseCanvas>));
}

TEST(Tutorial, WithoutPillsThePlatformsTrainTwoInTime) {
  GrownSect game({.buildings = {"修炼台", "修炼台"}, .disciples = 2, .traits = false, .missions = true});
  GoBackTo(game, 监听建造修炼台任务);
  const auto mission =
      MissionSystem::singleton()
          ->archiveMissionActions[MissionSystem::KeyOf(MissionSystem::singleton()->FindMission(14, 1))];
  // Stops at completion or after 90 simulated minutes, in steps of 0.2 seconds. Two disciples and
  // two platforms have to manage it without pills.
  for (int minutes = 0; minutes < 90 && !mission->isComplete(); ++minutes) game.run(60, 0.2);
  EXPECT_TRUE(mission->isComplete());
}

TEST(Tutorial, DoesNotWaitForTwoWhenOnlyOneCanTrain) {
  GrownSect game({.disciples = 2, .traits = false});
  // With this talent one of the two cannot train. The step has to notice that when it begins and
  // be complete within the half second of GoBackTo.
  game.Disciple(0)->characterData()->talents.push_back("灵力丧失");
  GoBackTo(game, 监听建造修炼台任务);
  EXPECT_TRUE(GameProcessData::IsProcessComplete(监听修炼2个炼气满级弟子));
}

TEST(Tutorial, GoesOnWithoutAKitchenThatWasPutAway) {
  GrownSect game;
  GoBackTo(game, 收集水稻);
  // The reward window holds the story back while the kitchen is finished and put away again, so
  // the step finds no kitchen when it goes on.
  AwardItemsCanvas::ShowGranted("奖励", {"灵石", 1});
  game.run(1);
  Building* kitchen = game.Build("伙房");
  ActionHandler::TriggerAction(ActionEnum::建筑完成, {"伙房", 1});
  PutAway(kitchen);
  EXPECT_TRUE(Novice(game).PlayTo(清理地块));
}

TEST(Tutorial, WhoQuitsAtTheKitchensRewardHearsItsTalkAtTheNextStart) {
  GrownSect game({.buildings = {"伙房"}});
  GameProcessData::SetProcessComplete(建造伙房);
  const auto hears = [&game](std::string_view line) {
    // A new novice for each call; the line is copied into the condition as a view of the literal.
    return Novice(game).PlayUntil(
        [line] { return DialogCanvas::IsSpeaking() && DialogCanvas::singleton()->dialogData->talkStr == line; });
  };
  game.Restart();
  EXPECT_TRUE(hears("原来如此，那还挺方便的，终于能跟大家坐一起吃饭了啊。"));
  EXPECT_TRUE(Novice(game).PlayTo(清理地块));
}

TEST(Tutorial, WhoIsBeyondTheKitchenHearsNothingOfItAgain) {
  GrownSect game({.buildings = {"伙房", "修炼台", "修炼台"}});
  GameProcessData::SetProcessComplete(监听建造修炼台任务);
  game.Restart();
  // Five seconds without a word: the buildings and the flag together say that the talk is long
  // past.
  EXPECT_FALSE(game.until([] { return DialogCanvas::IsSpeaking(); }, 5));
}

TEST(Tutorial, TheArrowPointsAtTheShopUntilTheBuildingIsOrdered) {
  GrownSect game({.buildings = {"灵树"}});
  // Finishes the tree, so the step that asks for it has nothing to point at, while the building of
  // the other step has not been ordered yet.
  Player::singleton()->LevelUpBuild(game.Find("灵树"));
  for (const auto& [step, points] : {std::pair{&Course::Course8, false}, {&Course::Course10, true}}) {
    step({unowned, [] {}});
    EXPECT_EQ(stagecraft::Hud().提示点击建造按钮->active(), points);
  }
}

TEST(Tutorial, AMissionThatItPaysItselfIsPaidOnce) {
  GrownSect game({.missions = true});
  // The second visit is a step repeated after a restart. The sum has to stay at 500 and not become
  // 1000.
  for (int visit : {1, 2}) {
    Course::CompleteMission(3, 1);
    EXPECT_EQ(Held("灵石"), 500) << visit;
  }
}

TEST(Tutorial, WhoQuitsBeforeHeClaimsTheRaisedStoneIsPaid) {
  GrownSect game({.level = 2, .missions = true});
  // The sect is at level 2 already, so the stone was raised but its reward not claimed. Beginning
  // the next step has to pay the 2000.
  GoBackTo(game, 监听修炼2个炼气满级弟子);
  EXPECT_EQ(Held("灵石"), 2000);
}

TEST(Tutorial, AJumpEndsTheRunningStep) {
  if (!developerBuild) GTEST_SKIP() << "only developers jump";
  NewGame game;
  // Jumps in the middle of a line, so there is a running script to end. It must not speak again a
  // second later, nor put the flag back.
  ASSERT_TRUE(game.Verdict(game.novice.PlayUntil(Script::Speaking)));
  GameProcessManager::singleton()->JumpProcess(新手引导全部结束);
  EXPECT_TRUE(Novice::AtLeisure());
  game.run(1);
  EXPECT_FALSE(DialogCanvas::IsSpeaking());
  EXPECT_EQ(GameProcessData::GetProcessFlag(), 新手引导全部结束);
}

}  // namespace
