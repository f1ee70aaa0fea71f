/*
 * Hands one frame of a picture to the batch, placed by the object's world transform; without a
 * picture the bounds are empty and nothing is drawn.
 */
#include "engine/draw/sprite.h"

namespace engine {

REFLECT(Sprite) { AUTHORED(picture, frame, flipX, flipY); }

Area Sprite::bounds() const {
  if (!picture) return {};
  Area own = picture->worldArea();
  // Mirrored about the pivot, so the ends change places: -1 to 3 becomes -3 to 1.
  if (flipX) own = {{-own.max.x, own.min.y}, {-own.min.x, own.max.y}};
  if (flipY) own = {{own.min.x, -own.max.y}, {own.max.x, -own.min.y}};
  return object().world().bounds(own);
}

void Sprite::draw(Batch& batch, const Affine& view) {
  if (!picture) return;
  Affine to = view * object().world();
  if (flipX) to.x = -to.x;
  if (flipY) to.y = -to.y;
  batch.picture(picture, to, picture->worldArea(), paint(), picture->frame(frame));
}

}  // namespace engine
