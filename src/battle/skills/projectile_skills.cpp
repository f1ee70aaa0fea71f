// Skills that send something on its way: homing releases first, then bullets.
#include "battle/battle.h"
#include "battle/character.h"
#include "battle/releases/release_kinds.h"
#include "battle/skills/anim_skill.h"
#include "core/other_tool.h"
#include "engine/draw/sprite.h"
#include "engine/particles/particles.h"
#include "engine/physics/collider.h"
#include "engine/tween/tween.h"
#include "world/units/body.h"

namespace {

// Shapes how releases appear, wait and start to move. The helpers script the first moments of a
// release with delayed calls and tweens that belong to it. A skill either adjusts a release in
// CreateOneSkillRelease or takes over CreateSkillRelease to make and place its own, one at once or
// many through Volley. Steps that run later hold caster, skill and target as Ref and test them,
// since any of these may be gone by then.
void SetCollider(CustomSkillRelease& release, bool on) { release.getBelow<Collider>(true)->setEnabled(on); }

// Each part gets the same layer and order, so whatever order the parts had among themselves is
// overwritten.
void Sort(CustomSkillRelease& release, SortingLayer layer, int order) {
  for (Renderer* part : release.object().allBelow<Renderer>(true)) {
    part->layer = layer;
    part->order = order;
  }
}

// Keeps a release still for a while. Everything belongs to the release, and so ends when it is taken again.
void Hold(CustomSkillRelease& release, float seconds, std::function<void()> then = {}) {
  release.SetCanMove(false);
  delayedCall(release, seconds, [&release, then] {
    // Movement is allowed before the follow-up runs, so the follow-up can stop the release again
    // or change its course.
    release.SetCanMove(true);
    if (then) then();
  });
}

// Meanwhile it is sorted next to the caster, afterwards it flies above everybody again.
void HoldBeside(const Body& caster, bool inFront, CustomSkillRelease& release, float seconds,
                std::function<void()> then = {}) {
  // The caster's order is read once: with 10 the release gets 11 in front of him or 9 behind him,
  // and keeps it until the wait is over.
  Sort(release, SortingLayer::Default, caster.sortingGroup()->order + (inFront ? 1 : -1));
  Hold(release, seconds, [&release, then] {
    Sort(release, SortingLayer::Fly, 0);
    if (then) then();
  });
}

// Each frame for so long, with the progress from 0 to 1.
void During(CustomSkillRelease& release, float seconds, std::function<void(float)> step, float delay = 0) {
  // Linear easing makes the progress equal to the share of the time that has passed; callers rely
  // on that to arrive on time.
  tween(release).between(0, 1, seconds, std::move(step)).ease(Ease::Linear).delay(delay);
}

void Approach(CustomSkillRelease& release, Vec3 goal, float part) {
  // Covers a part of the distance that is left, so 0.25 goes a quarter of the way and 1 lands on
  // the goal, even if the goal moves. Without the test on the frame time, a stopped game would go
  // on pulling the release nearer in every frame.
  if (Time::delta() > 0) release.object().setPosition(lerp(release.object().position(), goal, part));
}

void Flash(CustomSkillRelease& release) {
  ShowTrail(release.getBelow<Sprite>(), release.object().localScale(), 0.2f, 0.02f, 0.3f, 0.8f);
}

// Number `index` of so many places on an arc around the caster; a single one lies straight ahead.
Vec3 FanPoint(const Body& caster, int index, int count, float fanAngle, float radius) {
  // Five places get the shares -0.5, -0.25, 0, 0.25 and 0.5; with a fan of 45 degrees that is
  // -22.5 to 22.5. The test for a single place also avoids a division by zero.
  const float share = count > 1 ? static_cast<float>(index) / static_cast<float>(count - 1) - 0.5f : 0;
  const float angle = radians(fanAngle * share), c = std::cos(angle), s = std::sin(angle);
  const Vec3 ahead = caster.GetFaceDir();
  // Turns the facing direction by the angle within the plane, then goes out by the radius from the
  // caster's centre.
  return caster.gravityCenterPosition() + Vec3{ahead.x * c - ahead.y * s, ahead.x * s + ahead.y * c} * radius;
}

}  // namespace

