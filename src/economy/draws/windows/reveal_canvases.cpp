/*
 * Drawn results are dealt as cards, turned over, and put away when the player has had time to see
 * them. Begin starts the routine of the page at hand; disciple and costume pages end it with
 * DealingIsOver, after which the last card turned unlocks closing. Skill cards turn on timers
 * instead, and their page calls LetClose itself. The flags dealt_ and allOpen decide whether a tap
 * is ignored, turns cards or closes. CloseNow stops any dealing and tells the opener through its
 * callback.
 */
#include "economy/draws/windows/reveal_canvases.h"

#include "audio/sound_manager.h"
#include "core/per_game.h"
#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "disciples/character_data.h"
#include "economy/draws/windows/draw_any_canvas.h"
#include "economy/shops/goods.h"
#include "engine/clips/animator.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "ui/disciples/books/skill_simple_detail_canvas.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/icons.h"
#include "world/units/body_animator.h"

namespace {

// halfTurn is for one side alone: the back turns away in 0.1 s and the face turns in for another
// 0.1 s.
constexpr float halfTurn = 0.1f, dealSeconds = 0.15f;

// A long name ends in its kind, as 青莲剑客通脉神丹 does: that keeps the plate, and the rest stands above it.
std::string OnPlate(std::string name) {
  constexpr size_t room = 6, kind = 4;
  const size_t length = characterCount(name);
  if (length <= room) return name;
  size_t at = 0;
  // Steps over all but the last four characters, while at counts bytes as insert needs. 青莲剑客通脉神丹
  // has 8 characters, so i runs from 4 to 7, four steps, and the break falls before 通脉神丹. Names of
  // up to 6 characters return unbroken above.
  for (size_t i = kind; i < length; ++i) nextCharacter(name, at);
  return name.insert(at, "\n");
}

// All cards of a draw take their places at once, unseen, so that none is pushed aside by the next.
template <class Card>
void Reserve(const std::vector<Ref<Card>>& cards, size_t count) {
  for (size_t i = 0; i < cards.size(); ++i) {
    // Tweens from an earlier deal are stopped first, or they would scale the card up again after
    // it has been shrunk.
    killTweensBelow(cards[i]->object());
    cards[i]->object().setLocalScale({});
    // Cards in use are active at scale zero, which keeps their place in the layout. A count of 0
    // puts all of them away.
    SetShown(cards[i], i < count);
  }
}

void ShowAll(const std::vector<Ref<Object>>& effects, bool shown) {
  for (const Ref<Object>& effect : effects) effect->setActive(shown);
}

// Ten cards that one tap deals or turns must not drown the music.
struct CardSounds {
  // The two sounds share their settings but not their state, so a card being dealt does not
  // silence one being turned.
  SoundManager::ColdDownSFXData dealt{.coldDownTime = 0.1f, .maxVoices = 1}, turned = dealt;
};
PerGame<CardSounds> cardSounds;

void SoundDealing() {
  if (SoundManager::CanPlayColdDownSound(cardSounds->dealt)) SoundManager::PlaySound(SoundName::default_ui_抽出);
}
void SoundTurning() {
  if (SoundManager::CanPlayColdDownSound(cardSounds->turned)) SoundManager::PlaySound(SoundName::default_ui_翻页);
}

}  // namespace

REFLECT(RevealCard) {
  AUTHORED(积分Parent, 积分Text, 积分Icon);
  METHODS(ShowOnClick);
}

void RevealCard::LayFaceDown(Object& back, Object& face, ItemWithCount points) {
  back_ = &back;
  face_ = &face;
  points_ = points;
  // Cards are used again for later draws, so each must become turnable anew.
  isShow_ = false;
  for (Object* side : {&back, &face}) {
    // A turn still under way from the last draw would otherwise go on rotating the side that is
    // reset here.
    killTweens(side);
    side->setLocalRotation({});
    side->setActive(side == &back);
  }
  SetShown(积分Parent, false);
  SoundDealing();
}

void RevealCard::ShowOnClick() { TurnUp(0); }

