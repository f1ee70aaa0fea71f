// Training, convention, tower, secret realm and year beast: what a player does there in a day.
#include "data/saves/player_daily_system.h"
#include "disciples/body_manager_es.h"
#include "disciples/character_data.h"
#include "disciples/character_data_order_by.h"
#include "economy/events/windows/active_canvas.h"
#include "engine/text/text.h"
#include "engine/ui/image.h"
#include "fighter.h"
#include "modes/convention/windows/battle_canvases.h"
#include "modes/convention/windows/select_panel.h"
#include "modes/convention/windows/xian_men_canvas.h"
#include "modes/convention/xian_men_da_hui_manager.h"
#include "modes/hub/windows/quest_canvas.h"
#include "modes/nian/nian_shou_map_manager.h"
#include "modes/nian/windows/nian_shou_canvas.h"
#include "modes/realm/process.h"
#include "modes/realm/realm_map.h"
#include "modes/realm/relics/relic.h"
#include "modes/realm/windows/mi_jin_canvas.h"
#include "modes/realm/windows/relic_canvases.h"
#include "modes/tower/stupas_tower_map_manager.h"
#include "modes/tower/windows/tower_canvases.h"
#include "modes/training/skill_training_quest_system.h"
#include "modes/training/windows/training_canvases.h"
#include "plans.h"
#include "world/units/body.h"

using namespace Plans;

namespace {

constexpr int trainingsInADay = 5, duelsInADay = 10, floorsInADay = 12;

// Counted from the highest floor he has cleared: with 7 cleared, 1 gives floor 8, the next to
// take, and 0 gives floor 7 itself.
StupasConfigData FloorOf(const StupasTowerDetailCanvas& tower, int aboveCleared) {
  const std::string& name = tower.config.title;
  return StupasConfigData::GetConfig(name, StupasTowerMapManager::CurrentLevel(name) + aboveCleared);
}

// Read from what the row shows; a text that is not a number counts as 0.
int64_t PowerOf(const XianMenPlayerSelectUnit* row) {
  return parseInt(std::string(row->玩家战力Text->text)).value_or(0);
}

// The weakest whom he has not met yet.
XianMenPlayerSelectUnit* NextOpponent() {
  // A row that shows a win or a loss has been fought already. Null means that nobody is left or
  // the list is not there yet, so this also serves as the condition to wait for.
  auto rows = allInScene<XianMenPlayerSelectUnit>();
  std::erase_if(rows, [](auto* row) { return row->胜利->active() || row->失败->active(); });
  return rows.empty() ? nullptr : std::ranges::min(rows, {}, PowerOf);
}

bool IsDaunting(const XianMenPlayerSelectUnit* row) {
  // More than a tenth above his own team: with 1000, an opponent of 1100 is still acceptable and
  // one of 1101 is not.
  return PowerOf(row) > XianMenNetDataEx::CombatPower(XianMenDaHuiManager::GetChooseTeam()) * 11 / 10;
}

// Its enemies are of that realm, and nobody above it may enter: he goes by the middle one of his five.
int FittingDifficulty() {
  const auto all = CharacterDataOrderBy::Sort(BodyManagerES::singleton()->AllCharacterData(false), 排序类型::战力);
  // The third in order of power, or the last one when he has fewer than three.
  const 境界 realm = all.at(std::min<size_t>(2, all.size() - 1))->stage.stageNum;
  // 结丹期 is difficulty 0 and each realm above it adds one; lower realms are held at 0 as well.
  return std::max(static_cast<int>(realm) - static_cast<int>(境界::结丹期), 0);
}

// Only fights give the relics that the last boss asks for; a rest when the team needs one.
int AppealOf(const WayBtn* way) {
  using enum MiJinRoomType;
  const MiJinGameProcess& run = *MiJinGameProcess::singleton();
  const auto& offered = run.data()->rooms.at(static_cast<size_t>(run.currentRoomIndex())).types;
  const auto wounded = [](const Ref<Body>& body) { return body && body->CurrentHealth() < body->MaxHealth() / 2; };
  // Two of the team below half their health are enough to turn the order round.
  const bool weary = std::ranges::count_if(run.playerBodies, wounded) >= 2;
  // The place in the list is the score, worst first. A fit team gives a resting place 0 and the
  // boss 4; a weary one gives the boss 0 and the rest 4.
  const auto order = weary ? std::array{Boss战, 精英战斗, 奖励房, 战斗房间, 休息点}
                           : std::array{休息点, 奖励房, 战斗房间, 精英战斗, Boss战};
  return static_cast<int>(std::ranges::find(order, offered.at(static_cast<size_t>(way->index))) - order.begin());
}

int GradeOf(const Ref<MiJinEffectUnit>& card) {
  const MiJinEffect* relic = nullptr;
  // A card that is hidden or names no known relic gets -1, so a readable one is preferred to it.
  if (!card->effective() || !MijinEffectEx::TryGetEffect(std::string(card->名字->text), relic)) return -1;
  return static_cast<int>(relic->遗物品阶);
}

}  // namespace

