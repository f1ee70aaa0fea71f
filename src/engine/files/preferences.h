// Small settings and flags by key. A value of another type reads as absent.
#pragma once

#include <string>
#include <string_view>

namespace engine {

class Preferences {
 public:
  static int64_t getInt(std::string_view key, int64_t otherwise = 0);
  static float getFloat(std::string_view key, float otherwise = 0);
  static std::string getText(std::string_view key, std::string_view otherwise = {});
  static void setInt(std::string_view key, int64_t value);
  static void setFloat(std::string_view key, float value);
  static void setText(std::string_view key, std::string_view value);

  static bool has(std::string_view key);
  static void remove(std::string_view key);
  static void removeAll();
  static void flush();  // starts a batch; without it, changes join the next one
};

}  // namespace engine
