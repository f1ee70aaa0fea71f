// Prints new disciples as a player meets them, to read how they come across: disciples [COUNT] [SEED]
#include <cstdio>
#include <cstdlib>

#include "data/tables/data_manager.h"
#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "disciples/character_data_order_by.h"
#include "disciples/traits.h"
#include "engine/base/random.h"
#include "engine/run/app.h"
#include "engine/run/places.h"
#include "engine/testing/temp_folder.h"

namespace {

// Gathers the lines in one string and prints them at once. The text already ends with a line break
// and puts adds another, so an empty line parts two disciples.
void Print(const CharacterData& data) {
  auto whole = [&](PropertyType type) { return CharacterEx::GetInt(data.GetPropertyValue(type)); };
  std::string text =
      format("{0}　{1}，{2}，{3}灵根，{4}，{5}\n", data.BodyName, data.IsWoman() ? "女" : "男", data.角色的品质,
             data.灵根, data.skillNames.Get(0)->skillName, CharacterDataOrderBy::角色战斗力Str(data));
  text += format("　　生命{0} 攻击{1} 防御{2} 神识{3} 会心{4} 魅力{5}\n", whole(PropertyType::最大生命),
                 whole(PropertyType::攻击), whole(PropertyType::防御), whole(PropertyType::神识),
                 whole(PropertyType::会心), whole(PropertyType::魅力值));
  // The names are keys into the table passed with them; auto lets one lambda serve both
  // personalities and talents, whose tables may differ in type.
  auto traits = [&](const std::vector<std::string>& names, const auto& templates) {
    for (const std::string& name : names)
      text += format("　　{0} {1}：{2}\n", templates[name]->Quality(), name, templates[name]->Description());
  };
  traits(data.personalities, PrefabManager::personalities);
  traits(data.talents, PrefabManager::talents);
  std::puts(text.c_str());
}

}  // namespace

int main(int count, char** arguments) {
  const TempFolder data;
  App::start({.assets = places::assets, .data = data.folder, .built = places::built, .visible = false});
  DataManager::Init();
  // The tables load in steps, and the loop takes them to the end, because Print looks up the
  // traits there.
  for (Routine loading = PrefabManager::Init(); loading.step();) {
  }
  Random random(count > 2 ? std::strtoull(arguments[2], nullptr, 10) : sharedRandom().bits());
  // Code that draws from the shared generator, instead of the one passed along, then follows SEED
  // as well.
  sharedRandom().reseed(random.bits());
  for (int left = count > 1 ? std::atoi(arguments[1]) : 20; left > 0;) {
    int score = 0;
    const 角色品质 quality = BodyManager::RandomQuality(random, score);
    // A skipped draw leaves the count alone, so COUNT is the number printed, not the number drawn.
    if (quality == 角色品质::天道) continue;
    Print(*BodyManager::CreateOfQuality(random, quality, score));
    --left;
  }
  App::stop();
}
