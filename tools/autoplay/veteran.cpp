/*
 * Plays day after day, a morning and an evening sitting in turn, until the wished level is
 * reached. A sitting hands lists of errands to Do, which goes home between them and begins one
 * again if a kill cut it short. Watch notes income and levels and reports by exception: Killed
 * leads to a restart in Do, while a Failure passes through it. The time in played bounds a
 * sitting, tells fate_ when to strike, and is kept with the clock so that a later run can go on.
 */
#include "veteran.h"

#include <fstream>

#include "core/time/network_time.h"
#include "engine/base/device_clock.h"
#include "plans.h"
#include "sect/kingdom_manager.h"

using namespace Plans;

namespace {

constexpr double sitting = 15 * minute, betweenRounds = 3 * minute;
constexpr int morningHour = 8, eveningHour = 20;
constexpr int daysBetweenBarters = 3;
constexpr double shareForJoys = 0.35;  // of all 灵石 that come in

using V = Veteran;
struct Killed {};

// Where he stood when he left a kept folder.
struct Bookmark {
  int64_t ticks = FirstMorning().ticks;
  double played = 0;

  // Without a folder, or if the file cannot be read in full, this is the first morning with
  // nothing played. The fresh {} keeps a half-read file from pairing saved ticks with no time
  // played.
  static Bookmark Of(const Wishes& wishes) {
    Bookmark kept;
    if (wishes.keep.empty() || !(std::ifstream(wishes.keep + "autoplay.txt") >> kept.ticks >> kept.played)) return {};
    return kept;
  }
  void Leave(const Wishes& wishes) const {
    if (!wishes.keep.empty()) std::ofstream(wishes.keep + "autoplay.txt") << ticks << ' ' << played << '\n';
  }
};

}  // namespace

void Veteran::SetClockFor(const Wishes& wishes) { setDeviceClock({Bookmark::Of(wishes).ticks, Date::Kind::Local}); }

Veteran::Veteran(Driver& game, Wishes wishes, Say say)
    : Fighter(game),
      wishes_(std::move(wishes)),
      say_(std::move(say)),
      chance_(wishes_.seed),
      album_(game, wishes_.pictures),
      fate_(wishes_.seed, Bookmark::Of(wishes_).played) {
  hurried = wishes_.gifts;
  played = Bookmark::Of(wishes_).played;
}

// The day's attempts are spent, so whoever goes on from here begins with the next.
Veteran::~Veteran() {
  // Overwrites what StayAway left. 24 + 8 = 32 hours after midnight is eight in the morning of the
  // next day, whatever the hour he stops at.
  Bookmark{Date::now().date().plusSeconds((24 + morningHour) * hour).ticks, played}.Leave(wishes_);
}

int Veteran::Day() const { return toInt((NetworkTime::ToDay() - FirstMorning().date()) / (24 * hour)) + 1; }

// ---- what he keeps an eye on ----------------------------------------------------------------------------------------

void Veteran::Watch() {
  for (const auto& [what, details] : Review()) throw Failure(what + "\n" + details);
  if (IsInGame()) WatchIncome(), WatchLevel();
  album_.Look();
  TakeGlance();
  if (wishes_.kills && fate_.Strikes(played)) throw Killed{};
}

void Veteran::WatchIncome() {
  // Only a rise counts: from 1000 to 1100 the allowance grows by 35, and a fall takes nothing off
  // it here. stones_ begins at 0, so the first look of a run counts all he holds as income.
  const int before = std::exchange(stones_, Held("灵石"));
  if (stones_ > before) allowance_ += toInt((stones_ - before) * shareForJoys);
}

void Veteran::WatchLevel() {
  if (Level() <= std::max(level_, 1)) return;
  level_ = Level();
  char row[40];
  std::snprintf(row, sizeof row, "%5d %5d %7.1f", level_, Day(), played / hour);
  say_(row);
}

bool Veteran::Did(const std::string& what, bool done) {
  if (done) ++done_[what];
  return done;
}

void Veteran::CheckProgress() {
  // A new level can lengthen the way again, so each level takes 100 off: 5 to go at level 4 gives
  // -395, 30 to go at level 5 gives -470, which still counts as nearer.
  const double way = WayToNextLevel() - Level() * 100;
  const int achievements = Achievements();
  logDebug("day {0}: level {1}, {2} to go, {3} achievements, {4} 灵石", Day(), Level(), WayToNextLevel(), achievements,
           stones_);
  logDebug("day {0} lacks:{1}", Day(), WhatTheStoneLacks());
  // Late in the game he may spend on one day what he has saved for the stone.
  idleDays_ = way >= way_ && achievements <= achievements_ ? idleDays_ + 1 : 0;
  if (idleDays_ == 3) throw Failure(format("no progress on day {0}; the stone lacks{1}", Day(), WhatTheStoneLacks()));
  way_ = way, achievements_ = achievements;
}

std::string Veteran::Summary() const {
  std::string text;
  for (const auto& [what, count] : done_) text += format("{0}{1} {2}", text.empty() ? "\n" : ", ", what, count);
  return text + FightRecord() + album_.Summary();
}

// ---- his days -------------------------------------------------------------------------------------------------------

