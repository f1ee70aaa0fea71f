/*
 * Hands each entity a slot and a generation, which Ref and Owner compare to tell whether it still
 * lives. Retiring raises the generation; the slot is reused only after destruction.
 */
#include "engine/base/entity.h"

#include <stdexcept>
#include <vector>

namespace engine {
namespace {

struct Slots {
  std::vector<uint32_t> generations{0};
  std::vector<uint32_t> free;
};
Slots& slots() {
  static Slots* all = new Slots;  // outlives every static object
  return *all;
}

}  // namespace

namespace detail {
// Lets alive() read slot 0 before the first entity exists.
static uint32_t nobody = 0;
uint32_t* generations = &nobody;

void throwNone() { throw std::runtime_error("a reference is used whose object does not exist any more"); }
}  // namespace detail

Entity::Entity() {
  Slots& all = slots();
  if (all.free.empty()) {
    all.free.push_back(static_cast<uint32_t>(all.generations.size()));
    all.generations.push_back(1);
    // Growing the vector may have moved its data.
    detail::generations = all.generations.data();
  }
  id_.slot = all.free.back();
  all.free.pop_back();
  id_.generation = all.generations[id_.slot];
}

void Entity::retire() {
  if (!destroyed()) ++slots().generations[id_.slot];
}

Entity::~Entity() {
  retire();
  slots().free.push_back(id_.slot);
}

}  // namespace engine
