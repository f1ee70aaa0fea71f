/*
 * Shows what one figure on the map says and keeps it readable. Show or Init comes first, since
 * names are read from the record they set; the speaking methods then choose the visible parts and
 * the text. onLate slides the bubble into the free part of the screen, and fades it where that is
 * not enough or RoleBubbleMgr finds it spoken over. A disciple's line ends by its timer, a tap in
 * Close.
 */
#include "ui/disciples/dialog_word_canvas.h"

#include "disciples/character_data.h"
#include "engine/camera/camera.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/groups.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "ui/disciples/disciple_choice.h"
#include "ui/disciples/role_bubble_mgr.h"
#include "ui/kit/disciple_texts.h"
#include "ui/kit/widget.h"
#include "world/units/body.h"

REFLECT(SpeechRoom) {}

REFLECT(DialogWordCanvas) {
  AUTHORED(mask, dialogBubble, content, roleMsgBtn, RoleNameText, Role境界Text, 容器, childContentSizeFitter,
           monsterBGImage, monsterNameText, selfCanvs, tail, ink);
  METHODS(Close, OpenDetails);
}

// Writes nothing if x is already right, as onLate asks again and again.
static void MoveAside(Rect& rect, float x) {
  if (const Vec2 place = rect.anchoredPosition(); place.x != x) rect.setAnchoredPosition({x, place.y});
}

// A name alone gets the whole screen, and so do words while no SpeechRoom is in use.
static Area RoomOnScreen(bool forWords) {
  const auto room = SpeechRoom::singleton();
  if (!forWords || !room || !room->effective()) return {{}, Camera::main()->pixels()};
  const Rect& rect = *room->object().rect();
  return {rect.toScreen(rect.area().min), rect.toScreen(rect.area().max)};
}

void DialogWordCanvas::Init(Body* body) {
  body_ = body;
  selfCharacterData = body->characterData();
}

// A line that was cut short does not come back with its speaker.
void DialogWordCanvas::onEnable() {
  ShowParts(false, false, false);
  SetShown(monsterBGImage, false);
}

void DialogWordCanvas::onLate() {
  constexpr float corner = 50;  // of the bubble, where no tail fits
  if (!Camera::main()) return;
  const Rect& canvas = selfCanvs->rect();
  const bool onlyNamed = !dialogBubble->active() && !roleMsgBtn->object().active();
  const Area room = RoomOnScreen(!onlyNamed);
  const float left = canvas.fromScreen(room.min).x, right = canvas.fromScreen(room.max).x;
  const float half = (onlyNamed ? monsterBGImage->object() : *容器).rect()->size().x / 2;
  // With half 200, a left edge at -120 asks for 80 to the right, a right edge at 90 for 110 to the
  // left; with space on both sides it is 0.
  const float wanted = std::max(0.0f, left + half) + std::min(0.0f, right - half);
  // Keeps the tail 50 from the ends: half 200 allows 150 either way. std::clamp needs half to be
  // no less than corner.
  const float shift = std::clamp(wanted, corner - half, half - corner);
  MoveAside(*容器->rect(), shift);
  // Back by as much, so the tail stays with the speaker.
  MoveAside(*tail->rect(), -shift);

  const float height = 容器->rect()->middleOnScreen().y;
  // A small rest is borne: wanted 180 against shift 150 leaves 30 and fits, 210 leaves 60 and
  // fades.
  const bool fits = std::abs(wanted - shift) < corner && height > room.min.y && height < room.max.y;
  const bool tapped = mask->object().active();
  const auto talk = RoleBubbleMgr::singleton();
  Fade(tapped || (fits && (onlyNamed || !talk || !talk->SpokenOver(*this))));
}

void DialogWordCanvas::Fade(bool readable) {
  // From nothing to full in a sixth of a second, in unscaled time.
  const float step = 6 * Time::unscaledDelta();
  ink->alpha = std::clamp(ink->alpha + (readable ? step : -step), 0.0f, 1.0f);
}

void DialogWordCanvas::onDestroy() {
  if (selfCharacterData && RoleBubbleMgr::singleton())
    RoleBubbleMgr::singleton()->OnRoleClear(selfCharacterData->OnlyID);
}

void DialogWordCanvas::Show(Body* body) {
  if (!body || body->destroyed()) return;
  Init(body);
  RoleNameText->text = escapeText(selfCharacterData->BodyName);
  Role境界Text->text = StageText(selfCharacterData->stage);
  SetShown(dialogBubble, false);
}

void DialogWordCanvas::ShowParts(bool namePlate, bool withMask, bool bubble) {
  SetShown(roleMsgBtn, namePlate);  // name and realm lie on it
  SetShown(mask, withMask);
  SetShown(dialogBubble, bubble);
}

void DialogWordCanvas::Speak(std::string_view str) {
  ShowParts(true, true, true);
  PopUp(str);
  // After the new text is in, because onLate measures this width.
  容器->rect()->rebuild();
}

void DialogWordCanvas::OnlySpeak(std::string_view str) {
  ShowParts(false, false, true);
  PopUp(str);
}

void DialogWordCanvas::PopUp(std::string_view str) {
  content->text = str;
  killTweens(dialogBubble);
  dialogBubble->setLocalScale({});
  tween(dialogBubble).scaleTo(1, 0.3f);
  // Or the timer of the line before would shrink this one too early.
  nowTimer.stop();
  // Six UTF-16 units a second, but no less than 2 s: 30 units stay for 5 s, 6 units for 2 s.
  if (effective()) nowTimer = run(SpeakTimer(std::max(static_cast<float>(utf16Length(str)) / 6, 2.0f)));
}

Routine DialogWordCanvas::SpeakTimer(float time) {
  co_await seconds(time);
  killTweens(dialogBubble);
  tween(dialogBubble).scaleTo(0, 0.2f).onComplete({this, [this] { SetShown(dialogBubble, false); }});
}

void DialogWordCanvas::MonsterSpeak(std::string_view str) {
  MonsterOnlySpeak(str);
  // After the call above, which hides the mask.
  SetShown(mask, true);
}

void DialogWordCanvas::MonsterOnlySpeak(std::string_view str) {
  OnlyShowMonsterName();
  content->text = str;
  // PopUp and SpeakTimer may have left it shrunk.
  dialogBubble->setLocalScale({1, 1, 1});
  SetShown(dialogBubble, !str.empty());
}

void DialogWordCanvas::OnlyShowMonsterName() {
  ShowParts(false, false, false);
  SetShown(monsterBGImage, true);
  monsterNameText->text = escapeText(selfCharacterData->BodyName);
}

void DialogWordCanvas::Close() {
  SetShown(dialogBubble, false);
  object().setActive(false);
  RoleBubbleMgr::singleton()->EndTap();
  // Taken out as they are run, so an action serves one close.
  OnClickEndAction.take()();
}

void DialogWordCanvas::OpenDetails() {
  // Close is handed on as the callback, and the tap's timer is stopped meanwhile.
  ShowDisciple(selfCharacterData, {this, &DialogWordCanvas::Close});
  RoleBubbleMgr::singleton()->StopTapTimer();
}
