// A fresh folder for a test or a tool, removed with all that it holds.
//
//   TempFolder assets;
//   assets.write("Scenes/One.xml", "<folder/>");
//   Driver game({.assets = assets.folder});
#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

struct TempFolder {
  std::string folder = std::filesystem::temp_directory_path() / "shanmen-XXXXXX";

  TempFolder() {
    if (!mkdtemp(folder.data())) throw std::runtime_error("cannot make " + folder);
  }
  TempFolder(const TempFolder&) = delete;
  ~TempFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
  }

  void write(std::string_view name, std::string_view text) const {
    const auto file = std::filesystem::path(folder) / name;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
  }
};

}  // namespace engine
