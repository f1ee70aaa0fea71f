// Relics that answer a blow or a death.
#include "battle/character.h"
#include "battle/effects/graphic_effect.h"
#include "battle/releases/skill_release_pool.h"
#include "battle/skill.h"
#include "core/time/update_ex.h"
#include "disciples/character_data.h"
#include "modes/realm/relics/relic.h"
#include "world/map/camera_manager.h"
#include "world/units/body.h"

using namespace Realm;
using OtherTool::RandomSuccess;

// ---- on a hit -----------------------------------------------------------------------------------------------------

// Hears one of the four moments of a hit on each of the player's units.
class HitRelic : public MiJinEffect {
  CLASS(HitRelic, MiJinEffect)
 public:
  using Moment = Event<void(AttackDamageMessage&, Body*)> Character::*;
  // The pointer to member names the event without tying it to one character, so a single relic can
  // listen on every unit, and EffectOffBody leaves the same event that EffectOnBody joined.
  explicit HitRelic(Moment moment) : moment_(moment) {}

  void EffectOnBody(Body& body) override { (*body.character().*moment_).add(this, &Self::OnHit); }
  void EffectOffBody(Body& body) override { (*body.character().*moment_).remove(this, &Self::OnHit); }

 private:
  // The hit comes by reference. Relics on the uOn events change finalDamage before it is dealt;
  // those on the mOn events only read it, as the blow has already landed.
  virtual void OnHit(AttackDamageMessage& hit, Body* target) = 0;

  Moment moment_;
};
REFLECT(HitRelic) {}

// The block after it is what the relic does with `hit` and its `target`.
#define HIT_RELIC(Name, moment)                                  \
  class Name : public HitRelic {                                 \
    CLASS(Name, HitRelic)                                        \
    Name() : HitRelic(&Character::moment) {}                     \
    void OnHit(AttackDamageMessage& hit, Body* target) override; \
  };                                                             \
  REFLECT(Name) {}                                               \
  void Name::OnHit([[maybe_unused]] AttackDamageMessage& hit, [[maybe_unused]] Body* target)

namespace {

// Neither a follow-up itself, nor followed up yet.
bool IsFresh(const AttackDamageMessage& hit) { return hit.depth == 0 && hit.fromBody; }
// A true result also means that fromBody is set, so callers may dereference it without a test of
// their own.
bool IsFreshCrit(const AttackDamageMessage& hit) { return hit.isCrit && IsFresh(hit); }

// Several relics multiply: if 岩石之心 and 金晶珠 both succeed, 100 becomes 100 * 0.85 * 0.9 = 76.5. A
// factor of 0 cancels the blow.
void Soften(AttackDamageMessage& hit, Body* target, float factor, const Shout& shout) {
  hit.finalDamage *= factor;
  shout.Over(target);
}

// Raises the depth of the hit itself and hands the new depth to the follow-up, so neither is fresh
// afterwards. If 烈焰剑 answers a critical hit first, 赤魂刀 finds depth 1 and stays out; without the
// increment follow-ups could set off further ones. The caller must have checked fromBody. A hit of
// 200 with a share of 0.2 adds a blow of 40.
void FollowUp(AttackDamageMessage& hit, Body* target, float share, std::string_view words) {
  Shout{words, flame}.Over(hit.fromBody.get());
  SkillReleasePool::SimpleTargetAttack(hit.fromBody.get(), hit.fromSkill.get(), target, hit.finalDamage * share,
                                       hit.fromSkill ? hit.damageType : DamageType::物理, ++hit.depth,
                                       GraphicEffectName::hitDefault);
}

// Depth is not asked for, so follow-ups heal as well. With both relics that use it, a hit of 200
// gives back 40 and 20.
void Drink(const AttackDamageMessage& hit, float share, std::string_view words) {
  if (!Alive(hit.fromBody)) return;
  hit.fromBody->character()->RecoverHealth(hit.finalDamage * share, true);
  Murmur(words, jade).Over(hit.fromBody.get());
}

// The target is held, but the words appear over the striker, so callers check fromBody first.
void Freeze(const AttackDamageMessage& hit, Body* target, std::string_view words) {
  Root(*target, target, 3);
  Shout{words, ice}.Over(hit.fromBody.get());
}

}  // namespace

