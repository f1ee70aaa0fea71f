// Tells widgets whether the pointer is over them, in every physics step.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/ui/rect.h"

class MouseInRectSystem : public Component {
 public:
  CLASS(MouseInRectSystem, Component)
  SINGLETON(MouseInRectSystem)

  // Registers or replaces both.
  void AddMouseAction(Rect* target, Callback<void()> inAction, Callback<void()> outAction);
  static bool IsMouseOverUI(const Rect& target);

  void onPhysics() override;

 private:
  struct MouseAndAction {
    Ref<Rect> target;
    Callback<void()> onInAction, onOutAction;
  };
  std::vector<MouseAndAction> targetList;
};
