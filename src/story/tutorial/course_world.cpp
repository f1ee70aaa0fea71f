// The first trip into the world, the library, and the guides that the guardian stone's levels begin.
#include "core/per_game.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/raising/books.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/draws/windows/reveal_canvases.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "modes/campaign/world_map.h"
#include "modes/hub/windows/quest_canvas.h"
#include "modes/realm/windows/mi_jin_canvas.h"
#include "modes/tower/windows/tower_canvases.h"
#include "story/tutorial/game_process_manager.h"
#include "story/tutorial/stagecraft.h"
#include "ui/disciples/books/skill_choose_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/details/tab_panels.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"

using namespace stagecraft;

namespace {

Spot WorldButton() { return OnWidget(PartOf(&MainCanvas::世界按钮的按钮)); }

// The index is the entry's place in the quest list, counted from 0. The scripts here rely on 0 for
// the road down the mountain, 1 for 功法特训, 2 for 仙门大会, 3 for 修行之塔 and 4 for 秘境, so reordering that
// list means changing these numbers.
Object* Challenge(size_t entry) { return Nth<QuestChooseUnitUI>(IfOpen<QuestCanvas>(), entry); }

Spot TitleOf(size_t entry) {
  // The lookup sits in a lambda because scripts are put together before the quest canvas opens.
  // The index is captured by value, since this call has long returned when the spot is resolved,
  // and a missing entry gives null.
  return OnWidget([entry] { return Challenge(entry) ? &Challenge(entry)->get<QuestChooseUnitUI>()->title->object() : nullptr; });
}

void OpenChallenges(Script& s) {
  // The step ends when the quest canvas is open, so steps added after this call can look up its
  // entries.
  s.Quiet(0.2f, [] { Press(&Hud().世界按钮的按钮->object()); }).Until(IsOpen<QuestCanvas>);
}

// ---- the first trip -------------------------------------------------------------------------------------------------

void TakeFirstStep() {
  Script s = Aside(WorldMapManager::singleton());
  s.Do([] { WorldMapManager::singleton()->FindHint(1, 1)->CallEnterInteraction(CanvasType::FullPanel); }, 0.2f);
  s.Bird(Left, "我会暗中保护你的，你就放心地踏出第一步吧咕！").Popup();
  s.Play();
}

// Reporting first stores the step's flag, so a restart in the middle of the talk does not bring it
// back. The step is marked as holding the driver, so the next one still waits for the FreeDriver
// at the end.
void HearOfUnrest(Done done) {
  done();
  Script s = ScriptOf(done);
  s.Card(
      "就这样，弟子们开始了他们的修炼生活，虽然这个宗门到处还处在荒废的状态，但这丝毫不影响他们的修炼进度，并且闲暇时间也在重建宗门，宗门发展似乎可以稳稳当当，直到有一天，一名弟子带来了一条情报打破了这份宁静......");
  s.Say(Speakers::弟子甲("弟子甲", "宗主，山脚的村民们说最近山里的妖兽变得比以往更加凶猛，甚至有人在夜里看见奇怪的影子，我们该怎么做？", Left));
  s.Master(Right, "妖兽变得凶猛了？这可不妙。我们绝不能坐视不理，不然村民们很有可能遇到危险，必须尽快调查清楚才行。");
  s.Say(Speakers::弟子乙("弟子乙", "宗主，您觉得那个奇怪的影子，是不是有人在操控妖兽？", Left));
  s.Master(Right, "不排除这种可能，我们先下山去问问，了解更多的情况。");
  s.Bird(Left, "你们在说什么悄悄话咕？");
  s.Master(Right, "鸽老，有弟子说山里似乎有些异常，我正准备下去看看。");
  // Dragging and map input are switched off here and on again by the next step. Keep the two as a
  // pair, or the map stays locked.
  s.Quiet(0.2f, [] {
    DialogCanvas::Dismiss();
    OpenHud();
    Hud().开放世界按钮();
    Dragging(false);
    MapInput(false);
  });
  s.Do([] {
    Dragging(true);
    MapInput(true);
  });
  s.Bird(Left, "咕咕，点击这里进入世界吧。").Popup().ShowAt(WorldButton()).Hand().BoxAt(351);
  OpenChallenges(s);
  s.Bird(Left, "你要下山历练的话，从这条路下去就好了，一定要注意安全咕。").ShowAt(TitleOf(0)).Hand();
  s.Play([] {
    // Registered before the press, so that a world map started by it finds the callback waiting.
    // The lasting owner keeps the callback from hanging on this step's own scene.
    WorldMapManager::OnStartOnceCallback.add(GameProcessManager::Lasting(), TakeFirstStep);
    Press(Challenge(0));
    FreeDriver();
  });
}

// ---- the library ----------------------------------------------------------------------------------------------------

// The one that the lines name, even where a comrade's book stands before it.
Object* FirstBook() {
  Object* shelf = IfOpen<SkillChooseCanvas>();
  if (!shelf) return nullptr;
  for (auto* book : shelf->allBelow<SkillChooseCanvasSkillUnit>())
    if (book->skillDataWithBody.skillData->skillName == "毒击") return &book->object();
  // With no 毒击 on the shelf, the lesson goes on with the first book there.
  return Nth<SkillChooseCanvasSkillUnit>(shelf);
}

// Runs with processRunning set by DrawFirstBook, so each way out has to free the driver. Otherwise
// the frame loop would start no further step.
void TeachFirstBook() {
  const auto roster = BodyManagerES::singleton()->AllCharacterData(false);
  // A tap on a slot that holds a book opens that one, and not the shelf.
  const auto isFree = [](const auto& disciple) { return !Books::InSlot(disciple, Books::activeSlot).skillData; };
  const auto canLearn = [=](const auto& disciple) { return !disciple->HasTalent("普攻大师") && !disciple->IsSpecialHuman() && isFree(disciple); };
  // Takes the first match in roster order. If the first disciple has 普攻大师, the second holds a book
  // in the active slot and the third has neither and is no special human, the third is taught.
  const auto pupil = std::ranges::find_if(roster, canLearn);
  if (pupil == roster.end()) return FreeDriver();

  // The function itself is kept here, not its result. Each lambda below calls it when its step
  // runs, by which time the first step has opened the canvas.
  const auto page = BodyDetailsCanvas::singleton;
  const FindWidget tab = [=] { return &page()->menuBtnImage.at(2)->object(); };
  const FindWidget slot = [=] { return &page()->skillPanel->skillUnitBtn.at(1)->object(); };
  // The bird points at the icon's parent, while the press goes to the slot button itself.
  const FindWidget socket = [=] { return page()->skillPanel->skillUnitBtn.at(1)->icon->object().parent(); };
  const FindWidget book = FirstBook;
  // Asks for a book first: with the shelf closed FirstBook gives null, and the choose panel is
  // then left alone.
  const FindWidget equip = [=] { return book() ? &SkillChooseCanvas::singleton()->choosePanel->yesBtn->object() : nullptr; };

  Script s(GameProcessManager::singleton(), FreeDriver);
  // The disciple is copied into the step because the roster is a local that is gone by the time
  // the step runs.
  s.Quiet(0.2f, [disciple = *pupil] {
     BodyDetailsCanvas::Instance()->Open(CanvasType::FullPanel);
     BodyDetailsCanvas::Instance()->Open_DetailsBody(disciple, true);
   }).Until(IsOpen<BodyDetailsCanvas>);
  s.Bird(Left, "这里可以查看弟子当前使用的功法详情咕。").Popup().TapAt(OnWidget(tab)).Scale(0.6f).Alpha(0.3f).BoxAt(340);
  s.Bird(Right, "弟子的功法分为【基础功法】、【主动功法】和【被动功法】。").Shown([=] { Press(tab()); });
  s.Master(Left, "提问！这三种有什么区别？");
  s.Bird(Left, "咕咕！基础功法就是弟子日常攻击的招式功法，主动功法是弟子在聚集灵力后释放出的功法。");
  s.Bird(Right, "之前你抽到的就是主动功法，被动功法就是非主动触发而是一直有效果的功法");
  s.Bird(Left, "点击主动功法，来传授它咕").TapAt(OnWidget(socket)).Scale(-0.6f).Alpha(0.3f);
  s.Quiet(0.2f, [=] { Press(slot()); }).Until(IsOpen<SkillChooseCanvas>);
  s.Bird(Left, "点击传授毒击").Popup().TapAt(OnWidget(book)).Scale(-0.6f).Alpha(0.3f);
  s.Quiet(0.2f, [=] { Press(book()); });
  s.Bird(Left, "点击装备").Popup().TapAt(OnWidget(equip)).Scale(-0.6f).Alpha(0.3f);
  s.Quiet(0.2f, [=] { Press(equip()); });
  s.Bird(Right, "这样就传授成功了咕。").Shown([=] { Press(book()); });
  s.Master(Left, "懂了，原来传授功法并不需要我会，我只需要将这个交给弟子就行。");
  s.Bird(Right, "对的咕，然后功法也可以再传给别的弟子，但是原本拥有这个功法的弟子就没办法用了咕。");
  s.Master(Left, "嗯嗯，记下了。");
  s.Play([] {
    FreeDriver();
    ClearScreen();
    OpenHud();
  });
}

void DrawFirstBook() {
  const Ref<Building> library = First("藏经阁");
  if (!library) return;
  const FindWidget drawOnce = [] { return DrawSkillCanvas::singleton()->firstScaleChange.at(0).get(); };
  Script s = Aside(GameProcessManager::singleton());
  s.Quiet(0, [library] { library->EnterInteraction(); }).Until(IsOpen<DrawSkillCanvas>);
  s.Bird(Left, "不错不错，看来藏经阁已经建造完成了。").Popup();
  s.Quiet(0.2f);
  s.Master(Right, "这里只要你有【功法抽取券】，便可以从藏经阁中随机抽取一本功法，刚刚建成后不是给了一张嘛？现在试试吧。");
  s.Master(Right, "点击抽取1次").ShowAt(OnCaption(drawOnce));
  s.Play([=] {
    // The count before and after the press tells whether a draw took place. One ticket falling to
    // 0 leads on to the lesson; a count still at 1 means that nothing was drawn, and the scene
    // ends without having claimed the driver.
    const int tickets = PlayerItemData::GetCount("功法抽取券");
    Press(drawOnce());
    if (PlayerItemData::GetCount("功法抽取券") == tickets) return;  // nothing to teach
    // Keeps the frame loop from starting another step between the draw and the end of the lesson.
    // TeachFirstBook releases it.
    GameProcessManager::singleton()->processRunning = true;
    ShowSkillCardCanvas& cards = *ShowSkillCardCanvas::Instance();
    SetShown(cards, false);
    // Closing the cards does not start the lesson directly. InSect queues it, and
    // GameProcessManager takes the queue up in its own frame update.
    cards.closeOnceCallback.add(GameProcessManager::Lasting(), [] { GameProcessManager::InSect(TeachFirstBook); });
  });
}

constexpr Mission libraryMission{0, 2};
PerGame<bool> lessonAwaited, costumeGuideAwaited;  // the waits outlive the scene
// This key is kept in the save, whereas costumeGuideAwaited lasts for the running game. The first
// says that a guide is still due, the second that a wait for it has already been set up.
constexpr const char* costumeGuideOwed = "剧情待引导_服装抽取";

// The lesson spends the ticket that this mission pays, so no other reward begins it.
void AwaitLibraryReward() {
  *lessonAwaited = true;
  // Any reward wakes this, so it sets itself up again until the right one is claimed. If another
  // mission is claimed first, IsClaimed is still false and the wait is renewed; claiming mission
  // {0, 2} next starts the draw.
  AfterAnyReward([] { libraryMission.IsClaimed() ? DrawFirstBook() : AwaitLibraryReward(); });
}

// The stone's tick can be tapped beside the edit bar, too, and below that lie the buttons that a guide presses.
Script Guide() {
  Script s = Aside(GameProcessManager::singleton());
  s.Await([] { return CanvasManager::singleton()->OnlyMainCanvasShow(); });
  return s;
}

void PointAtWorld(Script& s) {
  s.Bird(Right, "咕咕，点击这里进入世界吧。").ShowAt(WorldButton()).BoxAt(350);
  OpenChallenges(s);
}

}  // namespace

