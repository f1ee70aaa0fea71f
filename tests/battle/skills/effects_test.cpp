/*
 * Checks what a fight shows on top of its units: pooled effects, floating damage numbers and
 * health bars. Most tests set up a Range, cause an effect or a blow, let frames pass and then read
 * what is on display. In Hit the second argument is the one struck. The expected bar amounts fit a
 * maximum health of 10000.
 */
#include "audio/sound_manager.h"
#include "battle/effects/effect_kinds.h"
#include "battle/effects/health_ui.h"
#include "battle/effects/msg_float.h"
#include "engine/ui/image.h"
#include "range.h"

TEST(Effects, EveryOneShowsAndEnds) {
  Range range;
  for (const EnumValue& name : enumerationOf(GraphicEffectName{}).values()) {
    const GraphicEffect* effect = ShowEffect({.name = GraphicEffectName(name.value), .lifeTime = 0.05f});
    EXPECT_EQ(effect->object().name, name.name);
    EXPECT_TRUE(effect->object().active());
    range.game.run(0.1);
    EXPECT_FALSE(effect->object().active()) << name.name;
  }
}

TEST(Effects, OneThatWentWithItsParentIsMadeAnew) {
  Range range;
  Object* carrier = Object::create("carrier");
  const int ring = ShowEffect({.parent = carrier})->poolMaxSize;
  carrier->destroyNow();
  std::set<GraphicEffect*> used;
  // No time passes here, so the pool has to go round twice. Exactly ring distinct effects means
  // that the destroyed one was replaced and the others were used again.
  for (int i = 0; i < 2 * ring; ++i) used.insert(ShowEffect({}));
  EXPECT_EQ(std::ssize(used), ring);
}

TEST(Effects, ATrailFillsTheGapAndEndsWithItsTarget) {
  Range range;
  Sprite* sword = Object::create("sword")->add<Sprite>();
  const auto trail = ShowEffect({.name = GraphicEffectName::FlashEffect})->get<FlashGraphicEffect>();
  trail->SetFlash(sword, 1, 2, 0.3f, 0.8f);
  sword->object().setPosition({3, 0});
  range.game.frame();
  std::multiset<int> places;
  // The sword has jumped from 0 to 3 within one frame; the images fill the gap but leave out its
  // own place. Adding 0.5 rounds to the nearest, and a multiset also notices two on one spot.
  for (Sprite* image : trail->object().allBelow<Sprite>()) places.insert(toInt(image->object().position().x + 0.5f));
  EXPECT_EQ(places, (std::multiset{0, 1, 2}));
  sword->object().destroy();
  range.game.frame();
  EXPECT_FALSE(trail->isLeap);
}

TEST(FloatingNumbers, GrowByDecades) {
  // The figures fit 0.2 per decade from 100 on, plus 0.2 times the share of the decade's upper
  // end: 99 gives 1 + 0.2 × 0.99, 100 gives 1.2 + 0.2 × 0.1, 150000 gives 1.8 + 0.2 × 0.15.
  for (auto [damage, scale] : {std::pair{-1.f, 1.f}, {99, 1.198f}, {100, 1.22f}, {150000, 1.83f}, {5e6f, 2}})
    EXPECT_NEAR(MsgFloatCanvas::GetScale(damage), scale, 1e-4) << damage;
}

TEST(FloatingNumbers, StackAndGoWithTheirOwnUnitOnly) {
  Range range;
  const auto first = range.Unit(0, {}), second = range.Unit(1, {3, 0});
  auto showing = [] { return MsgFloatCanvas::singleton()->object().allBelow<MsgFloatUnit>(); };
  for (int i = 0; i < 3; ++i) range.Hit(second, first, 12);
  ASSERT_EQ(showing().size(), 3u);
  EXPECT_EQ(showing()[2]->msgFloat.endOffsetY, 2);
  range.game.run(0.8);
  EXPECT_TRUE(showing().empty());

  range.Hit(second, first, 12);
  second->character()->GetTrueDamage(nullptr, BuffID::中毒, 7.44f, 真实伤害类型::毒);
  // Takes the 12 along with its unit; the 7.44 over the other one stays, shown to one decimal.
  first->DestroySelf(false);
  ASSERT_EQ(showing().size(), 1u);
  EXPECT_EQ(showing()[0]->msgFloat.message, "7.4");
}

