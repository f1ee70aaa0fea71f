// A new player, for tests. He has only a finger: what he means to tap must be topmost at that point of the screen.
//
//   Driver game({.scene = "Start"});
//   Novice novice(game);
//   ASSERT_TRUE(novice.PlayTo(GameProcessFlag::新手引导全部结束)) << novice.Whereabouts();
//
// In turn he answers the dialogue, confirms, taps a finished bubble, and follows his mission's 前往 (a finished one offers
// itself). To play on after the tutorial, derive from him and override Goal and Chore.
#pragma once

#include "engine/testing/driver.h"
#include "notices/game_process.h"

class BaseCanvas;
class Building;
struct MissionData;

class Novice {
 public:
  static constexpr double patience = 15 * 60;  // game seconds without a new flag

  explicit Novice(Driver& game) : game(game) {}
  virtual ~Novice() = default;

  std::function<void()> beforeAnswer;  // a line is on the screen, and he is about to tap

  bool PlayTo(GameProcessFlag flag);
  bool PlayUntil(const std::function<bool()>& over);  // false when he runs out of patience
  void Move();                                        // one tap, or a moment's wait
  static bool AtLeisure();                            // nobody speaks, only the HUD shows, and all input is on
  static BaseCanvas* TopWindow();                     // none while only the HUD shows
  static Vec2 ScreenSize();
  std::string Whereabouts() const;

 protected:
  virtual const MissionData* Goal() const;
  virtual bool Chore(const MissionData& goal);  // on the bare map; false while there is only waiting to do
  virtual bool WorkIn(BaseCanvas& window, const MissionData& goal);

  static Vec2 OnScreen(Vec3 place);
  static bool MapIsBare(Vec2 point);
  static std::optional<Vec3> ChooseSite(const std::string& building, Vec3 near, bool inView);

  // Each is false, and does nothing, when the finger cannot get there.
  bool Tap(const Object* widget);
  bool Tap(const Component* widget) { return widget && Tap(&widget->object()); }
  bool TapButton(std::string_view calling, const Object* within = nullptr);  // by the call that its template binds
  bool TapOnMap(Building& building);
  bool TapOnMap(Vec3 place, const std::function<bool(Vec2)>& hitsIt);  // somewhere around there
  bool BringIntoView(Vec3 place);  // false when it is there, or the map does not move
  bool Leave(BaseCanvas& window);
  bool Answer();
  bool Confirm();
  bool TapBubble();

  Driver& game;

 private:
  bool EnterGame();
  bool Place();
  bool Buy(const std::string& building);
  bool Research();
  bool FeedPills(BaseCanvas& window);

  std::string last_;
  Ref<Building> placing_;  // the ghost, where he means it to stand, and how often he has moved it
  std::optional<Vec3> site_;
  int carries_ = 0;
};
