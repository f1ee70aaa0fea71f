/*
 * Keeps the campaign's running state: the loaded record, the chosen difficulty, level and world,
 * and the refilling of stamina. What may be fought next is not stored but worked out on each call
 * from the last level won and the table of level rows. Scene changes start here too, and they read
 * the chosen state, so difficulty and level must be set before GoToFight. Changes to the record
 * save themselves through its OnUpdate.
 */
#include "modes/campaign/world_system.h"

#include "core/time/calendar.h"
#include "data/items/player_item_data.h"
#include "data/items/rewards.h"
#include "data/saves/player_data.h"
#include "engine/draw/picture.h"
#include "engine/figures/figure_data.h"
#include "engine/world/scenes.h"
#include "modes/campaign/world_map.h"
#include "notices/reward_notice.h"
#include "scenes/loading.h"
#include "sect/kingdom_manager.h"

REFLECT(WorldLevelSO) {
  AUTHORED(skeletonDataAssetClasses, 消耗物品, inItCount, 回复速度, maxUpCount, addCount, 战斗消耗, hardCount,
           世界地图名字List, hardWorldId, hardLevel, 行动力购买列表, 特殊剧情点名字, 主线任务);
}
REFLECT(WorldSystem) { AUTHORED(WorldLevelSo); }

namespace {

constexpr std::string_view mapScene = "World_S";

bool IsOf(const WorldLevelConfig& row, 难度 difficulty, int worldId) {
  return row.difficulty == static_cast<int>(difficulty) && row.worldId == worldId;
}

int CountLevels(难度 difficulty, int worldId) {
  return static_cast<int>(std::ranges::count_if(WorldSystem::WorldLevelConfigs,
                                                [=](const auto& row) { return IsOf(row, difficulty, worldId); }));
}

}  // namespace

void WorldSystem::onWake() {
  auto stored = PlayerData::ES3Load<WorldSystemESData>(key, fileName);
  if (stored) {
    esData = std::move(*stored);
  } else if (PlayerData::ES3KeyExists(key, fileName)) {  // unreadable
    esData.SetLastTime();
    PlayerItemData::AddCount(StaminaItem(), WorldLevelSo->inItCount, true);
  }
  // Attached last, because moving the loaded record in replaces the callback as well.
  esData.OnUpdate = {this, &Self::Save};
}

void WorldSystem::Save() { PlayerData::ES3SaveAsync(this, key, esData, fileName); }

void WorldSystem::SetNowDifficulty(难度 difficulty) {
  nowDifficulty = difficulty;
  // Raised after the change, so listeners that redraw already read the new difficulty.
  OnDifficultyUpdate();
}

// Keeps the row's number and not its address; the ID must therefore be numeric.
void WorldSystem::SetWorldLevelConfig(const WorldLevelConfig& row) { nowId = parseInt(row.ID).value(); }

// ---- look-ups -----------------------------------------------------------------------------------------------------

const WorldLevelConfig* WorldSystem::GetWorldLevelConfig(int worldID, int level) const {
  return GetWorldLevelConfig(nowDifficulty, {worldID, level});
}

const WorldLevelConfig* WorldSystem::GetWorldLevelConfig(难度 difficulty, LevelPlace place) {
  for (const WorldLevelConfig& row : WorldLevelConfigs)
    if (IsOf(row, difficulty, place.worldId) && row.level == place.level) return &row;
  return nullptr;
}

// World 1 is names[0]; a number outside the list gives an empty name.
std::string WorldSystem::GetWorldName(int worldId) const {
  const auto& names = WorldLevelSo->世界地图名字List;
  return worldId >= 1 && worldId <= std::ssize(names) ? names[static_cast<size_t>(worldId - 1)] : "";
}

FigureData* WorldSystem::GetSkeletonDataAsset(std::string_view name) const {
  for (const MySkeletonDataAssetClass& entry : WorldLevelSo->skeletonDataAssetClasses)
    if (entry.characterName == name) return entry.characterSkeletonDataAsset;
  return nullptr;
}

// ---- stamina ------------------------------------------------------------------------------------------------------

int WorldSystem::GetXingDongLiMax() {
  // The last level seen is kept, so the limit also holds in scenes that have no KingdomManager.
  if (const auto sect = KingdomManager::singleton()) cacheLevel = sect->kingdomMgrData.声望.level;
  // With 100 to begin with and 10 for each further level, a sect of level 5 may hold 140; level 0
  // counts like level 1.
  return WorldLevelSo->inItCount + std::max(cacheLevel - 1, 0) * WorldLevelSo->maxUpCount;
}

