/*
 * Picks lines for the disciples and the master and puts them into the bubble over each head. After
 * loading, the workers' enter and exit events start and stop one talking routine per disciple;
 * those still walking are polled every second and change their lines on arrival. A tap takes over
 * one bubble, keeps the camera on its speaker and pauses a disciple's own talk until the bubble
 * closes. Bubbles, talks and walkers are all keyed by the same disciple id, so clearing an id has
 * to cover all three.
 */
#include "ui/disciples/role_bubble_mgr.h"

#include "battle/character.h"
#include "buildings/halls/front_door.h"
#include "core/other_tool.h"
#include "data/tables/data_manager.h"
#include "disciples/body_manager.h"
#include "disciples/character_data.h"
#include "engine/assets/resources.h"
#include "engine/base/random.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/rect.h"
#include "notices/game_process.h"
#include "notices/pass_tasks.h"
#include "sect/kingdom_manager.h"
#include "ui/kit/widget.h"
#include "world/map/camera_manager.h"
#include "world/map/main_map.h"
#include "world/map/player_interaction_manager.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/daily_nodes.h"
#include "world/work/guard_nodes.h"
#include "world/work/worker.h"

REFLECT(RoleBubblesingletoSO) { AUTHORED(自动对话触发最大时间, 自动对话触发最小时间, 宗主自动说, 宗主点击说); }
REFLECT(RoleBubbleMgr) { AUTHORED(_roleBubblesingletoSo); }

namespace {

using Trigger = RoleBubbleMgr::气泡触发类型;
using Lines = RoleBubbleMgr::Lines;

Body* Master() { return KingdomManager::singleton()->kingdomBody.get(); }

Body* PlayerUnit(int64_t onlyId) {
  for (const Ref<Body>& body : MainMap::singleton()->playerBody)
    if (body && body->OnlyID() == onlyId) return body;
  return nullptr;
}

bool IsAround(const Worker* worker) { return worker && worker->body && worker->body->object().activeInTree(); }

// The result points into the config table itself, and AutoSpeak keeps it across many pauses, so
// the table must stay in place while anyone talks.
Lines LinesOf(Trigger trigger) {
  Lines lines;
  for (const RoleBubbleConfig& row : DataManager::RoleBubbleConfigData)
    if (row.Trigger == static_cast<int>(trigger)) lines.push_back(&row);
  return lines;
}

Lines OnTheWayTo(WorkingSpaceType slot) {
  // No lines for this walk: the talk routine still runs but stays silent until he arrives.
  if (slot == WorkingSpaceType::修炼) return {};
  return LinesOf(slot == WorkingSpaceType::用餐 ? Trigger::去伙房路上 : Trigger::前往工作中);
}

Lines AtWorkIn(WorkingSpaceType slot, float mood) {
  switch (slot) {
    case WorkingSpaceType::闲逛:
      return LinesOf(Trigger::闲逛);
    case WorkingSpaceType::敌人威胁:
      return LinesOf(Trigger::发现妖兽);
    case WorkingSpaceType::修炼:
      return LinesOf(Trigger::进行修炼时);
    case WorkingSpaceType::用餐:
      return LinesOf(Trigger::伙房吃饭);
    default:
      // The worse his mood, the more he has to say.
      Lines lines = LinesOf(Trigger::低心情安排工作);
      // A row's first value is the highest mood at which it is still said. At mood 30, a row with
      // 20 is dropped while rows with 30 and 60 stay; a row without values is dropped as well.
      std::erase_if(lines, [&](auto* row) { return row->Values.empty() || static_cast<float>(row->Values[0]) < mood; });
      return lines;
  }
}

std::string AnyOf(const std::vector<std::string>& lines) { return lines.empty() ? "" : OtherTool::RandomPick(lines); }

// Both corners are taken to screen space, so that rects under different parents can be compared.
Area OnScreen(const Rect& rect) { return {rect.toScreen(rect.area().min), rect.toScreen(rect.area().max)}; }

// A bubble that is inactive or whose ink is fully faded covers nothing.
bool WordsMeet(const DialogWordCanvas* canvas, const Rect& rect) {
  return canvas && canvas->dialogBubble->activeInTree() && canvas->ink->alpha > 0 &&
         OnScreen(*canvas->dialogBubble->rect()).overlaps(OnScreen(rect));
}

void Note(const Body& body, std::string_view what) {
  logDebug("<color=yellow>角色{0}{1}</color>", body.bodyName(), what);
}

}  // namespace

