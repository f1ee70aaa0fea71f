// One unit in a scene: a disciple, the sect master, a beast, any fighter. It holds skills and buffs, faces, steps, dies
// and comes back, and tells all that by events. Beside it on its object stand `Character` (health and record), `Battle`
// (state and hits), `BodyAnimator` (figures) and, from its first walk on, `MoveAgent`.
//
//   Body* body = clone(*prefab);
//   body->SetData(record);
//   map->AddHumanBody(body);
//   body->moveAgent()->map = map;
//
// Events whose names begin with u come before the effect, those with m after it.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "battle/shields.h"
#include "battle/target.h"
#include "core/collections/multi_value.h"
#include "data/saves/es_mono_behaviour.h"
#include "world/units/bodies.h"

class Battle;
class BodyAnimator;
class Buff;
class Character;
class CharacterData;
class Map;
class MoveAgent;
class Worker;
struct SkillData;

ENUM(IsBoss, 非Boss, 通用Boss, 下山历练特有Boss, 特殊Boss)
ENUM(HeroState, Idle, Run, Special, Stiff, Death)

class BodyESSaveComponent : public ESSaveComponent {
  CLASS(BodyESSaveComponent, ESSaveComponent)
 public:
  Vec3 worldPosition;
};

// Asks everybody who has a say whether a dead unit is destroyed. A single no keeps it.
class DeathHook {
 public:
  EventToken add(const Entity* owner, std::function<bool()> destroys);
  void remove(EventToken token) { votes_.remove(token); }
  void clear() { votes_.clear(); }
  bool operator()() const;

 private:
  Event<void(bool& destroy)> votes_;
};

class Body : public ESMonoBehaviour<BodyESSaveComponent>, public IStuff, public IHealth {
  CLASS(Body, ESMonoBehaviour<BodyESSaveComponent>)
 public:
  using BodyGraphicEffect = std::function<void(Body*, SkillRelease*)>;
  using BodySoundEffect = std::function<void(Body*)>;

  IsBoss isBoss = IsBoss::非Boss;
  灵根Type 灵根 = 灵根Type::无;
  Vec3 onStartSetFace{1, 1, 0};
  bool is上山中的弟子 = false;  // on his way up to the gate, and so off the map by right

  static Body* On(const Object* object);  // the unit that a collider's object is; none on other layers

  // Its parts and its record
  Ref<Character> character() const;
  Ref<Battle> battle() const;
  Ref<BodyAnimator> animator() const;
  Ref<SortingGroup> sortingGroup() const;
  Ref<MoveAgent> moveAgent();  // made on first use
  bool HasMoveAgent() const { return bool(moveAgent_); }
  const std::shared_ptr<CharacterData>& characterData() const;
  int64_t OnlyID() const;
  const std::string& bodyName() const;
  bool IsAnyTypeBoss() const { return isBoss != IsBoss::非Boss; }
  float MoveSpeed() const;
  int Camp() const override;
  float MaxHealth() const override;
  float CurrentHealth() const override;
  float CurrentShield() const override;

  virtual void SetData(const std::shared_ptr<CharacterData>& record);  // again: the skills are replaced
  virtual void ReSetAnimator(const CharacterData& record);             // after a change of clothes

  // Where it is and how it looks
  Vec3 footPosition() const { return object().position(); }
  Vec3 gravityCenterPosition() const override;
  Vec3 headPosition() const;
  Vec3 GetBodyScale() const { return object().localScale(); }
  MultiFloat bodyScale;  // the sum of its handles is added to 1
  void SetVisual(bool visual);
  bool IsVisual() const;
  Object* GatVisual() const { return object().find("root"); }
  float visualRestHeight() const { return visualRestHeight_; }  // of the visual, while nothing throws it
  void SetAlpha(float alpha);

