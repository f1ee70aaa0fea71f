// Fragments that melt into an item or a skill book, and the pick of a random book.
//
//   if (const HeChengUnit* row = HeChengTable::Find("玄级功法残页")) rows = row->Synthesize(2);
#pragma once

#include <optional>

#include "battle/skill.h"
#include "data/items/item_so.h"
#include "ui/kit/award_unit.h"

namespace SkillBooks {

using Skills = std::vector<const Skill*>;

// 无类别功法 stands for every kind.
Skills 获得指定品质的技能表(SkillType skillType, int 品质);
const Skill* RandomSkill(SkillType skillType, int 品质);  // none when there is none
// Those of them that chance may give. Ask before the player pays: an empty answer is an error line.
Skills Drawable(SkillType skillType, int 品质);

// So many of the candidates, each drawn by itself, as new books in the sect's store.
AwardUnits GrantRandom(const Skills& candidates, int count, const Picture* fallbackIcon = nullptr);

}  // namespace SkillBooks

struct HeChengUnit {
  const ItemSO* 合成材料 = nullptr;
  int 合成数量 = 1;
  const ItemSO* 输出物品 = nullptr;  // none: a book of this kind and quality
  SkillType skillType = SkillType::无类别功法;
  int 功法品质 = 0;
  RECORD(HeChengUnit, 合成材料, 合成数量, 输出物品, skillType, 功法品质)

  // Pays and grants. Answers what came out, or tells the player why nothing was spent.
  std::optional<AwardUnits> Synthesize(int times) const;
};

class HeChengTable : public Asset {
  CLASS(HeChengTable, Asset)
 public:
  std::vector<HeChengUnit> 合成表;

  static const HeChengUnit* Find(std::string_view itemName);  // none for what is no fragment
};
