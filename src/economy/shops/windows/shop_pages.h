// What the three pages of the shop share: the bar that switches between them, and the row of currencies at their top.
#pragma once

#include <map>

#include "core/self_growth_prefab.h"

class ItemSO;

// Whichever window holds one is a page of the shop.
class BelowButtonComponent : public Component {
  CLASS(BelowButtonComponent, Component)
 public:
  Ref<Button> backBtn, dianQuanBtn, shopBtn, jiJinBtn;

  void onWake() override;
};

class TopItemShowComponent : public Component {
  CLASS(TopItemShowComponent, Component)
 public:
  std::vector<const ItemSO*> 顶部资源显示列表;
  Ref<Object> 顶部资源预制体;

  // The counter of each item, while the bar shows.
  const std::map<const ItemSO*, Ref<Object>>& ItemDic() const { return itemDic; }

  void onEnable() override;
  void onDisable() override { itemDic.clear(); }

 private:
  SelfGrowthPrefab<> 顶部资源Units;
  std::map<const ItemSO*, Ref<Object>> itemDic;
};
