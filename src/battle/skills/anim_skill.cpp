/*
 * Turns a cast into releases and carries each hit back to the skill. Holding the skill starts the
 * animation and schedules the caster's own effects at parts of it; every "act" event then leads to
 * CreateSkillRelease, which the bullet and area kinds override. The three versions here fill their
 * data through ReleaseData, whose callback returns a hit to OnHit for the hit effect and the buff
 * roll. What they make goes through Created, so subclass hooks and listeners see it. Damage is
 * fixed when the release is made, while buff and effect settings are read at the hit.
 */
#include "battle/skills/anim_skill.h"

#include <cfloat>

#include "battle/battle.h"
#include "battle/effects/effect_kinds.h"
#include "battle/releases/release_kinds.h"
#include "core/other_tool.h"
#include "disciples/character_data.h"
#include "world/units/body.h"

REFLECT(DefaultAnimSkill) {
  AUTHORED(hitEffect, hitEffectScale, 自身特效, skillReleasePrefabName, 技能Release根据朝向翻转ScaleY, lifeTime,
           addBuffRate, buffID, buffLifeTime, autoFaceTarget, 瞄准敌人的中心, 特效显示是否为Release位置,
           releasePosOffset);
}
REFLECT(ReleaseBulletAnimSkill) { AUTHORED(speed, bulletPierce, effectScale); }
REFLECT(CustomReleaseAnimSkill) {
  AUTHORED(delayCreateCustomSkillRelease, bornPosType, createEffect, effectName, effectLifeTime, size, deathCanAttack,
           rotatez);
}

// ---- the cast -------------------------------------------------------------------------------------------------------

void DefaultAnimSkill::OnSkillHold(const Bodies& targets) {
  // The targets are stored before the cooldown is asked, so a hold that begins no new cast still
  // renews them. Turning waits for TryFindTarget, in which a kind may look for a target of its
  // own.
  Targets = targets;
  if (!TryBeginCast()) return;
  TryFindTarget(targets);
  if (autoFaceTarget) Face(FirstTarget());
  const Playing cast = PlayCast(Moments());
  OnCallSelfSkillRelease(animName, cast.lifeTime, cast.trackTime);
  Announce(cast);
}

// Only "act" strikes, and an animation with several such events releases once at each, with Amount
// worked out anew. Nothing happens when the caster no longer stands, or when the skill needs a
// target and has none.
void DefaultAnimSkill::OnAttackEvent(FigureEntry&, const std::string& event) {
  if (event != "act" || !Stands(self)) return;
  if (aiArgs.targetType != 敌人检索::无需目标 && !FirstTarget()) return;
  if (self->IsAnyTypeBoss()) ShakeMainScene(1, 0.2f, randomInDisc());
  try {
    CreateSkillRelease(Amount());
  } catch (const std::exception& error) {
    // Logged here because the skill's name is known here, then thrown on so that the caller still
    // learns of the failure.
    logError("{0}  : {1}", SkillName(), error.what());
    throw;
  }
}

// The base copies its share first. A source of another kind stops at the cast, with the fields
// below left as they were. A new field of this class has to be added to this list by hand.
void DefaultAnimSkill::CopyFrom(const Skill* source) {
  CastSkill::CopyFrom(source);
  const auto* from = dynamic_cast<const DefaultAnimSkill*>(source);
  if (!from) return;
  animName = from->animName;
  hitEffect = from->hitEffect;
  hitEffectScale = from->hitEffectScale;
  自身特效 = from->自身特效;
  skillReleasePrefabName = from->skillReleasePrefabName;
  技能Release根据朝向翻转ScaleY = from->技能Release根据朝向翻转ScaleY;
  lifeTime = from->lifeTime;
  addBuffRate = from->addBuffRate;
  buffID = from->buffID;
  buffLifeTime = from->buffLifeTime;
  autoFaceTarget = from->autoFaceTarget;
  瞄准敌人的中心 = from->瞄准敌人的中心;
  特效显示是否为Release位置 = from->特效显示是否为Release位置;
  releasePosOffset = from->releasePosOffset;
}

// ---- effects around the caster --------------------------------------------------------------------------------------

