/*
 * Casts a straight ray against the current shape of each collider that takes part and lies in the
 * wanted layers. A Probe tries the edges and rounded corners of one shape and keeps the nearest
 * meeting; castRay then sorts that one hit per collider into the caller's buffer.
 */
#include "engine/physics/ray.h"

#include "engine/physics/contacts.h"

namespace engine {
namespace {

// Finds where a ray from outside first meets an outline.
struct Probe {
  Vec2 start, direction;
  float reach;
  std::optional<Vec2> normal;

  void meet(float distance, Vec2 outwards) {
    if (distance >= 0 && distance <= reach) {
      // The reach shrinks to the hit, so later edges count only if they are no farther.
      reach = distance;
      normal = outwards;
    }
  }

  void disc(Vec2 middle, float radius) {
    Vec2 to = middle - start;
    // Square of half the chord. From the origin to the right, a disc of radius 5 around (5, 3)
    // gives 25 - 34 + 25 = 16, so it is met at 5 - 4 = 1.
    float along = dot(to, direction), inside = radius * radius - dot(to, to) + along * along;
    if (inside <= 0) return;
    float distance = along - std::sqrt(inside);
    meet(distance, (direction * distance - to).normalized());
  }

  void edge(Vec2 a, Vec2 b, float radius) {
    Vec2 side = b - a, outwards = Vec2{-side.y, side.x}.normalized();
    if (dot(outwards, direction) > 0) outwards = -outwards;
    float closing = dot(outwards, direction);
    if (closing == 0) return;
    // The edge is moved outwards by the radius: a wall at x = 5 with radius 1 is met from 0 at
    // distance 4.
    float distance = (dot(a - start, outwards) + radius) / closing;
    float along = dot(start + direction * distance - a, side);
    // Past the ends of the edge, the discs at the corners take over.
    if (along >= 0 && along <= dot(side, side)) meet(distance, outwards);
  }

  void shape(const Shape& shape) {
    if (shape.contains(start)) return meet(0, -direction);
    shape.any([&](std::span<const Vec2> part) {
      for (size_t i = 0; i < part.size(); ++i) {
        edge(part[i], part[(i + 1) % part.size()], shape.radius);
        if (shape.radius > 0) disc(part[i], shape.radius);
      }
      return false;
    });
  }
};

}  // namespace

int castRay(Vec2 start, Vec2 end, LayerMask layers, std::span<RayHit2D> hits) {
  int count = 0;
  for (Collider* collider : Contacts::colliders()) {
    const RigidBody* body = Contacts::bodyOf(*collider);
    if ((body && !body->simulated) || !Layers::holds(layers, collider->object())) continue;
    Probe probe{start, (end - start).normalized(), (end - start).length()};
    probe.shape(Contacts::shapeOf(*collider));
    if (probe.normal)
      count = keepNearest(hits, count, {collider, start + probe.direction * probe.reach, *probe.normal, probe.reach});
  }
  return count;
}

}  // namespace engine
