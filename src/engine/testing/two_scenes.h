// A resource root with nothing but two empty scenes, for tests that change the scene.
#pragma once

#include "engine/testing/temp_folder.h"

struct TwoScenes : engine::TempFolder {
  TwoScenes() {
    write("Scenes/One.xml", "<folder/>");
    write("Scenes/Two.xml", "<folder/>");
  }
};
