// Grounds that meet in soft edges. Their pieces lie on the corners of the cells: for each corner the lowest ground found
// around it is laid whole, each higher one over it as the piece of the cells where it or a higher one lies.
#pragma once

#include <array>

#include "engine/assets/asset.h"
#include "engine/draw/picture.h"

namespace engine {

struct Ground {
  const Picture* tile = nullptr;         // a whole cell; the pieces are named after it: "..._边01" to "..._边15"
  bool water = false;                    // a bank lies between it and any land
  bool meadow = false;                   // wide patches of another green may lie on it
  std::vector<const Picture*> details;   // strewn over every third cell
  RECORD(Ground, tile, water, meadow, details)

  std::array<const Picture*, 16> pieces{};
};

class GroundSet : public Asset {
 public:
  CLASS(GroundSet, Asset)

  std::vector<Ground> grounds;  // from the lowest to the highest, waters first
  std::string bank;             // the path of its pieces without the ending "_边01"
  std::vector<const Picture*> patches;

  int place(const Picture* tile) const;  // in grounds, -1: none of them
  const std::array<const Picture*, 16>& bankPieces() const { return bankPieces_; }
  int firstLand() const { return firstLand_; }

  void onFieldsRead() override;

 private:
  std::array<const Picture*, 16> bankPieces_{};
  int firstLand_ = 0;
};

}  // namespace engine
