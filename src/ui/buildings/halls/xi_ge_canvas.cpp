/*
 * Pairs two disciples in a left and a right slot and, once the player confirms, hands them to the
 * hall for the ceremony. Picks, unloads and Refresh all go through Show, so the portraits, the
 * dimming and the confirmation panel follow from the two records. The left slot comes first,
 * because the right list is built from that disciple's friends. A wish to marry raised by a
 * relationship unit opens the window with both slots filled.
 */
#include "ui/buildings/halls/xi_ge_canvas.h"

#include "buildings/halls/xi_ge.h"
#include "core/tell_player.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/relation_system.h"
#include "engine/figures/figure.h"
#include "engine/text/markup.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/rect.h"
#include "ui/disciples/details/tab_panels.h"
#include "ui/hud/map_interaction.h"
#include "ui/kit/disciple_views.h"

namespace {

constexpr float unfoldSeconds = 0.47f, foldedShare = 0.9f;

bool IsSingle(int64_t id) { return !RelationSystem::singleton()->HasRelationType(id, RelationType::伴侣); }
bool IsFullFriendship(const Relation& relation) {
  return relation.relation == RelationType::朋友 && relation.favorability >= RelationSystem::full;
}
DiscipleRecord InSect(int64_t id) { return BodyManagerES::singleton()->GetCharacterData(id, false); }

// Whoever has a 伴侣, or has no record from InSect, is left out without a word, so a list may be
// shorter than the relations behind it.
void AddIfFree(DiscipleList& found, int64_t id) {
  if (const DiscipleRecord one = IsSingle(id) ? InSect(id) : nullptr) found.push_back(one);
}

std::string RefuseSpecial(const CharacterData& disciple) { return disciple.IsSpecialHuman() ? "天道弟子无法结契" : ""; }

// The list is built here just to see whether it is empty. The picker is given the function, not
// this result.
void Choose(WhoIsListed candidates, const char* whenNone, Callback<void(DiscipleRecord)> chosen) {
  if (candidates().empty()) return TellPlayer(whenNone);
  DiscipleChoice{.candidates = candidates,
                 .mode = DisciplePickerMode::选择结契,
                 .paging = [](DiscipleList) { return DiscipleList{}; },
                 .refusal = RefuseSpecial,
                 .chosen = chosen}
      .Open();
}

// Nothing reads this token. Its initialiser subscribes the handler during static initialisation,
// so no window has to exist beforehand.
[[maybe_unused]] const EventToken heard =
    RelationshipUnit::mOnWantToMarry.add([](DiscipleRecord first, DiscipleRecord second) {
      MapInteraction::Set(InterationType::Buildinginteraction);
      XiGeCanvas::Present(CanvasType::FullPanel, first, second);
    });

}  // namespace

REFLECT(XiGeCanvas) {
  AUTHORED(frame, group, left, right, 二级确认, leftAnim, rightAnim, titleText);
  METHODS(LeftOnClick, RightOnClick, OpenReconfirmOnClick, ReconfirmPanelClose, Marriage);
}

void XiGeCanvas::Show(DiscipleRecord leftCharacterData, DiscipleRecord rightCharacterData) {
  // The question names two particular disciples, so a change in either slot hides it. Showing the
  // same pair again leaves it open.
  if (leftCharacter != leftCharacterData || rightCharacter != rightCharacterData) SetShown(二级确认, false);
  leftCharacter = std::move(leftCharacterData);
  rightCharacter = std::move(rightCharacterData);
  SetHuman(left, leftCharacter.get());
  SetHuman(right, rightCharacter.get());
  // Matches RightOnClick, which does nothing on an empty right slot while the left one is empty.
  SetDim(right, !leftCharacter);
  SetDim(this, "root/喜帖/内容/结契", !leftCharacter || !rightCharacter);
}

void XiGeCanvas::SetHuman(Widget unit, const CharacterData* humanBody) {
  SetShown(unit, "Image/add", !humanBody);
  SetShown(unit, "请", !humanBody);
  SetText(unit, "名", humanBody ? escapeText(humanBody->BodyName) : "");
  ShowPortrait(unit.At<Figure>("Image/mask/人"), humanBody);
}

// ---- the two --------------------------------------------------------------------------------------------------------

DiscipleList XiGeCanvas::CanAddLeftHuman() {
  // Asks for a full friendship, not for a single friend. A disciple listed here can therefore
  // still have an empty PartnersOf, which RightOnClick answers with its own message.
  RelationSystem& relations = *RelationSystem::singleton();
  DiscipleList found;
  for (const int64_t id : relations.esData.relationships.Keys())
    if (std::ranges::any_of(relations.GetRelations(id), IsFullFriendship)) AddIfFree(found, id);
  return found;
}

DiscipleList XiGeCanvas::PartnersOf(const CharacterData& disciple) {
  DiscipleList found;
  for (const Relation& relation : disciple.GetRelations())
    if (IsFullFriendship(relation)) AddIfFree(found, relation.secondManOnlyID);
  return found;
}

