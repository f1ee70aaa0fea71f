/*
 * Plays the window framework on a small stage: a canvas manager with a HUD and two bare pages, to
 * which tests add dialogs loaded from templates, toasts, bubbles, a button or a long list. State
 * condenses the manager's stack, the visible pages and the number of popups into one line that can
 * be compared. Opening and closing take time, so a test either runs the game until a change is
 * over or looks in the middle of it on purpose. The fixtures for the button and the list derive
 * from the same stage and hang their objects below the HUD's root.
 */
#include <set>

#include "audio/sound_manager.h"
#include "engine/assets/resources.h"
#include "engine/draw/window.h"
#include "engine/sound/audio_source.h"
#include "engine/testing/driver.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/groups.h"
#include "engine/ui/modifiers.h"
#include "engine/ui/scroll_view.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/general_dialogs.h"
#include "ui/framework/infinite_scroll_view.h"
#include "ui/framework/pop_msg_panel.h"
#include "ui/framework/rare_widgets.h"
#include "ui/framework/widgets.h"

namespace {

class Page : public BaseCanvas {
  CLASS(Page, BaseCanvas)
};
REFLECT(Page) {}

struct Windows : testing::Test {
  Driver game;
  Object* manager = Object::create("CanvasManager");
  // Made after the manager, since MakePage puts each page below it; the order of declaration
  // matters.
  Page *hud = MakePage("HUD"), *a = MakePage("A"), *b = MakePage("B");
  int backToHud = 0;

  Windows() {
    Object::create("EventSystem")->add<EventSystem>();
    manager->add<CanvasManager>();
    // Named before the HUD opens, so that the manager already knows its main page then. The second
    // that is run afterwards lets every test begin with the HUD fully open.
    CanvasManager::mainCanvas = hud;
    hud->Open(CanvasType::FullPanel);
    CanvasManager::singleton()->BackShowMainCanvas.add(unowned, [this] { ++backToHud; });
    game.run(1);
  }

  Page* MakePage(const char* name) {
    Object* page = Object::create(name, manager);
    page->add<Canvas>();
    Object::create("root", page)->add<AlphaGroup>();
    // Switched off before the page component joins, so a new page stays out of sight until it is
    // opened.
    page->setActive(false);
    return page->add<Page>();
  }

