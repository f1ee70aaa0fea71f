#include "engine/ui/graphic.h"

namespace engine {

REFLECT(Graphic) { AUTHORED(colour, input); }

void Graphic::onFieldsRead() { Rect::of(object()); }

}  // namespace engine
