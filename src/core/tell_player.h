// Short words for the player from the floors below the windows. The toast listens; whoever may include it calls it directly.
#pragma once

#include "core/game.h"

using PlayerMessages = Event<void(const std::string& text, float seconds, bool sound)>;

inline PlayerMessages& playerMessages() {
  static PlayerMessages messages;
  return messages;
}

inline void TellPlayer(const std::string& text, float seconds = 1, bool sound = true) {
  playerMessages()(text, seconds, sound);
}

// For an action that answers whether it happened: `if (full) return Refuse("仓库已满");`
inline bool Refuse(const std::string& why, float seconds = 1) {
  TellPlayer(why, seconds);
  return false;
}
