/*
 * Carries a fighter's record through blows, healing, growth and attribute changes, and tells
 * listeners about them. SetData binds a CharacterData and brings its talents and personalities to
 * life. A hit runs through GetDamage and a tick through GetTrueDamage: u-listeners may change the
 * amount, health falls, m-listeners hear of it, and DieIfSpent comes last. Attribute changes end
 * in AfterOffset, which brings health, its bar and the skill cooldowns into line.
 */
#include "battle/character.h"

#include "battle/battle.h"
#include "battle/effects/health_ui.h"
#include "battle/effects/msg_float.h"
#include "battle/skill.h"
#include "core/rounding.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/traits.h"

REFLECT(Character) { AUTHORED(data, deathDrop, expAward, intrudeData); }

namespace {

// Clones under the unit those templates whose data asks for an instance, and skips names without a
// template. The names are taken by value, so the loop keeps its own list whatever OnAdd does to
// the record.
template <class Trait>
void Instantiate(Character& character, std::vector<std::string> names, const TemplateTable<Trait>& templates,
                 std::vector<Ref<Trait>>& instances) {
  for (const std::string& name : names) {
    const Trait* prefab = templates[name];
    if (!prefab || !prefab->data.NeedInstance) continue;
    Trait* trait = clone(*prefab, &character.object());
    trait->object().name = name;
    trait->object().setLocalPosition({});
    // Listed before OnAdd runs, so the trait is already among the unit's instances by then.
    instances.push_back(trait);
    trait->OnAdd(character);
  }
}

template <class Trait>
void Dismiss(Character& character, std::vector<Ref<Trait>>& instances) {
  // The list is emptied first, so OnRemove finds none of these in it and a second call has nothing
  // left to do.
  for (const Ref<Trait>& trait : std::exchange(instances, {})) {
    if (!trait) continue;
    trait->OnRemove(character);
    trait->object().destroy();
  }
}

// Ordinary hits pass any defence; a lack of it makes every hit worse.
float DefenceFactor(float defense, 真实伤害类型 type) {
  // A defence of -150 gives 1.5, for ordinary hits too.
  if (defense < 0) return 1 - defense / 300;
  // Other kinds keep 0.5 of the damage at defence 300 and still 0.25 at 900, so each further point
  // helps less.
  return type == 真实伤害类型::普通伤害 ? 1 : 1 - defense / (defense + 300);
}

// The attacker's bonus is added to the table's factor, not multiplied: 2 with a property value of
// 1.2 gives 2.2, and a value of 1 changes nothing. GetPropertyDamageMulti fills relation, so it
// has to run before the bonus is chosen.
float ElementFactor(const CharacterData& attacker, const CharacterData& defender) {
  克制关系 relation;
  const float multi = 灵根属性克制::GetPropertyDamageMulti(attacker.灵根, defender.灵根, relation);
  const PropertyType bonus = relation == 克制关系::克制     ? PropertyType::克制伤害
                             : relation == 克制关系::被克制 ? PropertyType::被克制伤害
                                                            : PropertyType::非克制关系伤害;
  return multi + (attacker.GetPropertyValue(bonus) - 1);
}

void SaveRoster() {
  if (BodyManagerES::singleton()) BodyManagerES::singleton()->Save();
}

}  // namespace

// ---- binding ------------------------------------------------------------------------------------------------------

// Every template keeps a record of its own, whatever it started from, and nothing that lives writes into one.
void Character::onFieldsRead() {
  // A living unit drops whatever record it came with and has a blank one until SetData binds its
  // own.
  data = data && object().dormant() ? std::make_shared<CharacterData>(*data) : std::make_shared<CharacterData>();
}

void Character::onWake() {
  // The other methods use data without a check, so there must be one from here on.
  if (!data) data = std::make_shared<CharacterData>();
}

// Looked up on first need and then kept. An empty result is looked up again, so a Body that is
// added later is still found.
Ref<Body> Character::body() const {
  if (!body_) body_ = get<Body>();
  return body_;
}

// The record must not be null. The former one is let go before the new one is bound, so this also
// works on a unit that already has a record, or with the same record again.
void Character::SetData(const std::shared_ptr<CharacterData>& record) {
  ClearTalentAndPersonality();  // while they still see the record that they changed
  Unbind();
  data = record;
  data->isInstance = true;
  // Drops the listener of a unit that held this record before. When that unit unbinds later, it
  // finds the new listener here and leaves isInstance true.
  data->OnAwakening.clear();
  data->OnAwakening.add(this, &Character::AwakeningUpgrade);
  data->RefreshBonuses();
  AwakeningUpgrade(data->AwakeningLevel);
  Instantiate(*this, data->talents, PrefabManager::talents, talentInstances);
  Instantiate(*this, data->personalities, PrefabManager::personalities, personalityInstances);
  data->Init();  // its attributes grow before this one heals up to them
  data->stage.OnLevelOrStageNumChange.add(this, &Character::LevelOrStageNumChange);
  // Raised once the record is bound and the traits exist, so listeners meet a complete unit.
  OnCharacterSetData(data->camp, this);
  OnSkillCDChange();  // one of his talents shortens them
}

