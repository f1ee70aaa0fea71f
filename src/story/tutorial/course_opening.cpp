// From the first words to the first ten disciples.
#include "buildings/abandoned_building.h"
#include "buildings/halls/front_door.h"
#include "buildings/halls/ge_long.h"
#include "core/per_game.h"
#include "core/time/update_ex.h"
#include "data/items/cost.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/draws/windows/reveal_canvases.h"
#include "engine/text/text.h"
#include "notices/game_process.h"
#include "sect/kingdom_manager.h"
#include "story/tutorial/stagecraft.h"
#include "ui/buildings/site_windows.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/details/tab_panels.h"
#include "ui/framework/canvas_manager.h"
#include "ui/sect/zong_men_ming_zi_canvas.h"
#include "world/map/camera_manager.h"
#include "world/units/body.h"
#include "world/work/worker.h"

using namespace stagecraft;

namespace {

using Arrivals = std::vector<Ref<Body>>;
using Clock = UpdateEx::TimeType;

constexpr auto stump = "清除枯木桩", stone = "清除小石头", ruin = "废弃的宗门守护石";
// Places 0, 1 and 2 in the table of sect level 0.
constexpr Mission stumpMission{0, 0}, stoneMission{1, 0}, ruinMission{2, 0};

// Outlives the step that starts it: SendDisciple sets it, and AwaitClearing, which belongs to the
// following step, asks whether the view is still on its way with the disciple.
PerGame<UpdateEx::UpdateNode> followingWorker;

// The view closes in on him during the first sixth of the time, unless it is to sit on him from the start.
UpdateEx::UpdateNode Follow(Owner owner, Ref<Body> body, float seconds, Clock clock, Deed then = {}, bool tight = false) {
  const auto follow = [body, tight](float progress) {
    // The body may vanish before the time is up. The view then rests where it was, and the rest of
    // the time runs out.
    if (!body) return;
    Object& view = *CameraManager::singleton()->cameraFollowPoint;
    // The share of the remaining distance to cover in this update. At a progress of 0.05 it is
    // 0.3; from one sixth on it is 1, and the view sits on him. In a follow of 6 seconds that
    // takes 1 second.
    const float share = tight ? 1 : std::min(6 * progress, 1.f);
    view.setPosition(view.position() + (body->object().position() - view.position()) * share);
  };
  return UpdateEx::Add({.owner = owner,
                        .timeLength = seconds,
                        .updateAction = follow,
                        .afterAction = std::move(then),
                        .updateType = UpdateEx::UpdateType::Fixed,
                        .timeType = clock});
}

void Disciple(Script& s, const CharacterData& disciple, PortraitSide side, std::string text) {
  s.Say(Speakers::Body(disciple.skinData, disciple.BodyName, std::move(text), side));
}

void HandOverToHud() {
  MapInput(true);
  OpenHud();
}

}  // namespace

// ---- the loft and the first disciple --------------------------------------------------------------------------------

void Course::Course1(Done done) {
  // Locked before the script begins, so the player cannot tap the loft ahead of the story. The
  // last step unlocks it.
  MapInput(false);
  Announce("进入剧情 1");
  const Vec3 loft = GeLong::singleton()->object().position();
  Script s = ScriptOf(done);
  s.Master(Left, "自从师傅和师兄弟们飞升后，这座宗门就只剩我一人。每天看着这破败的院落，真是令人唏嘘。").Shown([] {
    if (const auto master = KingdomManager::singleton()->kingdomBody) LookAt(master->object().position());
  });
  s.Bird(Right, "你也知道啊，老鸽我看着主人留下的财产被你弄成这样，都令鸽唏嘘了。");
  s.Master(Left, "昨天是昨天，今天是今天，今天如同昨天一般，毫无变化，让我内心毫无波澜。");
  s.Bird(Right, "你倒是听我说话啊！我可是陪了你几百年！主人的其他灵兽都跟他走了，只留下老鸽我天天陪你这个不争气的弟子坐吃山空咕！");
  s.Master(Left, "今天做点啥呢？这宗门越来越破败，我一个普通凡人，怕是很难修复这些房屋了。");
  s.Bird(Right, "嗯？小辈，好像有个弱小的修真者从山下上来了，快去看看咕。");
  Behold(s, loft);
  s.Bird(Right, "点击鸽笼查看一下咕！").TapAt(InWorld(loft)).Hand();
  // The loft is entered before done is called, because Course2 begins by waiting for the details
  // window.
  s.Play([done] {
    MapInput(true);
    OpenLoft();
    done();
  });
}

