/*
 * Checks the lasting record of a disciple and the systems that keep such records: growth through
 * levels and realms, traits, skill books, cloning, the bounds put on foreign data, and the roster.
 * Growth reaches the properties through the binding that Init makes between a record's stage and
 * its properties, so a fresh clone does not grow until it has been initialised. Several tests
 * restart the game to see what was stored. Static callbacks outlive a single test and are removed
 * by hand.
 */
#include <limits>

#include "battle/skill.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/looks/skin_system.h"
#include "disciples/skill_system.h"
#include "disciples/traits.h"
#include "engine/base/random.h"
#include "engine/files/json.h"
#include "engine/text/text.h"
#include "ui/framework/pop_msg_panel.h"

namespace {

using Record = std::shared_ptr<CharacterData>;

// Gives round numbers to calculate with: a base of 30 in each growing property, times 1.1 for a
// level and 1.8 for a realm. Init comes last, once ratios and base values are in place.
Record Somebody(int64_t id = 1) {
  auto data = std::make_shared<CharacterData>(id);
  data->GrowthRatio = 1.8f, data->GrowthRatio_level = 1.1f;
  for (PropertyType type : CharacterData::growing) data->SetPropertyBaseValue(type, 30);
  data->Init();
  return data;
}

TEST(Stage, LevelsUpAndBreaksThrough) {
  GameWithContent game;
  const StageConfig& realm = DataManager::StageConfigData.At(0);
  // The table counts from 0, so entry 8 is the price of leaving level 9.
  const int64_t ninth = realm.LevelNeedExp[8], tenth = realm.LevelNeedExp[9];
  Record data = Somebody();
  Stage& stage = data->stage;
  std::string heard;
  stage.OnLevelOrStageNumChange.add(unowned, [&](int level, 境界 realm) { heard += format("{0}{1} ", realm, level); });
  const auto upgrade =
      Stage::mOnUpgrade.add(unowned, [&](境界 realm, int level) { heard += format("!{0}{1} ", realm, level); });

  stage.level = 9;
  EXPECT_FALSE(stage.AddExp(0, true, data.get()));
  EXPECT_FALSE(stage.AddExp(-5, true, data.get()));
  // Level 9 takes its price from the sum and moves on to 10. There the rest stays as tenth + 50,
  // more than the level needs, because a new realm takes a breakthrough and not just experience.
  EXPECT_TRUE(stage.AddExp(ninth + tenth + 50, true, data.get()));
  EXPECT_EQ(stage.exp, tenth + 50) << "the last level only gathers";
  // The record's own callback runs before the static one. The exchange also empties the text for
  // the next step.
  EXPECT_EQ(std::exchange(heard, ""), "炼气期10 !炼气期10 ");
  EXPECT_TRUE(stage.CurrentStageIsMaxLevelAndExpMax());
  EXPECT_FLOAT_EQ(data->Attack(), 30 * std::pow(1.1f, 9.0f));
  EXPECT_EQ(data->Health, data->MaxHealth());

  stage.AddStageNum(false);
  EXPECT_EQ(heard, "筑基期1 ");
  EXPECT_EQ(stage.exp, 0);
  // All ten levels of the first realm count, plus one realm: 1.1^10 is about 2.594, times 1.8,
  // times 30 gives about 140.
  EXPECT_NEAR(data->Attack(), 30 * 2.594 * 1.8, 0.1);

  data->talents = {"灵力丧失"};
  EXPECT_FALSE(stage.AddExp(1'000'000, true, data.get()));
  // The static callback holds references to locals of this test and would be called with dangling
  // ones by later tests.
  Stage::mOnUpgrade.remove(upgrade);
}

TEST(Stage, NamesEveryLevel) {
  GameWithContent game;
  // Both of the first two realms have ten levels, so level 4 of the third is 10 + 10 + 4 = 24.
  EXPECT_EQ(Stage::AllLevel(1, 境界::筑基期), 11);
  EXPECT_EQ(Stage::AllLevel(4, 境界::结丹期), 24);
  EXPECT_EQ(Stage::GetLevelStr(境界::筑基期, 7), "7层");
  EXPECT_EQ(Stage::GetLevelStr(境界::结丹期, 4), "圆满");
  // A level without a name logs an error and falls back to the bare number.
  game.expectError("结丹期 9");
  EXPECT_EQ(Stage::GetLevelStr(境界::结丹期, 9), "9");
}

// Each awakening adds 6, a fifth of the base 30, and not a fifth of the current value: 36, then 42
// and not 43.2. The callback is silent until isInstance is set, so the first level it hears of is
// 2.
TEST(CharacterData, AwakeningAddsAFifthOfTheBaseEachTime) {
  GameWithContent game;
  Record data = Somebody();
  int heard = 0;
  data->OnAwakening.add(unowned, [&](int level) { heard = level; });
  data->AwakeningUpgrade();
  EXPECT_FLOAT_EQ(data->Attack(), 36);
  EXPECT_EQ(heard, 0) << "no fighter is bound to it";
  data->isInstance = true;
  data->AwakeningUpgrade();
  EXPECT_FLOAT_EQ(data->Attack(), 42);
  EXPECT_EQ(heard, 2);
}

// A Property counts a source once by name, so two equal books must not collapse into one entry.
// Each adds 10 percent of 30: 36 with both, 33 after one is removed.
TEST(CharacterData, TwoCopiesOfABookBothCount) {
  GameWithContent game;
  Record data = Somebody();
  for (int slot : {2, 3}) {
    data->skillNames.Set(slot, Book("毒击"));
    data->skillNames.Get(slot)->enchantEffectList = {{"攻击", 10}, {"会心", 5}};
  }
  data->RefreshBonuses();
  EXPECT_FLOAT_EQ(data->Attack(), 36);
  EXPECT_EQ(data->Crit(), 10);
  data->RemoveSkillData(3);
  data->RefreshBonuses();
  EXPECT_FLOAT_EQ(data->Attack(), 33);
}

// A clone keeps its id, but not its heredity or the enchantments of its books. Slots holding null
// or a book without a name are dropped, which leaves slot 0 alone.
TEST(CharacterData, ACloneLivesItsOwnLife) {
  GameWithContent game;
  Record data = Somebody(5);
  data->heredity = {5, 6, 7};
  data->skillNames.Set(0, Book("基础剑法", 3));
  data->skillNames.Get(0)->AddEnchantEffect({"攻击", 9});
  data->skillNames.Set(1, nullptr);
  data->skillNames.Set(2, Book(""));

  Record clone = data->DeepClone();
  EXPECT_EQ(clone->OnlyID, 5);
  EXPECT_EQ(clone->heredity.minSpirit, 0);
  ASSERT_EQ(clone->skillNames.KeyList(), std::vector{0});
  EXPECT_EQ(toJson(*clone->skillNames.Get(0)), toJson(*Book("基础剑法", 3)));

  clone->stage.AddStageNum(false);
  EXPECT_EQ(clone->Attack(), 30) << "it was not initialised";
  clone->Init();
  // Init a second time has to be harmless, since callers may not know whether a record is already
  // bound.
  clone->Init();
  clone->stage.AddStageNum(false);
  EXPECT_GT(clone->Attack(), 90);
  EXPECT_EQ(data->Attack(), 30);
  EXPECT_EQ(data->stage.stageNum, 境界::炼气期);
}

// If Init recognised records by their address, it would take the new clone for the freed first
// one, skip the binding and leave its attack at 30.
TEST(CharacterData, ACloneAtTheAddressOfTheFirstOneGrowsToo) {
  GameWithContent game;
  Record first = Somebody(5);
  first->Init();
  const Record clone = first->DeepClone();
  // This has to come before the next clone, or the allocator could not hand out the same memory
  // again.
  first.reset();
  const Record next = clone->DeepClone();  // takes the place that has just become free
  next->Init();
  next->stage.AddStageNum(false);
  EXPECT_GT(next->Attack(), 90);
}

TEST(CharacterData, TraitsComeAndGo) {
  GameWithContent game;
  Record data = Somebody();
  data->personalities = {"天生匠心", "早就没有了"};
  data->talents = {"力大如牛", "不育不孕"};
  data->SetPropertyBaseValue(PropertyType::生产速度, 1);
  data->ReloadTalentAndPersonalityOffset();
  // A trait that the tables no longer know is logged and skipped, and the others still apply.
  EXPECT_TRUE(game.logged("没有 早就没有了"));
  EXPECT_FLOAT_EQ(data->Attack(), 33);
  EXPECT_FLOAT_EQ(data->GetPropertyValue(PropertyType::生产速度), 1.3f);
  data->ReloadTalentAndPersonalityOffset();
  // Reloading replaces the trait offsets: the ten percent on attack counts once, so it stays 33
  // and does not become 36.
  EXPECT_FLOAT_EQ(data->Attack(), 33);
  data->ClearTalentAndPersonalityOffset();
  EXPECT_FLOAT_EQ(data->Attack(), 30);
}

// Sanitize drops what cannot be kept and pulls numbers back into range. Unknown or unfit traits
// and books go, upgrade stops at the template's maximum, level 500 becomes 10, and awakening 70
// becomes 5.
TEST(CharacterData, AStrangersRecordIsBroughtIntoBounds) {
  GameWithContent game;
  Record data = Somebody();
  data->talents = {"力大如牛", "万能", "剑痴", "铁拳", "巧手", "闲不住"};
  data->personalities = {"无敌"};
  data->skillNames.Set(0, Book("基础剑法", 9999));
  data->skillNames.Get(0)->enchantEffectList.assign(9, {"攻击", 1e30f});
  data->skillNames.Set(1, Book("一招毙命"));
  data->skillNames.Set(77, Book("基础剑法"));
  data->角色的品质 = static_cast<角色品质>(99);
  data->stage.stageNum = static_cast<境界>(-3);
  data->stage.level = 500;
  data->AwakeningLevel = 70;
  data->GrowthRatio = std::numeric_limits<float>::quiet_NaN();
  data->SetPropertyBaseValue(PropertyType::攻击, std::numeric_limits<float>::infinity());
  data->Health = -std::numeric_limits<float>::infinity();
  // The value is only about 3000, since 3e38 * 1e-35 is small. Growth multiplies the parts,
  // though, and two levels of 1.1 would already push x past the float range, so the parts must be
  // judged and not their product.
  data->propertiesDict[PropertyType::防御].SetBaseValueVector({.x = 3e38f, .y = 1, .w = 1e-35f});  // looks harmless

  data->Sanitize();
  // The remaining talents keep their order.
  EXPECT_EQ(data->talents, (std::vector<std::string>{"力大如牛", "剑痴", "铁拳", "巧手"}));
  EXPECT_TRUE(data->personalities.empty());
  ASSERT_EQ(data->skillNames.KeyList(), std::vector{0});
  const SkillData& book = *data->skillNames.Get(0);
  EXPECT_EQ(book.upgrade, book.Template()->maxUpgrade);
  EXPECT_EQ(book.enchantEffectList.size(), 5u);
  EXPECT_EQ(book.enchantEffectList[0].value, 5);
  EXPECT_EQ(data->角色的品质, 角色品质::天道);
  EXPECT_EQ(data->stage.stageNum, 境界::炼气期);
  EXPECT_EQ(data->stage.level, 10);
  EXPECT_EQ(data->AwakeningLevel, 5);
  // Growth is worked out again from the repaired level and ratios, so a leftover NaN or infinity
  // would spread into the values read below.
  data->stage.Calculation();
  EXPECT_EQ(data->Attack(), 0);
  EXPECT_EQ(data->BaseDefense(), 0);
  EXPECT_EQ(data->Health, 30);
  EXPECT_TRUE(std::isfinite(data->MaxHealth()));
}

// Each component gets its own wording: x as plain gain, y as a percentage of the start, z as
// extra, w as final factor, and a lock as a permanent value. Offsets without content are left out,
// and a DefaultDescription replaces the whole text.
TEST(Traits, DescribeThemselvesByTheirNumbers) {
  CharacterEffectOffsetData trait;
  trait.offsetDict[PropertyType::攻击].SetBaseValueVector({.y = 0.2f});
  trait.offsetDict[PropertyType::修炼速度].SetBaseValueVector({.y = 0.3f});
  EXPECT_EQ(trait.GetDescription(), "初始攻击+20.000% 修炼速度+30.000% ");
  trait.offsetDict = {};
  trait.offsetDict[PropertyType::会心倍率].SetBaseValueVector({.x = 0.5f, .z = -2, .w = 1.5f});
  trait.offsetDict[PropertyType::防御].SetBaseValueVector({});
  trait.offsetDict[PropertyType::移动速度].SetBaseValueVector({.k = 2, .lockValueIsK = true});
  EXPECT_EQ(trait.GetDescription(), "会心倍率+50.000%额外会心倍率-2最终会心倍率+150.000% 移动速度 永久为2 ");
  trait.DefaultDescription = "一说话就脸红。";
  EXPECT_EQ(trait.GetDescription(), "一说话就脸红。");
}

TEST(SkillData, AsksItsTemplate) {
  GameWithContent game;
  // The second book has no template. It must answer with defaults instead of failing: quality 1,
  // an ordinary skill, no root.
  const auto sword = Book("进阶剑法", 2), unknown = Book("失传的剑法");
  EXPECT_EQ(sword->GetQuality(), 2);
  EXPECT_EQ(sword->GetMySkillType(), SkillType::剑类功法);
  EXPECT_EQ(sword->Get灵根Type(), 灵根Type::金);
  EXPECT_TRUE(sword->GetMyIcon());
  EXPECT_NE(sword->Template()->Description(2).find("136%"), std::string::npos);
  EXPECT_EQ(unknown->GetQuality(), 1);
  EXPECT_EQ(unknown->GetMyType(), 技能类型::技能);
  EXPECT_EQ(unknown->Get灵根Type(), 灵根Type::无);

  Random random(1);
  for (int i = 0; i < 200; ++i) {
    const EnchantEffect effect = EnchantEffect::RandomGet(random);
    const EnchantEffectConfig& row = DataManager::EnchantEffectConfigData[effect.name];
    // Both ends of the range in the table are allowed.
    EXPECT_TRUE(effect.value >= row.Args[0] && effect.value <= row.Args[1]) << effect.name;
  }
  EXPECT_EQ((EnchantEffect{"攻击", 7}.Effect()), "锋芒：攻击+7%");
}

TEST(SkillSystem, MovesBooksThemselves) {
  GameWithContent game;
  auto* store = Object::create("skills")->add<SkillSystem>();
  const auto a = Book("毒击"), b = Book("毒击"), c = Book("圣击");
  store->AddSkillData(a);
  store->AddSkillData(a);
  store->AddSkillData("雷击", 4, true);
  // b has the same content as a but was never added, so this must change nothing. Comparing by
  // name would put c in place of a.
  store->ReplaceSkillData(b, c);
  EXPECT_EQ(store->Skills()[0], a) << "equal is not the same";
  store->ReplaceSkillData(a, c);
  store->RemoveSkillData({b, a});
  ASSERT_EQ(store->Skills().size(), 2u);

  // No save is called here, yet the order and the upgrade of 4 must come back.
  game.restart();
  const auto& stored = Object::create("skills")->add<SkillSystem>()->Skills();
  ASSERT_EQ(stored.size(), 2u);
  EXPECT_EQ(stored[0]->skillName, "圣击");
  EXPECT_EQ(stored[1]->upgrade, 4);
}

// Lists 1 to 10 inside the sect make it full; number 11 is outside and takes no place. Adding
// number 10 again must not count him twice, and outsiders come last in the full list whenever they
// were added.
TEST(BodyManagerES, KeepsEverybodyInOneList) {
  GameWithContent game;
  auto* roster = Object::create("roster")->add<BodyManagerES>();
  roster->LoadOnStart();
  for (int id = 1; id <= 6; ++id) roster->AddCharacterData(Somebody(id), BodyList::Worker, false);
  for (int id = 7; id <= 9; ++id) roster->AddCharacterData(Somebody(id), BodyList::Relax, false);
  roster->AddCharacterData(Somebody(11), BodyList::Outside, false);
  EXPECT_FALSE(roster->IsFullBodyCount());
  roster->AddCharacterData(Somebody(10), BodyList::Travel, false);
  roster->AddCharacterData(Somebody(10), BodyList::Travel, true);
  EXPECT_TRUE(roster->IsFullBodyCount());
  EXPECT_EQ(roster->AllCharacterData(false).size(), 10u);
  EXPECT_EQ(roster->AllCharacterData(true).back()->OnlyID, 11);
  EXPECT_EQ(roster->GetCharacterData(11, false), nullptr);
  EXPECT_EQ(roster->GetCharacterData(-1, true), nullptr);

  // A costume dresses the record itself.
  auto* skins = Object::create("skins")->add<SkinSystem>();
  skins->AddSkin("toufa/gg_1_2_toufa_1", true);
  skins->ChangeDress(*skins->AllSkin()[0], 11);
  EXPECT_EQ(roster->GetCharacterData(11, true)->skinData.OtherSkinData.hair, "toufa/gg_1_2_toufa_1");

  // Who takes another one's place grows like everybody else.
  Record twin = Somebody(99)->DeepClone();
  roster->ChangeCharacterData(8, twin, true);
  EXPECT_EQ(roster->GetCharacterData(8, false), twin);
  twin->stage.AddLevel(1);
  EXPECT_GT(twin->Attack(), 30);
  roster->Save();

  game.restart();
  LoadContent();
  roster = Object::create("roster")->add<BodyManagerES>();
  game.run(0.1);
  // Creating the component and letting time pass does not load the roster; LoadOnStart does.
  EXPECT_FALSE(roster->isLoadSaveComponentEnd()) << "the main scene says when";
  roster->LoadOnStart();
  EXPECT_EQ(roster->AllCharacterData(true).size(), 11u);
  Record again = roster->GetCharacterData(8, false);
  // One level gives 30 * 1.1 = 33, and the next 36.3. Loading must bind growth once and must not
  // apply the stored level a second time.
  EXPECT_FLOAT_EQ(again->Attack(), 33);
  again->stage.AddLevel(1);
  EXPECT_FLOAT_EQ(again->Attack(), 36.3f);
}

// The special disciple also travels, so his case shows that the body type is asked about before
// the task. The hooks return an empty string when they have no objection.
TEST(CharacterEx, SaysWhySomebodyMustStay) {
  GameWithContent game;
  auto* roster = Object::create("roster")->add<BodyManagerES>();
  roster->LoadOnStart();
  Record traveller = Somebody(1), worker = Somebody(2), elder = Somebody(3), free = Somebody(4), special = Somebody(5);
  special->skinData.bodyType = BodyType::SpecialWoman;
  roster->AddCharacterData(traveller, BodyList::Travel, false);
  roster->AddCharacterData(special, BodyList::Travel, false);
  for (const Record& data : {worker, elder, free}) roster->AddCharacterData(data, BodyList::Worker, false);
  const auto building =
      CharacterEx::LockedBuildingOf.add([](int64_t id) { return std::string(id == 2 ? "灵树" : ""); });
  const auto post = CharacterEx::SectPostOf.add([](int64_t id) { return std::string(id == 3 ? "传功长老" : ""); });

  const std::pair<Record, const char*> cases[] = {{special, "天道弟子无法遣返"},
                                                  {traveller, "弟子正在进行任务委托中,无法遣返"},
                                                  {worker, "弟子在灵树锁定工作中,无法遣返"},
                                                  {elder, "弟子正在宗门任职传功长老,无法遣返"},
                                                  {free, ""}};
  for (const auto& [data, why] : cases) {
    EXPECT_EQ(CharacterEx::弟子是否可以遣返(*data), !*why);
    const auto lines = allInScene<Text>();
    const bool told = std::ranges::any_of(lines, [&, why = why](const Text* line) { return line->text == why; });
    // The reason has to be visible as a text in the scene, and a disciple who may leave must cause
    // no empty message.
    EXPECT_EQ(told, *why != 0) << why;
  }
  // Both hooks are static and would go on blocking ids 2 and 3 in other tests.
  CharacterEx::LockedBuildingOf.remove(building);
  CharacterEx::SectPostOf.remove(post);
}

}  // namespace
