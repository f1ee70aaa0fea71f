/*
 * Lets a trait instance lend its unit temporary attribute offsets and take them back, and words a
 * trait's offsets as text. Give notes each offset by attribute and name, and TakeBack walks those
 * notes, both when the unit loses the trait and when the instance is destroyed. OnAdd has to come
 * before Give, because it sets the unit that Give works on.
 */
#include "disciples/traits.h"

#include "battle/character.h"
#include "core/text_utils.h"
#include "disciples/character_data.h"

REFLECT(ICharacterEffect) { AUTHORED(data); }
REFLECT(Personality) {}
REFLECT(Talent) {}

void ICharacterEffect::OnAdd(Character& character) {
  self = &character;
  // Kept beside the unit, so that TakeBack can still reach the attributes when self no longer
  // points to a unit.
  record_ = character.data;
  isAdd = true;
}

void ICharacterEffect::OnRemove(Character&) {
  TakeBack();
  isAdd = false;
}

void ICharacterEffect::Give(PropertyType type, std::string_view name, const MyVector5& offset) {
  self->AddPropertyTempOffset(type, name, offset);
  const std::pair given(type, std::string(name));
  // The same type and name given again is noted once, so it is also taken back once.
  if (std::ranges::find(given_, given) == given_.end()) given_.push_back(given);
}

void ICharacterEffect::TakeBack() {
  // The exchange empties the list first, so a second call, such as onDestroy after OnRemove, finds
  // nothing to do.
  for (const auto& [type, name] : std::exchange(given_, {})) {
    if (self)
      self->RemovePropertyTempOffset(type, name);
    else
      record_->propertiesDict[type].RemovePropertyTempOffset(name);
  }
}

namespace {

// Attributes that start from a value of the disciple's own, so that a ratio says what it is a ratio of.
bool HasOwnStart(PropertyType type) {
  switch (type) {
    case PropertyType::修炼速度:
    case PropertyType::剑类功法:
    case PropertyType::枪类功法:
    case PropertyType::弓类功法:
    case PropertyType::拳类功法:
    case PropertyType::术类功法:
    case PropertyType::生产速度:
    case PropertyType::建造速度:
    case PropertyType::终极功法冷却:
    case PropertyType::基础功法冷却:
    case PropertyType::克制伤害:
    case PropertyType::被克制伤害:
    case PropertyType::非克制关系伤害:
    case PropertyType::心情下降速度:
      return false;
    default:
      return true;
  }
}

}  // namespace

std::string CharacterEffectOffsetData::GetDescription() const {
  if (!DefaultDescription.empty()) return DefaultDescription;
  std::string text;
  for (int i = 0; i < offsetDict.Count(); ++i) {
    const PropertyType type = offsetDict.TypeAt(i);
    const MyVector5& offset = offsetDict.At(i).GetBaseValueVector();
    if (!offset.HasTrueValue()) continue;

    const std::string name(nameOf(type));
    const bool percentage = type == PropertyType::闪避 || type == PropertyType::会心倍率;
    auto amount = [&](float value) {
      return percentage ? TextUtils::ToStringFormatAsPercentage(value) : TextUtils::ToStringFormat(value);
    };
    if (offset.lockValueIsK) text += name + " 永久为" + (percentage ? amount(offset.k) : toText(offset.k));
    if (offset.x != 0) text += name + amount(offset.x);
    // A ratio on 会心倍率 reads 初始会心倍率, while one on 修炼速度 goes without the prefix.
    if (offset.y != 0)
      text += (HasOwnStart(type) ? "初始" : "") + name + TextUtils::ToStringFormatAsPercentage(offset.y);
    if (offset.z != 0) text += "额外" + name + TextUtils::ToStringFormat(offset.z);
    if (offset.w != 0) text += "最终" + name + TextUtils::ToStringFormatAsPercentage(offset.w);
    text += " ";
  }
  return text;
}