void Course::OpenLoft() {
  if (const auto loft = GeLong::singleton()) loft->EnterInteraction();
}

void Course::Course2(Done done) {
  Announce("进入剧情 2");
  // The function itself, not its result: the window need not exist yet, and each use asks for it
  // anew.
  const auto page = BodyDetailsCanvas::singleton;
  const Spot personality = OnWidget([=] { return &page()->proipertyPanel->PersonalityPrefab->object(); });
  const Spot recruit = OnWidget([=] { return page()->DrawCharacterDownFrame->child(1); });
  Script s = ScriptOf(done);
  // An empty deed that merely waits until the window is there. The spots below point into it.
  s.Do({}).Until(IsOpen<BodyDetailsCanvas>);
  s.Do([] { MapInput(false); });
  s.Bird(Left, "每个弟子都是独一无二的，他们拥有不同的资质与性格，每个人的属性也大不相同。")
      .TapAt(OnWidget(PartOf(&BodyDetailsCanvas::proipertyPanel)))
      .Hand()
      .Scale(1.5f);
  s.Bird(Left, "资质主要运用在战斗之中，性格主要运用在生产建设中。").TapAt(personality).Hand();
  s.Bird(Left, "现在点击招收吧！有弟子在我们就能更快地建设宗门咕！").TapAt(recruit).Hand();
  // Course2Animation goes first, so that its listener at the gate is in place before GetBody runs.
  s.Play([=] {
    Course2Animation(done);
    MapInput(true);
    page()->GetBody();
  });
}

// The meeting at the gate. The view follows the newcomer for 4 seconds, then time stands still for
// the talk and runs again for his bow. Dragging, map input and HUD are taken away at the start and
// given back in the last step.
static void MeetAtTheGate(Done done, Ref<Body> newcomer) {
  const Ref<Body> master = KingdomManager::singleton()->kingdomBody;
  const auto disciple = newcomer->characterData();
  const Owner owner = done.owner();
  Script s = ScriptOf(done);
  s.Do(
       [=] {
         Dragging(false);
         MapInput(false);
         // Puts the master just beside the end of the path, a little to the left and above it, and
         // turns him towards the arrival.
         master->object().setPosition(FrontDoor::singleton()->登山的终点.at(0)->position() + Vec3{-0.2f, 0.3f});
         master->SetFaceDir({1, -1});
         ClearScreen();
         // As long as the step it belongs to and on the same clock, so the view and the script
         // finish together even if the game runs at another speed.
         Follow(owner, newcomer, 4, Clock::Unscaled);
       },
       4)
      .Unscaled();
  // Holds the newcomer in place while they talk. The step at his bow sets the scale back to 1.
  s.Do([] { Time::setScale(0); });
  s.Master(Left, "你是谁？为何叩拜山门？");
  Disciple(s, *disciple, Right, "久闻此山有位不老仙人，今日一见果真如此，弟子愿入宗门，踏上修仙之道，不畏艰难！");
  s.Master(Left, "欸？不是吧，难道我当师尊？可是我啥都不会。");
  s.Bird(Right, "笨啊！你啥都不会，但是你可以让弟子帮你修宗门啊，这样我们不就不担心房子年久失修无人管的问题了咕？");
  s.Master(Left, "咳咳，既然你如此决心，那便留下吧。或许宗门的未来，需要你的加入呢。");
  // Time runs again here, so this follow can use the game's clock. Its 1.7 seconds match the
  // length of the step.
  s.Quiet(1.7f, [=] {
    DialogCanvas::singleton()->talkStr->text = "...";
    Follow(owner, newcomer, 1.7f, Clock::Default);
    Time::setScale(1);
  });
  Disciple(s, *disciple, Right, "弟子拜谢师尊！");
  s.Master(Right, "这里确实需要好好收拾一番了，先把枯树砍了吧。");
  s.Play([done] {
    Dragging(true);
    HandOverToHud();
    done();
  });
}

