/*
 * Fills two popups about research: one that offers a node's next level, and one that celebrates a
 * level just reached. The first is given its node and both actions by the caller, draws gain,
 * conditions and cost, and then watches the node's process each frame to update the time and to
 * close when the research ends. The second is opened by Celebrate() when SectBasilicaSystem
 * announces a completed research. ShowTechLevel() also serves the cells of the tree, so both show
 * a level in the same way.
 */
#include "ui/sect/tech_node_canvases.h"

#include "core/tell_player.h"
#include "core/text_utils.h"
#include "core/time/time_left.h"
#include "engine/draw/picture.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "sect/sect_basilica_system.h"
#include "sect/tech_nodes.h"
#include "ui/buildings/collect_hint_canvas.h"
#include "ui/kit/item_views.h"
#include "ui/kit/progress.h"

REFLECT(SectTechNodeCanvas) {
  AUTHORED(currentLevelText, nextLevelText, nodeNameText, nodeDetailsNameText, currentLevelValueText,
           nextLevelValueText, needSectBasilicaBuildLevelText, stoneNeedText, buildingText, NeedTimeText, levelText,
           levelAmount, buildingAmount, chunkParentImage, chunkLevelImage, 节点图标, YesOrNoSprite, buildingTrans,
           buildBtnTrans, 条件的面板, buildingBtn, speedUpBtn, 时间图标Btn, needItemPrefab);
}
REFLECT(CompleteTechNodeCanvas) {
  AUTHORED(nameText, icon, icon2, levelText, lastLevelDetails, currentLevelDetails, 最高等级text);
}

// The gain grows evenly with the level, and its sign is dropped, so an effect that lowers
// something is shown as a positive number too. A step of -0.05 gives 0.15 at level 3.
static float ValueAt(const BaseTechNode& effect, int level) {
  return std::abs(effect.等级变化带来数值提升) * static_cast<float>(level);
}

void ShowTechLevel(const TechNodeData& node, Text& level, Image& bar, Image& icon) {
  const BaseTechNode& effect = *TechDataEx::GetBaseTechNode(node);
  level.text = format("{0}/{1}", node.currentLevel, effect.maxLevel);
  bar.amount = ProgressTo(effect.maxLevel, node.currentLevel);
  SetPicture(icon, effect.icon);
}

void SectTechNodeCanvas::Show(std::shared_ptr<TechNodeData> node, bool levelOK, Callback<void()> research,
                              Callback<void()> speedUp) {
  esNodeData = std::move(node);
  // Taken from the new node at once. If the popup last showed a node in research and this one is
  // already 已研究, onFrame() would otherwise take the difference for a research that has just ended
  // and close the popup.
  lastProcess = esNodeData->process;
  // Kept because Refresh() redraws the conditions without asking the caller again; it remains the
  // answer given at opening.
  levelOK_ = levelOK;
  ShowNextLevel();
  ShowProgress();
  const auto begin = [this, research] {
    // research() returns nothing, so the popup closes after a refusal as well as after a start.
    research();
    Close();
  };
  OnClick(buildingBtn, {this, begin});
  OnClick(speedUpBtn, std::move(speedUp));
}

// Another research has ended behind it: that may open this one, or make it quicker.
void SectTechNodeCanvas::Refresh() {
  // A node that has meanwhile reached its top has no next level to show and is left as drawn.
  if (esNodeData && !TechDataEx::IsMaxLevel(*esNodeData)) ShowNextLevel();
}

void SectTechNodeCanvas::ShowNextLevel() {
  ShowTechLevel(*esNodeData, *levelText, *levelAmount, *节点图标);
  ShowGain();
  ShowCost();

  const bool parentOK = TechDataEx::ParentOK(*esNodeData), researching = esNodeData->process == TechJobProcess::研究中;
  SetShown(chunkParentImage->object().parent(), TechDataEx::HasParent(*esNodeData));
  // The first sprite stands for a condition that is met, the second for one that is not.
  SetPicture(chunkParentImage, YesOrNoSprite.at(parentOK ? 0 : 1));
  SetPicture(chunkLevelImage, YesOrNoSprite.at(levelOK_ ? 0 : 1));
  SetShown(条件的面板, !researching);
  // The research button needs both conditions. If one fails and no research is running, neither
  // this part nor buildingTrans is shown, only the panel of conditions.
  SetShown(buildBtnTrans, levelOK_ && parentOK && !researching);
  SetShown(buildingTrans, researching);
}

std::string SectTechNodeCanvas::GetString(float value, bool percent) {
  return percent ? toText(value, "P") : toText(value);
}

