// Harvests, research, moods, land and pills.
#include "buildings/abandoned_building.h"
#include "buildings/build_manager.h"
#include "core/other_tool.h"
#include "data/items/player_item_data.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "engine/ui/image.h"
#include "sect/sect_basilica_system.h"
#include "story/tutorial/stagecraft.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/sect/zong_men_mgr_canvas.h"
#include "world/map/main_map.h"
#include "world/units/body.h"
#include "world/work/worker.h"

using namespace stagecraft;

// ---- wood, stone and rice -------------------------------------------------------------------------------------------

namespace {

// Place 1 in the table of sect level 1, both counted from 0.
constexpr Mission woodMission{1, 1};

// Shared by the listeners, which raise the flags, and the script, which waits on them. No flag is
// lowered again, so a step that asks late still gets its answer.
struct Felling {
  bool enterWork = false, startWork = false, harvested = false;
};

std::shared_ptr<Felling> WatchFelling(Owner owner) {
  const auto felling = std::make_shared<Felling>();
  // The tree must exist and have a working space. Course9 makes sure of the tree before it calls
  // this.
  WorkingBuildingSpace& slot = *First("灵树")->workingSpaces.at(0);
  const Worker* worker = slot.TryGetWorker();
  // A disciple may have arrived or begun before anyone listened. His events would not come again,
  // so the present state is read first.
  felling->enterWork = worker != nullptr;
  felling->startWork = worker && worker->WorkState() == WorkState::working;
  slot.OnEnterWork.add(owner, [felling](WorkAINode*) { felling->enterWork = true; });
  slot.OnStartWork.add(owner, [felling](WorkAINode*) { felling->startWork = true; });
  // A harvest proves the earlier stages, too. Raising the three flags together keeps the script
  // from waiting for an arrival that is over.
  WhenNamed(ActionEnum::采集资源, "灵木", owner, [felling] { *felling = {true, true, true}; });
  return felling;
}

// He turns back when the wood was cut while the player was away.
bool HasFeller() { return First("灵树")->workingSpaces.at(0)->TryGetWorker(); }

void AfterWood(Done done) {
  // The restriction is lifted before the reward is waited for, so the player is free even if he
  // takes his time to claim it.
  AllowAll();
  AfterReward(woodMission.data(), done.owner(), [done] {
    Script s = ScriptOf(done);
    s.Bird(Left, "再来建造一座锻石场吧");
    s.Bird(Right, "这样才有源源不断的灵木和锻石");
    s.Play([done] {
      done();
      ZoomBack();
    });
  });
}

}  // namespace

void Course::Course9(Done done) {
  Announce("进入剧9 采集灵木");
  logDebug("{0}", PlayerItemData::GetCount("灵木"));
  // Nothing to teach either when he has stored the tree away.
  if (PlayerItemData::GetCount("灵木") > 2 || !First("灵树")) {
    // The script that would have unlocked the drum is skipped on this path, so it is unlocked
    // here.
    Hud().开放震天鼓();
    done();
    return woodMission.Pay();
  }
  OnlyAllow({"灵树"}, "请先采集灵树");
  woodMission.Add();

  // Listening begins before the script is built, so a disciple who sets to work at once is not
  // missed.
  const auto felling = WatchFelling(done.owner());
  const FindWidget drum = PartOf(&MainCanvas::震天鼓按钮);
  Script s = ScriptOf(done);
  // Nothing is cleared or locked until a disciple has come to the tree; up to then the player
  // needs the map to send one.
  s.Await([felling] { return felling->enterWork; });
  s.Do([] {
    ClearScreen();
    MapInput(false);
  });
  // Goes on as well when the disciple has left the tree. Waiting for the start of his work alone
  // could hold the player in a locked map.
  s.Bird(Left, "等待弟子过来工作吧").Until([felling] { return felling->startWork || !HasFeller(); });
  s.Bird(Left, "看你有复兴宗门的斗志，我将主人留在这的震天鼓借你用用。");
  s.Quiet(0.5f, [] {
    MapInput(true);
    OpenHud();
    Hud().开放震天鼓();
  });
  s.Bird(Left, "如果是宗主敲响这面鼓，可以提升宗门内弟子的效率，让他们更有干劲咕！").Popup().TapAt(OnWidget(drum)).Scale(0.6f).Alpha(0.3f);
  s.Play([=] {
    Press(drum());
    // The wood may have been cut while the drum was being explained. Then the reward is next;
    // otherwise the coming harvest leads to it.
    if (felling->harvested) return AfterWood(done);
    WhenNamed(ActionEnum::采集资源, "灵木", done.owner(), [done] { AfterWood(done); });
  });
}

