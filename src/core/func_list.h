// Modifiers that turn a number into a new one, in the order in which they were added.
//
//   worker.mOnWorkRightTime.AddFunc(this, &FavouriteJob::Faster);      // float Faster(float time, const WorkingSpace&)
//   float time = worker.mOnWorkRightTime.Run(baseTime, space);
#pragma once

#include <cstring>
#include <vector>

#include "core/game.h"

template <class T>
class FuncList {
 public:
  template <class O>
  void AddFunc(O* object, float (O::*modifier)(float, const T&)) {
    list_.push_back(MakeEntry(object, modifier));
  }
  // The first equal one.
  template <class O>
  void RemoveFunc(O* object, float (O::*modifier)(float, const T&)) {
    const Entry searched = MakeEntry(object, modifier);
    for (auto at = list_.begin(); at != list_.end(); ++at) {
      if (at->object != searched.object || std::memcmp(at->modifier, searched.modifier, sizeof at->modifier) != 0)
        continue;
      list_.erase(at);
      return;
    }
  }
  // Modifiers must not add or remove any meanwhile.
  float Run(float value, const T& context) const {
    for (const Entry& entry : list_)
      if (!entry.owner.slot || alive(entry.owner)) value = entry.call(entry, value, context);
    return value;
  }

 private:
  struct Entry {
    EntityId owner;
    void* object = nullptr;
    char modifier[2 * sizeof(void*)] = {};
    float (*call)(const Entry&, float, const T&) = nullptr;
  };

  template <class O>
  static Entry MakeEntry(O* object, float (O::*modifier)(float, const T&)) {
    Entry entry;
    entry.owner = engine::detail::ownerOf(object);
    entry.object = object;
    std::memcpy(entry.modifier, &modifier, sizeof modifier);
    entry.call = [](const Entry& entry, float value, const T& context) {
      float (O::*modifier)(float, const T&);
      std::memcpy(&modifier, entry.modifier, sizeof modifier);
      return (static_cast<O*>(entry.object)->*modifier)(value, context);
    };
    return entry;
  }

  std::vector<Entry> list_;
};
