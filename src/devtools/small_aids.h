// Small aids that stand ready; the game itself calls none of them.
#pragma once

#include "core/game.h"

namespace GameJuicy {

// For 0.12 s of real time the graphic flashes, while `parent` swells and hops; then the graphic has `color`.
void UIJump(Graphic& jumpImage, Object& parent, Color jumpColor, Color color, bool upJumpOrDownJump);
void TextJump(Text& text, Object& parent, Color jumpColor, Color color, bool upJumpOrDownJump);

}  // namespace GameJuicy

class RuleTileShowSpriteName : public Component {
  CLASS(RuleTileShowSpriteName, Component)
 public:
  float timer = 0;
  Ref<TileMap> tilemap();  // of the same object

 private:
  Ref<TileMap> _tilemap;
};

namespace LocalizationText_AutoCode {
inline void Load() {}  // the game has one language
}  // namespace LocalizationText_AutoCode
