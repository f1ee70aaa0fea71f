/*
 * Drives the disciple page and the windows around it by taps, presses and typing, and compares the
 * screen with the disciple's record, the store and the saved game. Most tests set up a School,
 * change records or stocks behind the open page, and then let time pass so that the page can
 * follow. Paths are either relative to the page, through OnPage, or complete, through find and at.
 * Short waits between taps are part of what is tested: they decide whether a tap counts as the
 * second half of a double tap. After a restart or a change of fate the record is a new object, so
 * it has to be fetched again.
 */
#include "battle/fight/enemy_manager.h"
#include "battle/skill.h"
#include "core/developer.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/looks/skin_system.h"
#include "disciples/raising/bonds.h"
#include "disciples/raising/books.h"
#include "disciples/relation_system.h"
#include "disciples/skill_system.h"
#include "disciples/traits.h"
#include "engine/assets/resources.h"
#include "engine/draw/target.h"
#include "engine/figures/figure.h"
#include "engine/particles/particles.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "engine/world/scenes.h"
#include "school.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "services/sdk_manager.h"
#include "ui/disciples/details/overlays.h"
#include "ui/disciples/details/tab_panels.h"
#include "ui/disciples/looks/new_baby_canvas.h"
#include "ui/disciples/looks/wardrobe.h"
#include "ui/disciples/picker/human_choose_canvas.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/general_dialogs.h"
#include "ui/framework/pop_msg_panel.h"
#include "ui/hud/main_canvas.h"
#include "ui/kit/name_field.h"
#include "ui/kit/red_dot_ui.h"
#include "ui/kit/tooltips.h"
#include "world/units/body.h"
#include "world/units/body_kinds.h"

namespace {

const std::string page = "BodyDetailsCanvas/root/";

// Returns the record that the recruited unit carries, so later checks see what the unit in the
// sect uses.
DiscipleRecord Join(School& game, BodyType sex) {
  return game.Recruit(BodyManager::CreateBodyCharacterData(sharedRandom(), sex))->characterData();
}

// Sleeves and wings hide neither the left nor the right edge of the frame that they are shown in.
void ExpectInsideTheirFrames(const Object& list) {
  const auto figures = list.allBelow<Figure>();
  // The screen is taken with the figures and again without them. A pixel that differs between the
  // two is one that a figure covers, whatever the background.
  const Bitmap filled = Screen::image();
  for (Figure* figure : figures) figure->object().setActive(false);
  const Bitmap empty = Screen::image();
  // Shown again, since the tests go on using the same window.
  for (Figure* figure : figures) figure->object().setActive(true);

  for (Figure* figure : figures) {
    const Rect& frame = figure->object().getAbove<Image>()->rect();
    // Three pixels inwards, to keep the samples off the outermost rim of the frame.
    const Vec2 inset{3, 3};
    const Vec2 low = frame.toScreen(frame.area().min) + inset, high = frame.toScreen(frame.area().max) - inset;
    int hidden = 0;
    // Walks down two columns, one at each side; a figure that is wide in the middle is caught
    // there, while top and bottom are not looked at.
    for (int y = toInt(low.y); y < toInt(high.y); ++y)
      for (const int x : {toInt(low.x), toInt(high.x)}) {
        // Screen heights count upwards and the rows of the picture downwards. With a height of
        // 2340, y = 2340 is row 0 and y = 1 is row 2339.
        const auto pixel = static_cast<size_t>((empty.size.y - y) * empty.size.x + x);
        hidden += filled.pixels.at(pixel) != empty.pixels.at(pixel);
      }
    EXPECT_LT(hidden, 4) << figure->object().path();  // one may only be rounded otherwise
  }
}

}  // namespace

TEST(Page, NamesAreChecked) {
  School game({.disciples = 1});
  const DiscipleRecord disciple = Roster()[0];
  game.OpenPage(disciple);
  // The first name has five characters and stays whole; the second has six and loses the last. The
  // blank is refused and leaves the name of the row before, so the order of the rows matters.
  // Markup is accepted as ordinary characters.
  const std::tuple<const char*, const char*, const char*> cases[] = {{"ab云清瑶", "ab云清瑶", ""},
                                                                     {"abc云清瑶", "abc云清", ""},
                                                                     {" ", "abc云清", "请输入名字"},
                                                                     {"<b>云", "<b>云", ""}};
  for (const auto& [typed, name, toast] : cases) {
    game.OnPage("框/改名");
    game.Write(typed);
    EXPECT_EQ(disciple->BodyName, name);
    EXPECT_EQ(game.TakeTold(), toast);
  }
  // The label must hold the escaped form, or the typed tag would be taken as formatting and not be
  // seen.
  EXPECT_TRUE(game.TextAt(page + "框/名字").starts_with(escapeText("<b>云")));
  game.OnPage("框/关闭");

  game.OpenPage(game.Recruit(BodyManager::CreateSpecialHumanCharacterData("素女", 0))->characterData());
  game.Look("special");
  game.OnPage("框/像/灵根");
  EXPECT_TRUE(game.TakeTold().ends_with("灵根"));
  game.OnPage("框/兵器/注");
  EXPECT_TRUE(game.TakeTold().ends_with("类功法)"));
  EXPECT_FALSE(game.find(page + "框/改名"));
  game.OnPage("框/属性/属性标题/洗练");
  EXPECT_EQ(game.TakeTold(), "天道弟子无法洗练");
}