void Course::Course24(Done done) {
  Announce("进入剧情24 监听宗门守护石升级");
  AllowAll();
  constexpr Mission mission{15, 1};
  // The step is run again after a restart if its flag was not stored. A stone already at level 2
  // would send no further event for that level, so the mission is paid at once instead of being
  // waited for.
  if (const auto stone = First("宗门守护石"); stone && stone->level() >= 2) {
    mission.Pay();
    OpenHud();
    return HearOfUnrest(done);
  }
  mission.Add();
  // The name is tested first, then the presence of a level, and then its value. A rise of 宗门守护石 to
  // 2 passes, a rise to 1 does not, and another building fails at the name.
  const auto raised = [](const ActionArgs& args) { return args.Is(0, "宗门守护石") && args.Get<int>(1) && *args.Get<int>(1) >= 2; };
  When(ActionEnum::建筑升级, done.owner(), raised, [=] {
    OpenHud();
    AfterReward(mission.data(), done.owner(), [done] { HearOfUnrest(done); });
  });
}

void Course::Course接建造藏经阁(Done done) {
  Script s = ScriptOf(done);
  s.Bird(Left, "哎呀，差点忘了有座建筑可以帮助你的弟子更快速提升咕。");
  s.Master(Right, "吓我一跳！那个建筑是啥？");
  s.Bird(Left, "你忘了？曾经主人建了座【藏经阁】，里面存放了很多绝世功法咕。");
  s.Master(Right, "可能是因为我从来没进去过吧，毕竟我也没有一点灵力。");
  s.Bird(Left, "咕咕咕，你已经很厉害了，虽然你没有像别人一般拥有通天的法术，但是你可是永生的咕。");
  s.Bird(Right, "我们开始建设藏经阁吧！里面应该有很多东西都能给你的弟子用上咕。");
  s.Play(done);
}

