/*
 * Plays out a fight in worker nodes, where CheckWantWalk picks the work, and MovingUpdate and
 * WorkingUpdate carry it on by the WorkState they return. A sentry claims one of the places listed
 * on the map and provokes the intruder a frame later; the intruder finds his attackers through the
 * workers in his own places. Both sides keep the skill in use in useSkillIndex, which ChooseSkill
 * resets. For a fallen sentry, callbacks on his death animation advance a progress field, and
 * MovingUpdate waits on it before he is moved and healed.
 */
#include "world/work/guard_nodes.h"

#include "battle/battle.h"
#include "battle/buff.h"
#include "battle/character.h"
#include "battle/skill.h"
#include "core/other_tool.h"
#include "core/time/update_ex.h"
#include "disciples/character_data.h"
#include "world/map/main_map.h"
#include "world/units/body_animator.h"
#include "world/units/body_kinds.h"
#include "world/units/move_agent.h"
#include "world/work/enemy.h"
#include "world/work/slot_kinds.h"
#include "world/work/worker.h"

namespace {

constexpr std::string_view unknownCondition = "TODO：其他类型的释放条件没有实现";
constexpr std::string_view unknownBehaviour = "TODO：其他类型的移动行为没有实现";

HeroState StateOf(const Body& body) { return body.battle()->currentState(); }

}  // namespace

// Index 1 without a second skill falls back to the main skill. The result can still be null, so
// callers test it before they read aiArgs.
Ref<Skill> FightingAINode::UsingSkill() const {
  Skill* second = useSkillIndex != 0 ? self->SecondSkill() : nullptr;
  return second ? second : self->MainSkill();
}

// Lets go of the skill held so far and starts again from index 0. An ultimate just used is
// therefore taken again only if its cooldown is over by now; otherwise the main skill follows.
void FightingAINode::ChooseSkill() {
  changeSkillInterval.Flush();
  self->SkillUp(std::exchange(useSkillIndex, 0));
  const Skill* second = self->SecondSkill();
  if (!second) return;
  if (second->aiArgs.realCondition > 释放条件::冷却完毕) return logWarning(unknownCondition);
  if (second->cd.isCountdownOver()) useSkillIndex = 1;
}

// ---- the sentry -----------------------------------------------------------------------------------------------------

EnemyThreatWorkingSpace* DefaultAttackEnemyWorkAINode::BestPlace(const EnemyThreatWorkingSpace* previous) const {
  // The place he held before wins at once if it still takes him, so he does not hop between
  // places. Otherwise the smallest key wins: a boss gets -1, below any squared distance, and among
  // several bosses the first in the list stays, as only a smaller key replaces it.
  EnemyThreatWorkingSpace* best = nullptr;
  float bestKey = 0;
  for (const auto& place : map->enemyWorkSpace) {
    if (!place->CanWork(self)) continue;
    if (place.get() == previous) return place.get();
    const float key = IsBossAnimal(*place->selfBody)
                          ? -1
                          : OtherTool::SqrtDistance(place->worldWorkPosition(), self->object().position());
    if (!best || key < bestKey) {
      best = place.get();
      bestKey = key;
    }
  }
  return best;
}

bool DefaultAttackEnemyWorkAINode::CheckWantWalk(WorkBuild*, WorkState& enterDefaultState,
                                                 WorkingSpace*& workingSpace) {
  // The field is emptied before any early return, so a refused check leaves no old target behind
  // and FightIsOver then answers true. The old pointer serves only for comparison in BestPlace.
  const EnemyThreatWorkingSpace* previous = std::exchange(enemyThreatWorkingSpace, nullptr).get();
  if (StateOf(*self->body) != HeroState::Idle || self->body->CurrentHealth() <= 0 || !UsingSkill()) return false;
  const Ref<EnemyThreatWorkingSpace> place = BestPlace(previous);
  if (!place || ReSetMove(*place) != MovingState::移动中) return false;

  const Ref<WorkerAI> mind = place->selfBody->get<WorkerAI>();
  // Put off by a frame because the sentry has not been given the place yet at this point, and the
  // intruder recognises attackers by the workers in his places.
  if (auto* defence = mind ? mind->FindNode<EnemyDefenseAINode>() : nullptr)
    UpdateEx::NextFrameRun(defence, [defence, place] { defence->Provoke(place.get()); });
  workingSpace = enemyThreatWorkingSpace = place;
  enterDefaultState = WorkState::moving;
  return true;
}

