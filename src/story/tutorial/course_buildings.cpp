// The steps that ask for a building: what each asks, and what is said once it stands and its reward is claimed.
#include "buildings/build_es_manager.h"
#include "buildings/halls/sect_basilica.h"
#include "data/saves/player_data.h"
#include "story/tutorial/game_process_manager.h"
#include "story/tutorial/stagecraft.h"
#include "ui/buildings/halls/watchtower_canvas.h"
#include "ui/buildings/workshops/factory_details_canvas.h"
#include "ui/kit/controls.h"
#include "ui/sect/sect_tech_tree_panel.h"

using namespace stagecraft;

namespace {

void AfterSpiritTree(Script& s) {
  s.Bird(Left, "灵树终于种出来了，快让你的弟子去砍点灵木咕。");
  s.Bird(Right, "点击灵树就能安排工作啦咕。");
  s.Do(ZoomBack);
}

void AfterStoneWorks(Script& s) {
  s.Bird(Left, "基础的生产建筑造出来了，小家伙，让你的弟子去采集点锻石咕。");
  s.Master(Right, "（小声）鸽老，给点面子，弟子都看着呢，我现在好歹也是宗主了。");
  s.Bird(Left, "咕咕~");
  s.Do(ZoomBack);
}

// Played by AskFor as an aside, after the mission was added and the completion is being listened
// for. It is skipped when the hall stands already.
void BeforeHall(Script& s) {
  s.Bird(Left, "我们先让弟子去修复一下宗门大殿吧咕。");
  s.Quiet(0.2f, [] {
    LookAtFirst("废弃的宗门大殿", 1);
    DialogCanvas::Dismiss();
  });
}

void AfterHall(Script& s) {
  // These are functions, not values, because the hall's window need not be open while the script
  // is being written. They look the widgets up when a step needs them.
  const auto tabs = [] { return SectBasilicaCanvas::singleton()->menuBtnGroup; };
  const auto page = [=](size_t index) { return &tabs()->panels.at(index)->object(); };
  const auto tab = [=](int index) { return [=] { tabs()->OnClick(index); }; };
  const auto firstNode = [=](size_t index) { return OnWidget([=] { return Nth<SectTechTreeUnit>(page(index)); }); };
  const Spot seat = OnWidget([=] { return Nth<SectPostBodyUnit>(Nth<SectPostLineUnit>(page(0), 1)); });

  s.Bird(Left, "修好了宗门大殿，老鸽我就住里面了，以后新宗门的事务就都交给你了。");
  s.Master(Right, "什么？我来负责？");
  s.Bird(Left, "本来这也是主人留给你的，当然是你来管，以后除非宗门有灭顶之灾，否则我都会在大殿里闭关咕。");
  s.Master(Right, "等等，鸽老您先别急，这个宗门大殿能干什么呢");
  // The map takes no input until the window is open, so no stray tap can come between. The step
  // after it gives the input back, but dragging stays off until the end of the talk.
  s.Quiet(0.2f, [] {
     Dragging(false);
     MapInput(false);
     DialogCanvas::Dismiss();
     SectBasilica::singleton()->EnterInteraction();
   }).Until(IsOpen<SectBasilicaCanvas>);
  s.Do([] { MapInput(true); });
  s.Bird(Left, "宗门管理可以分配【宗门职务】，能够提高宗门的全体属性，要合理分配咕！").Popup().ShowAt(seat);
  s.Quiet(0.2f, tab(1));
  s.Bird(Right, "还可以升级【宗门建设】，让你的各类生产都更加高效咕！").ShowAt(firstNode(1));
  s.Quiet(0.2f, tab(2));
  s.Bird(Left, "还能升级【弟子培养】，让你的弟子们更加优秀咕！").ShowAt(firstNode(2));
  s.Bird(Right, "先试试在【宗门建设】中解锁【宗门管理】吧");
  s.Quiet(0.2f, tab(1));
  s.Do([] { Dragging(true); });
}

void AfterTreasury(Script& s) {
  s.Bird(Left, "这样藏宝阁就修好了，以后就靠你来填满这里咕。");
  s.Master(Right, "天呐，这得花多少时间，饶了我吧，我只想好好躺平。");
  s.Bird(Left, "你现在可是一宗之主了，再也不是在我庇护下的小孩了咕。");
  s.Master(Right, "没想到我真的迎来了这一天......");
  s.Bird(Left, "行吧行吧，我再教你一些东西，好好学咕！");
  s.Master(Right, "太好了，我就知道鸽老舍不得如此对我！");
  s.Bird(Left, "咕咕！下一步就是给弟子建居所住了。");
  s.Do(ZoomBack);
}

void AfterDwelling(Script& s) {
  s.Bird(Left, "随着你的宗门越来越大，弟子肯定会越来越多，要是不够住了，就给他们盖个居所吧咕。如果弟子数量太多，居所不够住，多出来的弟子会住十方堂的咕！");
  s.Master(Right, "我知道了鸽老，不过我应该也是住宗门大殿里的吧？");
  s.Bird(Left, "你是宗主，当然是住宗门大殿了咕。");
}

void AfterField(Script& s) {
  s.Bird(Left, "农田开垦完了就可以让弟子去种地了咕。");
  s.Do(ZoomBack);
}

// The player may have stored it away, or begun its next level, before he claimed the reward.
void LookInside(Script& s, const char* building, bool (*isOpen)()) {
  // Without the building this step is left out and the talk goes on with its next line. Otherwise
  // the script would wait for a window that nothing opens.
  if (First(building)) s.Quiet(0.2f, [building] { First(building)->EnterInteraction(); }).Until(isOpen);
}

constexpr const char* kitchenExplained = "剧情讲过_伙房";

void AfterKitchen(Script& s) {
  s.Master(Left, "耶！太好了，可以吃好吃的了！");
  LookInside(s, "伙房", IsOpen<FactoryDetailsCanvas>);
  s.Master(Right, "啊......怎么只有米饭吃啊？");
  s.Bird(Left, "那毕竟现在只有水稻，那当然只能吃米饭咕，米饭多好吃咕。");
  s.Bird(Right, "在这里制作好吃的后，弟子如果心情低落，就会自动过来吃东西恢复心情咕。");
  s.Master(Left, "原来如此，那还挺方便的，终于能跟大家坐一起吃饭了啊。");
  // The flag is stored in the last step, so a talk that was broken off is still owed, and
  // ResumeKitchenTalk plays it again.
  s.Do([] {
    PlayerData::SavePrefabsBool(kitchenExplained, true);
    CloseIfOpen<FactoryDetailsCanvas>();
    ZoomBack();
  });
}

void AfterWatchtower(Script& s) {
  s.Bird(Left, "哨阁建设完后，派弟子去放哨，他们就会去打怪了，在哨阁内也能看到弟子的动向噢。");
  LookInside(s, "哨阁", IsOpen<WatchtowerCanvas>);
  s.Bird(Right, "在哨阁内可以通过小窗口看到他们的动向，也能更换弟子咕。");
  s.Bird(Left, "弟子们工作和战斗都会增加修为咕");
  s.Master(Left, "鸽老，有没有能够更快速地提升弟子们修为的办法呀");
  s.Bird(Left, "那么，去建造两个修炼台吧");
  s.Bird(Right, "有空的弟子会自动去修炼台修炼咕，这样你不用经常费心费力也能提升整体实力咕。");
  // The window may be closed by now, or was not opened at all if LookInside found no building,
  // hence the check within the close.
  s.Do([] {
    CloseIfOpen<WatchtowerCanvas>();
    ZoomBack();
  });
}

void AfterPlatforms(Script& s) {
  s.Bird(Right, "咕咕咕，什么都建好咕，那我就回宗门大殿闭关了咕，剩下的都交给你了咕，不要随意打搅我咕。");
  s.Master(Left, "好的鸽老，小辈一定不轻易打搅您闭关。");
  s.Bird(Right, "先修炼修炼你的弟子们咕");
  s.Bird(Left, "如果等不及的话，可以选中弟子后选择修行，使用丹药来直接获得修为咕！");
}

// Decides when a step calls done: after the talk, on completion of the building, or at both
// moments.
enum Ends {
  AfterTheTalk,
  WhenBuilt,       // the next step begins beside the talk
  WhenBuiltHolds,  // the flag is stored, but the next step waits for the talk
};

// One row of the table below. AskFor and Talk read it, so a new building step needs a row and a
// talk, but no code of its own.
struct BuildingStep {
  const char* entry;
  const char* building;
  int count;
  int mission;  // of sect level 1
  // False for the hall and the treasury, which are repaired from a ruin on the map instead of
  // being bought.
  bool pointsAtShop;
  Ends ends;
  void (*talk)(Script&);
  const char* refusal;
  std::vector<std::string> allowed;
  void (*opening)(Script&) = nullptr;
};

// Lets the construction sites themselves through OnlyAllow. The rows of the hall and the treasury
// name their ruin in its place.
constexpr auto site = "建造中的建筑";

// clang-format off
const BuildingStep
  spiritTree{"进入剧情8 建造灵树", "灵树", 1, 0, true, AfterTheTalk, AfterSpiritTree, "请先完成建造灵树任务", {site}},
  stoneWorks{"进入剧情10 建造锻石场", "锻石场", 1, 2, true, WhenBuilt, AfterStoneWorks, "请先完成建造锻石场任务", {site}},
  hall      {"进入剧情16 修复宗门大殿", "宗门大殿", 1, 7, false, WhenBuiltHolds, AfterHall, "请先修复宗门大殿",
             {"废弃的宗门大殿", "灵树", "锻石场", "伙房", "农田", "宗门大门"}, BeforeHall},
  treasury  {"进入剧情17 修复藏宝阁", "藏宝阁", 1, 8, false, WhenBuiltHolds, AfterTreasury, "请先修复藏宝阁",
             {"废弃的藏宝阁", "灵树", "锻石场", "伙房", "农田", "宗门大门", "宗门大殿"}},
  dwelling  {"进入剧情18 建造居所", "居所", 1, 9, true, AfterTheTalk, AfterDwelling, "请先建造居所",
             {"废弃的藏宝阁", "灵树", "锻石场", "伙房", "农田", "宗门大门", "宗门大殿", site}},
  field     {"进入剧情13 建造农田", "农田", 1, 4, true, AfterTheTalk, AfterField, "请先完成建造农田任务",
             {site, "灵树", "锻石场", "宗门大门"}},
  kitchen   {"进入剧情15 建造伙房", "伙房", 1, 6, true, WhenBuiltHolds, AfterKitchen, "请先完成建造伙房",
             {site, "灵树", "锻石场", "农田", "宗门大门"}},
  watchtower{"进入剧情21 建造哨阁", "哨阁", 1, 11, true, WhenBuilt, AfterWatchtower, "请先建造哨阁任务",
             {site, "灵树", "锻石场", "农田", "宗门大门", "清除地块"}},
  platforms {"进入剧情22 监听弟子修炼任务", "修炼台", 2, 12, true, WhenBuilt, AfterPlatforms, "请先完成所有任务",
             {site, "灵树", "锻石场", "农田", "宗门大门", "哨阁", "修炼台", "清除地块"}};
// clang-format on

void Talk(const BuildingStep& step, const Done& done) {
  // With WhenBuilt, done was called on completion and the next step may be speaking already. This
  // talk therefore gets a script of its own and must neither call done again nor free the driver.
  const bool aside = step.ends == WhenBuilt;
  Script s = aside ? Aside(done.owner()) : ScriptOf(done);
  step.talk(s);
  s.Play([=] {
    // Coming from AskFor, a WhenBuiltHolds step has called done once before and does so again
    // here; an AfterTheTalk step does it for the first time. FreeDriver then lets the next step
    // begin.
    if (!aside) {
      done();
      FreeDriver();
    }
  });
}

// Runs one row: it restricts what can be tapped, adds the mission, waits until enough buildings
// stand, and then has the reward claimed before the talk. The callbacks keep a reference to the
// row, which is fine for these file-wide constants but would not be for a local one.
void AskFor(const BuildingStep& step, const Done& done) {
  Announce(step.entry);
  OnlyAllow(step.allowed, step.refusal);
  const Mission mission{step.mission, 1};
  const auto stands = [&step] { return CountOf(step.building) >= step.count; };
  // Built ahead of time: the mission is paid at once and the talk is skipped, since no completion
  // event would come to set it off.
  if (stands()) {
    mission.Pay();
    done();
    return FreeDriver();
  }

  mission.Add();
  // Counts what was ordered, not what stands. For the two platforms the hint shows while none or
  // one is ordered, and goes away with the second, even if both are still being built.
  const int ordered = BuildESManager::singleton()->HasCount(step.building).purchasedCount;
  ShowBuildHint(step.pointsAtShop && ordered < step.count);
  // Completions of other buildings are ignored, and so is the first of two platforms, since 1 is
  // less than the count of 2.
  const auto finished = [=, &step](const ActionArgs& args) { return args.Is(0, step.building) && stands(); };
  When(ActionEnum::建筑完成, done.owner(), finished, [=, &step] {
    ShowBuildHint(false);
    AllowAll();
    // Called before the reward is waited for, so the step counts as done even if the player leaves
    // the reward unclaimed.
    if (step.ends != AfterTheTalk) done();
    AfterReward(mission.data(), done.owner(), [=, &step] { Talk(step, done); });
  });
  if (!step.opening) return;
  Script s = Aside(done.owner());
  step.opening(s);
  s.Play();
}

}  // namespace

void Course::Course8(Done done) { AskFor(spiritTree, done); }
void Course::Course10(Done done) { AskFor(stoneWorks, done); }
void Course::Course13(Done done) { AskFor(field, done); }
void Course::Course15(Done done) { AskFor(kitchen, done); }
// Goes round AskFor: no mission is added and no building is looked for. It waits for the reward of
// the kitchen's mission and then plays the same talk, whose last step stores the flag tested here.
void Course::ResumeKitchenTalk(Done done) {
  if (PlayerData::GetPrefabsBool(kitchenExplained)) return;
  GameProcessManager::singleton()->processRunning = true;
  AfterReward(Mission{kitchen.mission, 1}.data(), done.owner(), [done] { Talk(kitchen, done); });
}
void Course::Course16(Done done) { AskFor(hall, done); }
void Course::Course17(Done done) { AskFor(treasury, done); }
void Course::Course18(Done done) { AskFor(dwelling, done); }
void Course::Course21(Done done) { AskFor(watchtower, done); }
void Course::Course22(Done done) { AskFor(platforms, done); }
