/*
 * Queues the lines and actions of a scene in an InstructionList and runs them as one coroutine.
 * Say, Do and Await append instructions; Play starts State::Perform, which runs the list with the
 * State as its canceller, then leaves the stage and calls onEnd, onGiveUp or neither. Scripts
 * share the per-game Stage: whoever stands first in its floor queue speaks, the others wait until
 * Leave removes that one. While a line is up, its GoesOn moves hole and box and decides whether to
 * go on.
 */
#include "story/dialog/script.h"

#include "core/per_game.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "engine/draw/window.h"
#include "engine/world/scenes.h"
#include "sect/kingdom_manager.h"
#include "ui/hud/open_anim_canvas.h"
#include "world/map/camera_manager.h"
#include "world/map/player_interaction_manager.h"

// ---- who speaks -----------------------------------------------------------------------------------------------------

DialogData Speakers::Bird(std::string talkStr, bool headOnLeft) {
  return {.headOnLeft = headOnLeft,
          .icon = PrefabManager::spriteDict().values["鸽子"],
          .characterName = "鸽老",
          .talkStr = std::move(talkStr)};
}

DialogData Speakers::Body(std::optional<SkinData> skinData, std::string bodyName, std::string talkStr,
                          bool headOnLeft) {
  return {.headOnLeft = headOnLeft,
          .skinData = std::move(skinData),
          .headOffsetY = -150,
          .headSize = 2,
          .characterName = std::move(bodyName),
          .talkStr = std::move(talkStr)};
}

DialogData Speakers::Player(std::string talkStr, bool headOnLeft) {
  const auto& master = KingdomManager::singleton()->kingdomMgrData.monsterData;
  return Body(master ? std::optional(master->skinData) : std::nullopt, "我", std::move(talkStr), headOnLeft);
}

SkinData Speakers::Look(BodyType type, HumanSkinData parts) { return {.bodyType = type, .humanSkinData = parts}; }

DialogData Speakers::弟子甲(std::string bodyName, std::string talkStr, bool headOnLeft) {
  const HumanSkinData parts{"meim/mm_1_1_meim_5", "toufa/mm_1_1_toufa_6", "yanj/mm_1_1_yanj_3", "yifu/mm_1_1_yifu_1"};
  return Body(Look(BodyType::Woman, parts), std::move(bodyName), std::move(talkStr), headOnLeft);
}

DialogData Speakers::弟子乙(std::string bodyName, std::string talkStr, bool headOnLeft) {
  const HumanSkinData parts{"meim/mm_1_1_meim_4", "toufa/mm_1_1_toufa_3", "yanj/mm_1_1_yanj_5", "yifu/mm_1_1_yifu_2"};
  return Body(Look(BodyType::Woman, parts), std::move(bodyName), std::move(talkStr), headOnLeft);
}

// ---- spots and controls ---------------------------------------------------------------------------------------------

Spot InWorld(Vec3 place) {
  return [place] { return CameraManager::singleton()->camera->worldToScreen(place); };
}

// The thing's position is read once, here; afterwards only the camera's movement shifts the spot.
Spot InWorld(Widget thing, Vec2 offset) { return InWorld(thing->position() + offset); }

Spot OnWidget(FindWidget widget, Vec2 offset) {
  return [widget, offset]() -> std::optional<Vec2> {
    // Looked up on each call, because the widget may not exist yet when the script is written, and
    // may vanish while the line is up.
    const Object* found = widget();
    if (!found) return std::nullopt;
    return found->rect()->middleOnScreen() + offset * DialogCanvas::Unit();
  };
}

static Ref<Object> closedEventSystem;  // a look-up would not find it while it is off

void Controls::CloseEventSystem() {
  // A second call finds nothing and keeps the remembered object, so a single OpenEventSystem
  // undoes several closings.
  if (Object* open = findTagged("EventSystem")) (closedEventSystem = open)->setActive(false);
}

void Controls::OpenEventSystem() {
  if (closedEventSystem) closedEventSystem->setActive(true);
}

void Controls::MapInput(bool on) {
  if (auto map = PlayerInteractionManager::singleton()) map->Active = on;
}

void Controls::Dragging(bool on) {
  if (auto camera = CameraManager::singleton()) camera->CanDragCamera = on;
}

void Controls::Restore() {
  OpenEventSystem();
  MapInput(true);
  Dragging(true);
  Time::setScale(1);
}

void Controls::Press(Object* control) {
  if (!control) return;  // its line was left out, too
  const Ref<Button> button = control->getBelow<Button>();
  if (!button) return logError("there is no button to press at {0}", control->path());
  EventSystem::click(button->object());
}

// ---- lines and actions ----------------------------------------------------------------------------------------------

Script::Line::Line(DialogData data) : InstructionDialogTalkLine(std::move(data), CanvasType::FullPanel) {
  选择项是否继续 = {this, &Line::GoesOn};
  dialogData->after = {this, [this](DialogCanvas&) {
                         if (shown_) shown_();
                       }};
}

