#include "devtools/gallery/gallery_label.h"

REFLECT(GalleryLabel) {}

GalleryLabel* GalleryLabel::Under(Object& cell) {
  Object* place = Object::create("name", &cell);
  place->setLocalPosition({0, -0.16f});
  auto* label = place->add<GalleryLabel>();
  label->order = 1;  // nobody stands on it
  return label;
}

Area GalleryLabel::bounds() const {
  const Vec2 at = object().position().xy(), half{5 * size, size};
  return {at - half, at + half};
}

void GalleryLabel::draw(Batch& batch, const Affine& view) {
  // Letters are made for whole pixels, so the block counts in hundredths of a unit.
  constexpr float scale = 100;
  block_.set(text, {.size = size * scale, .align = Align::center, .wrap = false});
  const Vec2 half = Vec2{5 * size, size} * scale;
  block_.layOut({-half, half});
  block_.draw(batch, view * object().world() * Affine{{1 / scale, 0}, {0, 1 / scale}, {0, 0}},
              Color{0.35f, 0.28f, 0.22f, 1}, {});
}
