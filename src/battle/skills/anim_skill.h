// Skills that strike at the hit frames of their animation: at a target, with a bullet, or over an area. Their kinds say
// what is released (CreateSkillRelease) or shape each release (CreateOneSkillRelease); see docs/skills.md.
#pragma once

#include <climits>

#include "battle/releases/skill_release_pool.h"
#include "battle/skills/cast_skill.h"

// The effects around whoever casts. Times are parts of the animation, 0 to 1.
struct SelfEffect {
  bool hasSelfEffect = false;
  bool 特效无论如何都在角色前面 = false;
  bool 面朝下放技能时不需要特效上下翻转且不需要改变Y坐标 = false;
  GraphicEffectName selfEffect{};
  float 什么时候释放自身特效 = 0;
  Vec3 offset;
  bool 是否存在第二次特效 = false;
  float 什么时候释放第二次自身特效 = 0;
  GraphicEffectName secondSelfEffect{};
  bool 是否生成脚底特效 = false;
  float 什么时候生成脚底特效 = 0;
  GraphicEffectName footEffect{};
  float 脚底特效时间 = 0;  // 0 is a second
  bool 是否生成手部特效 = false;
  float 什么时候生成手部特效 = 0;
  GraphicEffectName handEffect{};
  Vec3 handOffset;
  bool 是否创建法阵特效 = false;
  float 什么时候生成法阵特效 = 0;
  GraphicEffectName methodEffect{};
  float backDistance = 0, effectTime = 0;
  RECORD(SelfEffect, hasSelfEffect, 特效无论如何都在角色前面, 面朝下放技能时不需要特效上下翻转且不需要改变Y坐标,
         selfEffect, 什么时候释放自身特效, offset, 是否存在第二次特效, 什么时候释放第二次自身特效, secondSelfEffect,
         是否生成脚底特效, 什么时候生成脚底特效, footEffect, 脚底特效时间, 是否生成手部特效, 什么时候生成手部特效,
         handEffect, handOffset, 是否创建法阵特效, 什么时候生成法阵特效, methodEffect, backDistance, effectTime)
};

class DefaultAnimSkill : public CastSkill {
  CLASS(DefaultAnimSkill, CastSkill)
 public:
  GraphicEffectName hitEffect{};
  float hitEffectScale = 1;
  SelfEffect 自身特效;
  SkillReleasePrefabName skillReleasePrefabName = SkillReleasePrefabName::targetSkillRelease;
  bool 技能Release根据朝向翻转ScaleY = false;
  float lifeTime = 0.1f;  // of each release
  float addBuffRate = 0;
  BuffID buffID = BuffID::none;
  float buffLifeTime = 5;
  bool autoFaceTarget = true;
  bool 瞄准敌人的中心 = true;  // or his feet
  bool 特效显示是否为Release位置 = false;
  Vec3 releasePosOffset;

  Event<void(CustomSkillRelease*)> OnCreateOneSkillRelease;
  Event<void(const std::string& animName, float animLifeTime, float trackTime)> OnCallSelfSkillRelease;

  void OnSkillHold(const Bodies& targets) override;
  void OnSkillUp() override { EndCast(); }
  void OnAttackEvent(FigureEntry& entry, const std::string& event) override;
  void CreateSkillRelease(float damage) override;
  void CopyFrom(const Skill* source) override;

  // Whether the buff takes hold.
  bool BuffCheckSuccess(Body* target) const;
  // Whether no buff can take hold now; uses up a layer of the target's resistance.
  static bool Withstands(Body& target);
  static void DefaultEffectFuncOnAttackEnemyFunc(SkillRelease* release, IHealth* target, GraphicEffectName hitEffect,
                                                 float hitEffectScale, bool aimAtCentre, bool atRelease);

 protected:
  enum class BuffRule { None, Plain, Resistible };  // plain: whatever accuracy and resistance say

  virtual void TryFindTarget(const Bodies&) {}
  virtual void GetPositionAndScale(Vec3& position, Vec3& scale) const;  // of the self effects
  virtual Vec3 GetSkillReleaseScale() const;
  virtual Vec3 创建TargetSkillRelease的位置() const;
  virtual void CreateOneSkillRelease(CustomSkillRelease&) {}
  virtual void OnHit(IHealth* target, SkillRelease* release, BuffRule rule);

  CustomSkillReleaseData ReleaseData(float damage, Vec3 position, BuffRule rule);
  TargetSkillRelease* FireAt(Body* target, const CustomSkillReleaseData& data) const;
  void Created(CustomSkillRelease* release);

  Vec3 AimPoint(const Body& target) const;
  Vec3 Forward(Vec3 value) const;  // with x mirrored while the caster faces left

 private:
  std::vector<UpdateEventAction> Moments();
  void ShowSelfEffect(GraphicEffectName name) const;
  void ShowFootEffect() const;
  void ShowHandEffect() const;
  void ShowFormation() const;
  void ShowOnBody(GraphicEffectName name, Vec3 position, Vec3 scale) const;
};

class ReleaseBulletAnimSkill : public DefaultAnimSkill {
  CLASS(ReleaseBulletAnimSkill, DefaultAnimSkill)
 public:
  float speed = 1;
  int bulletPierce = INT_MAX;  // how many it may hit
  Vec3 effectScale{1, 1, 1};

  void CreateSkillRelease(float damage) override;
  void CopyFrom(const Skill* source) override;

 protected:
  virtual Vec3 ReleasePos() const { return DefaultAnimSkill::创建TargetSkillRelease的位置(); }
  BulletSkillRelease* Shoot(float damage, Vec3 from, Vec3 direction, Vec3 scale);
};

ENUM(CustomReleaseBornPosType, self, target)

class CustomReleaseAnimSkill : public DefaultAnimSkill {
  CLASS(CustomReleaseAnimSkill, DefaultAnimSkill)
 public:
  float delayCreateCustomSkillRelease = 0;
  CustomReleaseBornPosType bornPosType = CustomReleaseBornPosType::self;
  bool createEffect = true;
  GraphicEffectName effectName{};
  float effectLifeTime = 1;
  Vec3 size{1, 1, 1};
  bool deathCanAttack = false;
  float rotatez = 30;

  void CreateSkillRelease(float damage) override;

 protected:
  virtual float triggerInterval() const;
  virtual Vec3 releaseScale() const;

  Vec3 BornPoint(Vec3 offset) const;
  // None when the caster may no longer strike.
  CustomSkillRelease* LayArea(float damage, Vec3 point, float rotation);
};