// When one of ours is about to be hit

HIT_RELIC(岩石之心MiJinEffect, uOnGetDamage) {
  if (RandomSuccess(0.2f)) Soften(hit, target, 0.85f, {"岩石之心!", {0.7736f, 0.4097f, 0.0912f, 1}});
}
HIT_RELIC(金晶珠MiJinEffect, uOnGetDamage) {
  if (RandomSuccess(0.2f)) Soften(hit, target, 0.9f, {"金晶珠!", gold});
}
HIT_RELIC(玲珑罩MiJinEffect, uOnGetDamage) {
  if (RandomSuccess(0.05f)) Soften(hit, target, 0, {"玲珑罩!", ice});
}
HIT_RELIC(透明斗篷MijinEffect, uOnGetDamage) {
  // The chance is rolled only for a blow greater than the health left: at 80 health, 100 damage
  // qualifies and 60 does not. Damage already softened by an earlier relic counts in its reduced
  // form.
  if (target->CurrentHealth() < hit.finalDamage && RandomSuccess(0.05f)) Soften(hit, target, 0, {"透明斗篷!", jade});
}

class 克制伤害减免MijinEffect : public HitRelic {
  CLASS(克制伤害减免MijinEffect, HitRelic)
  克制伤害减免MijinEffect() : HitRelic(&Character::uOnGetDamage) {}
  float value = 0.75f;

  void OnHit(AttackDamageMessage& hit, Body* target) override {
    if (!hit.fromBody) return;
    克制关系 relation;
    // Called for the relation it writes to its last argument; the multiplier it returns is not
    // used. The attacker's 灵根 goes first, as the order decides who has the upper hand.
    灵根属性克制::GetPropertyDamageMulti(hit.fromBody->characterData()->灵根, target->characterData()->灵根, relation);
    if (relation == 克制关系::克制) hit.finalDamage *= value;
  }
};
REFLECT(克制伤害减免MijinEffect) { AUTHORED(value); }

// When he has been hit

HIT_RELIC(大地盾MiJinEffect, mOnGetDamage) {
  // The attacker is both wounded and shouted over, so a hit without one ends here. A hit of 200
  // sends back 30.
  if (!hit.fromBody || !RandomSuccess(0.05f)) return;
  Wound(*hit.fromBody, target, hit.finalDamage * 0.15f);
  Shout{"大地盾!", earth}.Over(hit.fromBody.get());
}
HIT_RELIC(木灵纹MiJinEffect, mOnGetDamage) {
  // The blow has already landed, so the target may have fallen from it, and healing must not reach
  // the fallen. The amount depends on maximum health, not on the blow: 2000 gives 100.
  if (target->isDeath || !RandomSuccess(0.1f)) return;
  target->character()->RecoverHealth(0.05f * target->MaxHealth(), true);
  Shout{"木灵纹!", jade}.Over(hit.fromBody.get());
}

// When he strikes

HIT_RELIC(炽焰戒MijinEffect, uOnMakeDamage) {
  // A hit that comes from no skill has no 灵根Type to compare and keeps its damage.
  if (hit.fromSkill && hit.fromSkill->灵根Type == target->characterData()->灵根) hit.finalDamage *= 1.1f;
}

// When he has struck

