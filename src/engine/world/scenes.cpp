/*
 * Changes scenes in two steps: a wish is recorded first, and SceneSwitch::run carries it out
 * between two frames. A plain load records just the name, and run builds the trees; a background
 * load builds them ahead, waits over several frames until they can be shown, and then leaves them
 * with the wish. Both ways meet in one shared State, where a newer wish pushes out an older one.
 */
#include "engine/world/scenes.h"

#include <pugixml.hpp>

#include "engine/assets/resources.h"
#include "engine/assets/templates.h"
#include "engine/base/log.h"
#include "engine/run/scheduler.h"
#include "engine/run/task.h"
#include "engine/world/scene_switch.h"
#include "engine/world/world.h"

namespace engine {
namespace {

struct State {
  std::string active;
  std::string wanted;
  std::vector<Object*> prepared;  // of the wanted one, when it was loaded in the background
  std::shared_ptr<SceneLoad> load;
  std::shared_ptr<SceneLoad> reading;  // the last wish; loads before it are dropped
};
State& state() {
  static State* all = new State;
  return *all;
}

std::string fileOf(std::string_view name) { return "Scenes/" + std::string(name); }

std::vector<Object*> build(const std::string& name) {
  auto text = Resources::readFile(fileOf(name) + ".xml");
  pugi::xml_document document;
  auto result = document.load_buffer(text->data(), text->size());
  if (!result) logError("{0}.xml: {1}", fileOf(name), result.description());
  return buildScene(document.document_element(), fileOf(name));
}

bool known(std::string_view name) {
  if (Scenes::exists(name)) return true;
  logError("there is no scene called {0}", name);
  return false;
}

void discard(std::vector<Object*>& trees) {
  for (Object* tree : trees) World::discard(tree);
  trees.clear();
}

// Discarded wherever the load ends, unless somebody takes them.
struct Prepared {
  std::vector<Object*> roots;
  ~Prepared() { discard(roots); }
};

}  // namespace

Event<void(const std::string&)> Scenes::unloaded, Scenes::loaded;

bool Scenes::exists(std::string_view name) {
  return !name.empty() && name.find("..") == name.npos && Resources::readFile(fileOf(name) + ".xml").has_value();
}

const std::string& Scenes::active() { return state().active; }

void Scenes::load(std::string_view name) {
  if (!known(name)) return;
  discard(state().prepared);
  state().wanted = name;
  // Clearing reading makes a background load that is still under way give up when it compares
  // itself.
  state().load = state().reading = nullptr;
}

std::shared_ptr<SceneLoad> Scenes::loadInBackground(std::string_view name) {
  if (!known(name)) return nullptr;
  auto load = state().reading = std::make_shared<SceneLoad>();
  prepare(load, std::string(name));
  return load;
}

Task<> Scenes::prepare(std::shared_ptr<SceneLoad> load, std::string name) {
  co_await nextFrame();
  load->progress_ = 0.1f;
  co_await nextFrame();
  Prepared scene{build(name)};
  const std::vector<Object*>& roots = scene.roots;
  co_await until([&] {  // all are asked at once, so that their pictures come side by side
    const auto ready = std::ranges::count_if(roots, [](const Object* root) { return Resources::readyToShow(*root); });
    // The one added keeps an empty scene from dividing by zero and the share below 1: with 3 of 3
    // roots ready the share is 0.75, and progress comes to 0.75 as well.
    const float share = static_cast<float>(ready) / static_cast<float>(roots.size() + 1);
    load->progress_ = std::max(load->progress_, 0.3f + 0.6f * share);
    return ready == std::ssize(roots);
  });
  load->progress_ = 0.9f;
  State& s = state();
  if (s.reading != load) co_return;
  discard(s.prepared);
  s.wanted = name;
  // Emptied here, or the destructor of Prepared would discard the trees just handed over.
  s.prepared = std::exchange(scene.roots, {});
  s.load = load;
}

void Scenes::keep(Object& root) { World::keep(root); }

bool Scenes::endsWithScene(const Owner& owner) { return World::endsWithScene(owner.id()); }

void SceneSwitch::run() {
  State& s = state();
  if (s.wanted.empty()) return;
  // Taken out before any handler runs, so that a load called from one is kept for the next frame.
  std::string next = std::exchange(s.wanted, {}), old = s.active;
  auto load = std::exchange(s.load, nullptr);
  std::vector<Object*> roots = std::exchange(s.prepared, {});
  World::endScene(false);
  if (!old.empty()) Scenes::unloaded(old);
  // Handlers of unloaded still see the old name in active(), waking components the new one.
  s.active = next;
  if (roots.empty()) roots = build(next);
  // All roots are adopted before the first one wakes, so a waking component can already find
  // objects in the others.
  for (Object* root : roots) World::adopt(*root);
  World::awaken(roots);
  Scenes::loaded(next);
  if (load) {
    load->progress_ = 1;
    load->done_ = true;
  }
}

bool SceneSwitch::waits() { return !state().wanted.empty(); }

void SceneSwitch::reset() {
  State& s = state();
  // State holds bare pointers, so the trees must go before it is overwritten.
  discard(s.prepared);
  s = {};
}

}  // namespace engine
