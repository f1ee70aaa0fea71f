// Skills that are never cast: they act through the events of their unit, or all the time.
#include "battle/battle.h"
#include "battle/character.h"
#include "battle/skill.h"
#include "disciples/character_data.h"
#include "world/units/body.h"

// Gives a unit lasting effects that need no cast. EffectSkill turns OnAdd and OnRemove into
// Attach(true) and Attach(false), where subclasses subscribe to events through Hear or switch a
// boost; work that depends on time sits in onFrame. Shields and boosts live on the character under
// a string key, so whatever was given has to be taken back under the same key. AttributeSkill
// works without events: it adds its offset to the list that is built from the book and the slot.
class EffectSkill : public Skill {
  CLASS(EffectSkill, Skill)
  void OnAdd(int index, Body* body) override {
    // The base call comes first because Attach reaches the unit through self.
    Super::OnAdd(index, body);
    Attach(true);
  }
  // Attach(false) still goes through self to unsubscribe, so self must remain valid after the base
  // call.
  void OnRemove() override {
    Super::OnRemove();
    Attach(false);
  }

 protected:
  // Begins or ends all that the skill does.
  virtual void Attach(bool /*on*/) {}
  // Kind is deduced from the handler, which lets a subclass pass its own method. Adding and
  // removing use the same pair of object and handler, so the removal finds what was added.
  template <class Signature, class Kind, class... Args>
  void Hear(bool on, Event<Signature>& event, void (Kind::*handler)(Args...)) {
    if (on)
      event.add(static_cast<Kind*>(this), handler);
    else
      event.remove(static_cast<Kind*>(this), handler);
  }

  Character& Own() const { return *self->character(); }
  // Value is a percentage here: 30 gives 0.3.
  float Share() const { return Value() / 100; }
  bool Wounded() const { return self->CurrentHealth() < self->MaxHealth(); }
};
REFLECT(EffectSkill) {}

// ---- health ---------------------------------------------------------------------------------------------------------

class 吸星大法Skill : public EffectSkill {
  CLASS(吸星大法Skill, EffectSkill)
  Countdown beat{1};

  // The added 1 matches the one in onFrame, so the text names the amount that is really healed.
  std::string Description(int level) const override { return format(describe, CalculateDamage(level) + 1); }
  // The countdown is tested before the wound, so a beat at full health is used up and a fresh
  // wound waits for the next one.
  void onFrame() override {
    if (Stands(self) && beat.IfCountdownOverThenFlush() && Wounded()) Own().RecoverHealth(Value() + 1, true);
  }
};
REFLECT(吸星大法Skill) {}

class 菩提之心Skill : public EffectSkill {
  CLASS(菩提之心Skill, EffectSkill)
  Countdown beat{5};

  // The heal is a share of the maximum, not of what is missing: with a value of 5 and a maximum of
  // 2000 it is 100 each time.
  void onFrame() override {
    if (Stands(self) && beat.IfCountdownOverThenFlush() && Wounded())
      Own().RecoverHealth(self->MaxHealth() * Share(), true);
  }
};
REFLECT(菩提之心Skill) {}

class 森之吸收Skill : public EffectSkill {
  CLASS(森之吸收Skill, EffectSkill)
  void Attach(bool on) override { Hear(on, Own().mOnMakeDamage, &森之吸收Skill::Drink); }
  // Damage that he does to himself feeds nothing. A hit of 200 with a value of 10 returns 20.
  void Drink(AttackDamageMessage& hit, Body* victim) {
    if (self != victim && Stands(self)) Own().RecoverHealth(hit.finalDamage * Share(), true);
  }
};
REFLECT(森之吸收Skill) {}

// One shield for each battle, and for each copy of the book.
class 水之护盾Skill : public EffectSkill {
  CLASS(水之护盾Skill, EffectSkill)
  bool buffer = false;  // it has been granted

  void Attach(bool on) override {
    Hear(on, self->OnSkillHold, &水之护盾Skill::BodyOnSkillHold);
    if (!on) TakeBack();
  }
  // Taking back the old shield first means that a new battle replaces it instead of adding to it.
  // The size is fixed here, from the maximum health of this moment.
  void EnterBattle() override {
    TakeBack();
    Own().Shield.GetShield(Key(), self->MaxHealth() * Share());
    buffer = true;
  }
  // Grants the shield on the first hold if EnterBattle has not done so. The flag stays set when
  // the shield is used up, so later holds bring no second one.
  void BodyOnSkillHold(int, Skill*, const Bodies&) {
    if (!buffer) EnterBattle();
  }
  void TakeBack() {
    if (std::exchange(buffer, false)) Own().Shield.RemoveShield(Key());
  }
  // The index keeps two copies of the book apart; it must be the same when the shield is granted
  // and when it is removed.
  std::string Key() const { return format("水之护盾{0}", myIndex); }
};
REFLECT(水之护盾Skill) {}

// ---- when hit -------------------------------------------------------------------------------------------------------

class 泰坦反馈Skill : public EffectSkill {
  CLASS(泰坦反馈Skill, EffectSkill)
  void Attach(bool on) override { Hear(on, Own().mOnGetDamage, &泰坦反馈Skill::Reflect); }
  void Reflect(AttackDamageMessage& hit, Body*) {
    // Damage without a source has nobody to answer, and damage from himself is not sent back to
    // himself.
    if (hit.fromBody && hit.fromBody != self)
      hit.fromBody->character()->GetTrueDamage(self.get(), BuffID::none, hit.finalDamage * Share(), 真实伤害类型::特殊);
  }
};
REFLECT(泰坦反馈Skill) {}

