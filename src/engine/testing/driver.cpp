/*
 * Plays a game inside a test: starts the App on a data folder, moves it on frame by frame and
 * stops it again. run(), until() and untilReally() pass time through frame(). One listener gathers
 * log lines in log_ from construction to destruction, across restarts, and clearLog() holds them
 * against expected_. find() answers null for what is not there or not active, at() throws.
 */
#include "engine/testing/driver.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <limits>
#include <thread>

#include "engine/assets/resources.h"
#include "engine/base/device_clock.h"
#include "engine/files/files.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/run/task.h"
#include "engine/run/time.h"
#include "engine/testing/temp_folder.h"
#include "engine/world/scenes.h"

namespace engine {
namespace {

// No TempFolder: the data may be asked to outlast the driver.
std::string freshFolder() {
  // mkdtemp writes the real name over the six X in place, so afterwards the string holds the
  // folder that was made.
  std::string pattern = std::filesystem::temp_directory_path() / "shanmen-XXXXXX";
  if (!mkdtemp(pattern.data())) throw std::runtime_error("cannot make " + pattern);
  return pattern + "/";
}

// The path begins with the object's own name. Every namesake is tried: lists keep their parked rows beside the shown ones.
Object* follow(Object& object, std::string_view path) {
  // Of "a/b" this object must be "a", and its children are asked for "b". Without a slash the
  // whole path is the name.
  const size_t slash = path.find('/');
  if (object.name != path.substr(0, slash) || !object.activeInTree()) return nullptr;
  if (slash == path.npos) return &object;
  for (Object* child : object.children())
    if (Object* found = follow(*child, path.substr(slash + 1))) return found;
  return nullptr;
}

// Children before grandchildren.
Object* followBelow(Object& tree, std::string_view path) {
  // The own flag is enough: the walk comes down from a root, and each parent was checked on the
  // way.
  if (!tree.active()) return nullptr;
  for (Object* child : tree.children())
    if (Object* found = follow(*child, path)) return found;
  for (Object* child : tree.children())
    if (Object* found = followBelow(*child, path)) return found;
  return nullptr;
}

}  // namespace

Driver::Driver(const DriverOptions& options) : options_(options) {
  // The last 0 keeps a variable that is set already, so the environment can still choose a real
  // display or sound.
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  setenv("ALSOFT_DRIVERS", "null", 0);
  setenv("SDL_NO_SIGNAL_HANDLERS", "1", 0);  // else Ctrl-C only asks a loop to end that is not run here
  data_ = options_.data.empty() ? freshFolder() : options_.data;
  // Listens before the first start, so error lines from starting up count too.
  listener_ = addLogListener([this](const LogLine& line) { log_.push_back(line); });
  start(options_.scene);
}

Driver::~Driver() {
  // Stops while the listener is still there, so that error lines of the ending are judged.
  // clearLog() must come before the loop, as it is what sets `came`.
  stop();
  removeLogListener(listener_);
  clearLog();
  for (const ExpectedError& error : expected_) EXPECT_TRUE(error.came) << "no error line said: " << error.part;
  if (options_.data.empty() && !options_.keepData) std::filesystem::remove_all(data_);
}

void Driver::start(std::string_view scene) {
  AppOptions app;
  app.title = "test";
  app.assets = options_.assets.empty() ? places::assets : options_.assets;
  app.built = places::built;
  app.data = data_;
  app.window = options_.screen;
  app.visible = false;
  Resources::buildingTime = std::numeric_limits<double>::infinity();
  App::start(app);
  if (!scene.empty()) Scenes::load(scene);
  // One frame has passed before the caller gets control.
  frame();
}

void Driver::stop() { App::stop(); }

void Driver::frame(double seconds) {
  finishBackgroundWork();
  advanceDeviceClock(seconds);
  App::frame(seconds);
}

void Driver::run(double seconds, double step) {
  // The last frame takes what is left: 0.04 s makes two of 1/60 s and one of about 0.0067 s. The
  // 1e-9 keeps a rounding remainder from becoming a frame of its own.
  for (double left = seconds; left > 1e-9; left -= step) frame(std::min(left, step));
}

void Driver::away(double seconds) {
  App::pause();
  Time::now.skipped += seconds;
  App::resume();
}

bool Driver::until(const std::function<bool()>& condition, double seconds) {
  // Asks before each frame and once more after the last, so a condition that holds already costs
  // no frame.
  for (double left = seconds; left > 0; left -= 1.0 / 60) {
    if (condition()) return true;
    frame();
  }
  return condition();
}

Ref<Object> Driver::find(std::string_view path) const {
  const std::vector<Object*> roots = sceneRoots();
  // A path from a root goes before the same path deeper down, even when the deeper one is under an
  // earlier root.
  if (path.find('/') != path.npos)
    for (Object* root : roots)
      if (Object* found = follow(*root, path)) return found;
  for (Object* root : roots) {
    if (Object* found = follow(*root, path)) return found;
    if (Object* found = followBelow(*root, path)) return found;
  }
  return nullptr;
}

Object& Driver::at(std::string_view path) const {
  const Ref<Object> found = find(path);
  if (!found) throwMissing(path);
  return *found;
}

void Driver::throwMissing(std::string_view what) {
  throw std::runtime_error(format("the scene has no active {0}", what));
}

bool Driver::untilReally(const std::function<bool()>& condition, double seconds) {
  // The limit is real time, while the game moves only 0.001 s a turn.
  for (Stopwatch watch; !condition() && watch.milliseconds() < seconds * 1000;) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    frame(0.001);
  }
  return condition();
}

bool Driver::logged(std::string_view part) const {
  return std::any_of(log_.begin(), log_.end(),
                     [&](const LogLine& line) { return line.text.find(part) != std::string::npos; });
}

void Driver::expectError(std::string_view part) { expected_.push_back({std::string(part)}); }

void Driver::clearLog() {
  // Taking the log empties it, so no line is judged twice.
  for (const LogLine& line : takeLog()) {
    if (line.kind < LogKind::Error) continue;
    bool expected = false;
    // No break here: one line may meet several expectations, and each stays to cover later lines.
    for (ExpectedError& error : expected_)
      if (line.text.find(error.part) != std::string::npos) expected = error.came = true;
    EXPECT_TRUE(expected) << "unexpected error line: " << line.text << "\n" << line.stack;
  }
}

std::vector<LogLine> Driver::takeLog() { return std::exchange(log_, {}); }

void Driver::restart(std::string_view scene) {
  stop();
  start(scene.empty() ? std::string_view(options_.scene) : scene);
}

// The end runs as always, but the disk forgets all that had not left in a batch.
void Driver::crashAndRestart(std::string_view scene, const std::function<void()>& undone) {
  namespace fs = std::filesystem;
  constexpr auto all = fs::copy_options::recursive;
  // The copy is made once files have settled. What `undone` and the stop write comes later and
  // goes with the folder's contents, which must be emptied first: a recursive copy alone throws on
  // files that exist.
  Files::settle();
  const TempFolder before;
  fs::copy(data_, before.folder, all);
  if (undone) undone();
  stop();
  for (const auto& entry : fs::directory_iterator(data_)) fs::remove_all(entry);
  fs::copy(before.folder, data_, all);
  start(scene.empty() ? std::string_view(options_.scene) : scene);
}

}  // namespace engine
