// The element that a disciple, a beast or a skill is born with.
#pragma once

#include "core/game.h"

ENUM(灵根Type, 无 = -1, 金, 木, 水, 火, 土)
