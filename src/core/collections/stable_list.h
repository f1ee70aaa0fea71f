// A list whose elements stay where they are in memory, whatever else comes or goes. Stored like any other list.
#pragma once

#include <iterator>
#include <memory>
#include <vector>

#include "engine/reflect/value.h"

// Each element has a heap allocation of its own and the vector holds only the owning pointers, so
// growing or erasing moves pointers and leaves references to the other elements valid. A copy
// builds new elements at new addresses, while a move hands over the allocations. Iterators pair
// that vector with a position, and the trait below the class marks it as a list for reflection.
template <class T>
class StableList {
  using Boxes = std::vector<std::unique_ptr<T>>;

 public:
  using value_type = T;

  StableList() = default;
  StableList(const StableList& other) {
    boxes_.reserve(other.size());
    for (const T& element : other) push_back(element);
  }
  StableList& operator=(const StableList& other) { return *this = StableList(other); }
  StableList(StableList&&) noexcept = default;
  StableList& operator=(StableList&&) noexcept = default;
  operator std::vector<T>() const { return {begin(), end()}; }

  size_t size() const { return boxes_.size(); }
  bool empty() const { return boxes_.empty(); }
  T& operator[](size_t index) { return *boxes_[index]; }
  const T& operator[](size_t index) const { return *boxes_[index]; }

  void push_back(T element) { boxes_.push_back(std::make_unique<T>(std::move(element))); }
  // The index must be below size(). Later elements move down one position, so an iterator standing
  // here then names the next element.
  void erase(size_t index) { boxes_.erase(boxes_.begin() + static_cast<ptrdiff_t>(index)); }
  void clear() { boxes_.clear(); }
  void resize(size_t count) {
    while (size() < count) boxes_.push_back(std::make_unique<T>());
    // Only ever shrinks, since the loop has already filled any gap; growing through this call
    // would append null pointers.
    boxes_.resize(count);
  }

  // By position, so that it survives additions.
  template <class Element>
  struct Iterator {
    using iterator_category = std::forward_iterator_tag;
    using difference_type = ptrdiff_t;
    using value_type = T;
    using pointer = Element*;
    using reference = Element&;

    const Boxes* in = nullptr;
    size_t index = 0;

    Element& operator*() const { return *in->at(index); }
    Element* operator->() const { return &**this; }
    Iterator& operator++() {
      ++index;
      return *this;
    }
    Iterator operator++(int) { return {in, index++}; }
    bool operator==(const Iterator&) const = default;
  };
  Iterator<T> begin() { return {&boxes_, 0}; }
  Iterator<T> end() { return {&boxes_, size()}; }
  Iterator<const T> begin() const { return {&boxes_, 0}; }
  Iterator<const T> end() const { return {&boxes_, size()}; }

 private:
  Boxes boxes_;
};

template <class T>
struct engine::detail::ListTraits<StableList<T>> : std::true_type {
  using Element = T;
};