// ---- one release at the first target --------------------------------------------------------------------------------

class Release只左右翻转的DefaultAnimSkill : public DefaultAnimSkill {
  CLASS(Release只左右翻转的DefaultAnimSkill, DefaultAnimSkill)
  Vec3 GetSkillReleaseScale() const override { return Forward(self->GetBodyScale()); }
};
REFLECT(Release只左右翻转的DefaultAnimSkill) {}

class SkillRelease出现敌人脚底DefaultAnimSkill : public DefaultAnimSkill {
  CLASS(SkillRelease出现敌人脚底DefaultAnimSkill, DefaultAnimSkill)
  Vec3 创建TargetSkillRelease的位置() const override {
    // Without a target the base class chooses the place.
    return FirstTarget() ? FirstTarget()->footPosition() : Super::创建TargetSkillRelease的位置();
  }
};
REFLECT(SkillRelease出现敌人脚底DefaultAnimSkill) {}

class 圣击Skill : public DefaultAnimSkill {
  CLASS(圣击Skill, DefaultAnimSkill)
  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    // The release glides to a point above the caster's feet and keeps turning towards the target.
    // The skill is tested too, because AimPoint belongs to it; when the target is gone, the last
    // rotation stays.
    During(release, 0.4f, [this, &release, caster = self, skill = Ref(this), target = Ref(FirstTarget())](float part) {
      if (caster) Approach(release, caster->footPosition() + Vec3{0, 1.3f}, part);
      if (skill && target) release.object().setRotation(Heading(AimPoint(*target) - release.object().position()));
    });
    // The wait is as long as the glide, so the release is let go just when it has reached its
    // place.
    HoldBeside(*self, self->isFaceDown(), release, 0.4f);
  }
};
REFLECT(圣击Skill) {}

class 火球术Skill : public DefaultAnimSkill {
  CLASS(火球术Skill, DefaultAnimSkill)
  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    // Follows the caster's head for the whole second, so a caster who walks takes the release
    // along. It is not turned meanwhile.
    During(release, 1, [&release, caster = self](float part) {
      if (caster) Approach(release, caster->headPosition() + Vec3{0, 1.5f}, part);
    });
    HoldBeside(*self, self->isFaceDown(), release, 1);
  }
};
REFLECT(火球术Skill) {}

// Drinks a tenth of the damage that it deals.
class 木穿千孔Skill : public DefaultAnimSkill {
  CLASS(木穿千孔Skill, DefaultAnimSkill)
  void OnAdd(int index, Body* body) override {
    // Subscribes through the parameter, since the base call that takes over the body comes after
    // it.
    body->character()->mOnMakeDamage.add(this, &木穿千孔Skill::MOnMakeDamage);
    Super::OnAdd(index, body);
  }
  void OnRemove() override {
    // Unsubscribes before the base call, while self is certain to be there.
    self->character()->mOnMakeDamage.remove(this, &木穿千孔Skill::MOnMakeDamage);
    Super::OnRemove();
  }
  void MOnMakeDamage(AttackDamageMessage& hit, Body*) {
    // The event reports the damage of his other skills too, hence the test on the source. A hit of
    // 250 heals 25.
    if (hit.fromSkill == this && Stands(self)) self->character()->RecoverHealth(hit.finalDamage * 0.1f, true);
  }
};
REFLECT(木穿千孔Skill) {}

class 雷击Skill : public DefaultAnimSkill {
  CLASS(雷击Skill, DefaultAnimSkill)
  Ref<Particles> selfParticle;

  void onWake() override { OnCallSelfSkillRelease.add(this, &雷击Skill::CallSelfSkilLRelease); }
  void CallSelfSkilLRelease(const std::string&, float, float) {
    object().setPosition(self->gravityCenterPosition());
    selfParticle->play();
  }
  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    // Strikes at the feet of the first target; without one the release stays where it was created.
    if (FirstTarget()) release.object().setPosition(FirstTarget()->footPosition());
  }
};
REFLECT(雷击Skill) { AUTHORED(selfParticle); }