TEST(Page, WhoQuitsWhileHeTypesANameHasGivenNone) {
  School game({.disciples = 1});
  const std::string name = Roster()[0]->BodyName;
  game.OpenPage(Roster()[0]);
  game.OnPage("框/改名");
  // The character stands in the field but is not confirmed, so the restart falls into the middle
  // of the edit.
  game.type("云");
  game.Restart();
  EXPECT_EQ(Roster()[0]->BodyName, name);
}

TEST(Page, EveryRolledNameIsOneThatAPlayerMayType) {
  GameWithContent game;
  // Both given names of each row are tried behind a surname of two characters, so they must still
  // fit with that in front.
  for (const HumanName& name : DataManager::HumanNameData)
    for (const std::string& given : {name.Man, name.Woman})
      EXPECT_TRUE(NameField::IsValidInput("欧阳" + given)) << given;
}

TEST(Page, OnlyASpecialDiscipleHasAPainting) {
  School game({.disciples = 1});
  for (const std::string name : {"素女", "金蝉子", "白泽仙子", "青莲剑客", "烈阳子", "玄冥老人"}) {
    const DiscipleRecord hero = BodyManager::CreateSpecialHumanCharacterData(name, 0);
    const BodyDetailsCanvas& shown = game.OpenPage(game.Recruit(hero)->characterData());
    EXPECT_TRUE(shown.painting->object().active()) << name;
    EXPECT_EQ(shown.painting->picture, Resources::load<Picture>("portraits/" + name + "_立绘"));
    game.run(0.4);
    game.OnPage("框/关闭");
  }
  // The same page has just shown six paintings. The ordinary disciple must find the painting
  // hidden and the figure at its normal scale.
  const BodyDetailsCanvas& shown = game.OpenPage(Roster()[0]);
  EXPECT_FALSE(shown.painting->object().active());
  EXPECT_EQ(shown.skeletonUI->object().localScale().x, 1);
}

TEST(Page, ABeastDoesNotKeepTheLooksOfWhoeverWasShownBefore) {
  School game({.disciples = 1});
  game.OpenPage(Roster()[0]);
  game.OnPage("框/关闭");
  // The wolf is made by EnemyManager and is no disciple of the sect, yet the page has to show its
  // figure in place of the previous one.
  const auto wolf =
      EnemyManager::CreateRandomCharacterData(*PrefabManager::enemies["灰狼"], 境界::炼气期, 1, 灵根Type::金);
  EXPECT_EQ(game.OpenPage(wolf).skeletonUI->data()->assetName(), "灰狼");
}

TEST(Page, APillThatIsTakenBackLiesWhereItLay) {
  School game({.disciples = 1, .items = {{"普通修为丹", 1}, {"低级修为丹", 2}}});
  game.OpenPage(Roster()[0]);
  game.OnPage("框/页签/修行");
  // The path leads to the first pill on each shelf, so one pill goes onto the tray and comes back.
  // The first entry must then read 1; a 2 would mean that the other kind had moved to the front.
  for (const char* shelf : {"库房", "要服"}) game.OnPage(format("框/修行/修炼/{0}/内容/丹药", shelf));
  EXPECT_EQ(game.TextAt(page + "框/修行/修炼/库房/内容/丹药/数量/text"), "1");
}

TEST(Page, PillsThatWereBoughtOnAPageAboveLieOnTheShelf) {
  School game({.disciples = 1});
  game.OpenPage(Roster()[0]);
  game.OnPage("框/页签/修行");
  game.OnPage("框/按钮/平时/觉醒");
  game.OnPage("觉醒/框/神丹");
  game.Await<ShowWhereToGetItCanvas>();
  // The pills arrive while another window covers the page, so the shelf has to be filled anew when
  // that window closes.
  Give("低级修为丹", 20);  // where a source has led
  game.Tap("ShowWhereToGetItCanvas/root/框/关闭");
  EXPECT_EQ(game.TextAt(page + "框/修行/修炼/库房/内容/丹药/数量/text"), "20");
}

