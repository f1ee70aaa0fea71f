// A day's fights in every mode that is open.
#include "disciples/character_data.h"
#include "economy/events/windows/active_canvas.h"
#include "engine/ui/image.h"
#include "engine/world/scenes.h"
#include "modes/campaign/level_rules.h"
#include "modes/campaign/windows/world_select_fight_canvas.h"
#include "modes/campaign/world_map.h"
#include "modes/campaign/world_system.h"
#include "modes/convention/windows/battle_canvases.h"
#include "modes/convention/windows/select_panel.h"
#include "modes/convention/windows/xian_men_canvas.h"
#include "modes/hub/windows/quest_canvas.h"
#include "modes/nian/windows/nian_shou_canvas.h"
#include "modes/realm/process.h"
#include "modes/realm/realm_map.h"
#include "modes/realm/windows/mi_jin_canvas.h"
#include "modes/realm/windows/relic_canvases.h"
#include "modes/tower/windows/tower_canvases.h"
#include "modes/training/skill_training_quest_system.h"
#include "modes/training/windows/training_canvases.h"
#include "plans.h"
#include "sect/kingdom_manager.h"
#include "story/dialog/dialog_canvas.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/battle/team_select_canvas.h"
#include "veteran.h"

using namespace Plans;

// ---- any fight ------------------------------------------------------------------------------------------------------

bool Veteran::OpenDoor(QuestType door) {
  // The hub's button belongs to the main map, so he goes there first. True means that the door was
  // pressed; waiting for the window or scene behind it is left to the caller.
  GoHome();
  auto* hub = Press("MainCanvas.QuestBtnOnClick") ? Shown<QuestCanvas>() : nullptr;
  // The number of the door is used as the index of its unit, so the hub's units must stand in the
  // order of QuestType.
  return hub && Press(hub->units[static_cast<int>(door)]->frame);
}

// A start that is refused leaves the team window on top. That is why its going away, and not the
// press, counts as success.
bool Veteran::SetOut() {
  return Shown<TeamSelectCanvas>() && Press("TeamSelectCanvas.快速编队按钮OnClick") &&
         Press("TeamSelectCanvas.StartBattleOnCLick") &&
         (WaitFor([] { return TopWindow() != TeamSelectCanvas::singleton().get(); }) ||
          Miss("a start that is accepted"));
}

bool Veteran::Fight(const std::string& mode) {
  // Unscaled time, because the battle is set to run faster below; the limit is half an hour of
  // 1800 real seconds.
  const double began = Time::unscaled();
  for (;; Wait(0.6, 0.1)) {
    if (Time::unscaled() - began > 30 * 60)
      throw Failure(format("a fight of the {0} does not end: {1}", mode, Whereabouts()));
    const std::string window = TopWindow() ? TopWindow()->object().name : "";
    // Any window with Victory or Defeat in its name ends the fight, so a new mode works here if
    // its windows are named alike.
    if (const bool won = window.find("Victory") != window.npos; won || window.find("Defeat") != window.npos) {
      // Indexing makes the mode's entry at its first result. Realm and YearBeast test for that
      // entry to know whether they have been there before.
      ++(won ? fights_[mode].won : fights_[mode].lost);
      logDebug("fight: {0} {1} in {2} s", mode, won ? "won" : "lost", toInt(Time::unscaled() - began));
      Wait(1.5);
      return won;
    }
    // Speech goes before the battle window, and whatever else is on top, or nothing, gets a try at
    // confirming.
    if (DialogCanvas::IsSpeaking()) {
      Answer();
    } else if (window == "TeamBattleCanvas") {
      if (!findInScene<TeamBattleCanvas>()->doubleScale) TapButton("TeamBattleCanvas.ScaleOnClick");
    } else {
      Confirm();
    }
    // Checked in each round and beside the other cases, since a realm asks for choices between its
    // battles.
    if (MiJinGameProcess::singleton()) ChooseInRealm();
  }
}

// ---- the campaign ---------------------------------------------------------------------------------------------------

