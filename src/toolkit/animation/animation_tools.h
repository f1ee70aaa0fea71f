// Timed calls for animations by code. They end with the scene; nothing takes one back.
//
//   AnimationTools::singleton()->AddUA(0.5f, 1, {this, &Card::SetAlpha}, {this, &Card::Close});
#pragma once

#include "core/game.h"

struct UpdateAnimation {
  float delay = 0, timeLength = 0;
  Callback<void(float)> action;  // with the progress, 0 to 1
  Callback<void()> endCallback, firstCall;
  double startTime = 0;  // stamped when it is added

  double activeTime() const { return startTime + delay; }
  double endTime() const { return activeTime() + timeLength; }

  // Calls what is due and removes what is over. A call that throws costs only the rest of its own record's turn.
  static void Run(std::vector<std::shared_ptr<UpdateAnimation>>& list, double now);
};

class AnimationTools : public Component {
 public:
  CLASS(AnimationTools, Component)
  using Record = std::shared_ptr<UpdateAnimation>;
  using Progress = Callback<void(float)>;
  using Call = Callback<void()>;

  static Ref<AnimationTools> singleton();  // made when there is none

  Record AddUA(float delay, float timeLength, Progress action, Call endCallback = {}, Call firstCall = {});
  Record AddLateUA(float delay, float timeLength, Progress action, Call endCallback = {}, Call firstCall = {});
  Record AddUnscaledUA(float delay, float timeLength, Progress action, Call endCallback = {}, Call firstCall = {});

  Record AddUpdateAnimation(Record anim) { return Add(animDArray, anim, Time::game()); }
  Record AddLateUpdateAnimation(Record anim) { return Add(lateAnimDArray, anim, Time::game()); }
  Record AddFixedUpdateAnimation(Record anim) { return Add(fixedAnimDArray, anim, Time::unscaled()); }
  bool ContainsLateUA(const Record& ua) const;

  void NextFrameRun(Call action) { DelayRun(0, action); }
  void DelayRun(float delay, Call action) { AddUA(delay, 0, {}, action); }
  void UnscaledDelayRun(float delay, Call action) { AddUnscaledUA(delay, 0, {}, action); }

  void UnscaledUpdate() { UpdateAnimation::Run(fixedAnimDArray, Time::unscaled()); }
  void onFrame() override;
  void onLate() override { UpdateAnimation::Run(lateAnimDArray, Time::game()); }

 private:
  static Record Add(std::vector<Record>& list, Record anim, double now);

  std::vector<Record> animDArray, fixedAnimDArray, lateAnimDArray;
};
