// Where every line of the tutorial and the story is spoken: a box with name and portrait, and for what is to be tapped a
// hole in a dark mask and a pointing hand. The box gives way to the hole. Places are pixels of the screen.
#pragma once

#include <optional>

#include "disciples/looks/skin_data.h"
#include "engine/ui/button.h"
#include "story/dialog/instruction.h"
#include "ui/framework/instant_canvas.h"

class DialogCanvas;

ENUM(DialogCallbackFlag, 未返回, 点击对话框, 点击遮罩提示区域内, 自动下一句)

struct DialogData {
  bool headOnLeft = false;
  const Picture* icon = nullptr;  // the portrait: this, or a figure from the next two
  std::optional<SkinData> skinData;
  FigureData* animalSkeletonDataAsset = nullptr;
  float headOffsetY = 0, headSize = 1;
  std::string characterName, talkStr;

  Callback<void(DialogCanvas&)> after;                           // once it is on the screen
  Callback<void(DialogCallbackFlag)> callback;                   // at every reaction
  DialogCallbackFlag callbackFlag = DialogCallbackFlag::未返回;  // the last one

  bool maskShow = false, showHintMouse = false;
  Vec3 maskPosition, showHintMousePosition;
  float maskAlpha = 0.8f, maskScale = 1;
  float groupAlphaLerpDuration = 0;  // the box fades in
  Vec3 anchorPosition;               // of the box's lower edge; zero: its usual place
  bool 需要点击对话框 = true;        // says so under the text
  float autoNextTime = std::numeric_limits<float>::max();
  bool 阻止穿透 = true;  // no tap reaches what lies behind
};

namespace DialogDataEx {
inline DialogData& 不需要点击对话框(DialogData& d) { return d.需要点击对话框 = false, d; }
inline DialogData& 阻止穿透(DialogData& d, bool value) { return d.阻止穿透 = value, d; }
inline DialogData& MaskScale(DialogData& d, float maskScale) { return d.maskScale = maskScale, d; }
inline DialogData& AutoNextTime(DialogData& d, float autoNextTime) { return d.autoNextTime = autoNextTime, d; }
inline DialogData& SetMaskAlpha(DialogData& d, float maskAlpha) { return d.maskAlpha = maskAlpha, d; }
inline DialogData& SetAnchorPos(DialogData& d, Vec3 anchorPos) { return d.anchorPosition = anchorPos, d; }
}  // namespace DialogDataEx

class DialogCanvas : public SingleCanvas<DialogCanvas, InstantCanvas>, public ClickHandler {
  CLASS(DialogCanvas, BaseCanvas)
 public:
  Ref<Object> mask, characterNameParentTrans, leftPoint, rightPoint, downPoint, hintMouse, 阻止穿透, ring;
  Ref<AlphaGroup> maskGroup, group;
  Ref<Text> characterName, talkStr, 点击对话框继续;
  Ref<Image> characterIconSprite;
  Ref<Figure> characterIconskeletonGraphic;
  std::shared_ptr<DialogData> dialogData;  // the current line

  static bool IsSpeaking() { return singleton() && singleton()->isOpen; }
  static void Dismiss();  // closes it, if it is open or waits below a page
  static float Unit();    // pixels in one unit of a canvas

  void TalkLine(std::shared_ptr<DialogData> line);
  void ShowHintMouse(Vec3 position);
  void ShowMaskPos(Vec3 position);
  void OnClick(int flag);
  void onClick(const Pointer& pointer) override;  // beside the box and the hole

  void RefreshOrder() override;
  void onWake() override;
  void onFrame() override;

 private:
  void ShowPortrait(const DialogData& line);
  float ShowFigure(const DialogData& line);  // answers how much it must be scaled
  void PlaceBox();
  Button* ButtonBehind(Vec2 screen) const;
  void RemindOfHole();

  float autoNextTime = std::numeric_limits<float>::max();
  float unanswered_ = 0;  // seconds since the line came or its ring pulsed
  Vec2 figureSize_;
};

// Shows a line and waits for the reaction that it asks for.
class InstructionDialogTalkLine : public Instruction<Args> {
 public:
  using ContinueTest = Callback<bool(DialogCallbackFlag)>;
  static bool AnyReaction(DialogCallbackFlag flag) { return flag != DialogCallbackFlag::未返回; }

  InstructionDialogTalkLine(DialogData line, ContinueTest test, CanvasType type)
      : dialogData(std::make_shared<DialogData>(std::move(line))), 选择项是否继续(std::move(test)), type(type) {}
  InstructionDialogTalkLine(DialogData line, CanvasType type)
      : InstructionDialogTalkLine(std::move(line), AnyReaction, type) {}

  std::shared_ptr<DialogData> dialogData;
  ContinueTest 选择项是否继续;
  CanvasType type;  // counts only when the canvas is not open yet

  Task<> Run(std::shared_ptr<Args> args) override;
};

// A button that runs a list, with itself as self and target.
class ButtonInstructions : public Button {
  CLASS(ButtonInstructions, Button)
 public:
  InstructionList<Args> m_Instructions;
  void onStart() override;

 private:
  std::shared_ptr<Args> m_Args;
};
