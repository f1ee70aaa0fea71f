// The running game: one frame after the other, in the order that docs/engine.md states.
#pragma once

#include <functional>
#include <string>

#include "engine/base/math.h"
#include "engine/run/event.h"

namespace engine {

struct AppOptions {
  std::string title;
  std::string assets;  // the shipped, read-only folder
  std::string data;    // the writable folder
  std::string built;   // what the build makes: art, sound, fonts; empty: beside the assets
  IntVec2 window{540, 1170};
  bool visible = true;  // false: no display, no sound card; the driver of tests draws on request only
};

// Where the engine's own parts take their turn in a frame; see docs/engine.md.
enum class Phase {
  Input,
  Solver,
  Skeletons,
  Clips,
  Tweens,
  Particles,
  LateTweens,
  Cameras,
  Layout,
  Draw,
  Sound,
  Count
};

class App {
 public:
  static void start(const AppOptions& options);
  static const AppOptions& options();
  static const std::string& builtFolder() { return options().built; }  // with a "/" at its end

  // One frame of the given unscaled length.
  static void frame(double seconds);
  // Frames until someone quits.
  static void loop();
  // Ends the scenes, writes what is queued, closes the engine.
  static void stop();

  static void quit();  // asks the loop to end after this frame
  static void setTargetFrameRate(int framesPerSecond);
  // While the player can only wait, frames follow one another without a rest, and few of them are drawn.
  static void hurry(bool on);
  static bool hurries();
  static bool desktop();

  // Frames really stop between these two, as on a phone.
  static void pause();
  static void resume();
  static bool inBackground();

  // Parts of the engine enter themselves once, when they are loaded. Within a phase: in the order of `order`.
  static int atPhase(Phase phase, std::function<void()> step, int order = 0);
  // What must run when the engine starts and stops, in order and in reverse order.
  static int service(std::function<void()> start, std::function<void()> stop, int order = 0);

  static Event<void()> paused;  // after the components' own handlers
  static Event<void()> resumed;
  // Between the disable handlers and the end of what was kept: queued saves are written here.
  static Event<void()> quitSaving;

 private:
  static void advanceClocks(double seconds);
  static void stepPhysics();
};

}  // namespace engine
