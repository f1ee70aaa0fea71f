/*
 * Lets the player fill the current team before a fight and hands it to the callback of the mode.
 * Show stores a TeamRequest, and team() reads through its teamData, so Show has to come before
 * anything that touches the team. Taps on a card end in Put or Remove, which edit the list of ids;
 * Changed then saves and has ReFlush redraw cards, tabs and buttons. Start and sweep share SetOut
 * and differ only in the callback they pass.
 */
#include "ui/battle/team_select_canvas.h"

#include "data/items/player_item_data.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/character_data_order_by.h"
#include "disciples/relation_system.h"
#include "engine/assets/resources.h"
#include "engine/draw/picture.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "modes/training/skill_training_quest_system.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/kit/asking.h"
#include "ui/kit/disciple_texts.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/icons.h"

namespace {

// Both the picker's candidates and the quick choice come from here, so they agree on the order.
CharacterRecords StrongestFirst() {
  return CharacterDataOrderBy::Sort(BodyManagerES::singleton()->AllCharacterData(false), 排序类型::战力);
}

bool Holds(const Team& team, int64_t onlyID) { return std::ranges::count(team.bodysOnlyID, onlyID); }

}  // namespace

// ---- one place of the team ----------------------------------------------------------------------------------------

REFLECT(TeamSelectCanvasUnit) {
  AUTHORED(characterDataShowTrans, addCharacterTrans, btnParent, skeletonGraphic, characterNameText, levelText, 灵根,
           characterSkillIcon, RoleBG, 品质背景框合集);
  METHODS(AddOnClick, RemoveOnClick, HumanDetailOnClick);
}

// An empty place only switches the two halves and returns before the record is read; old texts
// stay in the hidden half. The parent is stored even then, because AddOnClick goes through it.
void TeamSelectCanvasUnit::Show(Record characterData, TeamSelectCanvas& parentCanvas) {
  this->characterData = characterData;
  parentCanvas_ = &parentCanvas;
  SetShown(characterDataShowTrans, bool(characterData));
  SetShown(addCharacterTrans, !characterData);
  if (!characterData) return;

  灵根->picture = RootIcon(*characterData);
  ShowPortrait(*skeletonGraphic, characterData->skinData);
  characterNameText->text = escapeText(characterData->BodyName);
  levelText->text = StageText(characterData->stage);
  const SkillData* book = characterData->MainBook();
  SetPicture(characterSkillIcon, book ? book->GetMyIcon() : nullptr);
  // The quality is the index, so the authored list needs one background per quality in the order
  // of the enum; at() throws when one is lacking.
  RoleBG->picture = 品质背景框合集.at(static_cast<size_t>(characterData->角色的品质));
  ShowRelations();
}

// Shows a tag for each tie to someone in the current team, leaving out plain 朋友. It reads the
// parent's team, so a card has to be shown again when another member changes.
void TeamSelectCanvasUnit::ShowRelations() {
  if (!friendships) friendships = SelfGrowthPrefab<Button>(btnParent->allBelow<Button>(true));
  std::vector<Relation> ties = RelationSystem::singleton()->GetRelations(characterData->OnlyID);
  std::erase_if(ties, [this](const Relation& tie) {
    return tie.relation == RelationType::朋友 || !Holds(parentCanvas_->team(), tie.secondManOnlyID);
  });
  Fill(friendships, ties, [this](Button& tag, const Relation& tie) {
    // The record is used without a null check. That rests on two steps: the filter above keeps
    // only ids of the team, and ShowTeam drops ids without a record before it fills the cards.
    const Record other = BodyManagerES::singleton()->GetCharacterData(tie.secondManOnlyID, false);
    const std::string words = format("与 {0} 属于[{1}]关系", escapeText(other->BodyName), tie.relation);
    const std::string kind = toText(tie.relation);
    // Keeps what follows the first underscore: "前任_X" gives "X". Without an underscore find
    // returns npos, npos + 1 wraps to 0, and the whole word stays.
    SetText(tag, "字", kind.substr(kind.find('_') + 1));  // the tag has no room for "前任_"
    OnClick(tag, {this, [words] { TellPlayer(words); }});
  });
}

void TeamSelectCanvasUnit::AddOnClick() { Pick(TeamSelectCanvas::nobody); }
void TeamSelectCanvasUnit::RemoveOnClick() {
  if (characterData) parentCanvas_->Remove(characterData->OnlyID);
}

