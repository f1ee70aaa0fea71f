/*
 * Registers the kinds of units and their save records for reflection, and finds a human's
 * animator.
 */
#include "world/units/body_kinds.h"

#include "world/units/body_animator.h"

REFLECT(HumanESSaveComponent) {}
REFLECT(AnimalESSaveComponent) {}
REFLECT(Human) {}
REFLECT(SpecialHuman) {}
REFLECT(HumanAnimal) { AUTHORED(skillNames); }
REFLECT(Animal) { AUTHORED(skillNames); }

Ref<HumanAnimator> Human::humanAnimator() const { return get<HumanAnimator>(); }
