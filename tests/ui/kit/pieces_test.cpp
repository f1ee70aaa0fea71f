/*
 * Tries out the small parts that the game's windows are built from: item cells, progress and wait
 * texts, counters and payments, pagers, sliders, tabs, closing panels, portraits and red dots.
 * Most cases put a real template on the stage's page, change data or tap at a screen point, run
 * the driver and read back texts, pictures and flags. Some parts catch up only as frames or game
 * time pass, so the order of change, run and check is part of each case. The red dot cases build
 * on each other's rules: a status needs a registered id, parents are lit through their children,
 * and a manager polls the game's state.
 */
#include "core/time/time_left.h"
#include "data/items/player_item_data.h"
#include "data/saves/count_time_system.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/character_data.h"
#include "engine/camera/camera.h"
#include "engine/figures/figure.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "sect/kingdom_manager.h"
#include "services/service_settings.h"
#include "stage.h"
#include "ui/kit/asking.h"
#include "ui/kit/clock_text.h"
#include "ui/kit/controls.h"
#include "ui/kit/disciple_views.h"
#include "ui/kit/icons.h"
#include "ui/kit/item_views.h"
#include "ui/kit/progress.h"
#include "ui/kit/red_dot_ui.h"

namespace {

using Kit = KitTest;

// One list is filled with three, one and three entries. Cells left over by the shrink have to come
// back in their old places, so the last fill reads in order and the count is 3, not the 5 that two
// extra clones would give.
TEST_F(Kit, ListsKeepTheirOrderWhenTheyShrinkAndGrow) {
  const Ref<Object> prefab = &Put("Base/控件/物品格带数量");
  SelfGrowthPrefab<> cells;
  constexpr ItemCell cell{.pattern = "x{0}"};
  cell.Fill(cells, prefab, {{"灵木", 1}, {"灵石", 2}, {"锻石", 3}});
  cell.Fill(cells, prefab, {"灵木", 4});
  cell.Fill(cells, prefab, {{"灵木", 5}, {"灵石", 6}, {"锻石", 7}});
  EXPECT_EQ(Words(page), "x5|x6|x7");
  EXPECT_EQ(cells.Count(), 3);
}

TEST_F(Kit, AMissingPartIsNamedAndTheRestIsFilledAllTheSame) {
  Object& cell = Put("Base/控件/物品格带数量");
  // The errors are announced before the calls that raise them. They tell two cases apart: no
  // object at the path, and an object that lacks the component. Neither may stop the SetText that
  // follows.
  game.expectError("page/物品格带数量 has no object at \"底/图\"");
  game.expectError("page/物品格带数量 has no Text at \"icon\"");
  SetPicture(cell, "底/图", ItemIcon("灵木"));
  SetText(cell, "icon", 1);
  SetText(cell, "count/text", 5);
  EXPECT_EQ(Words(cell), "5");
}

TEST_F(Kit, BarsWaitsAndIconsHoldAtTheirEdges) {
  // The first argument is the goal: 1 of 4 gives 0.25, while -3 and 9 are held to 0 and 1. A goal
  // of 0 counts as reached instead of dividing by zero.
  EXPECT_EQ(ProgressTo(4, 1), 0.25f);
  EXPECT_EQ(ProgressTo(4, -3), 0);
  EXPECT_EQ(ProgressTo(4, 9), 1);
  EXPECT_EQ(ProgressTo(0, 0), 1);
  // Waits round up, so 0.2 seconds still shows as one. Speed divides what is left: 130 / 2 = 65
  // seconds, hence 1分5秒.
  EXPECT_EQ(WaitText({.left = 0.2f, .total = 60}), "1秒");
  EXPECT_EQ(WaitText({.left = 130, .total = 200, .speed = 2}), "1分5秒");
  EXPECT_NE(ItemIcon("灵木"), nullptr);
  EXPECT_EQ(ItemIcon("不再有的东西"), nullptr);
}

TEST_F(Kit, CountsTellWhatIsLackingAndCountersFollow) {
  Text& text = Widget(Put("Base/控件/价格")).At<Text>("count");
  PlayerItemData::AddCount("灵木", 7);
  // The result says whether enough is held; the text is held/needed. Only the held number is
  // coloured when it falls short, which is why the tag closes before "/8".
  EXPECT_TRUE(ShowCount(text, "灵木", 7, CountStyle::HeldRed));
  EXPECT_EQ(text.text, "7/7");
  EXPECT_FALSE(ShowCount(text, "灵木", 8, CountStyle::HeldRed));
  EXPECT_TRUE(text.text.starts_with("<color=#FF0000") && text.text.ends_with("7</color>/8")) << text.text;

  // ShowCount goes on following the stock: with 7 + 1 held the text becomes 8/8 without a second
  // call.
  PlayerItemData::AddCount("灵木", 1);
  game.run(0.4);
  EXPECT_EQ(text.text, "8/8") << "he has bought what was lacking";
  // Somebody else has written into the text. The follower has to notice that the words are no
  // longer its own and leave them, although the stock drops to 7.
  text.text = "已满级";
  PlayerItemData::SubCount("灵木", 1);
  game.run(0.4);
  EXPECT_EQ(text.text, "已满级");

  ItemCounter::Bind(text, "灵石");
  // The second Bind replaces the first on the same text. If both lived on, the 50 灵石 added last
  // would overwrite x8.
  ItemCounter::Bind(text, "灵木", "x{0}");
  PlayerItemData::AddCount("灵木", 1);
  PlayerItemData::AddCount("灵石", 50);
  EXPECT_EQ(text.text, "x8");
  // A change made while the text is hidden must show as soon as it is shown again; no frame runs
  // between SetShown and the check.
  SetShown(text, false);
  PlayerItemData::AddCount("灵木", 1);
  SetShown(text, true);
  EXPECT_EQ(text.text, "x9");

  // The whole price is checked before anything is taken. The 50 灵石 suffice, but 9 of 10 灵木 do not,
  // so the message names 灵木 and the 灵石 stay.
  EXPECT_FALSE(PayOrTell({{"灵石", 50}, {"灵木", 10}}, "{0}数量不足"));
  EXPECT_EQ(Words(game.find("PopMsgCanvas")), "灵木数量不足");
  EXPECT_EQ(PlayerItemData::GetCount("灵石"), 50);
}

TEST_F(Kit, QuestionsAndVideosGetTheRightAnswer) {
  std::string story;
  // Each callback appends its word, so the final string tells which answers came, how often and in
  // what order. It keeps a reference to the story, which therefore has to outlive it.
  const auto say = [&](const char* word) { return Callback<void()>{unowned, [&story, word] { story += word; }}; };
  Confirm("提示", "真的要拆掉吗？", say("yes "), say("no "));
  ASSERT_TRUE(game.until([&] { return bool(game.find("GeneralSelectCanvas")); }));
  game.run(0.3);
  game.tap("GeneralSelectCanvas/root/框/按钮/确定");
  for (int i = 0; i < 2; ++i) AskForVideo(say("watched "), say("none "));  // a refusal frees the way
  EXPECT_EQ(story, "yes none none ");
}

TEST(Pager, StaysOnPagesThatExist) {
  std::vector<int> list(25);
  Pager pager(12, 0);
  // 25 entries at 12 a page make three pages, the last with one entry. Turn tells whether it
  // moved: back from the first page is refused, two forward lands on the last, and one more is
  // refused.
  pager.Reset(list.size());
  EXPECT_FALSE(pager.Turn(-1));
  EXPECT_TRUE(pager.Turn(2));
  EXPECT_FALSE(pager.Turn(1));
  EXPECT_EQ(pager.PageOf(list).size(), 1u);
  // With 24 entries the third page is gone and the pager falls back to the second. An empty list
  // reads 1/0: the page number stays at one though there are no pages.
  pager.Resize(24);
  EXPECT_EQ(pager.Label(), "2/2");
  pager.Resize(0);
  EXPECT_EQ(pager.Label(), "1/0");
}

TEST(TimeLeft, SurvivesOddSpeedsAndTotals) {
  EXPECT_EQ((TimeLeft{30, 120, 2}).Seconds(), 15);
  // A speed that is not a number leaves the 30 seconds as they are, where a plain division would
  // pass NaN on.
  EXPECT_EQ((TimeLeft{30, 120, NAN}).Seconds(), 30);
  // Whole seconds round up, but with a small tolerance: this product must not become 6481, while
  // the 0.001 below still counts as a full second.
  EXPECT_EQ((TimeLeft{5400 * 1.2f}).WholeSeconds(), 6480) << "the product is a little more";
  EXPECT_EQ((TimeLeft{0.001f}).WholeSeconds(), 1);
  EXPECT_EQ((TimeLeft{0, 0, 0}).Progress(), 1);
}

TEST_F(Kit, APanelIsDeafWhileItClosesAndCanBeCalledBack) {
  Object* host = Object::create("panel", page);
  Object& button = Put("Base/控件/主按钮");
  button.setParent(host);
  const InnerPanel panel{host, button};
  int sold = 0;
  // The click sells and closes in one go, so the second tap on the same point arrives during the
  // closing and must not sell again.
  OnClick(button, {unowned, [&] { ++sold, panel.Close(); }});
  panel.Open();
  game.run(0.3);
  game.tap(Vec2(540, 960));
  game.tap(Vec2(540, 960));
  EXPECT_EQ(sold, 1);
  // Opening again before any more time has run has to win over the close under way; otherwise the
  // third tap would find no button.
  panel.Open();
  game.run(0.5);
  game.tap(Vec2(540, 960));
  game.run(0.3);
  EXPECT_EQ(sold, 2);
  EXPECT_FALSE(host->active());
}

TEST_F(Kit, ASliderCountsInStepsWithinItsRange) {
  CountSlider& slider = CountSlider::On(Put("Base/控件/滑条"));
  std::vector<int> heard;
  const Callback<void(int)> hear{unowned, [&](int count) { heard.push_back(count); }};
  slider.Show({.min = 3, .max = 10, .start = 3, .step = 3}, hear);
  for (int step : {-1, 1, 1, 1}) slider.Step(step);
  slider.Show({.min = 1, .max = 0}, hear);
  // Show reports the start, 3. The step down is silent at the minimum, two steps up report 6 and
  // 9, and the third is refused because 12 exceeds 10. A range whose maximum is below its minimum
  // reports 0.
  EXPECT_EQ(heard, std::vector({3, 6, 9, 0}));

  slider.Show({.min = 1, .max = 9, .start = 1}, hear);
  game.frame();
  // The slider's middle stands at x = 540, so dragging there picks the middle of 1 to 9.
  game.drag({235, 960}, {540, 960});
  EXPECT_EQ(slider.count(), 5) << "taken by the half of its knob that stands out";
}

TEST_F(Kit, TabsMarkThemselvesAndTurnToTheirPanels) {
  Object* bar = Object::create("bar", page);
  // The bar sleeps while its lists and pictures are filled in, so the group does not become active
  // with half of its tabs.
  bar->setActive(false);
  MenuButtonGroup& tabs = Widget(bar).GetOrAdd<MenuButtonGroup>();
  for (float x : {300.0f, 700.0f}) {
    tabs.buttons.push_back(Put("Base/控件/图页签", {x, 960}).get<Button>());
    tabs.panels.push_back(Object::create("panel", page)->add<TabPanel>());
  }
  tabs.btnSprite = {Resources::load<Picture>("windows/tab_off"), Resources::load<Picture>("windows/tab_on")};
  bar->setActive(true);
  tabs.OnClick(0);
  game.tap(Vec2(700, 960));
  // The index doubles as the expected state: tab 0 was chosen first and then left, so it has the
  // off picture and a hidden panel; tab 1 has the opposite.
  for (size_t i : {0u, 1u}) {
    EXPECT_EQ(tabs.buttons[i]->get<Image>()->picture, tabs.btnSprite[i]);
    EXPECT_EQ(tabs.panels[i]->object().active(), i == 1);
  }
}

TEST_F(Kit, AWidgetFollowsItsPlaceInTheWorld) {
  Object* eye = Object::create("camera");
  eye->setTag("MainCamera");
  eye->add<Camera>()->size = 9.6f;  // 100 pixels to the unit
  Object& bubble = Put("Base/控件/星");
  WorldFollower::Follow(bubble, Object::create("tree"), {0, 2});
  // The camera moves after Follow was called, so a place computed once at that call would be
  // wrong.
  eye->setPosition({1, 0});
  game.frame();
  // Seen from the camera at (1, 0), the tree's offset point lies at (-1, 2): 540 - 100 = 440 and
  // 960 + 200 = 1160.
  EXPECT_LT((game.place(bubble) - Vec2(440, 1160)).length(), 0.1f);
}

TEST_F(Kit, BooksAndPortraitsShowRealData) {
  // Loading is a routine that advances one step per frame until step() returns false.
  for (Routine loading = PrefabManager::Init(); loading.step();) game.frame();
  const Widget head = Put("Base/部件/功法头");
  SkillData book;
  book.skillName = "毒击";
  book.upgrade = 3;
  Random random(1);
  book.AddEnchantEffect(EnchantEffect::RandomGet(random));
  // The view is a set of plain pointers into the cloned template, so the clone has to outlive it.
  const BookView view{.name = &head.At<Text>("书/名字框/名字"),
                      .level = &head.At<Text>("行/等级"),
                      .description = &head.At<Text>("说明"),
                      .icon = &head.At<Image>("书/icon"),
                      .frame = &head.At<Image>("书"),
                      .element = &head.At<Image>("行/灵根"),
                      .stars = {&head.At<Image>("书/星/1"), &head.At<Image>("书/星/2")}};
  EXPECT_TRUE(view.Show(book));
  EXPECT_EQ(view.level->text, "等级:3");
  EXPECT_EQ(view.icon->picture, book.GetMyIcon());
  EXPECT_NE(view.stars[0]->picture, view.stars[1]->picture);

  Figure& figure = Widget(Put("Base/控件/小队格", {540, 500})).At<Figure>("body");
  ShowPortrait(figure, nullptr);
  EXPECT_FALSE(figure.object().active());
  ShowPortrait(figure, BodyManager::CreateBodyCharacterData().get());
  EXPECT_EQ(figure.current()->name(), "daiji");
}

struct Dots : KitTest {
  // Ids are set on the clone before its first frame runs, so the badge does not start with the
  // template's. The returned icon's enabled flag is the state of the dot.
  Image& Badge(RedDotType id, std::vector<RedDotType> children = {}) {
    RedDotUI& badge = *clone(*Resources::loadTemplate<RedDotUI>("Base/部件/RedDotUI"), page);
    badge.redDotID = id;
    badge.childRedDotIDs = std::move(children);
    game.frame();
    return *badge.redDotIcon;
  }
};

TEST_F(Dots, ParentsFollowTheirChildren) {
  using enum RedDotType;
  RedDots::SetRedDotStatus(通行证奖励, true);  // dropped: nobody shows it
  Image& hud = Badge(主页面通行证, {通行证任务, 通行证奖励});
  // The middle badge is destroyed at once. The link it declared between its children and its own
  // id must outlast it, since both leaves below reach the hud through that id.
  Badge(通行证任务, {通行证任务的每日任务, 通行证任务的每周任务}).object().parent()->destroy();
  // A parent with children takes its state from them; setting it directly does not light it.
  RedDots::SetRedDotStatus(主页面通行证, true);
  EXPECT_FALSE(hud.enabled());

  RedDots::SetRedDotStatus(通行证任务的每日任务, true);
  RedDots::SetRedDotStatus(通行证任务的每周任务, true);
  // One leaf goes out while the other is still lit, so the parents must stay lit as well.
  RedDots::SetRedDotStatus(通行证任务的每日任务, false);
  EXPECT_TRUE(hud.enabled());
  EXPECT_TRUE(Badge(通行证任务).enabled());
  RedDots::SetRedDotStatus(通行证任务的每周任务, false);
  EXPECT_FALSE(hud.enabled());
}

TEST_F(Dots, ThePollRunsEachSecondOfGameTime) {
  ServiceSettings::Get().checkInUrl = "https://example.org/";
  Object::create("dots")->add<RedDotManager>();
  Image& hud = Badge(RedDotType::主页面宗主详情, {RedDotType::Tap签到});
  // The first check falls before the one-second poll, the second at 1.2 seconds, after it.
  game.run(0.9);
  EXPECT_FALSE(hud.enabled());
  game.run(0.3);
  EXPECT_TRUE(hud.enabled());

  CountTimeSystem::SetValue("Tap签到", TimeType::永久, {}, true);
  // With time stopped, two seconds of running bring no poll and the outdated dot stays. At double
  // speed 0.7 seconds make 1.4 of game time, enough for one.
  Time::setScale(0);
  game.run(2);
  EXPECT_TRUE(hud.enabled());
  Time::setScale(2);
  game.run(0.7);
  EXPECT_FALSE(hud.enabled());
}

TEST(SectDots, LightForAProsperityRewardAndABreakthrough) {
  Driver game({.scene = "Main"});
  ASSERT_TRUE(game.until([] { return KingdomManager::singleton() && RedDotManager::singleton(); }));
  const auto sect = KingdomManager::singleton();
  // A status for an id that nobody registered is dropped, so the id is registered by hand in place
  // of a badge.
  RedDots::RegisterRedDot(RedDotType::宗门繁荣度);
  // Runs longer than one poll before reading, so that the answer reflects the latest change.
  const auto lit = [&] { return game.run(1.2), RedDots::GetRedDotStatus(RedDotType::宗门繁荣度); };
  EXPECT_FALSE(lit());
  sect->添加宗门繁荣度(120000, false);
  EXPECT_TRUE(lit());
  sect->领取繁荣度奖励(0);
  EXPECT_FALSE(lit());

  sect->kingdomMgrData.kingdomLevel = 5;
  CharacterData disciple;
  // Lifts the disciple to the last level and full experience of a realm and returns the price of
  // leaving it. Realms count from 1 and table rows from 0, so realm 1 reads row 0.
  const auto peakOf = [&](int realm) {
    disciple.stage.stageNum = static_cast<境界>(realm);
    disciple.stage.level = disciple.stage.currentStageMaxLevel();
    disciple.stage.exp = disciple.stage.maxExp();
    const StageConfig& row = DataManager::StageConfigData.At(realm - 1);
    return Cost(row.ItemNeed, row.ItemNeedCount);
  };
  const Cost pills = peakOf(1);
  EXPECT_FALSE(RedDotManager::CheckCanAddStage(disciple));
  // Nothing was paid; Refund serves here to hand the player the goods of that price.
  pills.Refund();
  EXPECT_TRUE(RedDotManager::CheckCanAddStage(disciple));
  // At the realm that the sect's level sets as the limit, holding the price is not enough.
  peakOf(sect->王国限制等级()).Refund();
  EXPECT_FALSE(RedDotManager::CheckCanAddStage(disciple));
}

}  // namespace
