/*
 * Changes disciples directly through Raising, without windows, and checks what the new traits and
 * the new record look like. Where many draws are made, the shared random source is seeded first,
 * so a failing run can be repeated.
 */
#include "devtools/testing/grown_sect.h"
#include "disciples/character_data.h"
#include "disciples/raising/raising.h"
#include "engine/base/random.h"
#include "world/units/body.h"

// One lot in fifty falls on a quality whose score no six traits reach.
TEST(ChangeOfFate, EveryLotGivesSixTraitsWithoutAnErrorLine) {
  GrownSect game({.disciples = 1});
  sharedRandom().reseed(1);
  // At one in fifty, two hundred lots meet the rare case about four times.
  for (int lots = 0; lots < 200; ++lots) {
    const auto reborn = Raising::ChangeFate(*game.Disciple(0)->characterData());
    ASSERT_EQ(reborn->personalities.size() + reborn->talents.size(), 6u);
  }
}

TEST(ChangeOfFate, LeavesWhoComesInsteadWhatThePillsHaveBrought) {
  GrownSect game({.disciples = 1, .items = {{"高级修为丹", 1}}});
  const auto visitor = game.Disciple(0)->characterData();
  PillTray tray(visitor);
  ASSERT_TRUE(tray.Add("高级修为丹", 1) && tray.Swallow());
  const auto reborn = Raising::ChangeFate(*visitor);
  EXPECT_EQ(reborn->stage.level, 10);
  EXPECT_FLOAT_EQ(reborn->Health, reborn->MaxHealth());
  const float attack = reborn->Attack();
  // Counting the strength anew must change nothing, which shows that it already matched the level.
  reborn->stage.Calculation();
  EXPECT_FLOAT_EQ(reborn->Attack(), attack) << "he had the level, and not its strength";
}

TEST(Soup, NeverGivesATraitThatHeHas) {
  GrownSect game({.disciples = 1, .items = {{"普通孟婆汤", 100}}, .traits = false});
  const auto disciple = game.Disciple(0)->characterData();
  disciple->personalities = {"讨厌修炼", "讨厌巡逻"};
  sharedRandom().reseed(1);
  for (int bowls = 0; bowls < 100; ++bowls) {
    // The name is passed as a copy, because the reroll overwrites the very entry it is read from.
    ASSERT_TRUE(
        Raising::RerollTrait(disciple, Raising::TraitKind::Personality, std::string(disciple->personalities[1])));
    ASSERT_NE(disciple->personalities[1], "讨厌修炼");
  }
}
