// A manager that keeps one record of its own, and takes some frames to load it.
#pragma once

#include "core/game.h"

class ISave {
 public:
  virtual void Save() = 0;
  virtual Routine Load() = 0;

 protected:
  ~ISave() = default;
};