void Course::Course2Animation(Done done) {
  Announce("进入剧情2 演出");
  FrontDoor& gate = *FrontDoor::singleton();
  // With nobody to climb the mountain there is no scene to wait for, and the step ends at once.
  if (gate.弟子上山的演出角色.empty()) return done();
  gate.TempEventOn播放弟子上山演出.add(done.owner(), [done](const Arrivals& all) {
    // The page whose close has begun the climb must be gone before the screen is cleared.
    UpdateEx::NextFrameRun(done.owner(), [done, first = all.front()] { MeetAtTheGate(done, first); });
  });
}

// ---- a stump and a stone --------------------------------------------------------------------------------------------

namespace {

// With expected 0, debris is gone when none is left. With another number it is gone as soon as the
// count differs: for expected 2, a count of 1 means that one has been cleared.
bool IsGone(std::string_view debris, int expected = 0) {
  const bool gone = expected ? CountOf(debris) != expected : CountOf(debris) == 0;
  if (gone) logWarning("没有找到需要{0}， 直接完成教程", debris);
  return gone;
}

// Points at the button of the site's window but does not press it. The caller adds the step that
// does.
void OrderClearing(Script& s) {
  s.Master(Right, "再点击清理应该就能等待弟子前来工作了...").TapAt(OnWidget(PartOf(&AbandonedBuildCanvas::锚点位置))).Hand().Scale(0.4f).Alpha(0.4f);
}

// The first disciple answers and sets off, and the view goes with him.
void SendDisciple(Script& s, Owner owner, Ref<Building> site, std::string answer) {
  const auto roster = BodyManagerES::singleton()->AllCharacterData(false);
  // Without a disciple nobody answers and the view stays, but the site has been ordered all the
  // same.
  if (roster.empty()) return;
  Disciple(s, *roster.front(), Left, std::move(answer));
  // Keeps the id and the place rather than the body and the site, which may be gone by the time
  // the step runs. The body is looked up then.
  s.Do([owner, id = roster.front()->OnlyID, place = site->object().position()] {
    Body* body = BodyManager::FindPlayerBody(id);
    if (!body) return;
    // Ends his pause between two searches for work, so he sets off now instead of some time after
    // his line.
    body->get<Worker>()->workerAI->findWork.CountDownOverRightNow();
    *followingWorker = Follow(owner, body, 10, Clock::Default, [place] { LookAt(place, 1); });
  });
}

// Only the bubble over the site can be tapped until it is cleared; then the mission is claimed.
void AwaitClearing(Done done, const char* debris, Mission mission, bool handsMapBack) {
  // The debris must still be there. Both callers have left by way of IsGone if it is not.
  const Ref<Building> site = First(debris);
  const Vec3 place = site->object().position();
  mission.Add();
  // Once the work is ordered the player has nothing to do on the map but wait for the bubble. If
  // it is not ordered, the map stays usable, or he could not order it.
  if (static_cast<AbandonedBuilding&>(*site).esdata->unlock) {
    ClearScreen();
    MapInput(false);
  }
  // A follow begun in the step before brings the view here by itself, and jumping ahead would cut
  // it off.
  if (!followingWorker->running()) LookAt(place);
  WhenCleared(debris, done.owner(), OpenHud);
  AfterReward(mission.data(), done.owner(), [=] {
    done();
    // Must be read before the node is removed, since the lines below depend on whether the view
    // was under way.
    const bool following = followingWorker->running();
    UpdateEx::RemoveNode(*followingWorker);
    if (following) LookAt(place, 1);
    // Waits out the second that the view takes to get back. By then the next step, begun by done,
    // may be speaking with the map locked, so the map is opened only if no script speaks.
    if (following || handsMapBack) UpdateEx::DelayRun(done.owner(), 1, [] { MapInput(!Script::Speaking()); });
  });
}

}  // namespace

