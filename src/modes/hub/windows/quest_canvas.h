// The hub of the challenges: a door for each of the five modes, with what the player has left to spend there.
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"

ENUM(QuestType, 下山历练, 功法特训, 仙门大会, 修行之塔, 秘境探险)

class QuestChooseUnitUI : public Component {
  CLASS(QuestChooseUnitUI, Component)
 public:
  QuestType questType = QuestType::下山历练;
  Ref<Image> frame, text2Icon;
  Ref<Text> title, text2, timeText, 遮罩小字;
  Ref<Object> 遮罩, 时间的父级;

  void Set(QuestType questType, const Picture* frameSprite);
  void BtnOnClick();

  void onFrame() override;

 private:
  void ShowCounter();
};

class QuestCanvas : public SingleCanvas<QuestCanvas> {
  CLASS(QuestCanvas, BaseCanvas)
 public:
  Ref<Button> 功法特训按钮;
  Ref<QuestChooseUnitUI> unit;
  std::vector<const Picture*> 图片;  // by QuestType
  Ref<ScrollView> scrollRect;
  SelfGrowthPrefab<QuestChooseUnitUI> units;  // entry n is kind n: the tutorial points by position

  void Show();
  void Refresh() override;
  void OpenAnim(Callback<void()> callback) override;

  void onWake() override;
};
