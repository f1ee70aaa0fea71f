// Compiled once for all sources of the game: the header that each of them includes, and templates that most of them fill.
#pragma once

#include "core/game.h"

namespace precompiled {

template <class T>
void fillList(std::vector<T> list, T one) {
  list = std::vector<T>{one};
  std::vector<T> copy = list;
  list = copy;
  list.push_back(one);
  list.push_back(std::move(one));
  list.erase(list.begin());
  list.clear();
  valueType<std::vector<T>>();
}

inline void fillTemplates() {
  fillList<std::string>({}, {});
  fillList<int>({}, {});
  fillList<int64_t>({}, {});
  fillList<float>({}, {});
  fillList<Vec2>({}, {});
  fillList<Vec3>({}, {});
  fillList<IntVec2>({}, {});
  fillList<Ref<Object>>({}, {});
  valueType<bool>();
  std::function<void()> call = [] {};
  std::optional<int> number;
  std::optional<std::string> text;
  std::unordered_map<std::string, int> counts{{"", 0}};
  Event<void()>().add([] {});
  Event<void()>()();
  (void)number;
}

}  // namespace precompiled
