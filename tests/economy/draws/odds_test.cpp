/*
 * Rolls the draw pools many times with seeded generators and compares the frequencies with the
 * expected chances, then checks the pity counters and the awards that real draws hand out. The
 * checkers for disciples, skills and skins run over every pool in the content, setting guaranteed
 * results apart so that they don't distort the tallies. Roll functions are given the number of
 * draws already made, while the pity tests go through the saved counter and the player's holdings.
 */
#include <map>
#include <set>

#include "battle/skill.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "economy/draws/coupons.h"
#include "economy/draws/draws.h"
#include "economy/draws/rolls.h"
#include "economy/draws/time_box_so.h"
#include "engine/assets/resources.h"
#include "engine/base/random.h"
#include "world/units/body.h"

namespace {

constexpr int rolls = 100'000;

// Finds the asset by the static name of its class, so it must be stored under that name. The
// reference is to the shared asset: a test that wants to change a pool takes a copy.
template <class Asset>
const Asset& Content() {
  return *Resources::named<Asset>(Asset::staticClass().name());
}

// Counts outcomes by number. The total is the base of each expected count, so a roll that is left
// out must be left out of both.
struct Tally {
  std::map<int, int> counts;
  int total = 0;

  void Add(int outcome) { ++counts[outcome], ++total; }
  // Within 4.5 standard deviations; a chance of 0 allows none.
  void Expect(const std::map<int, double>& chances) {
    // For 100,000 rolls and a chance of 0.3 the expected count is 30,000, the deviation about 145
    // and the tolerance about 652. An outcome that never came up reads as 0, and outcomes missing
    // from the given chances are not checked.
    ASSERT_GT(total, 0);
    for (const auto& [outcome, p] : chances)
      EXPECT_NEAR(counts[outcome], total * p, 4.5 * std::sqrt(total * p * (1 - p))) << "outcome " << outcome;
  }
};

void CheckDisciples(const UpPool& pool, Random& random) {
  using Kind = DiscipleRoll::Kind;
  Tally isItem, items, disciples;
  for (int made = 0; made < rolls; ++made) {
    const DiscipleRoll roll = Rolls::Disciples(pool, made, 1, random).at(0);
    // The pool's own guarantee is tested first, so it wins where both fall on one roll, such as
    // number 80 in a pool that guarantees every 80th. These fixed rolls stay out of the tallies.
    if (pool.保底次数 && (made + 1) % pool.保底次数 == 0) {
      ASSERT_EQ(roll.kind, Kind::Special);
    } else if (made + 1 == 10 || (made + 1) % 80 == 0) {
      ASSERT_TRUE(roll.kind == Kind::Disciple && roll.quality == 4);
    } else {
      isItem.Add(roll.kind == Kind::Item);
      (roll.kind == Kind::Item ? items : disciples).Add(roll.quality);
    }
  }
  // One roll in nine is a sure disciple and the others are disciples with chance 0.3. That makes
  // 0.111 + 0.267 = 0.378 for a disciple and 0.622 for an item. Of the disciples, a share of 0.267
  // / 0.378 = 0.706 came by luck.
  const double sure = 1 / 9.0, lucky = 8 / 9.0 * 0.3, share = lucky / (sure + lucky);
  isItem.Expect({{1, 1 - sure - lucky}});
  items.Expect({{0, 0.5}, {1, 0.1}, {2, 0.3}, {3, 0.06}, {4, 0.04}});
  // Sure disciples are all of quality 2. The lucky ones have 0.18 for it, so quality 2 gets what
  // the others leave: 1 - 0.82 * 0.706 = 0.42.
  disciples.Expect({{0, 0.4 * share},
                    {1, 0.3 * share},
                    {2, 1 - 0.82 * share},
                    {3, 0.06 * share},
                    {4, 0.04 * share},
                    {5, 0.02 * share}});

  // Starting at 5 puts the guaranteed numbers inside a batch: after 75 draws the batch covers 76
  // to 85, and number 80 is its fifth.
  for (int made = 5; made < rolls; made += 10) {
    bool hadGreat = false;
    int ordinal = made;
    for (const DiscipleRoll& roll : Rolls::Disciples(pool, made, 10, random)) {
      if (pool.CheckIsBaoDi(++ordinal)) ASSERT_EQ(roll.kind, Kind::Special);
      if (roll.great && hadGreat) ASSERT_EQ(roll.quality, 4);
      // Updated after the check, so the first great roll of a batch is free and only later ones
      // must have quality 4.
      hadGreat |= roll.great;
    }
  }
}

void CheckSkills(const SkillUpPool& pool, Random& random) {
  Tally qualities, favoured;
  int ordinal = 0;
  for (const Skill* skill : Rolls::Skills(pool, 0, rolls, random)) {
    // The number goes up for every skill, also in a pool without a guarantee, where the first half
    // of the condition keeps the remainder from dividing by 0.
    if (++ordinal; pool.保底次数 && ordinal % pool.保底次数 == 0) {
      ASSERT_TRUE(std::ranges::any_of(pool.addSkill, [&](const auto& promised) { return promised.get() == skill; }));
      continue;
    }
    qualities.Add(skill->quality);
    favoured.Add(skill->skillType == pool.功法概率提升);
  }
  // Both columns add up to 1: a special pool takes the 0.02 for quality 5 from quality 1. In other
  // pools the chance of 0 allows not a single one.
  qualities.Expect({{1, pool.isSpecial ? 0.68 : 0.7}, {2, 0.2}, {3, 0.06}, {4, 0.04}, {5, pool.isSpecial ? 0.02 : 0}});
  if (pool.功法概率提升 != SkillType::无类别功法) EXPECT_GT(favoured.counts[1], favoured.total * 0.75);
}

void CheckSkins(const SkinUpPool& pool, Random& random) {
  Tally qualities;
  for (const SkinStruct* skin : Rolls::Skins(pool, rolls, random)) {
    qualities.Add(static_cast<int>(skin->quality));
    ASSERT_TRUE(skin->部位 == "yifu" || skin->部位 == "toufa");
    ASSERT_EQ(std::ranges::count(pool.NoDrawSkinList, skin->skinName), 0);
  }
  qualities.Expect({{1, 0.6}, {2, 0.3}, {3, 0.08}, {4, 0.02}});
}

void CheckCoupons(const DianQuanSO& pool, Random& random) {
  Tally amounts;
  for (const Item_Probability& drawn : pool.Roll(rolls, random)) amounts.Add(drawn.ItemWithCount.count);
  // Each row is checked by its amount alone, so two rows with the same amount would be counted
  // together and fail.
  for (const Item_Probability& row : pool.点券抽取概率) amounts.Expect({{row.ItemWithCount.count, row.Probability}});
}

}  // namespace

