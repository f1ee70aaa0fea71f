/*
 * Gives a record new skill books, either a certain one or one drawn by weighted quality.
 */
#include "modes/cultivators.h"

#include "battle/fight/fighters.h"
#include "battle/skill.h"
#include "core/other_tool.h"

void Cultivators::Teach(CharacterData& record, int slot, const Skill& skill) {
  record.ReplaceSkillData(slot, std::make_shared<SkillData>(SkillData{.skillName = skill.SkillName()}));
}

void Cultivators::TeachAnyBook(CharacterData& record, Random& random) {
  // Draws 0 to 3 and so quality 1 to 4, weighted 40, 30, 20 and 10 percent.
  const int quality = 1 + OtherTool::RandomSequence({0.4f, 0.3f, 0.2f, 0.1f}, random);
  if (const Skill* skill = Fighters::PickSkill(random, quality)) Teach(record, 1, *skill);
}
