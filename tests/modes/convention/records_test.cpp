/*
 * Checks the records that sects leave on the board, and the rules for tiers, awards and points. A
 * disciple goes through GetCharacterNetData into a sect, GetDict turns the sect into properties,
 * FromDict or FromEntry reads them back, and ReadyToFight makes fighters of the result. On
 * reading, a record that makes no sense is refused whole, while other values are brought into
 * bounds. Sects from Rivals::Sect serve as sound input and are themselves tested for growth. The
 * Entries tests need the convention's scene running; the Standing tests use small tables made by
 * hand.
 */
#include <climits>

#include "battle/skill.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/character_data_order_by.h"
#include "engine/files/json.h"
#include "engine/testing/driver.h"
#include "modes/convention/rivals.h"
#include "modes/convention/xian_men_da_hui_manager.h"
#include "modes/convention/xian_men_so.h"

using namespace XianMenNetDataEx;

struct Entries : testing::Test {
  Driver game{{.scene = "仙门大会"}};
  Entries() { game.run(0.5); }
};

TEST_F(Entries, ADiscipleArrivesAsStrongAsHeLeftAndSharesNothing) {
  // One generated disciple and the whole list of special humans. Each is then strengthened in
  // several ways (realm, levels, awakening, a permanent bonus, an enchantment), since a part
  // missing from the record would make the fighter weaker than the original.
  CharacterRecords disciples{BodyManager::CreateBodyCharacterData()};
  for (int i = 0; i < PrefabManager::specialHumans.Count(); ++i)
    disciples.push_back(BodyManager::CreateSpecialHumanCharacterData(PrefabManager::specialHumans.NameAt(i), 0));
  for (const auto& live : disciples) {
    live->Init();
    live->stage.AddStageNum(false);
    live->stage.AddLevel(6);
    live->AwakeningUpgrade(), live->AwakeningUpgrade();
    live->propertiesDict[PropertyType::攻击].AddPropertyPrepOffset("[灵力丧失]永久增加", {.z = 7});
    live->skillNames[0]->enchantEffectList = {{"攻击", 9}};
    XianMenNetPlayerData sect = Rivals::Sect("青云宗", 1, 0);
    sect.characterNetDatas = {GetCharacterNetData(*live)};

    const auto read = XianMenNetPlayerData::FromDict(sect.GetDict());
    ASSERT_TRUE(read) << live->BodyName;
    EXPECT_EQ(read->GetDict(), sect.GetDict());
    const auto fighter = ReadyToFight(read->characterNetDatas).at(0);
    for (PropertyType type : CharacterData::growing)
      EXPECT_NEAR(fighter->GetPropertyValue(type), live->GetPropertyValue(type), 0.01) << live->BodyName;
    EXPECT_EQ(CombatPower(read->characterNetDatas), CharacterDataOrderBy::角色战斗力(*live));
    // Changed after the record was taken, and last, because it would alter the strength compared
    // above. The record must still say 1, so its skills are copies.
    live->skillNames[0]->upgrade = 2;
    EXPECT_EQ(sect.characterNetDatas[0].skillNames[0].upgrade, 1);
  }
}

TEST_F(Entries, WhatMakesNoSenseIsDropped) {
  const XianMenNetPlayerData sound = Rivals::Sect("青云宗", 1, 0);
  // Takes away the first, second and third property in turn, from a fresh copy each time. The loss
  // of any one of them is enough for a refusal.
  for (int key = 0; key < 3; ++key) {
    ScoreProperties properties = sound.GetDict();
    properties.erase(properties.begin() + key);
    EXPECT_FALSE(XianMenNetPlayerData::FromDict(properties)) << key;
  }
  for (void (*spoil)(CharacterNetData&) : std::initializer_list<void (*)(CharacterNetData&)>{
           [](CharacterNetData& member) { member.skinData.bodyType = BodyType::Animal, member.BodyName = "饕餮"; },
           [](CharacterNetData& member) { member.skinData.bodyType = BodyType::SpecialMan, member.BodyName = "../x"; },
           [](CharacterNetData& member) { member.灵根 = static_cast<灵根Type>(9); },
           [](CharacterNetData& member) { member.talents.resize(100); }}) {
    XianMenNetPlayerData sect = sound;
    // One bad member among sound ones has to bring down the whole sect; it is not just left out.
    spoil(sect.characterNetDatas[2]);
    EXPECT_FALSE(XianMenNetPlayerData::FromDict(sect.GetDict())) << toJson(sect.characterNetDatas[2]);
  }
}

