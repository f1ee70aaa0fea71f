#include "engine/tween/curve.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

float slope(const Curve::Key& a, const Curve::Key& b) {
  return b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
}

// How steep the curve runs through a key: flat on a summit, else between the slopes around it and never so steep that
// it would swing beyond its neighbours.
float tangent(const std::vector<Curve::Key>& keys, size_t i) {
  size_t last = keys.size() - 1;
  if (i > 0 && i < last) {
    float before = slope(keys[i - 1], keys[i]), after = slope(keys[i], keys[i + 1]);
    if (before * after <= 0) return 0;
    float span = keys[i + 1].time - keys[i - 1].time;
    float mixed = (before * (keys[i + 1].time - keys[i].time) + after * (keys[i].time - keys[i - 1].time)) / span;
    float most = 3 * std::min(std::abs(before), std::abs(after));
    return std::clamp(mixed, -most, most);
  }
  if (last < 1) return 0;
  // The ends bend as evenly as the stretch beside them.
  float beside = i == 0 ? slope(keys[0], keys[1]) : slope(keys[last - 1], keys[last]);
  if (last == 1) return beside;
  float free = 2 * beside - tangent(keys, i == 0 ? 1 : last - 1);
  return free * beside <= 0 ? 0 : std::clamp(free, -3 * std::abs(beside), 3 * std::abs(beside));
}

}  // namespace

float Curve::at(float time) const {
  if (keys.empty()) {
    float t = std::clamp(time, 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
  }
  if (time <= keys.front().time) return keys.front().value;
  if (time >= keys.back().time) return keys.back().value;
  auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
  size_t i = static_cast<size_t>(next - keys.begin()) - 1;
  const Key &a = keys[i], &b = keys[i + 1];
  float length = b.time - a.time, t = (time - a.time) / length;
  float m0 = tangent(keys, i) * length, m1 = tangent(keys, i + 1) * length;
  float rest = 1 - t;
  return (1 + 2 * t) * rest * rest * a.value + t * rest * rest * m0 + t * t * (3 - 2 * t) * b.value - t * t * rest * m1;
}

}  // namespace engine
