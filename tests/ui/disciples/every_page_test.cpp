// The windows with all that the content can put into them.
#include "battle/skill.h"
#include "data/items/player_item_data.h"
#include "data/tables/data_manager.h"
#include "data/tables/game_config.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/skill_system.h"
#include "economy/draws/windows/draw_canvases.h"
#include "economy/shops/shop_system.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "school.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "sect/tech_tree.h"
#include "ui/disciples/books/skill_detail_canvas.h"
#include "ui/disciples/details/stage_panel.h"
#include "ui/disciples/details/tab_panels.h"
#include "ui/kit/tooltips.h"
#include "world/units/body_kinds.h"

TEST(EveryBook, HasItsCellAndBothPages) {
  School game({.disciples = 1});
  // Books above quality 4 are taken in even if they cannot be drawn, so the exclusive ones get
  // their cell too.
  for (const Skill* skill : PrefabManager::skills)
    if (skill->能否被抽取 || skill->quality > 4) SkillSystem::singleton()->AddSkillData(skill->object().name, 1, false);
  SkillChooseCanvas::OpenLibrary();
  auto& shelf = game.Await<SkillChooseCanvas>();
  for (int kind = 0; kind < 3; ++kind) {
    shelf.ChooseSkillTypeOnClick(kind);
    EXPECT_FALSE(shelf.currentShowDatas().empty());
    // Twelve books fill a page, and the step is made once for each begun dozen. With 13 books that
    // is two steps, the second of them from the last page, where there is nothing further.
    for (size_t seen = 0; seen < shelf.currentShowDatas().size(); seen += 12) shelf.NextPage();
  }
  const auto library = 打开选择技能界面的入口::功法库查看技能;
  SkillDetailCanvas::Present(CanvasType::PopUpPanel, library, Books::All().at(0), Callback<void()>{});
  auto& page = game.Await<SkillDetailCanvas>();
  for (const Books::Place& book : Books::All()) {
    page.Show(library, book, {});
    // A brace left in the description means that a placeholder was not filled in.
    EXPECT_EQ(page.功法描述->text.find('{'), std::string::npos) << book.skillData->skillName;
    EXPECT_EQ(Books::LevelCost(*book.skillData, 2).items().size(), 2u) << book.skillData->skillName;
    page.SetShowType(2);
  }
}

TEST(EverySpecialDisciple, HasHisPageHisPillAndHisBooks) {
  School game({.disciples = 1});
  auto& page = game.OpenPage(Roster()[0]);
  // The buttons belong to the page and stay the same while it shows one disciple after another.
  // None may be dim for an ordinary disciple, or the check for the special ones would prove
  // nothing.
  const std::array refusing{page.遣返按钮, page.换装按钮, page.proipertyPanel->洗炼Btn};
  EXPECT_TRUE(std::ranges::none_of(refusing, &Button::dim));
  int exclusive = 0;
  for (const SpecialHuman* special : PrefabManager::specialHumans) {
    const DiscipleRecord disciple = BodyManager::CreateSpecialHumanCharacterData(special->object().name, 0);
    for (int tab = 0; tab < 4; ++tab) page.Show(static_cast<ShowFlag>(tab), disciple, true);
    EXPECT_TRUE(std::ranges::all_of(refusing, &Button::dim));
    EXPECT_EQ(Raising::需要消耗的材料(*disciple).name, disciple->BodyName + "通脉神丹");
    for (const Books::Book& book : Books::HeldBy(*disciple)) {
      // Books up to quality 4 have no owner, so the check is for those above.
      if (book->GetQuality() <= 4) continue;
      EXPECT_EQ(Books::ExclusiveOwner(*book), disciple->BodyName);
      ++exclusive;
    }
  }
  // Without this the test would also pass if no special disciple held a book of his own.
  EXPECT_GT(exclusive, 0);
}

TEST(WhatADiscipleNeeds, IsFoundWhereATapOnItSays) {
  // The three names in the first set count as brought without appearing in any award list.
  std::set<std::string> brought{"灵石", "声望", "修为"}, packed;
  School game({.disciples = 1});
  for (const auto& [grade, commission] : GameConfig::gameConfigSo().randomConfigDict)
    for (const auto& award : commission.awardList) brought.insert(award.ItemSo->Name);
  for (const auto& shelf : ShopSystem::singleton()->shoppingSo->礼包商店)
    for (const 礼包& pack : shelf.list)
      for (const auto& [name, count] : ItemList(pack.物品列表)) packed.insert(name);

  // She is not recruited, so the page and its sources must also work for a disciple outside the
  // sect.
  const DiscipleRecord disciple = BodyManager::CreateSpecialHumanCharacterData("素女", 0);
  game.OpenPage(disciple);
  game.OnPage("框/按钮/平时/觉醒");
  game.OnPage("觉醒/框/神丹");
  auto& sources = game.Await<ShowWhereToGetItCanvas>();
  game.Look("sources");
  EXPECT_EQ(sources.nameText->text, "素女通脉神丹");
  for (const auto& [name, list] : sources.unitData) {
    // Names without an item entry are passed over, since the two checks below are about items.
    if (!PlayerItemData::HasItemSO(name)) continue;
    for (const auto& source : list) {
      // A source that points to the board or to the packs must be borne out by their tables, or
      // the tap would lead the player to a place that does not have the item.
      if (source.tipType == TipType::委托板) EXPECT_TRUE(brought.contains(name)) << name;
      if (source.tipType == TipType::商城礼包) EXPECT_TRUE(packed.contains(name)) << name;
    }
  }
  game.Tap("前往");
  EXPECT_TRUE(game.Opens<DrawHumanCanvas>()) << "who comes again brings his pill";
}

