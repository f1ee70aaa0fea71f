#include "buildings/halls/front_door.h"

#include "engine/draw/renderer.h"

REFLECT(FrontDoor) { AUTHORED(SortingGroups, 登山的入口, 登山的终点); }
