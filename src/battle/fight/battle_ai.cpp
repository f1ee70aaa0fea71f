/*
 * Steers one fighter: it picks the nearest standing enemy, walks up to him and uses skills once he
 * is within reach. Init ties it to a body and a map and has to come before the updates, which rely
 * on both. The physics step chooses the target, measures the distance and starts or stops the
 * walk; the frame step reads these results and lets CastNext release one skill and hold the next.
 * A lock for each side spaces out the ultimates: OnSkillRelease takes it, and 能否使用大招 asks for it.
 */
#include "battle/fight/battle_ai.h"

#include "battle/battle.h"
#include "battle/skill.h"
#include "core/other_tool.h"
#include "data/tables/game_config.h"
#include "engine/draw/renderer.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "world/units/move_agent.h"

REFLECT(BattleAI) {}

namespace {

constexpr float patience = 2, headway = 0.1f;  // seconds without getting that much nearer

void ListStanding(const Bodies& side, Bodies& list) {
  list.clear();
  std::ranges::copy_if(side, std::back_inserter(list), Stands);
}

// How near one can get to its middle; 0 without a collider.
float ReachOf(const Body& target) {
  // Half the diagonal of a square as wide as the collider: a width of 1 gives 0.707, plus the gap.
  constexpr float halfDiagonal = 0.5f * 1.414f, gap = BattleAI::distanceThreshold;
  if (const auto capsule = target.get<Capsule>()) return capsule->size.x * halfDiagonal + gap;
  if (const auto circle = target.getBelow<Circle>()) return circle->radius + gap;
  if (const auto box = target.get<Box>()) return box->size.x * halfDiagonal + gap;
  return 0;
}

// Whoever touches his target reaches it: by its height, or once it has grown, it may keep him further off than its width
// says, and the two would shove each other across the stage for ever.
float ReachInTouch(const Body& self, const Body& target) {
  constexpr Vec2 margin{0.05f, 0.05f};
  const auto own = self.get<Collider>(), other = target.get<Collider>();
  if (!own || !other || !own->bounds().overlaps({other->bounds().min - margin, other->bounds().max + margin})) return 0;
  // A little more than the present distance, so that StopDis lets him stop right where he is. The
  // 0 returned without contact has no effect on the maximum taken there.
  return (target.footPosition() - self.footPosition()).length() + BattleAI::distanceThreshold;
}

}  // namespace

// ---- binding ------------------------------------------------------------------------------------------------------

BattleAI* BattleAI::Init(Body* body, Map* map, bool isPlayerBody, float colliderSize) {
  self = body;
  this->map = map;
  this->isPlayerBody = isPlayerBody;
  this->colliderSize = colliderSize;
  body->battle()->SetActive(true);
  body->SetColliderIsTrigger(false);
  ScaleCollider(colliderSize);
  body->OnStateChange.add(this, &BattleAI::OnStateChange);
  // If the component was enabled before `self` was set, onEnable had nothing to subscribe to, so
  // it is called again here.
  if (effective()) onEnable();
  return this;
}

void BattleAI::ScaleCollider(float factor) {
  if (const auto capsule = self->get<Capsule>()) {
    capsule->size.x *= factor;
    capsule->offset.x *= factor;
  }
}

void BattleAI::onEnable() {
  if (self) self->OnSkillRelease.add(this, &BattleAI::OnSkillRelease);
}

void BattleAI::onDisable() {
  if (self) self->OnSkillRelease.remove(this, &BattleAI::OnSkillRelease);
}

// The lock needs no release: its handle reads as none from now on.
void BattleAI::onDestroy() {
  lockRoutine.stop();
  if (!self) return;
  self->SetColliderIsTrigger(true);
  // Takes back the factor from Init, 0.8 by 1.25 for instance, so colliderSize must not be 0.
  ScaleCollider(1 / colliderSize);
}

// ---- targets ------------------------------------------------------------------------------------------------------

const Bodies& BattleAI::Own() const { return isPlayerBody ? map->playerBody : map->enemyBody; }
const Bodies& BattleAI::Others() const { return isPlayerBody ? map->enemyBody : map->playerBody; }

