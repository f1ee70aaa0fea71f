// A relic acts on all battles of the run in which it was taken. Its template in "秘境遗物" gives name, grade and words, its
// class the deed. The classes are a few lines each on their family (docs/realm.md), written with the verbs at the end.
#pragma once

#include <span>

#include "battle/damage.h"
#include "battle/effects/msg_float.h"
#include "data/tables/template_table.h"

class MiJinGameProcess;
class MiJinRoom;
enum class PropertyType : int;

ENUM(遗物品阶, C, B, A, S)

class MiJinEffect : public Component {
  CLASS(MiJinEffect, Component)
 public:
  ::遗物品阶 遗物品阶{};
  std::string 效果描述;
  灵根Type type = 灵根Type::无;  // only units of this root are bound; 无: all

  const std::string& Name() const { return object().name; }
  bool Suits(const Body* body) const;

  virtual void OnAdd(MiJinGameProcess& process);
  virtual void OnRemove(MiJinGameProcess& process);
  // For each of the player's units that it suits, also those that join later.
  virtual void EffectOnBody(Body&) {}
  virtual void EffectOffBody(Body&) {}

 protected:
  // Heard from OnAdd to OnRemove.
  virtual void OnEnterRoom(MiJinRoom*) {}
  virtual void OnLeaveRoom(MiJinRoom*) {}  // the fallen are back already
  virtual void AddEnemyBody(Body*) {}      // he has his skills, but no camp and no AI yet

  // Copies, since a deed may change the lists.
  std::vector<Ref<Body>> Allies() const;
  std::vector<Ref<Body>> Enemies() const;

  Ref<MiJinGameProcess> process;
};

struct MijinEffectEx {
  static const TemplateTable<MiJinEffect>& prefabs();
  static bool TryGetEffect(std::string_view name, const MiJinEffect*& effect) { return (effect = prefabs()[name]); }
};

namespace Realm {

inline constexpr Color ice{0, 1, 1, 1}, flame{0.839f, 0.2663f, 0, 1}, jade{0.2117f, 0.796f, 0.564f, 1},
    gold{0.934f, 0.8081f, 0.1189f, 1}, earth{0.8491f, 0.4956f, 0.0841f, 1}, blood{0.8208f, 0.0968f, 0.0968f, 1},
    doom{0.8585f, 0.0526f, 0.0526f, 1};

// What a relic calls out when it acts.
struct Shout {
  std::string_view text;
  Color color;
  float seconds = 1, scale = 1;
  MsgAnimType anim = MsgAnimType::UpFloat;

  void Over(Body* body) const;  // nothing over nobody
  void At(Vec3 position) const;
};
// For what comes often.
constexpr Shout Murmur(std::string_view text, Color color) { return {text, color, 0.7f, 0.8f}; }

bool Alive(const Ref<Body>& body);
bool Fighting(const Ref<Body>& body);  // alive, and done with resting
bool Hurt(const Ref<Body>& body);      // alive, and below 99 %

void ShowHealing(Body& body);
void Heal(Body& body, float amount);
void Wound(Body& body, Body* from, float damage);  // past defence and shields
void Execute(Body& body, Body* from);
void Root(Body& body, Body* from, float seconds);

// Named factors on attributes. A greater maximum of health comes filled, and that health stays when it ends.
void Multiply(Body& body, std::string_view name, float factor, std::span<const PropertyType> attributes);
void Restore(Body& body, std::string_view name, std::span<const PropertyType> attributes);
void HealGain(Body& body, float formerMaxHealth);

// Hits everybody of the other camp once, with `onHit` over each. The source may be gone.
void AreaStrike(Body* source, int camp, float damage, DamageType damageType, Vec3 position, Shout onHit = {});

}  // namespace Realm
