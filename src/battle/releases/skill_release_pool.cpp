/*
 * Hands out pooled releases and starts them. Leap takes the next one of a name, strips its old
 * tweens, ends its earlier use and starts its lifetime; Take then checks its kind. After that Init
 * fills it from the data, and last comes what is special to the kind: a target to strike or a
 * movement. Init has to follow Leap, because Leap runs Down, which drops the callback and damage
 * types that Init sets.
 */
#include "battle/releases/skill_release_pool.h"

#include <cfloat>

#include "battle/character.h"
#include "battle/releases/release_kinds.h"
#include "battle/skills/anim_skill.h"
#include "engine/tween/tween.h"
#include "world/units/body.h"

REFLECT(SkillReleasePool) {}

namespace {

// Data that names no release gets the plain strike.
SkillReleasePrefabName Aimed(SkillReleasePrefabName name) {
  // A plain CustomSkillRelease is no TargetSkillRelease, so without this swap Take would throw for
  // an aimed attack.
  return name == SkillReleasePrefabName::customSkillRelease ? SkillReleasePrefabName::targetSkillRelease : name;
}

}  // namespace

CustomSkillReleaseData SingleStrike(Body& from, Skill* skill, float damage, DamageType damageType, Vec3 position) {
  CustomSkillReleaseData data;
  data.camp = from.Camp();
  data.fromBody = &from;
  data.fromCharacter = from.character();
  data.fromSkill = skill;
  data.damage = damage;
  data.damageType = damageType;
  data.worldPosition = position;
  data.lifeTime = 0.1f;
  // An interval that no release outlives: repeatCheck lets a body be struck once until the next
  // use clears it.
  data.triggerInterval = FLT_MAX;
  data.skillReleasePrefabName = SkillReleasePrefabName::targetSkillRelease;
  data.scale = from.GetBodyScale();
  return data;
}

SkillRelease* SkillReleasePool::Leap(SkillReleasePrefabName releaseName, float lifeTime, Object* parent) {
  SkillRelease& release = pool_.Next(releaseName);
  // Tweens go first, both those of the component and those of its object, so that none left from
  // the last use moves the release after Leap has reset it.
  killTweens(release);
  killTweens(release.object());
  release.Leap(lifeTime);
  // Leap has just run Down, which switches the object off, and has hung it under the pool root; so
  // both the switch and the parent must come after it.
  release.object().setActive(true);
  if (parent) release.object().setParent(parent, Keep::Local);
  return &release;
}

template <class Kind>
Kind& SkillReleasePool::Take(SkillReleasePrefabName name, float lifeTime) {
  // The pool knows its members only as SkillRelease, so the kind can be checked only on the
  // release it gives out.
  Kind* release = Leap(name, lifeTime)->template get<Kind>();
  if (!release) throw std::logic_error(format("{0} 不是 {1}", name, Kind::staticClass().name()));
  return *release;
}

CustomSkillRelease* SkillReleasePool::ReleaseCustomSkillRelease(const CustomSkillReleaseData& data) {
  auto& release = Take<CustomSkillRelease>(data.skillReleasePrefabName, data.lifeTime);
  release.Init(data);
  return &release;
}

CustomSkillRelease* SkillReleasePool::ReleaseCustomSkillRelease(const CustomSkillReleaseData& data,
                                                                const BoxTriggerData& boxTriggerData) {
  auto& release = Take<CustomSkillRelease>(data.skillReleasePrefabName, data.lifeTime);
  release.InitBox(data, boxTriggerData);
  return &release;
}

TargetSkillRelease* SkillReleasePool::ReleaseTargetSkillRelease(const CustomSkillReleaseData& data, Object* target,
                                                                bool 瞄准敌人中心) {
  auto& release = Take<TargetSkillRelease>(Aimed(data.skillReleasePrefabName), data.lifeTime);
  release.Init(data);
  // Without a target the release is still initialised and returned, so the caller gets no null; it
  // strikes nothing here and lives out its lifetime.
  if (target)
    release.AttackBody(target, 瞄准敌人中心);
  else
    logDebug(" {0} 攻击目标为空: {1}", data.fromBody ? data.fromBody->object().name : "", "");
  return &release;
}

BulletSkillRelease* SkillReleasePool::ReleaseBulletSkillRelease(const CustomSkillReleaseData& data, Vec3 velocity,
                                                                float speed, int bulletPierce, bool canMove) {
  auto& release = Take<BulletSkillRelease>(Aimed(data.skillReleasePrefabName), data.lifeTime);
  release.Init(data);
  release.InitMovement(velocity, speed, bulletPierce, canMove);
  return &release;
}

void SkillReleasePool::SimpleTargetAttack(Body* damageFrom, Skill* fromSkill, Body* targetBody, float damage,
                                          DamageType damageType, int death, GraphicEffectName hitEffect) {
  // With either unit missing there is no attack. Otherwise the scene must have a pool, since
  // singleton() is used unchecked below.
  if (!damageFrom || !targetBody) return;
  auto data = SingleStrike(*damageFrom, fromSkill, damage, damageType, targetBody->gravityCenterPosition());
  data.death = death;
  // The effect is captured by value: the release keeps a copy of this callback in its data, which
  // outlasts this call.
  const auto showHit = [hitEffect](IHealth* target, SkillRelease* release) {
    DefaultAnimSkill::DefaultEffectFuncOnAttackEnemyFunc(release, target, hitEffect, 1, true, false);
  };
  data.effectFuncOnAttackEnemy = {unowned, showHit};
  singleton()->ReleaseTargetSkillRelease(data, &targetBody->object(), true);
}
