// Scenes: trees of objects, one scene active at a time. Scenes/NAME.xml below the resource root.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/run/event.h"

namespace engine {

class Object;
template <class T>
class Task;

class SceneLoad {
 public:
  float progress() const { return progress_; }  // below 0.9 until everything is ready
  bool done() const { return done_; }

 private:
  friend class Scenes;
  friend class SceneSwitch;
  float progress_ = 0;
  bool done_ = false;
};

class Scenes {
 public:
  static bool exists(std::string_view name);
  static const std::string& active();

  // Takes effect at the beginning of the next frame. An unknown name is an error line and changes nothing.
  static void load(std::string_view name);
  // Reads the scene and its pictures first, then switches by itself. None for an unknown name.
  static std::shared_ptr<SceneLoad> loadInBackground(std::string_view name);

  // From now on a root and all below it survive scene changes.
  static void keep(Object& root);
  static bool endsWithScene(const Owner& owner);  // searches the whole scene

  static Event<void(const std::string&)> unloaded;  // with the name of the old scene
  static Event<void(const std::string&)> loaded;    // also for the first one

 private:
  static Task<void> prepare(std::shared_ptr<SceneLoad> load, std::string name);
};

}  // namespace engine
