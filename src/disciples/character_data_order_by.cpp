/*
 * Turns a disciple into one whole number for the order asked for, and sorts by it. For the order
 * by strength that number is the combat power, which is worked out from base values, growth, books
 * and traits, so the same figure serves windows and sorting. Nothing here changes a record.
 */
#include "disciples/character_data_order_by.h"

#include "battle/skill.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "disciples/traits.h"

namespace CharacterDataOrderBy {
namespace {

// Health weighs a tenth of the other attributes: 100 of it add 10, while 100 attack add 100.
constexpr float 生命权重 = 0.1f, 攻击权重 = 1, 神识权重 = 1, 防御权重 = 1, 功法权重 = 3, 资质权重 = 5;

int Key(const CharacterData& data, 排序类型 type) {
  const int realm = static_cast<int>(data.stage.stageNum), quality = static_cast<int>(data.角色的品质);
  switch (type) {
    case 排序类型::默认:
      // Packs three ranks into one number, the realm weighing most: realm 2, level 3, quality 4
      // give 2034. The ranks stay apart as long as level * 10 + quality is below 1000.
      return realm * 1000 + data.stage.level * 10 + quality;
    case 排序类型::境界:
      return realm * 1000 + data.stage.level;
    case 排序类型::品质:
      return quality;
    case 排序类型::灵根:
      return static_cast<int>(data.灵根);
    case 排序类型::战力:
      return 角色战斗力(data);
    case 排序类型::武器: {
      const SkillData* book = data.MainBook();
      // Whoever has no main book is sorted with the books without a category.
      return static_cast<int>(book ? book->GetMySkillType() : SkillType::无类别功法);
    }
    case 排序类型::不排序:
      // Equal keys for everybody, so Sort returns the list in the order it came.
      break;
  }
  return 0;
}

// Quality times 5 times the overall level: a trait of quality 2 at overall level 10 adds 100.
// Names without a template add nothing.
void AddTraits(float& power, const std::vector<std::string>& names, const auto& templates, int allLevel) {
  for (const std::string& name : names)
    if (const ICharacterEffect* trait = templates[name])
      power += static_cast<float>(trait->Quality()) * 资质权重 * static_cast<float>(allLevel);
}

}  // namespace

// An order that the enumeration does not have gives an empty list, not the unsorted one. The
// entries must not be null.
List Sort(const List& characterData, 排序类型 type) {
  if (!enumerationOf(type).has(static_cast<int>(type))) return {};
  std::vector<std::pair<int, size_t>> order;
  order.reserve(characterData.size());
  // The key is worked out once per disciple, not at each comparison. It is negated to put the
  // highest first, and the index settles ties: keys 5, 9, 5 become (-5,0), (-9,1), (-5,2), and so
  // the order 1, 0, 2.
  for (size_t i = 0; i < characterData.size(); ++i) order.push_back({-Key(*characterData[i], type), i});
  std::sort(order.begin(), order.end());
  List sorted;
  sorted.reserve(order.size());
  for (const auto& [key, at] : order) sorted.push_back(characterData[at]);
  return sorted;
}

int 角色战斗力(const CharacterData& data) {
  const auto growth =
      CharacterData::GrowthAt(data.stage.level, data.stage.stageNum, data.GrowthRatio_level, data.GrowthRatio);
  // Rebuilds the growth from the base value, leaving out whatever else has been added. Awakening
  // comes before the factors: base 100 at awakening level 1 is 120, and a level factor of 1.1
  // makes it 132.
  auto grown = [&](PropertyType type) {
    const float base = data.GetPropertyBaseValue(type);
    float value = base + CharacterData::AwakeningBonus(base, data.AwakeningLevel);
    if (growth.level != 0) value *= growth.level;
    if (growth.stage > 0) value *= growth.stage;
    return value;
  };
  float power = grown(PropertyType::最大生命) * 生命权重;
  power += grown(PropertyType::攻击) * 攻击权重;
  power += grown(PropertyType::神识) * 神识权重;
  power += grown(PropertyType::防御) * 防御权重;

  for (const auto& [slot, book] : data.skillNames) {
    const Skill* skill = book ? book->Template() : nullptr;
    if (!skill) continue;
    // Quality 3 at upgrade 2 adds 3 * 2 * 3 = 18.
    power += static_cast<float>(skill->quality * book->upgrade) * 功法权重;
    for (const EnchantEffect& effect : book->enchantEffectList) power += effect.value * 100;
  }
  const int allLevel = data.stage.AllLevel();
  AddTraits(power, data.talents, PrefabManager::talents, allLevel);
  AddTraits(power, data.personalities, PrefabManager::personalities, allLevel);
  return toInt(std::floor(power));
}

std::string 角色战斗力Str(const CharacterData& characterData) {
  return format("战斗力：{0}", 角色战斗力(characterData));
}

}  // namespace CharacterDataOrderBy
