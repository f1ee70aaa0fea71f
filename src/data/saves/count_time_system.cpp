/*
 * Stores a time and a value under a name joined with its period, and writes the whole table after
 * a change. Reads and writes both go through Entry, so even a read can add an entry and save.
 */
#include "data/saves/count_time_system.h"

#include "core/per_game.h"
#include "data/saves/player_data.h"

namespace {

constexpr std::string_view saveKey = "CountTimeSystem";

struct Entries : Tracked {
  BDictionary<std::string, SaveTimeData> all = PlayerData::ES3Load(saveKey, BDictionary<std::string, SaveTimeData>{});
};
PerGame<Entries> entries;

}  // namespace

const BDictionary<std::string, SaveTimeData>& CountTimeSystem::esData() { return entries->all; }

SaveTimeData& CountTimeSystem::Entry(std::string_view key, TimeType type, const Value& otherwise) {
  static std::string sought;  // keeps its room: badges ask every second
  sought.assign(key).append("_").append(toText(type));
  if (SaveTimeData* found = entries->all.Find(sought)) return *found;
  // A new entry has a LastTime of 1, one second into 1970, so it counts as long past when compared
  // with today.
  entries->all.Set(sought, {sought, type, 1, otherwise});
  Save();
  return *entries->all.Find(sought);
}

Date CountTimeSystem::GetLastTime(std::string_view key, TimeType type, const Value& otherwise) {
  return Date::fromUnix(Entry(key, type, otherwise).LastTime);
}

void CountTimeSystem::UpdateLastTime(std::string_view key, TimeType type, const Value& otherwise, Date time) {
  Entry(key, type, otherwise).LastTime = time.toUnix();
  Save();
}

void CountTimeSystem::Save() { PlayerData::ES3SaveAsync(&*entries, saveKey, entries->all); }
