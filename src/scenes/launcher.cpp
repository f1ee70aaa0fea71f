/*
 * Keeps one launcher alive across scenes and drives the start of a game from it. On waking it
 * listens for scenes, clones the lasting managers and begins loading: tables first, then the look
 * at the day, then the templates. After that, scene changes and a countdown in onFrame bring it
 * back to NewDayDataInit, which acts when the date is known and the day has turned.
 */
#include "scenes/launcher.h"

#include "core/developer.h"
#include "core/per_game.h"
#include "core/time/calendar.h"
#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "data/saves/player_data.h"
#include "data/tables/data_manager.h"
#include "engine/assets/resources.h"
#include "engine/run/app.h"
#include "engine/world/scenes.h"

REFLECT(Launcher) {}
REFLECT(OnlySceneNeedObject) {}

static Ref<Launcher> first;
Ref<Launcher> Launcher::singleton() { return first; }
bool Launcher::loadAllPrefabEnd = false;
int Launcher::被性能限制同一帧最多进行N次思考 = 0;
std::string Launcher::loadingWhat;

namespace {
PerGame<bool> tablesLoaded;
PerGame<Date> dayLookedAt;

// Rows are held by pointer, so the tables are read once. False when they were there already.
bool LoadTables() {
  if (std::exchange(*tablesLoaded, true)) return false;
  DataManager::Init();
  return true;
}
}  // namespace

void Launcher::onWake() {
  isDebug = developerBuild;
  // A second launcher leaves before it has subscribed to anything or cloned the managers again.
  if (first) return object().destroy();  // the first one stays
  first = this;
  Scenes::keep(object());
  sceneName = Scenes::active();
  Scenes::loaded.add(this, &Launcher::OnSceneLoaded);
  Scenes::unloaded.add(this, &Launcher::OnSceneUnloaded);
  if (Object* managers = Resources::loadTemplate("Core/GameDontDestroyManagers")) managers->clone(&object());
  isPC = App::desktop();
  if (!isPC) App::setTargetFrameRate(60);
  run(AsyncDataPrefab());
}

Routine Launcher::AsyncDataPrefab() {
  isInit = true;
  logDebug("<color=yellow>Launcher</color> 加载数据表");
  LoadTables();
  guarded("the first look at the day", [this] { NewDayDataInit(); });
  co_await LoadAllPrefab();
}

Task<> Launcher::NetInit() { return PlayerItemData::Init(); }

void Launcher::onDestroy() {
  Scenes::loaded.remove(this, &Launcher::OnSceneLoaded);
  Scenes::unloaded.remove(this, &Launcher::OnSceneUnloaded);
  // A duplicate on its way out finds another launcher in `first` and leaves the flags alone.
  if (!first || first == this) isInit = loadAllPrefabEnd = IsSceneBeingUnloaded = false;  // the game ends with it
}

void Launcher::OnSceneLoaded(const std::string& scene) {
  sceneName = scene;
  NewDayDataInit();  // the title screen has put it off
}

void Launcher::OnSceneUnloaded(const std::string&) {
  IsSceneBeingUnloaded = true;
  Time::setScale(1);  // slow motion ends with its scene
}

void Launcher::NewDayDataInit() {
  if (!DateIsKnown() || !DayHasTurned()) return;
  logDebug("<color=yellow>！！！   新的一天开始了    ！！！</color>");
  PlayerDailySystem::NewDay();
}

void Launcher::onFrame() {
  if (!cd_.IfCountdownOverThenFlush() || !DateIsKnown()) return;
  const Date today = NetworkTime::GetDateTime().date();
  // Storing today's date in the same step lets one check for each date through. At midnight from
  // the 3rd to the 4th, the first check on the 4th finds the 3rd stored and calls; later ones find
  // the 4th.
  if (std::exchange(*dayLookedAt, today) != today) NewDayDataInit();
}

void OnlySceneNeedObject::onWake() {
  // LoadTables is true for its first caller in a game, so the templates are not begun twice.
  if (LoadTables()) runRoutine(nullptr, Launcher::LoadAllPrefab());  // nobody begins it again if the scene ends early
}
