/*
 * Rolls what a treasure box holds: it picks 奖励的种类 kinds at random, then one entry within each by
 * its chance.
 */
#include "economy/draws/time_box_so.h"

#include "core/other_tool.h"

REFLECT(TimeBoxSingletonSO) { AUTHORED(奖励的种类, 每隔多久刷新一次, 时间宝箱奖励总列表); }

ItemList TimeBoxSingletonSO::Roll(Random& random) const {
  ItemList content;
  for (const 时间宝箱奖励列表& kind : OtherTool::RandomPick(时间宝箱奖励总列表, random, 奖励的种类)) {
    // A kind without entries adds nothing, so the box may hold fewer rewards.
    if (kind.奖励列表.empty()) continue;
    std::vector<float> chances;
    // 2500 becomes 0.25.
    for (const 时间宝箱奖励Item& item : kind.奖励列表) chances.push_back(item.万分比概率 / 10000.0f);
    content.Add(kind.奖励列表[OtherTool::RandomSequence(chances, random)].奖励);
  }
  return content;
}
