/*
 * Plays the game by finger alone: PlayUntil repeats Move, and a move picks one action from what
 * the screen shows, then lets the game run on. Nearly every helper answers whether it did
 * something, so chains of || fall through to the next idea when the finger cannot get there.
 * Widgets are tapped through Tap, which asks Reach for a point where nothing covers them; spots on
 * the map go through TapOnMap and BringIntoView. Scene, windows and missions are read afresh on
 * every move. What lasts between moves is the last tap, kept for Whereabouts, and the ghost being
 * placed with its site and count, which Place sets and Chore reads.
 */
#include "devtools/testing/novice.h"

#include "battle/battle.h"
#include "battle/fight/battle_ai.h"
#include "buildings/abandoned_building.h"
#include "buildings/build_manager.h"
#include "buildings/factory.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "engine/draw/window.h"
#include "engine/physics/collider.h"
#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/toggle.h"
#include "engine/world/scenes.h"
#include "notices/archive_mission_action.h"
#include "sect/sect_basilica_system.h"
#include "story/dialog/script.h"
#include "story/missions/mission_system.h"
#include "ui/buildings/collect_hint_canvas.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/placing/building_canvas.h"
#include "ui/buildings/placing/building_ui.h"
#include "ui/buildings/site_windows.h"
#include "ui/buildings/workshops/factory_details_canvas.h"
#include "ui/disciples/details/body_details_canvas.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/go_to_tip.h"
#include "ui/hud/main_canvas.h"
#include "ui/hud/mission_strip.h"
#include "ui/kit/controls.h"
#include "ui/sect/sect_guardian_stone_canvas.h"
#include "ui/sect/sect_tech_tree_panel.h"
#include "ui/sect/tech_node_canvases.h"
#include "ui/sect/zong_men_ming_zi_canvas.h"
#include "world/map/camera_manager.h"
#include "world/map/player_interaction_manager.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

// What he says yes to, wherever he can reach it.
constexpr std::string_view confirmations[] = {
    "GeneralSelectCanvas.OkBtnOnClick",
    "GeneralAffirmCanvas.OkBtnOnClick",
    "NieLianCanvas.YesOnClick",
    "OpenAnimCanvas.OnClick",
    "NewBabyCanvas.OnClick",
    "GeneralMessageCanvas.确认按钮响应",
    "CancelJobCanvas.KeepOnClick",
    "ZongMenMingZiCanvas.OnClick",
    "AwardItemsCanvas.Close",
    "GeneralMissionCanvas.领取奖励按钮响应",
    "AbandonedBuildCanvas.BuildOnClick",
    "BuildingCanvasBuyBuildPanel.BuyOnClick",
    "BuildingLevelUpCanvas.BuyOnClick",
    "ShowHumanCardCanvas.CloseOnClick",
    "ShowSkillCardCanvas.CloseOnClick",
    "ShowSkinDrawCanvas.CloseOnClick",
};

// Place counts before it compares, so a ghost gets eight tries and the ninth call gives up. Place
// also starts the count here when no site is in view, which makes it give up at once.
constexpr int mostCarries = 8;

// The margin is a share of the screen cut off on each side: 0.35 of a width of 1080 leaves x from
// 378 up to, but not including, 702. A margin of 0 asks merely that the point is on the screen.
bool Within(Vec2 point, float margin) {
  const Vec2 size = Novice::ScreenSize();
  return point.x >= size.x * margin && point.x < size.x * (1 - margin) && point.y >= size.y * margin &&
         point.y < size.y * (1 - margin);
}

