/*
 * Tests the engine's data folder from both sides: data goes in through Files, Saves and
 * Preferences, and what comes out is compared through the same calls and through the real folder
 * on disk. Files has one static state, so its calls mean whichever folder was opened last. Each
 * fixture test starts in a new temporary folder, and opening that folder again stands for the next
 * start of the program. Where a sudden death matters, a forked child does the writing and ends or
 * is killed without closing, and the parent opens what it left behind.
 */
#include "engine/files/files.h"

#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "engine/base/log.h"
#include "engine/files/preferences.h"
#include "engine/files/saves.h"
#include "engine/run/app.h"
#include "engine/testing/driver.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

// Progress{5} sets the level and leaves the name at its default, which is enough for tests that
// compare only levels.
struct Progress {
  int level = 1;
  std::string name = "新";
  RECORD(Progress, level, name)
};

// A folder of its own, opened as the application would.
class DataFolder : public testing::Test {
 protected:
  // The listener is added before the folder is opened, so errors logged while opening count too.
  // The folder name ends with a slash because the tests append file names to it directly.
  void SetUp() override {
    // In memory where there is such a folder: the tests are about the order of steps, not about the disk's speed.
    std::string pattern = fs::path(fs::exists("/dev/shm") ? "/dev/shm" : "/tmp") / "files-XXXXXX";
    // mkdtemp replaces the six X in place, so it needs a writable buffer and not a literal.
    folder = std::string(mkdtemp(pattern.data())) + "/";
    listener = addLogListener([this](const LogLine& line) { errors += line.kind == LogKind::Error; });
    Files::open(folder);
  }
  // The folder is closed before it is deleted, so that nothing is still being written into it. The
  // listener captures this fixture and must be gone before the fixture is destroyed.
  void TearDown() override {
    Files::close();
    removeLogListener(listener);
    fs::remove_all(folder);
  }
  // No close comes first. Saves written just before survive this even without a flush, while
  // preferences that were set but not flushed are dropped; tests below rely on both.
  void reopen() { Files::open(folder); }
  // Goes past Files straight to the disk, as damage from outside would. The stream is a temporary,
  // so the file is closed again when the statement ends. The text may hold zero bytes.
  void put(const std::string& name, std::string_view text) { std::ofstream(folder + name) << text; }

  std::string folder;
  int listener = 0;
  int errors = 0;
};

TEST_F(DataFolder, ReadsSeeTheNewestStateAtOnce) {
  EXPECT_FALSE(Files::exists("state/day.json"));
  // Nothing is flushed in between, so an older value may still be on its way to the disk. Round 7
  // must read 7 all the same, not 6.
  for (int i = 0; i < 50; ++i) {
    Files::write("state/day.json", std::to_string(i));
    EXPECT_EQ(Files::read("state/day.json"), std::to_string(i));
  }
  Files::remove("state/day.json");
  EXPECT_FALSE(Files::exists("state/day.json"));
  Files::write("b", "1");
  EXPECT_TRUE(Files::flush());
  EXPECT_FALSE(fs::exists(folder + "state/day.json"));
  // The version before has to go along with the file. Damaged saves are read from .old, so one
  // left behind could bring deleted data back.
  EXPECT_FALSE(fs::exists(folder + "state/day.json.old"));
  EXPECT_TRUE(fs::exists(folder + "b"));
}

TEST_F(DataFolder, RefusesNamesThatLeadElsewhere) {
  for (const char* path : {"", "/etc/x", "../x", "a/../x", "a//b", "a/", "..", ".", "a\\b"}) {
    EXPECT_FALSE(Files::write(path, "x")) << path;
    EXPECT_FALSE(Files::read(path)) << path;
  }
  // An empty text is valid content: the file exists afterwards, and its folder is made on the way.
  Files::write("a/b", "");
  Files::flush();
  EXPECT_FALSE(Files::read("a")) << "a folder is no file";
  EXPECT_TRUE(Files::exists("a/b"));
  EXPECT_FALSE(Saves::write("a/b", "key", 1));
  // Eighteen calls were refused in the loop above, so a total of one shows that a refused path
  // does not log an error each time.
  EXPECT_EQ(errors, 1);
}

