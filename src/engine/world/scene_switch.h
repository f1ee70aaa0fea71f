// The moment between two frames at which one scene follows another; for the engine's own use.
#pragma once

namespace engine {

class SceneSwitch {
 public:
  static void run();    // step 1 of a frame
  static bool waits();  // the next frame begins with another scene
  static void reset();  // the game has closed
};

}  // namespace engine