TEST(Page, PillsLeadToABreakthroughThatTheStoneAllows) {
  School game({.disciples = 1, .items = {{"低级修为丹", 30}}, .traits = false});
  const DiscipleRecord disciple = Roster()[0];
  game.OpenPage(disciple);
  game.OnPage("框/页签/修行");
  const auto swallow = game.at(page + "框/修行/修炼/按钮/服用").get<Button>();
  EXPECT_TRUE(swallow->dim) << "nothing is on the tray";
  // Holding the finger down keeps adding pills: three in 0.75 seconds. Tapping one on the tray
  // puts it back, which leaves 28 of 30 on the shelf.
  game.press(game.place(game.at(page + "框/修行/修炼/库房/内容/丹药")));
  game.run(0.75);
  game.release();
  game.frame();
  EXPECT_EQ(game.TextAt(page + "框/修行/修炼/要服/内容/丹药/数量/text"), "3");
  game.OnPage("框/修行/修炼/要服/内容/丹药");
  EXPECT_EQ(game.TextAt(page + "框/修行/修炼/库房/内容/丹药/数量/text"), "28");
  game.Tap("一键添加");
  EXPECT_FALSE(swallow->dim);
  game.Look("pills");
  // The talent appears after the tray has been filled, so the refusal must come at swallowing and
  // leave all 30 pills in the store.
  disciple->talents = {"灵力丧失"};
  game.Tap("服用");
  EXPECT_EQ(game.TakeTold(), "资质【灵力丧失】导致该弟子无法提升修为");
  EXPECT_EQ(Held("低级修为丹"), 30);
  disciple->talents.clear();
  const Vec2 at = game.place(swallow->object());
  // The first tap fills the realm and the breakthrough comes up under the finger. If the second
  // tap reached it, the missing wood would be reported.
  game.tap(at), game.run(0.2), game.tap(at), game.run(0.2);
  EXPECT_EQ(game.TakeTold(), "") << "the second half of a double tap tries the breakthrough";
  EXPECT_EQ(Held("低级修为丹"), 21);  // the realm takes 850

  // One short of the 20 that are needed. With the last one given, the next obstacle shows, so the
  // materials are checked before the stone.
  Hold("灵木", 19);
  game.OnPage("框/修行/突破/突破");
  EXPECT_EQ(game.TakeTold(), "灵木不足");
  game.Look("breakthrough");
  Give("灵木", 1);
  game.OnPage("框/修行/突破/突破");
  EXPECT_EQ(game.TakeTold(), "无法突破：请升级宗门守护石至2级");
  KingdomManager::singleton()->kingdomMgrData.kingdomLevel = 2;
  // Read before the breakthrough, since the panel then makes way; the health he really gets must
  // match it to the last digit shown.
  const std::string promised = game.TextAt(page + "框/修行/突破/数值/生命/之后");
  const Particles& goldLeaf = *game.at(page + "框/修行/横幅/突破光/屑").get<Particles>();
  // Must be still beforehand, or the check after the breakthrough would prove nothing.
  EXPECT_FALSE(goldLeaf.playing());
  game.OnPage("框/修行/突破/突破");
  EXPECT_TRUE(goldLeaf.playing());
  EXPECT_EQ(game.TextAt(page + "框/境界/字"), "筑基期1层");
  EXPECT_EQ(toText(disciple->Health, "F0"), promised);
  // The wood is gone after the success, so the refusal over the stone had not touched it.
  EXPECT_EQ(Held("灵木"), 0);
}