// Whoever hands his saves on may have put links among them.
TEST_F(DataFolder, LinksLeadNothingOutOfIt) {
  fs::create_directories(folder + "saves");
  put("diary", "mine");
  // Writing World goes by way of World.new. If this link were followed, the 1 would land in the
  // diary outside the opened folder.
  fs::create_symlink(folder + "diary", folder + "saves/World.new");
  // Damaged files are moved to aside, which here leads back to the parent folder.
  fs::create_directory_symlink(folder, folder + "saves/aside");
  Files::open(folder + "saves");
  Files::write("World", "1");
  EXPECT_TRUE(Files::flush());
  // This is no JSON, so asking for it makes Saves treat it as damaged, with the linked aside as
  // the place to move it to.
  put("saves/Roster", "?");
  EXPECT_FALSE(Saves::hasFile("Roster"));
  fs::remove(folder + "saves/Roster");
  Files::open(folder + "saves");
  Files::write("aside/diary", "2");
  EXPECT_FALSE(Files::flush());
  EXPECT_EQ(readWhole(folder + "diary"), "mine");
  // Only diary and saves may be there. A Roster moved through the link would be the third entry.
  EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 2);
}

TEST_F(DataFolder, ARefusingDiskLosesNothing) {
  fs::create_directories(folder + "state.new");  // nothing can be written under this name
  Files::write("state", "1");
  Files::write("other", "2");
  EXPECT_FALSE(Files::flush());
  EXPECT_EQ(errors, 1);
  // The refused text is still held in memory, so reads go on as if it had been written.
  EXPECT_EQ(Files::read("state"), "1");
  EXPECT_EQ(Files::trouble(), DiskTrouble::Refused);
  fs::remove(folder + "state.new");
  // No new write is needed: the second flush tries again what the first could not finish, and
  // success clears the trouble.
  EXPECT_TRUE(Files::flush());
  EXPECT_TRUE(fs::exists(folder + "state") && fs::exists(folder + "other"));
  EXPECT_EQ(Files::trouble(), DiskTrouble::None);
}

TEST_F(DataFolder, TheNextStartFinishesABatchThatWasCutOff) {
  for (const char* name : {"a", "b", "c"}) Files::write(name, "1");
  Files::flush();
  // A folder under this name stops the batch at b, after a has been replaced.
  fs::create_directories(folder + "b.new");
  Files::write("a", "2");
  // The length is given because a plain literal would end at its zero byte. The journal uses zero
  // bytes between its parts, so content that holds one must come through unharmed.
  Files::write("b", std::string("2\0", 2));
  Files::remove("c");
  Files::close();
  EXPECT_EQ(Files::trouble(), DiskTrouble::Refused);
  // The new a and the old b lie side by side: the batch was cut between its first and second step.
  ASSERT_EQ(*readWhole(folder + "a") + *readWhole(folder + "b"), "21");

  fs::remove(folder + "b.new");
  reopen();
  // Read before settle, so the finished state must be visible as soon as the folder is open,
  // whether or not the files are in place yet.
  EXPECT_EQ(Files::read("b"), std::string("2\0", 2));
  EXPECT_TRUE(Files::settle());
  EXPECT_EQ(readWhole(folder + "b"), std::string("2\0", 2));
  // a was already replaced before the cut. Doing that step again must not push its 2 into a.old
  // and lose the 1.
  EXPECT_EQ(readWhole(folder + "a.old"), "1");
  EXPECT_FALSE(fs::exists(folder + "c") || fs::exists(folder + "batch.journal"));
}

