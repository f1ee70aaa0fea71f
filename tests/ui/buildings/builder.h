// A grown sect played by taps, as far as building goes.
#pragma once

#include "../hud/sect_with_hud.h"
#include "buildings/build_manager.h"
#include "engine/base/random.h"
#include "engine/text/text.h"
#include "engine/ui/event_system.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/buildings/placing/building_ui.h"
#include "world/map/player_interaction_manager.h"
#include "world/units/body.h"

struct Builder : SectWithHud {
  using SectWithHud::SectWithHud;

  static BuildingUI& gizmo() { return *BuildEditCanvas::singleton()->buildingUI; }
  static size_t Standing(std::string_view name) {
    const auto* all = BuildManager::singleton()->FindBuild(name);
    return all ? all->size() : 0;
  }

  // A point of it that no other building covers, once no disciple strolls there.
  Vec2 AimPast(const Building& building) {
    Aim(building);
    const Area shape = building.getBelow<Collider>()->bounds();
    Vec2 point;
    EXPECT_TRUE(until(
        [&] {
          const Vec2 size = shape.size();
          point =
              Camera::main()->worldToScreen(shape.min + size * Vec2{randomFloat(0.2f, 0.8f), randomFloat(0.2f, 0.8f)});
          for (Vec2 step : {Vec2{}, {30, 0}, {-30, 0}, {0, 30}, {0, -30}})  // he may take one before the press
            if (MainCanvas::RaycastBody(PlayerInteractionManager::RaycastMousePosition(point + step))) return false;
          const auto hits = PlayerInteractionManager::RaycastMousePosition(point);
          return EventSystem::hits(point).empty() && MainCanvas::RaycastBuilding(hits) == &building;
        },
        60));
    return point;
  }
  void Enter(const Building& building) {
    tap(AimPast(building));
    run(1);
  }
  void PickUp(const Building& building) {
    press(AimPast(building));
    run(1.5);
    release();
    run(0.1);
  }
  // The row with a class of its own that shows these words.
  template <class Row>
  Row& RowOf(std::string_view words) const {
    for (Text* text : allInScene<Text>())
      if (Row* row = text->text == words ? text->object().getAbove<Row>().get() : nullptr) return *row;
    throw std::runtime_error("no row says " + std::string(words));
  }

  void DragTo(Vec3 world) {
    drag(place(gizmo().hintBuild->object()), Camera::main()->worldToScreen(world));
    run(0.1);
  }
  // Where it fits, near the middle of the view and at least so far from it.
  static Vec3 FreeSpot(std::string_view name, float away = 0) {
    std::vector<IntVec2> cells, blocked;
    for (float radius = away; radius < 8; radius += 0.3f)
      for (float turn = 0; turn < 2 * pi; turn += 0.4f) {
        Vec3 spot = Camera::main()->view().center() + Vec2{std::cos(turn) * 0.7f, std::sin(turn)} * radius;
        if (BuildManager::singleton()->CheckBuilding(name, spot, false, spot, cells, blocked)) return spot;
      }
    throw std::runtime_error("no room in view");
  }
  void PutDown() {
    DragTo(FreeSpot(gizmo().hintBuild->buildName()));
    Tap("放置");
  }
};
