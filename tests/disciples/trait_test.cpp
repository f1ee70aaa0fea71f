/*
 * Gives disciples of a test sect a trait, brings about the situation that the trait answers to,
 * and compares properties, work rates, damage or health with exact numbers. Become puts the
 * growing properties at a base of 100, so an expected attack of 110 reads as ten percent more.
 * Blows go through Hit, which evens out elements and crits to keep the arithmetic plain. Steps
 * within a test build on each other, because trait, map, slot and health change on the same living
 * unit.
 */
#include "battle/battle.h"
#include "battle/character.h"
#include "battle/effects/health_ui.h"
#include "battle/skill.h"
#include "buildings/building.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/shortcuts.h"
#include "disciples/body_manager.h"
#include "disciples/body_manager_es.h"
#include "engine/ui/image.h"
#include "engine/world/scenes.h"
#include "family.h"
#include "world/map/main_map.h"
#include "world/work/daily_nodes.h"
#include "world/work/slot_kinds.h"
#include "world/work/worker.h"

namespace {

using enum PropertyType;

class TraitKinds : public FamilyTest {
 protected:
  // As a re-roll does it, to a unit that lives and works already.
  void Become(std::string trait, int who = 0) {
    // Both lists are emptied first, or the trait of an earlier call would still count beside the
    // new one.
    CharacterData& record = Record(who);
    record.talents = record.personalities = {};
    // A name found in the talents table becomes a talent, any other a personality. An empty name
    // leaves the disciple with neither.
    if (!trait.empty()) (PrefabManager::talents.ContainsKey(trait) ? record.talents : record.personalities) = {trait};
    for (PropertyType type : CharacterData::growing) record.SetPropertyBaseValue(type, 100);
    // The lists were changed directly on the record, so the unit is given its own data once more
    // to take the trait up.
    Unit(who)->SetData(Unit(who)->characterData());
  }
  float Hit(Body* from, Body* target, float damage, bool crit = false, Skill* skill = nullptr) {
    // Without elements on either side and with a crit multiplier of 1, a blow marked as critical
    // still deals its plain damage. A test can then tell what the trait alone adds.
    for (Body* side : {from, target}) side->characterData()->灵根 = 灵根Type::无;
    from->characterData()->SetBaseCritMulti(1);
    AttackDamageMessage message{{.damage = damage, .isCrit = crit, .fromBody = from, .fromSkill = skill}};
    return target->character()->GetDamage(message);
  }
};

// A slot of any type that asks nothing.
struct Slot final : WorkingSpace {
  using WorkingSpace::WorkingSpace;
  // Accepts whoever comes and does nothing itself, so that only the building and the slot's type
  // decide whether a trait applies.
  bool CanWork(Worker*) override { return true; }
  void StartWork(WorkAINode*) override {}
  bool DoWorkUpdate(float, float, float) override { return true; }
  void ApplyOfflineEarnings(float, float, float) override {}
  float WorkMoodDownTime() override { return 1; }
};

TEST_F(TraitKinds, OfMapsActOnTheirOwnKindsOnce) {
  using enum MapKind;
  const struct {
    const char* trait;
    MapKind map;
    float attack, spirit;
  } cases[] = {{"喜欢特训", Training, 110, 100}, {"讨厌特训", Training, 90, 100}, {"讨厌特训", Tower, 100, 100},
               {"守塔人", Tower, 100, 150},      {"守塔人", Campaign, 100, 100},  {"特训大师", Training, 150, 150},
               {"伏魔使者", Campaign, 150, 150}, {"伏魔使者", Other, 100, 100}};
  for (const auto& [trait, map, attack, spirit] : cases) {
    Become(trait);
    MainMap::singleton()->kind = map;
    // The unit is added to the map twice on purpose: a bonus of 10 must give 110 both times and
    // not pile up to 120. Rows with a foreign map expect the plain 100.
    for (int i = 0; i < 2; ++i) Unit(0)->CallMapOnAddThisBody(MainMap::singleton());
    EXPECT_FLOAT_EQ(Record(0).Attack(), attack) << trait;
    EXPECT_FLOAT_EQ(Record(0).Spirit(), spirit) << trait;
  }
}

TEST_F(TraitKinds, AnOldDiscipleGetsWhatHisTalentGivesToday) {
  Record(0).talents = {"铜皮铁骨"};
  // An offset under the talent's own name stands for what an older save holds. After the restart
  // it must be gone, and the talent works on the blow instead: 100 damage arrives as 90.
  Record(0).propertiesDict[防御].AddPropertyPrepOffset("铜皮铁骨", {.y = 0.15f});  // which stopped no blow
  BodyManagerES::singleton()->Save();
  game_.Restart();
  EXPECT_FALSE(Record(0).propertiesDict[防御].HasPropertyPerpOffset("铜皮铁骨"));
  EXPECT_EQ(Hit(Unit(1), Unit(0), 100), 90);
}

TEST_F(TraitKinds, ARerollChangesTheRatesOfTheWorkerThatHeHas) {
  using enum WorkingSpaceType;
  const struct {
    const char *trait, *building;
    WorkingSpaceType type;
    float work, mood;
  } cases[] = {
      {"喜欢生产", "灵树", 生产, 1.2f, 1}, {"喜欢生产", "灵树", 建造, 1, 1}, {"喜欢种田", "农田", 生产, 1.2f, 1},
      {"喜欢种田", "伙房", 生产, 1, 1},    {"天选工人", "灵树", 生产, 1, 0}, {"天选匠人", "灵树", 生产, 1, 1},
      {"天选匠人", "灵树", 建造, 1, 0},    {"战斗狂", "哨阁", 哨阁, 1, 0},   {"", "哨阁", 哨阁, 1, 1}};
  // The same worker goes through all the rows, so each also proves that the trait before it has
  // let go. The last row has no trait and must bring the mood rate at the 哨阁 back from 0 to 1.
  for (const auto& [trait, building, type, work, mood] : cases) {
    Become(trait);
    Slot slot(Object::create(building), type);
    EXPECT_FLOAT_EQ(game_.WorkerOf(0)->WorkRate(slot), work) << trait;
    EXPECT_FLOAT_EQ(game_.WorkerOf(0)->MoodDownRate(slot), mood) << trait;
  }
}

TEST_F(TraitKinds, ALikingLastsAsLongAsTheSlotAndNeverLongerThanTheScene) {
  Slot post(Object::create("哨阁"), WorkingSpaceType::哨阁), bench(Object::create("灵树"), WorkingSpaceType::生产);
  Worker& worker = *game_.WorkerOf(0);
  // Leaves the present slot before entering the next, then reads the attack at once, without
  // letting a frame pass.
  const auto enter = [&](Slot& slot) {
    worker.ExitWork();
    worker.EnterWork(worker.workerAI->FindNode<EnterWatchtowerAINode>(), &slot);
    return Record(0).Attack();
  };
  // He takes up the post before he gets the trait, so the re-roll itself has to notice the slot
  // that he already holds.
  enter(post);
  Become("喜欢巡逻");
  EXPECT_GT(Record(0).Attack(), 100) << "he is on duty already";
  EXPECT_EQ(enter(bench), 100);
  EXPECT_GT(enter(post), 100);

  // The record is held on its own, because it is read after the unit's scene has been replaced.
  const auto record = Unit(0)->characterData();
  Scenes::load("ControlGallery");
  game_.frame();
  EXPECT_EQ(record->Attack(), 100);
}

TEST_F(TraitKinds, OfTheWatchWaitForTheSentrysWorker) {
  Become("哨阁意志");
  EXPECT_EQ(Record(0).Defense(), 100);
  // The trait alone leaves defence at 100. It becomes 130 once a Worker made from the
  // WatchtowerWorker object is initialised for this unit, and losing the trait takes it back while
  // that worker is still there.
  Object::create("WatchtowerWorker", &Unit(0)->object())->add<Worker>()->Init(Unit(0), true);
  EXPECT_FLOAT_EQ(Record(0).Defense(), 130);
  Become("");
  EXPECT_EQ(Record(0).Defense(), 100);
}

TEST_F(TraitKinds, BooksOfTheOwnElementCount) {
  const auto book = Book("毒击");
  Record(0).灵根 = book->Get灵根Type();
  // Other books would blur the count. With exactly one book of his own element the attack is 120,
  // and without it 100.
  Record(0).skillNames.Clear();
  Record(0).ReplaceSkillData(1, book);
  Become("本命剑心");
  EXPECT_FLOAT_EQ(Record(0).Attack(), 120);
  Record(0).RemoveSkillData(1);
  Record(0).RefreshBonuses();
  EXPECT_FLOAT_EQ(Record(0).Attack(), 100);
}

TEST_F(TraitKinds, TheUndyingRiseOnceInTwoMinutes) {
  Become("不灭意志");
  // The reference turns empty when the body is destroyed, which is how the end of the test
  // recognises a final death.
  const Ref<Body> hero = Unit(0);
  Hit(Unit(1), hero, 500);
  game_.run(3);
  ASSERT_TRUE(hero);
  EXPECT_FALSE(hero->battle()->IsDown());
  EXPECT_FLOAT_EQ(hero->CurrentHealth(), 30);
  // Only about three seconds have passed since he rose with 30 of 100 health, so this second
  // deadly blow falls inside the two minutes and must finish him.
  Hit(Unit(1), hero, 500);
  EXPECT_TRUE(game_.until([&] { return !hero; }));
}

TEST_F(TraitKinds, LowHealthBeginsAtTheThreshold) {
  Become("背水一战");
  // From 100 health, 69 damage leaves 31 and no bonus, and one more point reaches the threshold of
  // 30.
  Hit(Unit(1), Unit(0), 69);
  EXPECT_EQ(Record(0).Attack(), 100);
  Hit(Unit(1), Unit(0), 1);
  // Healing by 0 keeps him at 30, so the bonus must survive it. The later healing by 1 lifts him
  // to 31 and ends it.
  Unit(0)->character()->RecoverHealth(0, false);
  EXPECT_FLOAT_EQ(Record(0).Defense(), 140);
  Unit(0)->character()->RecoverHealth(1, false);
  EXPECT_EQ(Record(0).Attack(), 100);
}

TEST_F(TraitKinds, ACriticalHitStrengthensTheNextMainOne) {
  Become("无双斩击");
  Skill* main = Unit(0)->MainSkill();
  // The critical main hit arms the bonus. The hit without a skill neither gains from it nor uses
  // it up, the next main hit deals 10 * 1.5 = 15, and the one after that is plain again.
  EXPECT_EQ(Hit(Unit(0), Unit(1), 10, true, main), 10);
  EXPECT_EQ(Hit(Unit(0), Unit(1), 10), 10);
  EXPECT_EQ(Hit(Unit(0), Unit(1), 10, false, main), 15);
  EXPECT_EQ(Hit(Unit(0), Unit(1), 10, false, main), 10);
}

TEST_F(TraitKinds, TheUltimateIsNowAndThenReadyAgainAtOnce) {
  Record(0).ReplaceSkillData(1, Book("毒击"));
  Become("气息笼罩");
  const auto readyAgain = [&](Skill* skill) {
    int count = 0;
    for (int i = 0; i < 300; ++i) {
      // The cooldown starts anew in each round, so finding it over right after the release means
      // that the trait has reset it.
      skill->cd.Flush();
      Unit(0)->CallSkillRelease(skill, "daiji", 1, 0);
      count += skill->cd.isCountdownOver();
    }
    return count;
  };
  EXPECT_EQ(readyAgain(Unit(0)->MainSkill()), 0);
  // About one release in ten, 30 of 300, should reset the skill. The wide margin accepts 5 to 55,
  // so that chance seldom fails the test.
  EXPECT_NEAR(readyAgain(Unit(0)->SecondSkill()), 30, 25);
}

TEST_F(TraitKinds, EachKillIsOnePointThatLasts) {
  Become("灵力丧失");
  Body* victim = Unit(3);
  // The first blow only wounds, the second kills, and the third meets a victim already beaten and
  // must not count as another kill.
  for (float damage : {1.0f, 500.0f, 500.0f}) Hit(Unit(0), victim, damage);
  game_.KillOnceSaved();
  // Four properties of 100 and one point make 401. Summing them leaves open which one has received
  // the point.
  EXPECT_EQ(Record(0).Attack() + Record(0).Defense() + Record(0).Spirit() + Record(0).MaxHealth(), 401);
}

TEST_F(TraitKinds, OfTheTeamReachEverybodyOrKinOnly) {
  Become("光头使者", 0), Become("振臂一呼", 1), Become("", 2);
  // A friend at 100 and a partner at 0: kinship has to come from the kind of relation, not from
  // its value.
  Relations().SetRelationType(Id(0), Id(1), 100, RelationType::朋友);
  Relations().SetRelationType(Id(0), Id(2), 0, RelationType::伴侣);
  Record(2).Health = 50;
  Unit(2)->character()->ShowHealthUI();
  // Unit 0 enters twice to show that nothing is added again. The partner's 50 of 100 health
  // becomes 70 of 120, and the bar must show that after each entry.
  for (int who : {0, 0, 1}) {
    Unit(who)->EnterBattle(MainMap::singleton());
    game_.run(0.3);
    EXPECT_FLOAT_EQ(HealthCanvas::singleton()->GetBodyHealthUI(Unit(2))->health->amount, 70.0f / 120);
  }
  for (int who : {0, 1, 2}) EXPECT_FLOAT_EQ(Record(who).Attack(), 110);
  EXPECT_EQ(Record(1).MaxHealth(), 100);
  EXPECT_FLOAT_EQ(Record(2).Defense(), 120);
  EXPECT_FLOAT_EQ(Record(2).Health, 70);
}

}  // namespace
