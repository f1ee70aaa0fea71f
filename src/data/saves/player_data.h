// Where every system keeps its record: typed values under a key, in a save file of the key's name unless another one is
// given.
//
//   PlayerData::ES3SaveAsync(this, "WorldSystem", esData);           // soon, one write per 0.1 s, none lost
//   PlayerData::ES3Save("ItemData", counts, "ItemData_SaveData.es3");  // now
//   esData = PlayerData::ES3Load("WorldSystem", WorldSystemESData{});
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "core/game.h"
#include "data/saves/save_json_data.h"
#include "engine/files/preferences.h"
#include "engine/files/saves.h"

class PlayerData {
 public:
  template <class T>
  static void ES3Save(std::string_view key, const T& value, std::string_view file = {}) {
    Forget(key, file);
    Saves::write(FileOf(key, file), key, value);
  }
  // A member of its owner, as it is when its turn comes; as it is now if the owner has ended by then.
  template <std::derived_from<Entity> O, class T>
  static void ES3SaveAsync(const O* owner, std::string_view key, const T& member, std::string_view file = {}) {
    const bool inside = std::less_equal<const void*>()(owner, &member) && std::less<const void*>()(&member, owner + 1);
    Enqueue(key, file, valueType<T>(), std::make_shared<T>(member), inside ? owner : nullptr, &member);
  }
  // The value as it is now, or as a later call leaves it before its turn comes.
  template <class T>
  static void ES3SaveAsync(std::string_view key, T value, std::string_view file = {}) {
    Enqueue(key, file, valueType<T>(), std::make_shared<T>(std::move(value)));
  }
  template <class T>
  static std::optional<T> ES3Load(std::string_view key, std::string_view file = {}) {
    WriteWaiting(key, file);
    return Saves::read<T>(FileOf(key, file), key);
  }
  // The given default when nothing is stored.
  template <class T>
    requires(!std::is_convertible_v<T, std::string_view>)
  static T ES3Load(std::string_view key, T otherwise, std::string_view file = {}) {
    auto found = ES3Load<T>(key, file);
    return found ? std::move(*found) : std::move(otherwise);
  }
  static bool ES3KeyExists(std::string_view key, std::string_view file = {});
  static void DeleteKey(std::string_view key, std::string_view file = {});

  // The small stores beside the saves, read once and kept.
  static std::string GetJsonPathName(PlayerDataType type);
  static SaveJsonData& LoadJsonPlayerData(PlayerDataType type);
  static void SaveJsonPlayerData(PlayerDataType type);

  // Settings and flags that outlive the saves; written with this frame.
  static int64_t GetPrefsInt(std::string_view key, int64_t otherwise = 0) {
    return Preferences::getInt(key, otherwise);
  }
  static void SavePrefsInt(std::string_view key, int64_t value, bool saveNow = true);
  static bool GetPrefabsBool(std::string_view key, bool otherwise = false) { return GetPrefsInt(key, otherwise) == 1; }
  static void SavePrefabsBool(std::string_view key, bool value, bool saveNow = true) {
    SavePrefsInt(key, value, saveNow);
  }
  static std::string GetPrefsString(std::string_view key, std::string_view otherwise = {}) {
    return Preferences::getText(key, otherwise);
  }
  static void SavePrefsString(std::string_view key, std::string_view value, bool saveNow = true);
  static float GetPrefsFloat(std::string_view key, float otherwise = 0) {
    return Preferences::getFloat(key, otherwise);
  }
  static void SavePrefsFloat(std::string_view key, float value, bool saveNow = true);
  static void SavePrefabData() { Preferences::flush(); }

  // No code of the game wipes a player's progress, and every file keeps its version before by itself.
  static void DeletePlayerData() { logDebug("删除存档"); }
  static void CreateBackup() {}
  static void RestoreBackup() {}

  // A fresh identity for a disciple, a building, an enemy.
  static int64_t GetOnlyPrefID();

 private:
  static std::string FileOf(std::string_view key, std::string_view file);
  static void Enqueue(std::string_view key, std::string_view file, const ValueType& type, std::shared_ptr<void> value,
                      const Entity* owner = nullptr, const void* member = nullptr);
  static void WriteWaiting(std::string_view key, std::string_view file);
  static void Forget(std::string_view key, std::string_view file);
};