  // Facing
  bool isFaceRight() const { return isFaceRight_; }
  bool isFaceDown() const { return isFaceDown_; }
  void SetFaceRight(bool isRight);
  void SetFaceDown(bool isDown);
  void SetFaceDir(Vec3 direction);
  Vec3 GetFaceDir() const { return GetFaceDirNormal() * Vec3(1, 0.5f); }  // along the slanted ground
  Vec3 GetFaceDirNormal() const { return {isFaceRight_ ? 1.0f : -1.0f, isFaceDown_ ? -1.0f : 1.0f}; }
  Event<void(bool)> MOnSetFaceRight, MOnSetFaceDown;

  // Steps. `forceMove`: pushed by a force, so that solid units give way to each other.
  MultiBool CanMove{MultiBool::AND};
  std::shared_ptr<RefBool> selfCheckCanMove;
  bool ismoving = false;
  RefBool IsFlyMoving;
  Vec3 currentDirection;
  bool OnMoveDown(bool fly = false, bool forceMove = false);
  bool OnMoveUp(bool forceMove = false);
  // One who follows a way looks where it leads, not along each step.
  bool OnMoveHold(Vec3 direction, bool fly = false, bool forceMove = false, std::optional<Vec3> heading = {});
  void MovePosition(Vec3 direction, bool doubleSpeed = false, bool forceMove = false);  // whatever its state
  void AddPosition(Vec3 delta);
  float CalculateMoveTime(Vec3 start, Vec3 end) const { return (end - start).length() / MoveSpeed(); }
  static Vec3 GetForceForSpeed(Vec3 speed, const RigidBody& body);
  void ForceClear();
  bool IsRigidMode() const;
  void SetColliderIsTrigger(bool isTrigger);
  void SetColliderEnable(bool enable);
  void SetRigidbodySimulated(bool simulated);
  Event<void(bool fly)> mOnMoveDown;
  Event<void()> mOnMoveUp;
  Event<void(Vec3 direction, bool fly)> mOnMoveHold;

  // Skills, by slot: 0 is the main one, 1 the ultimate. Each is pressed once, held for a while and let go once.
  const std::map<int, Ref<Skill>>& AllSkills() const { return skills_; }
  Skill* MainSkill() const { return SkillIn(0); }
  Skill* SecondSkill() const { return skills_.size() > 1 ? SkillIn(1) : nullptr; }
  virtual void AddSkill(const std::shared_ptr<SkillData>& skillData, int slot);
  void RemoveSkill(int slot);
  void RemoveSkill(const Skill* skill);
  void SkillDown(int slot, const Bodies& targets);
  void SkillHold(int slot, const Bodies& targets);
  void SkillUp(int slot);
  void AllSkillHold(const Bodies& targets);
  void AllSkillUp();
  void AllSkillOnFirstCD();
  virtual void CallSkillRelease(Skill* skill, const std::string& animName, float skillAnimLifeTime, float trackTime);
  void EnterBattle(Map* map);  // skills and traits hear of it in the next frame
  Event<void(Body*, Skill*, const std::string& animName, float animLifeTime, float trackTime)> OnSkillRelease;
  Event<void(int slot, Skill*, const Bodies& targets)> OnSkillHold;
  Event<void(Skill*)> OnSkillUp;
  Event<void(Skill*, int slot)> OnAddSkill, OnRemoveSkill;

  // Buffs, one of each kind: a second application refreshes the first.
  Buff* AddBuff(Body* bodyFrom, BuffID buffID, int level, float lifeTime,
                const std::function<void(Buff*)>& OnSetTimeBefore = {}, bool showMsg = true, bool showUIIcon = true);
  void RemoveBuff(BuffID buffID);
  Buff* HasBuff(BuffID buffID) const;
  const std::map<BuffID, Ref<Buff>>& buffList() const { return buffList_; }
  MultiBool IsInvincible, 免疫控制状态;
  计数层数 免疫抵抗层数;
  Event<void(BuffID)> uOnAddBuff;
  Event<void(BuffID, Buff*)> mOnAddBuff;
  Event<void(BuffID, Body* target)> uOnMakeBuff;
  Event<void(BuffID, Buff*, Body* target)> mOnMakeBuff;

