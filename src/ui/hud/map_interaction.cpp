/*
 * Holds which interaction is running; ending a building's also sends the camera back.
 */
#include "ui/hud/map_interaction.h"

#include "core/per_game.h"
#include "world/map/camera_manager.h"

static PerGame<InterationType> current;

InterationType MapInteraction::interationType() { return *current; }

void MapInteraction::Set(InterationType type) {
  // Read before the assignment below, since Is asks current.
  const bool leavesBuilding = type == InterationType::None && Is(InterationType::Buildinginteraction);
  if (leavesBuilding && CameraManager::singleton()) CameraManager::singleton()->BackDefaultOrthographicSize(0.4f);
  *current = type;
}

void MapInteraction::End(InterationType type) {
  // A late End leaves a newer interaction alone.
  if (Is(type)) Set(InterationType::None);
}
