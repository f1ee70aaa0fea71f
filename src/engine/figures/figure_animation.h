// How bones and slots of a figure move over time.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// What animations write and a pose is made of: five numbers for each bone (turn, x, y, width, height), four for the
// tint of each slot, and for each slot what it shows and which slot it is drawn above (-1: nothing, its own place).
struct FigureMotion {
  static constexpr int perBone = 5, perTint = 4;
  static constexpr int picOf(int slot) { return slot * 2; }  // places in `choices`
  static constexpr int aboveOf(int slot) { return slot * 2 + 1; }

  std::vector<float> numbers;
  std::vector<int16_t> choices;
};

class FigureAnimation {
 public:
  struct Key {
    float time = 0, value = 0;
    char ease = 's';  // s smooth, l linear, i slow start, o slow end, h hold
  };
  struct Choice {
    float time = 0;
    int16_t value = -1;
  };
  struct Event {
    float time = 0;
    std::string name;
  };

  float length = 0;
  bool ring = false;          // the last keys lead on to the first ones
  float stride = 0;           // ground covered in one round: feet stand still when the figure moves as fast as that
  std::vector<Event> events;  // by time

  // Channels; `number` and `choice` are places in a FigureMotion.
  void move(int number, const std::vector<Key>& keys);
  void choose(int choice, std::vector<Choice> keys);

  // Replaces what its channels own, and nothing else.
  void apply(float time, FigureMotion& motion) const;

 private:
  // Every ease is a cubic, so a channel is a row of cubics, each valid from its time on.
  struct Curve {
    float from, a, b, c, d;
  };
  struct Channel {
    uint16_t target, count;
    uint32_t first;
  };

  std::vector<Channel> moves_, choosers_;
  std::vector<Curve> curves_;
  std::vector<Choice> choices_;
};

}  // namespace engine
