/*
 * Plays through the skill book windows as a player would and checks what the store, the slots and
 * the paid items look like afterwards. Each test sets up its own School and stocks it through
 * Stock, then goes by taps on the windows, by direct calls of the Books functions, or by both. The
 * two ways share the one SkillSystem list, so what a tap has done can be read from the store, and
 * what a call has done from the page. Cell needs the chooser to be open, and records are fetched
 * again from Roster after a restart.
 */
#include "battle/skill.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/raising/raising.h"
#include "disciples/skill_system.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "school.h"
#include "ui/disciples/books/skill_detail_canvas.h"
#include "ui/disciples/books/skill_simple_detail_canvas.h"
#include "ui/framework/general_dialogs.h"
#include "world/units/body.h"

namespace {

const std::string book = "SkillDetailCanvas/root/框/", shelf = "SkillChooseCanvas/root/框/";

// Takes the new book from the end of the store's list, so it relies on AddSkillData appending.
Books::Book Stock(const std::string& name, int level = 1) {
  SkillSystem::singleton()->AddSkillData(name, level, true);
  return SkillSystem::singleton()->Skills().back();
}

// Looks the cells up afresh at each call, so the index counts what the chooser shows now, after
// sorting and paging too. The chooser must be open, and an index past the last cell throws.
SkillChooseCanvasSkillUnit& Cell(size_t index) {
  return *SkillChooseCanvas::singleton()->object().allBelow<SkillChooseCanvasSkillUnit>().at(index);
}

}  // namespace

TEST(Books, TaughtRaisedAndEnchantedOnesAreKept) {
  School game(
      {.disciples = 1, .items = {{"灵石", 50000}, {"玄级拳类功法精髓", 5}, {"功法升阶碎片", 19}}, .traits = false});
  Stock("毒击");
  game.OpenPage(Roster()[0]);
  game.OnPage("框/页签/功法");
  game.OnPage("框/功法/2");
  game.Await<SkillChooseCanvas>();
  EXPECT_TRUE(game.find(shelf + "类别/技能") && !game.find(shelf + "类别/被动")) << "the slot takes no other kind";
  game.Tap(shelf + "关闭");
  EXPECT_FALSE(game.find("SkillDetailCanvas"));

  game.OnPage("框/功法/2");
  game.Await<SkillChooseCanvas>();
  game.Tap(Cell(0));
  game.Look("preview");
  game.Tap("装备");
  EXPECT_EQ(game.TextAt("BodyDetailsCanvas/root/框/功法/2/名字"), "毒击");
  EXPECT_TRUE(game.Disciple(0)->SecondSkill());
  game.Look("slots");

  game.OnPage("框/功法/2");
  const std::pair<const char*, const char*> steps[] = {
      {"减", "2级"}, {"加", "3级"}, {"加", "4级"}, {"加", "4级"}, {"最高", "3级"}};
  // The book is at level 1, so 减 stops at 2. 加 stops at 4, one above what five essences pay for,
  // and 最高 falls back to 3, which they do pay for.
  for (const auto& [button, level] : steps) {
    game.Tap(book + "升级页/选等级/" + button);
    EXPECT_EQ(game.TextAt(book + "升级页/选等级/等级"), level) << button;
  }
  game.Look("upgrade");
  // The first tap raises the book to 3 and uses up all five essences, so the second can only
  // report the shortage.
  for (int i = 0; i < 2; ++i) game.Tap(book + "升级页/升级");
  EXPECT_EQ(game.TakeTold(), "材料不足");
  game.Tap(book + "升级页/页签/升阶");
  // The 19 shards pay for one enchantment but not for two, so the second tap names what is
  // lacking.
  for (int i = 0; i < 2; ++i) game.Tap(book + "升阶页/升阶");
  EXPECT_EQ(game.TakeTold(), "功法升阶碎片");
  game.Look("enchant");

  // What follows is read from the loaded save, so it shows that the level, the enchantment and the
  // payment were all written.
  game.KillOnceSaved();
  const Books::Book kept = Books::InSlot(Roster()[0], 1).skillData;
  ASSERT_TRUE(kept);
  EXPECT_EQ(kept->upgrade, 3);
  EXPECT_EQ(kept->enchantEffectList.size(), 1u);
  EXPECT_EQ(Held("玄级拳类功法精髓"), 0);
  // A worn book must not turn up in the store as well after loading.
  EXPECT_TRUE(SkillSystem::singleton()->Skills().empty());

  const Books::Place place = Books::InSlot(Roster()[0], 1);
  SkillDetailCanvas::Present(CanvasType::PopUpPanel, 打开选择技能界面的入口::角色装备技能, place, Callback<void()>{});
  game.Await<SkillDetailCanvas>();
  game.Tap("换一本");
  game.Await<SkillChooseCanvas>();
  // The store is empty, so this cell is the book that he already wears.
  game.Tap(Cell(0));
  game.key("Escape");
  EXPECT_FALSE(game.find("SkillChooseCanvas/root/翻开"));
  game.Tap(Cell(0));
  game.Tap("装备");
  EXPECT_EQ(game.TakeTold(), "替换的功法与当前功法相同");
  game.Tap(book + "按钮/卸下");
  // The place was read while the slot was full. The button has emptied it since, and a second
  // unloading must not put the book into the store twice.
  EXPECT_FALSE(Books::Unload(place));
  EXPECT_EQ(SkillSystem::singleton()->Skills(), std::vector{kept});

  const Books::Book top = Stock("毒击", Books::MaxLevel());
  // The kept book stands at 3, so 3 is no rise and 2 is a fall; the other one is already at the
  // top.
  for (const auto& [raised, level] : {std::pair{kept, 3}, {kept, 2}, {top, Books::MaxLevel() + 1}})
    EXPECT_FALSE(Books::Upgrade({raised}, level)) << level;
  SkillDetailCanvas::Present(CanvasType::PopUpPanel, 打开选择技能界面的入口::功法库查看技能, Books::Place{top},
                             Callback<void()>{});
  game.run(1);
  EXPECT_TRUE(Says("已满级"));
}