// ---- training -------------------------------------------------------------------------------------------------------

// Upwards until he is beaten; the attempts that are left go to the level below.
void Fighter::Training() {
  if (!IsOpen(Mode::功法特训)) return;
  // Each defeat lowers the level by one more, so after two he trains two below his highest. He
  // starts from home every time, and in a hurry trains only once unless a task asks for more.
  for (int tries = 0, below = 0; tries < trainingsInADay && SkillTrainingQuestSystem::AttemptsLeft() > 0; ++tries) {
    GoHome();
    if (hurried && tries > 0 && !IsAsked(ActionEnum::功法历练)) return;
    const Outcome outcome = Train(below);
    if (outcome == Outcome::Missed || !Press("BackMenuOnClick")) return;
    below += outcome == Outcome::Lost;
  }
}

Fighter::Outcome Fighter::Train(int belowHighest) {
  auto* masters = OpenDoor(QuestType::功法特训) ? Shown<SkillTrainingCanvas>() : nullptr;
  if (!masters) return Outcome::Missed;
  const SkillTrainingUnit& master = *masters->_units[0];
  const std::string name(master.bodyNameText->text);
  // With level 7 as his current one and one defeat, he picks 6; level 1 is the floor.
  const int level = std::max(SkillTrainingQuestSystem::singleton()->GetCurrentLevel(name) - belowHighest, 1);
  auto* levels = Open<SkillTrainingOpenCanvas>(master.getBelow<Button>());
  if (!levels || !Press(levels->_units[level - 1]->object().find("出战"))) return Outcome::Missed;
  // A level below the last one shown can be swept with a talisman, which counts as won. The last
  // one, or any level without a talisman, has to be fought.
  if (level < levels->_units.ShowCount() && Held("替身战斗符") > 0)
    return Sweep(Mode::功法特训) ? Outcome::Won : Outcome::Missed;
  return SetOut() ? Fight(Mode::功法特训, format("{0} {1}", name, level)) : Outcome::Missed;
}

// ---- the convention -------------------------------------------------------------------------------------------------

bool Fighter::EnterConvention() {
  if (!IsOpen(Mode::仙门大会) || !OpenDoor(QuestType::仙门大会) || !WaitFor(OnTop<XianMenCanvas>, 30)) return false;
  return Acknowledge(), true;
}

// When only the much stronger are left he asks for a new list, and when he may not, goes home.
void Fighter::Convention() {
  if (Held("比武令") < 1 || !EnterConvention()) return;
  // Used again after each duel and each new list: it waits until there is somebody to challenge,
  // which the code after it takes for granted.
  const auto inLobby = [this] {
    if (!WaitFor(NextOpponent, 30)) return Miss("an opponent");
    return Acknowledge(), true;  // what a new tier brings
  };
  if (inLobby() && Press("XianMenCanvas.SelectTeam") && SetOut())
    for (int duels = 0; duels < Rounds(duelsInADay) && Held("比武令") > 0; ++duels) {
      // If the new list cannot be had, the press fails and he goes on with the old one. The loop
      // ends here only when the list was renewed but no opponent turned up.
      if (IsDaunting(NextOpponent()) && Press("XianMenPlayerSelectPanel.FreshNetData") && !inLobby()) break;
      // The first duel is fought even against a much stronger opponent; from the second on he
      // would rather stop.
      if (duels > 0 && IsDaunting(NextOpponent())) break;
      if (Duel() == Outcome::Missed || !Press("YesOnClick") || !inLobby()) break;
    }
  Press("XianMenDownBtnPanel.BackMainMap");
}

