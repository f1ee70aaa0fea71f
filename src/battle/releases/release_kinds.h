// What carries a skill's hit: a strike at once, things that fly to a target, bullets, an area in front of the caster.
#pragma once

#include "battle/skill_release.h"
#include "engine/tween/curve.h"

namespace engine {
class Box;
}

// Degrees from the right, counter-clockwise.
inline float Heading(Vec3 direction) { return degrees(std::atan2(direction.y, direction.x)); }

// After-images behind a sprite; without one, nothing.
void ShowTrail(Sprite* sprite, Vec3 scale, float lifeTime, float interval, float alphaMin, float alphaMax);

// Strikes at once, and then only shows.
class TargetSkillRelease : public CustomSkillRelease {
  CLASS(TargetSkillRelease, CustomSkillRelease)
 public:
  virtual void AttackBody(Object* target, bool 瞄准敌人中心);
};

// Is on its way for its lifetime and strikes its target at the end, unless it has touched it before.
class FlyingSkillRelease : public TargetSkillRelease {
  CLASS(FlyingSkillRelease, TargetSkillRelease)
 public:
  float initialSpeed = 10;

  void AttackBody(Object* target, bool 瞄准敌人中心) override;
  void SetCanMove(bool value) override;  // the flight goes on from where it is
  void Leap(float timeLength) override;
  void onFrame() override;

 protected:
  virtual void Launch() {}
  virtual void Fly(float delta) = 0;
  virtual void Rest(float delta) { relaxTime += delta; }

  void Strike();  // once
  void Home();
  void MoveTo(Vec2 position, bool turn = true);
  float FlightTime() const { return lifeTime - relaxTime; }

  Ref<Object> target_;  // still to be struck
  Ref<Body> targetBody;
  bool 瞄准敌人中心 = true;
  Vec2 startPosition, targetPosition, previousPosition;
  float elapsedTime = 0;
  float relaxTime = 0;  // how long it was held

 private:
  bool launched_ = false;
};

class ArrowTargetSkillRelease : public FlyingSkillRelease {
  CLASS(ArrowTargetSkillRelease, FlyingSkillRelease)
 public:
  Curve heightCurve;
  float multY = 1;
  bool autoRotate = true;

 private:
  void Launch() override;
  void Fly(float delta) override;
  Vec2 At(float part) const;
};

class MoveTargetSkillRelease : public FlyingSkillRelease {
  CLASS(MoveTargetSkillRelease, FlyingSkillRelease)
 private:
  void Launch() override;
  void Fly(float delta) override;
};

// Circles its launch point for half its life, then dives through where the target stood.
class 飞剑SkillRelease : public FlyingSkillRelease {
  CLASS(飞剑SkillRelease, FlyingSkillRelease)
 public:
  Ref<Sprite> sprite;
  float orbitSpeed = 5;              // radians a second
  float speedIncreaseFactor = 0.2f;  // how fast the circle widens
  float maxOrbitRadius = 4, maxSpeed = 20;

  void InitDir(bool left) { orbitDirection = left; }
  void ResetSkill();

 private:
  void Launch() override;
  void Fly(float delta) override;
  void Rest(float) override {}
  void Orbit(float delta);

  bool isOrbiting = true;
  bool orbitDirection = false;  // clockwise
  float orbitRadius = 0, orbitAngle = 0, currentSpeed = 0;
  Vec2 orbitCenter;
};

// One of four: rises, circles the caster's head, turns and dives.
class 金剑SkillRelease : public FlyingSkillRelease {
  CLASS(金剑SkillRelease, FlyingSkillRelease)
 public:
  Ref<Sprite> sprite;
  float 出现到自己头顶 = 0.4f, 变大 = 0.2f;  // seconds to rise, and to turn
  float distance = 0.6f;                     // from the head

  void AttackBody(Object*, bool) override {}
  void AttackBody(Body* target, int myIndex, bool 瞄准敌人的中心);
  void OnHitTarget(Body* target);

 private:
  void Fly(float delta) override;
  void Aim();
  void Circle();
  void Turn();
  void Dive();

  int myIndex = 0;
  bool 原地转圈 = false;
  float timer = 0;
};

// Flies straight on, through so many enemies.
class BulletSkillRelease : public CustomSkillRelease {
  CLASS(BulletSkillRelease, CustomSkillRelease)
 public:
  Vec3 velocity;
  float speed = 0;
  bool hasTriggerSomething = false;  // it is spent
  int bulletPierce = 1;
  bool lookForVelocity = false;

  void InitMovement(Vec3 velocity, float speed, int bulletPierce, bool canMove);
  bool TriggerEnter2D(Collider& collider) override;
  virtual void TriggerSomething(Collider& collider, bool isBody);
  void Down() override;
  void onPhysics() override;

 private:
  void Move();
};

class 角色面朝方向造成范围伤害SkillRelease : public CustomSkillRelease {
  CLASS(角色面朝方向造成范围伤害SkillRelease, CustomSkillRelease)
 public:
  Ref<Box> boxCollider2D;

  void Set(Vec3 bodyPosition, Vec3 bodyFaceDir, float bodyDis, float attackDistance, float attackWidth);
};
