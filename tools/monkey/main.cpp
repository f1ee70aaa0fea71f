// Taps about at random and tells what went wrong and which windows it reached. See docs/autoplay.md.
#include <cstdio>
#include <filesystem>

#include "buildings/halls/sect_guardian_stone.h"
#include "data/items/player_item_data.h"
#include "data/tables/prefab_manager.h"
#include "devtools/testing/grown_sect.h"
#include "disciples/character_data.h"
#include "disciples/relation_system.h"
#include "engine/base/device_clock.h"
#include "engine/base/stack.h"
#include "engine/draw/card.h"
#include "engine/testing/temp_folder.h"
#include "monkey.h"
#include "notices/archive_mission_action.h"
#include "sect/kingdom_manager.h"
#include "sect/sect_basilica_system.h"
#include "story/missions/mission_system.h"
#include "world/units/body.h"

namespace {

constexpr const char* usage = R"(monkey [options]
  --data FOLDER      starts from a copy of that game (a new one)
  --grown            starts from a sect with every feature open and full stores
  --minutes M        of game time (60)
  --seed S           of his chance and the game's (1)
  --hand KIND        quick, slow, sliding or trembling, all the time (now one, now another)
  --no-restarts      one long sitting, to see whether memory grows
  --late             windows wait for their pictures, as on a phone; then no seed repeats
  --pictures FOLDER  saves the screen at each finding
  --log FILE         the game's log, with every move
)";

// A tall screen of 9 to 19.5, as phones have.
constexpr IntVec2 screen{540, 1170};

// Turns the arguments into whims, or into nothing at the first unknown option or unfit value, upon
// which main prints the usage. An option with a value moves i past it, or the value would be read
// as the next option.
std::optional<Whims> Read(int count, char** arguments) {
  Whims whims;
  for (int i = 1; i < count; ++i) {
    const std::string_view option = arguments[i];
    const bool more = i + 1 < count;
    // Read ahead for the options that want a number. It is empty if the next argument is missing
    // or no number, and an empty optional is not greater than 0, so --minutes without a number is
    // refused. --seed 0 is accepted, as any number will do there.
    const std::optional<int64_t> number = more ? parseInt(arguments[i + 1]) : std::nullopt;
    // clang-format off
    if (option == "--grown") whims.grown = true;
    else if (option == "--no-restarts") whims.restarts = false;
    else if (option == "--late") Card::watchUnseen();
    else if (option == "--minutes" && number > 0) whims.minutes = static_cast<double>(*number), ++i;
    else if (option == "--seed" && number) whims.seed = static_cast<uint64_t>(*number), ++i;
    else if (option == "--hand" && more && enumNamed<Hand>(arguments[i + 1])) whims.hand = enumNamed<Hand>(arguments[++i]);
    else if (option == "--data" && more) whims.data = arguments[++i];
    else if (option == "--pictures" && more) whims.pictures = arguments[++i];
    else if (option == "--log" && more) whims.log = arguments[++i];
    else return std::nullopt;
    // clang-format on
  }
  // A copied game and a grown sect are two different beginnings, so only one may be asked for, and
  // the folder must exist before Begin copies it.
  if (!whims.data.empty() && (whims.grown || !std::filesystem::is_directory(whims.data))) return std::nullopt;
  return whims;
}

