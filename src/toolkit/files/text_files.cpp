/*
 * Reads, appends to and lists plain files, answering none or false where the disk or the name does
 * not allow it; names are checked before a path is built from them.
 */
#include "toolkit/files/text_files.h"

#include <filesystem>
#include <fstream>

#include "engine/files/files.h"

std::optional<std::string> ReadTextFile(const std::string& path) {
  const auto bytes = readWhole(path);
  if (!bytes) {
    logDebug("{0} cannot be read", path);
    return std::nullopt;
  }
  constexpr std::string_view mark = "\xEF\xBB\xBF";
  // Skips the three bytes of a leading byte order mark, which would otherwise stay in front of the
  // first word.
  return cleanUtf8(std::string_view(*bytes).substr(bytes->starts_with(mark) ? mark.size() : 0));
}

namespace PersistentDataPathFileIO {

static bool Allowed(const std::string& name) {
  if (Files::validName(name)) return true;
  logError("{0} is no name for a file", name);
  return false;
}

bool SaveFile(const std::string& path, const std::string& name, std::string_view info) {
  if (!Allowed(name)) return false;
  std::ofstream file(path + "//" + name, std::ios::app | std::ios::binary);
  file << info << '\n';
  // Closing writes out what is still buffered, so a full disk may show only here; the tests below
  // must come after it.
  file.close();
  if (!file) logError("{0}//{1} cannot be written", path, name);
  return !file.fail();
}

std::optional<std::string> LoadFile(const std::string& path, const std::string& name) {
  return Allowed(name) ? ReadTextFile(path + "//" + name) : std::nullopt;
}

// Catches errors from opening the folder and from walking it alike. Subfolders are neither listed
// nor entered.
std::optional<std::vector<std::string>> GetAllFilesName(const std::string& path) try {
  std::vector<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(path))
    if (entry.is_regular_file()) names.push_back(entry.path().filename().string());
  std::sort(names.begin(), names.end());
  return names;
} catch (const std::filesystem::filesystem_error& error) {
  logDebug("{0}", error.what());
  return std::nullopt;
}

}  // namespace PersistentDataPathFileIO
