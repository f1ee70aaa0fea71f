// Shows one picture in the world, its pivot on the object's place.
#pragma once

#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"

namespace engine {

class Sprite : public Renderer {
 public:
  CLASS(Sprite, Renderer)

  const Picture* picture = nullptr;
  int frame = 0;  // of a strip
  bool flipX = false, flipY = false;

  Area bounds() const override;
  void draw(Batch& batch, const Affine& view) override;
};

}  // namespace engine
