/*
 * Computes an attribute from named offsets and explains the result to the player. Permanent and
 * temporary offsets sit in two lists that are read in that order, the base being a permanent
 * offset under a reserved name. Calculation folds both lists into a cached value, which the
 * setters refresh unless told to wait. PropertiesDict holds one such property for each type and
 * can recalculate or copy them together.
 */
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

// Zeros are left out. The ratio is in percent for each type, because it is a share of the base; x
// and z follow the type's own format.
std::string PartsText(const MyVector5& offset, PropertyType type) {
  auto amount = [type](float value) {
    return IsPercentage(type) ? ToStringFormatAsPercentage(value) : ToStringFormat(value, "F2");
  };
  std::string text;
  if (offset.x != 0) text += amount(offset.x);
  // Crits are counted in points of a hundred already.
  if (offset.y != 0) text += ToStringFormatAsPercentage(offset.y, type != PropertyType::会心);
  if (offset.z != 0) text += amount(offset.z);
  if (offset.w != 0) text += "×" + toText(offset.w, "F2");
  return text;
}

}  // namespace

// A lock on the left wins and keeps its k, even against another lock. Otherwise the two k are
// summed, and a lock on the right carries over.
MyVector5 MyVector5::operator+(const MyVector5& other) const {
  return {x + other.x,
          y + other.y,
          z + other.z,
          w + other.w,
          lockValueIsK ? k : k + other.k,
          lockValueIsK || other.lockValueIsK};
}

std::string MyVector5::ToString() const {
  return format("( {0},{1}, {2}, {3}, (lock: {4} {5}) )", x, y, z, w, lockValueIsK, k);
}

// The defaults make the base count as it is: 50 alone gives 50 · 1 · 1 + 0 = 50.
Property::Property(PropertyType propertyType, float baseValue, float ratio, float extra, float final)
    : propertyType(propertyType), followsPermanent_(true) {
  SetBaseValueVector({baseValue, ratio, extra, final});
}

template <class Visit>
void Property::EachOffset(Visit&& visit) const {
  for (const Offsets* offsets : {&perpOffsets, &tempOffsets})
    for (const auto& [name, offset] : *offsets) visit(name, offset);
}

// A base of {100, 1, 0, 1} with offsets of y 0.1, z 5 and w 2 gives 100 · 1.1 · 2 + 5 = 225. The 1
// in the sum of y comes from the base offset: when that is gone, an x of 10 by itself gives 0.
void Property::Calculation() {
  float x = 0, y = 0, z = 0;
  for (const Offsets* offsets : {&perpOffsets, &tempOffsets}) {
    for (const MyVector5& offset : offsets->ValueList()) {
      // The first lock found ends the search, so a permanent one beats a temporary one, and within
      // a list the earlier beats the later.
      if (offset.lockValueIsK) {
        value_ = offset.k;
        return;
      }
      x += offset.x;
      y += offset.y;
      z += offset.z;
    }
  }
  // The factors wait for a second pass, because x and y must be summed completely first. A w of 0
  // is skipped, or one plain offset would wipe out the product.
  float product = x * y;
  for (const Offsets* offsets : {&perpOffsets, &tempOffsets})
    for (const MyVector5& offset : offsets->ValueList())
      if (offset.w != 0) product *= offset.w;
  value_ = z + product;
}

// The ratio, extra and factor of the base stay. Where there is no base offset they are zeros, so x
// counts for nothing until some offset brings a ratio.
void Property::SetBaseValue(float value) {
  MyVector5 base = GetBaseValueVector();
  base.x = value;
  SetBaseValueVector(base);
}

const MyVector5& Property::GetBaseValueVector() const {
  // Static, so that the returned reference stays good when there is no base.
  static const MyVector5 none;
  const MyVector5* base = perpOffsets.Find(BaseValue);
  return base ? *base : none;
}

void Property::AddPropertyPrepOffset(std::string_view name, const MyVector5& offset, bool calculationNow) {
  perpOffsets.Set(std::string(name), offset);
  // A property made for a type recalculates here even when calculationNow is false; putting it off
  // works for a default-made one.
  if (calculationNow || followsPermanent_) Calculation();
}

void Property::RemovePropertyPrepOffset(std::string_view name, bool calculationNow) {
  const bool removed = perpOffsets.Remove(name);
  if (calculationNow || (removed && followsPermanent_)) Calculation();
}

