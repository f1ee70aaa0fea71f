// What buildings tell the windows. Listen with an owner: these outlive scenes.
// A site that begins to take workers: AbandonedBuildingWorkingBuildingSpace::mOnShowBuildHint.
#pragma once

#include "core/game.h"

namespace engine {
class Picture;
}
class Building;

struct BuildingEvents {
  // The player has tapped one that has a window.
  // TODO: FactoryDetailsCanvas, AutoFactoryCanvas, AbandonedBuildCanvas (then BeginRepair), DwellingCanvas,
  // DrawSkillCanvas - one table in ui/buildings opens the window of each class
  static inline Event<void(Building&)> entered;
  // One more icon for its harvest bubble; the same job may be told again.
  // TODO: CollectHintCanvas - Show on outputReady, CloseCollectUnit on outputGone
  static inline Event<void(Building&, int jobId, const Picture* icon)> outputReady;
  static inline Event<void(Building&)> outputGone;
  // The drum has hurried its work.
  static inline Event<void(Building&)> spedUp;
  static inline Event<void(Building&)> placed;  // put up, loaded or moved
  static inline Event<void(Building&, int level)> levelReached;
};