void Course::Course25(Done done) {
  Announce("进入剧情25 监听建造藏经阁");
  // Reporting comes first, so the flag is stored while the reward may still be unclaimed.
  // ResumeSkillLesson takes the wait up again after a restart in between.
  const auto built = [done](const MissionData&) {
    done();
    AllowAll();
    AwaitLibraryReward();
  };
  // The callback ignores its argument; the mission's data is passed just to fit the signature that
  // WhenComplete needs.
  if (First("藏经阁")) return built(libraryMission.data());
  libraryMission.Add();
  WhenComplete(libraryMission, false, done.owner(), built);
}

void Course::ResumeSkillLesson() {
  // Covers a game closed between finishing the mission and claiming it. Once the reward is claimed
  // the lesson is not offered again, and the first test prevents a second wait in the same game.
  if (!*lessonAwaited && libraryMission.IsComplete() && !libraryMission.IsClaimed()) AwaitLibraryReward();
}

// ---- guides ---------------------------------------------------------------------------------------------------------

void Course::ResumeCostumeGuide() {
  if (!*costumeGuideAwaited && PlayerData::GetPrefabsBool(costumeGuideOwed)) Course服装抽取();
}

void Course::Course服装抽取() {
  *costumeGuideAwaited = true;
  // Saved before the wait begins, so a game closed before the next reward still owes the guide.
  // Resume finds the mark and calls this again.
  PlayerData::SavePrefabsBool(costumeGuideOwed, true);
  AfterAnyReward([] {
    // The silk that the bird hands over comes with the flag: once, whatever is spent or cut short.
    Rewards::Grant({"金丝绸", 300}, [] { PlayerData::SavePrefabsBool(costumeGuideOwed, false); });
    const FindWidget recruit = PartOf(&MainCanvas::招募按钮);
    // A lambda, because the draw canvas is looked up only once the step before has opened it.
    const auto tabs = [] { return DrawHumanCanvas::singleton()->downPanel; };
    Script s = Guide();
    s.Bird(Left, "山脚下的裁缝店开张了，跟我一起去瞧瞧咕！").Popup();
    s.Bird(Right, "咕咕，点击这里进店铺吧。").Popup().TapAt(OnWidget(recruit)).Scale(0.7f).Alpha(0.4f).BoxAt(350);
    s.Quiet(0, [] { Press(Hud().招募按钮); }).Until(IsOpen<DrawHumanCanvas>);
    s.Bird(Right, "咕咕，选择服装。").Popup().TapAt(OnWidget([=] { return tabs()->按钮.at(2).get(); })).Scale(0.7f).Alpha(0.4f).BoxAt(400);
    // The bird points at the button and the press goes to its image. Both use index 2, the third
    // tab, and must change together.
    s.Quiet(0, [=] { Press(&tabs()->按钮图片.at(2)->object()); }).Until(IsOpen<DrawSkinCanvas>);
    s.Bird(Right, "买衣服要用金丝绸，刚好老鸽我身上还有一点，你就拿去用吧咕。")
        .Popup()
        .TapAt(OnCaption([] { return DrawSkinCanvas::singleton()->firstScaleChange.at(0).get(); }))
        .Scale(0.7f)
        .Alpha(0.4f);
    s.Quiet(0.2f, [] {
      DialogCanvas::Dismiss();
      DrawSkinCanvas::singleton()->DrawOnClick();
    });
    s.Play();
  });
}