void Property::ClearPropertyPrepOffset(bool calculationNow) {
  perpOffsets.Clear();
  if (calculationNow) Calculation();
}

void Property::AddPropertyTempOffset(std::string_view name, const MyVector5& offset, bool calculationNow) {
  tempOffsets.Set(std::string(name), offset);
  if (calculationNow) Calculation();
}

// The place in the list matters: the first lock wins, and the descriptions follow the same order.
void Property::UpdatePropertyTempOffset(std::string_view name, const MyVector5& offset, bool calculationNow) {
  tempOffsets.Remove(name);
  AddPropertyTempOffset(name, offset, calculationNow);
}

void Property::RemovePropertyTempOffset(std::string_view name, bool calculationNow) {
  // When the name is not there nothing is recalculated, so this can't be used to bring a postponed
  // value up to date.
  if (tempOffsets.Remove(name) && calculationNow) Calculation();
}

void Property::ClearPropertyTempOffset(bool calculationNow) {
  tempOffsets.Clear();
  if (calculationNow) Calculation();
}

Property Property::DeepClone() const {
  Property clone = *this;
  // The copied value may lag behind the offsets if a calculation was put off; the original stays
  // as it was.
  clone.Calculation();
  return clone;
}

// The limit itself is already too much. NaN fails as well, since no comparison with it is true. k
// is tested even where nothing is locked.
bool Property::IsWithin(float most) const {
  bool within = std::abs(value_) < most;
  EachOffset([&](const std::string&, const MyVector5& offset) {
    for (float number : {offset.x, offset.y, offset.z, offset.w, offset.k}) within &= std::abs(number) < most;
  });
  return within;
}

// A lock replaces the whole text. The offsets are visited in the order that Calculation uses, so
// the k shown is the one in force.
std::string Property::GetDescription() const {
  std::string text, lock;
  EachOffset([&](const std::string& name, const MyVector5& offset) {
    if (offset.lockValueIsK && lock.empty()) lock = format("锁定为 {0}", offset.k);
    if (name == BaseValue)
      text += "基础" + (IsPercentage(propertyType) ? ToStringFormatAsPercentage(offset.x) : toText(offset.x));
    else if (HasNumbers(offset))
      text += "(" + name + PartsText(offset, propertyType) + ")";
  });
  return lock.empty() ? text : lock;
}

// Unlike the one-line text, a lock is added to the line of its own offset and the others stay.
// shownAs changes the format, not the numbers.
std::vector<std::string> Property::GetDescription_2(PropertyType shownAs) const {
  std::vector<std::string> lines;
  EachOffset([&](const std::string& name, const MyVector5& offset) {
    if (name == BaseValue) {
      const std::string amount =
          IsPercentage(shownAs) ? TextUtils::ToStringFormatAsPercentageF1(offset.x) : toText(offset.x);
      lines.push_back("基础：" + amount);
    } else if (offset.HasTrueValue()) {
      const std::string lock = offset.lockValueIsK ? "锁定值:" + toText(offset.k) : "";
      lines.push_back(name + "：" + PartsText(offset, shownAs) + lock);
    }
  });
  return lines;
}

Property& PropertiesDict::operator[](PropertyType type) {
  // A missing one starts with base 0 and ratio 1, so a base set later counts at once.
  return properties.Get(type, [type] { return Property(type); });
}

const Property* PropertiesDict::Find(PropertyType type) const { return properties.Find(type); }

// The error line doesn't stop the call: a missing type still gives null, which the caller must
// test.
const Property* PropertiesDict::GetProperty(PropertyType type) const {
  if (!Contains(type)) logError("{0} 不存在", type);
  return Find(type);
}

float PropertiesDict::Value(PropertyType type) const {
  const Property* property = Find(type);
  return property ? property->Value() : 0;
}

void PropertiesDict::AddProperty(PropertyType type, Property property) { properties.Set(type, std::move(property)); }
void PropertiesDict::RemoveProperty(PropertyType type) { properties.Remove(type); }
void PropertiesDict::ClearProperty() { properties.Clear(); }

// Settles whatever was put off, so many offsets can be written first and counted once.
void PropertiesDict::Calculation() {
  for (auto [type, property] : properties) {
    property.propertyType = type;  // only the offsets are saved
    property.Calculation();
  }
}

PropertiesDict PropertiesDict::DeepClone() const {
  PropertiesDict clone = *this;
  clone.Calculation();
  return clone;
}
