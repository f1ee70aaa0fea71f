// Grounds that meet in soft edges. Their pieces lie on the corners of the cells: for each corner the lowest ground
// found around it is laid whole, each higher one over it as the piece of the cells where it or a higher one lies.
#pragma once

#include <array>

#include "engine/assets/asset.h"
#include "engine/draw/picture.h"

namespace engine {

struct Ground {
  const Picture* tile = nullptr;        // a whole cell; its pieces are named after it, "..._边01" to "..._边15"
  bool water = false;                   // a bank lies between it and any land; what is strewn on it glimmers
  bool meadow = false;                  // wide patches of another green may lie on it
  std::vector<const Picture*> details;  // strewn over every third cell
  RECORD(Ground, tile, water, meadow, details)
};

class GroundSet : public Asset {
 public:
  CLASS(GroundSet, Asset)

  std::vector<Ground> grounds;  // from the lowest to the highest, waters first
  std::string bank;             // the path of its pieces without "_边01"
  std::vector<const Picture*> patches;

  // What is laid, from the lowest to the highest: the grounds, and the bank between waters and lands. 0 is nothing.
  struct Layer {
    std::array<const Picture*, 16> pieces{};  // by the cells that they cover: 上 1, 右 2, 下 4, 左 8
    const Ground* ground = nullptr;           // none: the bank
  };
  const std::vector<Layer>& layers() const { return layers_; }
  int layerOf(const Picture* tile) const;  // 0: none of these grounds
  int bankLayer() const { return bankLayer_; }

  void onFieldsRead() override;

 private:
  std::vector<Layer> layers_;
  int bankLayer_ = 0;
};

}  // namespace engine