std::vector<UpdateEventAction> DefaultAnimSkill::Moments() {
  const SelfEffect& own = 自身特效;
  std::vector<UpdateEventAction> moments;
  // Adds an entry only for an effect that is switched on. The order of the calls below is free,
  // because PlayCast sorts by part: 0.5 and 0.2 are played as 0.2, then 0.5.
  auto at = [&](bool wanted, float part, auto show) {
    if (wanted) moments.push_back({part, {this, show}});
  };
  at(own.hasSelfEffect, own.什么时候释放自身特效, [this] { ShowSelfEffect(自身特效.selfEffect); });
  at(own.hasSelfEffect && own.是否存在第二次特效, own.什么时候释放第二次自身特效,
     [this] { ShowSelfEffect(自身特效.secondSelfEffect); });
  at(own.是否生成脚底特效, own.什么时候生成脚底特效, [this] { ShowFootEffect(); });
  at(own.是否生成手部特效, own.什么时候生成手部特效, [this] { ShowHandEffect(); });
  at(own.是否创建法阵特效, own.什么时候生成法阵特效, [this] { ShowFormation(); });
  return moments;
}

// Only x follows the facing: with a facing x of -1, {2, 3, 0} becomes {-2, 3, 0}, whether the
// caster looks up or down.
Vec3 DefaultAnimSkill::Forward(Vec3 value) const { return value * Vec3{self->GetFaceDirNormal().x, 1, 1}; }

// Normally the offset is mirrored on both axes and starts from the gravity centre when facing
// down, otherwise from the feet. Facing {1, -1} with offset {2, 3} gives the centre plus {2, -3}
// and a scale of {-1, 1}. With the flag set, y is neither mirrored nor moved to the centre: the
// same case gives the feet plus {2, 3}.
void DefaultAnimSkill::GetPositionAndScale(Vec3& position, Vec3& scale) const {
  const Vec3 facing = self->GetFaceDirNormal(), offset = 自身特效.offset.xy();
  if (自身特效.面朝下放技能时不需要特效上下翻转且不需要改变Y坐标) {
    scale = {-facing.x, -1, 0};
    position = self->footPosition() + Forward(offset);
  } else {
    scale = -facing;
    position = (facing.y < 0 ? self->gravityCenterPosition() : self->footPosition()) + offset * facing;
  }
}

// The effect is a child of the caster and so moves with him. As last sibling it comes in front of
// the figure, as first behind it; a caster facing down always has it in front.
void DefaultAnimSkill::ShowOnBody(GraphicEffectName name, Vec3 position, Vec3 scale) const {
  GraphicEffect* effect =
      ShowEffect({.name = name, .position = position, .localScale = scale, .parent = &self->object()});
  const bool inFront = 自身特效.特效无论如何都在角色前面 || self->isFaceDown();
  effect->object().setSiblingIndex(inFront ? SIZE_MAX : 0);
}

void DefaultAnimSkill::ShowSelfEffect(GraphicEffectName name) const {
  Vec3 position, scale;
  GetPositionAndScale(position, scale);
  ShowOnBody(name, position, scale);
}

// Takes only the scale from GetPositionAndScale; the position is dropped because this effect stays
// at the feet whatever the offset says.
void DefaultAnimSkill::ShowFootEffect() const {
  Vec3 position, scale;
  GetPositionAndScale(position, scale);
  ShowEffect({.name = 自身特效.footEffect,
              .position = self->footPosition(),
              .localScale = scale,
              .lifeTime = 自身特效.脚底特效时间 != 0 ? 自身特效.脚底特效时间 : 1,
              .parent = &self->object()})
      ->SetLayer(SortingLayer::Floor, 1);
}

void DefaultAnimSkill::ShowHandEffect() const {
  ShowOnBody(自身特效.handEffect, self->gravityCenterPosition() + Forward(自身特效.handOffset.xy()),
             Forward({-self->GetBodyScale().x, 1, 1}));
}

void DefaultAnimSkill::ShowFormation() const {
  const Vec3 centre = self->gravityCenterPosition();
  GraphicEffect* effect =
      ShowEffect({.name = 自身特效.methodEffect, .position = centre, .lifeTime = 自身特效.effectTime});
  // Only an effect that carries a FormationEffect is turned to the caster's facing; any other
  // stays as shown at the centre.
  if (auto circle = effect->get<FormationEffect>()) circle->Set(centre, self->GetFaceDir(), 自身特效.backDistance);
}

// ---- releases and their hits ----------------------------------------------------------------------------------------

Vec3 DefaultAnimSkill::创建TargetSkillRelease的位置() const {
  return object().position() + Forward((releasePosOffset * self->GetBodyScale()).xy());
}