// Finds a point where a tap would land on this very widget. Null, inactive and unusable widgets
// have none, nor has one without a Control.
std::optional<Vec2> Reach(const Object* widget) {
  if (!widget || !widget->activeInTree() || !EventSystem::current()) return std::nullopt;
  const Area area = widget->rect()->area();
  // Shares of the widget's area, the centre first. The others lie near its edges, so a widget
  // whose middle is covered can still be tapped at a free spot.
  for (Vec2 share : {Vec2{0.5f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}, {0.1f, 0.03f}, {0.1f, 0.97f}}) {
    const Vec2 point = widget->rect()->toScreen(area.min + area.size() * share);
    const auto hits = EventSystem::hits(point);
    if (!Within(point, 0) || hits.empty()) continue;
    // The topmost hit may be a label or picture inside the button, so the nearest Control above it
    // is what counts. If that belongs to another object, the widget is covered here.
    const Ref<Control> control = hits.front()->getAbove<Control>();
    if (control && &control->object() == widget && control->usable()) return point;
  }
  return std::nullopt;
}

template <class Kind, class Test>
Kind* Standing(Test&& test) {
  // The first match in the manager's order. With Building as Kind the cast lets every building
  // through, and the test alone decides.
  for (Building* building : BuildManager::singleton()->All())
    if (auto* kind = dynamic_cast<Kind*>(building); kind && test(*kind)) return kind;
  return nullptr;
}

bool Fits(const std::string& building, Vec3 place) {
  // CheckBuilding fills these in, but just its verdict is used here.
  Vec3 snapped;
  std::vector<IntVec2> cells, blocked;
  return BuildManager::singleton()->CheckBuilding(building, place, false, snapped, cells, blocked);
}

// It would neither stand behind another building nor hide one.
bool InPlainSight(const std::string& building, Vec3 place) {
  // The one with the smaller y stands in front. What must stay visible is a point 0.3 above the
  // foot of the one behind.
  const auto hides = [](const Building& front, Vec3 frontPlace, Vec3 behind) {
    const Ref<Collider> shape = front.getBelow<Collider>(true);
    // The collider lies where the front object is now, which for a template is not the place being
    // tried, so the point is shifted along. With the template at (0, 0), tried at (5, 2), and a
    // building behind at (5, 3), the point (5, 3.3) becomes (0, 1.3).
    const Vec3 door = behind + Vec3{0, 0.3f} - frontPlace + front.object().position();
    return shape && frontPlace.y < behind.y && shape->contains(door.xy());
  };
  // The new building does not stand yet, so its template lends the shape.
  const Building& model = *PrefabManager::buildings[building];
  return !Standing<Building>([&](Building& other) {
    const Vec3 there = other.object().position();
    // Checked both ways, except that what is named 清除 may be hidden by the new building. It still
    // must not hide the new one.
    return hides(other, there, place) || (!other.buildName().starts_with("清除") && hides(model, place, there));
  });
}

bool WorkIsUnderWay() {
  // A site that is being unlocked or a factory with a job is enough. Chore then waits, and WorkIn
  // starts no second job.
  return Standing<AbandonedBuilding>([](AbandonedBuilding& site) { return site.esdata && site.esdata->unlock; }) ||
         Standing<Factory>([](Factory& factory) { return factory.HasJob() != nullptr; });
}

bool IsResearching() {
  // Watches the one node 宗门管理; research on another node does not count here.
  return SectBasilicaSystem::singleton()->GetTechNodeNodeData(科技树类型::宗门建设, "宗门管理")->process ==
         TechJobProcess::研究中;
}

bool NeedsPills(const CharacterData& disciple) {
  // Pills are kept from those at the highest level of their stage, and from those with the talent
  // 灵力丧失. FeedPills asks this both in the list and on the details page.
  return !disciple.stage.CurrentStageIsMaxLevel() && !disciple.HasTalent("灵力丧失");
}

}  // namespace

bool Novice::PlayTo(GameProcessFlag flag) {
  // Patience is counted from flag to flag, so a distant flag may take far longer than one span of
  // it.
  return PlayUntil([flag] { return GameProcessData::IsProcessComplete(flag); });
}

