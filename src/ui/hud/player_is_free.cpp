/*
 * Gathers the state of the story, the map, the windows and the input into two yes-or-no answers
 * for whatever wants to open by itself. Nothing is remembered between calls, so an answer holds
 * only for the moment of asking.
 */
#include "ui/hud/player_is_free.h"

#include "buildings/halls/xi_ge.h"
#include "engine/input/input.h"
#include "engine/ui/event_system.h"
#include "story/dialog/dialog_canvas.h"
#include "story/dialog/script.h"
#include "ui/framework/canvas_manager.h"
#include "ui/framework/pop_msg_panel.h"
#include "ui/hud/mission_strip.h"
#include "world/map/camera_manager.h"
#include "world/player.h"

bool PlayerIsFree() {
  const auto sect = Player::singleton();
  const auto weddings = XiGe::singleton();
  const auto camera = CameraManager::singleton();
  const auto missions = MainCanvasMissionUIPanel::singleton();
  // A singleton that does not exist counts as no obstacle: without a Player, for example, loading
  // is false.
  const bool loading = sect && !sect->isPlayerStartEnd();
  const bool marrying = weddings && !weddings->bodys.empty();
  const bool onTheWay = EventSystem::Coming::any() || (camera && camera->lockMoving());
  const bool reading = Script::Speaking() || PopMsgPanel::Speaks() || (missions && missions->WindowShows());
  return !loading && !marrying && !onTheWay && !reading && !Input::held() &&
         CanvasManager::singleton()->OnlyMainCanvasShow();
}

bool PlayerHasTurnedAway() {
  const bool covered = EventSystem::Coming::any() || !CanvasManager::singleton()->OnlyMainCanvasShow();
  return covered && !DialogCanvas::IsSpeaking();
}
