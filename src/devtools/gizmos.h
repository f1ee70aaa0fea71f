// Debug shapes over time, from anywhere. Nothing runs unless the developers' tools show (GizmosPass).
//
//   BGizmos::singleton()->AddUA(0, 2, {this, [at](float grown) { GizmosTools::DrawIsometric(at, size * grown, red); }});
#pragma once

#include <memory>
#include <vector>

#include "toolkit/animation/animation_tools.h"

using OnDrawGizmosAction = UpdateAnimation;

class BGizmos : public Component {
  CLASS(BGizmos, Component)
 public:
  using Entry = std::shared_ptr<OnDrawGizmosAction>;
  using Call = Callback<void()>;

  static Ref<BGizmos> singleton();  // made on first use; it ends with the scene

  std::vector<Entry> animDArray;

  Entry AddUA(float delay, float timeLength, Callback<void(float)> action, Call endCallback = {}, Call firstCall = {});
  void AddOnDrawGizmosAction(Entry anim);
  // At most one call in a pass: where passes are rarer than the interval, calls lag behind.
  Entry AddInvoke(float delay, int count, float interval, Call action, Call endCallback = {}, Call firstCall = {});
  void NextFrameRun(Call action) { DelayRun(0, std::move(action)); }
  void DelayRun(float delay, Call action) { AddUA(delay, 0, {}, std::move(action)); }

  void OnDrawGizmos() { OnDrawGizmosAction::Run(animDArray, Time::game()); }

 private:
  static inline Ref<BGizmos> _singleton;
};