bool Novice::PlayUntil(const std::function<bool()>& over) {
  GameProcessFlag reached = GameProcessData::GetProcessFlag();
  // The condition is tested before each move, so a goal that is already met costs no tap.
  for (double since = Time::unscaled(); !over(); Move()) {
    // Stores the new flag and compares the old one in one step, so a change restarts the clock
    // once. Without this the 900 seconds would have to last for the whole way.
    if (std::exchange(reached, GameProcessData::GetProcessFlag()) != reached) since = Time::unscaled();
    if (Time::unscaled() - since > patience) return false;
  }
  return true;
}

bool Novice::AtLeisure() {
  // A time scale other than 1, as in a pause or slow motion, is not leisure. The managers are used
  // without a check, so ask this where they exist.
  return !Script::Speaking() && CanvasManager::singleton()->OnlyMainCanvasShow() && EventSystem::current() &&
         PlayerInteractionManager::singleton()->Active && CameraManager::singleton()->CanDragCamera &&
         Time::scale() == 1;
}

std::string Novice::Whereabouts() const {
  // Meant for the message of a failed test: workers of camp 0 with their state and mood, then the
  // fighters with their distance and reach, then what he was about to do.
  const BaseCanvas* window = TopWindow();
  std::string units;
  for (const WorkerAI* ai : allInScene<WorkerAI>())
    if (ai->body()->Camp() == 0)
      units += format("\n  {0} {1} {2} at {3}, mood {4}", ai->worker->BodyName(), ai->state, ai->WorkingStateMsg,
                      ai->object().position(), ai->body()->characterData()->MoodRatio());
  for (const BattleAI* ai : allInScene<BattleAI>())
    units += format("\n  {0} {1} at {2}, health {3}, {4} from his target, reach {5}", ai->self->bodyName(),
                    ai->self->battle()->currentState(), ai->object().position(), ai->self->CurrentHealth(),
                    ai->distance, ai->StopDis());
  return format("flag {0} in {1}, window {2}, goal {3}, last tap {4}{5}", GameProcessData::GetProcessFlag(),
                Scenes::active(), window ? window->object().name : "none", Goal() ? Goal()->任务名字 : "none", last_,
                units);
}

void Novice::Move() {
  // The order is the rule: the scene first, then speech, confirmations, an open window, and the
  // bare map last. A later step may count on the earlier ones having found nothing to do.
  const auto act = [this] {
    if (Scenes::active() == "Start") return EnterGame();
    if (Scenes::active() == "Loading" || (Player::singleton() && !Player::singleton()->isPlayerStartEnd()))
      return false;
    // The naming window can be open while somebody speaks. The move then goes on to Confirm, whose
    // list holds that window's button.
    if (DialogCanvas::IsSpeaking() && !IsOpen<ZongMenMingZiCanvas>()) return Answer();
    if (Confirm()) return true;
    const MissionData* goal = Goal();
    // An open window ends the move even when nothing in it can be tapped, so the map beneath is
    // left alone. Work for the goal comes before closing, or he would shut the window he has just
    // opened for it.
    if (BaseCanvas* window = TopWindow()) return (goal && WorkIn(*window, *goal)) || Leave(*window);
    if (!Player::singleton()) return TapButton("MainCanvas.BackKindom");
    if (TapButton("MainCanvasMissionUIPanel.OnClickCloseGeneralMissionCanvas")) return true;
    return TapBubble() || (goal && !Script::Speaking() && Chore(*goal));
  };
  // An act gets 0.7 seconds in frames of 0.05, fourteen of them, for its effect to show. Idle
  // waiting takes 0.5 seconds in five coarser frames.
  act() ? game.run(0.7, 0.05) : game.run(0.5, 0.1);
}

// ---- the finger -----------------------------------------------------------------------------------------------------

Vec2 Novice::ScreenSize() { return {static_cast<float>(Window::size().x), static_cast<float>(Window::size().y)}; }

Vec2 Novice::OnScreen(Vec3 place) { return CameraManager::singleton()->camera->worldToScreen(place); }

