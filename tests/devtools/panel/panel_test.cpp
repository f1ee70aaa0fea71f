/*
 * Drives the developer panel, its line overlay and its console through the same keys and taps a
 * developer uses, and checks the effect in the game's own stores. Most tests start from a grown
 * sect, call the panel with F1 and unfold its tools with the toggle; the skipping tests first play
 * the opening up to a given stage. Where a result must last, the game is stopped or restarted
 * before it is read. Fights are entered by setting their data first and loading their scene
 * afterwards.
 */
#include "buildings/build_es_manager.h"
#include "buildings/build_manager.h"
#include "buildings/halls/sect_guardian_stone.h"
#include "core/gizmos_tools.h"
#include "data/items/player_item_data.h"
#include "devtools/gizmos.h"
#include "devtools/panel/developer_tools_runtime.h"
#include "devtools/panel/dynamic_console.h"
#include "devtools/panel/overlays.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/novice.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/skill_system.h"
#include "engine/text/text.h"
#include "engine/ui/input_field.h"
#include "engine/world/scenes.h"
#include "modes/tower/stupas_tower_map_manager.h"
#include "modes/training/skill_training_quest_system.h"
#include "modes/training/training_map_manager.h"
#include "scenes/launcher.h"
#include "world/map/camera_manager.h"
#include "world/player.h"

