// A list of units, for headers that need no more of them than that. It owns nobody: an entry may read as none.
#pragma once

#include <vector>

#include "core/game.h"

class Body;

using Bodies = std::vector<Ref<Body>>;