// Started from the table of unlock levels when the guardian stone reaches the matching one, not as
// a step. It therefore has no Done to report to and stores no progress flag.
void Course::Course26() {
  Announce("进入剧情26 引导功法研习");
  Script s = Guide();
  s.Bird(Left, "现在功法可以强化了，但是强化材料得去挑战大妖兽咕。").Popup();
  s.Master(Right, "啊！难道是那几只令无数修真者闻风丧胆的大妖兽？");
  s.Bird(Left, "是的，但还是有些区别的，因为我们挑战的这些都是主人收集那些大妖兽的数据模拟出来的残像，噢难怪你有所不知，毕竟你也没去过咕。");
  s.Master(Right, "鸽老，别骂了别骂了......");
  s.Bird(Left, "来吧，跟我来看看咕。");
  OpenChallenges(s);
  s.Bird(Right, "点击功法特训").Popup().TapAt(TitleOf(1)).Alpha(0.4f);
  s.Quiet(0.2f, [] { Press(Challenge(1)); });
  s.Bird(Left, "每天都会开放不同的残像来帮助弟子们训练功法，挑战不同的难度掉落的强化材料也不一样咕。").Popup();
  s.Bird(Left, "你现在去试试咕！");
  s.Play();
}

void Course::Course仙门大会() {
  Announce("进入剧情 仙门大会");
  Script s = Guide();
  s.Bird(Left, "仙门大会开始了，要扩大宗门影响力还是要参加仙门大会与其他宗门切磋才行咕。").Popup();
  PointAtWorld(s);
  s.Bird(Left, "去挑战其它玩家的宗门队伍，提升你的段位吧!").Popup().TapAt(TitleOf(2)).Alpha(0.4f).BoxAt(650);
  s.Play();
}

