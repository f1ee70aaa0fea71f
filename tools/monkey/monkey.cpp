/*
 * Plays at random for a given span of game time and keeps account of what happens. Play alternates
 * spells of random acts with a walk back to the HUD, and Watch follows each step: it turns the
 * complaints of Review into findings and notes the scenes and windows reached. Note keeps the
 * latest moves, which Find prints with a new finding to show what led there. Weigh follows memory
 * and objects, and Report sums up at the end. Limits are measured by played, the time in the game,
 * not by the clock on the wall.
 */
#include "monkey.h"

#include <malloc.h>
#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

#include "disciples/body_manager_es.h"
#include "engine/draw/target.h"
#include "engine/world/scenes.h"
#include "notices/archive_mission_action.h"
#include "story/missions/mission_system.h"
#include "ui/buildings/placing/build_edit_canvas.h"
#include "ui/hud/main_canvas.h"
#include "ui/hud/map_interaction.h"

namespace {

constexpr double longestWayHome = 20 * minute;  // a run through the realm may lie on it
constexpr size_t trailLength = 12;

// Home means that the HUD can be used: in the sect, with no lesson, editing or building in hand.
// The sect is tested first, because && then stops before the HUD is asked for elsewhere.
bool IsHome() {
  return Regular::IsInSect() && Novice::AtLeisure() && MainCanvas::singleton()->effective() &&
         MainCanvas::singleton()->InteractionActive && !BuildEditCanvas::IsEditing() &&
         !MapInteraction::Is(InterationType::Buildinginteraction) && !MapInteraction::Is(InterationType::Building);
}

size_t HeapInUse() {
#if __has_feature(address_sanitizer)
  return __sanitizer_get_current_allocated_bytes();  // it keeps a heap of its own
#else
  // The allocator maps large blocks separately, and uordblks leaves them out, so hblkhd is added.
  const auto heap = mallinfo2();
  return heap.uordblks + heap.hblkhd;
#endif
}

// Enters the objects under the first four names of their path, which reach down to a window; answers how many they are.
int Count(Object& object, const std::string& above, Monkey::Census& census) {
  // A path with four slashes is not extended: whatever lies below /a/b/c/d is counted under
  // /a/b/c/d. That keeps the census small and its names readable.
  const std::string place = std::ranges::count(above, '/') < 4 ? above + "/" + object.name : above;
  ++census[place];
  int count = 1;
  for (Object* child : object.children()) count += Count(*child, place, census);
  return count;
}

// Takes the earlier census by value, because before[place] adds a 0 for a place it does not know.
// A new place thus counts as grown from nothing, and one that went from 12 to 20 as +8.
std::string MostGrown(Monkey::Census before, const Monkey::Census& now) {
  std::multimap<int, std::string, std::greater<>> byGrowth;
  for (const auto& [place, count] : now)
    if (count > before[place]) byGrowth.emplace(count - before[place], format("{0} ({1})", place, count));
  std::string text;
  // The greatest growth comes first, and only eight places are named.
  for (int named = 0; const auto& [growth, place] : byGrowth)
    if (++named <= 8) text += format(" +{0} {1}", growth, place);
  return text;
}

}  // namespace

// Seeds from whims_ and not from the parameter, which has been moved from by then.
Monkey::Monkey(Driver& game, Whims whims, Say say)
    : Regular(game), whims_(std::move(whims)), say_(std::move(say)), chance_(whims_.seed) {}

std::string Monkey::TopWindowName() { return TopWindow() ? TopWindow()->object().name : "no window"; }

void Monkey::Play() {
  // The time is tested between spells only, so the last spell and the way home may run past the
  // minutes asked for.
  for (double weighAt = 0; played < whims_.minutes * minute;) {
    patient_ = Chance(0.5);
    game.hand = whims_.hand.value_or(Chance(0.7) ? Hand::quick : static_cast<Hand>(chance_.next(1, 4)));
    Note(format("taps with a {0} hand", nameOf(game.hand)));
    const double end = played + chance_.next(60, 300);
    // A patient spell that is outside the Main scene at its end may go on for up to ten minutes
    // more, so what he does there is not always cut short by the way home.
    const auto staysOut = [&] { return patient_ && Scenes::active() != "Main" && played < end + 10 * minute; };
    for (; played < end || staysOut(); Watch()) Act();
    GoHome();
    // Due once per hour of play but tested only after a spell, so a weighing may come late. The
    // first follows the first spell.
    if (played >= weighAt) Weigh(), weighAt += hour;
  }
  Weigh();
}

