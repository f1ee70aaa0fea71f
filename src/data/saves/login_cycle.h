// A cycle of seven days of login, kept in loginAward.json. Days count from 0. No feature of the game uses it.
#pragma once

#include "data/saves/player_data.h"
#include "data/tables/setting_date.h"

class PlayerLoginAwardData {
 public:
  static SaveJsonData& JsonData();
  static Days& days();  // throws when what is stored is no such record
  static void Save();
  static void SaveValue();  // the days, into the store and onto the disk

  static void NewDay();  // after the seventh comes the first of a new cycle
  static bool TodayIsNotAward();
  static bool AllAwardGet();
  static DayAwardType GetDayValue(int index);
  static void SetDayValue(int index, DayAwardType value);
};