void RevealCard::TurnUp(float delay) {
  // A card that was never laid down is ignored and stays unmarked. For the rest the mark is set at
  // once, before delay and animation, so a second tap cannot start another turn.
  if (!back_ || std::exchange(isShow_, true)) return;
  // The face waits edge-on at 90 degrees. The back has reached 90 when they are swapped, so the
  // change is not seen.
  face_->setLocalRotation({0, 90, 0});
  const auto showFace = [this] {
    back_->setActive(false);
    face_->setActive(true);
    TurnTo(*face_, 0, halfTurn);
    // Without an item there are no points to tell, and 积分Parent stays hidden as LayFaceDown left
    // it.
    if (!points_.item) return;
    SetShown(积分Parent, true);
    SetPicture(积分Icon, points_.item->icon);
    积分Text->text = format("+{0}", points_.count);
  };
  // With a delay of 0.07 the back turns from 0.07 to 0.17 s and the face until 0.27 s. The sound
  // hangs on the start of the tween, not on this call.
  TurnTo(*back_, 90, halfTurn).delay(delay).onStart({this, [this] { PlayTurn(); }}).onComplete({this, showFace});
  // The page is told right away, not when the turn ends, so it counts cards by isShow_. The card
  // must lie below a DrawRevealCanvas, as the result is not checked.
  object().getAbove<DrawRevealCanvas>()->ChildUnitOnClick();
}

void RevealCard::PlayTurn() const { SoundTurning(); }

REFLECT(DrawRevealCanvas) {
  AUTHORED(showCloseHint, jumpHint);
  METHODS(CloseOnClick);
}

// Fetched ahead of its first draw, it waits unseen.
void DrawRevealCanvas::onStart() {
  // If Begin has already run, the page must stay visible; then the routine is running or one of
  // the flags is set.
  if (!dealing.running() && !dealt_ && !allOpen) object().setActive(false);
}

void DrawRevealCanvas::Begin(Routine deal, Callback<void()> closeCallback) {
  closeCallback_ = std::move(closeCallback);
  // Cleared before the routine starts, since the routine itself sets them again through
  // DealingIsOver or LetClose.
  allOpen = dealt_ = false;
  SetShown(showCloseHint, false);
  SetShown(jumpHint, false);
  // An earlier deal must not go on laying cards among the new ones.
  dealing.stop();
  dealing = run(std::move(deal));
  Widget(this).At<Animator>("root/白光").play("散");
}

void DrawRevealCanvas::DealingIsOver() {
  dealt_ = true;
  SetShown(jumpHint, true);
  // The player may have turned every card while the dealing went on. No further turn would then
  // trigger the check, so it is made here.
  ChildUnitOnClick();
}

void DrawRevealCanvas::ChildUnitOnClick() {
  // Until dealing is over, all cards so far may be open with more to come, hence dealt_. If there
  // are no cards at all the test holds too, and the page can be closed.
  if (dealt_ && std::ranges::all_of(object().allBelow<RevealCard>(), &RevealCard::isShow)) LetClose();
}

void DrawRevealCanvas::LetClose() {
  allOpen = true;
  // The wait starts anew here, so that the tap which opened the last card does not also close the
  // page.
  unseen_.Flush();
  SetShown(jumpHint, false);
  SetShown(showCloseHint, true);
}

void DrawRevealCanvas::CloseOnClick() {
  // One tap area serves both purposes: it turns the cards until all are open, and then closes. A
  // tap within the wait of unseen_ is dropped.
  if (!allOpen) return JumpOnclick();
  if (unseen_.isCountdownOver()) Close();
}

void DrawRevealCanvas::JumpOnclick() {
  if (!dealt_) return;
  float delay = 0;  // a wave runs through them
  // Each card still face down takes the current delay and raises it for the next: 0, 0.035, 0.07
  // and so on, so the last of ten starts at 0.315 s. Cards already open use up no step.
  for (RevealCard* card : object().allBelow<RevealCard>())
    if (!card->isShow()) card->TurnUp(std::exchange(delay, delay + 0.035f));
}

