/*
 * Tints the paint from above with a graphic's own colour; its own material, if set, replaces the
 * inherited.
 */
#include "engine/ui/graphic.h"

#include "engine/draw/material.h"

namespace engine {

REFLECT(Graphic) { AUTHORED(colour, input, material); }

void Graphic::onFieldsRead() { Rect::of(object()); }

Paint Graphic::ownPaint(const Paint& around) const {
  return {around.color * colour, around.dark, material ? material : around.material};
}

}  // namespace engine
