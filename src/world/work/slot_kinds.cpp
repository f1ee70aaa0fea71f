/*
 * Decides for each kind of slot who may take it, how fast its work goes and what a step of it
 * brings. DoWorkUpdate gets times that the worker has already multiplied by his rates. Metered
 * slots gather them in timers and hand them over step by step to DoWorkTimeRight, which gives the
 * work to the building and sends mood and experience to Charge. The watchtower charges in each
 * update instead and leaves the fighting to a second worker, who exists from StartWork to
 * ExitWork. The slots around an intruder charge nothing and just tell who is fighting him.
 */
#include "world/work/slot_kinds.h"

#include <charconv>

#include "battle/battle.h"
#include "battle/character.h"
#include "core/other_tool.h"
#include "disciples/body_manager.h"
#include "world/map/map.h"
#include "world/units/body.h"
#include "world/units/body_kinds.h"
#include "world/work/daily_nodes.h"
#include "world/work/enemy.h"
#include "world/work/guard_nodes.h"
#include "world/work/prosperity.h"
#include "world/work/stroll_nodes.h"
#include "world/work/worker.h"

namespace {

// An attribute of who works in the slot; 1 without anybody.
float Speed(const WorkingSpace& space, PropertyType type) {
  // The neutral 1 leaves a product of rates unchanged, so callers can multiply without asking for
  // a worker first.
  const Worker* worker = space.TryGetWorker();
  return worker ? worker->body->characterData()->GetPropertyValue(type) : 1;
}

}  // namespace

// ---- the meter ------------------------------------------------------------------------------------------------------

bool MeteredWorkingBuildingSpace::CanWork(Worker* wantWork) {
  // NotWorker comes before HasJob, so HasJob speaks of the building alone here. The mood of the
  // candidate is not in it and is asked at the end.
  if (!NotWorker() || !fromBuild->CanWork() || !HasJob()) return false;
  const LockWorkData* locks = fromBuild->lockWorkData();
  char id[20];  // a search asks many slots, and an id is too long for a string without memory of its own
  // The longest signed 64-bit number, -9223372036854775808, fills exactly the 20 characters.
  // to_chars writes no closing zero, so the view below must end at this pointer.
  char* end = std::to_chars(id, id + sizeof id, wantWork->body->OnlyID()).ptr;
  return locks && locks->FirstNoLockOrLockThis({id, end}) && wantWork->FindJobHasMood();
}

void MeteredWorkingBuildingSpace::StartWork(WorkAINode* node) {
  // A fraction left from an earlier spell is dropped: the first step is due after a full interval
  // of new work.
  rightTimer = 0;
  WorkingBuildingSpace::StartWork(node);
}

bool MeteredWorkingBuildingSpace::DoWorkUpdate(float rightTime, float moodDownTime, float expAddTime) {
  const Worker* worker = TryGetWorker();
  // Nothing gathers in an empty slot or while he is still on his way, but the answer still tells
  // whether there is work left.
  if (!worker || worker->WorkState() != WorkState::working) return HasJob();
  rightTimer += rightTime;
  moodDownTimer += moodDownTime;
  expAddTimer += expAddTime;
  if (StepIsDue()) {
    // One step at most in a call, and the rest is kept: 0.9 plus 0.25 makes 1.15, a step of 1 is
    // done and 0.15 stays for the next. Mood and experience have rates of their own, so they are
    // handed over as gathered, not cut to the step.
    rightTimer -= rightInterval;
    if (DoWorkTimeRight(rightInterval, moodDownTimer, expAddTimer)) moodDownTimer = expAddTimer = 0;
  }
  return HasJob();
}

bool MeteredWorkingBuildingSpace::WorkerHoldsOut() const {
  const Worker* worker = TryGetWorker();
  // Another mood limit than for taking a job, where CanWork asks FindJobHasMood. An empty slot
  // passes, or HasJob would turn every candidate away.
  return !worker || worker->WorkingHasMood();
}