// Needs a filled place, since the id is read at once. It is copied into the callback, so the swap
// names the disciple shown when the menu opened, even if the card is filled anew meanwhile.
void TeamSelectCanvasUnit::HumanDetailOnClick() {
  SlotMenu{.change = {this, [this, id = characterData->OnlyID] { Pick(id); }}, .unload = {this, &Self::RemoveOnClick}}
      .Open(skeletonGraphic, characterData);
}

// With nobody the choice adds a member and no candidate is refused; with a real id it replaces
// that one, and RefuseLocked has its say. Put does the saving and redrawing.
void TeamSelectCanvasUnit::Pick(int64_t replacedID) {
  DiscipleChoice{
      .candidates = {parentCanvas_, &TeamSelectCanvas::Candidates},
      .mode = DisciplePickerMode::选择战斗,
      .order = 排序类型::战力,
      .refusal = replacedID == TeamSelectCanvas::nobody ? nullptr : DiscipleChoice::RefuseLocked,
      .chosen = {this, [this, replacedID](Record chosen) { parentCanvas_->Put(chosen->OnlyID, replacedID); }}}
      .Open();
}

// ---- showing ------------------------------------------------------------------------------------------------------

REFLECT(TeamSelectCanvas) {
  AUTHORED(OnSelectBG, 跳过Text, titleText, rightTipsText, starBtnText, 跳过Btn, line, unitPrefab, startBtn,
           changeTeamIndexBtn, defaultTeamSprite, teamName, 跳过消耗物品So, skipNeedCount);
  METHODS(SetTeamIndex, 快速编队按钮OnClick, StartBattleOnCLick, OnSkipClick);
}

void TeamSelectCanvas::onWake() {
  BaseCanvas::onWake();
  // The listener asks for team() when it runs, so a new name goes to the team that is current at
  // that moment.
  teamName->textChanged.add(this, [this](const std::string& name) {
    team().Name = name;
    request_.saveAction();
  });
}

void TeamSelectCanvas::Open(CanvasType type, bool isManagerCommand) {
  accepted_ = false;
  BaseCanvas::Open(type, isManagerCommand);
}

const Picture* TeamSelectCanvas::Background(const TeamRequest& request) {
  return Resources::load<Picture>("grounds/" + request.view);
}

void TeamSelectCanvas::Show(TeamRequest request) {
  // Has to happen before request_ is overwritten below, as the last type is read from there.
  if (request.battleType == BattleType::无) request.battleType = request_.battleType;
  // The shared teams bring their own saveAction, which replaces the one in the request. The battle
  // type must be settled by now, because it decides which team is taken up again.
  if (!request.teamData) {
    const auto shared = SkillTrainingQuestSystem::singleton();
    request.teamData = &shared->esData.teamData;
    request.saveAction = {shared, &SkillTrainingQuestSystem::Save};
    request.teamData->UseLastTeamOf(request.battleType);  // another mode may have left its own chosen
  }
  request_ = std::move(request);
  SetPicture(this, "root/底", Background(request_));
  titleText->text = request_.battleName;
  rightTipsText->text = request_.rightTips;
  SetShown(rightTipsText, !request_.rightTips.empty());
  starBtnText->text = request_.okBtn;
  ReFlush(true);
}

void TeamSelectCanvas::ReFlush(bool reloadTeamIcon) {
  BattleTeamData& teams = *request_.teamData;
  // Comes before the draw steps, which rely on a valid index. With five tabs a stored 7 becomes 4
  // and a -1 becomes 0. At least one tab is needed, or the upper bound would fall below the lower.
  teams.currentUseIndex = std::clamp(teams.currentUseIndex, 0, static_cast<int>(changeTeamIndexBtn.size()) - 1);
  teams.BattleType_TeamIndexDic.Set(request_.battleType, teams.currentUseIndex);
  ShowTeam();
  ShowTabs(reloadTeamIcon);
  ShowButtons();
}

void TeamSelectCanvas::ShowTeam() {
  // Cleans the stored list itself, not a copy, so a disciple who no longer exists stops taking up
  // a place.
  std::erase_if(team().bodysOnlyID,
                [](int64_t id) { return !BodyManagerES::singleton()->GetCharacterData(id, false); });
  CharacterRecords places = team().Members();
  // Pads with null records, which the cards show as empty places: three members of five leave two
  // nulls at the end.
  places.resize(Team::maxMembers);
  Fill(units_, unitPrefab, places,
       [this](TeamSelectCanvasUnit& card, const auto& member) { card.Show(member, *this); });
  line->setSiblingIndex(SIZE_MAX);
  teamName->set(team().Name);
}

