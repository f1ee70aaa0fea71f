/*
 * Moves skill releases towards their targets and decides when they hit. For those that fly,
 * AttackBody notes start and target and calls the kind's Launch; onFrame then calls Fly, or Rest
 * while movement is off, and Strike when the countdown ends. Strike hands the target to the base
 * class, which is the actual hit. The golden swords follow tweens and strike at the end of their
 * dive, bullets advance by physics steps and hit by collision, and the last kind only places a
 * box.
 */
#include "battle/releases/release_kinds.h"

#include "battle/effects/effect_kinds.h"
#include "engine/physics/collider.h"
#include "engine/tween/tween.h"
#include "world/units/body.h"

REFLECT(TargetSkillRelease) {}
REFLECT(FlyingSkillRelease) { AUTHORED(initialSpeed); }
REFLECT(ArrowTargetSkillRelease) { AUTHORED(heightCurve, multY, autoRotate); }
REFLECT(MoveTargetSkillRelease) {}
REFLECT(飞剑SkillRelease) { AUTHORED(sprite, orbitSpeed, speedIncreaseFactor, maxOrbitRadius, maxSpeed); }
REFLECT(金剑SkillRelease) { AUTHORED(sprite, 出现到自己头顶, 变大, distance); }
REFLECT(BulletSkillRelease) { AUTHORED(lookForVelocity); }
REFLECT(角色面朝方向造成范围伤害SkillRelease) { AUTHORED(boxCollider2D); }

namespace {
Vec2 Toward(float radians) { return {std::cos(radians), std::sin(radians)}; }
float Part(float part) { return std::clamp(part, 0.0f, 1.0f); }
}  // namespace

void ShowTrail(Sprite* sprite, Vec3 scale, float lifeTime, float interval, float alphaMin, float alphaMax) {
  if (!sprite) return;
  GraphicEffect* trail = GraphicEffectManager::singleton()->Leap({.name = GraphicEffectName::FlashEffect,
                                                                  .position = sprite->object().position(),
                                                                  .localScale = scale,
                                                                  .lifeTime = lifeTime});
  trail->get<FlashGraphicEffect>()->SetFlash(sprite, interval, 0, alphaMin, alphaMax);
}

void TargetSkillRelease::AttackBody(Object* target, bool) {
  SetCanMove(true);
  TriggerEnterTarget(target);
}

// ---- what flies -----------------------------------------------------------------------------------------------------

void FlyingSkillRelease::Leap(float timeLength) {
  // Clears what the last flight left, so that nothing flies or strikes before AttackBody has aimed
  // it.
  launched_ = false;
  target_ = nullptr;
  TargetSkillRelease::Leap(timeLength);
}

void FlyingSkillRelease::AttackBody(Object* target, bool aimAtCentre) {
  SetCanMove(true);
  launched_ = true;
  elapsedTime = relaxTime = 0;
  瞄准敌人中心 = aimAtCentre;
  target_ = target;
  targetBody = target ? target->get<Body>().get() : nullptr;
  // Without a target it flies straight ahead: at speed 5 for 2 seconds, to a point 10 units away.
  // SetCanMove must have run before, since it sets startPosition.
  targetPosition = target ? target->position().xy() : startPosition + object().right() * (initialSpeed * lifeTime);
  Home();
  Launch();
}

void FlyingSkillRelease::SetCanMove(bool value) {
  TargetSkillRelease::SetCanMove(value);
  startPosition = previousPosition = object().position().xy();
}

void FlyingSkillRelease::onFrame() {
  // Before it goes down: that makes it forget whom it has touched on its way.
  if (isLeap && timeCountdown.isCountdownOver()) Strike();
  TargetSkillRelease::onFrame();
  // isLeap is asked again because the base call may just have taken the release down.
  if (!isLeap || !launched_ || Time::delta() == 0) return;
  if (GetCanMove())
    Fly(Time::delta());
  else
    Rest(Time::delta());
}

void FlyingSkillRelease::Strike() {
  // The target is taken out before the hit, so a second call does nothing. A golden sword relies
  // on this, as both its dive and the countdown can call Strike.
  if (Object* target = std::exchange(target_, nullptr).get()) TargetSkillRelease::AttackBody(target, 瞄准敌人中心);
}

void FlyingSkillRelease::Home() {
  // When the body is gone, the last known point stays the goal.
  if (targetBody)
    targetPosition = (瞄准敌人中心 ? targetBody->gravityCenterPosition() : targetBody->footPosition()).xy();
}

void FlyingSkillRelease::MoveTo(Vec2 position, bool turn) {
  const Vec2 step = (position - previousPosition).normalized();
  object().setPosition(position);
  // The heading comes from the step just made; without a step the old rotation stays.
  if (turn && step != Vec2{}) object().setRotation(Heading(step));
  previousPosition = position;
}

