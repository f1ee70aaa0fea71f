// Where a picture has colour and where it hides all below, so that no pixel is painted in vain. In shares of the
// picture, from its lower left.
#pragma once

#include <array>
#include <memory>
#include <optional>

#include "engine/base/math.h"

namespace engine {

struct Contour;

struct Silhouette {
  Area solid;                              // may be empty
  std::array<Vec2, 8> outline;             // convex, around all colour
  size_t corners = 0;                      // of the outline
  float saved = 0;                         // the area that it has less than the rectangle around it
  std::optional<Color> plain;              // if all its opaque pixels have one colour
  std::shared_ptr<const Contour> contour;  // of large ones, once their pixels have come
};

class Picture;
// For a finger, not for frames: the first question about a picture reads its pixels from the disk. True of one that
// has no silhouette.
bool isOpaqueAt(const Picture& picture, Vec2 share);

}  // namespace engine