int WorldSystem::AddTiLi(int count) {
  // With a limit of 140 and 135 held, 10 points become 5. Above the limit the room is negative,
  // and the next line then leaves the stock alone. The result is what was really added.
  count = std::min(count, GetXingDongLiMax() - PlayerItemData::GetCount(StaminaItem()));
  if (count <= 0) return 0;
  PlayerItemData::AddCount(StaminaItem(), count, true);
  logDebug("获得体力:{0}点", count);
  return count;
}

void WorldSystem::UseTiLi(int count) {
  const int held = PlayerItemData::GetCount(StaminaItem());
  // Takes no more than is held, so a short stock ends at 0. Whether it suffices is for CheckTiLi
  // to say beforehand; both use PriceOf and so agree on the cost.
  if (held >= 0) PlayerItemData::SubCount(StaminaItem(), std::min(held, PriceOf(count)), true);
}

bool WorldSystem::CheckTiLi(int needCount) const {
  return PlayerItemData::GetCount(StaminaItem()) >= PriceOf(needCount);
}

void WorldSystem::OfflineTiLi() {
  const int interval = WorldLevelSo->回复速度;
  const int64_t away = UnixNow() - esData.tiLiLastTime;
  // An hour away at 300 seconds a point is worth 12 points, before the limit in AddTiLi. An
  // interval of 0 grants nothing and must not reach the division; a clock set back gives a
  // negative count, which AddTiLi ignores.
  logDebug("获得离线体力:{0}点", AddTiLi(interval > 0 ? static_cast<int>(away / interval) : 0));
  esData.SetLastTime();
  当前时间 = 0;
}

// Several points are due at once after a time in the background.
void WorldSystem::onFrame() {
  // Absence is measured against the stored stamp, so nothing is counted until the date is known.
  if (!DateIsKnown()) return;
  if (!std::exchange(absencePaid_, true)) OfflineTiLi();

  const auto interval = static_cast<float>(WorldLevelSo->回复速度);
  当前时间 += std::max(Time::delta(), Time::unscaledDelta());  // a battle may hurry it, but not hold it up
  if (interval <= 0 || 当前时间 < interval) return;
  AddTiLi(toInt(当前时间 / interval));
  // Moved on even when stamina was full and nothing was added, so time spent at the limit is not
  // saved up.
  esData.SetLastTime();
  // After 650 seconds at an interval of 300, 2 points were due and 50 seconds carry over.
  当前时间 = std::fmod(当前时间, interval);
}

// ---- progress -----------------------------------------------------------------------------------------------------

WorldSystem::Stars WorldSystem::CountStars(难度 difficulty, int worldId) {
  // Three stars for each row of this world and difficulty: 10 levels make 30.
  Stars stars{.possible = 3 * CountLevels(difficulty, worldId)};
  for (int count : esData.GetStarCollectBD(difficulty, worldId).levelStartCountBD.ValueList()) stars.earned += count;
  return stars;
}

int WorldSystem::GetLevelStar(const WorldLevelConfig& row) {
  return esData.GetLevelStar(nowDifficulty, row.worldId, row.level);
}

LevelPlace WorldSystem::GetLastLevel(难度 selectDifficulty) {
  return GetNextLevel(selectDifficulty, GetLastCompletedLevel(selectDifficulty));
}

// After 1-3 comes 1-4, after the last level of world 1 comes 2-1, and at the very end the place
// stays as it is. A fresh record at 1-0 leads to 1-1. Levels must be numbered without gaps, since
// any later row is taken as proof that level + 1 exists.
LevelPlace WorldSystem::GetNextLevel(难度 selectDifficulty, LevelPlace from) {
  const auto later = [&](const auto& row) {
    return IsOf(row, selectDifficulty, from.worldId) && row.level > from.level;
  };
  const auto inNextWorld = [&](const auto& row) { return row.worldId == from.worldId + 1 && row.level > 0; };
  if (std::ranges::any_of(WorldLevelConfigs, later)) return {from.worldId, from.level + 1};
  if (std::ranges::any_of(WorldLevelConfigs, inNextWorld)) return {from.worldId + 1, 1};
  return from;
}

// How far the first place lies beyond the second. With 10 levels in a world, 3-2 against 1-8 gives
// 2 - 8 + 10 + 10 = 14. The first place must not be in an earlier world, or only the level numbers
// are compared.
int WorldSystem::CountWorldLevel(int worldId1, int level1, int worldId2, int level2, 难度 difficulty) {
  int count = level1 - level2;
  for (int world = worldId2; world < worldId1; ++world) count += CountLevels(difficulty, world);
  return count;
}

bool WorldSystem::CheckIsOpenHard() {
  return GetLastCompletedLevel(难度::普通) >= LevelPlace{WorldLevelSo->hardWorldId, WorldLevelSo->hardLevel};
}

