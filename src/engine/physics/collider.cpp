/*
 * Turns the authored measures of each collider kind into an outline in the world, and signs
 * colliders and bodies in and out of Contacts as they switch on and off. Each call of shape()
 * empties the collider's one cached Shape, lets the subclass lay its parts with the current
 * transform and then measures the bounds. Changed sizes therefore count at the next call, which
 * also overwrites what earlier references show.
 */
#include "engine/physics/collider.h"

#include "engine/draw/silhouette.h"
#include "engine/draw/sprite.h"
#include "engine/physics/contacts.h"

namespace engine {

REFLECT(Collider) { AUTHORED(offset, trigger); }
REFLECT(Box) { AUTHORED(size, fit); }
REFLECT(Circle) { AUTHORED(radius); }
REFLECT(Capsule) { AUTHORED(size); }
REFLECT(Polygon) { AUTHORED(points); }

REFLECT(RigidBody) { AUTHORED(simulated, mass, linearDrag, angularDrag, gravityScale, frozenRotation); }
REFLECT(ConstantForce) { AUTHORED(force); }

namespace {

uint64_t youngest = 0;

void layBox(const Affine& to, Vec2 min, Vec2 max, Shape& shape) {
  shape.add({to * min, to * Vec2{max.x, min.y}, to * max, to * Vec2{min.x, max.y}});
}

}  // namespace

Collider::Collider() : number_(++youngest) {}

void Collider::onEnable() { Contacts::add(*this); }
void Collider::onDisable() { Contacts::remove(*this); }
void RigidBody::onEnable() { Contacts::add(*this); }
void RigidBody::onDisable() { Contacts::remove(*this); }

const Shape& Collider::shape() const {
  shape_.clear();
  lay(object().world(), shape_);
  shape_.measure();
  return shape_;
}

void Box::lay(const Affine& to, Shape& shape) const {
  const Sprite* sprite = fit ? fit->get<Sprite>() : nullptr;
  // Without a sprite to fit, offset and size count after all; a sprite without a picture leaves no
  // parts, so nothing touches it.
  if (!sprite) return layBox(to, offset - size / 2, offset + size / 2, shape);
  if (!sprite->picture) return;
  const Picture& picture = *sprite->picture;
  Vec2 low = -picture.pivot / picture.pixelsPerUnit, high = low + picture.size / picture.pixelsPerUnit;
  // Mirrors about the pivot. `low` may then exceed `high`, and the outline may run the other way
  // round, which the shape tests accept.
  if (sprite->flipX) {
    low.x = -low.x;
    high.x = -high.x;
  }
  if (sprite->flipY) {
    low.y = -low.y;
    high.y = -high.y;
  }
  // Without its clear corners, or a pagoda would take the taps for all that shows beside its roof.
  const Silhouette* silhouette = picture.silhouette();
  if (!silhouette || silhouette->corners < 3) return layBox(fit->world(), low, high, shape);
  const Affine& place = fit->world();
  for (Vec2 share : std::span(silhouette->outline).first(silhouette->corners))
    shape.corners.push_back(place * (low + (high - low) * share));
  shape.parts.push_back(static_cast<uint8_t>(silhouette->corners));
}

void Circle::lay(const Affine& to, Shape& shape) const {
  shape.add({to * offset});
  // A disc stays a disc under uneven scale: radius 0.5 scaled by 2 and 1 becomes 1.
  shape.radius = radius * std::max(to.x.length(), to.y.length());
}

void Capsule::lay(const Affine& to, Shape& shape) const {
  Vec2 stretched = size * Vec2{to.x.length(), to.y.length()};
  bool upright = stretched.y >= stretched.x;
  shape.radius = std::min(stretched.x, stretched.y) / 2;
  // Size 1 by 2 unscaled gives radius 0.5 and ends 0.5 above and below the middle, so the whole is
  // 2 high.
  Vec2 half = (upright ? to.y : to.x).normalized() * (std::abs(stretched.y - stretched.x) / 2);
  shape.add({to * offset - half, to * offset + half});
}

void Polygon::lay(const Affine& to, Shape& shape) const {
  std::vector<Vec2> outline(points);
  for (Vec2& point : outline) point = to * (point + offset);
  shape.addPolygon(outline);
}

}  // namespace engine
