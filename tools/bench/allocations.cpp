#include "allocations.h"

#include <execinfo.h>
#include <stdio.h>

#include <cstdlib>
#include <iterator>
#include <new>

static thread_local size_t count = 0;
static thread_local int trace = -1;

size_t allocations() { return count; }
void traceAllocations(int file) { trace = file; }

static void writeCallers() {
  void* callers[24];
  backtrace_symbols_fd(callers, backtrace(callers, std::size(callers)), trace);
  dprintf(trace, "\n");
}

// Replaced as well, or the address sanitizer brings its own, which does not go with the delete below.
void* operator new(size_t size, const std::nothrow_t&) noexcept {
  ++count;
  if (trace >= 0) writeCallers();
  return std::malloc(size);
}
void* operator new(size_t size) {
  if (void* memory = operator new(size, std::nothrow)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
