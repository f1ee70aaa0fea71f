/*
 * Runs queued tasks one by one, with a pause of postTaskWaitTime_ after each. EnqueueTask starts a
 * task itself when no other waits and the pause is over; otherwise onFrame takes at most one per
 * frame, and RunAllTasks empties the queue without pauses. All of them go through RunNext, which
 * sets when the next may start.
 */
#include "core/time/coroutine_task_worker.h"

#include "engine/run/app.h"
#include "engine/world/scenes.h"

REFLECT(CoroutineTaskWorker) {}

CoroutineTaskWorker* CoroutineTaskWorker::Initialize(float postTaskWaitTime, bool dontDestroyOnLoad) {
  Object* host = Object::create("CoroutineTaskWorker");
  if (dontDestroyOnLoad) Scenes::keep(*host);
  auto* worker = host->add<CoroutineTaskWorker>();
  worker->postTaskWaitTime_ = postTaskWaitTime;
  return worker;
}

void CoroutineTaskWorker::EnqueueTask(Task task) {
  if (!task.owner().lives()) return;
  if (!task) throw std::invalid_argument("task");
  queue_.push_back(std::move(task));
  // A task that enqueues another gets here: the new one waits instead of running inside the first.
  if (running_) return;
  if (App::inBackground()) return RunAllTasks();
  // A size of 1 means that no older task is overtaken.
  if (queue_.size() == 1 && Time::unscaled() >= readyAt_) RunNext();
}

void CoroutineTaskWorker::RunNext() {
  Task task = std::move(queue_.front());
  queue_.pop_front();
  running_ = true;
  try {
    task();
  } catch (const std::exception& failure) {
    logError("任务执行失败: {0}", failure.what());
  } catch (...) {
    logException("任务执行失败");
  }
  running_ = false;
  readyAt_ = Time::unscaled() + postTaskWaitTime_;
}

void CoroutineTaskWorker::onFrame() {
  if (!queue_.empty() && Time::unscaled() >= readyAt_) RunNext();
}

void CoroutineTaskWorker::RunAllTasks() {
  while (!queue_.empty()) RunNext();
}

void CoroutineTaskWorker::StopAllTasks() {
  queue_.clear();
  readyAt_ = 0;
}

RoutineHandle StartCoroutineSimple::Run(Routine routine) {
  static Ref<Object> host;
  if (!host) host = Object::create("StartCoroutine Simple");
  return runRoutine(host, std::move(routine));
}