void SectTechNodeCanvas::ShowGain() {
  const BaseTechNode& effect = *TechDataEx::GetBaseTechNode(*esNodeData);
  const int level = esNodeData->currentLevel;
  nodeNameText->text = nodeDetailsNameText->text = esNodeData->nodeName;
  currentLevelText->text = format("{0}级", level);
  // No upper bound is checked here, so nodes at their top level must be kept out beforehand, as
  // Refresh() does and the tree's cells do before they open the popup.
  nextLevelText->text = format("{0}级", level + 1);
  currentLevelValueText->text = GetString(ValueAt(effect, level), effect.等级带来的变化是百分比);
  nextLevelValueText->text = GetString(ValueAt(effect, level + 1), effect.等级带来的变化是百分比);
  needSectBasilicaBuildLevelText->text = format("将宗门大殿升至{0}级", effect.要求宗门大殿达到等级);
}

void SectTechNodeCanvas::ShowCost() {
  constexpr ItemCell need{.count = "数量", .style = CountStyle::RedOrWhite};
  const ItemList cost(esNodeData->NeedItems());
  ItemList materials;
  for (const auto& [name, count] : cost)
    if (name != "灵石") materials.Add(name, count);
  need.Fill(needItems, needItemPrefab, materials);
  ShowCount(*stoneNeedText, "灵石", cost.CountOf("灵石"), CountStyle::RedOrWhite);

  const std::string time = TextUtils::ToStringFormatSeconds(esNodeData->NeedTime());
  buildingText->text = time;
  OnClick(时间图标Btn, {this, [time] { TellPlayer("建造所需时间 " + time); }});
}

// Show() calls this as well, so bar and time are right before the first frame.
void SectTechNodeCanvas::ShowProgress() {
  const float total = esNodeData->NeedTime();
  const TimeLeft time{total - esNodeData->timeRight, total};
  buildingAmount->amount = time.Progress();
  const int seconds = time.WholeSeconds();
  // The bar moves at each call, but the text is formatted again only when the whole seconds have
  // changed.
  if (std::exchange(shownSeconds_, seconds) != seconds) NeedTimeText->text = TextUtils::ToStringFormatSeconds(seconds);
}

void SectTechNodeCanvas::onFrame() {
  if (!esNodeData) return;
  const bool wasResearching = std::exchange(lastProcess, esNodeData->process) == TechJobProcess::研究中;
  if (lastProcess == TechJobProcess::研究中) ShowProgress();
  // Closes only on a change seen while the popup is open; a node that was already 已研究 when it was
  // shown does not close it.
  if (wasResearching && lastProcess == TechJobProcess::已研究) Close();
}

void CompleteTechNodeCanvas::Show(const TechNodeData& node) {
  const BaseTechNode& effect = *TechDataEx::GetBaseTechNode(node);
  nameText->text = node.nodeName;
  levelText->text = format("{0}级", node.currentLevel);
  // The node already carries its new level here. At level 3 with a step of 0.05 the two lines tell
  // of 0.1 and 0.15; at level 1 the earlier value is 0.
  lastLevelDetails->text = node.nodeName + GetString(ValueAt(effect, node.currentLevel - 1));
  currentLevelDetails->text = node.nodeName + GetString(ValueAt(effect, node.currentLevel));
  SetPicture(icon, effect.icon);
  SetPicture(icon2, effect.icon);
  SetShown(最高等级text, TechDataEx::IsMaxLevel(node));
  if (const auto bubbles = CollectHintCanvas::singleton(); bubbles && bubbles->sectBasilicaUnitUI)
    bubbles->sectBasilicaUnitUI->Close();
}

std::string CompleteTechNodeCanvas::GetString(float value) {
  // The size of the value decides the form here: 0.15 lies between 0 and 1 and is written as a
  // percentage, while 0, 1 and 5 are written as plain numbers.
  return SectTechNodeCanvas::GetString(value, value > 0 && value < 1);
}

// Loaded on the spot: whoever hears next of the research waits for this popup to close.
static void Celebrate(const TechNodeData& node, 科技树类型) {
  CompleteTechNodeCanvas& popup = *CompleteTechNodeCanvas::Instance();
  popup.Open(CanvasType::PopUpPanel);
  popup.Show(node);
}

// Subscribed with the program's statics, so the celebration does not depend on a tree panel having
// been built.
[[maybe_unused]] static const EventToken heard = SectBasilicaSystem::mOnTechComplete.add(Celebrate);