Body* BattleAI::NearestEnemy() const {
  Body* nearest = nullptr;
  float least = 0;
  for (const Ref<Body>& enemy : Others()) {
    if (!Stands(enemy)) continue;
    const float away = OtherTool::SqrtDistance(enemy->footPosition(), self->footPosition());
    if (!nearest || away < least) {
      nearest = enemy.get();
      least = away;
    }
  }
  return nearest;
}

void BattleAI::ListEnemies(Bodies& list) const {
  ListStanding(Others(), list);
  std::ranges::sort(list, {}, [here = self->footPosition()](const Ref<Body>& enemy) {
    return OtherTool::SqrtDistance(enemy->footPosition(), here);
  });
}

Bodies BattleAI::GetEnemys() const {
  Bodies enemies;
  ListEnemies(enemies);
  return enemies;
}

Bodies BattleAI::GetFriends() const {
  Bodies friends;
  ListStanding(Own(), friends);
  return friends;
}

// The result is a member that the next call refills; whoever needs it for longer has to copy it.
const Bodies& BattleAI::GetTarget(敌人检索 enemySearch) {
  targets_.clear();
  switch (enemySearch) {
    case 敌人检索::所有敌人:
      ListEnemies(targets_);
      break;
    case 敌人检索::所有友方:
      ListStanding(Own(), targets_);
      break;
    case 敌人检索::攻击行为的敌人:
      if (Body* nearest = NearestEnemy()) targets_.push_back(nearest);
      break;
    case 敌人检索::无需目标:
      break;
  }
  return targets_;
}

// ---- walking ------------------------------------------------------------------------------------------------------

Skill* BattleAI::UsingSkill() const { return useSkillIndex == 1 ? self->SecondSkill() : self->MainSkill(); }

float BattleAI::StopDis() const {
  const Skill* skill = UsingSkill();
  // An attackDist of 2 means three steps of distanceThreshold; without a skill it is one step. The
  // range is never below 0.5.
  const int steps = (skill ? skill->aiArgs.attackDist : 0) + 1;
  const float range = std::max(static_cast<float>(steps) * distanceThreshold, 0.5f);
  if (!currentTarget) return range;
  // NoteProgress keeps the distance within `headway` of heldAt_, so after two seconds without
  // progress this sum covers it and he strikes from where he stands.
  const float overShoulders = heldFor_ > patience ? heldAt_ + headway : 0;
  return std::max({range, ReachOf(*currentTarget), ReachInTouch(*self, *currentTarget), overShoulders});
}

// Friends may bar the way: who comes no nearer strikes from where he is, or he would shove them along for ever.
void BattleAI::NoteProgress() {
  // Falling back by more than 0.1 starts the clock anew just as coming nearer does. Time counts
  // only while he walks, and standing still keeps it, so one who has given up does not start
  // pushing again at once.
  if (currentTarget != approached_ || std::abs(distance - heldAt_) > headway) {
    approached_ = currentTarget;
    heldAt_ = distance;
    heldFor_ = 0;
  } else if (self->ismoving) {
    heldFor_ += Time::physicsStep;
  }
}

// Who walks is left alone: his way may cut a corner. A leap is the mode's doing.
void BattleAI::KeepFooting() {
  const auto onGround = [this](Vec3 at) { return map->GetTileFromWorldPosition(TilemapLayer::GroundBase, at); };
  const Vec3 here = self->footPosition();
  const bool shoved = self->IsRigidMode() && !self->ismoving && (here - footing_).length() < distanceThreshold;
  // Only a small push from a ground tile to a place without one is undone. In all other cases the
  // present place becomes the footing to return to.
  if (!shoved || onGround(here) || !onGround(footing_)) {
    footing_ = here;
    return;
  }
  self->object().setPosition(footing_);
  // Otherwise the speed of the push would carry him off again in the next step.
  self->get<RigidBody>()->velocity = {};
}