TEST(Odds, EveryPoolKeepsItsOddsAndPity) {
  GrownSect game;
  Random random(7);
  // A failed assertion leaves only the function or lambda it stands in, so the pools that follow
  // are still checked. The trace names the pool in the message.
  const auto each = [&](const auto& pools, auto check) {
    ASSERT_FALSE(pools.empty());
    for (const auto& pool : pools) {
      SCOPED_TRACE(pool.抽池名字);
      check(pool, random);
    }
  };
  each(Content<DrawHumanUpPoolSO>().pools, CheckDisciples);
  each(Content<DrawSkillUpPoolSO>().pools, CheckSkills);
  each(Content<DrawSkinUpPoolSO>().pools, CheckSkins);
  CheckCoupons(Coupons::Config(), random);
}

TEST(Odds, APoolWithGapsStillGives) {
  GrownSect game;
  Random random(1);
  SkinUpPool plain;
  // At a chance of 0.02, 5,000 draws bring about 100 skins of the top quality, enough to meet the
  // different ones and ban each by name.
  for (const SkinStruct* skin : Rolls::Skins(plain, 5000, random))
    if (skin->quality == SkinQuality::炫彩 && !std::ranges::count(plain.NoDrawSkinList, skin->CNName()))
      plain.NoDrawSkinList.push_back(skin->CNName());
  Tally qualities;
  for (const SkinStruct* skin : Rolls::Skins(plain, 20'000, random)) qualities.Add(static_cast<int>(skin->quality));
  // With the top quality empty its 0.02 falls to the next one down: 0.08 + 0.02 = 0.1.
  qualities.Expect({{3, 0.1}, {4, 0}});

  SkillUpPool unfinished;
  // A guarantee on every draw with no promised skill to give. The error has to be announced before
  // the draw, which must still return a skill.
  unfinished.保底次数 = 1;
  game.expectError("池子配置出错");
  EXPECT_TRUE(Rolls::Skills(unfinished, 0, 1, random).at(0));
}

TEST(Odds, ABoxGivesEachKindOnceAtMost) {
  Driver game;
  Random random(1);
  TimeBoxSingletonSO box;
  box.时间宝箱奖励总列表 = Content<TimeBoxSingletonSO>().时间宝箱奖励总列表;
  // Four kinds asked for give four. Asking for 99 gives the six there are, since summing merges
  // equal items and a repeated kind would lower the size.
  for (const auto& [asked, given] : {std::pair{4, 4u}, {99, 6u}}) {
    box.奖励的种类 = asked;
    for (int i = 0; i < 50; ++i) EXPECT_EQ(box.Roll(random).Summed().size(), given);
  }
}

TEST(Pity, PoolsOfOneTypeCountTogether) {
  GrownSect game;
  UpPool one, other;
  one.保底次数 = 50;
  // What is left is 50 minus the draws made since the last multiple of 50: 0 gives 50, 49 gives 1,
  // and 50 starts again at 50. The draws are saved through the other pool.
  for (const auto& [made, left] : {std::pair{0, 50}, {49, 1}, {50, 50}}) {
    other.Save(made);
    EXPECT_EQ(one.GetBaoDiCount(), left);
  }
  EXPECT_EQ(other.GetBaoDiCount(), 0);

  one.EndTime = SettingDate(NetworkTime::ToDay());
  EXPECT_FALSE(one.CheckIsOpen());
  one.EndTime = SettingDate(NetworkTime::ToDay().plusDays(3));
  // Part of today is already gone, so an end three days after its start leaves two full days and
  // some hours.
  EXPECT_TRUE(one.GetTimeInterval("剩余时间:").starts_with("剩余时间:2天 "));
  one.EndTime = SettingDate(NetworkTime::ToDay().plusDays(3660));
  EXPECT_EQ(one.GetTimeInterval("剩余时间:"), "长期开放");
}

TEST(Pity, TheFeaturedDiscipleComesOnceThenHisPillsUntilThereAreEnough) {
  GrownSect game;
  Random random(1);
  UpPool pool = Content<DrawHumanUpPoolSO>().pools.at(2);
  // With 79 draws on record the next is number 80, the guaranteed one.
  pool.Save(79);
  const auto first = Draws::DrawHuman(pool, false, 1, random).awards.at(0);
  ASSERT_TRUE(first.characterData);
  EXPECT_EQ(first.characterData->BodyName, "青莲剑客");

  pool.保底次数 = 1;
  pool.特殊角色UpPool = {"白泽仙子"};
  // A namesake must not count as owning the featured disciple. The first of ten guaranteed draws
  // therefore still brings her, which makes two of the name, and the other nine become pills.
  game.Recruit()->characterData()->BodyName = "白泽仙子";  // as the player has named her
  Draws::DrawHuman(pool, false, 10, random);
  const auto roster = BodyManagerES::singleton()->AllCharacterData(true);
  EXPECT_EQ(std::ranges::count(roster, "白泽仙子", &CharacterData::BodyName), 2);
  EXPECT_EQ(Held("白泽仙子通脉神丹"), 9);
  Draws::DrawHuman(pool, false, 10, random);
  // Ten more would make 9 + 10 = 19 pills. Her own stop at 15 and the remaining 4 come as the
  // general kind.
  EXPECT_EQ(Held("白泽仙子通脉神丹"), 15);
  EXPECT_EQ(Held("传奇通脉神丹"), 4);
  // 79 saved, then 1, 10 and 10 draws.
  EXPECT_EQ(pool.DrawsMade(), 100);
}

// Among them those who come second in a batch, and keep the traits of a higher quality.
TEST(Pity, EveryRolledDiscipleCanBeMade) {
  GrownSect game;
  Random random(3);
  for (int batch = 0; batch < 60; ++batch) {
    const auto awards = Draws::DrawHuman(Content<DrawHumanUpPoolSO>().pools[0], true, 10, random).awards;
    ASSERT_EQ(awards.size(), 10u);
    // An award is either a disciple, who must have four talents, or the name of an item that has
    // to exist in the item data.
    for (const auto& award : awards)
      ASSERT_TRUE(award.characterData ? award.characterData->talents.size() == 4
                                      : PlayerItemData::HasItemSO(award.itemName));
  }
}
