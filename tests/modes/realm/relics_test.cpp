/*
 * Measures what relics do to damage, health and attributes in rooms where the fighting has been
 * stilled. A test enters with its relics or adds them later, pins the attributes that would blur
 * the sum, then strikes or slays by hand and reads the change off the bodies. Where the end of a
 * room matters, it slays the enemies with Win and examines those who stand there while a way is
 * chosen. OnAddEffect and OnRemoveEffect put a relic in and out of force, and OnEnterRoom is
 * called again for relics that act on entering.
 */
#include "battle/character.h"
#include "battle/releases/skill_release_pool.h"
#include "battle/skill.h"
#include "disciples/body_manager_es.h"
#include "engine/ui/image.h"
#include "modes/realm/rooms.h"
#include "realm_run.h"
#include "ui/battle/team_battle_canvas.h"

using enum MiJinRoomType;
using enum PropertyType;
using State = MijinProcessState;

namespace {

// In a first room where nobody strikes by himself.
struct RelicRoom : RealmRun {
  // The scene has already entered the room by the time relics can be added, so the entry is
  // repeated for them. The truce comes last, so what a relic does on entering may have begun when
  // this returns.
  void EnterWith(const std::vector<std::string>& relics, MiJinRoomType room = 战斗房间) {
    Enter({room, 战斗房间, 奖励房});
    for (const std::string& name : relics) Process().OnAddEffect(name);
    Process().OnEnterRoom(Process().currentRoom);  // as if they had been taken before it
    AwaitTruce();
  }
  void Win() {
    // An empty cache leaves no relic to offer, and the run goes from the victory to the choice of
    // a way without waiting for a card.
    Process().pjCache = {};
    SlayAll(Process().map->enemyBody);
    ASSERT_TRUE(Reach(State::SelectWay));
  }
  static void Set(Body& body, PropertyType type, float value) {
    body.character()->AddPropertyTempOffset(type, "test", {.k = value, .lockValueIsK = true});
  }
  // Takes a share of the maximum, so 1 is full and 1.5 is half above it, whereas SetHealth on the
  // character takes points, so 1 there is nearly dead.
  static void SetHealth(Body& body, float share) { body.character()->SetHealth(share * body.MaxHealth()); }
  // The health that it cost.
  static float Strike(Body& from, Body& target, float damage) {
    const float before = target.CurrentHealth();
    SkillReleasePool::SimpleTargetAttack(&from, nullptr, &target, damage, DamageType::物理, 0, {});
    return before - target.CurrentHealth();
  }
  // How much of an attribute is owed to one offset.
  static float Factor(const Body& body, PropertyType type, std::string_view name) {
    // Works on a deep copy, so the body keeps its offset. A value of 110 that would be 100 without
    // the named offset gives 1.1, and 1 means that the offset is absent or changes nothing.
    Property without = body.characterData()->propertiesDict[type].DeepClone();
    without.RemovePropertyTempOffset(name);
    return body.characterData()->GetPropertyValue(type) / without.Value();
  }
};

}  // namespace

TEST(Relics, ACriticalHitIsAnsweredOnce) {
  struct Case {
    std::vector<std::string> relics;
    float dealt, healed;  // by a blow of 100
  };
  RelicRoom game;
  game.EnterWith({}, Boss战);
  Body &ally = game.Ally(), &boss = game.Enemy();
  ally.characterData()->灵根 = 灵根Type::无;
  // Each blow is critical but multiplied by 1, and the other damage factors are neutral too, so
  // whatever exceeds the plain blow is a relic's work.
  game.Set(ally, 会心, 100), game.Set(ally, 会心倍率, 1), game.Set(ally, 非克制关系伤害, 1),
      game.Set(boss, 伤害减免, 1);
  const auto stock = game.Process().pjCache;
  const float plain = game.Strike(ally, boss, 100);
  // The first pair must bring a plain blow of 100 to 120 together, not once for each. The empty
  // case at the end shows that removing the relics left nothing behind.
  for (const Case& c :
       {Case{{"烈焰剑", "赤魂刀"}, 1.2f, 0}, {{"锐利之刃"}, 1.1f, 0}, {{"蛇形小刀", "蝙蝠牙"}, 1, 0.3f}, {{}, 1, 0}}) {
    SCOPED_TRACE(OtherTool::ListToString(c.relics, " "));
    for (const std::string& name : c.relics) game.Process().OnAddEffect(name);
    game.SetHealth(boss, 1), ally.character()->SetHealth(1);
    EXPECT_NEAR(game.Strike(ally, boss, 100), plain * c.dealt, 1.5f);
    EXPECT_NEAR(ally.CurrentHealth() - 1, plain * c.healed, 0.1f);
    for (const std::string& name : c.relics) game.Process().OnRemoveEffect(name);
  }
  const auto strikeWith = [&](const std::string& relic) {
    // The cache is restored because taking a relic draws it out of there. The relic stays in
    // force, so the second call in the loop below measures both together.
    game.Process().pjCache = stock;
    game.Process().OnAddEffect(relic), game.SetHealth(boss, 1);
    return game.Strike(ally, boss, 100);
  };
  const std::string extras[] = {"烈焰剑", "赤魂刀", "锐利之刃"};
  for (const std::string& first : extras)
    for (const std::string& later : extras) {
      if (first == later) continue;
      const float alone = strikeWith(first), both = strikeWith(later);
      const std::string& words = MijinEffectEx::prefabs()[later]->效果描述;
      // For each ordered pair, the card of the later relic must name the first exactly when adding
      // it changes nothing. The comparison is exact because the same sum gives the same number.
      EXPECT_EQ(words.find(first) != std::string::npos, both == alone) << later << " after " << first;
      game.Process().OnRemoveEffect(first), game.Process().OnRemoveEffect(later);
    }
  game.Process().OnAddEffect("天罚之枪");
  game.SetHealth(boss, 0.14f);
  game.Strike(ally, boss, 1);
  EXPECT_TRUE(boss.isDeath);
}

