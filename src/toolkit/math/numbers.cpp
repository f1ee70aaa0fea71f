/*
 * Steps a value by elapsed game time, keeps a rectangle's derived corners in line with its
 * position and size, and draws numbers under two kinds of restraint. BlockRandom deals from a deck
 * that each instance holds. IgnoreRandom computes its numbers from a period; its callers share one
 * generator, and each named config has an offset that moves on after a draw.
 */
#include "toolkit/math/numbers.h"

#include "core/other_tool.h"
#include "core/time/update_ex.h"
#include "engine/base/date.h"

float Ratio::currentValue() {
  if (std::exchange(_firstUpdate, false)) timer = Time::game(), lastValue = _currentValue;
  const auto elapsed = static_cast<float>(Time::game() - timer);
  // The timer is left alone here, so very short spans add up instead of being lost.
  if (elapsed <= 0.001f) return _currentValue;
  timer = Time::game();
  lastValue = _currentValue;
  return _currentValue = KroMath::DeltaPlus(_currentValue, targetValue, elapsed * speed);
}

// Position (2, 3) and size (4, 5) give max (5, 7), the last cell, but center (4, 5.5), which is
// measured to the outer edge.
void IntRect::Recalculate() {
  min = _position;
  max = _position + _size - IntVector2{1, 1};
  center = {_position.x + _size.x * 0.5f, _position.y + _size.y * 0.5f};
}

std::string IntRect::ToString() const { return format("{0}|{1}", ::ToString(_position), ::ToString(_size)); }

std::optional<IntRect> IntRect::Parse(std::string_view source) {
  const auto pieces = split(source, '|');
  if (pieces.size() < 2) return std::nullopt;
  const auto position = ParseIntVector2(pieces[0]), size = ParseIntVector2(pieces[1]);
  if (!position || !size) return std::nullopt;
  return IntRect(*position, *size);
}

BlockRandom::BlockRandom(int blockSize) : blockSize(blockSize) {
  if (blockSize < 1) throw std::invalid_argument("A deck needs a card");
}

// The index starts at -1, so the first call already shuffles. The last number of one round may
// come again as the first of the next.
int BlockRandom::Next(Random& random) {
  if (block.empty()) {
    block.resize(blockSize);
    std::iota(block.begin(), block.end(), 0);
  }
  currentIndex = (currentIndex + 1) % blockSize;
  if (currentIndex == 0) block = OtherTool::RandomSequence(std::move(block), random);
  return block[currentIndex];
}

namespace IgnoreRandom {

std::map<std::string, Config>& configLib() {
  static std::map<std::string, Config> configs{{"test", {2, 1, 0, 1}}};
  return configs;
}

// `drawn` counts the allowed numbers alone, and each full group of `normal` jumps over `ignore`
// more. With 2, 1 and offset 0, drawn 0, 1, 2, 3 become 0, 1, 3, 4.
int Next(int normal, int ignore, int offset) {
  const int64_t period = int64_t{normal} + ignore;
  if (normal < 1 || period < 1)
    throw std::invalid_argument(format("No draw keeps {0} and ignores {1}", normal, ignore));
  static Random systemRandom(Date::universalNow().ticks);
  constexpr int most = std::numeric_limits<int>::max();
  const int64_t first = offset % period;
  // The bound keeps first + drawn * period within int, and the result is never above that.
  const int64_t drawn = systemRandom.next(most) % ((most - first) / period + 1);
  return static_cast<int>(first + drawn + drawn / normal * ignore);
}

int Next(const std::string& configId) {
  const auto found = configLib().find(configId);
  if (found == configLib().end()) throw std::out_of_range(format("There is no draw {0}", configId));
  Config& config = found->second;
  const int drawn = Next(config.normal, config.ignore, config.offset);
  // Moves only after the draw, which has already thrown if the period was below 1. For "test" the
  // offset runs 0, 1, 2, 0, so the barred remainder runs 2, 0, 1.
  config.offset =
      static_cast<int>((int64_t{config.offset} + config.offsetAcc) % (int64_t{config.normal} + config.ignore));
  return drawn;
}

void Test() {
  auto check = [sum = std::array<int, 3>{}, sameCount = 0, last = -1](float) mutable {
    const int drawn = Next("test"), residue = drawn % 3;
    logDebug("{0}", drawn);
    logDebug("{0}", residue);
    logDebug("sum[{0}]: {1}", residue, ++sum.at(residue));
    sameCount = residue == std::exchange(last, residue) ? sameCount + 1 : 0;
    logDebug("sameCount : {0}", sameCount);
    // With the "test" settings each remainder is barred in every third draw, so two equal ones may
    // follow each other but not three, as long as nothing else draws from that config.
    if (sameCount > 1) logError("---------- sameCount >= 2  ----------");
  };
  UpdateEx::Add({.owner = unowned, .timeLength = std::numeric_limits<float>::max(), .updateAction = check});
}

}  // namespace IgnoreRandom
