// The two popups of a research node: what its next level brings and costs, and what a finished one has brought.
#pragma once

#include "core/self_growth_prefab.h"
#include "sect/tech_tree.h"
#include "ui/framework/base_canvas.h"

// "2/5", the bar behind it, and the node's icon.
void ShowTechLevel(const TechNodeData& node, Text& level, Image& bar, Image& icon);

class SectTechNodeCanvas : public SingleCanvas<SectTechNodeCanvas> {
  CLASS(SectTechNodeCanvas, BaseCanvas)
 public:
  Ref<Text> currentLevelText, nextLevelText, nodeNameText, nodeDetailsNameText, currentLevelValueText,
      nextLevelValueText, needSectBasilicaBuildLevelText, stoneNeedText, buildingText, NeedTimeText, levelText;
  Ref<Image> levelAmount, buildingAmount, chunkParentImage, chunkLevelImage, 节点图标;
  std::vector<const Picture*> YesOrNoSprite;
  Ref<Object> buildingTrans, buildBtnTrans, 条件的面板;
  Ref<Button> buildingBtn, speedUpBtn, 时间图标Btn;
  Ref<SimpleKroBehaviour> needItemPrefab;

  void Show(std::shared_ptr<TechNodeData> node, bool levelOK, Callback<void()> research, Callback<void()> speedUp);
  static std::string GetString(float value, bool percent);
  void Refresh() override;
  void onFrame() override;

 private:
  void ShowNextLevel();
  void ShowGain();
  void ShowCost();
  void ShowProgress();

  std::shared_ptr<TechNodeData> esNodeData;
  SelfGrowthPrefab<SimpleKroBehaviour> needItems;
  TechJobProcess lastProcess{};
  int shownSeconds_ = -1;
  bool levelOK_ = false;
};

// Opens by itself when a level is granted.
class CompleteTechNodeCanvas : public SingleCanvas<CompleteTechNodeCanvas> {
  CLASS(CompleteTechNodeCanvas, BaseCanvas)
 public:
  Ref<Text> nameText, levelText, lastLevelDetails, currentLevelDetails, 最高等级text;
  Ref<Image> icon, icon2;

  void Show(const TechNodeData& node);
  static std::string GetString(float value);
};