TEST(Page, FollowsWhoTrainsAndHealsWhileItIsOpen) {
  School game({.disciples = 1, .traits = false});
  const DiscipleRecord disciple = Roster()[0];
  game.OpenPage(disciple);
  // Written straight into the record, without telling the page. A little over a second later the
  // page has to show it by itself.
  disciple->Health = 10;
  game.run(1.1);
  EXPECT_TRUE(game.TextAt(page + "框/属性/数值/生命/值").starts_with("10/"));
  game.OnPage("框/页签/修行");
  disciple->stage.AddExp(disciple->stage.maxExp(), true, disciple.get());
  game.run(1.1);
  EXPECT_EQ(disciple->stage.level, 2);
  EXPECT_TRUE(Says("炼气期2层"));
  // The old label must be gone as well, since finding the new text somewhere does not prove that
  // the old one was replaced.
  EXPECT_FALSE(Says("炼气期1层"));
  // Far more than the realm can hold; the page must offer the breakthrough instead of counting on.
  disciple->stage.AddExp(100'000, true, disciple.get());
  game.run(1.1);
  EXPECT_TRUE(game.find(page + "框/修行/突破/突破"));
}

TEST(Page, AwakeningAndRerollsArePaidOnce) {
  School game({.level = 3, .disciples = 1, .items = {{"传奇通脉神丹", 3}, {"根骨丹", 2}}});
  const DiscipleRecord disciple = Roster()[0];
  disciple->角色的品质 = 角色品质::天道;  // without a pill of his own
  // One step below the top: the first tap awakens him for two pills, and the second is refused
  // because the level is full. The one pill left shows that he paid once.
  disciple->AwakeningLevel = 4;
  SectBasilicaSystem::singleton()->SetPost(1, 0, disciple.get());
  auto& window = game.OpenPage(disciple);
  game.Look("page");
  for (const std::string value : {"攻击", "职位"}) {
    game.OnPage("框/属性/数值/格/" + value + "/值");
    game.Await<ShowMsgCanvas>();
    game.Look("tip" + value);
    game.Tap(Vec2{20, 20});
  }
  // Taps an icon and returns the item whose sources are then shown. The name is copied before the
  // window closes, because the label belongs to that window.
  const auto askedFor = [&](Widget icon) {
    game.Tap(icon);
    const std::string item(game.Await<ShowWhereToGetItCanvas>().nameText->text);
    game.Tap("ShowWhereToGetItCanvas/root/框/关闭");
    return item;
  };
  game.OnPage("框/按钮/平时/觉醒");
  game.Look("awaken");
  EXPECT_EQ(askedFor(window.awakeningPanel->消耗材料图标), "传奇通脉神丹");
  for (int i = 0; i < 2; ++i) game.OnPage("觉醒/框/觉醒");
  EXPECT_EQ(game.TakeTold(), "觉醒等级已满");
  EXPECT_TRUE(window.觉醒按钮->get<Button>()->dim && window.awakeningPanel->btn->dim);
  EXPECT_EQ(Held("传奇通脉神丹"), 1);
  window.ShowOnClick(static_cast<int>(ShowFlag::修行));
  game.Tap(Vec2{20, 20});

  game.OnPage("框/属性/属性标题/洗练");
  game.Look("wash");
  EXPECT_EQ(askedFor(game.find("BodyDetailsCanvas/root/洗练/框/丹")), "根骨丹");
  // The tap does not wait, so the direct call below meets a panel that is already closing. One
  // pill of two must remain.
  game.tap("服用");
  window.xilianPanel->OnClick();  // while it closes
  game.run(0.4);
  EXPECT_EQ(Held("根骨丹"), 1);
  game.Look("washed");
  // One pill is left, so the first tap spends it and the second is told of the shortage.
  for (int i = 0; i < 2; ++i) game.Tap("再洗一次");
  EXPECT_EQ(game.TakeTold(), "根骨丹不足");
  game.Tap(Vec2{20, 20});

  const std::string old = disciple->personalities[0];
  const int quality = PrefabManager::personalities[old]->Quality();
  const std::string soup = Raising::SoupFor(quality).name;
  Give(soup, 1);
  game.Tap(game.at(page + "框/属性/性格").getBelow<Button>());
  game.Tap(game.Await<SimplieUnitDetailCanvas>().invokeBtn);
  game.Look("soup");
  MengPoPanel& asks = *window.proipertyPanel->mengPoPanel;
  EXPECT_EQ(askedFor(asks.孟婆汤图标), soup);
  // The panel is already open when the second bowl arrives. It must then read 1/2, one needed and
  // two in store.
  Give(soup, 1);  // where its source has led
  game.run(0.4);
  EXPECT_EQ(asks.countText->text, "1/2");
  game.Tap("使用");
  EXPECT_NE(disciple->personalities[0], old);
  // The reroll changes the trait but stays within its quality.
  EXPECT_EQ(PrefabManager::personalities[disciple->personalities[0]]->Quality(), quality);
  EXPECT_EQ(Held(soup), 1);
}

TEST(Page, ADoubleTapWashesAwayNothingUnseen) {
  School game({.disciples = 1, .items = {{"根骨丹", 5}}});
  game.OpenPage(Roster()[0]);
  game.OnPage("框/属性/属性标题/洗练");
  // The place is fixed while the first question is open, because the outcome puts another button
  // at the same spot.
  const Vec2 finger = game.place(game.at("BodyDetailsCanvas/root/洗练/框/按钮/确定"));
  game.Tap(finger, 0.2);
  game.Tap(finger);  // on 确定 of the outcome, which has come under it
  game.Tap("再洗一次", 0.2);
  game.Tap("再洗一次");
  // Five pills, two of them spent: one by the first tap and one by the first 再洗一次. The quick
  // second tap of each pair must neither close the outcome nor wash again.
  EXPECT_EQ(Held("根骨丹"), 3);
  game.Tap("再洗一次");
  EXPECT_EQ(Held("根骨丹"), 2);
}

TEST(Page, WhoGrowsAtRestIsInFullHealth) {
  School game({.disciples = 1, .traits = false});
  const DiscipleRecord disciple = Roster()[0];
  // At rest he has no unit in the sect, so a higher maximum has to reach the health in his record
  // without one.
  Raising::SetWorking(disciple, false);
  game.run(1.5);  // his unit lingers for a second
  for (const auto& [name, count] : {Raising::需要消耗的材料(*disciple), Raising::rerollCost}) Give(name, count);
  ASSERT_TRUE(Raising::Awaken(*disciple));
  EXPECT_EQ(disciple->Health, disciple->MaxHealth());
  ASSERT_TRUE(Raising::RerollBase(disciple));
  EXPECT_EQ(disciple->Health, disciple->MaxHealth());
}

TEST(Page, WhoeverPaysForAnotherFrameGetsOne) {
  School game({.disciples = 1, .traits = false});
  const DiscipleRecord child = Roster()[0];
  const auto values = [&] { return std::array{child->BaseAttack(), child->BaseDefense(), child->BaseSpirit()}; };
  const auto sum = [&] { return values()[0] + values()[1] + values()[2]; };
  Give("根骨丹", 100);
  // The three values share the points of his quality, and heredity sets the least for each. With
  // 30 points, say, this is 9, so the parents fix 8 + 9 + 9 = 26 and leave 4 to chance.
  const int least = BodyManager::属性点数[static_cast<size_t>(child->角色的品质)] / 3 - 1;
  child->heredity = {least - 1, least, least};
  BodyManager::RandomBaseProperties(*child, sharedRandom());
  // Lifts the sum above what his quality gives. A reroll that dealt out the plain points of the
  // quality would lose these three.
  for (PropertyType type : {PropertyType::攻击, PropertyType::防御, PropertyType::神识})
    child->propertiesDict[type].AddBaseValue(1);  // a genius
  child->AwakeningUpgrade();
  const float born = sum();
  // Each reroll takes one pill, so this makes fifty of them, and none may return the frame he had.
  while (Held("根骨丹") > 50) {
    const auto before = values();
    ASSERT_TRUE(Raising::RerollBase(child));
    EXPECT_NE(values(), before);
    EXPECT_EQ(sum(), born);
    EXPECT_FLOAT_EQ(child->Attack(), 1.2f * child->BaseAttack()) << "his star still shines on the old frame";
  }
  // With the same 30 points the parents now fix 10 + 10 + 10, so there is nothing to roll, and the
  // pill must not be taken.
  child->heredity = {least + 1, least + 1, least + 1};
  BodyManager::RandomBaseProperties(*child, sharedRandom());
  EXPECT_FALSE(Raising::RerollBase(child)) << "his parents left nothing open";
  EXPECT_EQ(Held("根骨丹"), 50);

  // Loading has to work out the awakening anew; with the saved 99 added, his attack would not be
  // 1.2 times the base.
  child->propertiesDict[PropertyType::攻击].AddPropertyPrepOffset("觉醒", {.x = 99});  // as old saves have it
  Raising::Save(*child);
  game.Restart();
  EXPECT_FLOAT_EQ(Roster()[0]->Attack(), 1.2f * Roster()[0]->BaseAttack());
}

TEST(Page, ATalentIsRerolledOnlyWhenThereIsAnother) {
  School game({.disciples = 1, .traits = false});
  const DiscipleRecord disciple = Roster()[0];
  const int quality = PrefabManager::talents["普攻大师"]->Quality();
  // He gets all the talents of this quality, so a reroll has nothing left to give and must leave
  // the soup in the store.
  for (const Talent* talent : PrefabManager::talents)
    if (talent->Quality() == quality) disciple->talents.push_back(talent->object().name);
  const std::string soup = Raising::SoupFor(quality).name;
  Give(soup, 1);
  EXPECT_FALSE(Raising::RerollTrait(disciple, Raising::TraitKind::Talent, "普攻大师"));
  EXPECT_EQ(Held(soup), 1);

  // Now one talent of the quality is missing, so the reroll can give no other, and no seed is
  // needed.
  std::erase(disciple->talents, "普攻大师");
  disciple->ReplaceSkillData(1, Book("毒击"));
  EXPECT_TRUE(Raising::RerollTrait(disciple, Raising::TraitKind::Talent, std::string(disciple->talents[0])));
  // With this talent the second slot is cleared, and the book must go to the store instead of
  // being lost.
  EXPECT_FALSE(Books::InSlot(disciple, 1).skillData);
  EXPECT_EQ(SkillSystem::singleton()->Skills().at(0)->skillName, "毒击");
  EXPECT_FLOAT_EQ(game.Disciple(0)->MainSkill()->cd.interval, 0.2f) << "he strikes faster at once";
}

TEST(Page, OnlyTheFirstChangeOfFateIsFree) {
  School game({.disciples = 1});
  const DiscipleRecord first = Roster()[0];
  first->ReplaceSkillData(1, Book("毒击"));
  SDKManager::singleton()->Init();
  ShowDrawnDisciple(first, true, false);
  auto& window = game.Await<BodyDetailsCanvas>();
  EXPECT_EQ(game.TextAt(page + "框/属性/性格标题/注"), "点开看说明");  // his traits stay as they are
  game.Tap("逆天改命");
  game.Look("fate");
  // The change makes a new record under the old id. The roster and the unit in the sect must both
  // point to it, and the book of the old one must be in the store.
  const DiscipleRecord second = Roster()[0];
  EXPECT_NE(second, first);
  EXPECT_EQ(second->OnlyID, first->OnlyID);
  EXPECT_EQ(game.Disciple(0)->characterData(), second);
  EXPECT_EQ(SkillSystem::singleton()->Skills().size(), 1u);
  game.Tap("逆天改命");
  // From the second change on there is a question first, and declining it leaves the record alone.
  game.Await<GeneralSelectCanvas>().CancelBtnOnClick();
  game.run(0.3);
  EXPECT_EQ(Roster()[0], second);
  game.Tap("逆天改命");
  game.Tap("GeneralSelectCanvas/root/框/按钮/确定");
  // Confirming is not enough: four seconds pass without a change, because the new fate comes after
  // the video has been watched.
  game.run(4, 0.1);
  EXPECT_EQ(Roster()[0], second);
  game.WatchVideo(2);
  EXPECT_NE(Roster()[0], second);
  EXPECT_EQ(game.TakeTold(), "改命成功！");
  game.Tap("招收");
  EXPECT_FALSE(window.isOpen);
}

TEST(Page, FullFriendshipsBecomeBonds) {
  School game({.level = 3});
  const auto he = Join(game, BodyType::Man), brother = Join(game, BodyType::Man), she = Join(game, BodyType::Woman);
  RelationSystem& relations = *RelationSystem::singleton();
  // Shown as 99 and not rounded to 100, so that the number does not promise a bond which the
  // button would then refuse.
  relations.AddAffinity(he->OnlyID, brother->OnlyID, 99.8f, true);
  relations.AddAffinity(he->OnlyID, she->OnlyID, 100, true);
  // Opened beneath the page, so that the wedding later has two windows to clear away.
  MainCanvas::singleton()->委托板按钮OnClick();
  game.run(0.6);
  auto& window = game.OpenPage(he);
  game.OnPage("框/页签/关系");
  const auto rows = window.object().allBelow<RelationshipUnit>();
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0]->relationValue->text, "99");
  game.Tap(rows[0]->makeBtn);
  EXPECT_EQ(game.TakeTold(), "好感度未满");
  ASSERT_FALSE(rows[0]->testBtn->active());
  SetShown(rows[0]->testBtn, true);  // as a developer would
  game.run(0.1);
  for (int i = 0; i < 20 && rows[0]->relationValue->text != "100"; ++i) game.Tap(rows[0]->testBtn);
  EXPECT_EQ(rows[0]->relationValue->text, developerBuild ? "100" : "99");  // for players the button is dead
  // Lifts 99.8 over the limit where the test button is dead, so both kinds of build go on from a
  // full friendship.
  relations.AddAffinity(he->OnlyID, brother->OnlyID, 1, true);
  game.Tap(rows[0]->makeBtn);
  // Asked with the two ids exchanged, since the bond must hold from either side.
  EXPECT_TRUE(relations.HasRelationship(brother->OnlyID, he->OnlyID, RelationType::兄弟));
  game.Look("relations");
  game.Tap(rows[1]->makeBtn);
  EXPECT_EQ(game.TakeTold(), "喜阁未解锁或未建造");
  // Her friendship is full, but without the building she cannot be married, so no dot may call for
  // it.
  EXPECT_FALSE(RedDotManager::CheckRelationMax(*she));

  game.Build("喜阁");
  DiscipleRecord bride;
  RelationshipUnit::mOnWantToMarry.add(&game, [&](DiscipleRecord, DiscipleRecord second) { bride = second; });
  game.Tap(rows[1]->makeBtn);
  EXPECT_TRUE(game.until([&] { return bride == she; }, 1));
  EXPECT_TRUE(CanvasManager::singleton()->OnlyMainCanvasShow()) << "the board from which he came hides the wedding";

  // Away from the main scene the wedding cannot be held, and the call must answer with a message.
  Scenes::load("World_S1");
  game.run(1);
  Bonds::Associate(*he, *she);
  EXPECT_EQ(game.TakeTold(), "请先返回主场景");
}

