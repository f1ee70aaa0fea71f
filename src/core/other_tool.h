// Chance, picks and shuffles, and small helpers for texts and colours.
//
// Forms without a source draw from the game's shared one. With a source of one's own, number and order of the draws are
// fixed, so that a seed always plays out the same.
#pragma once

#include <algorithm>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/base/random.h"

namespace OtherTool {

// True with this chance; 1 is always.
bool RandomSuccess(float rate);
bool RandomSuccess(float rate, Random& random);

// A position drawn by weight. Weights are shares of 1: what they leave open falls to position 0.
int RandomSequence(const std::vector<float>& weights);
int RandomSequence(const std::vector<float>& weights, Random& random);

// Of a bell curve over [min, max].
int GenerateNormalRandomInRange(Random& random, int min, int max);
// So many numbers in [minValue, maxValue] that add up to the total.
std::vector<int> GenerateRandomCards(Random& random, int totalScore, int count, int minValue, int maxValue);

// One element; the type's default when there is none.
template <class List>
auto RandomPick(const List& source) {
  using T = std::decay_t<decltype(*std::begin(source))>;
  const int count = static_cast<int>(std::size(source));
  return count ? T(source[static_cast<size_t>(randomInt(0, count))]) : T{};
}
template <class List>
auto RandomPick(const List& source, Random& random) {
  using T = std::decay_t<decltype(*std::begin(source))>;
  const int count = static_cast<int>(std::size(source));
  return count ? T(source[static_cast<size_t>(random.next(0, count))]) : T{};
}
// Up to `count` different elements, in the order in which they were drawn.
template <class T>
std::vector<T> RandomPick(std::vector<T> source, Random& random, int count) {
  std::vector<T> picked;
  while (!source.empty() && count-- > 0) {
    const auto at = source.begin() + random.next(0, static_cast<int>(source.size()));
    picked.push_back(std::move(*at));
    source.erase(at);
  }
  return picked;
}
template <class T>
std::vector<T> RandomPick(const std::vector<T>& source, int count) {
  return RandomPick(source, sharedRandom(), count);
}

// Shuffled; the first `stay` keep their places.
template <class T>
std::vector<T> RandomSequence(std::vector<T> list, Random& random, size_t stay = 0) {
  for (size_t i = stay; i + 1 < list.size(); ++i)
    std::swap(list[i], list[i + static_cast<size_t>(random.next(0, static_cast<int>(list.size() - i)))]);
  return list;
}
// Heavier ones tend to come first: safeWeightRate 1 orders by weight alone, 0 by weight times luck.
template <class T>
std::vector<T> RandomSequence(const std::vector<T>& list, const std::vector<float>& weights, float safeWeightRate,
                              Random& random) {
  if (weights.size() != list.size()) {
    logError("权重数量与array数量不一致，无法按照权重乱序，进行了普通乱序");
    return RandomSequence(list, random);
  }
  std::vector<std::pair<float, size_t>> keys;
  for (size_t i = 0; i < list.size(); ++i) {
    const float luck = static_cast<float>(random.nextDouble());
    keys.push_back({weights[i] * safeWeightRate + (1 - safeWeightRate) * (weights[i] * luck), i});
  }
  std::stable_sort(keys.begin(), keys.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
  std::vector<T> sorted;
  for (const auto& [key, index] : keys) sorted.push_back(list[index]);
  return sorted;
}

// The smallest number of nines, four at least, that reaches this one.
int FormatNumber(float input);
std::string ListToString(std::span<const std::string> list, std::string_view separator);

// Tags around a text. Names typed by players go through escapeText first.
std::string ToStringColor(std::string_view text, Color color);
std::string ToStringColor(std::string_view text, std::string_view hexColor);
std::string ToStringSize(std::string_view text, float sizeRatio);
std::string ToStringBadge(std::string_view text, std::string_view badge,
                          float sizeRatio);  // the badge is the small one
Color HexToColor(std::string_view hex);      // "#RRGGBB" or "RRGGBBAA"; magenta for what is no colour

// The elements from start up to, but not with, end; for pages.
template <class T>
std::vector<T> GetSafeRange(const std::vector<T>& list, int start, int end) {
  const int count = static_cast<int>(list.size());
  start = std::clamp(start, 0, count);
  return {list.begin() + start, list.begin() + std::clamp(end, start, count)};
}

// The squared distance.
inline float SqrtDistance(Vec3 a, Vec3 b) {
  const Vec3 d = a - b;
  return d.x * d.x + d.y * d.y + d.z * d.z;
}
void ResetToLocalDefaultTransform(Object& object);

}  // namespace OtherTool
