// What the player does to a workshop's queue, the same in every window that shows one. A refusal is told to him.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "core/time/time_left.h"

class Factory;
class FactoryOutputJob;
class FactoryOutputSO;
struct LevelConfig;

namespace ProductionQueue {

std::span<const LevelConfig> ReachedLevels(const Factory& factory);  // whose recipes it can make

// The queue as windows show it: its jobs, its empty places, and the one that is for sale.
struct Slot {
  std::shared_ptr<FactoryOutputJob> job;
  bool owned = true;
};
std::vector<Slot> Slots(const Factory& factory);

// For new jobs. Finished ones count as free, because making harvests first.
int Places(const Factory& factory);
int Affordable(const FactoryOutputSO& recipe, int places);

// Pays the inputs and queues, up to the first refusal. Answers how many it were. It always tries one, and so tells the
// player why "all that I can afford" is none.
int Queue(Factory& factory, const FactoryOutputSO& recipe, int count = 1);
void Cancel(std::shared_ptr<FactoryOutputJob> job, Callback<void()> cancelled);       // the inputs come back
void AskToCancel(std::shared_ptr<FactoryOutputJob> job, Callback<void()> cancelled);  // asks if it is being worked at

int SlotPrice(const Factory& factory);  // in 补天石
bool BuySlot(Factory& factory);

float WorkSpeed(const Factory& factory);  // 1 without a worker
TimeLeft TimeOf(const FactoryOutputJob& job);
void OfferSpeedUp(std::shared_ptr<FactoryOutputJob> job);

}  // namespace ProductionQueue
