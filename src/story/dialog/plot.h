// A short conversation of the campaign, perhaps after a page of narration. The campaign makes them from its tables.
//
//   plot.EnterPlot({this, &WorldFight::NextWave});
#pragma once

#include "core/game.h"
#include "engine/draw/picture.h"
#include "engine/figures/figure_data.h"

struct DialogData;
struct SkinData;

ENUM(剧情类型, 战斗剧情 = 1, 地图剧情, 特殊点剧情)

struct Plot {
  enum class SpeakPeople { 玩家, 老鸽, 敌人, 图片, 村长, 弟子甲, 弟子乙, 旁白, 无, 雷弟子甲, 雷弟子乙 };

  struct DialogSoData {
    Plot::SpeakPeople SpeakPeople{};
    std::string roleName;
    bool isLeft = false;
    FigureData* skeletonDataAsset = nullptr;  // of an enemy, or of the village head
    const Picture* icon = nullptr;
    std::string SpeakMsg;
  };

  int 出现波次 = -1;  // 0: before the first wave, 4: after the last; -1 outside a fight
  剧情类型 plotType = 剧情类型::战斗剧情;
  std::vector<DialogSoData> plots;

  // Of several narrations only the first shows. It ends with its scene and with the owner of `onEnd`, which is then not called.
  void EnterPlot(Callback<void()> onEnd) const;

  static DialogData EnemyBody(FigureData* skeleton, std::string bodyName, std::string talkStr, bool headOnLeft);
  static DialogData Enemy(std::string talkStr, bool headOnLeft, std::string enemyName, FigureData* skeleton);
  static DialogData IconBody(const Picture* icon, std::string bodyName, std::string talkStr, bool headLeft);
  static DialogData CharacterIcon(std::string talkStr, bool headOnLeft, std::string characterName, const Picture* icon);
  static DialogData CunZhangBody(FigureData* skeleton, const SkinData& look, std::string bodyName, std::string talkStr,
                                 bool headOnLeft);
  static DialogData CunZhang(FigureData* skeleton, std::string talkStr, bool headOnLeft);
};
