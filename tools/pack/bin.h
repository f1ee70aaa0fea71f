// Fits rectangles into a square sheet: keeps all largest free rectangles and takes the one that is left with the least
// rest.
#pragma once

#include <algorithm>
#include <climits>
#include <optional>
#include <vector>

// The right and bottom edges lie just outside: a box at x = 0 with width 10 ends at 10 and doesn't
// meet one that begins there.
struct Box {
  int x = 0, y = 0, width = 0, height = 0;

  int right() const { return x + width; }
  int bottom() const { return y + height; }
  bool holds(const Box& o) const { return x <= o.x && y <= o.y && right() >= o.right() && bottom() >= o.bottom(); }
  bool meets(const Box& o) const { return x < o.right() && o.x < right() && y < o.bottom() && o.y < bottom(); }
};

class Bin {
 public:
  explicit Bin(int size) : free_{{0, 0, size, size}}, left_(size * size) {}

  int left() const { return left_; }

  std::optional<Box> place(int width, int height) {
    const Box* best = nullptr;
    int least = INT_MAX;
    for (const Box& box : free_) {
      if (box.width < width || box.height < height) continue;
      // The rest is the narrower of the two strips left over: 90 x 20 in a box of 100 x 40 leaves
      // min(10, 20) = 10. At a tie the earlier box stays.
      int rest = std::min(box.width - width, box.height - height);
      if (rest < least) best = &box, least = rest;
    }
    if (!best) return std::nullopt;
    // Copied out before the cut, which rebuilds free_ and leaves best dangling.
    Box taken{best->x, best->y, width, height};
    cut(taken);
    left_ -= width * height;
    return taken;
  }

 private:
  void cut(const Box& taken) {
    std::vector<Box> next;
    for (const Box& box : free_) {
      if (!box.meets(taken)) {
        next.push_back(box);
        continue;
      }
      // Each piece keeps the full height or width of the box, so pieces overlap at the corners and
      // none is smaller than it could be.
      if (taken.x > box.x) next.push_back({box.x, box.y, taken.x - box.x, box.height});
      if (taken.right() < box.right()) next.push_back({taken.right(), box.y, box.right() - taken.right(), box.height});
      if (taken.y > box.y) next.push_back({box.x, box.y, box.width, taken.y - box.y});
      if (taken.bottom() < box.bottom())
        next.push_back({box.x, taken.bottom(), box.width, box.bottom() - taken.bottom()});
    }
    free_.clear();
    for (size_t i = 0; i < next.size(); ++i) {
      bool useless = false;
      // Of two equal boxes only the first survives; without j < i both would be dropped.
      for (size_t j = 0; j < next.size() && !useless; ++j)
        useless = i != j && next[j].holds(next[i]) && (!next[i].holds(next[j]) || j < i);
      if (!useless) free_.push_back(next[i]);
    }
  }

  std::vector<Box> free_;
  int left_;
};
