// Gives widgets their sizes and places: first all widths from the top down, then all heights, since texts need to know
// how wide they may be. Only what changed is laid out anew. For the engine's own use; widgets are asked through Rect.
#pragma once

#include <cstdint>

#include "engine/ui/rect.h"

namespace engine {

struct LayoutInputs;

class Layout {
 public:
  // Something was moved, sized, added or switched: what is read from now on has to be worked out first.
  static void changed() { ++changes_; }
  static void beforeReading(const Rect& rect) {
    if (!running_ && (changes_ != settled_ || !rect.object().activeInTree())) bringUpToDate(rect);
  }

  static void settle(Rect& root);
  static void allSettled() { settled_ = changes_; }
  static uint64_t changes() { return changes_; }
  static void rebuild(Rect& top);
  static Vec2 needed(Rect& rect);  // what its members or its content take

 private:
  static void bringUpToDate(const Rect& rect);
  static void bringHiddenUpToDate(const Object& object);
  static void layOutAlone(Rect& rect);

  static bool findChanges(Rect& rect);
  static LayoutInputs inputsOf(Rect& rect);

  static void placeByAnchors(Rect& rect, int axis);
  static void place(Rect& rect, int axis, float size);
  static void placeMember(Rect& rect, int axis, float low, float size, const Rect& group);
  static void arrangeAlong(Rect& group, int axis);
  static void arrangeAcross(Rect& group, int axis);
  static void arrangeGrid(Rect& group, int axis);

  static float need(Rect& rect, int axis);  // what its content takes
  static float workOutNeed(Rect& rect, int axis);
  static float asked(Rect& rect, int axis);  // inside a group; Rect::unset when it has no wish
  static int columns(Rect& grid, int members);

  static inline uint64_t changes_ = 1, settled_ = 0;
  static inline uint32_t pass_ = 0;
  static inline bool running_ = false;
  static inline bool hiddenToo_ = false;
};

}  // namespace engine
