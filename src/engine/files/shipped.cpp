/*
 * Reads shipped files through SDL's stream calls: the constructor opens a stream that the object
 * owns until its destructor closes it, and whole() uses one such object to fetch a file in a
 * single read.
 */
#include "engine/files/shipped.h"

#include <SDL_rwops.h>

namespace engine {

std::optional<std::string> ShippedFile::whole(const std::string& path) {
  constexpr int64_t most = int64_t{1} << 30;  // a folder opens like a file, and claims any size
  ShippedFile file(path);
  const int64_t size = file ? file.size() : -1;
  if (size < 0 || size > most) return std::nullopt;
  std::string text(static_cast<size_t>(size), '\0');
  // A short read counts as none, so no caller gets text padded with zero bytes.
  if (file.read(text.data(), text.size()) != text.size()) return std::nullopt;
  return text;
}

ShippedFile::ShippedFile(const std::string& path) : stream_(SDL_RWFromFile(path.c_str(), "rb")) {}

ShippedFile::~ShippedFile() {
  if (stream_) SDL_RWclose(stream_);
}

size_t ShippedFile::read(void* to, size_t bytes) { return SDL_RWread(stream_, to, 1, bytes); }
bool ShippedFile::seek(int64_t place) { return SDL_RWseek(stream_, place, RW_SEEK_SET) == place; }
int64_t ShippedFile::place() const { return SDL_RWtell(stream_); }
int64_t ShippedFile::size() const { return SDL_RWsize(stream_); }

}  // namespace engine
