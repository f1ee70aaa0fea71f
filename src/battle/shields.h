// What takes a blow in a unit's place: amounts and layers, each given by a named source.
#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Amounts by source, used up in the order of their places. A new source takes the place that was freed last.
class Shield {
 public:
  float value() const { return value_; }
  void GetShield(std::string_view fromName, float value);
  void RemoveShield(std::string_view fromName);
  void GetDamage(float damage);
  void Calculation();

 private:
  struct Entry {
    std::string from;
    float amount = 0;
  };
  std::optional<size_t> Find(std::string_view fromName) const;
  void Free(size_t place);

  std::vector<std::optional<Entry>> valueList;
  std::vector<size_t> freed_;
  float value_ = 0;
};

// Layers of resistance, given by named sources and used up one by one.
class 计数层数 {
 public:
  int CurrentCount() const { return currentCount_; }
  void AddLayer(std::string_view key, int count);  // a known source keeps its size, and refills
  void UpdateCount(std::string_view key, int count);
  void RemoveLayer(std::string_view key, int count = 0);  // the whole source, whatever the count
  void Increase() { currentCount_ = std::min(currentCount_ + 1, maxCount_); }
  void Decrease() { currentCount_ = std::max(currentCount_ - 1, 0); }

 private:
  int* Find(std::string_view key);
  void Recalculate();

  std::vector<std::pair<std::string, int>> countList;
  int currentCount_ = 0, maxCount_ = 0;
};
