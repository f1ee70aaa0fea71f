// The island as the player meets it on the map.
#include "core/tell_player.h"
#include "economy/island/peng_lai_system.h"
#include "economy/island/windows/peng_lai_canvas.h"
#include "engine/particles/particles.h"
#include "sect/kingdom_manager.h"
#include "ui/framework/canvas_manager.h"
#include "ui/hud/main_canvas.h"
#include "world/map/camera_manager.h"

bool PengLaiSystem::EnterInteraction() {
  if (data.active)
    PengLaiCanvas::Present(CanvasType::FullPanel, true);
  else
    TellPlayer(format("宗门守护石{0}级时解锁", KingdomManager::蓬莱岛解锁等级));
  return data.active;
}

void PengLaiSystem::ShowUnlocked() {
  topCloud->simulationSpeed = 2;
  topCloud->stop();
  MainCanvas::singleton()->开放蓬莱岛();
}

void PengLaiSystem::ShowToPlayer() {
  constexpr float flight = 2;
  CameraManager& camera = *CameraManager::singleton();
  camera.CanDragCamera = false;
  CanvasManager::singleton()->ClearAllUI();
  camera.CallAway();
  tween(camera.cameraFollowPoint).moveTo(object().position(), flight).late();
  // By the clock: the HUD must come back even if another move cuts the flight short.
  delayedCall(this, flight, [] {
    CameraManager::singleton()->CanDragCamera = true;
    CanvasManager::singleton()->OpenMenuUI();
    TellPlayer("蓬莱仙岛现已开放");
  });
}
