// A crowded fight: 60 bodies that push, 100 solid colliders, 200 triggers that listen.
#include <benchmark/benchmark.h>

#include "engine/base/random.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/run/time.h"

using namespace engine;

namespace {

// Outside the component, so that all strikes add to one number; each run sets it back to zero at
// its end.
int touched = 0;

// Counts a contact when it begins and again whenever the engine reports that it lasts, so long
// contacts weigh more.
struct Strike : Component {
  CLASS(Strike, Component)
  void onContactEnter(Collider&) override { ++touched; }
  void onContactStay(Collider&) override { ++touched; }
};
REFLECT(Strike) {}

// Width and height bound the area where everything is placed. The same number of bodies shares 96
// square units in the fight and 20 in the crush, nearly five times as dense.
void physicsStep(benchmark::State& state, float width, float height) {
  App::start({.assets = places::assets, .visible = false});
  Random random(3);
  auto place = [&] {
    return Vec3(static_cast<float>(random.nextDouble()) * width, static_cast<float>(random.nextDouble()) * height);
  };
  // The box sits on a child, whose scale gives it its size. Bodies, forces and strikes are added
  // to the parent, which keeps its own scale.
  auto make = [&](const char* name, Vec2 size, bool trigger) {
    Object* object = Object::create(name);
    Object* shape = Object::create("Collider", object);
    shape->setLocalScale({size.x, size.y, 1});
    shape->add<Box>()->trigger = trigger;
    object->setPosition(place());
    return object;
  };
  std::vector<Object*> units, strikes;
  for (int i = 0; i < 60; ++i) {
    units.push_back(make("unit", {0.35f, 0.3f}, false));
    units.back()->add<RigidBody>();
    units.back()->add<ConstantForce>();
  }
  for (int i = 0; i < 40; ++i) make("wall", {0.8f, 0.6f}, false);
  for (int i = 0; i < 200; ++i) {
    strikes.push_back(make("strike", {0.5f, 0.4f}, true));
    strikes.back()->add<Strike>();
  }
  // One step beforehand, so that taking in all the new objects is not timed.
  App::frame(Time::physicsStep);
  int64_t steps = 0;
  for (auto _ : state) {
    // Steering the units and moving the strikes stay out of the time; only the frame counts.
    state.PauseTiming();
    // Every 50 steps each unit gets a new random goal and is pushed towards it with a force of
    // 400, whatever the distance.
    if (steps % 50 == 0)
      for (Object* unit : units) {
        Vec3 way = (place() - unit->position()).normalized();
        unit->get<ConstantForce>()->force = way.xy() * 400;
      }
    // Fifty steps of 0.05 one way, 2.5 units in all, then fifty back. Contacts keep beginning and
    // ending, while the strikes stay near their places.
    for (Object* strike : strikes) strike->setPosition(strike->position() + Vec3(steps % 100 < 50 ? 0.05f : -0.05f, 0));
    ++steps;
    state.ResumeTiming();
    App::frame(Time::physicsStep);
  }
  state.counters["contacts"] = static_cast<double>(touched) / static_cast<double>(steps);
  touched = 0;
  App::stop();
}
// 5000 steps are 50 full swings of the strikes and 100 changes of direction for the units.
BENCHMARK_CAPTURE(physicsStep, fight, 12, 8)->Unit(benchmark::kMicrosecond)->Iterations(5000);
BENCHMARK_CAPTURE(physicsStep, crush, 5, 4)->Unit(benchmark::kMicrosecond)->Iterations(5000);

}  // namespace
