// Checks everything authored: loads all of it as the game does, then lets assets/check.py test its rules. Prints what
// is wrong, where, and how to mend it; when all is well, what still waits for a class or a method of the game.
//
//   content [FOLDER] [--waiting]      --waiting names every class that is still to come, and a file that wants it
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <pugixml.hpp>
#include <set>

#include "data/data_manager.h"
#include "engine/assets/fields.h"
#include "engine/assets/resources.h"
#include "engine/assets/templates.h"
#include "engine/base/log.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/world/world.h"

namespace {

namespace fs = std::filesystem;

// What the loaders say, and what helps.
constexpr std::pair<std::string_view, std::string_view> remedies[] = {
    {"no such field", "enter it in the AUTHORED list of the class, or mend the name here and in fields.txt"},
    {"no part and no template", "a path that starts at the top of this template, or that of another template"},
    {"no template", "the path of a template: folder, file and name"},
    {"no Picture", "draw it in art/, or name another picture"},
    {"no FigureData", "build it in art/rigs/, or name another figure"},
    {"no AudioClip", "write it in sound/, or name another sound"},
    {"the base has no", "new children have a name, not a path"},
    {"is written as an attribute", "write it as an attribute"},
};

std::set<std::string> wrong;

void report(std::string_view text) {
  std::string line(trim(text));
  for (auto [part, remedy] : remedies) {
    if (line.find(part) == line.npos) continue;
    line.append("; ").append(remedy);
    break;
  }
  wrong.insert(std::move(line));
}

// ---- what waits for the game --------------------------------------------------------------------------------------

class Waiting {
 public:
  void file(const std::string& path, const pugi::xml_node& top) {
    file_ = path;
    if (std::strcmp(top.name(), "folder") != 0) return element(top);
    for (pugi::xml_node child : top.children()) element(child);
  }

  void print(FILE* out, bool names) const {
    if (!methods_.empty()) {
      std::fprintf(out, "%zu methods are called that do not exist yet:", methods_.size());
      for (const std::string& method : methods_) std::fprintf(out, " %s", method.c_str());
      std::fputc('\n', out);
    }
    if (classes_.empty()) return;
    std::fprintf(out, "%zu classes are still to come, and %d calls of buttons with them%s\n", classes_.size(), calls_,
                 names ? ":" : "; --waiting lists them");
    if (!names) return;
    for (const auto& [name, first] : classes_) std::fprintf(out, "  %s  %s.xml\n", name.c_str(), first.c_str());
  }

 private:
  // An asset, a component or an object: elements named after classes. Records lie below those.
  void element(const pugi::xml_node& node) {
    if (node.type() != pugi::node_element || std::strcmp(node.name(), "Sample") == 0) return;
    if (std::strcmp(node.name(), "object") == 0) {
      for (pugi::xml_node child : node.children()) element(child);
      return;
    }
    if (!Class::find(node.name())) classes_.try_emplace(node.name(), file_);
    calls(node);
  }

  void calls(const pugi::xml_node& node) {
    for (const char* event : {"click", "changed", "ended", "call"})
      for (std::string_view call : split(node.attribute(event).value(), '|'))
        if (!call.empty()) check(node, trim(call));
    for (pugi::xml_node child : node.children()) calls(child);
  }

  void check(const pugi::xml_node& node, std::string_view call) {
    const std::string_view name = call.substr(0, call.find('('));
    const size_t dot = name.find('.');
    const Class* type = Class::find(name.substr(0, dot));
    if (!type) return void(++calls_);
    const Method* method = dot == name.npos ? nullptr : type->method(name.substr(dot + 1));
    if (!method) return void(methods_.emplace(name));
    if (name.size() < call.size() && !method->argument)
      report(format("{0}: {1}: the method takes no value; drop the brackets", engine::placeInFile(file_, node), call));
  }

  std::string file_;
  std::map<std::string, std::string> classes_;  // with the first file that wants them
  std::set<std::string> methods_;
  int calls_ = 0;
};

// ---- the game's own way to load -----------------------------------------------------------------------------------

void loadEverything(const std::string& root, Waiting& waiting) {
  DataManager::Init();
  Resources::loadAll<Asset>("");
  for (const std::string& path : Resources::templatePaths(""))
    if (!path.starts_with("Scenes/")) Resources::loadTemplate(path);

  std::set<std::string> files;
  for (const auto& entry : fs::recursive_directory_iterator(root))
    if (entry.path().extension() == ".xml") files.insert(entry.path().lexically_relative(root).replace_extension());
  for (const std::string& path : files) {
    const auto text = Resources::readFile(path + ".xml");
    pugi::xml_document document;
    if (!text || !document.load_buffer(text->data(), text->size())) continue;  // the loaders said so
    waiting.file(path, document.document_element());
    if (path.starts_with("Scenes/"))
      for (Object* tree : engine::buildScene(document.document_element(), path)) World::discard(tree);
  }
}

// ---- pictures -----------------------------------------------------------------------------------------------------

// The list in art/ is what content is checked against: it must say what the build has drawn.
void compareWithArt(const std::string& root) {
  const std::string drawn = App::builtFolder() + "art/index.txt", listed = root + "/../art/index.txt";
  auto lines = [](const std::string& file) {
    std::ifstream in(file);
    std::set<std::string> all;
    for (std::string line; std::getline(in, line);) all.insert(line);
    return all;
  };
  const auto now = lines(drawn), before = lines(listed);
  std::vector<std::string> other;
  std::ranges::set_symmetric_difference(now, before, std::back_inserter(other));
  if (!other.empty())
    wrong.insert(format("art/index.txt: {0} lines are not what is drawn, {1}; cp {2} art/index.txt", other.size(),
                        other[0].substr(0, other[0].find(' ')), drawn));
}

// ---- the rules ----------------------------------------------------------------------------------------------------

bool applyRules(const std::string& root) {
  FILE* rules = popen(("exec python3 -B '" + root + "/check.py' 2>&1").c_str(), "r");
  if (!rules) return false;
  char line[4096];
  while (std::fgets(line, sizeof line, rules)) wrong.emplace(trim(line));
  return pclose(rules) == 0;
}

}  // namespace

int main(int count, char** arguments) {
  std::string root = places::assets;
  bool names = false;
  for (int i = 1; i < count; ++i)
    if (std::strcmp(arguments[i], "--waiting") == 0)
      names = true;
    else
      root = arguments[i];
  std::string data = fs::temp_directory_path() / "content-XXXXXX";
  mkdtemp(data.data());

  // The log of the loaders goes into the report, not beside it.
  FILE* out = fdopen(dup(STDOUT_FILENO), "w");
  std::freopen("/dev/null", "w", stdout);
  addLogListener([](const LogLine& line) {
    if (line.kind != LogKind::Debug) report(line.text);
  });

  Waiting waiting;
  App::start({.title = "content", .assets = root, .data = data, .built = places::built, .visible = false});
  loadEverything(root, waiting);
  compareWithArt(root);
  const bool fine = applyRules(root) && wrong.empty();
  App::stop();
  fs::remove_all(data);

  for (const std::string& line : wrong) std::fprintf(out, "%s\n", line.c_str());
  if (fine) waiting.print(out, names);
  std::fclose(out);
  return fine ? 0 : 1;
}
