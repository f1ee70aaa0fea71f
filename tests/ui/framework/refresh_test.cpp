/*
 * Checks that a page shows current data once the window over it has closed. A table gives for each
 * page a way to open it and a function for the words it ought to show at that moment. One loop
 * plays the same steps for every entry: open the page, cover it with a message, change the data
 * behind it, close the message and look for the new words. All entries share one sect, so the
 * changes pile up from round to round.
 */
#include "buildings/building.h"
#include "devtools/testing/played_sect.h"
#include "disciples/character_data.h"
#include "disciples/raising/raising.h"
#include "economy/draws/windows/reveal_canvases.h"
#include "economy/pass/windows/pass_task_canvas.h"
#include "economy/shops/shop_system.h"
#include "economy/shops/windows/shop_default_canvas.h"
#include "engine/text/text.h"
#include "modes/hub/windows/quest_canvas.h"
#include "notices/pass_tasks.h"
#include "sect/sect_basilica_system.h"
#include "ui/battle/team_select_canvas.h"
#include "ui/buildings/halls/travel_door_canvas.h"
#include "ui/buildings/halls/xi_ge_canvas.h"
#include "ui/disciples/books/skill_choose_canvas.h"
#include "ui/framework/general_dialogs.h"
#include "ui/kit/disciple_texts.h"

// Finds the words inside longer texts too. That is why the tasks and challenges below enclose
// their number in > and <: a bare 3 would also be found in 30.
static bool ShowsWords(const std::string& words) {
  return std::ranges::any_of(allInScene<Text>(), [&](Text* text) { return text->text.find(words) != words.npos; });
}

TEST(Refresh, APageShowsWhatHasChangedBehindTheWindowOverIt) {
  PlayedSect game({.level = 6, .buildings = {"灵树", "哨阁", "委托板"}, .disciples = 3});
  const DiscipleList all = Roster();
  const DiscipleRecord free = all[0], sentry = all[1], gardener = all[2];
  // The three disciples get different places, so that the pages of posts, sentries and workshop
  // each have someone to name.
  game.Find("哨阁")->Assign(0, *game.WorkerOf(1));
  game.Find("灵树")->Assign(0, *game.WorkerOf(2));
  SectBasilicaSystem::singleton()->SetPost(1, 0, free.get());
  const Books::Book book = Books::InSlot(free, Books::basicSlot).skillData;
  const 商品& goods = ShopSystem::singleton()->shoppingSo->高级商店.at(1).list.at(0);

  // The name is captured by value because the returned function runs after this call has ended and
  // its parameter is gone.
  const auto enter = [&](const char* building) { return [&, building] { game.Find(building)->EnterInteraction(); }; };
  const auto formTeam = [&] {
    TeamSelectCanvas::Present(CanvasType::FullPanel, TeamRequest{.battleType = BattleType::主线});
    game.Await<TeamSelectCanvas>().Put(free->OnlyID);
  };
  const auto formSquad = [&] {
    enter("委托板")();
    TravelDoorUnitUI& card = *game.Await<TravelDoorCanvas>().units[0];
    card.GetOnClick();
    card.BodySet(0, free, true);
  };
  const auto draw = [&] {
    ShowHumanCardCanvas::Present(CanvasType::PopUpPanel, std::vector{抽卡奖励{.characterData = free}},
                                 Callback<void()>{});
    game.Await<ShowHumanCardCanvas>().units[0]->ShowOnClick();
  };
  struct {
    const char* page;
    std::function<void()> open;
    // A function and not a string, as it is asked once before the change and again after it.
    std::function<std::string()> words;
  } cases[] = {
      {"shop", [] { ShopDefaultCanvas::Present(CanvasType::FullPanel, 3); },
       [&] { return format("库存：{0}", ShopSystem::singleton()->Left(goods)); }},
      {"bag", [&] { game.Tap("藏宝阁"); }, [] { return toText(Held("灵木")); }},
      {"tasks", [] { TXZTaskCanvas::Present(CanvasType::PopUpPanel, TXZTimeType::每日任务); },
       [] { return format(">{0}<", TongXingZhengTaskSystem::singleton()->GetCount("收获60份物产")); }},
      {"challenges", [] { QuestCanvas::Present(CanvasType::FullPanel); },
       [] { return format(">{0}<", Held("挑战令")); }},
      {"team", formTeam, [&] { return StageText(free->stage); }},
      {"squad", formSquad, [&] { return free->BodyName; }},
      {"couple", [&] { XiGeCanvas::Present(CanvasType::FullPanel, free, nullptr); }, [&] { return free->BodyName; }},
      {"drawn", draw, [&] { return free->BodyName; }},
      {"posts", enter("宗门大殿"), [&] { return free->BodyName; }},
      {"sentries", enter("哨阁"), [&] { return sentry->BodyName; }},
      {"workshop", enter("灵树"), [&] { return gardener->BodyName; }},
      {"roster", [] { BrowseDisciples(); }, [&] { return gardener->BodyName; }},
      {"shelf", [] { SkillChooseCanvas::OpenLibrary(); }, [&] { return format("等级{0}", book->upgrade); }},
  };
  // Counts from 3 in the first round to 15 in the last, so levels and holdings differ from those
  // of the round before.
  for (int round = 2; const auto& it : cases) {
    SCOPED_TRACE(it.page);
    it.open();
    game.run(1);
    const std::string before = it.words();
    EXPECT_TRUE(ShowsWords(before));
    GeneralMessageCanvas::Present(CanvasType::PopUpPanel, "", "", Callback<void()>{});
    auto& above = game.Await<GeneralMessageCanvas>();
    // The old name remains part of the new one, so finding the old would prove nothing; the search
    // further down is for the longer name.
    for (const DiscipleRecord& disciple : all) Raising::Rename(*disciple, disciple->BodyName + "改");
    free->stage.level = book->upgrade = ++round;
    Hold("灵木", 100 + round), Hold("挑战令", round);
    ShopSystem::singleton()->Count(goods, 1);
    PassTasks::InvokeTask(TXZTaskType::领取生产物品);
    above.Close();
    game.run(0.1);
    // Makes sure that the change reached the data. Without it, a page that was never refreshed
    // could pass the next check with its old words.
    EXPECT_NE(it.words(), before);
    EXPECT_TRUE(ShowsWords(it.words())) << it.words();
    game.CloseWindows();
  }
}