TEST_F(DataFolder, ADamagedJournalChangesNothing) {
  using namespace std::string_view_literals;
  // In order: an empty journal, one without its last zero, one with 9 where a whole one has 1, one
  // without a number, and a whole one whose name leads out of the folder. The literals are split
  // because \0 followed directly by 1 would be read as the single octal escape \01. The sv suffix
  // keeps the zeros that a plain C string would end at.
  for (auto journal : {""sv,
                       "a\0"
                       "1\0"
                       "x"sv,
                       "a\0"
                       "9\0"
                       "x\0"sv,
                       "a\0"
                       "?\0\0"sv,
                       "../a\0"
                       "1\0"
                       "x\0"sv}) {
    put("batch.journal", journal);
    reopen();
    EXPECT_FALSE(Files::exists("a"));
    EXPECT_EQ(Files::trouble(), DiskTrouble::Lost);
  }
}

TEST_F(DataFolder, WhatCannotBeReadIsNeitherMovedNorWrittenOver) {
  put("World.old", R"({"key":{"level":4}})");
  // The link points to itself, so opening it goes round in a circle until the system gives up.
  fs::create_symlink("World", folder + "World");  // cannot be opened, not even by root
  EXPECT_EQ(Saves::read<Progress>("World", "key")->level, 4);
  EXPECT_EQ(Files::trouble(), DiskTrouble::Unreadable);
  Saves::write("World", "key", Progress{5});
  Saves::write("Items", "key", Progress{5});
  // World may not be replaced while it cannot be read, since it may hold keys nobody has seen.
  // Items is in the same batch and is held back with it, as the last line checks.
  EXPECT_FALSE(Files::flush());
  Files::close();
  EXPECT_TRUE(fs::is_symlink(folder + "World"));
  EXPECT_FALSE(fs::exists(folder + "aside") || fs::exists(folder + "Items"));
}

TEST_F(DataFolder, TwoVersionsDamagedAlikeAreBothKept) {
  put("World", "?");
  put("World.old", "?");
  EXPECT_FALSE(Saves::hasFile("World"));
  // Both files have the same content, so their names in aside must still differ or the second
  // would replace the first.
  EXPECT_EQ(std::distance(fs::directory_iterator(folder + "aside"), {}), 2);
  EXPECT_EQ(Files::trouble(), DiskTrouble::Lost);
}

TEST_F(DataFolder, BelongsToOneGame) {
  EXPECT_TRUE(Files::claim(folder));
  // The claim holds against the process that made it too: a second call does not count as a
  // renewal.
  EXPECT_FALSE(Files::claim(folder));
}

// The child claims the folder, runs the application once and reports only after App::stop. It then
// lives on for 200 ms, so the parent's claim normally comes while the child still exists, and must
// succeed nevertheless.
TEST_F(DataFolder, IsWaitedForWhileTheLastGameStillSaves) {
  Files::close();
  int report[2];
  ASSERT_EQ(pipe(report), 0);
  const pid_t child = fork();
  if (child == 0) {
    Files::claim(folder);
    App::start({.data = folder, .visible = false});
    App::stop();
    const ssize_t told = ::write(report[1], "", 1);
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    // _exit leaves without returning to the test framework. A normal return would run TearDown in
    // the child and delete the folder the parent still uses.
    _exit(told == 1 ? 0 : 1);
  }
  ::close(report[1]);
  char ended;
  ASSERT_EQ(::read(report[0], &ended, 1), 1);
  ::close(report[0]);
  EXPECT_TRUE(Files::claim(folder));
  int status = -1;
  EXPECT_EQ(waitpid(child, &status, 0), child);
  EXPECT_EQ(status, 0);
}

