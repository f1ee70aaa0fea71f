/*
 * Pins the numbers Random yields for a given seed and the limits of its ranges: the upper end is
 * excluded, and an empty or reversed range gives the lower end.
 */
#include "engine/base/random.h"

#include <set>

using namespace engine;

namespace {

TEST(Random, RepeatsItselfOnEveryMachine) {
  Random a(42), b(42);
  for (int i = 0; i < 100; ++i) EXPECT_EQ(a.bits(), b.bits());
  // Sequences that players have seen must not change.
  Random fixed(1);
  EXPECT_EQ(fixed.bits(), 12966619160104079557u);
  EXPECT_EQ(fixed.next(100), 52);
}

TEST(Random, StaysWithinItsRange) {
  Random random(7);
  std::set<int> seen;
  for (int i = 0; i < 1000; ++i) seen.insert(random.next(-2, 2));
  EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1}));
  EXPECT_EQ(random.next(5, 5), 5);
  EXPECT_EQ(random.next(5, 1), 5);
  seen.clear();
  // The width of this range does not fit an int. Shifting by 30 keeps the top two bits, so the
  // four quarters become -2 to 1.
  for (int i = 0; i < 100; ++i) seen.insert(random.next(INT32_MIN, INT32_MAX) >> 30);
  EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1})) << "each quarter of the widest range";
  for (int i = 0; i < 1000; ++i) {
    EXPECT_LE(randomInDisc().length(), 1.0f);
    float value = randomFloat(3, 4);
    EXPECT_TRUE(value >= 3 && value <= 4);
  }
  EXPECT_NE(randomId(), randomId());
  EXPECT_EQ(randomId().size(), 32u);
}

}  // namespace