void Veteran::Play() {
  say_("level   day   hours");
  Do({&V::Tutorial});
  // Taken after the tutorial, for the check of the tributes below. done_ starts empty in each run,
  // so one that begins at the island's level or beyond is not asked for a tribute.
  const int firstLevel = Level();
  for (bool morning = NetworkTime::GetDateTime().hourOfDay() < 12; Level() < wishes_.level; morning = !morning) {
    Sitting(morning);
    if (!morning) CheckProgress();
    StayAway(morning);
  }
  Sitting(true);  // a look at all that the last level has opened
  CheckModes();
  const int island = KingdomManager::蓬莱岛解锁等级;
  if (firstLevel < island && Level() >= island && !done_.contains("tributes"))
    throw Failure("the ship never took a tribute to the island");
  if (wishes_.pictures.empty()) return;
  wishes_.kills = false;  // the wait for a random event outlasts any life between two kills
  Do({&V::Splurge, &V::BeatDrum, &V::TourHud, &V::TourBuildings, &V::TourSights, &V::OfferToTearUpBook, &V::Forfeit,
      &V::Idle});
}

void Veteran::PlayModes() {
  Do({&V::Campaign, &V::Training, &V::Convention, &V::Tower, &V::Realm, &V::YearBeast});
  // Something that came by itself, a birth for one, may have covered a door just then; and there is no next day.
  const std::pair<Mode, Errand> doors[] = {{Mode::下山历练, &V::Campaign}, {Mode::困难历练, &V::Campaign},
                                           {Mode::功法特训, &V::Training}, {Mode::仙门大会, &V::Convention},
                                           {Mode::修行之塔, &V::Tower},    {Mode::秘境, &V::Realm},
                                           {Mode::年兽, &V::YearBeast}};
  for (const auto& [mode, errand] : doors)
    if (IsUnfought(mode)) Do({errand});
  Do({});
  CheckModes();
}

void Veteran::Tutorial() {
  const auto over = [this] { return Watch(), IsTaught(); };
  if (!PlayUntil(over)) throw Failure("stuck in the tutorial: " + Whereabouts());
}

void Veteran::Sitting(bool morning) {
  const auto round = [this] {
    Do({&V::MakeRoomInBag, &V::Collect, &V::Trade, &V::RaiseStone, &V::Build, &V::Clear, &V::Upgrade, &V::Research,
        &V::WelcomeSquads, &V::PostSentries, &V::SendSquads, &V::Produce, &V::SeeWorkBegin});
  };
  const double end = played + sitting;
  if (morning) Do({&V::ClaimLogins, &V::ClaimLetters, &V::ClaimProsperity, &V::Shop, &V::SendShip});
  round();
  Do({&V::WelcomeVisitor, &V::ClaimLoot, &V::OpenBox, &V::ClaimStoryTask, &V::Draw, &V::Raise});
  if (morning)
    Do({&V::Awaken, &V::Teach, &V::Staff, &V::Training, &V::Convention, &V::Tower, &V::Realm, &V::YearBeast});
  Do({&V::Campaign});
  if (!morning) Do({&V::ClaimPass, &V::Unpack, &V::Matchmake});
  if (!morning && Day() % daysBetweenBarters == 0) Do({&V::Barter});
  // Asks whether a whole pause still fits: 8 minutes into a sitting he lingers to 11, then to 14,
  // and stops because 14 + 3 passes 15, leaving aside what the rounds take. With gifts he also
  // stops once the stone's missions are done.
  const auto stays = [&] { return played + betweenRounds < end && (!wishes_.gifts || !StoneMissionsDone()); };
  for (round(); stays(); round()) Do({&V::Linger});
}

// Over the day the game stays in the background; for the night he quits it.
void Veteran::StayAway(bool untilEvening) {
  const Date next = NetworkTime::ToDay().plusSeconds((untilEvening ? eveningHour : 24 + morningHour) * hour);
  Away(next - NetworkTime::GetDateTime());
  if (!untilEvening) Restart(false);
  Bookmark{Date::now().ticks, played}.Leave(wishes_);
  Do({});
}

// Beasts come only while he looks on.
void Veteran::Linger() {
  if (StoneAsks(ActionEnum::击败妖兽))
    return void(WaitFor([] { return !StoneAsks(ActionEnum::击败妖兽); }, betweenRounds));
  Away(betweenRounds);
  // Added here and not in Away, because StayAway uses Away too, for hours that do not count as
  // played.
  played += betweenRounds;
}

// One that a kill has cut short is begun again.
void Veteran::Do(std::initializer_list<Errand> errands) {
  // next moves on only when the errand and the check of survivors have both come through; a kill
  // before that, even on the way home, repeats the same step. The last pass only goes home, which
  // is all that an empty list does.
  for (auto next = errands.begin();;) {
    try {
      if (next == errands.end() || *next != &V::Tutorial) GoHome();
      if (next == errands.end()) return;
      (this->**next)();
      fate_.CheckSurvivors();
      ++next;
    } catch (Killed) {
      Restart(true);
    }
  }
}

void Veteran::Away(double seconds) {
  game.away(seconds);
  game.run(1, 0.1);
  // StayAway reckons its wait by the network time but saves Date::now(), so the two clocks are
  // brought together after the jump.
  setDeviceClock(NetworkTime::GetDateTime());
}

void Veteran::Restart(bool killed) {
  logDebug(killed ? "killed" : "a new day");
  setDeviceClock(NetworkTime::GetDateTime().plusSeconds(5));
  StartAgain(killed);
  Did("kills", killed);
}
