#include "world/map/mouse_in_rect_system.h"

#include "engine/input/input.h"

REFLECT(MouseInRectSystem) {}

void MouseInRectSystem::AddMouseAction(Rect* target, Callback<void()> inAction, Callback<void()> outAction) {
  MouseAndAction entry{target, std::move(inAction), std::move(outAction)};
  for (MouseAndAction& known : targetList_)
    if (known.target.get() == target) return void(known = std::move(entry));
  targetList_.push_back(std::move(entry));
}

bool MouseInRectSystem::IsMouseOverUI(const Rect& target) { return target.contains(Input::position()); }

void MouseInRectSystem::onPhysics() {
  std::erase_if(targetList_, [](const MouseAndAction& entry) { return !entry.target; });
  for (size_t i = 0; i < targetList_.size(); ++i) {
    const MouseAndAction entry = targetList_[i];  // actions may register others
    if (!entry.target || !entry.target->object().activeInTree()) continue;
    (IsMouseOverUI(*entry.target) ? entry.onInAction : entry.onOutAction)();
  }
}
