// What the errands ask of the sect's records. Nothing here changes anything.
#pragma once

#include <map>

#include "buildings/build_manager.h"
#include "data/items/cost.h"
#include "notices/action_handler.h"

class CharacterData;
class Factory;
class FactoryOutputSO;
class LevelledBuilding;
class Skill;

namespace Plans {

int Level();
int Held(std::string_view item);
inline int StonesIn(const Cost& cost) { return cost.items().CountOf("灵石"); }

// The stone and the missions
Cost StoneBill();                            // of the next level that is not paid yet
bool LeavesStoneItsShare(const Cost& cost);  // of the materials that this takes
bool StoneMissionsDone();
bool StoneAsks(ActionEnum action);
bool IsAsked(ActionEnum action, std::string_view what = {});  // by an open mission

// The stock that he would like to have.
struct Needs : std::map<std::string, int> {
  int Of(const std::string& item) const { return contains(item) ? at(item) : 0; }
};
Needs WhatIsNeeded();

// Buildings
template <class Kind>
std::vector<Ref<Kind>> Standing() {
  std::vector<Ref<Kind>> found;
  for (Building* building : BuildManager::singleton()->All())
    if (auto* kind = dynamic_cast<Kind*>(building)) found.push_back(kind);
  return found;
}
std::vector<const LevelledBuilding*> OnOffer();   // the models of which the shop has a copy left
std::vector<Ref<LevelledBuilding>> Upgradable();  // at this level of the sect; without the stone
bool MissionWantsHigher(const LevelledBuilding& building);
bool BringsNeededRecipe(const LevelledBuilding& building, const Needs& needs);  // its next level, and no other workshop
std::vector<const FactoryOutputSO*> RecipesOf(const Factory& factory);

// Disciples
using Disciple = std::shared_ptr<CharacterData>;
std::vector<Disciple> Favourites();  // the five who get pills and books, the least advanced first
bool IsFavourite(const Disciple& disciple);
std::vector<Disciple> Unbound();  // at work, but without a post
bool Strikes(const Skill* main);  // healers do not

// Progress: the first falls, the second rises.
double WayToNextLevel();
int Achievements();
std::string WhatTheStoneLacks();

}  // namespace Plans
