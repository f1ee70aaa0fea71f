/*
 * Plays through the disciple list and the pages opened from it, and checks who is shown, chosen,
 * hired, rested or sent away. Most tests build a School with a small set-up, open the list, wait
 * for its canvas with Await and then tap rows as a player would. RowOf reads the canvas through
 * its singleton, so it finds rows only in the order the list currently holds. Several tests keep a
 * copy of that order and of the scroll offset, then compare both after a detour through another
 * page.
 */
#include "buildings/building.h"
#include "data/items/player_item_data.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/raising/dismissal.h"
#include "disciples/relation_system.h"
#include "disciples/skill_system.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "notices/red_dots.h"
#include "school.h"
#include "ui/disciples/books/skill_choose_canvas.h"
#include "ui/disciples/picker/small_windows.h"
#include "ui/framework/general_dialogs.h"
#include "ui/kit/award_items_canvas.h"
#include "world/units/body.h"

namespace {

// Ends in a slash, so a path below the frame can be appended as it stands.
const std::string frame = "HumanChooseCanvas/root/框/";

// Turns a disciple's position in the listed order into a row index. The disciple has to be listed,
// since a failed search would give the index just past the end. The row also needs a card at that
// moment: RowAt gives null for rows scrolled far out of view, and the result is dereferenced here.
HumanChooseUnitUI& RowOf(const DiscipleRecord& disciple) {
  const auto& listed = HumanChooseCanvas::singleton()->characterDatas();
  return *HumanChooseCanvas::singleton()->RowAt(static_cast<int>(std::ranges::find(listed, disciple) - listed.begin()));
}

// Leaves the list reversed and scrolled to 300, so a list that was rebuilt from scratch would
// differ from it in order and in offset. The direction is tapped before scrolling, and the half
// second lets the rows settle before anybody looks for one.
HumanChooseCanvas& ScrollBackwards(School& game) {
  auto& list = game.Await<HumanChooseCanvas>();
  game.Tap(frame + "平时/方向");
  list.scrollView->setOffset({0, 300});
  game.run(0.5);
  return list;
}

}  // namespace

TEST(Picker, AChoiceLeadsOverThePageAndRefusesWhoIsLocked) {
  School game({.level = 3, .buildings = {"灵树"}, .disciples = 3});
  const DiscipleList all = Roster();
  // Work at the building is what locks the first disciple: his row shows its name, and tapping him
  // is refused.
  game.Find("灵树")->Assign(0, *game.WorkerOf(0));
  DiscipleRecord chosen;
  const DiscipleChoice choice{.candidates = Roster,
                              .refusal = DiscipleChoice::RefuseLocked,
                              .chosen = {&game, [&](DiscipleRecord disciple) { chosen = disciple; }}};
  // Starting from the middle of three, the next arrow leads to all[2], who can be confirmed. The
  // previous arrow leads to all[0], who is locked, so 确定 must leave chosen empty.
  for (const int turn : {+1, -1}) {
    // The first pass leaves all[2] here, which would spoil the check for null in the second.
    chosen = nullptr;
    choice.Open();
    auto& list = game.Await<HumanChooseCanvas>();
    game.Look("choose");
    EXPECT_EQ(RowOf(all[0]).workSpaceName->text, "灵树");
    game.Tap(RowOf(all[0]));
    EXPECT_EQ(game.TakeTold(), "角色已经绑定了固定工作");
    game.Tap(RowOf(all[1]));
    game.Await<BodyDetailsCanvas>();
    EXPECT_FALSE(list.isOpen);
    game.Look("choose_page");
    game.Tap("换一个");
    ASSERT_TRUE(list.isOpen);
    game.Tap(RowOf(all[1]));
    game.OnPage(turn > 0 ? "框/下一个" : "框/上一个");
    // One step from the middle reaches an end of the list, where the arrow in that direction
    // disappears.
    EXPECT_FALSE(game.find(turn > 0 ? "BodyDetailsCanvas/root/框/下一个" : "BodyDetailsCanvas/root/框/上一个"));
    game.Tap("确定");
    EXPECT_EQ(chosen, turn > 0 ? all[2] : nullptr);
  }
  DiscipleChoice{}.Open();
  game.Await<HumanChooseCanvas>();
  game.Look("choose_nobody");
  EXPECT_TRUE(Says("没人可选：弟子都已选上、外出或在休息。"));
}