TEST(Page, TheDotOfFriendshipsLeadsToTheFullOne) {
  School game({.level = 3, .disciples = 8});
  const auto all = Roster();
  for (size_t i = 2; i < all.size(); ++i) {
    // With eight disciples, index 7 is the last. Of the first one's six friends this one alone is
    // full, while all those of the second stay at 50.
    RelationSystem::singleton()->AddAffinity(all[0]->OnlyID, all[i]->OnlyID, i == 7 ? RelationSystem::full : 50, true);
    RelationSystem::singleton()->AddAffinity(all[1]->OnlyID, all[i]->OnlyID, 50, true);
  }
  game.OpenPage(all[0]);
  game.OnPage("框/页签/关系");
  game.Look("friend");
  // Taps the rows that carry a dot. If the dot were missing or on another row, the full friendship
  // would stay unused and the next check would fail.
  for (const auto* row : allInScene<RelationshipUnit>())
    if (row->redDot->active()) game.Tap(row->makeBtn);
  EXPECT_FALSE(RedDotManager::CheckRelationMax(*all[0]));
  game.OpenPage(all[1]);
  game.run(0.3);
  game.OnPage("框/页签/关系");
  // The second disciple has nothing to be led to, so the list must start at the top and not where
  // the first one's was left.
  EXPECT_EQ(BodyDetailsCanvas::singleton()->relationPanel->getBelow<ScrollView>()->offset().y, 0);
}