TEST(Relics, ChanceStrikesAsOftenAndAsHardAsTheCardSays) {
  struct Case {
    const char* relic;
    bool defends;
    float chance, struck, striker;  // what either loses when it acts, as shares of the plain blow
  };
  constexpr int blows = 1000;
  RelicRoom game;
  game.EnterWith({}, Boss战);
  sharedRandom().reseed(1);
  Body &ally = game.Ally(), &boss = game.Enemy();
  for (Body* body : {&ally, &boss}) game.Set(*body, 会心, 0), game.Set(*body, 最大生命, 100000);
  for (const Case& c : {Case{"岩石之心", true, 0.2f, 0.85f, 0},
                        {"金晶珠", true, 0.2f, 0.9f, 0},
                        {"玲珑罩", true, 0.05f, 0, 0},
                        {"大地盾", true, 0.05f, 1, 0.15f},
                        {"灵兽之心", false, 0.05f, 1.5f, 0}}) {
    SCOPED_TRACE(c.relic);
    Body &striker = c.defends ? boss : ally, &struck = c.defends ? ally : boss;
    game.Set(struck, 防御, 0), game.Set(struck, 伤害减免, 1), game.SetHealth(struck, 1);
    struck.characterData()->灵根 = 灵根Type::无, game.Set(striker, 非克制关系伤害, 1);
    const float plain = game.Strike(striker, struck, 1000);
    game.Process().OnAddEffect(c.relic);
    int acted = 0;
    for (int blow = 0; blow < blows; ++blow) {
      game.SetHealth(struck, 1), game.SetHealth(striker, 1);
      const float lost = game.Strike(striker, struck, 1000), back = striker.MaxHealth() - striker.CurrentHealth();
      if (blow % 20 == 0) game.frame(0.2);  // the numbers fade
      // A blow that costs the plain amount and gives nothing back is one on which the relic kept
      // still. Both halves are needed: with a plain blow of 1000, 大地盾 leaves the loss at 1000 and
      // shows only in the 150 that the striker loses.
      if (lost == plain && back == 0) continue;
      ++acted;
      ASSERT_NEAR(lost / plain, c.struck, 0.01f);
      ASSERT_NEAR(back / plain, c.striker, 0.01f);
    }
    // Allows two fifths either way: for a chance of 0.2 that is 120 to 280 of the 1000 blows, for
    // 0.05 it is 30 to 70. The fixed seed keeps the count from varying between runs.
    EXPECT_NEAR(acted, c.chance * blows, 0.4f * c.chance * blows);
    game.Process().OnRemoveEffect(c.relic);
  }
}

