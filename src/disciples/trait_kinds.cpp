// What the templates of traits that act on the living unit say, beyond what every trait does.
#include "disciples/traits.h"
#include "world/units/working_space_type.h"

// Kinds that have nothing to set.
#define TRAIT_KIND(Name, Base) \
  class Name : public Base {   \
    CLASS(Name, Base)          \
  };                           \
  REFLECT(Name) {}

// Personalities

// A liking or a dislike, by the sign of its offset.
class 喜欢或讨厌 : public Personality {
  CLASS(喜欢或讨厌, Personality)
 public:
  MyVector5 atkOffset{.y = 0.3f};
  std::string offsetName;
};
REFLECT(喜欢或讨厌) { AUTHORED(atkOffset, offsetName); }
TRAIT_KIND(喜欢或讨厌修炼, 喜欢或讨厌)
TRAIT_KIND(喜欢或讨厌巡逻, 喜欢或讨厌)
TRAIT_KIND(喜欢特训, Personality)
TRAIT_KIND(讨厌特训, Personality)

class 特定工作喜好 : public Personality {
  CLASS(特定工作喜好, Personality)
 public:
  WorkingSpaceType workingSpaceType{};
  float multi = 1;
};
REFLECT(特定工作喜好) { AUTHORED(workingSpaceType, multi); }

class 特定建筑喜好 : public Personality {
  CLASS(特定建筑喜好, Personality)
 public:
  std::vector<std::string> factoryName;
  float multi = 1;
};
REFLECT(特定建筑喜好) { AUTHORED(factoryName, multi); }

// Talents

class XX全书 : public Talent {
  CLASS(XX全书, Talent)
 public:
  float offset = 0.2f;  // for each skill of the own element
  PropertyType offsetType = PropertyType::攻击;
};
REFLECT(XX全书) { AUTHORED(offset, offsetType); }

class 战斗开始时增加全队属性 : public Talent {
  CLASS(战斗开始时增加全队属性, Talent)
 public:
  PropertyType property{};
  MyVector5 v5;
  std::string BuffName;
};
REFLECT(战斗开始时增加全队属性) { AUTHORED(property, v5, BuffName); }

class 生命值降低时增加属性 : public Talent {
  CLASS(生命值降低时增加属性, Talent)
 public:
  MyVector5 atkOffset{.y = 0.3f}, defOffset{.y = 0.4f};
  float downRate = 0.3f;  // of the health that is left
};
REFLECT(生命值降低时增加属性) { AUTHORED(atkOffset, defOffset, downRate); }

TRAIT_KIND(不灭意志, Talent)
TRAIT_KIND(伏魔使者, Talent)
TRAIT_KIND(守塔人, Talent)
TRAIT_KIND(特训大师, Talent)
TRAIT_KIND(光头使者, Talent)
TRAIT_KIND(哨阁意志, Talent)
TRAIT_KIND(自然掌控, Talent)
TRAIT_KIND(天选匠人, Talent)
TRAIT_KIND(天选工人, Talent)
TRAIT_KIND(战斗狂, Talent)
TRAIT_KIND(无双斩击, Talent)
TRAIT_KIND(气息笼罩, Talent)
TRAIT_KIND(灵力丧失, Talent)
