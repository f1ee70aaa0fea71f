// The kinds of places at which a unit can be busy.
#pragma once

#include "core/game.h"

ENUM(WorkingSpaceType, 建造, 生产, 委托, 哨阁, 闲逛, 敌人威胁, 修炼, 用餐)
