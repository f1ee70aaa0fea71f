// The rectangle of a widget. Everything below a Canvas has one; it gives its object its place. Templates say where the
// edges are (assets/UI/format.md); code works with anchors: two points of the parent, 0 to 1, that the corners hold on to.
//
//   card.rect()->setAnchoredPosition({0, 40});
//   if (list.rect()->contains(touch)) ...
//
// What is read here is up to date at any moment; nothing has to wait for the layout at the end of the frame.
#pragma once

#include <array>
#include <limits>

#include "engine/world/component.h"

namespace engine {

class Canvas;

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
  Vec2 pivot() const;
  void setPivot(Vec2 pivot);
  Vec2 anchoredPosition() const;  // of the pivot, from its place between the anchors
  void setAnchoredPosition(Vec2 position);
  Vec2 sizeDifference() const;  // to the distance of the anchors: the size itself when they are one point
  void setSizeDifference(Vec2 difference);

  std::array<Vec2, 4> corners() const;  // in the world, from the lower left one clockwise
  // Screen points are pixels, origin at the lower left. The left and lower edge belong to the rectangle.
  Vec2 fromScreen(Vec2 screen) const;  // in the object's own coordinates
  Vec2 toScreen(Vec2 own) const;
  bool contains(Vec2 screen) const;

  Canvas* canvas() const;  // none outside of one

  // Lays out everything below, hidden parts included. Otherwise hidden ones wait until they show.
  void rebuild();

  void onFieldsRead() override;
  void onEnable() override;
  void onDisable() override;

 private:
  friend class Layout;

  static constexpr float unset = std::numeric_limits<float>::quiet_NaN();

  // As written in templates.
  struct Edges {
    float left = unset, right = unset, top = unset, bottom = unset;
    float width = unset, height = unset, x = unset, y = unset;
    Vec2 pivot{unset, unset};
  };
  struct Place {
    Vec2 anchorMin{0, 0}, anchorMax{1, 1}, pivot{0.5f, 0.5f}, position, difference;
  };

  Edges edges_;
  Place place_;
};

}  // namespace engine
