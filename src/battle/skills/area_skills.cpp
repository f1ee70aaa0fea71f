// Skills that strike everybody within a box.
#include "battle/character.h"
#include "battle/releases/release_kinds.h"
#include "battle/skills/anim_skill.h"
#include "core/time/update_ex.h"
#include "engine/base/random.h"
#include "engine/tween/tween.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"

// Mirrors the area with its caster: a body scale of {1, 1, 1} becomes {-1, 1, 1} when he faces
// left. LayArea asks for the scale after the delay, so it follows the facing at that moment, while
// point and rotation keep the earlier one.
class 释放朝向根据角色朝向自适应的CustomSkillReleaseSkill : public CustomReleaseAnimSkill {
  CLASS(释放朝向根据角色朝向自适应的CustomSkillReleaseSkill, CustomReleaseAnimSkill)
  Vec3 releaseScale() const override { return Forward(self->GetBodyScale()); }
};
REFLECT(释放朝向根据角色朝向自适应的CustomSkillReleaseSkill) {}

// The damage is shared among strikes a second apart.
class 天降剑气Skill : public CustomReleaseAnimSkill {
  CLASS(天降剑气Skill, CustomReleaseAnimSkill)
  int count = 3;

  void CreateSkillRelease(float damage) override {
    // Damage 300 with a count of 3 makes three strikes of 100. Each one runs the whole base method
    // again and so finds its point anew. With a count of 0 no strike runs, and the division is
    // never reached.
    Volley(count, 1, [=, this](int) {
      Super::CreateSkillRelease(damage / static_cast<float>(count));
      After(delayCreateCustomSkillRelease, [this] { ShakeMainScene(0.6f, 0.1f); });
    });
  }
};
REFLECT(天降剑气Skill) { AUTHORED(count); }

// Strikes that march away from the caster.
class 千穿百孔Skill : public CustomReleaseAnimSkill {
  CLASS(千穿百孔Skill, CustomReleaseAnimSkill)
  int count = 3;

  void CreateSkillRelease(float damage) override {
    // Here every strike deals the full damage; it is not shared out.
    Volley(count, 0.3f, [=, this](int step) { Strike(damage, static_cast<float>(step)); });
  }
  void Strike(float damage, float step) {
    // The step is added before the facing is applied, so both axes move outwards: offset {1, 1} at
    // step 2 and facing {1, -1} gives {3, -3}. The facing is read at each step, so a caster who
    // turns bends the line.
    const Vec3 offset = self->GetFaceDir() * (releasePosOffset + Vec3{step, step}), point = BornPoint(offset);
    const float side = offset.x > 0 ? 1 : -1;
    if (createEffect)
      ShowEffect({.name = effectName, .position = point, .localScale = {-side, 1, 1}, .lifeTime = effectLifeTime});
    After(delayCreateCustomSkillRelease, [=, this] { LayArea(damage, point, 45 * side); });
  }
};
REFLECT(千穿百孔Skill) { AUTHORED(count); }

// ---- in front of the caster -----------------------------------------------------------------------------------------

class 面朝前方造成范围伤害 : public CustomReleaseAnimSkill {
  CLASS(面朝前方造成范围伤害, CustomReleaseAnimSkill)
  float 距离角色向前多少距离发出 = 0.1f, 攻击距离 = 1, 攻击宽度 = 0.5f;

  // Runs once LayArea has placed the area. A release without this component keeps the box and
  // rotation it got there.
  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    if (auto area = release.get<角色面朝方向造成范围伤害SkillRelease>())
      area->Set(self->gravityCenterPosition(), self->GetFaceDir(), 距离角色向前多少距离发出, 攻击距离, 攻击宽度);
  }
  void CopyFrom(const Skill* source) override {
    Super::CopyFrom(source);
    if (const auto* from = dynamic_cast<const 面朝前方造成范围伤害*>(source)) {
      距离角色向前多少距离发出 = from->距离角色向前多少距离发出;
      攻击距离 = from->攻击距离;
      攻击宽度 = from->攻击宽度;
    }
  }
};
REFLECT(面朝前方造成范围伤害) { AUTHORED(距离角色向前多少距离发出, 攻击距离, 攻击宽度); }

// The shorter interval replaces one that never runs out in practice, so an enemy who stays inside
// is hit again every 0.3 seconds while the release lasts.
class 年兽Skill : public 面朝前方造成范围伤害 {
  CLASS(年兽Skill, 面朝前方造成范围伤害)
  float triggerInterval() const override { return 0.3f; }
};
REFLECT(年兽Skill) {}

class 黑洞引力Skill : public 面朝前方造成范围伤害 {
  CLASS(黑洞引力Skill, 面朝前方造成范围伤害)
  float triggerInterval() const override { return 0.3f; }
  // Split because the same enemy can be hit repeatedly: 900 becomes 50 a hit, and the total
  // depends on how long he stays inside.
  void CreateSkillRelease(float damage) override { Super::CreateSkillRelease(damage / 18); }
};
REFLECT(黑洞引力Skill) {}

