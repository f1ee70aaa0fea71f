// How often this thread has asked for memory so far. Steady play should not.
#pragma once

#include <cstddef>

size_t allocations();

// Writes the callers of each request of this thread to that file descriptor, a blank line after each; -1 ends it.
void traceAllocations(int file);
