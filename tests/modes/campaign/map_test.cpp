/*
 * Walks through the campaign's maps and level windows as a player does, by taps, drags and keys,
 * and checks where the master stands, which window or scene opens and what the player is told.
 * Clear writes progress straight into the save data, OpenMap loads a world, and Touch moves the
 * camera to a named thing before it taps there. Map() and Detail() read the current singletons, so
 * the map or window must be open before they are used. Refusals are checked by the exact text of
 * the last message.
 */
#include "core/time/network_time.h"
#include "disciples/character_data.h"
#include "engine/assets/resources.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite.h"
#include "engine/ui/image.h"
#include "journey.h"
#include "modes/campaign/windows/main_map_select_canvas.h"
#include "modes/campaign/windows/world_map_ui_component.h"
#include "modes/campaign/windows/world_select_fight_canvas.h"
#include "modes/campaign/world_map.h"
#include "story/missions/mission_system.h"
#include "ui/battle/team_select_canvas.h"
#include "world/units/body.h"

namespace {

using enum 难度;

WorldMapManager& Map() { return *WorldMapManager::singleton(); }
WorldSelectFightCanvas& Detail() { return *WorldSelectFightCanvas::singleton(); }
// Measures from the master's feet to the level's sign. A caller may widen the distance where his
// path ends short of it.
bool MasterIsAt(int world, int level, float within = 0.6f) {
  return (Map().kingdomBody->footPosition() - Map().FindHint(world, level)->object().position()).length() < within;
}
void TapSweep(Journey& game) { game.Tap(TeamSelectCanvas::singleton()->跳过Btn); }

TEST(Campaign, AHardTaskLeadsToTheHardLevels) {
  Journey game;
  game.Clear({3, 31});
  // Clear changes only the campaign's data, so the missions are told of the change before the HUD
  // is asked for the next task.
  MissionSystem::mOnMissionsChange();
  game.run(0.6);
  game.Tap("宗门故事/Image");
  game.tap("前往");
  game.Arrive("World_S1");
  EXPECT_TRUE(Campaign().IsHard());
}

TEST(Campaign, FromTheHudThroughTheFirstLevelsAndBackByTaps) {
  Journey game;
  // With nobody in the team, 快速编队 has to fill it before the fight can begin, and the member looked
  // at below is one that it chose.
  game.team().bodysOnlyID.clear();
  game.run(0.6);
  Campaign().SetNowDifficulty(困难);  // the task is not
  game.Tap("宗门故事/Image");
  game.tap("前往");
  game.Arrive("World_S1");
  game.Look("map1");
  EXPECT_TRUE(MasterIsAt(1, 1));
  game.Touch("1-2");
  EXPECT_EQ(game.LastTold(), "请先完成前置关卡");

  game.Touch("1-1");
  game.Look("level");
  game.Tap("挑战");
  game.Tap("快速编队");
  game.Look("team");
  const int stones = Held("灵石"), fame = Held("声望");
  const auto member = game.team().Members().back();
  Stage grown = member->stage;
  // Worked out on a copy, as the least that the fight must bring. Level and experience are
  // compared as a pair, level first, so level 4 with 0 experience passes against level 3 with 150.
  grown.AddExp(200, false);
  game.tap("开始任务");
  game.Arrive("World_Fight_S1");
  EXPECT_TRUE(Fight().isDialog);
  game.Play(DialogCanvas::IsSpeaking);
  game.run(1);
  game.Look("plot");
  // The opening dialogue has been on screen for a second, and the fight's clock must not have
  // moved.
  EXPECT_EQ(Fight().useTime, 0);

  ASSERT_TRUE(game.Wins());
  game.run(1);
  game.Look("victory");
  EXPECT_NE(game.heard.find("村长"), std::string::npos);
  EXPECT_EQ(Fight().走过的剧情, (std::vector{0, 1, 2, 3, 4}));
  EXPECT_EQ(Held("灵石") - stones, 250);
  EXPECT_EQ(Held("声望") - fame, 250);
  EXPECT_EQ(Held("行动力"), 55);
  EXPECT_GE(std::pair(member->stage.level, member->stage.exp), std::pair(grown.level, grown.exp));

  game.tap("下一关");
  game.Arrive("World_Fight_S1");
  EXPECT_EQ(Fight().fightLevelText->text, "关卡：1-2");
  game.Tap("暂停");
  game.tap("认输");
  EXPECT_FALSE(game.Wins());
  game.run(1);
  game.Look("defeat");
  // Still the 55 that the victory left of 60: giving up costs nothing.
  EXPECT_EQ(Held("行动力"), 55);
  game.tap("返回");
  game.Arrive("World_S1");
  EXPECT_TRUE(MasterIsAt(1, 2));
  EXPECT_NE(WorldMapUIComponent::singleton()->hasStarCountText->text, "0");
  // The condition never holds, so this simply spends four seconds tapping through whatever the map
  // has to say.
  game.Play([] { return false; }, 4);
  game.tap(Vec2{540, 200});  // the reputation that the victory has brought
  game.run(1);
  game.tap("回宗门");
  game.Arrive("Main");
}

TEST(WorldMap, TheMasterWalksToWhereTheRoadIsTapped) {
  Journey game(0);
  game.OpenMap(1);
  game.tap(Vec2{1060, 500});
  game.run(1);
  EXPECT_TRUE(MasterIsAt(1, 1));
  const Vec2 sign = game.place(game.at("1-3"));
  // The finger is lifted right on the sign of 1-3, but after 300 pixels it counts as a drag. The
  // slide of 45 pixels further down must still count as a tap.
  game.drag(sign - Vec2{0, 300}, sign);
  game.run(1);
  EXPECT_TRUE(MasterIsAt(1, 1)) << "that was a drag of the map";
  CameraManager::singleton()->cameraFollowPoint->setPosition(game.at("1-3").position());
  game.run(0.1);
  game.drag(game.place(game.at("1-3")), game.place(game.at("1-3")) + Vec2{45, 0});  // a tap that slides
  EXPECT_TRUE(game.until([] { return MasterIsAt(1, 3, 0.7f); }));                   // his curve ends a little short
}

TEST(WorldMap, AStoryPointStandsBetweenTwoLevels) {
  Journey game(0);
  game.Clear({1, 14});
  game.OpenMap(1);
  game.Touch("醉剑亭");
  EXPECT_EQ(game.LastTold(), "请先完成1-15关卡");
  game.Clear({1, 15});
  Campaign().SetWorldLevelConfig(*Campaign().GetWorldLevelConfig(1, 15));
  // 1-15 is won, but its story point has not been visited. That blocks the way to 1-16 both from
  // the result window's next level and from the sign on the map.
  EXPECT_FALSE(WorldFightMapManager::TryNextLevel());
  game.Touch("1-16");
  EXPECT_EQ(game.LastTold(), "请先前往醉剑亭完成特殊剧情");

  // Touch aims 0.4 above a thing's position; this aims 1.7 above it, so the upper part of the
  // pavilion has to answer as well.
  game.tap(Camera::main()->worldToScreen(game.at("醉剑亭").position() + Vec3{0, 1.7f}));  // on the pavilion's roof
  EXPECT_TRUE(game.Play([] { return Campaign().esData.GetSpecialPlotSaveData(1, 15); }));
  game.run(1);
  game.Touch("醉剑亭");
  EXPECT_EQ(game.LastTold(), "剧情已经看过了");
  game.Touch("1-16");
  EXPECT_TRUE(IsOpen<WorldSelectFightCanvas>());
}

TEST(WorldMap, AStoryPointsNameCoversNoLevelsStars) {
  Journey game(0);
  game.Clear({3, 31});
  for (int world : {1, 2, 3}) {
    game.OpenMap(world);
    const auto name = Map().object().getBelow<SpecialPlotHint>()->object().findBelow("名牌")->rect()->corners();
    for (const WorldLevelHint* level : Map().object().allBelow<WorldLevelHint>()) {
      for (const Ref<Image>& image : level->星星列表) {
        const auto star = image->object().rect()->corners();
        // Corners 0 and 2 are opposite ones, lowest and highest in x and y. Two rectangles are
        // apart if one lies wholly to a side of, above or below the other: a name from x = 2 to 4
        // and a star from 4.1 to 4.3 pass by the first comparison.
        EXPECT_TRUE(star[0].x > name[2].x || star[2].x < name[0].x || star[0].y > name[2].y || star[2].y < name[0].y)
            << world << "-" << level->level;
      }
    }
  }
}

TEST(WorldMap, WhoeverLeavesWithOneThumbOpensNothingWithTheOther) {
  Journey game(0);
  game.OpenMap(1);
  game.Tap("换地图");
  game.Tap("MainMapSelectCanvas/root/框/返回");
  game.press(game.place(game.at("MainCanvas/root/世界/返回宗门")), 0);
  // Both fingers are down before a frame passes and come up together, so both buttons could be
  // clicked at once. Only the way back to the sect may take effect.
  game.press(game.place(game.at("MainCanvas/root/世界/世界地图")), 1);
  game.frame();
  game.release(0), game.release(1);
  game.Arrive("Main");
  EXPECT_FALSE(IsOpen<MainMapSelectCanvas>());
}

TEST(WorldMap, WorldsOpenWithoutARestart) {
  Journey game(0);
  game.Clear({1, 30}, 2);
  game.OpenMap(1);
  game.Touch("下一界");
  EXPECT_EQ(game.LastTold(), "需要先完成普通关卡 1-31");
  game.Tap("换地图");
  game.Look("worlds");
  // Thirty levels with 2 stars make 60, and 31 levels with 3 each make the 93. Once all of them
  // have three stars, the same text turns into a percentage.
  EXPECT_EQ(game.TextAt("画廊/内容/普通/1/星/数"), "60/93");
  game.Tap("MainMapSelectCanvas/root/框/困难");
  game.Tap("画廊/内容/困难/1/图");
  EXPECT_EQ(game.LastTold(), "需要先完成普通关卡 2-31 才能解锁困难模式");
  game.Tap("MainMapSelectCanvas/root/框/返回");

  // Progress changes while the map is open, and the scene is not loaded again, so the list of
  // worlds must read the record afresh when it opens.
  game.Clear({1, 31});
  game.Tap("换地图");
  EXPECT_EQ(game.TextAt("画廊/内容/普通/1/星/数"), "100.0%");
  game.drag({900, 900}, {300, 900}, 1);
  game.run(1);
  game.tap(game.place(game.at("画廊/内容/普通/2/星/数")));  // anywhere on its scroll
  game.Arrive("World_S2");
  game.Look("map2");
  EXPECT_EQ(WorldMapUIComponent::singleton()->levelName->text, "赤炎荒原");
  EXPECT_TRUE(MasterIsAt(2, 1));

  game.Clear({3, 12});
  const Vec3 gate = game.at("下一界").position();
  CameraManager::singleton()->cameraFollowPoint->setPosition(gate);
  game.run(0.1);
  game.tap(Camera::main()->worldToScreen(gate - Vec3{0.3f, 0.5f}));  // on its name
  game.run(2);
  ASSERT_EQ(Scenes::active(), "World_S3");
  game.Look("map3");
  game.Touch("下一界");
  EXPECT_EQ(game.LastTold(), "暂未开放,敬请期待");
  game.OpenMap(1);
  EXPECT_TRUE(MasterIsAt(1, 31));
  game.tap(Camera::main()->worldToScreen(Map().FindHint(1, 31)->object().position() + Vec3{0.7f, 2.4f}));
  game.run(0.6);
  EXPECT_TRUE(IsOpen<WorldSelectFightCanvas>()) << "by the beast that towers over the sign";
}

TEST(WorldMap, ADragOpensNoLevel) {
  Journey game;
  game.OpenMap(1);
  const Vec2 marker = game.place(game.at("1-1")) + Vec2{0, 20};
  game.drag(marker, marker + Vec2{0, -300});
  game.run(1);
  EXPECT_FALSE(IsOpen<WorldSelectFightCanvas>());
  // The same marker opens its level when it is tapped, which shows that it was the drag, and not a
  // dead marker, that opened nothing before.
  game.Touch("1-1");
  EXPECT_TRUE(IsOpen<WorldSelectFightCanvas>());
}

TEST(WorldMap, ChestsAndMarkersFollowTheDifficulty) {
  Journey game(0);
  // Twenty levels with 2 stars make 40 of the world's 93. That is past one third, 31, but short of
  // two thirds, 62, so the first chest can be opened and the second cannot.
  game.Clear({1, 20}, 2);
  game.OpenMap(1);
  const int gems = Held("补天石");
  EXPECT_FALSE(game.find("三分之二/领取/未领取"));
  game.Look("chests");
  game.tap(game.place(game.at("星/三分之一")));  // on the number below the chest
  EXPECT_EQ(Held("补天石"), gems + 300);
  // Asks for the same chest again, past the button, and must not be paid twice.
  WorldMapUIComponent::singleton()->星星收集领取奖励(1, 1);
  EXPECT_EQ(Held("补天石"), gems + 300);
  EXPECT_TRUE(game.find("三分之一/领取/已领取/领取遮罩"));
  game.run(2);
  game.tap(Vec2{540, 200});
  game.run(1);

  for (bool byKey : {true, false}) {
    game.Tap("牌子/root/牌/难度");
    byKey ? game.key("Escape") : game.tap(Vec2{540, 900});
    game.run(0.5);
    EXPECT_FALSE(game.find("牌子/root/牌/展开")) << byKey;
  }
  game.Tap("牌子/root/牌/难度");
  game.Look("difficulty");
  // The second tap falls while the menu is folding up, and it must not choose what has moved under
  // the finger.
  game.tapTwice(game.place(game.at("牌子/root/牌/展开/组/普通/小星")));
  game.run(0.5);
  EXPECT_EQ(Campaign().NowDifficulty(), 普通) << "困难 comes under the finger while the menu folds";
  game.Tap("牌子/root/牌/难度");
  game.Tap("牌子/root/牌/展开/组/困难");
  const WorldLevelHint &first = *Map().FindHint(1, 1), &second = *Map().FindHint(1, 2);
  EXPECT_EQ(first._spriteRenderer->picture, first.困难Sprite);
  EXPECT_EQ(second._spriteRenderer->picture, second.未完成Sprite);
  EXPECT_TRUE(MasterIsAt(1, 1));
  // Story points belong to the ordinary map, and the chests are counted for each difficulty, so
  // the one taken before must not look taken here.
  EXPECT_FALSE(game.find("醉剑亭") || game.find("牌子/root/牌/展开") || game.find("三分之一/领取/已领取/领取遮罩"));
  game.Touch("1-1");
  EXPECT_EQ(game.LastTold(), "完成普通关卡2-31后解锁困难模式");
}

TEST(LevelWindow, ASweepPaysThePlainAwardsAndLeavesTheStars) {
  Journey game(1);
  game.Clear({1, 10}, 1);
  Hold("替身战斗符", 1);
  game.OpenMap(1);
  game.Touch("1-10");
  game.Look("boss");
  game.Tap("查看阵容");
  game.Look("boss_sheet");
  EXPECT_EQ(Detail().bossNameText->text, "黑熊王");

  const int gems = Held("补天石"), stones = Held("灵石");
  const Object& view = *CameraManager::singleton()->cameraFollowPoint;
  const Vec3 before = view.position();
  game.Tap("挑战");
  TapSweep(game);
  game.run(1);
  game.Look("sweep");
  EXPECT_FALSE(game.at("SkillTrainingVictoryCanvas").findBelow("再次")->active());
  game.Tap("返回");
  EXPECT_EQ(view.position(), before) << "away from the level that was swept";
  game.Tap("挑战");
  // The single 替身战斗符 went into the first sweep, so this one is refused. The sums below therefore
  // hold the pay and the stamina of one sweep: 750 stones, and 5 of 60.
  TapSweep(game);
  EXPECT_EQ(game.LastTold(), "替身战斗符不足");
  EXPECT_EQ(Held("灵石") - stones, 750);
  EXPECT_EQ(Held("补天石"), gems);
  EXPECT_EQ(Held("行动力"), 55);
  EXPECT_EQ(Campaign().esData.GetLevelStar(普通, 1, 10), 1);
}

TEST(LevelWindow, RefusesWithoutStaminaOrAttemptsAndShowsEveryLevel) {
  Journey game(1);
  game.Clear({2, 31});
  Campaign().SetNowDifficulty(困难);
  for (int i = 0; i < 3; ++i) Campaign().esData.UseHardCount(1, 1);
  game.OpenMap(1);
  game.Touch("1-1");
  game.Look("hard");
  EXPECT_EQ(Detail().fightCount->text, "0/3");
  game.Tap("挑战");
  EXPECT_EQ(game.LastTold(), "挑战次数不足");
  // Leaves 2 of 60, too few for a fight that costs 5. The attempts are used up as well, so the
  // message also shows that stamina is looked at first.
  Campaign().UseTiLi(58);
  game.Tap("挑战");
  EXPECT_EQ(game.LastTold(), "行动力不足");
  EXPECT_FALSE(TeamSelectCanvas::singleton());
  NetworkTime::AddHour(24);
  // The window stays open across the change of day and has to renew its count by itself within
  // this second.
  game.run(1.1);
  EXPECT_EQ(Detail().fightCount->text, "3/3");

  for (const WorldLevelConfig& row : WorldSystem::WorldLevelConfigs) {  // a missing figure is an error line
    // Show is given only world and level, so the difficulty has to be set first for it to find the
    // hard rows too.
    Campaign().SetNowDifficulty(static_cast<难度>(row.difficulty));
    Detail().Show(row.worldId, row.level);
    if (row.ID == "227" || row.ID == "331") game.run(0.1), game.Look("level" + row.ID);
  }
}

TEST(Campaign, TheTeamStandsBeforeTheWorldOfItsLevel) {
  Journey game;
  for (int world = 1; world <= 3; ++world) {
    const std::string view = "战场_" + Campaign().GetWorldName(world);
    TeamSelectCanvas::Present(CanvasType::FullPanel, TeamRequest{.view = view, .battleType = BattleType::主线});
    game.run(1);
    const Picture* shown = TeamSelectCanvas::singleton()->child<Image>("root/底")->picture;
    // Has to come before the comparison: if the picture were missing on both sides, two null
    // pointers would be equal and the test would pass.
    ASSERT_TRUE(shown) << view;
    EXPECT_EQ(shown, Resources::load<Picture>("grounds/" + view));
    TeamSelectCanvas::singleton()->Close();
    game.run(1);
  }
}

}  // namespace
