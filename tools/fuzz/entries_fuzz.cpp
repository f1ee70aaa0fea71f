// Feeds damaged leaderboard entries to the convention's reader, a million unless told otherwise. Build it with the sanitizers:
//
//   cmake --preset sanitize && ninja -C build-sanitize fuzz_entries
//   SDL_VIDEODRIVER=offscreen ALSOFT_DRIVERS=null build-sanitize/bin/fuzz_entries 1000000
//
// A second number is the seed, for sharing a long run among several cores.
#include <cmath>

#include "data/tables/prefab_manager.h"
#include "disciples/body_manager.h"
#include "engine/figures/figure.h"
#include "engine/files/json.h"
#include "engine/testing/driver.h"
#include "modes/convention/rivals.h"
#include "modes/convention/xian_men_tier.h"
#include "mutator.h"
#include "services/score_reader.h"
#include "ui/kit/disciple_views.h"

namespace {

using namespace XianMenNetDataEx;

// Drives ChangeNumber and the choices in Entries. The fixed start makes runs repeat, and main
// reseeds it from the second argument before the first entry is drawn. The Mutator has a generator
// of its own.
std::mt19937 chance{2};

// Damage to the syntax rarely gets past the parser; an absurd number in a sound text does.
void ChangeNumber(std::string& text) {
  static const char* numbers[] = {"-1", "0",    "2",          "3",           "4",    "7",
                                  "11", "9999", "2147483647", "-2147483648", "3e38", "0.5"};
  // Starts at a random place, so that not just the first number is hit. The + 1 avoids a division
  // by zero for an empty text, and a start at the very end finds nothing.
  const size_t from = text.find_first_of("0123456789", chance() % (text.size() + 1));
  if (from == text.npos) return;
  // Replaces digits and points from there on, so a hit inside a number keeps its head: 120 entered
  // at the 2 and given 7 becomes 17. When the digits run to the end of the text, npos makes the
  // length huge and replace stops at the end.
  text.replace(from, text.find_first_not_of("0123456789.", from) - from, numbers[chance() % std::size(numbers)]);
}

// Builds sound entries once, in the constructor. Next copies one at random and hurts only the
// copy, so damage does not add up from entry to entry.
class Entries {
 public:
  Entries() {
    for (int i = 0; i < PrefabManager::specialHumans.Count(); ++i) {
      XianMenNetPlayerData sect = Rivals::Sect("青云宗", static_cast<uint64_t>(i), 900 * i);
      sect.characterNetDatas.resize(1 + static_cast<size_t>(i % 2));
      auto special = BodyManager::CreateSpecialHumanCharacterData(PrefabManager::specialHumans.NameAt(i), 0);
      special->skillNames[0]->enchantEffectList = {{"攻击", 9}};
      sect.characterNetDatas.push_back(GetCharacterNetData(*special));
      sound_.push_back(sect.GetDict());
    }
  }

  ScoreEntry Next() {
    static const double scores[] = {0, 18.5, -1, 1e300, NAN, INFINITY};
    // The shift by 0 to 39 bits spreads the ids from small ones to ones that need all 64 bits;
    // what is pushed beyond the top is dropped.
    ScoreEntry entry{uint64_t{chance()} << (chance() % 40), scores[chance() % std::size(scores)], "黄金_2",
                     sound_[chance() % sound_.size()]};
    auto& properties = entry.properties;
    const size_t at = chance() % properties.size();
    // Refers into the list, so erasing or appending can make it invalid; the cases that do so do
    // not touch it again.
    std::string& value = properties[at].second;
    // Of 16 outcomes, one each drops a property, hurts a property's name, hurts the tier and adds
    // members; five change numbers and seven damage the value as plain text.
    switch (chance() % 16) {
      case 0:
        properties.erase(properties.begin() + static_cast<ptrdiff_t>(at));
        break;
      case 1:
        properties[at].first = damage_.damaged(properties[at].first);
        break;
      case 2:
        entry.tierName = damage_.damaged(entry.tierName);
        break;
      case 3:
        // Adds up to 15 copies of the last property. The number in the name follows the growing
        // size: with six properties the first copy is characterNetDatas_3, the next
        // characterNetDatas_4.
        for (size_t i = 0, more = chance() % 16; i < more; ++i)
          properties.emplace_back(format("characterNetDatas_{0}", properties.size() - 3), properties.back().second);
        break;
      case 4:
      case 5:
      case 6:
      case 7:
      case 8:
        for (size_t changes = 1 + chance() % 4; changes > 0; --changes) ChangeNumber(value);
        break;
      default:
        value = damage_.damaged(value);
    }
    return entry;
  }

