/*
 * Takes a battle from the team's page to its result and keeps the score of each mode. After
 * SetOut, Fight polls until a window named Victory or Defeat is on top, answering whatever comes
 * between, and enters the outcome in records_, from which FightRecord, IsUnfought and CheckModes
 * read. Lull follows the fighters' health meanwhile: a fight without wounds ends in a Failure, one
 * without headway is given up through the pause window.
 */
#include "fighter.h"

#include <unordered_map>

#include "battle/battle.h"
#include "battle/fight/battle_ai.h"
#include "battle/skill.h"
#include "disciples/character_data.h"
#include "disciples/raising/books.h"
#include "engine/ui/image.h"
#include "modes/campaign/world_system.h"
#include "modes/hub/windows/quest_canvas.h"
#include "modes/realm/process.h"
#include "modes/tower/stupas_tower_map_manager.h"
#include "plans.h"
#include "sect/kingdom_manager.h"
#include "story/dialog/dialog_canvas.h"
#include "ui/battle/result_canvases.h"
#include "ui/battle/team_battle_canvas.h"
#include "ui/battle/team_select_canvas.h"

namespace {

constexpr double longestFight = 45 * 60;  // a whole run through the realm counts as one
constexpr double longestLull = 40, patience = 60;

// Tells a fight that is stuck from one that a healer drags out, and one that gets nowhere from both.
class Lull {
 public:
  // Needs a call at every poll, since it compares each fighter with the call before.
  void Watch() {
    bool attackers[2] = {}, hurt = false;
    float enemies = 0;
    int standing = 0;
    for (const BattleAI* fighter : allInScene<BattleAI>()) {
      const Ref<Body>& body = fighter->self;
      if (!body) continue;
      const float life = body->CurrentHealth() + body->CurrentShield();
      // The shield counts as life, so a blow that it absorbs is a wound too. A fighter seen for
      // the first time is compared with 0 and so never counts as hurt.
      hurt |= life < std::exchange(life_[body], life);
      if (!fighter->isPlayerBody && Stands(body)) enemies += life, ++standing;
      attackers[fighter->isPlayerBody] |= Attacks(body);
    }
    // While one side has nobody who can strike, no exchange of wounds is to be expected, and the
    // clock starts anew.
    if (hurt || !attackers[0] || !attackers[1]) since_ = Time::unscaled();
    // Headway is a new low of the enemies' total, or a change in their number. After a low of 450,
    // healing to 480 and falling to 460 gains nothing; 440 does. With no enemy standing the clock
    // restarts each time.
    if (std::exchange(standing_, standing) == standing && standing > 0 && enemies >= weakest_) return;
    weakest_ = enemies;
    headway_ = Time::unscaled();
  }
  double Seconds() const { return Time::unscaled() - since_; }  // without a wound, though both sides could deal one
  bool IsHopeless() const { return Time::unscaled() - headway_ > patience; }  // the enemies heal all that they lose

 private:
  static bool Attacks(const Ref<Body>& body) { return Stands(body) && Plans::Strikes(body->MainSkill()); }

  std::unordered_map<Ref<Body>, float> life_;
  double since_ = Time::unscaled(), headway_ = since_;
  float weakest_ = 0;  // all enemies together, since one last fell or came
  int standing_ = 0;
};

std::string Describe(const Team& team) {
  std::string text;
  for (const auto& member : team.Members()) {
    text += format(" {0}{1} {2}*", member->stage.stageNum, member->stage.level, member->AwakeningLevel);
    for (const auto& book : Books::HeldBy(*member)) text += format("/{0}{1}", book->skillName, book->upgrade);
  }
  return text;
}

}  // namespace

bool Fighter::IsOpen(Mode mode) {
  using Sect = KingdomManager;
  // Indexed by the value of Mode, so the entries must keep the order of that enum.
  constexpr int levels[] = {
      2, 2, 2, Sect::功法试炼解锁等级, Sect::仙门大会解锁等级, Sect::修行之塔解锁等级, Sect::秘境解锁等级};
  return Plans::Level() >= levels[static_cast<size_t>(mode)] &&
         (mode != Mode::困难历练 || WorldSystem::singleton()->CheckIsOpenHard());
}

bool Fighter::OpenDoor(QuestType door) {
  GoHome();
  auto* hub = Open<QuestCanvas>("MainCanvas.QuestBtnOnClick");
  return hub && Press(hub->units[static_cast<int>(door)]->frame);
}

bool Fighter::FormTeam() {
  auto* page = Shown<TeamSelectCanvas>();
  if (!page || !Press("TeamSelectCanvas.快速编队按钮OnClick")) return false;
  logDebug("team:{0}", Describe(page->team()));
  return true;
}

