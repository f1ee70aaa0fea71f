// For buildings of which the sect has one: X::singleton() is the one that stands on the map. Never the ghost under the
// player's finger, and none while it is stored or being upgraded.
#pragma once

#include "buildings/building.h"

template <class T, class Base>
class OneOfAKind : public Base {
 public:
  static Ref<T> singleton() { return standing_; }

  void OnBuild(const BuildingESData& data, Map* on) override {
    standing_ = static_cast<T*>(this);
    Base::OnBuild(data, on);
  }
  void DestroySelf(bool destroyMySaveComponent) override {
    if (standing_.get() == this) standing_ = nullptr;
    Base::DestroySelf(destroyMySaveComponent);
  }

 private:
  static inline Ref<T> standing_;
};
