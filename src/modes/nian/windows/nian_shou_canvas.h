// The windows around the year beast: the page before the fight, its four further pages, and the result. They end with
// its scene.
//
//   NianShouCanvas::Enter();      // from anywhere
#pragma once

#include "core/self_growth_prefab.h"
#include "data/items/item_list.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/down_panel.h"

struct Active;
struct Team;
struct UpdateScoreData;
enum class 抽取类型 : int;

class NianShouCanvas : public SingleCanvas<NianShouCanvas> {
  CLASS(NianShouCanvas, BaseCanvas)
 public:
  static constexpr bool endsWithScene = true;

  Ref<Text> 灵石数量, 补天石数量, 鞭炮数量, 剩余时间, 最大分数, 排名, 次数显示;
  Ref<Object> 开始按钮, 观看广告图标;

  static void Enter();        // loads the scene, and opens there
  static void OpenOnStage();  // in that scene

  void Show(const Active* active);
  void UpdateScore(const UpdateScoreData& data);

  void 点击开始按钮();
  void BackMainMap();
  void ShowOtherOnClick(int index);

  void onWake() override;
  void onEnable() override { onclick = false; }
  void onFrame() override;

 private:
  void ShowDates();
  void ShowRank();
  void ShowAttempts();
  bool Start(const Team& team, int);

  const Active* active = nullptr;
  bool onclick = false;  // on the way back already
  Countdown cd{1};
};

class NianShouDownPanel : public DownPanel {
  CLASS(NianShouDownPanel, DownPanel)
 public:
  Ref<Button> closeBtn;
  抽取类型 type{};  // only the number of the chosen button
  std::vector<Ref<Object>> 按钮;

  void FlushBtnSprite();
  void onEnable() override { FlushBtnSprite(); }
};

ENUM(年兽活动分页, 任务, 排行榜奖励, 排行榜, 兑换商店)

// Each page fills itself when it is switched on.
class NianShouOthersCanvas : public SingleCanvas<NianShouOthersCanvas> {
  CLASS(NianShouOthersCanvas, BaseCanvas)
 public:
  static constexpr bool endsWithScene = true;

  std::vector<Ref<Object>> 分页, 按钮;
  Ref<Object> 按钮显示;
  年兽活动分页 type = 年兽活动分页::任务;

  void Show(年兽活动分页 type);
  void Refresh() override;
  void ChangePageOnClick(int type) { Show(static_cast<年兽活动分页>(type)); }
};

class NianShouVictoryCanvas : public SingleCanvas<NianShouVictoryCanvas> {
  CLASS(NianShouVictoryCanvas, BaseCanvas)
 public:
  static constexpr bool endsWithScene = true;

  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<Text> 造成伤害总量, 我的最高记录;
  Ref<Object> 新记录图标;

  void Show(int64_t damage, int64_t best, const ItemList& itemWithCounts, Callback<void()> backMenuCallback,
            Callback<void()> yesOnClick);
  void YesOnClick() { Leave(yesOnClick); }
  void BackMenuOnClick() { Leave(backMenuCallback); }

 private:
  void Leave(Callback<void()> then);

  Callback<void()> backMenuCallback, yesOnClick;
  SelfGrowthPrefab<SimpleKroBehaviour> _units;
};
