// Skills for the caster's own side: heals, blessings and war cries.
#include "battle/battle.h"
#include "battle/buff.h"
#include "battle/character.h"
#include "battle/skills/anim_skill.h"
#include "core/other_tool.h"
#include "disciples/character_data.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"

namespace {

// The living one with the lowest rank, the first among equals; nobody when no rank is finite.
Body* Neediest(const Bodies& friends, float (*rank)(const Body&)) {
  // While nobody is found, INFINITY stands in for the rank to beat, so a rank function can rule a
  // friend out by returning it.
  Body* found = nullptr;
  for (const Ref<Body>& body : friends)
    if (Stands(body) && rank(*body) < (found ? rank(*found) : INFINITY)) found = body;
  return found;
}

void Heal(Body* patient, float amount) {
  // The patient is chosen before the hit frame, so he may be gone or dead by now, or there may
  // have been none.
  if (!Stands(patient)) return;
  patient->character()->RecoverHealth(amount, true);
  ShowEffect(
      {.name = GraphicEffectName::recoverEffect, .position = patient->footPosition(), .parent = &patient->object()});
}

}  // namespace

// Heals the wounded friend with the least health; without one it is not cast.
class 治愈术Skill : public CastSkill {
  CLASS(治愈术Skill, CastSkill)
  Ref<Body> recoverFriend;  // for as long as the press lasts

  // Each press starts a new search. Nothing is looked for until the hold.
  void OnSkillDown(const Bodies&) override { recoverFriend = nullptr; }
  void OnSkillHold(const Bodies& targets) override {
    // The cooldown is tested first and starts anew even if the cast then fails. The state is only
    // asked about here and not yet taken.
    if (!cd.IfCountdownOverThenFlush() || !self->battle()->CanSwitchToState(HeroState::Special)) return;
    // A friend once found is kept for further holds of the same press, even if he is healed
    // meanwhile.
    if (!recoverFriend)
      recoverFriend = Neediest(targets, [](const Body& body) {
        // Compares health itself, not its share: a friend with 200 of 500 goes before one with 300
        // of 1000. Full health gives INFINITY and so rules a friend out.
        return body.CurrentHealth() < body.MaxHealth() ? body.CurrentHealth() : INFINITY;
      });
    // The state is taken only once there is somebody to heal; otherwise the unit stays free for
    // other things.
    if (!recoverFriend || !self->battle()->TrySwitchState(HeroState::Special)) return;
    Face(recoverFriend.get());
    Announce(PlayCast());
  }
  void CreateSkillRelease(float amount) override { Heal(recoverFriend.get(), amount); }
};
REFLECT(治愈术Skill) {}

// Heals the friend with the smallest share of his health.
class 治疗Skill : public DefaultAnimSkill {
  CLASS(治疗Skill, DefaultAnimSkill)
  Ref<Body> recoverFriend;

  void OnSkillDown(const Bodies& targets) override {
    Targets = targets;
    recoverFriend = nullptr;
  }
  // Replaces the base's reaction to letting go with nothing, so the release itself does not touch
  // the chosen friend.
  void OnSkillUp() override {}
  void TryFindTarget(const Bodies& targets) override {
    if (recoverFriend) return;
    // By share, 300 of 1000 goes before 200 of 500, the reverse of 治愈术Skill. Full health is a
    // finite 1, so a friend who is not wounded can be chosen as well.
    recoverFriend = Neediest(targets, [](const Body& body) { return body.character()->HealthRatio(); });
    Face(recoverFriend.get());
  }
  void CreateSkillRelease(float amount) override { Heal(recoverFriend.get(), amount); }
};
REFLECT(治疗Skill) {}

class 琴瑟和鸣Skill : public CastSkill {
  CLASS(琴瑟和鸣Skill, CastSkill)
  琴瑟和鸣Skill() { animName = "Ultimate"; }

  void OnSkillHold(const Bodies& targets) override {
    if (!TryBeginCast()) return;
    // Stored only after the cast has begun, so a refused hold does not swap the targets of a cast
    // that is under way.
    Targets = targets;
    Announce(PlayCast());
    ShowEffect(
        {.name = GraphicEffectName::素女技能脚底特效SelfEffect, .position = self->footPosition(), .lifeTime = 3});
  }
  // Leaves out the bonus that the base class adds for a caster of the skill's own root.
  float Amount() const override { return Power(); }
  void CreateSkillRelease(float amount) override {
    // Each target gets the whole amount; it is not divided among them. Where no buff comes back,
    // the heal still counts.
    for (const Ref<Body>& body : Targets) {
      if (!Stands(body)) continue;
      body->character()->RecoverHealth(amount, true);
      if (Buff* song = body->AddBuff(self.get(), BuffID::琴瑟和鸣, 1, 5, nullptr, false, false))
        song->get<琴瑟和鸣Buff>()->Init(self->characterData()->Spirit());
    }
  }
};
REFLECT(琴瑟和鸣Skill) {}