TEST(Picker, TheListLightsNoDotOnSomebodyElsesPage) {
  School game({.level = 3, .disciples = 3});
  const DiscipleList all = Roster();
  // The full affinity concerns the first two disciples only, while the page opened below belongs
  // to the third.
  RelationSystem::singleton()->AddAffinity(all[0]->OnlyID, all[1]->OnlyID, RelationSystem::full, true);
  game.Tap(game.RosterButton());
  game.Await<HumanChooseCanvas>();
  game.run(0.4);  // the rows look again while his page is still growing
  game.Tap(RowOf(all[2]), 0);
  EXPECT_FALSE(game.until([] { return RedDots::GetRedDotStatus(RedDotType::关系列表); }, 2));
}

TEST(Picker, ThePagesArrowsLeadThroughTheListAsItIsShown) {
  School game({.level = 3, .disciples = 5});
  game.Tap(game.RosterButton());
  auto& list = game.Await<HumanChooseCanvas>();
  for (const char* order : {"平时/排序", "排序方式/品质", "平时/方向"}) game.Tap(frame + order);
  // A copy, taken once the sorting and the direction are set, so that the walk is measured against
  // the order on screen.
  const DiscipleList shown = list.characterDatas();
  game.Tap(RowOf(shown[0]));
  const auto& page = game.Await<BodyDetailsCanvas>();
  DiscipleList reached{page.characterData};
  // The page stays the same object and only its characterData changes. The last disciple has no
  // next arrow, which ends the loop: five disciples make four turns and five entries.
  while (game.find("BodyDetailsCanvas/root/框/下一个")) {
    game.OnPage("框/下一个");
    reached.push_back(page.characterData);
  }
  EXPECT_EQ(reached, shown);
}

TEST(Picker, ADoubleTapOnTheCrossOfAPanelTurnsNoPage) {
  // Each entry holds a screen height, the buttons that lead to a panel, and the name of that panel
  // in the path to its cross.
  const std::tuple<int, std::vector<const char*>, const char*> panels[] = {
      {1920, {"觉醒"}, "觉醒"}, {2160, {"属性标题/洗练", "服用"}, "洗练确认"}};
  for (const auto& [height, way, panel] : panels) {  // on such a screen the page's arrow lies below its cross
    School game({.level = 3, .disciples = 2, .items = {{"根骨丹", 1}}, .screen = {1080, height}});
    game.Tap(game.RosterButton());
    const DiscipleList shown = game.Await<HumanChooseCanvas>().characterDatas();
    game.Tap(RowOf(shown[0]));
    const auto& page = game.Await<BodyDetailsCanvas>();
    for (const char* button : way) game.Tap(button);
    // The place is worked out while the panel is still open, because the second tap has to land on
    // the same spot after the first has closed it.
    const Vec2 cross = game.place(game.at(format("BodyDetailsCanvas/root/{0}/框/关闭", panel)));
    game.tap(cross), game.run(0.3), game.tap(cross), game.run(0.3);
    EXPECT_EQ(page.characterData, shown[0]) << panel;
  }
}

TEST(Picker, TheListStaysWhereItIsWhenSomebodyHasTakenPills) {
  School game({.level = 3, .disciples = 30, .items = {{"低级修为丹", 10}}});
  game.Tap(game.RosterButton());
  auto& list = game.Await<HumanChooseCanvas>();
  list.scrollView->setOffset({0, 300});
  game.run(0.5);
  game.Tap(RowOf(list.characterDatas()[10]));
  game.OnPage("框/页签/修行");
  for (const char* button : {"一键添加", "服用"}) game.Tap(button);
  // Shows that pills were really taken; otherwise an unmoved list would prove nothing.
  EXPECT_LT(Held("低级修为丹"), 10);
  game.OnPage("框/关闭");
  EXPECT_EQ(list.scrollView->offset().y, 300);
}

