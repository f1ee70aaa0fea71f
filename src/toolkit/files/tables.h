// Comma-separated tables, and an index over several of them.
#pragma once

#include "core/game.h"

// By column, then row. All columns are equally long; what a short record does not reach is none.
using CsvGrid = std::vector<std::vector<std::optional<std::string>>>;

namespace CSVTools {

using Dictionary = std::map<std::string, std::string>;

std::optional<std::string> ReadCSVFile(const std::string& filePath);
std::vector<std::string> GetAllCSVFilePath(const std::string& folderPath, bool containChildFolder);

// Records end at CR or CR LF; a lone LF is an empty field. Empty rows and columns at the end are dropped, and a quoted
// field with nothing in it becomes emptyStr.
CsvGrid SplitCsvGrid(std::string_view csvText, std::string_view emptyStr);
std::vector<std::string> SplitCsvLine(std::string_view line);

// Absent keys are passed over, absent values are empty; a grid of one column gives nothing.
Dictionary BuildDictionary(const CsvGrid& grid);                           // first column to second
std::map<std::string, Dictionary> Build3DDictionary(const CsvGrid& grid);  // by header, then by first column
void DebugOutputGrid(const CsvGrid& grid);

}  // namespace CSVTools

// Cells by table, row key and column name. What is unknown or there twice throws, with its name.
class DataCore {
 public:
  using Numbers = std::map<std::string, int>;

  static DataCore* singleton();

  void Init(const std::vector<const TextFile*>& textAssetArray);
  const CsvGrid& operator[](const std::string& table) const;
  const std::optional<std::string>& operator()(const std::string& table, const std::string& y,
                                               const std::string& x) const;

 private:
  Numbers tableIndex;
  std::map<std::string, Numbers> xIndex, yIndex;
  std::map<std::string, CsvGrid> data;
};
