// The kinds of units, one for each kind of figure that a template carries. Those that fight in a way of their own, 素女 and
// 年兽, stand in `battle`.
#pragma once

#include "world/units/body.h"

class HumanAnimator;

class HumanESSaveComponent : public BodyESSaveComponent {
  CLASS(HumanESSaveComponent, BodyESSaveComponent)
};
class AnimalESSaveComponent : public BodyESSaveComponent {
  CLASS(AnimalESSaveComponent, BodyESSaveComponent)
};

class Human : public Body {
  CLASS(Human, Body)
 public:
  virtual Ref<HumanAnimator> humanAnimator() const;

 protected:
  std::shared_ptr<BodyESSaveComponent> FirstCreate() override { return NewRecord<HumanESSaveComponent>(); }
};

class SpecialHuman : public Human {
  CLASS(SpecialHuman, Human)
};

class HumanAnimal : public Human {
  CLASS(HumanAnimal, Human)
 public:
  std::vector<std::string> skillNames{"默认攻击"};

 protected:
  std::shared_ptr<BodyESSaveComponent> FirstCreate() override { return NewRecord<AnimalESSaveComponent>(); }
};

class Animal : public Body {
  CLASS(Animal, Body)
 public:
  std::vector<std::string> skillNames{"默认攻击"};  // by slot

 protected:
  std::shared_ptr<BodyESSaveComponent> FirstCreate() override { return NewRecord<AnimalESSaveComponent>(); }
};

inline bool IsBossAnimal(const Body& body) { return body.IsAnyTypeBoss() && body.get<Animal>(); }