// ---- start ----------------------------------------------------------------------------------------------------------

void RoleBubbleMgr::Init() {
  dialogCanvasPrefab = Resources::loadTemplate<DialogWordCanvas>("Prefabs/Other/dialogWordCanvas");
  if (!dialogCanvasPrefab) logError("dialogCanvasPrefab预制体找不到");
  Player::singleton()->playerLoadingEnd.add(this, &RoleBubbleMgr::RoleSatrtSpeak);
  CameraManager::singleton()->onCalledAway.add(this, &RoleBubbleMgr::LetGo);
  EatNode::mOnComplain.add(this, [this](Body* body, std::string_view words) { Speak(body, words, true); });
  // The remark is cast straight to a trigger, so its numbers must agree with those of the enum.
  DefaultAttackEnemyWorkAINode::mOnRemark.add(
      this, [this](Body* sentry, auto remark) { RoleSpeak(sentry, static_cast<Trigger>(remark)); });
}

void RoleBubbleMgr::RoleSatrtSpeak() {
  run(等待角色加载完毕());
  run(WaitMoveEnd());
}

Routine RoleBubbleMgr::等待角色加载完毕() {
  logDebug("等待角色加载完毕");
  co_await seconds(1.5f);
  if (const auto gate = FrontDoor::singleton())
    gate->当弟子上山.add(this, [this](Body* body) { run(等待弟子上山(body)); });
  // Called once for the workers already there, then again at each change in the number of units.
  AddEnterAndExitWork();
  if (const auto units = BodyManager::singleton())
    units->OnChangePlayerCountAction.add(this, &RoleBubbleMgr::AddEnterAndExitWork);
}

Routine RoleBubbleMgr::等待弟子上山(Ref<Body> body) {
  co_await seconds(5);
  // The unit may be gone after the wait.
  if (body) RoleSpeak(body, Trigger::刚进宗门);
}

void RoleBubbleMgr::onFrame() {
  if (!isColse_) {
    CameraManager& view = *CameraManager::singleton();
    const bool left = view.isDragging && !PlayerInteractionManager::singleton()->press;  // the player drags the map
    // The view lets go as soon as the player drags or the speaker is no longer active; until then
    // the follow point is set anew each frame, half a unit above his feet.
    if (!left && onSelectBody && onSelectBody->object().activeInTree())
      view.cameraFollowPoint->setPosition(onSelectBody->footPosition() + Vec3(0, 0.5f));
    else
      LetGo();
  }
  KeepMasterNamed();
}

// ---- one line -------------------------------------------------------------------------------------------------------

DialogWordCanvas* RoleBubbleMgr::InstanceCanvas(Body* body) {
  if (!body || !body->character() || !dialogCanvasPrefab) return nullptr;
  Ref<DialogWordCanvas>& canvas = ID_CanvasDic[body->OnlyID()];
  // The bubble hangs under the unit. If the same id now belongs to another unit, the old bubble
  // has the wrong parent and a new one is cloned.
  if (!canvas || canvas->object().parent() != &body->object()) {
    canvas = clone(*dialogCanvasPrefab, &body->object());
    canvas->Init(body);
  }
  canvas->object().setActive(true);
  return canvas.get();
}

bool RoleBubbleMgr::WordsBehind(const Rect& widget) const {
  return std::ranges::any_of(ID_CanvasDic, [&](const auto& entry) { return WordsMeet(entry.second.get(), widget); });
}

