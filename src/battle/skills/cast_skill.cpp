/*
 * Carries a cast from its cooldown to its end. A hold claims the hero's Special state, plays the
 * animation and announces it; "act" events on the way create the releases. The object's name,
 * stored as the state's flag, marks whose cast is running, and EndCast relies on it. After and
 * Volley give subclasses delayed strikes.
 */
#include "battle/skills/cast_skill.h"

#include "battle/battle.h"
#include "core/time/update_ex.h"
#include "disciples/character_data.h"
#include "world/map/camera_manager.h"
#include "world/units/body.h"
#include "world/units/body_animator.h"

REFLECT(CastSkill) { AUTHORED(animName); }

void CastSkill::ShakeMainScene(float force, float sustain, Vec3 velocity) const {
  if (!self || !CameraManager::isMainScene()) return;
  CameraManager& view = *CameraManager::singleton();
  if (view.camera->view().contains(self->gravityCenterPosition().xy())) view.Shake(force, velocity, 1, sustain, 0.1f);
}

void CastSkill::OnSkillHold(const Bodies& targets) {
  Targets = targets;
  if (TryBeginCast()) Announce(PlayCast());
}

bool CastSkill::TryBeginCast() {
  // The cooldown is asked first, so a skill that is not ready never touches the hero's state.
  return cd.IfCountdownOverThenFlush() && self->battle()->TrySwitchState(HeroState::Special);
}

CastSkill::Playing CastSkill::PlayCast(std::vector<UpdateEventAction> moments) {
  self->battle()->SetCurrentStateSpecialFlag(object().name);
  // They are called in their order, one a frame.
  std::ranges::stable_sort(moments, {}, &UpdateEventAction::right);
  const auto events = std::make_shared<AnimEventData>();
  events->complete = {this, [this](int) { OnCastPlayed(); }};
  events->rateUpdateActions = std::move(moments);

  Playing cast;
  cast.entry = self->animator()->PlayAnim(animName, false, {.playInterval = cd.interval, .tempEventData = events},
                                          &cast.lifeTime);
  // Without an animation no completion would ever come to end the cast, so the state is given back
  // at once.
  if (!cast.entry) {
    EndCast();
    return cast;
  }
  cast.trackTime = static_cast<float>(cast.entry->time());
  cast.entry->event.add(this, &CastSkill::OnAttackEvent);
  return cast;
}

void CastSkill::Announce(const Playing& cast) {
  if (cast.entry) self->CallSkillRelease(this, animName, cast.lifeTime, cast.trackTime);
}

bool CastSkill::OwnsCast() const { return self && self->battle()->IsBusyWith(object().name); }

void CastSkill::EndCast() {
  // A late call must not end another skill's cast, so only the skill named in the flag may return
  // the hero to idle.
  if (!OwnsCast()) return;
  self->battle()->ForcedSwitchState(HeroState::Idle);
  self->battle()->SetCurrentStateSpecialFlag("");
}

void CastSkill::OnAttackEvent(FigureEntry&, const std::string& event) {
  if (event == "act" && Stands(self)) CreateSkillRelease(Amount());
}

float CastSkill::Power() const {
  const CharacterData& caster = *self->characterData();
  return (damageType == DamageType::神识 ? caster.Spirit() : caster.Attack()) * Value() / 100;
}

// Attack 200 with a Value of 150 gives a Power of 300, and 360 when the caster's 灵根 matches the
// skill's.
float CastSkill::Amount() const { return Power() * (self->characterData()->灵根 == 灵根Type ? 1.2f : 1); }

void CastSkill::Face(const Body* other) const {
  if (other && other != self.get()) self->SetFaceDir(other->footPosition() - self->footPosition());
}

void CastSkill::After(float seconds, std::function<void()> action) const {
  UpdateEx::DelayRun(this, seconds, std::move(action));
}

void CastSkill::Volley(int count, float interval, const std::function<void(int)>& shot, float delay) const {
  // Each delayed call holds its own copy of the shot, since the caller's is gone by then.
  for (int i = 0; i < count; ++i) After(delay + interval * static_cast<float>(i), [shot, i] { shot(i); });
}
