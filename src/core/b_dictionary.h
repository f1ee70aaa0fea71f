// The dictionary of saved records and authored tables: it keeps the order in which its keys came.
//
//   BDictionary<std::string, int> counts;
//   counts.Set("灵石", 5);                                     // one notice
//   if (int* count = counts.Find("灵石")) ++*count;            // in place, without a notice
//   counts.Get("灵木", [] { return 0; }) += 3;                 // made when it is missing
//   for (auto [name, count] : counts) Show(name, count);
#pragma once

#include <algorithm>
#include <deque>
#include <type_traits>
#include <vector>

#include "core/game.h"
#include "core/vector_tool.h"

template <class K, class V>
class BDictionary {
  // std::vector<bool> has no real elements.
  using Keys = std::vector<K>;
  using Values = std::conditional_t<std::is_same_v<V, bool>, std::deque<bool>, std::vector<V>>;

 public:
  Event<void()> OnValueChanged;

  int Count() const { return static_cast<int>(std::min(keys.size(), values.size())); }

  // None when the key is missing. Good until the next key comes or goes.
  template <class Q>
  V* Find(const Q& key) {
    int index = IndexOf(key);
    return index < 0 ? nullptr : &values[static_cast<size_t>(index)];
  }
  template <class Q>
  const V* Find(const Q& key) const {
    return const_cast<BDictionary*>(this)->Find(key);
  }
  template <class Q>
  bool ContainsKey(const Q& key) const {
    return IndexOf(key) >= 0;
  }
  // A missing key is an error line and reads as the type's default: test first where it may be missing.
  template <class Q>
  const V& Get(const Q& key) const {
    if (const V* found = Find(key)) return *found;
    static const V none{};
    logError("{0} 不存在", KeyText(key));
    return none;
  }
  template <class Q>
  const V& operator[](const Q& key) const {
    return Get(key);
  }
  // A missing key gets what `make` answers.
  template <class Q, class Make>
  V& Get(const Q& key, Make&& make) {
    if (V* found = Find(key)) return *found;
    Add(K(key), make());
    return *Find(key);
  }

  // Replaces in place or appends.
  void Set(K key, V value) {
    if (V* found = Find(key)) {
      *found = std::move(value);
    } else {
      keys.push_back(std::move(key));
      values.push_back(std::move(value));
    }
    OnValueChanged();
  }
  void Add(K key, V value) { Set(std::move(key), std::move(value)); }
  template <class Q>
  bool Remove(const Q& key) {
    int index = IndexOf(key);
    if (index < 0) return false;
    keys.erase(keys.begin() + index);
    values.erase(values.begin() + index);
    OnValueChanged();
    return true;
  }
  // Without a notice.
  void Clear() {
    keys.clear();
    values.clear();
  }

  // The live lists. Values may be changed through them, without a notice.
  const Keys& KeyList() const { return keys; }
  Values& ValueList() { return values; }
  const Values& ValueList() const { return values; }

  // Walks by position: entries may come and go meanwhile.
  template <class Dictionary, class Value>
  struct Iterator {
    struct Entry {
      const K& key;
      Value& value;
    };
    Dictionary* in;
    int index;
    Entry operator*() const { return {in->keys[static_cast<size_t>(index)], in->values[static_cast<size_t>(index)]}; }
    Iterator& operator++() { return ++index, *this; }
    bool operator!=(std::default_sentinel_t) const { return index < in->Count(); }
  };
  auto begin() { return Iterator<BDictionary, V>{this, 0}; }
  auto begin() const { return Iterator<const BDictionary, const V>{this, 0}; }
  std::default_sentinel_t end() const { return {}; }

 private:
  template <class Q>
  int IndexOf(const Q& key) const {
    const auto last = keys.begin() + Count();
    auto at = std::find(keys.begin(), last, key);
    return at == last ? -1 : static_cast<int>(at - keys.begin());
  }
  template <class Q>
  static std::string KeyText(const Q& key) {
    if constexpr (requires { ToString(key); })
      return ToString(key);
    else if constexpr (std::is_constructible_v<FormatArg, Q>)
      return toText(key);
    else
      return "?";
  }

  Keys keys;
  Values values;

 public:
  RECORD(BDictionary, keys, values)
};
