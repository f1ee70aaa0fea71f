/*
 * Indexes the XML files under a root by path, parses a file when it is first needed, and makes its
 * assets and templates once, on demand. A path leads to a File, then to one of its entries, then
 * to the asset or tree made from that element; later requests get the same pointer. All this sits
 * in one shared state, which opening another root empties, so earlier pointers do not outlive the
 * change. The asynchronous load fills the same caches in steps, leaving less for the final build.
 */
#include "engine/assets/resources.h"

#include <algorithm>
#include <atomic>
#include <cstring>
#include <filesystem>
#include <map>
#include <pugixml.hpp>

#include "engine/assets/fields.h"
#include "engine/assets/templates.h"
#include "engine/base/log.h"
#include "engine/files/shipped.h"
#include "engine/run/app.h"
#include "engine/run/time.h"
#include "engine/world/world.h"

namespace engine {
namespace {

struct File;

// Either a template with a tree or an asset of a class. Entries are held by unique_ptr because the
// index by name keeps plain pointers to them, which must survive growth of the list.
struct Entry {
  std::string path;
  File* file;
  pugi::xml_node element;
  const Class* type = nullptr;  // of assets
  std::unique_ptr<Asset> asset;
  Object* tree = nullptr;
  bool building = false;

  bool isTemplate() const { return std::strcmp(element.name(), "object") == 0; }
};

struct Document : pugi::xml_document {
  // False after a failed parse, even if the elements before the fault were kept and entered.
  bool whole = true;
};

struct File {
  std::string path;  // without the ending
  std::unique_ptr<Document> text;
  std::vector<std::unique_ptr<Entry>> entries;
  bool read = false;
};

struct Provided {
  const Class* type;
  Resources::Provider provider;
  std::unordered_map<std::string, std::unique_ptr<Asset>> assets;
};

struct State {
  std::string root;
  std::map<std::string, File, std::less<>> files;  // in manifest order
  std::unordered_map<std::string, std::vector<Entry*>> named;
  bool allRead = false;
  std::vector<Provided> provided;
  std::vector<std::function<bool(const Object&)>> beforeShowing;
};
// Made on first use, since providers register during static initialization, and never deleted, so
// it outlives other statics.
State& state() {
  static State* all = new State;
  return *all;
}

std::string lastPart(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }

ptrdiff_t lineAt(std::string_view text, ptrdiff_t offset) {
  return 1 + std::ranges::count(text.substr(0, static_cast<size_t>(offset)), '\n');
}

// Takes the root as an argument and leaves state() alone, because loadInSteps runs this on a
// background thread. A missing file counts as empty text, which has no root element, so it is
// logged and not whole.
std::unique_ptr<Document> parse(const std::string& path, const std::string& root) {
  auto document = std::make_unique<Document>();
  std::string content = ShippedFile::whole(root + path + ".xml").value_or("");
  auto result = document->load_buffer(content.data(), content.size());
  document->whole = static_cast<bool>(result);
  if (!result) logError("{0}.xml:{1}: {2}", path, lineAt(content, result.offset), result.description());
  return document;
}

void enter(File& file, pugi::xml_node element, std::string path) {
  auto entry = std::make_unique<Entry>();
  entry->path = std::move(path);
  entry->file = &file;
  entry->element = element;
  if (!entry->isTemplate()) entry->type = Class::find(element.name());
  if (!entry->isTemplate() && !entry->type) unknownClass(file.path, element);
  state().named[lastPart(entry->path)].push_back(entry.get());
  file.entries.push_back(std::move(entry));
}

// A folder element gives one entry for each named child, so "wood" in the file "Items" becomes
// "Items/wood"; any other top element is a single entry with the path of the file. Text parsed in
// the background is dropped if the file was read meanwhile.
void read(File& file, std::unique_ptr<Document> text = nullptr) {
  if (file.read) return;
  // Set before parsing, so a broken file is logged once and not at each request.
  file.read = true;
  file.text = text ? std::move(text) : parse(file.path, state().root);
  pugi::xml_node top = file.text->document_element();
  if (!top) return;
  if (std::strcmp(top.name(), "folder") != 0) return enter(file, top, file.path);
  for (pugi::xml_node element : top.children()) {
    if (element.type() != pugi::node_element) continue;
    std::string_view name = element.attribute("name").value();
    if (name.empty())
      logError("{0}: nothing can find this: it has no name", placeInFile(file.path, element));
    else
      enter(file, element, file.path + "/" + std::string(name));
  }
}

// Windows and scenes are large, and nobody looks for them by a bare name.
bool holdsAssets(std::string_view path) {
  return !path.starts_with("UI/") && !path.starts_with("Scenes/") && !path.starts_with("Base/");
}

void readAll() {
  if (std::exchange(state().allRead, true)) return;
  for (auto& [path, file] : state().files)
    if (holdsAssets(path)) read(file);
}

// "Items/wood" is tried as a file of its own first, then as an element of the file "Items". A path
// without a slash stays whole, so its second lookup fails like the first.
Entry* find(std::string_view path) {
  auto& files = state().files;
  auto file = files.find(path);
  if (file == files.end()) file = files.find(path.substr(0, std::min(path.rfind('/'), path.size())));
  if (file == files.end()) return nullptr;
  read(file->second);
  for (auto& entry : file->second.entries)
    if (entry->path == path) return entry.get();
  return nullptr;
}

template <class Visit>
void eachEntry(std::string_view folder, Visit&& visit) {
  while (folder.ends_with('/')) folder.remove_suffix(1);
  auto& files = state().files;
  for (auto at = files.lower_bound(folder); at != files.end() && at->first.starts_with(folder); ++at) {
    // A shared prefix is not yet a shared folder: for "UI", the file "UI-old/A" sorts before
    // "UI/A" and must be stepped over without ending the walk. A file named exactly like the
    // folder belongs to it.
    if (at->first.size() != folder.size() && !folder.empty() && at->first[folder.size()] != '/') continue;
    read(at->second);
    for (auto& entry : at->second.entries) visit(*entry);
  }
}

Object* templateOf(Entry& entry) {
  if (entry.tree || !entry.isTemplate()) return entry.tree;
  if (entry.building) {
    logError("{0} is made of itself", entry.path);
    return nullptr;
  }
  entry.building = true;
  // The tree is stored as soon as it stands, before its references are resolved, so templates may
  // refer to each other. A loop of bases comes back earlier, finds no tree, and ends at the check
  // above.
  buildTemplate(entry.element, entry.file->path, [&](Object* top) { entry.tree = top; });
  entry.building = false;
  return entry.tree;
}

}  // namespace

std::string placeInFile(std::string_view file, const pugi::xml_node& element) {
  std::string path = std::string(file) + ".xml";
  auto text = Resources::readFile(path);
  ptrdiff_t offset = element.offset_debug();
  if (!text || offset < 0) return path;
  return format("{0}:{1}", path, lineAt(*text, offset));
}

const Class& Asset::staticClass() {
  static const Class made(
      {"Asset", [] { return &Reflectable::staticClass(); }, sizeof(Asset), nullptr, nullptr, 0, nullptr}, true);
  return made;
}

REFLECT(TextFile) {}

// The folder goes in front of paths as it is, with no separator added. Providers and the checks
// before showing stay registered, but the assets made so far are freed.
void Resources::open(std::string_view folder) {
  State& s = state();
  if (s.root == folder) return;
  for (auto& [path, file] : s.files)
    for (auto& entry : file.entries)
      if (entry->tree) World::discard(entry->tree);
  s.files.clear();
  s.named.clear();
  for (Provided& provided : s.provided) provided.assets.clear();
  s.allRead = false;
  s.root = folder;

  auto enterFile = [&](std::string path) {
    if (!path.ends_with(".xml")) return;
    path.resize(path.size() - 4);
    s.files[path].path = path;
  };
  // A packed game cannot list its folders; installing leaves a list instead.
  if (auto list = readFile("files.txt")) {
    for (std::string_view line : split(*list, '\n')) enterFile(std::string(trim(line)));
    return;
  }
  std::error_code error;
  std::filesystem::path root(s.root);
  for (auto at = std::filesystem::recursive_directory_iterator(root, error);
       !error && at != std::filesystem::recursive_directory_iterator(); at.increment(error)) {
    if (at->is_regular_file(error)) enterFile(at->path().lexically_relative(root).generic_string());
  }
  if (error) logError("the folder of the assets cannot be read: {0}: {1}", s.root, error.message());
}

// An unread file outside holdsAssets() is parsed for the check alone and dropped again, so large
// windows do not stay in memory. One read earlier is judged by the document that was kept.
std::string Resources::damaged() {
  for (auto& [path, file] : state().files) {
    if (holdsAssets(path)) read(file);  // as the first search by name would
    if (!(file.read ? *file.text : *parse(path, state().root)).whole) return path + ".xml";
  }
  return "";
}

std::optional<std::string> Resources::readFile(std::string_view path) {
  return ShippedFile::whole(state().root + std::string(path));
}

int Resources::provide(const Class& type, Provider provider) {
  state().provided.push_back({&type, std::move(provider), {}});
  return 0;
}

// A provider matches by exact class and has the last word: if it finds nothing, the files are not
// tried, and the next request asks it again. An entry may also be of a derived class.
Asset* Resources::load(const Class& type, std::string_view path) {
  for (Provided& provided : state().provided) {
    if (provided.type != &type) continue;
    auto known = provided.assets.find(std::string(path));
    if (known != provided.assets.end()) return known->second.get();
    auto made = provided.provider(path);
    if (!made) return nullptr;
    made->assetPath_ = path;
    made->assetName_ = lastPart(path);
    return (provided.assets[std::string(path)] = std::move(made)).get();
  }
  Entry* entry = find(path);
  if (!entry || !entry->type || !entry->type->is(type)) return nullptr;
  if (!entry->asset) {
    // Stored before its fields are read, so a request for the same path during the reading gets
    // this object and makes no second one.
    entry->asset.reset(static_cast<Asset*>(entry->type->create()));
    entry->asset->assetPath_ = entry->path;
    entry->asset->assetName_ = lastPart(entry->path);
    readFields(entry->element, *entry->type, entry->asset.get(), entry->file->path);
    entry->asset->onFieldsRead();
  }
  return entry->asset.get();
}

// Searches entries from files, not what providers made. Of several with this name, the first of a
// fitting class is taken.
Asset* Resources::named(const Class& type, std::string_view name) {
  readAll();
  auto found = state().named.find(std::string(name));
  if (found == state().named.end()) return nullptr;
  for (Entry* entry : found->second)
    if (entry->type && entry->type->is(type)) return load(type, entry->path);
  return nullptr;
}

void Resources::eachAsset(const Class& type, std::string_view folder, const std::function<void(Asset*)>& visit) {
  eachEntry(folder, [&](Entry& entry) {
    if (entry.type && entry.type->is(type)) visit(load(type, entry.path));
  });
}

Object* Resources::loadTemplate(std::string_view path) {
  Entry* entry = find(path);
  return entry ? templateOf(*entry) : nullptr;
}

std::vector<Object*> Resources::loadTemplates(std::string_view folder) {
  std::vector<Object*> all;
  eachEntry(folder, [&](Entry& entry) {
    if (Object* tree = templateOf(entry)) all.push_back(tree);
  });
  return all;
}

std::vector<std::string> Resources::templatePaths(std::string_view folder) {
  std::vector<std::string> all;
  eachEntry(folder, [&](Entry& entry) {
    if (entry.isTemplate()) all.push_back(entry.path);
  });
  return all;
}

namespace {

// The bases of a tree and the assets it names.
void eachPart(const pugi::xml_node& element, const std::function<void(const Class*, const char*)>& visit) {
  if (pugi::xml_attribute base = element.attribute("base")) visit(nullptr, base.value());
  if (const Class* type = Class::find(element.name()))
    for (pugi::xml_attribute attribute : element.attributes())
      if (const Field* field = type->field(attribute.name()); field && field->type->kind == ValueType::Kind::AssetRef)
        visit(&field->type->record(), attribute.value());
  for (pugi::xml_node child : element.children()) eachPart(child, visit);
}

// Makes them a few at a time, so that no frame pays for a whole window.
Task<> loadParts(pugi::xml_node whole) {
  std::vector<std::pair<const Class*, const char*>> parts;
  eachPart(whole, [&](const Class* type, const char* path) { parts.emplace_back(type, path); });
  Stopwatch watch;
  for (auto [type, path] : parts) {
    if (type)
      Resources::load(*type, path);
    else
      Resources::loadTemplate(path);
    // With a limit of 2 and parts of 0.8 ms each, the third brings the sum to 2.4, and the next
    // part waits for another frame.
    if (watch.milliseconds() < Resources::buildingTime) continue;
    co_await nextFrame();
    watch = {};
  }
  // What remains, the tree itself, is the largest part.
  if (watch.milliseconds() > Resources::buildingTime / 4) co_await nextFrame();
}

// After each wait the load may be done already: somebody has taken its result at once.
Task<> loadInSteps(std::shared_ptr<Load<Object>::State> load, std::string wanted) {
  // Parsing goes to the background only for an unread file with exactly this path; an element of a
  // folder file is read by find() further down.
  auto file = state().files.find(wanted);
  if (file != state().files.end() && !file->second.read) {
    struct Read {
      std::unique_ptr<Document> text;
      std::atomic<bool> done = false;
    };
    // Shared with the background job, which may still be writing when this coroutine has ended.
    auto result = std::make_shared<Read>();
    runInBackground([result, wanted, root = state().root] {
      result->text = parse(wanted, root);
      // Set last, since the atomic flag is what hands the finished document to the waiting thread.
      result->done = true;
    });
    co_await nextFrame();  // even if the thread is quicker, so that a driven game takes the same frames each time
    co_await until([&] { return result->done.load() || load->done; });
    if (load->done) co_return;
    read(file->second, std::move(result->text));
  } else {
    co_await nextFrame();
  }
  if (Entry* entry = load->done ? nullptr : find(wanted); entry && !entry->tree) co_await loadParts(entry->element);
  Object* tree = load->done ? nullptr : Resources::loadTemplate(wanted);
  // The load counts as done only when readyToShow() agrees; a missing template ends here without
  // that wait, with nullptr.
  if (tree) co_await until([&] { return load->done || Resources::readyToShow(*tree); });
  if (load->done) co_return;
  load->result = tree;
  load->done = true;
}

}  // namespace

double Resources::buildingTime = 2;

Load<Object> Resources::loadTemplateAsync(std::string_view path) {
  auto load = std::make_shared<Load<Object>::State>();
  std::string wanted(path);
  // A plain pointer, since a shared one held inside the state would keep it alive for good. A
  // result taken this way does not wait for readyToShow().
  load->complete = [load = load.get(), wanted] {
    load->result = loadTemplate(wanted);
    load->done = true;
  };
  loadInSteps(load, wanted);
  return Load<Object>(load);
}

int Resources::beforeShowing(std::function<bool(const Object&)> ready) {
  state().beforeShowing.push_back(std::move(ready));
  return 0;
}

bool Resources::readyToShow(const Object& tree) {
  bool ready = true;
  // The call stands before the && so that every check is asked, even after one has said no;
  // swapped, the first refusal would skip the rest.
  for (auto& part : state().beforeShowing) ready = part(tree) && ready;
  return ready;
}

namespace {

// "Texts/names" finds "Texts/names.txt"; a path with its own ending, such as "names.csv", is found
// on the second try.
std::unique_ptr<Asset> loadTextFile(std::string_view path) {
  auto text = Resources::readFile(std::string(path) + ".txt");
  if (!text) text = Resources::readFile(path);
  if (!text) return nullptr;
  auto file = std::make_unique<TextFile>();
  file->text = std::move(*text);
  return file;
}

[[maybe_unused]] const int provided = Resources::provide(TextFile::staticClass(), loadTextFile);
[[maybe_unused]] const int opened = App::service([] { Resources::open(App::options().assets); }, nullptr, -100);

}  // namespace
}  // namespace engine
