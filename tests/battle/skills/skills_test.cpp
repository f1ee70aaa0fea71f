/*
 * Plays out skills and their releases in a real battle and compares what each unit has lost,
 * gained or become with worked numbers. Most tests make a Range, place units, start something with
 * Cast, Hit or the release pool, run the game long enough for it to land, and then read the
 * result. The run times matter: they are chosen to fall inside or beyond an effect's duration, so
 * a changed duration can break a test whose logic still holds.
 */
#include "battle/releases/release_kinds.h"
#include "engine/camera/shake.h"
#include "range.h"
#include "world/map/camera_manager.h"

using enum PropertyType;
using Release = SkillReleasePrefabName;

namespace {

// Every release built from this deals 10, so a loss divided by 10 is the number of strikes that
// arrived.
CustomSkillReleaseData Data(Body* from, Release name, float lifeTime) {
  auto data = SingleStrike(*from, nullptr, 10, DamageType::物理, from->gravityCenterPosition());
  data.skillReleasePrefabName = name;
  data.lifeTime = lifeTime;
  return data;
}
float Of(const Body* body, PropertyType type) { return body->characterData()->GetPropertyValue(type); }

}  // namespace

TEST(Releases, AnArrowRestsInAPauseAndStrikesOnce) {
  Range range;
  const auto archer = range.Unit(0, {}), target = range.Unit(1, {4, 0});
  const auto* arrow = SkillReleasePool::singleton()->ReleaseTargetSkillRelease(
      Data(archer, Release::arrowTargetSkillRelease, 1), &target->object(), true);
  range.game.run(0.3);
  // The arrow lives for 1 second and is stopped after 0.3, in mid-flight. Two seconds of pause
  // would outlast it if its life or its flight ignored the time scale.
  Time::setScale(0);
  const Vec3 held = arrow->object().position();
  range.game.run(2);
  EXPECT_EQ(arrow->object().position(), held);
  Time::setScale(1);
  // The first frame after the pause is almost without length. A flight that divides by the length
  // of its step would be thrown off here.
  range.game.frame(1e-7);
  range.game.run(0.3);
  EXPECT_GT(arrow->object().position().x, held.x + 1);
  range.game.run(1);
  // Exactly 10: a second strike of the same arrow would make it 20.
  EXPECT_EQ(range.Lost(target), 10);
}

TEST(Releases, OneThatIsTakenAgainDropsItsStrike) {
  Range range;
  const auto archer = range.Unit(0, {}), first = range.Unit(1, {4, 0}), second = range.Unit(1, {-4, 0});
  const auto data = Data(archer, Release::moveTargetSkillRelease, 1);
  const auto pool = SkillReleasePool::singleton();
  const auto* oldest = pool->ReleaseTargetSkillRelease(data, &first->object(), true);
  range.game.run(0.2);
  // The oldest release plus poolMaxSize - 1 more fill the pool, so the next request has to take
  // back the oldest while it is still on its way to `first`.
  for (int i = 1; i < oldest->poolMaxSize; ++i) pool->ReleaseTargetSkillRelease(data, &second->object(), true);
  EXPECT_EQ(pool->ReleaseTargetSkillRelease(data, &second->object(), true), oldest);
  range.game.run(2);
  EXPECT_EQ(range.Lost(first), 0);
  // Every release except the first was sent at `second`, which makes poolMaxSize of them: 80
  // stands for 8 strikes of 10. A changed pool size changes this number.
  EXPECT_EQ(range.Lost(second), 80);
  // The data names a release that follows a target, so asking for it as a bullet must throw.
  EXPECT_THROW(pool->ReleaseBulletSkillRelease(data, {1, 0}, 1, 1), std::logic_error);
}

