// A small state machine over an enumeration.
#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

#include "engine/run/callback.h"

template <class T>
class SimpleState {
 public:
  using Action = engine::Callback<void()>;

  void AddState(T state, Action onEnter = {}, Action onExit = {}, Action onUpdate = {}) {
    stateNodes.emplace_back(new StateNode{state, std::move(onEnter), std::move(onExit), std::move(onUpdate)});
  }
  // The current state stays current until the next change, even when it is removed.
  void RemoveState(T state) {
    std::erase_if(stateNodes, [&](const auto& node) { return node->state == state; });
  }
  void Clear() { stateNodes.clear(); }

  // The current state can be entered anew. An unknown one leaves the machine without a state.
  void ChangeState(T state) {
    Run(&StateNode::onExit);
    const auto found =
        std::find_if(stateNodes.begin(), stateNodes.end(), [&](const auto& node) { return node->state == state; });
    currentNode = found == stateNodes.end() ? nullptr : *found;
    Run(&StateNode::onEnter);
  }
  void Update() { Run(&StateNode::onUpdate); }
  std::optional<T> CurrentState() const { return currentNode ? std::optional(currentNode->state) : std::nullopt; }

 private:
  struct StateNode {
    T state;
    Action onEnter, onExit, onUpdate;
  };
  void Run(Action StateNode::* action) {
    const auto node = currentNode;  // the action may change or remove it
    if (node) (*node.*action)();
  }

  std::vector<std::shared_ptr<StateNode>> stateNodes;
  std::shared_ptr<StateNode> currentNode;
};