TEST(Picker, WhoWantsAnotherOneFindsTheListAsHeHasLeftIt) {
  School game({.level = 3, .disciples = 30});
  DiscipleChoice{.candidates = Roster}.Open();
  const HumanChooseCanvas& list = ScrollBackwards(game);
  DiscipleList shown = list.characterDatas();
  game.Tap(RowOf(shown[10]));
  // The newcomer is expected at the very end, although the list runs backwards: those already
  // shown keep their places and are not sorted again.
  shown.push_back(game.Recruit()->characterData());
  game.Tap("换一个");
  EXPECT_EQ(list.characterDatas(), shown) << "somebody was recruited on a page over his";
  EXPECT_EQ(list.scrollView->offset().y, 300);

  game.Tap(RowOf(shown[10]));
  // Those outside are shown in the same canvas, so 换一个 has to bring back the candidates of the
  // choice, now 31, and not what the canvas held last.
  BrowseOutsideDisciples();
  game.run(0.5);
  game.Tap(frame + "关闭");
  game.Tap("换一个");
  EXPECT_EQ(list.characterDatas().size(), shown.size()) << "those outside had taken its place";
}

TEST(Picker, WhoIsSentAwayLeavesTheOthersWhereTheyAre) {
  School game({.level = 3, .disciples = 30});
  BrowseDisciples();
  const HumanChooseCanvas& list = ScrollBackwards(game);
  DiscipleList shown = list.characterDatas();
  game.Tap(RowOf(shown[10]));
  game.OnPage("框/按钮/去留/遣返");
  game.OnPage("遣返/框/按钮/确定");
  // Only the dismissed one drops out of the expected order; the 29 others move up without being
  // rearranged.
  shown.erase(shown.begin() + 10);
  EXPECT_EQ(list.characterDatas(), shown);
  EXPECT_EQ(list.scrollView->offset().y, 300);
  EXPECT_TRUE(list.数量->text.starts_with("29/"));

  shown.push_back(game.Recruit()->characterData());
  game.TakeReward();
  EXPECT_EQ(list.characterDatas(), shown) << "somebody was recruited on a page over the list";
  EXPECT_EQ(list.scrollView->offset().y, 300);
}

TEST(Picker, SortsAndDismissesTheTickedOnes) {
  School game({.level = 3, .disciples = 6});
  const DiscipleList all = Roster();
  const auto special = game.Recruit(BodyManager::CreateSpecialHumanCharacterData("素女", 0))->characterData();
  // These two are the ones sent away at the end, and their quality accounts for the two 卓越通脉神丹
  // held after the restart.
  all[0]->角色的品质 = all[1]->角色的品质 = 角色品质::卓越;
  game.Tap(game.RosterButton());
  auto& list = game.Await<HumanChooseCanvas>();
  game.Tap(frame + "平时/排序");
  game.key("Escape");
  game.run(0.5);
  ASSERT_TRUE(list.isOpen) << "only the menu has closed";
  game.tapTwice(game.place(game.at(frame + "平时/排序")));
  game.Look("sort");
  // The first tap picks the order and closes the menu, so the second falls on whatever lay beneath
  // it and must not open a page.
  game.tapTwice(game.place(game.at(frame + "排序方式/品质")));
  game.run(0.5);
  EXPECT_FALSE(IsOpen<BodyDetailsCanvas>()) << "a disciple lay under the menu";
  EXPECT_EQ(list.RowAt(0)->characterData, special);
  game.Tap(frame + "平时/方向");
  // Six disciples and the special one make seven rows, so reversing the order moves the top row to
  // index 6.
  EXPECT_EQ(list.RowAt(6)->characterData, special);

  game.tapTwice(game.place(game.at(frame + "平时/遣返")));
  game.run(0.5);
  ASSERT_TRUE(game.find(frame + "勾选时")) << "the second half of a double tap lies on 取消";
  const Button& dismiss = *game.at(frame + "勾选时/确定").get<Button>();
  EXPECT_TRUE(dismiss.dim);
  game.Tap(RowOf(all[2]).遣返);
  EXPECT_FALSE(dismiss.dim);
  // Cancelling must also drop the tick on all[2]. If it survived, the batch below would take three
  // and leave four instead of five.
  game.Tap(frame + "勾选时/取消");
  game.Tap("批量遣返");
  for (const auto& disciple : {all[0], all[1], special}) game.Tap(RowOf(disciple).遣返);
  // The special disciple refuses the tick, so of the three tapped only two are dismissed: 7 - 2 =
  // 5.
  EXPECT_FALSE(RowOf(special).遣返->on);
  game.Look("tick");
  game.Tap("遣返选中");
  game.Await<GeneralSelectCanvas>();
  game.Tap("GeneralSelectCanvas/root/框/按钮/确定");
  game.Await<AwardItemsCanvas>();
  EXPECT_EQ(list.characterDatas().size(), 5u);

  // Checks that the dismissals and the refund outlast a restart and do not merely show in the open
  // list.
  game.Restart();
  EXPECT_EQ(Roster().size(), 5u);
  EXPECT_EQ(Held("卓越通脉神丹"), 2);
  EXPECT_EQ(SkillSystem::singleton()->Skills().size(), 2u);
}

