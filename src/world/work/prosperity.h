// What the sect's prosperity speeds up.
#pragma once

#include "core/game.h"

ENUM(繁荣度奖励类型, 修炼台修炼速度, 建造速度, 委托速度, 材料生产速度, 加工品生产速度)

// In percent. The sect answers.
inline Event<float(繁荣度奖励类型 type)> ProsperityBonusOf;

inline float ProsperityFactor(繁荣度奖励类型 type) { return 1 + ProsperityBonusOf(type) / 100; }
