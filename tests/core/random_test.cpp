/*
 * Checks random draws by their observed shares and by rules that hold for any draw, such as sums,
 * limits and distinct elements. Shares calls a draw many times and returns how often each position
 * came up, and the tests compare this with the expected chance. Generators are seeded with fixed
 * numbers, so their results repeat. Calls without a generator are used where the outcome is
 * certain.
 */
#include <numeric>

#include "core/other_tool.h"
#include "engine/testing/driver.h"

namespace {

using namespace OtherTool;

// The share of each position in many draws.
template <class Draw>
std::vector<double> Shares(size_t count, Draw draw) {
  std::vector<double> shares(count);
  // With 20000 draws a share strays by a standard deviation of at most about 0.0035, well inside
  // the 0.02 allowed. A position out of range makes at() throw.
  for (int i = 0; i < 20000; ++i) shares.at(static_cast<size_t>(draw())) += 1.0 / 20000;
  return shares;
}

TEST(OtherTool, DrawsByWeight) {
  Random random(1);
  const auto shares = Shares(3, [&] { return RandomSequence(std::vector{0.1f, 0.5f, 0.2f}, random); });
  // The weights add up to 0.8, so the first gets 0.1 + 0.2 = 0.3.
  EXPECT_NEAR(shares[0], 0.3, 0.02);  // what the weights leave open falls to the first
  EXPECT_NEAR(shares[1], 0.5, 0.02);
  EXPECT_EQ(RandomSequence(std::vector<float>{}), 0);
  EXPECT_TRUE(RandomSuccess(1));
  EXPECT_FALSE(RandomSuccess(-0.1f));
}

TEST(OtherTool, PicksDifferentElements) {
  Random random(2);
  const std::vector<int> source{1, 2, 3, 4, 5};
  // The elements 1 to 5 serve as positions themselves, hence six places with place 0 unused.
  const auto shares = Shares(6, [&] { return RandomPick(source, random); });
  for (size_t i = 1; i < 6; ++i) EXPECT_NEAR(shares[i], 0.2, 0.02);
  for (int count : {0, 2, 5, 9}) {
    auto picked = RandomPick(source, random, count);
    EXPECT_EQ(picked.size(), std::min<size_t>(static_cast<size_t>(count), 5));
    // Sorting brings equal elements together, as unique only finds neighbours. Asking for 9 of 5
    // gives just the 5.
    std::sort(picked.begin(), picked.end());
    EXPECT_EQ(std::unique(picked.begin(), picked.end()), picked.end());
  }
  EXPECT_EQ(RandomPick(std::vector<int>{}), 0);
}

TEST(OtherTool, ShufflesEveryPlaceAlike) {
  Random random(3);
  const std::vector<int> source{0, 1, 2, 3};
  for (size_t place = 0; place < 4; ++place) {
    const auto shares = Shares(4, [&] { return RandomSequence(source, random)[place]; });
    for (double share : shares) EXPECT_NEAR(share, 0.25, 0.02);
  }
  EXPECT_EQ(RandomSequence(source, random, 2)[1], 1);
  // With one place to draw, 3 changes places with 0 and the others stay.
  EXPECT_EQ(RandomSequence(source, {1, 3, 2, 4}, 1, random), (std::vector{3, 1, 2, 0}));
}

TEST(OtherTool, SplitsATotal) {
  Driver game;
  Random random(4);
  for (int i = 0; i < 200; ++i) {
    const auto cards = GenerateRandomCards(random, 10, 3, 1, 5);
    EXPECT_EQ(std::accumulate(cards.begin(), cards.end(), 0), 10);
    for (int card : cards) EXPECT_TRUE(card >= 1 && card <= 5);
  }
  // Three cards of at most 5 reach only 15, so a total of 20 is logged and the cards are filled to
  // their limit.
  game.expectError("错误数值： 20 3 15");
  EXPECT_EQ(GenerateRandomCards(random, 20, 3, 1, 5), (std::vector{5, 5, 5}));
  const auto shares = Shares(11, [&] { return GenerateNormalRandomInRange(random, 0, 10); });
  EXPECT_GT(shares[5], shares[2]);
  EXPECT_GT(shares[2], shares[0]);
}

TEST(Chance, UnevenWeightsAreSharesOfTheirSum) {
  Random random(1), untouched(1);
  EXPECT_EQ(UnevenRandom(random, {}), -1);
  EXPECT_EQ(UnevenRandom(random, {4}), 0);
  // Both generators began with the same seed, so equal bits prove that an empty list and a single
  // weight use up no draw.
  EXPECT_EQ(random.bits(), untouched.bits());
  // When no weight is above zero, the last position is taken.
  EXPECT_EQ(UnevenRandom(random, {0, 0, 0}), 2);
  EXPECT_NEAR(Shares(2, [&] { return UnevenRandom(random, {30, 10}); })[0], 0.75, 0.03);
}

TEST(Chance, PicksOfMapsAndOfSeveral) {
  Random random(2);
  const std::map<int, int> squares{{1, 1}, {2, 4}, {3, 9}};
  const std::vector five{1, 2, 3, 4, 5};
  std::set<int> values, firsts;
  for (int i = 0; i < 100; ++i) {
    EXPECT_EQ(RandomPick(squares, {0, 2}), std::pair(2, 4));
    values.insert(RandomPick(squares, random));
    const auto two = RandomPick(five, 2, random);
    ASSERT_EQ(two.size(), 2u);
    EXPECT_NE(two[0], two[1]);
    firsts.insert(two[0]);
  }
  EXPECT_EQ(values, (std::set{1, 4, 9}));
  EXPECT_EQ(firsts.size(), 5u);
  // Asking for as many as there are returns them in their own order.
  EXPECT_EQ(RandomPick(five, 5, random), five);
}

}  // namespace
