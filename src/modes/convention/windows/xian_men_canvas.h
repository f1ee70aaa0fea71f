// The lobby of the convention: the player's tier, the season, the tokens, and three pages below. It pays each tier once in
// a season.
//
//   XianMenCanvas::Enter();      // from anywhere
#pragma once

#include "core/self_growth_prefab.h"
#include "engine/base/date.h"
#include "modes/convention/xian_men_tier.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/down_panel.h"
#include "ui/kit/online_list.h"

class XianMenPlayerSelectPanel;
class XianMenSO;
struct Leaderboard;
struct UpdateScoreData;
struct XianMenAwardData;

class XianMenDownBtnPanel : public DownPanel {
  CLASS(XianMenDownBtnPanel, DownPanel)
 public:
  std::vector<Ref<Object>> 显示Mid;

  void OnClick(int index);
  void BackMainMap();

  void onEnable() override { onclick = false; }

 private:
  bool onclick = false;  // the way back is taken
};

class XianMenAwardPanel : public Component {
  CLASS(XianMenAwardPanel, Component)
 public:
  Ref<SimpleKroBehaviour> unitPrefab, selectUnit;
  const XianMenSO* xianMenSo = nullptr;
  Ref<ScrollView> scrollRect;
  const Picture *normalBg = nullptr, *selectBg = nullptr;

  void Refresh();
  void onEnable() override { Refresh(); }

 private:
  SelfGrowthPrefab<SimpleKroBehaviour> _units;
};

class XianMenCanvas : public SingleCanvas<XianMenCanvas> {
  CLASS(XianMenCanvas, BaseCanvas)
 public:
  static constexpr bool endsWithScene = true;

  const XianMenSO* xianMenSo = nullptr;
  Ref<Text> 段位数字, 段位名称, 重置时间, 下个段位数字, scoreText, 比武令数量, 仙门积分数量;
  Ref<Image> 段位图标, 下个段位图标, amount;
  Ref<Object> nextTierParent;
  Ref<XianMenDownBtnPanel> downBtnPanel;
  Ref<XianMenPlayerSelectPanel> selectPanel;
  Ref<Button> 比武令购买Btn;

  // The player's standing.
  std::string tier{XianMenTier::lowest};
  int rank = -1;  // not on the board
  int score = 0;
  std::string currentVersionId = unknownSeason;

  double timeRemaining = 0;
  double resetInterval = 1464;  // hours

  std::string RunningSeason() const;  // unknown until this lobby has heard the board, and once that season is over

  static void Enter();

  void Show();
  void Refresh() override;
  void UpdateScoreCallback(const UpdateScoreData& updateScoreData);
  void OnUpdateScoreCheckTier(const UpdateScoreData& data);
  void ParseResetSchedule(std::string_view resetSchedule);

  void SelectTeam();
  void OpenXianMenDuiHuan();

  void onWake() override;
  void onFrame() override;

 private:
  Task<> LoadNetData();
  void OnLeaderboard(const Leaderboard& board);
  void ShowStanding();
  void CountDown();
  void GrantNextTier();
  void BuyTokens();

  OnlineList loading_;
  double seasonEnd_ = 0;  // in real time, which goes on while the game sleeps
  int shownSeconds_ = -1;
};
