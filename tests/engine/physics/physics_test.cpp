/*
 * Checks collider shapes, point queries, trigger contacts and the movement of bodies. The shape
 * tests ask the geometry directly, without a frame; the contact and body tests change the scene
 * and then let frames pass. Listeners write their notices into one shared list in the order of
 * arrival, and taken() hands that list over and empties it, so a comparison sees only what came
 * since the last take.
 */
#include "engine/assets/resources.h"
#include "engine/draw/sprite.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/run/time.h"
#include "engine/testing/driver.h"

using namespace engine;

namespace {

std::vector<std::string> calls;
std::vector<std::string> taken() { return std::exchange(calls, {}); }
using Calls = std::vector<std::string>;

// Turns a notice into a line such as "stairs enter wall": own object, kind, object of the other
// collider. The start has to come before the first contact, which note() checks.
struct Listener : Component {
  CLASS(Listener, Component)
  void onStart() override { started = true; }
  void onContactEnter(Collider& other) override { note("enter", other); }
  void onContactStay(Collider& other) override { note("stay", other); }
  void onContactExit(Collider& other) override { note("exit", other); }
  void note(const char* what, Collider& other) {
    EXPECT_TRUE(started);
    calls.push_back(object().name + " " + what + " " + other.object().name);
    if (then) then();
  }
  bool started = false;
  std::function<void()> then;
};
REFLECT(Listener) {}

template <class T = Box>
T* make(const char* name, Vec2 at, bool trigger, Object* parent = nullptr) {
  Object* object = Object::create(name, parent);
  object->setPosition(at);
  T* collider = object->add<T>();
  collider->trigger = trigger;
  return collider;
}

constexpr double step = 0.02;

TEST(Shapes, HoldPointsAndOverlap) {
  Driver game;
  // The width doubles before the turn, so the box ends up 1 wide and 2 tall: x from 9.5 to 10.5, y
  // from 4 to 6.
  Box* box = make("box", {10, 5}, false);
  box->object().setLocalScale({2, 1, 1});
  box->object().setLocalRotation({0, 0, 90});
  Capsule* capsule = make<Capsule>("capsule", {0, 0}, false);
  capsule->size = {1, 3};
  Circle* circle = make<Circle>("circle", {0, 0}, false);
  circle->offset = {2, 0};
  // The negative scale mirrors the centre to {-4, 0}, but the radius must stay positive: 0.5
  // doubled gives 1.
  circle->object().setLocalScale({-2, 2, 1});
  Polygon* hollow = make<Polygon>("hollow", {0, 0}, false);
  // The corner at {2, 1} cuts a notch from above: {2, 2} lies in it, while both horns beside it
  // belong to the shape.
  hollow->points = {{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}};
  const struct {
    Collider* collider;
    Vec2 point;
    bool inside;
  } cases[] = {
      {box, {10, 5.9f}, true},         {box, {10.6f, 5}, false},    {capsule, {0.45f, 1}, true},
      {capsule, {0.45f, 1.4f}, false}, {capsule, {0, 1.45f}, true}, {circle, {-4, 0.9f}, true},
      {circle, {4, 0}, false},         {hollow, {0.3f, 3}, true},   {hollow, {2, 2}, false},
      {hollow, {2, 0.5f}, true},       {hollow, {3.7f, 3}, true},
  };
  for (const auto& c : cases)
    EXPECT_EQ(c.collider->contains(c.point), c.inside)
        << c.collider->object().name << " " << c.point.x << " " << c.point.y;
  EXPECT_NEAR(box->bounds().min.y, 4, 1e-5);
  EXPECT_NEAR(circle->bounds().size().x, 2, 1e-5);
}

TEST(Shapes, MeetWheneverTheyShareRoom) {
  auto shape = [](std::vector<Vec2> corners, float radius = 0) {
    Shape made;
    // One corner with a radius is a disc, two make a capsule. All corners form a single part, and
    // measure() runs once they are set, before overlaps() is asked.
    made.corners = corners, made.parts = {static_cast<uint8_t>(corners.size())}, made.radius = radius;
    made.measure();
    return made;
  };
  auto box = [&](float x, float y, float w, float h) {
    return shape({{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}});
  };
  // Touching edges do not count as meeting. From {1, 1} to {1.3, 1.3} it is 0.424, so a radius of
  // 0.4 misses and 0.45 meets. The two triangles lean along x + y = 2.1 and 1.9, while the corner
  // of the box sums to 2: their bounds overlap it either way, and only the slanted side tells them
  // apart.
  const struct {
    Shape a, b;
    bool meet;
  } cases[] = {
      {box(0, 0, 1, 1), box(0, 0, 1, 1), true},
      {box(0, 0, 1, 1), box(0, 0.75f, 1, 1), true},
      {box(0, 0, 1, 1), box(1, 0, 1, 1), false},
      {box(0, 1, 3, 1), box(1, 0, 1, 3), true},
      {box(0, 0, 9, 9), shape({{4, 4}}, 0.1f), true},
      {box(0, 0, 1, 1), shape({{1.3f, 1.3f}}, 0.4f), false},
      {box(0, 0, 1, 1), shape({{1.3f, 1.3f}}, 0.45f), true},
      {box(0, 0, 1, 1), shape({{-2, 2.4f}, {2.4f, -2}}, 0.1f), true},
      {shape({{0, 0}, {4, 0}}, 0.5f), shape({{2, 0.9f}, {2, 4}}, 0.5f), true},
      {shape({{0, 0}, {4, 0}}, 0.5f), shape({{2, 1.1f}, {2, 4}}, 0.5f), false},
      {box(0, 0, 1, 1), shape({{1.5f, 0.6f}, {0.6f, 1.5f}, {2, 2}}), false},
      {box(0, 0, 1, 1), shape({{1.5f, 0.4f}, {0.4f, 1.5f}, {2, 2}}), true},
  };
  for (size_t i = 0; i < std::size(cases); ++i) {
    EXPECT_EQ(cases[i].a.overlaps(cases[i].b), cases[i].meet) << i;
    EXPECT_EQ(cases[i].b.overlaps(cases[i].a), cases[i].meet) << i;
  }
}

TEST(PointQuery, GivesTheNearestToTheViewerFirst) {
  Driver game;
  make("far", {0, 0.3f}, false);
  make("old", {0, 0}, true);
  make("young", {0, 0}, false);
  Object* unit = Object::create("unit");
  Box* carried = make("carried", {0, -0.2f}, false, unit);
  make("off", {0, 0}, false)->setEnabled(false);
  auto names = [] {
    Calls all;
    for (Collider* collider : collidersAt({0.1f, 0.1f})) all.push_back(collider->object().name);
    return all;
  };
  // Lower places come first, and of two in the same place the one made later; far is up at 0.3 and
  // comes last.
  EXPECT_EQ(names(), (Calls{"carried", "young", "old", "far"}));
  unit->add<RigidBody>()->simulated = false;
  EXPECT_EQ(names(), (Calls{"young", "old", "far"}));
  carried->object().setPosition({5, 5});
  EXPECT_EQ(collidersAt({5, 5}).size(), 0u);
}

TEST(Box, CoversThePictureThatItFits) {
  Driver game;
  Picture house;
  // This is 2 by 1 units, reaching 1 to the left of the pivot and 0.25 below it.
  house.size = {320, 160}, house.pivot = {160, 40}, house.pixelsPerUnit = 160;
  Object* root = Object::create("house");
  root->setPosition({5, 5});
  root->setLocalScale({-1, 1, 1});
  Object* shown = Object::create("Sprite", root);
  shown->setLocalPosition({0.5f, 0});
  Sprite* sprite = shown->add<Sprite>();
  sprite->picture = &house;
  Box* box = make("box", {5, 5}, true, root);
  box->fit = shown;
  // With the child's offset the picture spans x from -0.5 to 1.5 in the root, and mirrored about 5
  // that becomes 3.5 to 5.5.
  EXPECT_EQ(box->bounds(), (Area{{3.5f, 4.75f}, {5.5f, 5.75f}}));
  house.pivot.x = 0;
  EXPECT_EQ(box->bounds().max.x, 4.5f) << "whatever picture it shows by now";
  sprite->flipX = true;
  EXPECT_EQ(box->bounds().min.x, 4.5f);
}

TEST(Box, LeavesOutTheClearCornersOfItsPicture) {
  Driver game;
  Box* box = make("hall", {0, 0}, true);
  Sprite* sprite = box->object().add<Sprite>();
  sprite->picture = Resources::load<Picture>("buildings/宗门大殿");
  box->fit = &box->object();
  const Area whole = sprite->picture->worldArea();
  EXPECT_TRUE(box->contains(whole.center()));
  // A tenth in from the upper right corner is still inside the picture's area, so a box that
  // merely took over this area would contain the point.
  EXPECT_FALSE(box->contains(whole.max - whole.size() * 0.1f)) << "beside the roof";
}

TEST(Triggers, TellOfBeginStayAndEndWithoutAnyBody) {
  Driver game;
  make("stairs", {0, 0}, true)->object().add<Listener>();
  Object* unit = Object::create("unit");
  unit->add<Listener>();
  Box* foot = make("foot", {3, 0}, false, unit);
  make("wall", {0, 0}, false)->object().add<Listener>();
  taken();
  game.frame(step);
  EXPECT_EQ(taken(), (Calls{"stairs enter wall", "wall enter stairs"}));
  unit->setPosition({-2.5f, 0});
  game.frame(step);
  EXPECT_EQ(taken(), (Calls{"stairs enter foot", "unit enter stairs", "stairs stay wall", "wall stay stairs"}))
      << "the nearest ancestor listens for its parts; solid ones do not report each other";
  unit->setPosition({9, 0});
  game.frame(step);
  EXPECT_EQ(taken(), (Calls{"stairs exit foot", "unit exit stairs", "stairs stay wall", "wall stay stairs"}));

  // Being switched on, growing and moving by offset are ways into an overlap too.
  const std::function<void()> ways[] = {
      [&] { foot->offset = {-12, 0}; }, [&] { foot->size = {60, 1}; },
      [&] { unit->setPosition({-3, 0}), foot->setEnabled(false), foot->setEnabled(true); }};
  // Foot waits at 12 before the first two changes: an offset of -12 brings it to 0, a width of 60
  // reaches down to -18.
  for (const auto& change : ways) {
    change();
    game.frame(step);
    EXPECT_EQ(taken()[0], "stairs enter foot");
    foot->setEnabled(false);
    game.frame(step);
    EXPECT_EQ(taken(), (Calls{"stairs stay wall", "wall stay stairs"})) << "switching off ends it without a notice";
    foot->offset = {}, foot->size = {1, 1};
    foot->setEnabled(true);
  }
}

TEST(Triggers, ReuseWithinOneFrameIsANewContact) {
  Driver game;
  Box* release = make("release", {0, 0}, true);
  release->object().add<Listener>();
  make("enemy", {0.2f, 0}, true);
  game.run(2 * step, step);
  EXPECT_EQ(taken(), (Calls{"release enter enemy", "release stay enemy"}));
  // No frame runs between off and on, yet the old contact is forgotten: enter comes again, without
  // an exit or a stay.
  release->object().setActive(false);
  release->object().setActive(true);
  game.frame(step);
  EXPECT_EQ(taken(), (Calls{"release enter enemy"}));
}

TEST(Triggers, SurviveWhatTheirListenersDo) {
  Driver game;
  Object* hit = &make("release", {0, 0}, true)->object();
  Listener* listener = hit->add<Listener>();
  for (int i = 0; i < 3; ++i) make("enemy", {0.1f * static_cast<float>(i), 0}, false);
  // Destroys the object in the middle of the notices, with two more overlapping enemies still due;
  // they must not reach it.
  listener->then = [&] { hit->destroy(); };
  game.run(0.1);
  EXPECT_EQ(taken().size(), 1u) << "one hit, then it is gone";
}

TEST(Triggers, LeaveOutTheOwnBodyAndUnsimulatedOnes) {
  Driver game;
  Object* unit = Object::create("unit");
  unit->add<Listener>();
  RigidBody* body = unit->add<RigidBody>();
  make("foot", {0, 0}, false, unit);
  make("reach", {0, 0}, true, unit);
  make("zone", {0.3f, 0}, true);
  game.frame(step);
  // Foot and reach both touch the zone and report to the unit, but they do not report each other,
  // as they share its body.
  EXPECT_EQ(taken(), (Calls{"unit enter zone", "unit enter zone"}));
  body->simulated = false;
  game.frame(step);
  EXPECT_EQ(taken(), Calls{});
  body->simulated = true;
  game.frame(step);
  EXPECT_EQ(taken().size(), 2u);
}

TEST(Bodies, AForceHoldsExactlyTheAskedSpeed) {
  Driver game;
  Object* unit = Object::create("unit");
  unit->setPosition({1, 2, 7});
  RigidBody* body = unit->add<RigidBody>();
  make("foot", {1, 2}, false, unit);
  // The force for 3 units a second, as the game works it out.
  const float d = body->linearDrag, t = Time::physicsStep;
  // The formula shrinks to 3 * d * mass, because 1 / d - t equals (1 - t * d) / d. At 3 units a
  // second, drag takes away per step what this force adds.
  unit->add<ConstantForce>()->force = {3 / ((1 / d - t) / body->mass) * (1 - t * d), 0};
  game.run(1, step);
  const float before = unit->position().x;
  EXPECT_NEAR(body->velocity.x, 3, 1e-4);
  game.run(1, step);
  EXPECT_NEAR(unit->position().x - before, 3, 1e-3);
  EXPECT_EQ(unit->position().y, 2);
  EXPECT_EQ(unit->position().z, 7);

  // An impulse worked out like that moves it by the asked way.
  unit->get<ConstantForce>()->force = {};
  game.run(1, step);
  const Vec3 place = unit->position();
  // It starts with a speed of 0.5 * d, and drag wears this off over speed / d, which is 0.5 units.
  body->addImpulse(Vec2{0, 0.5f} * (d * body->mass));
  game.run(1, step);
  EXPECT_NEAR(unit->position().y - place.y, 0.5f, 1e-3);
  EXPECT_NEAR(unit->position().x, place.x, 1e-3);
}

TEST(Bodies, PushEachOtherByTheirMass) {
  Driver game;
  auto unit = [](const char* name, Vec2 at, float mass) {
    Object* made = Object::create(name);
    made->setPosition(at);
    made->add<RigidBody>()->mass = mass;
    make("foot", at, false, made);
    return made;
  };
  Object* light = unit("light", {0.6f, 0}, 20);
  Object* heavy = unit("heavy", {0, 0}, 2000);
  Object* ghost = unit("ghost", {0.3f, 0}, 20);
  ghost->get<RigidBody>()->simulated = false;
  game.run(2, step);
  // Feet 1 wide overlap by 0.4 at the start; with a hundredth of the mass, light does nearly all
  // of the yielding.
  EXPECT_GT(light->position().x, 0.95f);
  EXPECT_NEAR(heavy->position().x, 0, 0.02f);
  EXPECT_EQ(ghost->position().x, 0.3f);

  // Who walks by placement pushes as well, and a thing without a body never yields.
  make("wall", {3.2f, 0}, false);
  for (int i = 0; i < 60; ++i) {
    heavy->setPosition(heavy->position() + Vec3(0.02f, 0));
    game.frame(step);
  }
  // Sixty moves of 0.02 bring heavy to 1.2, and the wall's left side is at 2.7, so light just fits
  // between them at 2.2.
  EXPECT_NEAR(light->position().x, 2.2f, 0.05f);
}

}  // namespace
