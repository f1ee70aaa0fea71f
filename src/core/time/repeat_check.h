// Remembers whom it met: a blow hits each target once, or once per interval of game time.
//
//   if (!hit.Item(target)) target->Suffer(damage);
#pragma once

#include <stdexcept>
#include <vector>

#include "core/game.h"

template <class T>
class RepeatCheck {
 public:
  float interval = -1;  // above 0: after this many seconds a meeting is new again

  // Whether this is a repeat; a new meeting is noted. The very first one can be told to count as a repeat.
  bool Item(const T& item, bool ignoreFirstTime = false) {
    const bool first = !ContainsKey(item), repeat = Check(item, ignoreFirstTime);
    if (first || !repeat) FlushTime(item);
    return repeat;
  }
  // The same answer without noting anything.
  bool Check(const T& item, bool ignoreFirstTime = false) const {
    const Seen* seen = Find(item);
    if (!seen) return ignoreFirstTime;
    return interval <= 0 || Time::game() - seen->time <= interval;
  }

  void Add(const T& item) {
    if (ContainsKey(item)) throw std::invalid_argument("RepeatCheck: met before");
    FlushTime(item);
  }
  void FlushTime(const T& item) {
    if (Seen* seen = const_cast<Seen*>(Find(item)))
      seen->time = Time::game();
    else
      seen_.push_back({item, Time::game()});
  }
  void Remove(const T& item) {
    std::erase_if(seen_, [&](const Seen& seen) { return seen.item == item; });
  }
  bool ContainsKey(const T& item) const { return Find(item); }
  // Seconds since the meeting, −1 when there was none.
  float TimeOf(const T& item) const {
    const Seen* seen = Find(item);
    return seen ? static_cast<float>(Time::game() - seen->time) : -1;
  }
  void Clear() { seen_.clear(); }

 private:
  // A handful of targets: a search is faster than a hash, and clearing keeps the memory.
  struct Seen {
    T item;
    double time;
  };
  const Seen* Find(const T& item) const {
    for (const Seen& seen : seen_)
      if (seen.item == item) return &seen;
    return nullptr;
  }

  std::vector<Seen> seen_;
};
