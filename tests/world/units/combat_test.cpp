/*
 * Pits two beasts of 1000 health and neutral factors against each other, so that expected numbers
 * can be worked out by hand. Hit hands damage straight to the target's Character, while Release
 * puts a skill's box into the scene, where it strikes as game time runs. Listeners note what
 * happens in counters or in told_, and the tests compare amounts, order and state afterwards. Buff
 * tests step the clock to just before and just after an expected end. The state machine is tried
 * at the end on its own, without a scene.
 */
#include "battle/buff.h"
#include "battle/character.h"
#include "battle/skill.h"
#include "battle/skill_release.h"
#include "engine/physics/collider.h"
#include "units.h"

namespace {

using enum PropertyType;

class Combat : public testing::Test {
 protected:
  // The result counts what shields swallow as well, so a hit of 50 may return 50 and cost no
  // health.
  float Hit(Body* target, float damage) {
    AttackDamageMessage message{{.damage = damage, .fromBody = attacker_}};
    return target->character()->GetDamage(message);
  }
  // Takes the data by value because it fills in the attacker. The object is activated last, when
  // owner, life time and box are set.
  CustomSkillRelease* Release(CustomSkillReleaseData data) {
    Object* object = Object::create("release");
    object->add<Box>();
    auto* release = object->add<CustomSkillRelease>();
    data.fromBody = attacker_;
    data.fromCharacter = attacker_->character();
    release->Leap(data.lifeTime);
    release->InitBox(data, {.size = {2, 2}});
    object->setActive(true);
    return release;
  }

