// How a fight of the training, the tower or the campaign ends: two pages with three ways out. They only show; whatever
// was won has been granted before.
#pragma once

#include "core/self_growth_prefab.h"
#include "ui/framework/base_canvas.h"
#include "ui/kit/award_unit.h"

class Widget;

struct ResultActions {
  Callback<void()> backMenuCallback;
  Callback<bool()> againCallback;         // or on to the next; the page stays unless it answers true
  Callback<void()> backTrainingCallback;  // to the mode's list
  bool showAgainBtn = true;
};

// The level of the campaign that was won, with the stars that it has now.
struct WonWorldLevel {
  int worldId = 0, level = 0, stars = 0;
  bool hard = false;
};

// Shows the row at `path` with so many of its stars 星星_左, 星星_中 and 星星_右.
void SetAwardStar(Widget cell, int starCount, const Picture* star, std::string_view path);

class BattleResultCanvas : public BaseCanvas {
  CLASS(BattleResultCanvas, BaseCanvas)
 public:
  Ref<Object> 继续战斗按钮;

  void TryAgainOnClick();
  void BackTrainingOnClick() { Leave(actions_.backTrainingCallback); }
  void BackMenuOnClick() { Leave(actions_.backMenuCallback); }

 protected:
  void Offer(ResultActions actions, Object& firstLetter, Object& secondLetter);
  void Leave(Callback<void()> then);

  ResultActions actions_;
};

class SkillTrainingVictoryCanvas : public SingleCanvas<SkillTrainingVictoryCanvas, BattleResultCanvas> {
  CLASS(SkillTrainingVictoryCanvas, BattleResultCanvas)
 public:
  Ref<SimpleKroBehaviour> unitPrefab;
  Ref<Object> 胜, 利, 星星;
  Ref<Text> useTime, 战斗次数, 关卡名字Text;
  const Picture *星星框 = nullptr, *普通星星 = nullptr, *困难星星 = nullptr;
  std::vector<Ref<Image>> 星星列表;

  static std::string GetTimeStr(float useT);

  // Training and tower: equal items are summed.
  void Show(float useT, const std::string& levelName, const ItemList& itemWithCounts, ResultActions actions);
  // A plain list. Without a text the button keeps its own.
  void Show(float useT, const ItemList& itemWithCounts, ResultActions actions, const std::string& BtnStr);
  // A level of the campaign.
  void Show(float useT, const WonWorldLevel& won, const std::vector<ItemAward_Star>& itemAwardStars,
            ResultActions actions, const std::string& BtnStr);
  void ShowStar(const WonWorldLevel& won);

 private:
  void ShowLevelName(const std::string& name);

  SelfGrowthPrefab<SimpleKroBehaviour> units_;
};

class SkillTrainingDefeatCanvas : public SingleCanvas<SkillTrainingDefeatCanvas, BattleResultCanvas> {
  CLASS(SkillTrainingDefeatCanvas, BattleResultCanvas)
 public:
  Ref<Text> 继续战斗text;
  Ref<Object> 失, 败;

  void Show(ResultActions actions);
  void ToDisciples();
};
