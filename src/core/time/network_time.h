// The game's own clock: today, now, and how long the player was away. It starts from the device's time, takes the
// server's when that arrives, and goes on in real time whatever the time scale says, in the background too.
#pragma once

#include <string>

#include "core/game.h"
#include "engine/base/date.h"
#include "engine/run/task.h"

class NetworkTime : public Component {
  CLASS(NetworkTime, Component)
 public:
  static Date GetDateTime();
  static double ZoneAhead();  // seconds that this clock is ahead of universal time
  static Date ToDay();        // at midnight
  static int GetDayOfWeek();  // Sunday is 0
  static bool IsWeekend();
  static void AddHour(int hours);
  static bool IsLoadTime() { return taskRunning && Singleton().loadTime; }
  static void ClearCallbacks() {}  // each fetch carries its own, so none is left to clear

  // One attempt to take the server's time. From the third attempt on the device's own time will do.
  static Task<> FetchTimeFromSdk(Callback<void(Date)> onSuccess, Callback<void(const std::string&)> onError,
                                 int attempt);
  // How the server is asked: the text of its Date header, empty when it sent none. The online services enter it.
  static inline Callback<Task<std::string>()> askServer;

  void onWake() override;
  void onFrame() override;
  void onPause() override;
  void onResume() override { CatchUp(); }
  void onDestroy() override;

 private:
  static NetworkTime& Singleton();
  void CatchUp();

  static constexpr bool taskRunning = false;  // fetches are not tracked: ask DateIsKnown(), not IsLoadTime()

  Date now_;
  double pauseStartTime = 0;  // 0: here all the time
  double zoneAhead_ = 0;      // seconds, when now_ was last set
  bool loadTime = false;      // stands still until a time has arrived or the main scene was seen
  EventToken unloaded_;
};
