/*
 * Holds the current login cycle as one JSON text under a single key of the loginAward store. The
 * first use parses that text into a cached copy, which the checks and setters share. SetDayValue
 * changes the copy and then calls SaveValue, which puts the text back and writes the file.
 */
#include "data/saves/login_cycle.h"

#include "core/per_game.h"
#include "engine/files/json.h"

namespace {

constexpr std::string_view key = "day";
PerGame<std::optional<Days>> kept;

}  // namespace

SaveJsonData& PlayerLoginAwardData::JsonData() { return PlayerData::LoadJsonPlayerData(PlayerDataType::loginAward); }
void PlayerLoginAwardData::Save() { PlayerData::SaveJsonPlayerData(PlayerDataType::loginAward); }

Days& PlayerLoginAwardData::days() {
  // A text that does not parse leaves the cache empty, so value() throws and the next call parses
  // again.
  if (!*kept) *kept = fromJson<Days>(JsonData().GetStringValue(key, toJson(Days{})));
  return kept->value();
}

void PlayerLoginAwardData::SaveValue() { JsonData().SetStringValue(key, toJson(days()), Save); }

void PlayerLoginAwardData::NewDay() {
  // From the last index, maxDay - 1, the record falls back to its defaults, and the increment
  // below starts from there.
  if (days().loginIndex >= Days::maxDay - 1) {
    days() = {};
    logDebug("新的登录奖励循环");
  }
  // The index moves before SetDayValue saves, so the new day and its noGet reach the disk
  // together.
  SetDayValue(++days().loginIndex, DayAwardType::noGet);
}

bool PlayerLoginAwardData::TodayIsNotAward() {
  const int today = days().loginIndex;
  return today >= 0 && today < Days::maxDay && GetDayValue(today) == DayAwardType::noGet;
}

bool PlayerLoginAwardData::AllAwardGet() {
  return std::ranges::none_of(
      days().values, [](DayAwardType day) { return day == DayAwardType::noGet || day == DayAwardType::doubleGet; });
}

DayAwardType PlayerLoginAwardData::GetDayValue(int index) { return days().values.at(static_cast<size_t>(index)); }

void PlayerLoginAwardData::SetDayValue(int index, DayAwardType value) {
  days().values.at(static_cast<size_t>(index)) = value;
  SaveValue();
}
