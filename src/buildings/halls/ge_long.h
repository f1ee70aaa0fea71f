// The pigeon loft.
#pragma once

#include "buildings/simple_buildings.h"

// TODO: GeLong - its record, visitors, bubble and window
class GeLong : public DefaultFunctinalBuilding {
  CLASS(GeLong, DefaultFunctinalBuilding)
 public:
  Picture* 任务完成气泡icon = nullptr;
};