// From the map of its world back to that map.
bool Veteran::FightLevel(int world, int level, bool& won) {
  // The return value tells whether he is back on the map, not whether he won; that goes into won,
  // which stays untouched when no fight took place.
  const auto onMap = [] { return WorldMapManager::singleton() && WorldMapManager::singleton()->kingdomBody; };
  if (!WaitFor(onMap, 20)) return Miss("the world's map");
  Acknowledge();
  if (WorldSystem::singleton()->NowWorldId != world) return false;
  // A plot is looked up under the level before: ahead of 2-4 he asks for 2-3, and touches its mark
  // first.
  if (const auto point = LevelRules::DueSpecialPlot({world, level - 1})) {
    if (!Touch(*WorldMapManager::singleton()->specialHintParent->find(*point))) return false;
    Acknowledge();
  }
  auto* sheet =
      Touch(WorldMapManager::singleton()->FindHint(world, level)->object()) ? Shown<WorldSelectFightCanvas>() : nullptr;
  if (!sheet || !Press(sheet->startBtn) || !SetOut()) return false;
  logDebug("level {0}-{1}", world, level);
  won = Fight("campaign");
  return Press("BackTrainingOnClick");
}

// New ground until he loses; what stamina is left goes to the last level that he has won.
void Veteran::Campaign() {
  WorldSystem& campaign = *WorldSystem::singleton();
  const auto rested = [&] { return campaign.CheckTiLi(-1); };
  if (!rested() || !OpenDoor(QuestType::下山历练)) return;
  // With gifts one fight is enough for the day, else seven at most, as long as there is stamina.
  const int fights = wishes_.gifts ? 1 : 7;
  bool beaten = false;
  for (int i = 0; i < fights && rested(); ++i) {
    // Before a defeat this is the furthest level, afterwards the last one won. Losing at 1-5 sends
    // him back to 1-4 for the remaining fights.
    const LevelPlace place = beaten ? campaign.GetLastCompletedLevel(难度::普通) : campaign.GetLastLevel(难度::普通);
    bool won = false;
    // The exchange runs just after a loss: the first one sets beaten and lets the loop go on, the
    // second finds it set and ends the errand. A level below 1 means there is none to fight.
    if (place.level < 1 || !FightLevel(place.worldId, place.level, won) || (!won && std::exchange(beaten, true)))
      return;
  }
}

// ---- the challenges -------------------------------------------------------------------------------------------------

// The highest level, and after a defeat the one below.
void Veteran::Training() {
  if (Level() < KingdomManager::功法试炼解锁等级) return;
  for (int tries = 0, below = 0; tries < 5 && SkillTrainingQuestSystem::AttemptsLeft() > 0; ++tries) {
    // With gifts the first try is free of conditions, further ones need a mission that asks for
    // them.
    if (wishes_.gifts && tries > 0 && !IsAsked(ActionEnum::功法历练)) return;
    auto* masters = OpenDoor(QuestType::功法特训) ? Shown<SkillTrainingCanvas>() : nullptr;
    if (!masters || !Press(masters->getBelow<SkillTrainingUnit>()->getBelow<Button>())) return;
    auto* levels = Shown<SkillTrainingOpenCanvas>();
    if (!levels) return;
    // The number of rows is the highest level. With 6 rows he tries 6, after a defeat 5; a victory
    // leaves the level as it is.
    const int level = levels->_units.ShowCount() - below;
    for (auto* row : levels->object().allBelow<SkillTrainingOpenCanvas::Row>())
      if (row->level == level && !Press(row->object().find("出战"))) return;
    if (level < 1 || !SetOut()) return;
    // Adds one for a defeat and nothing for a victory.
    below += !Fight("training");
    Press("BackMenuOnClick");
  }
}

void Veteran::Convention() {
  // The door comes last in the test, so that he does not walk there without a token.
  if (Level() < KingdomManager::仙门大会解锁等级 || Held("比武令") < 1 || !OpenDoor(QuestType::仙门大会)) return;
  WaitFor([] { return XianMenCanvas::singleton() && findInScene<XianMenPlayerSelectUnit>(); }, 20);
  Acknowledge();
  // This first start just settles the team and leads back to the list of opponents; the fight has
  // a button of its own further down.
  if (Press("XianMenCanvas.SelectTeam") && SetOut() && Shown<XianMenCanvas>()) {
    const auto rows = XianMenCanvas::singleton()->object().allBelow<XianMenPlayerSelectUnit>();
    // An opponent with neither the mark of a victory nor that of a defeat has not been met yet.
    const auto fresh =
        std::ranges::find_if(rows, [](auto* row) { return !row->胜利->active() && !row->失败->active(); });
    auto* meeting =
        fresh != rows.end() && Press("OnClick", &(*fresh)->object()) ? Shown<XianMenStartBattleCanvas>() : nullptr;
    if (meeting && Press(meeting->startBattleBtn)) {
      Fight("convention");
      Acknowledge();
      if (Press("BackMenuOnClick")) return;
    }
  }
  // Reached whenever the fight or the way back from it fell through, so that he does not stay in
  // the convention's scene.
  Press("XianMenDownBtnPanel.BackMainMap");
}