// 普攻大师 strike five times a second, and may be all there are on both sides.
TEST(Releases, EveryBlowOfTwoRapidTeamsArrives) {
  constexpr int rounds = 15, team = 5;
  Range range;
  for (const Skill* model : PrefabManager::skills) {
    // Skills aimed at friends, those that cannot be drawn and those that are no attack are passed
    // over.
    const bool strikes = model->aiArgs.targetType != 敌人检索::所有友方;
    if (!model->能否被抽取 || model->技能类型 != 技能类型::攻击 || !strikes) continue;
    const std::string& name = model->object().name;
    const Bodies rivals{range.Unit(0, {}, name), range.Unit(1, {3, 0}, name)};
    // The rivals are given each other as targets, and the releases are then made directly, so no
    // cooldown limits their number.
    for (size_t i = 0; i < rivals.size(); ++i) rivals[i]->MainSkill()->OnSkillDown({rivals[1 - i]});
    for (int blow = 0; blow < rounds * team; ++blow) {
      for (const Ref<Body>& rival : rivals) rival->MainSkill()->CreateSkillRelease(1);
      // One run of 0.2 seconds for every five blows gives the pace of five units striking five
      // times a second. It falls on blows 0, 5, 10 and so on, so the last four blows land in the
      // 1.5 seconds after the loop.
      if (blow % team == 0) range.game.run(0.2);
    }
    range.game.run(1.5);
    for (const Ref<Body>& rival : rivals) {
      // Each release takes 1, so 15 rounds of 5 must cost 75. A release taken back by the pool
      // before it struck would show as a smaller number.
      EXPECT_EQ(range.Lost(rival), rounds * team) << name;
      // The next pair stands in the same places, so this one has to be gone first.
      rival->DestroySelf(false);
    }
  }
}

TEST(Releases, ABulletSpendsItsPierceOnEnemiesOnly) {
  Range range;
  const Bodies row{range.Unit(0, {}), range.Unit(0, {1, 0}), range.Unit(1, {2, 0}), range.Unit(1, {3, 0}),
                   range.Unit(1, {4, 0})};
  // The bullet flies along x past a friend at 1 and enemies at 2, 3 and 4. With a pierce of 2 it
  // takes 10 from the enemies at 2 and 3 and is spent before 4; had the friend counted, the enemy
  // at 3 would have gone free.
  SkillReleasePool::singleton()->ReleaseBulletSkillRelease(Data(row[0], Release::bulletSkillRelease, 2), {1, 0}, 5, 2);
  range.game.run(2);
  const float lost[] = {0, 0, 10, 10, 0};
  for (size_t i = 0; i < row.size(); ++i) EXPECT_EQ(range.Lost(row[i]), lost[i]) << i;
}

TEST(Releases, ABulletStrikesHoweverSlowTheFrames) {
  for (const char* book : {"高阶术式", "陨石术"}) {
    // The target stands less than one unit away. At 0.25 seconds a frame, a bullet that looks only
    // at where it ends each step could jump over it.
    for (double frame : {1.0 / 60, 0.1, 0.25}) {
      Range range;
      const auto caster = range.Unit(0, {}, book), target = range.Unit(1, {0.8f, 0.3f});
      range.Cast(caster, {target});
      range.game.run(4.5, frame);
      EXPECT_GT(range.Lost(target), 0) << book << " " << frame;
    }
  }
}

TEST(Releases, AStrikeSparesWhoStandsBesideItsTarget) {
  Range range;
  // The two stand 0.1 apart, so a strike that took whoever is near its place would hit both.
  const auto striker = range.Unit(0, {}), target = range.Unit(1, {1, 0}), beside = range.Unit(1, {1.1f, 0});
  range.Hit(striker, target, 10);
  range.game.run(0.3);
  EXPECT_EQ(range.Lost(target), 10);
  EXPECT_EQ(range.Lost(beside), 0);
}

TEST(Releases, ADeadlyStrikeCostsWhatWasLeftOfWhoRisesAtOnce) {
  Range range;
  const auto striker = range.Unit(0, {}), phoenix = range.Unit(1, {1, 0});
  phoenix->character()->SetHealth(4);
  // The fallen unit is back at full health before the strike has finished its report. The cost
  // must therefore be fixed earlier: 10 damage against 4 health costs 4.
  phoenix->character()->mOnBeKill.add([](Body*, Body* fallen) { fallen->character()->MaxHealth(false); });
  float cost = 0;
  auto data = Data(striker, Release::targetSkillRelease, 0.1f);
  data.onAttackEnemy = {unowned, [&](Body*, const DamageMessage& hit) { cost = hit.finalDamage; }};
  SkillReleasePool::singleton()->ReleaseTargetSkillRelease(data, &phoenix->object(), true);
  // No frame has run since the release, so the strike and its report must both happen within the
  // call.
  EXPECT_EQ(cost, 4);
}

