/*
 * Keeps values as texts in two parallel lists, where key i belongs to value i, and moves the whole
 * store to and from a JSON file. Getters and setters go through Value, which finds the text or
 * adds it with a default. Numbers and flags are parsed on each read and turned back into text on
 * each write.
 */
#include "data/saves/save_json_data.h"

#include "core/parse_int.h"
#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/files/preferences.h"

namespace {

const char* Word(bool flag) { return flag ? "True" : "False"; }

void Refuse(std::string_view key) { logWarning("{0} holds a value of another kind, and keeps it", key); }

}  // namespace

std::string& SaveJsonData::Value(std::string_view key, std::string_view otherwise) {
  // A file may hold lists of unequal length. Evening them out keeps the index below in range and
  // lets a new value land beside its new key.
  dataValue.resize(dataKey.size());
  const auto found = std::find(dataKey.begin(), dataKey.end(), key);
  if (found != dataKey.end()) return dataValue[static_cast<size_t>(found - dataKey.begin())];
  dataKey.emplace_back(key);
  return dataValue.emplace_back(otherwise);
}

int SaveJsonData::GetIntValue(std::string_view key, std::string_view otherwise) {
  return ParseInt32(Value(key, otherwise)).value_or(0);
}

bool SaveJsonData::GetBoolValue(std::string_view key, bool otherwise) {
  // A text that is no flag gives the default, but stays stored as it is.
  return parseBool(Value(key, Word(otherwise))).value_or(otherwise);
}

void SaveJsonData::SetStringValue(std::string_view key, std::string value, const SaveAction& Save) {
  Value(key) = std::move(value);
  if (Save) Save();
}

void SaveJsonData::SetIntValue(std::string_view key, int value, const SaveAction& Save, std::string_view otherwise) {
  // A new key is tested by its default, so otherwise must itself be a number or the first write is
  // refused.
  if (!ParseInt32(Value(key, otherwise))) return Refuse(key);
  SetStringValue(key, toText(value), Save);
}

void SaveJsonData::SetBoolValue(std::string_view key, bool value, const SaveAction& Save, bool otherwise) {
  if (!parseBool(Value(key, Word(otherwise))).has_value()) return Refuse(key);
  SetStringValue(key, Word(value), Save);
}

void SaveJsonData::AddIntValue(std::string_view key, int amount, const SaveAction& Save, std::string_view otherwise) {
  // Added as double, since two ints such as 2000000000 twice would overflow. 10 with -25 is stored
  // as 0. A text that is no number reads as 0 here, and SetIntValue then refuses it.
  const double sum = static_cast<double>(GetIntValue(key, otherwise)) + amount;
  SetIntValue(key, std::max(toInt(sum), 0), Save);
}

namespace SaveJsonDataFileIO {

std::string GetSaveFilePath(std::string_view saveFileName) { return Files::folder() + std::string(saveFileName); }

SaveJsonData LoadPlayerData(std::string_view saveFileName) {
  std::optional<SaveJsonData> read;
  // The callback's result tells Files::read whether the text parsed; if it did not, the optional
  // stays empty.
  Files::read(saveFileName, [&](const std::string& text) { return (read = fromJson<SaveJsonData>(text)).has_value(); });
  return std::move(read).value_or(SaveJsonData{});
}

void SavePlayerData(std::string_view saveFileName, const SaveJsonData& store) {
  // A failed write throws through the SaveAction to the setter's caller, with the change already
  // in memory.
  if (!Files::write(saveFileName, toJson(store))) throw std::invalid_argument(std::string(saveFileName));
}

void DeleteAllData(std::string_view saveFileName) {
  // A store already loaded stays in memory, and saving it makes the file anew.
  Files::remove(saveFileName);
  Preferences::removeAll();
}

}  // namespace SaveJsonDataFileIO
