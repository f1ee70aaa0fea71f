// What a widget consists of, found once instead of in every frame, and what its last layout was based on. For the
// engine's own use.
#pragma once

#include "engine/base/entity.h"
#include "engine/ui/groups.h"
#include "engine/ui/rect.h"

namespace engine {

class AlphaGroup;
class Control;
class Graphic;
class Mask;
class Shown;
class Tag;

// What the layout of a widget depends on beside its anchors and its children's own inputs.
struct LayoutInputs {
  Vec2 spacing, cell, minimum;
  Insets margins;
  float grow = 0;
  uint32_t content = 0;  // number of the content's state
  uint32_t members = 0;  // who the active children are
  int align = 0, valign = 0, columns = 0, fit = 0;
  bool ignored = false;

  bool operator==(const LayoutInputs&) const = default;
};

struct WidgetComponents {
  LayoutGroup* group = nullptr;
  SizeFitter* fitter = nullptr;
  LayoutElement* element = nullptr;
  AlphaGroup* alpha = nullptr;
  Mask* mask = nullptr;
  Control* control = nullptr;
  Tag* tag = nullptr;
  Canvas* canvas = nullptr;
  Graphic* content = nullptr;  // the graphic that says how large the widget wants to be
  Shown* lowest = nullptr;     // all that shows, upwards
};

struct WidgetParts : WidgetComponents {
  // Components are found again when these have changed.
  size_t count = 0;
  EntityId last;

  // Of the layout
  LayoutInputs inputs;
  Vec2 size, need;
  uint32_t needPass[2] = {};  // in which the need was worked out
  uint64_t seen = 0;          // roots: all changes up to this one are in the layout
  bool stale = true;          // something in this subtree has changed
  bool asksContent = false;   // the size of the content has mattered
};

// The same on both axes: 0 is x, 1 is y.
inline float& on(Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }
inline float on(const Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }

template <class T>
bool works(const T* part) {
  return part && part->enabled() && !part->destroyed();
}

}  // namespace engine
