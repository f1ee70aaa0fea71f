/*
 * Plays one story card from fade-in to fade-out. Show starts the passage and schedules the prompt,
 * ShowPrompt opens the card to taps, OnClick takes one tap and closes, and CloseAnim hands control
 * back to the story. The steps share canNext_, which says whether a tap counts, and the stored
 * callback_, which is used up once per card.
 */
#include "ui/hud/open_anim_canvas.h"

#include "audio/sound_manager.h"
#include "engine/text/text.h"
#include "engine/ui/modifiers.h"

REFLECT(OpenAnimCanvas) {
  AUTHORED(text, startText, group, root);
  METHODS(OnClick);
}

void OpenAnimCanvas::Show(std::string_view str, Callback<void()> callback, float duration,
                          std::string_view startBtnStr) {
  callback_ = std::move(callback);
  canNext_ = false;
  // Stops a fade-out of the previous card, whose end would otherwise consume the callback just
  // stored.
  leaving_.kill();
  prompt_.kill();
  killTweens(group);

  text->text = str;
  group->alpha = 0;
  tween(root).fadeTo(1, 0.1f);
  tween(group).fadeTo(1, duration).ease(Ease::InCubic);

  startText->text = startBtnStr;
  startText->object().setActive(false);
  startText->object().setLocalScale({1, 1, 1});
  prompt_ = delayedCall(this, 2, [this] { ShowPrompt(); });
}

void OpenAnimCanvas::ShowPrompt() {
  startText->object().setActive(true);
  startText->colour.a = 0;
  // Taps count only from here, 3 s after Show: 2 s of waiting and 1 s of fading in.
  const auto pulse = [this] {
    canNext_ = true;
    prompt_ = tween(startText).fadeTo(0.3f, 1).ease(Ease::InOutSine).backAndForth();
  };
  prompt_ = tween(startText).fadeTo(1, 1).onComplete({this, pulse});
}

void OpenAnimCanvas::OnClick() {
  if (!std::exchange(canNext_, false)) return;
  prompt_.kill();
  prompt_ = tween(startText).scaleTo(1.2f, 0.5f).ease(Ease::OutBounce).onComplete({this, [this] { Close(); }});
  SoundManager::PlaySound(SoundName::default_ui_确认);
}

void OpenAnimCanvas::CloseAnim(Callback<void()> callback) {
  const auto gone = [this, callback] {
    callback();
    // callback_ is emptied before it runs, so a Show made from inside it can store the next card's
    // callback.
    std::exchange(callback_, nullptr)();
    if (!isOpen) object().setActive(false);  // the story may have gone on with another card
  };
  leaving_ = tween(root).fadeTo(0, 1).ease(Ease::InOutSine).onComplete({this, gone});
}
