// The lobby's ranking: the best fifty sects with their line-ups, and the player's own row above them. It is fetched anew only
// after his score was heard again.
#pragma once

#include "core/kro_behaviour.h"
#include "core/self_growth_prefab.h"
#include "engine/run/task.h"
#include "ui/kit/online_list.h"

struct ScoreList;
struct UpdateScoreData;
struct XianMenNetPlayerData;

class XianMenPaiMinUnit : public Component {
  CLASS(XianMenPaiMinUnit, Component)
 public:
  Ref<Image> 排名图标, 天梯排名图标;
  std::vector<const Picture*> 第一名到第三名, 星星;  // stars: unlit, lit
  Ref<Text> 天梯排名, 玩家名称, 战力, 天梯分, 天梯排名小段;
  Ref<Figure> 宗门形象;
  std::vector<Ref<SimpleKroBehaviour>> childs;

  void ShowData(const XianMenNetPlayerData& netPlayerData, int rank);
};

class XianMenPaiMinPanel : public Component {
  CLASS(XianMenPaiMinPanel, Component)
 public:
  bool needFlush = true;
  Ref<XianMenPaiMinUnit> 自己的排名, unitPrefab;
  Ref<Text> hint;  // while there are no rows

  void ShowOwnRow();
  Task<> ReflushNetData();
  void LeaderboardCallbackScores(const ScoreList& response);
  void UpdateScoreCallback(const UpdateScoreData& updateScoreData);

  void onWake() override;
  void onEnable() override;

 private:
  SelfGrowthPrefab<XianMenPaiMinUnit> units;
  OnlineList list_;
};
