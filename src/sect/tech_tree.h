// What research is made of: the two trees, what a level costs, and how far each node has come.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "core/collections/text_map.h"
#include "data/items/item_so.h"

class BaseTechNode;

ENUM(科技树类型, 宗门建设, 弟子培养)
// A node stays 已研究 after its level was granted, until it is researched again.
ENUM(TechJobProcess, 未研究, 研究中, 已研究)

// Its effect is the template of the same name in "Linked/科技". A name that is written below several
// parents is one node, whose children stand at its first place.
struct TechTreeNode {
  std::string nodeName;  // unique over both trees
  std::vector<TechTreeNode> children;
  RECORD(TechTreeNode, nodeName, children)

  static constexpr int unlistedFields = 1;
  int depth = 0;
};

struct TechTreeNodeCache {
  TechTreeNode* self = nullptr;
  std::vector<const TechTreeNode*> selfParent;
};

class TechTree : public Asset {
  CLASS(TechTree, Asset)
 public:
  std::string treeName;
  TechTreeNode rootNode;

  const std::map<int, std::vector<const TechTreeNode*>>& depthCache();
  const TextMap<TechTreeNodeCache>& Cache();

 private:
  void PopulateDepthCache(TechTreeNode& node, int depth, const TechTreeNode* parent);

  std::map<int, std::vector<const TechTreeNode*>> depthCache_;
  TextMap<TechTreeNodeCache> cache_;
};

// The price of one level, the same for every node.
struct TechNodeNeedResourcesData {
  std::vector<ItemWithCount> needItems;
  float needTime = 0;
  RECORD(TechNodeNeedResourcesData, needItems, needTime)

  float GetNeedTime() const;  // shortened by research
};

struct TechNodeData {
  std::string nodeName;
  TechJobProcess process = TechJobProcess::未研究;
  float timeRight = 0;  // seconds researched so far
  int currentLevel = 0;
  float needTime = 0;  // as it was at the start; for the record only
  RECORD(TechNodeData, nodeName, process, timeRight, currentLevel, needTime)

  // Of the next level. Items and time know of the cheap first node, the row does not.
  const TechNodeNeedResourcesData& resData() const;
  std::vector<ItemWithCount> NeedItems() const;
  float NeedTime() const;
};

namespace TechDataEx {

inline constexpr std::string_view 宗门管理 = "宗门管理";

科技树类型 TreeType(std::string_view nodeName);
TechTree& Tree(const TechNodeData& node);
Ref<BaseTechNode> GetBaseTechNode(const TechNodeData& node);  // none for a name that no tree has

// What must hold before a node can be researched.
bool LevelOK(const TechNodeData& node, int sectBasilicaLevel);
bool HasParent(const TechNodeData& node);
bool ParentOK(const TechNodeData& node);
bool IsMaxLevel(const TechNodeData& node);

}  // namespace TechDataEx
