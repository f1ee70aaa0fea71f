// One level before it is fought: its stars, its enemies, what it still pays. From here to the team, and on into the fight
// or a sweep.
//
//   WorldSelectFightCanvas::Present(CanvasType::PopUpPanel, worldId, level);   // of the chosen difficulty
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"

struct Team;
struct WorldLevelConfig;

class WorldSelectFightCanvas : public SingleCanvas<WorldSelectFightCanvas> {
  CLASS(WorldSelectFightCanvas, BaseCanvas)
 public:
  const Picture *星星框 = nullptr, *普通星星 = nullptr, *困难星星 = nullptr;
  std::vector<Ref<Image>> 星星列表;
  Ref<Text> worldIdAndLevelText, jingJieText, fightCount;
  Ref<Image> 杠;
  Ref<SimpleKroBehaviour> awardItemPrefab;
  Ref<Button> startBtn;

  // With a boss the others stand in a row below him, else in a grid.
  Ref<Object> bossParent, horizontalGroup, gridGroup;
  Ref<Figure> bossSkin;
  float humanScale = 1.2f, bossScale = 0.3f;
  Ref<SimpleKroBehaviour> simpleEnemyPrefab, simpleEnemyPrefab_Grid;

  Ref<Object> bossMsgParent;
  Ref<Button> showEnemyMsgBtn, bossMsgCloseBtn;
  Ref<Text> bossNameText, hpText, defText, atkText, shenShiText;

  void Show(int worldId, int level);
  void OnStartFight();

  void onWake() override;

 private:
  void ShowLevelMsg();
  void ShowStar();
  void ShowEnemyList();
  void ShowEnemy(SimpleKroBehaviour& cell, const std::string& name);
  static bool SetSkinAndAnimation(Figure& view, const std::string& skinName);
  void ShowBossMsg();
  void CloseEnemyMsg() { bossMsgParent->setActive(false); }
  void ShowAwardList();
  const Picture* EarnedStar() const;

  bool MayGo() const;
  bool Fight(const Team& team, int);
  bool Sweep(const Team& team, int);

  SelfGrowthPrefab<SimpleKroBehaviour> _simpleEnemyUnits, _simpleEnemyUnits_Grid, _awardItemUnits;
  const WorldLevelConfig* _worldLevelConfig = nullptr;
  int _starCount = 0;
  std::string _bossName;  // empty: it has none
};
