// Shapes that can be touched: by a finger (collidersAt), by each other, and, when solid, pushed.
//
// A trigger reports everything it overlaps: onContactEnter, onContactStay and onContactExit of the components on either
// collider's object or, when none there listens, on the nearest ancestor with one that does. Neither side needs a body.
// Switching a collider off ends its contacts without a notice.
#pragma once

#include <vector>

#include "engine/base/math.h"
#include "engine/world/component.h"

namespace engine {

class RigidBody;

class Collider : public Component {
 public:
  CLASS(Collider, Component)

  // All fields may be changed at any time. Sizes and places are the object's own: its scale and rotation apply.
  Vec2 offset;
  bool trigger = false;

  Area bounds() const;              // in the world
  bool contains(Vec2 point) const;  // a point of the world

  void onEnable() override;
  void onStart() override;
  void onDisable() override;

  // The shape in the world: corners in order, rounded by a radius. One corner is a disc, two are a capsule.
  struct Shape {
    std::vector<Vec2> corners;
    float radius = 0;
    Area bounds;
  };

 protected:
  friend class Physics;
  virtual void outline(std::vector<Vec2>& corners, float& radius) const = 0;  // in own coordinates
  virtual void refresh() {}                                                   // before the outline is asked for

 private:
  const Shape& shape() const;

  mutable Shape shape_;
  int place_ = -1;       // in the list of those that are on
  bool joined_ = false;  // takes part in contacts
};

class Box : public Collider {
 public:
  CLASS(Box, Collider)
  Vec2 size{1, 1};
  Ref<Object> fit;  // a sprite whose picture the box covers

 protected:
  void outline(std::vector<Vec2>& corners, float& radius) const override;
};

class Circle : public Collider {
 public:
  CLASS(Circle, Collider)
  float radius = 0.5f;

 protected:
  void outline(std::vector<Vec2>& corners, float& radius) const override;
};

// As wide and as high as its size, with half discs at the two far ends.
class Capsule : public Collider {
 public:
  CLASS(Capsule, Collider)
  Vec2 size{1, 2};

 protected:
  void outline(std::vector<Vec2>& corners, float& radius) const override;
};

class Polygon : public Collider {
 public:
  CLASS(Polygon, Collider)
  std::vector<Vec2> points;  // in order, either way round; it may be hollow but must not cross itself

 protected:
  void outline(std::vector<Vec2>& corners, float& radius) const override;
};

// Every collider that is on and holds this point of the world, triggers included: the lowest on the map first, then the
// youngest.
std::vector<Collider*> collidersAt(Vec2 point);

}  // namespace engine