void Course::Course3(Done done) {
  Announce("进入剧情 3");
  if (const auto master = KingdomManager::singleton()->kingdomBody) master->get<Worker>()->workerAI->relax = false;
  // Nothing is paid here: Course3ListenEnd finds the stump gone as well and pays its mission.
  if (IsGone(stump)) return done();
  const Ref<Building> site = First(stump);
  Script s = ScriptOf(done);
  s.Do(ClearScreen);
  Behold(s, site->object().position());
  s.Bird(Right, "现在尝试安排弟子工作吧！");
  s.Bird(Left, "点击这棵枯树看看").TapAt(InWorld(site, {0, 0.3f})).Hand().Scale(0.8f).Alpha(0.4f);
  // The lesson counts as given as soon as the player has tapped the stump, before the window is
  // up.
  s.Quiet(0.1f, [site] {
     GameProcessData::SetProcessComplete(GameProcessFlag::教弟子收拾枯树);
     site->EnterInteraction();
   }).Until(IsOpen<AbandonedBuildCanvas>);
  OrderClearing(s);
  s.Do([] { AbandonedBuildCanvas::singleton()->BuildOnClick(); });
  SendDisciple(s, done.owner(), site, "我这就来清理枯木桩");
  s.Play([done] {
    HandOverToHud();
    done();
  });
}

void Course::Course3ListenEnd(Done done) {
  Announce("进入剧情3 监听领取收拾枯树任务");
  if (IsGone(stump)) {
    stumpMission.Pay();
    return done();
  }
  AwaitClearing(done, stump, stumpMission, true);
}

void Course::Course4(Done done) {
  Announce("进入剧情 4");
  // One stone left is enough for the lesson. Course4ListenEnd is stricter and expects 2, so that a
  // stone cleared in the meantime ends the wait.
  if (IsGone(stone)) {
    stoneMission.Pay();
    return done();
  }
  const Ref<Building> site = First(stone);
  if (static_cast<AbandonedBuilding&>(*site).esdata->unlock) return done();  // ordered already, it has no window
  Script s = ScriptOf(done);
  // Lets the player close whatever window is open first. Otherwise the screen would be cleared and
  // the view moved behind it.
  s.Do({}).Until([] { return CanvasManager::singleton()->OnlyMainCanvasShow(); });
  s.Do(ClearScreen);
  Behold(s, site->object().position());
  s.Bird(Right, "看来还需要清除一些小石头");
  s.Bird(Left, "点击这个石头看看").TapAt(InWorld(site, {0, -0.15f})).Hand({0, 50}).Scale(0.8f).Alpha(0.4f);
  s.Quiet(0.1f, [site] { site->EnterInteraction(); }).Until(IsOpen<AbandonedBuildCanvas>);
  OrderClearing(s);
  s.Do([] {
    AbandonedBuildCanvas::singleton()->BuildOnClick();
    GameProcessData::SetProcessComplete(GameProcessFlag::教弟子清理碎石);
  });
  SendDisciple(s, done.owner(), site, "我这就来清除小石头");
  // The stone may be cleared before the talk is over, so the site is tested before the view goes
  // to it.
  s.Play([done, site] {
    if (site) LookAt(site->object().position());
    HandOverToHud();
    done();
  });
}

