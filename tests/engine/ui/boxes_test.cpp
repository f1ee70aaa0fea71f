// Every window stands as assets/UI/format.md says; the build lets tools/ui/boxes.py work it out.
#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "engine/assets/resources.h"
#include "engine/testing/driver.h"
#include "engine/testing/samples.h"
#include "engine/ui/control.h"
#include "engine/world/world.h"

namespace engine {
namespace {

struct Box {
  Vec2 low, size;
  std::string name;
};

// Boxes are grouped by screen size, in the order in which collect walks the tree.
struct Window {
  std::string path;
  std::vector<std::pair<IntVec2, std::vector<Box>>> screens;
};

// Reads three kinds of lines: "= path" begins a window, "1080x1920" a screen of it, and four
// numbers with a name a box. They must come in that order, since each goes to the last entry of
// the level above. If the file cannot be opened the list is empty, which the test catches by its
// count.
std::vector<Window> expected() {
  std::vector<Window> windows;
  std::ifstream file("boxes.txt");
  for (std::string line; std::getline(file, line);) {
    if (line.starts_with("= ")) {
      windows.push_back({line.substr(2), {}});
    } else if (line.find(' ') == line.npos) {
      size_t x = line.find('x');
      windows.back().screens.push_back({{std::stoi(line), std::stoi(line.substr(x + 1))}, {}});
    } else {
      std::istringstream text(line);
      Box box;
      text >> box.low.x >> box.low.y >> box.size.x >> box.size.y;
      // Skips the one space after the numbers and takes the rest, so names may contain spaces.
      std::getline(text.ignore(1), box.name);
      windows.back().screens.back().second.push_back(box);
    }
  }
  return windows;
}

// Turned and scaled parts count as they were laid out.
void collect(const Object& object, Vec2 outerPivot, std::vector<Box>& boxes) {
  const Rect& rect = *object.rect();
  // Adds up places without turning or scaling them. The object needs a Rect; hidden children are
  // left out with all below them.
  Vec2 pivot = outerPivot + object.localPosition().xy();
  boxes.push_back({pivot + rect.area().min, rect.size(), object.path()});
  for (Object* child : object.children())
    if (child->active()) collect(*child, pivot, boxes);
}

TEST(Layout, AllWindowsStandAsTheirTemplatesSay) {
  constexpr float tolerance = 0.5f;
  auto windows = expected();
  ASSERT_GT(windows.size(), 100u);
  for (size_t screen = 0; screen < windows[0].screens.size(); ++screen) {
    // The first window's screens stand for all: each window must list the same sizes in the same
    // order.
    IntVec2 size = windows[0].screens[screen].first;
    Driver game({.screen = size});
    for (const Window& window : windows) {
      SCOPED_TRACE(format("{0} at {1} x {2}", window.path, size.x, size.y));
      // As a template: the window's own code has no part in how it stands.
      Object* tree = withSamples(*Resources::loadTemplate(window.path));
      // The second round lets controls arranged early take up what later ones have changed.
      for (int round = 0; round < 2; ++round)
        for (Control* control : tree->allBelow<Control>()) control->arrange();
      // The pivot handed to collect cancels the canvas's own place, so its lower corner comes out
      // at (0, 0).
      std::vector<Box> boxes;
      // The canvas's own place is on the screen, in pixels.
      collect(*tree, -tree->localPosition().xy() - tree->rect()->area().min, boxes);
      const auto& wanted = window.screens[screen].second;
      for (size_t i = 0; i < std::min(boxes.size(), wanted.size()); ++i) {
        Vec2 low = boxes[i].low - wanted[i].low, length = boxes[i].size - wanted[i].size;
        float off = std::max({std::abs(low.x), std::abs(low.y), std::abs(length.x), std::abs(length.y)});
        if (off <= tolerance && boxes[i].name.ends_with(wanted[i].name)) continue;
        ADD_FAILURE() << boxes[i].name << " stands at " << toText(boxes[i].low) << " with " << toText(boxes[i].size)
                      << ", not " << wanted[i].name << " at " << toText(wanted[i].low) << " with "
                      << toText(wanted[i].size);
        // One wrong box often shifts those after it, so the first is enough for each window.
        break;
      }
      EXPECT_EQ(boxes.size(), wanted.size());
      World::discard(tree);
    }
  }
}

}  // namespace
}  // namespace engine