  // The stack from the bottom, what of it shows, and the popups.
  std::string State() const {
    // With A over the HUD this gives "HUD A | A | 0". A popup is missing from the first part but
    // appears in the second, as in "HUD | HUD A | 1".
    std::string stack, shown;
    for (auto& page : CanvasManager::singleton()->fullPanels) stack += page->object().name + " ";
    for (Page* page : {hud, a, b})
      if (page->object().active()) shown += page->object().name + " ";
    return stack + "| " + shown + "| " + toText(CanvasManager::singleton()->popupPanels.size());
  }
};

TEST_F(Windows, PagesCoverAndUncoverEachOther) {
  EXPECT_EQ(State(), "HUD | HUD | 0");
  // Each step starts from what the one before has left, and backToHud is a running total: closing
  // the last page makes it 1, closing the popup 2.
  struct Step {
    const char* what;
    std::function<void()> run;
    const char* state;
    int backToHud;
  } steps[] = {
      {"A covers the HUD", [&] { a->Open(CanvasType::FullPanel); }, "HUD A | A | 0", 0},
      {"B covers A", [&] { b->Open(CanvasType::FullPanel); }, "HUD A B | B | 0", 0},
      {"A once more goes to the top", [&] { a->Open(CanvasType::FullPanel); }, "HUD B A | A | 0", 0},
      {"closing A uncovers B", [&] { a->Close(); }, "HUD B | B | 0", 0},
      {"closing B uncovers the HUD", [&] { b->Close(); }, "HUD | HUD | 0", 1},
      {"a popup leaves the HUD where it is", [&] { a->Open(CanvasType::PopUpPanel); }, "HUD | HUD A | 1", 1},
      {"and goes", [&] { a->Close(); }, "HUD | HUD | 0", 2},
  };
  for (Step& step : steps) {
    step.run();
    game.run(1.1);
    EXPECT_EQ(State(), step.state) << step.what;
    EXPECT_EQ(backToHud, step.backToHud) << step.what;
  }
}

TEST_F(Windows, APageJustCoveredIsClearedAway) {
  a->Open(CanvasType::FullPanel);
  b->Open(CanvasType::FullPanel);
  // Still within the time that A takes to go after being covered, so clearing has to catch a page
  // that is no longer on top but not yet away either.
  game.run(0.5);
  CanvasManager::singleton()->ClearAllUI();
  EXPECT_EQ(State(), "| | 0");
}

TEST_F(Windows, WhoWaitsForAWindowHearsOfItBeforeItTakesATap) {
  a->Open(CanvasType::PopUpPanel);
  ASSERT_TRUE(game.until([this] { return a->group()->input; }));
  EXPECT_TRUE(a->isOpen) << "the tutorial would come too late to explain it";
}

TEST_F(Windows, APopupLiesAboveItsPageAgainOnceTheNextPageHasGone) {
  Page* popup = MakePage("popup");
  a->Open(CanvasType::FullPanel);
  popup->Open(CanvasType::PopUpPanel);
  b->Open(CanvasType::FullPanel);
  // Siblings with a higher index are drawn later and so lie above.
  EXPECT_GT(b->object().siblingIndex(), popup->object().siblingIndex());
  b->Close();
  EXPECT_GT(popup->object().siblingIndex(), a->object().siblingIndex());
}

// A window for which there is no template, to see what a failed load leaves behind.
class Nowhere : public SingleCanvas<Nowhere> {
  CLASS(Nowhere, BaseCanvas)
};
REFLECT(Nowhere) {}

TEST_F(Windows, ThatOpenAgainAsPageOrPopupLeaveTheHudBare) {
  const CanvasType popup = CanvasType::PopUpPanel, page = CanvasType::FullPanel;
  // Opening the same window in the other manner has to take it off the list it was on first, or
  // closing it once would leave a trace in State. Both orders are tried, and the exchange resets
  // the count between them.
  for (const auto& [first, then] : {std::pair(popup, page), std::pair(page, popup)}) {
    a->Open(first);
    a->Open(then);
    game.run(1);
    a->Close();
    game.run(1);
    EXPECT_EQ(State(), "HUD | HUD | 0");
    EXPECT_EQ(std::exchange(backToHud, 0), 1);
  }
}

TEST_F(Windows, TwoQuickRequestsShareOneWindowAndWaitTheirTurn) {
  std::vector<GeneralSelectCanvas*> got;
  // The first answer asks once more from inside the callback. This request has to be served as
  // well, which makes three answers from a single window.
  auto keep = [&](GeneralSelectCanvas& window) {
    got.push_back(&window);
    EXPECT_EQ(GeneralSelectCanvas::singleton(), nullptr) << "known only after all callbacks";
    if (got.size() == 1)
      GeneralSelectCanvas::GetSingleton({unowned, [&](GeneralSelectCanvas& again) { got.push_back(&again); }});
  };
  GeneralSelectCanvas::GetSingleton({unowned, keep});
  GeneralSelectCanvas::GetSingleton({unowned, keep});
  ASSERT_TRUE(game.until([&] { return got.size() == 3; }));
  EXPECT_EQ(got[0], got[1]);
  EXPECT_EQ(got[0], got[2]);
  EXPECT_EQ(GeneralSelectCanvas::singleton(), got[0]);
}

TEST_F(Windows, ThatChangePlacesSoundOnceAsTheOneThatComes) {
  game.run(3);  // silent until then
  std::vector<AudioSource*> played;
  SoundManager::OnPlaySound.add(manager, [&](AudioSource* source) { played.push_back(source); });
  // Gives the sounds started up to the end of the next frame, leaving out those that were cut off
  // again by then. The part of the asset's name after its last underscore is dropped, and two more
  // seconds let everything fall silent before the next check.
  const auto heard = [&] {
    game.frame();
    std::string names;
    for (AudioSource* source : std::exchange(played, {}))
      if (source->playing()) names += source->clip->assetName().substr(0, source->clip->assetName().rfind('_'));
    game.run(2);
    return names;
  };
  a->Open(CanvasType::PopUpPanel);
  heard();
  // Closing and opening fall into the same frame. Whichever comes first, the sound of the opening
  // window has to be the one left playing.
  a->Close();
  b->Open(CanvasType::PopUpPanel);
  EXPECT_EQ(heard(), "default_ui_小屏打开");
  a->Open(CanvasType::PopUpPanel);
  b->Close();
  EXPECT_EQ(heard(), "default_ui_小屏打开");
  a->Close();
  EXPECT_EQ(heard(), "default_ui_小屏关闭");
  GeneralTextCanvas::Present(CanvasType::PopUpPanel, "灵石", Rect::of(a->object()));
  // The bubble may still have to load, so the test waits for its first sound before it listens.
  game.until([&] { return !played.empty(); });
  EXPECT_EQ(heard(), "default_ui_气泡");
}

TEST_F(Windows, AQuestionIsAnsweredByTaps) {
  std::string answers;
  auto ask = [&] {
    GeneralSelectCanvas::GetSingleton(
        {unowned, [&](GeneralSelectCanvas& window) {
           window.Open(CanvasType::PopUpPanel);
           // The first callback belongs to 取消 and the second to 确定, as the taps below confirm.
           window.Show({"宗门起名", "叫青云宗吗？", {unowned, [&] { answers += "no "; }}, {unowned, [&] {
                                                                                             answers += "yes ";
                                                                                           }}});
         }});
  };
  ask();
  ASSERT_TRUE(game.until([] { return GeneralSelectCanvas::singleton() && GeneralSelectCanvas::singleton()->isOpen; }));
  EXPECT_EQ(GeneralSelectCanvas::singleton()->hint->text, "叫青云宗吗？");
  const Vec2 yes = game.place(game.at("GeneralSelectCanvas/root/框/按钮/确定"));
  game.tap(yes);
  game.tap(yes);
  game.run(1.1);
  EXPECT_EQ(answers, "yes ") << "the second tap finds the window closing";
  EXPECT_FALSE(GeneralSelectCanvas::singleton()->object().active());

  // With game time standing still, fades and taps have to go by real time, or the window would
  // neither open nor close.
  Time::setScale(0);
  ask();
  game.run(0.5);
  game.tap("GeneralSelectCanvas/root/框/按钮/取消");
  game.run(0.5);
  EXPECT_EQ(answers, "yes no ") << "also while a fight stands still";
  EXPECT_FALSE(GeneralSelectCanvas::singleton()->object().active());
}

TEST_F(Windows, AnAnswerMayAskTheNextQuestion) {
  auto kept = std::make_shared<int>();
  // The lambda becomes the sole owner of kept, so the weak pointer tells whether the lambda still
  // exists. It must survive being replaced by the next question while it runs, and be released
  // once it has returned.
  std::weak_ptr<int> watched = kept;
  GeneralSelectCanvas::GetSingleton(
      {unowned, [&](GeneralSelectCanvas& window) {
         window.Open(CanvasType::PopUpPanel);
         window.Show({"拆除", "拆除仓库吗？", nullptr, {unowned, [kept = std::move(kept), &window, watched] {
                                                          window.Show({"拆除", "真的吗？", nullptr, nullptr});
                                                          EXPECT_FALSE(watched.expired()) << "the answer still runs";
                                                        }}});
       }});
  ASSERT_TRUE(game.until([] { return GeneralSelectCanvas::singleton(); }));
  GeneralSelectCanvas::singleton()->OkBtnOnClick();
  EXPECT_EQ(GeneralSelectCanvas::singleton()->hint->text, "真的吗？");
  EXPECT_TRUE(watched.expired());
  // The tap on OK would normally close the window; after a second it must still stand open with
  // the new question.
  game.run(1);
  EXPECT_TRUE(GeneralSelectCanvas::singleton()->isOpen);
}

TEST_F(Windows, ClosingTwiceIsRefusedUnlessItWasOpenedBetween) {
  a->Open(CanvasType::PopUpPanel);
  a->Close();
  // Opening anew lifts the lock that the first close has set, so the next close is accepted and
  // only the one right after it is refused with a log entry.
  a->Open(CanvasType::PopUpPanel);
  game.run(0.5);
  a->Close();
  EXPECT_FALSE(game.logged("关闭页面太快"));
  a->Close();
  EXPECT_TRUE(game.logged("关闭页面太快"));
  game.run(0.3);
  EXPECT_EQ(State(), "HUD | HUD | 0");
}

TEST_F(Windows, EachQuestionGetsOneAnswerHoweverFastTheyFollow) {
  int answers = 0;
  for (int asked = 1; asked <= 3; ++asked) {
    GeneralSelectCanvas::Present(CanvasType::PopUpPanel,
                                 GeneralSelectData{"拆除", "真的吗？", nullptr, {unowned, [&] { ++answers; }}});
    ASSERT_TRUE(
        game.until([] { return GeneralSelectCanvas::singleton() && GeneralSelectCanvas::singleton()->isOpen; }));
    GeneralSelectCanvas::singleton()->OkBtnOnClick();
    // The second press finds the window already closing and gives no answer. The next question
    // then follows at once, without waiting for the fade.
    GeneralSelectCanvas::singleton()->OkBtnOnClick();
    EXPECT_EQ(answers, asked);
    EXPECT_FALSE(GeneralSelectCanvas::singleton()->isOpen);
  }
}

TEST_F(Windows, PresentKeepsItsArgumentsUntilTheWindowIsThere) {
  // The temporary string dies with this statement, before the window has loaded, so Present must
  // copy what the view points to. Forty characters are too many for the buffer inside a string, so
  // a leftover view would point to freed memory.
  GeneralMessageCanvas::Present(CanvasType::PopUpPanel, "提示", std::string_view(std::string(40, 'x')));
  Object* anchor = Object::create("anchor");
  GeneralTextCanvas::Present(CanvasType::PopUpPanel, "灵石", Rect::of(*anchor));
  anchor->destroy();
  ASSERT_TRUE(game.until([] { return GeneralMessageCanvas::singleton() && GeneralTextCanvas::singleton(); }));
  game.run(0.5);
  EXPECT_EQ(GeneralMessageCanvas::singleton()->信息描述->text, std::string(40, 'x'));
  EXPECT_FALSE(GeneralTextCanvas::singleton()->isOpen) << "what it was to stand beside is gone";
}

TEST_F(Windows, ALoadThatFailsOrIsCutOffBlocksNothing) {
  game.expectError("there is no window at UI/Nowhere");
  // The second attempt has to log the error again; a failed load that still counted as running
  // would swallow it silently.
  for (int attempt = 0; attempt < 2; ++attempt) {
    game.clearLog();
    Nowhere::Present(CanvasType::PopUpPanel);
    game.run(0.1);
    EXPECT_TRUE(game.logged("there is no window at UI/Nowhere"));
  }
  GeneralMessageCanvas::GetSingleton([](GeneralMessageCanvas&) { ADD_FAILURE() << "asked in another game"; });
  // Cuts off a load in progress. Its callback must not be called in the new game, nor may it keep
  // the same window from being loaded there.
  game.restart();
  Resources::loadTemplate("Core/GameDontDestroyManagers")->clone();
  GeneralMessageCanvas::Present(CanvasType::PopUpPanel, "提示", "又来了");
  const auto atOnce = GeneralMessageCanvas::Instance();
  game.run(0.5);
  EXPECT_TRUE(atOnce->isOpen) << "both ways lead to the same window";
}

TEST_F(Windows, AClosedOneGoesAtOnceAlsoWhileAnotherLoads) {
  a->Open(CanvasType::PopUpPanel);
  game.run(1);
  GeneralMessageCanvas::Present(CanvasType::PopUpPanel, "提示", "下一个");
  a->Close();
  // One long frame: A has finished closing although the message window is not there yet.
  game.frame(0.3);
  EXPECT_FALSE(GeneralMessageCanvas::singleton());
  EXPECT_FALSE(a->object().active());
}

TEST_F(Windows, ToastsMakeRoomAndGoOneByOne) {
  auto lines = [] {
    int shown = 0;
    for (Object* line : PopMsgPanel::singleton()->textGroup->object().children()) shown += line->active();
    return shown;
  };
  const char* longOne = "今日购买次数已经到达上限";
  PopMsgPanel::singleton()->ShowMsg(longOne, 1, false);
  // The long toast starts at 0 and the short one at 0.5 seconds. At 0.7 both show, at 2.0 only the
  // long one is left.
  game.run(0.5);
  PopMsgPanel::singleton()->ShowMsg("满级", 1, false);
  game.run(0.2);
  EXPECT_EQ(lines(), 2);
  game.run(1.3);
  EXPECT_EQ(lines(), 1) << "the longer one is still being read";
  EXPECT_EQ(PopMsgPanel::singleton()->textGroup->alpha, 1);
  // The same words again add no second line. The one that stands is still there 2.5 seconds after
  // the repetition and gone after 3.5, and the whole group fades with it.
  PopMsgPanel::singleton()->ShowMsg(longOne, 1, false);
  EXPECT_EQ(lines(), 1) << "said again";
  game.run(2.5);
  EXPECT_EQ(lines(), 1);
  game.run(1);
  EXPECT_EQ(lines(), 0);
  EXPECT_EQ(PopMsgPanel::singleton()->textGroup->alpha, 0);
}

TEST_F(Windows, WordsThatRiseAtTheEdgeOfTheScreenAreSeenWhole) {
  // Centred on the right edge, half of the words would lie outside. The caret behind the last
  // character gives the end of the text, which has to be left of the edge.
  const float edge = static_cast<float>(Window::size().x);
  PopMsgPanel::singleton()->PopMsg("稳定的方块 +20", {edge, 500});
  game.frame();
  Text& words = *PopMsgPanel::singleton()->pop->getBelow<Text>();
  EXPECT_LT(words.rect().toScreen(words.block().caret(std::string::npos)).x, edge);
}

TEST_F(Windows, WordsThatComeTooLateLeaveNoEmptyPlate) {
  // The last argument is asked whether the words are still wanted; as it says no, the plate must
  // not show either.
  PopMsgPanel::singleton()->PopMsg("灵木 +3", {}, 1, 1, [] { return false; });
  game.frame();
  EXPECT_FALSE(PopMsgPanel::singleton()->line->active());
}

TEST_F(Windows, APageCoveredWhileItOpensIsNotOpen) {
  a->Open(CanvasType::FullPanel);
  game.frame();
  // A is covered one frame after it began to open. That opening must not complete beneath B, but
  // has to be made up for once B is gone.
  b->Open(CanvasType::FullPanel);
  game.run(0.5);
  EXPECT_FALSE(a->isOpen);
  b->Close();
  game.run(0.5);
  EXPECT_TRUE(a->isOpen && a->group()->input);
}

struct OneButton : Windows {
  Object* key = Object::create("key", hud->root());
  Button* button;
  OneButton() {
    Rect::of(*key).setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    Rect::of(*key).setSize({200, 100});
    key->add<Image>()->input = true;
    button = key->add<Button>();
    key->add<ButtonAudio>();
    // A frame is run so that the button has its place on the screen before a test aims at it.
    game.frame();
  }
};

TEST_F(OneButton, SoundsEvenIfItsClickPutsItAway) {
  int heard = 0;
  SoundManager::OnPlayUISound.add(key, [&](AudioSource*) { ++heard; });
  // The click itself greys the button out, and still the tap that did so has to be heard. The
  // later tap finds it grey already and adds nothing.
  button->clicked.add(key, [&] { button->interactable = false; });
  game.tap(game.place(*key));
  EXPECT_EQ(heard, 1);
  game.tap(game.place(*key));
  EXPECT_EQ(heard, 1) << "a grey one is silent";
  button->interactable = true;
  button->clicked.add(key, [&] { key->setActive(false); });
  game.tap(game.place(*key));
  EXPECT_EQ(heard, 2);
}

TEST_F(OneButton, ItsBubbleOutlivesATapWithinOneFrame) {
  button->clicked.add(key, [&] { GeneralTextCanvas::Present(CanvasType::PopUpPanel, "灵石", *key->rect()); });
  // The first round has to load the bubble, while the second finds it there and can open it within
  // the tap itself. In neither may the release of that tap count as a tap elsewhere, which would
  // close it.
  for (int time = 0; time < 2; ++time) {
    game.press(game.place(*key));
    game.release();
    game.run(0.6);
    EXPECT_TRUE(GeneralTextCanvas::singleton()->isOpen) << time;
    game.tap(Vec2{5, 5});
    game.run(0.6);
    EXPECT_FALSE(GeneralTextCanvas::singleton()->object().active());
  }
}

TEST(Manners, OneOfSeveralChildrenShows) {
  Driver game;
  Object* tips = Object::create("tips");
  tips->setActive(false);
  for (const char* name : {"a", "b", "c"}) Object::create(name, tips);
  tips->add<RandomChild>();
  std::set<std::string> seen;
  // If the three are equally likely, the chance that one stays unseen in sixty rounds is below one
  // in ten billion.
  for (int round = 0; round < 60; ++round) {
    tips->setActive(true);
    std::string shown;
    for (Object* tip : tips->children())
      if (tip->active()) shown += tip->name;
    EXPECT_EQ(shown.size(), 1u);
    seen.insert(shown);
    tips->setActive(false);
  }
  EXPECT_EQ(seen.size(), 3u);
}

// Counts how often an item is filled, so that tests can tell reused items from those left alone.
class Numbers : public InfiniteScrollView {
 public:
  CLASS(Numbers, InfiniteScrollView)
  int filled = 0;
  void SetShow(Rect& item, int index) override {
    InfiniteScrollView::SetShow(item, index);
    ++filled;
  }
};
REFLECT(Numbers) {}

struct LongList : Windows {
  ScrollView* view;
  Numbers* list;

