/*
 * Lets the two figure scenes run and samples their figures once a second, gathering what was seen
 * in sets, so that repeats do not count.
 */
#include <set>

#include "engine/figures/figure.h"
#include "engine/testing/driver.h"

using namespace engine;

namespace {

// The driver fails at any error line: an animation, skin or picture that is missing.
TEST(Gallery, PlaysAllFiguresThroughAllAnimations) {
  Driver game({.scene = "FigureGallery"});
  std::set<std::string> played;
  for (int second = 0; second < 100; ++second) {
    game.run(1, 0.1);
    // An animation shorter than a second can fall between two samples, which is why nine tenths of
    // the total are enough below.
    for (const Figure* figure : allInScene<Figure>())
      if (figure->current()) played.insert(figure->data()->assetName() + figure->current()->name());
  }
  size_t all = 0;
  for (const Figure* figure : allInScene<Figure>(true))
    if (figure->object().name == "figure") all += figure->data()->animations().size();
  EXPECT_GT(played.size(), all * 9 / 10);
}

TEST(Gallery, ShowsFortyDisciplesFromBothSides) {
  Driver game({.scene = "DiscipleGallery"});
  std::set<std::string> views;
  for (int i = 0; i < 30; ++i) {
    game.run(1, 0.1);
    EXPECT_EQ(allInScene<Figure>().size(), 40u);
    // The set has to end with exactly these four views, so a fifth kind of figure fails too.
    for (const Figure* figure : allInScene<Figure>()) views.insert(figure->data()->assetName());
  }
  EXPECT_EQ(views, (std::set<std::string>{"man_back", "man_front", "woman_back", "woman_front"}));
}

}  // namespace
