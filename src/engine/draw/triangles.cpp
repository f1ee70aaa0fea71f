// The end of a batch: its shapes become triangles, but for what lies below something solid. A coarse grid over the
// target remembers where that is, while the shapes are gone through from the front to the back.
#include <bit>

#include "engine/draw/batch.h"
#include "engine/draw/convex.h"

namespace engine {

class Triangles {
 public:
  explicit Triangles(Batch& batch) : batch_(batch), perPixel_{columns / batch.size_.x, rows / batch.size_.y} {}

  void make() {
    auto& indices = batch_.indices_;
    for (auto call = batch_.calls_.rbegin(); call != batch_.calls_.rend(); ++call) {
      const size_t before = indices.size();
      for (uint32_t i = call->first + call->count; i-- > call->first;) {
        const Batch::Shape& shape = batch_.shapes_[i];
        if (call->stencil.write) {  // the shape of a mask comes twice, and must be the same both times
          fan(shape.first, shape.count);
          continue;
        }
        for (auto& covers = batch_.covers_; !covers.empty() && covers.back().below > i; covers.pop_back())
          cover(covers.back().pixels);
        addUncovered(shape);
      }
      call->count = static_cast<uint32_t>(indices.size() - before);
    }

    std::ranges::reverse(indices);
    std::erase_if(batch_.calls_, [](const Batch::Call& call) { return call.count == 0; });
    uint32_t first = 0;
    for (Batch::Call& call : batch_.calls_) call.first = std::exchange(first, first + call.count);
  }

 private:
  static constexpr int columns = 64, rows = 128;
  static constexpr int worthCutting = 8;  // cells; saving fewer costs more in triangles than it gains

  struct Cells {
    uint64_t across;  // a bit for each column
    int low, high;    // rows, the high one not included
  };
  struct Point : Batch::Vertex {
    Point mixed(const Point& other, float share) const {
      Point point = *this;
      auto mix = [share]<class T>(T& a, T b) { a = static_cast<T>(lerp(a, b, share) + 0.5f); };
      point.at = lerp(at, other.at, share);
      mix(point.u, other.u), mix(point.v, other.v);
      for (int i = 0; i < 4; ++i) mix(point.color[i], other.color[i]);
      return point;
    }
  };

  static uint64_t bits(int from, int to) { return from < to ? ~uint64_t{0} >> (columns - (to - from)) << from : 0; }

  // Those that the pixels touch, or with a margin of nearly one cell those that they hold whole.
  Cells cellsOf(const Area& pixels, float margin = 0) const {
    const Vec2 min = pixels.min * perPixel_ + Vec2{margin, margin}, max = pixels.max * perPixel_ - Vec2{margin, margin};
    auto down = [](float v, int most) { return std::clamp(toInt(v), 0, most); };
    auto up = [&](float v, int most) { return most - down(static_cast<float>(most) - v, most); };
    return {bits(down(min.x, columns), up(max.x, columns)), down(min.y, rows), up(max.y, rows)};
  }

  void cover(const Area& pixels) {
    const Cells cells = cellsOf(pixels, 0.999f);
    for (int row = cells.low; row < cells.high; ++row) covered_[row] |= cells.across;
  }

  void addUncovered(const Batch::Shape& shape) {
    const Cells cells = cellsOf(shape.bounds);
    const int all = std::popcount(cells.across) * (cells.high - cells.low);
    int hidden = 0;
    for (int row = cells.low; row < cells.high; ++row) hidden += std::popcount(covered_[row] & cells.across);
    if (hidden == all) return;
    if (hidden < worthCutting) return fan(shape.first, shape.count);

    for (int low = cells.low, high = low; low < cells.high; low = high) {
      const uint64_t band = cells.across & ~covered_[low];
      while (high < cells.high && (cells.across & ~covered_[high]) == band) ++high;
      for (uint64_t open = band; open;) {
        const int left = std::countr_zero(open), right = left + std::countr_one(open >> left);
        addPart(shape, {cornerOf(left, low), cornerOf(right, high)});
        open &= ~bits(left, right);
      }
    }
  }

  // Between two pixels, so that parts neither meet twice nor leave a crack.
  Vec2 cornerOf(int column, int row) const {
    return {std::round(static_cast<float>(column) / perPixel_.x), std::round(static_cast<float>(row) / perPixel_.y)};
  }

  void addPart(const Batch::Shape& shape, const Area& pixels) {
    auto& vertices = batch_.vertices_;
    std::array<Point, 16> corners;
    for (uint32_t i = 0; i < shape.count; ++i) corners[i] = {vertices[shape.first + i]};
    Convex<Point> part({corners.data(), shape.count});
    part.keepWithin(pixels);
    const auto first = static_cast<uint32_t>(vertices.size());
    for (const Point& point : part.points()) vertices.push_back(point);
    fan(first, static_cast<uint32_t>(part.points().size()));
  }

  void fan(uint32_t first, uint32_t count) {  // backwards, as everything here
    for (uint32_t i = count; i-- > 2;)
      for (uint32_t corner : {i, i - 1, 0u}) batch_.indices_.push_back(first + corner);
  }

  Batch& batch_;
  const Vec2 perPixel_;
  std::array<uint64_t, rows> covered_{};
};

void Batch::finish() { Triangles(*this).make(); }

float Batch::screensFilled() const {
  double twice = 0;
  for (size_t i = 0; i < indices_.size(); i += 3) {
    auto corner = [&](size_t n) { return vertices_[indices_[i + n]].at; };
    twice += std::abs(Affine{corner(1) - corner(0), corner(2) - corner(0), {}}.determinant());
  }
  return static_cast<float>(twice / 2) / (size_.x * size_.y);
}

}  // namespace engine
