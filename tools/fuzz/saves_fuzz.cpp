// Feeds damaged texts to the readers of saves and of other players' records. Build it with the sanitizers:
//
//   cmake --preset sanitize && ninja -C build-sanitize fuzz_saves && build-sanitize/bin/fuzz_saves 60
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "engine/base/text.h"
#include "engine/files/json.h"
#include "engine/testing/keys_and_values.h"
#include "mutator.h"

using namespace engine;

namespace {

// The jump to 7 leaves numbers in between that name no element, for damage to hit.
ENUM(Element, 金, 木, 水 = 7)

class Task : public Reflectable {
 public:
  CLASS(Task, Reflectable)
  int hours = 1;
  // Can hold a Journey as well, so reading has to choose the class from the text, and the links
  // can nest.
  std::shared_ptr<Task> next;
};
class Journey : public Task {
 public:
  CLASS(Journey, Task)
  std::string goal;
  std::vector<std::shared_ptr<Task>> stops;
};

struct Sample {
  bool flag = true;
  int8_t small = 1;
  uint64_t large = 1;
  float ratio = 0.5f;
  double exact = 0.25;
  std::string name = "若\"兰\n";
  Element element = Element::水;
  Vec3 place{1, 2, 3};
  IntVec2 cell{4, 5};
  Color tint;
  Date born = Date::of(2025, 1, 1);
  std::array<int, 3> fixed{1, 2, 3};
  std::vector<std::vector<std::string>> texts{{"a", "宗"}, {}};
  KeysAndValues<std::string, KeysAndValues<int64_t, float>> nested;
  std::shared_ptr<Task> task;
  RECORD(Sample, flag, small, large, ratio, exact, name, element, place, cell, tint, born, fixed, texts, nested, task)
};

// The text that the damage starts from. It fills the places that the defaults leave empty: a
// Journey behind a pointer to Task, a null among the stops, and tables within a table.
std::string seedText() {
  Sample sample;
  // Keys come first, then values: 甲 leads to a table of 1 with 0.5 and 2 with 1e20, 乙 to an empty
  // one.
  sample.nested = {{"甲", "乙"}, {{{1, 2}, {0.5f, 1e20f}}, {}}};
  auto journey = std::make_shared<Journey>();
  journey->goal = "昆仑";
  journey->stops = {nullptr, std::make_shared<Journey>()};
  journey->next = std::make_shared<Task>();
  sample.task = journey;
  return toJson(sample);
}

// What was accepted must survive being written and read again.
bool check(const std::string& text, const JsonLimits& limits) {
  Sample sample;
  // fromJson answers with a complaint, which is empty when the text was accepted. A rejected text
  // is no fault.
  if (!fromJson(text, valueType<Sample>(), &sample, limits).empty()) return false;
  std::string written;
  try {
    written = toJson(sample);
  } catch (const std::length_error&) {
    fault("read deeper than it can be written", text);
  }
  // Reads under the same limits as before, so writing must not push an accepted value beyond them.
  auto again = fromJson<Sample>(written, limits);
  if (!again) fault("written, but not readable", written);
  // Compares the two written texts, because the damaged one may spell the same values differently.
  if (toJson(*again) != written) fault("changed by writing and reading", written);
  return true;
}

}  // namespace

REFLECT(Task) { FIELDS(hours, next); }
REFLECT(Journey) { FIELDS(goal, stops); }

int main(int count, char** arguments) {
  auto seconds = std::chrono::seconds(count > 1 ? std::atoi(arguments[1]) : 60);
  Mutator mutator(seedText());
  const JsonLimits own, lenient{.lenient = true};
  // Tight limits for texts from others: 65536 bytes, 16 levels, lists of 64, texts of 256 and
  // 1048576 bytes of memory.
  const JsonLimits foreign{
      .bytes = 1 << 16, .depth = 16, .listLength = 64, .textLength = 256, .memory = 1 << 20, .foreign = true};
  size_t tried = 0, accepted[3] = {};
  for (auto end = std::chrono::steady_clock::now() + seconds; std::chrono::steady_clock::now() < end; ++tried) {
    std::string text = mutator.next();
    // The answer is not used; the call only has to get through whatever text it is given.
    jsonMembers(text);
    bool whole = check(text, own);
    accepted[0] += whole;
    accepted[1] += check(text, lenient);
    accepted[2] += check(text, foreign);
    // Only texts that pass the plain limits go back to the pool, so further damage starts from
    // something readable. The move comes last, since the checks above still need the text.
    if (whole) mutator.keep(std::move(text));
  }
  std::printf("%zu texts; accepted as own %zu, changed own %zu, foreign %zu\n", tried, accepted[0], accepted[1],
              accepted[2]);
}
