// The odds. A roll follows from the pool, the draws made so far and the random source; it grants and saves nothing.
#pragma once

#include "economy/draws/draw_pools.h"

struct SkinStruct;

struct DiscipleRoll {
  enum class Kind { Disciple, Special, Item };
  Kind kind;
  int quality = 0;  // a 角色品质
  int score = 0;    // what a disciple's traits add up to
  std::string item;
  bool great = false;  // the animation lights up for it
};

namespace Rolls {

std::vector<DiscipleRoll> Disciples(const UpPool& pool, int drawsMade, int count, Random& random);

// Where a quality has nothing, the next lower one gives.
std::vector<const Skill*> Skills(const SkillUpPool& pool, int drawsMade, int count, Random& random);
std::vector<const SkinStruct*> Skins(const SkinUpPool& pool, int count, Random& random);

}  // namespace Rolls
