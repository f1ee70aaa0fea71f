#include "battle/fight/stalemate.h"

#include "battle/battle.h"
#include "core/tell_player.h"

void Stalemate::Watch(const Bodies& enemies) {
  float health = 0;
  size_t standing = 0;
  for (const Ref<Body>& enemy : enemies)
    if (Stands(enemy)) health += enemy->CurrentHealth(), ++standing;
  if (std::exchange(standing_, standing) != standing) lowestHealth_ = FLT_MAX;  // who has fallen may rise again, whole
  stalled_ = health < lowestHealth_ ? 0 : stalled_ + Time::delta();
  lowestHealth_ = std::min(lowestHealth_, health);

  // Enemies who were healed once may be far above their lowest, and still be losing.
  if (stalled_ <= patience - lastStretch) {
    healthBeforeStretch_ = health;
  } else if (Reached() && health < healthBeforeStretch_) {
    stalled_ = patience - lastStretch;
    healthBeforeStretch_ = health;
  }
}

void Stalemate::Explain() const {
  if (Reached()) TellPlayer("久攻不下，只好先撤", 3);
}
