/*
 * Runs lists of instructions as coroutines, one after another. Run guards a list against a second
 * start and sends its events, while RunToEnd moves RunningIndex by what each Schedule answers.
 * Schedule awaits the instruction's own Run and turns NextInstruction into a jump or a stop.
 * Cancelling reaches an instruction through Parent, and its waits then end early without throwing.
 */
#include "story/dialog/instruction.h"

#include <algorithm>
#include <future>

// The pointer is constant but the Args behind it is not: a change of self or target there is seen
// by everyone who shares it.
const std::shared_ptr<Args> Args::EMPTY = std::make_shared<Args>();

// The cached components belong to the old object and must go with it. The same object again keeps
// them.
void Args::ChangeSelf(Object* self) {
  if (self_ == self) return;
  self_ = self;
  selfComponents.clear();
}

void Args::ChangeTarget(Object* target) {
  if (target_ == target) return;
  target_ = target;
  targetComponents.clear();
}

const InstructionResult InstructionResult::Default = JumpTo(1), InstructionResult::Stop = StopPropagation();

// ---- one instruction ------------------------------------------------------------------------------------------------

template <class T>
bool Instruction<T>::IsCanceled() const {
  // Without a parent list, only quitting cancels.
  return (Parent && Parent->IsCancelled()) || quitting();
}

// NextInstruction is reset first, so a jump chosen in an earlier run does not carry over; Run may
// set it anew. A disabled instruction just takes the default step. Cancelling outweighs any jump.
template <class T>
Task<InstructionResult> Instruction<T>::Schedule(std::shared_ptr<T> args, InstructionList<T>* parent) {
  NextInstruction = DEFAULT_NEXT_INSTRUCTION;
  Parent = parent;
  if (m_Breakpoint) logDebug("breakpoint at instruction {0}", parent ? parent->RunningIndex : 0);
  if (m_IsEnabled) co_await Run(args);
  co_return IsCanceled() || NextInstruction == STOP ? InstructionResult::Stop
                                                    : InstructionResult::JumpTo(NextInstruction);
}

template <class T>
Task<> Instruction<T>::Yield() {
  if (!IsCanceled()) co_await nextFrame();
}

// The end is fixed at the call. A duration of zero is over at the first test and costs no frame.
template <class T>
Task<> Instruction<T>::Time(float duration, TimeMode time) {
  return Until([time, end = time.TimeAsDouble() + duration] { return time.TimeAsDouble() >= end; });
}

template <class T>
Task<> Instruction<T>::While(Condition condition) {
  return Until([condition] { return !condition(); });
}

// Tests before it waits, so a condition that already holds takes no frame. It returns normally
// when cancelled too, so the code after it still runs unless it asks IsCanceled.
template <class T>
Task<> Instruction<T>::Until(Condition condition) {
  const auto over = [&] { return IsCanceled() || condition(); };
  if (!over()) co_await until(over);
}

// Waits its frame even when cancelled, unlike Yield.
template <class T>
Task<> Instruction<T>::NextFrame() {
  co_await nextFrame();
}

template <class T>
Task<> Instruction<T>::StaticTime(float duration, Condition cancel, TimeMode mode) {
  return StaticUntil([mode, end = mode.TimeAsDouble() + duration] { return mode.TimeAsDouble() >= end; }, cancel);
}

template <class T>
Task<> Instruction<T>::StaticWhile(Condition condition, Condition cancel) {
  return StaticUntil([condition] { return !condition(); }, cancel);
}

// Knows neither a parent nor quitting; only `cancel` cuts it short.
template <class T>
Task<> Instruction<T>::StaticUntil(Condition condition, Condition cancel) {
  const auto over = [&] { return cancel() || condition(); };
  if (!over()) co_await until(over);
}