TEST(Relics, TheQuietHealersGiveWhatTheCardSays) {
  RelicRoom game;
  for (const auto& member : game.team.Members()) member->灵根 = 灵根Type::木;
  game.EnterWith({}, Boss战);
  Body& ally = game.Ally();
  // 救治神符 heals by half the Spirit of the whole team, so 100 for each of three makes 150.
  float spirit = 0;
  for (const Ref<Body>& body : game.Process().playerBodies) spirit += body->characterData()->Spirit();
  for (const auto [relic, healed] :
       {std::pair{"润泽符", 200.0f}, {"翠竹衣", 0.04f * ally.MaxHealth()}, {"救治神符", 0.5f * spirit}}) {
    ally.character()->SetHealth(1);
    game.Process().OnAddEffect(relic);
    game.Process().OnEnterRoom(game.Process().currentRoom);
    game.run(1.5, game.coarse);
    EXPECT_NEAR(ally.CurrentHealth() - 1, healed, 0.1f) << relic;
    game.Process().miJinEffects.back()->setEnabled(false);
  }
}

TEST(Relics, MoreHealthHealsByTheGainAlone) {
  RelicRoom game;
  for (const auto& member : game.team.Members()) member->灵根 = 灵根Type::金;
  game.EnterWith({});
  Body& ally = game.Ally();
  game.SetHealth(ally, 0.3f);
  const float before = ally.CurrentHealth(), most = ally.MaxHealth();
  game.SetHealth(game.Ally(1), 1.5f);  // as 小泰坦心 leaves it
  const float extra = game.Ally(1).CurrentHealth();
  game.Process().OnAddEffect("金系最大生命");
  EXPECT_GT(ally.MaxHealth(), most);
  // The gain is added in points and the share is not kept: 300 of 1000 becomes 500 of 1200, not
  // 360. Whoever already stands above his maximum keeps what he has.
  EXPECT_NEAR(ally.CurrentHealth() - before, ally.MaxHealth() - most, 1);
  EXPECT_EQ(game.Ally(1).CurrentHealth(), extra);
}

TEST(Relics, BladeAxeAndZitherReachEveryEnemy) {
  RelicRoom game;
  // The search for a caster further down needs a disciple with a second skill and dereferences the
  // first it finds.
  game.team.Members()[0]->ReplaceSkillData(1, Book("毒击"));
  game.EnterWith({});
  const Bodies enemies = game.Process().map->enemyBody;
  const auto take = [&](const char* relic) {
    for (const Ref<Body>& enemy : enemies) game.Set(*enemy, 最大生命, 1e6f), game.SetHealth(*enemy, 1);
    game.Process().OnAddEffect(relic);
    game.Process().OnEnterRoom(game.Process().currentRoom);
  };
  const auto hurt = [](const Ref<Body>& enemy) { return enemy->CurrentHealth() < enemy->MaxHealth(); };

  take("夺机之刃");
  // The blade's blow must fall between 1.8 and 2.3 seconds after the room is entered, and reach
  // all five by the end of that span.
  game.run(1.8, game.coarse);
  EXPECT_EQ(std::ranges::count_if(enemies, hurt), 0);
  game.run(0.5, game.coarse);
  EXPECT_EQ(std::ranges::count_if(enemies, hurt), 5);

  take("盘古斧");
  TeamBattleCanvas::ClearUnit();
  Body& caster = **std::ranges::find_if(game.Process().playerBodies, [](auto& body) { return body->SecondSkill(); });
  sharedRandom().reseed(1);
  for (int cast = 0; cast < 40; ++cast) caster.OnSkillRelease(&caster, caster.SecondSkill(), "act_shu", 0, 0);
  game.run(0.4, game.coarse), game.Look("axe");
  EXPECT_EQ(std::ranges::count_if(enemies, hurt), 5);

  for (const Ref<Body>& enemy : enemies) game.Set(*enemy, 效果抵抗, 0);
  take("伏羲琴");
  game.run(0.2, game.coarse);
  for (const Ref<Body>& enemy : enemies) EXPECT_TRUE(enemy->HasBuff(BuffID::定身));
}

TEST(Relics, BindByRootAlsoThoseWhoComeBack) {
  RelicRoom game;
  const CharacterRecords members = game.team.Members();
  for (const auto& member : members) member->灵根 = member == members[0] ? 灵根Type::金 : 灵根Type::水;
  game.EnterWith({"金系最大生命", "定海神针", "诛仙剑", "战意之鼓"});
  game.Slay(game.Enemy());
  ASSERT_TRUE(game.Soon([&] { return game.Process().map->enemyBody.size() == 4; }));
  EXPECT_NEAR(game.Factor(game.Ally(), 攻击, "战意之鼓"), 1.02f, 0.001f);
  // The disciples fall before the enemies do, so those examined below are the ones who came back,
  // and the relics must have been bound to them afresh.
  game.SlayAll(game.Process().playerBodies);
  game.Win();
  game.run(2, game.coarse);
  for (const Ref<Body>& body : game.Process().playerBodies) {
    const auto original = BodyManagerES::singleton()->GetCharacterData(body->OnlyID(), false);
    // Compares two truths: the 金 disciple stands more than five per cent above his own record, and
    // the others do not. The record itself must stay free of relic offsets.
    EXPECT_EQ(body->MaxHealth() > original->MaxHealth() * 1.05f, original == members[0]);
    EXPECT_TRUE(body->免疫控制状态);
    EXPECT_NEAR(game.Factor(*body, 攻击, "诛仙剑"), 1.1f, 0.001f);
    EXPECT_FLOAT_EQ(game.Factor(*body, 攻击, "战意之鼓"), 1);
    EXPECT_FALSE(original->propertiesDict[攻击].HasPropertyTempOffset("诛仙剑"));
  }
}

