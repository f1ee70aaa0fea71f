// What a blow sees of its target, whatever that is.
#pragma once

#include <functional>
#include <optional>

#include "battle/damage.h"

class SkillRelease;

class IHealth {
 public:
  virtual float MaxHealth() const = 0;
  virtual float CurrentHealth() const = 0;
  virtual float CurrentShield() const = 0;
  virtual Vec3 gravityCenterPosition() const = 0;
  virtual bool isFullHealth() const { return MaxHealth() - CurrentHealth() < 0.001f; }

 protected:
  ~IHealth() = default;
};

// What a release can hit.
class IStuff {
 public:
  using GraphicEffect = std::function<void(IHealth*, SkillRelease*)>;
  using SoundEffect = std::function<void(IHealth*)>;

  virtual int Camp() const = 0;
  virtual std::optional<AttackDamageMessage> GetAttack(SkillRelease* sender, const GraphicEffect& graphicEffect,
                                                       const SoundEffect& soundEffect) = 0;

 protected:
  ~IStuff() = default;
};

// Whatever keeps a unit from acting. Known by a number, since a later one may get the address of an earlier.
class IStiffFrom {
 public:
  IStiffFrom() : number_(++last_) {}
  uint64_t stiffNumber() const { return number_; }

 private:
  static inline uint64_t last_ = 0;
  uint64_t number_;
};
