// Before every fight: five teams of up to five disciples, one of which is handed to the mode.
//
//   TeamSelectCanvas::Present(CanvasType::FullPanel,
//                             TeamRequest{.battleName = "秘境", .battleType = BattleType::小秘境,
//                                         .startBattleOnClick = {this, &MiJinCanvas::Start}});
#pragma once

#include <optional>

#include "battle/fight/team.h"
#include "core/self_growth_prefab.h"
#include "data/items/cost.h"
#include "data/tables/game_config.h"
#include "ui/framework/base_canvas.h"

class ItemSO;
class TeamSelectCanvas;

struct TeamRequest {
  std::string battleName, rightTips{};
  std::string view = "功法特训";               // the painting behind the team, of those in "grounds/"
  ::BattleType battleType = ::BattleType::无;  // 无: as the last time
  int level = 0;
  境界 highest = 境界::大罗金仙;  // who is beyond it may not come, and the quick choice passes him over
  // Tests and pays now, and answers whether the fight begins; after a yes the page takes no second tap. It never gets an
  // empty team. Closing the page is its matter.
  Callback<bool(const Team&, int level)> startBattleOnClick{};
  Callback<bool()> mayStillGo{};  // asked at each start and sweep, since midnight may have passed; tells why not
  std::string okBtn = "开始任务";
  std::optional<ItemAmount> 消耗{};  // only shown

  // Teams of the mode's own, which must outlast the page. None: those that all challenges share.
  BattleTeamData* teamData = nullptr;
  Callback<void()> saveAction{};

  bool isCanSkip = false;
  Callback<bool(const Team&, int level)> onSkipAction{};  // the victory without the fight, on the terms of the start
};

class TeamSelectCanvasUnit : public Component {
  CLASS(TeamSelectCanvasUnit, Component)
 public:
  using Record = std::shared_ptr<CharacterData>;

  Ref<Object> characterDataShowTrans, addCharacterTrans, btnParent;
  Ref<Figure> skeletonGraphic;
  Ref<Text> characterNameText, levelText;
  Ref<Image> 灵根, characterSkillIcon, RoleBG;
  std::vector<const Picture*> 品质背景框合集;

  Record characterData;  // none: an empty place

  void Show(Record characterData, TeamSelectCanvas& parentCanvas);
  void Refresh() { Show(characterData, *parentCanvas_); }

  void AddOnClick();
  void RemoveOnClick();
  void HumanDetailOnClick();

 private:
  void ShowRelations();
  void Pick(int64_t replacedID);

  Ref<TeamSelectCanvas> parentCanvas_;
  SelfGrowthPrefab<Button> friendships;
};

class TeamSelectCanvas : public SingleCanvas<TeamSelectCanvas> {
  CLASS(TeamSelectCanvas, BaseCanvas)
 public:
  static constexpr int64_t nobody = -1;

  Ref<Image> OnSelectBG;
  Ref<Text> 跳过Text, titleText, rightTipsText, starBtnText;
  Ref<Object> 跳过Btn, line;
  Ref<TeamSelectCanvasUnit> unitPrefab;
  Ref<Button> startBtn;
  std::vector<Ref<Button>> changeTeamIndexBtn;
  const Picture* defaultTeamSprite = nullptr;
  Ref<InputField> teamName;
  const ItemSO* 跳过消耗物品So = nullptr;
  int skipNeedCount = 1;

  static const Picture* Background(const TeamRequest& request);
  void Show(TeamRequest request);
  void ReFlush(bool reloadTeamIcon);
  void Refresh() override { ReFlush(true); }

  Team& team() const { return request_.teamData->GetCurrentTeam(); }
  Cost SweepPrice() const;
  CharacterRecords Candidates() const;  // who is not in the team, the strongest first
  // Changes to the team; each is saved and shown.
  void Put(int64_t onlyID, int64_t replacedID = nobody);
  void Remove(int64_t onlyID);

  void SetTeamIndex(int count);
  void 快速编队按钮OnClick();
  void StartBattleOnCLick();
  void OnSkipClick();

  void Open(CanvasType type, bool isManagerCommand = false) override;
  void onWake() override;

 private:
  void ShowTeam();
  void ShowTabs(bool reloadTeamIcon);
  void ShowButtons();
  void Changed();
  void SetOut(const Callback<bool(const Team&, int level)>& begin);

  TeamRequest request_;
  bool accepted_ = false;  // since it was opened
  SelfGrowthPrefab<TeamSelectCanvasUnit> units_;
};