bool Novice::MapIsBare(Vec2 point) { return Within(point, 0.02f) && !PlayerInteractionManager::OverWidget(point); }

BaseCanvas* Novice::TopWindow() {
  const CanvasManager& windows = *CanvasManager::singleton();
  // A sign on the map lies behind all else, whenever it was opened.
  const auto height = [](const BaseCanvas& it) {
    // Pairs compare their first part first, so a window with a negative order loses to one with
    // order 0 or more, whatever their sibling indices: {false, 9} is less than {true, 2}.
    return std::pair{it.canvas()->order >= 0, it.object().siblingIndex()};
  };
  BaseCanvas* top = nullptr;
  for (const auto* list : {&windows.fullPanels, &windows.popupPanels})
    for (const Ref<BaseCanvas>& window : *list) {
      // The HUD's own canvas is skipped, which is why no window means that just the HUD shows.
      if (!window || !window->effective() || window == CanvasManager::mainCanvas) continue;
      if (!top || height(*window) > height(*top)) top = window.get();
    }
  return top;
}

bool Novice::Tap(const Object* widget) {
  const std::optional<Vec2> point = Reach(widget);
  if (!point) return false;
  // Noted after a point was found, so Whereabouts does not name a widget that he could not reach.
  logDebug("tap {0}", last_ = widget->path());
  game.tap(*point);
  return true;
}

bool Novice::TapButton(std::string_view calling, const Object* within) {
  const auto buttons = within ? within->allBelow<Button>() : allInScene<Button>();
  // The text may stand anywhere in the binding, and several buttons may carry it. Those out of
  // reach are passed over, and the first one tapped ends the search.
  return std::ranges::any_of(
      buttons, [&](Button* button) { return button->click.find(calling) != std::string::npos && Tap(button); });
}

bool Novice::TapOnMap(Building& building) {
  logDebug("look for {0}", last_ = building.buildName());
  // Asks the raycasts of the HUD what a tap at this point would mean. An interaction or a body
  // there would take it, and hidden debris goes before the building, so the point is good when
  // this building is what remains.
  return TapOnMap(building.object().position(), [&building](Vec2 point) {
    const auto hits = PlayerInteractionManager::RaycastMousePosition(point);
    const auto debris = MainCanvas::singleton()->HiddenDebrisAt(point);
    return !MainCanvas::RaycastInteraction(hits) && !MainCanvas::RaycastBody(hits) &&
           (debris ? debris : MainCanvas::RaycastBuilding(hits)) == &building;
  });
}

bool Novice::TapOnMap(Vec3 place, const std::function<bool(Vec2)>& hitsIt) {
  // A drag uses up the move: true then means that the map has moved, and the tap itself is left to
  // a later call.
  if (BringIntoView(place)) return true;
  // Up to 49 points around the place, in world units, the place itself first. They reach higher up
  // than down, from -0.3 to 1.8.
  for (float up : {0.0f, 0.3f, -0.3f, 0.6f, 0.9f, 1.3f, 1.8f})
    for (float right : {0.0f, 0.3f, -0.3f, 0.6f, -0.6f, 1.0f, -1.0f})
      if (const Vec2 point = OnScreen(place + Vec3{right, up}); hitsIt(point) && MapIsBare(point))
        return game.tap(point), true;
  return false;
}