TEST(Books, AnExchangeLosesNoneAndKeepsExclusiveOnesAtHome) {
  School game({.disciples = 2, .traits = false});
  const auto one = Roster()[0], two = Roster()[1];
  const auto special = game.Recruit(BodyManager::CreateSpecialHumanCharacterData("素女", 0))->characterData();
  const Books::Book first = Stock("毒击"), second = Stock("毒击", 2);
  // Read once while the slot is empty and used twice. The second Replace must go by what the slot
  // holds by then, or the first book would vanish instead of returning to the store.
  const Books::Place seenEmpty = Books::InSlot(one, 1);
  ASSERT_TRUE(Books::Replace(seenEmpty, {first}));
  EXPECT_FALSE(Books::Replace(Books::InSlot(two, 1), {first}));  // not in the store any more
  ASSERT_TRUE(Books::Replace(seenEmpty, {second}));
  EXPECT_EQ(SkillSystem::singleton()->Skills(), std::vector{first});
  // Both sides are slots, so the contents change places, and the empty one moves to the first
  // disciple.
  ASSERT_TRUE(Books::Replace(Books::InSlot(two, 1), Books::InSlot(one, 1)));
  EXPECT_FALSE(game.Disciple(0)->SecondSkill());
  EXPECT_EQ(game.Disciple(1)->SecondSkill()->skillData, second);
  ASSERT_TRUE(Books::Replace(Books::InSlot(one, 2), {Stock("健体")}));
  EXPECT_GT(one->MaxHealth(), one->GetPropertyBaseValue(PropertyType::最大生命));
  EXPECT_EQ(one->Health, one->MaxHealth()) << "he was in full health";
  Hold("灵石", 1e6), Hold("玄级枪类功法精髓", 99);
  const float before = one->MaxHealth();
  ASSERT_TRUE(Books::Upgrade(Books::InSlot(one, 2), 3));
  EXPECT_GT(one->MaxHealth(), before);
  EXPECT_EQ(one->Health, one->MaxHealth());
  // Unloading lowers his maximum and loading raises it again; the share of nine tenths has to
  // survive both.
  one->Health *= 0.9f;
  ASSERT_TRUE(Books::Unload(Books::InSlot(one, 2)));
  // The book just unloaded was appended, so it is the last in the store.
  ASSERT_TRUE(Books::Replace(Books::InSlot(one, 2), {SkillSystem::singleton()->Skills().back()}));
  EXPECT_FLOAT_EQ(one->Health, 0.9f * one->MaxHealth()) << "and the wounded as wounded";

  // Her exclusive book is refused in both directions, and the two messages tell which rule has
  // stopped it.
  EXPECT_FALSE(Books::Replace(Books::InSlot(two, 1), Books::InSlot(special, 1)));
  EXPECT_EQ(game.TakeTold(), "该技能只能素女装备");
  EXPECT_FALSE(Books::Replace(Books::InSlot(special, 1), Books::InSlot(two, 1)));
  EXPECT_EQ(game.TakeTold(), "专属功法不能换给别人，请选没人装备的功法");

  SkillSimpleDetailCanvas::Present(CanvasType::PopUpPanel, *Books::InSlot(special, 1).skillData);
  game.Await<SkillSimpleDetailCanvas>();
  game.Look("tooltip");

  game.Restart();
  const auto reader = Roster()[0];
  EXPECT_EQ(reader->Health, reader->MaxHealth()) << "his book is bound last";
  // His maximum falls with the book's share, so his health must come down along with it.
  Raising::SetWorking(reader, false);
  EXPECT_EQ(reader->Health, reader->MaxHealth()) << "at rest it gives him nothing";
}