Script::Line& Script::Line::ShowAt(Spot spot) {
  spot_ = std::move(spot);
  return *this;
}

Script::Line& Script::Line::TapAt(Spot spot) {
  onlyHole_ = true;
  return NoHint().ShowAt(std::move(spot));
}

Script::Line& Script::Line::Hand(Vec2 offset) {
  hand_ = offset;
  return *this;
}

Script::Line& Script::Line::Scale(float scale) {
  DialogDataEx::MaskScale(*dialogData, scale);
  return *this;
}

Script::Line& Script::Line::Alpha(float alpha) {
  DialogDataEx::SetMaskAlpha(*dialogData, alpha);
  return *this;
}

Script::Line& Script::Line::NoHint() {
  DialogDataEx::不需要点击对话框(*dialogData);
  return *this;
}

Script::Line& Script::Line::PassThrough() {
  DialogDataEx::阻止穿透(*dialogData, false);
  return *this;
}

Script::Line& Script::Line::Auto(float seconds) {
  DialogDataEx::AutoNextTime(*dialogData, seconds);
  return *this;
}

Script::Line& Script::Line::Popup() {
  type = CanvasType::PopUpPanel;
  return *this;
}

Script::Line& Script::Line::Shown(Deed deed) {
  shown_ = std::move(deed);
  return *this;
}

// Takes precedence over TapAt: GoesOn asks the condition first and then ignores where the player
// taps.
Script::Line& Script::Line::Until(Condition condition) {
  until_ = std::move(condition);
  return NoHint();
}

Script::Line& Script::Line::BoxAt(float height) {
  boxHeight_ = [height] { return height * DialogCanvas::Unit(); };
  return *this;
}

Script::Line& Script::Line::BoxInMiddle() {
  boxHeight_ = [] { return static_cast<float>(Window::size().y / 2); };
  return *this;
}

// Not when the script is written: the screen may change before the line is said, and while it is.
void Script::Line::AnchorBox() {
  if (boxHeight_) DialogDataEx::SetAnchorPos(*dialogData, {static_cast<float>(Window::size().x / 2), boxHeight_()});
}

// A failing line is logged with its words and swallowed, so the list moves on to the next one
// instead of failing the whole script. A spot missing at this moment skips the line altogether.
Task<> Script::Line::Run(std::shared_ptr<Args> args) {
  try {
    AnchorBox();
    if (!spot_ || spot_()) co_await InstructionDialogTalkLine::Run(args);
  } catch (...) {
    logException(dialogData->talkStr);
  }
}

bool Script::Line::Point() {
  const std::optional<Vec2> spot = spot_();
  if (!spot) return false;
  // A hole beyond the edge could never be tapped.
  const IntVec2 screen = Window::size();
  // On a screen 1080 wide, x = -40 becomes 1 and x = 1200 becomes 1079. The hand is placed from
  // this corrected point, not from the spot.
  const Vec2 hole{std::clamp(spot->x, 1.f, screen.x - 1.f), std::clamp(spot->y, 1.f, screen.y - 1.f)};
  DialogCanvas::singleton()->ShowMaskPos(hole);
  if (hand_) DialogCanvas::singleton()->ShowHintMouse(hole + *hand_ * DialogCanvas::Unit());
  return true;
}

bool Script::Line::GoesOn(DialogCallbackFlag flag) {
  AnchorBox();
  // True ends the line: with its target gone, a TapAt line could otherwise never be answered.
  if (spot_ && !Point()) return true;
  if (until_) return until_();
  return onlyHole_ ? flag == DialogCallbackFlag::点击遮罩提示区域内 : AnyReaction(flag);
}

Script::Action::Action(float seconds, Deed deed) : seconds_(seconds), deed_(std::move(deed)) {
  SetEventRun({this, [this](Instruction&, Args&) { return Perform(); }});
}

Script::Action& Script::Action::Until(Condition condition) {
  until_ = std::move(condition);
  return *this;
}

Script::Action& Script::Action::Unscaled() {
  clock_.mode = TimeMode::UpdateMode::UnscaledTime;
  return *this;
}

Task<> Script::Action::Perform() {
  if (deed_) deed_();
  co_await Time(seconds_, clock_);
  if (!until_) co_return;
  // Patience starts after the pause: with seconds_ = 2 at normal speed the script gives up 12
  // seconds after the deed.
  const double limit = engine::Time::unscaled() + patience;
  co_await Instruction::Until([&] { return until_() || engine::Time::unscaled() >= limit; });
  // Asked once more, since the condition may come true in the very frame in which the limit
  // passes.
  if (IsCanceled() || until_()) co_return;
  logWarning("剧情等待超时");
  // Ends the list short of its end, so EventOnComplete stays silent and State::Perform takes the
  // give-up path.
  NextInstruction = STOP;
}

// ---- the script -----------------------------------------------------------------------------------------------------

struct Script::State final : Tracked, ICancellable {
  struct Stage {
    std::vector<Ref<State>> playing;
    std::vector<Ref<State>> floor;  // the first speaks, the others wait
  };
  static inline PerGame<Stage> stage;