class 菩提锤Skill : public 面朝前方造成范围伤害 {
  CLASS(菩提锤Skill, 面朝前方造成范围伤害)
  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    Super::CreateOneSkillRelease(release);
    // Shaken from this hook, the scene moves when the area appears, after the delay, and not at
    // all if none was laid.
    ShakeMainScene(2, 0.2f);
  }
};
REFLECT(菩提锤Skill) {}

// Four more strikes rain on everybody it hits.
class 仙人宝藏Skill : public 面朝前方造成范围伤害 {
  CLASS(仙人宝藏Skill, 面朝前方造成范围伤害)
  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    Super::CreateOneSkillRelease(release);
    const auto shake = [this](int) { ShakeMainScene(1, 0.1f, self->GetFaceDirNormal()); };
    // Shakes at 0.08, 0.18 and 0.28 seconds, each along the facing of that moment.
    Volley(3, 0.1f, shake, 0.08f);
    // Set on this release alone. The extra strikes go straight through FireAt and not Created, so
    // they never get this callback and cannot rain further strikes.
    release.onAttackEnemy = {this, &仙人宝藏Skill::AttackEnemy};
  }
  void AttackEnemy(Body* struck, const DamageMessage& hit) {
    // The strikes come up to 0.6 seconds later, when the enemy may be gone; hence the Ref and the
    // test before each one.
    Volley(4, 0.2f, [this, enemy = Ref(struck), dealt = hit.finalDamage](int) {
      if (!enemy) return;
      // Each strike rolls its own share of the damage dealt: 200 with a roll of 25 gives 50.
      const float damage = dealt * static_cast<float>(randomInt(1, 100)) / 100;
      CustomSkillReleaseData data = ReleaseData(damage, enemy->gravityCenterPosition(), BuffRule::None);
      data.skillReleasePrefabName = SkillReleasePrefabName::targetSkillRelease;
      data.death = 1;
      FireAt(enemy.get(), data);
    });
  }
};
REFLECT(仙人宝藏Skill) {}

// The caster goes up in the blast, untouchable, and comes back as badly burnt as his enemies.
class 焚炎大爆炸Skill : public 面朝前方造成范围伤害 {
  CLASS(焚炎大爆炸Skill, 面朝前方造成范围伤害)
  void CreateSkillRelease(float) override {
    // The damage passed in is ignored. At a maximum health of 1000 the blast deals 400, and the
    // caster later takes the same amount. He returns 0.9 seconds after the area is laid.
    const float damage = self->MaxHealth() * 0.4f, back = delayCreateCustomSkillRelease + 0.9f;
    Super::CreateSkillRelease(damage);
    const Vec3 place = self->GatVisual()->position();
    // This handler and the lift last until the delayed return below, which must undo both: it
    // removes this same handler and lowers by the same 100.
    const auto invincible = self->IsInvincible.GetNewHandler();
    invincible->SetValue(true);
    Lift(*self, 100);
    // The beam lasts 0.2 seconds, so it starts that much earlier and ends as the caster returns.
    After(back - 0.2f, [this, place] { ShowReturn(place); });
    // This belongs to the caster: he must come back even if he has lost the skill meanwhile.
    UpdateEx::DelayRun(self, back, [caster = self, invincible, damage, effect = 自身特效.footEffect] {
      // Invincibility ends before the burn, so the damage is not dealt to an invincible caster.
      // All values used here were captured by copy, as the skill may no longer exist.
      invincible->SetValue(false);
      caster->IsInvincible.RemoveHandler(invincible);
      Lift(*caster, -100);
      ShowEffect({.name = effect, .position = caster->footPosition()});
      caster->character()->GetTrueDamage(caster, BuffID::none, damage, 真实伤害类型::火);
    });
  }
  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    Super::CreateOneSkillRelease(release);
    ShakeMainScene(2, 0.2f);
  }

  // The figures rather than their root: a knock-up moves that, and would put it back where it found it.
  static void Lift(Body& caster, float height) {
    // Moves by a difference instead of setting a height, so +100 and -100 cancel out and each
    // figure keeps its own place.
    for (Object* part : caster.GatVisual()->children()) part->setLocalPosition(part->localPosition() + Vec3{0, height});
  }
  // A white beam that becomes the caster.
  void ShowReturn(Vec3 place) {
    SkeletonAnimator* animator = self->animator()->GetCurrentSkeletonAnimator();
    if (!animator->effective()) return;
    auto beam = [](Figure& copy) {
      // The copy starts half as wide and twenty times as tall, then reaches normal size within
      // 0.05 of its 0.2 seconds.
      copy.object().setLocalScale({0.5f, 20, 0.5f});
      tween(copy.object()).scaleTo(1, 0.05f);
    };
    const FigureEntry* now = animator->currentTrack();
    animator->run(animator->StartEffect({.duration = 0.2f,
                                         .animName = self->animator()->IdleAnimStr(),
                                         .beforeEvent = beam,
                                         .trackTime = now ? now->time() : 0,
                                         .worldPosition = place,
                                         .endScale = 1}));
  }
};
REFLECT(焚炎大爆炸Skill) {}