TEST(Casts, AStunnedCasterLosesHisTurn) {
  Range range;
  const auto caster = range.Unit(0, {}, "毒击"), target = range.Unit(1, {1, 0});
  caster->AddBuff(target, BuffID::眩晕, 1, 1);
  range.Cast(caster, {target});
  range.game.run(2);
  EXPECT_EQ(range.Lost(target), 0);
  // Cast had just cleared the cooldown, so one that is still running shows that the stunned caster
  // spent his turn.
  EXPECT_FALSE(caster->MainSkill()->cd.isCountdownOver());
}

TEST(Casts, ShakeTheSectOnlyForWhoSeesThem) {
  // The camera's follow point is needed here, which is why this test loads a whole scene.
  Range range({.scene = "Main"});
  for (const float away : {0.0f, 100.0f}) {
    const Vec3 place = CameraManager::singleton()->cameraFollowPoint->position() + Vec3{away, 0};
    const auto caster = range.Unit(0, place, "菩提锤"), target = range.Unit(1, place + Vec3{1, 0});
    range.Cast(caster, {target});
    EXPECT_EQ(range.game.until([] { return shakeOffset().length() > 0.1f; }, 3), away == 0);
    // Lets the first shake die down, or it would be counted for the caster who stands 100 away.
    range.game.run(1);
  }
}

TEST(Casts, PoisonTakesAHundredthEachSecond) {
  Range range;
  const auto caster = range.Unit(0, {}, "毒击"), target = range.Unit(1, {1, 0});
  range.Cast(caster, {target});
  range.game.run(8);
  // The blow itself takes 260. The poison then takes a hundredth of 10000 five times, and 8
  // seconds are enough for all of it.
  EXPECT_EQ(range.Lost(target), 260 + 5 * 100);
}

TEST(Casts, LayersOfResistanceBlockOneBuffEach) {
  for (auto [book, buff] : {std::pair{"落日弓", BuffID::燃烧}, {"毒击", BuffID::中毒}}) {
    Range range;
    const auto caster = range.Unit(0, {}, book), target = range.Unit(1, {2, 0});
    target->免疫抵抗层数.AddLayer("护符", 2);
    // Two layers stop the first two casts, one each, and the third takes hold. The buff must be
    // counted once per cast, or the layers would run out early.
    for (bool takesHold : {false, false, true}) {
      range.Cast(caster, {target});
      range.game.run(2);
      EXPECT_EQ(target->HasBuff(buff) != nullptr, takesHold) << book;
    }
  }
}

TEST(Casts, AFanOfOneGoesStraightAhead) {
  Range range;
  const auto caster = range.Unit(0, {}, "万箭齐发"), target = range.Unit(1, {4, 2});
  // The bullet count is set by its field name through the class information, so renaming the field
  // breaks this test. With one bullet there are no gaps to share the fan's angle among, and it
  // must fly straight at the target.
  Skill* skill = caster->MainSkill();
  *static_cast<int*>(skill->classInfo().field("bulletCount")->in(skill)) = 1;
  range.Cast(caster, {target});
  range.game.run(2);
  EXPECT_EQ(range.Lost(target), skill->Value());
}

TEST(Casts, GoldenSwordsDoNotDiveForADeadCaster) {
  Range range;
  const auto caster = range.Unit(0, {}, "金剑"), target = range.Unit(1, {8, 0});
  range.Cast(caster, {target});
  range.game.run(2);
  // The blow is far above 10000 and kills the caster while his swords have yet to strike. The 4
  // seconds after it would be enough for them to dive.
  range.Hit(target, caster, 1e6f);
  range.game.run(4);
  EXPECT_EQ(range.Lost(target), 0);
}

TEST(Casts, GoldenSwordsOfTwoCastersOnEachSideAllDive) {
  Range range;
  const auto caster = range.Unit(0, {}, "金剑"), target = range.Unit(1, {3, 0});
  caster->MainSkill()->OnSkillDown({target});
  for (int cast = 0; cast < 4; ++cast) caster->MainSkill()->CreateSkillRelease(1);
  range.game.run(4);
  // Four casts released at once with a damage of 1 come to 16, or 4 from each cast. Fewer would
  // mean that some swords never dived.
  EXPECT_EQ(range.Lost(target), 16);
}

