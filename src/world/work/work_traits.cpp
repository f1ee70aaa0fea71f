// The traits that show at work. Their numbers stand in Prefabs/Personality.xml and Talent.xml.
#include "battle/character.h"
#include "disciples/traits.h"
#include "world/units/body.h"
#include "world/work/slot_kinds.h"
#include "world/work/worker.h"

using enum PropertyType;

// Meets every worker of its unit: those that come later, and after a re-roll those that are there already.
template <class Base>
class WorkerTrait : public Base {
 public:
  void OnAdd(Character& character) override {
    Base::OnAdd(character);
    character.body()->mOnAddWorker.add(this, [this](Worker* worker) { OnAddWorker(*worker); });
    for (Worker* worker : character.object().template allBelow<Worker>(true)) OnAddWorker(*worker);
  }

 protected:
  // Called once for each worker, so one trait may go through it several times.
  virtual void OnAddWorker(Worker& worker) = 0;
};

// A liking or a dislike, by the sign of its offset. It lasts while he holds a slot of that type.
class 喜欢或讨厌 : public WorkerTrait<Personality> {
  CLASS(喜欢或讨厌, Personality)
 public:
  MyVector5 atkOffset{.y = 0.3f};
  std::string offsetName;

  喜欢或讨厌() = default;
  喜欢或讨厌(WorkingSpaceType slotType, PropertyType attribute) : slotType_(slotType), attribute_(attribute) {}

  void OnAdd(Character& character) override {
    WorkerTrait::OnAdd(character);
    // A worker can vanish without the unit losing the trait, and then the offset must not stay
    // behind.
    character.body()->mOnRemoveWorker.add(this, &Self::OnRemoveWorker);
  }

 private:
  void OnRemoveWorker(Worker*) { TakeBack(); }
  void OnAddWorker(Worker& worker) override {
    // Relies on Worker::Init, which sets the AI before it announces the worker.
    worker.workerAI->mOnEnterWork.add(this, &Self::MOnEnterWork);
    worker.workerAI->uOnExitWork.add(this, &Self::MOnExitWork);
    // The trait may come while he is already in a slot, when the event for entering is long past.
    // Without a slot nothing happens.
    MOnEnterWork(worker.workingSpace(), &worker);
  }
  void MOnEnterWork(WorkingSpace* slot, Worker*) {
    // Strolling and other work without a slot comes in as none. WorkerAI raises this event before
    // it records the work rates with the lock, so the offset is already in them.
    if (slot && slot->type == slotType_) Give(attribute_, offsetName, atkOffset);
  }
  void MOnExitWork(WorkingSpace* slot, Worker*) {
    // The AI leaves the old slot before it enters the next, and still knows the old one when it
    // raises this event. So an offset is taken back before a new one is given.
    if (slot && slot->type == slotType_) TakeBack();
  }

  WorkingSpaceType slotType_{};
  PropertyType attribute_{};
};
REFLECT(喜欢或讨厌) { AUTHORED(atkOffset, offsetName); }
TRAIT_KIND(喜欢或讨厌修炼, 喜欢或讨厌, 喜欢或讨厌, WorkingSpaceType::修炼, 修炼速度)
TRAIT_KIND(喜欢或讨厌巡逻, 喜欢或讨厌, 喜欢或讨厌, WorkingSpaceType::哨阁, 攻击)

class 特定工作喜好 : public WorkerTrait<Personality> {
  CLASS(特定工作喜好, Personality)
 public:
  WorkingSpaceType workingSpaceType{};
  float multi = 1;

 private:
  void OnAddWorker(Worker& worker) override { worker.mOnWorkRightTime.AddFunc(this, &Self::OnWorkRightTime); }
  float OnWorkRightTime(float value, const WorkingSpace& slot) {
    // The result goes on to the next function, so a slot of another type must hand the value back
    // unchanged. With multi at 1.5 a rate of 2 becomes 3 in a matching slot and stays 2 elsewhere.
    return slot.type == workingSpaceType ? multi * value : value;
  }
};
REFLECT(特定工作喜好) { AUTHORED(workingSpaceType, multi); }

class 特定建筑喜好 : public WorkerTrait<Personality> {
  CLASS(特定建筑喜好, Personality)
 public:
  std::vector<std::string> factoryName;
  float multi = 1;

 private:
  void OnAddWorker(Worker& worker) override { worker.mOnWorkRightTime.AddFunc(this, &Self::OnWorkRightTime); }
  float OnWorkRightTime(float value, const WorkingSpace& slot) {
    // Compares the full name of the object that the slot belongs to. The count serves as yes or
    // no: a name listed twice still multiplies once.
    return slot.fromParent && std::ranges::count(factoryName, slot.fromParent->name) ? multi * value : value;
  }
};
REFLECT(特定建筑喜好) { AUTHORED(factoryName, multi); }

// Loses no mood in slots of one type.
class Tireless : public WorkerTrait<Talent> {
 public:
  explicit Tireless(WorkingSpaceType slotType) : slotType_(slotType) {}

 private:
  void OnAddWorker(Worker& worker) override { worker.mOnWorkMoodDownTime.AddFunc(this, &Tireless::OnWorkMoodDownTime); }
  // A zero stays zero through the worker's own function, which multiplies, so the order of the two
  // does not matter.
  float OnWorkMoodDownTime(float value, const WorkingSpace& slot) { return slot.type == slotType_ ? 0 : value; }

  WorkingSpaceType slotType_;
};
TRAIT_KIND(天选匠人, Talent, Tireless, WorkingSpaceType::建造)
TRAIT_KIND(天选工人, Talent, Tireless, WorkingSpaceType::生产)
TRAIT_KIND(战斗狂, Talent, Tireless, WorkingSpaceType::哨阁)

// Stronger from his first watch on, for as long as this unit lives.
class Watchful : public WorkerTrait<Talent> {
 public:
  Watchful(float ratio, std::vector<PropertyType> attributes) : ratio_(ratio), attributes_(std::move(attributes)) {}

 private:
  void OnAddWorker(Worker& worker) override {
    // The tower makes a worker of this name when a watch begins, so his appearance is the signal.
    // Nothing here takes the bonus back when he is destroyed.
    if (worker.object().name != WatchtowerWorkingSpace::WatchtowerWorker) return;
    for (PropertyType type : attributes_) Give(type, object().name, {.y = ratio_});
  }

  float ratio_;
  std::vector<PropertyType> attributes_;
};
TRAIT_KIND(哨阁意志, Talent, Watchful, 0.3f, {攻击, 防御, 神识})
TRAIT_KIND(自然掌控, Talent, Watchful, 0.8f, {克制伤害})
