// The end of a batch: its shapes become triangles, but for what lies below something solid. A coarse grid over the
// target remembers where that is, while the shapes are gone through from the front to the back.
#pragma once

#include "engine/draw/batch.h"

namespace engine {

class Triangles {
 public:
  static constexpr int columns = 64, rows = 128;

  static size_t coversOf(const Batch& batch) { return batch.covers_.size(); }
  static bool hideAll(Batch& batch, size_t firstCover);  // whether the covers from this one on leave nothing open

  explicit Triangles(Batch& batch) : batch_(batch), perPixel_{columns / batch.size_.x, rows / batch.size_.y} {}
  void make();

 private:
  struct Cells {
    uint64_t across;  // a bit for each column
    int low, high;    // rows, the high one not included
  };
  struct Point;

  Cells cellsOf(const Area& pixels, float margin = 0) const;
  void cover(const Area& pixels);
  void addUncovered(const Batch::Shape& shape);
  Cells nextBand(const Cells& of, int low) const;
  Vec2 cornerOf(int column, int row) const;
  void addPart(const Batch::Shape& shape, const Area& pixels);
  void fan(uint32_t first, uint32_t count);

  Batch& batch_;
  const Vec2 perPixel_;
  std::array<uint64_t, rows> covered_{};
};

}  // namespace engine
