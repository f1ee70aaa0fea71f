// Everything authored, by path below the resource root: "ScriptableObjects/生产材料/灵木", "UI/MailCanvas".
//
// A missing thing is none, without an error line. Folders keep the order of their files; "Folder/" and all below it.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/run/task.h"
#include "engine/world/object.h"

namespace engine {

// A load in progress. Await it, or take the result at once, which completes it on the spot.
template <class T>
class Load {
 public:
  struct State {
    T* result = nullptr;
    bool done = false;
    std::function<void()> complete;
  };
  explicit Load(std::shared_ptr<State> state) : state_(std::move(state)) {}
  bool done() const { return state_->done; }
  T* result() const {
    if (!state_->done) state_->complete();
    return state_->result;
  }

 private:
  std::shared_ptr<State> state_;
};

class Resources {
 public:
  // An asset by path; T may be a base class.
  template <class T>
  static T* load(std::string_view path) {
    return static_cast<T*>(load(T::staticClass(), path));
  }
  static Asset* load(const Class& type, std::string_view path);
  // An asset by its bare name, as references in files are written; names are unique within a class.
  template <class T>
  static T* named(std::string_view name) {
    return static_cast<T*>(named(T::staticClass(), name));
  }
  static Asset* named(const Class& type, std::string_view name);
  template <class T>
  static std::vector<T*> loadAll(std::string_view folder) {
    std::vector<T*> all;
    eachAsset(T::staticClass(), folder, [&](Asset* asset) { all.push_back(static_cast<T*>(asset)); });
    return all;
  }

  // A template: a dormant tree to read or to clone.
  static Object* loadTemplate(std::string_view path);
  // The same for templates that carry this component on their top object, else none.
  template <class T>
  static T* loadTemplate(std::string_view path);
  static std::vector<Object*> loadTemplates(std::string_view folder);
  static std::vector<std::string> templatePaths(std::string_view folder);

  // Reads the file and fetches its pictures in the background, and builds the tree over several frames if it is large;
  // done in the pump of a later frame.
  static Load<Object> loadTemplateAsync(std::string_view path);
  // Milliseconds of a frame that building may take. Tests set no limit: theirs is always the same frame.
  static double buildingTime;
  // What a tree needs before it can show itself, pictures above all: asked once a frame until it answers true.
  static int beforeShowing(std::function<bool(const Object& tree)> ready);
  static bool readyToShow(const Object& tree);

  // Other kinds of assets enter the way to make them: nullptr when there is none at this path.
  using Provider = std::function<std::unique_ptr<Asset>(std::string_view path)>;
  static int provide(const Class& type, Provider provider);

  // A shipped file as text, none when it is missing.
  static std::optional<std::string> readFile(std::string_view path);

  // The resource root. The same one as before keeps everything that is loaded.
  static void open(std::string_view folder);
  // The first file there that is cut short or otherwise no document, or an empty text.
  static std::string damaged();

 private:
  static void eachAsset(const Class& type, std::string_view folder, const std::function<void(Asset*)>& visit);
};

template <class T>
T* Resources::loadTemplate(std::string_view path) {
  Object* object = loadTemplate(path);
  return object ? object->template get<T>().get() : nullptr;
}

}  // namespace engine
