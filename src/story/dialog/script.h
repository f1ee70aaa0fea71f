// A scene of the story, written like its screenplay.
//
//   Script s(this);
//   s.Bird(Left, "点击这棵枯树看看").TapAt(InWorld(stump, {0, 0.3f})).Scale(0.8f);
//   s.Quiet(0.1f, [=] { stump->EnterInteraction(); }).Until(IsOpen<AbandonedBuildCanvas>);
//   s.Play([] { ... });                                   // the dialogue has closed by then
//
// One script speaks at a time, from its first line or action to its end; the next waits. It ends with its owner and with its
// scene. One that fails or gives up hands input, map, dragging and time back to the player.
#pragma once

#include "story/dialog/dialog_canvas.h"
#include "ui/framework/is_open.h"
#include "ui/kit/widget.h"

enum PortraitSide : bool { Right, Left };

namespace Speakers {
DialogData Bird(std::string talkStr, bool headOnLeft);
DialogData Body(std::optional<SkinData> skinData, std::string bodyName, std::string talkStr, bool headOnLeft);
DialogData Player(std::string talkStr, bool headOnLeft);  // the master
DialogData 弟子甲(std::string bodyName, std::string talkStr, bool headOnLeft);
DialogData 弟子乙(std::string bodyName, std::string talkStr, bool headOnLeft);
SkinData Look(BodyType type, HumanSkinData parts);
}  // namespace Speakers

// What a line points at, in pixels. Asked in every frame, so it may move; a line whose spot is not there is left out.
using Spot = std::function<std::optional<Vec2>()>;
using FindWidget = std::function<Object*()>;
Spot InWorld(Vec3 place);
Spot InWorld(Widget thing, Vec2 offset = {});
Spot OnWidget(FindWidget widget, Vec2 offset = {});  // its middle; the offset in canvas units

// What a script takes from the player for a while. Each is harmless in a scene that lacks it.
namespace Controls {
void CloseEventSystem();
void OpenEventSystem();
void MapInput(bool on);
void Dragging(bool on);
void Restore();               // all of them, and the time scale
void Press(Object* control);  // the button at or below it
}  // namespace Controls

class Script {
 public:
  using Deed = std::function<void()>;
  using Condition = std::function<bool()>;
  static constexpr float patience = 10;  // real seconds, for what should come at once

  class Line : public InstructionDialogTalkLine {
   public:
    explicit Line(DialogData data);

    Line& ShowAt(Spot spot);       // the hole
    Line& TapAt(Spot spot);        // the hole, and only a tap in it or on its button goes on; no hint
    Line& Hand(Vec2 offset = {});  // in canvas units from the hole
    Line& Scale(float scale);
    Line& Alpha(float alpha);
    Line& NoHint();
    Line& PassThrough();
    Line& Auto(float seconds);
    Line& Popup();              // the page behind it stays
    Line& BoxAt(float height);  // in canvas units
    Line& BoxInMiddle();
    Line& Shown(Deed deed);
    Line& Until(Condition condition);  // taps do not go on; no hint

    Task<> Run(std::shared_ptr<Args> args) override;

   private:
    void AnchorBox();
    bool Point();  // false when its spot is gone
    bool GoesOn(DialogCallbackFlag flag);

    Spot spot_;
    std::optional<Vec2> hand_;
    std::function<float()> boxHeight_;  // in pixels
    bool onlyHole_ = false;
    Deed shown_;
    Condition until_;
  };

  class Action : public InstructionTemplate<Args> {
   public:
    Action(float seconds, Deed deed);
    Action& Until(Condition condition);  // or the script gives up
    Action& Unscaled();

   private:
    Task<> Perform();

    float seconds_;
    Deed deed_;
    Condition until_;
    TimeMode clock_;
  };

  explicit Script(Owner owner, Deed onGiveUp = {});

  Line& Say(DialogData data);
  Line& Bird(PortraitSide side, std::string text) { return Say(Speakers::Bird(std::move(text), side)); }
  Line& Master(PortraitSide side, std::string text) { return Say(Speakers::Player(std::move(text), side)); }
  void Card(std::string text);  // a page of narration

  Action& Do(Deed deed, float seconds = 0);      // then waits
  Action& Quiet(float seconds, Deed deed = {});  // the same, and no widget hears a tap meanwhile
  void Await(Condition condition);               // for the player, however long; others may speak if this has not begun

  void Play(Deed onEnd = {});
  static bool Speaking();
  static void StopAll();

 private:
  struct State;
  void TakeFloor();

  std::shared_ptr<State> state_;
};
