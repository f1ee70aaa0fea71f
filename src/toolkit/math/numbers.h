// Arithmetic in short words, a value that creeps towards its target, a rectangle of cells, and dice that spread their luck.
#pragma once

#include "core/vector_tool.h"
#include "engine/base/random.h"

namespace KroMath {

constexpr float Clamp(float sender, float min, float max) { return sender < min ? min : sender > max ? max : sender; }
constexpr float Delta(float sender, float target, float max) { return Clamp(target - sender, -max, max); }
constexpr float Plus(float sender, float value) { return sender + value; }
constexpr float DeltaPlus(float sender, float target, float max) { return sender + Delta(sender, target, max); }
// Numbers go on beyond both ends, points stay between them.
constexpr float Lerp(float sender, float target, float ratio) { return engine::lerp(sender, target, ratio); }
constexpr Vec3 Lerp(Vec3 sender, Vec3 target, float ratio) { return engine::lerp(sender, target, Clamp(ratio, 0, 1)); }
inline float Pow(float sender, float power) { return std::pow(sender, power); }
inline float Sin(float sender) { return std::sin(sender); }
inline float Sin(float sender, float ratio) {
  return static_cast<float>(std::sin(static_cast<double>(sender * ratio)));
}
inline float Abs(float sender) { return std::abs(sender); }

}  // namespace KroMath

namespace MathUtils {

inline bool IsADistanceToBCloserThanC(Vec3 source, Vec3 b, Vec3 c) {
  return (b - source).length() < (c - source).length();
}

}  // namespace MathUtils

// Moves whenever it is read, by the game time that has passed since its first reading.
class Ratio {
 public:
  Ratio(float currentValue, float targetValue, float speed)
      : targetValue(targetValue), speed(speed), _currentValue(currentValue) {}

  float targetValue, speed;
  float lastValue = 0;  // before the latest step

  float currentValue();
  void SetCurrentValue(float value) { _currentValue = value; }
  bool isGetTarget() { return KroMath::Abs(targetValue - currentValue()) < 0.001f; }

 private:
  float _currentValue;
  bool _firstUpdate = true;
  double timer = 0;
};

// As text "2,3|4,5".
class IntRect {
 public:
  IntRect(IntVector2 position, IntVector2 size) : _position(position), _size(size) { Recalculate(); }
  static std::optional<IntRect> Parse(std::string_view source);

  IntVector2 min, max;  // the first and the last cell inside
  Vec2 center;

  IntVector2 position() const { return _position; }
  IntVector2 size() const { return _size; }
  void SetPosition(IntVector2 position) { *this = {position, _size}; }
  void SetSize(IntVector2 size) { *this = {_position, size}; }
  void Recalculate();
  std::string ToString() const;

 private:
  IntVector2 _position, _size;
};

// A shuffled deck of the numbers below its size: none comes again before all have come.
class BlockRandom {
 public:
  explicit BlockRandom(int blockSize);  // throws below 1

  int Next(Random& random);
  bool Next(const std::function<bool(int)>& condition, Random& random) { return condition(Next(random)); }

 private:
  int blockSize;
  std::vector<int> block;
  int currentIndex = -1;
};

// Counted from the offset, `normal` numbers may come, the next `ignore` ones never, and so on.
namespace IgnoreRandom {

struct Config {
  int normal = 1, ignore = 0, offset = 0, offsetAcc = 0;  // each draw moves the offset on by the last
};
std::map<std::string, Config>& configLib();

// These throw for an unknown name, and when normal or normal + ignore is below 1.
int Next(int normal, int ignore, int offset);
int Next(const std::string& configId);
void Test();  // draws and logs in every frame, to the end of the scene

}  // namespace IgnoreRandom
