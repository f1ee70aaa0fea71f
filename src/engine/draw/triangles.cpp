#include "engine/draw/triangles.h"

#include <bit>

#include "engine/draw/convex.h"

namespace engine {
namespace {

constexpr int worthCutting = 10;  // cells; saving fewer costs more in triangles than it gains

uint64_t bits(int from, int to) { return from < to ? ~uint64_t{0} >> (Triangles::columns - (to - from)) << from : 0; }

}  // namespace

struct Triangles::Point : Batch::Vertex {
  [[gnu::always_inline]] Point mixed(const Point& other, float share) const {
    Point point = *this;
    auto mix = [share]<class T>(T& a, T b) { a = static_cast<T>(lerp(a, b, share) + 0.5f); };
    point.at = lerp(at, other.at, share);
    mix(point.u, other.u);
    mix(point.v, other.v);
    if (std::memcmp(color, other.color, sizeof color) != 0)
      for (int i = 0; i < 4; ++i) mix(point.color[i], other.color[i]);
    return point;
  }
};

bool Triangles::hideAll(Batch& batch, size_t firstCover) {
  Triangles grid(batch);
  for (const Batch::Cover& cover : std::span(batch.covers_).subspan(firstCover)) grid.cover(cover.pixels);
  return std::ranges::all_of(grid.covered_, [](uint64_t row) { return row == bits(0, columns); });
}

void Triangles::make() {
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

// Those that the pixels touch, or with a margin of nearly one cell those that they hold whole.
Triangles::Cells Triangles::cellsOf(const Area& pixels, float margin) const {
  const Vec2 min = pixels.min * perPixel_ + Vec2{margin, margin}, max = pixels.max * perPixel_ - Vec2{margin, margin};
  auto down = [](float v, int most) { return static_cast<int>(std::min(std::max(0.0f, v), static_cast<float>(most))); };
  auto up = [&](float v, int most) { return most - down(static_cast<float>(most) - v, most); };
  return {bits(down(min.x, columns), up(max.x, columns)), down(min.y, rows), up(max.y, rows)};
}

void Triangles::cover(const Area& pixels) {
  Cells cells = cellsOf(pixels, 0.999f);
  // Who paints a pixel whose middle lies right on an edge is up to the card, and the last cells would count on it.
  const Vec2 beyond = cornerOf(std::bit_width(cells.across), cells.high) - pixels.max;
  if (beyond.x >= 0.5f) cells.across &= cells.across >> 1;
  if (beyond.y >= 0.5f) --cells.high;
  for (int row = cells.low; row < cells.high; ++row) covered_[row] |= cells.across;
}

void Triangles::addUncovered(const Batch::Shape& shape) {
  const Cells cells = cellsOf(shape.bounds);
  uint64_t somewhere = 0, everywhere = cells.across;  // the columns that are covered
  for (int row = cells.low; row < cells.high; ++row) {
    somewhere |= covered_[row];
    everywhere &= covered_[row];
  }
  if (everywhere == cells.across) return;
  if (!(somewhere & cells.across)) return fan(shape.first, shape.count);
  int hidden = 0;
  for (int row = cells.low; row < cells.high && hidden < worthCutting; ++row)
    hidden += std::popcount(covered_[row] & cells.across);
  if (hidden < worthCutting) return fan(shape.first, shape.count);

  for (int low = cells.low; low < cells.high;) {
    const Cells band = nextBand(cells, low);
    for (uint64_t open = band.across; open;) {
      const int left = std::countr_zero(open), right = left + std::countr_one(open >> left);
      Area part{cornerOf(left, band.low), cornerOf(right, band.high)};
      // Its own lower edge is no cut: rounded, it would lose the pixels whose middle lies right on it.
      if (band.low == cells.low) part.min.y = shape.bounds.min.y;
      if (left == std::countr_zero(cells.across)) part.min.x = shape.bounds.min.x;
      addPart(shape, part);
      open &= ~bits(left, right);
    }
    low = band.high;
  }
}

// Rows that are open nearly alike go together: a few hidden cells cost less than another part.
Triangles::Cells Triangles::nextBand(const Cells& of, int low) const {
  Cells band{of.across & ~covered_[low], low, low + 1};
  for (int wasted = 0; band.high < of.high; ++band.high) {
    const uint64_t open = of.across & ~covered_[band.high];
    if (open == band.across) continue;
    wasted += std::popcount(band.across & ~open) + std::popcount(open & ~band.across) * (band.high - low);
    if (!band.across != !open || wasted >= worthCutting) break;
    band.across |= open;
  }
  return band;
}

// Between two pixels, so that parts neither meet twice nor leave a crack.
Vec2 Triangles::cornerOf(int column, int row) const {
  auto nearest = [](float pixels) { return static_cast<float>(static_cast<int>(pixels + 0.5f)); };
  return {nearest(static_cast<float>(column) / perPixel_.x), nearest(static_cast<float>(row) / perPixel_.y)};
}

void Triangles::addPart(const Batch::Shape& shape, const Area& pixels) {
  auto& vertices = batch_.vertices_;
  static Convex<Point> part;  // making one costs as much as cutting it
  part.assign(std::span(vertices).subspan(shape.first, shape.count));
  part.keepWithin(pixels, shape.bounds);
  const auto first = static_cast<uint32_t>(vertices.size());
  for (const Point& point : part.points()) vertices.push_back(point);
  fan(first, static_cast<uint32_t>(part.points().size()));
}

void Triangles::fan(uint32_t first, uint32_t count) {  // backwards, as everything here
  auto& indices = batch_.indices_;
  for (uint32_t i = count; i-- > 2;) {
    indices.push_back(first + i);
    indices.push_back(first + i - 1);
    indices.push_back(first);
  }
}

void Batch::finish() { Triangles(*this).make(); }

float Batch::screensFilled() const {
  double twice = 0;
  for (size_t i = 0; i < indices_.size(); i += 3) {
    auto corner = [&](size_t n) { return vertices_[indices_[i + n]].at; };
    twice += std::abs(cross(corner(1) - corner(0), corner(2) - corner(0)));
  }
  return static_cast<float>(twice / 2) / (size_.x * size_.y);
}

}  // namespace engine