Vec2 ArrowTargetSkillRelease::At(float part) const {
  // The curve lifts the arrow above the straight line: a curve value of 0.5 with speed 4, lifetime
  // 1 and multY 0.5 gives 1 unit.
  const float height = heightCurve.at(part) * initialSpeed * lifeTime * multY;
  return lerp(startPosition, targetPosition, Part(part)) + Vec2{0, height};
}

void ArrowTargetSkillRelease::Launch() {
  if (autoRotate) object().setRotation(Heading(At(Time::delta()) - startPosition));
}

void ArrowTargetSkillRelease::Fly(float delta) {
  // This also catches a flight time of 0, which would otherwise be a divisor below.
  if (elapsedTime >= FlightTime()) return;
  elapsedTime += delta;
  const Vec2 position = At(elapsedTime / FlightTime());
  // One that has stopped stays so; in a very short frame nothing can be told.
  if (delta > 0.001f && (position - previousPosition).normalized() == Vec2{}) elapsedTime = lifeTime;
  MoveTo(position, autoRotate);
  Home();
}

void MoveTargetSkillRelease::Launch() {
  瞄准敌人中心 = true;  // from now on
  // Home has already run with the caller's choice, so this first step still goes to that point;
  // the Home at the end of Fly turns to the centre.
  Fly(Time::delta());
}

void MoveTargetSkillRelease::Fly(float delta) {
  if (elapsedTime >= lifeTime) return;
  elapsedTime += delta;
  // The start stays fixed while the target is refreshed, so it arrives on time even at a moving
  // target. After 0.5 of 2 seconds it is a quarter of the way; a flight time of 0 puts it there at
  // once.
  MoveTo(lerp(startPosition, targetPosition, FlightTime() > 0 ? Part(elapsedTime / FlightTime()) : 1));
  Home();
}

// ---- the flying sword -----------------------------------------------------------------------------------------------

void 飞剑SkillRelease::ResetSkill() {
  isOrbiting = true;
  currentSpeed = initialSpeed;
  elapsedTime = orbitAngle = 0;
  orbitRadius = randomFloat(0.4f, 1);
  object().setPosition(startPosition);
  object().setRotation(0);
}

void 飞剑SkillRelease::Launch() {
  ResetSkill();
  // Aims half a unit past the body: from (0, 0) to a target at (3, 0), the goal is (3.5, 0).
  if (targetBody) targetPosition += (targetPosition - startPosition).normalized() * 0.5f;
  orbitCenter = startPosition;
  // Half a turn is added, so the orbit begins on the side away from the target. It must come after
  // ResetSkill, which sets the angle to 0.
  orbitAngle = radians(Heading(targetPosition - startPosition)) + pi;
  ShowTrail(sprite, {1, 1, 1}, lifeTime, 0.04f, 0.3f, 0.8f);
}

void 飞剑SkillRelease::Fly(float delta) {
  if (elapsedTime >= lifeTime) return;
  elapsedTime += delta;
  if (isOrbiting) return Orbit(delta);
  // The step is a share of the distance left, and shrinks as life runs out: speed 10 at half of
  // the lifetime and a frame of 0.02 seconds gives a tenth. The clamp keeps a long frame from
  // overshooting.
  const float step = Part(currentSpeed * (1 - Part(elapsedTime / lifeTime)) * delta);
  MoveTo(lerp(object().position().xy(), targetPosition, step));
}

void 飞剑SkillRelease::Orbit(float delta) {
  orbitAngle += (orbitDirection ? -orbitSpeed : orbitSpeed) * delta;
  orbitRadius = std::min(orbitRadius + speedIncreaseFactor * delta, maxOrbitRadius);
  const float part = Part(elapsedTime / lifeTime);
  // The orbit itself does not use this speed; it is what the flight afterwards starts with. The
  // curve is smooth: a quarter through the lifetime it has gained about 0.16 of the way to
  // maxSpeed, at half exactly 0.5.
  currentSpeed = lerp(initialSpeed, maxSpeed, part * part * (3 - 2 * part));
  MoveTo(orbitCenter + Toward(orbitAngle) * orbitRadius);
  isOrbiting = elapsedTime <= lifeTime * 0.5f;
}

// ---- the golden swords ----------------------------------------------------------------------------------------------

void 金剑SkillRelease::AttackBody(Body* target, int index, bool aimAtCentre) {
  FlyingSkillRelease::AttackBody(nullptr, aimAtCentre);  // whether it strikes is decided when it dives
  // Set after the base call, which clears it when given no target.
  targetBody = target;
  myIndex = index;
  原地转圈 = false;
  Aim();

  const Vec3 head = fromBody->headPosition();
  object().setLocalScale({1, 1, 1});
  object().setRotation(Heading(head - fromBody->footPosition()));
  // The wait makes sword 0 hit when the lifetime ends and each higher index 0.2 seconds sooner.
  // With a lifetime of 3, 变大 0.5 and 出现到自己头顶 1, sword 0 waits 1.3, turns until 2.8 and hits at 3;
  // sword 3 waits 0.7 and hits at 2.4.
  sequence(this)
      .then(tween(this).moveTo(head + Vec3{0, 1}, 出现到自己头顶 / 2))
      .then(tween(this).moveTo(head + Toward(static_cast<float>(index) * pi / 2) * distance, 出现到自己头顶 / 2))
      .call({this, &金剑SkillRelease::Circle})
      .wait(std::max(0.0f, lifeTime - 变大 - 出现到自己头顶 - static_cast<float>(index + 1) * 0.2f))
      .call({this, &金剑SkillRelease::Turn});
}

