// How pixels are coloured beyond a plain tint. Pictures drawn with the same material share a batch.
#pragma once

#include "engine/assets/asset.h"

namespace engine {

ENUM(Effect,
     plain,
     white,    // the shape alone, in the paint's colour
     outline,  // white shape with an edge in `color`
     hole,     // everything but a round hole of `radius` pixels around `center`, with a soft edge
     scroll,   // the picture repeats without end and is moved by `offset`, in widths and heights
     glow,     // colours times `color`, which may be brighter than white
     shine)    // a band of light runs over the picture, once in three seconds of `time`

class Material : public Asset {
 public:
  CLASS(Material, Asset)

  Effect effect = Effect::plain;
  bool additive = false;  // light: it only brightens what lies below
  Color color;
  float radius = 0;
  float time = 0;
  Vec2 center;
  Vec2 offset;
};

}  // namespace engine
