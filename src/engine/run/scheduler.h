// Who waits for what, for the engine's own use.
#pragma once

#include "engine/run/routine.h"
#include "engine/run/task.h"

namespace engine {

class Routines {
 public:
  static RoutineHandle start(Object* host, Routine routine);
  static void stopOf(const Object* host);  // nullptr: all
  static void resumeDue();                 // step 7 of a frame
  static void resumeAtEndOfFrame();
  static void endOrphans();  // while the memory of their owners is still there

  static bool running(RoutineHandle handle);
  static void stop(RoutineHandle handle);
  static void setPaused(RoutineHandle handle, bool paused);

  struct Running;

 private:
  static Running* find(RoutineHandle handle);
  static size_t living(const Running& running);
  static void forgetWait(RoutineHandle handle);
  static void unwindAbove(uint32_t slot, size_t alive);
  static void collectFulfilled(std::vector<RoutineHandle>& into);
  static void resume(RoutineHandle handle);
  static void advance(uint32_t slot);
  static void wait(uint32_t slot);
  static void end(uint32_t slot);
};

class Tasks {
 public:
  static void pump();
  static void endOrphans();
  static void beginQuit();
  static void clear();  // unwinds all who wait, when the game has closed
};

}  // namespace engine