// Sends him to where the current skill can be used. Before a boss, reach 2 asks for the tile 2 + 3
// = 5 to the LeftDown; place 0 takes it, and place 3 goes 3 / 2 + 1 = 2 further to the LeftUp. If
// either tile is missing, he walks towards the boss as towards any other intruder, with reach + 1
// as the distance.
MovingState DefaultAttackEnemyWorkAINode::ReSetMove(const EnemyThreatWorkingSpace& place) {
  MoveAgent& agent = *self->body->moveAgent();
  const int reach = UsingSkill()->aiArgs.attackDist;
  const Vec3 intruder = place.worldWorkPosition();
  const OverlayTilePtr corner =
      IsBossAnimal(*place.selfBody) ? map->GetAdjacentOverlayTile(intruder, Direction::LeftDown, reach + 3) : nullptr;
  // Before a boss the sentries form a row, to both sides of the first.
  const Direction side = place.myIndex % 2 ? Direction::LeftUp : Direction::RightDown;
  const OverlayTilePtr own =
      corner ? map->GetAdjacentOverlayTile(*corner, side, place.myIndex ? place.myIndex / 2 + 1 : 0) : nullptr;
  return own ? agent.MoveTo(own->worldPosition, {}, 0) : agent.MoveTo(intruder, {}, reach + 1);
}

void DefaultAttackEnemyWorkAINode::EnterWork(WorkingSpace* workingSpace) {
  WorkAINode::EnterWork(workingSpace);
  // Somebody already listed is left alone, and listedHim_ stays false, so that ExitWork does not
  // strike out an entry this node did not make.
  if (map->HasHumanBody(self->body.get())) return;
  map->AddHumanBody(self->body.get());
  listedHim_ = true;
}

// Also true without a place or an intruder. Callers rely on this: after a false answer they use
// enemyThreatWorkingSpace and its selfBody without a test.
bool DefaultAttackEnemyWorkAINode::FightIsOver() const {
  const Body* intruder = enemyThreatWorkingSpace ? enemyThreatWorkingSpace->selfBody.get() : nullptr;
  return !intruder || !intruder->object().active() || intruder->battle()->IsDown() || self->body->battle()->IsDown();
}

WorkState DefaultAttackEnemyWorkAINode::MovingUpdate() {
  if (FightIsOver()) return WorkState::noWorkNode;
  const MovingState state = self->body->moveAgent()->movingState;
  if (state == MovingState::移动中) {
    // Remembers that a real walk took place. WorkingUpdate can send him back to this step while he
    // stands still, and without the flag he would repeat his remark each time.
    移动中_ = true;
    return WorkState::moving;
  }
  if (state != MovingState::移动完成) return WorkState::noWorkNode;
  if (移动中_ && map->get<MainMap>()) RemarkOnArrival();
  return WorkState::working;
}

// An ordinary beast is not worth a word.
void DefaultAttackEnemyWorkAINode::RemarkOnArrival() {
  const Body& intruder = *enemyThreatWorkingSpace->selfBody;
  移动中_ = false;
  if (IsBossAnimal(intruder)) return mOnRemark(self->body.get(), Remark::发现头目);
  if (!intruder.get<Animal>()) mOnRemark(self->body.get(), Remark::发现妖兽);
}

void DefaultAttackEnemyWorkAINode::StartWork(WorkingSpace* workingSpace) {
  WorkAINode::StartWork(workingSpace);
  // Work may start many times against one intruder. As long as watched_ is still the same, the
  // skills do not enter battle again and the death remark is not subscribed a second time.
  if (FightIsOver() || watched_ == enemyThreatWorkingSpace->selfBody) return;
  watched_ = enemyThreatWorkingSpace->selfBody;
  // Each intruder is a battle of its own.
  for (const auto& [slot, skill] : self->body->AllSkills()) skill->EnterBattle();
  watched_->uOnDeath.add(this, &DefaultAttackEnemyWorkAINode::RemarkOnKill);
}

