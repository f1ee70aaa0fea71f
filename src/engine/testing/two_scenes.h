// A resource root with nothing but two empty scenes, for tests that change the scene.
#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

struct TwoScenes {
  std::string folder = std::filesystem::temp_directory_path() / "scenes-XXXXXX";

  TwoScenes() {
    mkdtemp(folder.data());
    std::filesystem::create_directory(folder + "/Scenes");
    for (const char* name : {"One", "Two"}) std::ofstream(folder + "/Scenes/" + name + ".xml") << "<folder/>";
  }
  ~TwoScenes() { std::filesystem::remove_all(folder); }
};