class 飞剑Skill : public DefaultAnimSkill {
  CLASS(飞剑Skill, DefaultAnimSkill)
  bool left = true;  // which way the next one circles

  // Chance decides the side of the first sword only; after that the sides alternate.
  void onStart() override { left = OtherTool::RandomSuccess(0.5f); }
  void CreateSkillRelease(float damage) override {
    CustomSkillReleaseData data = ReleaseData(damage, self->footPosition() + Forward({-0.5f, 0}), BuffRule::Plain);
    data.scale = {1, 1, 1};
    const Ref<飞剑SkillRelease> sword = FireAt(FirstTarget(), data)->get<飞剑SkillRelease>();
    // The exchange hands over the current side and flips it for the next sword.
    sword->InitDir(std::exchange(left, !left));
    Created(sword.get());
  }
};
REFLECT(飞剑Skill) {}

// ---- several homing releases ----------------------------------------------------------------------------------------

class 金剑Skill : public DefaultAnimSkill {
  CLASS(金剑Skill, DefaultAnimSkill)
  void CreateSkillRelease(float damage) override {
    // Each of the four carries the whole damage, not a quarter. The index tells them apart.
    for (int i = 0; i < 4; ++i)
      FireAt(FirstTarget(), ReleaseData(damage, self->headPosition(), BuffRule::Resistible))
          ->get<金剑SkillRelease>()
          ->AttackBody(FirstTarget(), i, 瞄准敌人的中心);
  }
};
REFLECT(金剑Skill) {}

class 狐火幽Skill : public DefaultAnimSkill {
  CLASS(狐火幽Skill, DefaultAnimSkill)
  int count = 5;

  void CreateSkillRelease(float damage) override {
    // The start is fixed at the hit frame, so later fires leave from the same point even if the
    // caster has moved.
    const Vec3 start = lerp(self->gravityCenterPosition(), self->headPosition(), 0.5f);
    // The targets are copied, because a new press may replace the member while the volley is still
    // going on. Each shot picks anew, and a pick that is gone by then costs that shot.
    Volley(count, 0.3f, [=, this, targets = Targets](int) {
      if (Body* target = OtherTool::RandomPick(targets).get())
        FireAt(target, ReleaseData(damage, start, BuffRule::Plain));
    });
  }
  void OnHit(IHealth* target, SkillRelease* release, BuffRule rule) override {
    Super::OnHit(target, release, rule);
    ShakeMainScene(0.4f, 0.1f);
  }
};
REFLECT(狐火幽Skill) { AUTHORED(count); }

// A shot from the sky on everybody near, and the rest on whom chance picks.
class 虎力大仙Skill : public DefaultAnimSkill {
  CLASS(虎力大仙Skill, DefaultAnimSkill)
  int count = 5;

  void CreateSkillRelease(float damage) override {
    // Works on a copy: the distance test thins out this list and leaves Targets as it is.
    Bodies near = Targets;
    std::erase_if(near, [&](const Ref<Body>& body) {
      return !body || (body->footPosition() - self->footPosition()).length() > 3;
    });
    const int aimed = std::min(count, static_cast<int>(near.size()));
    // The damage is divided by the full count, not by the number of targets: 100 with five shots
    // makes 20 each. A shot that finds nobody standing is lost and its share goes to no one else.
    const float each = damage / static_cast<float>(count);
    Volley(aimed, 0.1f, [=, this](int i) { Drop(near[static_cast<size_t>(i)].get(), each); });
    const auto byChance = [=, this](int) { Drop(AnyStanding(near), each); };
    // With a count of 5 and two bodies near, two shots are aimed, 0.1 apart. The other three wait
    // for 2 * 0.1 + 0.2 = 0.4 and then follow 0.2 apart.
    Volley(count - aimed, 0.2f, byChance, static_cast<float>(aimed) * 0.1f + 0.2f);
  }
  // Takes the list by value, so removing the fallen does not change the list that later shots pick
  // from.
  static Body* AnyStanding(Bodies bodies) {
    std::erase_if(bodies, std::not_fn(Stands));
    return OtherTool::RandomPick(bodies);
  }
  void Drop(Body* target, float damage) {
    // Checked again at the moment of the shot, since an aimed target may have fallen since the
    // volley was planned.
    if (Stands(target)) FireAt(target, ReleaseData(damage, target->footPosition() + Vec3{0, 10}, BuffRule::Plain));
  }
};
REFLECT(虎力大仙Skill) { AUTHORED(count); }