void BattleAI::onPhysics() {
  KeepFooting();
  // The pause holds back walking here and casting in onFrame, but KeepFooting has already run.
  if (relaxTime > 0) {
    relaxTime -= Time::physicsStep;
    return;
  }
  // The nearest enemy is looked up only when the countdown is over; if none stands, the old target
  // remains.
  if (findEnemy.IfCountdownOverThenFlush())
    if (Body* nearest = NearestEnemy()) currentTarget = nearest;

  if (!currentTarget) {
    // A walk that the move agent is carrying out goes on without a target; any other is stopped.
    const bool onItsWay = self->HasMoveAgent() && self->moveAgent()->movingState == MovingState::移动中;
    if (self->ismoving && !onItsWay) self->OnMoveUp(true);
    return;
  }
  const Vec3 way = currentTarget->footPosition() - self->footPosition();
  distance = way.length();
  NoteProgress();
  if (distance > StopDis() || !Stands(currentTarget))
    self->OnMoveHold(way.normalized(), false, true);
  else
    self->OnMoveUp(true);
}

void BattleAI::OnStateChange(HeroState, HeroState now) {
  if (now != HeroState::Run) self->OnMoveUp(true);
}

// ---- casting ------------------------------------------------------------------------------------------------------

void BattleAI::onFrame() {
  SortingGroup& group = *self->sortingGroup();
  group.order = GameConfig::OrderAt(group.object().position().y);

  if (relaxTime > 0 || !Stands(currentTarget) || distance > StopDis()) return;
  // The wait before the next cast is the holding time of the current skill, so it must be set
  // before the countdown is checked.
  if (const Skill* skill = UsingSkill()) useSkillInterval.interval = skill->holdingTime();
  // IsFree comes first: a countdown that runs out while the fighter is busy is not used up, and he
  // casts as soon as he is free.
  if (self->battle()->IsFree() && useSkillInterval.IfCountdownOverThenFlush()) CastNext();
}

// A passive book in that slot is for ever ready, and would keep the unit from striking at all.
bool BattleAI::UltimateIsReady() const {
  const Skill* ultimate = self->SecondSkill();
  if (!ultimate || ultimate->技能类型 == 技能类型::被动 || !ultimate->cd.isCountdownOver()) return false;
  // An ultimate marked 无需释放 does not wait for the lock of its side.
  return ultimate->aiArgs.realCondition == 释放条件::无需释放 || 能否使用大招();
}

void BattleAI::CastNext() {
  // Releases what the last call held, so it must run before useSkillIndex changes. The skill
  // chosen next is then held until the following call.
  self->SkillUp(useSkillIndex);
  useSkillIndex = UltimateIsReady() ? 1 : 0;
  const Skill* skill = UsingSkill();
  if (!skill) return;
  // Only a skill marked 冷却完毕 brings its own kind of target; the others get all standing enemies,
  // the nearest first.
  const bool choosesItself = skill->aiArgs.realCondition == 释放条件::冷却完毕;
  self->SkillHold(useSkillIndex, GetTarget(choosesItself ? skill->aiArgs.targetType : 敌人检索::所有敌人));
}

bool BattleAI::能否使用大招() const {
  const Ref<BattleAI>& holder = LockOf(isPlayerBody);
  // The lock counts as free if nobody holds it, if its holder has lost his body, or if his routine
  // has ended or been stopped.
  return !holder || !holder->self || !holder->lockRoutine.running();
}

void BattleAI::OnSkillRelease(Body*, Skill* skill, const std::string&, float animLifeTime, float) {
  if (skill != self->SecondSkill()) return;
  lockRoutine.stop();
  // An animation of 1 second locks for 2.5, one of 3 seconds for 3.2. A new release stops the old
  // routine first, so the time starts afresh.
  lockRoutine = run(使用大招(std::max(animLifeTime + 0.2f, 2.5f), isPlayerBody));
}

Routine BattleAI::使用大招(float lifeTime, bool isPlayerBody) {
  LockOf(isPlayerBody) = this;
  co_await seconds(lifeTime);
  // Another fighter may have taken the lock in the meantime, and his must not be cleared.
  if (LockOf(isPlayerBody) == this) LockOf(isPlayerBody) = nullptr;
}