Fighter::Outcome Fighter::Duel() {
  auto* lobby = Shown<XianMenCanvas>();
  // Every row has the same button, so the opponent's own object tells which one is meant.
  auto* meeting = lobby ? Open<XianMenStartBattleCanvas>("OnClick", &NextOpponent()->object()) : nullptr;
  if (!meeting) return Outcome::Missed;
  // Put together while the meeting window is open, as both powers are read from it before the
  // fight starts.
  const std::string pairing = format("at {0} points, power {1} against {2}", lobby->score,
                                     std::string(meeting->me战斗力->text), std::string(meeting->next战斗力->text));
  if (!Press(meeting->startBattleBtn)) return Outcome::Missed;
  const Outcome outcome = Fight(Mode::仙门大会, pairing);
  Acknowledge();
  return outcome;
}

// ---- the tower ------------------------------------------------------------------------------------------------------

void Fighter::Tower() {
  if (!IsOpen(Mode::修行之塔)) return;
  // The way back is pressed before a defeat ends the climb, so he leaves the result page after a
  // lost fight too. After a miss there is nothing to press.
  for (int fights = 0; fights < Rounds(floorsInADay); ++fights)
    if (const Outcome outcome = Climb();
        outcome == Outcome::Missed || !Press("BackMenuOnClick") || outcome == Outcome::Lost)
      return;
}

// In the first tower that is open: past the chests to the next fight.
Fighter::Outcome Fighter::Climb() {
  auto* towers = OpenDoor(QuestType::修行之塔) ? Shown<StupasTowerCanvas>() : nullptr;
  if (!towers) return Outcome::Missed;
  const auto all = towers->object().allBelow<StupasTowerUnit>();
  const auto open = std::ranges::find_if(all, [](auto* tower) { return tower->开放中->active(); });
  auto* tower = open != all.end() ? Open<StupasTowerDetailCanvas>((*open)->btn) : nullptr;
  while (tower) {
    // Worked out afresh each time round, because opening a chest moves him up a floor. The loop
    // ends at the top of the tower, when he cannot pay, or when the button does not respond.
    const StupasConfigData floor = FloorOf(*tower, 1);
    if (floor.level > StupasTowerMapManager::MaxLevel() || !Affords(floor.CostOf(true)) || !Press(tower->挑战按钮))
      break;
    if (!floor.是否为奖励层)
      return SetOut() ? Fight(Mode::修行之塔, format("{0} {1}", floor.towerName, floor.level)) : Outcome::Missed;
    Acknowledge();
    if (Press(tower->挑战按钮)) Acknowledge();  // the second chest is free
    // The cleared floor must have caught up with the chest's. Otherwise the loop would come back
    // to the same chest without end, so the run is broken off with an error.
    if (FloorOf(*tower, 0).level != floor.level)
      throw Failure(format("the chest of floor {0} stays shut", floor.level));
  }
  return Outcome::Missed;
}

// ---- the secret realm -----------------------------------------------------------------------------------------------

// One run: through the big realm when it is open and he has its token, else through the small one for 灵石.
void Fighter::Realm() {
  if (!IsOpen(Mode::秘境)) return;
  const int difficulty = FittingDifficulty(), price = MiJinCanvas::秘境难度价格.at(static_cast<size_t>(difficulty));
  // The token alone is not enough, as the big realm is only tried at the weekend. Otherwise the
  // small one needs both an attempt left and the price of this difficulty.
  const bool big = PlayerDailySystem::IsWeekend() && Held("秘境令牌") > 0;
  if (!big && (MiJinCanvas::canAttackCount() < 1 || !Affords({"灵石", price}))) return;
  auto* gate = OpenDoor(QuestType::秘境探险) ? Shown<MiJinCanvas>() : nullptr;
  if (!gate || !SetDifficulty(*gate->小秘境难度Text, "小秘境", difficulty)) return;
  if (big && !SetDifficulty(*gate->大秘境难度Text, "大秘境", difficulty)) return;
  if (!Press(big ? "大秘境进入按钮OnClick" : "小秘境灵石进入按钮OnClick") || !SetOut()) return;
  Fight(Mode::秘境, format("{0} {1}", big ? "大秘境" : "小秘境", static_cast<秘境难度>(difficulty)));
  logDebug("the run ended on layer {0}", MiJinGameProcess::data()->currentRoom + 1);
  Acknowledge();
  Press("CloseOnClick");
}

