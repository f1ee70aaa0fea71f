// Where the releases of all skills come from. Every scene that fights has one.
//
//   SkillReleasePool::singleton()->ReleaseTargetSkillRelease(data, &enemy->object(), true);
#pragma once

#include "battle/effects/graphic_effect_name.h"
#include "battle/effects/ring_pool.h"
#include "battle/releases/skill_release_name.h"
#include "battle/skill_release.h"

class BulletSkillRelease;
class TargetSkillRelease;

// A release that is taken again loses all tweens that it owns: hang what must end with one use on the release itself.
class SkillReleasePool : public Component {
  CLASS(SkillReleasePool, Component)
  SINGLETON(SkillReleasePool)
 public:
  static Routine LoadPrefabs() { return Pool::LoadPrefabs(); }
  static Object* GetPrefabs(SkillReleasePrefabName name) { return Pool::Prefab(name); }

  SkillRelease* Leap(SkillReleasePrefabName releaseName, float lifeTime, Object* parent = nullptr);
  Object& skillReleasePoolRoot() { return pool_.Root(); }

  // These throw when the template named in the data is of another kind.
  CustomSkillRelease* ReleaseCustomSkillRelease(const CustomSkillReleaseData& data);
  CustomSkillRelease* ReleaseCustomSkillRelease(const CustomSkillReleaseData& data,
                                                const BoxTriggerData& boxTriggerData);
  TargetSkillRelease* ReleaseTargetSkillRelease(const CustomSkillReleaseData& data, Object* target, bool 瞄准敌人中心);
  BulletSkillRelease* ReleaseBulletSkillRelease(const CustomSkillReleaseData& data, Vec3 velocity, float speed,
                                                int bulletPierce, bool canMove = true);

  // One hit at once. `death`: how many follow-up attacks deep it is.
  static void SimpleTargetAttack(Body* damageFrom, Skill* fromSkill, Body* targetBody, float damage,
                                 DamageType damageType, int death, GraphicEffectName hitEffect);

  void onWake() override { Pool::LoadMissing(); }

 private:
  using Pool = RingPool<SkillReleasePrefabName, SkillRelease>;
  template <class Kind>
  Kind& Take(SkillReleasePrefabName name, float lifeTime);

  Pool pool_{"SkillRelease Pool Root"};
};

// A release of this unit that strikes each enemy once, a tenth of a second long, as large as the unit.
CustomSkillReleaseData SingleStrike(Body& from, Skill* skill, float damage, DamageType damageType, Vec3 position);