void Course::Course4ListenEnd(Done done) {
  Announce("进入剧情4 监听领取清除小石头任务");
  if (IsGone(stone, 2)) {
    stoneMission.Pay();
    return done();
  }
  // The map is not handed back unless the view was following. Course5 does it, at its end or where
  // it finds no ruin.
  AwaitClearing(done, stone, stoneMission, false);
}

// ---- the guardian stone ---------------------------------------------------------------------------------------------

// Meanwhile he can get no goods: whoever has lost those for it has them again.
static void OnlyAllowRuin() {
  OnlyAllow({ruin}, "请先前去修复宗门守护石");
  // The ruin must exist, and both callers check that first.
  const auto& site = *static_cast<AbandonedBuilding&>(*First(ruin)).esdata;
  // Once the repair is ordered the price has been paid, and a store that is now too small is no
  // reason to give it back.
  if (const Cost price = ItemList(site.needItems); !site.unlock && !price.CanPay()) price.Refund();
}

void Course::Course5(Done done) {
  Announce("进入剧情 5");
  const Ref<Building> site = First(ruin);
  if (!site) {
    // The step before may have left the map locked, and the script that would unlock it is not
    // played on this path.
    MapInput(true);
    return done();
  }
  OnlyAllowRuin();
  Script s = ScriptOf(done);
  s.Quiet(1);
  s.Await([] { return CanvasManager::singleton()->OnlyMainCanvasShow(); });
  Behold(s, site->object().position());
  s.Bird(Right, "咕，现在就去修复宗门守护石吧！等这一天不知道等了多少年了咕。").ShowAt(InWorld(site)).Hand().Alpha(0.4f).NoHint();
  // The restriction is lifted together with the opening of the site. Course5ListenEnd sets it
  // again for as long as the repair has not been ordered and sped up.
  s.Play([done, site] {
    site->EnterInteraction();
    MapInput(true);
    AllowAll();
    done();
  });
}

void Course::GiveSpeedUpStones() {
  constexpr auto given = "剧情5送100补天石";
  // The flag is written in the callback of the grant and not before it. Until then the stones are
  // still owed, and a later call tries again.
  if (!PlayerData::GetPrefabsBool(given)) Rewards::Grant({"补天石", 100}, [] { PlayerData::SavePrefabsBool(given, true); });
}

