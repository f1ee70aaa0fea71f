// Work that may wait a moment, one piece at a time with a pause after each, so that a burst never makes one long frame.
// The pauses are unscaled time. In the background and at the end, everything that waits runs at once, in order.
#pragma once

#include <deque>

#include "core/game.h"

class CoroutineTaskWorker : public Component {
  CLASS(CoroutineTaskWorker, Component)
 public:
  using Task = Callback<void()>;

  static CoroutineTaskWorker* Initialize(float postTaskWaitTime = 0.1f, bool dontDestroyOnLoad = true);

  // Runs at once when nothing is under way. An exception is logged and ends that task alone.
  void EnqueueTask(Task task);
  void RunAllTasks();
  void StopAllTasks();  // what waits is forgotten

  void onFrame() override;
  void onPause() override { RunAllTasks(); }
  void onDestroy() override { RunAllTasks(); }

 private:
  void RunNext();

  std::deque<Task> queue_;
  double readyAt_ = 0;
  float postTaskWaitTime_ = 0;
  bool running_ = false;
};

// Routines of code that has no object of its own. They end with the scene.
struct StartCoroutineSimple {
  static RoutineHandle Run(Routine routine);
};
