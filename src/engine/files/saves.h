// Typed values under text keys in named files.
//
//   Saves::write("WorldSystem", "progress", progress);                  // other keys of the file stay
//   auto progress = Saves::read<Progress>("WorldSystem", "progress");   // none when absent
//
// A write costs the frame only the serialising. Files are replaced whole; a damaged one is kept aside, its version
// before is read. Read docs/saves.md before changing a stored record.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/reflect/class.h"

namespace engine {

class Saves {
 public:
  // Not for components: they keep a record.
  template <class T>
    requires(!std::is_base_of_v<Component, T>)
  static bool write(std::string_view file, std::string_view key, const T& value) {
    return write(file, key, valueType<T>(), &value);
  }
  template <class T>
  static std::optional<T> read(std::string_view file, std::string_view key) {
    T value{};
    return read(file, key, valueType<T>(), &value) ? std::optional<T>(std::move(value)) : std::nullopt;
  }
  // The caller's own default when file or key is absent.
  template <class T>
  static T read(std::string_view file, std::string_view key, T otherwise) {
    auto found = read<T>(file, key);
    return found ? std::move(*found) : std::move(otherwise);
  }

  static bool has(std::string_view file, std::string_view key);
  static bool hasFile(std::string_view file);
  static void remove(std::string_view file, std::string_view key);
  static void removeFile(std::string_view file);
  // Copies the stored text of a key aside, for a record that turned out to be unusable.
  static void setAside(std::string_view file, std::string_view key);

  static bool write(std::string_view file, std::string_view key, const ValueType& type, const void* value);
  // False when absent or unreadable; an unreadable value is logged.
  static bool read(std::string_view file, std::string_view key, const ValueType& type, void* value);
};

}  // namespace engine
