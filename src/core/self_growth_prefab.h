// The items of a list on screen: clones of one template, used again when the list is drawn anew.
//
//   SelfGrowthPrefab<MailUnit> units(unitPrefab);        // the template is the first item
//   units.DestroyAllGC();                                // parks them all
//   for (const Mail& mail : mails) units.GetNext()->Show(mail);
//
// Without a component class it hands out plain objects, and leaves it to the caller to show them.
#pragma once

#include <vector>

#include "core/game.h"
#include "core/other_tool.h"

template <class T = Object>
class SelfGrowthPrefab {
 public:
  SelfGrowthPrefab() = default;
  explicit SelfGrowthPrefab(T* prefab, bool addPrefabInList = true) : sourcePrefab(prefab) {
    DropCopies(ObjectOf(prefab));
    if (addPrefabInList)
      Join(prefab);
    else
      ObjectOf(prefab).setActive(false);
  }
  // Cells that the window's template already holds are the first items.
  explicit SelfGrowthPrefab(const std::vector<T*>& prefabs) : sourcePrefab(prefabs.at(0)) {
    for (T* prefab : prefabs) Join(prefab);
  }
  // `addAction` sees each template.
  template <std::invocable<T*> Action>
  SelfGrowthPrefab(Action&& addAction, T* prefab, bool addPrefabInList = true)
      : SelfGrowthPrefab(prefab, addPrefabInList) {
    addAction(prefab);
  }
  template <std::invocable<T*> Action>
  SelfGrowthPrefab(Action&& addAction, const std::vector<T*>& prefabs) : SelfGrowthPrefab(prefabs) {
    for (T* prefab : prefabs) addAction(prefab);
  }

  Ref<T> sourcePrefab;
  Event<void(T*)> mOnNewInstance;

  explicit operator bool() const { return bool(sourcePrefab); }
  int Count() const { return static_cast<int>(units_.size()); }  // parked ones included
  int gcCount() const { return static_cast<int>(gc_.size()); }
  int ShowCount() const { return Count() - gcCount(); }
  std::vector<Ref<T>> units() const {
    std::vector<Ref<T>> all;
    for (const Unit& unit : units_) all.push_back(unit.item);
    return all;
  }

  // Item `index`; the pool grows until it has one. It stays as visible as it was.
  T* GetUnit(int index) {
    while (index >= Count()) Grow();
    return units_[static_cast<size_t>(index)].item.get();
  }
  T* operator[](int index) { return GetUnit(index); }

  // The one parked longest, or a new one.
  T* GetNext(bool setAsLastSibling = false) {
    T* item = TakeParked();
    if (!item) item = Grow();
    if constexpr (!std::is_same_v<T, Object>) ObjectOf(item).setActive(true);
    if (setAsLastSibling) ObjectOf(item).setSiblingIndex(SIZE_MAX);
    return item;
  }

  // Hides an item until it is needed again.
  void DestroyOnGC(T* item) { Park(IndexOf(item)); }
  void DestroyOnGC(int index) { Park(index); }
  void DestroyOnGC(const std::vector<T*>& items) {
    for (T* item : items) DestroyOnGC(item);
  }
  void DestroyAllGC() {
    for (int i = 0; i < Count(); ++i) Park(i);
  }
  bool IsInGC(const T* item) const {
    int index = IndexOf(item);
    return index >= 0 && units_[static_cast<size_t>(index)].parked;
  }
  int IndexOf(const T* item) const {
    for (size_t i = 0; i < units_.size(); ++i)
      if (units_[i].item == item) return static_cast<int>(i);
    return -1;
  }

  // Parked ones too, which stay parked.
  void SetActiveAll(bool isActive) {
    for (int i = 0; i < Count(); ++i)
      if (T* item = GetUnit(i)) ObjectOf(item).setActive(isActive);
  }

  // In order. An action that takes a component gets the shown items, one that takes their objects all that are not
  // parked. A pool of plain objects gives every item.
  template <class Action>
  void Foreach(Action&& action) {
    for (int i = 0; i < Count(); ++i) {
      T* item = GetUnit(i);
      if (!item) continue;
      if constexpr (std::is_same_v<T, Object>) {
        action(item);
      } else if constexpr (std::is_invocable_v<Action, T*>) {
        if (ObjectOf(item).active()) action(item);
      } else if (!units_[static_cast<size_t>(i)].parked) {
        action(&ObjectOf(item));
      }
    }
  }
  T* RandomPick() { return units_.empty() ? nullptr : GetUnit(randomInt(0, Count())); }

 private:
  struct Unit {
    Ref<T> item;
    bool parked;
  };

  static Object& ObjectOf(T* item) {
    if constexpr (std::is_same_v<T, Object>)
      return *item;
    else
      return item->object();
  }
  // A row that was copied while in use has brought along what its own list had grown to.
  static void DropCopies(const Object& prefab) {
    if (!prefab.parent()) return;
    for (Object* cell : prefab.parent()->children())
      if (cell != &prefab && cell->name == prefab.name) cell->destroy();
  }
  void Join(T* item) {
    units_.push_back({item, true});
    ObjectOf(item).setActive(false);
    gc_.push_back(static_cast<uint32_t>(units_.size() - 1));
  }
  T* TakeParked() {
    while (!gc_.empty()) {
      Unit& unit = units_[gc_.front()];
      gc_.erase(gc_.begin());
      unit.parked = false;
      if (unit.item) return unit.item;
    }
    return nullptr;
  }
  T* Grow() {
    T* item;
    if constexpr (std::is_same_v<T, Object>)
      item = sourcePrefab->clone(sourcePrefab->parent());
    else
      item = engine::clone(*sourcePrefab, sourcePrefab->object().parent());
    units_.push_back({item, false});
    mOnNewInstance(item);
    ObjectOf(item).setActive(false);
    return item;
  }
  void Park(int index) {
    if (index < 0 || index >= Count()) return;
    Unit& unit = units_[static_cast<size_t>(index)];
    if (unit.parked || !unit.item) return;
    unit.parked = true;
    gc_.push_back(static_cast<uint32_t>(index));
    ObjectOf(unit.item.get()).setActive(false);
  }

  std::vector<Unit> units_;
  std::vector<uint32_t> gc_;  // the parked ones, longest first
};
