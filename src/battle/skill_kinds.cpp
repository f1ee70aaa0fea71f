// What the templates of each kind of skill say beyond Skill. Effects, releases and buffs are named.
#include <climits>

#include "battle/skill.h"
#include "disciples/property.h"
#include "engine/tween/curve.h"

namespace {

// The effects around whoever casts it. Times are parts of the animation.
struct SelfEffect {
  // Four effects follow, around the caster, at the feet, at the hand and as an array, each with a
  // switch, a name and a moment. A moment of 0.5 is half way through the animation, so it shifts
  // with the animation's length.
  bool hasSelfEffect = false;
  std::string selfEffect;
  float 什么时候释放自身特效 = 0;
  bool 是否生成脚底特效 = false;
  float 什么时候生成脚底特效 = 0;
  std::string footEffect;
  float 脚底特效时间 = 0;
  bool 是否生成手部特效 = false;
  float 什么时候生成手部特效 = 0;
  std::string handEffect;
  Vec3 handOffset;
  bool 是否创建法阵特效 = false;
  float 什么时候生成法阵特效 = 0;
  std::string methodEffect;
  float backDistance = 0, effectTime = 0;
  // The fields are listed by hand, so a new one has to be added here as well as above.
  RECORD(SelfEffect, hasSelfEffect, selfEffect, 什么时候释放自身特效, 是否生成脚底特效, 什么时候生成脚底特效,
         footEffect, 脚底特效时间, 是否生成手部特效, 什么时候生成手部特效, handEffect, handOffset, 是否创建法阵特效,
         什么时候生成法阵特效, methodEffect, backDistance, effectTime)
};

}  // namespace

// Kinds that add nothing to their base.
#define SKILL_KIND(Name, Base) \
  class Name : public Base {   \
    CLASS(Name, Base)          \
  };                           \
  REFLECT(Name) {}

// Played as an animation

class DefaultAnimSkill : public Skill {
  // Base of the bullet and area kinds too, so a field added or a default changed here reaches them
  // as well. The skills for friends further down derive from Skill directly and are not touched.
  CLASS(DefaultAnimSkill, Skill)
 public:
  // The release is given as text and has to be spelled like an entry of SkillReleasePrefabName;
  // the default is the plain strike on one target.
  std::string animName = "act", hitEffect, skillReleasePrefabName = "targetSkillRelease";
  SelfEffect 自身特效;
  float lifeTime = 0.1f;
  float addBuffRate = 0;
  std::string buffID;
  float buffLifeTime = 5;
  Vec3 releasePosOffset;
};
REFLECT(DefaultAnimSkill) {
  AUTHORED(animName, hitEffect, skillReleasePrefabName, 自身特效, lifeTime, addBuffRate, buffID, buffLifeTime,
           releasePosOffset);
}
// These hold the same data as their base and differ by type alone, which is enough for a template
// to name them and for a cast to tell them apart.
SKILL_KIND(Release只左右翻转的DefaultAnimSkill, DefaultAnimSkill)
SKILL_KIND(SkillRelease出现敌人脚底DefaultAnimSkill, DefaultAnimSkill)
SKILL_KIND(圣击Skill, DefaultAnimSkill)
SKILL_KIND(火球术Skill, DefaultAnimSkill)
SKILL_KIND(木穿千孔Skill, DefaultAnimSkill)
SKILL_KIND(金剑Skill, DefaultAnimSkill)
SKILL_KIND(飞剑Skill, DefaultAnimSkill)
SKILL_KIND(治疗Skill, DefaultAnimSkill)

class 雷击Skill : public DefaultAnimSkill {
  CLASS(雷击Skill, DefaultAnimSkill)
 public:
  // A reference to an object, where the effects in 自身特效 are given by name.
  Ref<Object> selfParticle;
};
REFLECT(雷击Skill) { AUTHORED(selfParticle); }

class 狐火幽Skill : public DefaultAnimSkill {
  CLASS(狐火幽Skill, DefaultAnimSkill)
 public:
  int count = 5;
};
REFLECT(狐火幽Skill) { AUTHORED(count); }

class 虎力大仙Skill : public DefaultAnimSkill {
  CLASS(虎力大仙Skill, DefaultAnimSkill)
 public:
  // Same name and default as in 狐火幽Skill, but a field of its own: the two classes share only
  // DefaultAnimSkill, so changing one leaves the other alone.
  int count = 5;
};
REFLECT(虎力大仙Skill) { AUTHORED(count); }

