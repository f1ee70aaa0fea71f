/*
 * Keeps the current date in now_, as the device's zone shows it, and moves it on by real time each
 * frame once loadTime is set. The static getters go through Singleton, which makes the component
 * at first use and settles a return from the background before it answers. A fetch sets now_ and
 * zoneAhead_ together, since CatchUp measures the next change of zone from the latter.
 */
#include "core/time/network_time.h"

#include <ctime>

#include "core/lasting.h"
#include "engine/base/stack.h"
#include "engine/run/app.h"
#include "engine/world/scenes.h"

REFLECT(NetworkTime) {}

// How far this device's zone is ahead of universal time. A flight or summer time moves it.
static double DeviceAhead() {
  tzset();  // else the system's library keeps the zone of the start
  const Date now = Date::universalNow();
  return now.toLocal() - now;
}

NetworkTime& NetworkTime::Singleton() {
  static Ref<NetworkTime> singleton;
  if (!singleton) singleton = MakeLasting<NetworkTime>("NetworkTime");
  singleton->CatchUp();
  return *singleton;
}

void NetworkTime::onWake() {
  now_ = Date::now();
  zoneAhead_ = DeviceAhead();
  loadTime = Scenes::active() == "Main";
  unloaded_ = Scenes::unloaded.add(this, [this](const std::string& scene) { loadTime = loadTime || scene == "Main"; });
}

void NetworkTime::onDestroy() { Scenes::unloaded.remove(unloaded_); }

void NetworkTime::onFrame() {
  if (loadTime) now_ = now_.plusSeconds(Time::realDelta());
}

void NetworkTime::onPause() {
  pauseStartTime = Time::real();
  logDebug("应用切换到后台");
}

// Those who hear of the return before this clock does ask it for the time, too.
void NetworkTime::CatchUp() {
  if (pauseStartTime == 0 || App::inBackground()) return;
  // Setting it back to 0 lets the absence count once, whether onResume or a getter comes first.
  const double away = Time::real() - std::exchange(pauseStartTime, 0);
  logDebug("应用在后台停留了: {0} 秒。进行离线计算", static_cast<float>(away));
  const double zoneMoved = DeviceAhead() - zoneAhead_;
  // The clock shows local time, so a change of zone moves it as well. After 600 s away and a
  // flight one hour east it goes on by 600 + 3600 = 4200 s.
  now_ = now_.plusSeconds(away + zoneMoved);
  zoneAhead_ += zoneMoved;
  logDebug("切换回来时间 {0}： {1}", object().name, static_cast<float>(away));
}

Date NetworkTime::GetDateTime() { return Singleton().now_; }
double NetworkTime::ZoneAhead() { return Singleton().zoneAhead_; }
Date NetworkTime::ToDay() { return GetDateTime().date(); }
int NetworkTime::GetDayOfWeek() { return GetDateTime().weekday(); }
// Sunday is 0 and Saturday 6, the two days that 6 divides.
bool NetworkTime::IsWeekend() { return GetDayOfWeek() % 6 == 0; }

void NetworkTime::AddHour(int hours) { Singleton().now_ = GetDateTime().plusTicks(hours * Date::hour); }

Task<> NetworkTime::FetchTimeFromSdk(Callback<void(Date)> onSuccess, Callback<void(const std::string&)> onError,
                                     int attempt) {
  logDebug("开始获取服务器时间");
  try {
    std::optional<Date> time = Date::now();
    if (attempt > 2) {
      logDebug("超时");
    } else {
      std::string text;
      if (askServer) text = co_await askServer();
      time = Date::parseHttp(text);
      if (!time) {
        onError(text.empty() ? "获取服务器时间失败：时间为空" : "获取服务器时间失败: " + text);
        co_return;
      }
    }
    Singleton().now_ = *time;
    Singleton().zoneAhead_ = DeviceAhead();
    // Called inside the try: what onSuccess throws ends in onError, though the clock has been set
    // by then.
    onSuccess(*time);
    Singleton().loadTime = true;
  } catch (const std::exception& failure) {
    onError(format("获取服务器时间失败: {0}\n{1}", failure.what(), stackOf(std::current_exception())));
  }
}
