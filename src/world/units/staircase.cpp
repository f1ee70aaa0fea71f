/*
 * Keeps a sprite's draw order in step with its height, and shortens the paths of units on a
 * staircase. Contact subscribes the stairs to the unit's path changes and treats its present path
 * at once.
 */
#include "world/units/staircase.h"

#include "data/tables/game_config.h"
#include "engine/draw/sprite.h"
#include "engine/physics/collider.h"
#include "world/units/body.h"
#include "world/units/move_agent.h"

REFLECT(IsometricSprite) {}

void IsometricSprite::onStart() { spriteRenderer_ = get<Sprite>(); }
void IsometricSprite::onFrame() { spriteRenderer_->order = GameConfig::OrderAt(object().position().y); }

REFLECT(Staircase) { AUTHORED(staircaseSprite, numberOfSteps, stepLength, slope, leftBottomToRightTop); }

void Staircase::CreateStaircase() {
  for (Object* old : object().children()) old->destroy();
  for (int i = 0; i < numberOfSteps; ++i) {
    Object* step = Object::create(format("Step {0}", i), &object());
    // With the defaults, step 3 sits at (3, 1.5); step 0 is at the object itself.
    step->setLocalPosition(Vec3(stepLength, leftBottomToRightTop ? slope : -slope) * static_cast<float>(i));
    step->add<Sprite>()->picture = staircaseSprite;
  }
}

void Staircase::onContactEnter(Collider& other) {
  Body* body = Body::On(&other.object());
  if (!body) return;
  onContactExit(other);  // one who was hidden on the stairs left without a notice
  body->moveAgent()->OnChangePath.add(this, &Staircase::OnPathChange);
  OnPathChange(body);
}

void Staircase::onContactExit(Collider& other) {
  if (Body* body = Body::On(&other.object())) body->moveAgent()->OnChangePath.remove(this, &Staircase::OnPathChange);
}

void Staircase::OnPathChange(Body* body) {
  MoveAgent& agent = *body->moveAgent();
  MoveAgent::Points& path = agent.movingPath;
  if (agent.currentPathP >= std::ssize(path)) return;
  const auto onStairs = [area = get<Polygon>()](Vec3 point) { return area->contains(point.xy()); };
  const auto next = path.begin() + agent.currentPathP, goal = path.end() - 1;
  // Drops the points on the stairs but keeps the goal: off, on, on, off, goal becomes off, off,
  // goal. Points already passed stay, so currentPathP remains valid. If all points before the goal
  // are on the stairs, the path is left alone.
  if (!std::all_of(next, goal, onStairs)) path.erase(std::remove_if(next, goal, onStairs), goal);
}