// The subscription outlives ExitWork unless he left it fallen, so the intruder may die when the
// sentry is gone or out of the tree; hence the tests.
void DefaultAttackEnemyWorkAINode::RemarkOnKill(Body*) {
  if (self && self->body && self->object().activeInTree()) mOnRemark(self->body.get(), Remark::消灭妖兽);
}

WorkState DefaultAttackEnemyWorkAINode::WorkingUpdate() {
  if (FightIsOver() || !UsingSkill() || !self->WorkOneFrame(*enemyThreatWorkingSpace)) return WorkState::noWorkNode;
  return self->body->battle()->IsFree() && changeSkillInterval.isCountdownOver() ? ChangeSkill() : HoldSkill();
}

// Casts or keeps casting the chosen skill. One that waits for its cooldown alone is held even
// without a target in reach; the other kind needs him arrived, on his end tile, and a target.
// Failing that, the skill is let go and he goes back to moving.
WorkState DefaultAttackEnemyWorkAINode::HoldSkill() {
  const AIArgs args = UsingSkill()->aiArgs;
  if (args.realCondition > 释放条件::冷却完毕) {
    logWarning(unknownBehaviour);
    return WorkState::noWorkNode;
  }
  const Bodies& targets = GetTarget(args.targetType);
  MoveAgent& agent = *self->body->moveAgent();
  const bool inReach = agent.movingState == MovingState::移动完成 && agent.SelfInEndTile() && !targets.empty();
  if (inReach || args.realCondition == 释放条件::冷却完毕) {
    self->SkillHold(useSkillIndex, targets);
    return WorkState::working;
  }
  self->SkillUp(useSkillIndex);
  agent.StopMove();
  return WorkState::moving;
}

WorkState DefaultAttackEnemyWorkAINode::ChangeSkill() {
  const int reach = UsingSkill()->aiArgs.attackDist;
  changeSkillInterval.interval = UsingSkill()->holdingTime();
  ChooseSkill();
  // The reach was read before ChooseSkill could swap the skill. Only a difference calls for a new
  // walk: going from 2 to 5 changes the distance to an ordinary intruder from 3 to 6. MovingUpdate
  // sees the outcome through movingState.
  if (UsingSkill()->aiArgs.attackDist != reach) ReSetMove(*enemyThreatWorkingSpace);
  return WorkState::moving;
}

const Bodies& DefaultAttackEnemyWorkAINode::GetTarget(敌人检索 enemySearch) {
  // The buffer is shared by all kinds of search, so it is emptied first; a kind not handled below
  // yields an empty list, which counts as no target.
  targets_.clear();
  if (enemySearch == 敌人检索::所有敌人) targets_ = map->AllEnemies(self->body.get());
  if (enemySearch == 敌人检索::攻击行为的敌人 && enemyThreatWorkingSpace)
    targets_.push_back(enemyThreatWorkingSpace->selfBody);
  if (enemySearch == 敌人检索::所有友方)
    for (const Ref<Body>& body : map->playerBody)
      if (body && body->battle()->IsActive()) targets_.push_back(body);
  return targets_;
}

void DefaultAttackEnemyWorkAINode::ExitWork() {
  WorkAINode::ExitWork();
  // The flag is cleared before the removal because RemoveHumanBody makes workers leave places they
  // still hold, which can lead back here; a nested call then finds nothing to remove.
  if (std::exchange(listedHim_, false) && map && map->HasHumanBody(self->body.get()))
    map->RemoveHumanBody(self->body.get());
  self->AllSkillUp();
  // Once he is healed, it is another battle, also with the same intruder.
  if (watched_ && self->body->battle()->IsDown())
    std::exchange(watched_, nullptr)->uOnDeath.remove(this, &DefaultAttackEnemyWorkAINode::RemarkOnKill);
}

void TrainingMapBattleWorkAINode::ExitWork() {
  DefaultAttackEnemyWorkAINode::ExitWork();
  self->AllSkillUp();
}

// ---- the intruder ---------------------------------------------------------------------------------------------------

