#include "disciples/property.h"

#include "core/text_utils.h"

using TextUtils::ToStringFormat;
using TextUtils::ToStringFormatAsPercentage;

namespace {

// Shown in percent.
bool IsPercentage(PropertyType type) {
  return type == PropertyType::会心倍率 || type == PropertyType::修炼速度 || type == PropertyType::建造速度;
}

bool HasNumbers(const MyVector5& offset) { return offset.x != 0 || offset.y != 0 || offset.z != 0 || offset.w != 0; }

}  // namespace

MyVector5 MyVector5::operator+(const MyVector5& other) const {
  return {x + other.x,
          y + other.y,
          z + other.z,
          w + other.w,
          lockValueIsK ? k : k + other.k,
          lockValueIsK || other.lockValueIsK};
}

template <class Visit>
void Property::EachOffset(Visit&& visit) const {
  for (const Offsets* offsets : {&perpOffsets, &tempOffsets_})
    for (const auto& [name, offset] : *offsets) visit(name, offset);
}

void Property::Calculation() {
  float x = 0, y = 0, z = 0;
  for (const Offsets* offsets : {&perpOffsets, &tempOffsets_}) {
    for (const MyVector5& offset : offsets->ValueList()) {
      if (offset.lockValueIsK) return void(value_ = offset.k);
      x += offset.x, y += offset.y, z += offset.z;
    }
  }
  float product = x * y;
  for (const Offsets* offsets : {&perpOffsets, &tempOffsets_})
    for (const MyVector5& offset : offsets->ValueList())
      if (offset.w != 0) product *= offset.w;
  value_ = z + product;
}

void Property::SetBaseValue(float value) {
  MyVector5 base = GetBaseValueVector();
  base.x = value;
  SetBaseValueVector(base);
}

const MyVector5& Property::GetBaseValueVector() const {
  static const MyVector5 none;
  const MyVector5* base = perpOffsets.Find(BaseValue);
  return base ? *base : none;
}

void Property::AddPropertyPrepOffset(std::string_view name, const MyVector5& offset) {
  perpOffsets.Set(std::string(name), offset);
  Calculation();
}

void Property::RemovePropertyPrepOffset(std::string_view name) {
  if (perpOffsets.Remove(name)) Calculation();
}

void Property::AddPropertyTempOffset(std::string_view name, const MyVector5& offset) {
  tempOffsets_.Set(std::string(name), offset);
  Calculation();
}

void Property::UpdatePropertyTempOffset(std::string_view name, const MyVector5& offset) {
  tempOffsets_.Remove(name);
  AddPropertyTempOffset(name, offset);
}

void Property::RemovePropertyTempOffset(std::string_view name) {
  if (tempOffsets_.Remove(name)) Calculation();
}

std::string Property::PartsText(const MyVector5& offset) const {
  auto amount = [this](float value) {
    return IsPercentage(propertyType) ? ToStringFormatAsPercentage(value) : ToStringFormat(value, "F2");
  };
  std::string text;
  if (offset.x != 0) text += amount(offset.x);
  // Crits are counted in points of a hundred already.
  if (offset.y != 0) text += ToStringFormatAsPercentage(offset.y, propertyType != PropertyType::会心);
  if (offset.z != 0) text += amount(offset.z);
  if (offset.w != 0) text += ToStringFormatAsPercentage(offset.w);
  return text;
}

std::string Property::GetDescription() const {
  std::string text, lock;
  EachOffset([&](const std::string& name, const MyVector5& offset) {
    if (offset.lockValueIsK && lock.empty()) lock = format("锁定为 {0}", offset.k);
    if (name == BaseValue)
      text += "基础" + (IsPercentage(propertyType) ? ToStringFormatAsPercentage(offset.x) : toText(offset.x));
    else if (HasNumbers(offset))
      text += "(" + name + PartsText(offset) + ")";
  });
  return lock.empty() ? text : lock;
}

std::vector<std::string> Property::GetDescription_2() const {
  std::vector<std::string> lines;
  EachOffset([&](const std::string& name, const MyVector5& offset) {
    if (name == BaseValue) {
      const std::string amount =
          IsPercentage(propertyType) ? TextUtils::ToStringFormatAsPercentageF1(offset.x) : toText(offset.x);
      lines.push_back("基础：" + amount);
    } else if (offset.HasTrueValue()) {
      lines.push_back(name + "：" + PartsText(offset) + (offset.lockValueIsK ? "锁定值:" + toText(offset.k) : ""));
    }
  });
  return lines;
}

Property& PropertiesDict::operator[](PropertyType type) {
  if (const Property* found = Find(type)) return const_cast<Property&>(*found);
  const auto count = static_cast<size_t>(Count());
  properties.keys.resize(count), properties.values.resize(count);
  properties.keys.push_back(type);
  return properties.values.emplace_back(type);
}

const Property* PropertiesDict::Find(PropertyType type) const {
  const auto& keys = properties.keys;
  const auto at = std::find(keys.begin(), keys.begin() + Count(), type) - keys.begin();
  return at < Count() ? &At(static_cast<int>(at)) : nullptr;
}

float PropertiesDict::Value(PropertyType type) const {
  const Property* property = Find(type);
  return property ? property->Value() : 0;
}

void PropertiesDict::Calculation() {
  for (int i = 0; i < Count(); ++i) {
    Property& property = properties.values[static_cast<size_t>(i)];
    property.propertyType = TypeAt(i);  // only the offsets are saved
    property.Calculation();
  }
}
