#include "scenes/launcher.h"

#include "data/data_manager.h"
#include "data/player_daily_system.h"
#include "data/player_data.h"
#include "core/network_time.h"
#include "engine/assets/resources.h"
#include "engine/files/preferences.h"
#include "engine/run/app.h"
#include "engine/world/scenes.h"

REFLECT(Launcher) {}

static Ref<Launcher> first;
Ref<Launcher> Launcher::singleton() { return first; }
bool Launcher::loadAllPrefabEnd = false;
int Launcher::被性能限制同一帧最多进行N次思考 = 0;
std::string Launcher::loadingWhat;

namespace {
constexpr const char* dayKey = "DayTime";
}

void Launcher::onWake() {
  if (first) return object().destroy();  // the first one stays
  first = this;
  Scenes::keep(object());
  sceneName = Scenes::active();
  Scenes::loaded.add(this, &Launcher::OnSceneLoaded);
  Scenes::unloaded.add(this, &Launcher::OnSceneUnloaded);
  if (Object* managers = Resources::loadTemplate("Core/GameDontDestroyManagers")) managers->clone(&object());
  if (!App::desktop()) App::setTargetFrameRate(60);

  logDebug("<color=yellow>Launcher</color> 加载数据表");
  DataManager::Init();
  NewDayDataInit();
  run(LoadAllPrefab());
}

void Launcher::onDestroy() {
  Scenes::loaded.remove(this, &Launcher::OnSceneLoaded);
  Scenes::unloaded.remove(this, &Launcher::OnSceneUnloaded);
}

void Launcher::OnSceneLoaded(const std::string& scene) { sceneName = scene; }
void Launcher::OnSceneUnloaded(const std::string&) { Time::setScale(1); }  // slow motion ends with its scene

void Launcher::NewDayDataInit() {
  const Date now = NetworkTime::GetDateTime();
  const Date last = Date::parse(Preferences::getText(dayKey)).value_or(Date{});
  if (now.date() <= last.date()) return;  // a clock set back resets nothing
  Preferences::setText(dayKey, now.text());
  Preferences::flush();
  logDebug("<color=yellow>！！！   新的一天开始了    ！！！</color>");
  PlayerDailySystem::NewDay();
}

void Launcher::onFrame() {
  if (cd_.IfCountdownOverThenFlush()) NewDayDataInit();
}
