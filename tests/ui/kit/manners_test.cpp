/*
 * Tries out how popups, text bubbles and sounds answer to fingers and to the Back key, on single
 * widgets instead of a played sect. Widgets are put up from templates, and their close buttons get
 * handlers that merely count or hide, so a test can read off what an input reached. Bubbles take
 * time to open and close, which is why runs of half a second stand between the steps.
 */
#include "audio/sound_manager.h"
#include "engine/sound/audio_source.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/toggle.h"
#include "stage.h"
#include "ui/framework/general_dialogs.h"

namespace {

using Manners = KitTest;

TEST_F(Manners, ATapBesideAPopupIsOneOnItsCloseButton) {
  const Widget popup = Put("Base/窗口/弹窗");
  Button& close = popup.At<Button>("root/框/关闭");
  int closed = 0;
  // Drops the handlers already on the button, so that a click only counts and the popup stays up
  // for the next case.
  close.clicked.clear();
  close.clicked.add(unowned, [&] { ++closed; });
  const Vec2 beside{540, 10};

  game.tap(Vec2(540, 960));
  EXPECT_EQ(closed, 0) << "on the paper";
  popup.At<AlphaGroup>("root").input = false;
  game.tap(beside);
  EXPECT_EQ(closed, 0) << "while it closes";
  popup.At<AlphaGroup>("root").input = true;
  close.object().setActive(false);
  game.tap(beside);
  EXPECT_EQ(closed, 0) << "a question that must be answered";
  close.object().setActive(true);
  // A drag of 1000 down the edge is a scroll and closes nothing, while the 60 sideways below still
  // passes for a tap.
  game.drag({1070, 400}, {1070, 1400});
  EXPECT_EQ(closed, 0) << "a thumb that scrolls at the edge";
  game.drag(beside, beside + Vec2{60, 0});
  EXPECT_EQ(closed, 1) << "a clumsy tap";
  // With a fully transparent shade the same long drag does close, taking the count from 1 to 2.
  popup.At<Image>("遮罩").colour.a = 0;
  game.drag({1070, 400}, {1070, 1400});
  EXPECT_EQ(closed, 2) << "on the map around a sign";
}

TEST_F(Manners, ATapBesideABubbleAndItsWindowClosesTheBubbleAlone) {
  const Widget popup = Put("Base/窗口/弹窗");
  OnClick(popup, "root/框/关闭", {page, [popup] { popup->setActive(false); }});
  GeneralTextCanvas::Present(CanvasType::PopUpPanel, "灵石", *popup->rect());
  game.run(0.5);
  // The first tap takes only the bubble, so the popup is still active. The second finds no bubble
  // and reaches the popup's close button.
  for (const bool open : {true, false}) {
    game.tap(Vec2{540, 1910});
    game.run(0.5);
    EXPECT_EQ(popup->active(), open);
  }
}

TEST_F(Manners, AThumbThatRestsKeepsNoBubbleOpen) {
  const Widget popup = Put("Base/窗口/弹窗");
  OnClick(popup, "root/框/关闭", {page, [popup] { popup->setActive(false); }});
  // Finger 1 goes down before the bubble exists and is never lifted. The tap of another finger
  // must still close the bubble, and must not reach the popup.
  game.press({1070, 700}, 1);
  game.run(0.5);
  GeneralTextCanvas::Present(CanvasType::PopUpPanel, "灵石", *popup->rect());
  game.run(0.5);
  game.tap(Vec2{540, 1910});
  game.run(0.5);
  EXPECT_FALSE(GeneralTextCanvas::singleton()->isOpen);
  EXPECT_TRUE(popup->active());
}

TEST_F(Manners, TheBackKeyClosesOnlyWhatLiesOnTop) {
  const Widget lower = Put("Base/窗口/弹窗"), upper = Put("Base/窗口/弹窗"), question = Put("Base/窗口/小窗");
  for (const Widget& popup : {lower, upper})
    OnClick(popup, "root/框/关闭", {page, [popup] { popup->setActive(false); }});
  // Adds two flags, so the answer is the number of popups still open, from 0 to 2.
  const auto openAfterBack = [&] {
    game.key("Back");
    game.run(0.1);
    return lower->active() + upper->active();
  };

  EXPECT_EQ(openAfterBack(), 2) << "below a question that must be answered";
  // The question swallows every Back while it shows, so it has to be hidden before the other cases
  // can be tried.
  question->setActive(false);
  EventSystem::select(Put("Base/控件/输入框").get<InputField>());
  game.frame();
  EXPECT_EQ(openAfterBack(), 2) << "it only ends the typing";
  // From here the keys must be used up in order: one while the bubble grows, one to close it, one
  // for the upper popup and one for the lower. The count therefore runs 2, 2, 1, 0.
  GeneralTextCanvas::Present(CanvasType::PopUpPanel, "灵石", *upper->rect());
  game.run(0.1);
  EXPECT_EQ(openAfterBack(), 2) << "below a bubble that still grows";
  game.run(0.5);
  EXPECT_EQ(openAfterBack(), 2) << "it closes the bubble beside them";
  EXPECT_EQ(openAfterBack(), 1);
  EXPECT_TRUE(lower->active());
  EXPECT_EQ(openAfterBack(), 0);
}

TEST_F(Manners, AResultSoundsOnceEachTimeItComesUp) {
  int sounds = 0;
  SoundManager::OnPlayUISound.add(page, [&](AudioSource*) { ++sounds; });
  Object& result = *Resources::loadTemplate("UI/SkillTrainingDefeatCanvas")->clone(page);
  // Hidden before any frame runs, so that making the copy does not count as a showing.
  result.setActive(false);
  game.run(0.2);
  EXPECT_EQ(sounds, 0);
  for (int showings = 1; showings <= 2; ++showings) {
    result.setActive(true);
    game.run(0.2);
    result.setActive(false);
    // Read after hiding, so a sound on the way out would fail as well. The second round shows that
    // the sound is not spent after the first.
    EXPECT_EQ(sounds, showings);
  }
}

TEST_F(Manners, AToggleTicksOnlyUnderTheFinger) {
  int sounds = 0;
  SoundManager::OnPlayUISound.add(page, [&](AudioSource*) { ++sounds; });
  Toggle& toggle = *Put("Base/控件/开关").get<Toggle>();
  // A change made by code must stay silent. It also leaves the toggle off, so the tap below turns
  // it on and gives the one tick.
  toggle.set(false);
  EXPECT_EQ(sounds, 0);
  game.tap(game.place(toggle.object()));
  EXPECT_TRUE(toggle.on);
  EXPECT_EQ(sounds, 1);
}

}  // namespace
