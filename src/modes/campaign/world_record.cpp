/*
 * Reads and changes the campaign's saved record, which is a set of nested tables keyed by
 * difficulty, world and level. Private accessors hand out references into those tables, and the
 * public readers and writers share them, so both create missing entries alike. Writers raise
 * OnUpdate after the change, so that what gets saved is the new state. Reading the daily counters
 * first passes through TurnDay, which clears them on a new day.
 */
#include "modes/campaign/world_record.h"

#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "modes/campaign/world_system.h"

namespace {

// Finds the entry or makes an empty one (0, false or an empty table) and returns a reference into
// the table, so callers can write through it. Enum keys are stored as their number.
template <class V>
V& Entry(BDictionary<int, V>& table, auto key) {
  return table.Get(static_cast<int>(key), [] { return V{}; });
}

}  // namespace

// ---- stars and progress -------------------------------------------------------------------------------------------

WorldStarCollectBD& WorldSystemESData::GetStarCollectBD(难度 nowNanDu, int worldId) {
  // Asking for one difficulty makes the entries of both.
  for (难度 difficulty : {难度::普通, 难度::困难}) Entry(starCollectBD, difficulty);
  return Entry(Entry(starCollectBD, nowNanDu).worldStarCountBD, worldId);
}

int& WorldSystemESData::StarsOf(难度 difficulty, int worldId, int level) {
  return Entry(GetStarCollectBD(difficulty, worldId).levelStartCountBD, level);
}

void WorldSystemESData::UpdateStar(难度 nowNanDu, int worldId, int level, int starCount) {
  // A replay with 1 star after one with 3 leaves 3 stored.
  UpdateStarNoCheck(nowNanDu, worldId, level, std::max(starCount, GetLevelStar(nowNanDu, worldId, level)));
}

void WorldSystemESData::UpdateStarNoCheck(难度 nowNanDu, int worldId, int level, int starCount) {
  StarsOf(nowNanDu, worldId, level) = starCount;
  OnUpdate();
}

DifficultyNowLevel& WorldSystemESData::GetNowLevelBD(难度 select) { return Entry(nowLevelBD, select); }

void WorldSystemESData::UpdateNowLevel(难度 nowNanDu, int worldId, int level) {
  // The world is compared before the level: 3-1 replaces 2-9, while winning 2-3 again after 2-5
  // changes nothing and raises no update.
  if (LevelPlace{worldId, level} > GetNowLevelBD(nowNanDu).place()) UpdateNowLevelNoCheck(nowNanDu, worldId, level);
}

void WorldSystemESData::UpdateNowLevelNoCheck(难度 nowNanDu, int worldId, int level) {
  GetNowLevelBD(nowNanDu) = {worldId, level};
  OnUpdate();
}

// ---- seen and claimed ---------------------------------------------------------------------------------------------

bool& WorldSystemESData::SpecialPlot(int worldId, int level) {
  return Entry(Entry(specialPlotBD, worldId).specialPlotList, level);
}

void WorldSystemESData::UpdateSpecialPlotSaveData(int worldId, int level, bool update) {
  SpecialPlot(worldId, level) = update;
  OnUpdate();
}

std::vector<int>& WorldSystemESData::GetStarAwardLogSaveData(难度 difficulty, int worldId) {
  return Entry(Entry(starAwardLog, difficulty).StarAwardLogBd, worldId);
}

void WorldSystemESData::UpdateStarAwardLogSaveData(难度 difficulty, int worldId, int 领取记录) {
  std::vector<int>& claimed = GetStarAwardLogSaveData(difficulty, worldId);
  // A third already claimed is neither stored twice nor saved again.
  if (std::ranges::count(claimed, 领取记录)) return;
  claimed.push_back(领取记录);
  OnUpdate();
}

// The reference points into a vector that may move when another task is added, so use it at once
// and do not keep it.
WorldLevelAndCompleted& WorldSystemESData::TaskAt(难度 difficulty, int worldId, int level) {
  auto& tasks = Entry(worldTaskBD, difficulty);
  for (WorldLevelAndCompleted& task : tasks)
    if (task.worldId == worldId && task.level == level) return task;
  return tasks.emplace_back(WorldLevelAndCompleted{worldId, level});
}

bool WorldSystemESData::GetWorldTaskIsReceive(难度 difficulty, int worldId, int level) {
  return TaskAt(difficulty, worldId, level).isReceive;
}

void WorldSystemESData::UpdateWorldTaskIsReceive(难度 difficulty, int worldId, int level, bool isReceive) {
  TaskAt(difficulty, worldId, level).isReceive = isReceive;
  OnUpdate();
}

// ---- today --------------------------------------------------------------------------------------------------------

bool WorldSystemESData::CheckToDay() const {
  return NetworkTime::GetDateTime().dayOfYear() != Happened(LastTime).dayOfYear();
}

// The counters share one stamp, so whichever is touched first on a new day must clear both.
void WorldSystemESData::TurnDay() {
  if (!CheckToDay()) return;
  BuyCount = 0;
  ToDayHardBattleCountBd.Clear();
  LastTime = UnixNow();
  OnUpdate();
}

int& WorldSystemESData::UsedAttempts(int worldId, int level) {
  // Yesterday's attempts must be gone before the entry is looked up.
  TurnDay();
  return Entry(Entry(ToDayHardBattleCountBd, worldId).HardBattleCountBd, level);
}

int WorldSystemESData::GetHardCount(int worldId, int level) {
  const int used = UsedAttempts(worldId, level);
  OnUpdate();
  // With a hardCount of 3 and 1 attempt used, 2 are left.
  return WorldSystem::singleton()->WorldLevelSo->hardCount - used;
}

void WorldSystemESData::UseHardCount(int worldId, int level) {
  // GetHardCount has already turned the day, so the attempt counts for today. With none left,
  // nothing more is added.
  if (GetHardCount(worldId, level) > 0) ++UsedAttempts(worldId, level);
  LastTime = UnixNow();
  OnUpdate();
}

int WorldSystemESData::GetBuyCount() {
  TurnDay();
  return BuyCount;
}

void WorldSystemESData::BuyXingDongLi() {
  // Goes through GetBuyCount and not the bare field: after 4 purchases yesterday, the first one
  // today gives 1, not 5.
  BuyCount = GetBuyCount() + 1;
  LastTime = UnixNow();
  OnUpdate();
}

void WorldSystemESData::SetLastTime() {
  // Stamina has a stamp of its own; moving it does not touch LastTime, on which the daily counters
  // depend.
  tiLiLastTime = UnixNow();
  OnUpdate();
}
