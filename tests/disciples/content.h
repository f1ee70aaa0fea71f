// The game's own tables and templates, as they stand once it has started.
#pragma once

#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/shortcuts.h"
#include "engine/testing/driver.h"

struct Game : Driver {
  Game() { LoadContent(); }
};
