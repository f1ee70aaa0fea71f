// Two small windows on disciples: the card beside a slot, and the list of who works and who rests.
#pragma once

#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/framework/bubble_canvas.h"

// Each button passes its stored callback to Answer, which ignores further clicks once one is taken
// and closes the card unless the callback has made it ask again.
class HumanSimpleDetailCanvas : public SingleCanvas<HumanSimpleDetailCanvas, BubbleCanvas> {
  CLASS(HumanSimpleDetailCanvas, BaseCanvas)
 public:
  Ref<Text> 名字, 等级;
  Ref<Image> 灵根;
  Ref<Figure> skeletonUI;
  Ref<Rect> rect;
  // Shown only if the caller of Show allows a change.
  Ref<Object> changeBtn;

  void Show(const DiscipleRecord& characterData, bool canChange, Callback<void()> changeOnClick,
            Callback<void()> unloadOnClick, Callback<void()> detailsOnClick, Vec2 mousePosition, bool down);
  void ChangeOnClick() { Answer(onChangeOnClick); }
  void UnloadOnClick() { Answer(onUnloadOnClick); }
  void DetailsOnClick() { Answer(onDetailsOnClick); }

 private:
  Rect& Box() const override;

  Callback<void()> onChangeOnClick, onUnloadOnClick, onDetailsOnClick;
};

class HumanManagementUnitUI : public WorkOrRelaxRow {
  CLASS(HumanManagementUnitUI, WorkOrRelaxRow)
 public:
  void Show(DiscipleRecord disciple, bool working);
};

class HumanManagementCanvas : public SingleCanvas<HumanManagementCanvas> {
  CLASS(HumanManagementCanvas, BaseCanvas)
 public:
  Ref<HumanManagementUnitUI> unitPrefab;
  Ref<Text> maxCountText;

  void Show();

 private:
  // Takes the list by value because the routine runs on after Show has returned. The first
  // "working" entries must be the workers.
  Routine AddRows(DiscipleList listed, int working);

  // Created on the first Show and reused by later ones.
  SelfGrowthPrefab<HumanManagementUnitUI> units;
};
