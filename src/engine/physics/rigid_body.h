// A body moves by velocity and force, and solid colliders push each other away. It is made of all colliders on its
// object and below. The map is seen from above: nothing falls, and every movement dies down by itself.
#pragma once

#include "engine/base/math.h"
#include "engine/world/component.h"

class b2Body;

namespace engine {

class RigidBody : public Component {
 public:
  CLASS(RigidBody, Component)

  bool simulated = true;  // while it is not, its colliders take no part in anything
  float mass = 20;
  float linearDrag = 20, angularDrag = 0.05f;
  float gravityScale = 0;
  bool frozenRotation = true;

  // In each step: velocity += force / mass * dt; velocity /= 1 + drag * dt; then the place follows.
  Vec2 velocity;
  float angularVelocity = 0;  // degrees a second
  void addImpulse(Vec2 impulse) { velocity += impulse / mass; }

  void onEnable() override;
  void onDisable() override;

 private:
  friend class Solver;
  b2Body* body_ = nullptr;
  float weighed_ = 0;  // the mass that the solver knows
};

// Pushes the body on its object in every step.
class ConstantForce : public Component {
 public:
  CLASS(ConstantForce, Component)
  Vec2 force;
};

}  // namespace engine
