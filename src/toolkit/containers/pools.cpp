/*
 * Holds what the pool and interface templates need but does not depend on their type: the logged
 * interface check and the making of a unit.
 */
#include "toolkit/containers/pools.h"

#include <cxxabi.h>

#include "toolkit/objects.h"

bool ComponentEx::CheckInterface(bool isInterface, const std::type_info& type) {
  if (isInterface) return true;
  // The demangler allocates with malloc, hence free; it gives null on failure, and then the raw
  // name is logged.
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                    std::free);
  logError("{0}: is not an actual interface!", name ? name.get() : type.name());
  return false;
}

REFLECT(RingPool) { AUTHORED(poolSize, unitPrefab); }

Object& RingPool::MakeUnit() {
  Object& unit = Functional::Instantiate(*unitPrefab, {1000, 1000, 1000}, {});
  unit.setParent(&object());
  return unit;
}