namespace {

void Summon(Driver& game) {
  game.key("F1");
  game.run(0.1);
}

void OpenPanel(Driver& game) {
  Summon(game);
  game.tap("Toggle Developer Tools");
  game.run(0.1);
}

// Empties the field before typing, so that the text replaces the old value instead of extending
// it; Return then commits it.
void Write(Driver& game, std::string_view field, std::string_view text) {
  game.at(field).get<InputField>()->set("");
  game.tap(field);
  game.type(text);
  game.key("Return");
}

// Gives copies of the stored buildings of that name, in their stored order. A name without an
// entry gives an empty list, so callers need no null check.
std::vector<BuildingESData> Stored(std::string_view name) {
  std::vector<BuildingESData> all;
  if (const auto* stored = BuildESManager::singleton()->saveData.unbuiltBuilding.Find(name))
    for (const BuildingESData& each : *stored) all.push_back(each);
  return all;
}

TEST(Panel, ComesOnlyWhenCalledAndOnlyForDevelopers) {
  GrownSect game;
  EXPECT_FALSE(game.find("DeveloperTools"));
  Summon(game);
  EXPECT_TRUE(game.find("DeveloperTools/面板/开关"));
  EXPECT_FALSE(game.find("DeveloperTools/面板/工具"));
  // Turning the flag off has to remove a panel that is already showing, within one frame, and F1
  // must not bring it back.
  Launcher::isDebug = false;
  game.frame();
  EXPECT_FALSE(game.find("DeveloperTools/面板/开关"));
  Summon(game);
  EXPECT_FALSE(game.find("DeveloperTools"));
}

TEST(Panel, PackagesHoldRealItemsAndAreSaved) {
  GrownSect game;
  const int stones = Held("灵石");
  OpenPanel(game);
  Snapshot(game, "panel");
  game.tap("功法精髓大礼包");
  const auto isEssence = [](const std::string& name) { return name.ends_with("精髓"); };
  EXPECT_EQ(std::ranges::count_if(PlayerItemData::GetData().Keys(), isEssence), 15);
  game.tap("基础材料大礼包");
  // The counts are read after the game has been stopped, so they have to come from the save and
  // not from memory.
  game.KillOnceSaved();
  EXPECT_EQ(Held("灵石"), stones + 100000);
  EXPECT_EQ(Held("地级拳类功法精髓"), 10);
  for (const auto& name : PlayerItemData::GetData().Keys()) EXPECT_TRUE(PlayerItemData::HasItemSO(name)) << name;
}

TEST(Panel, GrantsWhatIsTypedAndKeepsTheLastNumber) {
  GrownSect game;
  OpenPanel(game);
  const int wood = Held("灵木");
  Write(game, "物品名", "灵木");
  Write(game, "物品数", "7");
  // Text that is no number is dropped on commit and the field goes back to 7, which is the amount
  // granted next.
  Write(game, "物品数", "很多");
  EXPECT_EQ(game.at("物品数").get<InputField>()->value(), "7");
  game.tap("给物品");
  EXPECT_EQ(Held("灵木"), wood + 7);

  Write(game, "建筑名", "灵树");
  Write(game, "建筑等级", "2");
  game.tap("给建筑");
  // This switch changes what the next grant gives: the first building is stored as bought and
  // finished, the second as unbought and still under construction.
  game.tap("成品");
  game.tap("给建筑");
  const auto stored = Stored("灵树");
  ASSERT_EQ(stored.size(), 2u);
  EXPECT_TRUE(stored[0].level == 2 && stored[0].purchased && !stored[0].isUnderConstruction);
  EXPECT_TRUE(!stored[1].purchased && stored[1].isUnderConstruction);

  Write(game, "功法名", "毒击");
  Write(game, "功法等级", "12");
  game.tap("获得功法");
  EXPECT_EQ(SkillSystem::singleton()->Skills().back()->upgrade, 12);
}

TEST(Panel, RefusesWhatWouldSpoilTheSave) {
  GrownSect game;
  Summon(game);
  auto& panel = game.at<DeveloperToolsRuntime>();
  const size_t books = SkillSystem::singleton()->Skills().size();
  // The driver fails at an unexpected error line, so all five are announced before the calls, one
  // for each refusal.
  for (const char* error : {"物品名字或数量", "有效的建筑名字", "灵树没有99级", "有效的功法名字", "毒击没有0级"})
    game.expectError(error);
  // The methods are called directly, so that values such as -3 reach them without passing through
  // the input fields.
  panel.GetItem("玄铁", -3);
  panel.GetBuilding("空中楼阁", 1, true);
  panel.GetBuilding("灵树", 99, true);
  panel.GetSkill("屠龙术", 1);
  panel.GetSkill("毒击", 0);
  EXPECT_EQ(Held("玄铁"), 0);
  EXPECT_TRUE(Stored("空中楼阁").empty());
  EXPECT_TRUE(Stored("灵树").empty());
  EXPECT_EQ(SkillSystem::singleton()->Skills().size(), books);
}

TEST(Panel, ShortCutsActWhereTheirTargetIs) {
  GrownSect game({.disciples = 1});
  OpenPanel(game);
  // No tower or training fight is running here, so these two presses have nothing to win.
  game.tap("修炼之塔直接胜利");
  game.tap("试炼直接胜利");
  SkillTrainingQuestSystem::SpendAttempt();
  game.tap("添加3次挑战次数");
  EXPECT_EQ(SkillTrainingQuestSystem::AttemptsLeft(), 3);
  game.tap("宗门守护石强制升级");
  EXPECT_FALSE(SectGuardianStone::singleton());  // a site stands in its place
  game.tap("宗门守护石强制升级");

  const Team team{"", {BodyManagerES::singleton()->AllCharacterData(false)[0]->OnlyID}};
  TrainingMapManager::SetBossBattleData(team, "黑熊王", 1);
  Scenes::load("Training");
  game.run(1);
  game.tap("Toggle Developer Tools");
  game.run(0.1);
  // The first two buttons have their targets in the sect, not in this scene, and must do no harm
  // here; the third wins the fight and lifts the level from 1 to 2.
  for (const char* button : {"跳过所有教程", "宗门守护石强制升级", "试炼直接胜利"}) game.tap(button);
  game.run(1.1);
  EXPECT_EQ(SkillTrainingQuestSystem::singleton()->GetCurrentLevel("黑熊王"), 2);

  StupasTowerMapManager::SetTowerBattleData({.towerName = "辉煌之塔", .team = team});
  Arena::Enter("StupasTower");
  // Entering the arena takes a while, so the test waits for the scene to change before it touches
  // the panel.
  ASSERT_TRUE(game.until([] { return Scenes::active() == "StupasTower"; }));
  game.run(1);
  game.tap("Toggle Developer Tools");
  game.run(0.1);
  game.tap("修炼之塔直接胜利");
  game.run(1.1);
  EXPECT_EQ(StupasTowerMapManager::CurrentLevel("辉煌之塔"), 1);
}

// The parameter is the stage of the opening at which the tutorials are skipped.
class Skipping : public testing::TestWithParam<GameProcessFlag> {};

TEST_P(Skipping, LeavesAPlayableSect) {
  Driver game({.scene = "Start"});
  Novice novice(game);
  ASSERT_TRUE(novice.PlayTo(GetParam())) << novice.Whereabouts();
  game.run(3);
  // The player must still be tied up by the opening, or skipping would have nothing to show.
  ASSERT_FALSE(Novice::AtLeisure());
  OpenPanel(game);
  game.tap("跳过所有教程");
  // Pressed twice on purpose: the gifts checked below must be there once each, not twice.
  game.tap("跳过所有教程");
  Summon(game);
  // A page that was open stays: the sect needs its master, and the opening ends at a tap.
  if (GetParam() < GameProcessFlag::开篇动画) ASSERT_TRUE(novice.PlayUntil(Novice::AtLeisure)) << novice.Whereabouts();
  // The first round looks at the running game, the second at what the restart at the end of the
  // round has loaded.
  for (const char* when : {"skipped", "restarted"}) {
    game.run(4, 0.05);
    Snapshot(game, when + toText(static_cast<int>(GetParam())));
    EXPECT_EQ(GameProcessData::GetProcessFlag(), GameProcessFlag::新手引导全部结束);
    EXPECT_TRUE(Novice::AtLeisure()) << when << novice.Whereabouts();
    for (const char* gift : {"灵树", "锻石场", "居所", "农田", "伙房", "哨阁"})
      EXPECT_EQ(Stored(gift).size(), 1u) << gift;
    if (game.find("任务纸")) game.tap("任务纸/root/轴/关闭");  // a new mission shows itself
    game.run(0.5);
    game.tap("建造");
    game.run(1);
    EXPECT_TRUE(game.find("BuildingCanvas")) << when;
    game.restart("Main");
  }
}
INSTANTIATE_TEST_SUITE_P(Panel, Skipping,
                         testing::Values(GameProcessFlag::初次登录, GameProcessFlag::捏脸, GameProcessFlag::开篇动画,
                                         GameProcessFlag::宗门改名));

TEST(Overlay, MarksThreeCellsAroundThePointerAndShowsGizmos) {
  GrownSect game;
  Summon(game);
  const ScreenLines& lines = game.at<ScreenLines>();
  game.move({500, 700});
  game.key("A");
  game.frame();
  ASSERT_EQ(lines.Lines().size(), 4u);
  const Camera& camera = *Camera::main();
  // The difference between the starts of the first two lines is taken in world units, so neither
  // zoom nor screen size enters into it.
  const Vec2 half = camera.screenToWorld(lines.Lines()[1].from) - camera.screenToWorld(lines.Lines()[0].from);
  EXPECT_NEAR(half.x, 0.6f, 0.01f);
  EXPECT_NEAR(half.y, -0.3f, 0.01f);
  const IntVec2 cell = BuildManager::singleton()->map->GetPathMapXY(camera.screenToWorld(Vec2{500, 700}));
  EXPECT_TRUE(game.at("格子").get<Text>()->text.starts_with(format("({0},{1}) (", cell.x, cell.y)));
  Snapshot(game, "grid");
  game.key("A");
  game.frame();
  EXPECT_TRUE(lines.Lines().empty());
  EXPECT_FALSE(game.find("DeveloperTools/格子"));

  // The cell marker is off by now, so all four lines come from the gizmo. No pass is made by hand
  // here, and 0.5 s falls within the entry's span of 1.
  BGizmos::singleton()->AddUA(0, 1, [](float) { GizmosTools::DrawIsometric({}, {1, 1}, {}); });
  game.run(0.5);
  EXPECT_EQ(lines.Lines().size(), 4u);
}

TEST(Console, ShowsTheLastLinesKindByKind) {
  GrownSect game;
  Summon(game);
  auto& console = game.at<DynamicConsole>();
  console.maxVisibleLines = 3;
  // Errors go straight to HandleLog, because an error line in the real log would fail the driver.
  // The warning and the two debug lines take the normal way through the log.
  console.HandleLog("坏了", "", LogKind::Error);
  console.HandleLog("不算", "", LogKind::Exception);
  logWarning("<b>小心");
  logDebug("先");
  logDebug("后");
  const auto shownAfter = [&](const char* button) {
    game.tap(button);
    game.run(0.1);
    std::string all;
    for (const Object* row : game.at("日志/页/列表/内容").children())
      if (row->active()) all += row->get<Text>()->text;
    return all;
  };
  // The newest line comes first. 先 is missing although it is younger than the warning and the
  // error, so the limit of 3 is no plain cut after the newest three. The exception is not listed,
  // and the tag in the warning appears as text.
  EXPECT_EQ(shownAfter("Console"), "[Log] 后" + escapeText("[Warning] <b>小心") + "[Error] 坏了");
  Snapshot(game, "console");
  EXPECT_EQ(shownAfter("Warning"), escapeText("[Warning] <b>小心"));
}

}  // namespace