void Character::Unbind() {
  if (!data) return;
  data->stage.OnLevelOrStageNumChange.remove(this, &Character::LevelOrStageNumChange);
  data->OnAwakening.remove(this, &Character::AwakeningUpgrade);
  data->isInstance = !data->OnAwakening.empty();  // a newer unit may have taken the record over
}

void Character::ClearTalentAndPersonality() {
  Dismiss(*this, personalityInstances);
  Dismiss(*this, talentInstances);
}

// The record stays bound here; onDestroy lets it go.
void Character::DestroySelf() {
  OnDestroySelfBefore();
  HideHealthUI();
  ClearTalentAndPersonality();
}

// ---- damage -------------------------------------------------------------------------------------------------------

float Character::Formula(const AttackDamageMessage& damageMsg) const {
  // Without an attacker there is no crit, skill or element factor. With one, an ordinary hit of
  // 100 with crit 1.5, skill value 1, element factor 2 and 伤害减免 1.2, on a defence of 300, gives
  // 100 * 1.5 * 2 * 0.8 = 240.
  const CharacterData* attacker = damageMsg.fromBody ? damageMsg.fromBody->characterData().get() : nullptr;
  const float crit = attacker && damageMsg.isCrit ? attacker->CritMulti() : 1;
  float amount = DefenceFactor(data->Defense(), damageMsg.真实伤害类型) * crit * damageMsg.damage;
  // The skill's type is read as a PropertyType by its number, so the two enums must agree on these
  // values.
  if (attacker && damageMsg.fromSkill)
    amount *= attacker->GetPropertyValue(static_cast<PropertyType>(damageMsg.fromSkill->skillType));
  if (attacker && damageMsg.真实伤害类型 == 真实伤害类型::普通伤害) amount *= ElementFactor(*attacker, *data);
  // A value of 1 is neutral: 1.25 leaves 0.75 of the damage, 0.8 raises it to 1.2, and from 1.9 on
  // a tenth still gets through.
  amount *= std::max(0.1f, 1 - (GetPropertyValue(PropertyType::伤害减免) - 1));
  return static_cast<float>(RoundEven(amount));
}

// During the hit finalDamage holds the full damage for the listeners; here it is replaced by what
// GetDamage answers.
void Character::GetAttack(AttackDamageMessage& message, bool) { message.finalDamage = GetDamage(message); }

float Character::GetDamage(AttackDamageMessage& damageMsg) {
  Body* const self = body();
  // Leaves before any listener, floating number or health bar.
  if (lockHealth || self->IsInvincible) return 0;
  const Ref<Character> attacker = damageMsg.fromBody ? damageMsg.fromBody->character() : nullptr;
  const float healthBefore = data->Health, shieldBefore = Shield.value();

  damageMsg.finalDamage = Formula(damageMsg);
  // The listeners of whoever is hit come first, then the attacker's. Both may change finalDamage,
  // so it is only spent after them.
  uOnGetDamage(damageMsg, self);
  if (attacker) attacker->uOnMakeDamage(damageMsg, self);

  // With shield 30, health 50 and damage 100, the shield takes 30 and health falls by 50 to 0, so
  // the cost is 80 and not 100.
  const float absorbed = std::min(shieldBefore, damageMsg.finalDamage);
  Shield.GetDamage(absorbed);
  data->Health = std::max(0.0f, data->Health - (damageMsg.finalDamage - absorbed));
  const float cost = (healthBefore - data->Health) + (shieldBefore - Shield.value());  // whoever falls may rise at once
  // A miss is told to no m-listener, shows neither number nor bar, and skips the death check.
  if (damageMsg.missDamage != MissDamage::no) return damageMsg.finalDamage;

  mOnGetDamage(damageMsg, self);
  mOnChangeHealth(this, data->Health);
  if (attacker) attacker->mOnMakeDamage(damageMsg, self);
  // The amount includes what the shield absorbed.
  if (damageMsg.finalDamage >= 0) mOnGetHPDamage(damageMsg.finalDamage, data->Health);
  MsgFloatCanvas::singleton()->AddHealthMsgFloat(this, self->IsAnyTypeBoss(), damageMsg);
  if (healthGUI_ || !self->IsAnyTypeBoss()) ShowHealthUI();  // poison or a comeback gives a boss one
  // Health is read afresh there, so an m-listener that healed the unit above 0 has averted the
  // death.
  DieIfSpent(damageMsg.fromBody);
  return cost;
}