TEST_F(DataFolder, SavesKeepTheOtherKeysOfAFile) {
  Saves::write("World", "进度", Progress{5, "甲"});
  Saves::write("World", "day", Date::of(2025, 1, 1));
  // Replaces one key of a file that already holds another. The reopening after it makes the reads
  // depend on what was stored, where day must still be present.
  Saves::write("World", "进度", Progress{6, "乙"});
  reopen();
  EXPECT_EQ(Saves::read<Progress>("World", "进度")->name, "乙");
  EXPECT_EQ(Saves::read("World", "day", Date{}), Date::of(2025, 1, 1));
  EXPECT_EQ(Saves::read("World", "nothing", Progress{9}).level, 9);
  EXPECT_FALSE(Saves::read<Progress>("Nowhere", "进度"));
  Saves::remove("World", "进度");
  reopen();
  EXPECT_FALSE(Saves::has("World", "进度"));
  EXPECT_TRUE(Saves::has("World", "day"));
  Saves::removeFile("World");
  EXPECT_FALSE(Saves::hasFile("World"));
  // Asking for a key or a file that does not exist is an ordinary answer and logs no error.
  EXPECT_EQ(errors, 0);
}

// Memory that was never touched costs more than the writing: 20 ms for each save of a large sect.
TEST_F(DataFolder, ALargeRecordIsSavedWithinTheRoomOfTheLastTime) {
  const Progress large{1, std::string(8'000'000, 'x')};
  // Counts the page faults of this thread alone, so work on other threads does not disturb the
  // measurement.
  const auto freshPages = [] {
    rusage used;
    getrusage(RUSAGE_THREAD, &used);
    return used.ru_minflt;
  };
  long before = 0;
  // The first two rounds let the buffers grow. before is set anew each time, so only the third
  // save is measured, and the flush ahead of it makes sure the previous write is over.
  for (int i = 0; i < 3; ++i) {
    Files::flush();
    before = freshPages();
    Saves::write("World", "key", large);
  }
  // With pages of 4 KiB, 8,000,000 bytes fill about 1,953 of them. Fewer than 100 new ones means
  // the memory of the earlier rounds was used again.
  EXPECT_LT(freshPages() - before, 100);
}

TEST_F(DataFolder, DamagedFilesAreKeptAsideAndTheVersionBeforeIsRead) {
  Saves::write("World", "key", Progress{1});
  Files::flush();
  Saves::write("World", "key", Progress{2});
  Files::flush();
  // Now World is broken and World.old holds level 1, since the second flush moved the first
  // version there.
  put("World", std::string("{\"key\":{\"level\":") + std::string(8, '\0'));
  reopen();
  EXPECT_EQ(Saves::read<Progress>("World", "key")->level, 1);
  EXPECT_EQ(errors, 1);
  EXPECT_EQ(std::distance(fs::directory_iterator(folder + "aside"), {}), 1);
  // The good version stays until a better one is complete.
  Saves::write("World", "key", Progress{3});
  reopen();
  put("World", "");
  // World went from the broken text to 3 and then to nothing. Neither the broken text nor the 3
  // may have pushed the 1 out of World.old.
  EXPECT_EQ(Saves::read<Progress>("World", "key")->level, 1);
}

TEST_F(DataFolder, AFileThatHasGoneIsMissedOnce) {
  Saves::write("World", "key", Progress{1});
  Saves::write("Roster", "key", Progress{1});
  // A file the program removed itself is not missed at the next start, unlike World below, which
  // vanishes from outside.
  Saves::removeFile("Roster");
  reopen();
  EXPECT_EQ(Files::trouble(), DiskTrouble::None);
  Files::close();
  fs::remove(folder + "World");
  // The first start after the loss reports it and the second does not, or the player would be told
  // for ever.
  for (DiskTrouble trouble : {DiskTrouble::Lost, DiskTrouble::None}) {
    reopen();
    EXPECT_EQ(Files::trouble(), trouble);
  }
}

