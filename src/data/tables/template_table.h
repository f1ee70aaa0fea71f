// Templates of one kind, by name and in the order of their folder. Their classes need not be known here.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/collections/text_map.h"
#include "core/game.h"

class TemplateTableBase {
 public:
  int Count() const { return static_cast<int>(all_.size()); }
  const std::string& NameAt(int position) const { return all_.at(static_cast<size_t>(position))->object().name; }
  void Clear() { all_.clear(), index_.clear(); }
  // Adds every template of the folder whose top object carries a component of this class.
  void Load(std::string_view folder, const char* className);

 protected:
  Component* FindComponent(std::string_view name) const {
    auto found = index_.find(name);
    return found == index_.end() ? nullptr : all_[found->second];
  }

  std::vector<Component*> all_;
  TextMap<size_t> index_;
};

template <class T>
class TemplateTable : public TemplateTableBase {
 public:
  // None for an unknown name.
  T* Find(std::string_view name) const { return static_cast<T*>(FindComponent(name)); }
  T* operator[](std::string_view name) const { return Find(name); }
  bool ContainsKey(std::string_view name) const { return FindComponent(name); }
  T* At(int position) const { return static_cast<T*>(all_.at(static_cast<size_t>(position))); }

  struct Iterator {
    Component* const* at;
    T* operator*() const { return static_cast<T*>(*at); }
    Iterator& operator++() {
      ++at;
      return *this;
    }
    bool operator!=(const Iterator& other) const { return at != other.at; }
  };
  Iterator begin() const { return {all_.data()}; }
  Iterator end() const { return {all_.data() + all_.size()}; }
};