bool RoleBubbleMgr::SpokenOver(const DialogWordCanvas& speaker) const {
  for (const auto& [id, other] : ID_CanvasDic) {
    // The map is sorted by id, so only bubbles with a smaller id are compared. If 3 and 8 overlap,
    // 3 gets false and 8 gets true, and never both true.
    if (other.get() == &speaker) break;
    if (WordsMeet(other.get(), *speaker.dialogBubble->rect())) return true;
  }
  return false;
}

void RoleBubbleMgr::Speak(Body* body, std::string_view content, bool isOnlySpeak) {
  DialogWordCanvas* canvas = InstanceCanvas(body);
  if (!canvas || (isOnlySpeak && tapped_ == canvas)) return;  // the player may be reaching for his name plate
  canvas->Show(body);
  isOnlySpeak ? canvas->OnlySpeak(content) : canvas->Speak(content);
  SetShown(canvas->monsterBGImage, body == Master());
}

void RoleBubbleMgr::RoleSpeak(Body* body, Trigger type) {
  if (!body || body->destroyed()) return logError("Body已被销毁");
  if (!body->get<Worker>()) return logError("worker == null");
  // The last argument is false for 闲逛 alone, so that is the one type which can still speak in a
  // tapped bubble; GreetAsDisciple relies on it.
  if (const Lines lines = PreferUnsaid(LinesOf(type)); !lines.empty())
    Speak(body, OtherTool::RandomPick(lines)->Content, type != Trigger::闲逛);
}

// Those that stand in nobody's bubble just now; all, if none is left.
Lines RoleBubbleMgr::PreferUnsaid(const Lines& all) const {
  Lines lines = all;
  for (const auto& [id, canvas] : ID_CanvasDic)
    if (canvas && canvas->dialogBubble->activeInTree())
      std::erase_if(lines, [&said = canvas->content->text](auto* row) { return row->Content == said; });
  // Falling back to the full list means the result is empty only if the input was, so callers need
  // to check just their own list before a random pick.
  return lines.empty() ? all : lines;
}

void RoleBubbleMgr::OnRoleClear(int64_t id) {
  // A bubble is buried at the end of the frame; its disciple may have a new unit by then.
  if (MainMap::singleton() && PlayerUnit(id)) return;
  ID_CanvasDic.erase(id);
  OnWorkStateChangeActionDic.Remove(id);
  if (const auto talk = talks_.extract(id)) talk.mapped().stop();
}

// ---- talk at work ---------------------------------------------------------------------------------------------------

void RoleBubbleMgr::AddEnterAndExitWork() {
  // Entries whose AI is gone are dropped first; the search below then keeps a worker from being
  // subscribed twice, which would start his talk twice per event.
  std::erase_if(OnListenList, [](const Ref<WorkerAI>& heard) { return !heard; });
  for (const Ref<Body>& body : MainMap::singleton()->playerBody) {
    const Ref<Worker> worker = body ? body->get<Worker>() : nullptr;
    if (!worker || std::ranges::count(OnListenList, worker->workerAI)) continue;
    OnListenList.push_back(worker->workerAI);
    worker->workerAI->uOnEnterWork.add(this, &RoleBubbleMgr::OnEnterWork);
    worker->workerAI->uOnExitWork.add(this, &RoleBubbleMgr::OnExitWork);
    // He may already hold a slot, and the event for entering it has passed, so it is replayed by
    // hand.
    OnEnterWork(worker->workingSpace(), worker.get());
  }
}

void RoleBubbleMgr::OnEnterWork(WorkingSpace* space, Worker* worker) {
  if (space && IsAround(worker)) StartSpeak(space, worker);
}

void RoleBubbleMgr::OnExitWork(WorkingSpace* space, Worker* worker) {
  StopSpeak(space, worker);
  if (space && IsAround(worker)) RoleSpeak(worker->body.get(), Trigger::工作完成);
}