void DrawRevealCanvas::CloseNow(bool isManagerCommand) {
  // Once the routine is stopped, dealt_ would never be set, and a page that comes back could not
  // be closed. So closing is unlocked first.
  if (dealing.running()) LetClose();  // nobody deals the rest
  dealing.stop();
  BaseCanvas::CloseNow(isManagerCommand);
  if (!isManagerCommand) HideCards();  // below another page they wait for the player
  // The callback is taken out before it is called, so it runs once and may itself set up the next
  // deal.
  std::exchange(closeCallback_, {})();
  EventSystem::ignoreSecondTap(1);  // whoever taps his way through the cards may stand on the button that draws again
}

// ---- disciples ------------------------------------------------------------------------------------------------------

REFLECT(ShowHumanCardCanvasUnit) {
  AUTHORED(紫光特效, 金光特效, 炫彩特效, 紫光特效_书, 金光特效_书, 炫彩特效_书, 书图, 拜贴图, 品质签, item);
  AUTHORED(拜贴品质图集, 书品质图集, 品质签图集, 拜贴, 书, skeleton, painting, 品质, unitName);
  METHODS(ShowDetailOnClick);
}

void ShowHumanCardCanvasUnit::Show(const 抽卡奖励& drawn) {
  award = drawn;
  const bool isItem = award.type == 抽卡奖励类型::道具;
  // An item brings no points; the empty value has no item, which keeps 积分Parent hidden when the
  // card turns.
  LayFaceDown(*拜贴, *书, isItem ? ItemWithCount{} : Draws::ExchangePoints(抽取类型::招募, award.quality));
  ShowQuality(award.quality);
  ShowPortrait(*skeleton, award.characterData.get());
  ShowPainting(*painting, *skeleton, award.characterData.get());
  SetShown(item, isItem);
  if (isItem) SetPicture(item, ItemIcon(award.itemName));
  ShowName();
}

void ShowHumanCardCanvasUnit::ShowName() {
  const CharacterData* disciple = award.characterData.get();
  // A disciple's name is escaped so that it cannot act as text markup. An item's name is fitted to
  // the plate instead.
  unitName->text = disciple ? escapeText(disciple->BodyName) : OnPlate(award.itemName);
}

void ShowHumanCardCanvasUnit::ShowQuality(int quality) {
  // Quality is the index itself here, whereas skill and costume pictures are looked up at quality
  // - 1. A value outside the atlas throws.
  SetPicture(拜贴图, 拜贴品质图集.at(quality));
  SetPicture(书图, 书品质图集.at(quality));
  SetPicture(品质签, 品质签图集.at(quality));
  品质->text = toText(static_cast<角色品质>(quality));
  // Each effect is switched both on and off, so a card used again sheds the glow of its last
  // award. Qualities below 3 have none.
  ShowAll(紫光特效, quality == 3);
  ShowAll(紫光特效_书, quality == 3);
  ShowAll(金光特效, quality == 4);
  ShowAll(金光特效_书, quality == 4);
  ShowAll(炫彩特效, quality == 5);
  ShowAll(炫彩特效_书, quality == 5);
}

void ShowHumanCardCanvasUnit::PlayTurn() const {
  RevealCard::PlayTurn();
  SoundDealing();
}

void ShowHumanCardCanvasUnit::ShowDetailOnClick() {
  if (award.type == 抽卡奖励类型::道具) return TellPlayer(PlayerItemData::GetItemSO(award.itemName)->Description);
  ShowDrawnDisciple(award.characterData, false, true);
}

REFLECT(ShowHumanCardCanvas) { AUTHORED(units); }

void ShowHumanCardCanvas::Show(std::vector<抽卡奖励> awards, Callback<void()> closeCallback) {
  Begin(Deal(std::move(awards)), std::move(closeCallback));
}

// The awards are taken by value because the routine needs them after its waits, when the caller's
// list may be gone.
Routine ShowHumanCardCanvas::Deal(std::vector<抽卡奖励> awards) {
  Reserve(units, awards.size());
  // The loop runs over all places, not just the awards, so one award takes as long to deal as a
  // full set: units.size() times 0.15 s. Awards beyond the places are not shown.
  for (size_t i = 0; i < units.size(); ++i) {
    if (i < awards.size()) {
      units[i]->Show(awards[i]);
      tween(units[i]).scaleTo(1, 0.3f).ease(Ease::OutExpo);
    }
    co_await seconds(dealSeconds);
  }
  DealingIsOver();
}

