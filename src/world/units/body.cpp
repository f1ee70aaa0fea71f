/*
 * Runs one unit of the world: its place and looks, its steps, skills, buffs and death. Health,
 * speed and camp are read from the character's record, while the battle component decides whether
 * a step may begin, go on or end. Skills sit in numbered slots and buffs under their id, one to
 * each, and both are listed before their own OnAdd runs. Death marks the unit first, asks the hook
 * whether it is to be destroyed, and then ends either at once or after the fall, by way of
 * EndDeath. Other code follows all this through the events raised along the way.
 */
#include "world/units/body.h"

#include "battle/battle.h"
#include "battle/buff.h"
#include "battle/character.h"
#include "battle/effects/msg_float.h"
#include "battle/skill.h"
#include "core/time/update_ex.h"
#include "data/tables/prefab_manager.h"
#include "disciples/character_data.h"
#include "disciples/traits.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/space/space.h"
#include "engine/tween/tween.h"
#include "scenes/launcher.h"
#include "world/map/main_map.h"
#include "world/player.h"
#include "world/units/body_animator.h"
#include "world/units/move_agent.h"

REFLECT(BodyESSaveComponent) { SAVED(worldPosition); }
REFLECT(Body) { AUTHORED(isBoss, 灵根, playDeathAnimWhenDeath); }

namespace {

// Only a hit is kept. While the component is missing each call looks again, so one that is added
// later is still found.
template <class T>
Ref<T> Cached(Ref<T>& cache, const Body& body) {
  if (!cache) cache = body.get<T>();
  return cache;
}

// The flag lets OnSkillDown through once per press, however many frames the skill is held; LetGo
// clears it again and reports whether there was anything to let go.
void Press(Skill& skill, const Bodies& targets) {
  if (!std::exchange(skill.isSkillDown, true)) skill.OnSkillDown(targets);
}

bool LetGo(Skill& skill) {
  if (!std::exchange(skill.isSkillDown, false)) return false;
  skill.OnSkillUp();
  return true;
}

}  // namespace

// Each voter is asked even after another has said no, because destroys() stands on the left of &&.
// Votes of true, false, true give false; with no voters the answer stays true.
EventToken DeathHook::add(const Entity* owner, std::function<bool()> destroys) {
  return votes_.add(owner, [destroys = std::move(destroys)](bool& destroy) { destroy = destroys() && destroy; });
}

bool DeathHook::operator()() const {
  bool destroy = true;
  votes_(destroy);
  return destroy;
}

// ---- parts and record ---------------------------------------------------------------------------------------------

Body* Body::On(const Object* object) { return object && object->layer == "Body" ? object->get<Body>() : nullptr; }

Ref<Character> Body::character() const { return Cached(character_, *this); }
Ref<Battle> Body::battle() const { return Cached(battle_, *this); }
Ref<BodyAnimator> Body::animator() const { return Cached(animator_, *this); }
Ref<SortingGroup> Body::sortingGroup() const { return Cached(sortingGroup_, *this); }
Ref<Collider> Body::collider() const { return Cached(collider_, *this); }

Ref<MoveAgent> Body::moveAgent() {
  if (!moveAgent_) moveAgent_ = GetOrAdd<MoveAgent>()->Init(this);
  return moveAgent_;
}

// The getters below go through character() and its record unchecked, so both must be there before
// any of them is called.
const std::shared_ptr<CharacterData>& Body::characterData() const { return character()->data; }
int64_t Body::OnlyID() const { return characterData()->OnlyID; }
float Body::MoveSpeed() const { return characterData()->MoveSpeed(); }
int Body::Camp() const { return characterData()->camp; }
float Body::MaxHealth() const { return characterData()->MaxHealth(); }
float Body::CurrentHealth() const { return characterData()->Health; }
float Body::CurrentShield() const { return character()->Shield.value(); }

const std::string& Body::bodyName() const {
  const std::string& name = characterData()->BodyName;
  return name.empty() ? object().name : name;
}

// Skills may come and go meanwhile.
template <class Act>
void Body::EachSkill(Act&& act) {
  // The slot and skill are copied, and the next entry is sought by key, so act may remove the
  // skill it was given. With slots 1, 3 and 5, removing 1 still leads on to 3. A skill added
  // meanwhile is visited only if its slot is higher than the current one.
  for (auto at = skills_.begin(); at != skills_.end();) {
    const auto [slot, skill] = *at;
    if (skill) act(slot, *skill);
    at = skills_.upper_bound(slot);
  }
}

