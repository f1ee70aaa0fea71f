#include "engine/ui/graphic.h"

#include "engine/draw/material.h"

namespace engine {

REFLECT(Graphic) { AUTHORED(colour, input, material); }

void Graphic::onFieldsRead() { Rect::of(object()); }

}  // namespace engine
