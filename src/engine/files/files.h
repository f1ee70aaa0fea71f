// Whole files below the writable folder. Names with "..", empty parts or a leading "/" are refused.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

class Files {
 public:
  static const std::string& folder();  // the writable one, with a "/" at its end

  static bool validName(std::string_view name);  // one file name: no separators, no "..", not empty
  static std::optional<std::string> read(std::string_view path);
  static bool exists(std::string_view path);

  // Written by one thread of its own, in the order of the calls: temporary file, sync, rename; the version before is
  // kept beside it as NAME.old. Reads see the newest state at once. False for a path that is refused.
  static bool write(std::string_view path, std::string text);
  static bool remove(std::string_view path);
  // Waits until the disk holds everything.
  static void flush();
};

}  // namespace engine
