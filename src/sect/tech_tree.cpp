/*
 * Answers what a node costs, where it stands in its tree and whether it may be researched. Each
 * tree is walked once, at first use, into two caches, by name and by depth. The tests in
 * TechDataEx combine these with the levels in the hall's record and the limits on the node's
 * template, so the hall must exist first.
 */
#include "sect/tech_tree.h"

#include "data/items/player_item_data.h"
#include "sect/sect_basilica_system.h"
#include "sect/tech_nodes.h"

REFLECT(TechTree) { AUTHORED(treeName, rootNode); }

static const SectBasilicaSingletonSO& Config() { return *SectBasilicaSystem::singleton()->SectBasilicaSo; }

const TextMap<TechTreeNodeCache>& TechTree::Cache() {
  if (cache_.empty()) PopulateDepthCache(rootNode, 0, nullptr);
  return cache_;
}

const std::map<int, std::vector<const TechTreeNode*>>& TechTree::depthCache() {
  // Called for its effect: one walk fills both maps.
  Cache();
  return depthCache_;
}

// The first place of a name makes the entry. Later places add only another parent, and the walk
// goes on through the first place's children. A name must therefore not stand below itself, or the
// walk would not end.
void TechTree::PopulateDepthCache(TechTreeNode& node, int depth, const TechTreeNode* parent) {
  if (node.nodeName.empty()) return;
  const auto addOnce = [](std::vector<const TechTreeNode*>& list, const TechTreeNode* member) {
    if (std::ranges::count(list, member) == 0) list.push_back(member);
  };
  TechTreeNodeCache& entry = cache_.try_emplace(node.nodeName, TechTreeNodeCache{&node}).first->second;
  if (parent) addOnce(entry.selfParent, parent);
  entry.self->depth = depth;
  addOnce(depthCache_[depth], entry.self);
  for (TechTreeNode& next : entry.self->children) PopulateDepthCache(next, depth + 1, entry.self);
}

float TechNodeNeedResourcesData::GetNeedTime() const {
  // A needTime of 600 with 0.2 in the sum gives 480.
  return needTime * (1 - SectBasilicaSystem::singleton()->研究加速.value());
}

const TechNodeNeedResourcesData& TechNodeData::resData() const {
  return Config().GetNeedResourcesData(currentLevel + 1);
}

std::vector<ItemWithCount> TechNodeData::NeedItems() const {
  if (nodeName != TechDataEx::宗门管理) return resData().needItems;
  const auto item = PlayerItemData::GetItemSO;
  return {{item("灵石"), 500}, {item("灵木"), 3}, {item("锻石"), 3}};
}

float TechNodeData::NeedTime() const { return Config().GetNeedTime(nodeName, currentLevel + 1); }

科技树类型 TechDataEx::TreeType(std::string_view nodeName) {
  // Any name that the first tree lacks counts as 弟子培养, so the answer does not prove that the node
  // exists.
  return Config().宗门建设科技树->Cache().contains(nodeName) ? 科技树类型::宗门建设 : 科技树类型::弟子培养;
}

TechTree& TechDataEx::Tree(const TechNodeData& node) { return Config().Tree(TreeType(node.nodeName)); }

Ref<BaseTechNode> TechDataEx::GetBaseTechNode(const TechNodeData& node) {
  return SectBasilicaSystem::singleton()->GetBaseTechNode(node.nodeName);
}

bool TechDataEx::LevelOK(const TechNodeData& node, int sectBasilicaLevel) {
  // The name must belong to a node with a template, here and in IsMaxLevel, as the result is used
  // untested.
  return sectBasilicaLevel >= GetBaseTechNode(node)->要求宗门大殿达到等级;
}

bool TechDataEx::HasParent(const TechNodeData& node) {
  return !Tree(node).Cache().at(node.nodeName).selfParent.empty();
}

bool TechDataEx::ParentOK(const TechNodeData& node) {
  const auto& parents = Tree(node).Cache().at(node.nodeName).selfParent;
  const SectBasilicaESData& record = SectBasilicaSystem::singleton()->esData();
  const auto researched = [&](const TechTreeNode* parent) { return record.GetTechNodeLevel(parent->nodeName) > 0; };
  // What was begun goes on, even if the tree was another one then.
  return parents.empty() || node.process != TechJobProcess::未研究 || std::ranges::any_of(parents, researched);
}

bool TechDataEx::IsMaxLevel(const TechNodeData& node) { return node.currentLevel >= GetBaseTechNode(node)->maxLevel; }
