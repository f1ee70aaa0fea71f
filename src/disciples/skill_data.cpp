/*
 * A book holds its skill by name, and what its template says is looked up at each call, with a
 * fixed answer where there is none. Enchantments work alike: a row name and a rolled value, from
 * which text and type are read. SetUpgrade and AddEnchantEffect change the book before they raise
 * the event, so listeners find the new state; saving is left to the caller.
 */
#include "disciples/skill_data.h"

#include "battle/skill.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "engine/base/random.h"

EnchantEffect EnchantEffect::RandomGet(Random& random) {
  const auto& table = DataManager::EnchantEffectConfigData;
  const EnchantEffectConfig& row = table.At(randomInt(0, table.Count()));
  // The upper bound is left out of the draw, hence the + 1: with Args of 5 and 10, a 10 can come
  // up.
  return {row.ID, static_cast<float>(random.next(row.Args.at(0), row.Args.at(1) + 1))};
}

std::string EnchantEffect::Effect() const {
  const EnchantEffectConfig* row = DataManager::EnchantEffectConfigData.Find(name);
  // A name without a row is shown as it stands.
  return row ? format(row->Effect, value) : name;
}

int EnchantEffect::Type() const {
  const EnchantEffectConfig* row = DataManager::EnchantEffectConfigData.Find(name);
  return row ? row->Type : Gone;
}

void SkillData::SetUpgrade(int value) {
  upgrade = value;
  OnUpgradeChange(static_cast<float>(value));
}

void SkillData::AddEnchantEffect(const EnchantEffect& effect) {
  enchantEffectList.push_back(effect);
  OnAddEnchantEffect();
}

const Skill* SkillData::Template() const { return PrefabManager::skills[skillName]; }

技能类型 SkillData::GetMyType() const {
  const Skill* skill = Template();
  return skill ? skill->技能类型 : 技能类型::技能;
}
SkillType SkillData::GetMySkillType() const {
  const Skill* skill = Template();
  return skill ? skill->skillType : SkillType::无类别功法;
}
Picture* SkillData::GetMySkillTypeSprite() const {
  const Skill* skill = Template();
  return skill ? skill->typeSprite : nullptr;
}
灵根Type SkillData::Get灵根Type() const {
  const Skill* skill = Template();
  return skill ? skill->灵根Type : 灵根Type::无;
}
int SkillData::GetQuality() const {
  const Skill* skill = Template();
  return skill ? skill->quality : 1;
}
Picture* SkillData::GetMyIcon() const {
  const Skill* skill = Template();
  return skill ? skill->icon : nullptr;
}
