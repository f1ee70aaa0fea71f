/*
 * Parses a bracketed text into a tree of nodes, walks that tree with a history of steps, and joins
 * flags by owner. ReadNode and DecodeString call each other on one shared index, and each leaves
 * it just after what it has read. The nodes belong to nodes_ and, below the root, to their
 * parents; nodeDic, current and stack only point at them.
 */
#include "toolkit/containers/process_tree.h"

namespace {

// Blanks inside a name go too: "Main Menu" becomes "MainMenu", and MoveForward has to ask for it
// that way.
std::string WithoutBlanks(std::string_view text) {
  constexpr std::u32string_view blanks = U" \t\n\v\f\r\u00A0\u3000";
  std::string result;
  for (size_t at = 0; at < text.size();)
    if (const char32_t character = nextCharacter(text, at); blanks.find(character) == blanks.npos)
      appendCharacter(result, character);
  return result;
}

void Expect(char bracket, std::string_view text, size_t index) {
  if (index >= text.size() || text[index] != bracket)
    throw std::invalid_argument(format("The tree {0} lacks a bracket at {1}", text, index));
}

std::unique_ptr<ProcessTreeNode> ReadNode(ProcessTree* manager, ProcessTreeNode* parent, std::string_view text,
                                          size_t& index) {
  Expect('[', text, index);
  const size_t begin = index + 1;
  // In "[A[B][C]]" the name A ends at 2, B leaves the index at 5, C at 8, and the last bracket
  // moves it to 9. When no bracket follows, the index becomes the text's size, which makes Expect
  // throw.
  index = std::min(text.find_first_of("[]", begin), text.size());
  auto node = std::make_unique<ProcessTreeNode>();
  node->manager = manager, node->parent = parent, node->name = text.substr(begin, index - begin);
  ProcessTreeNode::DecodeString(manager, node.get(), text, index);
  return node;
}

}  // namespace

std::unique_ptr<ProcessTreeNode> ProcessTreeNode::DecodeString(ProcessTree* manager, ProcessTreeNode* parent,
                                                               std::string_view str, size_t& index) {
  if (!parent) return ReadNode(manager, nullptr, WithoutBlanks(str), index);
  while (index < str.size() && str[index] == '[') parent->child.push_back(ReadNode(manager, parent, str, index));
  Expect(']', str, index++);
  return nullptr;
}

void ProcessTreeNode::Foreach(ProcessTreeNode& root, const std::function<void(ProcessTreeNode&)>& action) {
  action(root);
  for (const auto& node : root.child) Foreach(*node, action);
}

ProcessTree::ProcessTree(std::string text) : pts(std::move(text)) {
  size_t index = 0;
  nodes_ = ProcessTreeNode::DecodeString(this, nullptr, pts, index);
  root = current = nodes_.get();
  // The root also lies at the bottom, so one step back from the root succeeds and stays there; the
  // next one throws.
  stack.push_back(root);
  ProcessTreeNode::Foreach(*root, [&](ProcessTreeNode& node) {
    if (!nodeDic.emplace(node.name, &node).second)
      throw std::invalid_argument(format("The step {0} is there twice", node.name));
  });
}

void ProcessTree::MoveForward(const std::string& name) {
  const auto target = nodeDic.find(name);
  if (target == nodeDic.end()) throw std::out_of_range(format("There is no step {0}", name));
  // Both hooks run while current is still the old step.
  current->onMoveForward();
  target->second->onForwardIn();
  stack.push_back(std::exchange(current, target->second));
}

void ProcessTree::MoveBack() {
  auto top = [this] {  // asked anew each time: the hooks may move, too
    if (stack.empty()) throw std::out_of_range("There is no way back");
    return stack.back();
  };
  // With an empty stack this throws before a hook has run.
  top();
  current->onMoveBack();
  top()->onBackIn();
  current = top();
  stack.pop_back();
}

RefBool& AutoMultiBool::operator[](Component& sender) { return dic[&sender]; }

bool AutoMultiBool::value() {
  std::erase_if(dic, [](const auto& entry) { return !entry.first; });
  const bool result = std::any_of(dic.begin(), dic.end(), [](const auto& entry) { return entry.second.value(); });
  // Without a listener lastValue stays as it was. It is set before the call, so a listener that
  // reads the value again is not called twice for one change.
  if (onValueChange && std::exchange(lastValue, result) != result) onValueChange(result);
  return result;
}

void AutoMultiBool::Log() const {
  for (const auto& [owner, flag] : dic)
    if (owner) logDebug("{0} : {1} : {2}", owner->object().name, owner->classInfo().name(), flag.value());
}