void Course::Course5ListenEnd(Done done) {
  Announce("进入剧情5 监听领取修复宗门守护石任务");
  const Ref<AbandonedBuilding> site = static_cast<AbandonedBuilding*>(First(ruin).get());
  // The work is finished but the player has not tapped the site. The tap is made for him, and the
  // mission is paid without the lesson on speeding up.
  const bool repaired = site && site->esdata->unlock && site->IsBuildOK();
  if (repaired) site->GetBuildOnClickCallback();  // he was called away before he tapped it
  if (!site || repaired) {
    ruinMission.Pay();
    return done();
  }
  ruinMission.Add();
  OnlyAllowRuin();

  // Searches the scene at each call, because the bubble comes with the work and goes with its end.
  // Null tells the steps below that there is nothing left to speed up.
  const auto timer = [site]() -> BuildingTimerHintUnitUI* {
    for (auto* bubble : allInScene<BuildingTimerHintUnitUI>())
      if (site && bubble->building == site && !site->IsBuildOK()) return bubble;
    return nullptr;
  };
  Script s = ScriptOf(done);
  // Waits for the player to order the repair, and gives up waiting if the site is gone.
  s.Await([site] { return !site || site->esdata->unlock; });
  Behold(s, site->object().position());
  // Time stops as the line appears, so the repair cannot finish while the speeding up is
  // explained. From here until the scale is set back, steps that take time need the unscaled
  // clock.
  s.Bird(Left, "咕，真是太好了，主人要是知道你把荒废了几百年的宗门建起来，一定会非常高兴的咕！").Auto(10).Shown([] { Time::setScale(0); });
  s.Bird(Right, "老鸽已经等不及了，这里有100补天石，拿去让时间变快吧咕！").Shown(GiveSpeedUpStones);
  s.Master(Right, "点击加速按钮").TapAt(OnWidget([=] { return timer() ? &timer()->speedUpBtn->object() : nullptr; })).Hand({0, -20}).Scale(0.4f).Alpha(0.4f);
  // Without a bubble there is nothing to press, so the map is unlocked instead, and the condition
  // lets the script pass rather than wait for a window that will not open.
  s.Quiet(0.2f, [=] { timer() ? timer()->SpeedUpOnClick() : MapInput(true); }).Unscaled().Until([=] { return !timer() || IsOpen<SpeedUpCanvas>(); });
  s.Bird(Right, "使用补天石来加速建造").TapAt(OnWidget(PartOf(&SpeedUpCanvas::补天石数量))).Hand({0, -20}).Scale(0.6f).Alpha(0.4f);
  s.Do([] {
    // Set back whether or not the window is open. If it hung on the check below, a missing window
    // would leave the game standing still.
    Time::setScale(1);
    if (IsOpen<SpeedUpCanvas>()) SpeedUpCanvas::singleton()->使用补天石立刻完成OnClick();
  });
  s.Bird(Left, "大部分的事情都可以用补天石加速咕！").PassThrough();
  s.Play([done] {
    ZoomBack();
    MapInput(true);
    AllowAll();
    // done itself is the callback, so the step ends when the reward is claimed and not with the
    // talk.
    AfterReward(ruinMission.data(), done.owner(), done);
  });
}

// ---- a name, and ten more -------------------------------------------------------------------------------------------

void Course::Course6(Done done) {
  Announce("进入剧情6 重新命名宗门名字");
  // Read anew at each call: the window is given the old name, and the last line gets the one just
  // chosen.
  const auto name = [] { return KingdomManager::singleton()->kingdomMgrData.kingdomName; };
  // Shared by the window's callback and the waiting step, both of which run after this function
  // has returned.
  const auto qimingBack = std::make_shared<bool>(false);
  const Callback<void()> named{done.owner(), [qimingBack] { *qimingBack = true; }};
  MapInput(false);  // the talk lets taps through
  Script s = ScriptOf(done);
  s.Master(Left, "师傅！我终于可以复兴宗门了！").PassThrough();
  s.Bird(
       Right,
       "先别激动咕！我们之前的宗门已经销声匿迹很久了，现在如果还用以前的名字，怕会让一些暗中记恨我们宗门的敌人出手来摧毁我们，既然都重新开始了，我们就重新起一个名字吧咕！")
      .PassThrough();
  s.Master(Left, "嗯......鸽老说的确实有道理，那么就由我来取个响当当的名字吧！").PassThrough();
  s.Do([=] {
    DialogCanvas::singleton()->点击对话框继续->text = "【起名后点击确认继续】";
    ZongMenMingZiCanvas::Present(CanvasType::PopUpPanel, name(), named);
  });
  s.Await([qimingBack] { return *qimingBack; });
  // The line is put together when it is shown, since the name is not known while the script is
  // written. The player typed it, so it is escaped before it goes into a text that may understand
  // markup.
  s.Master(Left, "那么").Shown([=] { DialogCanvas::singleton()->talkStr->text = "那么，" + escapeText(name()) + "就是我们新的宗门了！"; });
  s.Play([done] {
    HandOverToHud();
    AllowAll();
    done();
  });
}

