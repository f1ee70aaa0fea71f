#include "engine/ui/modifiers.h"

#include "engine/ui/rect.h"
#include "engine/world/object.h"

namespace engine {

REFLECT(AlphaGroup) { AUTHORED(alpha, interactable, input); }
REFLECT(Mask) { AUTHORED(shape); }
REFLECT(Backdrop) { AUTHORED(margins); }
REFLECT(Tag) { AUTHORED(tag); }

void Backdrop::onLate() {
  const Object* parent = object().parent();
  if (!parent || !parent->rect()) return;
  const Area own = object().rect()->area(), room = parent->rect()->area();
  const Vec2 pivot = object().localPosition().xy();
  const Vec2 low = room.min + Vec2{margins.left, margins.bottom} - pivot;
  const Vec2 high = room.max - Vec2{margins.right, margins.top} - pivot;
  // No growth moves an edge on which the pivot lies.
  const auto needed = [](float edge, float now) { return now == 0 ? 0 : edge / now; };
  float scale = std::max(
      {needed(low.x, own.min.x), needed(low.y, own.min.y), needed(high.x, own.max.x), needed(high.y, own.max.y)});
  if (scale < 1.0001f) scale = 1;  // an edge that lies on its parent's is not always exact
  object().setLocalScale({scale, scale, 1});
}

void Tag::onFieldsRead() { object().setTag(tag); }

}  // namespace engine
