// What the errands ask of the sect's records.
#pragma once

#include <map>

#include "buildings/build_manager.h"
#include "data/cost.h"
#include "notices/action_handler.h"

class FactoryOutputSO;
class LevelledBuilding;

namespace Plans {

template <class Kind>
std::vector<Ref<Kind>> Standing() {
  std::vector<Ref<Kind>> found;
  for (Building* building : BuildManager::singleton()->All())
    if (auto* kind = dynamic_cast<Kind*>(building)) found.push_back(kind);
  return found;
}

int Level();
int Held(std::string_view item);
Cost StoneBill();  // of the next level that is not paid yet
bool StoneMissionsDone();
bool StoneAsks(ActionEnum action);
bool IsAsked(ActionEnum action, std::string_view what = {});  // by an open mission

using Needs = std::map<std::string, int>;
Needs WhatIsNeeded();  // the stock that he would like to have
bool MustUpgrade(const LevelledBuilding& building);

// Progress: the first falls, the second rises.
double WayToNextLevel();
int Achievements();
std::string WhatTheStoneLacks();

}  // namespace Plans