// Gives its buff to those targets that still stand at the hit frame; the amount plays no part.
class 神光护体Skill : public CastSkill {
  CLASS(神光护体Skill, CastSkill)
  void CreateSkillRelease(float) override {
    for (const Ref<Body>& body : Targets)
      if (Stands(body)) body->AddBuff(self.get(), BuffID::神光护体, 1, 5, nullptr, true, true);
  }
};
REFLECT(神光护体Skill) {}

// ---- war cries ------------------------------------------------------------------------------------------------------

// A boost of the caster's own, until its time is over or he dies.
class 战吼类Skill : public DefaultAnimSkill {
  CLASS(战吼类Skill, DefaultAnimSkill)
  float 战吼效果时间 = 5;

  // The two hooks work as a pair: RemoveBuff runs once for each AddBuff, so it may undo exactly
  // what that one did.
  virtual void AddBuff(float /*amount*/) {}
  virtual void RemoveBuff() {}

  void OnAdd(int index, Body* body) override {
    Super::OnAdd(index, body);
    body->uOnDeath.add(this, &战吼类Skill::UOnDeath);
  }
  void OnRemove() override {
    // Must come before the base call, because RemoveBuff reaches the character through self.
    EndBoost();
    self->uOnDeath.remove(this, &战吼类Skill::UOnDeath);
    Super::OnRemove();
  }
  void CreateSkillRelease(float amount) override {
    // A new cast during a running boost ends the old one first, so the time starts again and the
    // effects do not stack.
    EndBoost();
    AddBuff(amount);
    buffLifetimer = 0;
    buffer = true;
  }
  void onFrame() override {
    if (!buffer) return;
    buffLifetimer += Time::delta();
    if (buffLifetimer >= 战吼效果时间) EndBoost();
  }
  void onDisable() override { EndBoost(); }  // the record outlives the fight

 private:
  void UOnDeath(Body*) { EndBoost(); }
  void EndBoost() {
    // Recast, timeout, death, disabling and removal all end here. The flag is cleared before the
    // hook runs, so a second call does nothing.
    if (std::exchange(buffer, false) && self) RemoveBuff();
  }

  float buffLifetimer = 0;
  bool buffer = false;  // the boost is on
};
REFLECT(战吼类Skill) { AUTHORED(战吼效果时间); }

class 原始之力Skill : public 战吼类Skill {
  CLASS(原始之力Skill, 战吼类Skill)
  static constexpr const char* source = "原始之力";
  static constexpr PropertyType raised[] = {PropertyType::防御, PropertyType::最大生命};
  // Kept because RemoveBuff has to give back this very handler.
  MultiFloat::Handler scale;

  void AddBuff(float) override {
    // Read before the offsets are added, so that the gain can be healed. With a value of 20, a
    // maximum of 1000 becomes 1200 and he recovers 200; without this the raised maximum would
    // leave him looking wounded.
    const float before = self->MaxHealth();
    for (PropertyType type : raised) self->character()->AddPropertyTempOffset(type, source, {.y = Value() / 100});
    if (self->MaxHealth() > before) self->character()->RecoverHealth(self->MaxHealth() - before, true);
    scale = self->bodyScale.GetNewHandler();
    scale->SetValue(1.5f);
    self->animator()->ChangeColor(OtherTool::HexToColor("#C9EFAC"), true, 10, false);
  }
  void RemoveBuff() override {
    for (PropertyType type : raised) self->character()->RemovePropertyTempOffset(type, source);
    self->bodyScale.RemoveHandler(scale);
  }
};
REFLECT(原始之力Skill) {}

class 驱岩为甲Skill : public 战吼类Skill {
  CLASS(驱岩为甲Skill, 战吼类Skill)
  void AddBuff(float) override {
    // The size is fixed at the cast: a defense of 200 and a value of 50 give a shield of 100.
    self->character()->Shield.GetShield("驱岩为甲", self->characterData()->Defense() * Value() / 100);
    ShowEffect({.name = 自身特效.selfEffect,
                .position = self->footPosition(),
                .localScale = Forward(self->GetBodyScale()),
                .parent = &self->object()});
  }
  // Whatever is left of the shield goes when the boost ends.
  void RemoveBuff() override { self->character()->Shield.RemoveShield("驱岩为甲"); }
};
REFLECT(驱岩为甲Skill) {}