void Course::Course11(Done done) {
  Announce("进入剧11 采集锻石");
  OnlyAllow({"灵树", "锻石场"}, "请先完成采集锻石任务");
  constexpr Mission mission{3, 1};
  mission.Add();
  // done is called on completion, but the driver is freed after the reward was claimed, so the two
  // must not be merged.
  WhenComplete(mission, true, done.owner(), [done](const MissionData& complete) {
    done();
    AllowAll();
    AfterReward(complete, done.owner(), FreeDriver);
  });
}

void Course::Course14(Done done) {
  Announce("进入剧14 采集水稻");
  constexpr Mission mission{5, 1};
  // Rice in store answers the step at once: the mission is paid and the talk about the kitchen is
  // skipped.
  if (PlayerItemData::GetCount("水稻") >= 1) {
    done();
    mission.Pay();
    return FreeDriver();
  }
  OnlyAllow({"建造中的建筑", "灵树", "锻石场", "农田", "宗门大门"}, "请先采集水稻");
  mission.Add();
  // done comes first and FreeDriver last, so the step is settled while the talk still keeps the
  // driver busy. The build hint is turned on at the end for the kitchen that is asked for next.
  const auto talk = [done] {
    done();
    Script s = ScriptOf(done);
    s.Bird(Left, "有了水稻，我们就可以做饭了，先建个伙房吧。");
    s.Play([] {
      ZoomBack();
      ShowBuildHint(true);
      FreeDriver();
    });
  };
  WhenNamed(ActionEnum::采集资源, "水稻", done.owner(), [=] {
    AllowAll();
    AfterReward(mission.data(), done.owner(), talk);
  });
}

// ---- sect management and moods --------------------------------------------------------------------------------------

static void ShowManagement(Done done) {
  // Called before the talk, as the research is finished whatever becomes of the explanation. The
  // driver is freed in the last step.
  done();
  const FindWidget disciplesTab = PartOf(&ZongMenMgrCanvas::弟子活动管理Btn);
  Script s = ScriptOf(done);
  s.Bird(Left, "宗门管理研究好了，点击这里看看吧。").Popup().TapAt(OnWidget(PartOf(&MainCanvas::弟子活动按钮))).Scale(0.7f).Alpha(0.4f);
  // Opens the window through the button's own handler and waits for it, because the next two lines
  // point at parts of it.
  s.Quiet(0, [] {
     DialogCanvas::Dismiss();
     Hud().HumanManagementBtnOnClick();
   }).Until(IsOpen<ZongMenMgrCanvas>);
  s.Bird(Right, "这里可以统一管理生产加工的任务，非常方便咕。")
      .TapAt(OnWidget(PartOf(&ZongMenMgrCanvas::宗门生产管理Btn)))
      .Hand()
      .Scale(0.7f)
      .Alpha(0.4f)
      .BoxInMiddle();
  s.Bird(Right, "这里可以查看及管理弟子当前的工作状态。")
      .TapAt(OnWidget(disciplesTab))
      .Hand()
      .Scale(0.7f)
      .Alpha(0.4f)
      .BoxInMiddle();
  // Switches to the disciples' tab as the line appears, so the player sees the page that was just
  // described.
  s.Bird(Left, "后面的就自己摸索吧咕！").Shown([=] { Press(disciplesTab()); });
  s.Bird(Left, "记得再去采集一些灵木和锻石，把藏宝阁也修复修复咕！");
  s.Play([] {
    LookAtFirst("废弃的藏宝阁", 1);
    FreeDriver();
  });
}

void Course::Course16Listener(Done done) {
  logDebug("监听解锁宗门管理");
  constexpr Mission mission{13, 1};
  const auto node = SectBasilicaSystem::singleton()->GetTechNodeNodeData(科技树类型::宗门建设, "宗门管理");
  logDebug("{0}", node->process);
  // Researched before the step began: no unlock event would follow, so the mission is paid instead
  // of added.
  if (node->process == TechJobProcess::已研究) {
    mission.Pay();
    FreeDriver();
    return done();
  }
  OnlyAllow({"灵树", "锻石场", "伙房", "农田", "宗门大门", "宗门大殿"}, "请先在宗门大殿处解锁宗门管理");
  mission.Add();
  WhenNamed(ActionEnum::科技解锁, "宗门管理", done.owner(), [=] { AfterReward(mission.data(), done.owner(), [done] { ShowManagement(done); }); });
}

