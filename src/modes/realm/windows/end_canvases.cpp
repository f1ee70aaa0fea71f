/*
 * Shows what a run has earned. At the end, Show starts two routines side by side, one adding score
 * lines to a running total and one laying out the items; the bag window reads the current run
 * afresh each time it is shown.
 */
#include "modes/realm/windows/end_canvases.h"

#include "engine/text/text.h"
#include "modes/arena.h"
#include "modes/realm/process.h"
#include "ui/kit/item_views.h"

REFLECT(MijinEndCanvas) {
  AUTHORED(结算描述Unit, 总计点数, 奖励Unit, noLootHint);
  METHODS(CloseOnClick);
}
REFLECT(MiJinVictoryCanvas) {}
REFLECT(MiJinDefeatCanvas) {}
REFLECT(MiJinAwardCanvas) { AUTHORED(unitPrefab, noLootHint); }

void MijinEndCanvas::onWake() {
  BaseCanvas::onWake();
  结算描述 = SelfGrowthPrefab<SimpleKroBehaviour>(&*结算描述Unit);
  所有奖励汇总 = SelfGrowthPrefab<SimpleKroBehaviour>(&*奖励Unit);
}

void MijinEndCanvas::Show(const MiJinProcessData& data) {
  // Stops routines of an earlier showing, which would otherwise go on adding rows among the new
  // ones.
  stopRoutines();
  SetShown(noLootHint, data.获得的奖励.empty());
  run(CountUp(data.分数));
  run(LayOut(data.获得的奖励.Summed()));
}

// Takes its lines by value, because the coroutine outlives the call that started it. Three
// ordinary battles show as 3x10 and raise the total by 30.
Routine MijinEndCanvas::CountUp(std::vector<秘境获取分数> lines) {
  结算描述.DestroyAllGC();
  int count = 0;
  总计点数->text = toText(count);
  for (const 秘境获取分数& line : lines) {
    const int points = MiJinProcessData::分数奖励(line.type);
    SimpleKroBehaviour* row = 结算描述.GetNext(true);
    SetText(row, "name", line.type);
    SetText(row, "count", format("{0}x{1}", line.count, points));
    总计点数->text = toText(count += line.count * points);
    co_await seconds(0.3);
  }
}

Routine MijinEndCanvas::LayOut(ItemList rewards) {
  所有奖励汇总.DestroyAllGC();
  for (const ItemAmount& reward : rewards) {
    ItemCell().Show(所有奖励汇总.GetNext(true), reward.name, reward.count);
    co_await seconds(0.2);
  }
}

void MijinEndCanvas::CloseOnClick() { Arena::LeaveForMain(); }

void MiJinAwardCanvas::Show() {
  ItemCell{.count = "text/count"}.Fill(units, unitPrefab, MiJinGameProcess::data()->获得的奖励.Summed());
  SetShown(noLootHint, MiJinGameProcess::data()->获得的奖励.empty());
}