  // Hits and stiffness, which `Battle` answers
  std::optional<AttackDamageMessage> GetAttack(SkillRelease* sender, const GraphicEffect& graphicEffect,
                                               const SoundEffect& soundEffect) override;
  std::optional<AttackDamageMessage> GetAttackAsBody(SkillRelease* sender, const BodyGraphicEffect& graphicEffect = {},
                                                     const BodySoundEffect& soundEffect = {});
  virtual void AddStiff(const IStiffFrom* source) { OnAddStiff(source); }
  virtual void RemoveStiff(const IStiffFrom* source) { OnRemoveStiff(source); }
  void StateChange(HeroState last, HeroState target) { OnStateChange(last, target); }
  Event<std::optional<AttackDamageMessage>(SkillRelease*, const BodyGraphicEffect&, const BodySoundEffect&)>
      OnGetAttack;
  Event<void(const IStiffFrom*)> OnAddStiff, OnRemoveStiff;
  Event<void(HeroState last, HeroState target)> OnStateChange;

  // Death. It comes through battle()->TrySwitchState(HeroState::Death).
  bool isDeath = false;
  bool playDeathAnimWhenDeath = true;
  virtual void Death();
  void Revive(bool forcedToIdle);  // health is the caller's matter
  void ClearDeathAnimPlayComponent() { OnDeathAnimPlayComponent.clear(); }
  DeathHook OnDeathAnimPlayComponent;
  Event<void(Body*)> uOnDeath;
  Event<void(Body*, bool destroyed)> mOnDeath;  // when it has fallen

  // What maps, workers and buildings tell through it
  void CallMapOnAddThisBody(Map* map) { mapOnAddThisBody(map); }
  void AddRelaxTime(float seconds) { OnAddRelaxTime(seconds); }
  Event<void(Map*)> mapOnAddThisBody;
  Event<void(Worker*)> mOnAddWorker, mOnRemoveWorker;
  Event<void(float seconds)> OnAddRelaxTime;

  // Its save holds its place.
  void NeverSave() { AutoSave = loadOnStart = activeSave = false; }  // for fights and shows; before it starts
  std::string TypeStr() const override { return "Body"; }
  std::string OnlyIDStr() const override { return toText(OnlyID()); }
  bool ApplyOfflineEarnings(double offlineSeconds) override;
  void DestroySelf(bool destroyMySaveComponent) override;
  Event<void(Body*)> OnLoadBodyESSaveComponentAfter;
  Event<void(BodyESSaveComponent&)> OnSave;
  Event<void(double seconds)> OnApplyOfflineEarnings;
  Event<void()> OnDestroySelf;

  void onWake() override;
  void onStart() override;

 protected:
  bool Load(BodyESSaveComponent& record) override;
  void Store(BodyESSaveComponent& record) override;
  std::shared_ptr<BodyESSaveComponent> FirstCreate() override { return NewRecord<BodyESSaveComponent>(); }
  template <class T>
  std::shared_ptr<T> NewRecord() const {
    auto record = std::make_shared<T>();
    record->worldPosition = footPosition();
    return record;
  }

 private:
  Ref<Collider> collider() const;
  Skill* SkillIn(int slot) const;
  template <class Act>
  void EachSkill(Act&& act);
  bool LivesInSect() const;
  void FadeIn(Body*);
  void OnBodyScaleChange(float sum);
  void Fall(bool destroy);
  void EndDeath(bool destroy);

  mutable Ref<Character> character_;
  mutable Ref<Battle> battle_;
  mutable Ref<BodyAnimator> animator_;
  mutable Ref<SortingGroup> sortingGroup_;
  mutable Ref<Collider> collider_;
  Ref<MoveAgent> moveAgent_;
  std::map<int, Ref<Skill>> skills_;
  std::map<BuffID, Ref<Buff>> buffList_;
  bool isFaceRight_ = false, isFaceDown_ = true;
  float visualRestHeight_ = 0;
  int deaths_ = 0;
};
