// Lists cut, joined, repeated and picked from. Each answers a new list unless it says otherwise; a range that leaves its
// list throws.
#pragma once

#include <map>
#include <stdexcept>
#include <vector>

#include "core/other_tool.h"

namespace Functional {

template <class T>
std::vector<T> SubArray(const std::vector<T>& source, int startIndex, int length) {
  if (startIndex < 0 || length < 0 || length > std::ssize(source) - startIndex) throw std::out_of_range("SubArray");
  return {source.begin() + startIndex, source.begin() + startIndex + length};
}

template <class T>
std::vector<T> SubArrayWithIndexs(const std::vector<T>& source, const std::vector<int>& indexs) {
  std::vector<T> picked;
  for (int index : indexs) picked.push_back(source.at(static_cast<size_t>(index)));
  return picked;
}

// The segment is walked forth, then back and forth so many more times: 0 [1 2 3] 4 becomes 0 1 2 3 2 1 2 3 4.
template <class T>
std::vector<T> PingPongArray(const std::vector<T>& source, int startIndex, int length, int times) {
  if (length < 2) throw std::out_of_range("PingPongArray");
  const std::vector<T> segment = SubArray(source, startIndex, length);
  std::vector<T> result = SubArray(source, 0, startIndex + length);
  for (int i = 0; i < times; ++i) {
    result.insert(result.end(), segment.rbegin() + 1, segment.rend());
    result.insert(result.end(), segment.begin() + 1, segment.end());
  }
  result.insert(result.end(), source.begin() + startIndex + length, source.end());
  return result;
}

}  // namespace Functional

namespace OtherTool {

template <class T>
std::vector<T> ArrayAdd(std::vector<T> left, std::type_identity_t<T> right) {
  left.push_back(std::move(right));
  return left;
}

template <class T>
std::vector<T> ArrayInsert(std::vector<T> target, const std::vector<T>& source, int insertIndex) {
  if (insertIndex < 0 || insertIndex > std::ssize(target)) throw std::out_of_range("ArrayInsert");
  target.insert(target.begin() + insertIndex, source.begin(), source.end());
  return target;
}

// In place.
template <class T>
void ListAdd(std::vector<T>& left, const std::vector<T>& right) {
  left = ArrayAdd(left, right);
}

template <class T, class Condition>
std::vector<T> Filter(const std::vector<T>& source, Condition&& condition) {
  std::vector<T> found;
  std::copy_if(source.begin(), source.end(), std::back_inserter(found), condition);
  return found;
}

template <class T, class Check>
bool CheckAll(const std::vector<T>& lists, Check&& check) {
  return std::ranges::all_of(lists, check);
}
template <class T, size_t length>
std::vector<T> CreateList(const T (&ts)[length]) {
  return {ts, ts + length};
}

// Each value with the keys that have it, in the order in which the values first appear.
template <template <class...> class Dictionary, class K, class V, class... More>
auto GetRevDictionary(const Dictionary<K, V, More...>& source) {
  std::vector<std::pair<V, std::vector<K>>> groups;
  for (const auto& [key, value] : source) {
    auto group = std::ranges::find(groups, value, &decltype(groups)::value_type::first);
    if (group == groups.end()) group = groups.insert(group, {value, {}});
    group->second.push_back(key);
  }
  return groups;
}

// Runs of this length; the last one may be shorter.
template <class T>
std::vector<std::vector<T>> SplitList(const std::vector<T>& list, int splitCount) {
  if (splitCount < 1) throw std::out_of_range("SplitList");
  std::vector<std::vector<T>> runs;
  for (int at = 0; at < std::ssize(list); at += splitCount) runs.push_back(GetSafeRange(list, at, at + splitCount));
  return runs;
}

// The run from start to end, both included, so many more times where it stands.
template <class T>
std::vector<T> Repeat(std::vector<T> source, int start, int end, int time) {
  const std::vector<T> run = Functional::SubArray(source, start, end - start + 1);
  while (time-- > 0) source = ArrayInsert(std::move(source), run, start);
  return source;
}

template <class T>
std::vector<T> RepeatAll(const std::vector<T>& source, int time) {
  return Repeat(source, 0, static_cast<int>(source.size()) - 1, time);
}

// Without these positions, which ascend.
template <class T>
std::vector<T> Remove(const std::vector<T>& source, const std::vector<int>& indexs) {
  std::vector<T> kept;
  for (int i = 0; i < std::ssize(source); ++i)
    if (!std::ranges::binary_search(indexs, i)) kept.push_back(source[static_cast<size_t>(i)]);
  return kept;
}

template <class T>
std::vector<T> RevOrder(const std::vector<T>& source) {
  return {source.rbegin(), source.rend()};
}

// From grid[i][j] to a flat list in which i runs fastest, and back.
template <class T>
std::vector<T> DimensionsSwitch(const std::vector<std::vector<T>>& source) {
  std::vector<T> flat;
  for (size_t j = 0; !source.empty() && j < source[0].size(); ++j)
    for (const std::vector<T>& column : source) flat.push_back(column.at(j));
  return flat;
}
template <class T>
std::vector<std::vector<T>> DimensionsSwitch(const std::vector<T>& source, size_t width, size_t height) {
  std::vector<std::vector<T>> grid(width);
  for (size_t at = 0; at < width * height; ++at) grid[at % width].push_back(source.at(at));
  return grid;
}

// Hands out every index below the length, then shuffles them anew. The first round is one short.
class DiscontinuesRandom {
 public:
  DiscontinuesRandom(int length, int randomSeed);
  int GetNextIndex();

 private:
  Random random_;
  std::vector<int> source_;
  size_t currentIndex_ = 0;
};

// `dic` keeps one source for each length; the seed counts only when that is made.
template <class T>
T DiscontinuesRandomPick(const std::vector<T>& source, std::map<int, DiscontinuesRandom>& dic, int randomSeed) {
  const int length = static_cast<int>(source.size());
  return source.at(static_cast<size_t>(dic.try_emplace(length, length, randomSeed).first->second.GetNextIndex()));
}

// The element that lies this far through the list; whole rounds do not count.
template <class T>
T ProgressPick(const std::vector<T>& array, float progress) {
  const int index = toInt(std::fmod(progress, 1.0f) * static_cast<float>(array.size()));
  return array.at(std::min(static_cast<size_t>(std::max(index, 0)), array.size() - 1));
}

// Logs how the weighted shuffle orders 200 numbers that weigh what they say.
void WeightsRandomSequenceTest(float safeWeightRate);

}  // namespace OtherTool