// ---- production -----------------------------------------------------------------------------------------------------

bool FactoryWorkingBuildingSpace::HasJob() { return selfFactory.HasUnfinishedJob() && WorkerHoldsOut(); }

float FactoryWorkingBuildingSpace::WorkRightTime() {
  // Without a worker the prosperity bonus is left out too. With one, a bonus of 20 percent and a
  // speed of 1.5 give 1.2 * 1.5 = 1.8 seconds of work in a second.
  if (NotWorker()) return 1;
  const auto bonus = selfFactory.MakesProcessedGoods() ? 繁荣度奖励类型::加工品生产速度 : 繁荣度奖励类型::材料生产速度;
  return ProsperityFactor(bonus) * Speed(*this, PropertyType::生产速度);
}

bool FactoryWorkingBuildingSpace::DoWorkTimeRight(float time, float moodDown, float exp) {
  if (time <= 0) return false;
  // He pays for the share that the jobs really took: of 1 second offered and 0.4 used he is
  // charged 0.4 of the mood and of the experience. If nothing was used he pays nothing, yet the
  // step counts as done and the timers are cleared. The check above keeps a zero out of the
  // division.
  const float used = selfFactory.SpendWork(time) / time;
  if (used > 0) Charge(used * moodDown, used * exp);
  return true;
}

void FactoryWorkingBuildingSpace::ApplyOfflineEarnings(float rightTime, float moodDownTime, float expAddTime) {
  // The whole absence goes in as a single step. With 3600 seconds offered and work for 900, a
  // quarter of the mood and experience is charged.
  DoWorkTimeRight(rightTime, moodDownTime, expAddTime);
}

// ---- restoration ----------------------------------------------------------------------------------------------------

AbandonedBuildingWorkingBuildingSpace::AbandonedBuildingWorkingBuildingSpace(WorkBuild& fromBuild,
                                                                             RestorationWork& ruin)
    : MeteredWorkingBuildingSpace(fromBuild, WorkingSpaceType::建造), SelfAbandonedBuilding(ruin) {
  // Raised once, from the constructor: whoever wants to hear of a site must be listening before
  // its slot is made.
  mOnShowBuildHint(&fromBuild);
}

bool AbandonedBuildingWorkingBuildingSpace::HasJob() {
  return SelfAbandonedBuilding.WorkDone() < SelfAbandonedBuilding.WorkNeeded() && WorkerHoldsOut();
}

float AbandonedBuildingWorkingBuildingSpace::WorkRightTime() {
  if (NotWorker()) return 1;
  return ProsperityFactor(繁荣度奖励类型::建造速度) * Speed(*this, PropertyType::建造速度);
}

void AbandonedBuildingWorkingBuildingSpace::EnterWork(WorkAINode* node) {
  // Cleared for the walk as well; StartWork clears it again on arrival.
  rightTimer = 0;
  WorkingBuildingSpace::EnterWork(node);
}

bool AbandonedBuildingWorkingBuildingSpace::DoWorkTimeRight(float time, float moodDown, float exp) {
  // A ruin that needs less than one second takes no step, so nothing is charged and the gathered
  // mood and experience stay in their timers.
  if (SelfAbandonedBuilding.WorkNeeded() < 1) return false;
  SelfAbandonedBuilding.AddWork(time);
  Charge(moodDown, exp);
  return true;
}

void AbandonedBuildingWorkingBuildingSpace::ApplyOfflineEarnings(float rightTime, float moodDownTime,
                                                                 float expAddTime) {
  // The shares below divide by this time.
  if (rightTime <= 0) return;
  const float used = std::min(SelfAbandonedBuilding.WorkNeeded(), rightTime);
  DoWorkTimeRight(used, used / rightTime * moodDownTime, used / rightTime * expAddTime);
}

