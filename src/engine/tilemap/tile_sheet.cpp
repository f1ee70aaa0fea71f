/*
 * Turns the text of a tile map into a palette of pictures and a grid of palette places. The
 * function registered here reads the file at path plus ".txt" and lets parse fill a new sheet. A
 * missing file gives no asset, while a wrong text is only logged and the sheet is returned as far
 * as it was filled.
 */
#include "engine/tilemap/tile_sheet.h"

#include "engine/assets/resources.h"
#include "engine/base/log.h"

namespace engine {
namespace {

[[maybe_unused]] const int provided =
    Resources::provide(TileSheet::staticClass(), [](std::string_view path) -> std::unique_ptr<Asset> {
      auto text = Resources::readFile(std::string(path) + ".txt");
      if (!text) return nullptr;
      auto sheet = std::make_unique<TileSheet>();
      if (std::string wrong = sheet->parse(*text); !wrong.empty()) logError("{0}.txt: {1}", path, wrong);
      return sheet;
    });

}  // namespace

REFLECT(TileSheet) {}

std::string TileSheet::parse(std::string_view text) {
  auto lines = split(text, '\n');
  while (!lines.empty() && trim(lines.back()).empty()) lines.pop_back();

  // signs and palette grow in step, so a character's index in one is its picture's index in the
  // other. Index 0 is the dot.
  std::vector<char32_t> signs{U'.'};
  palette.assign(1, nullptr);
  size_t row = 0;
  for (; row < lines.size() && !trim(lines[row]).empty(); ++row) {
    size_t at = 0;
    signs.push_back(nextCharacter(lines[row], at));
    std::string path(trim(lines[row].substr(at)));
    palette.push_back(Resources::load<Picture>(path));
    if (!palette.back()) return "no picture " + path;
  }

  // row stands on the empty line; without one, the min leaves no rows instead of reaching past the
  // end.
  std::vector<std::string_view> rows(lines.begin() + static_cast<ptrdiff_t>(std::min(row + 1, lines.size())),
                                     lines.end());
  size.y = static_cast<int>(rows.size());
  for (std::string_view line : rows) size.x = std::max(size.x, static_cast<int>(characterCount(trim(line))));
  // The longest row sets the width, and shorter ones keep 0 on their right.
  cells.assign(static_cast<size_t>(size.x) * rows.size(), 0);
  for (size_t y = 0; y < rows.size(); ++y) {
    std::string_view line = trim(rows[rows.size() - 1 - y]);
    for (size_t at = 0, x = 0; at < line.size(); ++x) {
      char32_t sign = nextCharacter(line, at);
      auto found = std::find(signs.begin(), signs.end(), sign);
      if (found == signs.end()) {
        std::string unknown;
        appendCharacter(unknown, sign);
        return "nothing says what " + unknown + " stands for";
      }
      cells[y * static_cast<size_t>(size.x) + x] = static_cast<uint8_t>(found - signs.begin());
    }
  }
  return "";
}

}  // namespace engine
