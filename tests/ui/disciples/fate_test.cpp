#include "devtools/testing/grown_sect.h"
#include "disciples/character_data.h"
#include "disciples/raising/raising.h"
#include "engine/base/random.h"
#include "world/units/body.h"

// One lot in fifty falls on a quality whose score no six traits reach.
TEST(ChangeOfFate, EveryLotGivesSixTraitsWithoutAnErrorLine) {
  GrownSect game({.disciples = 1});
  sharedRandom().reseed(1);
  for (int lots = 0; lots < 200; ++lots) {
    const auto reborn = Raising::ChangeFate(*game.Disciple(0)->characterData());
    ASSERT_EQ(reborn->personalities.size() + reborn->talents.size(), 6u);
  }
}
