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
    nodes_.emplace_back(new Node{state, std::move(onEnter), std::move(onExit), std::move(onUpdate)});
  }
  // The current state stays current until the next change, even when it is removed.
  void RemoveState(T state) {
    std::erase_if(nodes_, [&](const auto& node) { return node->state == state; });
  }
  void Clear() { nodes_.clear(); }

  // The current state can be entered anew. An unknown one leaves the machine without a state.
  void ChangeState(T state) {
    Run(&Node::onExit);
    const auto found =
        std::find_if(nodes_.begin(), nodes_.end(), [&](const auto& node) { return node->state == state; });
    current_ = found == nodes_.end() ? nullptr : *found;
    Run(&Node::onEnter);
  }
  void Update() { Run(&Node::onUpdate); }
  std::optional<T> CurrentState() const { return current_ ? std::optional(current_->state) : std::nullopt; }

 private:
  struct Node {
    T state;
    Action onEnter, onExit, onUpdate;
  };
  void Run(Action Node::* action) {
    const auto node = current_;  // the action may change or remove it
    if (node) (*node.*action)();
  }

  std::vector<std::shared_ptr<Node>> nodes_;
  std::shared_ptr<Node> current_;
};