float Character::GetTrueDamage(Body* fromBody, BuffID buffType, float damage, 真实伤害类型 type) {
  if (data->Health <= 0) return 0;
  const Ref<Character> attacker = fromBody ? fromBody->character() : nullptr;
  const float healthBefore = data->Health;
  TrueDamageMessage message{damage, buffType, fromBody, body(), type};
  uOnGetTrueDamage(message);
  if (attacker) attacker->uOnMakeTrueDamage(message);

  // A locked unit loses nothing here, yet its listeners and the floating number still follow.
  if (!lockHealth) data->Health = std::max(0.0f, data->Health - message.damage);
  const float cost = healthBefore - data->Health;
  MsgFloatCanvas::singleton()->AddDamageMsgFloat(this, body()->IsAnyTypeBoss(), message);
  ShowHealthUI();

  mOnGetTrueDamage(message);
  mOnChangeHealth(this, data->Health);
  if (attacker) attacker->mOnMakeTrueDamage(message);
  // A tick that a u-listener brought down to 0 is not reported as lost health.
  if (message.damage > 0.001f) mOnGetHPDamage(message.damage, data->Health);
  DieIfSpent(message.fromBody);
  return cost;
}

// Whoever lies already can still be hit, also by the listeners of his own death, but is not killed again.
void Character::DieIfSpent(const Ref<Body>& killer) {
  const Ref<Battle> battle = body()->battle();
  if (data->Health > 0 || dying_ || battle->IsDown()) return;
  // Without a killer nobody is told of a kill, but the switch to Death is still asked for. With
  // one, the listeners run before it.
  if (killer) {
    dying_ = true;
    guarded(object().name, [&] {
      killer->character()->mOnMakeKill(killer.get(), body().get());
      mOnBeKill(killer.get(), body().get());
    });
    dying_ = false;
  }
  battle->TrySwitchState(HeroState::Death);
}

// ---- health -------------------------------------------------------------------------------------------------------

float Character::HealthRatio() const { return data->Health / data->MaxHealth(); }

// At 90 of 100 a heal of 30 ends at 100. Listeners and the floating number get the 30 that was
// asked for, not the 10 gained.
void Character::RecoverHealth(float recoverHealth, bool showMsgFlat) {
  // Whoever stands above his maximum, after a boost, keeps that.
  data->Health = std::min(data->Health + recoverHealth, std::max(data->Health, data->MaxHealth()));
  mOnRecoverHealth(recoverHealth);
  mOnChangeHealth(this, data->Health);
  if (!body()) return;
  if (showMsgFlat && body()->IsVisual())
    MsgFloatCanvas::singleton()->AddRecoverMsgFloat(this, recoverHealth, body()->headPosition());
  if (healthGUI_) healthGUI_->RecoverHealth(*body());
}

// RecoverHealth would leave 120 of 100 as it is, so that is cut first. Healing by the whole
// maximum then fills up even from 0, and tells the listeners.
void Character::HealToFull() {
  data->Health = std::min(data->Health, data->MaxHealth());  // full, and no more
  RecoverHealth(data->MaxHealth(), false);
}

// Does not call DieIfSpent, so setting 0 does not bring death by itself.
void Character::SetHealth(float health) {
  data->Health = health;
  mOnChangeHealth(this, health);
}

// Raises no event, unlike HealToFull.
void Character::MaxHealth(bool showUI) {
  data->Health = data->MaxHealth();
  if (showUI) ShowHealthUI();
}

void Character::MaxHealthAndMaxMood() { data->FillHealthAndMood(); }

Ref<HealthUI> Character::healthUI() {
  if (healthGUI_) return healthGUI_;
  healthGUI_ = HealthCanvas::singleton()->GetHealthUI(body());
  healthGUI_->object().setActive(true);
  return healthGUI_;
}

void Character::ShowHealthUI() { healthUI()->DamageHealth(*body()); }

void Character::HideHealthUI() {
  // Let go before the bar is handed back, so the next healthUI() asks the canvas for one again.
  const Ref<HealthUI> bar = std::exchange(healthGUI_, nullptr);
  if (!bar) return;
  bar->Hide();
  HealthCanvas::singleton()->HideHealthUI(bar.get());
}

// ---- mood and growth ----------------------------------------------------------------------------------------------

