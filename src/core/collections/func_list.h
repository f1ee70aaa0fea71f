// Modifiers that turn a number into a new one, in the order in which they were added.
//
//   worker.mOnWorkRightTime.AddFunc(this, &FavouriteJob::Faster);      // float Faster(float time, const WorkingSpace&)
//   float time = worker.mOnWorkRightTime.Run(baseTime, space);
#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "core/game.h"

template <class T>
class FuncList {
 public:
  using Entry = Callback<float(float, const T&)>;

  template <class O, class Modifier>
  void AddFunc(O* owner, Modifier modifier) {
    *this += Entry(owner, modifier);
  }
  // The first equal one.
  template <class O, class Modifier>
  void RemoveFunc(O* owner, Modifier modifier) {
    *this -= Entry(owner, modifier);
  }
  FuncList& operator+=(Entry modifier) {
    std::erase_if(list_, [](const Entry& entry) { return !entry; });
    list_.push_back(std::move(modifier));
    ++changes_;
    return *this;
  }
  FuncList& operator-=(const Entry& modifier) {
    const auto at = std::find_if(list_.begin(), list_.end(), [&](const Entry& e) { return e.sameMethod(modifier); });
    if (at != list_.end()) {
      list_.erase(at);
      ++changes_;
    }
    return *this;
  }

  // It fails when a modifier adds or removes one meanwhile.
  float Run(float value, const T& context) const {
    const unsigned before = changes_;
    for (const Entry& entry : list_) {
      if (entry) value = entry(value, context);
      if (changes_ != before) throw std::logic_error("FuncList changed while it ran");
    }
    return value;
  }

 private:
  std::vector<Entry> list_;
  unsigned changes_ = 0;
};