void XiGeCanvas::LeftOnClick() {
  // Unloading the left calls Show without arguments and so empties both slots, since the right one
  // was chosen from the left one's friends.
  if (leftCharacter) return SlotMenu{.unload = {this, [this] { Show(); }}}.Open(left, leftCharacter);
  Choose(CanAddLeftHuman, "没有好感度满的朋友关系", {this, [this](DiscipleRecord chosen) { Show(chosen); }});
}

void XiGeCanvas::RightOnClick() {
  if (rightCharacter) return SlotMenu{.unload = {this, [this] { Show(leftCharacter); }}}.Open(right, rightCharacter);
  if (!leftCharacter) return;
  Choose({unowned, [one = leftCharacter] { return PartnersOf(*one); }}, "没有好感度满的单身朋友关系",
         {this, [this](DiscipleRecord chosen) { Show(leftCharacter, chosen); }});
}

// Fetches both records anew by id. The right one is looked up only if the left one stays, and
// keeps its place only while PartnersOf still lists it: at full favour and single.
void XiGeCanvas::Refresh() {
  const auto staying = [](const DiscipleRecord& one) { return one ? InSect(one->OnlyID) : nullptr; };
  const DiscipleRecord first = staying(leftCharacter), second = first ? staying(rightCharacter) : nullptr;
  Show(first, second && std::ranges::count(PartnersOf(*first), second) ? second : nullptr);
}

// ---- the wedding ----------------------------------------------------------------------------------------------------

void XiGeCanvas::OpenReconfirmOnClick() {
  if (!leftCharacter || !rightCharacter) return;
  titleText->text =
      format("是否将{0}许配给{1}", escapeText(rightCharacter->BodyName), escapeText(leftCharacter->BodyName));
  SetShown(二级确认, true);
  // A closing tween that is still running would hide the panel when it completes, so it must go
  // before the panel grows again.
  killTweens(二级确认);
  二级确认->setLocalScale({0, 0, 0});
  tween(二级确认).scaleTo(1, 0.3f).ease(Ease::OutCubic).unscaled();
}

void XiGeCanvas::ReconfirmPanelClose() {
  killTweens(二级确认);
  const Callback<void()> hide{this, [this] { SetShown(二级确认, false); }};
  tween(二级确认).scaleTo(0, 0.3f).ease(Ease::InCubic).unscaled().onComplete(hide);
}

void XiGeCanvas::Marriage() {
  // Friendship or membership may have changed since the choice, so the slots are checked again
  // before they are read.
  Refresh();
  const auto hall = XiGe::singleton();
  if (!hall || !leftCharacter || !rightCharacter) return;
  SetShown(二级确认, false);
  if (MayClose()) BaseCanvas::CloseNow(false);  // the map stays taken until the ceremony is over
  // std::exchange empties the slots before the hall is called, while the temporaries hold the two
  // records until the call returns.
  hall->Marriage(*std::exchange(leftCharacter, nullptr), *std::exchange(rightCharacter, nullptr));
}

// ---- it unfolds like an invitation ----------------------------------------------------------------------------------

Vec2 XiGeCanvas::SizeAt(float share) const { return {frame->size().x, defaultHeight * share}; }

void XiGeCanvas::OpenAnim(Callback<void()> callback) {
  object().setActive(true);
  // Measured once and kept. CloseAnim leaves the frame at 0.9 of its height, so measuring at each
  // opening would shrink it: 1000, then 900, then 810.
  if (defaultHeight == 0) defaultHeight = frame->size().y;  // it has no size before it shows
  killTweensBelow(frame->object());
  BaseCanvas::group()->input = true;
  SetShown(leftAnim, true);
  SetShown(rightAnim, true);
  frame->setSize(SizeAt(foldedShare));
  // CloseAnim faded this image to 0, and killing the tweens does not bring it back.
  frame->get<Image>()->colour.a = 1;
  group->alpha = 0;
  tween(group).fadeTo(1, 0.2f).delay(0.2f).ease(Ease::OutCubic).unscaled();
  tween(frame).sizeTo(SizeAt(1), unfoldSeconds).ease(Ease::OutCubic).unscaled().onComplete(std::move(callback));
}

// The contents fade in 0.2 seconds while the frame folds for 0.47. The object is switched off, and
// the callback run, when the folding ends, so the animation is seen to its last step.
void XiGeCanvas::CloseAnim(Callback<void()> callback) {
  killTweensBelow(frame->object());
  BaseCanvas::group()->input = false;
  SetShown(二级确认, false);
  SetShown(leftAnim, false);
  SetShown(rightAnim, false);
  const auto hide = [this, callback] {
    object().setActive(false);
    callback();
  };
  tween(group).fadeTo(0, 0.2f).ease(Ease::OutCubic).unscaled();
  tween(frame->get<Image>()).fadeTo(0, unfoldSeconds).unscaled();
  tween(frame).sizeTo(SizeAt(foldedShare), unfoldSeconds).ease(Ease::Linear).unscaled().onComplete({this, hide});
}
