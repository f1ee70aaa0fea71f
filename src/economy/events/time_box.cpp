/*
 * Lets one box at a time appear on the map once the saved waiting time is over. onFrame starts a
 * checking routine when no box is held and the main scene is active; the routine creates the box
 * and ends. Init draws and saves a place for a new box or takes the saved one, so the box stands
 * there again after a restart. Opening grants the content, restarts the wait and forgets the
 * place.
 */
#include "economy/events/time_box.h"

#include "buildings/land/game_block.h"
#include "core/time/calendar.h"
#include "data/saves/player_data.h"
#include "data/tables/game_config.h"
#include "economy/draws/time_box_so.h"
#include "economy/draws/windows/time_box_reward_canvas.h"
#include "engine/assets/resources.h"
#include "engine/draw/sprite.h"
#include "engine/world/scenes.h"
#include "world/map/main_map.h"

namespace {

std::string Key(std::string_view suffix) { return format("{0}{1}", TimeBoxManager::saveKey, suffix); }
void CountFromNow() { PlayerData::SavePrefsInt(TimeBoxManager::saveKey, UnixNow()); }
bool BoxStands() { return PlayerData::GetPrefabsBool(Key("has")); }

void KeepPlace(Vec3 place) {
  PlayerData::SavePrefsFloat(Key("x"), place.x);
  PlayerData::SavePrefsFloat(Key("y"), place.y);
  PlayerData::SavePrefsFloat(Key("z"), place.z);
  // Set last, when the coordinates it vouches for are written.
  PlayerData::SavePrefabsBool(Key("has"), true);
}

Vec3 KeptPlace() {
  return {PlayerData::GetPrefsFloat(Key("x")), PlayerData::GetPrefsFloat(Key("y")),
          PlayerData::GetPrefsFloat(Key("z"))};
}

}  // namespace

REFLECT(TimeBox) { AUTHORED(_timeBoxSingletonSo, _sortingGroup, _spriteRenderer); }

TimeBox* TimeBox::Init(TimeBoxData& timeBoxData) {
  if (!BoxStands()) {
    timeBoxData.position = GameBlockManager::singleton()->CurrentDangerousArea()->GetRandomCentorWorldPos();
    KeepPlace(timeBoxData.position);
  }
  object().setPosition(timeBoxData.position);
  _sortingGroup->order = GameConfig::OrderAt(_spriteRenderer->object().position().y);
  return this;
}

bool TimeBox::EnterInteraction() {
  logDebug("宝箱点击");
  TimeBoxRewardCanvas::OpenBox(*_timeBoxSingletonSo);
  TimeBoxManager::singleton()->OnTimeBoxClick(this);
  // Must be saved before the next onFrame, which can start a routine that reads the time once.
  CountFromNow();
  PlayerData::SavePrefabsBool(Key("has"), false);
  object().destroy();
  return true;
}

REFLECT(TimeBoxManager) { AUTHORED(timeBoxPrefab, _timeBoxSingletonSo); }

void TimeBoxManager::onStart() { InitTimeBox(); }

void TimeBoxManager::InitTimeBox() {
  // A new player waits the full interval for the first box.
  if (!Preferences::has(saveKey)) CountFromNow();
}

void TimeBoxManager::onFrame() {
  std::erase_if(TimeBoxes, [](const Ref<TimeBox>& box) { return !box || !box->object().active(); });
  if (TimeBoxes.empty() && !检测协程.running() && Scenes::active() == "Main") 检测协程 = run(每过一段时间检测());
}

void TimeBoxManager::OnTimeBoxClick(TimeBox* timeBox) { std::erase(TimeBoxes, Ref<TimeBox>(timeBox)); }

// Ends as soon as a box stands: one that is opened at once must not find the old due time still waiting.
Routine TimeBoxManager::每过一段时间检测() {
  // A saved box has its due time behind it, as the time is not set anew while the box stands, and
  // so it returns without a further wait.
  const int64_t due = HappenedAt(PlayerData::GetPrefsInt(saveKey)) + _timeBoxSingletonSo->每隔多久刷新一次;
  for (;;) {
    if (MainMap::singleton() && UnixNow() >= due) co_await InstanceTimeBox(CreateTimeBoxData());
    // After a failed load the list is still empty, and the check repeats in 2 seconds.
    if (!TimeBoxes.empty()) co_return;
    co_await seconds(2);
  }
}

// The zero vector is a filler: Init draws a place when no box is saved.
TimeBoxData TimeBoxManager::CreateTimeBoxData() { return {BoxStands() ? KeptPlace() : Vec3{}}; }

Routine TimeBoxManager::InstanceTimeBox(TimeBoxData timeBoxData) {
  logDebug("创建一个宝箱");
  if (!timeBoxPrefab) timeBoxPrefab = co_await Resources::loadTemplateAsync(prefabPath);
  if (!timeBoxPrefab) co_return logError("Failed to load prefab: {0}", prefabPath);
  if (const auto box = timeBoxPrefab->clone(&MainMap::singleton()->object())->get<TimeBox>())
    TimeBoxes.push_back(box->Init(timeBoxData));
}