// Beasts run past a sentry while he casts.
TEST(Casts, TheBlackHoleTakesWhoSlipsBehindItsCaster) {
  Range range;
  const auto caster = range.Unit(0, {}, "黑洞引力"), target = range.Unit(1, {0.5f, 0.25f});
  range.Cast(caster, {target});
  range.game.run(0.5);
  // The target is moved to the mirrored place on the other side of the caster while the hole is
  // already open.
  target->object().setPosition({-0.5f, -0.25f});
  range.game.run(7);
  EXPECT_NEAR(range.Lost(target), caster->MainSkill()->Value(), 10);
}

TEST(Casts, AllThreeThrustsFlyTheWayTheirCasterLooks) {
  Range range;
  const auto caster = range.Unit(0, {}, "千穿百孔"), target = range.Unit(1, {1, -0.5f});
  range.Cast(caster, {target});
  range.game.run(2.4);
  int thrusts = 0;
  for (const auto* effect : GraphicEffectManager::singleton()->graphicEffectRoot().allBelow<GraphicEffect>(true)) {
    if (effect->object().name != "千穿百孔Effect") continue;
    ++thrusts;
    // The target is to the right, and the effect faces that way when its x scale is negative.
    EXPECT_LT(effect->object().localScale().x, 0);
  }
  // Without this count the test would pass even if no effect had been found.
  EXPECT_EQ(thrusts, 3);
}

TEST(Casts, OverlappingBlastsEachEndTheirOwnInvincibility) {
  Range range;
  const auto caster = range.Unit(0, {}, "焚炎大爆炸");
  const Object* figure = caster->GatVisual()->child(0);
  for (int i = 0; i < 2; ++i) {
    caster->MainSkill()->CreateSkillRelease(0);
    range.game.run(0.5);
    // In the second round the first blast is a full second old. Its end must not take away the
    // protection that the second still gives.
    EXPECT_TRUE(caster->IsInvincible.value());
  }
  range.game.run(1);
  EXPECT_FALSE(caster->IsInvincible.value());
  // Each blast costs the caster 4000 of his own health, so two leave him alive with 2000.
  EXPECT_EQ(range.Lost(caster), 8000);
  EXPECT_EQ(figure->localPosition().y, 0);
}

TEST(Support, EachHealChoosesItsOwnPatient) {
  for (auto [skill, healsTheWeakOne] : {std::pair{"治愈术", true}, {"基础治疗", false}}) {
    Range range;
    const auto healer = range.Unit(0, {}, skill), weak = range.Unit(0, {1, 0}), giant = range.Unit(0, {2, 0});
    weak->characterData()->SetPropertyBaseValue(最大生命, 1000);
    // The weak one has less health, 500 against 3000, but the giant has the smaller share, 30%
    // against 50%. The two skills differ in which of these they go by.
    weak->character()->SetHealth(500), giant->character()->SetHealth(3000);
    range.Cast(healer, {healer, giant, weak});
    range.game.run(2);
    const float healed = healer->MainSkill()->Value();
    EXPECT_EQ(weak->CurrentHealth(), healsTheWeakOne ? 500 + healed : 500);
    EXPECT_EQ(giant->CurrentHealth(), healsTheWeakOne ? 3000 : 3000 + healed);
  }
}

TEST(Support, BlessingsReachEveryFriend) {
  Range range;
  const auto monk = range.Unit(0, {}, "神光护体"), player = range.Unit(0, {1, 0});
  player->AddSkill(Book("琴瑟和鸣"), 0);
  monk->character()->SetHealth(1000);
  player->MainSkill()->OnSkillDown({monk, player});
  player->MainSkill()->CreateSkillRelease(60);
  range.Cast(monk, {monk, player});
  range.game.run(2.5);
  // 60 arrives once and 30 twice within the 2.5 seconds.
  EXPECT_FLOAT_EQ(monk->CurrentHealth(), 1000 + 60 + 2 * 30);
  EXPECT_FLOAT_EQ(Of(player, 防御), 120);
}