bool Fighter::SetOut() {
  if (!FormTeam() || !Press("TeamSelectCanvas.StartBattleOnCLick")) return false;
  // The start counts as accepted once the team's page is no longer on top.
  return WaitFor([] { return TopWindow() != TeamSelectCanvas::singleton().get(); }) || Miss("a start that is accepted");
}

Fighter::Outcome Fighter::Fight(Mode mode, const std::string& what) {
  const auto shows = [](std::string_view word) {
    return TopWindow() && TopWindow()->object().name.find(word) != word.npos;
  };
  const double began = Time::unscaled();
  Lull lull;
  // The result is recognised by the window's name alone, which is read anew at each test.
  for (; !shows("Victory") && !shows("Defeat"); Wait(0.6, 0.1)) {
    lull.Watch();
    if (Time::unscaled() - began > longestFight)
      throw Failure(format("{0} {1} does not end: {2}", mode, what, Whereabouts()));
    // The order matters. Speech and other windows are dealt with first, so the tests on the fight
    // itself run only with the battle window on top. There, 40 seconds without a wound throw
    // before the 60 seconds without headway lead to giving up. Giving up doesn't leave the loop:
    // it goes on until the result shows.
    if (DialogCanvas::IsSpeaking())
      Answer();
    else if (!shows("TeamBattleCanvas"))
      Confirm();
    else if (lull.Seconds() > longestLull)
      throw Failure(format("{0} {1} is stuck, nobody gets hurt: {2}", mode, what, Whereabouts()));
    else if ((forfeits || lull.IsHopeless()) && TapButton("TeamBattleCanvas.PauseOnClick"))
      Press("TeamBattleCanvas.EndOnclick");
    else if (!TeamBattleCanvas::singleton()->doubleScale)
      TapButton("TeamBattleCanvas.ScaleOnClick");
    // Asked at each poll and not after the fight, because a run through the realm has its choices
    // on the way and ends in a single result.
    if (MiJinGameProcess::singleton()) ChooseInRealm();
  }

  const bool won = shows("Victory");
  Record& record = records_[mode];
  ++(won ? record.won : record.lost);
  record.seconds += Time::unscaled() - began;
  if (won) record.lastWon = what;
  logDebug("fight: {0} {1} {2} in {3} s", mode, what, won ? "won" : "lost", toInt(Time::unscaled() - began));
  Wait(1.5);
  return won ? Outcome::Won : Outcome::Lost;
}

// Counts a sweep once its victory window shows. It adds nothing to won or lost, so a mode that was
// only swept is still unfought for CheckModes.
bool Fighter::Sweep(Mode mode) {
  if (!FormTeam() || !Press("TeamSelectCanvas.OnSkipClick") || !Shown<SkillTrainingVictoryCanvas>()) return false;
  ++records_[mode].swept;
  Wait(1);
  return true;
}

bool Fighter::IsUnfought(Mode mode) const {
  const auto record = records_.find(mode);
  return IsOpen(mode) && (record == records_.end() || record->second.won + record->second.lost == 0);
}

// Nothing is left to win there, in a folder that he goes on with.
static bool IsWonThrough(Mode mode) {
  // Won through when the last level completed is the last there is.
  const auto campaign = [](难度 difficulty) {
    const auto worlds = WorldSystem::singleton();
    return worlds->GetLastLevel(difficulty) == worlds->GetLastCompletedLevel(difficulty);
  };
  if (mode == Mode::下山历练) return campaign(难度::普通);
  if (mode == Mode::困难历练) return campaign(难度::困难);
  // Every one of the five towers must be at its top; the modes not named in this function never
  // count as won through.
  return mode == Mode::修行之塔 &&
         std::ranges::all_of(std::array{"辉煌之塔", "自然之塔", "碧波之塔", "燃烧之塔", "大地之塔"},
                             [](const char* tower) {
                               return StupasTowerMapManager::GetProcess(tower) >= StupasTowerMapManager::MaxLevel();
                             });
}

void Fighter::CheckModes() const {
  // Steps through the enum by number, so its values must follow each other without a gap and 秘境
  // must stay the last.
  for (Mode mode = {}; mode <= Mode::秘境; mode = static_cast<Mode>(static_cast<int>(mode) + 1))
    if (IsUnfought(mode) && !IsWonThrough(mode)) throw Failure(format("he never fought in {0}", mode));
}

std::string Fighter::FightRecord() const {
  std::string text;
  for (const auto& [mode, record] : records_) {
    text +=
        format("\n{0}: {1} won, {2} lost in {3} min", mode, record.won, record.lost, toInt(record.seconds / 60 + 0.5));
    if (record.swept > 0) text += format(", {0} swept", record.swept);
    if (record.won > 0) text += "; last won: " + record.lastWon;
  }
  return text;
}