// More than a lookup: a worker who is still moving is also entered in the list that WaitMoveEnd
// polls, which later swaps the lines of the road for those of the slot.
Lines RoleBubbleMgr::Switch触发气泡触发类型(WorkingSpace* space) {
  const Worker* worker = space ? space->TryGetWorker() : nullptr;
  if (!worker) return {};
  const Body& body = *worker->body;
  if (worker->WorkState() == WorkState::noWorkNode) return LinesOf(Trigger::闲逛);
  if (worker->WorkState() == WorkState::moving) {
    Note(body, format("移动中，前往{0}状态,可以开始移动钟说话", space->type));
    OnWorkStateChangeActionDic.Set(body.OnlyID(), worker->workerAI);
    return OnTheWayTo(space->type);
  }
  Note(body, format("开始进入{0}状态,可以开始说话", space->type));
  return AtWorkIn(space->type, body.characterData()->Mood);
}

void RoleBubbleMgr::StartSpeak(WorkingSpace* space, Worker* worker) {
  Lines lines = Switch触发气泡触发类型(space);
  if (!worker || !worker->body) return;
  RoutineHandle& talk = talks_[worker->body->OnlyID()];
  // The old routine has to stop before its handle is overwritten, or it would go on talking beside
  // the new one with nothing left to stop it.
  talk.stop();
  talk = run(AutoSpeak(worker->body, std::move(lines)));
}

void RoleBubbleMgr::StopSpeak(WorkingSpace* space, Worker* worker) {
  if (!space || !worker || !worker->body) return;
  if (worker->body->OnlyID() == 0) return logError("onlyId获取错误");
  Silence(*worker->body);
}

void RoleBubbleMgr::StopSpeak(int64_t onlyId) {
  const Body* body = CameraManager::isMainScene() ? PlayerUnit(onlyId) : nullptr;
  if (!body) return;
  Silence(*body);
  Note(*body, "离开岗位，停止说话");
}

void RoleBubbleMgr::Silence(const Body& body) {
  // Extracting removes the entry along with the stop, so a second call finds nothing and only
  // logs.
  const auto talk = talks_.extract(body.OnlyID());
  talk ? talk.mapped().stop() : Note(body, "没有开始说话");
}

float RoleBubbleMgr::SpeakPause() const {
  const RoleBubblesingletoSO& so = *_roleBubblesingletoSo;
  return static_cast<float>(randomInt(so.自动对话触发最小时间, so.自动对话触发最大时间 + 1));
}

Routine RoleBubbleMgr::AutoSpeak(Ref<Body> body, Lines lines) {
  while (BodyManager::singleton()->激活时间 < 5) co_await nextFrame();
  while (body) {
    co_await seconds(SpeakPause());
    // Pauses are whole seconds from one shared poll, so many end together. One bubble is enough for a frame.
    while (lastTalkFrame_ == Time::frame()) co_await nextFrame();
    // Claims this frame. Three talks that wake in frame 100 speak in 100, 101 and 102, since each
    // waiting one checks again every frame. A talk without lines takes its turn too.
    lastTalkFrame_ = Time::frame();
    if (!lines.empty()) Speak(body.get(), OtherTool::RandomPick(PreferUnsaid(lines))->Content, true);
  }
}

Routine RoleBubbleMgr::WaitMoveEnd() {
  for (;;) {
    co_await seconds(1);
    auto& walkers = OnWorkStateChangeActionDic;
    // Runs backwards, so that a removal does not shift the entries still to be checked.
    for (auto i = static_cast<size_t>(walkers.Count()); i-- > 0;)
      if (const int64_t id = walkers.KeyList()[i]; !StillOnHisWay(id, walkers[id].get())) walkers.Remove(id);
  }
}

// The slot is asked anew: he may have been sent elsewhere since he set out.
bool RoleBubbleMgr::StillOnHisWay(int64_t onlyId, const WorkerAI* workerAI) {
  WorkingSpace* space = workerAI ? workerAI->workingSpace.get() : nullptr;
  // Without a slot there is nothing to arrive at: his talk ends and he leaves the list.
  if (!space) {
    StopSpeak(onlyId);
    return false;
  }
  if (workerAI->state != WorkState::working) return true;
  Note(*workerAI->body(), format("移动完成，准备进入{0}状态,可以开始说话", space->type));
  // Arrived: StartSpeak replaces the lines of the road with those of the slot, and the false below
  // takes him off the list.
  StartSpeak(space, workerAI->worker.get());
  return false;
}