// ---- one bullet -----------------------------------------------------------------------------------------------------

class 蓬莱丸Skill : public ReleaseBulletAnimSkill {
  CLASS(蓬莱丸Skill, ReleaseBulletAnimSkill)
  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    HoldBeside(*self, self->isFaceDown(), release, 1);
  }
};
REFLECT(蓬莱丸Skill) {}

// Hangs in the sky, falls, and hits only where it lands.
class 从天而降范围砸Skill : public ReleaseBulletAnimSkill {
  CLASS(从天而降范围砸Skill, ReleaseBulletAnimSkill)
  bool 锁定到敌人头顶 = false;
  // moveStop counts from the creation, not from the start of the fall, so it must be greater than
  // the two seconds of hanging.
  float 头顶高度 = 5, moveStop = 2.7f;

  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    constexpr float hanging = 2;
    const Vec3 ground = 锁定到敌人头顶 && FirstTarget() ? FirstTarget()->footPosition() : release.object().position();
    // The landing point follows from the speed and the time of falling, not from the ground. With
    // a speed of 6 and the default values it falls 6 * 0.7 = 4.2 from a height of 5 and stops 0.8
    // above the ground point.
    const Vec3 sky = ground + Vec3{0, 头顶高度}, landing = sky - Vec3{0, speed * (moveStop - hanging)};
    release.object().setPosition(sky);
    release.get<BulletSkillRelease>()->velocity = {0, -1};
    // The collider stays off during the fall, so nobody is hit on the way down.
    SetCollider(release, false);
    Hold(release, hanging, [&release] { Flash(release); });
    // Runs beside the hold, not after it; both are timed from the same moment.
    delayedCall(release, moveStop, [&release, landing] {
      release.SetCanMove(false);
      release.object().setPosition(landing);  // a slow frame lets it fall too far, or not far enough
      SetCollider(release, true);
    });
  }
};
REFLECT(从天而降范围砸Skill) { AUTHORED(锁定到敌人头顶, 头顶高度, moveStop); }

class 面朝前方ReleaseBulletAnimSkill : public ReleaseBulletAnimSkill {
  CLASS(面朝前方ReleaseBulletAnimSkill, ReleaseBulletAnimSkill)
  float releaseDelayMove = 0;
  float scale = 1, duration = 0;  // it grows so much, if it has a duration
  bool 创建FlashEffect = false, Release只左右翻转 = false;

  Vec3 ReleasePos() const override { return self->gravityCenterPosition() + self->GetFaceDir() * releasePosOffset; }
  Vec3 GetSkillReleaseScale() const override {
    return Release只左右翻转 ? Forward(self->GetBodyScale()) : Super::GetSkillReleaseScale();
  }
  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    if (创建FlashEffect) ShowTrail(release.getBelow<Sprite>(), release.object().localScale(), 0.7f, 0.02f, 0, 0.5f);
    Hold(release, releaseDelayMove);
    // The growth begins when the bullet is let go and takes 0.3 seconds; the duration only decides
    // whether it happens.
    if (duration > 0) tween(release).scaleTo(release.object().localScale() * scale, 0.3f).delay(releaseDelayMove);
  }
};
REFLECT(面朝前方ReleaseBulletAnimSkill) {
  AUTHORED(releaseDelayMove, scale, duration, 创建FlashEffect, Release只左右翻转);
}

// ---- several bullets ------------------------------------------------------------------------------------------------

class 多段弹道攻击Skill : public ReleaseBulletAnimSkill {
  CLASS(多段弹道攻击Skill, ReleaseBulletAnimSkill)
  int bulletCount = 4;
  float interval = 0.1f;

