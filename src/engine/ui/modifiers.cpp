#include "engine/ui/modifiers.h"

#include "engine/world/object.h"

namespace engine {

REFLECT(AlphaGroup) { AUTHORED(alpha, interactable, input); }
REFLECT(Mask) { AUTHORED(shape); }
REFLECT(Tag) { AUTHORED(tag); }

void Tag::onFieldsRead() { object().setTag(tag); }

}  // namespace engine