TEST(Page, OverlaysCloseWithoutSpendingAndTheSwitchBearsQuickTaps) {
  School game({.disciples = 1, .items = {{"根骨丹", 1}, {"普通孟婆汤", 1}}});
  const DiscipleRecord disciple = Roster()[0];
  // Hides the path constant of the same name within this test; page here is the window itself.
  auto& page = game.OpenPage(disciple);
  game.OnPage("框/属性/属性标题/洗练");
  game.Tap(*page.xilianPanel->object().findBelow("关闭"));
  EXPECT_FALSE(page.xilianPanel->object().active());
  MengPoPanel& soup = *page.proipertyPanel->mengPoPanel;
  soup.Show(disciple, Raising::TraitKind::Talent, disciple->talents[0], 1);
  game.run(0.4);
  game.Tap(*soup.object().findBelow("关闭"));
  EXPECT_FALSE(soup.object().active());
  // One pill and one soup at the start, so a sum of two shows that closing cost neither.
  EXPECT_EQ(Held("根骨丹") + Held("普通孟婆汤"), 2);
  game.OnPage("框/关闭");

  HumanChooseCanvas::Present(CanvasType::PopUpPanel, WhoIsListed(Roster), HumanChooseCanvas::BodyOnClick{},
                             Callback<void()>{}, DisciplePickerMode::弟子活动);
  HumanChooseUnitUI& row = *game.Await<HumanChooseCanvas>().RowAt(0);
  // He starts at work, so odd taps send him to rest and even ones bring him back. There is no wait
  // in between, and the switch and the lookup of his unit must agree after each tap.
  for (int taps = 1; taps <= 4; ++taps) {
    game.tap(game.place(*row.workingParent));
    EXPECT_EQ(row.inWork, taps % 2 == 0);
    EXPECT_EQ(bool(BodyManager::FindPlayerBody(disciple->OnlyID)), row.inWork);
  }
}

