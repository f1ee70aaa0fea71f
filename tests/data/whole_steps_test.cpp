// One step of the game is one step on the disk.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "core/tell_player.h"
#include "data/items/player_item_data.h"
#include "data/saves/player_data.h"
#include "engine/base/random.h"
#include "engine/files/files.h"
#include "engine/run/app.h"
#include "engine/testing/driver.h"
#include "shelf.h"

namespace {

constexpr const char* prize = "灵石";

// A reward with its marks in every kind of store, and nobody says saveNow.
void Claim(int number) {
  // On an idle queue this one is written at once while QueuedToo has to wait; if each store
  // reached the disk by itself, a kill in between would leave them at odds.
  PlayerData::ES3SaveAsync("Queued", number);
  PlayerItemData::AddCount(prize, 1);
  PlayerData::ES3SaveAsync("QueuedToo", number);
  PlayerData::SavePrefsInt("claimed", number, false);
  PlayerData::ES3Save("AtOnce", number);
}

// How many claims the stores hold; -1 when they disagree.
int Claims() {
  // Each claim adds one to the count, so the number in the other stores has to equal it; with
  // nothing stored all of them are 0.
  const int count = PlayerItemData::GetCount(prize);
  for (const char* key : {"Queued", "QueuedToo", "AtOnce"})
    if (PlayerData::ES3Load(key, 0) != count) return -1;
  return PlayerData::GetPrefsInt("claimed") == count ? count : -1;
}

TEST(Steps, ReachTheDiskWholeOnceTheQueueHasRun) {
  Shelf shelf;
  Driver game({.assets = shelf.folder});
  // The first two claims are lost whole because the queue had not run out, so after 0.15 s the
  // count is 1 and not 3.
  for (auto [seconds, kept] : {std::pair{0.0, 0}, {0.05, 0}, {0.15, 1}}) {
    Claim(1);
    game.run(seconds);
    game.crashAndRestart();
    EXPECT_EQ(Claims(), kept) << seconds;
  }
  // Nothing is put in the queue here, so one frame is enough to keep 1 + 5.
  PlayerItemData::AddCount(prize, 5);
  game.frame();
  game.crashAndRestart();
  EXPECT_EQ(PlayerItemData::GetCount(prize), 6) << "a changed inventory needs nobody to save it";
}

TEST(Steps, AQueueThatNeverEmptiesHoldsThemForASecond) {
  Shelf shelf;
  Driver game({.assets = shelf.folder});
  // A new claim in each frame keeps the queue filled. Without a limit to the waiting nothing would
  // be kept; here at most the last ten may be lost.
  for (int number = 1; number <= 70; ++number) {
    Claim(number);
    game.frame();
  }
  game.crashAndRestart();
  EXPECT_GE(Claims(), 60);
}

TEST(Steps, InTheBackgroundNothingWaits) {
  Shelf shelf;
  Driver game({.assets = shelf.folder});
  App::pause();
  Claim(1);
  // Asked without a frame in between, so the record must have gone past the queue.
  EXPECT_TRUE(Saves::has("QueuedToo.es3", "QueuedToo"));
}

TEST(Steps, ThePlayerHearsWhenTheyCannotBeSaved) {
  Driver game;
  Tracked player;
  std::vector<std::string> heard;
  playerMessages().add(&player, [&](const std::string& text, float, bool) { heard.push_back(text); });
  game.expectError("cannot be written");
  // A folder of that name blocks the new file and makes the write fail; taking it away lets the
  // next flush succeed.
  std::filesystem::create_directories(game.dataFolder() + "AtOnce.es3.new");
  PlayerData::ES3Save("AtOnce", 1);
  EXPECT_FALSE(Files::flush());
  game.run(40, 1);
  std::filesystem::remove(game.dataFolder() + "AtOnce.es3.new");
  EXPECT_TRUE(Files::flush());
  game.run(40, 1);
  const std::string refused = "进度无法保存，请检查存储空间";
  EXPECT_EQ(heard, (std::vector<std::string>{refused, refused, "进度已保存"}));
}

// Reports what it found on the disk, then claims until it is killed.
[[noreturn]] void ClaimForever(const DriverOptions& options, int report, double frame) {
  Driver game(options);
  // Goes on from what the disk holds. Stores that disagree give -1, which is below any earlier
  // count, so the parent's comparison catches them.
  int claims = Claims();
  if (write(report, &claims, sizeof claims) < 0) _exit(1);
  while (true) {
    Claim(++claims);
    game.frame(frame);
  }
}

// --gtest_repeat=40 makes a thousand kills.
TEST(Steps, NoKillTearsOne) {
  Shelf shelf;
  TempFolder saves;
  int before = 0;
  // At least 26 kills, and up to 200 while no claim has been kept yet.
  for (int kills = 0; kills <= 25 || (before == 0 && kills < 200); ++kills) {
    int report[2], claims = -1;
    ASSERT_EQ(pipe(report), 0);
    const pid_t child = fork();
    if (child == 0) ClaimForever({.assets = shelf.folder, .data = saves.folder}, report[1], kills % 2 ? 0.2 : 1.0 / 60);
    // With this end still open in the parent, read would wait forever for a child that died before
    // reporting.
    close(report[1]);
    EXPECT_GT(read(report[0], &claims, sizeof claims), 0);
    close(report[0]);
    std::this_thread::sleep_for(std::chrono::microseconds(randomInt(0, 40'000)));
    kill(child, SIGKILL);
    int status = 0;
    waitpid(child, &status, 0);
    ASSERT_EQ(status, SIGKILL) << "it died by itself";
    ASSERT_GE(claims, before) << "after " << kills << " kills";
    before = claims;
  }
  EXPECT_GT(before, 0);
}

}  // namespace
