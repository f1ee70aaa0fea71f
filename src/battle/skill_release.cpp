/*
 * Runs a release through one use after another. Leap ends the last use and starts the countdown,
 * Init places the release and copies the data, and BaseUpdate calls Down when the time is over. In
 * between, touched colliders lead to TriggerEnterTarget, which passes living bodies on as enemies
 * or friends by camp. Colliders are off from Down until InitMainValue, so a release that waits
 * touches nobody.
 */
#include "battle/skill_release.h"

#include "battle/releases/skill_release_pool.h"
#include "battle/skill.h"
#include "core/other_tool.h"
#include "engine/physics/collider.h"
#include "world/units/body.h"

REFLECT(SkillRelease) { AUTHORED(poolMaxSize); }
REFLECT(CustomSkillRelease) {}

// Without making a list: releases come and go all the time.
template <class Act>
static void EachColliderBelow(const Object& tree, Act& act) {
  for (Component* component : tree.components())
    if (auto* collider = dynamic_cast<Collider*>(component)) act(*collider);
  for (const Object* child : tree.children()) EachColliderBelow(*child, act);
}

template <class Act>
void SkillRelease::EachCollider(Act&& act) {
  EachColliderBelow(object(), act);
}

void SkillRelease::InitMainValue(const CustomSkillReleaseData& data) {
  camp = data.camp;
  fromBody = data.fromBody;
  fromCharacter = data.fromCharacter;
  fromSkill = data.fromSkill;
  damage = data.damage;
  damagePropertyTypes = data.damagePropertyTypes;
  damageType = data.damageType;
  depth = data.death;
  真实伤害类型 = data.真实伤害类型;
  灵根 = fromSkill ? fromSkill->灵根Type : 灵根Type::无;
  repeatCheck.interval = interval = data.triggerInterval;
  repeatCheck.Clear();
  // Init has already moved the object, so the first positionDelta does not contain the jump from
  // its old place.
  lastPosition_ = object().position();
  object().setLocalScale(data.scale);
  EachCollider([](Collider& collider) { collider.setEnabled(true); });
}

void SkillRelease::Leap(float timeLength) {
  // Ends the earlier use first, so that its onDown runs before anything of the new one is set.
  Down();
  if (const auto pool = SkillReleasePool::singleton()) object().setParent(&pool->skillReleasePoolRoot(), Keep::Local);
  OtherTool::ResetToLocalDefaultTransform(object());
  timeCountdown.interval = timeLength;
  timeCountdown.Flush();
  isLeap = true;
}

void SkillRelease::Down() {
  // The callback is taken out before it is called, so a second Down, even one from within the
  // callback, does not run it again. It comes before the clearing below and can still read the
  // damage types.
  std::exchange(onDown, nullptr)();
  isLeap = false;
  object().setActive(false);
  repeatCheck.Clear();
  damagePropertyTypes.clear();
  EachCollider([](Collider& collider) { collider.setEnabled(false); });
}

void SkillRelease::BaseUpdate() {
  const Vec3 position = object().position();
  positionDelta = position - std::exchange(lastPosition_, position);
  if (isLeap && timeCountdown.isCountdownOver()) Down();
}

// ---- with a skill's callbacks ---------------------------------------------------------------------------------------

void CustomSkillRelease::Init(const CustomSkillReleaseData& data) {
  customSkillReleaseData = data;
  if (data.parent) object().setParent(data.parent);
  // The order matters: the reset would undo a position set before it, and the scale from
  // InitMainValue too, which is why that comes later.
  OtherTool::ResetToLocalDefaultTransform(object());
  object().setPosition(data.worldPosition);
  startTime = Time::game();
  lifeTime = data.lifeTime;
  repeatCheck.interval = data.triggerInterval;
  // Sees the release in place but not yet filled: camp, damage, scale and the callbacks it might
  // set are overwritten below.
  data.triggerBuildAction(this);
  onDown = data.onDown;
  InitMainValue(data);
  onTriggerEnemy = data.onTriggerEnemy;
  onAttackEnemy = data.onAttackEnemy;
  onTriggerFriend = data.onTriggerFriend;
  onAttackFriend = data.onAttackFriend;
  data.soundEffectOnRelease(this);
  EachCollider([](Collider& collider) { collider.trigger = true; });
}

void CustomSkillRelease::InitBox(const CustomSkillReleaseData& data, const BoxTriggerData& box) {
  Init(data);
  // The first box found wins, and a circle is looked for only without one. A size of {3, 2, 1}
  // makes a box of 3 by 2 or a circle of radius 3.
  if (Box* square = getBelow<Box>(true)) {
    square->size = box.size.xy();
    square->offset = box.offset.xy();
  } else if (Circle* circle = getBelow<Circle>(true)) {
    circle->radius = box.size.x;
    circle->offset = box.offset.xy();
  }
}

void CustomSkillRelease::Down() {
  SkillRelease::Down();
  uGetAttack.clear();
}

bool CustomSkillRelease::TriggerEnter2D(Collider& collider) { return TriggerEnterTarget(&collider.object()); }

bool CustomSkillRelease::TriggerEnterTarget(Object* target) {
  Body* body = Body::On(target);
  // Things without a body, the dead and bodies still held back by repeatCheck end here, before any
  // callback. The result is true only when an enemy was affected; touching a friend gives false.
  if (!body || body->isDeath || repeatCheck.Item(body)) return false;
  if (body->Camp() != camp) return TouchEnemy(body);
  TouchFriend(body);
  return false;
}

bool CustomSkillRelease::TouchEnemy(Body* enemy) {
  onTriggerEnemy(enemy);
  if (TriggersOnly()) {
    customSkillReleaseData.effectFuncOnTriggerEnemy(enemy);
    return true;
  }

  uGetAttack(enemy);
  // Copies, because std::cref passes mere references: they must stay valid through GetAttack even
  // if the release is initialised again meanwhile and its data replaced.
  const auto show = customSkillReleaseData.effectFuncOnAttackEnemy;
  const auto sound = customSkillReleaseData.soundEffectFuncOnAttackEnemy;
  const auto message = enemy->GetAttack(this, std::cref(show), std::cref(sound));
  // No message means the blow did not count: onAttackEnemy is skipped and the result is false,
  // although onTriggerEnemy and uGetAttack have already run.
  if (message) onAttackEnemy(enemy, *message);
  return message.has_value();
}

void CustomSkillRelease::TouchFriend(Body* companion) {
  onTriggerFriend(companion);
  if (!TriggersOnly()) onAttackFriend(companion, this);
}

Callback<void(IHealth*)> CustomSkillRelease::ConvertActionRoleToHealth(Callback<void(Body*)> action) {
  // Keeps the owner of the wrapped action. For a target that is no Body the cast gives null, so
  // the action has to cope with that.
  return {action.owner(), [action](IHealth* health) { action(dynamic_cast<Body*>(health)); }};
}
