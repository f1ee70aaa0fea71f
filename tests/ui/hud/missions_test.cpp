/*
 * Checks the mission strip, the paper that unrolls from it, the payment of rewards, and the jumps
 * that lead the player to a building, a window or a disciple. Missions are added through
 * OwnMissions, progress comes from ActionHandler::TriggerAction or from real changes to the sect,
 * and the result is read from the cards, the paper and the held items. The later tests call
 * GoToTipComponent, mostly directly, and look at where the view went, which building was entered
 * or which message was told. Where both exist, OwnMissions is declared before the sect, so it is
 * destroyed after it and its mission data outlives the game.
 */
#include "audio/sound_manager.h"
#include "buildings/abandoned_building.h"
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "buildings/halls/watchtower.h"
#include "data/items/player_item_data.h"
#include "disciples/body_manager.h"
#include "economy/draws/windows/draw_canvases.h"
#include "engine/sound/audio_source.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/scroll_view.h"
#include "modes/campaign/world_system.h"
#include "notices/archive_mission_action.h"
#include "notices/game_process.h"
#include "sect/kingdom_manager.h"
#include "sect_with_hud.h"
#include "story/missions/mission_system.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/placing/building_canvas.h"
#include "ui/hud/general_mission_canvas.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/mission_strip.h"
#include "ui/hud/player_is_free.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/tooltips.h"
#include "world/player.h"
#include "world/units/body.h"

