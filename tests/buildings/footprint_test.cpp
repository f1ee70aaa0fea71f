/*
 * Checks the cell geometry of buildings as pure calculation, without starting a game. Footprints
 * and walkable rings are lists of positions and cell indices, and mirroring relates one index to
 * another. The fence is partly random, so its test repeats each size and checks only what must
 * hold for every draw.
 */
#include "buildings/site_look.h"

namespace {

TEST(Footprint, LiesAroundItsMiddleAndSwapsSidesWhenMirrored) {
  const Footprint plain = Building::GetBuildPointLocalPosition({2, 3}, {0.4f, 0.2f}, {1, 1}, false);
  ASSERT_EQ(plain.positions.size(), 6u);
  // Index 3 is column 1, row 1: half a column from the middle and on the middle row. With half
  // cells of 0.2 and 0.1 that adds 0.1 and 0.05 to the middle (1, 1).
  EXPECT_NEAR(plain.positions[3].x, 1.1f, 1e-5);
  EXPECT_NEAR(plain.positions[3].y, 1.05f, 1e-5);

  const Footprint mirrored = Building::GetBuildPointLocalPosition({2, 3}, {0.4f, 0.2f}, {1, 1}, true);
  ASSERT_EQ(plain.indices.size(), 6u);
  for (int index : plain.indices) {
    const Vec3 a = plain.positions[index], b = mirrored.positions[Building::IndexFlipX(index, {2, 3})];
    // Partners lie equally far from x = 1 on opposite sides, as 1.1 and 0.9 do.
    EXPECT_NEAR(a.x - 1, 1 - b.x, 1e-5);
    EXPECT_NEAR(a.y, b.y, 1e-5);
  }
}

TEST(Footprint, WalkableCellsAreTheRingAndThoseNamed) {
  const auto walkable = [](std::vector<int> named, bool ring) {
    return Building::GetOuterRingLocalPosition({3, 3}, {0.4f, 0.2f}, {}, false, named, ring).indices;
  };
  EXPECT_EQ(walkable({}, true), (std::vector{0, 1, 2, 3, 5, 6, 7, 8}));
  EXPECT_EQ(walkable({4}, false), std::vector{4});
}

TEST(Fence, ClosesTheRingWhateverChanceDraws) {
  const struct {
    IntVec2 size;
    int ringCells, centers;
  } cases[] = {{{16, 16}, 12, 4}, {{16, 10}, 22, 18}, {{4, 4}, 4, 1}, {{2, 2}, 1, 0}, {{2, 6}, 3, 0}};
  for (const auto& each : cases) {
    for (int round = 0; round < 20; ++round) {
      const FenceLayout fence(each.size, {}, round % 2);
      // Pieces differ in length from draw to draw, so cells are summed instead of pieces. For
      // 16x10 the sum is that of the edge of 8 by 5 tiles: 2 * 8 + 2 * 3 = 22, with 6 * 3 = 18
      // inside.
      int cells = 0;
      for (const WallSegment& piece : fence.wallSegments)
        cells += piece.SpriteName == "三格" ? 3 : piece.SpriteName == "两格" ? 2 : 1;
      EXPECT_EQ(cells, each.ringCells) << each.size.x << "x" << each.size.y;
      EXPECT_EQ(std::ssize(fence.centers), each.centers);
      ASSERT_LT(fence.bench, std::ssize(fence.wallSegments));
      if (fence.wallSegments.size() > 4) EXPECT_GE(fence.bench, 4) << "on a corner";
    }
  }
}

}  // namespace