TEST_F(DataFolder, ARecordThatChangedItsShapeKeepsWhatFits) {
  put("World", R"({"key":{"level":7,"name":{"first":"甲"}},"list":[1]})");
  EXPECT_EQ(Saves::read<Progress>("World", "key")->level, 7);
  EXPECT_FALSE(Saves::read<Progress>("World", "list"));
  // One error for the name, which is a record where a text belongs, and one for list, which is no
  // record at all.
  EXPECT_EQ(errors, 2);
  EXPECT_EQ(Files::trouble(), DiskTrouble::Lost);
  Saves::write("World", "key", Progress{8});
  Files::flush();
  auto aside = fs::directory_iterator(folder + "aside");
  // The whole original is kept before it is written over, including the parts that did not fit:
  // its 53 bytes count 甲 as three.
  EXPECT_EQ(aside->file_size(), 53u);
}

TEST_F(DataFolder, PreferencesKeepTheirTypes) {
  Preferences::setInt("声音", 3);
  Preferences::setFloat("volume", 0.5f);
  Preferences::setText("name", "甲");
  Preferences::flush();
  // Set after the flush, so reopening must lose it.
  Preferences::setInt("lost", 1);
  reopen();
  EXPECT_EQ(Preferences::getInt("声音"), 3);
  EXPECT_EQ(Preferences::getFloat("volume", 1), 0.5f);
  // The key exists, but as a whole number. Asking for another type gives the fallback and converts
  // nothing.
  EXPECT_EQ(Preferences::getFloat("声音", 7), 7);
  EXPECT_FALSE(Preferences::has("lost"));
  // A key has one type at a time: setting a text replaces the number that stood under the same
  // name.
  Preferences::setText("声音", "off");
  Preferences::remove("volume");
  Preferences::flush();
  reopen();
  EXPECT_EQ(Preferences::getText("声音"), "off");
  EXPECT_FALSE(Preferences::has("volume"));
}

TEST_F(DataFolder, PreferencesTakeNothingFromAFileThatIsCutShort) {
  put("preferences.json", R"({"ints":{"keys":["a","b"],"values":[1,2]},"floats":{"keys":["c","d"],"values":[0.5)");
  reopen();
  // a lies in the part that is still complete, yet it is not taken either: the file counts as a
  // whole or not at all.
  for (const char* key : {"a", "c", "d"}) EXPECT_FALSE(Preferences::has(key)) << key;
  EXPECT_EQ(Files::trouble(), DiskTrouble::Lost);
}

// As when the system ends us as soon as we are in the background.
TEST_F(DataFolder, WhatIsSecureOutlivesADeathAtOnce) {
  Files::close();
  for (int round = 1; round <= 20; ++round) {
    const pid_t child = fork();
    if (child == 0) {
      Files::open(folder);
      for (const char* now : {"before", ""}) {  // the first batch is still being written when the second one leaves
        // The first pass writes the word before into all forty files, the second the number of the
        // round, as *now is zero for the empty text.
        for (int i = 0; i < 40; ++i) Files::write(std::to_string(i), *now ? now : std::to_string(round));
        Files::write(*now ? "first" : "second", std::to_string(round));
        Files::commit();
      }
      // Nothing is closed on this way out, so only what secure has confirmed can be relied on.
      _exit(Files::secure() ? 0 : 1);
    }
    int status = -1;
    ASSERT_EQ(waitpid(child, &status, 0), child);
    ASSERT_EQ(status, 0);
    reopen();
    // Reading before here would mean that the second batch was lost, and a smaller number that
    // both were. The file named first is written by the first batch alone, so it shows that one
    // arrived too.
    for (int i = 0; i < 40; ++i) EXPECT_EQ(Files::read(std::to_string(i)), std::to_string(round));
    for (const char* name : {"first", "second"}) EXPECT_EQ(Files::read(name), std::to_string(round));
    Files::close();
  }
  EXPECT_EQ(errors, 0);
}

