/*
 * Splits comma-separated text into a grid held by column, and finds cells of several loaded tables
 * by name. SplitCsvGrid cuts the text into records, SplitCsvLine cuts those into fields, and Trim
 * drops the blank end; the dictionaries and DataCore work on the resulting grid. Init replaces all
 * earlier tables and numbers each one's headers and row keys, so a lookup turns two names into two
 * indices. It has to run before the first lookup, as an unknown table throws.
 */
#include "toolkit/files/tables.h"

#include <filesystem>

#include "core/per_game.h"
#include "engine/assets/asset.h"
#include "toolkit/files/text_files.h"

namespace {

using Cell = std::optional<std::string>;
constexpr size_t none = std::string_view::npos;

// Goes from left to right and does not search what it has put in. The searched text must not be
// empty, or the loop would never advance.
std::string Replaced(std::string_view text, std::string_view what, std::string_view by) {
  std::string result;
  for (size_t at; (at = text.find(what)) != none; text.remove_prefix(at + what.size()))
    result.append(text.substr(0, at)).append(by);
  return result.append(text);
}

// Of a field that begins with a quote and holds something. One that is never closed ends at its last doubled quote.
size_t ClosingQuote(std::string_view field) {
  // In "a""b",c the doubled quote at 2 is stepped over and the one at 5 is followed by a comma, so
  // the answer is 5.
  if (!field.starts_with('"')) return none;
  size_t closing = none;
  for (size_t at = 1; (at = field.find('"', at)) != none; at += 2) {
    // A quote at 1 comes straight after the opening one and does not count as closing. For a bare
    // "" the answer is therefore none, and SplitCsvLine takes both quotes as a plain field.
    if (at > 1) closing = at;
    if (field.substr(at, 2) != "\"\"") break;
  }
  return closing;
}

void Trim(CsvGrid& grid, std::string_view emptyStr) {
  // A cell equal to emptyStr counts as blank, just like an absent one.
  auto blank = [&](const Cell& cell) { return !cell || *cell == emptyStr || trim(*cell).empty(); };
  // Without the test for an empty column, popping would go on past the last row. A grid that is
  // blank throughout first loses its rows and then its columns.
  auto endsBlank = [&](const std::vector<Cell>& column) { return !column.empty() && blank(column.back()); };
  while (!grid.empty() && std::all_of(grid.begin(), grid.end(), endsBlank))
    for (auto& column : grid) column.pop_back();
  while (!grid.empty() && std::all_of(grid.back().begin(), grid.back().end(), blank)) grid.pop_back();
}

CSVTools::Dictionary Paired(const std::vector<Cell>& keys, const std::vector<Cell>& values, size_t from) {
  CSVTools::Dictionary pairs;
  for (size_t row = from; row < keys.size(); ++row)
    if (keys[row]) pairs[*keys[row]] = values.at(row).value_or("");
  return pairs;
}

void Enter(DataCore::Numbers& numbers, const Cell& key, const std::string& table) {
  if (!key) throw std::invalid_argument(format("The table {0} lacks a key", table));
  // The number is the count before the insertion, and so the position in the grid. It stays so
  // only because a repeated key throws instead of being skipped.
  if (!numbers.emplace(*key, static_cast<int>(numbers.size())).second)
    throw std::invalid_argument(format("{0} is there twice, at the table {1}", *key, table));
}

template <class T>
const T& Known(const std::map<std::string, T>& map, const std::string& key, const char* kind) {
  const auto found = map.find(key);
  if (found == map.end()) throw std::out_of_range(format("There is no {0} {1}", kind, key));
  return found->second;
}

PerGame<DataCore> core;

}  // namespace