int AbandonedBuildingWorkingBuildingSpace::WorkerOrder(int own) const {
  // An own order of 120 becomes 150 on a site and stays 120 on debris. OrderUpdate asks for it
  // while he works, not on the way.
  return SelfAbandonedBuilding.IsDebris() ? own : own + 30;
}

// ---- training -------------------------------------------------------------------------------------------------------

bool TraningPlatformWorkingBuildingSpace::CanWork(Worker* wantWork) {
  return MeteredWorkingBuildingSpace::CanWork(wantWork) && wantWork->body->characterData()->CanLearn();
}

bool TraningPlatformWorkingBuildingSpace::HasJob() {
  if (!WorkerHoldsOut()) return false;
  Worker* worker = TryGetWorker();
  // An empty platform is always open to a trainee; whether he can learn is checked in CanWork.
  if (!worker) return true;
  // Others wait for the place.
  if (!worker->body->characterData()->CanLearn() && !worker->IsThisLock(fromBuild)) return false;
  // Training gives way to other work. When the countdown ends he looks for a free slot among the
  // default buildings, and finding one makes the answer false. Between two looks the answer stays
  // true, so the search does not run in every frame.
  if (!findBuilding.IfCountdownOverThenFlush()) return true;
  findBuilding.interval = static_cast<float>(randomInt(5, 15));
  return !DefaultBuildingWorkAINode::FindBuildingWorkSpace(BodyManager::defaultWorkAICanWorkBuildNames(),
                                                           worker->workerAI->lockBuilding, worker);
}

float TraningPlatformWorkingBuildingSpace::WorkRightTime() { return Speed(*this, PropertyType::修炼速度); }

float TraningPlatformWorkingBuildingSpace::GetWorkAddExpTime(TrainingWork& platform, const Worker* trainee) {
  const float speed = trainee ? trainee->body->characterData()->GrowthSpeed() : 1;
  return speed * static_cast<float>(platform.ExpPerMinute());
}

float TraningPlatformWorkingBuildingSpace::WorkAddExpTime() {
  // From a minute to a second: 60 points a minute at a growth speed of 1.5 are 90, so 1.5 a
  // second.
  return GetWorkAddExpTime(trainingPlatform, TryGetWorker()) / 60;
}

// In whole points: of 1.3 in a second he would keep 1.
bool TraningPlatformWorkingBuildingSpace::DoWorkTimeRight(float, float moodDown, float exp) {
  // The fraction is carried over. At 1.4 a step he gets 1, 1 and 2, with 0.4, 0.8 and 0.2 owed in
  // between.
  owedExp_ += exp;
  const float whole = std::floor(owedExp_);
  owedExp_ -= whole;
  Charge(moodDown, whole);
  return true;
}

void TraningPlatformWorkingBuildingSpace::StartWork(WorkAINode* node) {
  // Off for as long as he trains; ExitWork must switch it on again.
  node->self->body->SetColliderEnable(false);
  MeteredWorkingBuildingSpace::StartWork(node);
}

void TraningPlatformWorkingBuildingSpace::ExitWork() {
  // Looked up before the base class ends the work, while the slot still has him. It also runs for
  // one who left before he arrived.
  if (Worker* worker = TryGetWorker()) worker->body->SetColliderEnable(true);
  WorkingBuildingSpace::ExitWork();
}

// ---- guard duty -----------------------------------------------------------------------------------------------------

bool WatchtowerWorkingSpace::CanWork(Worker* wantWork) {
  // A free place and a good mood are not enough: he must already be locked to this tower.
  return NotWorker() && fromBuild->CanWork() && wantWork->IsThisLock(fromBuild) && wantWork->FindJobHasMood();
}

