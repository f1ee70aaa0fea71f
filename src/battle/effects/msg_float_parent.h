// Whom floating texts belong to: they stack above him, and go when he does.
#pragma once

#include "core/game.h"

struct IMsgFloatParent {
  Event<void()> OnDestroySelfBefore;
};
