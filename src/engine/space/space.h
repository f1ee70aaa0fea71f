// Objects in three dimensions, for tools; the game itself is flat. Angles are degrees, applied around z, x, then y.
#pragma once

#include "engine/physics/ray.h"

namespace engine {

// Where own coordinates lie in the world.
struct Basis {
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

  constexpr Vec3 operator*(Vec3 p) const { return x * p.x + y * p.y + z * p.z + origin; }
};

struct Volume {
  Vec3 min, max;
};

class Space {
 public:
  static Basis placement(const Object& object);
  static Vec3 forward(const Object& object);   // its z axis in the world, of length 1
  static Vec3 rotation(const Object& object);  // in the world
  static void setRotation(Object& object, Vec3 angles);
  static void rotate(Object& object, Vec3 angles);  // around its own axes
};

// Met by rays and boxes in three dimensions; it pushes nothing.
class BoxCollider : public Component {
 public:
  CLASS(BoxCollider, Component)

  Vec3 center, size{1, 1, 1};
  bool trigger = false;

  Basis placement() const;  // of its middle

  void onEnable() override;
  void onDisable() override;
};

using RayHit3D = Hit<BoxCollider, Vec3>;

// Fills the buffer, the nearest first, and answers how far. A collider around the start is passed over.
int castRay(Vec3 start, Vec3 end, LayerMask layers, std::span<RayHit3D> hits);

enum class Triggers { usual, ignore, include };  // usually they are included

std::vector<Ref<BoxCollider>> collidersIn(const Volume& box, LayerMask layers, Triggers triggers = Triggers::usual);

}  // namespace engine
