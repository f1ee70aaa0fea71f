/*
 * Tests the layers of the story's talk from the bottom up: an InstructionList runs steps in order,
 * a Script turns lines into such talk in the DialogCanvas, and a Plot plays written entries. The
 * list tests record what ran as letters in a string; the Script tests tap the speech box or the
 * hole in the dark and see whether the talk goes on. Frames have to run between a tap and its
 * check, since the dialog answers over the following frames.
 */
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "engine/assets/resources.h"
#include "engine/draw/window.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "engine/world/scenes.h"
#include "story/dialog/plot.h"
#include "story/dialog/script.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/is_open.h"
#include "ui/hud/open_anim_canvas.h"
#include "world/map/player_interaction_manager.h"

namespace {

constexpr auto box = "DialogCanvas/root/对话/框", hole = "DialogCanvas/root/洞/点这里";
using Step = InstructionTemplate<Args>;

// Asks IsSpeaking first, so the canvas is not touched while nobody speaks.
std::string Said() { return DialogCanvas::IsSpeaking() ? std::string(DialogCanvas::singleton()->talkStr->text) : ""; }

// A step that leaves its letter and then moves on by "next" places, after "seconds". The trace is
// held by reference and has to outlive the list; the other values are copied.
std::shared_ptr<Step> Note(std::string& trace, char letter, int next = 1, float seconds = 0) {
  return std::make_shared<Step>(Step::RunFunction{unowned, [=, &trace](Instruction<Args>& self, Args&) {
                                                    trace += letter;
                                                    self.NextInstruction = next;
                                                    return self.Time(seconds);
                                                  }});
}

// A dot marks the end of a run, an exclamation mark its completion; a run that is stopped or
// cancelled gets the dot alone.
void Watch(InstructionList<Args>& list, std::string& trace) {
  list.EventEndRunning.add(unowned, [&] { trace += '.'; });
  list.EventOnComplete.add(unowned, [&] { trace += '!'; });
}

TEST(InstructionList, JumpsSkipsAndStops) {
  Driver game;
  // The third entry is null and 'c' is disabled; both are passed over. Jumping by 1 gives a, b, d;
  // jumping by 2 lands on the null and goes on to d. STOP ends after a, without completion. The
  // start at -3 counts as the first step.
  for (auto [jump, expected] : {std::pair{1, "abd.!"}, {2, "ad.!"}, {Step::STOP, "a."}}) {
    std::string trace;
    InstructionList<Args> list({Note(trace, 'a', jump), Note(trace, 'b'), nullptr, Note(trace, 'c'), Note(trace, 'd')});
    list.Get(3)->m_IsEnabled = false;
    Watch(list, trace);
    EXPECT_TRUE(list.Run(Args::EMPTY, -3).done());
    EXPECT_EQ(trace, expected);
  }
}

TEST(InstructionList, RunsOnceAtATimeAndEndsAtCancelOrFailure) {
  Driver game;
  std::string trace;
  InstructionList<Args> list({Note(trace, 'a', 1, 5), std::make_shared<Step>()});
  Watch(list, trace);
  list.Run(Args::EMPTY);
  // The first run is waiting out its 5 seconds, so this one returns finished without adding
  // another 'a'.
  EXPECT_TRUE(list.Run(Args::EMPTY).done());
  list.Cancel();
  game.frame();
  EXPECT_EQ(trace, "a.");

  // Starts at the second step, which has no function and throws. The list must be free again
  // afterwards, though neither event is raised.
  EXPECT_THROW(list.Run(Args::EMPTY, 1).result(), std::logic_error);
  EXPECT_FALSE(list.IsRunning);
  EXPECT_EQ(trace, "a.");
}

TEST(InstructionList, RunsWorkInOrderUpToTheFirstFailure) {
  Driver game;
  std::string trace;
  const auto note = [&](char letter) { return [&trace, letter] { trace += letter; }; };
  EXPECT_THROW(Step::RunList({note('a'), note('b'), [] { throw std::runtime_error("broken"); }, note('c')}).result(),
               std::runtime_error);
  EXPECT_EQ(trace, "ab");
}

TEST(Script, TheBoxGivesWayToTheHoleWhichAloneGoesOn) {
  GrownSect game;
  // The hole wanders from the bottom of the screen to the top, while the box is asked to stand in
  // the middle. Wherever they meet, the topmost hit has to be the hole, or the player could not go
  // on.
  for (float height : {100.f, 300.f, 700.f, 1300.f, 1850.f}) {
    bool over = false;
    Script s(unowned);
    s.Bird(Left, "点这里").TapAt([=] { return Vec2{540, height}; }).BoxInMiddle().Hand();
    s.Play([&] { over = true; });
    game.frame();
    game.tap(box);
    game.frame();
    EXPECT_FALSE(over);
    EXPECT_EQ(EventSystem::hits({540, height}).front(), game.find(hole)) << height;
    game.tap(Vec2{540, height});
    game.frame();
    EXPECT_TRUE(over);
    EXPECT_TRUE(CanvasManager::singleton()->OnlyMainCanvasShow());
  }
}

TEST(Script, TheBoxStandsInTheMiddleThoughTheWindowWasResizedBeforeIt) {
  GrownSect game({.screen = {1920, 1080}});
  Script s(unowned);
  s.Bird(Left, "给你！").BoxAt(400);
  // Resized after the line is written and before it is played: the middle must be that of the new
  // width, 540 / 2 = 270.
  Window::resize({540, 960});
  s.Play();
  game.frame();
  EXPECT_NEAR(game.place(game.at(box)).x, 270, 1);
}

TEST(Script, AllOfTheButtonInASmallHoleGoesOnAndNoOther) {
  GrownSect game;
  Object* meant = game.find("MainCanvas/root/宗门/底/弟子");
  const Vec2 middle = game.place(*meant);
  bool over = false;
  Script s(unowned);
  // The hole is tiny and 50 to the right of the button's middle. The tap that counts falls 60 to
  // the left, 110 from the hole, but still on the button.
  s.Bird(Left, "点这里").Popup().TapAt([=] { return middle + Vec2{50, 0}; }).Scale(0.1f);
  s.Play([&] { over = true; });
  game.frame();
  EXPECT_FALSE(DialogCanvas::singleton()->点击对话框继续->object().active());
  game.tap(game.place(game.at("MainCanvas/root/宗门/底/招募")));
  game.frame();
  EXPECT_FALSE(over);
  EXPECT_GT(DialogCanvas::singleton()->ring->localScale().x, 1.1f);
  game.tap(middle - Vec2{60, 0});
  game.frame();
  EXPECT_TRUE(over);
}

TEST(Script, ATapOnTheDarkOnlyPulsesTheRing) {
  GrownSect game;
  bool over = false;
  Script s(unowned);
  s.Bird(Left, "看这里").ShowAt([] { return Vec2{540, 700}; });
  s.Play([&] { over = true; });
  game.frame();
  // The box has to be well above the tap at 200, which would otherwise land on it and end the
  // line.
  ASSERT_GT(game.place(game.at(box)).y, 700);
  game.tap(Vec2{540, 200});
  game.frame();
  EXPECT_FALSE(over);
  EXPECT_GT(DialogCanvas::singleton()->ring->localScale().x, 1);
  game.tap(game.place(game.at(box)));
  game.frame();
  EXPECT_TRUE(over);
}

TEST(Script, ALineThatWaitsForTheGameAsksForNoTap) {
  GrownSect game;
  bool arrived = false, over = false;
  Script s(unowned);
  s.Bird(Left, "等他过来").Until([&] { return arrived; });
  s.Play([&] { over = true; });
  game.frame();
  EXPECT_FALSE(DialogCanvas::singleton()->点击对话框继续->object().active());
  game.tap(box);
  game.frame();
  EXPECT_FALSE(over);
  arrived = true;
  EXPECT_TRUE(game.until([&] { return over; }));
}

TEST(Script, ADoubleTapOnTheLastLineLeavesTheWindowBelowIt) {
  GrownSect game({.screen = {1080, 2340}});
  game.tap("MainCanvas/root/宗门/底/弟子");
  ASSERT_TRUE(game.until(IsOpen<HumanChooseCanvas>));
  Script s(unowned);
  s.Bird(Left, "看看他们").Popup();
  s.Play();
  game.run(0.5);
  // The first tap ends the last line; the second must not fall through to the window and close it.
  game.tapTwice(game.place(game.at(box)));
  game.run(0.5);
  EXPECT_EQ(Said(), "");
  EXPECT_TRUE(IsOpen<HumanChooseCanvas>());
}

TEST(Script, TheNextWaitsAndABrokenLineIsPassed) {
  GrownSect game;
  Script first(unowned), second(unowned);
  // The target is null, so this line is passed without being shown.
  first.Bird(Left, "没有").TapAt(OnWidget([] { return nullptr; }));
  // Stops the game's time and then fails, yet the 3 seconds still have to run out: at 2.9 it
  // stands, at 3.1 the waiting script speaks.
  first.Bird(Left, "一").Auto(3).Shown([] { Time::setScale(0), throw std::runtime_error("broken"); });
  second.Master(Right, "二");
  game.expectError("broken");
  first.Play();
  second.Play();
  game.run(2.9);
  EXPECT_EQ(Said(), "一");
  game.run(0.2);
  EXPECT_EQ(Said(), "二");
}

TEST(Script, HandsEverythingBackWhenItFailsGivesUpOrLosesItsScene) {
  GrownSect game;
  enum { Fails, WaitsInVain, LosesScene };
  for (int way : {Fails, WaitsInVain, LosesScene}) {
    bool gaveUp = false;
    Script s(unowned, [&] { gaveUp = true; });
    // Stops time and takes the map away from the player; whichever way the script ends, both have
    // to be given back.
    s.Bird(Left, "停").Auto(0).Shown([] { Time::setScale(0), Controls::MapInput(false); });
    s.Quiet(0, [=] {
       if (way == Fails) throw std::runtime_error("broken");
       if (way == LosesScene) Scenes::load("Main");
     }).Until([] { return false; });
    if (way == Fails) game.expectError("broken");
    // The callback for a finished script must not be called in any of the three ways. Giving up is
    // told for an error and for a vain wait, but not for a lost scene.
    s.Play([] { ADD_FAILURE(); });
    EXPECT_TRUE(game.until([] { return !Script::Speaking(); }, 11));
    EXPECT_EQ(gaveUp, way != LosesScene);
    EXPECT_TRUE(EventSystem::current() && PlayerInteractionManager::singleton()->Active && Time::scale() == 1);
    EXPECT_EQ(Said(), "");
  }
}

TEST(Plot, NarratesOnceAndThenLetsEverybodySpeak) {
  GrownSect game;
  using enum Plot::SpeakPeople;
  FigureData* fox = Resources::load<FigureData>("赤狐");
  // Each entry's text is its index, so what is heard tells which entries were shown and in what
  // order.
  Plot plot;
  for (auto who : {旁白, 玩家, 老鸽, 敌人, 村长, 旁白, 弟子甲, 弟子乙, 雷弟子甲, 雷弟子乙, 无})
    plot.plots.push_back(
        {who, "某人", plot.plots.size() % 2 == 1, who == 敌人 ? fox : nullptr, nullptr, toText(plot.plots.size())});
  int ends = 0;
  plot.EnterPlot({unowned, [&] { ++ends; }});
  ASSERT_TRUE(game.until([] { return OpenAnimCanvas::singleton() && OpenAnimCanvas::singleton()->canNext(); }));
  game.tap(Vec2{540, 960});
  ASSERT_TRUE(game.until(DialogCanvas::IsSpeaking));

  std::string heard;
  for (const auto dialog = DialogCanvas::singleton(); dialog->isOpen; game.tap(box), game.frame()) {
    heard += Said() + (dialog->characterNameParentTrans->active() ? std::string(dialog->characterName->text) : "");
    Snapshot(game, format("plot{0}", Said()));
  }
  // Entries 0 and 5 are the narrator's and are missing from the box; the first was shown on the
  // opening canvas. Player, pigeon and village head have fixed names, the others use the one
  // given, and the last speaker has none.
  EXPECT_EQ(heard, "1我2鸽老3某人4村长6某人7某人8某人9某人10");
  EXPECT_EQ(ends, 1);
}

}  // namespace
