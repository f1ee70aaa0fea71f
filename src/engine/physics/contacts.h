// Who is there and who overlaps whom, for the engine's own use.
#pragma once

#include <vector>

#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"

namespace engine {

class Contacts {
 public:
  static const std::vector<Collider*>& colliders();  // all that are on
  static const std::vector<RigidBody*>& bodies();
  static void add(Collider& collider);
  static void add(RigidBody& body);
  static void remove(Collider& collider);
  static void remove(RigidBody& body);

  // The body that a collider belongs to: on its own object or the nearest one above.
  static RigidBody* bodyOf(const Collider& collider);
  static bool takesPart(const Collider& collider, const RigidBody* body) {
    return collider.joins_ && (!body || body->simulated);
  }

  static const Shape& shapeOf(const Collider& collider) { return collider.shape(); }
  static bool younger(const Collider& a, const Collider& b) { return a.number_ > b.number_; }

  // Finds what triggers overlap and tells those who listen.
  static void step();

 private:
  static void sortFromTheLeft();
  static void findOverlaps();
};

// What pushes.
class Solver {
 public:
  static void step();
  static void forget(Collider& collider);
  static void forget(RigidBody& body);

 private:
  static void follow(Collider& collider);
  static void accelerate(RigidBody& body);
  static void takeOver(RigidBody& body);
};

}  // namespace engine