template <class T>
Task<> Instruction<T>::RunList(std::vector<std::function<void()>> tasks) {
  for (const auto& work : tasks) {
    // Shared because std::function must be copyable and a packaged_task is not.
    const auto task = std::make_shared<std::packaged_task<void()>>(work);
    std::future<void> outcome = task->get_future();
    runInBackground([task] { (*task)(); });
    // Blocks the calling thread until the work is done, so the pieces run one after another. An
    // exception from one is thrown again here, and the rest are not begun.
    outcome.get();
  }
  co_return;
}

// ---- the list -------------------------------------------------------------------------------------------------------

template <class T>
void InstructionList<T>::Add(const std::vector<Entry>& instructions) {
  m_Instructions.insert(m_Instructions.end(), instructions.begin(), instructions.end());
}

// Takes out the first match only; an unknown instruction changes nothing.
template <class T>
void InstructionList<T>::Remove(const Entry& instruction) {
  if (auto found = std::ranges::find(m_Instructions, instruction); found != m_Instructions.end())
    m_Instructions.erase(found);
}

template <class T>
auto InstructionList<T>::Get(int index) const -> Entry {
  // In a list of four, -3 gives the first and 9 the last. An empty list ends in at(0), which
  // throws.
  return m_Instructions.at(static_cast<size_t>(std::max(0, std::min(index, Length() - 1))));
}

template <class T>
Task<> InstructionList<T>::Run(std::shared_ptr<T> args, const ICancellable* cancellable, int fromIndex) {
  // A second start during a run is dropped without a word or an event.
  if (IsRunning) co_return;
  Cancellable = cancellable;
  IsRunning = true;
  IsStopped = false;
  RunningIndex = std::max(0, fromIndex);
  bool complete = false;
  try {
    EventStartRunning();
    complete = co_await RunToEnd(args);
  } catch (...) {
    // Otherwise the list would count as running for good and refuse every later start.
    // EventEndRunning is not sent in this case.
    IsRunning = false;
    throw;
  }
  // Cleared before the events, so a listener may start the list again.
  IsRunning = false;
  EventEndRunning();
  if (complete) EventOnComplete();
}

template <class T>
Task<bool> InstructionList<T>::RunToEnd(std::shared_ptr<T> args) {
  // The length is read anew each round, so instructions added during the run still get their turn.
  while (RunningIndex < Length()) {
    if (IsCancelled()) {
      IsStopped = true;
      co_return false;
    }
    InstructionResult result;
    if (const Entry instruction = Get(RunningIndex)) {
      EventRunInstruction(RunningIndex);
      result = co_await instruction->Schedule(args, this);
    }
    if (result.DontContinue) co_return false;
    // Jumps are relative: -2 at index 5 leads to 3, and -2 at index 1 to 0. One past the end
    // finishes the list as complete.
    RunningIndex = std::max(0, RunningIndex + result.NextInstruction);
  }
  co_return true;
}

// ---- made of functions ----------------------------------------------------------------------------------------------

template <class T>
InstructionTemplate<T>::InstructionTemplate(RunFunction run, Callback<void(T&)> onStart, Callback<void(T&)> onEnd) {
  SetEventRun(std::move(run));
  if (onStart) start.add(std::move(onStart));
  if (onEnd) end.add(std::move(onEnd));
}

// Replaces the runner, so there is at most one. An empty function leaves none, and Run then
// throws.
template <class T>
void InstructionTemplate<T>::SetEventRun(RunFunction run) {
  eventRun.clear();
  if (run) eventRun.add(std::move(run));
}

// `start` is told before the check for a runner, and `end` is not told when the runner throws.
template <class T>
Task<> InstructionTemplate<T>::Run(std::shared_ptr<T> args) {
  start(*args);
  if (eventRun.empty()) throw std::logic_error("an instruction has nothing to run");
  co_await eventRun(*this, *args);
  end(*args);
}

// The templates are defined in this source file, so another argument type needs its own lines here
// or it will not link.
template class Instruction<Args>;
template class InstructionList<Args>;
template class InstructionTemplate<Args>;
