/*
 * Draws one research tree as rows of cells and runs research from them. The panel builds its rows
 * at the first Show(), and each cell then reads its state from the TechNodeData that it shares
 * with the hall's system. A click opens the node's popup, which calls back into Research() or
 * OfferSpeedUp(). A cell closes its finished research through CompleteIfDue(), reached on being
 * enabled, from its frames and after a speed-up. The event for a completed research redraws the
 * panel's cells, since one node can unlock others.
 */
#include "ui/sect/sect_tech_tree_panel.h"

#include "buildings/halls/sect_basilica.h"
#include "core/time/update_ex.h"
#include "engine/draw/picture.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "sect/sect_basilica_system.h"
#include "sect/tech_nodes.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/kit/asking.h"
#include "ui/sect/tech_node_canvases.h"

REFLECT(SectTechTreePanel) { AUTHORED(type, line); }
REFLECT(SectTechTreeLine) { AUTHORED(unit); }
REFLECT(SectTechTreeUnit) {
  AUTHORED(nameText, upLeft, upRight, downLeft, downRight, down, levelText, levelAmount, detailsBtn, 等级, mask,
           节点图标, 研究中, 研究中Text, 特效锚点);
}

static SectBasilicaSystem& Hall() { return *SectBasilicaSystem::singleton(); }
static std::shared_ptr<TechNodeData> CurrentNode() { return Hall().esData().GetCurrentTechNode(); }

void SectTechTreePanel::Show() {
  TabPanel::Show();
  // Building the rows already flushes their cells, so only later openings need a Flush().
  lines ? Flush() : Init();
}

void SectTechTreePanel::Init() {
  if (lines) return;
  lines = SelfGrowthPrefab<SectTechTreeLine>(line, false);                      // or its cells would be copied with it
  std::erase_if(Hall().unitDic[type], [](const auto& cell) { return !cell; });  // of an earlier window
  const auto& depths = Hall().SectBasilicaSo->Tree(type).depthCache();
  // A depth that does not exist counts as not being a single node, which covers the row before the
  // first and the one after the last.
  const auto isOneNode = [&](int depth) { return depths.contains(depth) && depths.at(depth).size() == 1; };
  // The three flags are showUp, showDown and showBottom. With rows of 1, 3 and 1 nodes at
  // successive depths, the middle row gets all three, the first only showBottom and the last none.
  for (const auto& [depth, nodes] : depths)
    lines.GetNext(true)->Init(nodes, type, {isOneNode(depth - 1), isOneNode(depth + 1), depths.contains(depth + 1)});
  SectBasilicaSystem::mOnTechComplete.add(this, [this](const TechNodeData&, 科技树类型) { Flush(); });
}

void SectTechTreePanel::Flush() {
  lines.Foreach([](SectTechTreeLine* row) { row->Flush(); });
}

void SectTechTreeLine::Init(const std::vector<const TechTreeNode*>& nodes, 科技树类型 type, TechLinks links) {
  if (units) return;
  Fill(units, unit, nodes, [&](SectTechTreeUnit& cell, const TechTreeNode* node) {
    // links is this call's own copy, and both sides are set anew for each cell. In a row of three
    // the first cell has only a right neighbour and the last only a left one; a lone node has
    // neither.
    links.hasLeft = node != nodes.front();
    links.hasRight = node != nodes.back();
    // OpenCurrentResearch() finds the cell of the current node through this list.
    Hall().unitDic[type].push_back(&cell);
    cell.Show(Hall().GetTechNodeNodeData(type, node->nodeName), links);
  });
}

void SectTechTreeLine::Flush() {
  units.Foreach([](SectTechTreeUnit* cell) { cell->Flush(); });
}

// ---- a cell ---------------------------------------------------------------------------------------------------------

bool SectTechTreeUnit::Show(std::shared_ptr<TechNodeData> node, TechLinks links) {
  esNodeData = std::move(node);
  nameText->text = esNodeData->nodeName;
  SetShown(upLeft, links.showUp && links.hasLeft);
  SetShown(upRight, links.showUp && links.hasRight);
  SetShown(downLeft, links.showDown && links.hasLeft);
  SetShown(downRight, links.showDown && links.hasRight);
  SetShown(down, links.showBottom);
  OnClick(detailsBtn, {this, &SectTechTreeUnit::ShowDetails});
  OnClick(nameText, {this, &SectTechTreeUnit::ShowDetails});
  return Flush();
}

bool SectTechTreeUnit::Flush() {
  const bool unlocked = LevelOK() && TechDataEx::ParentOK(*esNodeData);
  ShowTechLevel(*esNodeData, *levelText, *levelAmount, *节点图标);
  SetShown(mask, !unlocked);
  // The level makes way while the research runs; ShowMarker() shows the marker for that state.
  SetShown(等级, esNodeData->process != TechJobProcess::研究中);
  return unlocked;
}