void Course::Course修行之塔() {
  Announce("进入剧情 引导修行之塔");
  Script s = Guide();
  s.Bird(Left, "咕？没想到荒废数百年的修行之塔被你清理出来了，我们进去看看吧。").Popup();
  PointAtWorld(s);
  s.Bird(Left, "点击这里进入修行之塔。").Popup().TapAt(TitleOf(3)).Alpha(0.4f);
  // Waiting for the tower canvas matters further down, where the bird points at the token count on
  // it.
  s.Quiet(0, [] { Press(Challenge(3)); }).Until(IsOpen<StupasTowerCanvas>);
  s.Bird(Right, "看来保存得还是非常完好的咕，你没来过，我就简单跟你说一下咕。");
  s.Bird(Left, "这里每天都会开放不同灵根的塔，你可以让你有实力的弟子来这里挑战，每一层都有丰厚的奖励。");
  s.Bird(Left, "挑战需要挑战令，每天都会定时恢复的咕，如果到达上限就不会恢复了，要记得使用咕。").ShowAt(OnWidget(PartOf(&StupasTowerCanvas::挑战令数量)));
  s.Bird(Right, "剩下的就交给你自己安排了，咕咕！");
  s.Play();
}

void Course::Course秘境() {
  Announce("进入剧情 引导秘境");
  Script s = Guide();
  s.Bird(Left, "现在你的宗门已经具备一些实力了，刚好最近也探查到了一些秘境的入口。").Popup();
  s.Master(Right, "秘境？是那些大能创造出来的有他们宝藏的地方吗？").Popup();
  s.Bird(Left, "对的，虽然你不能进，但是你的弟子们还是可以进入的，走，我带你们过去。").Popup();
  PointAtWorld(s);
  // Entry 4 is the fifth in the list and may lie outside the visible part, so it is scrolled into
  // view before the bird points at its title.
  s.Quiet(0.2f, [] { GoToTipComponent::ScrollToChild(QuestCanvas::singleton()->scrollRect, Challenge(4), 0); });
  s.Bird(Left, "这里就是秘境了，每天都可以通过消耗灵石和补天石进行秘境挑战，不同的货币奖励数量也不同咕。").Popup().TapAt(TitleOf(4)).Alpha(0.4f).BoxAt(850);
  // The realm canvas has to be open before the later line that points at its price text.
  s.Quiet(0, [] { Press(Challenge(4)); }).Until(IsOpen<MiJinCanvas>);
  s.Bird(Right, "秘境会限制弟子进入的境界，不同境界的奖励也会不一样咕。");
  s.Bird(Left, "当然，秘境里也会有增强弟子实力的效果，合理搭配是突破秘境的关键咕。");
  s.Bird(Left, "秘境中有几率掉落秘境令牌，要是捡到了就能在周末挑战大秘境，奖励更加丰厚咕。")
      .ShowAt(OnWidget(PartOf(&MiJinCanvas::大秘境进入价格Text)))
      .Scale(0.7f)
      .Alpha(0.5f);
  s.Bird(Right, "我就跟你介绍这么多咕，要不要进去试试就看你了咕。");
  s.Play();
}
