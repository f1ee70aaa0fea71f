// Cells laid out as a diamond: x runs to the upper right, y to the upper left, cell (0, 0) is the lowest. A cell may be
// empty. Reading outside gives none, writing there does nothing.
#pragma once

#include <cmath>
#include <functional>
#include <limits>
#include <memory>
#include <vector>

#include "core/game.h"

template <class TGridObject>
class IsometricGrid {
 public:
  using Cell = std::shared_ptr<TGridObject>;

  // Asks for every cell in order: all of x = 0 first.
  IsometricGrid(int width, int height, Vec2 cellSize, Vec3 originPosition,
                const std::function<Cell(const IsometricGrid&, int x, int y)>& create)
      : cellSize(cellSize), originPosition(originPosition), width_(width), height_(height) {
    gridArray.resize(static_cast<size_t>(width) * static_cast<size_t>(height));
    Foreach([&](Cell& cell, int x, int y) { cell = create(*this, x, y); });
  }

  Vec2 cellSize;
  Vec3 originPosition;  // the middle of cell (0, 0)

  Event<void(IntVec2)> OnGridObjectChanged;
  void TriggerGridObjectChanged(IntVec2 index) { OnGridObjectChanged(index); }

  int GetWidth() const { return width_; }
  int GetHeight() const { return height_; }
  Vec2 GetCellSize() const { return cellSize; }
  bool IsInside(IntVec2 i) const { return i.x >= 0 && i.y >= 0 && i.x < width_ && i.y < height_; }

  // The middle of a cell, also of one outside.
  Vec3 GetWorldPosition(IntVec2 index) const {
    const float x = static_cast<float>(index.x), y = static_cast<float>(index.y);
    return {cellSize.x * (x - y) * 0.5f + originPosition.x, cellSize.y * (x + y) * 0.5f + originPosition.y,
            originPosition.z};
  }
  // The cell whose diamond holds the position, perhaps outside the grid.
  IntVec2 GetXY(Vec3 world) const {
    const float u = (world.x - originPosition.x) / cellSize.x;
    const float v = (world.y - originPosition.y) / cellSize.y;
    return {Nearest(u + v), Nearest(v - u)};
  }

  const Cell& GetGridObject(IntVec2 index) const {
    static const Cell none;
    return IsInside(index) ? gridArray[Place(index)] : none;
  }
  const Cell& GetGridObject(Vec3 world) const { return GetGridObject(GetXY(world)); }
  // For places that must exist.
  const Cell& operator[](IntVec2 index) const {
    if (!IsInside(index)) logError("({0}, {1}) 不存在", index.x, index.y);
    return GetGridObject(index);
  }
  bool Contains(IntVec2 index) const { return GetGridObject(index) != nullptr; }

  void SetGridObject(IntVec2 index, Cell value) {
    if (!IsInside(index)) return;
    gridArray[Place(index)] = std::move(value);
    TriggerGridObjectChanged(index);
  }
  void SetGridObject(std::same_as<Vec3> auto world, Cell value) { SetGridObject(GetXY(world), std::move(value)); }

  // action(cell, x, y), empty cells included.
  template <class Action>
  void Foreach(Action&& action) {
    for (int x = 0; x < width_; ++x)
      for (int y = 0; y < height_; ++y) action(gridArray[Place({x, y})], x, y);
  }
  template <class Action>
  void Foreach(Action&& action) const {
    for (int x = 0; x < width_; ++x)
      for (int y = 0; y < height_; ++y) action(gridArray[Place({x, y})], x, y);
  }

  // The middles of the four corner cells.
  Vec3 boundsDown() const { return GetWorldPosition({0, 0}); }
  Vec3 boundsUp() const { return GetWorldPosition({width_ - 1, height_ - 1}); }
  Vec3 boundsLeft() const { return GetWorldPosition({0, height_ - 1}); }
  Vec3 boundsRight() const { return GetWorldPosition({width_ - 1, 0}); }

 private:
  // Halves go to the even neighbour; what is no number lies outside every grid.
  static int Nearest(float v) { return v == v ? toInt(std::nearbyint(double{v})) : std::numeric_limits<int>::min(); }
  size_t Place(IntVec2 i) const {
    return static_cast<size_t>(i.x) * static_cast<size_t>(height_) + static_cast<size_t>(i.y);
  }

  int width_, height_;
  std::vector<Cell> gridArray;
};
