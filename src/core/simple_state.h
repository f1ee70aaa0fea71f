// A small state machine over an enumeration.
#pragma once

#include <functional>
#include <optional>
#include <vector>

template <class T>
class SimpleState {
 public:
  using Action = std::function<void()>;

  void AddState(T state, Action onEnter = {}, Action onExit = {}, Action onUpdate = {}) {
    nodes_.push_back({state, std::move(onEnter), std::move(onExit), std::move(onUpdate)});
  }
  // The current state can be entered anew. An unknown one leaves the machine without a state.
  void ChangeState(T state) {
    if (Node* old = Current(); old && old->onExit) old->onExit();
    current_ = state;
    if (Node* now = Current(); now && now->onEnter) now->onEnter();
  }
  void Update() {
    if (Node* now = Current(); now && now->onUpdate) now->onUpdate();
  }
  std::optional<T> CurrentState() const { return current_; }

 private:
  struct Node {
    T state;
    Action onEnter, onExit, onUpdate;
  };
  Node* Current() {
    if (current_)
      for (Node& node : nodes_)
        if (node.state == *current_) return &node;
    current_.reset();
    return nullptr;
  }

  std::vector<Node> nodes_;
  std::optional<T> current_;
};