TEST(Books, TheLibraryPagesSortsAndBreaksUp) {
  School game({.disciples = 1, .traits = false});
  int stocked = 0;
  // Gives the twelve books the levels 2 to 13, so no two of them tie when sorted by level.
  for (const Skill* skill : PrefabManager::skills)
    if (skill->技能类型 == 技能类型::攻击 && skill->能否被抽取 && stocked < 12)
      Stock(skill->object().name, 1 + ++stocked);
  ASSERT_EQ(stocked, 12);
  SkillChooseCanvas::OpenLibrary();
  auto& window = game.Await<SkillChooseCanvas>();
  game.Tap(shelf + "类别/被动");
  // An empty shelf still stands on page 1, of 0 pages.
  EXPECT_EQ(window.pageText->text, "1/0");
  game.Look("shelf_empty");
  game.Tap(shelf + "类别/攻击");
  game.Tap(shelf + "次序");
  game.key("Escape");
  game.run(0.5);
  ASSERT_TRUE(window.isOpen) << "only the menu has closed";
  game.Tap(shelf + "次序");
  game.Look("shelf");
  game.tapTwice(game.place(game.at(shelf + "次序/菜单/功法类型")));
  game.run(0.5);
  EXPECT_EQ(game.TextAt(shelf + "次序/字"), "功法类型") << "星级 comes under the finger while the menu folds";
  game.Tap(shelf + "次序");
  game.Tap(shelf + "次序/菜单/等级");
  EXPECT_EQ(Cell(0).skillLevel->text, "等级13");
  game.Tap(shelf + "倒序");

  game.Tap("批量分解");
  // This mark is dropped by 取消. If it stayed, the button would not be dim after the worn book is
  // refused below.
  game.Tap(Cell(2));
  game.Tap(shelf + "分解时/取消");
  game.Tap("批量分解");
  game.Tap(Cell(0));
  EXPECT_TRUE(game.TakeTold().ends_with("]装备中，无法分解"));
  const Button& breakUp = *game.at(shelf + "分解时/分解").get<Button>();
  EXPECT_TRUE(breakUp.dim);
  game.Tap(Cell(1));
  EXPECT_FALSE(breakUp.dim);
  const Books::Book doomed = Cell(1).skillDataWithBody.skillData;
  // The mark has to outlast turning the page and back. Twelve stocked books and the worn one make
  // 13, hence two pages; with one broken up, 12 fit on one.
  game.Tap(shelf + "翻页/下一页");
  EXPECT_EQ(window.pageText->text, "2/2");
  game.Tap(shelf + "翻页/上一页");
  game.Look("shelf_select");
  game.Tap("分解选中");
  auto& question = game.Await<GeneralAffirmCanvas>();
  game.Look("decompose");
  question.OkBtnOnClick();
  game.run(0.3);
  EXPECT_EQ(window.pageText->text, "1/1");
  EXPECT_EQ(Held("功法升阶碎片"), doomed->GetQuality());
  EXPECT_EQ(Held(format("玄级{0}精髓", doomed->GetMySkillType())), 3);  // half of rows 1 to 3
  // The book has left the store, so breaking it up again must yield nothing.
  Books::Decompose({doomed});
  EXPECT_EQ(Held("功法升阶碎片"), doomed->GetQuality());

  game.Tap(Cell(1));
  game.Await<SkillDetailCanvas>();
  EXPECT_FALSE(game.find(book + "按钮/卸下"));
  EXPECT_EQ(Books::YieldOf({Stock("毒击", Books::MaxLevel())}), Books::YieldOf({Stock("毒击", Books::MaxLevel() - 1)}));
}