namespace {

using GoTo = GoToTipComponent;

MainCanvasMissionUIPanel& Strip() { return *MainCanvasMissionUIPanel::singleton(); }
GeneralMissionCanvas& Paper() { return *Strip().GeneralMissionCanvas; }

// Reads the cards in the order of the object tree, which the tests take as the order on the strip.
// A card is named after the part of the mission's name before the colon, so "跑腿：完成1次委托" gives
// "跑腿".
Words Cards() {
  Words titles;
  for (auto* card : Strip().任务按钮->object().allBelow<SimpleKroBehaviour>()) titles.push_back(card->object().name);
  return titles;
}

// Beside the claimed ones of a grown sect.
struct OwnMissions {
  // A deque keeps earlier elements in place when more are pushed at the end, so a mission already
  // handed to the system is not moved by the next Add.
  std::deque<MissionData> all;
  // The name holds title and description, split by a full-width colon. Note that what and times
  // change places on their way into MissionData.
  std::shared_ptr<ArchiveMissionAction> Add(std::string name, ActionEnum kind, std::string what = {}, int times = 1) {
    return Add({std::move(name), kind, times, std::move(what)});
  }
  // The reward is set before the mission is registered, and listeners are told only afterwards, so
  // the strip first sees it complete. The fixed reward of 3 tokens is what the sums in the tests
  // rest on. The action is looked up by key so that the caller can follow its progress.
  std::shared_ptr<ArchiveMissionAction> Add(MissionData mission) {
    all.push_back(std::move(mission));
    all.back().奖励 = {{PlayerItemData::GetItemSO("招募令"), 3}};
    MissionSystem::singleton()->AddMission(all.back(), 1);
    MissionSystem::mOnMissionsChange();
    return MissionSystem::singleton()->archiveMissionActions[MissionSystem::KeyOf(all.back())];
  }
};

TEST(MissionStrip, ShowsSixMissionsAndTheStory) {
  SectWithHud game({.halls = false, .missions = true});
  // Brings the strip up to date at once, so the cards can be read without running any time.
  Strip().Flush();
  EXPECT_EQ(Cards(), (Words{"宗门故事", "清理枯木", "清理碎石", "新的宗门", "种植灵树", "采集灵木", "开采锻石"}));
  EXPECT_TRUE(game.at("宗门故事/Image").get<Image>()->keep) << "beasts are wider than the other missions' round icons";
  game.run(1.5);
  game.Look("strip");
  game.Tap("纸带/题");
  EXPECT_EQ(Paper().任务描述->text, "清除1个枯木桩") << "the strip's heading opens the first";
  game.tap("任务纸/root/轴/关闭");
  game.run(0.4);
  const Rect& strip = Strip().任务按钮->rect();
  // Twenty pixels in from the right end of the strip, past the last card. Only the heading and the
  // cards themselves may open the paper.
  game.tap(strip.toScreen({strip.area().max.x - 20, 0}));
  game.run(0.4);
  EXPECT_FALSE(game.find("任务纸")) << "the paper's end, beside the last, does not";

  const Vec2 card = game.place(game.at("采集灵木/进度"));  // its count belongs to it, too
  game.hand = Hand::slow;
  // A slow hand taps twice on the same card. The second tap must not close the paper that the
  // first one opened, and the checks below read from it.
  for (int tap = 0; tap < 2; ++tap) game.Tap(card, 0.15);
  game.hand = Hand::quick;
  // Two of the three are gathered while the paper is open. The card has to count along, but the
  // red dot must wait until the mission is finished.
  ActionHandler::TriggerAction(ActionEnum::采集资源, {"灵木", 2});
  EXPECT_EQ(game.at("采集灵木/进度/text").get<Text>()->text, "2/3");
  EXPECT_FALSE(game.find("采集灵木/Image/红点"));
  EXPECT_EQ(Paper().任务描述->text, "采集3份灵木");
  EXPECT_FALSE(PlayerIsFree()) << "a reward would open over it";
  game.tap("任务纸/root/轴/奖励/物品");
  game.run(0.4);
  EXPECT_TRUE(game.find("ShowMsgCanvas"));
  game.Look("mission");
  // The first tap puts away the item's message and the second the paper beneath it, one layer for
  // each tap.
  for (int i = 0; i < 2; ++i) game.tap(Vec2{540, 200}), game.run(0.4);
  EXPECT_FALSE(game.find("任务纸"));

  const int tokens = Held("招募令");
  WorldSystem::singleton()->esData.UpdateNowLevel(难度::普通, 1, 5);
  // Flushed twice in a row on purpose: the finished mission must still be offered and paid once,
  // for 5 tokens.
  Strip().Flush();
  Strip().Flush();
  game.run(1);
  game.tap("领取");
  game.run(2);
  EXPECT_EQ(Held("招募令"), tokens + 5);
  EXPECT_FALSE(game.find("任务纸"));
}

TEST(MissionStrip, ASlowDoubleTapOpensWhatLiesBesideAMissionButNothingBelowItsCross) {
  OwnMissions missions;
  SectWithHud game({.buildings = {"灵树"}});
  missions.Add("跑腿：完成1次委托", ActionEnum::委托);
  game.run(1.5);
  const Vec2 card = game.place(game.at("跑腿/Image"));
  // The paper has already unrolled by itself by now. Two taps 0.3 seconds apart on the card beside
  // it must still end with the paper open, and not with one tap undoing the other.
  game.tap(card), game.run(0.3), game.tap(card), game.run(1);
  ASSERT_TRUE(game.find("任务纸"));
  const Vec2 cross = game.place(game.at("任务纸/root/轴/关闭"));
  const Vec2 tree = Camera::main()->screenToWorld(game.Aim(*game.Find("灵树")));
  // Moves the view so that the tree comes to lie under the cross. The shift is the distance from
  // the point now under the cross to the tree, added to the tree's own position, which is taken as
  // the present centre of the view.
  CameraManager::singleton()->cameraFollowPoint->setPosition(tree + tree - Camera::main()->screenToWorld(cross));
  // The first tap closes the paper, the second follows after 0.3 seconds and must reach nothing,
  // and the third, a second later, opens the tree. The check at the top of the loop covers the
  // taps before it.
  for (const double later : {0.3, 1., 1.}) {
    EXPECT_TRUE(game.entered.empty());
    game.tap(cross);
    game.run(later);
  }
  EXPECT_EQ(game.entered.size(), 1u);
}

TEST(MissionStrip, OffersAFinishedMissionUntilItIsPaidOnce) {
  OwnMissions missions;
  SectWithHud game;
  const auto mission = missions.Add("广纳门徒：招募1次", ActionEnum::弟子招募);
  missions.Add("跑腿：完成1次委托", ActionEnum::委托);
  const int held = Held("招募令");
  game.run(1.5);
  game.tap("任务纸/root/轴/关闭");
  ActionHandler::TriggerAction(ActionEnum::弟子招募);
  // The finger is held down while the reminder falls due. It must wait for the release, because
  // otherwise it would slip in under a tap that was meant for something else.
  game.press({1070, 1000});
  game.run(2);
  EXPECT_FALSE(game.find("GeneralMissionCanvas")) << "what the finger is about to tap would open below it";
  game.release();
  game.run(2);
  game.Look("reminder");
  // A tap beside the reminder does not dismiss it, which the assertion below confirms.
  game.tap(Vec2{540, 200});
  game.run(0.4);
  ASSERT_TRUE(game.find("GeneralMissionCanvas"));
  game.CloseWindows();
  game.run(1);

  Words answered;
  GeneralMissionCanvas::tempCloseCallback().add(&game, [&](const std::string& title) { answered.push_back(title); });
  game.tap("领取");
  // Asks for the same reward again straight after the tap. The count must rise by 3 and not by 6,
  // and the callback above must hear the title only once.
  Strip().领取奖励(mission);
  game.run(3);
  EXPECT_EQ(Held("招募令"), held + 3);
  EXPECT_EQ(answered, Words{"广纳门徒"});
  EXPECT_EQ(AwardItemsCanvas::singleton()->titleText->text, "任务完成：广纳门徒");

  // The next one becomes the first card, and so presents itself, once.
  AwardItemsCanvas::singleton()->Close();
  game.run(1);
  EXPECT_EQ(Cards(), (Words{"宗门故事", "跑腿"}));
  ASSERT_TRUE(game.find("任务纸"));
  game.tap("任务纸/root/轴/关闭");
  game.run(1);
  game.CloseWindows();
  EXPECT_FALSE(game.find("任务纸"));

  // Claimed in the strip's own window.
  ActionHandler::TriggerAction(ActionEnum::委托);
  // Clicks the picture of the last card through the event system and not with the finger, so the
  // click reaches it whatever may lie above.
  EventSystem::click(*Strip().任务按钮->object().allBelow<SimpleKroBehaviour>().back()->object().find("Image"));
  game.run(2);
  EXPECT_FALSE(game.find("GeneralMissionCanvas"));
  game.tap("领取");
  game.run(0.07);  // the reward may still be loading: no flash between two dark windows
  EXPECT_GT(game.at("任务纸/遮罩").get<AlphaGroup>()->alpha, 0.8f);
  game.run(1);
  EXPECT_FALSE(game.find("任务纸"));
  // Two missions of 3 tokens each have been paid by now, so a reward given twice or left out shows
  // up in this sum.
  EXPECT_EQ(Held("招募令"), held + 6);
}

TEST(MissionStrip, ADoubleTapBesideItsPaperReachesNothingBehind) {
  OwnMissions missions;
  SectWithHud game;
  missions.Add("广纳门徒：招募1次", ActionEnum::弟子招募);
  game.run(1.5);
  ASSERT_TRUE(game.find("任务纸"));
  const Vec2 button = game.place(*game.hud().招募按钮);
  // The first tap closes the paper. The second, 0.1 seconds later, falls on the draw button that
  // has just been uncovered and must not press it, so the HUD has to remain usable with no window
  // above it.
  for (int tap = 0; tap < 2; ++tap) game.tap(button), game.run(0.1);
  game.run(1);
  EXPECT_FALSE(game.find("任务纸"));
  EXPECT_TRUE(game.hud().effective());
}

TEST(MissionStrip, RemindsNobodyWhoIsOnTheWayToABuilding) {
  OwnMissions missions;
  SectWithHud game({.buildings = {"灵树"}});
  // Two ways of setting out for the same building, by finger and by a jump. The mission is
  // finished just after leaving, when the view is still travelling.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"a tap", [&] { game.tap(game.Aim(*game.Find("灵树"))); }}, {"前往", [] { GoTo::GotoBuilding("灵树"); }}};
  for (const auto& [way, go] : ways) {
    SCOPED_TRACE(way);
    missions.Add(way, ActionEnum::弟子招募);
    game.run(1.5);
    game.Tap("任务纸/root/轴/关闭");
    game.entered.clear();
    go();
    ActionHandler::TriggerAction(ActionEnum::弟子招募);
    game.run(1);
    EXPECT_EQ(game.entered.size(), 1u);
    EXPECT_FALSE(game.find("GeneralMissionCanvas"));
    game.CloseWindows();
    game.run(1);
    // The reminder held back during the trip comes once the building's window is closed. Claiming
    // it here also clears the strip, so the second way starts under the same conditions.
    game.Tap("GeneralMissionCanvas/root/轴/领取");
    game.TakeReward();
    game.run(1);
    game.Tap("任务纸/root/轴/关闭");  // the story is the first card now
  }
}

TEST(MissionStrip, CountsWhatTheSectHasUntilItIsEnough) {
  OwnMissions missions;
  SectWithHud game({.level = 3, .disciples = 2});
  const auto platforms = missions.Add({"两张蒲团：建造2座修炼台", ActionEnum::建筑完成, 1, "修炼台", 2});
  const auto pupils =
      missions.Add({"师兄师弟：2名弟子达到炼气期10层", ActionEnum::弟子升级, 1, "", 2, 10, 境界::炼气期});
  game.run(1.5);
  game.Tap("任务纸/root/轴/关闭");
  // The frame comes first because the cards are compared with the sect as it stands after the
  // latest change.
  const auto counts = [&] {
    game.frame();
    return game.TextAt("两张蒲团/进度/text") + " " + game.TextAt("师兄师弟/进度/text");
  };
  EXPECT_EQ(counts(), "0/2 0/2");

  Building* first = game.Build("修炼台");
  Stage& stage = game.Disciple(0)->characterData()->stage;
  // Eight levels and a full bar of experience must amount to what nine levels give the recruits
  // further down: level 10, which the mission asks for. So both ways of rising are covered.
  stage.AddLevel(8);
  stage.AddExp(stage.maxExp(), true);
  EXPECT_EQ(counts(), "1/2 1/2");
  game.Look("half");
  // He moves on to the next stage, where his level within the stage no longer says 10, and the
  // platform becomes a building site. Neither may drop out of the count.
  stage.AddStageNum(true);
  Player::singleton()->LevelUpBuild(first);
  EXPECT_EQ(counts(), "1/2 1/2") << "who rises further still counts";

  // While a mission is unfinished its count follows the sect downwards too: one disciple leaves
  // and 1/2 becomes 0/2, with the platform's count untouched.
  Player::singleton()->RemoveBody(game.Disciple(0)->characterData());
  EXPECT_EQ(counts(), "1/2 0/2");
  for (const char* shown : {"1/2 1/2", "1/2 2/2"}) {
    const auto master = BodyManager::CreateBodyCharacterData();
    master->stage.AddLevel(9);
    game.Recruit(master);
    EXPECT_EQ(counts(), shown);
  }
  Building* second = game.Build("修炼台");
  game.frame();
  // Completion has to be noticed before the platform is taken away again, which is why a frame
  // runs in between. After that the count is frozen at 2/2.
  EXPECT_TRUE(platforms->isComplete() && pupils->isComplete());
  Player::singleton()->RemoveBuild(second);
  EXPECT_EQ(counts(), "2/2 2/2") << "what is done stays done";
}

TEST(MissionStrip, TellsThatTenDrawsAtOnceCountAsOne) {
  OwnMissions missions;
  SectWithHud game;
  missions.Add("广纳门徒：招募弟子3次", ActionEnum::弟子招募, "", 3);
  game.run(1.5);
  // The remark after the comma is not part of the mission as it was added, so it is put on for
  // display.
  EXPECT_EQ(Paper().任务描述->text, "招募弟子3次，十连只算一次");
}

TEST(MissionStrip, PaysWhatIsFinishedBehindSixLongOnes) {
  OwnMissions missions;
  SectWithHud game;
  // Six unfinished missions fill the places beside the story. The seventh, once finished, has to
  // move to the front, and the last of the six drops off the strip so that its reward can be
  // reached.
  for (const char* title : {"一", "二", "三", "四", "五", "六"})
    missions.Add(title + std::string("：完成9次委托"), ActionEnum::委托, "", 9);
  missions.Add("广纳门徒：招募1次", ActionEnum::弟子招募);
  ActionHandler::TriggerAction(ActionEnum::弟子招募);
  game.run(1);
  EXPECT_EQ(Cards(), (Words{"宗门故事", "广纳门徒", "一", "二", "三", "四", "五"}));
}

TEST(MissionStrip, PointsAtTheBuildingAndLeadsThere) {
  OwnMissions missions;
  SectWithHud game({.buildings = {"农田"}});
  missions.Add("种植粮食：收获9份水稻", ActionEnum::采集资源, "水稻", 9);
  game.run(1);
  game.tap("任务纸/root/轴/关闭");
  game.run(0.4);
  ASSERT_TRUE(game.Shows(Strip().箭头));
  // The arrow belongs half a unit above the top of the field. It is compared on screen, within one
  // pixel, since the arrow is part of the interface and the field part of the world.
  const Vec2 above = Camera::main()->worldToScreen(game.Find("农田")->TopPosition() + Vec3{0, 0.5f});
  EXPECT_LT((Strip().箭头->position().xy() - above).length(), 1);
  game.Look("arrow");

  game.tap("种植粮食/Image");
  game.run(0.4);
  game.tap("前往");
  game.run(1);
  EXPECT_EQ(game.entered, std::vector{game.Find("农田")});
  EXPECT_FALSE(game.find("任务纸"));
}

TEST(MissionStrip, ItsPaperRollsUpSilentlyForTheWindowThatComes) {
  OwnMissions missions;
  SectWithHud game;
  missions.Add("广纳门徒：招募9次", ActionEnum::弟子招募);
  // Loads the draw window in advance and hides it, so the jump below finds it ready and the
  // paper's closing and the window's opening fall together.
  DrawHumanCanvas::GetSingleton({unowned, [](DrawHumanCanvas& page) { page.object().setActive(false); }});
  game.run(4);  // silent until then
  std::vector<AudioSource*> played;
  SoundManager::OnPlaySound.add(&game, [&](AudioSource* source) { played.push_back(source); });
  game.tap("前往");
  ASSERT_FALSE(played.empty());
  // Several sounds may have been started, but just one may still be playing: if the paper's own
  // sound ran on as well, the count would be 2.
  EXPECT_EQ(std::ranges::count_if(played, &AudioSource::playing), 1);
}

TEST(GoTo, SaysWhyItCannot) {
  SectWithHud game({.halls = false});
  GameProcessData::SetProcessComplete(GameProcessFlag::收集木头);
  // Each row pairs a jump that must fail with the exact text told for it, down to the leading
  // space in one of them. The lambdas capture nothing, so plain function pointers can hold them.
  const std::pair<void (*)(), const char*> cases[] = {
      {[] { OnGoToTip(TipType::宗门通行证); }, "还未解锁通行证"},
      {[] { GoTo::GoToTip(TipType::商城灵石); }, "还未解锁商城"},
      {[] { GoTo::GoToTip(TipType::秘境); }, "秘境暂未解锁"},
      {[] { GoTo::GoToTip(TipType::下山历练); }, "下山历练暂未开放"},
      {[] { GoTo::GoToTip(TipType::炼丹殿); }, "需要先建造炼丹殿"},
      {[] { GoTo::GoToTip(TXZTaskType::完成功法研习); }, "功法研习暂未解锁"},
      {[] { GoTo::GoToTip(TXZTaskType::领取生产物品); }, "需要先建造生产建筑"},
      {[] { GoTo::GotoFactory("灵木"); }, "没有找到灵树建筑,需要先建造灵树"},
      {[] { GoTo::GotoFactory("补天石"); }, " 还未达到建筑条件"},
      {[] { GoTo::MoveToBody(nullptr); }, "未找到该角色"},
  };
  for (const auto& [ask, answer] : cases) {
    ask();
    // Emptying the list after each question also shows that a refusal is told once and not
    // followed by a second message.
    EXPECT_EQ(std::exchange(game.told, {}), Words{answer});
  }
  for (const auto& [type, level] : {std::pair{TipType::功法特训, 4}, {TipType::秘境, 8}}) {
    // Tries the level just below the threshold and the threshold itself, so for a limit of 4 it
    // asks at 3 and at 4. The level is written directly, without anything that rising normally
    // brings along.
    for (int reached : {level - 1, level}) {
      KingdomManager::singleton()->kingdomMgrData.kingdomLevel = reached;
      EXPECT_EQ(GoTo::CheckCanGoToTip(type), reached == level);
    }
  }
}

TEST(GoTo, ShowsTheMissingWorkshopInTheShop) {
  SectWithHud game({.level = 6});
  GoTo::GoToTip(TipType::炼丹炉);
  auto& shop = game.Await<BuildingCanvas>();
  game.run(1);
  const auto cards = shop.object().allBelow<BuildingCanvasBigUnitBuild>();
  const auto card = std::ranges::find(cards, "炼丹炉", [](const auto& each) { return each->buildName->text; });
  ASSERT_NE(card, cards.end());
  // Finding the card in the tree is not enough, because cards outside the visible part are there
  // as well. Its place must lie inside the scroll area, so the shop has to have scrolled to it.
  EXPECT_TRUE(shop.scrollRect->getBelow<Rect>()->contains(game.place((*card)->object())));
}

TEST(GoTo, OpensTheLastCopyOnceFromAnyScene) {
  SectWithHud game({.buildings = {"灵树"}});
  // The id is kept and not the pointer, since the trip to another scene may leave the building
  // represented by a different object.
  const int64_t later = game.Build("灵树")->onlyID;
  for (bool away : {false, true}) {
    if (away) game.Visit("World_S1");
    GoTo::GoToTip(TipType::灵树);
    // Waits for the entry, as the jump from the other scene has to load the sect first. The extra
    // second afterwards would bring out a second entry.
    ASSERT_TRUE(game.until([&] { return !game.entered.empty(); }));
    game.run(1);
    ASSERT_EQ(game.entered.size(), 1u);
    EXPECT_EQ(std::exchange(game.entered, {})[0]->onlyID, later);
    game.CloseWindows();
  }
  EXPECT_EQ(game.told, Words{});
}

TEST(GoTo, LeadsToTheCopyThatKnowsTheRecipe) {
  // Two fields, of which only the first is level 2. The jump for wheat must choose by what a field
  // can produce and not by its place in the list.
  SectWithHud game({.level = 5, .buildings = {{"农田", 2}, "农田"}});
  ShowWhereToGetItCanvas::Present(CanvasType::PopUpPanel, "小麦");
  game.run(1);
  game.tap("前往");
  game.run(1);
  ASSERT_EQ(game.entered.size(), 1u);
  EXPECT_EQ(game.entered[0]->level(), 2);
}

TEST(GoTo, LeadsToTheTowerThatHasLoot) {
  SectWithHud game({.level = 6, .buildings = {"哨阁", "哨阁"}});
  // The cast to a reference throws if the building is of another type, so a wrong building ends
  // the test here and cannot be used by mistake.
  auto& second = dynamic_cast<Watchtower&>(*BuildManager::singleton()->FindBuild("哨阁")->back());
  second.AddDropItem(PlayerItemData::GetItemSO("灵木"), 1);
  GoTo::GoToTip(TXZTaskType::领取哨阁奖励);
  game.run(1);
  EXPECT_EQ(game.entered, std::vector<Building*>{&second});
}

TEST(GoTo, LeadsToTheWorkshopThatHasGoods) {
  OwnMissions missions;
  SectWithHud game({.level = 6, .buildings = {"灵树", "灵树", "锻石场"}});
  auto& second = dynamic_cast<Factory&>(*BuildManager::singleton()->FindBuild("灵树")->back());
  Queue(second);
  // More work than the queue can need, so the goods of this one tree are finished and waiting. The
  // other tree and the stone yard have nothing.
  second.SpendWork(1e6f);
  const auto wood = missions.Add("采集灵木：采集3份灵木", ActionEnum::采集资源, "灵木", 3);
  // Asked twice, once for goods of any kind and once through a mission that names wood. Both must
  // lead to the tree with finished goods.
  for (const bool any : {true, false}) {
    any ? GoTo::GoToTip(TXZTaskType::领取生产物品) : GoTo::GoToTip(*wood);
    game.run(1);
    EXPECT_EQ(std::exchange(game.entered, {}), std::vector<Building*>{&second}) << any;
    game.CloseWindows();
  }
}

TEST(GoTo, FindsTheOnlyDiscipleWhoIsNotAtRest) {
  SectWithHud game({.level = 6, .disciples = 30});
  // Sends the first of the working disciples to rest 29 times. Each leaves the working list, so
  // index 0 names another one every round, and the one it names at the end is the only one left at
  // work.
  for (int left = 29; left > 0; --left) Player::singleton()->SetWorkActiveBodyToRelax(game.Disciple(0));
  Object& view = *CameraManager::singleton()->cameraFollowPoint;
  // Starts from the origin, so that ending near the disciple's head means the view has really
  // moved.
  view.setPosition({});
  GoTo::GoToTip(TXZTaskType::与弟子互动);
  game.run(1);
  EXPECT_LT((view.position() - game.Disciple(0)->headPosition()).length(), 1);
}

TEST(GoTo, LeadsPastTheCopiesThatNeedNothing) {
  OwnMissions missions;
  SectWithHud game({.level = 3, .buildings = {{"灵树", 3}, "灵树", {"灵树", 2}}});
  // The trees have levels 3, 1 and 2 and the goal is level 3. The first needs nothing more, and of
  // the other two the later one, at level 2, is chosen.
  GoTo::GoToTip(*missions.Add({"三木成森：将3棵灵树升至3级", ActionEnum::建筑升级, 1, "灵树", 3, 3}));
  game.run(1);
  ASSERT_EQ(game.entered.size(), 1u);
  EXPECT_EQ(game.entered[0]->level(), 2);
  game.CloseWindows();
  BuildESManager::singleton()->AddUnbuiltBuilding("灵树", false, 1, true, true);
  // All three trees have reached level 1 already, so a fourth has to be built. One is on offer,
  // and the jump leads to the shop and not to a tree.
  GoTo::GoToTip(*missions.Add({"再添一棵：将4棵灵树升至1级", ActionEnum::建筑升级, 1, "灵树", 4, 1}));
  EXPECT_TRUE(game.until(IsOpen<BuildingCanvas>)) << "a further one is for sale";
  game.CloseWindows();

  // Two plots, the later one already being cleared. The jump passes over it and goes to the one
  // that still waits for somebody to begin.
  Building* wild = game.Build("清除地块");
  dynamic_cast<AbandonedBuilding&>(*game.Build("清除地块")).BeginRepair();
  GoTo::GotoBuilding(清理类型::清除地块);
  game.run(1);
  EXPECT_EQ(game.entered.back(), wild);
}

TEST(GoTo, ASiteAtTheLandsEdgeShowsItsButtonToWhoSawTheWholeLand) {
  SectWithHud game({.level = 20});
  Building* site =
      Player::singleton()->TrySetBuild(BuildingESData::Finished("清除小石头", {-8, 6.1f}, false), true, false);
  ASSERT_TRUE(site);
  // Runs the start of the new site at once, so it is ready when the jump reaches it without
  // waiting for a frame.
  site->StartNow();
  CameraManager& view = *CameraManager::singleton();
  // Begins from the widest view. The jump has to come close enough for the site's button to lie
  // where a finger can reach it, although the site is at the edge of the land.
  view.SetOrthographicSize(view.OrthographicSizeMax);
  GoTo::MoveToBuilding(site);
  game.run(1);
  game.Tap("AbandonedBuildCanvas/root/框/建造");
  EXPECT_TRUE(dynamic_cast<AbandonedBuilding&>(*site).IsBeingRepaired());
}

TEST(GoTo, FindsABuildingThatIsBeingUpgradedOrLiesInStorage) {
  SectWithHud game({.level = 3, .buildings = {"灵树"}});
  Player::singleton()->LevelUpBuild(game.Find("灵树"));
  game.run(2);
  // Four entrances to the same search, tried twice: first while the tree is a building site, then
  // while it lies in storage.
  void (*const ways[])() = {[] { GoTo::GoToTip(TipType::灵树); }, [] { GoTo::GotoFactory("灵木"); },
                            [] { GoTo::GotoBuilding("灵树"); }, [] { GoTo::GoToTip(TXZTaskType::领取生产物品); }};
  Building* site = game.Find("建造中的建筑");
  Object& view = *CameraManager::singleton()->cameraFollowPoint;
  for (const auto way : ways) {
    // Back to the gate before each jump, or the later ones would pass because the view was already
    // at the site.
    view.setPosition(Player::singleton()->GatePosition());
    way();
    game.run(1);
    EXPECT_LT((view.position() - site->object().position()).xy().length(), 0.1);
  }
  BuildESManager::singleton()->AddUnbuiltBuilding("灵树", false, 1, true, true);
  // Asks for a second tree. The one under upgrade counts as the first, so the shop must open and
  // the view must not go to the site.
  GoTo::TryOpenBuildingCanvas("灵树", 2);
  EXPECT_TRUE(game.until(IsOpen<BuildingCanvas>)) << "a second one is for sale";
  game.CloseWindows();

  Player::singleton()->RemoveBuild(site);
  // Removed from the sect and then destroyed on the spot, so that only the stored copy entered
  // below is left to be found.
  site->DestroySelf(true);
  BuildESManager::singleton()->AddUnbuiltBuilding("灵树", true, 2, false, true);
  game.run(2);
  for (const auto way : ways) {
    way();
    EXPECT_TRUE(game.until(BuildEditCanvas::IsEditing));
    EXPECT_EQ(BuildEditCanvas::singleton()->buildType, BuildEditCanvas::TypeOf("灵树"));
    game.CloseWindows();
  }
  EXPECT_EQ(game.told, Words{});
}

TEST(GoTo, LeadsPastASiteWhereSomebodyBuilds) {
  OwnMissions missions;
  SectWithHud game({.level = 3, .buildings = {"灵树", "灵树"}});
  Building* second = BuildManager::singleton()->FindBuild("灵树")->back().get();
  // A copy taken by value, because the building it comes from is destroyed before the data is used
  // to place the new site.
  BuildingESData bought = second->buildingESData;
  Player::singleton()->LevelUpBuild(game.Find("灵树"));
  Player::singleton()->RemoveBuild(second);
  second->DestroySelf(true);
  // Now there are two sites: the first tree, which is being upgraded, and this bought one, still
  // to be built. The mission asks for two trees, and the jump must lead to the one nobody is
  // working on.
  bought.isUnderConstruction = true;
  second = Player::singleton()->TrySetBuild(bought, true, true);
  const auto mission = missions.Add({"双木成林：建造2棵灵树", ActionEnum::建筑完成, 1, "灵树", 2});
  GoTo::GoToTip(*mission);
  game.run(1);
  EXPECT_EQ(game.entered, std::vector{second});
  game.CloseWindows();

  Player::singleton()->RemoveBuild(second);
  second->DestroySelf(true);
  // With the second site gone the missing tree exists only in storage, so the jump has to begin
  // placing it and not send the player shopping.
  BuildESManager::singleton()->AddUnbuiltBuilding("灵树", true, 1, false, true);
  GoTo::GoToTip(*mission);
  EXPECT_TRUE(game.until(BuildEditCanvas::IsEditing)) << "it lies in storage";
}

TEST(GoTo, FindsTheRuinOfWhatIsNotBuilt) {
  SectWithHud game({.level = 3, .halls = false});
  // The house itself does not stand, only its ruin, which has a name of its own. The jump must see
  // that the two belong together and open the ruin.
  Building* ruin = game.Build("废弃的藏宝阁");
  GoTo::TryOpenBuildingCanvas("藏宝阁");
  game.run(1);
  EXPECT_EQ(game.entered, std::vector{ruin});
}

}  // namespace
