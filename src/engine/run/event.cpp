/*
 * Keeps an event's listeners in a counted list that the raises under way share. A change made
 * while a Walk holds the list goes to a fresh copy, so the walk still meets the listeners it began
 * with, less those whose owners have died since.
 */
#include "engine/run/event.h"

#include <algorithm>

namespace engine::detail {

struct AnyEvent::List {
  struct Entry {
    AnyCallback callback;
    EventToken token;
  };
  std::vector<Entry> entries;
  int users = 1;

  void release() {
    if (--users == 0) delete this;
  }
  void dropDead() {
    std::erase_if(entries, [](const Entry& entry) { return !entry.callback; });
  }
};

AnyEvent& AnyEvent::operator=(AnyEvent&& other) noexcept {
  if (List* old = std::exchange(list_, std::exchange(other.list_, nullptr))) old->release();
  return *this;
}

AnyEvent::List& AnyEvent::writable() {
  if (!list_) list_ = new List;
  // During one raise users is 2: the event moves on to a copy, and the walk's end deletes the old
  // list.
  if (list_->users > 1) std::exchange(list_, new List{list_->entries})->release();
  return *list_;
}

EventToken AnyEvent::append(AnyCallback callback) {
  static uint64_t last = 0;
  // An empty or ownerless-by-death callback is not kept; its token is 0, which no entry has.
  if (!callback) return {};
  List& list = writable();
  if (list.entries.size() == list.entries.capacity()) list.dropDead();  // the dead never make it grow
  list.entries.push_back({std::move(callback), {++last}});
  return {last};
}

void AnyEvent::remove(EventToken token) {
  if (list_) std::erase_if(writable().entries, [&](const List::Entry& entry) { return entry.token == token; });
}

void AnyEvent::removeMethod(const AnyCallback& method) {
  for (size_t i = list_ ? list_->entries.size() : 0; i-- > 0;)
    if (list_->entries[i].callback.sameMethod(method)) return remove(list_->entries[i].token);
}

void AnyEvent::clear() {
  if (list_) std::exchange(list_, nullptr)->release();
}

size_t AnyEvent::size() const {
  if (!list_) return 0;
  return std::ranges::count_if(list_->entries, [](const List::Entry& entry) { return bool(entry.callback); });
}

AnyEvent::Walk::Walk(List* list) : list_(list) {
  // Only when no other walk is under way: erasing would shift the entries beneath an outer walk's
  // at_.
  if (list_->users++ == 1) list_->dropDead();
}

AnyEvent::Walk::~Walk() { list_->release(); }

const AnyCallback* AnyEvent::Walk::next() {
  while (at_ < list_->entries.size())
    if (const AnyCallback& callback = list_->entries[at_++].callback) return &callback;
  return nullptr;
}

}  // namespace engine::detail
