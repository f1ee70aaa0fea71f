/*
 * Turns the program's arguments into the fields of CommandLine. Apart from --help, Read takes them
 * in pairs, looks the name up in a table and hands the value to that row's reader, which stores it
 * and answers whether it will do. The first wrong argument ends the reading with a sentence about
 * it; what was stored before that stays.
 */
#include "boot/command_line.h"

#include "core/developer.h"
#include "engine/base/text.h"

using namespace engine;

const char* const CommandLine::usage = R"(重振山门

  --data FOLDER     keeps the saves there
  --window WxH      size of the window, 540x1170 unless given; never more than the display holds
  --seconds N       ends by itself after that time
  --picture FILE    plays without a display, 3 seconds unless told otherwise, and saves what the screen would show

Ends with 0 when all went well, 1 after a failure, 2 for wrong options. The developers' build also takes --scene NAME.
)";

namespace {

// A part that is no number becomes 0 and fails like a size below 1, so "axb" gives nothing and
// "540x1170" gives {540, 1170}. The limit is checked on 64 bits, before the narrowing to int.
std::optional<IntVec2> ParseSize(std::string_view text) {
  const auto parts = split(text, 'x');
  if (parts.size() != 2) return std::nullopt;
  const int64_t width = parseInt(parts[0]).value_or(0), height = parseInt(parts[1]).value_or(0);
  if (std::min(width, height) < 1 || std::max(width, height) > 16384) return std::nullopt;
  return IntVec2{static_cast<int>(width), static_cast<int>(height)};
}

template <std::string CommandLine::* field>
bool ReadText(CommandLine& to, std::string_view value) {
  to.*field = value;
  return true;
}

// Each answers whether the value will do.
constexpr struct {
  std::string_view name, takes;
  bool (*read)(CommandLine& to, std::string_view value);
} options[] = {
    {"--scene", "a name", ReadText<&CommandLine::scene>},
    {"--data", "a folder", ReadText<&CommandLine::data>},
    {"--picture", "a file", ReadText<&CommandLine::picture>},
    {"--window", "a size like 540x1170",
     [](CommandLine& to, std::string_view value) { return (to.window = ParseSize(value)).has_value(); }},
    {"--seconds", "a number above 0",
     [](CommandLine& to, std::string_view value) { return (to.seconds = parseNumber(value).value_or(0)) > 0; }},
};

}  // namespace

std::string CommandLine::Read(std::span<const char* const> arguments) {
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string_view name = arguments[i];
    if (name == "--help") {
      help = true;
      return "";
    }
    const auto option = std::ranges::find_if(options, [&](const auto& known) { return known.name == name; });
    if (option == std::end(options) || (name == "--scene" && !developerBuild))
      return format("unknown option {0}", name);
    // A name at the very end gets an empty value, which is refused. So is one beginning with "--":
    // "--data --window" complains of --data.
    const std::string_view value = ++i < arguments.size() ? arguments[i] : "";
    if (value.empty() || value.starts_with("--") || !option->read(*this, value))
      return format("{0} takes {1}", name, option->takes);
  }
  // Waits for the end of the loop so that --seconds counts wherever it stands.
  if (!picture.empty() && seconds == 0) seconds = 3;
  return "";
}
