// A grown sect that notes which buildings were entered.
#pragma once

#include "buildings/building.h"
#include "buildings/building_events.h"
#include "devtools/testing/played_sect.h"
#include "engine/physics/collider.h"
#include "engine/world/scenes.h"
#include "ui/hud/main_canvas.h"
#include "world/map/camera_manager.h"

using Words = std::vector<std::string>;

struct SectWithHud : PlayedSect {
  std::vector<Building*> entered;

  explicit SectWithHud(const SectPlan& plan = {}) : PlayedSect(plan) {
    BuildingEvents::entered.add(this, [this](Building& building) { entered.push_back(&building); });
    run(0.6);
  }

  static MainCanvas& hud() { return *MainCanvas::singleton(); }
  static bool Shows(const Object* part) { return part->activeInTree(); }

  void Visit(std::string_view scene) {
    Scenes::load(scene);
    run(0.1);
  }

  // Brings it to the middle of the screen; answers a point that hits it.
  Vec2 Aim(const Component& thing) {
    const Vec3 middle = thing.getBelow<Collider>()->bounds().center();
    CameraManager::singleton()->cameraFollowPoint->setPosition(middle);
    frame();
    return Camera::main()->worldToScreen(middle);
  }
};
