// Pools, an array of slots, a watched value, and ways to find and make components. A caller's mistake throws.
#pragma once

#include "core/kro_behaviour.h"
#include "engine/base/random.h"

namespace ComponentEx {

bool CheckInterface(bool isInterface, const std::type_info& type);  // logs when it is none

// An interface is abstract and no component.
template <class T>
bool IsInterface() {
  return CheckInterface(std::is_abstract_v<T> && !std::is_base_of_v<Component, T>, typeid(T));
}

template <class T>
Ref<T> GetInterface(const Object& inObj) {
  return IsInterface<T>() ? inObj.get<T>() : nullptr;
}

template <class T>
std::vector<Ref<T>> GetInterfaces(const Object& inObj) {
  std::vector<Ref<T>> found;
  if (!IsInterface<T>()) return found;
  for (Component* component : inObj.components())
    if (T* part = dynamic_cast<T*>(component)) found.emplace_back(part, component->id());
  return found;
}

}  // namespace ComponentEx

namespace BehaviourTools {

// On a new object, whose scale in the world is 1.
template <class T>
T* InstantiateBehaviour(Object* parent, std::string_view name, Vec3 localPosition = {}, Vec3 localRotation = {}) {
  Object* made = Object::create(name);
  made->setParent(parent);
  made->setLocalPosition(localPosition);
  made->setLocalRotation(localRotation);
  return made->add<T>();
}

}  // namespace BehaviourTools

template <class T>
class IPoolUnit {
 public:
  virtual ~IPoolUnit() = default;
  virtual void onCreate() = 0;
  virtual T Leaping() = 0;  // it is handed out
  virtual void Down() = 0;  // for its users; the pool never calls it
};

// What all ring pools share, and what templates set: class Sparks : public Pool<Spark*> { CLASS(Sparks, RingPool) ... }.
class RingPool : public KroBehaviour {
 public:
  CLASS(RingPool, KroBehaviour)
  int currentArrayPos = 0;
  int poolSize = 5;
  Ref<Object> unitPrefab;

  void onStart() override { Init(); }

 protected:
  virtual void Init() = 0;
  Object& MakeUnit();  // far out of sight
};

// Hands its units out in turn, busy or not; each is made when its turn first comes.
template <class T>
class Pool : public RingPool {
 public:
  std::vector<Ref<IPoolUnit<T>>>& poolUnitArray() {
    if (_poolUnitArray.empty()) _poolUnitArray.resize(std::max(poolSize, 0));
    return _poolUnitArray;
  }

  virtual T Leaping() {
    Ref<IPoolUnit<T>>& unit = poolUnitArray().at(currentArrayPos);
    if (!unit) {
      if (!unitPrefab || !ComponentEx::GetInterface<IPoolUnit<T>>(*unitPrefab))
        throw std::invalid_argument(format("The template of {0} is no unit for it", object().path()));
      unit = ComponentEx::GetInterface<IPoolUnit<T>>(MakeUnit());
      unit->onCreate();
    }
    T offered = unit->Leaping();
    currentArrayPos = (currentArrayPos + 1) % static_cast<int>(_poolUnitArray.size());
    return offered;
  }

 private:
  std::vector<Ref<IPoolUnit<T>>> _poolUnitArray;
};

// Grows while all its units are in use. They stay where they are for as long as it lives.
template <class T>
class CachePool {
 public:
  explicit CachePool(Callback<T()> onAdd) : _onAdd(std::move(onAdd)) {}

  T& Leap() {  // the oldest free one
    const size_t index = std::find(_leapingFlag.begin(), _leapingFlag.end(), false) - _leapingFlag.begin();
    if (index == _pool.size()) _pool.push_back(_onAdd()), _leapingFlag.push_back(false);
    _leapingFlag[index] = true;
    return _pool[index];
  }

  void Down(const T& unit) {
    const auto found = std::find_if(_pool.begin(), _pool.end(), [&](const T& own) { return IsSame(own, unit); });
    if (found == _pool.end()) throw std::invalid_argument("That unit is not of this pool");
    _leapingFlag[found - _pool.begin()] = false;
  }

  template <class Action>
  void Foreach(Action&& action) {  // those in use
    for (size_t i = 0; i < _pool.size(); ++i)
      if (_leapingFlag[i]) action(_pool[i]);
  }

 private:
  // A pointer or handle stands for what it points to, a value for itself.
  static bool IsSame(const T& own, const T& unit) {
    if constexpr (requires { *unit; })
      return own == unit;
    else
      return &own == &unit;
  }

  std::deque<T> _pool;
  std::vector<bool> _leapingFlag;
  Callback<T()> _onAdd;
};

// A fixed number of slots. It fills from the highest down, and the slot that was freed last is taken first.
template <class T>
class DynamicArray {
 public:
  explicit DynamicArray(int length) : m_Array(std::max(length, 0)), m_EmptyIndex(m_Array.size()) { Clear(); }

  int Length() const { return static_cast<int>(m_Array.size()); }
  int EmptyCount() const { return m_EmptyCount; }
  bool IsEmpty() const { return m_EmptyCount == Length(); }
  std::span<T> Array() { return m_Array; }
  std::span<const int> EmptyIndex() const { return m_EmptyIndex; }  // all slots, the free ones first
  std::vector<int> UsedIndex() const { return {m_EmptyIndex.begin() + m_EmptyCount, m_EmptyIndex.end()}; }
  const T& Get(int index) const { return m_Array.at(index); }
  const T& operator[](int index) const { return Get(index); }

  int Add(T unit) {  // its slot, -1 when there is none
    if (m_EmptyCount == 0) return -1;
    const int slot = m_EmptyIndex[--m_EmptyCount];
    m_Array[slot] = std::move(unit);
    return slot;
  }

  void Remove(int index) {
    const auto firstUsed = m_EmptyIndex.begin() + m_EmptyCount, found = std::find(firstUsed, m_EmptyIndex.end(), index);
    if (found == m_EmptyIndex.end()) throw std::out_of_range(format("Slot {0} is not in use", index));
    m_Array[index] = T();
    std::iter_swap(firstUsed, found);
    ++m_EmptyCount;
  }

  T PopRandomUnit() {
    if (IsEmpty()) return T();
    const int slot = m_EmptyIndex[randomInt(m_EmptyCount, Length())];
    T unit = std::move(m_Array[slot]);
    Remove(slot);
    return unit;
  }

  void Clear() {
    for (T& unit : m_Array) unit = T();
    std::iota(m_EmptyIndex.begin(), m_EmptyIndex.end(), 0);
    m_EmptyCount = Length();
  }

 private:
  std::vector<T> m_Array;
  std::vector<int> m_EmptyIndex;
  int m_EmptyCount = 0;
};

template <class T>
class Numstate {
 public:
  Event<void(T before, T after)> OnChange;  // at each setting, while value() still is the old one

  T value() const { return _value; }
  void SetValue(T value) {
    OnChange(_value, value);
    _value = value;
  }

 private:
  T _value{};
};
