// The game as a program: a window, the first scene, frames until the player leaves.
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>

#include "boot/command_line.h"
#include "core/developer.h"
#include "engine/assets/resources.h"
#include "engine/base/log.h"
#include "engine/draw/batch.h"
#include "engine/draw/target.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "engine/files/shipped.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/run/time.h"
#include "engine/world/scenes.h"

namespace {

// Content, art and sound lie beside the program in an installed game, in the source tree and its build otherwise.
void findFolders(engine::AppOptions& options) {
  const std::string beside = engine::places::program();
  const bool installed{engine::ShippedFile(beside + "assets/Scenes/Start.xml")};
  options.assets = installed ? beside + "assets" : engine::places::assets;
  options.built = installed ? beside : engine::places::built;
}

// Answers the first file that is missing or has another length than it had when it was installed.
std::string missingFile(const engine::AppOptions& options) {
  const std::string beside = engine::places::program();
  if (options.built != beside) return engine::ShippedFile(options.assets + "/Scenes/Start.xml") ? "" : options.assets;
  const auto sizes = engine::ShippedFile::whole(beside + "sizes.txt");
  if (!sizes) return "sizes.txt";
  for (std::string_view line : engine::split(*sizes, '\n')) {
    const size_t gap = line.find(' ');
    if (gap == line.npos) continue;
    const std::string name(line.substr(gap + 1));
    const engine::ShippedFile file(beside + name);
    if (!file || file.size() != engine::parseInt(line.substr(0, gap))) return name;
  }
  return "";
}

// A half-copied installation would fall over in the middle of the game, and half a table would cost the player what it
// does not know any more. Answers the first file that is not whole.
std::string damagedFile(const engine::AppOptions& options) {
  const std::string missing = missingFile(options);
  if (!missing.empty()) return missing;
  engine::Resources::open(options.assets + "/");
  return engine::Resources::damaged();
}

bool writable(const std::filesystem::path& folder) {
  std::error_code ignored;
  return std::filesystem::is_directory(folder, ignored) && access(folder.c_str(), W_OK | X_OK) == 0;
}

// The folders that were named, before any time is spent on playing. Answers what is wrong, or an empty text.
std::string checkFolders(const CommandLine& asked) {
  std::error_code ignored;
  if (!asked.data.empty()) {
    std::filesystem::create_directories(asked.data, ignored);
    if (!writable(asked.data)) return "cannot write into " + asked.data;
  }
  if (!asked.picture.empty() && !writable(std::filesystem::absolute(asked.picture, ignored).parent_path()))
    return "cannot write " + asked.picture;
  return "";
}

void showIcon() {
  const auto* picture = engine::Resources::load<engine::Picture>("screens/图标");
  if (!picture) return;
  picture->place();
  engine::PictureStore::finish();
  engine::Target icon({256, 256});
  icon.draw({}, [&](engine::Batch& batch) { batch.picture(picture, {}, {{0, 0}, {256, 256}}, {}); });
  engine::Window::setIcon(icon.image());
}

volatile std::sig_atomic_t toldToEnd = 0;

void listenToSignals() {
  for (int signal : {SIGTERM, SIGHUP, SIGINT})
    if (std::signal(signal, [](int) { toldToEnd = 1; }) == SIG_IGN) std::signal(signal, SIG_IGN);  // as nohup asks
  std::signal(SIGPIPE, [](int) {});  // whoever reads what the game says may end before it has saved
}

// Answers what went wrong, or an empty text.
std::string play(const CommandLine& asked) {
  if (!engine::Scenes::exists(asked.scene)) return "there is no scene " + asked.scene;
  if (!engine::Window::open()) return "cannot open a window";
  showIcon();
  engine::Scenes::load(asked.scene);
  engine::App::atPhase(engine::Phase::Input, [seconds = asked.seconds] {
    if (toldToEnd || (seconds > 0 && engine::Time::unscaled() > seconds)) engine::App::quit();
  });
  engine::App::loop();
  if (!asked.picture.empty() && !engine::Screen::image().savePng(asked.picture)) return "cannot write " + asked.picture;
  return "";
}

int fail(const std::string& what, int code = 1) {
  std::fprintf(stderr, "shanmen: %s\n", what.c_str());
  return code;
}

}  // namespace

int main(int count, char** arguments) {
  CommandLine asked;
  if (std::string wrong = asked.Read({arguments + 1, arguments + count}); !wrong.empty())
    return fail(wrong + " (--help lists the options)", 2);
  if (asked.help) {
    std::fputs(CommandLine::usage, stdout);
    return 0;
  }
  if (std::string wrong = checkFolders(asked); !wrong.empty()) return fail(wrong);

  engine::hushLog(!developerBuild);
  engine::AppOptions options;
  options.title = "重振山门";
  findFolders(options);
  options.visible = asked.picture.empty();
  if (const std::string damaged = damagedFile(options); !damaged.empty()) {
    if (options.visible) engine::Window::alert(options.title, "游戏文件不完整，请重新安装");
    return fail("the game's files are incomplete: " + damaged);
  }
  options.data = asked.data.empty() ? engine::places::data("shanmen") : asked.data;
  if (options.data.empty()) return fail("there is no folder for the saves; name one with --data");
  options.window = asked.window.value_or(options.window);
  if (!engine::Files::claim(options.data)) {
    if (options.visible) engine::Window::alert(options.title, "游戏已经在运行，或上次的进度还在保存，请稍候");
    if (!engine::Files::claim(options.data))  // it may have saved while he read
      return fail("another copy of the game is using " + options.data);
  }
  listenToSignals();
  engine::App::start(options);
  const std::string wrong = play(asked);
  engine::App::stop();
  if (!wrong.empty()) return fail(wrong);
  return engine::Files::trouble() == engine::DiskTrouble::None ? 0 : fail("progress was lost in " + options.data);
}
