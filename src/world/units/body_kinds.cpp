#include "world/units/body_kinds.h"

#include "battle/skills/anim_skill.h"
#include "world/units/body_animator.h"

REFLECT(HumanESSaveComponent) {}
REFLECT(AnimalESSaveComponent) {}
REFLECT(Human) {}
REFLECT(SpecialHuman) {}
REFLECT(素女Body) {}
REFLECT(HumanAnimal) { AUTHORED(skillNames); }
REFLECT(Animal) { AUTHORED(skillNames); }

Ref<HumanAnimator> Human::humanAnimator() const { return get<HumanAnimator>(); }

void 素女Body::onWake() {
  OnAddSkill.add(this, [](Skill* skill, int slot) {
    if (const auto animated = skill->get<DefaultAnimSkill>(); animated && slot == 0) animated->animName = "act_common";
  });
  SpecialHuman::onWake();
}