bool Novice::BringIntoView(Vec3 place) {
  // Kept from before the drag, to tell afterwards whether the map has followed the finger.
  const Vec2 middle = ScreenSize() / 2, before = OnScreen(place);
  // The middle 30 percent of both sides is good enough; without this slack he would go on dragging
  // for a few pixels.
  if (Within(before, 0.35f)) return false;
  // The finger moves the way the place should go, by half a screen width at most. On 1080 by 1920,
  // a place at (540, 2460) is 1500 from the middle, so the way is cut to (0, -540) and the drag
  // runs from (540, 1230) to (540, 690). Far places take several moves.
  const Vec2 way = (middle - before).normalized() * std::min((middle - before).length(), middle.x);
  // A button there would keep the finger.
  for (Vec2 aside : {Vec2{}, {60, 250}, {-60, -250}, {-120, 420}, {120, -420}}) {
    const Vec2 from = middle + aside - way / 2;
    if (!MapIsBare(from)) continue;
    game.drag(from, from + way, 0.05);
    if (!CameraManager::singleton()) break;  // the scene has ended meanwhile
    // Ten pixels or less count as not moved, and the next starting point is tried. When none
    // helps, the answer is false and the caller can do something else.
    if ((OnScreen(place) - before).length() > 10) return true;
  }
  return false;
}

// ---- what needs no thought ------------------------------------------------------------------------------------------

bool Novice::EnterGame() {
  // Consent buttons come before login and start. Tap takes null, so a path that is not found
  // simply leads on to the next.
  for (Button* button : allInScene<Button>())
    if (const auto label = button->getBelow<Text>(); label && std::string(label->text) == "同意" && Tap(button))
      return true;
  if (Tap(game.find("首页/首页/登录/按钮")) || Tap(game.find("首页/首页/开始/按钮"))) return true;
  const Object* consent = game.find("首页/首页/协议/勾选框");
  // The box is tapped only while it is off, as a second tap would take the consent back.
  return consent && !consent->get<Toggle>()->on && Tap(consent);
}

bool Novice::Answer() {
  DialogCanvas& dialog = *DialogCanvas::singleton();
  // While the mask is active its button takes the tap; otherwise that of the group does.
  const Object& spot = dialog.mask->active() ? *dialog.mask : dialog.group->object();
  // Tested before the hook runs, so beforeAnswer sees a line that can be tapped now, and is not
  // called on moves that just wait.
  if (!Reach(&spot.getBelow<Button>()->object())) return false;
  if (beforeAnswer) beforeAnswer();
  return Tap(spot.getBelow<Button>().get());
}

bool Novice::Confirm() {
  // Goes by the order of the buttons in the scene, not by that of the list. The binding must begin
  // with the listed call, which is stricter than TapButton.
  for (Button* button : allInScene<Button>()) {
    const auto binds = [button](std::string_view call) { return button->click.starts_with(call); };
    if (std::ranges::any_of(confirmations, binds) && Tap(button)) return true;
  }
  if (Tap(game.find("GeLongCanvas/root/框/来客/拜帖")) || Tap(game.find("LocalVideo/关闭"))) return true;
  // While a building is being placed, carrying its ghost is the confirmation. It comes last, so
  // that popups are out of the way first.
  return BuildEditCanvas::IsEditing() && BuildEditCanvas::singleton()->isBuilding() && Place();
}

bool Novice::TapBubble() {
  const auto collect = [this](const auto* harvest) { return harvest->building && Tap(harvest->btn.get()); };
  // A finished building goes before any harvest. The first one found settles the answer: tap it,
  // else bring it into view, else collect a bubble that covers it.
  for (auto* timer : allInScene<BuildingTimerHintUnitUI>())
    if (timer->building && timer->building->IsBuildOK())
      return TapButton("GetOnClick", &timer->object()) || BringIntoView(timer->building->worldPosition()) ||
             std::ranges::any_of(allInScene<CollectHintUnitUI>(), collect);  // one may lie over it
  for (auto* harvest : allInScene<CollectHintUnitUI>())
    if (harvest->building) return collect(harvest) || BringIntoView(harvest->building->TopPosition());
  return false;
}

bool Novice::Leave(BaseCanvas& window) {
  // A window that is on its way out may still be listed; it gets no second tap.
  if (!window.isOpen) return false;
  for (Button* button : window.object().allBelow<Button>()) {
    const std::string &name = button->object().name, &call = button->click;
    // A way out is known by the object's name or by its binding, since not every window uses the
    // same one. The ending .Back must close the binding, so a call such as BackMainMap does not
    // match.
    const bool leads = name == "关闭" || name == "返回" || call.find("Close") != call.npos || call.ends_with(".Back");
    if (leads && Tap(button)) return true;
  }
  return false;
}

