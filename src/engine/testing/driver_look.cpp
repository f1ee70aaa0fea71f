// Finding things on the screen as a player would.
#include <gtest/gtest.h>

#include "engine/camera/camera.h"
#include "engine/draw/target.h"
#include "engine/testing/driver.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rect.h"

namespace engine {
namespace {

// Goes depth first in the order of children and skips inactive branches. The label must equal the
// text; a part of it does not do.
Object* showing(Object& tree, std::string_view text) {
  if (!tree.active()) return nullptr;
  const Text* label = tree.get<Text>();
  if (label && label->text == text) return &tree;
  for (Object* child : tree.children())
    if (Object* found = showing(*child, text)) return found;
  return nullptr;
}

}  // namespace

Vec2 Driver::place(const Object& object) const {
  if (const Rect* rect = object.rect()) return rect->middleOnScreen();
  const Camera* camera = Camera::main();
  // Without a main camera a thing in the world is placed at 0, 0.
  return camera ? camera->worldToScreen(object.position()) : Vec2{};
}

bool Driver::tap(std::string_view pathOrText) {
  // A name or path wins over a text: labels are searched only when find() has nothing.
  Object* target = find(pathOrText);
  for (Object* root : sceneRoots())
    if (!target) target = showing(*root, pathOrText);
  if (!target) {
    ADD_FAILURE() << "nothing on the screen is or says " << pathOrText;
    return false;
  }
  return tap(*target);
}

bool Driver::tap(const Object& target) {
  const Vec2 point = place(target);
  auto hits = EventSystem::hits(point);
  // The first hit may lie below the target, as a label on its button, or be a parent of it.
  // Anything else blocks the tap. Objects without a rect are not checked.
  if (target.rect() && (hits.empty() || !(hits[0]->isBelow(target) || target.isBelow(*hits[0])))) {
    ADD_FAILURE() << target.path() << " cannot be tapped: "
                  << (hits.empty() ? "nothing takes taps there" : hits[0]->path() + " lies above it");
    return false;
  }
  tap(point);
  return true;
}

bool Driver::picture(const std::string& file) {
  const bool saved = Screen::image().savePng(file);
  EXPECT_TRUE(saved) << file;
  return saved;
}

}  // namespace engine
