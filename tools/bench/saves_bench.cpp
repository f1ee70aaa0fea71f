// A roster of 100 disciples, some 300 KB: what a save costs the frame, and what loading costs.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/base/text.h"
#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/files/saves.h"

using namespace engine;

namespace {

template <class K, class V>
struct Table {
  std::vector<K> keys;
  std::vector<V> values;
  RECORD(Table, keys, values)
};

struct Offset {
  float x = 0, y = 0, z = 0, w = 0;
  bool locked = false;
  int k = 0;
  RECORD(Offset, x, y, z, w, locked, k)
};
struct Attribute {
  int kind = 0;
  float value = 0;
  Table<std::string, Offset> offsets;
  RECORD(Attribute, kind, value, offsets)
};
struct Skill {
  std::string name;
  int level = 0;
  float experience = 0;
  RECORD(Skill, name, level, experience)
};
struct Disciple {
  int64_t id = 0;
  std::string name, story;
  int realm = 0, quality = 0;
  float mood = 0, health = 0, experience = 0;
  Vec3 place;
  Date joined;
  std::vector<std::string> talents, clothes;
  Table<int, Attribute> attributes;
  Table<int, std::shared_ptr<Skill>> skills;
  RECORD(Disciple, id, name, story, realm, quality, mood, health, experience, place, joined, talents, clothes,
         attributes, skills)
};
struct Roster {
  Table<int64_t, Disciple> disciples;
  RECORD(Roster, disciples)
};

Roster roster() {
  Roster all;
  for (int i = 0; i < 100; ++i) {
    Disciple d;
    d.id = 0x7A5C3D2E1F000000 + i * 977;
    d.name = "欧阳若兰", d.story = "自幼在山中长大，\"性情\"沉静，喜读古籍。";
    d.realm = i % 9, d.quality = i % 5;
    d.mood = 73.25f, d.health = 1234.5f + i, d.experience = 0.1f * i;
    d.place = {12.75f, -3.5f, 0};
    d.joined = Date::of(2025, 3, 1 + i % 28, 0, 0, 0, Date::Kind::Local);
    d.talents = {"天资聪颖", "剑心通明", "勤勉"};
    d.clothes = {"头发/长发三", "衣服/青衫", "鞋/布鞋"};
    for (int k = 0; k < 20; ++k) {
      Attribute a{k, 10.5f * k, {}};
      if (k % 2 == 0) a.offsets = {{"BaseValue"}, {{10.0f + 0.37f * k, 0, 0.015f, 0, false, 1}}};
      d.attributes.keys.push_back(k);
      d.attributes.values.push_back(a);
    }
    for (int k = 0; k < 6; ++k) {
      d.skills.keys.push_back(k);
      d.skills.values.push_back(std::make_shared<Skill>(Skill{"御剑诀", k, 33.3f * k}));
    }
    all.disciples.keys.push_back(d.id);
    all.disciples.values.push_back(std::move(d));
  }
  return all;
}

void writeRoster(benchmark::State& state) {
  Roster all = roster();
  size_t size = 0;
  for (auto _ : state) size = toJson(all).size();
  state.counters["bytes"] = static_cast<double>(size);
}
BENCHMARK(writeRoster)->Unit(benchmark::kMillisecond);

void readRoster(benchmark::State& state) {
  std::string json = toJson(roster());
  for (auto _ : state) {
    auto all = fromJson<Roster>(json);
    if (!all) state.SkipWithError("unreadable");
  }
}
BENCHMARK(readRoster)->Unit(benchmark::kMillisecond);

// All that happens within the frame; the disk is somebody else's business.
void saveRoster(benchmark::State& state) {
  std::string folder = std::filesystem::temp_directory_path() / "saves-bench/";
  Files::open(folder);
  Roster all = roster();
  for (auto _ : state) Saves::write("roster", "all", all);
  Files::close();
  std::filesystem::remove_all(folder);
}
BENCHMARK(saveRoster)->Unit(benchmark::kMillisecond);

void indexRoster(benchmark::State& state) {
  std::string json = toJson(roster());
  for (auto _ : state) benchmark::DoNotOptimize(jsonMembers(json));
}
BENCHMARK(indexRoster)->Unit(benchmark::kMillisecond);

void formatText(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(format("{0}级 {1:+0.000;-0.000}% {2:F1}", 12, 0.25f, 33.3f));
}
BENCHMARK(formatText);

void plainNumber(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(toText(1234.5f));
}
BENCHMARK(plainNumber);

}  // namespace
