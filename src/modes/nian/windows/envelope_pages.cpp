/*
 * Fills the two envelope pages: one lists tasks with their progress and claim button, the other
 * the goods of an exchange with stock and price. Both rebuild their rows from authored data
 * whenever they are enabled, so what a row shows comes from the saved state at that moment. A
 * claim refreshes its page itself, and RowAwards draws the item cells inside a row.
 */
#include "modes/nian/windows/envelope_pages.h"

#include "economy/shops/dui_huan_system.h"
#include "economy/shops/windows/selling.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "modes/nian/simple_task_system.h"
#include "ui/kit/award_items_canvas.h"
#include "ui/kit/item_views.h"
#include "ui/kit/progress.h"
#include "ui/kit/tooltips.h"

REFLECT(RowAwards) {}

void RowAwards::Show(Widget row, const ItemList& awards) {
  const Widget list = row.At("奖励列表");
  // The cells are kept in a component on the list object itself, so a row that is filled again
  // finds its own cells instead of building another set.
  auto& cells = list.GetOrAdd<RowAwards>().cells_;
  if (!cells) cells = SelfGrowthPrefab<SimpleKroBehaviour>(list->allBelow<SimpleKroBehaviour>(true));
  ItemCell{.count = "数字框/count"}.Fill(cells, cells.sourcePrefab, awards);
}

// ---- tasks --------------------------------------------------------------------------------------------------------

REFLECT(NianShouTaskCanvas) { AUTHORED(unitPrefab, lastTimeText); }

void NianShouTaskCanvas::Refresh() {
  if (const SimpleTaskLine* line = SimpleTaskSystem::singleton()->GetSimpleTaskLine(SimpleTaskLineType::年兽任务))
    Fill(_units, unitPrefab, line->simpleTasks, [this](Widget row, const SimpleTask& task) { ShowTask(row, task); });
}

void NianShouTaskCanvas::ShowTask(Widget row, const SimpleTask& task) {
  const int count = SimpleTaskSystem::GetCount(task.GetSaveKey());
  const bool done = count >= task.needCount;
  SetText(row, "标题背景/标题Text", task.taskDesc);
  SetText(row, "进度/进度Text", format("{0}/{1}", count, task.needCount));
  row.At<Image>("进度/maskAndFill").amount = ProgressTo(task.needCount, count);
  SetShown(row, "领取Btn", SimpleTaskSystem::CanReceive(task));
  // The task is held by reference: it lives in the authored list, not in the row, and has to
  // outlast the button.
  OnClick(row, "领取Btn", {this, [this, &task] { Receive(task); }});
  SetText(row, "状态Text", SimpleTaskSystem::CheckIsReceive(task) ? "已领取" : done ? "" : "未完成");
  RowAwards::Show(row, task.awards);
}

void NianShouTaskCanvas::Receive(const SimpleTask& task) {
  // Checked again at the click, since the button only reflects the state at the last refresh.
  if (!SimpleTaskSystem::CanReceive(task)) return;
  // The claim mark is handed to Grant as a callback, which ties it to the awards being granted.
  AwardItemsCanvas::Grant("年兽任务奖励", task.awards, [&] { SimpleTaskSystem::SetReceive(task); });
  Refresh();
}

// ---- the exchange -------------------------------------------------------------------------------------------------

REFLECT(NianShouDuiHuanCanvas) { AUTHORED(unitPrefab, lastTimeText); }

void NianShouDuiHuanCanvas::Refresh() {
  _duiHuanSoData = DuiHuanSystem::singleton()->GetDuiHuanSo(DuiHuanType::新年年兽兑换);
  if (!_duiHuanSoData) return;
  Fill(_units, unitPrefab, _duiHuanSoData->兑换行s.at(0).商品s,
       [this](Widget card, const 商品& goods) { ShowGoods(card, goods); });
  // Ends the countdown by force so that the onFrame call below writes the closing time at once,
  // rather than leaving the template's text until the clock runs out.
  clock_.CountDownOverRightNow();
  onFrame();
}

void NianShouDuiHuanCanvas::ShowGoods(Widget card, const 商品& goods) {
  const Stock stock = Stock::Exchange(DuiHuanType::新年年兽兑换);
  // The card shows one item, the first of the goods; at() demands that the list is not empty.
  const ItemWithCount& first = goods.物品列表.at(0);
  const int left = stock.Left(goods);
  SetPicture(card, "物品框BG/物品框/icon", goods.商品icon);
  ShowMsgCanvas::AddItemMsg(card.At("物品框BG/物品框"), first.item->Name);
  SetText(card, "物品框BG/物品框/数量框/数量Text", first.count);
  SetText(card, "物品信息/名字Text", first.item->Name);
  SetText(card, "物品信息/兑换次数BG/兑换次数Text", format("库存:{0}", goods.每次可兑换次数));
  SetText(card, "物品信息/兑换次数BG/剩余次数Text", format("还剩:{0}次", left));
  SetPicture(card, "兑换按钮Btn/图标icon", goods.价格.item->icon);
  SetText(card, "兑换按钮Btn/price", goods.价格.count);
  card.At<Button>("兑换按钮Btn").interactable = left > 0;
  for (const char* part : {"", "兑换按钮Btn"})
    OnClick(card, part, {this, [stock, &goods] { Selling::Offer(stock, goods); }});
}

void NianShouDuiHuanCanvas::onFrame() {
  // The data is tested first, so without an exchange the clock is left alone and nothing is
  // dereferenced.
  if (_duiHuanSoData && clock_.IfCountdownOverThenFlush())
    lastTimeText->text = _duiHuanSoData->兑换行s.at(0).GetTimeInterval("结束时间:");
}
