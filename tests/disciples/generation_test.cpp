// Chance draws from fixed seeds here.
#include <cstring>
#include <map>
#include <set>

#include "battle/skill.h"
#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager.h"
#include "disciples/character_data_order_by.h"
#include "disciples/traits.h"
#include "engine/base/random.h"
#include "engine/files/json.h"

namespace {

using Record = BodyManager::Record;

// Adds up the quality grades of all traits, the same measure as the score that RandomQuality hands
// out. Each name must have a template, as its grade is read from there.
int Score(const CharacterData& data) {
  int sum = 0;
  for (const std::string& name : data.personalities) sum += PrefabManager::personalities[name]->Quality();
  for (const std::string& name : data.talents) sum += PrefabManager::talents[name]->Quality();
  return sum;
}

// Sums base values only, so bonuses from traits or growth do not count against the points a
// quality grants.
int Points(const CharacterData& data) {
  return toInt(data.GetPropertyBaseValue(PropertyType::攻击) + data.GetPropertyBaseValue(PropertyType::防御) +
               data.GetPropertyBaseValue(PropertyType::神识));
}

// The share of each answer, against what it should be: five standard deviations are room enough.
template <class Key>
void ExpectShares(const std::map<Key, int>& counts, const std::map<Key, double>& shares) {
  double all = 0;
  for (const auto& [key, count] : counts) {
    // The sample size is the sum of the counts themselves. An answer that has no expected share
    // fails, whatever its number.
    all += count;
    EXPECT_TRUE(shares.contains(key)) << toText(key);
  }
  for (const auto& [key, share] : shares) {
    const auto found = counts.find(key);
    // An answer that never came counts as 0. With 10,000 draws and a share of 0.2, 2000 are
    // expected, one deviation is the root of 10,000 * 0.2 * 0.8 = 40, and so 1800 to 2200 pass.
    EXPECT_NEAR(found == counts.end() ? 0 : found->second, all * share, 5 * std::sqrt(all * share * (1 - share)))
        << toText(key);
  }
}

// Makes the disciples one by one, checks each against the limits of its quality and sends it
// through JSON and back, while the maps and sets collect what can only be judged over the whole
// crowd.
TEST(BodyManager, TenThousandDisciplesAreAsPromised) {
  GameWithContent game;
  // Two generators are at work, the shared one and the one passed to the calls. Both need a seed,
  // or the statistical checks could come out differently from run to run.
  sharedRandom().reseed(1);
  Random random(2);
  std::map<角色品质, int> qualities;
  std::map<灵根Type, int> roots;
  std::map<BodyType, int> bodies;
  std::map<std::string, int> weapons;
  std::set<int64_t> ids;
  std::set<std::string> names, looks, traits;
  double charisma = 0;

  for (int i = 0; i < 10'000; ++i) {
    // Filled in by RandomQuality; the traits drawn below have to add up to exactly this score.
    int score = 0;
    const 角色品质 quality = BodyManager::RandomQuality(random, score);
    ++qualities[quality];
    Record data;
    // The roll is counted as 天道, but nobody is built from it: the overload without arguments makes
    // an ordinary disciple, whose quality may be any up to 传奇.
    if (quality == 角色品质::天道) {
      data = BodyManager::CreateBodyCharacterData();
    } else {
      const auto drawn = BodyManager::RandomPersonalityAndTalent(random, score, 2, 4);
      data = BodyManager::CreateBodyCharacterData(random, i % 2 ? BodyType::Woman : BodyType::Man, {}, quality,
                                                  drawn.personalities, drawn.talents, 0);
      EXPECT_EQ(data->角色的品质, quality);
      EXPECT_EQ(Score(*data), score);
    }

    // Taken from the record and not from the roll, as the two differ after a roll of 天道.
    const auto of = static_cast<size_t>(data->角色的品质);
    // Ends the test here if the quality is too high, before it serves as an index into the tables
    // below.
    ASSERT_LE(data->角色的品质, 角色品质::传奇);
    EXPECT_GE(Score(*data), BodyManager::角色品质具体分数分布区间[of].x);
    EXPECT_LE(Score(*data), BodyManager::角色品质具体分数分布区间[of].y);
    // A set drops repeats, so a trait given twice would make it smaller than 2, or than 4 for the
    // talents.
    const std::set own(data->personalities.begin(), data->personalities.end());
    EXPECT_EQ(own.size(), 2u);
    EXPECT_EQ((std::set(data->talents.begin(), data->talents.end()).size()), 4u);
    traits.insert(data->personalities.begin(), data->personalities.end());
    traits.insert(data->talents.begin(), data->talents.end());

    EXPECT_EQ(Points(*data), BodyManager::属性点数[of]);
    // Both ends are allowed. The best quality here has 50 points for three attributes of at least
    // 1 each, so one of them can reach 50 - 1 - 1 = 48. Equal ends, as with 100 and 100, demand
    // that one value.
    const std::tuple<PropertyType, float, float> ranges[] = {
        {PropertyType::攻击, 1, 48},        {PropertyType::防御, 1, 48},   {PropertyType::神识, 1, 48},
        {PropertyType::最大生命, 80, 149},  {PropertyType::会心, 10, 19},  {PropertyType::魅力值, 1, 101},
        {PropertyType::最大心情, 100, 100}, {PropertyType::会心倍率, 2, 2}};
    for (const auto& [type, low, high] : ranges) {
      const float base = data->GetPropertyBaseValue(type);
      EXPECT_TRUE(base >= low && base <= high) << nameOf(type) << " " << base;
    }
    charisma += data->GetPropertyBaseValue(PropertyType::魅力值);
    EXPECT_EQ(data->Health, data->MaxHealth());
    EXPECT_EQ(data->Mood, 100);

    // Four books in slots 0 to 3; slot 0 holds the weapon skill that is counted next.
    EXPECT_EQ(data->skillNames.KeyList(), (std::vector{0, 1, 2, 3}));
    ++weapons[data->skillNames.Get(0)->skillName];
    ++roots[data->灵根];
    ++bodies[data->skinData.bodyType];
    names.insert(data->BodyName);
    // The JSON text stands for the whole look, so two looks are the same only if every saved part
    // agrees.
    looks.insert(data->skinData.ToJson());
    for (const std::string& part : data->skinData.humanSkinData.AllSkinNames()) EXPECT_FALSE(part.empty());
    // 0 and -1 are not valid ids here, and insert reports false for one that was given before.
    EXPECT_TRUE(data->OnlyID != 0 && data->OnlyID != -1 && ids.insert(data->OnlyID).second);

    // Saved, read, and the same person still.
    auto back = std::make_shared<CharacterData>();
    const std::string saved = toJson(classOf<CharacterData>(), data.get());
    // fromJson returns the error text, so an empty string means success.
    ASSERT_EQ(fromJson(saved, classOf<CharacterData>(), back.get()), "");
    EXPECT_EQ(toJson(classOf<CharacterData>(), back.get()), saved);
    // The copy has to be set up and calculated before its final values can be compared with the
    // original's.
    back->Init();
    back->Calculation();
    // Walks through the enumeration itself, so a property added later is compared as well.
    for (const EnumValue& type : enumerationOf(PropertyType{}).values())
      EXPECT_EQ(back->GetPropertyValue(static_cast<PropertyType>(type.value)),
                data->GetPropertyValue(static_cast<PropertyType>(type.value)));
    // Stops at the first disciple that fails and prints it, instead of repeating the same fault
    // thousands of times.
    if (HasFailure()) FAIL() << saved;
  }

  std::map<角色品质, double> odds;
  // The odds come from the game's own table, so this checks the drawing against the table and not
  // the numbers in it. Index 5 is 天道, counted by its roll.
  for (size_t i = 0; i < 6; ++i) odds[static_cast<角色品质>(i)] = BodyManager::角色品质随机概率[i];
  ExpectShares(qualities, odds);
  ExpectShares(
      roots, {{灵根Type::金, 0.2}, {灵根Type::木, 0.2}, {灵根Type::水, 0.2}, {灵根Type::火, 0.2}, {灵根Type::土, 0.2}});
  ExpectShares(bodies, {{BodyType::Man, 0.5}, {BodyType::Woman, 0.5}});
  std::map<std::string, double> equal;
  for (const std::string& skill : BodyManager::defaultSkills) {
    // Seven starting skills share the draws equally, about 1429 each. If the list grows or
    // shrinks, this divisor has to follow.
    equal[skill] = 1.0 / 7;
    EXPECT_TRUE(PrefabManager::skills[skill]) << skill;
  }
  ExpectShares(weapons, equal);
  // Spread evenly over 1 to 101, charm has a mean of 51 and a deviation of about 29. The mean of
  // 10,000 then strays by about 0.29, and 1.5 is some five times that.
  EXPECT_NEAR(charisma / 10'000, 51, 1.5);
  EXPECT_GT(names.size(), 8'000u);
  EXPECT_GT(looks.size(), 7'000u);

  size_t drawable = 0;
  // Each flag adds 1 if the trait may be drawn. The sum is compared with one set of names for both
  // kinds, so a personality and a talent must not share a name.
  for (const Personality* trait : PrefabManager::personalities) drawable += trait->data.能否被抽取;
  for (const Talent* trait : PrefabManager::talents) drawable += trait->data.能否被抽取;
  EXPECT_EQ(traits.size(), drawable) << "some trait is never drawn";
}

// Rolled anew, a trait must still find others of its quality.
TEST(Content, HasEnoughTraitsOfEachQuality) {
  GameWithContent game;
  std::map<int, int> personalities, talents;
  for (const Personality* trait : PrefabManager::personalities)
    personalities[trait->Quality()] += trait->data.能否被抽取;
  for (const Talent* trait : PrefabManager::talents) talents[trait->Quality()] += trait->data.能否被抽取;
  for (int quality = 1; quality <= 4; ++quality) {
    // A disciple has 2 personalities and 4 talents. Even if all of them are of one quality, at
    // least 2 and 4 others of that quality remain to roll.
    EXPECT_GE(personalities[quality], 4) << quality;
    EXPECT_GE(talents[quality], 8) << quality;
  }
  EXPECT_GE(DataManager::HumanNameData.Count(), 100);
}

TEST(BodyManager, TheSameSeedGivesTheSamePerson) {
  GameWithContent game;
  std::string first;
  for (int i = 0; i < 2; ++i) {
    // Only this generator starts afresh in each round. A draw from the shared one would go on
    // where it stopped and show up as a difference in the text.
    Random random(77);
    Record data = BodyManager::CreateBodyCharacterData(random, BodyType::Woman);
    // Ids are unique to each person whatever the seed, so the id is blanked before the comparison.
    data->OnlyID = 0;
    const std::string text = toJson(classOf<CharacterData>(), data.get());
    EXPECT_TRUE(first.empty() || text == first) << text << "\n" << first;
    first = text;
  }
}

TEST(BodyManager, HeredityNeverLeavesAChildWithoutItsOwn) {
  GameWithContent game;
  Random random(1);
  // Three inherited tens are more than this quality can pay for, which the log reports. Each
  // attribute still gets a point of its own on top: 10 + 1 = 11. The last argument is the camp.
  Record data = BodyManager::CreateBodyCharacterData(random, BodyType::Man, {10, 10, 10}, 角色品质::普通, {}, {}, 1);
  EXPECT_TRUE(game.logged("属性继承已经超过品质 -10"));
  for (PropertyType type : {PropertyType::攻击, PropertyType::防御, PropertyType::神识})
    EXPECT_EQ(data->GetPropertyBaseValue(type), 11);
  EXPECT_EQ(data->camp, 1);
}

TEST(BodyManager, NobodyIsRolledAsASpecialDisciple) {
  GameWithContent game;
  Random random(1);
  // Asking for 天道 gives 传奇 with its 50 points, as disciples of the higher quality come from
  // templates only.
  Record data = BodyManager::CreateBodyCharacterData(random, BodyType::Man, {}, 角色品质::天道, {}, {}, 0);
  EXPECT_EQ(data->角色的品质, 角色品质::传奇);
  EXPECT_EQ(Points(*data), 50);
}

TEST(BodyManager, SpecialDisciplesComeFromTheirTemplates) {
  GameWithContent game;
  for (const char* name : {"素女", "金蝉子", "白泽仙子", "青莲剑客", "烈阳子", "玄冥老人"}) {
    Record data = BodyManager::CreateSpecialHumanCharacterData(name, 0);
    ASSERT_TRUE(data) << name;
    EXPECT_EQ(data->BodyName, name);
    EXPECT_EQ(data->角色的品质, 角色品质::天道);
    EXPECT_TRUE(data->IsSpecialHuman());
    EXPECT_NE(data->OnlyID, -1);
    EXPECT_GT(data->Attack(), 0);
    EXPECT_EQ(data->Health, data->MaxHealth());
    // Only the total is fixed: a template may divide its six traits between the two kinds as it
    // likes.
    EXPECT_EQ(data->personalities.size() + data->talents.size(), 6u);
    EXPECT_GE(Score(*data), 14);
    for (const auto& [slot, book] : data->skillNames) EXPECT_TRUE(book->Template()) << name << " " << book->skillName;
  }
  // Two disciples from the same template are still two persons with ids of their own.
  EXPECT_NE(BodyManager::CreateSpecialHumanCharacterData("素女", 0)->OnlyID,
            BodyManager::CreateSpecialHumanCharacterData("素女", 0)->OnlyID);
  game.expectError("没有天道弟子");
  // Names that belong to other templates or to none, and a path into another folder, all give null
  // instead of a disciple.
  for (const char* name : {"野猪", "manBody", "谁", "", "../Skill/毒击"})
    EXPECT_FALSE(BodyManager::CreateSpecialHumanCharacterData(name, 0)) << name;
}

TEST(BodyManager, ChildrenTakeAfterTheirParents) {
  GameWithContent game;
  sharedRandom().reseed(3);
  Random random(4);
  // Builds a parent with random traits that add up to the given score, which should lie within the
  // range of its quality.
  auto parent = [&](角色品质 quality, int score) {
    const auto drawn = BodyManager::RandomPersonalityAndTalent(random, score, 2, 4);
    return BodyManager::CreateBodyCharacterData(random, BodyType::Man, {}, quality, drawn.personalities, drawn.talents,
                                                0);
  };
  const Record plain = parent(角色品质::普通, 7), gifted = parent(角色品质::天骄, 20),
               best = parent(角色品质::传奇, 24);
  const Record special = BodyManager::CreateSpecialHumanCharacterData("素女", 0);

  // Before the genius roll a child gets one of the four qualities from 普通 to 天骄, each at 0.25. A
  // fifth then move up one: 普通 keeps 0.25 * 0.8 = 0.2, the middle ones lose 0.05 and gain 0.05,
  // and 传奇 receives 0.25 * 0.2 = 0.05.
  std::map<角色品质, int> qualities;
  int inherited = 0;
  for (int i = 0; i < 3000; ++i) {
    const Record child = BodyManager::DeliverBaby(random, *plain, *gifted);
    ++qualities[child->角色的品质];
    ASSERT_EQ(child->personalities.size(), 2u);
    ASSERT_EQ(child->talents.size(), 4u);
    EXPECT_EQ(std::set(child->talents.begin(), child->talents.end()).size(), 4u);
    // Heredity is never below what the weaker parent has as base attack.
    EXPECT_GE(child->heredity.minAttack, toInt(std::min(plain->GetPropertyBaseValue(PropertyType::攻击),
                                                        gifted->GetPropertyBaseValue(PropertyType::攻击))));
    // Counts the child's talents that a parent has too, and one that both have counts twice. The
    // total must exceed two for each child on average.
    for (const std::string& name : child->talents)
      inherited += std::ranges::count(plain->talents, name) + std::ranges::count(gifted->talents, name);
  }
  // A fifth are geniuses and come out one better.
  ExpectShares(qualities, {{角色品质::普通, 0.2},
                           {角色品质::优秀, 0.25},
                           {角色品质::卓越, 0.25},
                           {角色品质::天骄, 0.25},
                           {角色品质::传奇, 0.05}});
  EXPECT_GT(inherited, 3000 * 2);

  // Nothing lies above 传奇 for a child, even with a special parent. About 40 of the 200 are
  // geniuses and would show it if the step up were not capped.
  for (int i = 0; i < 200; ++i)
    EXPECT_EQ(BodyManager::DeliverBaby(random, *best, *special)->角色的品质, 角色品质::传奇);
}

TEST(CharacterDataOrderBy, SortsByEachKey) {
  GameWithContent game;
  struct {
    境界 realm;
    int level;
    角色品质 quality;
    灵根Type root;
    const char* weapon;
    float attack;
  } rows[] = {{境界::炼气期, 10, 角色品质::普通, 灵根Type::金, "基础枪法", 5},
              {境界::炼气期, 9, 角色品质::天道, 灵根Type::无, "基础拳法", 90},
              {境界::筑基期, 1, 角色品质::普通, 灵根Type::土, "没有的功法", 7},
              {境界::炼气期, 10, 角色品质::优秀, 灵根Type::金, "基础枪法", 1000}};
  CharacterDataOrderBy::List list;
  for (const auto& row : rows) {
    // The list size before the push serves as the id, so each id is the row's index.
    auto data = std::make_shared<CharacterData>(static_cast<int64_t>(list.size()));
    data->stage.stageNum = row.realm, data->stage.level = row.level;
    data->角色的品质 = row.quality, data->灵根 = row.root;
    data->GrowthRatio = 1;
    data->skillNames.Set(0, Book(row.weapon));
    data->SetPropertyBaseValue(PropertyType::攻击, row.attack);
    list.push_back(std::move(data));
  }
  // Each string lists the row indices in sorted order, and equal rows keep their input order. For
  // 境界, row 2 leads with the higher realm, rows 0 and 3 tie at level 10 and row 1 follows with 9:
  // "2031". For 品质 it is 天道, 优秀, then the tie of 0 and 2: "1302". A value outside the enumeration
  // gives an empty list.
  const std::pair<排序类型, const char*> cases[] = {
      {排序类型::默认, "2301"}, {排序类型::境界, "2031"}, {排序类型::品质, "1302"},   {排序类型::灵根, "2031"},
      {排序类型::武器, "1032"}, {排序类型::战力, "3102"}, {排序类型::不排序, "0123"}, {static_cast<排序类型>(9), ""}};
  for (const auto& [type, wanted] : cases) {
    std::string order;
    for (const auto& data : CharacterDataOrderBy::Sort(list, type)) order += toText(data->OnlyID);
    EXPECT_EQ(order, wanted) << nameOf(type);
  }
}

TEST(CharacterDataOrderBy, PowerCountsTheDiscipleAlone) {
  GameWithContent game;
  CharacterData data;
  data.GrowthRatio = 1.8f, data.GrowthRatio_level = 1.1f;
  data.SetPropertyBaseValue(PropertyType::最大生命, 100);
  for (PropertyType type : {PropertyType::攻击, PropertyType::神识, PropertyType::防御})
    data.SetPropertyBaseValue(type, 10);
  auto book = Book("进阶剑法", 3);
  book->enchantEffectList.push_back({"攻击", 5});
  data.skillNames.Set(0, book);
  // A book without a template, an empty slot and talents nobody knows must all be stepped over
  // without an error.
  data.skillNames.Set(1, Book("没有的功法", 9));
  data.skillNames.Set(2, nullptr);
  data.talents = {"手劲不小", "不育不孕", "没有", ""};
  EXPECT_EQ(CharacterDataOrderBy::角色战斗力(data), 568);
  // A temporary bonus of 1000 to attack must leave the number at 568, since power ignores what a
  // fight adds for a while.
  data.propertiesDict[PropertyType::攻击].AddPropertyTempOffset("振臂一呼", {.z = 1000});
  EXPECT_EQ(CharacterDataOrderBy::角色战斗力Str(data), "战斗力：568");

  // As the attributes say once they have grown.
  data.skillNames.Clear();
  // Books and talents are cleared and the temporary bonus is removed, so that only the attributes
  // are left. The bonus would otherwise count in Attack() but not in the power.
  data.talents.clear();
  data.propertiesDict[PropertyType::攻击].RemovePropertyTempOffset("振臂一呼");
  data.Init();
  data.AwakeningUpgrade();
  data.stage.AddStageNum(false);
  data.stage.AddLevel(3);
  // Power is a tenth of the health plus the three attributes, turned into a whole number only
  // after adding. It has to agree with the live values after an awakening, a new realm and three
  // levels.
  EXPECT_EQ(CharacterDataOrderBy::角色战斗力(data),
            toInt(data.MaxHealth() * 0.1f + data.Attack() + data.Spirit() + data.Defense()));
}

}  // namespace
