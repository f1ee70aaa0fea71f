// How often this thread has asked for memory so far. Steady play should not.
#pragma once

#include <cstddef>

size_t allocations();
