// Rays through the colliders of the map.
#pragma once

#include <span>

#include "engine/physics/collider.h"
#include "engine/world/layers.h"

namespace engine {

template <class Touched, class Vector>
struct Hit {
  Ref<Touched> collider;
  Vector point, normal;
  float distance = 0;
};

// Keeps the nearest hits in a buffer, in order; answers how many it holds now.
template <class AnyHit>
int keepNearest(std::span<AnyHit> hits, int count, const AnyHit& hit) {
  int at = count;
  for (; at > 0 && hits[at - 1].distance > hit.distance; --at)
    if (at < std::ssize(hits)) hits[at] = hits[at - 1];
  if (at < std::ssize(hits)) hits[at] = hit;
  return std::min(count + 1, static_cast<int>(hits.size()));
}

using RayHit2D = Hit<Collider, Vec2>;

// Fills the buffer, the nearest first, and answers how far. A collider around the start is hit at once.
int castRay(Vec2 start, Vec2 end, LayerMask layers, std::span<RayHit2D> hits);

}  // namespace engine
