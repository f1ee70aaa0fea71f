// The dictionary of saved records and authored tables: it keeps the order in which its keys came.
//
//   BDictionary<std::string, int> counts;
//   counts.Set("灵石", 5);                                     // one notice
//   if (int* count = counts.Find("灵石")) ++*count;            // in place, without a notice
//   counts.Get("灵木", [] { return 0; }) += 3;                 // made when it is missing
//   for (auto [name, count] : counts) Show(name, count);
//
// A value stays at its address until its own key goes, so it may be held while others are added or removed.
#pragma once

#include <algorithm>
#include <type_traits>
#include <vector>

#include "core/collections/stable_list.h"
#include "core/game.h"
#include "core/vector_tool.h"

template <class K, class V>
class BDictionary {
 public:
  using Create = V (*)(const K&);
  BDictionary() = default;
  explicit BDictionary(Create create) : create(create) {}

  Create create = [](const K&) { return V(); };  // for its owner's use; never called here
  Event<void()> OnValueChanged;

  int Count() const { return static_cast<int>(std::min(keys.size(), values.size())); }

  // None when the key is missing.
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
  template <class Q>
  bool Contains(const Q& key) const {
    return ContainsKey(key);
  }
  // The first key that has this value.
  bool TryGetKey(const V& value, K& key) const {
    for (size_t i = 0; i < static_cast<size_t>(Count()); ++i) {
      if (!(values[i] == value)) continue;
      key = keys[i];
      return true;
    }
    key = K();
    return false;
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
    const K own(key);
    Add(own, make());
    return *Find(own);
  }
  // The same when `safe`, else like the plain forms.
  template <class Q, class Make>
  const V& Get(const Q& key, Make&& make, bool safe) {
    return safe ? Get(key, make) : Get(key);
  }
  template <class Make>
  void Set(K key, V value, Make&& make, bool safe) {
    if (safe) Get(key, make);
    Set(std::move(key), std::move(value));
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
    values.erase(static_cast<size_t>(index));
    OnValueChanged();
    return true;
  }
  template <class Q>
  bool Remove(const Q& key, V& removed) {
    const V* found = Find(key);
    removed = found ? *found : V();
    return Remove(key);
  }
  // Without a notice.
  void Clear() {
    keys.clear();
    values.clear();
  }

  // Copies.
  std::vector<K> Keys() const { return keys; }
  std::vector<V> Values() const { return values; }
  // The live lists. Values may be changed through them, without a notice.
  const std::vector<K>& KeyList() const { return keys; }
  StableList<V>& ValueList() { return values; }
  const StableList<V>& ValueList() const { return values; }

  // Walks go by position: entries may come and go meanwhile, and the one after a removed one is passed over.
  template <class Action>
  void Foreach(Action&& action) {
    for (auto [key, value] : *this) action(key, value);
  }
  template <class Action>
  void Foreach(Action&& action) const {
    for (auto [key, value] : *this) action(key, value);
  }
  template <class Dictionary, class Value>
  struct Iterator {
    struct Entry {
      const K key;  // a copy: the list of keys moves when it grows
      Value& value;
    };
    Dictionary* in;
    int index;
    Entry operator*() const { return {in->keys[static_cast<size_t>(index)], in->values[static_cast<size_t>(index)]}; }
    Iterator& operator++() {
      ++index;
      return *this;
    }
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

  std::vector<K> keys;
  StableList<V> values;

 public:
  RECORD(BDictionary, keys, values)
};
