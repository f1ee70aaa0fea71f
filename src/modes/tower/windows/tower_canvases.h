// The five towers with their days, and the floors of one of them: a fight or two chests on each.
#pragma once

#include "core/self_growth_prefab.h"
#include "modes/hub/windows/challenge_list_canvas.h"
#include "modes/tower/tower_floor.h"
#include "ui/framework/infinite_scroll_view.h"

// Declares the tower list with its cards, and the window of one tower with its scrolling storeys.
// The list hands a card its config and index, and the card passes both on to the detail window.
// That window owns the selection and the pictures; its scroll view fills each storey from them,
// and a storey reports a click back to the window.
class StupasTowerCanvas;
class StupasTowerDetailCanvas;
struct Team;

class StupasTowerUnit : public Component {
  CLASS(StupasTowerUnit, Component)
 public:
  Ref<Object> 开放中, 未开放;
  Ref<Text> 塔名字, 开放时间, 开放结束倒计时;
  Ref<Image> 图片;
  Ref<Button> btn;

  void Show(const StupasTowerCanvas& canvas, const StupasTowerConfig& config, int index);
  void OnClick();

  void onFrame() override;

 private:
  void Init(const StupasTowerCanvas& canvas, const StupasTowerConfig& config, int index);
  void ShowDay();

  StupasTowerConfig config;
  // The place in towerConfigs, from 0. It decides the opening day and the outline, and the detail
  // window picks its pictures by it.
  int index = 0;
};

class StupasTowerCanvas : public SingleCanvas<StupasTowerCanvas, ChallengeListCanvas> {
  CLASS(StupasTowerCanvas, BaseCanvas)
 public:
  Ref<StupasTowerUnit> prefab;
  std::vector<StupasTowerConfig> towerConfigs;  // from Monday to Friday
  std::vector<Color> towerNameMaterial;         // the outline of each name
  Ref<Text> 挑战令数量;
  SelfGrowthPrefab<StupasTowerUnit> _units;

  void Show(Callback<void()> closeOnClickCallback = {});
  void CloseBtnOnClick() { ChallengeListCanvas::CloseBtnOnClick(); }
};

// The pictures of a single tower, picked by index from the lists of the detail window. The order
// of the fields matters, as Show fills them by position.
struct 建筑的图片 {
  const Picture *塔中图片, *塔底图片, *塔顶图片, *门图片, *箱子图片, *箱子打开图片, *奖励塔图片;
};

// Where a kind of storey has its walls and its label.
struct StoreyShape {
  Vec2 size;
  float y = 0, labelY = 0;
  RECORD(StoreyShape, size, y, labelY)
};

class StupasTowerDetailUnit : public Component {
  CLASS(StupasTowerDetailUnit, Component)
 public:
  Ref<Image> 塔图片, 门图片;
  Ref<Text> level;
  Ref<Button> 左边箱子, 右边箱子;
  // Chest floors use middle as well; only their picture differs.
  StoreyShape foot, middle, roof;
  // The floor as it stood when this row was last filled; a click hands it to the window.
  StupasConfigData configdata;

  void Show(StupasTowerDetailCanvas& canvas, const StupasTowerConfig& config, const 建筑的图片& pictures, int index);
  void OnClick(bool left);

 private:
  // With 4 floors cleared, 1 to 5 are reached, and so is the foot.
  bool IsReached() const { return configdata.isComplete || configdata.isNext; }
  void ShowWalls(const 建筑的图片& pictures);
  void ShowChest(Button& chest, bool left, const 建筑的图片& pictures);

  Ref<StupasTowerDetailCanvas> canvas;
};

class StupasTowerDetailCanvasScrollView : public InfiniteScrollView {
  CLASS(StupasTowerDetailCanvasScrollView, InfiniteScrollView)
 public:
  // Must be set before the list is filled, since SetShow uses it unchecked.
  Ref<StupasTowerDetailCanvas> canvas;

  void SetShow(Rect& item, int index) override;
};

class StupasTowerDetailCanvas : public SingleCanvas<StupasTowerDetailCanvas, InstantCanvas> {
  CLASS(StupasTowerDetailCanvas, BaseCanvas)
 public:
  Ref<Image> bg;
  // All by tower.
  std::vector<const Picture*> 塔中图片, 塔底图片, 塔顶图片, 门图片, 箱子图片, 箱子打开图片, 奖励塔图片;
  Ref<Text> 挑战令数量, 选择层层级, 挑战消耗, 挑战按钮文字;
  Ref<StupasTowerDetailCanvasScrollView> scrollView;
  std::vector<Ref<Object>> 已经挑战完成时隐藏按钮的信息;
  Ref<Button> 挑战按钮;
  Ref<SimpleKroBehaviour> unitPrefab;

  StupasTowerConfig config;
  int index = 0;
  // The pointers are null until Show has picked the set of its tower.
  建筑的图片 建筑图片{};

  static const Picture* Background(const StupasTowerConfig& config, int index);
  void Show(StupasTowerConfig config, int index);
  void 选择层(const StupasConfigData& data, bool left);

 private:
  void Init();
  bool IsStillOpen();
  void Challenge();
  void ChooseTeam();
  // False when the tokens cannot be paid; then the fight does not start.
  bool StartFight(const Team& team, int level);

  SelfGrowthPrefab<SimpleKroBehaviour> _units;
  // A copy, so it shows the progress of the moment it was selected.
  StupasConfigData floor_;  // what is selected
  bool left_ = true;
  bool isInit = false;
};