void EnemyDefenseAINode::OnAdd() { IsAnyTypeBoss = IsBossAnimal(*self->body); }

const Bodies& EnemyDefenseAINode::AllEnemies() {
  // Builds the list in order of distance. Attackers at squared distances 9, 4 and 9 end as 4, 9,
  // 9, the later 9 behind the earlier one. A body found in two places is entered once, and without
  // an Enemy component the list stays empty.
  targets_.clear();
  const Ref<Enemy> enemy = self->body->get<Enemy>();
  if (!enemy) return targets_;
  const auto distance = [here = self->body->footPosition()](const Ref<Body>& body) {
    return OtherTool::SqrtDistance(body->footPosition(), here);
  };
  for (const auto& place : enemy->workingSpaces) {
    const Worker* attacker = place->TryGetWorker();
    if (!attacker || std::ranges::count(targets_, attacker->body)) continue;
    targets_.insert(std::ranges::upper_bound(targets_, distance(attacker->body), {}, distance), attacker->body);
  }
  return targets_;
}

const Bodies& EnemyDefenseAINode::GetTarget(敌人检索 enemySearch) {
  switch (enemySearch) {
    case 敌人检索::所有敌人:
      return AllEnemies();
    case 敌人检索::所有友方:
      return targets_ = map->AllEnemies(self->body.get());
    case 敌人检索::攻击行为的敌人:
      // Cut down only when there is more than one: resizing an empty list to 1 would add a null
      // target.
      if (AllEnemies().size() > 1) targets_.resize(1);
      return targets_;
    default:
      targets_.clear();
      return targets_;
  }
}

// A turn in mid-cast would cut off the animation whose end frees him. He finds his attackers by himself afterwards.
void EnemyDefenseAINode::Provoke(WorkingSpace* attackersPlace) {
  if (!self || self->body->battle()->IsDown() || StateOf(*self->body) == HeroState::Special) return;
  // If he is already fighting through this node, he does not leave it; entering again merely turns
  // him to the nearest attacker.
  if (self->workerAI->current != this) self->ExitWork();
  self->EnterWork(this, attackersPlace);
}

bool EnemyDefenseAINode::CheckWantWalk(WorkBuild*, WorkState& enterDefaultState, WorkingSpace*&) {
  if (StateOf(*self->body) != HeroState::Idle || AllEnemies().empty()) return false;
  enterDefaultState = WorkState::moving;
  return true;
}

// The place is the attacker's: he does not take it.
void EnemyDefenseAINode::EnterWork(WorkingSpace*) {
  // Set here because the base EnterWork is not called, and Provoke comes in without the default
  // state that CheckWantWalk hands out.
  self->workerAI->state = WorkState::moving;
  if (AllEnemies().empty()) return;
  self->body->moveAgent()->StopMove();
  self->body->SetFaceDir(targets_.front()->moveAgent()->EndTilePos() - self->body->footPosition());
}

WorkState EnemyDefenseAINode::MovingUpdate() {
  if (!UsingSkill() || self->body->battle()->IsDown()) return WorkState::noWorkNode;
  const AIArgs args = UsingSkill()->aiArgs;
  Body* target = GetTarget(args.targetType).empty() ? nullptr : targets_.front().get();
  if (!target || target->isDeath) {
    useSkillIndex = 0;  // an ultimate that needs no target would otherwise end each fight as it begins
    return WorkState::noWorkNode;
  }
  // He waits until the attacker has reached his own end tile, so that he does not chase somebody
  // still on the way. A boss then strikes without taking a step.
  if (!target->moveAgent()->SelfInEndTile()) return WorkState::moving;
  if (IsAnyTypeBoss) return WorkState::working;

  MoveAgent& agent = *self->body->moveAgent();
  // A walk is ordered only when none is under way or finished, otherwise it would start anew each
  // frame. The state is read again below, since MoveTo may have changed it: a refused walk ends
  // the work.
  if (agent.movingState != MovingState::移动中 && agent.movingState != MovingState::移动完成)
    agent.MoveTo(target->footPosition(), {}, args.attackDist);
  if (agent.movingState == MovingState::移动中) return WorkState::moving;
  return agent.movingState == MovingState::移动完成 ? WorkState::working : WorkState::noWorkNode;
}

