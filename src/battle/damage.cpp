/*
 * Finds the head of whoever a tick hurts, and looks up how an attacker's element fares against a
 * defender's.
 */
#include "battle/damage.h"

#include "world/units/body.h"

Vec3 TrueDamageMessage::position() const { return getDamageBody->headPosition(); }

float 灵根属性克制::GetPropertyDamageMulti(灵根Type attackBody, 灵根Type getDamageBody, 克制关系& relation) {
  // A row for each defender, a column for each attacker.
  static constexpr float 灵根克制伤害倍率[5][5] = {
      {0.5f, 0.5f, 1.0f, 2.0f, 1.0f},  // 金
      {2.0f, 0.5f, 1.0f, 1.0f, 0.5f},  // 木
      {1.0f, 1.0f, 0.5f, 0.5f, 2.0f},  // 水
      {0.5f, 1.0f, 2.0f, 0.5f, 1.0f},  // 火
      {1.0f, 2.0f, 0.5f, 1.0f, 0.5f},  // 土
  };
  // A negative value turns huge as size_t, so the check against 5 covers both ends.
  const auto attacker = static_cast<size_t>(attackBody), defender = static_cast<size_t>(getDamageBody);
  const float multi = attacker < 5 && defender < 5 ? 灵根克制伤害倍率[defender][attacker] : 1;
  // Equal elements also give 0.5 but count as 无; 火 against 金 gives 2 and 克制.
  relation = multi > 1 ? 克制关系::克制 : multi < 1 && attacker != defender ? 克制关系::被克制 : 克制关系::无;
  return multi;
}
