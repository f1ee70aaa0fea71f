/*
 * Picks skill books by kind and quality, and turns fragments into a fixed item or into random
 * books. Synthesize works on one row of the table: it pays through PayOrTell and, for books, draws
 * through Drawable and GrantRandom.
 */
#include "economy/items/synthesis.h"

#include "core/other_tool.h"
#include "data/tables/prefab_manager.h"
#include "disciples/skill_system.h"
#include "ui/kit/asking.h"

namespace SkillBooks {

Skills 获得指定品质的技能表(SkillType skillType, int 品质) {
  Skills found;
  for (const Skill* skill : PrefabManager::skills)
    if (skill->quality == 品质 && (skillType == SkillType::无类别功法 || skill->skillType == skillType))
      found.push_back(skill);
  return found;
}

const Skill* RandomSkill(SkillType skillType, int 品质) {
  return OtherTool::RandomPick(获得指定品质的技能表(skillType, 品质));
}

Skills Drawable(SkillType skillType, int 品质) {
  Skills found = 获得指定品质的技能表(skillType, 品质);
  std::erase_if(found, [](const Skill* skill) { return !skill->能否被抽取; });
  if (found.empty()) logError("品质{0}的{1}不能被抽取", 品质, skillType);
  return found;
}

AwardUnits GrantRandom(const Skills& candidates, int count, const Picture* fallbackIcon) {
  AwardUnits rows;
  // Each draw is made from the full list, so the same book can come up twice. No candidates or a
  // count of 0 gives no rows and no save; otherwise one Save covers all the books.
  while (!candidates.empty() && count-- > 0) {
    const Skill& skill = *OtherTool::RandomPick(candidates);
    SkillSystem::singleton()->AddSkillData(skill.SkillName(), 1, false);
    rows.push_back(BookCell(skill));
    if (!skill.icon) rows.back().icon = fallbackIcon;
  }
  if (!rows.empty()) SkillSystem::singleton()->Save();
  return rows;
}

}  // namespace SkillBooks

std::optional<AwardUnits> HeChengUnit::Synthesize(int times) const {
  // A row that needs 5 fragments, made 3 times, costs 15.
  const Cost fragments = Cost(合成材料->Name, 合成数量).Times(times);
  if (输出物品) {
    if (!PayOrTell(fragments)) return std::nullopt;
    return ItemWithCountEx::ToAwardUnits(ItemList(输出物品->Name, times));
  }
  const auto candidates = SkillBooks::Drawable(skillType, 功法品质);
  // Checked before paying, so fragments aren't spent when there is no book to give.
  if (candidates.empty()) return TellPlayer("没有可以合成的功法"), std::nullopt;
  if (!PayOrTell(fragments)) return std::nullopt;
  return SkillBooks::GrantRandom(candidates, times);
}

REFLECT(HeChengTable) { AUTHORED(合成表); }

const HeChengUnit* HeChengTable::Find(std::string_view itemName) {
  // Answers the first match, as a pointer into the table's own list.
  for (const HeChengUnit& row : PrefabManager::heChengTable()->合成表)
    if (row.合成材料->Name == itemName) return &row;
  return nullptr;
}
