// When something last happened, and a value that goes with it, by name and period. The callers compare the time with
// the game's clock themselves: the period is only a part of the name.
//
//   if (Happened(CountTimeSystem::GetLastTime("签到", TimeType::天)).date() < NetworkTime::ToDay()) ...
//   CountTimeSystem::SetValue("签到", TimeType::天, {}, true);
#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "core/collections/b_dictionary.h"
#include "engine/base/date.h"

ENUM(TimeType, 立即 = 0, 天 = 1, 周 = 7, 月 = 31, 年 = 365, 永久 = 99999)

struct SaveTimeDataValue {
  int IntValue = 0;
  float FloatValue = 0;
  bool BoolValue = false;
  std::string StringValue;
  RECORD(SaveTimeDataValue, IntValue, FloatValue, BoolValue, StringValue)

  static SaveTimeDataValue Default() { return {}; }
};

struct SaveTimeData {
  std::string Key;
  ::TimeType TimeType = ::TimeType::立即;
  int64_t LastTime = 1;  // Unix seconds
  ::SaveTimeDataValue SaveTimeDataValue;
  RECORD(SaveTimeData, Key, TimeType, LastTime, SaveTimeDataValue)
};

class CountTimeSystem {
 public:
  using Value = SaveTimeDataValue;

  // Whatever is done to a name first makes its entry, with the given values.
  static std::string Check(std::string_view key, TimeType type, const Value& otherwise = {}) {
    return Entry(key, type, otherwise).Key;
  }
  static Date GetLastTime(std::string_view key, TimeType type, const Value& otherwise = {});
  static void UpdateLastTime(std::string_view key, TimeType type, const Value& otherwise, Date time);

  static Value GetValueTable(std::string_view key, TimeType type, const Value& otherwise = {}) {
    return Entry(key, type, otherwise).SaveTimeDataValue;
  }
  static int GetInt(std::string_view key, TimeType type, const Value& otherwise = {}) {
    return Entry(key, type, otherwise).SaveTimeDataValue.IntValue;
  }
  static float GetFloat(std::string_view key, TimeType type, const Value& otherwise = {}) {
    return Entry(key, type, otherwise).SaveTimeDataValue.FloatValue;
  }
  static bool GetBool(std::string_view key, TimeType type, const Value& otherwise = {}) {
    return Entry(key, type, otherwise).SaveTimeDataValue.BoolValue;
  }
  static std::string GetString(std::string_view key, TimeType type, const Value& otherwise = {}) {
    return Entry(key, type, otherwise).SaveTimeDataValue.StringValue;
  }

  // A flag, a number or a text, each in its own place; or all of them.
  template <class T>
  static void SetValue(std::string_view key, TimeType type, const Value& otherwise, T value) {
    Value& to = Entry(key, type, otherwise).SaveTimeDataValue;
    if constexpr (std::is_same_v<T, Value>)
      to = std::move(value);
    else if constexpr (std::is_same_v<T, bool>)
      to.BoolValue = value;
    else if constexpr (std::is_integral_v<T>)
      to.IntValue = value;
    else if constexpr (std::is_floating_point_v<T>)
      to.FloatValue = value;
    else
      to.StringValue = std::move(value);
    Save();
  }

  // All entries by name and period: "签到_天".
  static const BDictionary<std::string, SaveTimeData>& esData();
  static void Save();

 private:
  static SaveTimeData& Entry(std::string_view key, TimeType type, const Value& otherwise);
};