TEST(FloatingNumbers, OfOneMomentDoNotCoverEachOther) {
  Range range;
  const auto first = range.Unit(0, {}), second = range.Unit(1, {3, 0});
  for (int i = 0; i < 7; ++i) range.Hit(second, first, 120);
  for (int frame = 0; frame < 25; ++frame) {
    range.game.frame(0.02);
    const auto texts = MsgFloatCanvas::singleton()->object().allBelow<MsgFloatUnit>();
    ASSERT_EQ(texts.size(), 7u);
    for (size_t i = 0; i < texts.size(); ++i) {
      // An empty box would overlap nothing and let the check below pass.
      ASSERT_GT(texts[i]->Covers().size().x, texts[i]->Covers().size().y);
      for (size_t j = 0; j < i; ++j) {
        const Vec2 shared = texts[i]->Covers().cut(texts[j]->Covers()).size();
        // A small overlap in one direction is enough: texts stacked above each other may share
        // their whole width.
        ASSERT_LT(std::min(shared.x, shared.y), 1) << "frame " << frame;
      }
    }
  }
}

TEST(FloatingNumbers, SoundFiveTimesASecondAlsoAtDoubleSpeed) {
  Range range;
  const auto first = range.Unit(0, {}), second = range.Unit(1, {3, 0});
  int blows = 0;
  SoundManager::OnPlayUISound.add(first, [&](AudioSource*) { ++blows; });
  Time::setScale(2);
  for (int frame = 0; frame < 50; ++frame) {
    range.Hit(second, first, 12);
    range.game.frame(0.02);
  }
  // Fifty frames of 0.02 are one real second but two of game time, by which there would be about
  // 10 sounds.
  EXPECT_NEAR(blows, 5, 1);
}

TEST(HealthBars, FollowTheirUnitAndStartAfreshForTheNext) {
  Range range;
  const auto first = range.Unit(0, {1, 1}), second = range.Unit(1, {3, 0});
  range.Hit(second, first, 5000);
  const Ref<HealthUI> bar = HealthCanvas::singleton()->GetBodyHealthUI(first);
  EXPECT_EQ(bar->health->colour, bar->yellow);
  // The white part trails behind: still full right after the blow, it is down to 0.5 after 0.3
  // seconds, even with game time stopped.
  EXPECT_EQ(bar->white->amount, 1);
  Time::setScale(0);
  range.game.run(0.3);
  EXPECT_FLOAT_EQ(bar->white->amount, 0.5f);
  EXPECT_LT((bar->object().position().xy() - Camera::main()->worldToScreen(first->headPosition())).length(), 1);

  range.Hit(second, first, 4000);
  first->character()->HideHealthUI();
  // The second unit gets the very bar that the first gave up after a fresh blow; neither its
  // colour nor its white part may carry over.
  EXPECT_EQ(HealthCanvas::singleton()->GetHealthUI(second), bar.get());
  range.game.run(0.3);
  EXPECT_EQ(bar->white->amount, 1);
  EXPECT_EQ(bar->health->colour, bar->green);

  first->OnDeathAnimPlayComponent.add(first, [] { return false; });  // he stays lying there
  // Blows of 5000 and 4000 have left him 1000, so this one kills.
  range.Hit(second, first, 5000);
  const Ref<HealthUI> spent = HealthCanvas::singleton()->GetBodyHealthUI(first);
  EXPECT_TRUE(spent->object().active());
  range.game.run(0.5);
  EXPECT_FALSE(spent->object().active());
  Time::setScale(1);
}

TEST(HealthBars, OfAPoisonedBossFollowAllThatBefallsHim) {
  Range range;
  const auto hero = range.Unit(0, {3, 0}), boss = range.Unit(1, {}, {}, "黑熊王");
  ASSERT_TRUE(boss->IsAnyTypeBoss());
  boss->character()->GetTrueDamage(nullptr, BuffID::中毒, 100, 真实伤害类型::毒);
  const Image& bar = *HealthCanvas::singleton()->GetBodyHealthUI(boss)->health;
  range.Hit(hero, boss, 4000);
  // Poison and blow together leave 5900 of 10000, read through the same image without fetching the
  // bar again.
  EXPECT_FLOAT_EQ(bar.amount, 0.59f);
  boss->character()->AddPropertyTempOffset(PropertyType::最大生命, "壮胆", {.y = 1});
  // The maximum doubles and the health stays: 5900 of 20000.
  EXPECT_FLOAT_EQ(bar.amount, 0.295f);
}
