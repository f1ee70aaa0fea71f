// The rectangle of a widget. Everything below a Canvas has one; it gives its object its place. Templates say where the
// edges are (assets/UI/format.md); code works with anchors: two points of the parent, 0 to 1, that the corners hold on
// to.
//
//   card.rect()->setAnchoredPosition({0, 40});
//   if (list.rect()->contains(touch)) ...
//
// What is read here is up to date with everything that was moved, sized, added, switched or re-parented. What a new
// text or a new setting of a group changes shows after this frame's layout, or after rebuild().
#pragma once

#include <array>
#include <limits>

#include "engine/world/component.h"

namespace engine {

class Canvas;
class Shown;
struct WidgetParts;

class Rect : public Component {
 public:
  CLASS(Rect, Component)
  Rect();
  ~Rect() override;

  static Rect& of(Object& object);  // makes one if there is none

  Vec2 size() const;
  Area area() const;  // in the object's own coordinates: the pivot is the origin
  // Gives it this size now; it keeps the difference when its parent grows.
  void setSize(Vec2 size);

  Vec2 anchorMin() const { return place_.anchorMin; }
  Vec2 anchorMax() const { return place_.anchorMax; }
  void setAnchors(Vec2 min, Vec2 max);
  Vec2 pivot() const { return place_.pivot; }
  void setPivot(Vec2 pivot);
  Vec2 anchoredPosition() const;  // of the pivot, from its place between the anchors
  void setAnchoredPosition(Vec2 position);
  Vec2 sizeDifference() const;  // to the distance of the anchors: the size itself when they are one point
  void setSizeDifference(Vec2 difference);

  std::array<Vec2, 4> corners() const;  // in the world, from the lower left one clockwise
  // Screen points are pixels, origin at the lower left. The left and lower edge belong to the rectangle.
  Vec2 fromScreen(Vec2 screen) const;  // in the object's own coordinates
  Vec2 toScreen(Vec2 own) const;
  Vec2 middleOnScreen() const { return toScreen(area().center()); }
  bool contains(Vec2 screen) const;

  Canvas* canvas() const;  // none outside of one

  // Lays out everything below at once. Hidden parts too: usually they wait until they show.
  void rebuild();

  void onFieldsRead() override;
  void onParentChanged(Keep keep);
  void onEnable() override;
  void onDisable() override;

 private:
  friend class Layout;
  friend class Canvas;
  friend const WidgetParts& partsOf(const Rect& rect) { return rect.parts(); }

  static constexpr float unset = std::numeric_limits<float>::infinity();

  // As written in templates: x is for left, right, width, x; y for bottom, top, height, y.
  struct Edges {
    Vec2 low{unset, unset}, high{unset, unset}, length{unset, unset}, shift{unset, unset}, pivot{unset, unset};
  };
  struct Place {
    Vec2 anchorMin{0, 0}, anchorMax{1, 1}, pivot{0.5f, 0.5f}, position, difference;
    Vec2 asked{unset, unset};  // the size it wants inside a group
    Vec2 put;                  // where the layout left the object; whoever moved it since then moved the widget
    bool held = false;         // stays where it is: the anchored position is still to be found for a new parent
  };
  void readEdges();
  void readEdges(int axis, bool fitted);
  void replaced();
  const WidgetParts& parts() const;

  Edges edges_;
  Place place_;
  std::unique_ptr<WidgetParts> parts_;
};

}  // namespace engine