TEST(Support, AWarCryRestartsRunsOutAndEndsAtDeath) {
  Range range;
  const auto giant = range.Unit(0, {}, "原始之力"), enemy = range.Unit(1, {1, 0});
  // The second cast comes 4 seconds after the first, before that has run out. Health and size must
  // be the same both times: the cry starts anew and does not add up.
  for (int i = 0; i < 2; ++i) {
    giant->MainSkill()->CreateSkillRelease(0);
    range.game.run(4);
    EXPECT_FLOAT_EQ(giant->CurrentHealth(), 16000);
    EXPECT_FLOAT_EQ(giant->GetBodyScale().x, 2.5f);
  }
  range.game.run(1.5);
  EXPECT_FLOAT_EQ(Of(giant, 防御), 100);
  EXPECT_FLOAT_EQ(giant->GetBodyScale().x, 1);
  giant->character()->RecoverHealth(100, true);
  EXPECT_FLOAT_EQ(giant->CurrentHealth(), 16000);  // what it healed stays, and no heal takes it away

  giant->MainSkill()->CreateSkillRelease(0);
  range.Hit(enemy, giant, 1e6f);
  // Checked without running a frame, so death itself must end the cry.
  EXPECT_FLOAT_EQ(Of(giant, 防御), 100);
}

// Also when it is cast anew before its time is over, and when its owner falls and rises in between.
TEST(Support, WhatASkillLendsForATimeIsGivenBack) {
  // Health is left out of the snapshot, since blows and heals change it for good.
  const auto standing = [](const Body& body) {
    const PropertiesDict& attributes = body.characterData()->propertiesDict;
    std::vector<float> values{body.GetBodyScale().x, body.CurrentShield()};
    for (int i = 0; i < attributes.Count(); ++i) values.push_back(attributes.At(i).Value());
    return values;
  };
  for (const char* skill : {"琴瑟和鸣", "神光护体", "驱岩为甲", "原始之力", "挑战者", "极限爆炎"}) {
    for (bool falls : {false, true}) {
      SCOPED_TRACE(format("{0} {1}", skill, falls));
      Range range;
      const auto owner = range.Unit(0, {}, skill), rival = range.Unit(1, {1, 0});
      const bool forFriends = owner->MainSkill()->aiArgs.targetType == 敌人检索::所有友方;
      // The owner rises as soon as he falls, so a skill's end can find him alive again after a
      // death that has already ended it. Giving back twice would leave him below where he began.
      owner->OnDeathAnimPlayComponent.add(owner, [owner] {
        owner->Revive(true);
        owner->character()->RecoverHealth(Range::health, false);
        return false;
      });
      const auto before = standing(*owner);
      for (int cast = 0; cast < 2; ++cast) {
        range.Cast(owner, {forFriends ? owner : rival});
        range.game.run(2);
        if (falls) range.Hit(rival, owner, 1e6f);
      }
      // Long enough for the second cast to run out as well.
      range.game.run(6);
      // The values are compared exactly, so giving back must not leave even a rounding error
      // behind.
      EXPECT_EQ(standing(*owner), before);
    }
  }
}

TEST(Passives, AnswerABlowOfAHundredEachWay) {
  // Both sides strike for 100, so a number other than 100 is the passive's doing: 118 is the blow
  // plus 18 thrown back, and 0 is a blow the shield took whole.
  const struct {
    const char* skill;
    float ownerLost, otherLost;
  } cases[] = {{"森之吸收", 90, 100}, {"泰坦反馈", 100, 118}, {"水之护盾", 0, 100},
               {"吸星大法", 90, 100}, {"菩提之心", 100, 100}, {"燃烧焰化", 70, 100}};
  Range range;
  for (const auto& [skill, ownerLost, otherLost] : cases) {
    const auto owner = range.Unit(0, {}, skill), other = range.Unit(1, {3, 0}, "火球术");
    owner->MainSkill()->EnterBattle();
    range.Hit(other, owner, 100);
    range.Hit(owner, other, 100);
    range.game.run(1.5);
    EXPECT_FLOAT_EQ(range.Lost(owner), ownerLost) << skill;
    EXPECT_FLOAT_EQ(range.Lost(other), otherLost) << skill;
    owner->DestroySelf(false), other->DestroySelf(false);
  }
}