// The arrows stop at the lowest, so he counts up from there.
bool Fighter::SetDifficulty(const Text& label, std::string_view realm, int difficulty) {
  // The label is read anew at each call, so it shows the effect of the last press.
  const auto reads = [&](int step) { return std::string(label.text) == toText(static_cast<秘境难度>(step)); };
  // The text does not tell whether he is above or below the wanted step, so he goes down until he
  // meets it or the lowest. From 3 to 1 that is two presses down; from 1 to 3 it is one down and
  // then three up.
  while (!reads(difficulty) && !reads(0))
    if (!Press(format("{0}难度减少BtnOnClick", realm))) return false;
  while (!reads(difficulty))
    if (!Press(format("{0}难度增加BtnOnClick", realm))) return false;
  return true;
}

// The finest relic, and the best way.
void Fighter::ChooseInRealm() {
  // The cards are dealt with only while their window is on top, and nothing else is tried in the
  // same call, even if a press fails.
  if (const auto cards = MiJinEffectChooseCanvas::singleton(); cards && TopWindow() == cards.get()) {
    if (Press(std::ranges::max(cards->units, {}, GradeOf)->clickBtn)) Press(cards->chooseBtn);
    return;
  }
  if (!MiJinGameProcess::singleton()->Is(MijinProcessState::SelectWay)) return;
  auto ways = allInScene<WayBtn>();
  // A way that something else covers is dropped, since a tap there would not reach it. If none is
  // left he does nothing this time.
  std::erase_if(ways, [this](const WayBtn* way) { return !MapIsBare(game.place(way->object())); });
  if (!ways.empty()) game.tap(game.place(std::ranges::max(ways, {}, AppealOf)->object()));
}

// ---- the year beast -------------------------------------------------------------------------------------------------

bool Fighter::EnterFestival() {
  // The button for events belongs to the main window, so he has to be home first.
  GoHome();
  auto* list = IsOpen(Mode::年兽) ? Open<ActiveCanvas>("MainCanvas.ActivePanelOnClick") : nullptr;
  return list && Press("ActiveCanvasUnitUI.OnClick") && Shown<NianShouCanvas>(20);
}

void Fighter::YearBeast() {
  if (!EnterFestival()) return;
  if (Press("NianShouCanvas.点击开始按钮") && SetOut()) {
    Fight(Mode::年兽, "");
    const NianShouMapManager& stage = *NianShouMapManager::singleton();
    // The beast is measured in points, not in wins, so the score goes where other modes keep their
    // last victory.
    records_[Mode::年兽].lastWon = format("{0} points", static_cast<int64_t>(stage.分数.value()));
    // The rewards are claimed from the festival's own window, so the result page has to be closed
    // and that window back first.
    if (Press("NianShouVictoryCanvas.YesOnClick") && Shown<NianShouCanvas>()) ClaimBeastTasks();
    logDebug("year beast: {0}, rank {1}", records_[Mode::年兽].lastWon, stage.当前排名);
  }
  // Pressed whether or not the fight took place, so that he does not stay in the festival.
  Press("NianShouCanvas.BackMainMap");
}

void Fighter::ClaimBeastTasks() {
  auto* pages = Open<NianShouOthersCanvas>("NianShouCanvas.ShowOtherOnClick(0)");
  if (!pages) return;
  // Each task has a button of the same name. One that cannot be pressed is passed over, and what a
  // claim brings up is acknowledged before the next.
  for (const Button* button : pages->object().allBelow<Button>())
    if (button->object().name == "领取Btn" && Press(button)) Acknowledge();
  if (Leave(*pages)) Acknowledge();
}
