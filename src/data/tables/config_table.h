// One of the text tables of "configData/": its rows in the order of the file, found by their first column.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/collections/text_map.h"
#include "core/game.h"

class ConfigTableBase {
 protected:
  // Fills one row after the other. What does not fit is an error line with file and line, and is left out.
  static void Read(std::string_view name, const Class& row, const std::function<void*()>& make,
                   const std::function<bool()>& keep);
};

template <class Row>
class ConfigTable : ConfigTableBase {
 public:
  // None for an unknown key.
  const Row* Find(std::string_view id) const {
    auto found = index_.find(id);
    return found == index_.end() ? nullptr : &rows_[found->second];
  }
  bool ContainsKey(std::string_view id) const { return Find(id); }
  // For keys that must be there: a missing one throws and so ends the work that asked for it.
  const Row& operator[](std::string_view id) const {
    if (const Row* row = Find(id)) return *row;
    throw std::out_of_range("no row " + std::string(id));
  }

  int Count() const { return static_cast<int>(rows_.size()); }
  const Row& At(int position) const { return rows_.at(static_cast<size_t>(position)); }
  auto begin() const { return rows_.begin(); }
  auto end() const { return rows_.end(); }

  void Load(std::string_view name) {
    rows_.clear();
    index_.clear();
    Row row;
    Read(
        name, classOf<Row>(), [&] { return &(row = {}); },
        [&] {
          if (!index_.try_emplace(row.ID, rows_.size()).second) return false;
          rows_.push_back(std::move(row));
          return true;
        });
  }

 private:
  std::vector<Row> rows_;
  TextMap<size_t> index_;
};
