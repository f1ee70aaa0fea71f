// "Main" of a new game, loaded.
#pragma once

#include "engine/testing/driver.h"
#include "engine/world/scenes.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"

inline KingdomManager& Sect() { return *KingdomManager::singleton(); }
inline SectBasilicaSystem& Hall() { return *SectBasilicaSystem::singleton(); }

// The lookup's result is dereferenced at once, so the name has to be that of an existing node.
inline TechNodeData& Node(std::string_view name) {
  return *Hall().GetTechNodeNodeData(TechDataEx::TreeType(name), name);
}

// Each level is ordered, given its whole time and completed before the next; NeedTime is asked
// anew each round, and zero or negative levels do nothing.
inline void Research(std::string_view name, int levels = 1) {
  while (levels-- > 0) {
    Hall().BuildingTechNode(Node(name), Node(name).NeedTime());
    Hall().CurrentBuildingTechTimeRight(Node(name).NeedTime());
    Hall().CompleteCurrentBuildingTech();
  }
}

struct SectGame : Driver {
  SectGame() : Driver({.scene = "Main"}) { AwaitLoad(); }

  void Restart() {
    restart("Main");
    AwaitLoad();
  }
  void Leave() {
    Scenes::load("Start");
    frame();
  }
  void Return() {
    Scenes::load("Main");
    AwaitLoad();
  }

 private:
  // One frame passes before Sect() is first dereferenced.
  void AwaitLoad() {
    frame();
    EXPECT_TRUE(until([] { return Sect().isLoaded(); }));
  }
};
