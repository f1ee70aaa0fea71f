// The first include of every header of the game: objects and components, events, clocks, text and the log, and the names
// of the engine's other classes.
//
// Names of the game are global. Its methods begin with a capital, the engine's with a small letter, so a reader sees at
// once whose call it is.
#pragma once

#include "engine/base/log.h"
#include "engine/forward.h"
#include "engine/run/event.h"
#include "engine/run/time.h"
#include "engine/world/object.h"

using namespace engine;
