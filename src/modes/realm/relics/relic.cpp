/*
 * Ties a relic to the events of a run and carries out the deeds that relics share. OnAdd stores
 * the process and subscribes to rooms and new enemies; OnRemove takes the same three subscriptions
 * back. The functions in Realm keep no state of their own and work on the unit they are given.
 * Multiply and Restore belong together: an offset is found again by its attribute and name, so
 * both calls must agree on them.
 */
#include "modes/realm/relics/relic.h"

#include <cfloat>

#include "battle/character.h"
#include "battle/effects/graphic_effect.h"
#include "battle/fight/battle_ai.h"
#include "battle/skills/anim_skill.h"
#include "core/per_game.h"
#include "disciples/character_data.h"
#include "modes/realm/process.h"
#include "modes/realm/realm_map.h"
#include "world/units/body.h"

REFLECT(MiJinEffect) { AUTHORED(遗物品阶, 效果描述, type); }

static PerGame<TemplateTable<MiJinEffect>> library;

// The table is loaded at the first request, and later ones find it there.
const TemplateTable<MiJinEffect>& MijinEffectEx::prefabs() {
  if (!library.get()) library->Load("秘境遗物", "MiJinEffect");
  return *library;
}

// A missing unit suits no relic; the test for it must come before the root is read.
bool MiJinEffect::Suits(const Body* body) const {
  return body && (type == 灵根Type::无 || type == body->characterData()->灵根);
}

// An override must call this, or the relic hears nothing and `process` stays empty. The handlers
// are virtual, so a derived class just overrides them and need not subscribe again.
void MiJinEffect::OnAdd(MiJinGameProcess& process) {
  this->process = &process;
  process.OnEnterRoom.add(this, &Self::OnEnterRoom);
  process.OnLeaveRoom.add(this, &Self::OnLeaveRoom);
  process.map->OnAddEnemyBody.add(this, &Self::AddEnemyBody);
}

// `process` stays set, so an override can still reach the team after calling this.
void MiJinEffect::OnRemove(MiJinGameProcess& process) {
  process.OnEnterRoom.remove(this, &Self::OnEnterRoom);
  process.OnLeaveRoom.remove(this, &Self::OnLeaveRoom);
  process.map->OnAddEnemyBody.remove(this, &Self::AddEnemyBody);
}

Bodies MiJinEffect::Allies() const { return process->playerBodies; }
Bodies MiJinEffect::Enemies() const { return process->map->enemyBody; }

namespace Realm {

void Shout::Over(Body* body) const {
  if (!body) return;
  MsgFloatCanvas::singleton()->AddTextMsgString(body->character(), std::string(text),
                                                body->headPosition() + Vec3(0, 0.2f), color, seconds, scale, anim);
}

void Shout::At(Vec3 position) const {
  MsgFloatCanvas::singleton()->AddTextMsgString(nullptr, std::string(text), position, color, seconds, scale, anim);
}

bool Alive(const Ref<Body>& body) { return body && !body->isDeath; }
// The AI is used unchecked, so this is too early for a unit still on its way through AddEnemyBody.
bool Fighting(const Ref<Body>& body) { return Alive(body) && body->get<BattleAI>()->relaxTime <= 0; }
// The margin keeps nearly full units out: 995 of 1000 does not count as hurt.
bool Hurt(const Ref<Body>& body) { return Alive(body) && body->character()->HealthRatio() < 0.99f; }

void ShowHealing(Body& body) {
  GraphicEffectManager::singleton()->Leap(
      {.name = GraphicEffectName::recoverEffect, .position = body.footPosition(), .parent = &body.object()});
}

// An amount in points; callers who mean a share multiply by the maximum first.
void Heal(Body& body, float amount) {
  body.character()->RecoverHealth(amount, true);
  ShowHealing(body);
}

void Wound(Body& body, Body* from, float damage) {
  body.character()->GetTrueDamage(from, BuffID::none, damage, 真实伤害类型::特殊);
}

void Execute(Body& body, Body* from) {
  // The nines end with the range of an int; health does not.
  Wound(body, from, std::max(static_cast<float>(OtherTool::FormatNumber(body.MaxHealth())), body.MaxHealth()));
}

void Root(Body& body, Body* from, float seconds) { body.AddBuff(from, BuffID::定身, 1, seconds); }

void Multiply(Body& body, std::string_view name, float factor, std::span<const PropertyType> attributes) {
  // Must be read before the offsets go on, or HealGain would see no growth.
  const float formerMaxHealth = body.MaxHealth();
  for (PropertyType type : attributes) body.character()->AddPropertyTempOffset(type, name, {.w = factor});
  HealGain(body, formerMaxHealth);
}

void Restore(Body& body, std::string_view name, std::span<const PropertyType> attributes) {
  for (PropertyType type : attributes) body.character()->RemovePropertyTempOffset(type, name);
  body.character()->RecoverHealth(0, false);  // bars and traits go by its share of the maximum
}

void HealGain(Body& body, float formerMaxHealth) {
  // From 1000 to 1500 this recovers 500. A factor below 1 lowers the maximum, and nothing is
  // healed.
  if (body.MaxHealth() > formerMaxHealth) body.character()->RecoverHealth(body.MaxHealth() - formerMaxHealth, true);
}

void AreaStrike(Body* source, int camp, float damage, DamageType damageType, Vec3 position, Shout onHit) {
  CustomSkillReleaseData data;
  // The camp comes separately, so the strike knows its side even without a source.
  data.camp = camp;
  data.fromBody = source;
  data.fromCharacter = source ? source->character() : nullptr;
  data.damage = damage;
  data.damageType = damageType;
  data.worldPosition = position;
  data.lifeTime = 0.1f;
  // An interval this long never comes round within the lifetime of 0.1 seconds, which leaves one
  // hit for each target.
  data.triggerInterval = FLT_MAX;
  data.skillReleasePrefabName = SkillReleasePrefabName::customSkillRelease;
  // Runs after AreaStrike has returned, so onHit is captured by value. Its text is still a view
  // and must outlive the strike, as a literal does.
  data.effectFuncOnAttackEnemy = {unowned, [onHit](IHealth* target, SkillRelease* release) {
                                    // A target that is no Body becomes null in the cast, and Over
                                    // passes over it.
                                    if (!onHit.text.empty()) onHit.Over(dynamic_cast<Body*>(target));
                                    DefaultAnimSkill::DefaultEffectFuncOnAttackEnemyFunc(
                                        release, target, GraphicEffectName::hitDefault, 1, true, false);
                                  }};
  SkillReleasePool::singleton()->ReleaseCustomSkillRelease(data)->object().setLocalScale({20, 20, 20});
}

}  // namespace Realm
