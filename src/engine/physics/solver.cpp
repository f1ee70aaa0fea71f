// The only file that knows the library which pushes bodies apart. Forces and drag are worked out here, so that the
// formulas of movement are exactly those that the game's own calculations invert.
#include <box2d/box2d.h>

#include "engine/physics/contacts.h"
#include "engine/run/time.h"

namespace engine {

// What the library knows of a solid collider.
struct SolidParts {
  b2Body* on = nullptr;
  bool own = false;  // without a RigidBody it is a thing that never yields
  std::vector<b2Fixture*> fixtures;
  Shape shape;  // relative to the body
};

namespace {

b2World* currentWorld = nullptr;

b2World& world() {
  if (currentWorld) return *currentWorld;
  currentWorld = new b2World({0, 0});
  currentWorld->SetAllowSleeping(false);
  currentWorld->SetContinuousPhysics(false);
  return *currentWorld;
}

// An emptied world would hand out its places in the order they were freed, and the next fight would depend on the last.
void destroyBody(b2Body* body) {
  world().DestroyBody(body);
  if (world().GetBodyCount() == 0) delete std::exchange(currentWorld, nullptr);
}

constexpr float gravity = -9.81f;
constexpr float smallest = 0.01f;  // the library refuses thinner shapes
constexpr float tolerance = 0.001f;

b2Vec2 toLibrary(Vec2 v) { return {v.x, v.y}; }
bool finite(Vec2 v) { return std::isfinite(v.x) && std::isfinite(v.y); }

b2Body* makeBody(b2BodyType type, Vec2 position, float degrees) {
  b2BodyDef definition;
  definition.type = type;
  definition.position = toLibrary(position);
  definition.angle = radians(degrees);
  return world().CreateBody(&definition);
}

void removeFixtures(SolidParts& solid) {
  for (b2Fixture* fixture : solid.fixtures) solid.on->DestroyFixture(fixture);
  solid.fixtures.clear();
}

void addFixture(SolidParts& solid, const b2Shape& shape) {
  b2FixtureDef definition;
  definition.shape = &shape;
  definition.density = 1;
  definition.friction = 0;  // who is pushed glides along
  solid.fixtures.push_back(solid.on->CreateFixture(&definition));
}

void addDisc(SolidParts& solid, Vec2 middle, float radius) {
  b2CircleShape disc;
  disc.m_p = toLibrary(middle);
  disc.m_radius = radius;
  addFixture(solid, disc);
}

void addPolygon(SolidParts& solid, std::span<const Vec2> corners) {
  float area = 0;
  b2Vec2 points[b2_maxPolygonVertices];
  for (size_t i = 0; i < corners.size(); ++i) {
    Vec2 edge = corners[(i + 1) % corners.size()] - corners[i];
    if (edge.length() < smallest) return;
    area += cross(corners[i], edge);
    points[i] = toLibrary(corners[i]);
  }
  if (std::abs(area) < smallest * smallest) return;
  b2PolygonShape polygon;
  polygon.Set(points, static_cast<int>(corners.size()));
  addFixture(solid, polygon);
}

// A disc, or a capsule as two of them with a rectangle between.
void addRounded(SolidParts& solid, Vec2 from, Vec2 to, float radius) {
  if (radius < smallest) return;
  addDisc(solid, from, radius);
  const Vec2 way = to - from;
  if (way.length() < smallest) return;
  addDisc(solid, to, radius);
  const Vec2 side = Vec2{-way.y, way.x}.normalized() * radius;
  const Vec2 middle[] = {from + side, from - side, to - side, to + side};
  addPolygon(solid, middle);
}

void makeFixtures(SolidParts& solid) {
  solid.shape.any([&](std::span<const Vec2> part) {
    if (part.size() > 2)
      addPolygon(solid, part);
    else
      addRounded(solid, part.front(), part.back(), solid.shape.radius);
    return false;
  });
}

bool same(const Shape& a, const Shape& b) {
  if (a.parts != b.parts || std::abs(a.radius - b.radius) > tolerance) return false;
  for (size_t i = 0; i < a.corners.size(); ++i)
    if ((a.corners[i] - b.corners[i]).length() > tolerance) return false;
  return true;
}

// The mass spreads evenly over all parts.
void weigh(b2Body& body, float mass) {
  body.ResetMassData();
  if (body.GetMass() <= 0) return;
  float density = mass / body.GetMass();
  for (b2Fixture* fixture = body.GetFixtureList(); fixture; fixture = fixture->GetNext())
    fixture->SetDensity(fixture->GetDensity() * density);
  body.ResetMassData();
}

}  // namespace

void Solver::forget(Collider& collider) {
  SolidParts* solid = std::exchange(collider.solid_, nullptr);
  if (!solid) return;
  if (solid->own)
    destroyBody(solid->on);
  else
    removeFixtures(*solid);
  delete solid;
}

void Solver::forget(RigidBody& body) {
  if (!body.body_) return;
  for (Collider* collider : Contacts::colliders())
    if (collider->solid_ && collider->solid_->on == body.body_) forget(*collider);
  destroyBody(std::exchange(body.body_, nullptr));
}

// Brings the library's picture of a collider up to date.
void Solver::follow(Collider& collider) {
  RigidBody* body = Contacts::bodyOf(collider);
  if (collider.trigger || !Contacts::takesPart(collider, body)) return forget(collider);
  if (body && !body->body_) return;  // its place is no place
  SolidParts* solid = collider.solid_;
  if (solid && (body ? solid->on != body->body_ : !solid->own)) {
    forget(collider);
    solid = nullptr;
  }

  static Shape shape;
  shape = collider.shape();
  Vec2 place = body ? Vec2{} : collider.object().position().xy();
  if (!finite(shape.bounds.min) || !finite(shape.bounds.max)) return;
  if (!solid) {
    solid = collider.solid_ = new SolidParts;
    solid->own = !body;
    solid->on = body ? body->body_ : makeBody(b2_staticBody, place, 0);
  } else if (solid->own && !(solid->on->GetPosition() == toLibrary(place))) {
    solid->on->SetTransform(toLibrary(place), 0);
  }
  for (Vec2& corner : shape.corners) {
    b2Vec2 own = solid->on->GetLocalPoint(toLibrary(corner));
    corner = {own.x, own.y};
  }
  if (same(shape, solid->shape)) return;
  removeFixtures(*solid);
  solid->shape = shape;
  makeFixtures(*solid);
  if (body) body->weighed_ = 0;
}

// Hands its place and its new speed to the library.
void Solver::accelerate(RigidBody& body) {
  constexpr float dt = Time::physicsStep;
  const Object& object = body.object();
  Vec2 place = object.position().xy();
  float angle = radians(object.rotation());
  if (!body.simulated || !finite(place) || !std::isfinite(angle) || !finite(body.velocity)) {
    forget(body);
    return;
  }
  if (!body.body_) {
    body.body_ = makeBody(b2_dynamicBody, place, object.rotation());
    body.weighed_ = 0;
  }
  b2Body& known = *body.body_;
  if (!(known.GetPosition() == toLibrary(place)) || known.GetAngle() != angle)
    known.SetTransform(toLibrary(place), angle);

  Vec2 pull{0, gravity * body.gravityScale};
  if (const ConstantForce* force = object.get<ConstantForce>(); force && force->effective())
    pull += force->force / body.mass;
  body.velocity = (body.velocity + pull * dt) / (1 + body.linearDrag * dt);
  body.angularVelocity /= 1 + body.angularDrag * dt;
  if (known.IsFixedRotation() != body.frozenRotation) {
    known.SetFixedRotation(body.frozenRotation);
    body.weighed_ = 0;
  }
  known.SetLinearVelocity(toLibrary(body.velocity));
  known.SetAngularVelocity(body.frozenRotation ? 0 : radians(body.angularVelocity));
}

// What the library has made of it.
void Solver::takeOver(RigidBody& body) {
  if (!body.body_) return;
  Object& object = body.object();
  b2Vec2 place = body.body_->GetPosition(), velocity = body.body_->GetLinearVelocity();
  body.velocity = {velocity.x, velocity.y};
  if (Vec3 old = object.position(); old.x != place.x || old.y != place.y) object.setPosition({place.x, place.y, old.z});
  if (body.frozenRotation) return;
  body.angularVelocity = degrees(body.body_->GetAngularVelocity());
  object.setRotation(degrees(body.body_->GetAngle()));
}

void Solver::step() {
  if (Contacts::bodies().empty()) return;
  for (RigidBody* body : Contacts::bodies()) accelerate(*body);
  for (Collider* collider : Contacts::colliders()) follow(*collider);
  for (RigidBody* body : Contacts::bodies())
    if (body->body_ && std::exchange(body->weighed_, body->mass) != body->mass) weigh(*body->body_, body->mass);
  world().Step(Time::physicsStep, 8, 3);
  for (RigidBody* body : Contacts::bodies()) takeOver(*body);
}

}  // namespace engine