void Veteran::Tower() {
  if (Level() < KingdomManager::修行之塔解锁等级) return;
  for (int floors = 0; floors < (wishes_.gifts ? 1 : 2); ++floors) {
    auto* towers = OpenDoor(QuestType::修行之塔) ? Shown<StupasTowerCanvas>() : nullptr;
    if (!towers) return;
    const auto all = towers->object().allBelow<StupasTowerUnit>();
    const auto open = std::ranges::find_if(all, [](auto* tower) { return tower->开放中->active(); });
    auto* tower = open != all.end() && Press((*open)->btn) ? Shown<StupasTowerDetailCanvas>() : nullptr;
    if (!tower || !Press(tower->挑战按钮)) return;
    Acknowledge();
    // The same window on top means that no team was asked for. The floor still counts towards his
    // one or two.
    if (TopWindow() == tower) continue;  // it was a floor of chests
    if (!SetOut()) return;
    const bool won = Fight("tower");
    // The button back is pressed after a defeat too; the loss is looked at afterwards and ends the
    // climb.
    if (!Press("BackMenuOnClick") || !won) return;
  }
}

// It takes long, so he goes every fourth day.
void Veteran::Realm() {
  // The first visit may fall on any day. Once a result is noted, he goes on days divisible by
  // four.
  if (Level() < KingdomManager::秘境解锁等级 || (fights_.contains("realm") && Day() % 4 != 0)) return;
  auto* gate = OpenDoor(QuestType::秘境探险) ? Shown<MiJinCanvas>() : nullptr;
  if (!gate) return;
  // Nobody may enter who is above its difficulty, which begins at 结丹期.
  const int difficulty =
      std::clamp(static_cast<int>(Favourites().back()->stage.stageNum) - static_cast<int>(境界::结丹期), 0, 7);
  // The last favourite's realm sets the difficulty, held between 0 and 7: two realms above 结丹期
  // give 2, and so the third price.
  const int price = MiJinCanvas::秘境难度价格.at(static_cast<size_t>(difficulty));
  // The window's difficulty is known by its price, so he raises it until that price is reached.
  // This needs prices that grow with the difficulty.
  while (gate->小秘境灵石入场价格() < price)
    if (!Press("小秘境难度增加BtnOnClick")) return;
  if (!Affords({"灵石", gate->小秘境灵石入场价格()}) || !Press("小秘境灵石进入按钮OnClick") || !SetOut()) return;
  Fight("realm");
  Press("CloseOnClick");
}

// Call this just while a realm is running: the second branch uses its process without a test. When
// neither cards nor ways are up, nothing is done and Fight looks again.
void Veteran::ChooseInRealm() {
  if (const auto cards = MiJinEffectChooseCanvas::singleton(); cards && TopWindow() == cards.get()) {
    if (Press(cards->units.at(0)->clickBtn)) Press(cards->chooseBtn);
  } else if (MiJinGameProcess::singleton()->Is(MijinProcessState::SelectWay)) {
    const auto ways = allInScene<WayBtn>();
    // The way is left to his own chance. The list may still be empty while the scene is being
    // built, and then there is nothing to draw from.
    if (!ways.empty()) Touch(ways[static_cast<size_t>(chance_.next(static_cast<int>(ways.size())))]->object());
  }
}

void Veteran::YearBeast() {
  if (fights_.contains("year beast") && Day() % 3 != 0) return;
  auto* list = Press("MainCanvas.ActivePanelOnClick") ? Shown<ActiveCanvas>() : nullptr;
  // The beast has a scene of its own to load, hence 20 seconds instead of the usual three.
  if (!list || !Press("ActiveCanvasUnitUI.OnClick") || !Shown<NianShouCanvas>(20)) return;
  if (Press("NianShouCanvas.点击开始按钮") && SetOut()) {
    Fight("year beast");
    if (Press("NianShouVictoryCanvas.BackMenuOnClick")) return;
  }
  // The way out when the fight did not start, or when the button of the victory window did not
  // come.
  Press("NianShouCanvas.BackMainMap");
}