class 战吼类Skill : public DefaultAnimSkill {
  CLASS(战吼类Skill, DefaultAnimSkill)
 public:
  float 战吼效果时间 = 5;
};
REFLECT(战吼类Skill) { AUTHORED(战吼效果时间); }
// Derived from 战吼类Skill rather than from DefaultAnimSkill, so both this kind and the next have
// 战吼效果时间 as well.
SKILL_KIND(原始之力Skill, 战吼类Skill)
SKILL_KIND(驱岩为甲Skill, 战吼类Skill)

// Bullets

class ReleaseBulletAnimSkill : public DefaultAnimSkill {
  CLASS(ReleaseBulletAnimSkill, DefaultAnimSkill)
 public:
  float speed = 1;
  // The default is as good as no limit. Count down from it: adding to INT_MAX overflows.
  // BulletSkillRelease itself starts at 1, so this number has to be handed over when the bullet is
  // released.
  int bulletPierce = INT_MAX;  // how many it may hit
  Vec3 effectScale{1, 1, 1};
};
REFLECT(ReleaseBulletAnimSkill) { AUTHORED(speed, bulletPierce, effectScale); }
SKILL_KIND(蓬莱丸Skill, ReleaseBulletAnimSkill)

class 从天而降范围砸Skill : public ReleaseBulletAnimSkill {
  CLASS(从天而降范围砸Skill, ReleaseBulletAnimSkill)
 public:
  bool 锁定到敌人头顶 = false;
  float 头顶高度 = 5, moveStop = 2.7f;
};
REFLECT(从天而降范围砸Skill) { AUTHORED(锁定到敌人头顶, 头顶高度, moveStop); }

class 多球攻击Skill : public ReleaseBulletAnimSkill {
  CLASS(多球攻击Skill, ReleaseBulletAnimSkill)
 public:
  float fanAngle = 45, radius = 1;
  int bulletCount = 5;
};
REFLECT(多球攻击Skill) { AUTHORED(fanAngle, radius, bulletCount); }
// Gets the fan, the radius and the count from 多球攻击Skill, and speed and pierce from the bullet base
// above that.
SKILL_KIND(极金剑气Skill, 多球攻击Skill)

class 多球抛物线攻击Skill : public ReleaseBulletAnimSkill {
  // Repeats the three fields of 多球攻击Skill without deriving from it, so a cast to that class fails
  // here, and a new default there has to be repeated by hand if both should have it.
  CLASS(多球抛物线攻击Skill, ReleaseBulletAnimSkill)
 public:
  float fanAngle = 45, radius = 1;
  int bulletCount = 5;
};
REFLECT(多球抛物线攻击Skill) { AUTHORED(fanAngle, radius, bulletCount); }

class 多段弹道攻击Skill : public ReleaseBulletAnimSkill {
  CLASS(多段弹道攻击Skill, ReleaseBulletAnimSkill)
 public:
  int bulletCount = 4;
  // Not the cooldown: that comes from atkInterval, and FlushCDInterval does not look at this
  // field.
  float interval = 0.1f;
};
REFLECT(多段弹道攻击Skill) { AUTHORED(bulletCount, interval); }

class 面朝前方ReleaseBulletAnimSkill : public ReleaseBulletAnimSkill {
  CLASS(面朝前方ReleaseBulletAnimSkill, ReleaseBulletAnimSkill)
 public:
  // scale and duration stand beside the inherited effectScale and lifeTime and do not replace
  // them; the class has both pairs, so take care which one is set or read.
  float releaseDelayMove = 0, scale = 1, duration = 0;
  bool 创建FlashEffect = false, Release只左右翻转 = false;
};
REFLECT(面朝前方ReleaseBulletAnimSkill) {
  AUTHORED(releaseDelayMove, scale, duration, 创建FlashEffect, Release只左右翻转);
}

// Areas

ENUM(CustomReleaseBornPosType, self, target)

class CustomReleaseAnimSkill : public DefaultAnimSkill {
  // The inherited release name stays targetSkillRelease unless a template changes it. That also
  // passes as a CustomSkillRelease, from which TargetSkillRelease derives.
  CLASS(CustomReleaseAnimSkill, DefaultAnimSkill)
 public:
  float delayCreateCustomSkillRelease = 0;
  CustomReleaseBornPosType bornPosType = CustomReleaseBornPosType::self;
  bool createEffect = true;
  // Separate from the inherited hitEffect; setting one does not change the other.
  std::string effectName = "hitDefault";
  // Separate from the inherited lifeTime as well: by default the effect has 1 and the release 0.1,
  // so the picture outlasts what does the damage.
  float effectLifeTime = 1;
  Vec3 size{1, 1, 1};
  bool deathCanAttack = false;
  float rotatez = 30;
};
REFLECT(CustomReleaseAnimSkill) {
  AUTHORED(delayCreateCustomSkillRelease, bornPosType, createEffect, effectName, effectLifeTime, size, deathCanAttack,
           rotatez);
}
SKILL_KIND(释放朝向根据角色朝向自适应的CustomSkillReleaseSkill, CustomReleaseAnimSkill)

