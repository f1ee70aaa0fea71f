/*
 * Picks random moments for the game to be killed and checks afterwards that older progress has
 * survived. Strikes samples four marks during play and raises owed_ to those more than three
 * seconds old; CheckSurvivors compares a fresh reading with owed_.
 */
#include "fate.h"

#include "finger.h"
#include "modes/campaign/world_system.h"
#include "plans.h"

namespace {

constexpr double timeToSave = 3;
constexpr const char* markNames[] = {"the tutorial", "the stone's level", "the campaign", "the hard campaign"};

int Progress(难度 difficulty) {
  // World 3, level 7 gives 307; the order holds while levels stay below 100.
  const LevelPlace place = WorldSystem::singleton()->GetLastCompletedLevel(difficulty);
  return place.worldId * 100 + place.level;
}

}  // namespace

Fate::Marks Fate::Read() { return {Regular::IsTaught(), Plans::Level(), Progress(难度::普通), Progress(难度::困难)}; }

void Fate::Draw(double played) { next_ = played + chance_.next(30, 600); }

bool Fate::Strikes(double played) {
  if (Regular::IsInGame()) seen_.emplace_back(Time::unscaled(), Read());
  for (; !seen_.empty() && seen_.front().first < Time::unscaled() - timeToSave; seen_.pop_front())
    for (size_t i = 0; i < owed_.size(); ++i) owed_[i] = std::max(owed_[i], seen_.front().second[i]);
  if (played < next_) return false;
  // Samples too young to be owed are forgotten, since the kill may lose them.
  seen_.clear();
  Draw(played);
  return true;
}

void Fate::CheckSurvivors() {
  const Marks now = Read();
  for (size_t i = 0; i < now.size(); ++i)
    if (now[i] < owed_[i]) throw Failure(format("{0} fell back from {1} to {2}", markNames[i], owed_[i], now[i]));
}