// The flipped y is -x * y of the facing: {1, 1} gives -1, {1, -1} gives 1, and {-1, -1} gives -1
// again. Without the flag the release simply has the caster's size.
Vec3 DefaultAnimSkill::GetSkillReleaseScale() const {
  const Vec3 facing = self->GetFaceDirNormal();
  return 技能Release根据朝向翻转ScaleY ? Vec3{1, -facing.x * facing.y, 1} : self->GetBodyScale();
}

Vec3 DefaultAnimSkill::AimPoint(const Body& target) const {
  return 瞄准敌人的中心 ? target.gravityCenterPosition() : target.footPosition();
}

// The common start of every release made here. The rule is captured by value, so each release
// keeps the buff rule it was made with, even when one skill makes releases under different rules.
CustomSkillReleaseData DefaultAnimSkill::ReleaseData(float damage, Vec3 position, BuffRule rule) {
  CustomSkillReleaseData data = SingleStrike(*self, this, damage, damageType, position);
  data.lifeTime = lifeTime;
  data.skillReleasePrefabName = skillReleasePrefabName;
  const auto onHit = [this, rule](IHealth* target, SkillRelease* release) { OnHit(target, release, rule); };
  data.effectFuncOnAttackEnemy = {this, onHit};
  return data;
}

TargetSkillRelease* DefaultAnimSkill::FireAt(Body* target, const CustomSkillReleaseData& data) const {
  return SkillReleasePool::singleton()->ReleaseTargetSkillRelease(data, target ? &target->object() : nullptr,
                                                                  瞄准敌人的中心);
}

// Accepts null because LayArea returns it when the caster may no longer strike. The subclass hook
// runs before the event, so listeners get the release already shaped.
void DefaultAnimSkill::Created(CustomSkillRelease* release) {
  if (!release) return;
  CreateOneSkillRelease(*release);
  OnCreateOneSkillRelease(release);
}

void DefaultAnimSkill::CreateSkillRelease(float damage) {
  // Needed although OnAttackEvent checks too: a skill marked as needing no target passes that
  // check with none.
  if (!FirstTarget()) return;
  CustomSkillReleaseData data = ReleaseData(damage, 创建TargetSkillRelease的位置(), BuffRule::Plain);
  data.scale = GetSkillReleaseScale();
  Created(FireAt(FirstTarget(), data));
}

// A target that is not a Body has its effect at the gravity centre, whatever aimAtCentre says, and
// atRelease overrides both points. Bosses get double size: a scale of 1.5 is shown as 3.
void DefaultAnimSkill::DefaultEffectFuncOnAttackEnemyFunc(SkillRelease* release, IHealth* target,
                                                          GraphicEffectName hitEffect, float hitEffectScale,
                                                          bool aimAtCentre, bool atRelease) {
  if (!target) return;
  const auto* body = dynamic_cast<Body*>(target);
  const Vec3 point = body && !aimAtCentre ? body->footPosition() : target->gravityCenterPosition();
  const float scale = hitEffectScale * (body && body->IsAnyTypeBoss() ? 2 : 1);
  ShowEffect({.name = hitEffect,
              .position = atRelease ? release->object().position() : point,
              .localScale = {scale, scale, scale}});
}

void DefaultAnimSkill::OnHit(IHealth* target, SkillRelease* release, BuffRule rule) {
  DefaultEffectFuncOnAttackEnemyFunc(release, target, hitEffect, hitEffectScale, 瞄准敌人的中心,
                                     特效显示是否为Release位置);
  if (rule == BuffRule::None || addBuffRate == 0) return;
  auto* body = dynamic_cast<Body*>(target);
  // The order of the tests matters, since Withstands uses up a resistance layer. A skill without a
  // buff stops before it and costs the target nothing, while a roll that would have failed still
  // costs a layer.
  const bool takesHold = rule == BuffRule::Plain ? body && buffID != BuffID::none && !Withstands(*body) &&
                                                       OtherTool::RandomSuccess(addBuffRate)
                                                 : BuffCheckSuccess(body);
  // The body is tested again because BuffCheckSuccess can also succeed for a target that is not a
  // Body.
  if (takesHold && body) body->AddBuff(self.get(), buffID, 1, buffLifeTime, nullptr, true, true);
}

// Not a plain question: each call that gets as far as the layers removes one, so ask once per hit.
// Invincible or immune targets return earlier and keep their layers.
bool DefaultAnimSkill::Withstands(Body& target) {
  if (target.IsInvincible || target.免疫控制状态) return true;
  if (target.免疫抵抗层数.CurrentCount() < 1) return false;
  target.免疫抵抗层数.Decrease();
  return true;
}

