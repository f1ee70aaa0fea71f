// The attributes of a disciple or a beast. Every source of change writes an offset under its own name, and takes it
// back by that name:
//
//   Property& attack = record.propertiesDict[PropertyType::攻击];
//   attack.AddPropertyTempOffset("振臂一呼", {.y = 0.1f});   // a tenth of the base more
//   attack.RemovePropertyTempOffset("振臂一呼");
//
// Over all offsets: value = sum of x · sum of y · product of w + sum of z.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/collections/b_dictionary.h"

// The kinds of skills have the numbers of their SkillType.
ENUM(PropertyType, 最大生命, 攻击, 防御, 神识, 会心, 会心倍率, 修炼速度, 魅力值, 移动速度, 攻击速度, 无类别功法,
     剑类功法, 枪类功法, 弓类功法, 拳类功法, 术类功法, 生产速度, 建造速度, 终极功法冷却, 基础功法冷却, 闪避, 最大心情,
     克制伤害, 被克制伤害, 非克制关系伤害, 心情下降速度, 伤害减免, 效果抵抗, 效果命中)

struct MyVector5 {
  float x = 0;  // base
  float y = 0;  // ratio of the base
  float z = 0;  // extra, added last
  float w = 0;  // factor; 0 is none
  float k = 0;
  bool lockValueIsK = false;  // the value is k, whatever the others say
  RECORD(MyVector5, x, y, z, w, lockValueIsK, k)

  bool HasTrueValue() const { return x != 0 || y != 0 || z != 0 || w != 0 || lockValueIsK; }
  MyVector5 operator+(const MyVector5& other) const;
  std::string ToString() const;
};

struct NamedOffset {
  PropertyType type{};
  std::string name;
  MyVector5 offset;
};

class Property {
 public:
  static constexpr std::string_view BaseValue = "BaseValue";  // the name of the base offset

  Property() = default;
  explicit Property(PropertyType propertyType, float baseValue = 0, float ratio = 1, float extra = 0, float final = 1);

  PropertyType propertyType{};

  // Up to date after every call below, unless `calculationNow` puts that off. Read from a file it is 0 until
  // it is calculated.
  float Value() const { return value_; }
  void Calculation();

  float GetBaseValue() const { return GetBaseValueVector().x; }
  void SetBaseValue(float value);
  void AddBaseValue(float addValue) { SetBaseValue(GetBaseValue() + addValue); }
  const MyVector5& GetBaseValueVector() const;  // zeros when there is none
  void SetBaseValueVector(const MyVector5& value) { AddPropertyPrepOffset(BaseValue, value); }

  // Permanent ones are saved. The same name again replaces.
  const MyVector5& GetPropertyPrepOffset(std::string_view name) const { return perpOffsets.Get(name); }
  bool HasPropertyPerpOffset(std::string_view name) const { return perpOffsets.ContainsKey(name); }
  void AddPropertyPrepOffset(std::string_view name, const MyVector5& offset, bool calculationNow = true);
  void UpdatePropertyPrepOffset(std::string_view name, const MyVector5& offset, bool calculationNow = true) {
    AddPropertyPrepOffset(name, offset, calculationNow);
  }
  void RemovePropertyPrepOffset(std::string_view name, bool calculationNow = true);
  void ClearPropertyPrepOffset(bool calculationNow = true);  // the base goes too

  bool HasPropertyTempOffset(std::string_view name) const { return tempOffsets.ContainsKey(name); }
  MyVector5 GetPropertyTempOffset(std::string_view name) const {  // zeros when there is none
    const MyVector5* offset = tempOffsets.Find(name);
    return offset ? *offset : MyVector5();
  }
  void AddPropertyTempOffset(std::string_view name, const MyVector5& offset, bool calculationNow = true);
  // It becomes the last one.
  void UpdatePropertyTempOffset(std::string_view name, const MyVector5& offset, bool calculationNow = true);
  void RemovePropertyTempOffset(std::string_view name, bool calculationNow = true);
  void ClearPropertyTempOffset(bool calculationNow = true);

  Property DeepClone() const;       // a copy that is up to date
  bool IsWithin(float most) const;  // every number of every offset, and the value

  // Where the value comes from: in one line, or with a line for each offset.
  std::string GetDescription() const;
  std::vector<std::string> GetDescription_2(PropertyType shownAs) const;
  std::vector<std::string> GetDescription_2() const { return GetDescription_2(propertyType); }

 private:
  using Offsets = BDictionary<std::string, MyVector5>;
  template <class Visit>
  void EachOffset(Visit&& visit) const;

  Offsets perpOffsets, tempOffsets;
  float value_ = 0;
  bool followsPermanent_ = false;  // one that was made for a type never lags behind its permanent offsets

 public:
  RECORD(Property, perpOffsets)
};

class PropertiesDict {
 public:
  // Made as 0 when it is missing; the reference stays good.
  Property& operator[](PropertyType type);
  const Property* Find(PropertyType type) const;
  const Property* GetProperty(PropertyType type) const;  // a missing one is an error line
  bool Contains(PropertyType type) const { return Find(type); }
  float Value(PropertyType type) const;  // 0 for a missing one

  void AddProperty(PropertyType type, Property property);  // replaces in place
  void RemoveProperty(PropertyType type);
  void ClearProperty();
  void Calculation();
  PropertiesDict DeepClone() const;  // a copy that is up to date

  int Count() const { return properties.Count(); }
  PropertyType TypeAt(int position) const { return properties.KeyList()[static_cast<size_t>(position)]; }
  const Property& At(int position) const { return properties.ValueList()[static_cast<size_t>(position)]; }

 private:
  BDictionary<PropertyType, Property> properties;

 public:
  RECORD(PropertiesDict, properties)
};