void Body::SetData(const std::shared_ptr<CharacterData>& record) {
  while (!skills_.empty()) RemoveSkill(skills_.begin()->first);
  // The old skills are gone by now, so their OnRemove still ran against the former record. The new
  // ones are added last and find the new record in place.
  character()->SetData(record);
  animator()->SetData(*record);
  for (const auto& [slot, book] : record->skillNames) AddSkill(book, slot);
}

void Body::ReSetAnimator(const CharacterData& record) { animator()->SetData(record); }

// ---- life and save ------------------------------------------------------------------------------------------------

void Body::onWake() {
  selfCheckCanMove = CanMove.GetNewHandler();
  selfCheckCanMove->SetValue(true);
  bodyScale.onValueChange.add(this, &Body::OnBodyScaleChange);
  if (const Object* root = GatVisual()) visualRestHeight_ = root->localPosition().y;
}

void Body::onStart() {
  // Hidden and subscribed before the base class starts, so that a load begun there already finds
  // FadeIn listening.
  if (loadOnStart && activeSave && LivesInSect()) {
    SetAlpha(0);
    OnLoadBodyESSaveComponentAfter.add(this, &Body::FadeIn);
  }
  SavedBehaviour::onStart();
  SetFaceDir(onStartSetFace);
}

bool Body::LivesInSect() const {
  // The camp is asked last: outside the main scene the answer is no without touching the record.
  return Launcher::singleton() && Launcher::singleton()->isMainScene() && Camp() == Character::PlayerCamp;
}

void Body::FadeIn(Body*) {
  UpdateEx::Add({.owner = this,
                 .timeLength = 0.5f,
                 .updateInterval = 0.04f,
                 .updateAction = [this](float progress) { SetAlpha(progress); },
                 .afterAction = [this] { SetAlpha(1); }});
}

bool Body::Load(BodyESSaveComponent& record) {
  object().setPosition(record.worldPosition);
  // No map means no correction. Otherwise a unit whose saved place is now off the map is put at
  // the gate; the saved position has to be set first, since the check reads the foot position.
  const Ref<MainMap> map = is上山中的弟子 || !LivesInSect() ? nullptr : MainMap::singleton();
  if (map && Player::singleton() && map->GetPathOverlayTile(footPosition())->isOffTheMap())
    object().setPosition(Player::singleton()->GatePosition());
  OnLoadBodyESSaveComponentAfter(this);
  return true;
}

// The position is filled in before OnSave, so listeners receive a record that already has it.
void Body::Store(BodyESSaveComponent& record) {
  record.worldPosition = footPosition();
  OnSave(record);
}

bool Body::ApplyOfflineEarnings(double offlineSeconds) {
  OnApplyOfflineEarnings(offlineSeconds);
  return true;
}

void Body::DestroySelf(bool destroyMySaveComponent) {
  // A disciple's record lives on, and must not keep what a skill gave him in a fight.
  if (activeSave && LivesInSect()) EachSkill([this](int slot, Skill&) { RemoveSkill(slot); });
  character()->DestroySelf();
  SavedBehaviour::DestroySelf(destroyMySaveComponent);
  // A worker saves his unit as he leaves his work, which would bring the deleted file back.
  if (destroyMySaveComponent && AutoSave) activeSave = false;
  OnDestroySelf();
}

// ---- place and looks ----------------------------------------------------------------------------------------------

Vec3 Body::gravityCenterPosition() const { return footPosition() + collider()->offset; }
// Half the collider's height above its centre: with feet at y 0, an offset of 0.9 and a height of
// 1.8, the head is at 1.8.
Vec3 Body::headPosition() const { return gravityCenterPosition() + Vec3(0, collider()->bounds().size().y / 2); }

// The sum is what is added to the normal size: 0 gives scale 1, 0.5 gives 1.5.
void Body::OnBodyScaleChange(float sum) { tween(object()).scaleTo(1 + sum, 0.2f); }

// The collider goes with the looks, so a hidden unit has none enabled. The health display is only
// hidden here; showing the unit does not bring it back.
void Body::SetVisual(bool visual) {
  if (Object* root = GatVisual()) root->setActive(visual);
  SetColliderEnable(visual);
  if (!visual) character()->HideHealthUI();
}

bool Body::IsVisual() const {
  const Object* root = GatVisual();
  return root && root->active();
}

void Body::SetAlpha(float alpha) { animator()->SetAlpha(alpha); }

void Body::SetFaceRight(bool isRight) {
  if (std::exchange(isFaceRight_, isRight) != isRight) MOnSetFaceRight(isRight);
}

void Body::SetFaceDown(bool isDown) {
  if (std::exchange(isFaceDown_, isDown) != isDown) MOnSetFaceDown(isDown);
}

