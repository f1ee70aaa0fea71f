// What all skills share that are cast: the Special state with its animation, the amount, and what comes later.
//
//   void OnSkillHold(const Bodies&) override { if (TryBeginCast()) Announce(PlayCast()); }
#pragma once

#include <string>
#include <vector>

#include "battle/effects/graphic_effect.h"
#include "battle/skill.h"
#include "world/units/anim_event_data.h"

class CastSkill : public Skill {
  CLASS(CastSkill, Skill)
 public:
  std::string animName = "act";
  Bodies Targets;  // of the latest press or hold

  void OnSkillDown(const Bodies& targets) override { Targets = targets; }
  void OnSkillHold(const Bodies& targets) override;
  // At each event of the animation. "act" is the hit frame: it calls CreateSkillRelease with the amount.
  virtual void OnAttackEvent(FigureEntry& entry, const std::string& event);

 protected:
  struct Playing {
    Ref<FigureEntry> entry;  // none when the figure has no such animation
    float lifeTime = 0, trackTime = 0;
  };

  bool TryBeginCast();  // the cooldown starts anew even when the unit is not free
  Playing PlayCast(std::vector<UpdateEventAction> moments = {});
  void Announce(const Playing& cast);
  virtual void OnCastPlayed() { EndCast(); }
  void EndCast();  // leaves the casts of other skills alone
  bool OwnsCast() const;

  float Power() const;           // attack or spirit, times the skill's percentage
  virtual float Amount() const;  // a fifth more from a caster of the skill's own root
  Body* FirstTarget() const { return Targets.empty() ? nullptr : Targets[0].get(); }
  void Face(const Body* other) const;

  // Game time. Dropped when the skill has gone by then.
  void After(float seconds, std::function<void()> action) const;
  void Volley(int count, float interval, const std::function<void(int)>& shot, float delay = 0) const;

  // Fights on the sect's own map shake the view of who watches them; the battle scenes stay still.
  void ShakeMainScene(float force, float sustain, Vec3 velocity = {0, -1, 0}) const;
};

inline GraphicEffect* ShowEffect(const GraphicEffectLeapData& data) {
  return GraphicEffectManager::singleton()->Leap(data);
}