// ---- taps -----------------------------------------------------------------------------------------------------------

void RoleBubbleMgr::OnRoleClick(int64_t onlyId) {
  // While one tap is open, further ones are ignored here until EndTap sets the flag back.
  if (!isColse_ || !CameraManager::isMainScene()) return;
  const bool isMaster = Master() && Master()->OnlyID() == onlyId;
  Body* body = isMaster ? Master() : PlayerUnit(onlyId);
  tapped_ = InstanceCanvas(body);
  // Checked before any tap state is set, so a failed tap does not block the next one.
  if (!tapped_) return logError("出错了!nowDialogWordCanvas组件没有");

  isColse_ = false;
  onSelectBody = body;
  nowTimer = run(AutoClose());
  isMaster ? tapped_->MonsterSpeak(AnyOf(_roleBubblesingletoSo->宗主点击说)) : GreetAsDisciple(*body);
}

void RoleBubbleMgr::GreetAsDisciple(Body& body) {
  tapped_->Show(&body);
  if (const auto found = talks_.find(body.OnlyID()); found != talks_.end()) {
    found->second.pause();
    // The handle is captured by value because the entry in talks_ may be gone by the time the
    // bubble closes.
    tapped_->AddCloseAction({this, [talk = found->second] { talk.resume(); }});
  }
  PassTasks::InvokeTask(TXZTaskType::与弟子互动);
  RoleSpeak(&body, Trigger::闲逛);
}

Routine RoleBubbleMgr::AutoClose() {
  co_await seconds(5);
  LetGo();
}

void RoleBubbleMgr::LetGo() {
  if (isColse_) return;
  // If the bubble has vanished, perhaps along with its unit, nothing is left to close, and the tap
  // is ended directly so that new taps are accepted.
  tapped_ ? tapped_->Close() : EndTap();
}

void RoleBubbleMgr::EndTap() {
  CameraManager::singleton()->BackDefaultOrthographicSize(0.6f);
  // A timer left running could close the bubble of the next tap before its five seconds are up.
  StopTapTimer();
  onSelectBody = nullptr;
  tapped_ = nullptr;
  isColse_ = true;
}

// ---- the master -----------------------------------------------------------------------------------------------------

void RoleBubbleMgr::KeepMasterNamed() {
  // Tried again each frame until the master has a body, and once more if his bubble is lost; his
  // old talk is stopped first so that two never run together.
  if (!monsterCanvas) {
    monsterCanvas = InstanceCanvas(Master());
    if (!monsterCanvas) return;
    monsterTalk_.stop();
    monsterTalk_ = run(MonsterAutoSpeak());
  }
  // While he speaks the bubble is left alone; otherwise it is reduced to his name.
  if (monsterCanvas->dialogBubble->active()) return;
  monsterCanvas->object().setActive(true);
  monsterCanvas->OnlyShowMonsterName();
}

Routine RoleBubbleMgr::MonsterAutoSpeak() {
  while (monsterCanvas) {
    co_await seconds(SpeakPause());
    // Skips only this turn and waits for another pause: during a tap, or before the 建造灵树 step is
    // complete. A lost bubble ends the loop at its head.
    if (!isColse_ || !monsterCanvas || !GameProcessData::IsProcessComplete(GameProcessFlag::建造灵树)) continue;
    monsterCanvas->MonsterOnlySpeak(AnyOf(_roleBubblesingletoSo->宗主自动说));
    co_await seconds(5);
    // An answer to a tap has its own five seconds.
    if (monsterCanvas && tapped_ != monsterCanvas) SetShown(monsterCanvas->dialogBubble, false);
  }
}
