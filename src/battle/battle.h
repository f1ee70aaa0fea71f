// What state a unit is in, and how a release that touches it becomes a hit. Nobody sets the state: one asks for a switch,
// which a fixed table allows or refuses, or forces it to end a skill, a stun or a death.
//
// One hit raises the u-events here, those of `Character`, its m-events and the kill, and then the m-events here.
// Get-events are raised on whoever is hit, Make-events on the attacker.
#pragma once

#include <string>
#include <vector>

#include "core/time/repeat_check.h"
#include "world/units/body.h"

class BodyStateMachine {
 public:
  using HeroState = ::HeroState;

  std::string specialFlag;  // which skill or building owns the state Special
  Event<void(HeroState last, HeroState now)> OnStateChange;

  HeroState currentState() const { return currentState_; }
  bool CanSwitchToState(HeroState target) const;
  bool TrySwitchState(HeroState target);
  void ForcedSwitchState(HeroState target);

  // Decides one switch in the table's place, and is told what that says.
  using ProcessFunction = bool (*)(int tableValue);
  void SetProcessFunction(HeroState current, HeroState target, ProcessFunction test);

 private:
  ProcessFunction processFunctions[5][5]{};  // none: as the table says
  HeroState currentState_ = HeroState::Idle;
};

class Battle : public KroBehaviour {
  CLASS(Battle, KroBehaviour)
 public:
  AttackDamageMessage attackDamageMessage;  // the last one that reached it

  Event<void(AttackDamageMessage&, SkillRelease*)> uOnGetAttack;
  Event<void(AttackDamageMessage&, SkillRelease*, Character* target)> uOnMakeAttack;
  Event<void(AttackDamageMessage&, Character* target)> uOnMakeDamage;
  Event<void(AttackDamageMessage&, Character* attacker)> uOnGetDamage;
  Event<void(SkillRelease*, Body* target, AttackDamageMessage&)> mOnGetAttack, mOnMakeAttack;
  Event<void(Character* attacker, Character* target, AttackDamageMessage&)> mOnGetDamage, mOnMakeDamage;

  Ref<Body> body() const;
  Ref<Character> character() const { return body()->character(); }

  HeroState currentState() const { return stateMachine.currentState(); }
  HeroState GetCurrentState() const { return currentState(); }
  bool IsDown() const { return body()->isDeath || currentState() == HeroState::Death; }  // dead, or fallen and kept
  bool IsFree() const { return currentState() == HeroState::Idle || currentState() == HeroState::Run; }
  bool IsBusyWith(std::string_view flag) const;  // in the state Special, for this skill or building
  bool CanSwitchToState(HeroState state) const { return stateMachine.CanSwitchToState(state); }
  bool TrySwitchState(HeroState state);  // to Death: the unit dies
  void ForcedSwitchState(HeroState state) { stateMachine.ForcedSwitchState(state); }
  const std::string& GetCurrentStateSpecialFlag() const { return stateMachine.specialFlag; }
  void SetCurrentStateSpecialFlag(std::string_view flag) { stateMachine.specialFlag = flag; }

  bool MoveDown() { return TrySwitchState(HeroState::Run); }
  bool MoveUp() { return TrySwitchState(HeroState::Idle); }
  bool MoveHold(Vec3 /*direction*/) { return currentState() == HeroState::Run || MoveDown(); }

  // Stiff as long as any source holds it. The same source counts once in ten seconds.
  void AddStiff(const IStiffFrom* source);
  void RemoveStiff(const IStiffFrom* source);

  // Whether it takes part in a fight; otherwise nothing hits it.
  bool IsActive() const { return active_; }
  virtual void SetActive(bool active);
  virtual bool CanNotGetAttack() const { return body()->isDeath || !active_; }
  virtual AttackDamageMessage GetAttack(SkillRelease* sender, const Body::BodyGraphicEffect& graphicEffectFunction,
                                        const Body::BodySoundEffect& soundEffectFunction);
  void GetAttack(const AttackDamageMessage& message) { attackDamageMessage = message; }
  // Its own blows and deaths change nothing here.
  void MakeAttack(const AttackDamageMessage&, Body*) {}
  void Death(Body*) {}

  void onWake() override;

 private:
  void OnStateChange(HeroState last, HeroState now);

  mutable Ref<Body> body_;
  BodyStateMachine stateMachine;
  std::shared_ptr<RefBool> checkBodyCanMove;
  std::vector<uint64_t> stiffFromList;
  RepeatCheck<uint64_t> stiffRepeat;
  bool active_ = false;
};

// Still there, and neither dead nor fallen.
inline bool Stands(const Ref<Body>& body) { return body && !body->battle()->IsDown(); }