TEST(Looks, ACostumeMovesToWhoeverPutsItOn) {
  School game({.level = 3, .screen = {1080, 2340}});  // here the wardrobe leaves its button bare
  const auto she = Join(game, BodyType::Woman), other = Join(game, BodyType::Woman);
  auto& panel = *game.OpenPage(she).huanZhuangPanel;
  game.OnPage("框/按钮/平时/换装");
  EXPECT_EQ(game.TakeTold(), "没有抽取任何服装");
  SkinSystem& store = *SkinSystem::singleton();
  // Puts clothes, hair and eyes into the store but no brows, so that part of the wardrobe stays
  // empty.
  for (const FigureData* figure : {PrefabManager::woman_face(), PrefabManager::human_face()})
    for (const FigureSkin& skin : figure->skins())
      if (skin.name().starts_with("yifu/") || skin.name().starts_with("toufa/") || skin.name().starts_with("yanj/"))
        store.AddSkin(skin.name(), false);
  // The result is used without a check, which relies on the loop above having added at least one
  // costume of this quality.
  const auto best = *std::ranges::find_if(store.AllSkin(), [](const auto& skin) {
    return skin->Struct().部位 == "yifu" && skin->Struct().quality == SkinQuality::炫彩;
  });
  store.ChangeDress(*best, other->OnlyID);

  const Vec2 finger = game.place(game.at(page + "框/按钮/平时/换装"));
  // The second tap lands on the same button while the wardrobe is already open, and must not shut
  // it again.
  for (int i = 0; i < 2; ++i) game.Tap(finger, 0.2);
  ASSERT_TRUE(panel.object().active()) << "shut by the second half of a double tap";
  game.Look("clothes");
  ExpectInsideTheirFrames(game.at(page + "换装/框/衣柜"));
  Object& card = *game.at(page + "换装/框/衣柜").child(0);
  // The mark shows even though the costume is worn by the other one and not by her.
  EXPECT_TRUE(card.find("装备背景")->active());
  game.Tap(*card.find("名字"));
  EXPECT_EQ(she->skinData.OtherSkinData.clothes, best->skinName);
  // There is one piece of this costume, so putting it on her must take it off the other.
  EXPECT_EQ(other->skinData.OtherSkinData.clothes, "");
  game.OnPage("换装/框/翻页/下一页");
  EXPECT_TRUE(panel.pageText->text.starts_with("2/"));
  game.OnPage("换装/框/翻页/上一页");
  EXPECT_TRUE(panel.pageText->text.starts_with("1/"));
  for (const std::string part : {"头发", "眼睛", "眉毛"}) game.OnPage("换装/框/部位/" + part), game.Look("wear" + part);
  // Brows are the last part opened, and none are owned: page 1 of 0.
  EXPECT_EQ(panel.pageText->text, "1/0");
  game.Tap(Vec2{20, 20});
  EXPECT_FALSE(panel.object().active());
}

TEST(Looks, ADoubleTapThatClosesTheWardrobeKeepsThePage) {
  School game({});
  SkinSystem::singleton()->AddSkin("yifu/mm_1_4_yifu_1", true);
  game.OpenPage(Join(game, BodyType::Woman));
  const Vec2 beside{20, 20};
  for (const bool onCross : {true, false}) {
    game.OnPage("框/按钮/平时/换装");
    // The cross must be located while the wardrobe is open, since the first tap already closes it.
    const Vec2 finger = onCross ? game.place(game.at(page + "换装/框/关闭")) : beside;
    // The second tap follows after 0.1 seconds and would reach the page below, whose shade closes
    // it. The longer pause then lets everything settle before the next round.
    for (double pause : {0.1, 0.5}) game.Tap(finger, pause);
    EXPECT_TRUE(IsOpen<BodyDetailsCanvas>()) << "its shade lies below";
  }
}

TEST(Looks, AFriendOnThePageIsSeenWithoutTheCostumeThatWasTakenFromHim) {
  School game({});
  const auto she = Join(game, BodyType::Woman), other = Join(game, BodyType::Woman);
  RelationSystem::singleton()->AddAffinity(she->OnlyID, other->OnlyID, 40, true);
  SkinSystem& store = *SkinSystem::singleton();
  store.AddSkin("yifu/mm_1_4_yifu_1", true);
  store.ChangeDress(*store.AllSkin()[0], other->OnlyID);
  game.OpenPage(she);
  game.OnPage("框/页签/关系");
  const Figure& portrait = *game.at(page + "框/关系").getBelow<RelationshipUnit>()->skeletonUI;
  // Measured while the friend still wears the costume. The same portrait must become at least a
  // fifth narrower once it is gone, without the page being opened again.
  const float winged = portrait.bounds().size().x;
  game.OnPage("框/按钮/平时/换装");
  game.Tap(*game.at(page + "换装/框/衣柜").child(0)->find("名字"));
  EXPECT_LT(portrait.bounds().size().x, winged * 0.8f);
}

TEST(Looks, ANewbornIsNamedAndThenShownAlsoInAFullSect) {
  School game({});
  const DiscipleRecord mother = Join(game, BodyType::Woman), father = Join(game, BodyType::Man);
  const DiscipleRecord born = BodyManager::CreateBodyCharacterData();
  BodyManagerES::singleton()->AddCharacterData(born, BodyList::Outside, true);
  // Looks the child up by id each time, because the restart at the end replaces the record that
  // born points to.
  const auto child = [id = born->OnlyID] { return BodyManagerES::singleton()->GetCharacterData(id, true); };
  int seen = 0;
  game.OpenPage(father);
  // The father's page is open at this moment, so the news has to wait until the player is back in
  // the main view.
  RelationSystem::mOnBirth(mother, father, born, Callback<void()>{&game, [&] { ++seen; }});
  game.run(2);
  EXPECT_FALSE(game.find("NewBabyCanvas")) << "nothing covers what the player is doing";
  CanvasManager::singleton()->BackToHud();
  game.EnterMain();  // as after a fight
  // The button is there before the flower has gone, so both are waited for; a tap before that
  // would come too early.
  ASSERT_TRUE(game.until([&] { return game.find("NewBabyCanvas/root/确认") && !game.find("莲花"); }));
  game.run(0.3);
  EXPECT_TRUE(game.TextAt("NewBabyCanvas/root/确认/框/喜讯").starts_with("恭喜<color=#0537B7>" + father->BodyName));
  game.Tap("NewBabyCanvas/root/确认/框/换名");
  game.Look("baby");
  const int surname = child()->firstNameIndex;
  // A name rolled for the child must keep the surname of one of its parents.
  EXPECT_TRUE(surname == father->firstNameIndex || surname == mother->firstNameIndex);
  game.Tap("NewBabyCanvas/root/确认/框/名字");
  game.Write("石小满");
  game.Tap("确定");
  game.Await<BodyDetailsCanvas>();
  game.Look("baby_page");
  // The callback belongs to the end of the whole scene: it must wait through the naming and run
  // once when the child's page is closed.
  EXPECT_EQ(seen, 0);
  game.OnPage("框/关闭");
  EXPECT_EQ(seen, 1);
  EXPECT_EQ(game.TakeTold(), "活动弟子数量已达上限，新的弟子已移步十方堂");
  game.Restart();
  EXPECT_EQ(child()->BodyName, "石小满");
}