  State(Owner owner, Deed onGiveUp) : owner(owner), onGiveUp(std::move(onGiveUp)) {}
  bool IsCancelled() const override { return stopped || !owner.lives() || quitting(); }
  bool Speaks() const { return !stage->floor.empty() && stage->floor.front() == this; }
  void Leave(bool orderly);
  static Task<> Perform(std::shared_ptr<State> self, Deed onEnd);

  Owner owner;
  Deed onGiveUp;
  InstructionList<Args> list;
  bool asksForFloor = false, stopped = false;
};

namespace {

[[maybe_unused]] const EventToken endsWithScene = Scenes::unloaded.add([](const std::string&) { Script::StopAll(); });

bool Succeeds(const Script::Deed& deed) {
  bool done = false;
  guarded("Script", [&] {
    if (deed) deed();
    done = true;
  });
  return done;
}

}  // namespace

// Only the speaker closes the dialogue, so a waiting script that ends leaves another's open;
// Speaks must therefore be asked before the queue is changed. An orderly end keeps the controls as
// the script set them. A second call, as after StopAll, finds nothing to do.
void Script::State::Leave(bool orderly) {
  if (Speaks()) DialogCanvas::Dismiss();
  if (Speaks() && !orderly) Controls::Restore();
  std::erase(stage->floor, Ref<State>(this));
  std::erase(stage->playing, Ref<State>(this));
}

// self is taken by value: the coroutine's frame keeps the State alive after the Script that played
// it is gone, and so the list may hold its raw pointer as canceller.
Task<> Script::State::Perform(std::shared_ptr<State> self, Deed onEnd) {
  stage->playing.push_back(self.get());
  bool complete = false;
  self->list.EventOnComplete.add(self.get(), [&complete] { complete = true; });
  try {
    co_await self->list.Run(Args::EMPTY, self.get(), 0);
  } catch (...) {
    logException("Script");
  }
  if (quitting()) co_return;
  // Before onEnd, so that a script played from there finds the floor free of this one.
  self->Leave(complete);
  // Stopped or orphaned scripts call nothing. A complete run calls onEnd, and onGiveUp as well if
  // onEnd throws; an incomplete one calls onGiveUp only.
  if (self->IsCancelled() || (complete && Succeeds(onEnd))) co_return;
  if (!Speaking()) Controls::Restore();
  if (self->onGiveUp) self->onGiveUp();
}

Script::Script(Owner owner, Deed onGiveUp) : state_(std::make_shared<State>(owner, std::move(onGiveUp))) {}

void Script::TakeFloor() {
  // The flag is set before Do is called below, because Do calls TakeFloor again and would recurse
  // without end.
  if (std::exchange(state_->asksForFloor, true)) return;
  State* state = state_.get();
  // Queued when the run reaches this step, not when the script is written. The pointer is raw
  // because the list belongs to the State; a shared one would keep both alive forever.
  Do([state] { State::stage->floor.push_back(state); });
  Await([state] { return state->Speaks(); });
}

Script::Line& Script::Say(DialogData data) {
  TakeFloor();
  const auto line = std::make_shared<Line>(std::move(data));
  state_->list.Add({line});
  return *line;
}

void Script::Card(std::string text) {
  // Shared by the callback and the condition, so it outlives this function and whichever of the
  // two goes first.
  const auto read = std::make_shared<bool>(false);
  const Callback<void()> mark{unowned, [read] { *read = true; }};
  Do([=] { OpenAnimCanvas::Present(CanvasType::FullPanel, text, mark, 2.f, "继续"); });
  // Not Action::Until, whose patience would run out on a slow reader.
  Await([read] { return *read; });
}

Script::Action& Script::Do(Deed deed, float seconds) {
  TakeFloor();
  const auto action = std::make_shared<Action>(seconds, std::move(deed));
  state_->list.Add({action});
  return *action;
}

Script::Action& Script::Quiet(float seconds, Deed deed) {
  Action& action = Do(std::move(deed), seconds);
  // start comes before the deed, and end after the pause and any Until. If the deed throws, end is
  // left out, and Leave reopens the event system through Restore.
  action.start.add([](Args&) { Controls::CloseEventSystem(); });
  action.end.add([](Args&) { Controls::OpenEventSystem(); });
  return action;
}

void Script::Await(Condition condition) {
  const auto wait = [condition](Instruction<Args>& instruction, Args&) { return instruction.Until(condition); };
  state_->list.Add({std::make_shared<InstructionTemplate<Args>>(Action::RunFunction{unowned, wait})});
}

void Script::Play(Deed onEnd) { State::Perform(state_, std::move(onEnd)); }

bool Script::Speaking() { return !State::stage->floor.empty(); }

void Script::StopAll() {
  if (!State::stage.get() || quitting()) return;
  // A copy is walked, since Leave erases from playing. stopped is set so that Perform, when it
  // resumes, calls neither onEnd nor onGiveUp.
  for (const Ref<State>& script : std::vector(State::stage->playing)) {
    script->stopped = true;
    script->Leave(false);
  }
}
