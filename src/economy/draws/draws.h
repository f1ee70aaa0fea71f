// A draw that is paid for: rolled, counted, granted and saved in one step. Windows only show what these answer.
//
//   if (cost.TryPay()) Reveal(Draws::DrawSkins(pool, 10, sharedRandom()));
#pragma once

#include <memory>

#include "economy/draws/draw_pools.h"

class CharacterData;

ENUM(抽卡奖励类型, 角色, 道具)

struct 抽卡奖励 {
  抽卡奖励类型 type{};
  std::shared_ptr<CharacterData> characterData;
  std::string itemName;
  int quality = 0;  // a 角色品质
};

struct DrawnDisciples {
  std::vector<抽卡奖励> awards;  // shuffled
  bool great = false;
  bool 进入十方堂 = false;  // the sect was full for somebody
};

struct DrawnSkills {
  std::vector<std::string> names;
  bool great = false;
};

struct DrawnSkin {
  std::string name;
  bool 新的 = false;
};

namespace Draws {

// New disciples wait at the gate until the player is back on the map. The first pool may give any special disciple.
DrawnDisciples DrawHuman(const UpPool& pool, bool isFirstPool, int count, Random& random);
// A player's first single one is the tutorial's, and is not counted.
DrawnSkills DrawSkills(const SkillUpPool& pool, int count, Random& random);
std::vector<DrawnSkin> DrawSkins(const SkinUpPool& pool, int count, Random& random);

// The coins of its exchange shop that come with a disciple or a costume. Without an item: none.
ItemWithCount ExchangePoints(抽取类型 kind, int quality);

}  // namespace Draws