// A zero counts as not down and not right, so a purely vertical direction also turns the unit to
// the left.
void Body::SetFaceDir(Vec3 direction) {
  SetFaceDown(direction.y < 0);
  SetFaceRight(direction.x > 0);
}

// ---- steps --------------------------------------------------------------------------------------------------------

bool Body::OnMoveDown(bool fly, bool) {
  // The flying flag is set even if the unit is moving already or the battle component refuses, so
  // a change between walking and flying needs no new start.
  IsFlyMoving.SetValue(fly);
  if (ismoving) return false;
  ismoving = battle()->MoveDown();
  if (ismoving) mOnMoveDown(fly);
  return ismoving;
}

bool Body::OnMoveUp(bool forceMove) {
  IsFlyMoving.SetValue(false);
  if (!ismoving) return false;
  const bool stands = battle()->MoveUp();
  // Cleared even when the battle component answers no; that answer only decides whether mOnMoveUp
  // is raised.
  ismoving = false;
  if (forceMove) {
    // A constant force would go on pushing after the last step, and the velocity already gained
    // would carry the unit further, so both are zeroed.
    ForceClear();
    if (const auto rigid = get<RigidBody>()) rigid->velocity = {};
  }
  if (stands) mOnMoveUp();
  // Cleared after mOnMoveUp, so its listeners can still read the last direction.
  currentDirection = {};
  return stands;
}

bool Body::OnMoveHold(Vec3 direction, bool fly, bool forceMove, std::optional<Vec3> heading) {
  IsFlyMoving.SetValue(fly);
  // Holding starts the move by itself, so callers need no OnMoveDown first. Whether the unit
  // really moves this time is up to MoveHold; on a refusal neither position nor facing changes.
  if (!ismoving) OnMoveDown(fly, false);
  if (!battle()->MoveHold(direction)) return false;
  currentDirection = direction;
  MovePosition(direction, fly, forceMove);
  SetFaceDir(heading.value_or(direction));
  mOnMoveHold(direction, fly);
  return true;
}

void Body::MovePosition(Vec3 direction, bool doubleSpeed, bool forceMove) {
  const Vec3 speed = direction * MoveSpeed() * (doubleSpeed ? 2 : 1);
  // Without force the unit is shifted by one physics step per call: speed 3 and a step of 0.02 s
  // give 0.06. With force, the push set below stays until it is replaced or ForceClear is called.
  if (!forceMove) return object().setPosition(footPosition() + speed * Time::physicsStep);
  GetOrAdd<ConstantForce>()->force = GetForceForSpeed(speed, *GetOrAdd<RigidBody>()).xy();
}

void Body::AddPosition(Vec3 delta) {
  if (!IsRigidMode()) return object().setPosition(footPosition() + delta);
  RigidBody& rigid = *get<RigidBody>();
  // The impulse gives a starting speed of drag times delta, which the drag then uses up over a
  // distance of about delta. The unit glides there instead of jumping.
  rigid.addImpulse(GetForceForSpeed(delta, rigid).xy());
}

Vec3 Body::GetForceForSpeed(Vec3 speed, const RigidBody& body) {
  constexpr float step = Time::physicsStep;
  // Comes down to mass times drag times speed, the force that balances the drag at that speed.
  // Mass 2, drag 5, speed 3 and step 0.02: 3 / (0.18 / 2) * 0.9 = 30.
  return speed / ((1 / body.linearDrag - step) / body.mass) * (1 - step * body.linearDrag);
}

void Body::ForceClear() {
  if (const auto push = get<ConstantForce>()) push->force = {};
}

bool Body::IsRigidMode() const {
  const auto rigid = get<RigidBody>();
  return rigid && rigid->simulated;
}

void Body::SetColliderIsTrigger(bool isTrigger) { collider()->trigger = isTrigger; }
void Body::SetColliderEnable(bool enable) { collider()->setEnabled(enable); }
void Body::SetRigidbodySimulated(bool simulated) { GetOrAdd<RigidBody>()->simulated = simulated; }

// ---- skills -------------------------------------------------------------------------------------------------------

Skill* Body::SkillIn(int slot) const {
  const auto found = skills_.find(slot);
  return found == skills_.end() ? nullptr : found->second.get();
}

