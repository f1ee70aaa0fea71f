// A body moves by velocity and force and is pushed by other solid colliders. It is made of all colliders on its object
// and below. The map is seen from above: nothing falls, and movement dies down by itself.
#pragma once

#include "engine/base/math.h"
#include "engine/world/component.h"

namespace engine {

class RigidBody : public Component {
 public:
  CLASS(RigidBody, Component)

  bool simulated = true;  // while false, its colliders take no part in anything
  float mass = 20;
  float linearDrag = 20, angularDrag = 0.05f;
  float gravityScale = 0;
  bool frozenRotation = true;

  // Each step: velocity += force / mass * dt, velocity /= 1 + drag * dt, then the position follows.
  Vec2 velocity;
  float angularVelocity = 0;  // degrees a second
  void addImpulse(Vec2 impulse) { velocity += impulse / mass; }

  void onEnable() override;
  void onDisable() override;

 private:
  friend class Physics;
  int place_ = -1;
};

// Pushes the body on the same object in every step.
class ConstantForce : public Component {
 public:
  CLASS(ConstantForce, Component)
  Vec2 force;
};

}  // namespace engine
