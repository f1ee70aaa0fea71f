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
int RandomSequence(const std::vector<float>& weightRate);
int RandomSequence(const std::vector<float>& weightRate, Random& random);

// The same with weights of any sum; −1 when there is none.
int UnevenRandom(const std::vector<float>& values);
int UnevenRandom(Random& random, const std::vector<float>& values);

double GenerateStandardNormalRandom(Random& random);
// Of a bell curve over [min, max].
int GenerateNormalRandomInRange(Random& random, int min, int max);
// So many numbers in [minValue, maxValue] that add up to the total.
std::vector<int> GenerateRandomCards(Random& random, int totalScore, int count, int minValue, int maxValue);
std::vector<int>& ShuffleList(std::vector<int>& list, Random& random);  // in place
Vec2 RandomVector2(const Area& rect);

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
// Of a table of rows or templates.
template <class Table>
  requires requires(const Table& table) { table.At(0); }
auto RandomPick(const Table& source, Random& random) {
  using T = std::decay_t<decltype(source.At(0))>;
  return source.Count() ? T(source.At(random.next(0, source.Count()))) : T{};
}
template <class Table>
  requires requires(const Table& table) { table.At(0); }
auto RandomPick(const Table& source) {
  return RandomPick(source, sharedRandom());
}
// The value of one entry of a map.
template <class Map>
  requires requires { typename Map::mapped_type; }
auto RandomPick(const Map& source, Random& random) {
  if (source.empty()) return typename Map::mapped_type{};
  return std::next(source.begin(), random.next(0, static_cast<int>(source.size())))->second;
}
// Key and value of one entry whose position is not listed.
template <class Map>
std::pair<typename Map::key_type, typename Map::mapped_type> RandomPick(const Map& source,
                                                                        const std::vector<int>& ignoreIndex) {
  if (source.empty()) return {};
  int left = randomInt(0, static_cast<int>(source.size()) - static_cast<int>(ignoreIndex.size())), position = 0;
  for (const auto& entry : source)
    if (std::find(ignoreIndex.begin(), ignoreIndex.end(), position++) == ignoreIndex.end() && --left < 0) return entry;
  return {};
}
// So many different elements; all of them in their own order, without a draw, when there are no more.
template <class T>
std::vector<T> RandomPick(std::vector<T> source, int count, Random& random) {
  const int length = static_cast<int>(source.size());
  if (count >= length) return source;
  for (int i = 0; i < count; ++i) std::iter_swap(source.begin() + i, source.begin() + random.next(i, length));
  source.erase(source.begin() + std::max(count, 0), source.end());
  return source;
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
  if (list.empty()) return {};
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
template <class T, std::invocable<const T&> Weight>
std::vector<T> RandomSequence(const std::vector<T>& list, Weight&& weightFunc, float safeWeightRate, Random& random) {
  std::vector<float> weights;
  for (const T& element : list) weights.push_back(weightFunc(element));
  return RandomSequence(list, weights, safeWeightRate, random);
}

// The smallest number of nines, four at least, that reaches this one.
int FormatNumber(float input);

template <class List>
std::string ListToString(const List& list, std::string_view splitChar) {
  std::string text;
  bool first = true;
  for (const auto& element : list) {
    if (!std::exchange(first, false)) text += splitChar;
    if constexpr (requires { element.ToString(); })
      text += element.ToString();
    else
      text += toText(element);
  }
  return text;
}
// A line "key:value" for each entry.
template <class Dictionary>
std::string DictToString(const Dictionary& dict) {
  std::string text;
  for (const auto& [key, value] : dict) text += format("{0}:{1}\n", key, value);
  return text;
}

// Tags around a text. Names typed by players go through escapeText first.
std::string ToStringColor(std::string_view text, Color color);
std::string ToStringColor(std::string_view text, std::string_view hexColor);
std::string ToStringSize(std::string_view text, float sizeRatio);
std::string ToStringBadge(std::string_view text, std::string_view badge,
                          float sizeRatio);  // the badge is the small one
Color HexToColor(std::string_view hex);      // "#RRGGBB" or "RRGGBBAA"; magenta for what is no colour

template <class T>
std::vector<T> ArrayAdd(std::vector<T> left, const std::vector<T>& right) {
  left.insert(left.end(), right.begin(), right.end());
  return left;
}
// The elements from start up to, but not with, end; for pages.
template <class T>
std::vector<T> GetSafeRange(const std::vector<T>& list, int startIndex, int endIndex) {
  const int count = static_cast<int>(list.size());
  startIndex = std::clamp(startIndex, 0, count);
  return {list.begin() + startIndex, list.begin() + std::clamp(endIndex, startIndex, count)};
}

// The squared distance.
inline float SqrtDistance(Vec3 a, Vec3 b) {
  const Vec3 d = a - b;
  return static_cast<float>(double{d.x} * d.x + double{d.y} * d.y + double{d.z} * d.z);
}
void ResetToLocalDefaultTransform(Object& object);

}  // namespace OtherTool
