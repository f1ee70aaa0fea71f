// Shapes that can be touched: by a finger (collidersAt), by each other and, when solid, pushed.
//
// A trigger reports what it overlaps: onContactEnter, onContactStay and onContactExit run on the components of either
// collider's object or, when none there has them, of the nearest ancestor with one. Neither side needs a body. A
// collider that is switched off ends its contacts without a notice.
#pragma once

#include <vector>

#include "engine/physics/shape.h"
#include "engine/world/component.h"

namespace engine {

struct SolidParts;

class Collider : public Component {
 public:
  CLASS(Collider, Component)
  Collider();

  // These and the sizes below may be changed at any time. They are in the object's own coordinates: scale and rotation
  // apply.
  Vec2 offset;
  bool trigger = false;

  Area bounds() const { return shape().bounds; }  // in the world
  bool contains(Vec2 point) const { return shape().contains(point); }

  void onEnable() override;
  void onStart() override { joins_ = true; }  // no contact comes before the start handlers of its object
  void onDisable() override;

 protected:
  virtual void lay(const Affine& to, Shape& shape) const = 0;  // puts its parts into the world

 private:
  friend class Contacts;
  friend class Solver;
  const Shape& shape() const;  // as it is now

  mutable Shape shape_;
  uint64_t number_;  // the younger, the higher
  bool joins_ = false;
  SolidParts* solid_ = nullptr;
};

class Box : public Collider {
 public:
  CLASS(Box, Collider)
  Vec2 size{1, 1};
  Ref<Object> fit;  // a sprite: the box is the outline of its picture, whatever offset and size say

 protected:
  void lay(const Affine& to, Shape& shape) const override;
};

class Circle : public Collider {
 public:
  CLASS(Circle, Collider)
  float radius = 0.5f;

 protected:
  void lay(const Affine& to, Shape& shape) const override;
};

// As wide and high as its size, round at the two far ends.
class Capsule : public Collider {
 public:
  CLASS(Capsule, Collider)
  Vec2 size{1, 2};

 protected:
  void lay(const Affine& to, Shape& shape) const override;
};

class Polygon : public Collider {
 public:
  CLASS(Polygon, Collider)
  std::vector<Vec2> points;  // in order, either way round, without crossings

 protected:
  void lay(const Affine& to, Shape& shape) const override;
};

// Every collider that is on and holds this point of the world, triggers included: the lowest on the map first, then the
// youngest.
std::vector<Collider*> collidersAt(Vec2 point);

}  // namespace engine
