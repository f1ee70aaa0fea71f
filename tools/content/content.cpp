// Loads everything authored as the game does, then tests what no loader can know (names.cpp, rules.cpp, windows.cpp).
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <pugixml.hpp>
#include <set>

#include "data/tables/data_manager.h"
#include "engine/assets/resources.h"
#include "engine/assets/templates.h"
#include "engine/base/log.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/testing/temp_folder.h"
#include "engine/world/world.h"
#include "value.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* usage = R"(content [FOLDER]
  Checks everything authored below FOLDER (the game's assets). Prints what is wrong, where, and how to mend it; silent
  when all is well.
)";

// What the loaders say, and what helps.
constexpr std::pair<std::string_view, std::string_view> remedies[] = {
    {"no such field", "enter it in the AUTHORED list of the class, or the RECORD; or mend the name"},
    {"no such class", "REFLECT it, or mend the name"},
    {"no such method", "enter it in the METHODS of the class, or mend the name"},
    {"no part and no template", "a path that starts at the top of this template, or that of another template"},
    {"no template", "the path of a template: folder, file and name"},
    {"no Picture", "draw it in art/, or name another picture"},
    {"no FigureData", "build it in art/rigs/, or name another figure"},
    {"no AudioClip", "write it in sound/, or name another sound"},
    {"the base has no", "new children have a name, not a path"},
    {"is written as an attribute", "write it as an attribute"},
    {" at \"", "the code looks for this part by its name: give it that again, or mend the code"},
};

// All findings, from the loaders and the checks alike. The set sorts them and merges equal lines,
// and it decides the exit code.
std::set<std::string> wrong;

// Only the first remedy that fits is added, so the order of the table counts: "no part and no
// template" must stand before "no template", which it contains.
void report(std::string_view text) {
  std::string line(trim(text));
  for (auto [part, remedy] : remedies) {
    if (line.find(part) == line.npos) continue;
    line.append("; ").append(remedy);
    break;
  }
  wrong.insert(std::move(line));
}

// ---- the game's own way to load -----------------------------------------------------------------------------------

// Gives the trees of all scenes, asleep.
std::vector<Object*> loadEverything(const std::string& root) {
  // The order of the checks rests on this: tables, assets and templates are loaded before the
  // scenes are built, and a fault in any of them reaches report through the log.
  DataManager::Init();
  Resources::loadAll<Asset>("");
  for (const std::string& path : allTemplates()) Resources::loadTemplate(path);

  std::vector<Object*> trees;
  for (const auto& entry : fs::directory_iterator(root + "/Scenes")) {
    pugi::xml_document document;
    if (!document.load_file(entry.path().c_str())) continue;  // the loaders said so
    // The second argument is the folder and the file's name without its extension, so
    // Scenes/Main.xml is built as "Scenes/Main".
    for (Object* tree : engine::buildScene(document.document_element(), "Scenes/" + entry.path().stem().string()))
      trees.push_back(tree);
  }
  return trees;
}

}  // namespace

// Scenes are left out because loadEverything builds them on its own. The developer panel counts
// only when its class is in the build, since its template could not load without it.
std::vector<std::string> allTemplates() {
  const bool hasPanel = Class::find("DeveloperToolsRuntime");  // the players' build has not
  std::vector<std::string> paths = Resources::templatePaths("");
  std::erase_if(paths, [&](const std::string& path) {
    return path.starts_with("Scenes/") || (path == "UI/DeveloperTools" && !hasPanel);
  });
  return paths;
}

// The way in for checks that have no Value at hand; place comes first in the line, so findings
// about one place stand together in the sorted report.
void need(bool fine, std::string_view place, std::string_view what) {
  if (!fine) wrong.insert(format("{0}: {1}", place, what));
}

// Exit codes: 0 when nothing is wrong, 1 with findings, 2 for a wrong call. The listener is added
// before App::start so that faults met while starting are reported too, and the scenes are
// discarded before App::stop.
int main(int count, char** arguments) {
  const std::string root = count > 1 ? arguments[1] : places::assets;
  if (count > 2 || !fs::is_directory(root)) return std::fputs(usage, stderr), 2;
  const engine::TempFolder data;

  // The log of the loaders goes into the report, not beside it.
  FILE* out = fdopen(dup(STDOUT_FILENO), "w");
  // The duplicate made above still leads to the real output; after this line, whatever is printed
  // to stdout vanishes and only the report comes through.
  std::freopen("/dev/null", "w", stdout);
  addLogListener([](const LogLine& line) {
    if (line.kind != LogKind::Debug) report(line.text);
  });

  App::start({.title = "content", .assets = root, .data = data.folder, .built = places::built, .visible = false});
  const std::vector<Object*> scenes = loadEverything(root);
  guarded("the check of names", [&] { checkNames(scenes); });
  checkRules();
  for (Object* tree : scenes) World::discard(tree);
  App::stop();
  // What is wrong already would show there again.
  if (wrong.empty()) guarded("the windows", [&] { openWindows(root); });

  for (const std::string& line : wrong) std::fprintf(out, "%s\n", line.c_str());
  std::fclose(out);
  return wrong.empty() ? 0 : 1;
}
