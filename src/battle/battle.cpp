/*
 * Keeps the state of a unit and carries a release through to a hit. The state machine answers
 * switches from a table and raises an event on real changes, which Battle turns into permission to
 * move and passes on to the body. Stiffness is held by a list of source numbers, and the unit is
 * let go when the list runs empty. A hit travels as one message that handlers may alter before the
 * character takes it and that others are told of afterwards.
 */
#include "battle/battle.h"

#include "battle/character.h"
#include "battle/skill.h"
#include "battle/skill_release.h"
#include "core/other_tool.h"
#include "disciples/character_data.h"
#include "engine/physics/rigid_body.h"

bool BodyStateMachine::CanSwitchToState(HeroState target) const {
  // Despite the name, 1 allows the switch. The enumerators serve as indices, so their order must
  // match rows and columns. Run to Special is 1, while Special to Idle is 0, so the end of a skill
  // has to be forced. The diagonal is 0: asking for the current state is refused.
  static constexpr bool BlockArray[5][5] = {
      // to Idle, Run, Special, Stiff, Death
      {0, 1, 1, 1, 1},  // from Idle
      {1, 0, 1, 1, 1},  // Run
      {0, 0, 0, 1, 1},  // Special
      {0, 0, 0, 0, 1},  // Stiff
      {0, 0, 0, 0, 0},  // Death
  };
  const auto from = static_cast<size_t>(currentState_), to = static_cast<size_t>(target);
  const ProcessFunction test = processFunctions[from][to];
  return test ? test(BlockArray[from][to]) : BlockArray[from][to];
}

void BodyStateMachine::SetProcessFunction(HeroState current, HeroState target, ProcessFunction test) {
  processFunctions[static_cast<size_t>(current)][static_cast<size_t>(target)] = test;
}

bool BodyStateMachine::TrySwitchState(HeroState target) {
  if (!CanSwitchToState(target)) return false;
  ForcedSwitchState(target);
  return true;
}

void BodyStateMachine::ForcedSwitchState(HeroState target) {
  // The new state is stored before the event, so listeners that ask for the current state get the
  // new one. Forcing the same state raises nothing.
  if (const HeroState last = std::exchange(currentState_, target); last != target) OnStateChange(last, target);
}

// ---- state --------------------------------------------------------------------------------------------------------

REFLECT(Battle) {}

Ref<Body> Battle::body() const {
  if (!body_) body_ = get<Body>();
  return body_;
}

void Battle::onWake() {
  if (!body()) return;
  stiffRepeat.interval = 10;
  // Must exist before OnStateChange is hooked up, which writes to it. It starts as true to match
  // the initial Idle, for which no event comes.
  checkBodyCanMove = body()->CanMove.GetNewHandler();
  checkBodyCanMove->SetValue(true);
  stateMachine.OnStateChange.add(this, &Battle::OnStateChange);
  body()->OnAddStiff.add(this, &Battle::AddStiff);
  body()->OnRemoveStiff.add(this, &Battle::RemoveStiff);
  // Calls the virtual GetAttack, so a derived class's own version answers the body's event.
  body()->OnGetAttack.add(this, [this](SkillRelease* sender, const auto& graphic, const auto& sound) {
    return std::optional(GetAttack(sender, graphic, sound));
  });
}

void Battle::OnStateChange(HeroState last, HeroState now) {
  checkBodyCanMove->SetValue(now == HeroState::Idle || now == HeroState::Run);
  body()->StateChange(last, now);
}

bool Battle::IsBusyWith(std::string_view flag) const {
  return currentState() == HeroState::Special && GetCurrentStateSpecialFlag() == flag;
}

bool Battle::TrySwitchState(HeroState state) {
  if (state != HeroState::Death) return stateMachine.TrySwitchState(state);
  if (!CanSwitchToState(state)) return false;
  // A unit without a death animation keeps its state; IsDown then goes by the body's isDeath.
  // Where the state did change, the table refuses a second death.
  if (body()->playDeathAnimWhenDeath) ForcedSwitchState(state);
  body()->Death();
  return true;
}

void Battle::AddStiff(const IStiffFrom* source) {
  const uint64_t number = source->stiffNumber();
  if (std::ranges::count(stiffFromList, number) || stiffRepeat.Item(number)) return;
  // Kept even when the switch below is refused, as it is for a unit already stiff. With A and B
  // holding it, the end of A leaves B in the list and the unit stays stiff.
  stiffFromList.push_back(number);
  TrySwitchState(HeroState::Stiff);
}

void Battle::RemoveStiff(const IStiffFrom* source) {
  std::erase(stiffFromList, source->stiffNumber());
  // Forced, because the table has no way from Stiff to Idle. The IsDown check keeps the end of a
  // stun from raising the dead.
  if (stiffFromList.empty() && !IsDown()) ForcedSwitchState(HeroState::Idle);
}

// ---- hits ---------------------------------------------------------------------------------------------------------

void Battle::SetActive(bool active) {
  active_ = active;
  // Got or added on entering a fight; leaving it does not take the rigid body off here.
  if (active) GetOrAdd<RigidBody>();
}

static AttackDamageMessage MessageOf(const SkillRelease& release, const Body& hit) {
  return {{.damage = release.damage,
           .damageType = release.damageType,
           .finalDamage = release.damage,
           .position = hit.headPosition(),
           .fromBody = release.fromBody,
           .fromSkill = release.fromSkill,
           .depth = release.depth,
           .真实伤害类型 = release.真实伤害类型,
           .interval = release.interval,
           .灵根 = release.灵根}};
}

AttackDamageMessage Battle::GetAttack(SkillRelease* sender, const Body::BodyGraphicEffect& graphicEffectFunction,
                                      const Body::BodySoundEffect& soundEffectFunction) {
  Body* const self = body();
  AttackDamageMessage message = MessageOf(*sender, *self);
  // Nothing is raised or played for such a unit, and the caller gets the message as the release
  // filled it.
  if (CanNotGetAttack()) return message;

  const Ref<Battle> attacker = message.fromBody ? message.fromBody->battle() : nullptr;
  // Held as Refs because handlers below run foreign code between the uses.
  const Ref<Character> target = character(), from = sender->fromCharacter;
  // Rolled before the u-events, so their handlers already see whether the hit is critical. Only
  // ordinary damage with an attacker can be.
  if (attacker && message.真实伤害类型 == 真实伤害类型::普通伤害)
    message.isCrit = OtherTool::RandomSuccess(message.fromBody->characterData()->Crit() / 100);

  uOnGetAttack(message, sender);
  if (attacker) attacker->uOnMakeAttack(message, sender, target.get());
  uOnGetDamage(message, from.get());
  if (attacker) attacker->uOnMakeDamage(message, target.get());

  // This overload just stores the message. Storing it before the character takes the hit lets
  // anything that reads attackDamageMessage meanwhile find this hit and not the previous one.
  GetAttack(message);
  target->GetAttack(message);
  GetAttack(message);  // with what it cost

  mOnGetAttack(sender, self, message);
  if (attacker) attacker->mOnMakeAttack(sender, self, message);
  mOnGetDamage(from.get(), target.get(), message);
  if (attacker) attacker->mOnMakeDamage(from.get(), target.get(), message);

  if (graphicEffectFunction) graphicEffectFunction(self, sender);
  if (soundEffectFunction) soundEffectFunction(self);
  return message;
}
