/*
 * Takes a word from a pool that is set up at the first request, animates it for one second and,
 * unless the caller brought a callback, hands it back to the pool at the end.
 */
#include "ui/hud/jumping_word_canvas.h"

#include "engine/text/text.h"
#include "engine/tween/tween.h"

REFLECT(JumpingText) { AUTHORED(textMeshProUGUI); }

void JumpingText::Show(std::string_view str, Vec3 position, Callback<void()> callback) {
  if (!callback) callback = {this, [this] { JumpingWordCanvas::Instance()->GCUnit(this); }};
  textMeshProUGUI->text = str;
  // A reused word comes back faded, enlarged and raised, so alpha, position and scale are reset
  // before the tweens start.
  textMeshProUGUI->colour.a = 1;
  object().setPosition(position);
  object().setLocalScale({1, 1, 1});
  sequence(object())
      .then(tween(object()).scaleTo(2, 1).ease(Ease::OutBack))
      .with(tween(object()).anchorYTo(object().rect()->anchoredPosition().y + 50, 1))
      .with(tween(textMeshProUGUI).fadeTo(0, 1).ease(Ease::InCubic))
      .call(std::move(callback));
}

REFLECT(JumpingWordCanvas) { AUTHORED(jumpingTextPrefab); }

void JumpingWordCanvas::Show() {
  if (units_) return;
  Open(CanvasType::ShowAlways);
  units_ = SelfGrowthPrefab<JumpingText>(jumpingTextPrefab.get());
}

void JumpingWordCanvas::ShowJumpingText(std::string_view str, Vec3 position) {
  Show();
  units_.GetNext()->Show(str, position);
}
