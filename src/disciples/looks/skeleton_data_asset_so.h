// Which figure has the skins of whom: the ordinary bodies by their place in the list, special disciples by their
// template.
#pragma once

#include <string>
#include <vector>

#include "core/game.h"
#include "disciples/looks/skin_struct.h"
#include "engine/figures/figure_data.h"

class SkeletonDataAssetSO : public Asset {
 public:
  CLASS(SkeletonDataAssetSO, Asset)

  struct SkeletonAssetKV {
    std::string key;
    FigureData* asset = nullptr;
    RECORD(SkeletonAssetKV, key, asset)
  };
  std::vector<SkeletonAssetKV> skeletonAssets;  // man front, woman front, man back, woman back

  // None for a special disciple that the game does not have.
  FigureData* GetAsset(const SkinStruct& skinStruct, bool 正面) const;
  FigureData* GetAsset(BodyType ordinary, bool 正面) const;
};
