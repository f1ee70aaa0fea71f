// The one list of disciples: to choose from, to look through, to dismiss from, to send to work or to rest. Most callers want
// disciple_choice.h. Each disciple has an empty place in the list; only the places in view hold a card.
#pragma once

#include "ui/disciples/disciple_choice.h"
#include "ui/framework/base_canvas.h"

class HumanChooseCanvas;

// A row with a switch between work and rest.
class WorkOrRelaxRow : public Component {
  CLASS(WorkOrRelaxRow, Component)
 public:
  Ref<Figure> skeletonUI;
  Ref<Text> nameText, workingHintText;
  Ref<Image> isWorkingImage, isRelaxingImage;
  DiscipleRecord characterData;
  bool inWork = false;

  virtual void SetInWork(bool working);
  void SetWorkOrRelax();
};

class HumanChooseUnitUI : public WorkOrRelaxRow {
  CLASS(HumanChooseUnitUI, WorkOrRelaxRow)
 public:
  Ref<Button> btn;
  Ref<Image> 灵根, 心情值图标, 品质背景框, 底部图;
  Ref<Text> workSpaceName, stageText;
  Ref<Object> workSpaceParent, workingParent, redDot;
  Ref<Toggle> 遣返;
  std::vector<const Picture*> 心情, 品质背景框合集;
  const Picture *工作时图片 = nullptr, *休息时时图片 = nullptr;

  void Show(HumanChooseCanvas& picker, DiscipleRecord disciple);
  void ReFlash();
  void ShowTick();
  void ShowRedDot(bool isShow) { redDot->setActive(isShow); }
  void SetInWork(bool working) override;

  void onWake() override;
  void onFrame() override;

 private:
  void OnTap();
  void OnTick(bool ticked);
  void ShowWorkplace();
  void CheckRedDots();

  Ref<HumanChooseCanvas> picker_;
  Countdown cd{1};
};

class HumanChooseParentUnitUI : public Component {
  CLASS(HumanChooseParentUnitUI, Component)
 public:
  Ref<HumanChooseUnitUI> ui;  // while it is in view

  bool IsInView(float viewTop, float viewHeight) const;
  void Hold(HumanChooseUnitUI& row);
};

class HumanChooseCanvas : public SingleCanvas<HumanChooseCanvas> {
  CLASS(HumanChooseCanvas, BaseCanvas)
 public:
  using ShowType = DisciplePickerMode;
  using BodyOnClick = Callback<bool(DiscipleRecord, HumanChooseUnitUI&)>;  // true: chosen, the list closes
  enum class Dismissing { No, Offered, Ticking };

  Ref<HumanChooseUnitUI> unitPrefab;
  Ref<HumanChooseParentUnitUI> parentUnitPrefab;
  Ref<Text> title, 数量, 排序方式Text;
  Ref<Object> sortTypeList, 分解和排序, 分解按钮, 取消和分解, nobody;
  Ref<Image> reverseImage;
  std::vector<const Picture*> 箭头图标;  // reversed, not reversed
  Ref<ScrollView> scrollView;

  SelfGrowthPrefab<HumanChooseUnitUI> units;
  SelfGrowthPrefab<HumanChooseParentUnitUI> parentUnits;
  排序类型 currentSortType = 排序类型::默认;

  void Show(WhoIsListed whoIsListed, BodyOnClick bodyOnClick, Callback<void()> cancel, ShowType showType,
            Dismissing 分解模式 = Dismissing::No, Callback<void()> 分解后调用回调 = {}, bool 显示数量 = true);
  void Relush();
  void Refresh() override;
  void ResetShow(DiscipleList list);
  const DiscipleList& characterDatas() const { return characterDatas_; }  // as they are shown
  ShowType showType() const { return showType_; }
  HumanChooseUnitUI* RowAt(int index);  // none while it is out of view

  void Back();
  void OpenSortTypeList();
  void SortOnClick(int type);
  void Reverse();

  void 设置分解模式(Dismissing value);
  void 分解按钮OnClick() { 设置分解模式(Dismissing::Ticking); }
  void 取消分解按钮OnClick() { 设置分解模式(Dismissing::Offered); }
  void 确定分解();
  void 分解全部();

  void onLate() override;

 private:
  friend class HumanChooseUnitUI;

  void LookWhoIsListed();
  void Sort(排序类型 type);
  void SetReversed(bool reversed);
  void Arrange();
  void Release(HumanChooseParentUnitUI& place);
  bool UpdateVisibility();  // false while cards are still missing
  void OnRowClick(HumanChooseUnitUI& row);

  WhoIsListed whoIsListed_;
  DiscipleList characterDatas_, 遣返IsOnList;
  BodyOnClick bodyOnClick_;
  Callback<void()> cancel_, 分解后调用回调_;
  ShowType showType_{};
  Dismissing 分解模式_{};
  bool 显示数量_ = false, reverseSort = false;
  std::optional<Vec2> filledFor_;  // the top and the height of the view for which all cards stand
};
