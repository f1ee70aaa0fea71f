// A tree of named steps with a way back, for nested menus; and a flag that holds while any living owner holds it.
//
//   ProcessTree menus("[Main [Settings [Audio] [Video]] [Shop]]");
//   menus.nodeDic.at("Shop")->onForwardIn = {this, &Menu::OpenShop};
//   menus.MoveForward("Shop");
#pragma once

#include "core/collections/multi_value.h"

class ProcessTree;

struct ProcessTreeNode {
  ProcessTree* manager = nullptr;
  ProcessTreeNode* parent = nullptr;
  std::vector<std::unique_ptr<ProcessTreeNode>> child;
  std::string name;
  Callback<void()> onForwardIn, onBackIn, onMoveForward, onMoveBack;

  // Without a parent it answers the root; with one it reads that one's children and its closing bracket.
  static std::unique_ptr<ProcessTreeNode> DecodeString(ProcessTree* manager, ProcessTreeNode* parent,
                                                       std::string_view str, size_t& index);
  static void Foreach(ProcessTreeNode& root, const std::function<void(ProcessTreeNode&)>& action);  // parents first
};

// A malformed text, a name that is there twice or not at all, and a step back too many throw, and change nothing.
class ProcessTree {
 public:
  explicit ProcessTree(std::string pts);
  ProcessTree(ProcessTree&&) = delete;

  const std::string pts;
  ProcessTreeNode* root = nullptr;
  ProcessTreeNode* current = nullptr;
  std::map<std::string, ProcessTreeNode*> nodeDic;

  void MoveForward(const std::string& name);  // to any node
  void MoveBack();

 private:
  std::unique_ptr<ProcessTreeNode> nodes_;
  std::vector<ProcessTreeNode*> stack;
};

class AutoMultiBool {
 public:
  Callback<void(bool)> onValueChange;  // hears of a change when the value is read

  RefBool& operator[](Component& sender);  // false at first; gone with the first reading after its owner's end
  bool value();
  void Log() const;

 private:
  std::unordered_map<Ref<Component>, RefBool> dic;
  bool lastValue = false;
};