TEST_F(Entries, TheRestIsBroughtIntoBounds) {
  // Fourteen characters and a line break: the break is dropped and the name cut to twelve.
  XianMenNetPlayerData sect = Rivals::Sect("一二三\n四五六七八九十一二三四", 1, 0);
  sect.战斗力 = "<size=900%>";
  sect.宗门形象.humanSkinData.hair = sect.宗门形象.OtherSkinData.clothes = "toufa/../../x";
  CharacterNetData& cheat = sect.characterNetDatas[0];
  cheat.攻击 = INT_MAX, cheat.生命 = -5, cheat.level = 99, cheat.AwakeningLevel = 99;
  cheat.talents = {"定心丸", "定心丸", "无敌"};
  cheat.skillNames.Set(2, {.skillName = "没有这本书"});
  // Eight members are cut back to five on reading. This has to stay the last change, because
  // resizing can move the members and leave the reference cheat dangling.
  sect.characterNetDatas.resize(8, sect.characterNetDatas[1]);

  const auto read = XianMenNetPlayerData::FromEntry({1, NAN, "黄金_2", sect.GetDict()});
  ASSERT_TRUE(read);
  EXPECT_EQ(read->玩家名字, "一二三四五六七八九十一二");
  // Both the strength, which held markup, and the score, which was not a number, become "0";
  // joined, they read "00".
  EXPECT_EQ(read->战斗力 + read->score, "00");
  EXPECT_TRUE(read->宗门形象.OtherSkinData.IsNullOrEmpty());
  EXPECT_EQ(SkinStruct::Get(read->宗门形象.humanSkinData.hair).bodyType(), read->宗门形象.bodyType);
  ASSERT_EQ(read->characterNetDatas.size(), 5u);
  const CharacterNetData& tamed = read->characterNetDatas[0];
  EXPECT_EQ((std::array{tamed.攻击, tamed.生命, tamed.level, tamed.AwakeningLevel}), (std::array{10'000, 1, 4, 5}));
  EXPECT_EQ(tamed.talents, std::vector<std::string>{"定心丸"});
  EXPECT_FALSE(tamed.skillNames.ContainsKey(2));
}

TEST_F(Entries, ARivalKeepsHisDisciplesAndGrowsWithHisScore) {
  const XianMenNetPlayerData first = Rivals::Sect("奔雷宗", 7, 0);
  int64_t power = 0;
  for (int score = 0; score <= 4400; score += 200) {
    const XianMenNetPlayerData sect = Rivals::Sect("奔雷宗", 7, score);
    EXPECT_EQ(sect.characterNetDatas[4].BodyName, first.characterNetDatas[4].BodyName);
    // exchange stores the new strength and hands back the one before, so each score is compared
    // with the previous one, the first with 0. After the loop, power holds the value at 4400.
    EXPECT_GE(*parseInt(sect.战斗力), std::exchange(power, *parseInt(sect.战斗力))) << score;
  }
  EXPECT_GT(power, 100 * *parseInt(first.战斗力));
}

TEST_F(Entries, RivalsOfOneScoreDifferAndKeepUpWithTheSect) {
  const auto power = [](uint64_t seed, int leastRealm) {
    return *parseInt(Rivals::Sect("奔雷宗", seed, 200, leastRealm).战斗力);
  };
  std::set<int64_t> powers;
  for (uint64_t seed = 0; seed < 12; ++seed) powers.insert(power(seed, 3));
  EXPECT_GT(*powers.rbegin(), *powers.begin() * 3 / 2);
  // The same seed with a higher least realm must beat the strongest of the twelve, and not merely
  // its own earlier self.
  EXPECT_GT(power(0, 8), *powers.rbegin());
}

TEST(Standing, EarnsRowsAndReachesTiers) {
  const auto row = [](const char* tier, int value, int minValue) {
    XianMenAwardData made;
    made.tier = tier, made.value = value, made.minValue = minValue;
    return made;
  };
  XianMenSO table;
  table.仙门赛季奖励数据 = {row("大陆百强", 1000, 0), row("大陆百强_1", 1, 3000), row("大陆百强_2", 10, 2500),
                            row("宗师_1", 2400, 0)};
  // Rank 5 with 2600 points misses the row that asks for 3000 but meets the one for the first ten
  // with 2500. At rank 20 the points decide, and 2600 is enough for 宗师_1; 2300 earns no row.
  EXPECT_EQ(table.FindData(2600, 5)->tier, "大陆百强_2");
  EXPECT_EQ(table.FindData(2600, 20)->tier, "宗师_1");
  EXPECT_FALSE(table.FindData(2300, 20));

  using Names = std::vector<std::string>;
  const std::vector<LeaderboardTier> tiers{{"宗师_1", 2400, 0}, {"黑铁_2", 0, 2400}};
  EXPECT_EQ(table.GetAllReachTier(2400, 501, tiers), Names{"宗师_1"});
  EXPECT_EQ(table.GetAllReachTier(2600, 5, tiers), (Names{"宗师_1", "大陆百强", "大陆百强_2"}));
  // The top tier has no upper bound, given here as 0, so its bar is full instead of being measured
  // against the next tier.
  EXPECT_EQ(XianMenTier("宗师_1", tiers).Fill(2500), 1);
  EXPECT_EQ(XianMenTier("黑铁_2", tiers).next, "宗师_1");
}

TEST(Standing, ChangesByTheGapBetweenTiers) {
  using Manager = XianMenDaHuiManager;
  EXPECT_EQ(Manager::ChangeScore(ArenaEnd::Victory, 1, 0), (Manager::Gain{1840, 20}));
  EXPECT_EQ(Manager::ChangeScore(ArenaEnd::Victory, -9, 0), (Manager::Gain{18, 3}));
  // A loss takes no more than there is: with 10 points the change is -10, and a draw at 0 costs
  // nothing. A win still brings 3 at a gap of -9, against 20 at a gap of 1.
  EXPECT_EQ(Manager::ChangeScore(ArenaEnd::Defeat, -2, 10), (Manager::Gain{2, -10}));
  EXPECT_EQ(Manager::ChangeScore(ArenaEnd::Draw, 0, 0), (Manager::Gain{0, 0}));
}