// As a sensible player would; where he sees no way out, he tries what there is.
void Monkey::GoHome() {
  Note("look for the way home");
  for (const double since = played; !IsHome(); Watch()) {
    // Being stuck is itself a finding. The restart then gives the next spell a fresh start, and
    // this way is not counted among the ways home.
    if (played - since > longestWayHome) {
      Find(format("no way back to the HUD from {0} in {1}", TopWindowName(), Scenes::active()),
           format("{0}\n  time scale {1}, map interaction {2}", Whereabouts(), Time::scale(),
                  static_cast<int>(MapInteraction::interationType())));
      return Restart();
    }
    last_ = nullptr;
    // For the first ten seconds he only makes sensible moves; after that, three times in ten he
    // taps something instead, which can free him where Move knows no way.
    played - since > 10 && Chance(0.3) ? TapSomething() : Move();
  }
  ++done_["ways home"];
}

// Long waits take coarser steps to save time: 3 seconds are 30 steps of 0.1, 1 second is 20 steps
// of 0.05.
void Monkey::Wait(double seconds) { game.run(seconds, seconds > 1 ? 0.1 : 0.05); }

void Monkey::Watch() {
  for (const auto& [what, details] : Review()) Find(what, details);
  scenes_.insert(Scenes::active());
  if (IsInGame()) NoteWindows();
}

// The driver draws only when asked, so each is drawn once here.
void Monkey::NoteWindows() {
  // Insert tells whether the name is new. It returns after the first new window, so a second one
  // that appeared with it is noted at the next Watch.
  for (const BaseCanvas* window : ShownWindows())
    if (windows_.insert(window->classInfo().name()).second) return void(Screen::image());
}

// Describes where he stands, for the log. One target or none is taken as a sign that a show is
// playing, and outside the sect the rewards count as 0.
std::string Monkey::Moment() const {
  const char* shows = Targets().size() <= 1 ? "a show in " : "";  // of what he has just paid for, perhaps
  const auto waits = [](const auto& mission) { return mission->isComplete() && !mission->isGetAward(); };
  const auto missions = MissionSystem::singleton();  // only in the sect
  const auto rewards = missions ? std::ranges::count_if(missions->archiveMissionActions.Values(), waits) : 0;
  return format("{0}{1} in {2} at {3}, {4} rewards wait", shows, TopWindowName(), Scenes::active(),
                GameProcessData::GetProcessFlag(), rewards);
}

void Monkey::Weigh() {
  Census census;
  int objects = 0;
  for (Object* root : sceneRoots()) objects += Count(*root, "", census);
  const auto roster = BodyManagerES::singleton();
  const bool known = roster && roster->saveComponent();  // not while the sect loads
  say_(format("minute {0}: {1} MB of heap, {2} objects, {3} disciples, {4} windows reached", toInt(played / minute),
              HeapInUse() >> 20, objects, known ? roster->AllCharacterData(true).size() : 0, windows_.size()));
  // Places are compared only in a sitting without restarts, and from the second weighing on, as
  // the first has nothing to be compared with.
  if (!whims_.restarts && !census_.empty()) say_("  most grown:" + MostGrown(census_, census));
  // Replaced each time, so the growth named is that since the last weighing, not since the start.
  census_ = std::move(census);
}

// Only the latest twelve moves are kept for Find; the log gets each of them.
void Monkey::Note(const std::string& what) {
  logDebug("monkey: {0}", what);
  trail_.push_back(what);
  if (trail_.size() > trailLength) trail_.pop_front();
}

// Tells a finding in full the first time and only counts it afterwards. The text in what is the
// key, so details that vary belong in the other argument, or each repeat would pass for a new
// finding.
void Monkey::Find(const std::string& what, const std::string& details) {
  if (findings_[what]++ > 0) return;
  say_(format("FINDING {0} in minute {1}: {2}\n{3}", findings_.size(), toInt(played / minute), what, details));
  for (const std::string& move : trail_) say_("  after: " + move);
  // The new entry is already in findings_, so its size is the number of this finding: the third
  // kind with seed 5 is saved as 5-3.png.
  if (!whims_.pictures.empty()) game.picture(format("{0}/{1}-{2}.png", whims_.pictures, whims_.seed, findings_.size()));
}

void Monkey::Report() const {
  std::string moves = format("{0} kinds of target", memory_.size());
  for (const auto& [what, count] : done_) moves += format(", {0} {1}", count, what);
  say_(moves);
  say_(Listed("scenes", scenes_));
  say_(Listed("windows", windows_));
  say_(Listed("not reached", WindowsBesides(windows_)));
  if (!IsTaught()) say_(format("the tutorial stands at {0}", GameProcessData::GetProcessFlag()));
  // The counts include the repeats that Find passed over in silence.
  for (const auto& [what, count] : findings_) say_(format("FOUND {0} times: {1}", count, what));
  if (findings_.empty()) say_("no finding");
}
