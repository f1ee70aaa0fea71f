/*
 * Binds a skill to its book and its unit and works out its cooldown. OnInit listens to the book,
 * OnAdd to the unit's character, and news from either side leads to FlushCDInterval, which
 * computes the interval afresh from atkInterval, so nothing piles up. Offsets needs only a book,
 * no unit, and turns its enchantments into named changes of attributes.
 */
#include "battle/skill.h"

#include "battle/character.h"
#include "disciples/character_data.h"
#include "engine/draw/picture.h"
#include "world/units/body.h"

REFLECT(Skill) {
  AUTHORED(能否被抽取, damageType, skillType, 灵根Type, 技能类型, icon, typeSprite, atkInterval, 首次释放技能前CD,
           quality, maxUpgrade, defaultValue, upgradeValue, describe, aiArgs, 有自己的释放UI特效);
}

namespace {

constexpr std::string_view placeholder = "还没初始化";

// The attributes that an enchantment changes. 磐石 keeps the name under which books have it, but defence would stop no
// blow; a passive book has no cooldown itself, but its reader has.
std::vector<PropertyType> AttributesOf(const EnchantEffect& effect, bool passive) {
  if (effect.name == "防御") return {PropertyType::最大生命};
  const int type = effect.Type();
  if (type == EnchantEffect::Cooldown && passive) return {PropertyType::基础功法冷却, PropertyType::终极功法冷却};
  // An effect that is gone, or whose name is no PropertyType, changes nothing and gives an empty
  // list.
  const auto own = type == EnchantEffect::Gone ? std::nullopt : enumNamed<PropertyType>(effect.name);
  return own ? std::vector{*own} : std::vector<PropertyType>{};
}

MyVector5 OffsetOf(const EnchantEffect& effect) {
  // Percentages become parts: a cooldown of 20 gives y = -0.2, a ratio of 15 gives y = 0.15. Other
  // effects go into x, where 5 becomes 0.05, except that 会心 keeps its 5.
  if (effect.Type() == EnchantEffect::Cooldown) return {.y = -effect.value / 100};
  if (effect.Type() == EnchantEffect::Ratio) return {.y = effect.value / 100};
  return {.x = effect.name == "会心" ? effect.value : effect.value / 100};
}

}  // namespace

void Skill::onWake() {
  if (!skillData) skillData = std::make_shared<SkillData>(SkillData{.skillName = std::string(placeholder)});
}

void Skill::onDestroy() {
  if (!skillData) return;
  // The book is shared and may outlive this skill, so it must not keep calling it.
  skillData->OnUpgradeChange.remove(this, &Skill::OnUpGradeChange);
  skillData->OnAddEnchantEffect.remove(this, &Skill::FlushCDInterval);
}

const std::string& Skill::SkillName() const {
  return skillData && skillData->skillName != placeholder ? skillData->skillName : object().name;
}

float Skill::Value() const { return CalculateDamage(skillData->upgrade); }

void Skill::OnInit(const std::shared_ptr<SkillData>& data) {
  skillData = data;
  // Clearing drops the listeners of whichever skill had the book before, so a book reports to one
  // skill at a time.
  data->OnUpgradeChange.clear();
  data->OnUpgradeChange.add(this, &Skill::OnUpGradeChange);
  data->OnAddEnchantEffect.clear();
  data->OnAddEnchantEffect.add(this, &Skill::FlushCDInterval);
}

void Skill::OnAdd(int index, Body* body) {
  myIndex = index;
  self = body;
  // self and cd must be set before FlushCDInterval, which reads the one and changes the interval
  // of the other.
  cd = Countdown(atkInterval);
  self->character()->OnSkillCDChange.add(this, &Skill::FlushCDInterval);
  FlushCDInterval();
}

void Skill::OnRemove() { self->character()->OnSkillCDChange.remove(this, &Skill::FlushCDInterval); }

// Percentages are summed before they are applied: with atkInterval 4, effects of 10 and 15 and a
// factor of 0.9 the interval is 4 * 0.75 * 0.9 = 2.7. A sum above 100 stops at zero instead of
// going negative. The talent 普攻大师 sets 0.2 whatever the rest says.
void Skill::FlushCDInterval() {
  const CharacterData& owner = *self->characterData();
  const PropertyType factor = self->SecondSkill() == this ? PropertyType::终极功法冷却 : PropertyType::基础功法冷却;
  float shorter = 0;  // percent
  for (const EnchantEffect& effect : skillData->enchantEffectList)
    shorter += effect.Type() == EnchantEffect::Cooldown ? effect.value : 0;
  cd.interval = owner.HasTalent("普攻大师")
                    ? 0.2f
                    : atkInterval * std::max(0.0f, 1 - shorter / 100) * owner.GetPropertyValue(factor);
}

std::vector<NamedOffset> Skill::Offsets(const SkillData& book, int) const {
  std::vector<NamedOffset> offsets;
  // Counts enchantments, not offsets, and also those that change nothing. Two equal enchantments
  // thus get different names, while the two cooldown offsets of a passive book share a number and
  // differ by attribute.
  for (int number = 1; const EnchantEffect& effect : book.enchantEffectList) {
    for (PropertyType attribute : AttributesOf(effect, 技能类型 == 技能类型::被动))
      offsets.push_back({attribute, format("{0}{1}{2}", book.skillName, attribute, number), OffsetOf(effect)});
    ++number;
  }
  return offsets;
}

void Skill::CopyFrom(const Skill* source) {
  if (!source) return;
  能否被抽取 = source->能否被抽取;
  damageType = source->damageType;
  skillType = source->skillType;
  灵根Type = source->灵根Type;
  技能类型 = source->技能类型;
  icon = source->icon;
  atkInterval = source->atkInterval;
  quality = source->quality;
  maxUpgrade = source->maxUpgrade;
  defaultValue = source->defaultValue;
  upgradeValue = source->upgradeValue;
  describe = source->describe;
  aiArgs = source->aiArgs;
  // Must follow the copy of aiArgs, which would overwrite it. A source with an interval of 0.5 and
  // a holding time of 1 passes on 0.5.
  if (source->self) aiArgs.holdingTime = source->holdingTime();  // a template has no cooldown to bound it
}