TEST(Passives, AttributesFollowLevelHealthAndRival) {
  Range range;
  const auto strong = range.Unit(0, {}, "强身"), fiery = range.Unit(0, {0, 2}, "极限爆炎");
  const auto bold = range.Unit(0, {0, 4}, "挑战者"), rival = range.Unit(1, {3, 0});
  strong->MainSkill()->skillData->SetUpgrade(11);
  // The new level reaches the attributes only with this refresh.
  strong->characterData()->RefreshBonuses();
  EXPECT_FLOAT_EQ(Of(strong, 攻击), 102);

  // 7000 leaves 3000 of 10000, exactly 30%, which is not yet low enough. One more point makes it
  // 2999 and attack rises by half; healing 100 brings it to 3099 and ends that.
  range.Hit(rival, fiery, 7000);
  EXPECT_FLOAT_EQ(Of(fiery, 攻击), 100);
  range.Hit(rival, fiery, 1);
  EXPECT_FLOAT_EQ(Of(fiery, 攻击), 150);
  fiery->character()->RecoverHealth(100, false);
  EXPECT_FLOAT_EQ(Of(fiery, 攻击), 100);

  bold->SkillHold(0, {rival});
  EXPECT_FLOAT_EQ(Of(bold, 神识), 114);
  range.game.run(3.1);
  EXPECT_FLOAT_EQ(Of(bold, 神识), 100);
  // Against the same rival the owner now stands higher, and the challenge gives him nothing.
  bold->characterData()->stage.level = 5;
  bold->SkillHold(0, {rival});
  EXPECT_FLOAT_EQ(Of(bold, 神识), 100);
}

TEST(Passives, TwoWaterShieldsAddUp) {
  Range range;
  const auto owner = range.Unit(0, {}, "水之护盾");
  owner->characterData()->ReplaceSkillData(3, Book("水之护盾", 11));
  // The body takes its record again, so that the skill newly put in slot 3 counts too.
  owner->SetData(owner->characterData());
  for (Skill* skill : owner->object().allBelow<Skill>()) skill->EnterBattle();
  // 1800 from the first shield and 2700 from the one at level 11 make 4500. Removing slot 3 must
  // take away its own part only.
  EXPECT_FLOAT_EQ(owner->CurrentShield(), (0.18f + 0.27f) * Range::health);
  owner->RemoveSkill(3);
  EXPECT_FLOAT_EQ(owner->CurrentShield(), 0.18f * Range::health);
}

TEST(Passives, GiveNothingToARecordThatOutlivesItsUnit) {
  Range range;
  const auto rival = range.Unit(1, {3, 0});
  for (const char* skill : {"挑战者", "极限爆炎"}) {
    const auto owner = range.Unit(0, {}, skill);
    const auto record = owner->characterData();
    // The blow leaves 2000 health, which wakes the one skill, and the hold below wakes the other.
    // Both steps are done for both, so the loop needs no cases.
    range.Hit(rival, owner, 8000);
    owner->SkillHold(0, {rival});
    EXPECT_GT(record->Attack(), 100) << skill;
    owner->object().destroy();  // as at the end of a scene
    range.game.frame();
    EXPECT_EQ(record->Attack(), 100) << skill;
  }
}

TEST(Swallowing, EverybodyComesOutHoweverItEnds) {
  enum End { Digested, Stunned, Killed };
  for (End end : {Digested, Stunned, Killed}) {
    SCOPED_TRACE(end);
    Range range;
    const auto beast = range.Unit(1, {}, "饕餮大嘴技能", "饕餮"), prey = range.Unit(0, {2, 1}),
               hero = range.Unit(0, {-5, 0});
    range.Cast(beast, {prey});
    range.game.run(3);
    // Swallowed, the prey is shrunk to almost nothing and held near the beast, which stands at the
    // origin.
    EXPECT_LT(prey->GetBodyScale().x, 0.05f);
    EXPECT_LT(prey->footPosition().length(), 1);

    if (end == Stunned) beast->AddBuff(hero, BuffID::眩晕, 1, 1);
    if (end == Killed) range.Hit(hero, beast, 1e6f);
    // The stun on the prey marks its release. Digestion may take up to 6 seconds, but a stunned or
    // killed beast must let go within 0.1.
    EXPECT_TRUE(range.game.until([&] { return prey->HasBuff(BuffID::眩晕) != nullptr; }, end == Digested ? 6 : 0.1));
    if (end != Digested)
      EXPECT_EQ(beast->battle()->currentState(), end == Killed ? HeroState::Death : HeroState::Stiff);
    range.game.run(6);
    EXPECT_FLOAT_EQ(prey->GetBodyScale().x, 1);
    // The prey must be back where it stood before it was swallowed, not where the beast spat it
    // out.
    EXPECT_LT((prey->footPosition() - Vec3{2, 1}).length(), 0.05f);
    EXPECT_EQ(prey->battle()->currentState(), HeroState::Idle);
    EXPECT_EQ(bool(beast), end != Killed);
  }
}