void Body::AddSkill(const std::shared_ptr<SkillData>& skillData, int slot) {
  const Skill* prefab = skillData ? skillData->Template() : nullptr;
  // Left before RemoveSkill, so a book without a template does not cost the slot its present
  // skill.
  if (!prefab) return;
  RemoveSkill(slot);
  Skill* skill = clone(*prefab, &object());
  // RemoveSkill asks the battle component by this name whether the skill is being cast, so the two
  // have to agree.
  skill->object().name = skillData->skillName;
  skill->object().setLocalPosition({});
  skills_[slot] = skill;
  skill->OnInit(skillData);
  skill->OnAdd(slot, this);
  OnAddSkill(skill, slot);
}

void Body::RemoveSkill(int slot) {
  const Ref<Skill> skill = SkillIn(slot);
  if (skill) skill->OnRemove();
  // Erased even if the skill itself is already gone; otherwise the loop in SetData, which runs
  // until the list is empty, would never end. Listeners of OnRemoveSkill find the slot free.
  skills_.erase(slot);
  if (!skill) return;
  // Nobody else would end its cast.
  if (battle()->IsBusyWith(skill->object().name)) battle()->ForcedSwitchState(HeroState::Idle);
  OnRemoveSkill(skill.get(), slot);
  skill->object().destroy();
}

void Body::RemoveSkill(const Skill* skill) {
  const auto found = std::ranges::find_if(skills_, [&](const auto& held) { return held.second == skill; });
  if (found != skills_.end()) RemoveSkill(found->first);
}

void Body::SkillDown(int slot, const Bodies& targets) {
  if (Skill* skill = SkillIn(slot)) Press(*skill, targets);
}

void Body::SkillHold(int slot, const Bodies& targets) {
  Skill* skill = SkillIn(slot);
  if (!skill) return;
  // A hold without a press before it counts as the press too, so OnSkillDown comes before the
  // first OnSkillHold.
  Press(*skill, targets);
  skill->OnSkillHold(targets);
  OnSkillHold(slot, skill, targets);
}

void Body::SkillUp(int slot) {
  // The event is raised only for a skill that was down; letting go twice does nothing the second
  // time.
  if (Skill* skill = SkillIn(slot); skill && LetGo(*skill)) OnSkillUp(skill);
}

void Body::AllSkillHold(const Bodies& targets) {
  EachSkill([&](int slot, Skill& skill) {
    Press(skill, targets);
    OnSkillHold(slot, &skill, targets);
    skill.OnSkillHold(targets);
  });
}

void Body::AllSkillUp() {
  EachSkill([](int, Skill& skill) { LetGo(skill); });
}

void Body::AllSkillOnFirstCD() {
  EachSkill([](int, Skill& skill) { skill.cd.SetTimeLeft(skill.首次释放技能前CD); });
}

void Body::CallSkillRelease(Skill* skill, const std::string& animName, float skillAnimLifeTime, float trackTime) {
  OnSkillRelease(this, skill, animName, skillAnimLifeTime, trackTime);
}

void Body::EnterBattle(Map* map) {
  // Runs a frame later, when the map may have gone, hence the Ref and the check.
  UpdateEx::NextFrameRun(this, [this, map = Ref<Map>(map)] {
    if (!map) return;
    EachSkill([](int, Skill& skill) { skill.EnterBattle(); });
    // Goes through a copy, so a talent may change the list as it enters the battle.
    for (const Ref<Talent>& talent : std::vector(character()->talentInstances))
      if (talent) talent->EnterBattle(*map);
    for (const Ref<Personality>& personality : std::vector(character()->personalityInstances))
      if (personality) personality->EnterBattle(*map);
  });
}

// ---- buffs and hits -----------------------------------------------------------------------------------------------

Buff* Body::HasBuff(BuffID buffID) const {
  const auto found = buffList_.find(buffID);
  return found == buffList_.end() ? nullptr : found->second.get();
}

Buff* Body::AddBuff(Body* bodyFrom, BuffID buffID, int level, float lifeTime,
                    const std::function<void(Buff*)>& OnSetTimeBefore, bool showMsg, bool showUIIcon) {
  uOnAddBuff(buffID);
  if (bodyFrom) bodyFrom->uOnMakeBuff(buffID, this);
  // A buff the unit already has is not made again: it skips this block and is only renewed by
  // ReFlush below. So mOnMakeBuff is raised for new buffs alone, the other events for renewed ones
  // too.
  if (Buff* made = HasBuff(buffID) ? nullptr : BuffEx::CreateBuff(this, buffID)) {
    buffList_[buffID] = made;
    made->OnAdd();
    made->showUI = showUIIcon;
    if (bodyFrom) bodyFrom->mOnMakeBuff(buffID, made, this);
  }
  Buff* buff = HasBuff(buffID);
  if (!buff) {
    logError("没有Buff： {0}", buffID);
    return nullptr;
  }

  // The caller's chance to adjust the buff before ReFlush applies level and time.
  if (OnSetTimeBefore) OnSetTimeBefore(buff);
  buff->ReFlush(bodyFrom, level, lifeTime);
  mOnAddBuff(buffID, buff);
  buff->showUI = showUIIcon;
  if (showMsg)
    MsgFloatCanvas::singleton()->AddBuffMsgString(character().get(), format("{0}!", buffID),
                                                  headPosition() + Vec3(0, 0.4f), IsAnyTypeBoss() ? 1.5f : 1,
                                                  buff->真实伤害类型, 1, MsgAnimType::Bigger);
  return buff;
}

