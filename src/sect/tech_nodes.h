// What research does. Each node has a template in "Linked/科技" with one of these components; the sect hall keeps a live
// copy of each, adds it at the first level and at every load, and removes and adds it at each further level.
#pragma once

#include "core/kro_behaviour.h"
#include "data/items/item_so.h"

struct TechNodeData;

class BaseTechNode : public KroBehaviour {
  CLASS(BaseTechNode, KroBehaviour)
 public:
  int 要求宗门大殿达到等级 = 0;
  int maxLevel = 0;
  float 等级变化带来数值提升 = 0;  // what each level adds
  std::string description;
  Picture* icon = nullptr;
  bool 等级带来的变化是百分比 = false;

  virtual void OnAdd() {}
  virtual void OnRemove() {}

  const TechNodeData& GetMySaveData() const;
  float Value() const;  // at the level that it has now
};

// Only read: pills give 1 + Value() times their experience.
class 修为丹药提升效率提升 : public BaseTechNode {
  CLASS(修为丹药提升效率提升, BaseTechNode)
};

class 宗门管理科技节点 : public BaseTechNode {
  CLASS(宗门管理科技节点, BaseTechNode)
 public:
  static inline Event<void()> mOnUnlock;
  void OnAdd() override { mOnUnlock(); }
};
