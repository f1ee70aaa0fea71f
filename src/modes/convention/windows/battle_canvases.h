// Before and after a fight of the convention: both line-ups face to face, and what it did to the player's standing.
#pragma once

#include "modes/convention/xian_men_net_data.h"
#include "ui/battle/result_canvases.h"

struct XianMenResult;

class XianMenStartBattleCanvas : public SingleCanvas<XianMenStartBattleCanvas> {
  CLASS(XianMenStartBattleCanvas, BaseCanvas)
 public:
  using LineUp = XianMenNetDataEx::LineUp;

  Ref<SimpleKroBehaviour> unitPrefab;     // the first of the cards
  std::vector<const Picture*> starImage;  // unlit, lit
  Ref<Button> startBattleBtn;
  Ref<Figure> meFigure, nextPlayerFigure;
  Ref<Text> meNameText, meScoreText, me段位小段Text, me战斗力;
  Ref<Text> nextPlayerNameText, nextPlayerScoreText, nextPlayer段位小段Text, next战斗力;
  Ref<Image> me段位icon, nextPlayer段位icon;

  void Show(LineUp myTeam, XianMenNetPlayerData netPlayerData, int index);
  void SelectTeam();
  void Refresh() override;

 private:
  void StartBattle();
  void ShowMyTeam();
  void ShowNextPlayerData();
  void SetCharacterData(Widget card, const CharacterData* record);  // none: an empty place

  SelfGrowthPrefab<SimpleKroBehaviour> _units;
  int _index = 0;
  LineUp _myTeam;
  XianMenNetPlayerData _netPlayerData;
};

// Of the actions, the one that leads back to the mode's list is the yes.
class XianMenResultCanvas : public BattleResultCanvas {
  CLASS(XianMenResultCanvas, BattleResultCanvas)
 public:
  Ref<Image> lastTierImage, nextTierImage, amount;
  Ref<Text> lastTierText, nextTierText, rankText, scoreText;
  Ref<Object> nextTierParent;

  void YesOnClick() { BackTrainingOnClick(); }

 protected:
  void ShowStanding(const XianMenResult& result, const std::string& score);
};

class XianMenVictoryCanvas : public SingleCanvas<XianMenVictoryCanvas, XianMenResultCanvas> {
  CLASS(XianMenVictoryCanvas, XianMenResultCanvas)
 public:
  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<Object> 胜, 利;
  Ref<Text> useTime;

  void Show(float useT, const XianMenResult& result, const ItemList& itemWithCounts, ResultActions actions);

 private:
  SelfGrowthPrefab<SimpleKroBehaviour> _units;
};

class XianMenDefeatCanvas : public SingleCanvas<XianMenDefeatCanvas, XianMenResultCanvas> {
  CLASS(XianMenDefeatCanvas, XianMenResultCanvas)
 public:
  Ref<Image> 胜, 利;
  Ref<Text> subScoreText;
  std::vector<const Picture*> 失败, 平局;  // the two letters of the title

  void Show(bool draw, const XianMenResult& result, ResultActions actions);
};
