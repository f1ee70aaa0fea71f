#include "buildings/halls/ge_long.h"

#include "engine/draw/picture.h"

REFLECT(GeLong) { AUTHORED(任务完成气泡icon); }
