// A copy of the player's counts with the online services. The game has none: the counts are the player's own, in a file
// of his own. Whoever brings one enters it as PlayerItemData::networkData.
#pragma once

#include <string_view>

class PlayerItemDataNetwork {
 public:
  virtual ~PlayerItemDataNetwork() = default;

  // Every change, after the listeners were told. It gathers them until it is asked to save, and may wait longer.
  virtual void AddCount(std::string_view itemName, int count) = 0;
  virtual void SubCount(std::string_view itemName, int count) = 0;
  virtual void Save() = 0;
};