TEST(Relics, TheFirstToFallBurstsAndRises) {
  RelicRoom game;
  for (const auto& member : game.team.Members()) member->talents = {"背水一战"};
  game.EnterWith({"肉蛋冲击", "菩提心", "蛇形小刀"});
  for (const Ref<Body>& enemy : game.Process().map->enemyBody) game.SetHealth(*enemy, 1);
  const Bodies enemies = game.Process().map->enemyBody;
  // The first death is answered twice: the burst wounds each enemy, and 菩提心 raises him at full
  // health, where 背水一战 has no hold on him. The second death stays one.
  game.Slay(game.Ally());
  game.run(0.2), game.Look("burst");
  for (const Ref<Body>& enemy : enemies) EXPECT_LT(enemy->CurrentHealth(), enemy->MaxHealth());
  EXPECT_FALSE(game.Ally().battle()->IsDown());
  EXPECT_EQ(game.Ally().CurrentHealth(), game.Ally().MaxHealth());
  EXPECT_FALSE(game.Ally().character()->HasPropertyTempOffset(攻击, "背水一战"));
  game.Slay(game.Ally());
  game.run(0.2);
  EXPECT_TRUE(game.Ally().isDeath);
  EXPECT_EQ(game.Ally().CurrentHealth(), 0) << "his burst feeds him no more";
}

TEST(Relics, WhoFallTogetherAllBurst) {
  RelicRoom game;
  game.EnterWith({"肉盾冲击", "肉神冲击", "肉肉攻击", "肉蛋冲击"}, Boss战);
  game.Set(game.Enemy(), 最大生命, 1e7f), game.SetHealth(game.Enemy(), 1);
  int strikes = 0;
  game.Enemy().character()->mOnGetDamage.add(&game, [&](AttackDamageMessage&, Body*) { ++strikes; });
  game.SlayAll(game.Process().playerBodies);
  game.run(0.5);
  // Three disciples with four bursts each: none may be lost because the others died in the same
  // frame.
  EXPECT_EQ(strikes, 3 * 4);
}

TEST(Relics, WhatLastsARoomEndsWithItAlsoForTheFallen) {
  RelicRoom game;
  for (bool falls : {false, true}) {
    game.EnterWith({"昆仑镜", "小泰坦心", "夸父之铠", "永恒冰晶"}, Boss战);
    game.run(2, game.coarse);
    const auto marked = [&](PropertyType type, const char* name) {
      return std::ranges::count_if(game.Process().playerBodies,
                                   [&](const Ref<Body>& body) { return game.Factor(*body, type, name) != 1; });
    };
    EXPECT_EQ(marked(攻击, "昆仑镜"), 1);
    EXPECT_EQ(marked(最大生命, "小泰坦心"), 1);
    EXPECT_EQ(marked(防御, "夸父之铠"), 3);
    EXPECT_EQ(marked(基础功法冷却, "永恒冰晶基础"), 3);
    if (falls) game.SlayAll(game.Process().playerBodies);
    game.Win();
    EXPECT_EQ(marked(攻击, "昆仑镜") + marked(最大生命, "小泰坦心") + marked(防御, "夸父之铠") +
                  marked(基础功法冷却, "永恒冰晶基础"),
              0);
    float best = 0;
    for (const auto* card : TeamBattleCanvas::singleton()->object().allBelow<TeamBattleBodyUnitUI>())
      best = std::max(best, card->healthAmount->amount);
    // Survivors keep the health that 小泰坦心 gave, now above a maximum that is back to normal, so the
    // best card shows more than 1. The fallen return at a tenth, and the small margin is for
    // rounding.
    EXPECT_TRUE(falls ? best <= 0.1001f : best > 1) << best << ": the gain stays, and the cards show it";
  }
}

