// Two helpers for the slanted view: a sprite that sorts itself by its height, and stairs that units cross in a straight
// line instead of the zigzag of the grid.
#pragma once

#include "core/game.h"

class Body;

class IsometricSprite : public Component {
  CLASS(IsometricSprite, Component)
 public:
  void onStart() override;
  void onFrame() override;

 private:
  Ref<Sprite> spriteRenderer_;
};

// Its area is the Polygon on its object, a trigger.
class Staircase : public Component {
  CLASS(Staircase, Component)
 public:
  Picture* staircaseSprite = nullptr;
  int numberOfSteps = 10;
  float stepLength = 1, slope = 0.5f;
  bool leftBottomToRightTop = true;

  void CreateStaircase();  // in place of all its children
  void OnPathChange(Body* body);

  void onContactEnter(Collider& other) override;
  void onContactExit(Collider& other) override;
};