  // Must stay the first member: members are built in order, and the beasts are cloned into this
  // game.
  GameWithContent game_;
  Ref<Body> attacker_ = Beast(), target_ = Beast();
  std::string told_;
};

TEST_F(Combat, DamageFollowsCritElementAndReduction) {
  using enum 灵根Type;
  // Fields left out are neutral. A crit of 0 also means that the hit is not critical.
  struct Case {
    float expected, raw, defense = 0, reduction = 1, crit = 0;
    真实伤害类型 kind = 真实伤害类型::普通伤害;
    灵根Type from = 无, to = 无;
  };
  // Halves go to the even number: 5 x 1.5 = 7.5 gives 8, but 2.5 gives 2. A reduction of 3 still
  // lets a tenth through, 10 of 100.
  const Case cases[] = {
      {100, 100, 300},
      {50, 100, 300, 1, 0, 真实伤害类型::毒, 金, 木},
      {200, 100, -300},
      {10, 100, 0, 3},
      {8, 5, 0, 1, 1.5f},
      {2, 2.5f},
      {284, 100, 50, 1.1f, 1.5f, {}, 水, 火},  // 100 x 1.5 x (2 + 0.1) x 0.9, to the even side
      {70, 100, 0, 1, 0, {}, 火, 水},
      {50, 100, 0, 1, 0, {}, 金, 金},
      {100, 100, 0, 1, 0, {}, 金, 无},
      {1000, 1e12f},  // all he has, not a negative number
  };
  CharacterData &from = *attacker_->characterData(), &to = *target_->characterData();
  from.SetPropertyBaseValue(克制伤害, 1.101f);
  from.SetPropertyBaseValue(被克制伤害, 1.2f);
  for (const Case& c : cases) {
    // Health is refilled for each row, since a hit returns no more than is left. The rows before
    // the last add up to 874, so the last would return 126 instead of 1000.
    from.灵根 = c.from, to.灵根 = c.to, to.Health = 1000;
    from.SetPropertyBaseValue(会心倍率, c.crit);
    to.SetPropertyBaseValue(防御, c.defense);
    to.SetPropertyBaseValue(伤害减免, c.reduction);
    AttackDamageMessage message{{.damage = c.raw, .isCrit = c.crit > 0, .fromBody = attacker_, .真实伤害类型 = c.kind}};
    EXPECT_EQ(target_->character()->GetDamage(message), c.expected) << "case " << &c - cases;
  }
}

TEST_F(Combat, ShieldsGoFirstInTheOrderOfTheirPlaces) {
  Shield& shield = target_->character()->Shield;
  shield.GetShield("A", 30);
  shield.GetShield("B", 30);
  // A loses all its 30 and B 20, which leaves B with 10.
  EXPECT_EQ(Hit(target_, 50), 50);
  EXPECT_EQ(target_->CurrentHealth(), 1000);
  shield.GetShield("C", 5);  // in A's place, before B
  Hit(target_, 5);
  // Were C behind B, the hit of 5 would have come out of B, and 5 would be left here instead of
  // 10.
  shield.RemoveShield("C");
  EXPECT_EQ(shield.value(), 10);
  // B's last 10 go first and health pays the other 20.
  EXPECT_EQ(Hit(target_, 30), 30);
  EXPECT_EQ(target_->CurrentHealth(), 980);
}

TEST_F(Combat, AReleaseHitsEnemiesOncePerIntervalAndOnlyTouchesFriends) {
  // Another camp makes the target an enemy; the attacker stays a friend of his own release.
  target_->characterData()->camp = 1;
  int friends = 0, ends = 0;
  Release({.damage = 10,
           .onAttackFriend = {unowned, [&](Body*, SkillRelease*) { ++friends; }},
           .onDown = {unowned, [&] { ++ends; }},
           .lifeTime = 1.2f,
           .triggerInterval = 0.5f});
  Release({.damage = 500, .damagePropertyTypes = {DamagePropertyType::TriggerOnly}, .lifeTime = 1});
  // Outlasts both releases. In 1.2 seconds at an interval of 0.5 the first one strikes three
  // times, 3 x 10 = 30; the 500 of the second must not count.
  game_.run(3);
  EXPECT_EQ(target_->CurrentHealth(), 970);
  EXPECT_EQ(attacker_->CurrentHealth(), 1000);
  EXPECT_EQ(friends, 3);
  EXPECT_EQ(ends, 1);
}

TEST_F(Combat, AKillIsToldInOrderAndOnce) {
  // Takes whatever arguments a hook passes, so one helper fits hooks of different signatures.
  const auto note = [this](const char* what) { return [this, what](auto&&...) { told_ += what; }; };
  target_->battle()->uOnGetAttack.add(target_, note("attack "));
  target_->character()->uOnGetDamage.add(target_, note("damage "));
  attacker_->character()->mOnMakeKill.add(target_, note("kill "));
  target_->uOnDeath.add(target_, note("death "));
  attacker_->battle()->mOnMakeDamage.add(target_, note("done "));
  // The answer false keeps the body after death, so that it can be struck once more.
  target_->OnDeathAnimPlayComponent.add(target_, [] { return false; });
  CustomSkillRelease* release = Release({.damage = 5000, .lifeTime = 1});

  // While the battle is inactive the attack reports its raw 5000, but it costs no health and tells
  // no listener.
  target_->battle()->SetActive(false);
  EXPECT_EQ(target_->GetAttackAsBody(release)->finalDamage, 5000);
  target_->battle()->SetActive(true);
  EXPECT_EQ(target_->GetAttackAsBody(release)->finalDamage, 1000);
  // Striking the dead is still told as attack, damage and done, but brings no second kill or
  // death.
  target_->GetAttackAsBody(release);
  EXPECT_EQ(told_, "attack damage kill death done attack damage done ");
}

TEST_F(Combat, OneNoKeepsTheDead) {
  std::vector<bool> destroyed;
  for (const Ref<Body>& body : {attacker_, target_})
    body->mOnDeath.add(body, [&](Body*, bool forGood) { destroyed.push_back(forGood); });
  // Both hooks are asked, and a single false outweighs the true.
  target_->OnDeathAnimPlayComponent.add(target_, [] { return false; });
  target_->OnDeathAnimPlayComponent.add(target_, [] { return true; });
  Hit(target_, 1000);
  EXPECT_EQ(Playing(*target_), "die");
  attacker_->SetVisual(false);  // no figure that could end its animation
  Hit(attacker_, 1000);
  game_.run(5);
  // The attacker is hit second but reported first, because the target's report waits for its death
  // animation.
  EXPECT_EQ(destroyed, (std::vector{true, false}));
  EXPECT_FALSE(attacker_);
  EXPECT_EQ(StateOf(*target_), HeroState::Death);
}

TEST_F(Combat, RevivedInsideTheHookHeNeverFalls) {
  target_->SetColliderIsTrigger(false);
  // The comma makes the hook answer true, which would let the body go. That he is alive again has
  // to count for more.
  target_->OnDeathAnimPlayComponent.add(target_, [this] { return target_->Revive(true), true; });
  target_->mOnDeath.add(target_, [this](Body*, bool forGood) { told_ += forGood ? "gone" : "kept"; });
  Hit(target_, 1000);
  EXPECT_EQ(Playing(*target_), "idle");
  EXPECT_FALSE(target_->get<Collider>()->trigger);
  game_.run(3);
  EXPECT_EQ(told_, "kept");
}

TEST_F(Combat, StiffUntilTheLastBuffEnds) {
  target_->OnMoveDown();
  Buff* root = target_->AddBuff(attacker_, BuffID::定身, 1, 1);
  EXPECT_EQ(Playing(*target_), "idle") << "he runs on the spot";
  target_->AddBuff(attacker_, BuffID::眩晕, 1, 0.5f);
  // The stun ended at 0.5 and the root has 0.2 seconds left. Adding it again returns the same buff
  // with a full second, so it now ends at 1.8: he is still stiff at 1.6 and free at 1.9.
  game_.run(0.8);
  EXPECT_EQ(target_->AddBuff(attacker_, BuffID::定身, 1, 1), root);
  EXPECT_EQ(root->level, 2);
  game_.run(0.8);
  EXPECT_FALSE(target_->OnMoveHold({1, 0}));
  EXPECT_FALSE(target_->CanMove);
  game_.run(0.3);
  EXPECT_EQ(StateOf(*target_), HeroState::Idle);
  game_.run(2.5);
  target_->AddBuff(attacker_, BuffID::定身, 1, 1);
  EXPECT_EQ(StateOf(*target_), HeroState::Stiff) << "a new buff is a new source";
}

TEST_F(Combat, AStunThatEndsDoesNotRaiseTheFallen) {
  target_->OnDeathAnimPlayComponent.add(target_, [] { return false; });
  target_->AddBuff(attacker_, BuffID::眩晕, 1, 0.5f);
  Hit(target_, 1000);
  // The stun runs out at 0.5 seconds, when he is already dead; its end must not switch him back to
  // Idle.
  game_.run(1);
  EXPECT_EQ(StateOf(*target_), HeroState::Death);
}

TEST_F(Combat, ASecondKnockUpLandsOnTheGround) {
  target_->AddBuff(attacker_, BuffID::击飞, 1, 0.3f);
  game_.run(0.5);
  EXPECT_NEAR(target_->GatVisual()->localPosition().y, 2, 0.05f);
  // The figure is still about 2 up when this one starts. Taking that height for the ground would
  // leave him hanging there.
  target_->AddBuff(attacker_, BuffID::击飞, 1, 1);
  game_.run(1.5);
  EXPECT_FLOAT_EQ(target_->GatVisual()->localPosition().y, 0);
  EXPECT_NEAR(target_->GatVisual()->up().y, 1, 1e-4f);
}

TEST_F(Combat, PoisonPassesShieldsAndBlessingsLeaveNothing) {
  target_->character()->Shield.GetShield("A", 500);
  target_->characterData()->SetPropertyBaseValue(防御, 100);
  // Damage expected per beat, from full health. Neither the 500 of shield nor the defence may
  // lessen it.
  const float tick = 1000 * target_->AddBuff(attacker_, BuffID::中毒, 1, 2.5f)->healthDamageRate;
  target_->AddBuff(attacker_, BuffID::神光护体, 1, 1);
  EXPECT_FLOAT_EQ(target_->characterData()->Defense(), 120);
  EXPECT_EQ(target_->免疫抵抗层数.CurrentCount(), 1);
  game_.run(4);
  // A poison of 2.5 seconds beats three times.
  EXPECT_FLOAT_EQ(target_->CurrentHealth(), 1000 - 3 * tick);
  EXPECT_EQ(target_->characterData()->Defense(), 100);
  EXPECT_EQ(target_->免疫抵抗层数.CurrentCount(), 0);

  static_cast<琴瑟和鸣Buff*>(target_->AddBuff(attacker_, BuffID::琴瑟和鸣, 1, 2.5f))->Init(10);
  game_.run(4);
  EXPECT_FLOAT_EQ(target_->CurrentHealth(), 1000 - 3 * tick + 6);
}

TEST_F(Combat, EnchantmentsComeAndGoWithTheirBook) {
  const auto first = PlainRecord();
  const auto book = Book("毒击");
  book->enchantEffectList = {{"会心", 5}, {"攻击", 10}, {"功法冷却", 20}, {"防御", 10}};
  first->SetPropertyBaseValue(攻击, 200);
  first->skillNames.Set(0, Book("默认攻击"));
  first->skillNames.Set(1, book);
  attacker_->SetData(first);
  EXPECT_EQ(first->Crit(), 5);
  EXPECT_FLOAT_EQ(first->Attack(), 220);
  EXPECT_FLOAT_EQ(first->MaxHealth(), 1100) << "as 磐石 says";

  const Ref<Skill> main = attacker_->MainSkill(), ultimate = attacker_->SecondSkill();
  attacker_->character()->AddPropertyTempOffset(终极功法冷却, "relic", {.y = -0.5f});
  // The cooldown enchantment serves only the book that carries it, so the main skill keeps its
  // interval.
  EXPECT_FLOAT_EQ(main->cd.interval, main->atkInterval);
  // 20 from the book makes 0.8, and the relic's -0.5 halves that.
  EXPECT_FLOAT_EQ(ultimate->cd.interval, ultimate->atkInterval * 0.8f / 2);
  // Works on the living skill without another SetData: 20 + 5 = 25 leaves 0.75.
  book->AddEnchantEffect({"功法冷却", 5});
  EXPECT_FLOAT_EQ(ultimate->cd.interval, ultimate->atkInterval * 0.75f / 2);
  const auto passive = Book("健体");
  passive->enchantEffectList = {{"功法冷却", 8}};
  first->skillNames.Set(2, passive);
  attacker_->SetData(first);
  // On a passive book the same enchantment does reach the main skill: 8 leaves 0.92.
  EXPECT_FLOAT_EQ(attacker_->MainSkill()->cd.interval, attacker_->MainSkill()->atkInterval * 0.92f);

  attacker_->SetData(PlainRecord());
  EXPECT_TRUE(attacker_->AllSkills().empty());
  EXPECT_EQ(first->Crit(), 5) << "he has the book also without a unit";
  first->RemoveSkillData(1);
  first->RefreshBonuses();
  EXPECT_EQ(first->Crit(), 0);
  EXPECT_EQ(first->Attack(), 200);
  EXPECT_FALSE(first->isInstance);
}

}  // namespace

TEST(BodyStateMachine, ATestOfItsOwnDecidesOneSwitchOnly) {
  BodyStateMachine machine;
  // The function gets the machine's own verdict and turns it round, so a switch from Idle to Run
  // that would be allowed is refused.
  machine.SetProcessFunction(HeroState::Idle, HeroState::Run, [](int allowed) { return !allowed; });
  EXPECT_FALSE(machine.TrySwitchState(HeroState::Run));
  EXPECT_TRUE(machine.CanSwitchToState(HeroState::Special));
  // A forced switch does not heed the function.
  machine.ForcedSwitchState(HeroState::Run);
  EXPECT_TRUE(machine.TrySwitchState(HeroState::Idle));
}
