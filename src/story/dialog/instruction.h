// Runs steps one after another, each for as long as it takes. Stories are written with Script (script.h), which builds
// these lists.
//
//   InstructionList<Args> list;
//   list.Add({std::make_shared<InstructionDialogTalkLine>(line, CanvasType::FullPanel)});
//   co_await list.Run(Args::EMPTY, 0);
//
// A run ends with its list. The bodies are compiled once, for Args.
#pragma once

#include <limits>
#include <memory>
#include <unordered_map>
#include <vector>

#include "core/time/countdown.h"
#include "engine/run/task.h"

// On whose behalf instructions run, and what they act on.
class Args {
 public:
  static const std::shared_ptr<Args> EMPTY;

  Args() = default;
  Args(Object* self, Object* target) : self_(self), target_(target) {}
  explicit Args(Object* target) : Args(target, target) {}
  Args(const Component* self, const Component* target) : Args(ObjectOf(self), ObjectOf(target)) {}
  explicit Args(const Component* target) : Args(target, target) {}
  std::shared_ptr<Args> Clone() const { return std::make_shared<Args>(self_.get(), target_.get()); }

  Ref<Object> Self() const { return self_; }
  Ref<Object> Target() const { return target_; }
  void ChangeSelf(Object* self);
  void ChangeTarget(Object* target);
  void ChangeSelf(const Component* self) { ChangeSelf(ObjectOf(self)); }
  void ChangeTarget(const Component* target) { ChangeTarget(ObjectOf(target)); }

  template <class T>
  Ref<T> ComponentFromSelf(bool inChildren = false) {
    return GetComponent<T>(selfComponents, self_, inChildren);
  }
  template <class T>
  Ref<T> ComponentFromTarget(bool inChildren = false) {
    return GetComponent<T>(targetComponents, target_, inChildren);
  }

 private:
  using Cache = std::unordered_map<const Class*, Ref<Component>>;

  static Object* ObjectOf(const Component* component) { return component ? &component->object() : nullptr; }
  template <class T>
  static Ref<T> GetComponent(Cache& cache, Object* object, bool inChildren) {
    if (!object) return nullptr;
    Ref<Component>& known = cache[&T::staticClass()];
    if (!known) known = inChildren ? object->getBelow<T>() : object->get<T>();
    return static_cast<T*>(known.get());
  }

  Ref<Object> self_, target_;
  Cache selfComponents, targetComponents;
};

// Where the list goes on after an instruction.
struct InstructionResult {
  int NextInstruction = 1;  // relative
  bool DontContinue = false;

  static constexpr InstructionResult JumpTo(int nextInstruction) { return {nextInstruction, false}; }
  static constexpr InstructionResult StopPropagation() { return {1, true}; }
  static const InstructionResult Default, Stop;
};

class ICancellable {
 public:
  virtual bool IsCancelled() const = 0;

 protected:
  ~ICancellable() = default;
};

template <class T>
class InstructionList;

template <class T>
class Instruction : public Tracked {
 public:
  using Condition = std::function<bool()>;
  static constexpr int DEFAULT_NEXT_INSTRUCTION = 1, STOP = std::numeric_limits<int>::max();
  static constexpr TimeMode DefaultTime{};

  int NextInstruction = 0;  // the jump after it; 1 before each run
  Ref<InstructionList<T>> Parent;
  bool m_Breakpoint = false, m_IsEnabled = true;

  virtual ~Instruction() = default;
  virtual Task<> Run(std::shared_ptr<T> args) = 0;
  Task<InstructionResult> Schedule(std::shared_ptr<T> args, InstructionList<T>* parent);
  bool Breakpoint() const { return m_Breakpoint; }
  bool IsEnabled() const { return m_IsEnabled; }
  bool IsCanceled() const;  // its list is, or the game ends

  // These end early once it is cancelled. What holds already takes no frame.
  Task<> Yield();
  Task<> Time(float duration, TimeMode time = DefaultTime);
  Task<> While(Condition condition);
  Task<> Until(Condition condition);

  // These know no list: only `cancel` ends them early.
  static bool NotCalcel() { return false; }
  static Task<> NextFrame();
  static Task<> StaticTime(float duration, Condition cancel = NotCalcel, TimeMode mode = DefaultTime);
  static Task<> StaticTime(float duration, TimeMode::UpdateMode mode) {
    return StaticTime(duration, NotCalcel, {mode});
  }
  static Task<> StaticWhile(Condition condition, Condition cancel = NotCalcel);
  static Task<> StaticUntil(Condition condition, Condition cancel = NotCalcel);
  // One after another on a background thread, while the caller stands still. The first failure ends it.
  static Task<> RunList(std::vector<std::function<void()>> tasks);
};

template <class T>
class InstructionList final : public Tracked, public ICancellable {
 public:
  using Entry = std::shared_ptr<Instruction<T>>;  // an empty one is passed over
  explicit InstructionList(std::vector<Entry> instructions = {}) : m_Instructions(std::move(instructions)) {}

  bool IsRunning = false, IsStopped = false;
  const ICancellable* Cancellable = nullptr;  // of the current run, which it must outlive
  int RunningIndex = 0;
  Event<void()> EventStartRunning, EventEndRunning;
  Event<void()> EventOnComplete;  // only when the run went past the last instruction
  Event<void(int)> EventRunInstruction;

  void Add(const std::vector<Entry>& instructions);
  void Remove(const Entry& instruction);
  Entry Get(int index) const;  // the nearest; throws when there is none
  int Length() const { return static_cast<int>(m_Instructions.size()); }

  // Does nothing while it runs. It fails with the first instruction that fails, and may then be run again.
  Task<> Run(std::shared_ptr<T> args, int fromIndex = 0) { return Run(std::move(args), nullptr, fromIndex); }
  Task<> Run(std::shared_ptr<T> args, const ICancellable* cancellable, int fromIndex);
  void Cancel() { IsStopped = true; }
  bool IsCancelled() const override { return IsStopped || (Cancellable && Cancellable->IsCancelled()); }

 private:
  Task<bool> RunToEnd(std::shared_ptr<T> args);  // false when it stopped before

  std::vector<Entry> m_Instructions;
};

// An instruction made of functions. `end` does not run after a failure.
template <class T>
class InstructionTemplate : public Instruction<T> {
 public:
  using RunFunction = Callback<Task<>(Instruction<T>&, T&)>;
  InstructionTemplate() = default;
  explicit InstructionTemplate(RunFunction run, Callback<void(T&)> onStart = {}, Callback<void(T&)> onEnd = {});

  Event<Task<>(Instruction<T>&, T&)> eventRun;  // the last one's task is awaited
  Event<void(T&)> start, end;

  void SetEventRun(RunFunction run);
  Task<> Run(std::shared_ptr<T> args) override;
};

namespace InstructionTemplateEx {
// Waits until the task has ended, in whatever way.
template <class T>
std::shared_ptr<InstructionTemplate<T>> GetInstruction(Task<> task) {
  const auto wait = [task](Instruction<T>& instruction, T&) {
    return instruction.Until([task] { return task.done(); });
  };
  return std::make_shared<InstructionTemplate<T>>(typename InstructionTemplate<T>::RunFunction{unowned, wait});
}
}  // namespace InstructionTemplateEx

extern template class Instruction<Args>;
extern template class InstructionList<Args>;
extern template class InstructionTemplate<Args>;
