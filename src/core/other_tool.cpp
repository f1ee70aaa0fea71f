/*
 * Weighted picks share two private routines that take a number already drawn, so the forms with
 * the shared source and with a given one differ only in where the draw comes from. Bell-curve
 * numbers are built from two uniform draws, and cards are dealt within narrowing limits, then
 * shuffled. The text helpers wrap strings in colour and size tags.
 */
#include "core/other_tool.h"

#include <charconv>
#include <numbers>
#include <numeric>

namespace OtherTool {
namespace {

// Weights {0.2, 0.3} with draw 0.4 give 1, because the running sum passes it at 0.5; draw 0.7 is
// never passed and gives 0.
int WeightedIndex(const std::vector<float>& weights, float draw) {
  float sum = 0;
  for (size_t i = 0; i < weights.size(); ++i) {
    sum += weights[i];
    if (draw < sum) return static_cast<int>(i);
  }
  return 0;
}

int NormalisedIndex(const std::vector<float>& values, float draw) {
  const float sum = std::accumulate(values.begin(), values.end(), 0.0f);
  for (size_t i = 0; i < values.size(); ++i) {
    draw -= values[i] / sum;
    if (draw <= 0) return static_cast<int>(i);
  }
  // Reached when rounding leaves a little of the draw over, and for an empty list, where it yields
  // −1.
  return static_cast<int>(values.size()) - 1;
}

}  // namespace

bool RandomSuccess(float rate) { return randomFloat() <= rate; }
bool RandomSuccess(float rate, Random& random) { return static_cast<float>(random.nextDouble()) <= rate; }

int RandomSequence(const std::vector<float>& weightRate) { return WeightedIndex(weightRate, randomFloat()); }
int RandomSequence(const std::vector<float>& weightRate, Random& random) {
  return WeightedIndex(weightRate, static_cast<float>(random.nextDouble()));
}

// With nothing to choose from, nothing is drawn.
int UnevenRandom(const std::vector<float>& values) {
  return NormalisedIndex(values, values.size() > 1 ? randomFloat() : 0);
}
int UnevenRandom(Random& random, const std::vector<float>& values) {
  return NormalisedIndex(values, values.size() > 1 ? static_cast<float>(random.nextDouble()) : 0);
}

double GenerateStandardNormalRandom(Random& random) {
  // Subtracting from 1 turns a draw of 0 into 1, which keeps zero out of the logarithm.
  const double u1 = 1 - random.nextDouble(), u2 = 1 - random.nextDouble();
  return std::sqrt(-2 * std::log(u1)) * std::cos(2 * std::numbers::pi * u2);
}

int GenerateNormalRandomInRange(Random& random, int min, int max) {
  const double bell = GenerateStandardNormalRandom(random);
  // Half the range equals 2.33 standard deviations, so the rare values beyond it are clamped onto
  // min or max.
  const double mean = (static_cast<double>(min) + max) * 0.5;
  return std::clamp(toInt(mean + (max - mean) / 2.33 * bell), min, max);
}

std::vector<int> GenerateRandomCards(Random& random, int totalScore, int count, int minValue, int maxValue) {
  const int least = count * minValue, most = count * maxValue;
  if (totalScore < least || totalScore > most) {
    logError("错误数值： {0} {1} {2}", totalScore, least, most);
    totalScore = std::clamp(totalScore, least, most);
  }
  std::vector<int> cards;
  for (int left = count - 1; left >= 0; --left) {
    // The limits leave a total that the remaining cards can still reach. For 14 from 3 cards of 1
    // to 5, the first must be 4 or 5; after a 4, both others must be 5.
    const int low = std::max(minValue, totalScore - maxValue * left);
    const int high = std::min(maxValue, totalScore - minValue * left);
    cards.push_back(random.next(low, high + 1));
    totalScore -= cards.back();
  }
  // Later limits depend on earlier cards, so shuffling keeps a card's position from showing when
  // it was dealt.
  return ShuffleList(cards, random);
}

std::vector<int>& ShuffleList(std::vector<int>& list, Random& random) {
  for (size_t i = 0; i < list.size(); ++i)
    std::swap(list[i], list[i + static_cast<size_t>(random.next(static_cast<int>(list.size() - i)))]);
  return list;
}

Vec2 RandomVector2(const Area& rect) {
  return {randomFloat(rect.min.x, rect.max.x), randomFloat(rect.min.y, rect.max.y)};
}

int FormatNumber(float input) {
  int nines = 9999;
  while (static_cast<double>(input) >= nines + 1.0 && nines < 999'999'999) nines = nines * 10 + 9;
  // 9999.5 still gives 9999, and 10000 gives 99999. The cap stops before another nine would
  // overflow an int.
  return nines;
}

std::string ToStringColor(std::string_view text, Color color) {
  std::string hex;
  for (float channel : {color.r, color.g, color.b}) {
    // Channels outside 0 to 1 are clamped first, so two digits always suffice: 0.5 becomes 128,
    // written "80". Alpha is dropped.
    const int byte = toInt(std::nearbyint(std::clamp(channel, 0.0f, 1.0f) * 255));
    for (int digit : {byte / 16, byte % 16}) hex += "0123456789ABCDEF"[digit];
  }
  return ToStringColor(text, hex);
}

std::string ToStringColor(std::string_view text, std::string_view hexColor) {
  return format("<color=#{0}>{1}</color>", hexColor, text);
}

std::string ToStringSize(std::string_view text, float sizeRatio) {
  return format("<size={0:P1}>{1}</size>", sizeRatio, text);
}

std::string ToStringBadge(std::string_view text, std::string_view badge, float sizeRatio) {
  return std::string(text) + ToStringSize(badge, sizeRatio);
}

Color HexToColor(std::string_view hex) {
  if (hex.starts_with('#')) hex.remove_prefix(1);
  uint32_t bits = 0;
  const auto end = hex.data() + hex.size();
  // Parsing must stop exactly at the end, which rejects a text with a stray letter after valid
  // digits.
  const bool known = (hex.size() == 6 || hex.size() == 8) && std::from_chars(hex.data(), end, bits, 16).ptr == end;
  if (!known) return {1, 0, 1, 1};
  // Six digits carry no alpha, so full opacity is appended: FF8000 becomes FF8000FF.
  if (hex.size() == 6) bits = bits << 8 | 0xff;
  auto channel = [&](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
  return {channel(24), channel(16), channel(8), channel(0)};
}

void ResetToLocalDefaultTransform(Object& object) {
  object.setLocalPosition({});
  object.setLocalScale({1, 1, 1});
  object.setLocalRotation({});
}

}  // namespace OtherTool