TEST(Pills, AndBreakthroughsLeadThroughEveryRealm) {
  School game({.disciples = 1, .traits = false});
  const DiscipleRecord disciple = Roster()[0];
  // High enough that the stone does not hold back any breakthrough on the way to realm 10.
  KingdomManager::singleton()->kingdomMgrData.kingdomLevel = 20;
  for (const StageItemConfig& pill : DataManager::StageItemConfigData) Give(pill.ID, 9999);
  auto& page = game.OpenPage(disciple);
  game.OnPage("框/页签/修行");
  for (int realm = 1; realm <= 10; ++realm) {
    // The toast is read only if the check fails, and then tells why the last breakthrough was
    // refused.
    ASSERT_EQ(static_cast<int>(disciple->stage.stageNum), realm) << game.TakeTold();
    const float attack = disciple->Attack();
    page.stagePanel->AutoAddItemOnClick();
    // Compared exactly and not within a tolerance, because choosing pills must leave the record
    // untouched until they are swallowed.
    EXPECT_EQ(disciple->Attack(), attack) << "the preview changes nothing";
    page.stagePanel->UseAllItemOnClick();
    ASSERT_TRUE(disciple->stage.CurrentStageIsMaxLevelAndExpMax());
    EXPECT_EQ(page.stagePanel->stageMax->find("突破")->get<Button>()->dim, realm == 10);
    // The materials are given in realm 10 as well, so that the last refusal comes from the realm
    // and not from a shortage.
    for (const auto& [name, count] : Raising::BreakthroughCost(disciple->stage)) Give(name, count);
    page.stagePanel->AddStageNumOnClick();
  }
  EXPECT_EQ(game.TakeTold(), "已最大等级");
  game.Look("last_realm");
}

TEST(Pills, NoLargeOneIsWastedWhereSmallOnesDo) {
  School game({.disciples = 1, .items = {{"中级修为丹", 1}, {"低级修为丹", 20}}, .traits = false});
  PillTray tray(Roster()[0]);
  tray.FillUp();
  // A small pill brings 100, so nine of them cover the 850 and the medium one stays in the store.
  EXPECT_EQ(tray.Chosen("中级修为丹"), 0);
  EXPECT_EQ(tray.Chosen("低级修为丹"), 9) << "850 to go";
  // Eight small pills bring 800 and fall 50 short, so now the medium one is needed.
  Hold("低级修为丹", 8);
  PillTray last(Roster()[0]);
  last.FillUp();
  EXPECT_EQ(last.Chosen("中级修为丹"), 1);
}

TEST(Pills, ThoseThatTrainingHasSparedGoBackToTheStore) {
  School game({.disciples = 1, .items = {{"中级修为丹", 1}, {"低级修为丹", 20}}, .traits = false});
  const DiscipleRecord disciple = Roster()[0];
  auto& page = game.OpenPage(disciple);
  game.OnPage("框/页签/修行");
  page.stagePanel->AutoAddItemOnClick();
  // Training goes on while nine pills lie on the tray. It leaves 400 of the 850, so four pills are
  // enough and five must go back.
  disciple->stage.AddExp(450, true, disciple.get());
  // Gives the open page time to notice the training before the pills are swallowed.
  game.run(1.1);
  page.stagePanel->UseAllItemOnClick();
  EXPECT_TRUE(disciple->stage.CurrentStageIsMaxLevelAndExpMax());
  EXPECT_EQ(Held("低级修为丹"), 20 - 4) << "850 to go were 9 pills, 400 are 4";
}

TEST(Pills, ResearchMakesThemStronger) {
  School game({.disciples = 1, .items = {{"低级修为丹", 1}}, .traits = false});
  SectBasilicaSystem::singleton()->GetTechNodeNodeData(科技树类型::弟子培养, "修为丹药提升效率提升")->currentLevel = 5;
  PillTray tray(Roster()[0]);
  tray.FillUp();
  ASSERT_TRUE(tray.Swallow());
  EXPECT_EQ(Roster()[0]->stage.level, 4);
  // The pill brings 125 instead of 100. Levels 1 to 4 take 20, 30 and 40 of it, and 35 remain.
  EXPECT_EQ(Roster()[0]->stage.exp, 125 - (20 + 30 + 40));
}