// Leads through three windows by pressing the widgets itself: the roster button, the first row,
// and then the details with the mood. No mission belongs to this step, so done simply follows the
// last line.
void Course::Course12(Done done) {
  Announce("进入剧情 12 查看弟子心情值");
  const FindWidget roster = PartOf(&MainCanvas::弟子按钮);
  const FindWidget firstRow = []() -> Object* {
    // The row is asked for afresh at each use, and the window is touched only while it is open. A
    // closed window or an empty list gives null.
    HumanChooseUnitUI* row = IsOpen<HumanChooseCanvas>() ? HumanChooseCanvas::singleton()->RowAt(0) : nullptr;
    return row ? &row->btn->object() : nullptr;
  };
  Script s = ScriptOf(done);
  s.Quiet(0.5f, OpenHud);
  s.Do([] { MapInput(false); });
  s.Bird(Left, "打开弟子页面看看我们的弟子咕！").Popup().TapAt(OnWidget(roster)).Scale(0.6f).Alpha(0.4f).BoxAt(350);
  s.Quiet(0.4f, [=] { Press(roster()); }).Until(IsOpen<HumanChooseCanvas>);
  s.Bird(Right, "点击弟子查看咕！").Popup().TapAt(OnWidget(firstRow)).Scale(0.6f).Alpha(0.4f);
  // If the row is gone, because the window was closed, no details can open. The first condition
  // then lets the script go on.
  s.Quiet(0.4f, [=] { Press(firstRow()); }).Until([=] { return !firstRow() || IsOpen<BodyDetailsCanvas>(); });
  s.Bird(Left, "这个小头像显示的是你弟子的心情值。").Popup().TapAt(OnWidget(PartOf(&BodyDetailsCanvas::MoodImage))).Scale(0.6f).Alpha(0.4f);
  s.Bird(Left, "如果弟子心情值低，则弟子的工作效率也会降低，所以也需要宗主关心弟子的心情状态咕。").Popup();
  s.Master(Right, "我明白了鸽老，我一定会时刻注意弟子的状态！不过怎么才能让他们恢复心情呢？").Popup();
  s.Bird(Right, "之前我不是提到过吃饭问题，你现在让弟子去开垦一座农田吧咕。").Popup();
  s.Play([done] {
    MapInput(true);
    CloseIfOpen<HumanChooseCanvas>();
    CloseIfOpen<BodyDetailsCanvas>();
    done();
  });
}

// ---- the way to the wilds -------------------------------------------------------------------------------------------

// None where the land is clear.
static Ref<AbandonedBuilding> WastelandOn(const OverlayTile& cell) {
  const auto* plots = BuildManager::singleton()->FindBuild("清除地块");
  if (!plots) return nullptr;
  // A plot covers several cells, so its own position is not enough. Each place it takes up is
  // turned into a cell of the path map and compared by grid index.
  for (const Ref<Building>& plot : *plots)
    for (Vec3 place : plot->GetBuildPointLocalPosition(plot->object().position(), plot->flipX()).positions)
      if (MainMap::singleton()->GetPathOverlayTile(place)->gridIndex == cell.gridIndex) return plot->get<AbandonedBuilding>();
  return nullptr;
}

// Looks at the cells (125, 78) and (135, 78) in this order and stops at the first that is covered.
// With both covered the caller gets 125, and 135 after that one was cleared. When it returns true,
// overlayTile holds the last cell and has no further meaning.
bool Course::检测是否清理了目标地块(OverlayTilePtr& overlayTile) {
  MainMap& map = *MainMap::singleton();
  for (IntVec2 cell : {IntVec2{125, 78}, IntVec2{135, 78}}) {
    overlayTile = map.GetPathOverlayTile(map.GetWorldPositionFromPathMap(cell));
    if (WastelandOn(*overlayTile)) return false;
  }
  return true;
}

void Course::Course19(Done done) {
  Announce("进入剧情 19 清理地块");
  if (OverlayTilePtr plot; 检测是否清理了目标地块(plot)) {
    logWarning("清理了地块了");
    done();
    return FreeDriver();
  }
  OnlyAllow({"建造中的建筑", "灵树", "锻石场", "农田", "宗门大门", "清除地块"}, "请先完成清理地块任务");
  Script s = ScriptOf(done);
  s.Quiet(0.4f, [] {
    Dragging(false);
    const auto& beasts = MainMap::singleton()->enemyBody;
    // With no beasts on the map the view stays where it is, and nothing is picked from an empty
    // list.
    if (const Ref<Body> beast = beasts.empty() ? nullptr : OtherTool::RandomPick(beasts)) LookAt(beast->object().position());
  });
  s.Master(Left, "还有点小问题，鸽老，外面那些妖兽我可搞不定啊。");
  s.Master(Right, "怎么办鸽老？以前可都是您老罩着我的。");
  s.Bird(Left, "......").Auto(3);
  s.Bird(Right, "我们先把周围的地块清理一下吧，给我们打通前往那里的路。");
  s.Play([done] {
    Dragging(true);
    FreeDriver();
    done();
  });
}

