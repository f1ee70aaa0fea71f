// Tells widgets whether the pointer is over them, in every physics step.
#pragma once

#include <functional>
#include <vector>

#include "core/game.h"
#include "engine/ui/rect.h"

class MouseInRectSystem : public Component {
 public:
  CLASS(MouseInRectSystem, Component)

  static inline Ref<MouseInRectSystem> singleton;

  // Registers or replaces both.
  void AddMouseAction(Rect* target, std::function<void()> inAction, std::function<void()> outAction);
  static bool IsMouseOverUI(const Rect& target);

  void onWake() override { singleton = this; }
  void onPhysics() override;

 private:
  struct MouseAndAction {
    Ref<Rect> target;
    std::function<void()> onInAction, onOutAction;
  };
  std::vector<MouseAndAction> targetList_;
};