void 金剑SkillRelease::Aim() {
  if (targetBody)
    targetPosition = (瞄准敌人中心 ? targetBody->gravityCenterPosition() : targetBody->headPosition()).xy();
}

void 金剑SkillRelease::Circle() {
  timer = 0;
  原地转圈 = true;
}

void 金剑SkillRelease::Fly(float delta) {
  if (!原地转圈 || !fromBody) return;
  timer += delta;
  // At timer 0 the angle is index times a quarter turn, just where the opening tween left the
  // sword, so circling starts without a jump. It makes half a turn each second while the circle
  // widens by 1.3.
  const Vec2 point = Toward((timer + static_cast<float>(myIndex) / 2) * pi) * (distance + timer * 1.3f);
  object().setPosition(lerp(object().position(), fromBody->headPosition() + point, 0.2f));
}

void 金剑SkillRelease::Turn() {
  原地转圈 = false;
  // Aimed anew, since the target may have moved while the sword circled.
  Aim();
  const float now = object().localRotation().z, wanted = Heading(targetPosition - object().position().xy());
  tween(this).scaleTo(1, 变大);
  // The remainder picks the shorter way round: from 350 to 10 degrees it turns to 370, not back by
  // 340.
  tween(this).rotateTo(now + std::remainder(wanted - now, 360.0f), 变大).onComplete({this, &金剑SkillRelease::Dive});
}

void 金剑SkillRelease::Dive() {
  // If the caster has fallen, target_ stays empty, and the countdown's Strike hits nothing either.
  if (!isLeap || !fromBody || fromBody->isDeath) return;
  if (targetBody) target_ = &targetBody->object();
  tween(this).moveTo(targetPosition, 0.2f).onComplete({this, [this] { Strike(); }});
  ShowTrail(sprite, {1.4f, 1.4f, 1.4f}, 0.2f, 0.02f, 0.3f, 0.8f);
}

void 金剑SkillRelease::OnHitTarget(Body* target) {
  if (target) TriggerEnterTarget(&target->object());
}

// ---- bullets and areas ----------------------------------------------------------------------------------------------

void BulletSkillRelease::InitMovement(Vec3 direction, float unitsPerSecond, int pierce, bool) {
  SetCanMove(true);
  velocity = direction;
  speed = unitsPerSecond;
  bulletPierce = pierce;
  Move();
}

// In the steps that find its hits: by slow frames at double speed it would leap over its target.
void BulletSkillRelease::onPhysics() {
  if (isLeap) Move();
}

void BulletSkillRelease::Move() {
  if (hasTriggerSomething) return;
  // The direction is not normalized, so the speed is in units per second only for a direction of
  // length 1.
  if (GetCanMove()) object().setPosition(object().position() + velocity * (speed * Time::physicsStep));
  if (lookForVelocity) object().setRotation(Heading(velocity));
}

bool BulletSkillRelease::TriggerEnter2D(Collider& collider) {
  if (!isLeap || hasTriggerSomething || !CustomSkillRelease::TriggerEnter2D(collider)) return false;
  // A pierce of 3 lets two hits pass and ends the bullet on the third; 1 or 0 ends it on the
  // first.
  if (bulletPierce-- <= 1) TriggerSomething(collider, true);
  return true;
}

void BulletSkillRelease::TriggerSomething(Collider&, bool) {
  // Set before Down, so that contacts during it are ignored; Down clears it last, for the next
  // use.
  hasTriggerSomething = true;
  Down();
}

void BulletSkillRelease::Down() {
  CustomSkillRelease::Down();
  hasTriggerSomething = false;
}

void 角色面朝方向造成范围伤害SkillRelease::Set(Vec3 bodyPosition, Vec3 bodyFaceDir, float bodyDis, float attackDistance,
                                               float attackWidth) {
  object().setPosition(bodyPosition + bodyFaceDir * bodyDis);
  // Four diagonals: 30 and -30 to the right, 150 and -150 to the left. A zero counts as left or
  // down.
  object().setRotation((bodyFaceDir.x > 0 ? 30.0f : 150.0f) * (bodyFaceDir.y > 0 ? 1.0f : -1.0f));
  boxCollider2D->size = {attackDistance, attackWidth};
  // Shifted by half its length, the box starts at the object and reaches forward: a distance of 4
  // covers 0 to 4.
  boxCollider2D->offset = {attackDistance / 2, 0};
}
