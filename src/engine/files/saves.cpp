#include "engine/files/saves.h"

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/files/json.h"

namespace engine {
namespace {

// One file as it was last read or written: {"key":value,...}. Kept, so that writing one key needs no disk.
struct Document {
  std::shared_ptr<std::string> text = std::make_shared<std::string>();  // the disk writes this very one; empty: no file
  std::vector<JsonMember> members;

  const JsonMember* find(std::string_view key) const {
    auto found = std::find_if(members.begin(), members.end(), [&](const JsonMember& m) { return m.name == key; });
    return found == members.end() ? nullptr : &*found;
  }
  std::string_view value(const JsonMember& member) const {
    return std::string_view(*text).substr(member.begin, member.end - member.begin);
  }
};

Document& document(std::string_view file) {
  static std::unordered_map<std::string, Document> documents;
  static int opening = 0;
  if (std::exchange(opening, Files::openings()) != Files::openings()) documents.clear();

  auto [found, fresh] = documents.try_emplace(std::string(file));
  Document& result = found->second;
  if (fresh) {
    auto text = Files::read(file, [&](const std::string& text) {
      auto members = jsonMembers(text);
      if (members) result.members = std::move(*members);
      return members.has_value();
    });
    if (text) *result.text = std::move(*text);
  }
  return result;
}

// Puts the file together again, with a new value for one key or, without one, without the key.
void rewrite(Document& old, std::string_view key, const std::string* value) {
  Document made;
  std::string& text = *made.text;
  text.reserve(old.text->size() + key.size() + (value ? value->size() : 0) + 8);
  auto add = [&](std::string_view name, std::string_view content) {
    text += made.members.empty() ? '{' : ',';
    text.append(toJson(std::string(name))).append(1, ':');
    made.members.push_back({std::string(name), text.size(), text.size() + content.size()});
    text += content;
  };
  bool placed = !value;
  for (const JsonMember& member : old.members) {
    if (member.name != key)
      add(member.name, old.value(member));
    else if (!std::exchange(placed, true))
      add(key, *value);
  }
  if (!placed) add(key, *value);
  text += made.members.empty() ? "{}" : "}";
  old = std::move(made);
}

// The usual case, within the room that the text has: a large file spends more on fresh memory than on its writing.
void put(std::string_view file, std::string_view key, const std::string& value) {
  Document& in = document(file);
  const JsonMember* known = in.find(key);
  if (!known || Files::heldByDisk(file)) return rewrite(in, key, &value);
  const size_t begin = known->begin, length = known->end - begin;
  in.text->replace(begin, length, value);
  for (JsonMember& member : in.members) {
    if (member.end > begin) member.end += value.size() - length;
    if (member.begin > begin) member.begin += value.size() - length;
  }
}

}  // namespace

bool Saves::write(std::string_view file, std::string_view key, const ValueType& type, const void* value) {
  if (!Files::validName(file)) {
    logError("\"{0}\" is no name for a save file", file);
    return false;
  }
  static std::string json;  // keeps its room: growing it anew costs more than the writing
  try {
    json = toJson(type, value, std::move(json));
    put(file, key, json);
    if (json.capacity() > (1 << 24)) std::string().swap(json);  // assigning would keep the room
    Files::write(file, document(file).text);
    return true;
  } catch (...) {
    logException(format("{0} 存档错误：{1}", file, key));
    return false;
  }
}

bool Saves::read(std::string_view file, std::string_view key, const ValueType& type, void* value) {
  const Document& from = document(file);
  const JsonMember* member = from.find(key);
  if (!member) return false;
  JsonLimits limits;
  limits.bytes = limits.memory = SIZE_MAX;
  limits.textLength = limits.listLength = from.text->size();
  const std::string wrong = fromJson(from.value(*member), type, value, limits);
  if (wrong.empty()) return true;

  // The record has changed its shape. What still fits is worth more than a fresh start.
  logError("{0} in {1} is only partly readable; the file is kept aside: {2}", key, file, wrong);
  setAside(file, key);
  limits.lenient = true;
  return fromJson(from.value(*member), type, value, limits).empty();
}

bool Saves::has(std::string_view file, std::string_view key) { return document(file).find(key) != nullptr; }

bool Saves::hasFile(std::string_view file) { return !document(file).text->empty(); }

void Saves::remove(std::string_view file, std::string_view key) {
  if (!has(file, key)) return;
  rewrite(document(file), key, nullptr);
  Files::write(file, document(file).text);
}

void Saves::removeFile(std::string_view file) {
  if (!hasFile(file)) return;
  document(file) = {};
  Files::remove(file);
}

void Saves::setAside(std::string_view file, std::string_view key) {
  if (has(file, key)) Files::keepAside(file, *document(file).text);
}

}  // namespace engine
