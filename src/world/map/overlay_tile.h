// A cell of a scene map: what it is made of and whether something stands on it.
#pragma once

#include <memory>

#include "core/game.h"

ENUM(BlockType, ground, offTheMap, water)

struct BlockFlag {
  BlockType blockType = BlockType::ground;
  bool hasBuild = false;  // a building stands on it
  bool canBuild = false;  // one may be put there

  bool canMove() const { return blockType == BlockType::ground && !hasBuild; }
  bool operator==(const BlockFlag&) const = default;
};

class OverlayTile {
 public:
  OverlayTile(IntVec2 gridIndex, Vec3 worldPosition, BlockFlag blockFlag)
      : gridIndex(gridIndex), worldPosition(worldPosition), blockFlag_(blockFlag) {}
  OverlayTile(IntVec2 gridIndex, Vec3 worldPosition, BlockType blockType)
      : OverlayTile(gridIndex, worldPosition, BlockFlag{blockType}) {}

  const IntVec2 gridIndex;
  const Vec3 worldPosition;  // its middle

  // Only the map changes it, since the path search must hear of it.
  const BlockFlag& blockFlag() const { return blockFlag_; }

  bool isOffTheMap() const { return blockFlag_.blockType == BlockType::offTheMap; }
  bool canMove() const { return blockFlag_.canMove(); }
  bool canBuildOnGround() const { return CanBuildOn(BlockType::ground); }
  bool canBuildOnWater() const { return CanBuildOn(BlockType::water); }

  // The same place, whatever lies there.
  bool operator==(const OverlayTile& other) const {
    return gridIndex == other.gridIndex && worldPosition == other.worldPosition;
  }

 private:
  friend class Map;
  bool CanBuildOn(BlockType type) const {
    return blockFlag_.canBuild && !blockFlag_.hasBuild && blockFlag_.blockType == type;
  }

  BlockFlag blockFlag_;
  bool changed_ = false;  // since the path search last looked
};

// Shared by the map, by those who stand on the cell and by the buildings that let them in.
using OverlayTilePtr = std::shared_ptr<OverlayTile>;

// Two cells of the same place, or two times none.
inline bool SameTile(const OverlayTilePtr& a, const OverlayTilePtr& b) { return a && b ? *a == *b : !a && !b; }