HIT_RELIC(天罚之枪MijinEffect, mOnMakeDamage) {
  // The health is read after the blow: a target at 20 percent whom this critical hit brings down
  // to 10 is executed at once.
  if (!hit.isCrit || target->character()->HealthRatio() >= 0.15f) return;
  Shout{"斩!", doom, 1.3f, 0.8f, MsgAnimType::Bigger}.Over(target);
  Shout{"天罚之枪!", doom, 1.3f, 0.8f}.Over(hit.fromBody.get());
  Execute(*target, hit.fromBody.get());
}
HIT_RELIC(寒冰环MiJinEffect, mOnMakeDamage) {
  // fromSkill is tested as well, or a hit without a skill would equal the missing second skill of
  // a unit that has none.
  const bool ultimate = hit.fromBody && hit.fromSkill && hit.fromSkill == hit.fromBody->SecondSkill();
  if (ultimate && RandomSuccess(0.05f)) Freeze(hit, target, "寒冰环!");
}
HIT_RELIC(寒霜链MiJinEffect, mOnMakeDamage) {
  if (hit.fromBody && RandomSuccess(0.1f) && !target->IsAnyTypeBoss()) Freeze(hit, target, "寒霜链!");
}
HIT_RELIC(灵兽之心MijinEffect, mOnMakeDamage) {
  if (IsFresh(hit) && RandomSuccess(0.05f)) FollowUp(hit, target, 0.5f, "灵兽之心!");
}
HIT_RELIC(烈焰剑MijinEffect, mOnMakeDamage) {
  if (IsFreshCrit(hit)) FollowUp(hit, target, 0.2f, "烈焰剑!");
}
HIT_RELIC(赤魂刀MijinEffect, mOnMakeDamage) {
  if (IsFreshCrit(hit)) FollowUp(hit, target, 0.05f, "赤魂刀!");
}
HIT_RELIC(锐利之刃MijinEffect, mOnMakeDamage) {
  if (!IsFreshCrit(hit)) return;
  // Wound leaves the depth as it is, so a relic that hears the same hit later can still follow it
  // up.
  Wound(*target, hit.fromBody.get(), hit.finalDamage * 0.1f);
  Shout{"锐利之刃!", flame}.Over(hit.fromBody.get());
}
HIT_RELIC(金蝉祝福MijinEffect, mOnMakeDamage) {
  // The second skill is checked before the roll, as a unit may have none whose cooldown could be
  // ended.
  if (!IsFreshCrit(hit) || !hit.fromBody->SecondSkill() || !RandomSuccess(0.1f)) return;
  hit.fromBody->SecondSkill()->cd.CountDownOverRightNow();
  Shout{"金蝉祝福!", gold}.Over(hit.fromBody.get());
}
HIT_RELIC(蛇形小刀MijinEffect, mOnMakeDamage) { Drink(hit, 0.2f, "蛇形小刀!"); }
HIT_RELIC(蝙蝠牙MijinEffect, mOnMakeDamage) { Drink(hit, 0.1f, "蝙蝠牙!"); }

// Enemies who fight from afar keep a tenth of their force.
class 东皇钟MijinEffect : public MiJinEffect {
  CLASS(东皇钟MijinEffect, MiJinEffect)

  static bool IsRanged(const Skill& skill) {
    // A sword art counts as ranged only by its class, which is looked up by name. Renaming that
    // class means changing this string too, since the result is dereferenced.
    if (skill.skillType == SkillType::剑类功法) return skill.classInfo().is(*Class::find("飞剑Skill"));
    return skill.skillType == SkillType::术类功法 || skill.skillType == SkillType::弓类功法;
  }
  void AddEnemyBody(Body* enemy) override {
    if (!enemy->MainSkill() || !IsRanged(*enemy->MainSkill())) return;
    // For the first second the enemy still strikes with full force. After that 100 damage becomes
    // 10, and the handler captures nothing, so it does not need the relic to go on existing.
    UpdateEx::DelayRun(enemy, 1, [enemy] {
      Shout{"东皇钟", {0.5849f, 0.2543f, 0.1131f, 1}, 1, 0.8f}.Over(enemy);
      enemy->character()->uOnMakeDamage.add([](AttackDamageMessage& hit, Body*) { hit.finalDamage *= 0.1f; });
    });
  }
};
REFLECT(东皇钟MijinEffect) {}

class 盘古斧MiJinEffect : public MiJinEffect {
  CLASS(盘古斧MiJinEffect, MiJinEffect)

  void EffectOnBody(Body& body) override { body.OnSkillRelease.add(this, &Self::OnSkillRelease); }
  void EffectOffBody(Body& body) override { body.OnSkillRelease.remove(this, &Self::OnSkillRelease); }

