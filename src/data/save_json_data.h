// A small store of texts by key, kept as a JSON file of its own. Reading a key makes it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/game.h"

ENUM(PlayerDataType, loginAward = 1, shopExchange = 2, gameProcess = 3)

struct SaveJsonData {
  std::vector<std::string> dataKey;
  std::vector<std::string> dataValue;
  RECORD(SaveJsonData, dataKey, dataValue)

  std::string& Value(std::string_view key, std::string_view otherwise = "0");
  int GetIntValue(std::string_view key, std::string_view otherwise = "0");  // 0 for what is no number
  void SetIntValue(std::string_view key, int value) { Value(key) = toText(value); }
};
