// A store and records that stand ready, though no feature of the game uses them.
#pragma once

#include "core/collections/b_dictionary.h"
#include "data/saves/player_data.h"

struct PlayerItemESData {
  int MaxBagSlot = 50;
  RECORD(PlayerItemESData, MaxBagSlot)
};

struct SerializableDateTime {
  int64_t Ticks = 0;
  RECORD(SerializableDateTime, Ticks)

  SerializableDateTime() = default;
  explicit SerializableDateTime(Date date) : Ticks(date.ticks) {}
  Date ToDateTime() const { return {Ticks}; }
};

// A dictionary with a save file of its own, loaded when it is made.
template <class K, class V>
class BaseSaveData {
 public:
  explicit BaseSaveData(std::string dataType, typename BDictionary<K, V>::Create create = nullptr)
      : dataType(dataType), fireName(dataType + "_SaveData.es3"), datas(create) {
    datas = Load();
  }
  virtual ~BaseSaveData() = default;

  const std::string dataType, fireName;
  BDictionary<K, V> datas;

  virtual void Init() {}
  virtual void Save() { PlayerData::ES3Save(dataType, datas, fireName); }
  BDictionary<K, V> Load() const { return PlayerData::ES3Load(dataType, datas, fireName); }
};

// Rows for a ConfigTable.
struct BuildingConfig {
  std::string ID, Name;
  int MaxLevel = 0, MaxCount = 0;
  std::vector<int> Area;
  std::string Describe;
  int Type = 0;
  RECORD(BuildingConfig, ID, Name, MaxLevel, MaxCount, Area, Describe, Type)
};

struct ProtossDownConfig {
  std::string ID, Name;
  int MaxLevel = 0, MaxCount = 0;
  std::vector<std::string> Area;
  std::string Describe;
  RECORD(ProtossDownConfig, ID, Name, MaxLevel, MaxCount, Area, Describe)
};

struct 秘境遗物Config {
  std::string ID, Name, Description;
  int Count = 0;
  RECORD(秘境遗物Config, ID, Name, Description, Count)
};
