// Books, posts and research change how much a disciple can take. He stays as hurt as he was, or as well.
#pragma once

#include <algorithm>

#include "disciples/character_data.h"

template <class Change>
void KeepWounds(CharacterData& disciple, Change&& change) {
  const float share = std::min(1.0f, disciple.Health / disciple.MaxHealth());
  change();
  disciple.Health = share * disciple.MaxHealth();
}
