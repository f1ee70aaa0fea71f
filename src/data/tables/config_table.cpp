/*
 * Fills table rows from a text file in configData. Read takes it line by line, gets an object from
 * make, lets ReadRow fill its fields, and asks keep whether the key is new. Problems come back as
 * texts, empty for success, and are logged with file and line number before reading goes on.
 */
#include "data/tables/config_table.h"

#include "engine/assets/fields.h"
#include "engine/assets/resources.h"

namespace {

using Kind = ValueType::Kind;

// Lists of texts are divided by |, lists of numbers by _.
std::string ReadColumn(const ValueType& type, void* value, std::string_view text) {
  if (type.kind != Kind::List) return parseValue(type, value, text);
  // "1_2_3" becomes three numbers, "a|b" two texts.
  const auto parts = split(text, type.element->kind == Kind::Text ? '|' : '_');
  type.resize(value, parts.size());
  for (size_t i = 0; i < parts.size(); ++i)
    if (std::string wrong = parseValue(*type.element, type.at(value, i), parts[i]); !wrong.empty()) return wrong;
  return {};
}

std::string ReadRow(const Class& type, void* row, std::string_view line) {
  const auto columns = split(line, '&');
  size_t next = 0;
  // Columns match fields by position, so the order of the fields is the file format. Too few
  // columns are an error; surplus ones are ignored.
  for (const Field& field : type.fields()) {
    if (next == columns.size()) return format("{0} is missing", field.name);
    if (std::string wrong = ReadColumn(*field.type, field.in(row), columns[next++]); !wrong.empty())
      return format("{0}: {1}", field.name, wrong);
  }
  return {};
}

// Cuts the first line off text and takes "\r\n", "\n" or "\r" as one break. At the end it returns
// an empty line.
std::string_view TakeLine(std::string_view& text) {
  const std::string_view line = text.substr(0, text.find_first_of("\r\n"));
  text.remove_prefix(line.size());
  if (text.starts_with('\r')) text.remove_prefix(1);
  if (text.starts_with('\n')) text.remove_prefix(1);
  return line;
}

}  // namespace

void ConfigTableBase::Read(std::string_view name, const Class& row, const std::function<void*()>& make,
                           const std::function<bool()>& keep) {
  const std::string file = format("configData/{0}.txt", name);
  const auto text = Resources::readFile(file);
  if (!text) return logError("{0} is missing", file);
  int number = 0;
  for (std::string_view rest = *text;;) {
    const std::string_view line = TakeLine(rest);
    ++number;
    // This is the only way out of the loop: a blank line ends the table just as the end of the
    // text does, and rows after it are not read.
    if (line.empty()) break;
    // A row with an empty first column is skipped but still counted, so logged numbers match the
    // file.
    if (line[0] == '&') continue;
    std::string wrong = ReadRow(row, make(), line);
    // keep is asked only about a row that was read without error.
    if (wrong.empty() && !keep()) wrong = "this key was there before";
    if (!wrong.empty()) logError("{0}:{1}: {2}", file, number, wrong);
  }
}
