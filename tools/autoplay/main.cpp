// Plays a new game by taps and tells when each level of the guardian stone was reached. See docs/autoplay.md.
#include <cstdio>
#include <filesystem>

#include "devtools/testing/grown_sect.h"
#include "disciples/character_data.h"
#include "engine/base/stack.h"
#include "engine/files/files.h"
#include "modes/campaign/world_system.h"
#include "sect/kingdom_manager.h"
#include "veteran.h"
#include "world/units/body.h"

namespace {

// Printed with exit code 2 when Read refuses the arguments. Options, limits and kinds are checked
// there, so a change in one place needs the other: the level, for instance, is accepted from 2 to
// 20.
constexpr const char* usage = R"(autoplay [options]
  --level N          up to this level of the guardian stone (10)
  --seed S           of the game's chance and of the kills (1)
  --keep FOLDER      leaves the data there, for ./play --data FOLDER; goes on with a game that he left there
  --pictures FOLDER  saves each window and scene once, and names the windows that he did not see
  --screen WxH       in pixels (1080x1920)
  --hand KIND        slow, sliding or trembling: taps as people do
  --kills            lets the game die at random moments
  --gifts            gives him what he would have to wait for
  --fights           only a day's fights in each mode: in the kept folder, else in a sect that is grown to the level
  --log FILE         the game's log, with every tap
)";

std::optional<Wishes> Read(int count, char** arguments) {
  Wishes wishes;
  // Flags are matched first and take one argument. For all other options i moves on to the value,
  // and a missing one gives none. In "--kills --seed 7" the flag is at 1 and the seed at 2; i
  // becomes 3, short of the count of 4, and 7 is read.
  for (int i = 1; i < count; ++i) {
    const std::string_view option = arguments[i];
    const char* value = i + 1 < count ? arguments[i + 1] : "";
    // Parsed before it is known whether the option wants a number. An unreadable one stays empty,
    // which fails the tests below, so the whole command is refused.
    const std::optional<int64_t> number = parseInt(value);
    IntVec2 screen;
    std::sscanf(value, "%dx%d", &screen.x, &screen.y);
    // clang-format off
    if (option == "--kills") wishes.kills = true;
    else if (option == "--gifts") wishes.gifts = true;
    else if (option == "--fights") wishes.fights = true;
    else if (++i == count) return std::nullopt;
    else if (option == "--level" && number >= 2 && number <= 20) wishes.level = static_cast<int>(*number);
    else if (option == "--seed" && number) wishes.seed = static_cast<uint64_t>(*number);
    else if (option == "--keep") wishes.keep = std::string(value) + "/";
    else if (option == "--pictures") wishes.pictures = value;
    else if (option == "--screen" && screen.x > 0 && screen.y > 0) wishes.screen = screen;
    else if (option == "--hand" && enumNamed<Hand>(value)) wishes.hand = *enumNamed<Hand>(value);
    else if (option == "--log") wishes.log = value;
    else return std::nullopt;
    // clang-format on
  }
  return wishes;
}

// Five disciples without books are as far as its level allows, and the campaign is won up to where the hard one opens.
std::shared_ptr<Driver> GrowSect(int level, IntVec2 screen) {
  const auto sect = std::make_shared<GrownSect>(
      SectPlan{.level = level,
               .disciples = 5,
               .items = {{"灵石", 200'000}, {"替身战斗符", 2}, {"比武令", 10}, {"挑战令", 100}},
               .screen = screen});
  // The stage is changed in place. Each disciple first climbs to the realm that the sect's level
  // allows, and then gets the levels missing to that realm's top: at level 1 of 10 he gains 9.
  for (int i = 0; i < 5; ++i) {
    Stage& stage = sect->Disciple(i)->characterData()->stage;
    while (static_cast<int>(stage.stageNum) < KingdomManager::singleton()->王国限制等级()) stage.AddStageNum(false);
    stage.AddLevel(stage.currentStageMaxLevel() - stage.level);
  }
  WorldSystem& campaign = *WorldSystem::singleton();
  // Starts at 1-1 and records each normal level as reached and won with one star. The test comes
  // before each step, so the walk stops as soon as the hard campaign is open.
  for (LevelPlace place{1, 1}; !campaign.CheckIsOpenHard(); place = WorldSystem::GetNextLevel(难度::普通, place)) {
    campaign.esData.UpdateNowLevel(难度::普通, place.worldId, place.level);
    campaign.esData.UpdateStar(难度::普通, place.worldId, place.level, 1);
  }
  return sect;
}

// A grown sect is made just for fights without a kept folder. With a folder the saved game is
// opened, and the level does not shape it.
std::shared_ptr<Driver> Start(const Wishes& wishes) {
  if (wishes.fights && wishes.keep.empty()) return GrowSect(wishes.level, wishes.screen);
  return std::make_shared<Driver>(DriverOptions{.scene = "Start", .data = wishes.keep, .screen = wishes.screen});
}

}  // namespace

int main(int count, char** arguments) {
  const std::optional<Wishes> wishes = Read(count, arguments);
  if (!wishes) return std::fputs(usage, stderr), 2;
  for (const std::string& folder : {wishes->keep, wishes->pictures})
    if (!folder.empty()) std::filesystem::create_directories(folder);
  // The folder must exist before it is claimed, hence the order. The claim keeps two running
  // copies from writing to the same data.
  if (!wishes->keep.empty() && !Files::claim(wishes->keep)) {
    std::fprintf(stderr, "autoplay: another copy of the game is using %s\n", wishes->keep.c_str());
    return 2;
  }
  const Say say = DivertLog(wishes->log);
  if (!say) return 2;

  // Seed and clock are set before the game is made, so that chance drawn while it starts already
  // follows the seed.
  sharedRandom().reseed(wishes->seed);
  Veteran::SetClockFor(*wishes);
  const std::shared_ptr<Driver> game = Start(*wishes);
  game->hand = wishes->hand;
  Veteran veteran(*game, *wishes, say);
  std::string failure;
  // Failure derives from std::exception, so it has to be caught first: it carries its own words,
  // while an unexpected exception is told with its stack.
  try {
    wishes->fights ? veteran.PlayModes() : veteran.Play();
  } catch (const Failure& found) {
    failure = found.what();
  } catch (const std::exception& error) {
    failure = error.what() + ("\n" + stackOf(std::current_exception()));
  }
  // Taken while the game still stands as it was when the run broke off. An empty text means
  // success here and in the exit code, which is 1 for a failed run.
  if (!failure.empty() && !wishes->pictures.empty()) game->picture(wishes->pictures + "/failure.png");
  say(veteran.Summary());
  if (!failure.empty()) say("FAILED: " + failure);
  return failure.empty() ? 0 : 1;
}