  void OnSkillRelease(Body* body, Skill* skill, const std::string&, float, float) {
    if (skill != body->SecondSkill() || !RandomSuccess(0.1f)) return;
    Shout{"盘古斧!", {0.6591f, 0.9151f, 0.4619f, 1}}.Over(body);
    GraphicEffectManager::singleton()
        ->Leap({.name = GraphicEffectName::盘古斧特效, .localScale = {1.5f, 1.5f, 1.5f}, .parent = &object()})
        ->SetLayer(SortingLayer::Fly);
    // Camp and attack are copied at the release, because the unit may be gone 0.2 seconds later;
    // from is then empty, but the strike still has its side and its force. An attack of 300 gives
    // 1500.
    UpdateEx::DelayRun(this, 0.2f,
                       [from = Ref<Body>(body), camp = body->Camp(), attack = body->characterData()->Attack()] {
                         AreaStrike(from.get(), camp, attack * 5, DamageType::物理, {});
                         CameraManager::singleton()->Shake(1.3f, {0, -1}, 1, 0.1f, 0.1f);
                       });
  }
};
REFLECT(盘古斧MiJinEffect) {}

// ---- on a death ---------------------------------------------------------------------------------------------------

class DeathRelic : public MiJinEffect {
  CLASS(DeathRelic, MiJinEffect)
  void EffectOnBody(Body& body) override { body.uOnDeath.add(this, &Self::UOnDeath); }
  void EffectOffBody(Body& body) override { body.uOnDeath.remove(this, &Self::UOnDeath); }
  // Subscribed by the base class, but called virtually, so a derived relic only has to override
  // it. The unit must still be readable here: the relics below take its attributes, camp and
  // position.
  virtual void UOnDeath(Body* dying) = 0;
};
REFLECT(DeathRelic) {}

// Whoever falls strikes all enemies with a share of one of his attributes.
#define BURST_RELIC(Name, share, attribute, kind, words, color)                                          \
  class Name : public DeathRelic {                                                                       \
    CLASS(Name, DeathRelic)                                                                              \
    void UOnDeath(Body* dying) override {                                                                \
      const float damage = share * dying->character()->GetPropertyValue(PropertyType::attribute);        \
      AreaStrike(dying, dying->Camp(), damage, DamageType::kind, dying->footPosition(), {words, color}); \
    }                                                                                                    \
  };                                                                                                     \
  REFLECT(Name) {}

// The attribute and the kind are pasted behind PropertyType:: and DamageType::, so they must be
// names from those enums. A defence of 400 strikes for 200. 肉蛋冲击 reads the maximum, so it does not
// matter that the dying have no health left: 5000 gives 1000.
BURST_RELIC(肉盾冲击MijinEffect, 0.5f, 防御, 神识, "肉盾冲击!", earth)
BURST_RELIC(肉神冲击MijinEffect, 0.5f, 神识, 神识, "肉神攻击!", ice)
BURST_RELIC(肉肉攻击MijinEffect, 0.5f, 攻击, 物理, "肉肉攻击!", blood)
BURST_RELIC(肉蛋冲击MijinEffect, 0.2f, 最大生命, 神识, "肉蛋冲击!", jade)

// The first to fall in each room stands up again.
class 菩提心MijinEffect : public DeathRelic {
  CLASS(菩提心MijinEffect, DeathRelic)
  bool canUse = true;
  // Kept so that Raise can take this one handler off again. One token is enough, as canUse allows
  // one rescue in each room.
  EventToken vote;

  void OnEnterRoom(MiJinRoom*) override { canUse = true; }
  void UOnDeath(Body* dying) override {
    // Reads and clears the flag in one step, so the second to fall in the same room goes no
    // further.
    if (!std::exchange(canUse, false)) return;
    // The rescue waits for this later event of the dying unit. The comma runs Raise first and then
    // returns false as the handler's answer.
    vote = dying->OnDeathAnimPlayComponent.add(this, [this, dying] { return Raise(*dying), false; });
  }
  void Raise(Body& body) {
    Shout{"菩提心!", jade, 2, 1.3f}.Over(&body);
    // The unit is revived before it is healed, so the healing meets someone who stands again, and
    // the amount fills it up completely.
    body.Revive(true);
    body.character()->RecoverHealth(body.MaxHealth(), false);  // his card and what strengthens the dying hear of it
    body.character()->ShowHealthUI();
    if (Skill* skill = body.MainSkill()) skill->cd.CountDownOverRightNow();
    // Without this the handler would stay on the unit and raise it again at its next death,
    // whatever canUse says.
    body.OnDeathAnimPlayComponent.remove(vote);
  }
};
REFLECT(菩提心MijinEffect) {}