void ShowHumanCardCanvas::HideCards() { Reserve(units, 0); }

void ShowHumanCardCanvas::Refresh() {
  for (const auto& card : units) card->ShowName();
}

// ---- skills ---------------------------------------------------------------------------------------------------------

REFLECT(ShowSkillCardUnit) {
  AUTHORED(正面, 背面, 前面特效, 背面特效, frame, nameBgImage, skillIcon, 功法类型, 功法灵根类型, skillNameText);
  METHODS(OnClick);
}

void ShowSkillCardUnit::Show(const std::string& name, float delay) {
  skillName = name;
  const int quality = SkillData{name}.GetQuality();
  // One image serves as both sides: it carries the back now, and ShowFace swaps in the front.
  SetPicture(frame, 背面.at(quality - 1));
  // These would give the skill away before the card has turned.
  for (const auto& part : {nameBgImage, skillIcon, 功法类型, 功法灵根类型}) SetShown(part, false);
  killTweens(frame->object());
  frame->object().setLocalRotation({});
  // The handle is kept so that CompleteAnimation can finish the turn early.
  frameRotateTween =
      TurnTo(frame->object(), 90, halfTurn).delay(delay).onComplete({this, &ShowSkillCardUnit::ShowFace});
  SoundDealing();
  SetParticleImage(quality);
}

void ShowSkillCardUnit::ShowFace() {
  const SkillData book{skillName};
  // Runs when the frame stands edge-on at 90 degrees, so the change of picture is not seen.
  SetPicture(frame, 正面.at(book.GetQuality() - 1));
  SetShown(nameBgImage, true);
  BookView{
      .name = skillNameText, .icon = skillIcon, .nameFrame = nameBgImage, .element = 功法灵根类型, .weapon = 功法类型}
      .Show(book);
  frameRotateBackTween = TurnTo(frame->object(), 0, halfTurn);
  SoundTurning();
}

void ShowSkillCardUnit::SetParticleImage(int quality) {
  for (const auto* effects : {&前面特效, &背面特效})
    for (int i = 0; i < std::ssize(*effects); ++i) SetShown((*effects)[i], i == quality - 3);
}

void ShowSkillCardUnit::CompleteAnimation() {
  // The order matters: completing the first turn runs ShowFace, which creates the second. The
  // other way round, the face would still be turning.
  frameRotateTween.complete();
  frameRotateBackTween.complete();
}

void ShowSkillCardUnit::OnClick() { SkillSimpleDetailCanvas::Present(CanvasType::PopUpPanel, SkillData{skillName}); }

REFLECT(ShowSkillCardCanvas) { AUTHORED(units); }

void ShowSkillCardCanvas::Show(std::vector<std::string> skills, Callback<void()> closeCallback) {
  skills_ = std::move(skills);
  // Skills beyond the number of cards are dropped from the display, which keeps units[next_] in
  // range.
  if (skills_.size() > units.size()) skills_.resize(units.size());
  next_ = 0;
  Begin(Deal(), std::move(closeCallback));
}

Routine ShowSkillCardCanvas::Deal() {
  const double start = Time::game();  // all waits count from here, so slow frames do not add up
  Reserve(units, skills_.size());
  // next_ is a member, not a local, so that JumpOnclick can take over where the routine stopped.
  while (next_ < skills_.size()) {
    tween(units[next_]).scaleTo(1, 0.3f).ease(Ease::OutExpo);
    DealNext();
    co_await seconds(start + next_ * dealSeconds - Time::game());
  }
  // With ten skills the first card turns at 1.8 s and the last at 3.15 s; closing is unlocked at
  // 3.3 s.
  co_await seconds(start + skills_.size() * 0.3 + 0.3 - Time::game());
  LetClose();
}

void ShowSkillCardCanvas::DealNext() {
  // All cards get the same delay, counted from their own dealing, so they turn in the order they
  // came. Needs next_ below skills_.size().
  units[next_]->Show(skills_[next_], skills_.size() * dealSeconds + 0.3f);
  ++next_;
}

