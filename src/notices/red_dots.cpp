/*
 * Holds a node per dot and passes changes up the tree. Registering a badge creates its node and
 * those of its children; a status set later is stored, the ancestors work out theirs anew, and the
 * badges hear of it from the top down. Poll tests lie in a map of their own, outside the per-game
 * nodes, and feed SetRedDotStatus when run.
 */
#include "notices/red_dots.h"

#include <algorithm>
#include <unordered_map>

#include "core/per_game.h"

namespace {

struct RedDotNode {
  RedDotNode* Parent = nullptr;
  bool IsActive = false;
  Event<void(bool)> UIComponents;
  std::vector<RedDotNode*> children;

  void AddChild(RedDotNode& child) {
    if (std::find(children.begin(), children.end(), &child) == children.end()) {
      children.push_back(&child);
      child.Parent = this;
    }
    UpdateParentStatus();
  }
  void SetStatus(bool isActive) {
    IsActive = CheckIsActive(isActive);
    UpdateParentStatus();
    UIComponents(IsActive);
  }
  void UpdateParentStatus() {
    if (Parent) Parent->SetStatus(Parent->IsActive);
  }
  bool CheckIsActive(bool isActive) const {
    // A leaf takes what it is told. With children the argument is ignored, so a parent told false
    // stays lit while one of them is lit.
    if (children.empty()) return isActive;
    return std::any_of(children.begin(), children.end(), [](const RedDotNode* child) { return child->IsActive; });
  }
};

// Nodes point at one another. That holds because unordered_map moves no element when it grows.
PerGame<std::unordered_map<RedDotType, RedDotNode>> redDotNodes;

RedDotNode* Find(RedDotType id) {
  const auto found = redDotNodes->find(id);
  return found == redDotNodes->end() ? nullptr : &found->second;
}

std::unordered_map<RedDotType, RedDots::Test>& Tests() {
  // Built at first use, so that Poll can be called while other files still initialise their
  // statics.
  static std::unordered_map<RedDotType, RedDots::Test> tests;
  return tests;
}

}  // namespace

void RedDots::RegisterRedDot(RedDotType id, Callback<void(bool)> uiComponent, const std::vector<RedDotType>& childIds) {
  RedDotNode& node = (*redDotNodes)[id];
  if (uiComponent) node.UIComponents.add(std::move(uiComponent));
  for (RedDotType child : childIds) node.AddChild((*redDotNodes)[child]);
  UpdateRedDotDisplay(id);
}

void RedDots::SetRedDotStatus(RedDotType id, bool isActive) {
  if (RedDotNode* node = Find(id)) node->SetStatus(isActive);
}

bool RedDots::GetRedDotStatus(RedDotType id) {
  const RedDotNode* node = Find(id);
  return node && node->IsActive;
}

void RedDots::UpdateRedDotDisplay(RedDotType id) {
  if (const RedDotNode* node = Find(id)) node->UIComponents(node->IsActive);
}

bool RedDots::Poll(RedDotType id, Test isLit) {
  Tests()[id] = isLit;
  return true;
}

void RedDots::RunPoll(RedDotType id) {
  if (const auto test = Tests().find(id); test != Tests().end()) SetRedDotStatus(id, test->second());
}
