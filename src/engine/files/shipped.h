// Files that come with the game: content, pictures, sounds, fonts. On a phone they lie inside its package, where paths
// of the system do not reach; so this is the only way to read them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct SDL_RWops;

namespace engine {

// One for each thread that reads.
class ShippedFile {
 public:
  static std::optional<std::string> whole(const std::string& path);  // none when it cannot be read

  explicit ShippedFile(const std::string& path);
  ShippedFile(const ShippedFile&) = delete;
  ~ShippedFile();
  explicit operator bool() const { return stream_ != nullptr; }  // nothing else may be asked of one that is not there

  size_t read(void* to, size_t bytes);  // answers how many there were
  bool seek(int64_t place);
  int64_t place() const;
  int64_t size() const;

 private:
  SDL_RWops* stream_;
};

}  // namespace engine
