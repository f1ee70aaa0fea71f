// A list that can be a value of a dictionary or of another list, and that tells when it changes.
#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "core/game.h"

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

  auto begin() { return value.begin(); }
  auto end() { return value.end(); }
  auto begin() const { return value.begin(); }
  auto end() const { return value.end(); }
};
