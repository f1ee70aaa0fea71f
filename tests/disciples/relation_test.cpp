/*
 * Checks the ties between disciples and what depends on them: affinity, marriage, births, help in
 * battle, and the costumes they wear. A tie is read from both ends and must agree, also after the
 * game is restarted. Many cases set a relation directly and then drive the clock, a battle state
 * or a dismissal to see its effect on the records. Costumes follow a similar two-sided rule,
 * because the store names the wearer and the record names the costume.
 */
#include "battle/battle.h"
#include "disciples/body_manager_es.h"
#include "disciples/looks/skin_system.h"
#include "disciples/raising/bonds.h"
#include "disciples/raising/raising.h"
#include "family.h"
#include "ui/kit/red_dot_ui.h"
#include "world/player.h"

namespace {

using enum RelationType;
using Kin = FamilyTest;

TEST_F(Kin, BothSidesStayEqualAlsoAfterARestart) {
  // Reads the pair from each side, so a change written to one end alone would show.
  const auto both = [] {
    const Relation there = Relations().GetRelations(1).at(0), back = Relations().GetRelations(2).at(0);
    return format("{0} {1} {2} {3}", there.favorability, there.relation, back.favorability, back.relation);
  };
  Relations().AddAffinity(1, 2, 150, false);
  EXPECT_EQ(both(), "150 朋友 150 朋友") << "a new pair is not capped";
  game_.Restart();
  // Given from the other side, one more point brings 151 down to the cap of 100.
  Relations().AddAffinity(2, 1, 1, false);
  EXPECT_EQ(both(), "100 朋友 100 朋友");
  Relations().UpdateAffinity(1, 2, 5, 伴侣, false);
  // UpdateAffinity asks for 伴侣, but the existing friendship stays; SetRelationType below does
  // change it.
  EXPECT_EQ(both(), "100 朋友 100 朋友");
  Relations().SetRelationType(1, 2, 0, 伴侣);
  Relations().UpdateFamilyAffinity(1, 2, 3, 40, false);
  // 400 more points end at 100 between child and parent, while the parents' own tie stays at 0.
  Relations().UpdateFamilyAffinity(1, 2, 3, 400, true);
  game_.Restart();
  EXPECT_EQ(both(), "0 伴侣 0 伴侣");
  EXPECT_EQ(Relations().TryGetRelationship(3, 2)->favorability, 100);
  EXPECT_EQ(Relations().GetFamilyRelationship(1, 2, 3, 0, false).parentsIds, (std::vector<int64_t>{1, 2}));
  EXPECT_FALSE(Relations().TryGetRelationship(1, 4));
}

TEST_F(Kin, AFullFriendshipShowsADotUntilItIsSeen) {
  Relations().AddAffinity(Id(0), Id(1), 99, false);
  EXPECT_FALSE(RedDotManager::CheckRelationMax(Record(0)));
  Relations().AddAffinity(Id(0), Id(1), 1, false);
  EXPECT_TRUE(RedDotManager::CheckRelationMax(Record(0)));
  // Once seen, a full friendship must not bring the dot back when more affinity arrives.
  Relations().TryGetRelationship(Id(0), Id(1))->isLook = true;
  Relations().AddAffinity(Id(0), Id(1), 1, false);
  EXPECT_FALSE(RedDotManager::CheckRelationMax(Record(0).GetRelations().at(0)));
}

// Each refusal is set up next to an accepted couple, so one change explains the answer: 2 and 3
// may marry, then not as parent and child, and not when one has a special body.
TEST_F(Kin, NobodyMarriesTwiceOrWithinTheFamilyOrAnImmortal) {
  const auto may = [&](int first, int second) { return Bonds::Associate(Record(first), Record(second)); };
  for (int i : {0, 1, 2, 3}) Record(i).skinData.bodyType = i % 2 ? BodyType::Woman : BodyType::Man;
  EXPECT_FALSE(may(0, 1)) << "no hall";
  game_.Build("喜阁");
  EXPECT_TRUE(may(0, 1));
  Relations().SetRelationType(Id(0), Id(1), 100, 伴侣);
  // 0 is already married, and so is 1 in the next check; either side being taken is enough to
  // refuse.
  EXPECT_FALSE(may(0, 3));
  EXPECT_FALSE(may(2, 1));
  EXPECT_TRUE(may(2, 3));
  Relations().SetRelationType(Id(2), Id(3), 100, 亲子);
  EXPECT_FALSE(may(2, 3));
  Relations().SetRelationType(Id(2), Id(3), 100, 朋友);
  Record(2).skinData.bodyType = BodyType::SpecialMan;
  EXPECT_FALSE(may(2, 3));
}

TEST_F(Kin, WhoIsDismissedLeavesHisPartnerFree) {
  Relations().SetRelationType(Id(0), Id(1), 0, 伴侣);
  Player::singleton()->RemoveBody(Unit(1)->characterData());
  // The surviving partner has to be free in the stored data too, not just in memory.
  game_.Restart();
  EXPECT_FALSE(Relations().HasRelationType(Id(0), 伴侣));
}

// Births wait for one another: the second couple's child comes only after the callback handed over
// with the first has been called. With room for five, the first child fills the sect and the
// second is kept outside.
TEST_F(Kin, CouplesHaveTheirChildrenOneAfterTheOther) {
  std::vector<std::shared_ptr<CharacterData>> born;
  Callback<void()> seen;
  RelationSystem::mOnBirth.clear();  // no window
  RelationSystem::mOnBirth.add(Unit(0), [&](auto, auto, auto child, auto next) { born.push_back(child), seen = next; });
  BodyManagerES::singleton()->esData().MaxBodyCount = 5;
  Relations().SetRelationType(Id(0), Id(1), 100, 伴侣);
  Relations().SetRelationType(Id(2), Id(3), 100, 伴侣);

  Relations().chunkInterval.SetTimeLeft(1);
  game_.run(1.1);
  ASSERT_EQ(born.size(), 1u);
  EXPECT_LT((Unit(4)->footPosition() - Player::singleton()->GatePosition()).length(), 0.1f);
  // The family name comes from one of the two parents, whichever it may be.
  EXPECT_TRUE(born[0]->firstNameIndex == Record(0).firstNameIndex ||
              born[0]->firstNameIndex == Record(1).firstNameIndex);
  // Time alone must not release the next birth, however long the first announcement stays open.
  game_.run(3);
  EXPECT_EQ(born.size(), 1u);
  seen();
  game_.run(2.2);
  ASSERT_EQ(born.size(), 2u);

  // Killing the game instead of restarting it checks that the births were already stored; the four
  // parents and two children make six.
  game_.Kill();
  EXPECT_TRUE(BodyManagerES::singleton()->IsOutsideBody(born[1]->OnlyID)) << "the sect was full";
  EXPECT_TRUE(Relations().HasRelationship(born[1]->OnlyID, Id(3), 亲子));
  EXPECT_EQ(BodyManagerES::singleton()->AllCharacterData(true).size(), 6u) << "no child comes twice";
}

TEST_F(Kin, SomeCouplesStayChildless) {
  Record(1).talents = {"不育不孕"};
  Relations().SetRelationType(Id(0), Id(1), 100, 伴侣);
  // The partner 77 has no record here, so this couple stays childless in both rounds.
  Relations().SetRelationType(Id(2), 77, 100, 伴侣);
  Relations().ChunkDeliverBaby();
  EXPECT_EQ(BodyManagerES::singleton()->AllCharacterData(true).size(), 4u);

  // Clearing the talent is the single change between the rounds, which proves that it prevented
  // the birth.
  Record(1).talents.clear();
  Relations().ChunkDeliverBaby();
  EXPECT_EQ(BodyManagerES::singleton()->AllCharacterData(true).size(), 5u) << "nothing else was in the way";
}

// Sworn brothers gain at the start of the battle, from 100 to 110. Partner and kin gain nothing
// from that in attack until somebody falls.
TEST_F(Kin, FightBetterSideBySide) {
  for (int i = 0; i < 4; ++i) Record(i).SetBaseAttack(100), Record(i).SetBaseMaxHealth(1e5f), Record(i).Health = 10;
  Relations().SetRelationType(Id(0), Id(1), 100, 兄弟);
  Relations().SetRelationType(Id(2), Id(3), 0, 伴侣);
  Relations().SetRelationType(Id(1), Id(3), 100, 亲子);
  Relations().RelationEffectBuff({Unit(0), Unit(1), Unit(2), Unit(3)});
  EXPECT_FLOAT_EQ(Record(0).Attack(), 110);
  EXPECT_FLOAT_EQ(Record(1).Attack(), 110.1f);
  EXPECT_FLOAT_EQ(Record(3).Attack(), 100);
  // Fighting together makes friends of two who had no tie before.
  EXPECT_TRUE(Relations().HasRelationship(Id(0), Id(2), 朋友));

  // The partner of the fallen gains 30 percent attack and health worth 30 percent of the maximum:
  // 10 + 30000 = 30010. His kin gets the shorter cooldown factor of 0.7 instead.
  Unit(3)->battle()->TrySwitchState(HeroState::Death);
  EXPECT_FLOAT_EQ(Record(2).Attack(), 130);
  EXPECT_FLOAT_EQ(Record(2).Health, 30010);
  EXPECT_FLOAT_EQ(Record(1).GetPropertyValue(PropertyType::终极功法冷却), 0.7f);
}

TEST_F(Kin, AWeakSwornBrotherTakesNothingFromAStrongOne) {
  for (int i = 0; i < 3; ++i) Record(i).SetBaseAttack(100), Record(i).SetBaseMaxHealth(1000);
  Record(0).SetBaseMaxHealth(1e5f);
  for (int brother : {0, 2}) Relations().SetRelationType(Id(1), Id(brother), 100, 兄弟);
  Relations().RelationEffectBuff({Unit(0), Unit(1), Unit(2)});
  // Two brothers, one with a hundred times the health, still give a single tenth: 110, not 120 and
  // not 100.
  EXPECT_FLOAT_EQ(Record(1).Attack(), 110);
}

TEST_F(Kin, AvengeEachOtherWhenTheWholeFamilyHasCome) {
  for (int i = 0; i < 4; ++i) Record(i).SetBaseAttack(100), Record(i).SetBaseMaxHealth(1000), Record(i).Health = 10;
  Relations().AddFamilyRelationship(Id(0), Id(1), Id(2), 100, false);
  // 77 is a parent who cannot be present, so this family is never complete on the field.
  Relations().AddFamilyRelationship(Id(0), 77, Id(3), 100, false);
  // Children are passed before their parents, so the result may not depend on the parents coming
  // first.
  Relations().RelationEffectBuff({Unit(2), Unit(3), Unit(0), Unit(1)});

  Unit(3)->battle()->TrySwitchState(HeroState::Death);
  EXPECT_FLOAT_EQ(Record(0).Attack(), 100) << "the other parent is not there";
  // Now both parents are there and each gains 30 percent: attack 130, maximum health 1300, and
  // health 10 + 300 = 310.
  Unit(2)->battle()->TrySwitchState(HeroState::Death);
  for (int parent : {0, 1}) {
    EXPECT_FLOAT_EQ(Record(parent).Attack(), 130);
    EXPECT_FLOAT_EQ(Record(parent).MaxHealth(), 1300);
    EXPECT_FLOAT_EQ(Record(parent).Health, 310);
  }
}

using Costumes = FamilyTest;

TEST_F(Costumes, HaveOneWearerAndAWearerOneOfAKind) {
  SkinSystem& store = *SkinSystem::singleton();
  const std::string first = "toufa/gg_1_2_toufa_1";
  // The first name is added twice on purpose: costumes are separate items, and one being worn must
  // leave its twin unused.
  for (const std::string& name : {first, std::string("toufa/gg_1_2_toufa_2"), first}) store.AddSkin(name, true);
  const auto skins = store.AllSkin();
  store.ChangeDress(*skins[0], Id(0));
  store.ChangeDress(*skins[1], Id(1));
  // This moves the costume from 0 to 1 and at the same time frees the one 1 was wearing, so no
  // item keeps a stale wearer.
  store.ChangeDress(*skins[0], Id(1));
  EXPECT_EQ(Record(0).skinData.OtherSkinData.hair, "");
  EXPECT_EQ(Record(1).skinData.OtherSkinData.hair, first);
  // Joining the two ids checks at once that both are empty.
  EXPECT_EQ(skins[1]->useBodyOnlyID + skins[2]->useBodyOnlyID, "");

  game_.expectError("没有找到body 9");
  store.ChangeDress(*skins[0], 9);
  // An unknown disciple logs an error and leaves the present wearer in place.
  EXPECT_EQ(skins[0]->useBodyOnlyID, toText(Id(1)));
  Player::singleton()->RemoveBody(Unit(1)->characterData());
  store.ChangeDress(*skins[0], Id(0));

  game_.Restart();
  EXPECT_EQ(Record(0).skinData.OtherSkinData.hair, first) << "nobody keeps a costume by leaving";
  EXPECT_EQ(SkinSystem::singleton()->AllSkin()[0]->useBodyOnlyID, toText(Id(0)));
}

TEST_F(Costumes, CanBeWornAgainAfterAChangeOfFate) {
  SkinSystem& store = *SkinSystem::singleton();
  store.AddSkin("toufa/gg_1_2_toufa_1", true);
  SkinSaveData& hair = *store.AllSkin().back();
  store.ChangeDress(hair, Id(0));

  Raising::ChangeFate(Record(0));
  // The wearer has to be cleared in the store as well as on the record, so that the same disciple
  // can put the costume on again.
  EXPECT_EQ(hair.useBodyOnlyID, "");
  store.ChangeDress(hair, Id(0));
  EXPECT_EQ(Record(0).skinData.OtherSkinData.hair, hair.skinName);
}

}  // namespace
