// Stands before "Main" until the sect has loaded: a drawn curtain hides what is half there, and every tap is taken.
// Bubbles, buildings and windows that have come along from another scene would act on half of it.
#include "core/game.h"
#include "engine/clips/animator.h"
#include "engine/run/app.h"
#include "world/player.h"

class LoadingShield : public Component {
 public:
  CLASS(LoadingShield, Component)
  Ref<Animator> curtain;  // waits at its first moment

  void onWake() override {
    Player::mOnLoadEnd.add(this, [this] {
      curtain->speed = 1;
      object().setActive(false);
    });
  }
  void onEnable() override { App::hurry(true); }
  void onDisable() override { App::hurry(false); }
};

REFLECT(LoadingShield) { AUTHORED(curtain); }
