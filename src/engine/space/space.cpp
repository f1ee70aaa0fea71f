/*
 * Gives objects a rotation and placement in three dimensions, and tests box colliders against rays
 * and upright boxes. Turns are kept as angles in degrees and become matrices for the calculations,
 * multiplied up through the parents. Enabled colliders stand in one list, which both searches walk
 * through, working out each box afresh from its object, so nothing has to be updated when objects
 * move.
 */
#include "engine/space/space.h"

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/euler_angles.hpp>
#include <glm/gtx/intersect.hpp>

namespace engine {
namespace {

// Plain pointers, not owned: a collider has to be disabled before it goes away.
std::vector<BoxCollider*> colliders;

glm::vec3 toGlm(Vec3 v) { return {v.x, v.y, v.z}; }
Vec3 fromGlm(glm::vec3 v) { return {v.x, v.y, v.z}; }

// Read from the right: the turn about z comes first, then x, then y. anglesOf takes a matrix apart
// in the same order.
glm::mat4 turnOf(Vec3 angles) { return glm::eulerAngleYXZ(radians(angles.y), radians(angles.x), radians(angles.z)); }

Vec3 anglesOf(const glm::mat4& turn) {
  Vec3 angles;
  glm::extractEulerAngleYXZ(turn, angles.y, angles.x, angles.z);
  return angles * degrees(1);
}

glm::mat4 worldTurn(const Object* object) {
  return object ? worldTurn(object->parent()) * turnOf(object->localRotation()) : glm::mat4(1);
}

// A collider as it lies in the world.
struct TurnedBox {
  glm::vec3 middle, half;
  glm::mat3 axes;

  explicit TurnedBox(const BoxCollider& collider)
      : middle(toGlm(collider.placement().origin)),
        half(glm::abs(toGlm(collider.size * collider.object().scale())) / 2.0f),
        axes(worldTurn(&collider.object())) {}

  // Only the faces that look at the ray count, so that it leaves a box unnoticed.
  std::optional<std::pair<float, Vec3>> entry(glm::vec3 start, glm::vec3 direction) const {
    constexpr float slack = 1e-5f;  // no ray slips through an edge
    for (int i = 0; i < 3; ++i) {
      // Of two opposite faces, this takes the one whose normal points against the ray.
      glm::vec3 normal = glm::dot(axes[i], direction) < 0 ? axes[i] : -axes[i];
      float distance = 0;
      if (!glm::intersectRayPlane(start, direction, middle + normal * half[i], normal, distance) || distance < 0)
        continue;
      // Multiplying by the axes from the right gives the offset along each of them. The face's own
      // axis is left out, as the point lies in its plane.
      glm::vec3 own = glm::abs((start + direction * distance - middle) * axes);
      own[i] = 0;
      if (glm::all(glm::lessThanEqual(own, half + slack))) return std::pair(distance, fromGlm(normal));
    }
    return std::nullopt;
  }

  bool overlaps(const Volume& box) const {
    const glm::vec3 apart = middle - toGlm(box.min + box.max) / 2.0f,
                    otherHalf = glm::abs(toGlm(box.max - box.min)) / 2.0f;
    // Two boxes are apart if on some axis their middles are farther apart than both half extents
    // together: 2 against 0.5 + 1 separates, while 1.5 only touches and counts as overlap.
    // Parallel edges give a zero axis, which separates nothing.
    auto separates = [&](glm::vec3 axis) {
      return std::abs(glm::dot(apart, axis)) >
             glm::dot(glm::abs(axis * axes), half) + glm::dot(glm::abs(axis), otherHalf);
    };
    const glm::mat3 upright(1);
    for (int i = 0; i < 3; ++i) {
      if (separates(upright[i]) || separates(axes[i])) return false;
      for (int k = 0; k < 3; ++k)
        if (separates(glm::cross(upright[i], axes[k]))) return false;
    }
    return true;
  }
};

}  // namespace

Basis Space::placement(const Object& object) {
  const glm::mat4 turn = worldTurn(&object);
  const Vec3 scale = object.scale();
  return {fromGlm(turn[0]) * scale.x, fromGlm(turn[1]) * scale.y, fromGlm(turn[2]) * scale.z, object.position()};
}

Vec3 Space::forward(const Object& object) { return fromGlm(worldTurn(&object)[2]); }
Vec3 Space::rotation(const Object& object) { return anglesOf(worldTurn(&object)); }

void Space::setRotation(Object& object, Vec3 angles) {
  // Without scale, the transpose undoes the parent's turn. Under a parent at 90 degrees about y, a
  // wanted 120 becomes a local 30.
  object.setLocalRotation(anglesOf(glm::transpose(worldTurn(object.parent())) * turnOf(angles)));
}

void Space::rotate(Object& object, Vec3 angles) {
  // Multiplied on the right, so it turns about the object's own axes.
  object.setLocalRotation(anglesOf(turnOf(object.localRotation()) * turnOf(angles)));
}

REFLECT(BoxCollider) { AUTHORED(center, size, trigger); }

Basis BoxCollider::placement() const {
  Basis place = Space::placement(object());
  place.origin = place * center;
  return place;
}

void BoxCollider::onEnable() { colliders.push_back(this); }
void BoxCollider::onDisable() { std::erase(colliders, this); }

// Triggers are hit too. The direction has length 1, so distances are in world units and can be
// compared with the ray's length.
int castRay(Vec3 start, Vec3 end, LayerMask layers, std::span<RayHit3D> hits) {
  const Vec3 direction = (end - start).normalized();
  int count = 0;
  for (BoxCollider* collider : colliders) {
    if (!Layers::holds(layers, collider->object())) continue;
    auto entry = TurnedBox(*collider).entry(toGlm(start), toGlm(direction));
    if (!entry || entry->first > (end - start).length()) continue;
    auto [distance, normal] = *entry;
    count = keepNearest(hits, count, {collider, start + direction * distance, normal, distance});
  }
  return count;
}

std::vector<Ref<BoxCollider>> collidersIn(const Volume& box, LayerMask layers, Triggers triggers) {
  std::vector<Ref<BoxCollider>> found;
  for (BoxCollider* collider : colliders) {
    if (collider->trigger && triggers == Triggers::ignore) continue;
    if (Layers::holds(layers, collider->object()) && TurnedBox(*collider).overlaps(box)) found.push_back(collider);
  }
  return found;
}

}  // namespace engine