void WatchtowerWorkingSpace::StartWork(WorkAINode* node) {
  WorkingBuildingSpace::StartWork(node);
  Worker* worker = TryGetWorker();
  if (!worker) return;
  const Ref<Body> body = worker->body;
  Map* map = fromBuild->map.get();
  // The name has to be there before Init, because Init announces the worker to the traits and
  // Watchful knows a guard by it.
  watchtowerWorker = Object::create(WatchtowerWorker, &worker->object())->add<Worker>()->Init(body.get(), true);
  // AddNode puts a later node before one of equal priority, so healing is asked first, then
  // eating, fighting and strolling.
  watchtowerWorker->AddNode<EatNode>(20, map);
  watchtowerWorker->AddNode<DeathSelfHealingAINode>(20, map, 0.03f);
  watchtowerWorker->AddNode<DefaultAttackEnemyWorkAINode>(10, map);
  watchtowerWorker->AddNode<StrollAINode>(0, map, false, 0.03f);
  body->battle()->SetActive(true);
  body->character()->mOnMakeKill.add(this, &WatchtowerWorkingSpace::MOnMakeKill);
}

void WatchtowerWorkingSpace::ExitWork() {
  // There is no second worker if he left before his watch began; then just the slot is given up.
  // The unit is fetched first, as it is still needed after DestroySelf.
  if (Body* body = watchtowerWorker ? watchtowerWorker->body.get() : nullptr) {
    body->battle()->SetActive(false);
    watchtowerWorker->DestroySelf();
    body->character()->mOnMakeKill.remove(this, &WatchtowerWorkingSpace::MOnMakeKill);
    body->character()->HideHealthUI();
  }
  WorkingBuildingSpace::ExitWork();
}

bool WatchtowerWorkingSpace::DoWorkUpdate(float, float moodDownTime, float expAddTime) {
  // The second worker's node tells whether the guard is recovering, while mood and experience are
  // charged for the one in the slot.
  const WorkAINode* doing = watchtowerWorker ? watchtowerWorker->workerAI->current.get() : nullptr;
  if (doing && doing->IsRecovering()) return true;
  Charge(moodDownTime, expAddTime);
  return !NotWorker();
}

void WatchtowerWorkingSpace::MOnMakeKill(Body* killer, Body* deathBody) {
  const Character& dead = *deathBody->character();
  const bool boss = IsBossAnimal(*deathBody);
  if (boss) killer->character()->StageAddExp(dead.expAward);
  // A boss always drops something, others in half of the cases. An empty list must end here, since
  // front() below needs an element.
  if (!OtherTool::RandomSuccess(boss ? 1 : 0.5f) || dead.deathDrop.empty()) return;

  std::vector<float> rates;
  for (const DropItem& drop : dead.deathDrop) rates.push_back(drop.rate);
  // The rates run parallel to deathDrop. The drop is copied, so it does not depend on how long the
  // returned sequence lives.
  const DropItem drop = OtherTool::RandomSequence(dead.deathDrop, rates, 0.5f, sharedRandom()).front();
  watchtower.AddDropItem(drop.item, drop.count);
}

// ---- around an intruder ---------------------------------------------------------------------------------------------

EnemyThreatWorkingSpace::EnemyThreatWorkingSpace(Body* selfBody, int myIndex)
    : WorkingSpace(&selfBody->object(), WorkingSpaceType::敌人威胁),
      selfBody(selfBody),
      selfEnemyComponent(selfBody->get<Enemy>()),
      myIndex(myIndex) {}

Bodies EnemyThreatWorkingSpace::AllEnemies() const {
  Bodies all;
  // The list of slots belongs to the intruder, so each of his slots gives the same answer.
  for (const auto& space : selfEnemyComponent->workingSpaces)
    if (const Worker* worker = space->TryGetWorker()) all.push_back(worker->body);
  return all;
}

bool EnemyThreatWorkingSpace::CanWork(Worker*) { return NotWorker() && selfBody && !selfBody->isDeath; }
void EnemyThreatWorkingSpace::StartWork(WorkAINode* node) { workAINode = node; }