static void AnnounceWatchtower(Done done) {
  logDebug("清理了地块了");
  Script s = ScriptOf(done);
  s.Bird(Left, "接下来我们就要去建造哨阁了，当年你虽然没资格去哨阁巡逻，现在也没有，但是你的弟子们可以进入哨阁保护宗门咕。");
  s.Master(Right, "说得我好像很不能打似的......");
  s.Bird(Left, "你要能打咕，我也不用这么辛苦在下界陪你了，你只有脑子好，以及活得久，老鸽也是第一次见到如此奇怪的修真者咕。");
  s.Play([done] {
    Dragging(true);
    done();
  });
}

// Clears the way one cell at a time by calling itself. With both cells covered the first round
// asks for (125, 78), the second for (135, 78), and the third finds the way open and announces the
// watchtower. If some other plot was cleared, the round merely repeats its check.
void Course::Course20(Done done) {
  Announce("进入剧情 20 监听是否全部完成");
  Mission{10, 1}.Add();
  OverlayTilePtr plot;
  if (检测是否清理了目标地块(plot)) return AnnounceWatchtower(done);
  const auto awaitNext = [done] { WhenCleared("清除地块", done.owner(), [done] { Course20(done); }); };
  // Work on this plot is ordered, so there is nothing to point at, and just its clearing is
  // awaited.
  if (WastelandOn(*plot)->esdata->unlock) return awaitNext();  // ordered already
  Script s = ScriptOf(done);
  s.Do([] { Dragging(false); });
  Behold(s, plot->worldPosition);
  s.Bird(Left, "想要打通前往野外的道路,请先清理这个地块吧").Popup().TapAt(InWorld(plot->worldPosition)).Hand().Scale(0.7f).Alpha(0.3f);
  // The listener is set before the site is approached, so a clearing that follows cannot slip past
  // it.
  s.Play([=] {
    MapInput(true);
    Dragging(true);
    awaitNext();
    Hud().ApproachBuilding(*WastelandOn(*plot));
  });
}

// ---- two disciples at the end of their first realm ------------------------------------------------------------------

static void TakeLeave(Done done) {
  Script s = ScriptOf(done);
  s.Bird(Left, "咕咕咕，那我就回宗门大殿闭关了咕，剩下的都交给你了咕，不要随意打搅我咕。");
  s.Bird(Right, "对了宗门守护石似乎可以升级了,记得去看看咕。");
  s.Master(Left, "小辈定将宗门发扬光大，必不负师傅与鸽老的期待！");
  s.Play([done] {
    FreeDriver();
    done();
    AllowAll();
  });
}

void Course::Course23(Done done) {
  Announce("进入剧情23 监听修炼2个炼气满级弟子");
  constexpr Mission mission{14, 1};
  const auto trained = [](const auto& disciple) { return disciple->stage.stageNum == 境界::炼气期 && disciple->stage.level == 10; };
  // Whoever has this talent is taken to be unable to reach the goal, and does not count as
  // teachable.
  const auto teachable = [](const auto& disciple) { return !disciple->HasTalent("灵力丧失"); };
  const auto roster = BodyManagerES::singleton()->AllCharacterData(false);
  // An unlucky first draw may leave fewer than two who can ever get there.
  if (std::ranges::count_if(roster, trained) >= 2 || std::ranges::count_if(roster, teachable) < 2) {
    // Paid without a task when two are trained, or when fewer than two could be. Of three
    // disciples with two who have lost their power, one is teachable, and 1 is less than 2.
    mission.Pay();
    FreeDriver();
    return done();
  }
  OnlyAllow({"建造中的建筑", "灵树", "锻石场", "农田", "宗门大门", "哨阁", "修炼台", "清除地块"},
            "请先完成弟子培养任务\n可以在弟子详情页面的修行中使用丹药快速提升修为");
  mission.Add();
  WhenComplete(mission, true, done.owner(), [done](const MissionData& complete) { AfterReward(complete, done.owner(), [done] { TakeLeave(done); }); });
}
