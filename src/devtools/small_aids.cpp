/*
 * Flashes a graphic while its parent hops, and looks up a tile map on first request and keeps it.
 */
#include "devtools/small_aids.h"

#include "engine/text/text.h"
#include "engine/tilemap/tile_map.h"
#include "engine/tween/tween.h"
#include "ui/kit/widget.h"

// Keeps the running jump on the parent itself, so that the next jump of that parent finds it and
// can finish it first.
class RunningJump : public Component {
  CLASS(RunningJump, Component)
 public:
  Tween jump;
};

REFLECT(RunningJump) {}
REFLECT(RuleTileShowSpriteName) { AUTHORED(timer); }

void GameJuicy::UIJump(Graphic& jumpImage, Object& parent, Color jumpColor, Color color, bool upJumpOrDownJump) {
  Tween& jump = Widget(parent).GetOrAdd<RunningJump>().jump;
  jump.complete();  // one that began in the air would land there
  const float y = parent.localPosition().y;
  killTweens(jumpImage.object());
  jumpImage.colour = jumpColor;
  // `y` was read after the old jump was completed, so it is the resting height. From y = 10 an
  // upward jump goes to 15 and back to 10, and the scale ends at 1.
  jump = sequence(parent)
             .then(tween(parent).scaleTo(1.2f, 0.04f))
             .then(tween(parent).moveLocalYTo(upJumpOrDownJump ? y + 5 : y - 5, 0.02f))
             .then(tween(parent).scaleTo(1, 0.04f))
             .then(tween(parent).moveLocalYTo(y, 0.02f))
             .call({&jumpImage, [&jumpImage, color] { jumpImage.colour = color; }})
             .unscaled();
}

void GameJuicy::TextJump(Text& text, Object& parent, Color jumpColor, Color color, bool upJumpOrDownJump) {
  UIJump(text, parent, jumpColor, color, upJumpOrDownJump);
}

Ref<TileMap> RuleTileShowSpriteName::tilemap() {
  if (!_tilemap) _tilemap = get<TileMap>();
  return _tilemap;
}
