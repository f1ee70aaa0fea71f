/*
 * Speaks one line at a time through a single shared canvas. InstructionDialogTalkLine::Run opens
 * the canvas, hands its line to TalkLine and then polls callbackFlag in that line until its test
 * is content. TalkLine keeps the line in dialogData, which the show, place and click methods read
 * and partly write, so it must be set before they are called. Taps on the box, taps in the hole
 * and the timer in onFrame meet in OnClick, which stores the flag and tells the callback.
 */
#include "story/dialog/dialog_canvas.h"

#include "audio/sound_manager.h"
#include "disciples/looks/skin_data_ex.h"
#include "engine/draw/window.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/modifiers.h"
#include "ui/framework/canvas_manager.h"
#include "ui/kit/widget.h"

namespace {

// In canvas units: how far the portrait rises above the box, and the air around the hole.
constexpr float portraitHeight = 360, holeMargin = 30;
constexpr float remindAfter = 2;  // seconds

// Beasts of any height come out nearly alike.
float BeastScale(float height) { return (160 + 0.2f * (height - 160)) / height; }

// Plays the first name that the skeleton has, so the order of the list is the order of preference.
// When it has none of them, the figure is left as it is.
void PlayIdle(Figure& figure, std::initializer_list<std::string_view> animations) {
  const auto known =
      std::ranges::find_if(animations, [&](std::string_view name) { return figure.data()->animation(name); });
  if (known != animations.end()) figure.play(*known, true);
}

}  // namespace

REFLECT(DialogCanvas) {
  AUTHORED(mask, maskGroup, characterName, characterNameParentTrans, talkStr, characterIconSprite,
           characterIconskeletonGraphic, leftPoint, rightPoint, downPoint, group, hintMouse, 点击对话框继续, 阻止穿透,
           ring);
  METHODS(OnClick);
}

// The smaller ratio wins, so a canvas of the reference size fits the screen both ways: a reference
// of 1000 by 2000 on a screen of 500 by 1500 gives min(0.5, 0.75) = 0.5.
float DialogCanvas::Unit() {
  const IntVec2 screen = Window::size();
  return std::min(static_cast<float>(screen.x) / Canvas::reference.x,
                  static_cast<float>(screen.y) / Canvas::reference.y);
}

void DialogCanvas::onWake() {
  BaseCanvas::onWake();
  closeInterval = Countdown(0, true);
  // The authored size must be noted before ShowFigure first changes it for a beast, since dressed
  // figures return to it.
  figureSize_ = characterIconskeletonGraphic->object().rect()->size();
  characterIconskeletonGraphic->unscaled = true;
}

void DialogCanvas::RefreshOrder() { canvas()->order = 100; }

void DialogCanvas::Dismiss() {
  const Ref<DialogCanvas> dialog = singleton();
  if (!dialog) return;
  if (dialog->isOpen) return dialog->Close();
  // Left in the stack, it would come back with an old line that nobody waits for.
  std::erase(CanvasManager::singleton()->fullPanels, Ref<BaseCanvas>(dialog));
  SetShown(dialog, false);
}

void DialogCanvas::TalkLine(std::shared_ptr<DialogData> line) {
  dialogData = line;
  // Only the name is escaped. Markup in talkStr reaches the text as it stands.
  characterName->text = escapeText(line->characterName);
  talkStr->text = line->talkStr;
  点击对话框继续->text = "【点击对话框继续】";
  SetShown(点击对话框继续, line->需要点击对话框);
  maskGroup->alpha = line->maskAlpha;
  autoNextTime = line->autoNextTime;
  unanswered_ = 0;
  SetShown(阻止穿透, line->阻止穿透);

  // A fade left over from the line before would go on changing the alpha that is set next.
  killTweens(group);
  group->alpha = line->groupAlphaLerpDuration == 0 ? 1 : 0;
  if (line->groupAlphaLerpDuration != 0) tween(group).fadeTo(1, line->groupAlphaLerpDuration).unscaled();

  killTweens(ring);
  // A pulse cut off halfway leaves the ring at some size between 1 and 1.6.
  ring->setLocalScale({1, 1, 1});
  SetShown(hintMouse, false);
  SetShown(mask, false);
  mask->setLocalScale({line->maskScale, line->maskScale, line->maskScale});
  if (line->showHintMouse) ShowHintMouse(line->showHintMousePosition);
  if (line->maskShow) ShowMaskPos(line->maskPosition);
  // ShowMaskPos has already placed the box when there is a hole; this call serves the lines
  // without one.
  PlaceBox();

  guarded("DialogCanvas", [&] { ShowPortrait(*line); });
  // Runs when the box stands, so it may still call ShowMaskPos or ShowHintMouse, which write into
  // the line and, for the mask, place the box anew.
  guarded("DialogCanvas", [&] { line->after(*this); });
  SoundManager::PlaySound(SoundName::default_ui_气泡);
}