void Body::RemoveBuff(BuffID buffID) {
  Buff* buff = HasBuff(buffID);
  if (!buff) return;
  // Still listed while OnRemove runs, so HasBuff finds it there.
  buff->OnRemove();
  buff->DestroySelf();
  buffList_.erase(buffID);
}

std::optional<AttackDamageMessage> Body::GetAttack(SkillRelease* sender, const GraphicEffect& graphicEffect,
                                                   const SoundEffect& soundEffect) {
  // The wrappers let either effect be left out. They refer to this call's arguments, so they must
  // not be kept beyond it.
  const auto show = [&](Body* body, SkillRelease* release) {
    if (graphicEffect) graphicEffect(body, release);
  };
  const auto sound = [&](Body* body) {
    if (soundEffect) soundEffect(body);
  };
  return GetAttackAsBody(sender, show, sound);
}

std::optional<AttackDamageMessage> Body::GetAttackAsBody(SkillRelease* sender, const BodyGraphicEffect& graphicEffect,
                                                         const BodySoundEffect& soundEffect) {
  return OnGetAttack(sender, graphicEffect, soundEffect);
}

// ---- death --------------------------------------------------------------------------------------------------------

static void SwitchBoxes(const Object& unit, bool on) {
  for (BoxCollider* box : unit.allBelow<BoxCollider>()) box->setEnabled(on);
}

void Body::Death() {
  if (isDeath) return logWarning("已经死亡");
  ForceClear();
  const bool wasTrigger = std::exchange(collider()->trigger, true);
  SwitchBoxes(object(), false);
  // Set before any listener is called, so that they see a dead unit and a second Death from among
  // them stops at the check above.
  isDeath = true;
  ++deaths_;
  uOnDeath(this);

  // The wish to fall is read before the hook runs, so nothing done in there changes it for this
  // death.
  const bool falls = playDeathAnimWhenDeath, destroy = OnDeathAnimPlayComponent();
  if (!isDeath) {  // revived on the spot
    SetColliderIsTrigger(wasTrigger);
    return EndDeath(false);
  }
  if (falls) return Fall(destroy);
  EndDeath(destroy);
}

// By the clock and not by the figure: one that is hidden, or turned meanwhile, would never report its end.
void Body::Fall(bool destroy) {
  // A unit that is to stay counts as alive again while it still falls, so it can die anew before
  // the timer below has run out.
  if (!destroy) isDeath = false;
  float seconds = 0;
  animator()->PlayAnim(animator()->DeathAnimStr(), false, {}, &seconds);
  // The fade fills the end of the fall: 1.2 s of animation fades from 0.9 on, one of 0.2 s fades
  // all the way through.
  const float fade = std::min(seconds, 0.3f);
  const auto vanish = [this](float progress) {
    if (isDeath) SetAlpha(1 - progress);
  };
  if (destroy) UpdateEx::Add({.owner = this, .delay = seconds - fade, .timeLength = fade, .updateAction = vanish});
  // The count tells deaths apart: if the unit is revived and dies again during the first fall, the
  // first timer finds 2 instead of 1 and leaves the end to the second. Revived without dying
  // again, it ends with destroy false and stays.
  UpdateEx::DelayRun(this, seconds, [this, destroy, death = deaths_] {
    if (death == deaths_ && object().active()) EndDeath(destroy && isDeath);
  });
}

void Body::EndDeath(bool destroy) {
  // Raised before DestroySelf, while listeners can still use the unit.
  mOnDeath(this, destroy);
  if (destroy) DestroySelf(true);
}

void Body::Revive(bool forcedToIdle) {
  if (std::exchange(isDeath, false)) {
    SwitchBoxes(object(), true);
    SetAlpha(1);
  } else {
    logWarning("没有死亡");
  }
  // Done for a living unit too, which otherwise gets only the warning.
  if (forcedToIdle) battle()->ForcedSwitchState(HeroState::Idle);
}
