// Parts that let a widget place its children or follow its content. Fields may be changed at any time.
#pragma once

#include "engine/reflect/enumeration.h"
#include "engine/text/text_block.h"
#include "engine/world/component.h"

namespace engine {

// Unstated alignment is the group's own: a Row begins at the left, Column and Grid at the top in the middle.
class LayoutGroup : public Component {
 public:
  CLASS(LayoutGroup, Component)

  Vec2 spacing;  // across, up and down; one number is both
  Insets margins;
  Align align = Align::left;
  VerticalAlign valign = VerticalAlign::top;
};

class Row : public LayoutGroup {
 public:
  CLASS(Row, LayoutGroup)
  Row() { valign = VerticalAlign::middle; }
};

class Column : public LayoutGroup {
 public:
  CLASS(Column, LayoutGroup)
  Column() { align = Align::center; }
};

class Grid : public LayoutGroup {
 public:
  CLASS(Grid, LayoutGroup)
  Grid() { align = Align::center; }

  Vec2 cell{100, 100};
  int columns = 0;  // 0: as many as fit
};

ENUM(Fit, width, height, both)

// As large as its content.
class SizeFitter : public Component {
 public:
  CLASS(SizeFitter, Component)
  Fit fit = Fit::both;
};

// What a member asks of its group.
class LayoutElement : public Component {
 public:
  CLASS(LayoutElement, Component)
  float grow = 0;  // share of the free room
  float minWidth = 0, minHeight = 0;
  bool ignore = false;  // placed by its own Rect
};

}  // namespace engine