TEST(Relics, TheTowerLiftsAndTheStoneKeepsItsBeat) {
  RelicRoom game;
  game.EnterWith({"昊天塔", "女娲石"});
  EXPECT_NEAR(game.Factor(game.Enemy(), 攻击, "昊天塔"), 0.8f, 0.01f);
  game.SetHealth(game.Ally(), 0.1f);
  game.run(18, game.coarse);
  EXPECT_NEAR(game.Ally().character()->HealthRatio(), 0.7f, 0.001f);
  EXPECT_NEAR(game.Factor(game.Enemy(), 攻击, "昊天塔"), 0.8f, 0.01f);
  game.run(1, game.coarse);
  EXPECT_EQ(game.Factor(game.Enemy(), 攻击, "昊天塔"), 1);
}

TEST(Relics, TheBellWeakensOnlyThoseWhoFightFromAfar) {
  RelicRoom game;
  game.Enter({战斗房间});
  game.Process().OnAddEffect("东皇钟");
  const CharacterRecords enemies = game.Process().currentRoom->get<BattleMijinRoom>()->enemies;
  const char* books[] = {"基础弓法", "基础飞剑", "基础剑法", "基础拳法"};
  // The books go into the records before the fight begins, as the main skill decides whom the bell
  // weakens. Bow and flying sword come first, so i < 2 marks those whose blow of 100 must cost
  // less than 25.
  for (size_t i = 0; i < 4; ++i) enemies[i]->ReplaceSkillData(0, Book(books[i]));
  game.AwaitTruce();
  for (size_t i = 0; i < 4; ++i) {
    ASSERT_TRUE(game.Enemy(i).MainSkill()) << books[i];
    game.Set(game.Enemy(i), 会心, 0), game.SetHealth(game.Ally(), 1);
    EXPECT_EQ(game.Strike(game.Enemy(i), game.Ally(), 100) < 25, i < 2) << books[i];
  }
}

TEST(Relics, ThePuppetComesInTroubleAndGoesWithTheRoom) {
  RelicRoom game;
  game.EnterWith({"远古巨偶"});
  ASSERT_EQ(game.Process().playerBodies.size(), 3u);
  float attack = 0;
  for (const Ref<Body>& body : game.Process().playerBodies)
    game.SetHealth(*body, 0.6f), attack += body->characterData()->Attack();
  game.run(1.2, game.coarse), game.Look("puppet");
  ASSERT_EQ(game.Process().playerBodies.size(), 4u);
  // The puppet has twice the average attack of the team: with 90, 100 and 110 that is 200.
  EXPECT_NEAR(game.Ally(3).characterData()->Attack(), 2 * attack / 3, 0.1f);
  // Those present at the truce have no AI left, so a dead enemy must be the puppet's work.
  EXPECT_TRUE(game.Soon([&] {
    return std::ranges::any_of(game.Process().map->enemyBody, [](const Ref<Body>& enemy) { return enemy->isDeath; });
  })) << "it fights";
  game.Win();
  game.run(3, game.coarse);
  EXPECT_EQ(game.Process().playerBodies.size(), 3u);
}

TEST(Relics, APuppetWhomTheBodhiHeartRaisesStays) {
  RelicRoom game;
  game.EnterWith({"远古巨偶", "菩提心"});
  for (const Ref<Body>& body : game.Process().playerBodies) game.SetHealth(*body, 0.6f);
  game.run(1.2, game.coarse);
  // Only the enemies are slain here, yet four remain where the test above ends with three: 菩提心
  // answers the puppet's end like any other fall.
  game.Win();
  game.run(3, game.coarse);
  EXPECT_EQ(game.Process().playerBodies.size(), 4u);
}

TEST(Relics, FiveOrbsEndTheRoom) {
  RelicRoom game;
  game.EnterWith({"毁灭手套"}, Boss战);
  const Object& glove = game.Process().miJinEffects[0]->object();
  game.run(9, game.coarse), game.Look("orbs");
  EXPECT_FALSE(game.Enemy().isDeath);
  EXPECT_FALSE(glove.children().empty());
  // Nobody strikes, so the glove alone must end the fight. Nine seconds are too few for it, 300
  // are the limit, and what hangs below the glove must be gone afterwards.
  EXPECT_TRUE(game.Soon([&] { return !game.Process().IsInBattle(); }, 300));
  game.run(0.2), game.Look("snap");
  EXPECT_TRUE(glove.children().empty());
  EXPECT_TRUE(game.Process().Is(State::BattleEndAward));
}
