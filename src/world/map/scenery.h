// What gives the land its life without taking part in the game: trees in the wind, clouds and isles that drift, falling
// water, cranes. All of it moves by the clock alone; nothing runs for what is out of sight.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/draw/sprite.h"

// A picture that the wind moves.
class LivelySprite : public Sprite {
  CLASS(LivelySprite, Sprite)
 public:
  float lean = 0;                        // degrees to both sides, around its foot
  Vec2 drift;                            // this far to both sides
  float period = 4;                      // seconds for there and back
  std::vector<const Picture*> pictures;  // shown in turn, like falling water
  float interval = 0.2f;

  Area bounds() const override;
  void draw(Batch& batch, const Affine& view) override;
};

// Cranes that cross the land from time to time. Its children are the birds; they look to the left.
class CraneFlight : public Component {
  CLASS(CraneFlight, Component)
 public:
  Area over{{-26, 4}, {26, 30}};
  Vec2 pause{12, 40};  // seconds between two flights, from and to
  float speed = 2.2f;

  void onStart() override;
  void onFrame() override;

 private:
  void Rest();
  void Depart();

  double departure_ = 0;
  Vec2 velocity_;
};

// What grows wild on land that is still closed. It makes way as soon as one may build there.
class WildGrowth : public Component {
  CLASS(WildGrowth, Component)
 public:
  bool untilBuilt = false;  // flowers on open land: they are gone only while a building or a floor covers them

  void onFrame() override;

 private:
  double nextLook_ = 0;
};
