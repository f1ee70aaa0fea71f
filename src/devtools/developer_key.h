// The only way to the developers' tools. F1 brings "UI/DeveloperTools" into this scene and all that follow, and takes it
// away again; until then nothing of it is loaded. The players' build has no `devtools/panel/`, and there the key is dead.
#pragma once

#include "core/game.h"

class DeveloperKey : public Component {
  CLASS(DeveloperKey, Component)
 public:
  void onFrame() override;

 private:
  bool wanted_ = false;
  Ref<Object> tools_;
};
