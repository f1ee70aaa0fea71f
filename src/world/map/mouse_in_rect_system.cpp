/*
 * Runs one of two actions for each registered widget that is active, depending on where the
 * pointer is. No earlier state is kept, so the same action repeats in every step, not just on
 * entering or leaving.
 */
#include "world/map/mouse_in_rect_system.h"

#include "engine/input/input.h"

REFLECT(MouseInRectSystem) {}

void MouseInRectSystem::AddMouseAction(Rect* target, Callback<void()> inAction, Callback<void()> outAction) {
  MouseAndAction entry{target, std::move(inAction), std::move(outAction)};
  const auto known = std::ranges::find(targetList, target, [](const auto& each) { return each.target.get(); });
  if (known == targetList.end())
    targetList.push_back(std::move(entry));
  else
    *known = std::move(entry);
}

bool MouseInRectSystem::IsMouseOverUI(const Rect& target) { return target.contains(Input::position()); }

void MouseInRectSystem::onPhysics() {
  std::erase_if(targetList, [](const MouseAndAction& entry) { return !entry.target; });
  // Counts by index because an action may lengthen the list, which would invalidate iterators;
  // entries added that way still get their turn in this step.
  for (size_t i = 0; i < targetList.size(); ++i) {
    const MouseAndAction entry = targetList[i];  // actions may register others
    if (!entry.target || !entry.target->object().activeInTree()) continue;
    (IsMouseOverUI(*entry.target) ? entry.onInAction : entry.onOutAction)();
  }
}
