// One setting of the player that tells when it changes.
//
//   PrefabsFloat volume("SoundVolumeKey");     // 1 at first
//   volume.ChangeValue(0.5f);                  // stored and told
#pragma once

#include <string>

#include "core/game.h"

template <class T>
class PrefValue {
 public:
  explicit PrefValue(std::string key, T otherwise);

  T value;  // written alone it neither stores nor tells
  Event<void(T)> onValueChange;

  void ChangeValue(T now);

 protected:
  void Store(T now, bool flush);

 private:
  std::string onlyKey;
};

struct PrefBool : PrefValue<bool> {
  explicit PrefBool(std::string key, bool otherwise = false) : PrefValue(std::move(key), otherwise) {}
  void SetValue(bool now);  // reaches the disk with the next flush
};
struct PrefabsInt : PrefValue<int> {
  explicit PrefabsInt(std::string key, int otherwise = 0) : PrefValue(std::move(key), otherwise) {}
  void AddChangeValue(int amount);  // listeners hear the amount, not the sum
};
struct PrefabsFloat : PrefValue<float> {
  explicit PrefabsFloat(std::string key, float otherwise = 1) : PrefValue(std::move(key), otherwise) {}
};