bool DefaultAnimSkill::BuffCheckSuccess(Body* target) const {
  if (addBuffRate == 0) return false;
  // A release can outlive its caster, in which case accuracy counts as 0.
  const float accuracy = self ? self->characterData()->GetPropertyValue(PropertyType::效果命中) : 0;
  if (!target) {
    logError("对方不是Body?");
    return OtherTool::RandomSuccess(addBuffRate + accuracy);
  }
  if (Withstands(*target)) return false;

  // The clamp keeps each factor between 1 and 1.01, so the divisor is never 0. A rate of 0.5 with
  // accuracy 1 and resistance 0 gives 0.505.
  const auto factor = [](float value) { return 1 + std::clamp(value, 0.0f, 1.0f) / 100; };
  const float resistance = target->characterData()->GetPropertyValue(PropertyType::效果抵抗);
  return OtherTool::RandomSuccess(addBuffRate * factor(accuracy) / factor(resistance));
}

// ---- bullets --------------------------------------------------------------------------------------------------------

BulletSkillRelease* ReleaseBulletAnimSkill::Shoot(float damage, Vec3 from, Vec3 direction, Vec3 scale) {
  CustomSkillReleaseData data = ReleaseData(damage, from, BuffRule::Resistible);
  data.scale = scale;
  return SkillReleasePool::singleton()->ReleaseBulletSkillRelease(data, direction, speed, bulletPierce);
}

void ReleaseBulletAnimSkill::CreateSkillRelease(float damage) {
  const Vec3 start = ReleasePos();
  const Body* target = autoFaceTarget ? FirstTarget() : nullptr;
  // Normalized so that distance does not change the direction's length: an aim point {3, 4} away
  // gives {0.6, 0.8}. Without a target, or with autoFaceTarget off, the bullet follows the facing.
  const Vec3 direction = target ? (AimPoint(*target) - start).normalized() : self->GetFaceDir();
  Created(Shoot(damage, start, direction, GetSkillReleaseScale() * effectScale));
}

void ReleaseBulletAnimSkill::CopyFrom(const Skill* source) {
  DefaultAnimSkill::CopyFrom(source);
  if (const auto* from = dynamic_cast<const ReleaseBulletAnimSkill*>(source)) {
    speed = from->speed;
    bulletPierce = from->bulletPierce;
    effectScale = from->effectScale;
  }
}

// ---- areas ----------------------------------------------------------------------------------------------------------

float CustomReleaseAnimSkill::triggerInterval() const { return FLT_MAX; }
Vec3 CustomReleaseAnimSkill::releaseScale() const { return self->GetBodyScale(); }

Vec3 CustomReleaseAnimSkill::BornPoint(Vec3 offset) const {
  const Body* at = bornPosType == CustomReleaseBornPosType::self ? self.get() : FirstTarget();
  // With nobody to stand at, the skill object's own position is used and the offset is left out.
  return at ? at->footPosition() + offset : object().position();
}

CustomSkillRelease* CustomReleaseAnimSkill::LayArea(float damage, Vec3 point, float rotation) {
  // Asked here and not only at the hit frame, because the area is laid after a delay in which the
  // caster may have fallen or gone. deathCanAttack lets a fallen caster strike, but not a missing
  // one.
  if (!self || !(Stands(self) || deathCanAttack)) return nullptr;
  CustomSkillReleaseData data = ReleaseData(damage, point, BuffRule::Resistible);
  data.triggerInterval = triggerInterval();
  data.scale = releaseScale();
  CustomSkillRelease* release = SkillReleasePool::singleton()->ReleaseCustomSkillRelease(data, {{}, size});
  release->object().setLocalRotation({0, 0, rotation});
  return release;
}

void CustomReleaseAnimSkill::CreateSkillRelease(float damage) {
  // Point and rotation are fixed now, so the area lands where the effect was shown even if caster
  // or target moves during the delay.
  const Vec3 offset = self->GetFaceDir() * releasePosOffset, point = BornPoint(offset);
  if (createEffect) ShowEffect({.name = effectName, .position = point, .lifeTime = effectLifeTime});
  // The tilt follows the side of the offset: with rotatez 30, an offset x of 2 gives 30 and -2
  // gives -30. An x of 0 counts as the left side.
  const float rotation = offset.x > 0 ? rotatez : -rotatez;
  After(delayCreateCustomSkillRelease, [=, this] { Created(LayArea(damage, point, rotation)); });
}