class 天降剑气Skill : public CustomReleaseAnimSkill {
  CLASS(天降剑气Skill, CustomReleaseAnimSkill)
 public:
  int count = 3;
};
REFLECT(天降剑气Skill) { AUTHORED(count); }

class 千穿百孔Skill : public CustomReleaseAnimSkill {
  CLASS(千穿百孔Skill, CustomReleaseAnimSkill)
 public:
  int count = 3;
};
REFLECT(千穿百孔Skill) { AUTHORED(count); }

class 面朝前方造成范围伤害 : public CustomReleaseAnimSkill {
  CLASS(面朝前方造成范围伤害, CustomReleaseAnimSkill)
 public:
  // These correspond, in this order, to the last three arguments of 角色面朝方向造成范围伤害SkillRelease::Set:
  // how far in front of the body the area begins, how far it reaches and how wide it is.
  float 距离角色向前多少距离发出 = 0.1f, 攻击距离 = 1, 攻击宽度 = 0.5f;
};
REFLECT(面朝前方造成范围伤害) { AUTHORED(距离角色向前多少距离发出, 攻击距离, 攻击宽度); }
SKILL_KIND(仙人宝藏Skill, 面朝前方造成范围伤害)
SKILL_KIND(年兽Skill, 面朝前方造成范围伤害)
SKILL_KIND(菩提锤Skill, 面朝前方造成范围伤害)
SKILL_KIND(焚炎大爆炸Skill, 面朝前方造成范围伤害)
SKILL_KIND(黑洞引力Skill, 面朝前方造成范围伤害)

// For friends, and of their own kind

class 治愈术Skill : public Skill {
  // Comes straight from Skill, so it has no release name, hit effect or lifetime, and needs an
  // animName of its own.
  CLASS(治愈术Skill, Skill)
 public:
  std::string animName = "act";
};
REFLECT(治愈术Skill) { AUTHORED(animName); }

class 琴瑟和鸣Skill : public Skill {
  CLASS(琴瑟和鸣Skill, Skill)
 public:
  // The one default animation here that is not "act".
  std::string animName = "Ultimate";
};
REFLECT(琴瑟和鸣Skill) { AUTHORED(animName); }

class 神光护体Skill : public Skill {
  CLASS(神光护体Skill, Skill)
 public:
  std::string animName = "act";
};
REFLECT(神光护体Skill) { AUTHORED(animName); }

class 饕餮大嘴技能Skill : public Skill {
  CLASS(饕餮大嘴技能Skill, Skill)
 public:
  // No animation name here, unlike the three kinds above; the curve is all this kind adds to
  // Skill.
  Curve yCurve;
};
REFLECT(饕餮大嘴技能Skill) { AUTHORED(yCurve); }

// Passive

SKILL_KIND(EffectSkill, Skill)
SKILL_KIND(吸星大法Skill, EffectSkill)
SKILL_KIND(菩提之心Skill, EffectSkill)
SKILL_KIND(挑战者Skill, EffectSkill)
SKILL_KIND(极限爆炎Skill, EffectSkill)
SKILL_KIND(森之吸收Skill, EffectSkill)
SKILL_KIND(水之护盾Skill, EffectSkill)
SKILL_KIND(泰坦反馈Skill, EffectSkill)
SKILL_KIND(燃烧焰化Skill, EffectSkill)

class 被动属性固定值Skill : public Skill {
  CLASS(被动属性固定值Skill, Skill)
 public:
  // Starts at the value 0 of PropertyType, so a template should name the attribute it means.
  PropertyType propertyType{};
  // Not what SkillName() returns: that takes the name from the book or, failing that, from the
  // object.
  std::string skillName;
};
REFLECT(被动属性固定值Skill) { AUTHORED(propertyType, skillName); }

// Has the same fields as 被动属性固定值Skill. The type alone tells the two apart, so one cannot stand in
// for the other.
class 被动属性百分比Skill : public Skill {
  CLASS(被动属性百分比Skill, Skill)
 public:
  PropertyType propertyType{};
  std::string skillName;
};
REFLECT(被动属性百分比Skill) { AUTHORED(propertyType, skillName); }
