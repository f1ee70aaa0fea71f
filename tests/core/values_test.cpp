// What systems keep as members: countdowns, stacked values, modifiers, states, memories of meetings.
#include "core/collections/func_list.h"
#include "core/collections/multi_value.h"
#include "core/simple_state.h"
#include "core/time/countdown.h"
#include "core/time/repeat_check.h"
#include "engine/testing/driver.h"

namespace {

TEST(Countdown, IsOverAtFirstAndThenOncePerInterval) {
  Driver game;
  // The second one follows real time, so it runs on while the scale is 0.
  Countdown search(5), real(5, true);
  EXPECT_TRUE(search.IfCountdownOverThenFlush());
  EXPECT_TRUE(real.IfCountdownOverThenFlush());
  Time::setScale(0);
  game.run(6, 0.5);
  EXPECT_FALSE(search.isCountdownOver());
  EXPECT_TRUE(real.isCountdownOver());
  // Six real seconds against an interval of five leave about one second over.
  EXPECT_GT(real.overTime(), 0.9f);
  Time::setScale(1);
  game.run(2, 0.5);
  EXPECT_NEAR(search.timeLeft(), 3, 1e-4);
  // The ratio is the part that has passed: 2 of 5 seconds.
  EXPECT_NEAR(search.timeRatio(), 0.4, 1e-4);
  search.SetTimeLeft(0.4f);
  game.frame(0.5);
  EXPECT_TRUE(search.IfCountdownOverThenFlush());
}

TEST(Countdown, CatchesUpOnlyWhenAsked) {
  Driver game;
  Countdown beat(1);
  game.frame(1);
  EXPECT_TRUE(beat.IfCountdownOverThenFlushWithIntervalMode());
  EXPECT_FALSE(beat.IfCountdownOverThenFlushWithIntervalMode());
  // Every call that succeeds uses up one interval, so 3.5 seconds give three beats and keep the
  // half second.
  game.frame(3.5);
  int beats = 0;
  while (beat.IfCountdownOverThenFlushWithIntervalMode()) ++beats;
  EXPECT_EQ(beats, 3);
}

TEST(MultiBool, FollowsItsHandles) {
  std::vector<bool> told;
  MultiBool canMove(MultiBool::AND);
  canMove.onValueChange.add(unowned, [&](bool now) { told.push_back(now); });
  auto a = canMove.GetNewHandler(), b = canMove.GetNewHandler();
  canMove.SetAll(true);
  b->SetValue(false);
  b->SetValue(false);
  EXPECT_FALSE(canMove);
  b->SetValue(true);
  // With AND a single false handler is enough for false. Setting the same value again tells
  // nobody, so there are three notices.
  EXPECT_EQ(told, (std::vector{true, false, true}));

  MultiBool invincible;
  auto only = invincible.GetNewHandler(), other = invincible.GetNewHandler();
  only->SetValue(true);
  // Removal alone doesn't work out the value again. The next change of the other handler does.
  invincible.RemoveHandler(only);
  EXPECT_TRUE(invincible);  // until something changes
  other->SetValue(false);
  EXPECT_FALSE(invincible);
}

TEST(MultiFloat, AddsOrMultiplies) {
  MultiFloat bonus, size(MultiFloat::MUL);
  auto a = bonus.GetNewHandler(), b = bonus.GetNewHandler();
  a->SetValue(1.5f), b->SetValue(2);
  EXPECT_EQ(bonus, 3.5f);
  bonus.RemoveHandler(a);
  // Unlike MultiBool, a removal counts at once: 3.5 - 1.5 = 2.
  EXPECT_EQ(bonus, 2);
  // The product is 0 until it is first worked out, and then 1, as no factor is there.
  EXPECT_EQ(size, 0);
  size.ReCalculate();
  EXPECT_EQ(size, 1);
}

TEST(MultiFloat, HandlesMayOutliveIt) {
  std::shared_ptr<RefFloat> handle;
  {
    MultiFloat bonus;
    handle = bonus.GetNewHandler();
  }
  // The handle is shared, so it keeps its own value after the MultiFloat has gone.
  handle->SetValue(3);
  EXPECT_EQ(handle->value(), 3);
}

struct Trait : Tracked {
  explicit Trait(float by) : by(by) {}
  float by;
  // The context scales the addend, so with 10 and a by of 3 it adds 30.
  float Add(float value, const int& context) { return value + by * static_cast<float>(context); }
  float Times(float value, const int&) { return value * by; }
};

TEST(FuncList, RunsModifiersInOrder) {
  Trait two{2}, three{3};
  FuncList<int> time;
  EXPECT_EQ(time.Run(7, 1), 7);
  time.AddFunc(&two, &Trait::Times);
  time.AddFunc(&three, &Trait::Add);
  time.AddFunc(&two, &Trait::Times);
  // (1 * 2 + 3 * 10) * 2 = 64.
  EXPECT_EQ(time.Run(1, 10), 64);
  time.RemoveFunc(&two, &Trait::Times);  // the first of both
  // This pair was never added, so nothing is removed.
  time.RemoveFunc(&three, &Trait::Times);
  // (1 + 30) * 2 = 62. Had the last Times gone instead, it would be 32.
  EXPECT_EQ(time.Run(1, 10), 62);
}

TEST(SimpleState, LeavesAndEnters) {
  enum class Phase { Ready, Battle, Never };
  std::string log;
  SimpleState<Phase> state;
  state.AddState(Phase::Ready, {unowned, [&] { log += "+r"; }}, {unowned, [&] { log += "-r"; }},
                 {unowned, [&] { log += "."; }});
  state.AddState(Phase::Battle, {unowned, [&] { log += "+b"; }});
  state.Update();
  state.ChangeState(Phase::Ready);
  state.Update();
  state.ChangeState(Phase::Ready);
  state.ChangeState(Phase::Battle);
  state.Update();
  // Update before the first state does nothing, and changing to the current state leaves and
  // enters it again. Battle has no update function, so its Update adds nothing.
  EXPECT_EQ(log, "+r.-r+r-r+b");
  // A state that was never added can't become current, and the old one is not kept.
  state.ChangeState(Phase::Never);
  EXPECT_FALSE(state.CurrentState());
}

TEST(RepeatCheck, CountsAMeetingAgainAfterItsInterval) {
  Driver game;
  RepeatCheck<int> forever, each;
  each.interval = 0.5f;
  std::vector<bool> answers;
  for (double wait : {0.0, 0.3, 0.3, 0.3}) {
    if (wait > 0) game.frame(wait);
    answers.push_back(each.Item(7));
    // Without an interval set, a meeting counts as repeated from the second time on.
    EXPECT_EQ(forever.Item(7), answers.size() > 1);
  }
  // Asked at 0, 0.3, 0.6 and 0.9 seconds. The interval runs from the last meeting that counted as
  // new, not from the last question, so 0.6 is new again and 0.9 is not.
  EXPECT_EQ(answers, (std::vector{false, true, false, true}));
  EXPECT_EQ(each.TimeOf(8), -1);
  // With true even the first meeting is answered as a repeat, and it is recorded.
  EXPECT_TRUE(each.Item(8, true));
  EXPECT_TRUE(each.ContainsKey(8));
  forever.Clear();
  EXPECT_FALSE(forever.Item(7));
}

TEST(SimpleState, ARemovedStateStaysCurrentUntilTheNextChange) {
  SimpleState<int> state;
  std::string heard;
  // The state removes itself while its own enter function runs, so its functions have to stay
  // alive until it is left.
  state.AddState(1, {unowned, [&] { state.RemoveState(1), heard += "in "; }}, {unowned, [&] { heard += "out "; }},
                 {unowned, [&] { heard += "on "; }});
  state.ChangeState(1);
  state.Update();
  state.ChangeState(1);
  EXPECT_EQ(heard, "in on out ");
  // The second change to 1 still runs "out ", but finds no state 1 to enter.
  EXPECT_FALSE(state.CurrentState());
}

TEST(FuncList, FailsWhenAModifierChangesIt) {
  FuncList<int> list;
  // The comma makes the lambda return value after it has added to the list that is calling it.
  list += {unowned, [&](float value, int) { return list += [](float same, int) { return same; }, value; }};
  EXPECT_THROW(list.Run(1, 0), std::logic_error);
}

}  // namespace
