// Modifiers that turn a number into a new one, in the order in which they were added.
//
//   worker.mOnWorkRightTime.AddFunc(this, &FavouriteJob::Faster);      // float Faster(float time, const WorkingSpace&)
//   float time = worker.mOnWorkRightTime.Run(baseTime, space);
#pragma once

#include <vector>

#include "core/game.h"

template <class T>
class FuncList {
 public:
  template <class O, class Modifier>
  void AddFunc(O* owner, Modifier modifier) {
    std::erase_if(list_, [](const Entry& entry) { return !entry; });
    list_.emplace_back(owner, modifier);
  }
  // The first equal one.
  template <class O, class Modifier>
  void RemoveFunc(O* owner, Modifier modifier) {
    const Entry searched(owner, modifier);
    for (auto at = list_.begin(); at != list_.end(); ++at)
      if (at->sameMethod(searched)) return void(list_.erase(at));
  }
  // Modifiers must not add or remove any meanwhile.
  float Run(float value, const T& context) const {
    for (const Entry& entry : list_)
      if (entry) value = entry(value, context);
    return value;
  }

 private:
  using Entry = Callback<float(float, const T&)>;
  std::vector<Entry> list_;
};