TEST(Picker, TheLastDiscipleStays) {
  School game({.disciples = 2});
  // Tries to dismiss both: the first goes, and the second is refused because nobody else would be
  // left.
  for (const auto& disciple : Roster()) Dismiss(disciple, {});
  EXPECT_EQ(Roster().size(), 1u);
  EXPECT_EQ(game.LastTold(), "这是宗门最后一名弟子，无法遣返");
}

TEST(Picker, TheRefundIsHalfOfWhatWentInAndIsPaidOnce) {
  School game({.disciples = 2});
  const DiscipleRecord disciple = Roster()[0];
  disciple->角色的品质 = 角色品质::天道;
  disciple->AwakeningLevel = 2;
  disciple->stage.stageNum = 境界::筑基期;
  disciple->stage.level = 4;
  // Together 250 + 300 + 400 + 500 = 1450, of which half, 725, counts towards the refund.
  disciple->stage.exp = 250;  // and 300 + 400 + 500
  const ItemList expected{
      {"普通修为丹", 1}, {"低级修为丹", 2}, {"传奇通脉神丹", 1}, {"普通通脉神丹", 5}, {"优秀通脉神丹", 4}};
  const auto refund = 计算弟子遣返的返还材料(*disciple);
  EXPECT_EQ(refund.items, expected);

  BrowseDisciples();
  auto& list = game.Await<HumanChooseCanvas>();
  game.Tap(RowOf(disciple));
  game.Await<BodyDetailsCanvas>();
  game.OnPage("框/按钮/去留/遣返");
  // Closing the panel instead of confirming sends nobody away.
  game.OnPage("遣返/框/按钮/关闭");
  EXPECT_EQ(Roster().size(), 2u);
  game.OnPage("框/按钮/去留/遣返");
  game.Look("dismiss");
  game.OnPage("遣返/框/按钮/确定");
  EXPECT_EQ(list.characterDatas().size(), 1u);
  // The same disciple with the same refund a second time: the call reports failure, and the count
  // stays at 5 where a second payment would make 10.
  EXPECT_FALSE(Dismiss(disciple, refund));
  EXPECT_EQ(Held("普通通脉神丹"), 5);
}