bool SectTechTreeUnit::LevelOK() const {
  const auto building = SectBasilica::singleton();
  // Without a hall its level counts as 0.
  return TechDataEx::LevelOK(*esNodeData, building ? building->level() : 0);
}

void SectTechTreeUnit::ShowDetails() {
  if (TechDataEx::IsMaxLevel(*esNodeData)) return TellPlayer("满级");
  SectTechNodeCanvas::Present(CanvasType::PopUpPanel, esNodeData, LevelOK(),
                              Callback<void()>{this, &SectTechTreeUnit::Research},
                              Callback<void()>{this, &SectTechTreeUnit::OfferSpeedUp});
}

// The order matters. A finished research is closed first, or it would still count as the current
// one and block this node. Flush() then tests level and parent afresh, and payment comes last, so
// that no refusal before it costs anything.
void SectTechTreeUnit::Research() {
  Hall().CompleteCurrentBuildingTech();  // it waits to be seen in the other tree
  if (const auto current = CurrentNode()) return TellPlayer(current->nodeName + " 正在研究中");
  if (TechDataEx::IsMaxLevel(*esNodeData)) return TellPlayer("满级");  // granted while its popup stood open
  if (!Flush() || !PayOrTell(esNodeData->NeedItems(), "{0} 不足")) return;
  Hall().BuildingTechNode(*esNodeData, esNodeData->NeedTime());
}

void SectTechTreeUnit::OfferSpeedUp() {
  const auto left = [] {
    // Looked up at each call, because the research may end while the speed-up window is open; an
    // empty TimeLeft then answers. With a NeedTime of 600 and a timeRight of 150, the pair is 450
    // and 600.
    const auto node = CurrentNode();
    return node ? TimeLeft{node->NeedTime() - node->timeRight, node->NeedTime()} : TimeLeft{};
  };
  const auto hurry = [this](float seconds) {
    Hall().CurrentBuildingTechTimeRight(seconds);
    Hall().Save();  // together with what it cost
    CompleteIfDue();
  };
  SpeedUpCanvas::Offer(节点图标->picture, "研究加速", {this, left}, {this, hurry});
}

void SectTechTreeUnit::CompleteIfDue() {
  // The cell may be enabled before Show() has given it a node. The shared pointers are compared by
  // identity, so only a cell that holds the current node closes the research.
  if (esNodeData && esNodeData == CurrentNode()) Hall().CompleteCurrentBuildingTech();
}

void SectTechTreeUnit::ShowMarker(bool researching) {
  // onFrame() calls this each frame, so the text's own active state serves as memory, and parent
  // and anchors are touched only when the marker appears.
  if (researching == 研究中Text->active()) return;
  if (researching) {
    研究中->setParent(特效锚点, Keep::Local);
    Rect::of(*研究中->child(0)).setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  }
  SetShown(研究中, researching);
  SetShown(研究中Text, researching);
}

void SectTechTreeUnit::onEnable() {
  // The cell may be hidden again before the next frame, so effective() is asked once more by then.
  UpdateEx::NextFrameRun(this, [this] {
    if (effective()) CompleteIfDue();
  });
}

void SectTechTreeUnit::onFrame() {
  if (!esNodeData) return;
  // wasResearching holds the state of the frame before and lastProcess the present one. The marker
  // therefore follows one frame late, and the change from 研究中 to 已研究 is met in a single frame.
  const bool wasResearching = std::exchange(lastProcess, esNodeData->process) == TechJobProcess::研究中;
  ShowMarker(wasResearching);
  if (wasResearching && lastProcess == TechJobProcess::已研究) CompleteIfDue();
}

// ---- the bubbles over the hall --------------------------------------------------------------------------------------

void SectTechTreePanel::OpenCurrentResearch(SectBasilica& building, bool withDetails) {
  const auto open = [&building, withDetails](SectBasilicaCanvas& window) {
    // Asked when the window is at hand and not at the click, as the research may have ended in
    // between; the window then stays unopened.
    const auto node = CurrentNode();
    if (!node) return;
    const 科技树类型 tree = Hall().esData().currentTechType;
    window.Open(CanvasType::PopUpPanel);
    // The window counts one higher than the tree's own value, so tree 0 is passed as 1. Showing
    // comes before the search below, because a panel adds its cells to unitDic when it is first
    // shown.
    window.Show(&building, static_cast<int>(tree) + 1);
    for (const auto& cell : Hall().unitDic[tree])
      if (withDetails && cell && cell->esNodeData == node) cell->ShowDetails();
  };
  SectBasilicaCanvas::GetSingleton({&building, open});
}

// Subscribed with the program's statics, so a click on the hint is heard before a panel has been
// made.
[[maybe_unused]] static const EventToken heard = SectBasilica::mOnTimerHintClick.add(
    [](SectBasilica& building) { SectTechTreePanel::OpenCurrentResearch(building, true); });
