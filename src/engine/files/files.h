// Whole files below the writable folder. Names with "..", empty parts or a leading "/" are refused.
//
// Changes are written by a thread of their own, in the order of the calls: temporary file, sync, rename. The disk
// always holds a complete earlier moment, and the version before of each file as NAME.old. Reads see the newest state
// at once.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A file anywhere on the disk, none when it cannot be read.
std::optional<std::string> readWhole(const std::string& path);

class Files {
 public:
  static const std::string& folder();  // the writable one, with a "/" at its end

  static bool validName(std::string_view name);  // one file name: no separators, no "..", not empty
  static std::optional<std::string> read(std::string_view path);
  // The newest version that is sound. A damaged one is kept aside and logged.
  static std::optional<std::string> read(std::string_view path, const std::function<bool(const std::string&)>& sound);
  static bool exists(std::string_view path);

  // False for a path that is refused.
  static bool write(std::string_view path, std::string text);
  static bool remove(std::string_view path);
  // Keeps a text that turned out to be unusable in the folder "aside", once for each content.
  static void keepAside(std::string_view path, std::string text);
  // Waits until the disk holds everything; false when it refuses. What is refused is tried again later.
  static bool flush();

  // The application opens its data folder when it starts and closes it when it stops.
  static void open(std::string folder);
  static void close();
  static int openings();  // grows with each one: what was read before is out of date
};

}  // namespace engine