WorkState EnemyDefenseAINode::WorkingUpdate() {
  if (self->body->battle()->IsDown() || !UsingSkill()) return WorkState::noWorkNode;
  // Refreshed from the skill in use before the countdown is asked, so that a change waits for this
  // skill's own holding time. The Run state passes without that wait.
  changeSkillInterval.interval = UsingSkill()->holdingTime();
  const HeroState state = StateOf(*self->body);
  const bool ready = state == HeroState::Idle && changeSkillInterval.isCountdownOver();
  if (!ready && state != HeroState::Run) return WorkState::moving;

  ChooseSkill();
  const AIArgs args = UsingSkill()->aiArgs;
  if (args.realCondition == 释放条件::敌人进入攻击距离且冷却完毕) return StrikeInReach();
  if (args.realCondition != 释放条件::冷却完毕) {
    logWarning(unknownBehaviour);
    return WorkState::moving;
  }
  self->SkillHold(useSkillIndex, GetTarget(args.targetType));
  return WorkState::working;
}

WorkState EnemyDefenseAINode::StrikeInReach() {
  const Bodies& targets = GetTarget(UsingSkill()->aiArgs.targetType);
  if (targets.empty() || !targets.front()) return WorkState::noWorkNode;
  MoveAgent &own = *self->body->moveAgent(), &other = *targets.front()->moveAgent();
  // Both must stand on their end tiles, except that a boss's own position does not count.
  // Otherwise he stops and turns along the line between the two end tiles.
  if (other.SelfInEndTile() && (IsAnyTypeBoss || own.SelfInEndTile())) {
    self->SkillHold(useSkillIndex, targets);
    return WorkState::working;
  }
  own.StopMove();
  self->body->SetFaceDir(other.GetEndTile()->worldPosition - own.GetEndTile()->worldPosition);
  return WorkState::moving;
}

// ---- the fallen sentry ----------------------------------------------------------------------------------------------

DeathSelfHealingAINode::DeathSelfHealingAINode(Worker* worker, int priority, Map* map, float stopDistance)
    : WorkAINode(worker, priority, map), stopDistance(stopDistance), body_(worker->body) {
  // The token is kept so that OnRemove can withdraw the handler. With the worker gone it answers
  // true and starts nothing.
  keepsHim_ = body_->OnDeathAnimPlayComponent.add(this, [this] {
    if (!self) return true;
    progress = Progress::死亡播放人偶动画;
    UpdateEx::NextFrameRun(this, [this] { PlayAnim(); });
    return false;
  });
}

void DeathSelfHealingAINode::PlayAnim() {
  if (!body_->battle()->IsDown()) return;  // something else has revived him
  progress = Progress::死亡播放人偶动画;
  float seconds = 0;
  // The length of the animation comes back in seconds and sets the delay after which TakeUp runs.
  body_->animator()->PlayAnim("defeat_klcx", false, {}, &seconds);
  UpdateEx::DelayRun(this, seconds, [this] { TakeUp(); });
}

void DeathSelfHealingAINode::TakeUp() {
  // MovingUpdate holds him where he fell until it sees this value.
  progress = Progress::人偶移动到哨阁动画;
  if (!body_->battle()->IsDown()) return;
  BodyAnimator& animator = *body_->animator();
  if (WorkBuild* home = Post()) {
    const Vec3 way = home->host().object().position() - body_->footPosition();
    animator.SetFaceDown(way.y < 0);
    animator.SetFlipX(way.x > 0);
  }
  animator.PlayAnim("defeat_klkz", true);
}

WorkBuild* DeathSelfHealingAINode::Post() const {
  const Ref<WorkerAI> onDuty = body_->get<WorkerAI>();  // his own; the sentry's stands on a child
  const WorkingBuildingSpace* post = onDuty ? onDuty->workingBuildingSpace.get() : nullptr;
  return post && post->type == WorkingSpaceType::哨阁 ? post->fromBuild.get() : nullptr;
}

