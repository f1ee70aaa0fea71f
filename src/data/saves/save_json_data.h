// A small store of texts by key, kept as a JSON file of its own. Reading a key makes it.
//
//   store.SetIntValue("主线教程", step, &GameProcessData::Save);
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/game.h"

ENUM(PlayerDataType, loginAward = 1, shopExchange = 2, gameProcess = 3)

struct SaveJsonData {
  std::vector<std::string> dataKey;
  std::vector<std::string> dataValue;
  RECORD(SaveJsonData, dataKey, dataValue)

  // The owner's way to write the file, called before a setter returns. Without one the change stays in memory.
  using SaveAction = std::function<void()>;

  std::string& Value(std::string_view key, std::string_view otherwise = "0");  // good until the next key comes

  std::string GetStringValue(std::string_view key, std::string_view otherwise = "0") { return Value(key, otherwise); }
  int GetIntValue(std::string_view key, std::string_view otherwise = "0");  // 0 for what is no number
  bool GetBoolValue(std::string_view key, bool otherwise = false);

  void SetStringValue(std::string_view key, std::string value, const SaveAction& Save = {});
  // These three leave a value of another kind alone, with a warning, and do not save then.
  void SetIntValue(std::string_view key, int value, const SaveAction& Save = {}, std::string_view otherwise = "0");
  void SetBoolValue(std::string_view key, bool value, const SaveAction& Save = {}, bool otherwise = false);
  // The sum is never below 0.
  void AddIntValue(std::string_view key, int amount, const SaveAction& Save = {}, std::string_view otherwise = "0");
};

namespace SaveJsonDataFileIO {

std::string GetSaveFilePath(std::string_view saveFileName);
SaveJsonData LoadPlayerData(std::string_view saveFileName);  // empty when there is no such file
void SavePlayerData(std::string_view saveFileName, const SaveJsonData& store);
void DeleteAllData(std::string_view saveFileName);  // and every preference

}  // namespace SaveJsonDataFileIO
