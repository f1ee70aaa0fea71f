// The lobby's five opponents: neighbours on the leaderboard, and generated ones for the places that stay open. They are saved,
// and stay on offer until all have been fought.
#pragma once

#include "core/self_growth_prefab.h"
#include "core/time/countdown.h"
#include "modes/convention/rivals.h"
#include "ui/kit/online_list.h"

class XianMenSO;

struct XianMenSelectData {
  static constexpr int places = 5;

  std::vector<XianMenNetPlayerData> enemyDs;
  std::array<int, places> isBattle{};  // 0 not fought, 1 won, -1 lost or drawn
  int64_t time = 0;                    // Unix seconds: from when on the player may ask for others
  RECORD(XianMenSelectData, enemyDs, isBattle, time)

  bool NeedAutoFlash() const { return enemyDs.empty() || !std::ranges::count(isBattle, 0); }
};

class XianMenPlayerSelectUnit : public Component {
  CLASS(XianMenPlayerSelectUnit, Component)
 public:
  Ref<Image> 段位icon, 消耗icon, 对战获得Icon;
  Ref<Text> 小段, 玩家名字Text, 仙门令数量Text, 玩家战力Text, 消耗数量Text;
  Ref<Figure> skeleton;
  Ref<Object> 胜利, 失败;

  void Show(const XianMenSO& xianMenSo, const XianMenNetPlayerData& netPlayerData, int index);
  void OnClick();
  static void OnClickStartBattle(const XianMenNetDataEx::LineUp& myTeam, const XianMenNetPlayerData& netPlayerData,
                                 int index);

 private:
  int Mark() const;

  int index = 0;
  XianMenNetPlayerData _netPlayerData;
};

class XianMenPlayerSelectPanel : public Component {
  CLASS(XianMenPlayerSelectPanel, Component)
  SINGLETON(XianMenPlayerSelectPanel)
 public:
  static constexpr std::string_view key = "XianmenSelect", fireName = "XianmenSelect.es3";

  Ref<XianMenPlayerSelectUnit> unitPrefab;
  const XianMenSO* xianMenSo = nullptr;
  Ref<Text> 刷新;
  Ref<Button> 刷新按钮;
  Ref<Object> hint;  // in place of the rows while they are looked for

  XianMenSelectData& esData();
  void Save();
  void SetEsDataBattle(int index, int value);

  void ShowSearching();
  Task<> Refresh();     // the saved list, or a new one when that is used up
  void FreshNetData();  // the player asks for others, and then has to wait
  void RefreshPlayerList();

  void onFrame() override;

 private:
  Task<> LoadNetData(int waitMinutes);
  Task<> GetEnemy(Owner round);
  void AddNeighbour(const ScoreEntry& entry);
  void FillOpenPlaces();
  void AddAiEnemy(const Rivals::RandomStage& randomStage, int score);
  void ShowRefreshButton();

  SelfGrowthPrefab<XianMenPlayerSelectUnit> units;
  Countdown cd{secondsLook};
  std::vector<XianMenNetPlayerData> enemyDs;  // the list that is being drawn
  std::optional<XianMenSelectData> esData_;
  OnlineList list_;
};