TEST(Application, ItsDataOutliveAPauseTheEndAndACrash) {
  Driver game;
  Saves::write("Lanterns", "first", Progress{7});
  Preferences::setInt("asked", 1);
  App::pause();
  EXPECT_TRUE(Files::settle());
  EXPECT_TRUE(fs::exists(game.dataFolder() + "Lanterns"));
  EXPECT_TRUE(fs::exists(game.dataFolder() + "preferences.json"));
  App::resume();
  // Not flushed by the test: the regular end of the application has to store it.
  Preferences::setInt("asked", 2);
  game.restart();
  EXPECT_EQ(Preferences::getInt("asked"), 2);
  EXPECT_EQ(Saves::read("Lanterns", "first", Progress{}).level, 7);

  // A crash keeps what the last frame ended with, and nothing after it.
  Saves::write("Lanterns", "second", Progress{2});
  game.frame();
  Saves::write("Lanterns", "third", Progress{3});
  Preferences::setInt("asked", 3);
  game.crashAndRestart();
  EXPECT_TRUE(Saves::has("Lanterns", "second"));
  EXPECT_FALSE(Saves::has("Lanterns", "third"));
  EXPECT_EQ(Preferences::getInt("asked"), 2);
}

// Writes three records over and over, always in the same order, until it is killed. Says when the first three are done.
[[noreturn]] void writeForever(const std::string& folder, int from, int report) {
  Files::open(folder);
  for (int i = from;; ++i) {
    // The same number goes into all three files of a batch, so files from different batches can be
    // told apart afterwards.
    for (const char* name : {"a", "b", "c"}) Saves::write(name, "key", Progress{i, std::string(20'000, 'x')});
    Files::commit();
    // Flushing only now and then lets several commits queue up, so a kill can also strike between
    // waiting batches. The first round is always flushed, because the report promises that it is
    // on the disk.
    if (i % 8 == 0 || i == from) Files::flush();
    if (i == from && ::write(report, "!", 1) != 1) _exit(1);
  }
}

TEST_F(DataFolder, ADeathAtAnyMomentLeavesACompleteEarlierOne) {
  using Clock = std::chrono::steady_clock;
  Files::close();  // the children need no thread of ours
  // The seed is fixed, so the draws repeat from run to run, though the moment of each kill still
  // depends on the machine.
  std::minstd_rand random(1);
  // --gtest_repeat=20 kills some more.
  int last = 0;
  for (int deaths = 0; deaths < 50; ++deaths) {
    int report[2];
    ASSERT_EQ(pipe(report), 0);
    const auto begin = Clock::now();
    pid_t child = fork();
    if (child == 0) writeForever(folder, last, report[1]);
    ::close(report[1]);  // or the read would wait for ever for a child that crashed
    char done;
    ASSERT_EQ(::read(report[0], &done, 1), 1);
    // Waits between 0 and almost 2 times as long as the child took to its first report. If that
    // was 4 ms and the draw is 250, the wait is 2 ms. Multiplying before dividing keeps the
    // fraction.
    std::this_thread::sleep_for((Clock::now() - begin) * (random() % 1000) / 500);
    kill(child, SIGKILL);
    int status = 0;
    waitpid(child, &status, 0);
    ::close(report[0]);
    // For a process ended by a signal without a core dump, the raw status is the signal's number;
    // an exit code would stand eight bits higher.
    ASSERT_EQ(status, SIGKILL) << "it died by itself";

    reopen();
    int levels[3];
    for (int i = 0; i < 3; ++i) levels[i] = Saves::read(std::string(1, "abc"[i]), "key", Progress{0}).level;
    // The child began with last and flushed it before it reported, so nothing older may be found.
    // The next child goes on from the number found here.
    ASSERT_GE(levels[0], last);
    ASSERT_TRUE(levels[0] == levels[1] && levels[1] == levels[2]) << levels[0] << " " << levels[1] << " " << levels[2];
    last = levels[0];
    Files::close();
  }
  EXPECT_GT(last, 0);
  EXPECT_EQ(errors, 0);
}

}  // namespace
