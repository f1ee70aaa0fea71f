// What buildings tell the windows. Listen with an owner: these outlive scenes.
// A site that begins to take workers: AbandonedBuildingWorkingBuildingSpace::mOnShowBuildHint.
#pragma once

#include "core/game.h"

class Building;

struct BuildingEvents {
  // The player has tapped one that has a window. Which one: ui/buildings/building_windows.cpp.
  static inline Event<void(Building&)> entered;
  // One more icon for its harvest bubble; the same job may be told again.
  static inline Event<void(Building&, int jobId, const Picture* icon)> outputReady;
  static inline Event<void(Building&)> outputGone;
  // The drum has hurried its work.
  static inline Event<void(Building&)> spedUp;
  static inline Event<void(Building&)> placed;  // put up, loaded or moved
  static inline Event<void(Building&, int level)> levelReached;
  // By an upgrade: first by its site, then that by the new one.
  static inline Event<void(const Building& before, const Building& now)> replaced;
};