  void CreateSkillRelease(float damage) override {
    // Start and direction are fixed here, so all bullets fly along one line even if caster or
    // target moves between the shots.
    const Vec3 start = self->gravityCenterPosition();
    const Vec3 direction =
        FirstTarget() ? (FirstTarget()->gravityCenterPosition() - start).normalized() : self->GetFaceDir();
    Volley(bulletCount, interval, [=, this](int) {
      // A caster who falls during the volley fires no more. His size is read anew for each bullet.
      if (Stands(self)) Shoot(damage, start, direction, self->GetBodyScale() * effectScale);
    });
  }
};
REFLECT(多段弹道攻击Skill) { AUTHORED(bulletCount, interval); }

// They start on an arc and fly side by side.
class 多球攻击Skill : public ReleaseBulletAnimSkill {
  CLASS(多球攻击Skill, ReleaseBulletAnimSkill)
  float fanAngle = 45, radius = 1;
  int bulletCount = 5;

  // Each ball carries the whole damage. The places come from FanPoint, and Send decides what kind
  // of release starts there.
  void CreateSkillRelease(float damage) override {
    for (int i = 0; i < bulletCount; ++i) Created(Send(damage, FanPoint(*self, i, bulletCount, fanAngle, radius)));
  }
  // Subclasses replace only this step; the loop, the arc and the call of Created stay the same.
  virtual CustomSkillRelease* Send(float damage, Vec3 start) {
    return Shoot(damage, start, self->GetFaceDir(), self->GetBodyScale());
  }
};
REFLECT(多球攻击Skill) { AUTHORED(fanAngle, radius, bulletCount); }

// The balls start on the same arc, but all of them go for the first target instead of flying side
// by side.
class 多球抛物线攻击Skill : public 多球攻击Skill {
  CLASS(多球抛物线攻击Skill, 多球攻击Skill)
  CustomSkillRelease* Send(float damage, Vec3 start) override {
    return FireAt(FirstTarget(), ReleaseData(damage, start, BuffRule::Resistible));
  }
};
REFLECT(多球抛物线攻击Skill) {}

// The fan stands up, swells, turns to the target and flies.
class 极金剑气Skill : public 多球攻击Skill {
  CLASS(极金剑气Skill, 多球攻击Skill)
  void CreateOneSkillRelease(CustomSkillRelease& release) override {
    BulletSkillRelease& blade = *release.get<BulletSkillRelease>();
    // Must be read before the next line lifts the blade: one that starts 0.2 below the caster's
    // feet would count as behind him after the lift.
    const bool inFront = blade.object().position().y <= self->footPosition().y;
    blade.object().setPosition(blade.object().position() + Vec3{0, 0.5f});
    blade.object().setRotation(90);
    // The rotation is set by hand until the flight starts, so the blade must not turn itself after
    // its velocity in the meantime.
    blade.lookForVelocity = false;
    SetCollider(blade, false);
    // The swelling fills the first 0.5 seconds, the turning the next 0.1, and at 0.6 the blade is
    // let go.
    tween(blade).scaleTo(2.5f, 0.5f);

    auto aim = [this, &blade, skill = Ref(this), target = Ref(FirstTarget())] {
      // Depth is dropped before normalizing, so a difference in z does not slow the flight.
      // Without a target the last velocity stays.
      if (skill && target) blade.velocity = (AimPoint(*target) - blade.object().position()).xy().normalized();
    };
    auto turn = [aim, &blade](float) {
      aim();
      const float now = blade.object().rotation();
      if (Time::delta() > 0)
        blade.object().setRotation(now + std::remainder(Heading(blade.velocity) - now, 360.0f) * 0.1f);
    };
    During(blade, 0.1f, turn, 0.5f);
    HoldBeside(*self, inFront, blade, 0.6f, [aim, &blade] {
      // One last aim, since the target may have moved; from here on the blade follows its
      // velocity, which also closes the angle that the turning has left.
      aim();
      blade.lookForVelocity = true;
      SetCollider(blade, true);
      Flash(blade);
    });
  }
};
REFLECT(极金剑气Skill) {}