// ---- missions -------------------------------------------------------------------------------------------------------

// The newest of the tutorial's, or the first of the next level's. None while a reward is waiting.
const MissionData* Novice::Goal() const {
  if (!MissionSystem::singleton()) return nullptr;
  const MissionData* goal = nullptr;
  for (const auto& mission : MissionSystem::singleton()->archiveMissionActions.ValueList()) {
    const MissionAction& action = mission->missionAction;
    // Later levels are left out, except for the mission that FindMission(0, 2) gives.
    if (action.level > 1 && action.missionData != &MissionSystem::singleton()->FindMission(0, 2)) continue;
    // There is no break, so the last unfinished one in the list wins: with A and B open in that
    // order the goal is B. A finished one with its reward untaken ends the search with none, even
    // if A was seen before it.
    if (!mission->isComplete())
      goal = action.missionData;
    else if (!mission->isGetAward())
      return nullptr;
  }
  return goal;
}

bool Novice::Chore(const MissionData& goal) {
  if (!BuildManager::singleton()) return false;  // the sect was left since this move began
  // Place gave up because there was no room in view. The map is moved to the site found elsewhere
  // first, so that the next ghost can find a place on the screen.
  if (carries_ > mostCarries && site_ && BringIntoView(*site_)) return true;
  if (WorkIsUnderWay()) return false;
  // Answers false after the time away, so Move adds its idle wait as well.
  if (IsResearching()) return game.away(1), false;  // it goes by the clock on the wall
  for (Button* card : MainCanvasMissionUIPanel::singleton()->任务按钮->object().allBelow<Button>()) {
    // A card is known by its parent's name, which must equal the mission's title.
    if (card->object().parent()->name != goal.Title() || !Tap(card)) continue;
    // The mission window needs a moment to open before its 前往 can be tapped.
    game.run(0.4, 0.05);
    return TapButton("GeneralMissionCanvas.前往提示");
  }
  return false;
}

bool Novice::WorkIn(BaseCanvas& window, const MissionData& goal) {
  // A gathering mission names the goods, so the factory that yields them is looked up; for the
  // others the parameter is taken as the building's name.
  if (&window == BuildingCanvas::singleton().get())
    return Buy(goal.任务类型 == ActionEnum::采集资源 ? GoToTipComponent::GetFactoryNameFormOutName(goal.字符串参数)
                                                     : goal.字符串参数);
  if (&window == SectGuardianStoneCanvas::singleton().get()) return TapButton("SectGuardianStoneCanvas.LevelUpOnClick");
  switch (goal.任务类型) {
    case ActionEnum::采集资源: {
      const auto recipe = window.getBelow<FactoryDetailsCanvas::RecipeUnit>();
      // Takes the first recipe, and starts nothing while other work is under way.
      return recipe && !WorkIsUnderWay() && Tap(recipe->doWorkBtn.get());
    }
    case ActionEnum::科技解锁:
      return !IsResearching() && Research();
    case ActionEnum::弟子升级:
      return FeedPills(window);
    default:
      return false;
  }
}

bool Novice::Buy(const std::string& building) {
  // The label may go on after the name, so a matching beginning is enough.
  for (auto* card : allInScene<BuildingCanvasBigUnitBuild>())
    if (std::string(card->buildName->text).starts_with(building)) return TapButton("BuyBuildOnClick", &card->object());
  return false;
}

