// The game as a program: a window, the first scene, frames until the player leaves.
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "engine/assets/resources.h"
#include "engine/draw/target.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/run/time.h"
#include "engine/world/scenes.h"

namespace {

constexpr const char* help = R"(重振山门

  --scene NAME      begins with this scene instead of Start
  --data FOLDER     keeps the saves there
  --window WxH      size of the window, 540x1170 unless given
  --seconds N       ends by itself after that time
  --picture FILE    plays without a display, 3 seconds unless told otherwise, and saves what the screen would show
)";

// Content, art and sound lie beside the program in an installed game, in the source tree and its build otherwise.
void findFolders(engine::AppOptions& options) {
  auto beside = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  bool installed = std::filesystem::exists(beside / "assets");
  options.assets = installed ? (beside / "assets").string() : engine::places::assets;
  options.built = installed ? beside.string() : engine::places::built;
}

std::string dataFolder() {
  if (const char* home = std::getenv("XDG_DATA_HOME")) return std::string(home) + "/shanmen";
  const char* home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/.local/share/shanmen";
}

}  // namespace

int main(int count, char** arguments) {
  engine::AppOptions options;
  options.title = "重振山门";
  findFolders(options);
  options.data = dataFolder();
  std::string scene = "Start", picture;
  double seconds = 0;
  for (int i = 1; i < count; ++i) {
    const char* value = i + 1 < count ? arguments[i + 1] : "";
    auto is = [&](const char* name) { return std::strcmp(arguments[i], name) == 0 && ++i; };
    if (is("--scene")) scene = value;
    else if (is("--data")) options.data = value;
    else if (is("--window")) std::sscanf(value, "%dx%d", &options.window.x, &options.window.y);
    else if (is("--seconds")) seconds = std::atof(value);
    else if (is("--picture")) picture = value;
    else return std::fputs(help, stdout), std::strcmp(arguments[i], "--help") != 0;
  }
  if (!picture.empty()) {
    options.visible = false;
    if (seconds <= 0) seconds = 3;
  }
  engine::App::start(options);
  engine::Scenes::load(scene);
  engine::App::atPhase(engine::Phase::Input, [&] {
    if (seconds > 0 && engine::Time::unscaled() > seconds) engine::App::quit();
  });
  engine::App::loop();
  if (!picture.empty()) engine::Screen::image().savePng(picture);
  engine::App::stop();
  return 0;
}
