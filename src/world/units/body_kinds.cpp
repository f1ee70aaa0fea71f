#include "world/units/body_kinds.h"

#include "battle/skill.h"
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
  // TODO: DefaultAnimSkill - OnAddSkill: in slot 0 its animName becomes "act_common"
  SpecialHuman::onWake();
}
