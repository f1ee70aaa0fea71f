// 素女 plays her main skill in a way of her own.
#include "battle/skills/anim_skill.h"
#include "world/units/body_kinds.h"

class 素女Body : public SpecialHuman {
  CLASS(素女Body, SpecialHuman)
 public:
  void onWake() override {
    OnAddSkill.add(this, [](Skill* skill, int slot) {
      if (const auto animated = skill->get<DefaultAnimSkill>(); animated && slot == 0)
        animated->animName = "act_common";
    });
    SpecialHuman::onWake();
  }
};
REFLECT(素女Body) {}