// An icon takes precedence over a figure. With neither, the name is hidden along with the
// portrait.
void DialogCanvas::ShowPortrait(const DialogData& line) {
  const bool figure = !line.icon && (line.skinData || line.animalSkeletonDataAsset);
  SetShown(characterIconSprite, line.icon != nullptr);
  SetShown(characterIconskeletonGraphic, figure);
  SetShown(characterNameParentTrans, line.icon || figure);

  const Vec3 side = (line.headOnLeft ? leftPoint : rightPoint)->localPosition();
  characterNameParentTrans->setLocalPosition(side);
  characterIconSprite->picture = line.icon;
  // ShowFigure also dresses and starts the figure, and it needs skinData or a skeleton, so it is
  // called only when there is one.
  const float size = line.headSize * (figure ? ShowFigure(line) : 1);
  Object& portrait = figure ? characterIconskeletonGraphic->object() : characterIconSprite->object();
  portrait.setLocalPosition(side + Vec3{0, line.headOffsetY});
  // The negative width mirrors a portrait on the left. A beast keeps a depth of 1, whatever its
  // size.
  portrait.setLocalScale({line.headOnLeft ? -size : size, size, figure && !line.skinData ? 1 : size});
}

float DialogCanvas::ShowFigure(const DialogData& line) {
  Figure& figure = *characterIconskeletonGraphic;
  FigureData* skeleton = line.animalSkeletonDataAsset;
  if (line.skinData) {
    // An earlier beast may have left its own height here.
    figure.object().rect()->setSize(figureSize_);
    SkinDataEx::ChangeClothesUI(*line.skinData, figure, skeleton);
    PlayIdle(figure, {"daiji"});
    return 1;
  }
  figure.object().rect()->setSize({figureSize_.x, skeleton->height});
  figure.setData(skeleton);
  if (skeleton->skin("1")) figure.wear("1");
  PlayIdle(figure, {"idle", "daiji"});
  // A height of 160 gives 1. A height of 360 gives (160 + 40) / 360, about 0.56, and so stands 200
  // high.
  return BeastScale(skeleton->height);
}

void DialogCanvas::ShowHintMouse(Vec3 position) {
  dialogData->showHintMousePosition = position;
  dialogData->showHintMouse = true;
  hintMouse->setPosition(position);
  SetShown(hintMouse, true);
}

// The place goes into the line first because PlaceBox reads the hole from there, not from the mask
// object. Needs a current line.
void DialogCanvas::ShowMaskPos(Vec3 position) {
  dialogData->maskPosition = position;
  dialogData->maskShow = true;
  mask->setPosition(position);
  SetShown(mask, true);
  PlaceBox();
}

// Where it would cover the hole, it goes just above it; when there is no room, to the foot of the screen.
void DialogCanvas::PlaceBox() {
  const DialogData& line = *dialogData;
  const Vec3 usual = downPoint->position();
  Vec3 place = line.anchorPosition.length() < 1e-5f ? usual : line.anchorPosition;
  if (line.maskShow) {
    // Half the hole plus the margin, in pixels: a mask 200 high at scale 1 and a unit of 0.5 gives
    // (100 + 30) * 0.5 = 65 to either side of its centre.
    const float reach = (mask->rect()->size().y / 2 * std::abs(line.maskScale) + holeMargin) * Unit();
    const float height = (group->object().rect()->size().y + portraitHeight) * Unit();
    const float low = line.maskPosition.y - reach, high = line.maskPosition.y + reach;
    // Only heights are compared. With a hole from 400 to 530, a box at 100 that is 350 high
    // reaches 450 and overlaps, so it moves to 530 if the screen is at least 880 high.
    if (place.y < high && place.y + height > low)
      place.y = high + height <= static_cast<float>(Window::size().y) ? high : usual.y;
  }
  group->object().setPosition(place);
}

