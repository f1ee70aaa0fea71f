// What the game has loaded, read by the names that the files use, so that a rule is one line and needs no header of the
// class it is about. A name that the class lacks throws.
//
//   for (const Value& row : Value::asset("DianQuanSO")["累充List"].list()) row.need(row["count"].number() > 0, "...");
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/text.h"
#include "engine/world/object.h"

// Enters a line into the report unless all is fine.
void need(bool fine, std::string_view place, std::string_view what);

class Value {
 public:
  Value(engine::Reflectable& whole, std::string place);
  template <class Row>
  static Value row(const Row& row, std::string_view table) {
    return {&engine::valueType<Row>(), const_cast<Row*>(&row), engine::format("configData/{0} {1}", table, row.ID)};
  }
  static std::vector<Value> assets(std::string_view className);
  static Value asset(std::string_view className);  // the only one
  // The templates of a folder by name, each as this component of its top object, or as its first one.
  static std::map<std::string, Value> folder(std::string_view path, std::string_view className = "Component");

  Value operator[](std::string_view field) const;  // through references too
  bool has(std::string_view field) const { return record_ && record_->field(field); }
  bool is(std::string_view className) const;
  std::vector<Value> list() const;
  std::vector<Value> column(std::string_view field) const;  // that field of each entry
  size_t size() const { return list().size(); }
  std::string text() const;  // enumerations and references by name
  std::vector<std::string> texts() const;
  double number() const;
  bool liesIn(std::string_view part) const { return place_.find(part) != place_.npos; }
  bool isWord() const;     // a text or an enumeration
  bool isMissing() const;  // a reference to no object or component, or an empty list of such
  const std::string& place() const { return place_; }

  // This and all that it holds, without what it refers to. Entries of a list go by the name of its field, as an
  // empty one does itself.
  using Visit = std::function<void(std::string_view field, const Value&)>;
  void walk(const Visit& visit, std::string_view field = {}) const;

  void need(bool fine, std::string_view what) const { ::need(fine, place_, what); }

 private:
  Value(const engine::ValueType* type, void* at, std::string place);

  const engine::ValueType* type_ = nullptr;  // none for a whole asset or component
  void* at_ = nullptr;
  const engine::Class* record_ = nullptr;  // of what it is or refers to
  void* fields_ = nullptr;
  std::string place_;
};

// The paths of all templates that this build can load, scenes aside.
std::vector<std::string> allTemplates();
// Every name in a field stands for something, every call finds its class, every text is well typed.
void checkNames(const std::vector<engine::Object*>& scenes);
// What the code takes for granted about each kind of content.
void checkRules();
// Opens every window in a game of its own, with the content of that folder.
void openWindows(const std::string& root);