namespace {

constexpr auto token = "招募令";

void TopUpTokens() {
  constexpr auto given = "剧情7补足招募令";
  if (PlayerData::GetPrefabsBool(given)) return;
  // Stored first, even if nothing is lacking, so the gift is considered once.
  PlayerData::SavePrefabsBool(given, true);
  // Fills up to ten: with 4 tokens he gets 6, with 10 or more none.
  if (const int lacking = 10 - PlayerItemData::GetCount(token); lacking > 0) Rewards::Grant({token, lacking});
}

void AnnounceSpiritTree(Owner owner) {
  ZoomBack();
  HandOverToHud();
  // An aside, because Course7 has called done without waiting for the climb, and the next step may
  // have begun.
  Script s = Aside(owner);
  s.Master(Right, "这样我们宗门一下就有很多弟子了，看来我要重振宗门荣光了！");
  s.Bird(Left, "想重振宗门荣光，首先让弟子种一棵灵树，这样我们后面就有源源不断的木头了咕。");
  s.Play();
}

// Once the cards are put away the view follows the first of them up the mountain.
void DrawTen(Owner owner) {
  const int held = PlayerItemData::GetCount(token);
  Press(&DrawHumanCanvas::singleton()->十连抽->object());
  // An unchanged number of tokens means that the draw did not take place. No cards and no climb
  // will follow, so the announcement is made now.
  if (PlayerItemData::GetCount(token) == held) {
    ClearScreen();
    return AnnounceSpiritTree(owner);
  }

  // Tells the callbacks below whether the climb has begun, in which case the announcement is left
  // to the end of the follow.
  const auto climbing = std::make_shared<bool>(false);
  FrontDoor::singleton()->TempEventOn播放弟子上山演出.add(owner, [=](const Arrivals& all) {
    *climbing = true;
    // Sits on the first arrival from the start and speaks after 6 seconds of real time.
    Follow(owner, all.front(), 6, Clock::Unscaled, [owner] { AnnounceSpiritTree(owner); }, true);
  });
  const auto leave = [=] {
    if (*climbing) return;  // the player has left the page by himself
    DrawHumanCanvas::singleton()->CloseOnClick();
    ClearScreen();
    // Closing the page can set off the climb at once, so the flag is tested again. That way the
    // announcement comes either from here or from the follow, not from both.
    if (!*climbing) AnnounceSpiritTree(owner);
  };
  const auto awaitClose = [=](ShowHumanCardCanvas& cards) {
    // Put off by a frame so that the card window is done closing before the page beneath it is
    // closed, too.
    cards.closeOnceCallback.add(owner, [=] { UpdateEx::NextFrameRun(owner, leave); });
  };
  ShowHumanCardCanvas::GetSingleton({owner, awaitClose});
}

}  // namespace

void Course::Course7(Done done) {
  Announce("进入剧情 7");
  const Ref<Building> gate = First("宗门大门");
  // Unlocked before the script leads to the gate, as the recruiting it shows is needed in this
  // very step.
  Hud().开放招募功能();
  Script s = ScriptOf(done);
  Behold(s, gate->object().position());
  s.Bird(Right, "宗门的振兴需要更多弟子").PassThrough();
  s.Bird(Left, "点击宗门大门进行招募").TapAt(InWorld(gate, {0, 1.3f})).Hand().Scale(0.7f).Alpha(0.4f).PassThrough();
  s.Quiet(0.1f, DialogCanvas::Dismiss);
  s.Quiet(0.25f, [gate] { gate->EnterInteraction(); }).Until(IsOpen<DrawHumanCanvas>);
  // The tokens arrive as the line appears, so they are there when the next line asks for the draw
  // of ten.
  s.Bird(Right, "我这里刚好有10个招募令，给你！").Popup().BoxAt(400).Shown(TopUpTokens);
  s.Bird(Left, "点击招募10次吧！").TapAt(OnCaption(PartOf(&DrawHumanCanvas::十连抽))).Scale(0.8f).Alpha(0.4f);
  // DrawTen sets up what follows the draw, and done is called right after it, without waiting for
  // the cards or the climb.
  s.Play([done] {
    DrawTen(done.owner());
    done();
  });
}
