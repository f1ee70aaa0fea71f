/*
 * Holds the rules of a workshop's queue as free functions that keep no state of their own:
 * everything is read from the factory and its saved data. Windows draw from Slots, Places and
 * TimeOf, and act through Queue, Cancel and BuySlot, which check their conditions again before
 * they change anything.
 */
#include "ui/buildings/workshops/production_queue.h"

#include "buildings/factory.h"
#include "engine/draw/picture.h"
#include "ui/buildings/speed_up_canvas.h"
#include "ui/buildings/workshops/cancel_job_canvas.h"
#include "ui/kit/asking.h"
#include "world/work/worker.h"

namespace ProductionQueue {

std::span<const LevelConfig> ReachedLevels(const Factory& factory) {
  // Capped because first() must not reach past the end: at level 5 with a highest level of 4, four
  // entries are taken.
  return std::span(factory.levelConfig).first(static_cast<size_t>(std::min(factory.level(), factory.MaxLevel())));
}

static bool HasSlotForSale(const Factory& factory) { return factory.esdata->jobMaxCount < factory.OutputMaxCount; }

std::vector<Slot> Slots(const Factory& factory) {
  std::vector<Slot> slots;
  for (const auto& job : factory.esdata->jobs) slots.push_back({job});
  while (std::ssize(slots) < factory.esdata->jobMaxCount) slots.emplace_back();
  // With 2 jobs, 3 owned places and a limit of 5, the result is two jobs, one empty place and one
  // for sale.
  if (HasSlotForSale(factory)) slots.push_back({.job = nullptr, .owned = false});
  return slots;
}

int Places(const Factory& factory) {
  const auto waiting = std::ranges::count_if(factory.esdata->jobs, &FactoryOutputJob::CanWork);
  return std::max(factory.esdata->jobMaxCount - static_cast<int>(waiting), 0);
}

int Affordable(const FactoryOutputSO& recipe, int places) { return Cost(recipe.Input).TimesAffordable(places); }

static bool QueueOne(Factory& factory, const FactoryOutputSO& recipe) {
  // Finished jobs count here too, unlike in Places, so harvest before queueing. The check precedes
  // the payment, and a full queue costs nothing.
  if (std::ssize(factory.esdata->jobs) >= factory.esdata->jobMaxCount) return Refuse("生产队列已满");
  if (!PayOrTell(recipe.Input)) return false;
  factory.AddJob(recipe);
  return true;
}

int Queue(Factory& factory, const FactoryOutputSO& recipe, int count) {
  int queued = 0;
  while (queued < std::max(count, 1) && QueueOne(factory, recipe)) ++queued;
  return queued;
}

void Cancel(std::shared_ptr<FactoryOutputJob> job, Callback<void()> cancelled) {
  if (!job || !job->CanWork()) return;
  job->selfFactory->RemoveOutput(*job);
  job->selfFactory->Save();
  cancelled();
}

void AskToCancel(std::shared_ptr<FactoryOutputJob> job, Callback<void()> cancelled) {
  if (job && job->CanWork() && job->selfFactory->HasJob() == job.get())
    CancelJobCanvas::Present(CanvasType::PopUpPanel, job);
  else
    Cancel(job, cancelled);
}

// With 2 places the next costs 2 * 150 - 150 = 150, with 3 it costs 300.
int SlotPrice(const Factory& factory) { return factory.esdata->jobMaxCount * 150 - 150; }

bool BuySlot(Factory& factory) {
  if (!HasSlotForSale(factory) || !PayOrTell(Cost("补天石", SlotPrice(factory)))) return false;
  factory.AddJobMaxCount();
  return true;
}

float WorkSpeed(const Factory& factory) {
  const Worker* worker = factory.WorkerOf(0);
  return worker ? worker->WorkRate(*factory.workingSpaces[0]) : 1;
}

TimeLeft TimeOf(const FactoryOutputJob& job) {
  return {job.workMaxTime - job.doWorkTimer(), job.workMaxTime, WorkSpeed(*job.selfFactory)};
}

void OfferSpeedUp(std::shared_ptr<FactoryOutputJob> job) {
  if (!job || !job->CanWork()) return;
  const auto left = [job] {
    const auto& queue = job->selfFactory->esdata->jobs;
    // The job may leave the queue while the offer is open; the captured pointer keeps it alive,
    // and no time is left then.
    return std::ranges::count(queue, job) ? TimeOf(*job) : TimeLeft{};
  };
  // Turns waiting time into work: at speed 1.5, 60 seconds are worth 90.
  const auto hurry = [job](float seconds) { job->SpeedUpBuilding(TimeOf(*job).Speed() * seconds); };
  SpeedUpCanvas::Offer(job->outputSO->icon, "生产加速", {job->selfFactory, left}, {job->selfFactory, hurry});
}

}  // namespace ProductionQueue
