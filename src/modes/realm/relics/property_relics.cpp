// Relics that make the team stronger: for good, or with each enemy that falls.
#include <map>

#include "battle/character.h"
#include "data/saves/player_data.h"
#include "modes/realm/process.h"
#include "modes/realm/realm_map.h"
#include "modes/realm/relics/relic.h"
#include "world/units/body.h"

using namespace Realm;

// ---- for good -----------------------------------------------------------------------------------------------------

struct 属性提升类型 {
  PropertyType type{};
  MyVector5 values;
  RECORD(属性提升类型, type, values)
};

// Each listed attribute gets its values under the key Name() + str. EffectOffBody must build the
// same key, or the offsets stay on the unit.
class 指定灵根类型弟子属性提升MijinEffect : public MiJinEffect {
  CLASS(指定灵根类型弟子属性提升MijinEffect, MiJinEffect)
  std::vector<属性提升类型> addEffectList;
  std::string str;  // keeps its offsets apart from those of a namesake

  // Made once on waking and kept, so that putting on and taking off use one and the same key.
  void onWake() override { str = toText(PlayerData::GetOnlyPrefID()); }
  void EffectOnBody(Body& body) override {
    // Read before the loop, since the offsets may raise the maximum and HealGain needs the old one
    // to measure the growth.
    const float formerMaxHealth = body.MaxHealth();
    for (const auto& [type, values] : addEffectList)
      body.character()->AddPropertyTempOffset(type, Name() + str, values);
    HealGain(body, formerMaxHealth);
  }
  void EffectOffBody(Body& body) override {
    // The types lie scattered in the records, so each goes to Restore as a span of one.
    for (const 属性提升类型& boost : addEffectList) Restore(body, Name() + str, {&boost.type, 1});
  }
};
REFLECT(指定灵根类型弟子属性提升MijinEffect) { AUTHORED(addEffectList); }

class 定海神针MijinEffect : public MiJinEffect {
  CLASS(定海神针MijinEffect, MiJinEffect)
  std::map<const Body*, std::shared_ptr<RefBool>> _refBools;

  // Takes a handler of its own on the unit and keeps it in the map, because the same handler must
  // be handed back later.
  void EffectOnBody(Body& body) override {
    (_refBools[&body] = body.免疫控制状态.GetNewHandler())->SetValue(true);
    // The map is keyed by address. An entry that outlived its unit could be taken for that of
    // another at the same place.
    body.OnDestroySelf.add(this, [this, &body] { _refBools.erase(&body); });
  }
  void EffectOffBody(Body& body) override {
    // Extracting finds and forgets in one step, so a second call finds nothing and returns.
    const auto held = _refBools.extract(&body);
    if (!held) return;
    held.mapped()->SetValue(false);
    body.免疫控制状态.RemoveHandler(held.mapped());
  }
};
REFLECT(定海神针MijinEffect) {}

// ---- stacking kills -----------------------------------------------------------------------------------------------

// Two per cent more of some attributes for each enemy counted.
class KillRelic : public MiJinEffect {
  CLASS(KillRelic, MiJinEffect)
  KillRelic(std::string_view name, std::vector<PropertyType> attributes) : name_(name), attributes_(attributes) {}

 protected:
  virtual void Announce(Body& body) const = 0;

  void Apply(Body& body) const {
    // The factor comes from the whole count, not from the last kill: 0 gives 1, 3 give 1.06, 10
    // give 1.2.
    Multiply(body, name_, 1 + 0.02f * static_cast<float>(kills_), attributes_);
    if (kills_ > 0) Announce(body);
  }
  // The count must be set before the loop, since Apply reads it. With 0 the team gets factor 1 and
  // nothing is called out.
  void FlushEffect(int kills) {
    kills_ = kills;
    for (const Ref<Body>& body : process->playerBodies) Apply(*body);
  }

  // A view, not a copy: the derived classes pass literals, which outlive the relic.
  std::string_view name_;
  std::vector<PropertyType> attributes_;
  int kills_ = 0;
};
REFLECT(KillRelic) {}

// Counts until the run ends.
class RunKillRelic : public KillRelic {
  CLASS(RunKillRelic, KillRelic)
  RunKillRelic(std::string_view name, PropertyType attribute, Color color)
      : KillRelic(name, {attribute}), color_(color) {}

  // A unit that joins late starts with the kills counted so far.
  void EffectOnBody(Body& body) override { Apply(body); }
  void AddEnemyBody(Body* enemy) override {
    enemy->uOnDeath.add(this, [this](Body*) { FlushEffect(kills_ + 1); });
  }
  void OnRemove(MiJinGameProcess& process) override {
    // The base ends the listening but leaves `process` set, which FlushEffect needs to reach the
    // team.
    KillRelic::OnRemove(process);
    FlushEffect(0);
  }

 private:
  // Shout merely views its text. The formatted string lasts to the end of this expression, and
  // Over copies it before then; a Shout kept in a variable would point at freed text.
  void Announce(Body& body) const override { Murmur(format("{0}+{1}", name_, kills_), color_).Over(&body); }

  Color color_;
};
REFLECT(RunKillRelic) {}

class 冥刻珠MijinEffect : public RunKillRelic {
  CLASS(冥刻珠MijinEffect, RunKillRelic)
  冥刻珠MijinEffect() : RunKillRelic("冥刻珠", PropertyType::神识, ice) {}
};
REFLECT(冥刻珠MijinEffect) {}

class 诛仙剑MijinEffect : public RunKillRelic {
  CLASS(诛仙剑MijinEffect, RunKillRelic)
  诛仙剑MijinEffect() : RunKillRelic("诛仙剑", PropertyType::攻击, {1, 0.9109f, 0.0802f, 1}) {}
};
REFLECT(诛仙剑MijinEffect) {}

// Counts for one room.
class 战意之鼓MijinEffect : public KillRelic {
  CLASS(战意之鼓MijinEffect, KillRelic)
  战意之鼓MijinEffect() : KillRelic("战意之鼓", {PropertyType::攻击, PropertyType::神识}) {}

  // The map reports the deaths of enemies itself, so there is no need to listen to each one as he
  // is added.
  void OnAdd(MiJinGameProcess& process) override {
    KillRelic::OnAdd(process);
    process.map->OnEnemyDeath.add(this, &Self::EnemyDeath);
  }
  void OnRemove(MiJinGameProcess& process) override {
    KillRelic::OnRemove(process);
    process.map->OnEnemyDeath.remove(this, &Self::EnemyDeath);
  }
  // The last enemy is still falling when the room is left, and must not count for the next.
  void EnemyDeath(Body*) {
    if (process->IsInBattle()) FlushEffect(kills_ + 1);
  }
  void OnLeaveRoom(MiJinRoom*) override { FlushEffect(0); }
  void Announce(Body& body) const override { Shout{"战意之鼓!", jade}.Over(&body); }
};
REFLECT(战意之鼓MijinEffect) {}