class 燃烧焰化Skill : public EffectSkill {
  CLASS(燃烧焰化Skill, EffectSkill)
  void Attach(bool on) override { Hear(on, Own().uOnGetDamage, &燃烧焰化Skill::Quench); }
  void Quench(AttackDamageMessage& hit, Body*) {
    // The message is changed in place, so whoever reads it afterwards sees the reduced damage:
    // with a value of 30, 100 becomes 70.
    if (hit.灵根 == ::灵根Type::火) hit.finalDamage *= 1 - Share();
  }
};
REFLECT(燃烧焰化Skill) {}

// ---- attributes -----------------------------------------------------------------------------------------------------

// Stronger while he keeps fighting somebody who has come at least as far.
class 挑战者Skill : public EffectSkill {
  CLASS(挑战者Skill, EffectSkill)
  static constexpr PropertyType raised[] = {PropertyType::攻击, PropertyType::防御, PropertyType::神识,
                                            PropertyType::最大生命};
  Countdown countdown{3};  // since the last hold
  bool buffer = false;     // the boost is on

  void Attach(bool on) override {
    Hear(on, self->OnSkillHold, &挑战者Skill::BodyOnSkillHold);
    if (!on) Boost(false);
  }
  void BodyOnSkillHold(int, Skill*, const Bodies& targets) {
    // Each hold restarts the three seconds and judges the first target anew, so turning to a
    // weaker rival ends the boost at once.
    countdown.Flush();
    const Body* rival = targets.empty() ? nullptr : targets[0].get();
    Boost(rival && !rival->isDeath && rival->Camp() != self->Camp() &&
          rival->characterData()->stage.AllLevel() >= self->characterData()->stage.AllLevel());
  }
  // The share depends on the level, so a running boost is rewritten under its old key when the
  // level changes.
  void OnUpGradeChange(float) override {
    if (!buffer) return;
    for (PropertyType type : raised) Own().UpdatePropertyTempPrepOffset(type, Key(), {.y = Share()});
  }
  void onFrame() override {
    if (countdown.isCountdownOver()) Boost(false);
  }
  void onDisable() override { Boost(false); }  // the record outlives the fight

  std::string Key() const { return format("挑战者{0}", myIndex - 1); }
  void Boost(bool on) {
    // Only a change of state passes, which keeps adding and removing in pairs though onFrame asks
    // for the end again and again. The flag is cleared even when there is no unit left.
    if (std::exchange(buffer, on) == on || !self) return;
    for (PropertyType type : raised) {
      if (on)
        Own().AddPropertyTempOffset(type, Key(), {.y = Share()});
      else
        Own().RemovePropertyTempOffset(type, Key());
    }
  }
};
REFLECT(挑战者Skill) {}

class 极限爆炎Skill : public EffectSkill {
  CLASS(极限爆炎Skill, EffectSkill)
  void Attach(bool on) override {
    Hear(on, Own().mOnRecoverHealth, &极限爆炎Skill::OnHealed);
    Hear(on, Own().mOnGetHPDamage, &极限爆炎Skill::OnHurt);
    // Sets the state at once, for a unit that is already badly hurt when it gets the skill; later
    // changes come through the two events.
    Boost(on && Desperate());
  }
  void OnHealed(float) { Boost(Desperate()); }
  void OnHurt(float, float) { Boost(Desperate()); }
  void onDisable() override {
    if (self) Boost(false);  // the record outlives the fight
  }

  // The limit is strict: at exactly 30 percent there is no boost.
  bool Desperate() const { return Own().HealthRatio() < 0.3f; }
  // The character's own record serves as the flag here. Each wound below the limit writes the same
  // key again, and a heal above it removes the key only if it is there.
  void Boost(bool on) {
    const std::string key = format("极限爆炎{0}", myIndex);
    if (on)
      Own().UpdatePropertyTempPrepOffset(PropertyType::攻击, key, {.y = Share()});
    else if (Own().HasPropertyTempOffset(PropertyType::攻击, key))
      Own().RemovePropertyTempOffset(PropertyType::攻击, key);
  }
};
REFLECT(极限爆炎Skill) {}

// Raises one attribute for as long as it is in its slot.
class AttributeSkill : public Skill {
  CLASS(AttributeSkill, Skill)
  PropertyType propertyType{};
  std::string skillName;

  virtual MyVector5 OffsetOf(float value) const = 0;
  // Works from the given book and slot alone and does not touch self. The base's offsets are kept
  // and this one is appended, named after the slot so that two copies do not share a name.
  std::vector<NamedOffset> Offsets(const SkillData& book, int slot) const override {
    auto offsets = Super::Offsets(book, slot);
    offsets.push_back({propertyType, format("{0}{1}", skillName, slot - 1), OffsetOf(CalculateDamage(book.upgrade))});
    return offsets;
  }
};
REFLECT(AttributeSkill) { AUTHORED(propertyType, skillName); }

// The value goes into x as it is: 15 stays 15.
class 被动属性固定值Skill : public AttributeSkill {
  CLASS(被动属性固定值Skill, AttributeSkill)
  MyVector5 OffsetOf(float value) const override { return {.x = value}; }
};
REFLECT(被动属性固定值Skill) {}

// The value goes into y as a share: 15 becomes 0.15.
class 被动属性百分比Skill : public AttributeSkill {
  CLASS(被动属性百分比Skill, AttributeSkill)
  MyVector5 OffsetOf(float value) const override { return {.y = value / 100}; }
};
REFLECT(被动属性百分比Skill) {}