TEST(Picker, WhoWaitsOutsideComesInWhenThereIsRoom) {
  School game({.disciples = 1});
  const auto roster = BodyManagerES::singleton();
  const auto guest = BodyManager::CreateBodyCharacterData();
  roster->AddCharacterData(guest, BodyList::Outside, true);
  // One disciple is already in, so a limit of 1 means full. Raising it to 2 later makes room while
  // the same page stays open.
  roster->esData().MaxBodyCount = 1;
  BrowseOutsideDisciples();
  auto& list = game.Await<HumanChooseCanvas>();
  game.Tap(RowOf(guest));
  game.Await<BodyDetailsCanvas>();
  game.OnPage("框/按钮/去留/招收");
  EXPECT_EQ(game.TakeTold(), "活动弟子人数已达上限");
  roster->esData().MaxBodyCount = 2;
  game.OnPage("框/按钮/去留/招收");
  const Body* newcomer = BodyManager::FindPlayerBody(guest->OnlyID);
  ASSERT_TRUE(newcomer);
  // The guest was the only one outside, so taking him in empties the list.
  EXPECT_TRUE(list.characterDatas().empty());
  game.Look("nobody");
  // He already has a body, but it stays inactive as long as the list is open and appears once the
  // list has gone.
  EXPECT_FALSE(newcomer->object().active()) << "nobody would see him climb";
  list.Back();
  game.run(0.5);
  EXPECT_TRUE(newcomer->object().active());
}

TEST(Picker, BothListsSwitchBetweenWorkAndRest) {
  School game({.disciples = 6});
  const DiscipleRecord disciple = Roster()[0];
  HumanManagementCanvas::Present(CanvasType::PopUpPanel);
  game.Await<HumanManagementCanvas>();
  const auto rows = HumanManagementCanvas::singleton()->object().allBelow<HumanManagementUnitUI>();
  game.Tap(Widget(rows[0]).At("开关"));
  // A resting disciple has no body in the world, which is how both halves of this test tell rest
  // from work.
  EXPECT_FALSE(BodyManager::FindPlayerBody(disciple->OnlyID));
  game.Look("management");
  game.Tap("HumanManagementCanvas/root/框/关闭");

  HumanChooseCanvas::Present(CanvasType::PopUpPanel, WhoIsListed(Roster), HumanChooseCanvas::BodyOnClick{},
                             Callback<void()>{}, DisciplePickerMode::弟子活动);
  game.Await<HumanChooseCanvas>();
  game.Look("activity");
  EXPECT_EQ(RowOf(disciple).workingHintText->text, "休息中");
  game.Tap(RowOf(disciple).workingParent);
  EXPECT_TRUE(BodyManager::FindPlayerBody(disciple->OnlyID));
}

TEST(Picker, TheCardOfASlotAnswersOnceOrNotAtAll) {
  School game({.disciples = 1});
  std::string story;
  // Both callbacks write to one string, so it records which of them answered, how often and in
  // what order.
  const SlotMenu menu{{&game, [&] { story += "change "; }}, {&game, [&] { story += "unload "; }}};
  auto open = [&] {
    menu.Open(game.RosterButton(), Roster()[0], false);
    game.Await<HumanSimpleDetailCanvas>();
  };
  open();
  game.Look("slot");
  // A tap beside the buttons must add nothing to the story.
  game.Tap(Vec2{900, 1200});
  // The card is opened afresh for each button. 详情 leads to the details page and calls neither
  // callback, hence only two words in the story.
  for (const char* button : {"换人", "撤下", "详情"}) open(), game.Tap(button);
  game.Await<BodyDetailsCanvas>();
  EXPECT_EQ(story, "change unload ");
}

TEST(Picker, ALongListHasCardsOnlyForWhatIsInView) {
  School game({});
  DiscipleList many(200);
  for (auto& disciple : many) disciple = BodyManager::CreateBodyCharacterData();
  // The lambda holds its own copy of the 200 records, which were created without being added to
  // the roster.
  HumanChooseCanvas::Present(CanvasType::PopUpPanel, WhoIsListed{unowned, [=] { return many; }},
                             HumanChooseCanvas::BodyOnClick{}, Callback<void()>{}, DisciplePickerMode::选择战斗);
  auto& list = game.Await<HumanChooseCanvas>();
  game.Look("many");
  // Zero is the bottom end, so the last row, 199, must now have a card and row 0 must have lost
  // its own.
  list.scrollView->setNormalized({0, 0});
  game.run(0.1);
  ASSERT_TRUE(list.RowAt(199));
  EXPECT_EQ(list.RowAt(199)->characterData, list.characterDatas().back());
  EXPECT_FALSE(list.RowAt(0));
  EXPECT_LE(list.units.Count(), 24);
}