 private:
  std::vector<ScoreProperties> sound_;
  // This text is not handed out itself, as next is not called here; it is the stock from which
  // damaged splices pieces into names and values.
  Mutator damage_{
      R"({"talents":["灵力丧失","灵力丧失"],"bodyType":2,"BodyName":"饕餮","skillName":"默认攻击"}<color=red>)"};
};

// What was accepted must be fit to show and to fight, and pass again unchanged.
void Check(const XianMenNetPlayerData& sect, Figure& figure) {
  const auto require = [&](bool holds, const char* otherwise) {
    if (!holds) fault(otherwise, toJson(sect));
  };
  require(sect.characterNetDatas.size() <= Team::maxMembers, "too many members");
  require(characterCount(sect.玩家名字) <= ScoreReader::longestName, "a long name");
  // An empty optional compares less than 0, so a text that is no number fails here as well.
  require(parseInt(sect.score) >= 0 && parseInt(sect.战斗力) >= 0 && XianMenTier(sect.tier).Icon(), "no standing");
  ShowPortrait(figure, sect.宗门形象);

  const CharacterRecords fighters = ReadyToFight(sect.characterNetDatas);
  require(fighters.size() == sect.characterNetDatas.size(), "a member without a template");
  for (const auto& fighter : fighters) {
    ShowPortrait(figure, fighter->skinData);
    require(fighter->MaxHealth() > 0 && !fighter->stage.LevelStr().empty(), "unfit to fight");
    // NaN fails too, since the comparison is false for it.
    for (PropertyType type : CharacterData::growing) require(fighter->GetPropertyValue(type) < 1e10f, "too strong");
  }
  const ScoreProperties written = sect.GetDict();
  // Compares written forms, not the damaged entry: the first reading may change values, but from
  // then on they must stay as they are.
  const auto again = XianMenNetPlayerData::FromDict(written);
  require(again && again->GetDict() == written, "changed by writing and reading");
}

}  // namespace

// Frames left by exceptions fill the sanitizer's fake stack, and searching that takes nine tenths of the time.
extern "C" const char* __asan_default_options() { return "detect_stack_use_after_return=0"; }

int main(int count, char** arguments) {
  const int total = count > 1 ? std::atoi(arguments[1]) : 1'000'000;
  if (count > 2) chance.seed(static_cast<unsigned>(std::atoi(arguments[2])));
  Driver game({.scene = "仙门大会"});
  game.run(1);
  Figure& figure = *Object::create("portrait")->add<Figure>();
  // An error line logged while an entry is read or checked ends the run, even if the result would
  // pass the checks.
  const int listener = addLogListener([](const LogLine& line) {
    if (line.kind >= LogKind::Error) fault("an error line", line.text);
  });

  Entries entries;
  int accepted = 0;
  for (int tried = 0; tried < total; ++tried) {
    const auto sect = XianMenNetPlayerData::FromEntry(entries.Next());
    if (!sect) continue;
    ++accepted;
    Check(*sect, figure);
    if (accepted % 1000 == 0) game.frame(), game.takeLog();
  }
  removeLogListener(listener);
  std::printf("%d entries; accepted %d\n", total, accepted);
}
