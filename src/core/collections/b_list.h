// A list that can be a value of a dictionary or of another list, and that tells when it changes.
#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "core/game.h"
#include "engine/files/json.h"

template <class T>
class BList {
 public:
  std::vector<T> value;  // may be read and changed directly, without a notice
  Event<void()> OnValueChanged;
  RECORD(BList, value)

  int Count() const { return static_cast<int>(value.size()); }
  // Grows until there is such an element.
  T& operator[](int index) {
    if (index < 0) throw std::out_of_range("BList");
    if (index >= Count()) value.resize(static_cast<size_t>(index) + 1);
    return value[static_cast<size_t>(index)];
  }
  const T& operator[](int index) const { return value.at(static_cast<size_t>(index)); }

  void Add(T item) {
    value.push_back(std::move(item));
    OnValueChanged();
  }
  void Remove(const T& item) {
    if (auto at = std::find(value.begin(), value.end(), item); at != value.end()) value.erase(at);
    OnValueChanged();
  }
  void RemoveAt(int index) {
    if (index < 0 || index >= Count()) throw std::out_of_range("BList::RemoveAt");
    value.erase(value.begin() + index);
    OnValueChanged();
  }
  void Clear() {
    value.clear();
    OnValueChanged();
  }

  // The list must keep its length meanwhile.
  template <class Action>
  void Foreach(Action&& action) {
    for (size_t i = 0, count = value.size(); i < count; ++i) {
      action(value[i]);
      if (value.size() != count) throw std::logic_error("BList changed during Foreach");
    }
  }

  // A bare JSON array; any other text throws.
  std::string ToJson() const { return toJson(value); }
  static BList FromJson(std::string_view json) {
    BList list;
    const std::string wrong = fromJson(json, valueType<std::vector<T>>(), &list.value);
    if (!wrong.empty()) throw std::invalid_argument(wrong);
    return list;
  }

  auto begin() { return value.begin(); }
  auto end() { return value.end(); }
  auto begin() const { return value.begin(); }
  auto end() const { return value.end(); }
};
