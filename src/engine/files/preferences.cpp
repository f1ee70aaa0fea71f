/*
 * Keeps settings in a map in memory and mirrors them in one JSON file. Every access goes through
 * state(), which loads the file again once Files::openings() differs from the count it remembers.
 * Setters and removals only touch the map and mark it as changed; flush() sorts the values into
 * one group per type and hands them to Files::write.
 */
#include "engine/files/preferences.h"

#include <map>
#include <variant>

#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/run/app.h"

namespace engine {
namespace {

constexpr std::string_view file = "preferences.json";

using Value = std::variant<int64_t, float, std::string>;

// Parallel lists: keys[i] belongs to values[i]. JSON has one kind of number, so the group is what
// tells an integer from a float after loading.
template <class T>
struct Group {
  std::vector<std::string> keys;
  std::vector<T> values;
  RECORD(Group, keys, values)
};
struct Stored {
  Group<int64_t> ints;
  Group<float> floats;
  Group<std::string> texts;
  RECORD(Stored, ints, floats, texts)

  template <class Visit>
  void eachGroup(Visit&& visit) {
    visit(ints);
    visit(floats);
    visit(texts);
  }
};

struct State {
  std::map<std::string, Value, std::less<>> values;
  int opening = 0;
  bool changed = false;
};

// Loading replaces the whole map and drops changes not yet flushed, so flush() has to run before
// the count moves.
State& state() {
  static State all;
  if (std::exchange(all.opening, Files::openings()) == Files::openings()) return all;
  all.values.clear();
  all.changed = false;
  Stored stored;
  Files::read(file, [&](const std::string& text) {
    auto read = fromJson<Stored>(text);
    if (read) stored = std::move(*read);  // never half of one: its keys would lack their values
    return read.has_value();
  });
  stored.eachGroup([&](auto& group) {
    for (size_t i = 0; i < group.keys.size(); ++i) all.values[group.keys[i]] = group.values[i];
  });
  return all;
}

// After setInt("volume", 1), getFloat("volume", 0.5) finds the key, but get_if gives null for the
// other type, so 0.5 comes back.
template <class T>
T get(std::string_view key, T otherwise) {
  auto& values = state().values;
  auto found = values.find(key);
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

void set(std::string_view key, Value value) {
  State& all = state();
  auto found = all.values.find(key);
  // Variants compare their type too: 1 as an integer replaced by 1 as a float is a change. An
  // equal value causes no write.
  if (found != all.values.end() && found->second == value) return;
  all.changed = true;
  if (found != all.values.end())
    found->second = std::move(value);
  else
    all.values.emplace(key, std::move(value));
}

[[maybe_unused]] const EventToken joinsBatches = Files::beforeBatch.add(Preferences::flush);
[[maybe_unused]] const int service = App::service(nullptr, Preferences::flush, -90);  // just before the files close

}  // namespace

int64_t Preferences::getInt(std::string_view key, int64_t otherwise) { return get(key, otherwise); }
float Preferences::getFloat(std::string_view key, float otherwise) { return get(key, otherwise); }
std::string Preferences::getText(std::string_view key, std::string_view otherwise) {
  return get(key, std::string(otherwise));
}

void Preferences::setInt(std::string_view key, int64_t value) { set(key, value); }
void Preferences::setFloat(std::string_view key, float value) { set(key, value); }
void Preferences::setText(std::string_view key, std::string_view value) { set(key, std::string(value)); }

// True for a value of whatever type, so a getter may still return its default.
bool Preferences::has(std::string_view key) { return state().values.contains(key); }

void Preferences::remove(std::string_view key) {
  State& all = state();
  auto found = all.values.find(key);
  if (found == all.values.end()) return;
  all.values.erase(found);
  all.changed = true;
}

void Preferences::removeAll() {
  state().values.clear();
  state().changed = true;
}

void Preferences::flush() {
  State& all = state();
  // Cleared before the write: should Files::write raise beforeBatch, the nested flush finds
  // nothing to do.
  if (!std::exchange(all.changed, false)) return;
  Stored stored;
  for (auto& [key, value] : all.values) {
    // All three groups are visited for each value, but get_if matches in just one, so a key is
    // stored once.
    stored.eachGroup([&](auto& group) {
      using T = typename std::remove_cvref_t<decltype(group.values)>::value_type;
      if (const T* held = std::get_if<T>(&value)) {
        group.keys.push_back(key);
        group.values.push_back(*held);
      }
    });
  }
  Files::write(file, toJson(stored));
}

}  // namespace engine