// The icon is the root of the first member, so it is reloaded when members may have changed; a
// mere change of tab passes false.
void TeamSelectCanvas::ShowTabs(bool reloadTeamIcon) {
  for (int index = 0; const Ref<Button>& button : changeTeamIndexBtn) {
    Image& tab = *button->get<Image>();
    // Compared before GetTeam(index++) moves the index on to the next tab.
    const bool current = index == request_.teamData->currentUseIndex;
    const CharacterRecords members = request_.teamData->GetTeam(index++).Members();
    if (reloadTeamIcon) tab.picture = members.empty() ? defaultTeamSprite : RootIcon(*members.front());
    tab.colour = current ? Color{} : Color{0.4f, 0.4f, 0.4f, 1};
    if (current) OnSelectBG->object().setLocalPosition(tab.object().localPosition());
  }
}

void TeamSelectCanvas::ShowButtons() {
  const int held = PlayerItemData::GetCount(跳过消耗物品So->Name);
  SetShown(跳过Btn, request_.isCanSkip);
  // Need first, then stock: needing 1 and holding none reads "1/0", in red.
  跳过Text->text = format("{0}/{1}", skipNeedCount, held);
  跳过Text->colour = held < skipNeedCount ? Color{1, 0, 0, 1} : Color{};

  const auto& cost = request_.消耗;
  SetShown(startBtn, "消耗", cost.has_value());
  if (!cost) return;
  SetPicture(startBtn, "消耗/图标icon", ItemIcon(cost->name));
  SetText(startBtn, "消耗/count", format("-{0}", cost->count));
}

// ---- changing the team --------------------------------------------------------------------------------------------

CharacterRecords TeamSelectCanvas::Candidates() const {
  CharacterRecords candidates = StrongestFirst();
  std::erase_if(candidates, [this](const auto& record) { return Holds(team(), record->OnlyID); });
  return candidates;
}

void TeamSelectCanvas::Changed() {
  request_.saveAction();
  ReFlush(true);
}

// An id already in the team changes nothing. A replaced one gives up its exact place: {7, 9} with
// Put(4, 9) becomes {7, 4}. If replacedID is not found, as with nobody, the newcomer goes to the
// end, {7, 9, 4}, provided there is room.
void TeamSelectCanvas::Put(int64_t onlyID, int64_t replacedID) {
  if (Holds(team(), onlyID)) return;
  std::vector<int64_t>& ids = team().bodysOnlyID;
  if (const auto place = std::ranges::find(ids, replacedID); place != ids.end())
    *place = onlyID;
  else if (ids.size() < Team::maxMembers)
    ids.push_back(onlyID);
  Changed();
}

void TeamSelectCanvas::Remove(int64_t onlyID) {
  std::erase(team().bodysOnlyID, onlyID);
  Changed();
}

// The index may be out of range, since ReFlush clamps it. Saving comes last so that the clamped
// index and the entry for the battle type are both in what is saved.
void TeamSelectCanvas::SetTeamIndex(int count) {
  request_.teamData->currentUseIndex = count;
  ReFlush(false);
  request_.saveAction();
}

// Replaces the whole team with the strongest whose stage is not above the limit. If nobody
// qualifies the team ends up empty, and that too is saved and shown.
void TeamSelectCanvas::快速编队按钮OnClick() {
  std::vector<int64_t>& ids = team().bodysOnlyID;
  ids.clear();
  for (const auto& record : StrongestFirst())
    if (ids.size() < Team::maxMembers && record->stage.stageNum <= request_.highest) ids.push_back(record->OnlyID);
  if (ids.empty()) TellPlayer(format("弟子境界都高于{0}，请提高难度", request_.highest), 2);
  Changed();
}

// ---- setting out --------------------------------------------------------------------------------------------------

void TeamSelectCanvas::SetOut(const Callback<bool(const Team&, int level)>& begin) {
  if (accepted_) return;
  if (team().Members().empty()) return TellPlayer("当前队伍没有任何角色");
  request_.saveAction();  // which team it was
  // Without mayStillGo the answer counts as yes. A no from either callback leaves accepted_ false,
  // so the player can tap again.
  if (!request_.mayStillGo || request_.mayStillGo()) accepted_ = begin(team(), request_.level);
}

void TeamSelectCanvas::StartBattleOnCLick() { SetOut(request_.startBattleOnClick); }
void TeamSelectCanvas::OnSkipClick() { SetOut(request_.onSkipAction); }

// The same item and count that ShowButtons displays; OnSkipClick itself takes nothing.
Cost TeamSelectCanvas::SweepPrice() const { return {跳过消耗物品So->Name, skipNeedCount}; }
