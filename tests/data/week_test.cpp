// A week of play in many short lives. Each one ends with SIGKILL, somewhere between two events or in the middle of a
// write, and the next one must find the sect exactly as it was after some event: never half of one.
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/time/network_time.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_daily_system.h"
#include "devtools/testing/shortcuts.h"
#include "engine/base/random.h"
#include "engine/files/files.h"
#include "engine/testing/driver.h"
#include "shelf.h"

namespace {

const char* const items[] = {"灵石", "灵木", "米饭"};
const Date firstDay = Date::of(2025, 2, 26, 9);

struct Event {
  enum Kind { Grant, Spend, Award, Clock } kind;
  int item, count;

  explicit Event(int number) {
    Random random(static_cast<uint64_t>(number) * 7919);
    const int draw = random.next(0, 100);
    kind = draw < 45 ? Grant : draw < 70 ? Spend : draw < 95 ? Award : Clock;
    item = random.next(0, 3);
    count = kind == Clock ? random.next(-8, 20) : random.next(1, 1000);  // hours, more forth than back
  }
};

// What must be true after so many events, worked out without the game.
struct Truth {
  int counts[3] = {};
  int hours = 0;
  int used = 0;
  int64_t fullSince = firstDay.ticks / Date::day;

  Date now() const { return firstDay.plusTicks(hours * Date::hour); }

  explicit Truth(int events) {
    for (int i = 1; i <= events; ++i) Add(Event(i));
  }
  void Add(const Event& event) {
    int& count = counts[event.item];
    if (event.kind == Event::Grant) count += event.count;
    if (event.kind == Event::Spend && count >= event.count) count -= event.count;
    if (event.kind == Event::Award && used < 3) ++used;
    if (event.kind == Event::Clock) {
      hours += event.count;
      if (now().ticks / Date::day > fullSince) fullSince = now().ticks / Date::day, used = 0;
    }
  }
};

// Shared between the lives.
struct Progress {
  int done;     // events
  int written;  // those of them that the disk had confirmed
  int wrong;    // lives that found something else than the truth
};

// The two systems have files of their own, so each counts for itself which event it saw last.
DailyTime& DailyNumber() { return PlayerDailySystem::GetEveryDayTime("序号", 0); }

void PlayItems(const Event& event) {
  const char* name = items[event.item];
  if (event.kind == Event::Grant) PlayerItemData::AddCount(name, event.count);
  if (event.kind == Event::Spend && PlayerItemData::GetCount(name) >= event.count)
    PlayerItemData::SubCount(name, event.count);
  PlayerItemData::AddCount("序号", 1, true);
}

void PlayDay(const Event& event) {
  DailyTime& entries = PlayerDailySystem::GetEveryDayTime("试炼", 3);
  ++DailyNumber().dailyAwardMaxCount;
  if (event.kind == Event::Clock) {
    NetworkTime::AddHour(event.count);
    PlayerDailySystem::NewDay();
  }
  if (event.kind == Event::Award && PlayerDailySystem::CanGetAward(entries)) PlayerDailySystem::GetAward(entries);
  PlayerDailySystem::Save();
}

bool Matches(int itemEvents, int dayEvents) {
  const Truth atItems(itemEvents), atDay(dayEvents);
  for (int i = 0; i < 3; ++i)
    if (PlayerItemData::GetCount(items[i]) != atItems.counts[i]) return false;
  return PlayerDailySystem::GetEveryDayTime("试炼", 3).currentGetAwardCount == atDay.used;
}

void Live(const DriverOptions& options, Progress& progress, int life, int lastEvent) {
  Driver game(options);
  SetClock(firstDay);  // a new counter belongs to the first day
  const int itemEvents = PlayerItemData::GetCount("序号"), dayEvents = DailyNumber().dailyAwardMaxCount;
  SetClock(Truth(dayEvents).now());
  if (!Matches(itemEvents, dayEvents) || itemEvents < progress.written || itemEvents > progress.done) ++progress.wrong;

  Random random(static_cast<uint64_t>(life));
  const int end = std::min(itemEvents, dayEvents) + random.next(5, 50), flush = end - random.next(0, 5);
  for (int i = std::min(itemEvents, dayEvents) + 1; i <= lastEvent; ++i) {
    const Event event(i);
    if (i > dayEvents) PlayDay(event);
    if (i > itemEvents) PlayItems(event);
    progress.done = std::max(progress.done, i);
    game.frame(0.05);
    if (i == flush && Files::flush()) progress.written = i;
    if (i != end) continue;
    game.clearLog();
    progress.wrong += testing::Test::HasFailure();  // an error line
    kill(getpid(), SIGKILL);
  }
}

TEST(Week, EveryCountAndDateIsRightWhateverHappens) {
  Shelf shelf;
  TempFolder saves;
  const DriverOptions options{.assets = shelf.folder, .data = saves.folder};
  auto* progress = static_cast<Progress*>(
      mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  int events = 0;
  while (Truth(events).hours < 7 * 24) ++events;

  int lives = 0, status = 0;
  do {
    ASSERT_LT(++lives, 500);
    const pid_t child = fork();
    if (child == 0) {
      Live(options, *progress, lives, events);
      _exit(0);
    }
    waitpid(child, &status, 0);
  } while (status == SIGKILL);
  EXPECT_EQ(status, 0) << "a life crashed";
  EXPECT_EQ(progress->wrong, 0);
  EXPECT_GT(lives, 5);

  Driver game(options);
  SetClock(Truth(events).now());
  EXPECT_EQ(PlayerItemData::GetCount("序号"), events);
  EXPECT_TRUE(Matches(events, events));
}

}  // namespace
