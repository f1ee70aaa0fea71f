// The reputation of the sect: a level that rises with experience, and which levels' rewards were handed out.
// Part of the sect record; whoever changes it saves that.
#pragma once

#include "core/collections/b_dictionary.h"

class ShengWang {
 public:
  int level = 1;
  int exp = 0;  // towards the next level; at the highest one it just grows
  BDictionary<int, bool> shengWangAwardBD;
  RECORD(ShengWang, level, exp, shengWangAwardBD)

  Event<void(int level)> OnLevelUp;  // once for a gain, however many levels it crosses
  Event<void(int exp)> OnExpChange;

  static int GetLevelMaxExp(int level);
  static int MaxLevel();
  int maxExp() const { return GetLevelMaxExp(level); }

  void AddExp(int addValue);
  void AddLevel(int addLevel);

  // The first level has no reward, and so counts as handed out.
  bool GetShengWangAward(int level);
  void UpdateShengWangAward(int level, bool isReceive) { shengWangAwardBD.Set(level, isReceive); }
};
