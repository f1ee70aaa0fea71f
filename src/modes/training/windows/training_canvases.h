// The way into the training: today's masters, and then the levels of one of them.
#pragma once

#include "core/self_growth_prefab.h"
#include "modes/hub/windows/challenge_list_canvas.h"

class SkillTrainingOpenCanvas;
struct Team;

class SkillTraningUnitUI : public Component {
  CLASS(SkillTraningUnitUI, Component)
};

// What the cards of both pages show of a master.
class TrainingCard : public Component {
  CLASS(TrainingCard, Component)
 public:
  Ref<Figure> skeletonGraphic;
  Ref<Text> 推荐战力;

 protected:
  void ShowMaster(const std::string& bossName, int level, const std::vector<std::string>& essenceGrades);

 private:
  SelfGrowthPrefab<SimpleKroBehaviour> _awards;
};

class SkillTrainingUnit : public TrainingCard {
  CLASS(SkillTrainingUnit, TrainingCard)
 public:
  Ref<Text> bodyNameText;

  void Show(const std::string& bossName);
};

class SkillTrainingCanvas : public SingleCanvas<SkillTrainingCanvas, ChallengeListCanvas> {
  CLASS(SkillTrainingCanvas, BaseCanvas)
 public:
  Ref<Text> 剩余次数Text, 刷新时间Text;
  Ref<SkillTrainingUnit> unitPrefab;
  SelfGrowthPrefab<SkillTrainingUnit> _units;

  void Show(Callback<void()> closeOnClickCallback = {});
  void Refresh() override;
  void CloseBtnOnClick() { ChallengeListCanvas::CloseBtnOnClick(); }

  void onWake() override;
  void onFrame() override;

 private:
  void ShowMasters();
};

class SkillTrainingOpenCanvasChooseLevelUnit : public TrainingCard {
  CLASS(SkillTrainingOpenCanvasChooseLevelUnit, TrainingCard)
 public:
  using Clicked = Callback<void(SkillTrainingOpenCanvasChooseLevelUnit&, int level)>;

  Ref<Text> levelHint;
  int level = 0;

  void Show(SkillTrainingOpenCanvas& parent, const std::string& bossName, int level, Clicked onclick);
  void OnClick();
  void BtnOnClick() { Clicked{onclick}(*this, level); }  // a copy: it may fill this row anew

 private:
  Ref<SkillTrainingOpenCanvas> parent;
  Clicked onclick;
};

class SkillTrainingOpenCanvas : public SingleCanvas<SkillTrainingOpenCanvas, InstantCanvas> {
  CLASS(SkillTrainingOpenCanvas, BaseCanvas)
 public:
  using Row = SkillTrainingOpenCanvasChooseLevelUnit;
  using Start = Callback<bool(const Team&, int level)>;  // true when the fight begins

  Ref<Row> unitPrefab;
  Ref<ScrollView> scrollRect;
  SelfGrowthPrefab<Row> _units;

  void Show(std::string bossName, bool reShow, Start startBattleOnCLick, int chooseLevel);
  void BattleOnClick(int level);

 private:
  Routine ScrollTo(int level);
  std::string BattleName() const { return "功法研习战斗: " + bossName; }
  bool Sweep(const Team& team, int level);  // wins without a fight what was won before

  std::string bossName;
  Start startBattleOnCLick;
  int theChooseLevel = 0;  // the highest that is listed
};
