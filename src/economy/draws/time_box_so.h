// What a treasure box of the map may hold, and the roll of its content.
#pragma once

#include "data/items/item_list.h"
#include "data/items/item_so.h"

ENUM(奖励类型, 补天石, 灵石, 通脉神丹, 孟婆汤, 功法升阶碎片, 招募令)

struct 时间宝箱奖励Item {
  ItemWithCount 奖励;
  int 万分比概率 = 0;
  RECORD(时间宝箱奖励Item, 奖励, 万分比概率)
};

struct 时间宝箱奖励列表 {
  奖励类型 奖励的类型{};
  std::vector<时间宝箱奖励Item> 奖励列表;  // what their chances leave open falls to the first
  RECORD(时间宝箱奖励列表, 奖励的类型, 奖励列表)
};

class TimeBoxSingletonSO : public Asset {
  CLASS(TimeBoxSingletonSO, Asset)
 public:
  int 奖励的种类 = 4;
  int 每隔多久刷新一次 = 14400;  // seconds
  std::vector<时间宝箱奖励列表> 时间宝箱奖励总列表;

  // One reward of so many different kinds, at most of all that there are. Grants nothing.
  ItemList Roll(Random& random) const;
};
