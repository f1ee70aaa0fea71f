/*
 * Deals out the numbers below a length in shuffled rounds, and logs a sample of the weighted
 * shuffle.
 */
#include "toolkit/collections.h"

#include <numeric>

namespace OtherTool {
namespace {

std::vector<int> Counting(int length) {
  // Clamped before the cast, which would turn a negative length into a huge size.
  std::vector<int> numbers(static_cast<size_t>(std::max(length, 0)));
  std::iota(numbers.begin(), numbers.end(), 0);
  return numbers;
}

}  // namespace

// random_ is declared before source_, so it is seeded by the time the first shuffle draws from it.
DiscontinuesRandom::DiscontinuesRandom(int length, int randomSeed)
    : random_(static_cast<uint64_t>(randomSeed)), source_(RandomSequence(Counting(length), random_)) {}

int DiscontinuesRandom::GetNextIndex() {
  // Moves on before reading: with length 3, the first two calls read places 1 and 2, and the third
  // reshuffles and reads place 0.
  if (++currentIndex_ >= source_.size()) {
    source_ = RandomSequence(std::move(source_), random_);
    currentIndex_ = 0;
  }
  return source_.at(currentIndex_);
}

void WeightsRandomSequenceTest(float safeWeightRate) {
  Random random(static_cast<uint64_t>(Time::game()));
  auto weight = [](int number) { return static_cast<float>(number * 100); };
  std::string line;
  for (int number : RandomSequence(Counting(200), weight, safeWeightRate, random)) line += format("{0:000} ", number);
  logDebug("{0}", safeWeightRate);
  logDebug("{0}", line);
}

}  // namespace OtherTool
