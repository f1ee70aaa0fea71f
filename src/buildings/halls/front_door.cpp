/*
 * Lets newcomers climb up to the gate in waves of three. A queued unit is hidden; when the main
 * canvas is shown again, the queue is emptied into the Climb routine, which places each unit at an
 * entrance, shows it and sends it to the end point of the same lane.
 */
#include "buildings/halls/front_door.h"

#include "core/time/update_ex.h"
#include "engine/draw/renderer.h"
#include "ui/framework/canvas_manager.h"
#include "world/map/camera_manager.h"
#include "world/units/body.h"
#include "world/units/move_agent.h"

REFLECT(FrontDoor) { AUTHORED(SortingGroups, 登山的入口, 登山的终点); }

void FrontDoor::OnBuild(const BuildingESData& data, Map* on) {
  OneOfAKind::OnBuild(data, on);
  CanvasManager::singleton()->BackShowMainCanvas.add(this, &FrontDoor::播放弟子上山演出);
}

void FrontDoor::Await(Body* body) {
  if (body && singleton()) singleton()->加入弟子上山的演出(body);
}

void FrontDoor::加入弟子上山的演出(Body* body) {
  body->is上山中的弟子 = true;
  弟子上山的演出角色.emplace_back(body);
  body->object().setActive(false);
}

void FrontDoor::播放弟子上山演出() {
  // Whoever is queued from now on waits for the next show.
  std::vector<Ref<Body>> bodies = std::exchange(弟子上山的演出角色, {});
  if (bodies.empty()) return;
  // If the first unit is gone, camera and one-time listeners are left out, but the others still
  // climb.
  if (bodies.front()) {
    CameraManager::singleton()->CallAway();
    CameraManager::singleton()->cameraFollowPoint->setPosition(登山的入口.at(0)->position());
    TempEventOn播放弟子上山演出.take()(bodies);
  }
  run(Climb(std::move(bodies)));
}

Routine FrontDoor::Climb(std::vector<Ref<Body>> bodies) {
  constexpr size_t waveSize = 3;
  for (size_t i = 0; i < bodies.size(); ++i) {
    const size_t lane = i % waveSize;
    // Units 0 to 2 start together, 3 to 5 a second later, and so on.
    if (lane == 0) co_await seconds(i == 0 ? 0 : 1);
    上山演出(bodies[i].get(), 登山的入口.at(lane)->position(), 登山的终点.at(lane)->position());
  }
}

void FrontDoor::上山演出(Body* body, Vec3 start, Vec3 end) {
  // A unit may have gone while its wave was waiting.
  if (!body) return;
  body->object().setPosition(start);
  body->Save();  // his start reads his place from there
  body->onStartSetFace = {-1, 1};
  body->object().setActive(true);
  UpdateEx::NextFrameRun(body, [body, end] {
    body->AddRelaxTime(10);
    body->moveAgent()->MoveTo(end, {}, 0, MoveType::强制位移);
  });
  当弟子上山(body);
}