void ShowSkillCardCanvas::JumpOnclick() {
  // Unlike the other pages, this one can be hurried while still dealing. The routine stops first,
  // or both would advance next_.
  dealing.stop();
  while (next_ < skills_.size()) {
    // Reserve left the card at scale zero, and no tween will enlarge it on this path.
    units[next_]->object().setLocalScale({1, 1, 1});
    DealNext();
  }
  for (const auto& card : units) card->CompleteAnimation();
  LetClose();
}

// Its opener hears of it before the page goes.
void ShowSkillCardCanvas::CloseNow(bool isManagerCommand) {
  // Taking the callback out here also leaves the base class an empty one, so the opener is not
  // told twice.
  std::exchange(closeCallback_, {})();
  DrawRevealCanvas::CloseNow(isManagerCommand);
}

void ShowSkillCardCanvas::HideCards() { Reserve(units, 0); }

// ---- costumes -------------------------------------------------------------------------------------------------------

REFLECT(ShowSkinDrawUnit) {
  AUTHORED(skeleton, framing, openVisual, closeVisual, 后面特效Point, 前面特效Point, 新, 皮肤名字, 衣服品质图, 性别,
           衣服图片);
}

static void PlaceEffect(Object& point, const std::vector<Ref<Object>>& effects, int quality) {
  while (Object* old = point.child(0)) old->destroyNow();
  // Quality 1 has no effect, though the lists count from it: quality 2 takes index 1. Old effects
  // are removed before this, so a plain card keeps none.
  if (quality < 2) return;
  Object* effect = effects.at(quality - 1)->clone(&point);
  effect->setLocalPosition({});
  effect->setActive(true);
}

void ShowSkinDrawUnit::Show(const std::string& skinName, bool 新的) {
  const SkinStruct& skin = BodyAnimator::GetStruct(skinName);
  const int quality = static_cast<int>(skin.quality);
  LayFaceDown(*closeVisual, *openVisual, Draws::ExchangePoints(抽取类型::服装, quality));
  object().setLocalScale({});
  tween(this).scaleTo(1, 0.15f);
  Dress(skinName);
  皮肤名字->text = skin.CNName();
  SetPicture(衣服图片, 衣服品质图.at(quality - 1));
  // The comparison serves as the index: false picks the man's picture at 0, true the woman's at 1.
  SetPicture(openVisual, "性别", 性别.at(skin.bodyType() == BodyType::Woman));
  // The effect templates belong to the page, so the card must already lie below it when Show is
  // called.
  const auto reveal = object().getAbove<ShowSkinDrawCanvas>();
  PlaceEffect(*后面特效Point, reveal->后面特效, quality);
  PlaceEffect(*前面特效Point, reveal->前面特效, quality);
  SetShown(新, 新的);
}

void ShowSkinDrawUnit::Dress(const std::string& skinName) {
  服装 costume;
  costume.skinName = skinName;
  framing.Show(*skeleton, costume);
}

REFLECT(ShowSkinDrawCanvas) { AUTHORED(points, unitPrefab, 前面特效, 后面特效); }

void ShowSkinDrawCanvas::Show(std::vector<DrawnSkin> skins, Callback<void()> closeCallback) {
  if (!units) units = SelfGrowthPrefab<ShowSkinDrawUnit>(&*unitPrefab, false);
  // Cards of the last draw are removed before dealing, since Deal adds new ones. The pool above
  // must exist by then.
  HideCards();
  Begin(Deal(std::move(skins)), std::move(closeCallback));
}

Routine ShowSkinDrawCanvas::Deal(std::vector<DrawnSkin> skins) {
  for (size_t i = 0; i < std::min(skins.size(), points.size()); ++i) {
    // The wait stands before each card but the first, so dealing ends with the last card: ten take
    // 1.8 s. Costumes beyond the points are not shown.
    if (i > 0) co_await seconds(0.2);
    ShowSkinDrawUnit& card = *units.GetNext();
    card.Show(skins[i].name, skins[i].新的);
    card.object().setLocalPosition(points[i]->localPosition());
  }
  DealingIsOver();
}

void ShowSkinDrawCanvas::HideCards() { units.DestroyAllGC(); }
