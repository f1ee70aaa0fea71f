/*
 * Checks what the sect gives its disciples beyond their own values: shares from posts in the hall,
 * help at work, and research. Such a bonus sits on top of a base value, so tests measure the
 * difference, with traits switched off because these would add to it. Bonuses have to follow
 * posts, work, books and journeys, and come back after a restart without counting twice. A restart
 * reads the records anew, so they are fetched again afterwards.
 */
#include "battle/character.h"
#include "battle/skill.h"
#include "buildings/factory.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/grown_sect.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/raising/books.h"
#include "disciples/raising/raising.h"
#include "sect.h"
#include "world/player.h"
#include "world/units/body.h"
#include "world/work/worker.h"

namespace {

using enum PropertyType;
using Record = std::shared_ptr<CharacterData>;

Record RecordOf(const GrownSect& game, int index) { return game.Disciple(index)->characterData(); }

// What the sect adds to an attribute of a new disciple without traits.
float Extra(const Record& record, PropertyType type) {
  return record->GetPropertyValue(type) - record->GetPropertyBaseValue(type);
}

TEST(Posts, AnElderGivesEverybodyATenthAlsoAfterARestart) {
  GrownSect game({.disciples = 2, .traits = false});
  RecordOf(game, 1)->SetPropertyBaseValue(攻击, 50);
  BodyManagerES::singleton()->Save();
  // Reaches those present and whoever is recruited later: a tenth of 50 is 5, for the elder
  // himself, too.
  Hall().SetPost(1, 0, RecordOf(game, 1).get());
  game.Recruit();
  const auto check = [&] {
    for (int i : {0, 1, 2}) EXPECT_FLOAT_EQ(Extra(RecordOf(game, i), 攻击), 5) << i;
  };
  check();
  game.Restart();
  check();

  std::string name;
  EXPECT_TRUE(Hall().GetPost(*RecordOf(game, 1), name));
  EXPECT_EQ(name, "护法长老");
  EXPECT_FALSE(Hall().GetPost(*RecordOf(game, 0), name));
  EXPECT_FALSE(CharacterEx::弟子是否可以遣返(*RecordOf(game, 1)));
  EXPECT_TRUE(CharacterEx::弟子是否可以遣返(*RecordOf(game, 0)));
}

TEST(Posts, TheBonusFollowsItsHolderAndEndsWithHim) {
  GrownSect game({.disciples = 3, .traits = false});
  const Record holder = RecordOf(game, 0), other = RecordOf(game, 1), resting = RecordOf(game, 2);
  holder->SetPropertyBaseValue(攻击, 50);
  Hall().SetPost(1, 0, holder.get());

  holder->SetPropertyBaseValue(攻击, 60);
  // A changed base value is not passed on at once: after 290 seconds the share is still a tenth of
  // 50, and by 310 it has become 6. The new stage further down reaches the others immediately.
  game.run(290, 0.25);
  EXPECT_FLOAT_EQ(Extra(other, 攻击), 5);
  game.run(20, 0.25);
  EXPECT_FLOAT_EQ(Extra(other, 攻击), 6);
  holder->stage.AddStageNum(false);
  EXPECT_GT(Extra(other, 攻击), 7);
  // His attack is 1.1 times his base, so an eleventh of it equals the share: with a base of 60, 66
  // / 11 = 6.
  EXPECT_NEAR(Extra(other, 攻击), holder->Attack() / 11, 1e-3);  // he has the tenth himself

  // Whoever rests when the post is vacated has to lose the share as well.
  Player::singleton()->SetWorkActiveBodyToRelax(game.Disciple(2));
  Hall().SetPost(1, 0, nullptr);
  EXPECT_EQ(Extra(other, 攻击), 0);
  EXPECT_EQ(Extra(resting, 攻击), 0);
  EXPECT_FALSE(Hall().HasPost(holder->OnlyID));
}

TEST(Posts, EachStewardHelpsInHisOwnBuilding) {
  GrownSect game({.buildings = {"灵树", "锻石场"}, .disciples = 3, .traits = false});
  RecordOf(game, 1)->SetPropertyBaseValue(生产速度, 2);
  RecordOf(game, 2)->SetPropertyBaseValue(生产速度, 3);
  Hall().SetPost(2, 0, RecordOf(game, 1).get());
  Hall().SetPost(2, 1, RecordOf(game, 2).get());
  const Record labourer = RecordOf(game, 0);
  const auto sendTo = [&](const char* name, const char* recipe) {
    Factory* factory = game.Find<Factory>(name);
    // A factory visited before may still have its job, which then serves again.
    if (!factory->HasJob()) factory->AddJob(*factory->GetOutputSO(recipe));
    ASSERT_TRUE(game.WorkerOf(0)->DispatchWork(factory, 0, LockWorkSpaceType::锁定工作));
  };

  EXPECT_EQ(Extra(labourer, 生产速度), 0);
  sendTo("灵树", "捡落枝");
  EXPECT_NEAR(Extra(labourer, 生产速度), 0.2, 1e-5);
  // The labourer becomes his own steward while at work: his base speed of 1 gives 0.1, in place of
  // the former 0.2 and not on top of it.
  Hall().SetPost(2, 0, labourer.get());
  EXPECT_NEAR(Extra(labourer, 生产速度), 0.1, 1e-5) << "he is at work already";
  Hall().SetPost(2, 0, RecordOf(game, 1).get());
  sendTo("锻石场", "敲边角");
  // The help of the tree's steward stays behind on the move: 0.3 and not 0.5.
  EXPECT_NEAR(Extra(labourer, 生产速度), 0.3, 1e-5);
  Hall().RefreshPost(*RecordOf(game, 2));
  EXPECT_NEAR(Extra(labourer, 生产速度), 0.3, 1e-5);

  Hall().SetPost(2, 1, nullptr);
  sendTo("锻石场", "敲边角");
  EXPECT_EQ(Extra(labourer, 生产速度), 0);
  sendTo("灵树", "捡落枝");
  Player::singleton()->SetWorkActiveBodyToRelax(game.Disciple(0));
  game.run(1.5);
  EXPECT_EQ(Extra(labourer, 生产速度), 0);
}

TEST(Posts, AStewardsHelpEndsWithTheWorkAlsoForWhoGotAnotherFateThere) {
  GrownSect game({.buildings = {"灵树", "锻石场"}, .disciples = 2, .traits = false});
  Hall().SetPost(2, 0, RecordOf(game, 1).get());
  // The tree must come first: the fate changes during the helped work, and the offset has to be
  // gone in the other building. It is looked up by name, as a new fate may move the total.
  for (const auto& [name, helped] : {std::pair{"灵树", true}, {"锻石场", false}}) {
    Factory* factory = game.Find<Factory>(name);
    Queue(*factory);
    ASSERT_TRUE(game.WorkerOf(0)->DispatchWork(factory, 0, LockWorkSpaceType::锁定工作));
    if (helped) Raising::ChangeFate(*RecordOf(game, 0));
    EXPECT_EQ(RecordOf(game, 0)->propertiesDict[生产速度].HasPropertyTempOffset("来自护林执事"), helped) << name;
  }
}

TEST(WeaponResearch, ReachesThoseOfItsWeaponNowAndLater) {
  GrownSect game({.traits = false});
  const auto recruit = [&](SkillType type) {
    const Record record = BodyManager::CreateBodyCharacterData();
    record->ClearTalentAndPersonalityOffset();
    record->talents = record->personalities = {};
    // The loop does not stop at a match, so the last attacking skill of the type becomes the basic
    // one.
    for (const Skill* skill : PrefabManager::skills)
      if (skill->skillType == type && skill->技能类型 == 技能类型::攻击)
        record->skillNames[0]->skillName = skill->object().name;
    game.Recruit(record);
    return record;
  };
  const auto trained = [](const Record& record) {
    // Works on a copy, so the record keeps its offset. The difference, divided by the base, is the
    // share that this research adds.
    Property without = record->propertiesDict[攻击];
    without.RemovePropertyTempOffset("宗门大殿：剑心通明");
    return (record->Attack() - without.Value()) / record->GetPropertyBaseValue(攻击);
  };
  const Record sword = recruit(SkillType::剑类功法), bow = recruit(SkillType::弓类功法);
  const Record spell = recruit(SkillType::术类功法);
  Research("术通幽微");
  EXPECT_GT(Extra(spell, 神识), 0) << "spells strike with the spirit";
  Research("剑心通明", 2);
  EXPECT_NEAR(trained(sword), 0.06, 1e-4);
  EXPECT_EQ(trained(bow), 0);
  const Record other = recruit(SkillType::剑类功法);
  EXPECT_NEAR(trained(other), 0.06, 1e-4);

  // The two trade their basic books, and the share goes with the sword book: bow gains it, other
  // loses it.
  ASSERT_TRUE(Books::Replace(Books::InSlot(bow, Books::basicSlot), Books::InSlot(other, Books::basicSlot)));
  EXPECT_NEAR(trained(bow), 0.06, 1e-4);
  EXPECT_EQ(trained(other), 0);

  Research("气血绵长", 2);
  const Record newcomer = BodyManager::CreateBodyCharacterData();
  BodyManager::GetPlayerHumanBody(newcomer, true);
  Hall().SetPost(1, 3, sword.get());  // strengthens the same attribute
  // Health has to rise along with a raised maximum, or these two would stand there wounded without
  // a fight.
  for (const Record& disciple : {bow, newcomer}) EXPECT_EQ(disciple->Health, disciple->MaxHealth());

  ASSERT_TRUE(Books::Replace(Books::InSlot(newcomer, Books::basicSlot), Books::InSlot(bow, Books::basicSlot)));
  EXPECT_EQ(newcomer->Health, newcomer->MaxHealth()) << "another book hurts nobody";
  Raising::SetWorking(newcomer, false);
  game.Restart();
  for (const Record& disciple : Roster()) EXPECT_EQ(disciple->Health, disciple->MaxHealth());
}

TEST(Bonuses, ReachWhoeverIsAwayAsIfHeWereAtHome) {
  GrownSect game({.disciples = 1, .traits = false});
  Record his = BodyManager::CreateBodyCharacterData();
  const auto book = Book("强身");
  book->enchantEffectList = {{"会心倍率", 20}};
  his->ReplaceSkillData(2, book);
  his->灵根 = book->Get灵根Type();
  his->talents = {"本命金身"};
  game.Recruit(his);
  Hall().SetPost(1, 0, RecordOf(game, 0).get());

  const auto values = [&] {
    // Fetched by id each time, since after the restart his would still point to the record from
    // before.
    his = BodyManagerES::singleton()->GetCharacterData(his->OnlyID, false);
    std::map<PropertyType, float> all;
    for (PropertyType type : {最大生命, 攻击, 神识, 会心倍率, 伤害减免}) all[type] = his->GetPropertyValue(type);
    return all;
  };
  const auto home = values();
  Player::singleton()->SetBodyToTravel(his, true);
  EXPECT_EQ(values(), home);
  game.Restart();
  EXPECT_EQ(values(), home);

  Research("气血绵长");
  Books::Place place = Books::InSlot(his, 2);
  Hold("灵石", 100000);
  Hold("功法升阶碎片", 10);
  // His bonuses change while he travels; coming home must neither lose the change nor add it
  // again.
  ASSERT_TRUE(Books::Enchant(place));
  const auto away = values();
  EXPECT_NE(away, home);
  Player::singleton()->SetTravelBodyToActiveOrRelax(his->OnlyID, true);
  EXPECT_EQ(values(), away);
}

}  // namespace