TEST(Looks, EachOfTwoNewbornsIsNamedAlsoInAFullSect) {
  School game({.disciples = 2});
  const DiscipleList parents = Roster();
  const DiscipleList children{BodyManager::CreateBodyCharacterData(), BodyManager::CreateBodyCharacterData()};
  game.OpenPage(parents[0]);
  // Both births are announced before either is shown, so the second has to wait behind the first
  // and not replace it.
  for (const DiscipleRecord& child : children) {
    BodyManagerES::singleton()->AddCharacterData(child, BodyList::Outside, true);
    RelationSystem::mOnBirth(parents[0], parents[1], child, {});
  }
  game.run(1);
  CanvasManager::singleton()->BackToHud();
  for (const DiscipleRecord& child : children) {
    ASSERT_TRUE(game.until([&] { return game.find("NewBabyCanvas/root/确认") && !game.find("莲花"); }));
    EXPECT_FALSE(PopMsgPanel::Speaks()) << "of the first, over the second";
    game.run(0.3);
    // The field must start with this child's own name, and not with what was left from the one
    // before.
    EXPECT_EQ(game.at("NewBabyCanvas/root/确认/框/名字").get<InputField>()->value(), child->BodyName);
    game.Tap("确定");
    game.Await<BodyDetailsCanvas>();
    game.OnPage("框/关闭");
  }
}

TEST(Looks, ANewbornWaitsForItsNameAlsoOverAKill) {
  School game({.disciples = 2, .traits = false});
  const DiscipleList parents = Roster();
  RelationSystem::singleton()->SetRelationType(parents[0]->OnlyID, parents[1]->OnlyID, RelationSystem::full,
                                               RelationType::伴侣);
  RelationSystem::singleton()->ChunkDeliverBaby();
  CanvasManager::singleton()->BackToHud();  // he sets out while the page still loads, and comes back
  game.EnterMain();
  const auto asks = [&] {
    return game.until([&] { return game.find("NewBabyCanvas/root/确认") && !game.find("莲花"); }, 5);
  };
  ASSERT_TRUE(asks());
  // Killed while the question is still open, so the wait for a name must itself have been saved.
  game.KillOnceSaved();
  ASSERT_TRUE(asks());
  game.run(0.3);
  game.Tap("确定");
  game.CloseWindows();
  game.run(1);
  Scenes::load("World_S1");
  // Announced in another scene, where it cannot be shown. The window must come up after the return
  // to the main scene.
  RelationSystem::mOnBirth(parents[0], parents[1], Roster().back(), {});
  game.run(1);
  game.EnterMain();
  EXPECT_TRUE(asks()) << "its page, long loaded, opened in the last frame of the scene";
  game.KillOnceSaved();
  EXPECT_FALSE(asks()) << "it has been named";
}

TEST(Looks, TheMasterKeepsHisNameThroughEveryChange) {
  School game({});
  const auto sect = KingdomManager::singleton();
  // Without a body in the scene, confirming has to create a new one and not just repaint the old.
  sect->kingdomBody->object().destroy();
  int done = 0;
  NieLianCanvas::Present(CanvasType::FullPanel, Callback<void()>{&game, [&] { ++done; }});
  auto& window = game.Await<NieLianCanvas>();
  const std::string root = "NieLianCanvas/root/";
  game.Tap(root + "换名");
  game.Look("master");
  ExpectInsideTheirFrames(game.at(root + "柜/格"));
  game.Tap(root + "名字");
  game.Write("凤九歌");
  // Both buttons change the looks after the name was typed, and neither may roll a new name over
  // it.
  for (const std::string button : {"女", "随机"}) game.Tap(root + button);
  for (const std::string part : {"头发", "眼睛", "眉毛"})
    game.Tap(root + "柜/部位/" + part), game.Look("master" + part);
  // Brows are the part opened last, so the page count, the missing arrows and the two cells below
  // all refer to them.
  EXPECT_EQ(window.pageText->text, "1/1");
  for (const std::string arrow : {"下一页", "上一页"}) EXPECT_FALSE(game.find(root + "柜/翻页/" + arrow));
  std::vector<std::string> brows;
  // The second cell is tapped last, so its brow is the one that the saved master must have at the
  // end.
  for (size_t cell : {0u, 1u}) {
    game.Tap(*game.at(root + "柜/格").child(cell));
    brows.push_back(window.characterData->skinData.humanSkinData.brow);
  }
  EXPECT_NE(brows[0], brows[1]);
  game.Tap("确定");
  game.run(1);
  EXPECT_GT(done, 0);
  EXPECT_FALSE(window.object().active());
  ASSERT_TRUE(sect->kingdomBody);
  EXPECT_EQ(sect->kingdomBody->bodyName(), "凤九歌");
  EXPECT_TRUE(sect->kingdomMgrData.monsterData->IsWoman());
  EXPECT_EQ(sect->kingdomMgrData.monsterData->skinData.humanSkinData.brow, brows[1]);
}