bool WorldSystem::CheckHardCanFight(int worldId, int level, std::string& tips) {
  // The text is also the answer: empty means the level may be fought, so whatever the caller left
  // in it has to go first.
  tips.clear();
  if (!CheckIsOpenHard())
    tips = format("完成普通关卡{0}-{1}后解锁困难模式", WorldLevelSo->hardWorldId, WorldLevelSo->hardLevel);
  else if (esData.GetLevelStar(难度::普通, worldId, level) < 1)
    tips = format("请先完成普通关卡{0}-{1}解锁该关卡", worldId, level);
  return tips.empty();
}

// More than a question: in the hard difficulty each call uses up one of today's attempts at the
// chosen level, as long as any are left.
bool WorldSystem::CheckIsHard() {
  const WorldLevelConfig* row = NowWorldLevelConfig();
  if (IsHard() && row) esData.UseHardCount(row->worldId, row->level);
  return IsHard();
}

// ---- scenes -------------------------------------------------------------------------------------------------------

bool WorldSystem::HasScene(std::string_view sceneName) { return Scenes::exists(sceneName); }

bool WorldSystem::IsWorldMap(std::string_view sceneName) {
  // The rest of the name must be a number, and "World_Fight_S3" already fails on the prefix.
  return sceneName.starts_with(mapScene) && parseInt(sceneName.substr(mapScene.size()));
}

void WorldSystem::GoToMap(int mapNum, int maxSteps) {
  const auto sceneOf = [](int world) { return format("{0}{1}", mapScene, world); };
  // Must come before NowWorldId changes, because the placing reads it for the map still on show.
  if (const auto map = WorldMapManager::singleton()) map->SetKindomBodyPosition();
  NowWorldId = mapNum;
  if (Scenes::active() == sceneOf(mapNum)) return;
  // Falls back to earlier worlds while a scene is lacking: for map 5 and 3 steps it tries 5, 4 and
  // 3. NowWorldId keeps the number that was asked for.
  for (int world = mapNum; world >= 1 && mapNum - world < maxSteps; --world)
    if (HasScene(sceneOf(world))) return Loading::LoadScene(sceneOf(world));
  logWarning("未找到有效场景，退出循环！");
}

void WorldSystem::GoToNewestMap() {
  if (!CheckIsOpenHard()) SetNowDifficulty(难度::普通);  // anybody may look at the hard levels
  GoToMap(GetLastLevel(nowDifficulty).worldId);
}

void WorldSystem::GoToFight(const Team& team) {
  // The team is stored and the event raised even if no row or scene is found and no loading
  // follows.
  SetTeam(team);
  OnGoToFight();
  const WorldLevelConfig* row = NowWorldLevelConfig();
  if (!row) return;
  if (const std::string scene = format("World_Fight_S{0}", row->worldId); HasScene(scene)) Loading::LoadScene(scene);
}

// ---- story tasks --------------------------------------------------------------------------------------------------

const WorldLevelTask* WorldSystem::TaskAt(int index) const {
  // Accepts the -1 with which GetNowWorldLevelTaskFormIndex says that nothing is left; any other
  // index must lie within the list.
  return index < 0 ? nullptr : &WorldLevelSo->主线任务[static_cast<size_t>(index)];
}

bool WorldSystem::IsReceived(const WorldLevelTask& task) {
  return esData.GetWorldTaskIsReceive(task.difficulty, task.worldId, task.level);
}

bool WorldSystem::CheckWorldLevelTaskIsComplete(const WorldLevelTask& task) {
  return GetLastCompletedLevel(task.difficulty) >= LevelPlace{task.worldId, task.level};
}

int WorldSystem::GetNowWorldLevelTaskFormIndex() {
  for (int index = 0; const WorldLevelTask& task : WorldLevelSo->主线任务) {
    // Stops at the first task that is unfinished or unpaid, so one that is won but not claimed
    // holds back those after it.
    if (!CheckWorldLevelTaskIsComplete(task) || !IsReceived(task)) return index;
    ++index;
  }
  return -1;
}

void WorldSystem::WorldLevelTaskReceiveAward(const WorldLevelTask& task) {
  // Asking again after the reward was received grants nothing.
  if (!CheckWorldLevelTaskIsComplete(task) || IsReceived(task)) return;
  // The mark of receipt is left to Grant's callback and not set beforehand.
  Rewards::Grant(task.awardList,
                 [&] { esData.UpdateWorldTaskIsReceive(task.difficulty, task.worldId, task.level, true); });
  OnRewardGranted(task.title, task.awardList);
}
