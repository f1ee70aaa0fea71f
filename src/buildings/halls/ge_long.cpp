#include "buildings/halls/ge_long.h"

REFLECT(GeLong) {}
