// A research tree in the sect hall's window: a row for each depth. A finished research is granted when its cell is seen
// or the next one is asked for; the bubbles over the hall lead here.
#pragma once

#include "sect/tech_tree.h"
#include "ui/sect/sect_basilica_canvas.h"

// Which lines join a cell to its neighbours.
struct TechLinks {
  bool showUp = false, showDown = false;  // a bar along this row, on which a shorter row above or below hangs
  bool showBottom = false;                // a row follows
  bool hasLeft = false, hasRight = false;
};

class SectTechTreeUnit : public Component {
  CLASS(SectTechTreeUnit, Component)
 public:
  Ref<Text> nameText, levelText;
  Ref<Object> upLeft, upRight, downLeft, downRight, down;
  Ref<Image> levelAmount, 节点图标;
  Ref<Button> detailsBtn;
  Ref<Object> 等级, mask, 研究中, 研究中Text, 特效锚点;
  std::shared_ptr<TechNodeData> esNodeData;

  // Both answer whether the node is unlocked.
  bool Show(std::shared_ptr<TechNodeData> node, TechLinks links);
  bool Flush();
  void ShowDetails();

  void onEnable() override;
  void onFrame() override;

 private:
  bool LevelOK() const;
  void Research();
  void OfferSpeedUp();
  void ShowMarker(bool researching);
  void CompleteIfDue();

  TechJobProcess lastProcess{};
};

class SectTechTreeLine : public Component {
  CLASS(SectTechTreeLine, Component)
 public:
  Ref<SectTechTreeUnit> unit;
  SelfGrowthPrefab<SectTechTreeUnit> units;

  void Init(const std::vector<const TechTreeNode*>& nodes, 科技树类型 type, TechLinks links);
  void Flush();
};

class SectTechTreePanel : public TabPanel {
  CLASS(SectTechTreePanel, TabPanel)
 public:
  科技树类型 type{};
  Ref<SectTechTreeLine> line;
  SelfGrowthPrefab<SectTechTreeLine> lines;

  // The hall's window on the tree that is being researched; perhaps with that node's popup above it.
  static void OpenCurrentResearch(SectBasilica& building, bool withDetails);

  void Show() override;
  void Init();
  void Flush();
};
