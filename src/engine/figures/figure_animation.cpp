/*
 * Turns keys into rows of cubics and works out their values at one moment. move() and choose()
 * append to pools that all channels share and note where each run lies; apply() walks the channels
 * and overwrites their places in a FigureMotion. `ring` and `length` have to be set before move(),
 * which bakes them into the curves.
 */
#include "engine/figures/figure_animation.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {
namespace {

// Lowest and not infinite: apply() multiplies the time since `from` by zeros here, which gives 0,
// but would give NaN with infinity.
constexpr float ever = std::numeric_limits<float>::lowest();

// The slope of a smooth curve at key i: flat at turning points, else the mean of both sides, and never so steep that
// the curve runs past its keys. A ring has a side before its first key and behind its last one.
float slopeAt(const std::vector<FigureAnimation::Key>& keys, size_t i, float period) {
  size_t n = keys.size();
  if (n < 2 || (period <= 0 && (i == 0 || i == n - 1))) return 0;
  const auto &before = keys[(i + n - 1) % n], &key = keys[i], &after = keys[(i + 1) % n];
  // Across the seam of a ring one period is added: with length 1, the keys at 0.8 and 0.2 are 0.4
  // apart. The lower limit keeps keys with equal times from dividing by zero.
  float in = (key.value - before.value) / std::max(1e-6f, key.time - before.time + (i == 0 ? period : 0));
  float out = (after.value - key.value) / std::max(1e-6f, after.time - key.time + (i == n - 1 ? period : 0));
  if (in * out <= 0) return 0;
  return std::copysign(std::min({std::abs(in + out) / 2, 3 * std::abs(in), 3 * std::abs(out)}), in);
}

}  // namespace

// Keys are taken as they come, so they must be in order of time.
void FigureAnimation::move(int number, const std::vector<Key>& keys) {
  if (keys.empty()) return;
  float period = ring ? length : 0;
  size_t first = curves_.size();

  auto lead = [&](size_t i, size_t next, float from, float until) {
    const Key &key = keys[i], &to = keys[next];
    float h = until - from, rise = to.value - key.value;
    if (h <= 0) return curves_.push_back({from, key.value, 0, 0, 0});
    float b = 0, c = 0, d = 0;  // over the whole way from 0 to 1
    switch (key.ease) {
      case 'h':
        break;
      case 'l':
        b = rise;
        break;
      case 'i':
        c = rise;
        break;
      case 'o':
        b = 2 * rise;
        c = -rise;
        break;
      default: {
        float start = h * slopeAt(keys, i, period), end = h * slopeAt(keys, next, period);
        b = start;
        c = 3 * rise - 2 * start - end;
        d = start + end - 2 * rise;
      }
    }
    // From shares of the way to seconds: a linear rise of 10 over 2 seconds gives b = 5, so after
    // one second 5 is added.
    curves_.push_back({from, key.value, b / h, c / (h * h), d / (h * h * h)});
  };

  size_t last = keys.size() - 1;
  if (period > 0) {
    // The way from the last key of the round before: length 1 and keys at 0.2 and 0.8 give a curve
    // from -0.2 to 0.2.
    if (keys[0].time > 0) lead(last, 0, keys[last].time - period, keys[0].time);
  } else {
    curves_.push_back({ever, keys[0].value, 0, 0, 0});
  }
  for (size_t i = 0; i < last; ++i) lead(i, i + 1, keys[i].time, keys[i + 1].time);
  if (period > 0)
    lead(last, 0, keys[last].time, keys[0].time + period);
  else
    curves_.push_back({keys[last].time, keys[last].value, 0, 0, 0});

  moves_.push_back(
      {static_cast<uint16_t>(number), static_cast<uint16_t>(curves_.size() - first), static_cast<uint32_t>(first)});
}

void FigureAnimation::choose(int choice, std::vector<Choice> keys) {
  if (keys.empty()) return;
  choosers_.push_back(
      {static_cast<uint16_t>(choice), static_cast<uint16_t>(keys.size()), static_cast<uint32_t>(choices_.size())});
  choices_.insert(choices_.end(), keys.begin(), keys.end());
}

void FigureAnimation::apply(float time, FigureMotion& motion) const {
  for (const Channel& channel : moves_) {
    const Curve *at = &curves_[channel.first], *last = at + channel.count - 1;
    while (at < last && at[1].from <= time) ++at;
    float t = time - at->from;
    motion.numbers[channel.target] = at->a + t * (at->b + t * (at->c + t * at->d));
  }
  // The small tolerance lets a key count when rounding leaves the time just short of it.
  for (const Channel& channel : choosers_) {
    const Choice *at = &choices_[channel.first], *last = at + channel.count - 1;
    while (at < last && at[1].time <= time + 1e-6f) ++at;
    motion.choices[channel.target] = at->value;
  }
}

}  // namespace engine