// The nearest place in plain sight; else any where it fits.
std::optional<Vec3> Novice::ChooseSite(const std::string& building, Vec3 near, bool inView) {
  std::optional<Vec3> hidden;
  // Square rings around the start, so nearer cells come first. Ring 1 makes twelve tries for eight
  // cells, as the corners come twice; ring 70 is the limit.
  for (int ring = 0; ring <= 70; ++ring)
    for (int along = -ring; along <= ring; ++along)
      for (IntVec2 by : {IntVec2{along, -ring}, {-ring, along}, {ring, along}, {along, ring}}) {
        const Vec3 place = near + Vec3{by.x * Building::cellSize.x, by.y * Building::cellSize.y};
        // In view means within the middle 52 percent of the screen, clear of its edges. This cheap
        // test spares the full check for cells outside.
        if ((inView && !Within(OnScreen(place), 0.24f)) || !Fits(building, place)) continue;
        if (InPlainSight(building, place)) return place;
        // The first that fits but is not in plain sight is kept as the fallback, in case no better
        // one turns up.
        if (!hidden) hidden = place;
      }
  return hidden;
}

// He carries it to the place that he has chosen; without one in view he gives up, and goes where there is room.
bool Novice::Place() {
  BuildingUI& tool = *BuildEditCanvas::singleton()->buildingUI;
  const Vec3 ghost = tool.hintBuild->object().position();
  // A new ghost means a new choice. For the same one the site stays, so that the drags of several
  // moves aim at one place.
  if (std::exchange(placing_, tool.hintBuild) != tool.hintBuild) {
    site_ = ChooseSite(tool.hintBuild->buildName(), ghost, true);  // the map stands still meanwhile
    // Without a site in view the count starts at its limit, so this call gives up below. The site
    // from the wider search then tells Chore where to move the map.
    carries_ = site_ ? 0 : mostCarries;
    if (!site_) site_ = ChooseSite(tool.hintBuild->buildName(), ghost, false);
  }
  // Past this line the site is set, because a choice that found none has left the count at its
  // limit.
  if (++carries_ > mostCarries) return false;
  // Confirms when the spot is allowed and the ghost is within 0.3 of the site, or from the fourth
  // call on wherever it lies. True even if the button was out of reach: the move is spent, and the
  // count still ends the tries.
  if (tool.canBuildMsg && ((*site_ - ghost).length() < 0.3f || carries_ > 3)) return Tap(tool.okBtn.get()), true;
  game.drag(OnScreen(ghost), OnScreen(*site_));
  return true;
}

bool Novice::Research() {
  // One step in each move, looked up from the last to the first: start the research in the node's
  // window, else open the node, else switch to the tab at index 1.
  if (IsOpen<SectTechNodeCanvas>()) return Tap(SectTechNodeCanvas::singleton()->buildingBtn.get());
  if (!IsOpen<SectBasilicaCanvas>()) return false;
  const MenuButtonGroup& tabs = *SectBasilicaCanvas::singleton()->menuBtnGroup;
  if (!tabs.panels.at(1)->effective()) return Tap(tabs.buttons.at(1).get());
  return Tap(tabs.panels[1]->getBelow<SectTechTreeUnit>()->detailsBtn.get());
}

bool Novice::FeedPills(BaseCanvas& window) {
  // The mission may lead to the list of disciples first; there the first one who can use pills is
  // picked, and his details page follows on a later move.
  if (const auto list = HumanChooseCanvas::singleton(); &window == list.get()) {
    const auto rows = list->object().allBelow<HumanChooseUnitUI>();
    return std::ranges::any_of(rows, [&](auto* row) { return NeedsPills(*row->characterData) && Tap(row->btn.get()); });
  }
  const auto page = BodyDetailsCanvas::singleton();
  if (&window != page.get() || !NeedsPills(*page->characterData)) return false;
  // If the button for adding pills is out of reach, another tab is open, and the one at index 1 is
  // tapped instead.
  if (!TapButton("StagePanel.AutoAddItemOnClick")) return Tap(page->menuBtnImage.at(1).get());
  // Gives the page time to take in the added pills before they are used.
  game.run(0.2);
  return TapButton("StagePanel.UseAllItemOnClick");
}