namespace CSVTools {

std::optional<std::string> ReadCSVFile(const std::string& filePath) { return ReadTextFile(filePath); }

std::vector<std::string> GetAllCSVFilePath(const std::string& folderPath, bool containChildFolder) {
  std::vector<std::string> paths;
  if (!std::filesystem::is_directory(folderPath)) return paths;
  for (std::filesystem::recursive_directory_iterator at(folderPath), end; at != end; ++at) {
    // Stepping on switches recursion back on, so this has to be repeated for each entry.
    if (!containChildFolder) at.disable_recursion_pending();
    if (at->is_regular_file() && at->path().extension() == ".csv")
      paths.push_back(Replaced(at->path().string(), "\\", "/"));
  }
  std::sort(paths.begin(), paths.end());
  return paths;
}

std::vector<std::string> SplitCsvLine(std::string_view line) {
  std::vector<std::string> fields;
  while (!line.empty()) {
    const size_t quote = ClosingQuote(line);
    const size_t end = quote != none ? quote + 1 : std::min(line.find_first_of(",\r\n"), line.size());
    fields.emplace_back(quote != none ? line.substr(1, quote - 1) : line.substr(0, end));
    line.remove_prefix(end);
    // An end of 0 means an empty field, whose separator still has to go, or the loop would stand
    // still. "a,,b" gives a, an empty field and b; "a," gives only a.
    if (end == 0 || line.starts_with(',')) line.remove_prefix(1);
  }
  return fields;
}

CsvGrid SplitCsvGrid(std::string_view csvText, std::string_view emptyStr) {
  // Records are cut before quotes are looked at, so a quoted field can hold a lone LF but no CR.
  const std::string text = Replaced(csvText, "\r\n", "\r");
  const auto records = split(text, '\r');
  CsvGrid grid;
  for (size_t row = 0; row < records.size(); ++row) {
    const auto fields = SplitCsvLine(records[row]);
    // A column that first appears in a late record gets its full length at once, with none in the
    // rows above.
    if (fields.size() > grid.size()) grid.resize(fields.size(), std::vector<Cell>(records.size()));
    for (size_t column = 0; column < fields.size(); ++column) {
      const std::string cell = Replaced(Replaced(fields[column], "\"\"", "\""), "\\n", "\n");
      // A field written as "" has shrunk to a single quote by now, which is how it is told from
      // one left empty.
      grid[column][row] = cell == "\"" ? std::string(emptyStr) : cell;
    }
  }
  Trim(grid, emptyStr);
  return grid;
}

Dictionary BuildDictionary(const CsvGrid& grid) { return grid.size() < 2 ? Dictionary() : Paired(grid[0], grid[1], 0); }

std::map<std::string, Dictionary> Build3DDictionary(const CsvGrid& grid) {
  std::map<std::string, Dictionary> columns;
  // Column 0 holds the keys and row 0 the headers, so pairing begins at row 1: "id,hp" over "a,5"
  // gives hp, then a, then 5.
  for (size_t column = 1; column < grid.size(); ++column)
    if (const Cell& header = grid[column].at(0)) columns[*header] = Paired(grid[0], grid[column], 1);
  return columns;
}

void DebugOutputGrid(const CsvGrid& grid) {
  std::string text;
  for (size_t row = 0; !grid.empty() && row < grid[0].size(); ++row) {
    for (const auto& column : grid) text += column.at(row).value_or("") + "|";
    text += "\n";
  }
  logDebug("{0}", text);
}

}  // namespace CSVTools

DataCore* DataCore::singleton() { return &*core; }

void DataCore::Init(const std::vector<const TextFile*>& textAssetArray) {
  *this = {};
  for (const TextFile* asset : textAssetArray) {
    if (!asset) throw std::invalid_argument("A table is missing");
    const std::string& name = asset->assetName();
    CsvGrid grid = CSVTools::SplitCsvGrid(asset->text, "0");
    Numbers columns, rows;
    // Trim leaves no column without a row, so the first cell can be read. The corner cell is
    // entered both as a column and as a row.
    for (const auto& column : grid) Enter(columns, column[0], name);
    for (size_t row = 0; !grid.empty() && row < grid[0].size(); ++row) Enter(rows, grid[0][row], name);
    // Comes before the moves below, so a repeated table name throws before it can replace the
    // first table.
    Enter(tableIndex, name, name);
    xIndex[name] = std::move(columns), yIndex[name] = std::move(rows), data[name] = std::move(grid);
  }
}

const CsvGrid& DataCore::operator[](const std::string& table) const { return Known(data, table, "table"); }

const Cell& DataCore::operator()(const std::string& table, const std::string& y, const std::string& x) const {
  // Throws for an unknown table, so the at() calls below find their entry. The column is picked
  // first, as the grid is held by column.
  const CsvGrid& grid = (*this)[table];
  return grid[Known(xIndex.at(table), x, "column")][Known(yIndex.at(table), y, "row")];
}