void DialogCanvas::OnClick(int flag) {
  // The callback may start the next line and so replace dialogData; this copy keeps the answered
  // one alive until it returns.
  const std::shared_ptr<DialogData> line = dialogData;
  if (!line) return;
  line->callbackFlag = static_cast<DialogCallbackFlag>(flag);
  // A tap on the box does not answer the hole, so the ring points to it, yet the callback still
  // hears of the tap.
  if (line->callbackFlag == DialogCallbackFlag::点击对话框 && line->maskShow) RemindOfHole();
  guarded("DialogCanvas", [&] { line->callback(line->callbackFlag); });
}

// A hole is often smaller than the button in it, and all of that button is meant.
void DialogCanvas::onClick(const Pointer& pointer) {
  if (!dialogData || !dialogData->maskShow) return;
  const Button* tapped = ButtonBehind(pointer.position);
  // The tap counts when the button under it is the very one under the centre of the hole. The
  // button itself is not pressed here; the line's callback gets the flag and has to act.
  if (!tapped || tapped != ButtonBehind(dialogData->maskPosition.xy())) return RemindOfHole();
  OnClick(static_cast<int>(DialogCallbackFlag::点击遮罩提示区域内));
}

// None where a page's backdrop or the map lies there.
Button* DialogCanvas::ButtonBehind(Vec2 screen) const {
  // The first hit outside the dialog decides, even when it has no button; nothing further behind
  // is looked at.
  for (Object* hit : EventSystem::hits(screen)) {
    if (hit->isBelow(object())) continue;
    // Whatever is as tall as the whole reference canvas counts as a backdrop, even if it carries a
    // button.
    const bool backdrop = hit->rect()->size().y >= Canvas::reference.y;
    return backdrop ? nullptr : hit->get<Button>().get();
  }
  return nullptr;
}

void DialogCanvas::RemindOfHole() {
  // Starts the wait afresh, so a reminder after a wrong tap also puts off the timed one.
  unanswered_ = 0;
  killTweens(ring);
  ring->setLocalScale({1.6f, 1.6f, 1});
  tween(ring).scaleTo(1, 0.3f).unscaled();
}

void DialogCanvas::onFrame() {
  // Without hand and hint, nothing else says that the hole wants a tap.
  const bool unexplained = mask->active() && !hintMouse->active() && !点击对话框继续->object().active();
  // The time adds up only while the hole is unexplained, and the ring then pulses about every two
  // seconds.
  if (unexplained && (unanswered_ += Time::unscaledDelta()) > remindAfter) RemindOfHole();
  // The default is the largest float, from which a frame's time takes nothing away, so such a line
  // never moves on by itself.
  autoNextTime -= Time::unscaledDelta();
  if (autoNextTime < 0) OnClick(static_cast<int>(DialogCallbackFlag::自动下一句));
}

Task<> InstructionDialogTalkLine::Run(std::shared_ptr<Args>) {
  const Ref<DialogCanvas> dialog = DialogCanvas::Instance();
  // Dismiss takes a canvas that waits below a page out of the stack before it is opened again.
  const auto keepOpen = [&](CanvasType as) {
    if (dialog->isOpen) return;
    DialogCanvas::Dismiss();
    dialog->Open(as);
  };
  keepOpen(type);
  dialog->TalkLine(dialogData);
  // The flag is read from this instruction's own line, so a reaction to another line does not end
  // the wait. Cancelling the list does.
  co_await Until([&] {
    if (选择项是否继续(dialogData->callbackFlag)) return true;
    keepOpen(CanvasType::PopUpPanel);  // closed over its head, nobody could answer
    return false;
  });
}

REFLECT(ButtonInstructions) {}

// Self and target are made once and shared by all clicks. A click while the list is still running
// starts nothing, because Run then returns at once.
void ButtonInstructions::onStart() {
  m_Args = std::make_shared<Args>(&object());
  clicked.add(this, [this] { m_Instructions.Run(m_Args, 0); });
}