// Gives 20,000 of each player resource and 200 of each other good in these kinds.
void FillStores() {
  for (ItemType kind :
       {ItemType::生产材料, ItemType::稀有材料, ItemType::消耗品, ItemType::其他材料, ItemType::玩家资源})
    for (const ItemSO* item : PlayerItemData::itemSOCache(kind))
      PlayerItemData::AddCount(item->Name, kind == ItemType::玩家资源 ? 20'000 : 200);
  PlayerItemData::AddCount("灵石", 5'000'000);
  PlayerItemData::FlushItemBag();
  // Widens the bag by as many slots as are now in use: with 300 taken it gains 300, so the goods
  // added here cost the player no room. It must follow the adding, or the count would be too low.
  PlayerItemData::AddBagSlotMaxNum(PlayerItemData::slotUseNum());
  PlayerItemData::Save();
}

// Builds a sect far along, saves it, and starts the game anew from it. The order matters: the
// buildings must stand before the missions look at them, and the stores are filled last, just
// before the restart.
std::shared_ptr<Driver> Grow() {
  constexpr int level = KingdomManager::蓬莱岛解锁等级;
  const auto sect =
      std::make_shared<GrownSect>(SectPlan{.level = level, .disciples = 12, .screen = screen, .missions = true});
  // Builds only what the sect does not have yet, so nothing that GrownSect has set up is doubled.
  for (BuildType type : {BuildType::Special, BuildType::Functinal, BuildType::Factory, BuildType::AutoFactory})
    for (const std::string& name : PrefabManager::buildWithTypeDicCache(type))
      if (!sect->Find(name)) sect->Build(name);
  // Eight of the twelve disciples move up two stages each; the other four stay as they were made.
  for (int i = 0; i < 8; ++i)  // strong enough to see a victory
    for (int realms = 0; realms < 2; ++realms) sect->Disciple(i)->characterData()->stage.AddStageNum(false);
  SectGuardianStone::mOnSectLevel(level);  // the island
  SectBasilicaSystem::singleton()->GetTechNodeNodeData(科技树类型::宗门建设, "宗门管理")->currentLevel = 1;
  sect->run(1.1);  // the missions look at what stands already
  // Marks as collected what the building above has completed, so the run does not begin with a
  // heap of waiting rewards.
  for (const auto& mission : MissionSystem::singleton()->archiveMissionActions.Values())
    if (mission->isComplete()) mission->SetGetAward();
  const auto id = [&](int disciple) { return sect->Disciple(disciple)->characterData()->OnlyID; };
  // Their child is born at once.
  RelationSystem::singleton()->SetRelationType(id(0), id(1), RelationSystem::full, RelationType::伴侣);
  FillStores();
  sect->restart("Start");
  return sect;
}

// Chooses one of three beginnings: a grown sect, a copy of a given game, or, with the folder left
// empty, a new game. Playing on a copy leaves the player's own folder as it was.
std::shared_ptr<Driver> Begin(const Whims& whims, const std::string& folder) {
  if (whims.grown) return Grow();
  if (!whims.data.empty()) std::filesystem::copy(whims.data, folder, std::filesystem::copy_options::recursive);
  return std::make_shared<Driver>(DriverOptions{.scene = "Start", .data = folder + "/", .screen = screen});
}

// The order of the declarations matters, since they are destroyed in reverse: the monkey goes
// before the game it refers to, and the game before the folder it may still write to.
bool Run(const Whims& whims, const Say& say) {
  const TempFolder data;
  const std::shared_ptr<Driver> game = Begin(whims, data.folder);
  Monkey monkey(*game, whims, say);
  monkey.Play();
  monkey.Report();
  return monkey.FoundNothing();
}

}  // namespace

// Answers 0 when nothing was found, 1 for a finding or an exception, and 2 when the options are
// wrong or the log cannot be had.
int main(int count, char** arguments) {
  const std::optional<Whims> whims = Read(count, arguments);
  if (!whims) return std::fputs(usage, stderr), 2;
  if (!whims->pictures.empty()) std::filesystem::create_directories(whims->pictures);
  const Say say = DivertLog(whims->log);
  if (!say) return 2;

  // The generator and the clock are set before Run creates the game, so its start already depends
  // on them. The day moves on by 1 to 7: seed 8 gives 1 + 8 % 7 = 2 days, and seven seeds in a row
  // cover a week.
  sharedRandom().reseed(whims->seed);
  // The seed chooses the day of the week, too. A game that he takes over has its own past.
  setDeviceClock(
      (whims->data.empty() ? FirstMorning() : Date::now().date()).plusDays(static_cast<int>(1 + whims->seed % 7)));
  try {
    return Run(*whims, say) ? 0 : 1;
  } catch (const std::exception& error) {
    // An exception ends the run without a report, so its text and stack are told here.
    say(format("FAILED: {0}\n{1}", error.what(), stackOf(std::current_exception())));
    return 1;
  }
}
