// Takes every tap in "Main" until the sect has loaded: bubbles, buildings and windows that have come along from another
// scene would act on half of it.
#include "core/game.h"
#include "world/player.h"

class LoadingShield : public Component {
 public:
  CLASS(LoadingShield, Component)
  void onWake() override {
    Player::mOnLoadEnd.add(this, [this] { object().setActive(false); });
  }
};

REFLECT(LoadingShield) {}