void Character::MoodDown(float downRightTime) { data->Mood = std::max(0.0f, data->Mood - downRightTime); }
void Character::MoodUp(float upValue) { data->Mood = std::min(data->Mood + upValue, data->MaxMood()); }

void Character::StageAddExp(float addValue) {
  // Small gains add up until they reach 1: after 0.4 and 0.4 nothing happens, and a third 0.4
  // makes 1.2, which pays out 1 and starts again from 0.
  tempAddValue += addValue;
  if (tempAddValue < 1) return;
  const float whole = std::exchange(tempAddValue, 0.0f);
  // Converting a float beyond the range of int64_t is undefined, so amounts from 1e18 on, and NaN,
  // add nothing. The roster is saved only when AddExp answers true.
  if (whole < 1e18f && data->stage.AddExp(static_cast<int64_t>(whole), true, data.get())) SaveRoster();
}

void Character::StageAddNum() {
  data->stage.AddStageNum(true);
  SaveRoster();
}

// The level does not matter, so SetData also uses this to heal a newly bound unit.
void Character::AwakeningUpgrade(int) { HealToFull(); }

void Character::LevelOrStageNumChange(int, 境界) {
  HealToFull();
  if (data->camp == PlayerCamp) mOnRise(*data);
}

// ---- attributes ---------------------------------------------------------------------------------------------------

float Character::GetPropertyBaseValue(PropertyType type) const { return data->GetPropertyBaseValue(type); }
float Character::GetPropertyValue(PropertyType type) const { return data->GetPropertyValue(type); }

// boundHealth tells whether health above the new maximum is cut down to it. It matters for 最大生命
// alone.
void Character::AfterOffset(PropertyType type, bool boundHealth) {
  if (type == PropertyType::终极功法冷却 || type == PropertyType::基础功法冷却) OnSkillCDChange();
  if (type != PropertyType::最大生命) return;
  if (boundHealth) data->Health = std::min(data->Health, data->MaxHealth());
  mOnChangeHealth(this, data->Health);  // the bars show its share
  if (healthGUI_) ShowHealthUI();
}

bool Character::HasPropertyPrepOffset(PropertyType type, std::string_view name) const {
  const Property* property = data->propertiesDict.Find(type);
  return property && property->HasPropertyPerpOffset(name);
}

void Character::AddPropertyPrepOffset(PropertyType type, std::string_view name, const MyVector5& offset) {
  data->propertiesDict[type].AddPropertyPrepOffset(name, offset);
  AfterOffset(type, true);
}

void Character::UpdatePropertyPrepOffset(PropertyType type, std::string_view name, const MyVector5& offset) {
  AddPropertyPrepOffset(type, name, offset);
}

// Adds to what stands under the name: 5 and then 5 again gives 10, where AddPropertyPrepOffset is
// given the new total.
void Character::AddValuePropertyPrepOffset(PropertyType type, std::string_view name, const MyVector5& addValue) {
  if (!HasPropertyPrepOffset(type, name)) return AddPropertyPrepOffset(type, name, addValue);
  AddPropertyPrepOffset(type, name, data->propertiesDict[type].GetPropertyPrepOffset(name) + addValue);
}

void Character::RemovePropertyPrepOffset(PropertyType type, std::string_view name) {
  data->propertiesDict[type].RemovePropertyPrepOffset(name);
  AfterOffset(type, true);
}

bool Character::HasPropertyTempOffset(PropertyType type, std::string_view name) const {
  const Property* property = data->propertiesDict.Find(type);
  return property && property->HasPropertyTempOffset(name);
}

void Character::AddPropertyTempOffset(PropertyType type, std::string_view name, const MyVector5& offset) {
  // Must be read before the offset goes in. A maximum that falls from 100 to 80 cuts health to 80,
  // while one that rises leaves health alone.
  const float formerMaxHealth = data->MaxHealth();
  data->propertiesDict[type].AddPropertyTempOffset(name, offset);
  AfterOffset(type, data->MaxHealth() < formerMaxHealth);  // more of it takes nothing away
}

void Character::UpdatePropertyTempPrepOffset(PropertyType type, std::string_view name, const MyVector5& offset) {
  data->propertiesDict[type].UpdatePropertyTempOffset(name, offset);
  AfterOffset(type, false);
}

// Health is not cut when a boost ends: 150 of 150 becomes 150 of 100, and RecoverHealth leaves it
// so.
void Character::RemovePropertyTempOffset(PropertyType type, std::string_view name) {
  data->propertiesDict[type].RemovePropertyTempOffset(name);
  AfterOffset(type, false);
}
