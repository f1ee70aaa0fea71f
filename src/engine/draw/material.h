// How pixels are coloured beyond a plain tint. What is drawn with the same look shares a batch; `white` and plain light
// end none.
#pragma once

#include "engine/assets/asset.h"

namespace engine {

ENUM(Effect, plain,
     white,    // the shape alone, in the paint's colour
     outline,  // a pale shape with an edge in the paint's `dark` colour, or in `tint` while that has no alpha
     hole,     // everything but a round hole of `radius` around `center`, seen from the middle of what is drawn
     scroll,   // the picture repeats without end and is moved by `offset`, in widths and heights
     glow,     // colours times `tint`, which may be brighter than white
     shine)    // a band of light runs over the picture, once in three seconds; `time` sets it ahead

struct Look {
  Effect effect = Effect::plain;
  bool additive = false;  // light: it only brightens what lies below
  Color tint;
  float radius = 0;
  float time = 0;
  Vec2 center;
  Vec2 offset;

  bool operator==(const Look&) const = default;
};

class Material : public Asset, public Look {
 public:
  CLASS(Material, Asset)
};

}  // namespace engine