  // Ten entries of 100 fit into the view.
  LongList() {
    Object* window = Object::create("list", hud->root());
    Rect::of(*window).setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    Rect::of(*window).setSize({400, 1000});
    Object* content = Object::create("content", window);
    Rect::of(*content).setAnchors({0, 1}, {1, 1});
    Rect::of(*content).setPivot({0.5f, 1});
    content->add<Grid>()->cell = {400, 100};
    view = window->add<ScrollView>();
    view->content = content;
    list = window->add<Numbers>();
    list->itemPrefab = Object::create("item", content);
    Rect::of(*list->itemPrefab);
    // Ten entries fill the view exactly; the eleventh is needed when it stands between two and
    // shows a part of both.
    list->fixedCount = 11;
  }
  // The number that shows in the middle of the view.
  std::string Middle() const {
    for (Object* item : view->content->children())
      if (item->active() && Rect::of(*item).contains(game.place(view->object()))) return item->name;
    return "none";
  }
};

TEST_F(LongList, ShowsThousandsOfEntriesWithAHandfulOfItems) {
  list->SetTotalCount(5000);
  list->Init();
  game.run(0.1);
  // Eleven items and the prefab they are made from, which lies in the same content.
  EXPECT_EQ(view->content->children().size(), 12u);
  // 4 and 4994 lie where the list can scroll no further. The centre of entry 4 is at 450 but half
  // the view is 500, so the list would have to begin 50 before its start and is held at 0.
  for (int wanted : {4, 2500, 4994, 30}) {
    list->OnShowMidIndex(wanted);
    game.run(0.1);
    EXPECT_EQ(Middle(), toText(wanted));
  }
  const int before = list->filled;
  // With 30 in the middle the view begins at 2550 and the items hold 25 to 35. Moved on to 2800
  // they hold 28 to 38, so just 36, 37 and 38 are new.
  view->setOffset({0, view->offset().y + 250});
  game.run(0.1);
  EXPECT_EQ(list->filled, before + 3) << "only what has come in is filled";

  list->reverseArrangement = true;
  list->Init();
  list->OnShowMidIndex(30);
  game.run(0.1);
  EXPECT_EQ(Middle(), "30");
  // The entries run from 0 to 4999, so 5000 is one past the end.
  list->OnShowMidIndex(5000);
  EXPECT_TRUE(game.logged("索引超出范围"));
}

TEST_F(LongList, AnOffsetKeepsItemsBehindTheView) {
  list->SetTotalCount(100);
  // One entry's height, so the items begin one entry before the view: the eleven hold 24 to 34
  // instead of 25 to 35.
  list->anchoredOffset = -100;
  list->Init();
  game.run(0.1);
  list->OnShowMidIndex(30);  // the view begins in the middle of entry 25
  EXPECT_TRUE(view->content->find("24"));
  EXPECT_FALSE(view->content->find("36"));
}

TEST_F(LongList, HidesItemsThatHaveNoEntry) {
  list->SetTotalCount(3);
  list->Init();
  game.run(0.1);
  // Counts all children of the content, so the eight spare items and the prefab have to be hidden
  // too.
  int shown = 0;
  for (Object* item : view->content->children()) shown += item->active();
  EXPECT_EQ(shown, 3);
}

TEST_F(LongList, WorksInTheTowersTemplate) {
  Object* tower = Resources::loadTemplate("UI/StupasTowerDetailCanvas")->find("root/塔身")->clone(hud->root());
  // Replaces the fixture's own view and list, so that Middle looks at the tower.
  view = tower->get<ScrollView>();
  list = tower->add<Numbers>();
  list->itemPrefab = tower->find("内容/层");
  list->fixedCount = 7;
  list->reverseArrangement = true;
  list->SetTotalCount(50);
  list->Init();
  list->OnShowMidIndex(20);
  game.run(0.1);
  // That is 32,860 in all: the content is as high as all fifty floors, though a few items serve
  // them.
  EXPECT_EQ(view->content->rect()->size().y, 640 + 50 * 642 + 120);  // roof, floors, foot
  EXPECT_EQ(Middle(), "20");
  const int before = list->filled;
  list->OnShowMidIndex(20);
  EXPECT_EQ(list->filled, before + 8) << "also those that keep their place";
}

TEST_F(LongList, ARelayHearsTheDragAndTheViewStillMoves) {
  list->SetTotalCount(100);
  list->Init();
  view->object().add<Image>()->input = true;
  std::string heard;
  auto* relay = view->object().add<ScrollRectDragHandler>();
  relay->onBeginDragCallback = {unowned, [&] { heard += 'b'; }};
  relay->onEndDragCallback = {unowned, [&] { heard += 'e'; }};
  game.frame();
  // The finger travels 400 upwards and the view has to follow by more than half of it, so the
  // relay must not keep the drag from the scroll view on the same object.
  game.drag({540, 700}, {540, 1100});
  game.frame();
  EXPECT_EQ(heard, "be");
  EXPECT_GT(view->offset().y, 200);
}

TEST_F(Windows, ACutOutInvertsItsMaskAndAnEffectStandsStillWithTheGame) {
  Object* frame = Object::create("mask", hud->root());
  frame->add<Image>();
  Mask* mask = frame->add<Mask>();
  // Set to another shape first, so that the hole found below must come from adding the cut-out to
  // the child.
  mask->shape = MaskShape::picture;
  Object* cover = Object::create("cover", frame);
  Material shared;
  shared.effect = Effect::shine;
  Image* image = cover->add<CusoutMaskUI>();
  image->material = &shared;
  cover->add<ImageTimeToShader>();
  EXPECT_EQ(mask->shape, MaskShape::hole);

  Time::setScale(0);
  game.run(2);
  EXPECT_EQ(image->material->effect, Effect::shine);
  // The material carries the difference between game time and real time, which cancels the real
  // clock. With game time at 1 and real time at 3 it is -2, and the sum stays at 1 while the game
  // stands still.
  EXPECT_NEAR(image->material->time + Time::unscaled(), Time::game(), 1e-3);
  EXPECT_EQ(shared.time, 0) << "others who use it keep their clock";
}

}  // namespace
