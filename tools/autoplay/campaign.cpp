// The campaign: new ground in both difficulties until he is beaten, and sweeps with the stamina that is left.
#include "engine/text/text.h"
#include "fighter.h"
#include "modes/campaign/level_rules.h"
#include "modes/campaign/windows/main_map_select_canvas.h"
#include "modes/campaign/windows/world_map_ui_component.h"
#include "modes/campaign/windows/world_select_fight_canvas.h"
#include "modes/campaign/world_map.h"
#include "modes/hub/windows/quest_canvas.h"
#include "plans.h"

namespace {

constexpr int levelsInASitting = 6, defeatsInASitting = 2, sweepsInASitting = 12;

WorldSystem& Worlds() { return *WorldSystem::singleton(); }

// The map object alone is not enough: his figure and the mark of the present world's first level
// must be there too, as the next touches need them.
bool IsOnMap() {
  const auto map = WorldMapManager::singleton();
  return map && map->kingdomBody && map->FindHint(Worlds().NowWorldId, 1);
}

// A level without a row in the table counts as one he cannot afford.
bool HasStaminaFor(难度 difficulty, LevelPlace place) {
  const WorldLevelConfig* row = WorldSystem::GetWorldLevelConfig(difficulty, place);
  return row && Worlds().CheckTiLi(row->xingDongLiCount);
}

// A hard level waits for its normal one.
std::optional<LevelPlace> NewGround(难度 difficulty) {
  const LevelPlace next = Worlds().GetLastLevel(difficulty);
  if (next == Worlds().GetLastCompletedLevel(difficulty) || !HasStaminaFor(difficulty, next)) return std::nullopt;
  // If normal is won up to 2-5, hard 2-5 may be fought but hard 2-6 waits.
  if (difficulty == 难度::困难 && next > Worlds().GetLastCompletedLevel(难度::普通)) return std::nullopt;
  return next;
}

}  // namespace

// The order matters: new normal levels come first, as hard ones depend on them, and only what
// stamina remains goes into sweeps.
void Fighter::Campaign() {
  if (!IsOpen(Mode::下山历练) || !Worlds().CheckTiLi(-1) || !OpenDoor(QuestType::下山历练)) return;
  Advance(难度::普通);
  if (IsOpen(Mode::困难历练)) Advance(难度::困难);
  SpendStamina();
}

void Fighter::Advance(难度 difficulty) {
  // A lost level is still the next one, so he tries it again. The second defeat of the sitting
  // ends it, even with a win in between.
  for (int fights = 0, defeats = 0; fights < Rounds(levelsInASitting) && defeats < defeatsInASitting; ++fights) {
    const std::optional<LevelPlace> place = NewGround(difficulty);
    const Outcome outcome = place ? FightLevel(difficulty, *place) : Outcome::Missed;
    if (outcome == Outcome::Missed) return;
    defeats += outcome == Outcome::Lost;
  }
}

// On the last level that he has won: swept while he has talismans, else fought once.
void Fighter::SpendStamina() {
  const LevelPlace place = Worlds().GetLastCompletedLevel(难度::普通);
  for (int sweeps = 0; sweeps < Rounds(sweepsInASitting) && HasStaminaFor(难度::普通, place); ++sweeps) {
    // Without a talisman there is one fight at most, and none when he is hurried; its result
    // changes nothing, and he stops either way.
    if (Plans::Held("替身战斗符") == 0) return void(hurried || FightLevel(难度::普通, place) == Outcome::Won);
    if (!OpenLevel(难度::普通, place) || !Sweep(Mode::下山历练) || !Press("BackTrainingOnClick")) return;
  }
}

Fighter::Outcome Fighter::FightLevel(难度 difficulty, LevelPlace place) {
  if (!OpenLevel(difficulty, place) || !SetOut()) return Outcome::Missed;
  const Mode mode = difficulty == 难度::普通 ? Mode::下山历练 : Mode::困难历练;
  const Outcome outcome = Fight(mode, format("{0}-{1}", place.worldId, place.level));
  // If he cannot get back to the map the fight counts as missed, whatever its result, and that
  // stops the caller from going on.
  if (!Press("BackTrainingOnClick") || !WaitFor(IsOnMap, 20)) return Outcome::Missed;
  Acknowledge();
  OpenStarChests();
  return outcome;
}

bool Fighter::OpenLevel(难度 difficulty, LevelPlace place) {
  if (!TravelTo(difficulty, place.worldId)) return false;
  const WorldMapManager& map = *WorldMapManager::singleton();
  // The story that follows the level before may be due, and it has its own mark on the map. It is
  // dealt with before the level itself is touched.
  if (const auto story = LevelRules::DueSpecialPlot({place.worldId, place.level - 1})) {
    if (!Touch(*map.specialHintParent->find(*story))) return false;
    Acknowledge();
  }
  auto* sheet = Touch(map.FindHint(place.worldId, place.level)->object()) ? Shown<WorldSelectFightCanvas>() : nullptr;
  return sheet && Press(sheet->startBtn);
}

// Afterwards he stands on that map, and no window is open.
bool Fighter::TravelTo(难度 difficulty, int world) {
  // Closing one window may bring up the next. So he goes on while there is a window he can leave,
  // and when there is none he waits 1.5 s for something to confirm before he takes the map as
  // reached.
  const auto arrive = [this] {
    if (!WaitFor(IsOnMap, 20)) return Miss("the world's map");
    do Acknowledge();
    while (TopWindow() ? Leave(*TopWindow()) : WaitFor([this] { return Confirm(); }, 1.5));  // the story's next reward
    return true;
  };
  if (!arrive()) return false;
  if (Worlds().NowDifficulty() == difficulty && Worlds().NowWorldId == world) return true;

  auto* atlas = Open<MainMapSelectCanvas>("MainCanvas.打开世界地图");
  const bool hard = difficulty == 难度::困难;
  if (!atlas || !Press(hard ? atlas->difficultBtn : atlas->defaultBtn)) return false;
  Wait(2);  // it scrolls to where he is
  // Worlds count from 1 and the list from 0, so world 3 is entry 2.
  return Press((hard ? atlas->difficultMaps : atlas->defaultMaps).at(static_cast<size_t>(world - 1))) && arrive();
}

void Fighter::OpenStarChests() {
  const auto plate = WorldMapUIComponent::singleton();
  if (!plate) return;
  // Each of the three star marks has its own chest, and only one whose 领取/未领取 picture is active
  // gets pressed.
  for (const Ref<Text>& mark : {plate->oneThirdsText, plate->twoThirdsText, plate->allText})
    if (const Object* chest = mark->object().find("领取/未领取"); chest->active() && Press(chest)) Acknowledge();
}
