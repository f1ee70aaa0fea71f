/*
 * Stands in for the runtime's throw function on glibc and notes the return addresses of each throw
 * in a ring of eight slots per thread, then hands over to the standard one. stackOf finds the slot
 * again by the address of the exception object and turns the addresses into names. It must
 * therefore run on the thread that threw, before later throws reuse the slot. On other platforms
 * the result is empty.
 */
#include "engine/base/stack.h"

#if defined(__GLIBC__)

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstring>
#include <typeinfo>

#include "engine/base/text.h"

namespace engine {
namespace {

// The latest throws of this thread; a few may be on their way at once, in tasks and in destructors.
struct Throw {
  void* exception = nullptr;
  void* calls[24];
  int count = 0;
};
thread_local Throw throws[8];
thread_local unsigned next = 0;

void* thrownObject(const std::exception_ptr& exception) {
  void* object;
  static_assert(sizeof exception == sizeof object);
  // In libstdc++ an exception_ptr holds just the pointer to the thrown object, the same address
  // that __cxa_throw received.
  std::memcpy(&object, &exception, sizeof object);
  return object;
}

std::string nameOf(void* call) {
  Dl_info info;
  if (!dladdr(call, &info)) return toText(reinterpret_cast<uintptr_t>(call), "x");
  const char* file = std::strrchr(info.dli_fname, '/');
  // The offset within the module stays the same wherever the module is loaded.
  std::string place = format("{0}+0x{1:x}", file ? file + 1 : info.dli_fname,
                             static_cast<char*>(call) - static_cast<char*>(info.dli_fbase));
  if (!info.dli_sname) return place;
  int failed = 0;
  char* plain = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &failed);
  std::string name = format("{0}  ({1})", failed ? info.dli_sname : plain, place);
  std::free(plain);
  return name;
}

}  // namespace

std::string stackOf(const std::exception_ptr& exception) {
  std::string lines;
  for (const Throw& thrown : throws) {
    // Slots cleared by a later throw keep their old count, so a null exception must not match
    // them.
    if (!thrown.exception || thrown.exception != thrownObject(exception)) continue;
    // The first call is our own.
    for (int i = 1; i < thrown.count; ++i) lines.append("  ").append(nameOf(thrown.calls[i])).append(1, '\n');
    break;
  }
  return lines;
}

}  // namespace engine

// Every throw passes here on its way to the standard library.
extern "C" void __cxxabiv1::__cxa_throw(void* exception, std::type_info* type, void (*destroy)(void*)) {
  using namespace engine;
  // The address of a freed exception may be used again, and the search would otherwise stop at the
  // older record.
  for (Throw& old : throws)
    if (old.exception == exception) old.exception = nullptr;
  Throw& thrown = throws[next++ % std::size(throws)];
  thrown.exception = exception;
  thrown.count = backtrace(thrown.calls, std::size(thrown.calls));

  using Function = void (*)(void*, std::type_info*, void (*)(void*));
  static const auto standard = reinterpret_cast<Function>(dlsym(RTLD_NEXT, "__cxa_throw"));
  standard(exception, type, destroy);
  __builtin_unreachable();
}

#else

namespace engine {
std::string stackOf(const std::exception_ptr&) { return {}; }
}  // namespace engine

#endif