bool DeathSelfHealingAINode::CheckWantWalk(WorkBuild*, WorkState& enterDefaultState, WorkingSpace*&) {
  // Either sign of a fall is enough: the Death state, or health at zero while the state lags
  // behind. EnterWork brings the state into line in the second case. Without a post there is
  // nowhere to carry him.
  if ((StateOf(*body_) != HeroState::Death && body_->CurrentHealth() > 0) || !Post()) return false;
  watchtower = Post();
  WorkingStateMsg = "抢救中...";
  moving_ = false;
  enterDefaultState = WorkState::moving;
  return true;
}

void DeathSelfHealingAINode::EnterWork(WorkingSpace* workingSpace) {
  WorkAINode::EnterWork(workingSpace);
  recoverTimer = 0;
  if (!body_->battle()->IsDown() && body_->CurrentHealth() <= 0) body_->battle()->TrySwitchState(HeroState::Death);
}

WorkState DeathSelfHealingAINode::MovingUpdate() {
  // The post is looked up again each time, so losing it or being moved to another watchtower ends
  // the work, and ExitWork gets him up.
  if (!watchtower || Post() != watchtower.get()) return WorkState::noWorkNode;
  if (!body_->isDeath && body_->CurrentHealth() > 0) return WorkState::noWorkNode;
  MoveAgent& agent = *body_->moveAgent();
  // moving_ lets the walk be ordered once. It also guards the return below: the agent may still
  // report an earlier walk as finished.
  if (!moving_ && progress == Progress::人偶移动到哨阁动画) {
    moving_ = true;
    agent.MoveTo(watchtower->WorkWayEndWorldPos(self), watchtower->ignoreIsBlocked, 0, MoveType::强制位移);
  }
  return moving_ && agent.movingState == MovingState::移动完成 ? WorkState::working : WorkState::moving;
}

WorkState DeathSelfHealingAINode::WorkingUpdate() {
  // Tested before the timer advances, so full health is written in one update and the work ends in
  // the next.
  if (recoverTimer >= recoverTimeMax) return WorkState::noWorkNode;
  if (body_->IsVisual()) body_->SetVisual(false);
  WorkingStateMsg = 恢复中;
  RecoverSpeedUp(Time::delta());
  return WorkState::working;
}

void DeathSelfHealingAINode::RecoverSpeedUp(float seconds) {
  // Health is set from the timer, not added to: 15 of 60 seconds with a maximum of 200 gives 50.
  // Other changes to health meanwhile are overwritten, and the cap keeps it from passing the
  // maximum.
  recoverTimer = std::min(recoverTimer + seconds, recoverTimeMax);
  body_->characterData()->Health = recoverTimer / recoverTimeMax * body_->MaxHealth();
}

void DeathSelfHealingAINode::ExitWork() {
  WorkAINode::ExitWork();
  GetUp();
}

// He may be taken off duty while he lies there and this node has not taken over yet.
void DeathSelfHealingAINode::OnRemove() {
  if (!body_) return;
  body_->OnDeathAnimPlayComponent.remove(keepsHim_);
  // From now on a fall would be for good, so no poison or fire follows him off duty.
  for (const auto& [id, buff] : std::map(body_->buffList()))
    if (buff && buff->healthDamageRate > 0) body_->RemoveBuff(id);
  // Nothing here sets progress back after healing, so it tells only that he has fallen at some
  // time; the Death state tells that he lies there now. A body with isDeath set is left as it is.
  if (progress != Progress::正常活着 && !body_->isDeath && StateOf(*body_) == HeroState::Death) GetUp();
}

// Shown first, since a hidden figure plays nothing; and turned back from where the puppet looked.
void DeathSelfHealingAINode::GetUp() {
  body_->SetVisual(true);
  body_->animator()->SetFaceDown(body_->isFaceDown());
  body_->animator()->SetFlipX(body_->isFaceRight());
  // He can lie in the Death state without isDeath, as when OnRemove calls this, so reviving
  // depends on the flag while Idle is forced in both cases.
  if (body_->isDeath) body_->Revive(false);
  body_->battle()->ForcedSwitchState(HeroState::Idle);
  body_->character()->RecoverHealth(0, false);  // what strengthens the badly wounded ends
}
